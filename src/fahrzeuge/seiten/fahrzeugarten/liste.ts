/*
 * Draws the tree of vehicle kinds as an indented list of links, with buttons below it that delete
 * unused kinds or bring deleted suggestions back. One object loaded at the start supplies both the
 * rows and the buttons. After either action the page is drawn anew, so the data is loaded again
 * and nothing has to be updated in place.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { stammdatenSeite } from '../../../kern/seiten/menueSeite.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import type { Artenverwaltung } from '../../daten/fahrzeugarten.ts';

type Verwaltungszeile = Artenverwaltung['arten'][number];

/** The whole tree of kinds, hidden ones included. */
export async function seiteFahrzeugarten(): Promise<void> {
  const verwaltung = await daten().fahrzeugartenVerwaltung();
  stammdatenSeite(
    'Fahrzeugarten',
    [
      absatz(
        'Hier baust du deinen Baum der Fahrzeugarten. Lege Untergruppen an, blende aus, was du nicht brauchst, und lösche, was nie benutzt wurde. Was ein Fahrzeug benutzt, lässt sich nur ausblenden.',
      ),
      h('ul', { class: 'artenbaum' }, verwaltung.arten.map(zeile)),
      aufraeumen(verwaltung),
    ],
    verweis('Neue Art anlegen', '#/fahrzeugart/neu', 'knopf'),
  );
}

/**
 * One row of the list. Nesting is only a style value, as the list itself is flat: depth 1 gives
 * level 0, depth 3 gives level 2, and smaller depths stay at 0.
 */
function zeile(art: Verwaltungszeile): HTMLElement {
  // A kind's own hiding wins over that of a group above it. If neither applies, the value is
  // false, and both the mark and the dimmed class are left out.
  const marke = art.ausgeblendet ? 'ausgeblendet' : art.verdeckt && 'Gruppe darüber ausgeblendet';
  return h(
    'li',
    null,
    h(
      'a',
      {
        class: `art${art.fest ? ' welt' : ''}${marke ? ' gedimmt' : ''}`,
        style: `--stufe: ${Math.max(0, art.tiefe - 1)}`,
        'data-welt': art.welt,
        href: `#/fahrzeugart/${enc(art.id)}`,
      },
      h('strong', { text: art.name }),
      ' ',
      h('span', { class: 'hilfe', text: angaben(art) }),
      marke && [' ', h('span', { class: 'marke', text: marke })],
    ),
  );
}

function angaben({ fest, eigen, waehlbar, fahrzeuge }: Verwaltungszeile): string {
  const herkunft = fest ? 'Feste Gruppe' : eigen ? 'Von dir angelegt' : 'Vorschlag';
  // Only kinds that can be chosen show a count, for example „Vorschlag · kein Fahrzeug“; the
  // others show just their origin.
  return waehlbar ? `${herkunft} · ${anzahlText(fahrzeuge)}` : herkunft;
}

function anzahlText(fahrzeuge: number): string {
  if (fahrzeuge === 0) return 'kein Fahrzeug';
  return pluralisiert(fahrzeuge, 'Fahrzeug', 'Fahrzeuge');
}

/**
 * The hint and the buttons are decided separately. With nothing unused and three suggestions to
 * restore, the hint stands above the restore button; with two unused and none to restore, only the
 * delete button appears.
 */
function aufraeumen({ ungebraucht, wiederherstellbar }: Artenverwaltung): Kind {
  return [
    ungebraucht.length === 0 &&
      hilfe(
        'Alles im Baum wird von einem Fahrzeug benutzt oder ist eine feste Gruppe. Es gibt nichts Ungebrauchtes zu löschen.',
      ),
    ungebraucht.length + wiederherstellbar > 0 &&
      knopfreihe(
        ungebraucht.length > 0 && loeschKnopf(ungebraucht.map(({ name }) => name)),
        wiederherstellbar > 0 && rueckholKnopf(wiederherstellbar),
      ),
  ];
}

function loeschKnopf(namen: readonly string[]): HTMLElement {
  return aktionsknopf(
    `Ungebrauchtes löschen (${namen.length})`,
    'knopf gefahr',
    async () => {
      // The message uses the number that the call reports, not the one on the button, which dates
      // from when the page was drawn.
      const { anzahl } = await daten().fahrzeugartenBereinigen();
      melden(
        `${anzahl} Arten gelöscht. Benutzte Arten und die Gruppen Land, Wasser, Luft bleiben.`,
      );
      await zeige();
    },
    `Diese ${namen.length} Arten werden gelöscht, weil kein Fahrzeug sie benutzt:\n\n${namen.join(', ')}\n\nDas lässt sich nicht rückgängig machen. Löschen?`,
  );
}

function rueckholKnopf(anzahl: number): HTMLElement {
  return aktionsknopf(`Gelöschte Vorschläge zurückholen (${anzahl})`, 'knopf leise', async () => {
    const { anzahl: zurueck } = await daten().fahrzeugartenWiederherstellen();
    melden(`${zurueck} Vorschläge zurückgeholt.`);
    await zeige();
  });
}
