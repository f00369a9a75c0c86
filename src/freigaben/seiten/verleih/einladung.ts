/*
 * Builds the block in which an owner ticks vehicles, types an invitation and sends it. A submit
 * runs pruefen, which puts the values to the local rules first and then to verleihPruefen; without
 * an objection senden follows at once. Otherwise the objections appear in hinweise, and unless the
 * lending is blocked, a second button there leads on to senden. Refusals from the rules and from
 * the sending both return to the fields through absagen. The inner functions share the form, the
 * submit button and gesendet.
 */
import { mitLesbarenTagen } from '../../../aktivitaeten/seiten/pruefung/befunde.ts';
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { entwurf } from '../../../kern/seiten/ablauf/entwurf.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import {
  feldgruppe,
  meldenUndGehen,
  nichtGespeichert,
  nurEinmal,
} from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { EigenesFahrzeug } from '../../daten/eigeneFahrzeuge.ts';
import type { Einladung } from '../../daten/freigaben.ts';
import type { Verleihpruefung } from '../../daten/verleih.ts';
import { type Dienstliste, giltNoch } from '../../regeln/dienstliste.ts';
import * as Freigaben from '../../regeln/freigaben.ts';
import { angemeldet, bedingung } from '../bausteine.ts';
import { type Einladungswerte, einladungsfelder } from './felder.ts';

/** Lends vehicles to a person. What speaks against it is told before anything is sent. */
export function fahrzeugVerleihen(
  eigene: readonly EigenesFahrzeug[],
  { verleih, gegeben }: Pick<Dienstliste, 'verleih' | 'gegeben'>,
): HTMLElement {
  let gesendet = false;
  // The callback reads felder, which is assigned only further down, so it must not run before
  // that. Once the invitation is sent it gives undefined in place of the typed values.
  const bisher: Einladungswerte | undefined = entwurf('einladung', () =>
    gesendet ? undefined : felder.werte(),
  );
  // A longer lending is a new invitation, and must not show what the first one left out.
  const ausgenommen = gegeben.filter(giltNoch).flatMap(({ ausnahmen }) => ausnahmen);
  const felder = einladungsfelder(eigene, ausgenommen, bisher);
  const hinweise = h('div', { class: 'nachgereicht' });
  const knopf = h('button', {
    type: 'submit',
    class: 'knopf',
    disabled: eigene.length === 0,
    text: 'Prüfen und Einladung senden',
  });

  // If the form has left the page meanwhile, its fields can show nothing, so the messages go to
  // nichtGespeichert. Otherwise they are shown first and the focus is set after, because the
  // selector finds a field by its filled error line.
  const absagen = (absage: Meldungen) => {
    const texte = Object.entries(absage).map(([feld, text]) => [feld, mitLesbarenTagen(text)]);
    const fehler: Meldungen = Object.fromEntries(texte);
    if (!formular.isConnected) return nichtGespeichert(fehler);
    felder.fehlerZeigen(fehler);
    formular
      .querySelector<HTMLElement>('.feld:has(> .fehler:not(:empty)) :is(input, select)')
      ?.focus();
  };
  const senden = async (werte: Einladungswerte) => {
    const antwort = await angemeldet(formular, daten().freigabeEinladen(werte));
    if (!antwort.ok) return absagen(antwort.fehler);
    // Set before leaving, so that a draft taken on the way out is already undefined. After a
    // refusal it stays false and the typed values are kept.
    gesendet = true;
    await meldenUndGehen(formular, eingeladen(antwort), location.hash);
  };
  const pruefen = async () => {
    hinweiseWeg();
    felder.fehlerZeigen({});
    const werte = felder.werte();
    // Values that break the local rules end here, before verleihPruefen is asked.
    const { ok, fehler } = Freigaben.einladung(werte, daten().heute());
    if (!ok) return absagen(fehler);
    const pruefung = await daten().verleihPruefen(werte);
    if (pruefung.ok) return senden(werte);
    // A mere warning turns the submit button off, so the way on leads through the buttons of
    // entscheidung. A blocked lending leaves it on for another try with other values.
    knopf.disabled = !pruefung.gesperrt;
    hinweise.replaceChildren(vorherAnsehen(pruefung, () => entscheidung(werte)));
  };
  const entscheidung = (werte: Einladungswerte) =>
    knopfreihe(
      aktionsknopf('Trotzdem verleihen', 'knopf', async () => {
        // This turns the submit button on again, and nurEinmal then takes that same button for the
        // sending. The values sent are the ones that were examined, not a new reading of the
        // fields.
        hinweiseWeg();
        await nurEinmal(knopf, () => senden(werte));
      }),
      aktionsknopf('Absage', 'knopf leise', async () => {
        // The old card has to go first, since hinweiseWeg empties the very element that the
        // sentence is put into.
        hinweiseWeg();
        hinweise.append(absatz('Abgesagt. Es wurde nichts verschickt.'));
      }),
    );
  const hinweiseWeg = () => {
    hinweise.replaceChildren();
    knopf.disabled = false;
  };

  const formular: HTMLFormElement = h(
    'form',
    {
      class: 'formular',
      novalidate: true,
      // They were about what stood there before.
      oninput: () => hinweise.hasChildNodes() && hinweiseWeg(),
      // Without preventDefault the browser would send the form itself and load a page. A disabled
      // button also stops a submit that arrives by another way than a click.
      onsubmit: (ereignis: Event) => {
        ereignis.preventDefault();
        if (!knopf.disabled) nurEinmal(knopf, pruefen);
      },
    },
    feldgruppe({}, felder.elemente),
    hinweise,
    knopfreihe(knopf),
  );
  return block(
    'Fahrzeug verleihen',
    bedingung(Freigaben.TEXT_FREIGABE),
    bedingung(Freigaben.TEXT_FREIGABE_VORAUS),
    faehigkeiten(verleih),
    formular,
  );
}

