/*
 * Gives a borrower the forms for a vehicle he is using: readings, costs, faults and a control
 * code, followed by his own entries so far. Readings, costs and faults take one path: `eintragen`
 * builds the form, `erfassen` sends it with an identifier, and `angemeldet` leads away when the
 * sign-in has ended. The identifier is kept in this module until the service confirms, so it
 * outlives a page that is built again. The control code goes its own way and is remembered for the
 * address of its page.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { block, hilfe } from '../../kern/seiten/bloecke.ts';
import { auswahlFeld, kontoFeld } from '../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Kosten from '../../kosten/regeln/kosten/index.ts';
import { type Eingabefeld, kleinformular } from '../../routen/seiten/bausteine.ts';
import { behebungBlock } from '../../werkstatt/seiten/behebungBlock.ts';
import type { Geteilt } from '../daten/geteilt.ts';
import * as Freigaben from '../regeln/freigaben.ts';
import { angemeldet } from './bausteine.ts';
import { kontrollcodeMerken, neuerKontrollcode } from './kontrollcode.ts';
import { gueltigkeit } from './kontrollpapiere.ts';

/** What a borrower does with the owner's vehicle while he uses it. */
export function gastMitnutzung(id: string, { sicht, eigene }: Geteilt): Kind {
  // Blocks may be null here: readings and spare parts leave out their block when there is nothing
  // to choose or to list.
  return [
    h('p', {
      class: 'hinweis',
      text: 'Was du direkt beim geliehenen Fahrzeug einträgst, geht von allein an den Besitzer. Trage nichts doppelt ein.',
    }),
    kilometer(id, sicht),
    kosten(id),
    ersatzteile(sicht),
    stoerung(id, sicht),
    kontrollcode(id),
    meineEintraege(eigene),
  ];
}

function kilometer(id: string, { zaehler }: Freigaben.Sicht): Kind {
  // The field asks for kilometres, so counters in other units are not offered. With none left
  // there is no form at all.
  const strecken = zaehler.filter(({ einheit }) => einheit === 'km');
  if (strecken.length === 0) return null;
  // The last reading helps against typing errors. A reading of 0 is still shown, because only null
  // counts as unknown: 12000 gives "(zuletzt 12.000 km)".
  const wahl = strecken.map(({ id: wert, name, stand }) => ({
    wert,
    label: stand === null ? name : `${name} (zuletzt ${Hilfen.zahl(stand)} km)`,
  }));
  return block(
    'Kilometerstand eintragen',
    hilfe('Trage den Stand vom Tacho ein, zum Beispiel am Abend oder bei der Rückgabe.'),
    eintragen(
      id,
      'kilometer',
      'Kilometerstand speichern',
      () => 'Der Kilometerstand ist eingetragen.',
      {
        zaehlerId: auswahlFeld('gast-zaehler', 'Zähler', wahl, wahl[0]?.wert),
        wert: kontoFeld('gast-km', 'Kilometerstand', 'text', '', {
          inputmode: 'numeric',
          maxlaenge: 12,
        }),
        datum: kontoFeld('gast-km-datum', 'Datum', 'date', daten().heute()),
      },
    ),
  );
}

function kosten(id: string): Kind {
  // The kinds of all groups open to a borrower stand in one list, which does not change when
  // another group is picked.
  const arten = Freigaben.GAST_GRUPPEN.flatMap(({ wert }) => Kosten.kostenartenFuer(wert));
  return block(
    'Reparatur und Ersatzteile eintragen',
    hilfe(
      'Nur was ins Fahrzeug geht. Treibstoff, Maut, Stellplatz und Essen sind deine Reisekosten, die trägst du bei dir ein.',
    ),
    eintragen(id, 'kosten', 'Kosten speichern', () => 'Die Kosten sind im Fahrzeug eingetragen.', {
      gruppe: auswahlFeld('gast-gruppe', 'Gruppe', Freigaben.GAST_GRUPPEN, 'instandhaltung'),
      kostenart: auswahlFeld('gast-art', 'Art', [
        { wert: '', label: '– keine Angabe –' },
        ...arten,
      ]),
      bezeichnung: kontoFeld('gast-wofuer', 'Wofür?', 'text', '', {
        maxlaenge: 80,
        platzhalter: 'zum Beispiel Impeller',
      }),
      betrag: kontoFeld('gast-betrag', 'Betrag in Euro', 'text', '', {
        inputmode: 'decimal',
        maxlaenge: 12,
      }),
      datum: kontoFeld('gast-kosten-datum', 'Datum der Zahlung', 'date', daten().heute()),
      ortText: kontoFeld('gast-ort', 'Ort (freiwillig)', 'text', '', { maxlaenge: 120 }),
    }),
  );
}

