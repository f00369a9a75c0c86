/*
 * Turns the list of responsibilities into logbook events, one for each handover from one entry to
 * the next. The entries are put in order of time first, because each event names the person of the
 * entry before it. Optional fields are then brought to one shape, with null or false for what is
 * absent, so readers need not tell undefined from null. Hidden entries are not dropped here but
 * carry their mark along.
 */
import { type Beginn, nachZeit } from '../../../aktivitaeten/regeln/aktivitaeten/zeitraum.ts';
import { wechselPruefungLesbar } from '../pruefungLesbar.ts';
import type { WechselPruefung } from './festgehalten.ts';

/** Who is responsible from when on, with the latest correction applied. */
export interface Verantwortungseintrag extends Beginn {
  readonly id: string;
  readonly personId: string;
  readonly name: string;
  readonly notiz?: string | null;
  readonly ausgeblendet?: string;
  readonly geaendert?: boolean;
  readonly nachgetragenAm?: string | null;
  readonly pruefung?: WechselPruefung | null;
  readonly zeitHerkunft?: string | null;
  readonly breite?: number | null;
  readonly laenge?: number | null;
  readonly positionQuelle?: string | null;
}

/**
 * Derived from the builder below, so a field added or changed there changes this type too.
 */
export type Wechselereignis = ReturnType<typeof wechselEreignis>;

/** The changes of the responsible person in order of time. The first entry is no change. */
export function wechselEreignisse(eintraege: readonly Verantwortungseintrag[]): Wechselereignis[] {
  // `alle` is the sorted array, so `i - 1` is the predecessor in time. Three entries give two
  // events; a single entry or none gives an empty list.
  return nachZeit(eintraege).flatMap((eintrag, i, alle) => {
    const vorher = alle[i - 1];
    return vorher ? [wechselEreignis(eintrag, vorher.name)] : [];
  });
}

function wechselEreignis(eintrag: Verantwortungseintrag, vorher: string) {
  const { id, personId, name, ab, breite, laenge, pruefung } = eintrag;
  // `ab` is cut by position: `2026-11-03T14:30` gives the date `2026-11-03` and the time `14:30`.
  // Coordinates are tested by type, not truth, so that 0 survives as a real position.
  return {
    art: 'wechsel' as const,
    verantwortungId: id,
    personId,
    name,
    vorher,
    ab,
    geschehen: eintrag.geschehen ?? ab,
    datum: ab.slice(0, 10),
    zeit: ab.slice(11, 16),
    notiz: eintrag.notiz || null,
    ausgeblendet: eintrag.ausgeblendet === 'ja',
    geaendert: !!eintrag.geaendert,
    nachgetragenAm: eintrag.nachgetragenAm ?? null,
    pruefung: pruefung && wechselPruefungLesbar(pruefung) ? pruefung : null,
    zeitHerkunft: eintrag.zeitHerkunft ?? null,
    breite: typeof breite === 'number' ? breite : null,
    laenge: typeof laenge === 'number' ? laenge : null,
    positionQuelle: eintrag.positionQuelle ?? null,
    text: `${name} ist ab jetzt verantwortlich${vorher ? ` (vorher ${vorher})` : ''}.`,
  };
}
