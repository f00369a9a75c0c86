/*
 * Builds the crew section of an activity page from an activity that is already loaded; it fetches
 * and stores nothing itself. Present and removed members arrive as two separate lists and share
 * one row builder, and the history of responsibility follows in a fold of its own. Changes are
 * made on the pages that the rows and links lead to.
 */
import { block, chip, eintraege, klappe, knopfreihe, zeile } from '../../../kern/seiten/bloecke.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { ERGEBNIS } from '../../regeln/aktivitaeten/index.ts';
import { jetztText, zeitText } from '../../regeln/anzeige.ts';
import type { BesatzungWerte, Mitglied } from '../../regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import type { Verantwortungswechsel } from '../../regeln/wechsel.ts';
import { abfolge, fett } from '../bausteine.ts';
import { aktivitaetAdresse } from '../krumen.ts';

export function besatzungBlock(a: AktivitaetGeladen): HTMLElement {
  const { besatzung, entfernte, verantwortung, verantwortlichJetzt } = a;
  // The chip follows `verantwortlichJetzt`, compared by person and not by role, so it marks
  // whoever holds the responsibility at the moment of loading.
  const anBord = besatzung.map((mitglied) =>
    mitgliedZeile(
      mitglied,
      dabeiText(mitglied.aktuell.werte),
      mitglied.person.id === verantwortlichJetzt?.personId && chip('verantwortlich', 'gut'),
    ),
  );
  // A cancelled activity loses both links for adding and changing, while its rows still lead to
  // the edit form.
  return block(
    'Besatzung',
    eintraege(anBord),
    entfernte.length > 0 &&
      klappe(
        `Nicht mehr dabei (${entfernte.length})`,
        eintraege(entfernte.map((mitglied) => mitgliedZeile(mitglied))),
      ),
    a.status !== 'storniert' && knopfreihe(personHinzufuegen(a), zumWechsel(a)),
    klappe(
      `Wer war wann verantwortlich (${verantwortung.length})`,
      abfolge(verantwortung.map(verantwortungZeile)),
    ),
  );
}

function personHinzufuegen({ aktivitaet }: AktivitaetGeladen): HTMLElement | null {
  return verweis('Person hinzufügen', aktivitaetAdresse(aktivitaet.id, 'besatzung/neu'));
}

export function zumWechsel({ aktivitaet }: AktivitaetGeladen): HTMLElement | null {
  return verweis('Verantwortlicher Wechsel', aktivitaetAdresse(aktivitaet.id, 'cockpit/wechsel'));
}

function mitgliedZeile({ besatzung, person, rolleText }: Mitglied, zusatz = '', rechts?: Kind) {
  const href = `#/besatzung/${enc(besatzung.id)}/aendern`;
  return zeile({ href, titel: person.name, angaben: [rolleText + zusatz], rechts });
}

/**
 * Each half depends on its date alone, so a time without a date is not shown. With only an end the
 * text becomes ", dabei bis …"; with neither date it is empty and the row shows just the role.
 */
function dabeiText(werte: BesatzungWerte): string {
  const von = werte.dabeiVonDatum
    ? ` von ${zeitText(werte.dabeiVonDatum, werte.dabeiVonZeit)}`
    : '';
  const bis = werte.dabeiBisDatum
    ? ` bis ${zeitText(werte.dabeiBisDatum, werte.dabeiBisZeit)}`
    : '';
  return (von || bis) && `, dabei${von}${bis}`;
}

function verantwortungZeile({ ab, name, pruefung }: Verantwortungswechsel): Kind {
  return [
    `ab ${jetztText(ab)}: `,
    fett(name),
    pruefung && ` (Befähigung beim Wechsel: ${ERGEBNIS[pruefung.ergebnis]})`,
  ];
}