function ersatzteile({ ersatzteile: liste }: Freigaben.Sicht): Kind {
  // The whole block goes, heading included, since the borrower cannot add anything in it.
  if (liste.length === 0) return null;
  const zeilen = liste.map(({ datum, bezeichnung, betrag }) => {
    // Without a date `tag` is null and the line begins with the name of the part, so no date is
    // formatted that isn't there.
    const tag = datum && `${Hilfen.datum(datum)}: `;
    return h('li', { text: `${tag ?? ''}${bezeichnung}, ${Hilfen.euro(betrag)}` });
  });
  return block('Ersatzteilkosten an diesem Fahrzeug', h('ul', null, zeilen));
}

/** Beside the form stands what helped with similar faults of this vehicle. */
function stoerung(id: string, { vorgaenge, dokumente }: Freigaben.Sicht): Kind {
  const behebung = behebungBlock({
    kennung: 'gast-bh',
    vorgaenge,
    dokumente: dokumente.map(({ id: dokumentId, bezeichnung, art }) => ({
      id: dokumentId,
      bezeichnung,
      art,
    })),
    ohneAdressen: true,
  });
  const felder = {
    bezeichnung: kontoFeld('gast-stoerung', 'Was ist los?', 'text', '', {
      maxlaenge: 80,
      platzhalter: 'zum Beispiel Kühlschrank geht nicht',
    }),
    beschreibung: kontoFeld('gast-mehr', 'Mehr dazu (freiwillig)', 'text', '', { maxlaenge: 500 }),
    auswirkung: auswahlFeld(
      'gast-auswirkung',
      'Wie weit ist das Fahrzeug eingeschränkt?',
      Object.entries(Freigaben.AUSWIRKUNG_TEXT).map(([wert, label]) => ({ wert, label })),
      'keine',
    ),
  };
  // The suggestions depend on both texts, so either field passes on the two current values and not
  // just its own.
  const [was, mehr] = [felder.bezeichnung.eingabe, felder.beschreibung.eingabe];
  for (const eingabe of [was, mehr]) {
    // `change` also catches a value that was set without typing, where no `input` came.
    for (const art of ['input', 'change']) {
      eingabe.addEventListener(art, () => behebung.aktualisieren(was.value, mehr.value));
    }
  }
  return [
    block(
      'Störung melden',
      hilfe('Der Besitzer sieht die Störung in seiner Werkstatt, mit deinem Namen.'),
      eintragen(id, 'stoerung', 'Störung melden', ({ mail }) => gemeldet(mail), felder),
    ),
    behebung.element,
  ];
}

/**
 * The fault is stored either way; `mail` only decides how soon the owner is said to learn of it.
 */
function gemeldet(mail: boolean): string {
  const weiter = mail
    ? 'Der Besitzer bekommt eine Info-Mail.'
    : 'Der Besitzer sieht sie bei seinem nächsten Abgleich (die Info-Mail konnte nicht gesendet werden).';
  return `Die Störung ist gemeldet. ${weiter}`;
}

/** What was sent last from each form, till the service has answered: sent once more it is the same entry. */
const unbeantwortete = new Map<string, { readonly inhalt: string; readonly kennung: string }>();

