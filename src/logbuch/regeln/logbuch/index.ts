/** The rules of the logbook: its days, its entries with their position and origin, its buttons. */
export {
  GPS_FRISCH_MS,
  gpsFrisch,
  KURS_FRISCH_MS,
  KURS_MIN_MS,
  kursGrad,
} from '../../../kern/regeln/ortung/position.ts';
export * from './artnamen.ts';
export * from './festgehalten.ts';
export * from './geraet.ts';
export * from './herkunft.ts';
export * from './kurswechsel.ts';
export * from './ortsnamen.ts';
export * from './position.ts';
export * from './reihenfolge.ts';
export * from './schnellknoepfe.ts';
export * from './tage.ts';
export * from './wechsel.ts';
export * from './zuordnung.ts';