/**
 * entscheidung is a function so that its buttons are made only for a warning; a blocked lending
 * gets the closing sentence instead.
 */
function vorherAnsehen(
  { liste, gesperrt }: Verleihpruefung,
  entscheidung: () => Kind,
): HTMLElement {
  return warnkarte(
    gesperrt ? 'gefahr' : 'warnung',
    null,
    h('strong', { text: 'Bitte vorher ansehen:' }),
    h(
      'ul',
      null,
      liste.map(({ text }) => h('li', { text: mitLesbarenTagen(text) })),
    ),
    gesperrt
      ? h('p', {
          class: 'fehler',
          role: 'alert',
          text: 'So geht der Verleih nicht. Es wurde nichts verschickt.',
        })
      : [hilfe('Das ist nur eine Warnung. Du entscheidest.'), entscheidung()],
  );
}

/**
 * A development code goes before codeGesendet, as the owner has to pass it on by hand. With
 * neither of them the sentence about the period stands alone.
 */
function eingeladen({ ab, bis, codeGesendet, entwicklungsCode }: Einladung): string {
  const satz = `Die Einladung ist angelegt, gültig von ${Hilfen.datum(ab)} bis ${Hilfen.datum(bis)}.`;
  if (entwicklungsCode) {
    return `${satz} Test-Dienst: Es geht keine E-Mail raus. Der Code lautet ${entwicklungsCode}. Gib ihn der Person weiter.`;
  }
  return codeGesendet ? `${satz} Die E-Mail mit dem Code ist unterwegs.` : satz;
}

/** What the service is not set up to store. */
function faehigkeiten(verleih: Dienstliste['verleih']): Kind {
  // Only an explicit false counts; an absent verleih or an absent flag gives no hint. If spalten
  // is false, that message stands alone and the two smaller hints are not reached.
  if (verleih?.spalten === false) {
    return h('p', {
      class: 'fehler',
      role: 'alert',
      text: 'Dem Konto-Dienst fehlt die Erweiterung seiner Datenbank für den Verleih.',
    });
  }
  const hinweis = (text: string) => h('p', { class: 'hinweis', text });
  return [
    verleih?.planung === false &&
      hinweis(
        'Dem Konto-Dienst fehlt die Erweiterung für die Planung vor dem Verleih. Ohne sie geht die Einladung nur ohne „Planung ab“.',
      ),
    verleih?.mitnutzung === false &&
      hinweis('Dem Konto-Dienst fehlt die Erweiterung für das Mitnutzen.'),
  ];
}
