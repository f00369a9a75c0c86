import { optWert } from '../../kern/regeln/feld.ts';
import { alsListe, type Wert, type Werte } from '../../kern/regeln/werte.ts';
import { felder, istFremderPunkt } from './fahrzeugarten/index.ts';
import type { Listenauswahl, Listenfeld } from './fahrzeuglisten.ts';

/**
 * Forms send back only what they draw a box for. What this device cannot offer, such as a towing
 * vehicle that was given away or a suitability point created on another device, was never unticked:
 * it stays in its list, at its place. Built-in suitability points that the kind lacks do go.
 */
export function mitUngezeigtem(
  artId: string,
  werte: Werte,
  vorher: Werte,
  auswahl: Listenauswahl,
): Werte {
  const ergaenzt: Werte = { ...werte };
  for (const { key, typ } of felder(artId)) {
    if (typ === 'fahrzeuge') {
      const gezeigt = auswahl[key as Listenfeld].map(optWert);
      ergaenzt[key] = mitGliedern(werte[key], vorher[key], (id) => !gezeigt.includes(id));
    } else if (key === 'eignung') {
      ergaenzt[key] = mitGliedern(werte[key], vorher[key], istFremderPunkt);
    }
  }
  return ergaenzt;
}

/**
 * The ticked members in the order in which they are stored, new ones last. Boxes stand by name, so
 * without this a list would change by itself when a vehicle in it gets another name.
 */
export function inGespeicherterFolge(gewaehlt: readonly string[], gespeichert: unknown): string[] {
  const geblieben = alsListe(gespeichert)
    .map(String)
    .filter((id) => gewaehlt.includes(id));
  return [...new Set([...geblieben, ...gewaehlt])];
}

/** Each kept member comes after the one that it followed before. */
function mitGliedern(
  liste: Wert | undefined,
  vorher: Wert | undefined,
  bleibt: (glied: string) => boolean,
): string[] {
  const ergebnis = alsListe(liste).map(String);
  let stelle = 0;
  for (const glied of alsListe(vorher).map(String)) {
    const vorhanden = ergebnis.indexOf(glied);
    if (vorhanden >= 0) stelle = vorhanden + 1;
    else if (bleibt(glied)) ergebnis.splice(stelle++, 0, glied);
  }
  return ergebnis;
}