/**
 * Sends an entry so that a repeat is recognisable. Suppose 12345 km is sent and the connection
 * breaks: the owner may have it already. Pressed again with the same values, the form sends the
 * same `kennung`. With 12346 the text differs and a new one is made.
 */
async function erfassen(id: string, art: string, werte: Readonly<Record<string, string>>) {
  // One slot for each lending and kind, such as "fg-1 kilometer", so an unanswered cost entry does
  // not disturb a reading. The values are compared as JSON text.
  const [formular, inhalt] = [`${id} ${art}`, JSON.stringify(werte)];
  const letzte = unbeantwortete.get(formular);
  const eintrag = letzte?.inhalt === inhalt ? letzte : { inhalt, kennung: neueId('gast') };
  // Has to happen before the request: if that throws, the identifier must already be kept for the
  // next try.
  unbeantwortete.set(formular, eintrag);
  const antwort = await daten().geteiltErfassen(id, art, werte, eintrag.kennung);
  // Only a success ends the entry. After that the same values are a new entry, for instance a
  // second part at the same price. A refusal keeps the identifier.
  if (antwort.ok) unbeantwortete.delete(formular);
  return antwort;
}

/**
 * The common frame of the three forms. `art` tells the service what kind of entry it is, and the
 * names in `felder` become the names of the values sent, so renaming a field changes the request.
 */
function eintragen(
  id: string,
  art: 'kilometer' | 'kosten' | 'stoerung',
  knopf: string,
  meldung: (erfolg: { readonly mail: boolean }) => string,
  felder: Readonly<Record<string, Eingabefeld>>,
): HTMLElement {
  // `schluessel` sets the forms apart by lending and kind, so that text typed for one vehicle does
  // not turn up with another.
  const formular: HTMLFormElement = kleinformular({
    schluessel: `${id} ${art}`,
    klasse: 'formular',
    felder,
    knopf: [knopf, 'knopf'],
    // `formular` is read only on saving, when it has long been assigned. `angemeldet` needs it as
    // the place from which it leads to the account.
    speichern: (werte) => angemeldet(formular, erfassen(id, art, werte)),
    meldung: (erfolg) => meldung(erfolg),
  });
  return formular;
}

/**
 * Unlike the entries above this sends no identifier, so each success stands for a code of its own.
 */
function kontrollcode(id: string): HTMLElement {
  // Taken while the page is built and not after the answer, as the borrower may have moved on by
  // then. The code belongs to the page it was asked for on.
  const adresse = location.hash;
  const formular: HTMLFormElement = kleinformular({
    klasse: 'formular',
    felder: { stunden: gueltigkeit() },
    knopf: ['Code erzeugen', 'knopf'],
    speichern: async ({ stunden }) => {
      const antwort = await angemeldet(formular, daten().geteiltKontrolle(id, stunden));
      // Has to come before the answer is returned, so that the code is already there when the page
      // is built again. A refusal leaves an earlier code alone.
      if (antwort.ok) kontrollcodeMerken({ ...antwort, adresse });
      return antwort;
    },
  });
  return block(
    'Kontroll-Code (Campingplatz, Kontrolle)',
    hilfe(
      'Für eine Kontrolle unterwegs oder den Campingplatz: Wer den Code kennt, sieht nur Fahrzeug, Dokumente und Prüfergebnis. Der Besitzer sieht den Code in seiner Liste und kann ihn widerrufen.',
    ),
    formular,
    neuerKontrollcode(),
  );
}

/**
 * Shows the entries in the order in which they came, each with its date in front, or a sentence
 * when there are none.
 */
function meineEintraege(eigene: Geteilt['eigene']): HTMLElement {
  const zeilen = eigene.map((eintrag) =>
    h(
      'li',
      null,
      h('strong', { text: Hilfen.datum(eintrag.datum) }),
      ` ${Freigaben.eintragText(eintrag)}`,
    ),
  );
  return block(
    'Meine Einträge',
    zeilen.length > 0 ? h('ul', null, zeilen) : hilfe('Du hast noch nichts eingetragen.'),
  );
}
