// The values that a tank carries from entry to entry, and how they are read from stored values.
import {
  alsListe,
  alsTafel,
  istTafel,
  nurText,
  type Rohwerte,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Verbrauchsbasis } from '../versorgung/versorgungen.ts';

export const TANK_FELDER = [
  'fuellstand',
  'fuellstandArt',
  'fuellstandZeit',
  'fuellstandGeschehen',
  'fuellstandVorgang',
  'fuellstandStunden',
  'fuellstandStrecke',
  'verbrauch',
  'reichweite',
] as const;

/** Without its zone a time says no more than the clock of the place does. */
const MIT_ZONE = /(?:Z|[+-]\d\d:\d\d)$/;

/** How a level came about. All but `gerechnet` are exact, and a consumption can start from them. */
const FUELLSTAND_ARTEN = ['angegeben', 'voll', 'gerechnet', 'leer'] as const;
export type Fuellstandart = (typeof FUELLSTAND_ARTEN)[number];

/** The readings of the hour counters by consumer. */
export type Stundenstaende = Record<string, number>;

/** What was used between two exact levels. With several consumers it is only their `summe`. */
export type Tankverbrauch = {
  liter: number;
  tage: number;
  von: string;
  /** The event that gave the level from which it starts; none where somebody has stated it. */
  vonVorgang?: string;
  bis: string;
  lProTag: number;
  km?: number;
  lProKm?: number;
  lProSm?: number;
  summe: boolean;
  einzeln: Verbrauchsanteil[];
  /** Other tanks that fed the same engine: these litres alone don't tell what it burns. */
  auchAus?: string[];
};

export type Verbrauchsanteil = {
  id: string;
  name: string;
  aus: Verbrauchsbasis;
  lProTag?: number;
  stunden?: number;
  lProStunde?: number;
};

export type Reichweite = { name: string; wert: number; einheit: string };

export interface Tankwerte {
  readonly fuellstand: number | null;
  readonly fuellstandArt: Fuellstandart | null;
  readonly fuellstandZeit: string | null;
  readonly verbrauch: Tankverbrauch | null;
  readonly reichweite: Reichweite[] | null;
}

/** A known level, with the readings of the counters at its time. */
export interface Tankstand {
  readonly fuellstand: number;
  readonly art: Fuellstandart | null;
  readonly zeit: string | null;
  /** The instant, where it is known: `zeit` is the clock of its place. */
  readonly geschehen?: string | null | undefined;
  /** The event that gave this level. */
  readonly vorgang?: string;
  readonly stunden?: Stundenstaende;
  readonly strecke?: number | null;
  readonly verbrauch?: Tankverbrauch | null;
  readonly reichweite?: Reichweite[] | null;
}

export function tankwerte(werte: Rohwerte): Tankwerte {
  const { fuellstand, fuellstandArt, fuellstandZeit, verbrauch } = werte;
  const reichweite = alsListe(werte['reichweite']).filter(istTafel) as Reichweite[];
  return {
    fuellstand: istZahl(fuellstand) ? fuellstand : null,
    fuellstandArt: FUELLSTAND_ARTEN.find((art) => art === fuellstandArt) ?? null,
    fuellstandZeit: nurText(fuellstandZeit) || null,
    verbrauch: alsVerbrauch(verbrauch),
    reichweite: reichweite.length > 0 ? reichweite : null,
  };
}

/** The state that a tank's values hold, or null while it has no level. */
export function tankstand(werte: Rohwerte): Tankstand | null {
  const { fuellstand, fuellstandArt: art, fuellstandZeit: zeit, ...gerechnet } = tankwerte(werte);
  if (fuellstand === null) return null;
  const stunden = alsStundenstaende(werte['fuellstandStunden']);
  const strecke = istZahl(werte['fuellstandStrecke']) ? werte['fuellstandStrecke'] : null;
  const geschehen = nurText(werte['fuellstandGeschehen']);
  // Earlier versions leave the event of the level before where it stood.
  const { id, zeit: um } = alsTafel(werte['fuellstandVorgang']);
  const vorgang = um === zeit && nurText(id);
  return {
    ...{ fuellstand, art, zeit, stunden, strecke, ...gerechnet },
    ...(geschehen && { geschehen }),
    ...(vorgang && { vorgang }),
  };
}

/** The values with this state in place of the one they held; null leaves them without any. */
export function mitTankstand(werte: Werte, stand: Tankstand | null): Werte {
  const neu: Werte = { ...werte };
  for (const key of TANK_FELDER) delete neu[key];
  if (!stand) return neu;
  const { fuellstand, art, zeit, geschehen, vorgang, strecke, verbrauch, reichweite } = stand;
  return {
    ...neu,
    fuellstand,
    fuellstandArt: art,
    fuellstandZeit: zeit,
    ...(MIT_ZONE.test(geschehen ?? '') && { fuellstandGeschehen: geschehen }),
    ...(vorgang && { fuellstandVorgang: { id: vorgang, zeit } }),
    fuellstandStunden: stand.stunden ?? {},
    ...(istZahl(strecke) && { fuellstandStrecke: strecke }),
    ...(verbrauch && { verbrauch }),
    ...(reichweite && { reichweite }),
  };
}

/** The consumption stored on a tank or on an event. */
export function alsVerbrauch(wert: unknown): Tankverbrauch | null {
  if (!istTafel(wert)) return null;
  return { ...wert, einzeln: alsListe(wert['einzeln']).filter(istTafel) } as Tankverbrauch;
}

export function alsStundenstaende(wert: unknown): Stundenstaende {
  const staende = Object.entries(alsTafel(wert));
  return Object.fromEntries(staende.flatMap(([id, h]) => (istZahl(h) ? [[id, h]] : [])));
}
