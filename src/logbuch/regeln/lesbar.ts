/** Histories as people read them: names and words in place of identifiers and codes. */

import { listeLesen, statusName } from '../../fahrzeuge/regeln/status/index.ts';
import type { Namen } from '../../kern/regeln/namen.ts';
import type { Eintrag, Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import { verlaufInWorten } from '../../kern/regeln/verlauf.ts';
import type { Wert } from '../../kern/regeln/werte.ts';
import { UNBEKANNT } from '../../orte/regeln/saetze.ts';
import { quelleText, zeitHerkunftText, zuordnungText } from './logbuch/index.ts';

/**
 * Histories get their words from a table with one function per field key. The exported functions
 * each put together such a table for days, events or kinds, and `inWorten` guards its functions
 * against empty values before `verlaufInWorten` applies them. Identifiers are looked up in the
 * names handed in, codes in fixed words or in the texts of the logbook.
 */
type Verlauf<E extends Eintrag> = readonly Verlaufsschritt<E>[];
type Woerter = Readonly<Record<string, (wert: Wert) => string>>;

const HERKUNFT = { gps: 'GPS', vorschlag: 'Vorschlag der App', hand: 'von Hand' };

export function mitOrtsnamen<E extends Eintrag>(verlauf: Verlauf<E>, orte: Namen): Verlauf<E> {
  return inWorten(verlauf, { startOrtId: name(orte), zielOrtId: name(orte) });
}

export function ereignisVerlaufLesbar<E extends Eintrag>(
  verlauf: Verlauf<E>,
  arten: Namen,
  orte: Namen,
): Verlauf<E> {
  return inWorten(verlauf, {
    artId: name(arten),
    zielOrtId: name(orte),
    // Whatever the identifier, the history says only that a cost item is there.
    kostenId: () => 'angelegt',
    positionQuelle: wort(HERKUNFT),
    ortNameQuelle: wort({ ...HERKUNFT, hand: 'von dir eingegeben oder bestätigt' }),
    quelle: (code) => quelleText(code),
    zeitHerkunft: zeitHerkunftText,
  });
}

export function artVerlaufLesbar<E extends Eintrag>(verlauf: Verlauf<E>): Verlauf<E> {
  // One value can list several statuses, each named by itself and joined with commas. If that
  // leaves no text, the raw value is shown.
  const status = (wert: Wert) =>
    listeLesen(wert)
      .map((id) => statusName(null, id))
      .join(', ') || String(wert);
  return inWorten(verlauf, {
    zuordnung: zuordnungText,
    giltImStatus: status,
    danachStatus: status,
  });
}

function inWorten<E extends Eintrag>(verlauf: Verlauf<E>, woerter: Woerter): Verlauf<E> {
  // Without this guard a cleared identifier would be looked up as the text 'null' and shown as
  // unknown, instead of as no value.
  const lesbar = Object.entries(woerter).map(([key, text]) => [
    key,
    (wert: Wert) => (wert === null || wert === '' ? null : text(wert)),
  ]);
  return verlaufInWorten(verlauf, Object.fromEntries(lesbar));
}

/**
 * An identifier without a name reads as unknown, so the bare identifier does not surface.
 */
function name(namen: Namen): (id: Wert) => string {
  return (id) => namen.get(String(id)) ?? UNBEKANNT;
}

/**
 * A code without a word stays as it is. The map finds own entries only, whereas plain property
 * access would also find inherited ones such as 'constructor'.
 */
function wort(woerter: Readonly<Record<string, string>>): (code: Wert) => string {
  return (code) => new Map(Object.entries(woerter)).get(String(code)) ?? String(code);
}
