/*
 * Builds raw trips, days, entries and events from complete defaults, over which a caller lays just
 * the fields he needs. The given fields are spread last, so they win, but only at the top level: a
 * given `tage` replaces all three days. Nested values of `LEERE_REISE` are shared between trips
 * and must not be changed in place.
 */
import {
  LEERE_REISE,
  type Roheintrag,
  type Rohereignis,
  type Rohreise,
  type Rohtag,
} from '../rizirevov/reise.ts';

/** A motorhome's three days in July, with nothing on them yet. */
export function rohreise(angaben: Partial<Rohreise> = {}): Rohreise {
  return {
    ...LEERE_REISE,
    titel: 'Sommer',
    vonDatum: '2026-07-01',
    bisDatum: '2026-07-03',
    tage: [rohtag(1), rohtag(2), rohtag(3)],
    ...angaben,
  };
}

/** Its identifier is the number of its date. */
export function rohtag(nr: number, angaben: Partial<Rohtag> = {}): Rohtag {
  // Only 1 to 9 give a valid date, as the zero before the number is fixed.
  return {
    id: `tg-${nr}`,
    datum: `2026-07-0${nr}`,
    beginn: '',
    ende: '',
    start: '',
    ziel: '',
    von: '',
    nach: '',
    strecke: null,
    verantwortlicher: '',
    wetter: '',
    notiz: '',
    abschlussZiel: '',
    abschlussNotiz: '',
    ereignisse: [],
    ...angaben,
  };
}

export function roheintrag(id: string, angaben: Partial<Roheintrag> = {}): Roheintrag {
  // Date as in `rohtag(1)`; an entry for another day needs its own.
  return {
    id,
    kind: 'ereignis',
    datum: '2026-07-01',
    zeit: '09:00',
    art: 'Notiz',
    text: '',
    ort: '',
    hatFoto: false,
    ausgeblendet: false,
    nachgetragen: false,
    nachgetragenAm: null,
    geaendert: false,
    positionAenderungen: [],
    breite: null,
    laenge: null,
    positionQuelle: null,
    quelle: 'nutzer',
    quelleName: null,
    zeitHerkunft: null,
    ...angaben,
  };
}

export function rohereignis(angaben: Partial<Rohereignis> = {}): Rohereignis {
  // Belongs to `rohtag(1)` by its `abschnittId`. Several events in one trip need identifiers of
  // their own.
  return {
    id: 'er-1',
    abschnittId: 'tg-1',
    artName: 'Notiz',
    datum: '2026-07-01',
    zeit: '09:00',
    text: '',
    ausgeblendet: false,
    fahrt: null,
    tankGebucht: false,
    tankArt: null,
    menge: null,
    kraftstoff: '',
    tankId: '',
    tankName: '',
    verbrauch: null,
    einschraenkung: '',
    ...angaben,
  };
}
