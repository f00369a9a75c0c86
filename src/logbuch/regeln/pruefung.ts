/** The checks of what is entered for a day, an event and a change of the responsible person. */

import { ausblendwert, istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { ABSCHNITT_FELDER, EREIGNIS_FELDER, felderMit, WECHSEL_FELDER } from './felder.ts';
import { ereignisZeit, getippteZone, positionPruefen, type Zeitmarke } from './logbuch/index.ts';
import type { Ereignisart, EreignisWerte } from './saetze.ts';

const MAX_WETTER = 200;

export const NICHT_VERGANGEN =
  'Ein Nachtrag liegt in der Vergangenheit. Der Zeitpunkt darf nicht nach jetzt liegen.';

export interface Ereignispruefung extends Pruefung {
  readonly werte: EreignisWerte;
}

/** Places and weather act only when the input names them: an empty one clears, an absent one keeps. */
export function pruefeAbschnitt(roh: Rohwerte): Pruefung {
  // The place and weather keys are left out of this list and handled by the loop further down.
  const felder = felderMit(
    ABSCHNITT_FELDER,
    'datum',
    'beginnZeit',
    'endeZeit',
    'von',
    'nach',
    'notiz',
  );
  const { werte, fehler } = pruefe(felder, roh, { datum: 'Bitte das Datum des Tages angeben.' });
  const { beginnZeit, endeZeit } = werte;
  // Times compare as text, which fits two-digit hours: `09:00` is before `10:00`. Equal times
  // pass, while 23:00 to 01:00 is refused, since both belong to the same date.
  if (beginnZeit && endeZeit && endeZeit < beginnZeit) {
    fehler['endeZeit'] = 'Die Uhrzeit des Endes liegt vor der des Beginns.';
  }
  // An undefined key is not written to `werte` at all, which is how "keep" differs from "clear".
  // Text is trimmed; blank text and values that are not text become null.
  for (const key of ['startOrtId', 'zielOrtId', 'wetterHand']) {
    const wert = roh[key];
    if (wert !== undefined) werte[key] = (typeof wert === 'string' && wert.trim()) || null;
  }
  // An absent or cleared value turns into the short text `undefined` or `null` here, so it stays
  // below the limit. Exactly 200 characters still pass.
  if (String(werte['wetterHand']).length > MAX_WETTER) {
    fehler['wetterHand'] = `Bitte höchstens ${MAX_WETTER} Zeichen eingeben.`;
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

export function pruefeAbschluss(roh: Rohwerte): Pruefung {
  // Goes straight to `pruefeWerte`, so neither field is required and no `ausgeblendet` is set,
  // unlike in the checks that use `pruefe`.
  const felder = felderMit(ABSCHNITT_FELDER, 'zielTatsaechlich', 'abschlussNotiz');
  return pruefeWerte(felder, roh, 0, { ohneBezeichnung: true });
}

/**
 * Date and time are required; the note may stay empty.
 */
export function pruefeWechsel(roh: Rohwerte): Pruefung {
  const { werte, fehler } = pruefe(felderMit(WECHSEL_FELDER, 'abDatum', 'abZeit', 'notiz'), roh, {
    abDatum: 'Bitte das Datum des Wechsels angeben.',
    abZeit: 'Bitte die Uhrzeit des Wechsels angeben.',
  });
  return { ok: !hatMeldung(fehler), werte, fehler };
}

/**
 * `spaetestens` is now for a back-entry, whose time is meant by the clock of `marken`; `bisherigeArt`
 * stays selectable even when it is hidden.
 */
export function pruefeEreignis(
  roh: Rohwerte,
  arten: readonly Ereignisart[],
  spaetestens: string | null,
  bisherigeArt?: string | null,
  marken: readonly Zeitmarke[] = [],
): Ereignispruefung {
  // Hidden kinds are no valid choice for a new event, but an event that already has one can still
  // be saved with it.
  const optionen = arten
    .filter((art) => istSichtbar(art) || art.objekt.id === bisherigeArt)
    .map(({ objekt }) => objekt.id);
  const artFeld: Feld = { key: 'artId', label: 'Art', typ: 'auswahl', optionen };
  const felder = [artFeld, ...felderMit(EREIGNIS_FELDER, 'datum', 'zeit', 'text')];
  const { werte, fehler } = pruefe(felder, roh, {
    artId:
      arten.length > 0
        ? 'Bitte die Art des Ereignisses wählen.'
        : 'Es gibt noch keine Art. Übernimm zuerst die Vorschläge oder lege eine Art an.',
    datum: 'Bitte das Datum angeben.',
    zeit: 'Bitte die Uhrzeit angeben.',
  });
  // Without `spaetestens` a future time is accepted. A missing date or time already has its
  // message from `pruefe`, and no moment could be formed from it.
  if (spaetestens && werte['datum'] && werte['zeit']) {
    const zeit = ereignisZeit(werte);
    // The typed time has no zone of its own, so the one found through `marken` is appended before
    // both sides are compared as world minutes. If none is found, the bare local text is used.
    const { zeitzone } = getippteZone(zeit, spaetestens, marken);
    const geschehen = weltMinute(zeit + (zeitzone ?? ''));
    // The comparison is strict, so an event in the current minute passes.
    if (geschehen > weltMinute(spaetestens)) fehler['zeit'] = NICHT_VERGANGEN;
  }
  // Naming one of these keys is enough to have the whole position checked; otherwise the result
  // gains no position values and no messages from here.
  if (['breite', 'laenge', 'ortName'].some((key) => roh[key] !== undefined)) {
    const position = positionPruefen(roh);
    Object.assign(werte, position.werte);
    Object.assign(fehler, position.fehler);
  }
  // `ok` is worked out last, because the time and position steps can still add messages.
  return { ok: !hatMeldung(fehler), werte: werte as EreignisWerte, fehler };
}

/** Checks the fields, asks for the required ones that are empty, and takes the hidden mark. */
function pruefe(felder: readonly Feld[], roh: Rohwerte, pflicht: Meldungen): Pruefung {
  const pruefung = pruefeWerte(felder, roh, 0, { ohneBezeichnung: true });
  for (const [key, meldung] of Object.entries(pflicht)) {
    // `??=` lets a message from `pruefeWerte` stand, so a wrongly filled field is not reported as
    // merely empty.
    if (!pruefung.werte[key]) pruefung.fehler[key] ??= meldung;
  }
  pruefung.werte['ausgeblendet'] = ausblendwert(roh);
  return pruefung;
}
