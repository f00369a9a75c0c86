/** Workshop cases, which are faults and work, and the addresses that work may point to. */
export { labelVon } from '../../kern/regeln/feld.ts';
export { ADRESSARTEN, adressFelder } from './adresse.ts';
export { bremst, type Einsatz, einsatz, rang, ueberfaellig } from './vorgang/einsatz.ts';
export { ausEreignis } from './vorgang/ereignis.ts';
export {
  ARTEN,
  AUSFUEHRUNGEN,
  AUSWIRKUNGEN,
  felder,
  felderAlle,
  STATUS,
} from './vorgang/felder.ts';
