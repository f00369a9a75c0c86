/** The rules of the logbook: its days, its entries with their position and origin, its buttons. */
export {
  COCKPIT_SEITEN,
  cockpitSeiteGueltig,
  geraetKnoepfeGueltig,
  MAX_SCHNELL,
  SCHNELL_GERAET_STANDARD,
} from '../logbuch.ts';
export * from './artnamen.ts';
export * from './festgehalten.ts';
export * from './gps.ts';
export * from './herkunft.ts';
export * from './ortsnamen.ts';
export * from './position.ts';
export * from './reihenfolge.ts';
export * from './schnellknoepfe.ts';
export * from './tage.ts';
export * from './wechsel.ts';
export * from './zuordnung.ts';
