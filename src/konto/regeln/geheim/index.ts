/** What seals private data so that the account service keeps it and can never read it. */

export { ausBase64, zuBase64 } from './base64.ts';
export { GeheimFehler, oeffnen, PRAEFIX, verschluesseln } from './block.ts';
export {
  dichten,
  entdichten,
  huelleOeffnen,
  huellePacken,
  type Leihpaar,
  paarErzeugen,
} from './huelle.ts';
export {
  abdruck,
  type Geheimschluessel,
  MIN_LAENGE,
  pruefzeichen,
  RUNDEN,
  schluessel,
  vergessen,
} from './schluessel.ts';
