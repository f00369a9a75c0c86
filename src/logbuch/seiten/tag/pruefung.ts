/** The checks that were frozen at the start of a day. */
import {
  ERGEBNIS,
  verantwortlichenNameNach,
} from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { ERG_KLASSE, FRIST_ERG, jetztText } from '../../../aktivitaeten/regeln/anzeige.ts';
import { fett } from '../../../aktivitaeten/seiten/bausteine.ts';
import {
  befund,
  mitLesbarenTagen,
  pruefgruppe,
} from '../../../aktivitaeten/seiten/pruefung/befunde.ts';
import { labelVon } from '../../../kern/regeln/feld.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, chip, hilfe, klappe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { tuMeldung } from '../../../kern/seiten/tuMeldung.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { WIRKUNGEN } from '../../../werkstatt/regeln/fristen.ts';
import { istStorniert } from '../../regeln/absagen.ts';
import type { TagGeladen } from '../../regeln/geladen.ts';
import type { FestgehaltenePruefung, WechselPruefung } from '../../regeln/logbuch/index.ts';
import { pruefChip } from '../bausteine.ts';

type Fristen = FestgehaltenePruefung['fristen'];

/**
 * The checks must arrive with the newest first. The first is shown openly and all others go into a
 * fold, so another order would present an old check as the current one.
 */
export function tagesPruefungBlock({ abschnitt, aktivitaet }: TagGeladen): HTMLElement {
  const { welt } = aktivitaet.fahrzeug;
  // An empty list leaves `neueste` undefined, which selects the hint and the wording of the button
  // further down. With three checks, one is shown and the fold reads `Frühere Festhaltungen (2)`.
  const [neueste, ...fruehere] = abschnitt.pruefungen.map(({ stand }) =>
    festgehaltenAnsicht(stand),
  );
  // Handed to the button as a function, so that nothing is frozen merely by drawing the page.
  const festhalten = () =>
    tuMeldung(
      daten().tagesPruefungFesthalten(abschnitt.objekt.id),
      () => 'Die Prüfung ist für diesen Tag festgehalten.',
    );
  const knopftext = neueste ? 'Prüfung neu festhalten' : 'Prüfung jetzt festhalten';
  return block(
    'Prüfung zum Tagesbeginn',
    hilfe(
      `Die App rechnet die Prüfung der Aktivität neu und hält das Ergebnis für diesen Tag fest, mit „geprüft am“ und ${verantwortlichenNameNach('dem', welt)} dieses Tages. Spätere Änderungen verändern das Festgehaltene nicht. Das ist eine Hilfestellung und keine rechtliche Aussage. Die letzte Verantwortung hat ${verantwortlichenNameNach('der', welt)}.`,
    ),
    neueste ?? hilfe('Für diesen Tag ist noch keine Prüfung festgehalten.'),
    fruehere.length > 0 && klappe(`Frühere Festhaltungen (${fruehere.length})`, fruehere),
    !istStorniert(aktivitaet) && knopfreihe(aktionsknopf(knopftext, 'knopf leise', festhalten)),
  );
}

/**
 * Names, results and deadlines are all read from the `stand` that is passed in, not from the
 * present activity. That is what keeps an older check readable as it was recorded. Equipment
 * without a result counts as `unklar`, whereas a check without equipment gets no chip for it.
 */
export function festgehaltenAnsicht(stand: FestgehaltenePruefung): HTMLElement {
  const { geprueftAm, verantwortlich, befaehigung, ausruestung, fristen } = stand;
  return h(
    'div',
    { class: 'pruefkasten' },
    absatz(
      fett(`Geprüft am ${jetztText(geprueftAm)}`),
      verantwortlich && [h('br'), `  Verantwortlich zum Tagesbeginn: ${verantwortlich.name}`],
    ),
    h(
      'p',
      { class: 'log-chips' },
      pruefChip(befaehigung),
      ausruestung && pruefChip({ ergebnis: ausruestung.ergebnis ?? 'unklar' }, 'Ausrüstung'),
      fristenChip(fristen),
    ),
    klappe('Einzelheiten', einzelheiten(stand)),
  );
}

/**
 * Asks for nothing but `gruende`, so the same rendering serves a person inside a frozen check and
 * the check of a change of responsibility.
 */
export function gruendeAnsicht({ gruende }: Pick<WechselPruefung, 'gruende'>): Kind {
  return gruende.map(({ ergebnis, text }) => befund(ERG_KLASSE[ergebnis], mitLesbarenTagen(text)));
}

function einzelheiten({
  verantwortlich,
  befaehigung,
  ausruestung,
  fristen,
}: FestgehaltenePruefung): Kind {
  // The line for the responsible person needs a result, not just a name; without one, the name
  // still stands in the box above. Equipment knows two levels here: `eingetragen` is good, and any
  // other status is a warning.
  return [
    verantwortlich?.ergebnis &&
      absatz(
        `${verantwortlich.name} (verantwortlich zum Tagesbeginn): ${ERGEBNIS[verantwortlich.ergebnis]}`,
      ),
    befaehigung.personen.map((person) => [
      absatz(fett(`${person.name} (${person.rolleText}): ${ERGEBNIS[person.ergebnis]}`)),
      gruendeAnsicht(person),
    ]),
    befaehigung.gebietHinweis && hilfe(befaehigung.gebietHinweis),
    ausruestung &&
      pruefgruppe(
        'Pflichtausrüstung',
        ausruestung.liste.map(({ bezeichnung, status, text }) =>
          befund(status === 'eingetragen' ? 'gut' : 'warnung', `${bezeichnung} – ${text}`),
        ),
      ),
    pruefgruppe('Fristen des Fahrzeugs bis zum Ende der Aktivität', fristenListe(fristen)),
  ];
}

/**
 * The count is tested first, so zero gives the good chip whatever `sperre` says. With two affected
 * deadlines the text is `Fristen: 2 betroffen`, and `sperre` only decides between danger and
 * warning.
 */
function fristenChip({ betroffen, sperre }: Fristen): HTMLElement {
  if (betroffen === 0) return chip('Fristen: keine betroffen', 'gut');
  return chip(`Fristen: ${betroffen} betroffen`, sperre ? 'gefahr' : 'warnung');
}

function fristenListe({ liste, gesamt }: Fristen): Kind {
  // An empty list has two meanings, told apart by `gesamt`. With `gesamt` at 5 there were
  // deadlines but none was affected; with 0 the vehicle had none.
  if (liste.length === 0) {
    return absatz(gesamt > 0 ? 'Keine Frist war betroffen.' : 'Am Fahrzeug gab es keine Fristen.');
  }
  // The map allows a lookup by a status that is not among the known keys. Such a status yields
  // undefined and falls back to `unbekannt`, so the line is still drawn.
  const staende = new Map(Object.entries(FRIST_ERG));
  return liste.map(({ bezeichnung, status, wirkung, text }) => {
    const stand = staende.get(status) ?? FRIST_ERG.unbekannt;
    // An effect without a label is shown with its stored value instead of being dropped. No effect
    // means no bracket.
    const folge = wirkung ? ` (Wirkung: ${labelVon(WIRKUNGEN, wirkung) ?? wirkung})` : '';
    return befund(stand.klasse, `${bezeichnung}: ${stand.text}${folge}. ${mitLesbarenTagen(text)}`);
  });
}
