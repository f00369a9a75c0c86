import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { RUHE_STANDARD, type Ruheregel } from '../seemann/ruhe.ts';
import { MOB_STANDARD } from '../seemann/treiben.ts';
import { zahl } from '../seemann/zahlen.ts';
import { type Windeinheit, windEinheitVon } from './wind.ts';

export interface Einstellungen extends Ruheregel {
  /** In which wind is entered by hand. */
  readonly windEinheit: Windeinheit;
  /** Heaving to has ended when the speed stays at or below this. */
  readonly treibKn: number;
  readonly driftProzent: number;
  readonly driftWinkel: number;
}

export const DOKUMENT = 'segeln';

export const STANDARD: Einstellungen = {
  windEinheit: 'bft',
  ...RUHE_STANDARD,
  treibKn: 1.5,
  ...MOB_STANDARD,
};

/** What is out of its bounds, or no number, is the default. */
export function einstellungen(dokument?: Rohwerte | null): Einstellungen {
  const zwischen = (key: Exclude<keyof Einstellungen, 'windEinheit'>, min: number, max: number) => {
    const wert = zahl(dokument?.[key]);
    return wert !== null && wert >= min && wert <= max ? wert : STANDARD[key];
  };
  return {
    windEinheit: windEinheitVon(dokument?.['windEinheit']) ?? STANDARD.windEinheit,
    ruhigSek: zwischen('ruhigSek', 5, 120),
    ruhigGrad: zwischen('ruhigGrad', 3, 45),
    treibKn: zwischen('treibKn', 0.5, 5),
    driftProzent: zwischen('driftProzent', 0.1, 10),
    driftWinkel: zwischen('driftWinkel', 5, 90),
  };
}
