/** What engine switches and operating hours compute without the store. */

export { STUNDE_MS as MS_STUNDE } from '../../../kern/regeln/zeit.ts';
export {
  istZielEreignis,
  WEITER_EREIGNISSE,
  ZIEL_EREIGNISSE,
} from '../../../logbuch/regeln/logbuch/ankunft.ts';
export * from './anzeige.ts';
export * from './motorArt.ts';
export * from './schalter.ts';
export * from './stoppfrage.ts';
export * from './zeiten.ts';
