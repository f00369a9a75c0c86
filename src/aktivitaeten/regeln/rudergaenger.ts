import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { dauer } from '../../kern/regeln/hilfen/zeiten.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { type Beginn, beginn, nachZeit, zeitpunkt } from './aktivitaeten/zeitraum.ts';
import type { BesatzungWerte } from './besatzung.ts';
import type { AmRuder, Ruderstart, Wechsel, Wechselsatz } from './wechsel.ts';

export interface Ruderabschnitt extends Ruderstart {
  readonly von: string;
  readonly bis: string;
  readonly minuten: number;
}

export interface Ruderzeit extends Ruderstart {
  readonly minuten: number;
  readonly abschnitte: number;
}

/** A change of the helm as a line of the logbook. */
export interface Ruderereignis extends Omit<Wechsel, 'id' | 'erstelltAm'> {
  readonly art: 'ruder';
  readonly rudergaengerId: string;
  readonly vorher: string;
  readonly datum: string;
  readonly zeit: string;
  readonly text: string;
}

type Uebernahme = Ruderstart & Beginn;

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    /** The changes of the helm on one activity, in the order of writing. They stay on the device. */
    [id: `ruder-${string}`]: Dokument & { readonly wechsel?: readonly Wechselsatz[] };
  }
}

export const ART = 'Rudergängerwechsel';
export const NAME = 'Rudergänger';

export function dokumentId(aktivitaetId: string): `ruder-${string}` {
  return `ruder-${aktivitaetId}`;
}

/** The changes in the document. It may come from a file, and no trip must fail to open over it. */
export function wechselIn(dokument: { wechsel?: readonly Wechselsatz[] } | null): Wechselsatz[] {
  const wechsel = dokument?.wechsel;
  return Array.isArray(wechsel) ? wechsel.filter((satz) => typeof satz?.ab === 'string') : [];
}

export function nurWasser(welt: Welt | null | undefined): boolean {
  return welt === 'wasser';
}

/** Who is at the helm at a time; without a time, after the last change. */
export function aktuell(
  start: Ruderstart | null,
  wechsel: readonly Uebernahme[],
  zeit?: string,
): AmRuder | null {
  const bis = zeit ? weltMinute(zeit) : Number.POSITIVE_INFINITY;
  const letzter = nachZeit(wechsel).findLast((einer) => beginn(einer) <= bis);
  const person = letzter ?? start;
  return person && { personId: person.personId, name: person.name, ab: letzter?.ab ?? null };
}

export function abschnitte(
  start: Ruderstart | null,
  wechsel: readonly Uebernahme[],
  von: string | null,
  bis: string | null,
): Ruderabschnitt[] {
  if (!start || !von || !bis || !(weltMinute(bis) > weltMinute(von))) return [];
  const anfang: Uebernahme = { ...(aktuell(start, wechsel, von) ?? start), ab: von };
  const dazwischen = nachZeit(wechsel).filter(
    (einer) => beginn(einer) > weltMinute(von) && beginn(einer) < weltMinute(bis),
  );
  const punkte = [anfang, ...dazwischen];
  return punkte.map((punkt, i) => {
    const ende = punkte[i + 1] ?? { ab: bis };
    const { personId, name, ab } = punkt;
    return { personId, name, von: ab, bis: ende.ab, minuten: beginn(ende) - beginn(punkt) };
  });
}

/** The time at the helm of each person, longest first. */
export function zeiten(
  start: Ruderstart | null,
  wechsel: readonly Uebernahme[],
  von: string | null,
  bis: string | null,
): Ruderzeit[] {
  const jePerson = gruppiere(abschnitte(start, wechsel, von, bis), ({ personId }) => personId);
  return [...jePerson]
    .map(([personId, eigene]) => ({
      personId,
      name: eigene[0]?.name ?? '',
      minuten: eigene.reduce((summe, { minuten }) => summe + minuten, 0),
      abschnitte: eigene.length,
    }))
    .sort((a, b) => b.minuten - a.minuten || vergleicheNamen(a.name, b.name));
}

export function dauerText(minuten: number): string {
  return dauer(minuten);
}

export function wechselEreignisse(
  start: Ruderstart | null,
  wechsel: readonly Wechsel[],
): Ruderereignis[] {
  return nachZeit(wechsel).map(({ id, erstelltAm: _, ...eintrag }, i, alle) => {
    const vorher = (alle[i - 1] ?? start)?.name ?? '';
    return {
      ...eintrag,
      art: 'ruder',
      rudergaengerId: id,
      vorher,
      datum: eintrag.ab.slice(0, 10),
      zeit: eintrag.ab.slice(11, 16),
      text: `${eintrag.name} steht ab jetzt am Ruder${vorher && ` (vorher ${vorher})`}.`,
    };
  });
}

/** Whether a member of the crew is present at a time; both bounds count as present. */
export function dabei(werte: Partial<BesatzungWerte> | null | undefined, zeit: string): boolean {
  if (!werte || werte.entfernt === 'ja') return false;
  const von = zeitpunkt(werte.dabeiVonDatum, werte.dabeiVonZeit, false) ?? zeit;
  const bis = zeitpunkt(werte.dabeiBisDatum, werte.dabeiBisZeit, true) ?? zeit;
  return von <= zeit && zeit <= bis;
}
