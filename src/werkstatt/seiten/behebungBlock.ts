/*
 * Builds the help block for a fault: similar earlier cases, manuals and workshops, then a map
 * search and emergency numbers. `Behebung.hilfe` finds the first three from the texts of the
 * fault, and `aktualisieren` rebuilds only that part. The search field and the country select stay
 * untouched, so what the user entered there survives each update. The caller places `element` and
 * calls `aktualisieren` whenever the texts change.
 */
import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { absatz, block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { einzelfeld } from '../../kern/seiten/felder/einzelfeld.ts';
import { anhaengen, h, type Kind } from '../../kern/seiten/h.ts';
import * as Dokumente from '../../papiere/regeln/dokumente.ts';
import * as Behebung from '../regeln/behebung/index.ts';

export interface Behebungsangaben extends Behebung.Lage {
  /** What the ids of the block's controls begin with. */
  readonly kennung?: string;
  /**
   * Without it, or when it returns an empty text, the title of a similar case appears without a
   * link.
   */
  readonly vorgangLink?: (fall: Behebung.Aehnlicher) => string;
  /**
   * Replaces the plain bold name of a document, for example with something to open it.
   */
  readonly dokumentElement?: (dokument: Behebung.Hilfsdokument) => Kind;
  /** The viewer may not see the addresses of the vehicle's owner. */
  readonly ohneAdressen?: boolean;
}

/** What helps with a fault. `aktualisieren` follows the fault's texts while they are typed. */
export function behebungBlock(o: Behebungsangaben) {
  // Two blocks on one page need different prefixes, or their controls would share the same keys.
  const kennung = o.kennung ?? 'bh';
  const listen = h('div', { class: 'behebung-teil' });
  // Both arguments replace the texts from `o`, even when omitted: a call with only a title
  // searches without a description.
  const aktualisieren = (bezeichnung?: string | null, beschreibung?: string | null) =>
    fuellen(listen, gefundenes({ ...o, bezeichnung, beschreibung }));
  // Fills the lists once at the start, so the block is complete before anyone types.
  aktualisieren(o.bezeichnung, o.beschreibung);
  const element = block(
    'Hilfe zur Behebung',
    hilfe(
      'Drovalin rät keine Ursachen. Es zeigt dir, was früher zu diesem Fahrzeug eingetragen wurde, und wo du Hilfe findest.',
    ),
    listen,
    werkstattsuche(kennung),
    notruf(kennung),
  );
  element.classList.add('behebung');
  return { element, aktualisieren };
}

function gefundenes(o: Behebungsangaben): Kind {
  const { aehnliche, dokumente, werkstaetten } = Behebung.hilfe(o);
  // Only selects the hint for an empty result: nothing similar was found, or nothing has been
  // described yet.
  const beschrieben = alsText(o.bezeichnung) || alsText(o.beschreibung);
  return [
    abschnitt(
      'Schon einmal gehabt?',
      aehnliche.map((fall) => aehnlicher(fall, o.vorgangLink?.(fall))),
      beschrieben
        ? 'Dazu ist nichts Ähnliches eingetragen.'
        : 'Sobald du oben beschreibst, was los ist, zeige ich hier ähnliche frühere Fälle.',
    ),
    abschnitt(
      'Anleitungen aus den Dokumenten',
      dokumente.map((dokument) => [
        o.dokumentElement?.(dokument) ?? h('strong', { text: dokument.bezeichnung }),
        ` (${Dokumente.artLabel(dokument.art)}${dokument.passt ? ', passt zu deiner Beschreibung' : ''})`,
      ]),
      'Keine Bedienungs- oder Wartungsanleitung und kein Reparaturbuch abgelegt.',
    ),
    abschnitt(
      'Werkstatt',
      werkstaetten.map(({ name, ort, telefon }) => [
        h('strong', { text: name }),
        ort && ` in ${ort}`,
        telefon && [': ', anruf(telefon)],
      ]),
      o.ohneAdressen
        ? 'Die Werkstätten des Besitzers siehst du hier nicht. Such eine in deiner Nähe:'
        : 'Noch keine eigene Werkstatt in der Adressliste. Such eine in deiner Nähe:',
    ),
  ];
}

function aehnlicher(fall: Behebung.Aehnlicher, href?: string): Kind {
  const titel = h('strong', { text: fall.titel });
  // A missing date shortens the phrase: '2026-11-02' gives "erledigt am 02.11.2026", no date just
  // "erledigt".
  const wann =
    fall.status === 'erledigt'
      ? `erledigt${fall.erledigtAm ? ` am ${Hilfen.datum(fall.erledigtAm)}` : ''}`
      : `noch offen${fall.gemeldetAm ? `, gemeldet am ${Hilfen.datum(fall.gemeldetAm)}` : ''}`;
  return [
    href ? h('a', { href }, titel) : titel,
    ` (${fall.art === 'arbeit' ? 'Arbeit' : 'Störung'}, ${wann})`,
    fall.damals.length > 0 && hilfe(`Damals eingetragen: ${fall.damals.join('. ')}`),
  ];
}

function werkstattsuche(kennung: string): Kind {
  // Starts as a search without a place and works even if the field below stays empty.
  const link = h('a', {
    class: 'knopf leise',
    href: Behebung.werkstattLink(),
    target: '_blank',
    rel: 'noopener noreferrer',
    text: 'Werkstätten in der Nähe suchen (öffnet den Kartendienst)',
  });
  const feld: Feld = {
    key: `${kennung}-ort`,
    label: 'Wo bist du ungefähr? (freiwillig)',
    typ: 'text',
    hilfe: 'Nur für die Suche im Kartendienst. Die App speichert und sendet nichts.',
  };
  const eingabe = einzelfeld(feld, null, (attribute) =>
    h('input', {
      ...attribute,
      type: 'text',
      maxlength: Behebung.MAX_ORT,
      placeholder: 'zum Beispiel Malmö',
      autocomplete: 'off',
      oninput: (ereignis: Event) => {
        // Each input rewrites the link; the place reaches the map service only when the user
        // follows it.
        link.href = Behebung.werkstattLink((ereignis.currentTarget as HTMLInputElement).value);
      },
    }),
  );
  return [eingabe, knopfreihe(link)];
}

function notruf(kennung: string): Kind {
  // The numbers start with those for 'de'. No option below is marked as selected, so the order of
  // `LAENDER` matters: a browser preselects the first one.
  const nummern = h('div', { class: 'behebung-teil' }, rufnummern(Behebung.land('de')));
  const feld: Feld = {
    key: `${kennung}-land`,
    label: 'Land (für Notruf und Pannenhilfe)',
    typ: 'auswahl',
  };
  // Swaps only the numbers, so the select keeps its choice and focus.
  const onchange = (ereignis: Event) =>
    fuellen(
      nummern,
      rufnummern(Behebung.land((ereignis.currentTarget as HTMLSelectElement).value)),
    );
  const laender = Behebung.LAENDER.map(({ wert, label }) =>
    h('option', { value: wert, text: label }),
  );
  return [
    h('h3', { text: 'Notruf und Pannenhilfe' }),
    einzelfeld(feld, null, (attribute) => h('select', { ...attribute, onchange }, laender)),
    nummern,
  ];
}

function rufnummern(land: ReturnType<typeof Behebung.land>): Kind {
  const nummern = (eintraege: readonly Behebung.Rufnummer[]) =>
    liste(
      eintraege.map(({ name, nummer }) => [
        h('span', { text: `${name}: ` }),
        h('strong', null, anruf(nummer)),
      ]),
      'rufnummern',
    );
  // Emergency numbers come before breakdown services in one list. The clubs do not depend on the
  // chosen country, and the note appears only where a country has one.
  return [
    nummern([...land.notruf, ...land.panne]),
    land.hinweis && absatz(land.hinweis),
    absatz('Automobilclubs (wenn du dort Mitglied bist):'),
    nummern(Behebung.CLUBS),
    hilfe(`Stand ${Behebung.STAND}, ohne Gewähr. Bitte vor der Reise prüfen.`),
  ];
}

function anruf(nummer: string): Kind {
  // A number for which `anrufLink` gives no link remains readable as plain text.
  const href = Behebung.anrufLink(nummer);
  return href ? h('a', { class: 'anruf', href, text: nummer }) : nummer;
}

function abschnitt(titel: string, zeilen: readonly Kind[], sonst: string): Kind {
  // An empty list is replaced by the sentence in `sonst`, so the heading does not stand alone.
  return [h('h3', { text: titel }), zeilen.length > 0 ? liste(zeilen) : hilfe(sonst)];
}

function liste(zeilen: readonly Kind[], klasse?: string): HTMLElement {
  return h(
    'ul',
    { class: klasse },
    zeilen.map((zeile) => h('li', null, zeile)),
  );
}

function fuellen(element: HTMLElement, inhalt: Kind): void {
  // Empties the element first, as new results would otherwise pile up below the old ones. The
  // element itself stays in the page, so references to it remain valid.
  element.replaceChildren();
  anhaengen(element, inhalt);
}
