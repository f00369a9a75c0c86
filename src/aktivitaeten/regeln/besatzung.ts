import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { type Benannt, ENDE_VOR_BEGINN } from './aktivitaet.ts';
import { ROLLEN, type Rolle } from './aktivitaeten/vokabular.ts';

/** One person on one activity. Who leaves is marked, and can come back on the same record. */
export interface Besatzung extends Objekt {
  readonly aktivitaetId: string;
  readonly personId: string;
}

export type BesatzungWerte = {
  /** `verantwortlich` marks who was responsible at the start, not who is now. */
  rolle: Rolle;
  dabeiVonDatum: string | null;
  dabeiVonZeit: string | null;
  dabeiBisDatum: string | null;
  dabeiBisZeit: string | null;
  entfernt: 'ja' | 'nein';
};

export interface Mitglied {
  readonly besatzung: Besatzung;
  readonly aktuell: VerlaufEintrag & { readonly werte: BesatzungWerte };
  readonly person: Benannt;
  readonly rolleText: string;
}

export interface BesatzungPruefung {
  readonly ok: boolean;
  readonly werte: BesatzungWerte;
  readonly fehler: Meldungen;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    besatzung: Besatzung;
  }
}

export const DABEI_FELDER: readonly Feld[] = [
  { key: 'dabeiVonDatum', label: 'Dabei von (Datum)', typ: 'datum' },
  { key: 'dabeiVonZeit', label: 'Dabei von (Uhrzeit)', typ: 'zeit' },
  { key: 'dabeiBisDatum', label: 'Dabei bis (Datum)', typ: 'datum' },
  { key: 'dabeiBisZeit', label: 'Dabei bis (Uhrzeit)', typ: 'zeit' },
];

export const BES_FELDER: readonly Feld[] = [
  { key: 'rolle', label: 'Rolle', typ: 'text' },
  ...DABEI_FELDER,
  { key: 'entfernt', label: 'Nicht mehr dabei', typ: 'text' },
];

/** The times of presence are free: they are not held against the period of the activity. */
export function pruefeBesatzung(roh: Rohwerte, jahr: number): BesatzungPruefung {
  const { werte: zeiten, fehler } = pruefeWerte(DABEI_FELDER, roh, jahr, { ohneBezeichnung: true });
  const rolle = rolleAus(roh['rolle']);
  const werte = besatzungWerte({
    ...zeiten,
    rolle,
    entfernt: roh['entfernt'] === 'ja' ? 'ja' : 'nein',
  });
  if (!rolle) fehler['rolle'] = 'Bitte wählen: Stellvertreter oder Crew.';
  if (werte.dabeiVonDatum && werte.dabeiBisDatum && werte.dabeiBisDatum < werte.dabeiVonDatum) {
    fehler['dabeiBisDatum'] = ENDE_VOR_BEGINN;
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

export function besatzungWerte(werte: Werte): BesatzungWerte {
  return {
    ...werte,
    rolle: rolleAus(werte['rolle']) ?? 'crew',
    dabeiVonDatum: textOderNull(werte['dabeiVonDatum']),
    dabeiVonZeit: textOderNull(werte['dabeiVonZeit']),
    dabeiBisDatum: textOderNull(werte['dabeiBisDatum']),
    dabeiBisZeit: textOderNull(werte['dabeiBisZeit']),
    entfernt: werte['entfernt'] === 'ja' ? 'ja' : 'nein',
  };
}

/** Skipper or driver and their deputies: those who can be responsible, and whose proofs count. */
export function kannVerantworten({ aktuell }: Mitglied): boolean {
  return aktuell.werte.rolle !== 'crew';
}

/** She does not come along all the time. */
export function hatZeiten({ aktuell: { werte } }: Mitglied): boolean {
  return !!(werte.dabeiVonDatum || werte.dabeiBisDatum);
}

/** The queue of whoever changes the crew or the responsibility: each is checked against the other. */
export function besatzungsSchlange(aktivitaetId: string): string {
  return `besatzung-${aktivitaetId}`;
}

function rolleAus(wert: unknown): Rolle | null {
  return ROLLEN.find((rolle) => rolle.wert === wert)?.wert ?? null;
}
