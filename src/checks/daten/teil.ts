/** What the operations of the checks are made of. Checks are rare: it comes with the first of them. */
export { checkauszug, istCheckVon, neuesterZuerst, rcZeile } from '../regeln/checkzeile.ts';
export { checkaktivitaet } from '../regeln/eingabe.ts';
export { einstellungAus, fortgeschrieben, protokollVon } from '../regeln/einstellung.ts';
export * as Grundcheck from '../regeln/grundcheck/index.ts';
export { grundeingabeAus, kandidatenAus } from '../regeln/grundeingabe.ts';
export * as Reisecheck from '../regeln/reisecheck/index.ts';
export * as ReisecheckRegeln from '../regeln/reisecheckRegeln/index.ts';
export { anfrageFuer } from './anfrage.ts';
export { checkreiseLaden, eingabeLaden, fahrzeugbestandLaden } from './laden.ts';
export { bereicheAus, regelnJeGebiet, ueberblickAus } from './regelbestand.ts';
export { zielPlanen } from './regelplan.ts';
export { checkAusfuehren } from './starten.ts';
