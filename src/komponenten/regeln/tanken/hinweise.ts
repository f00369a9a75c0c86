/*
 * Holds the German sentences that explain what a tank computation did or could not do. Those with
 * a figure or a name are functions, the others plain texts. When one of them applies is decided by
 * the callers, such as berechnen and kette. stoffHinweis decides for itself, by comparing the
 * substance of the tank with the chosen one.
 */
import { gleichText } from '../../../kern/regeln/sortierung.ts';
import { nurText } from '../../../kern/regeln/werte.ts';
import { text } from '../zahlen.ts';

/**
 * Shared by the two cases that need the capacity as the new level: filling up and a fresh bottle.
 */
const INHALT_FEHLT = 'Der Tankinhalt fehlt oder ist nicht in Litern angegeben.';

/** What a computation lacks is said, never estimated. */
export const HINWEIS = {
  zuFrueh: 'Dieses Tanken liegt vor dem letzten Füllstand. Der Füllstand bleibt, wie er ist.',
  vollOhneInhalt: `${INHALT_FEHLT} Ohne ihn setzt „voll getankt“ keinen Füllstand. Trag „Tankinhalt“ beim Tank ein.`,
  // The level is set to full all the same; just the consumption is missing.
  mengeZuGross: (kapazitaet: number) =>
    `Die Menge ist größer als der Tankinhalt (${text(kapazitaet)} l). Bitte Menge und Tankinhalt prüfen. Verbrauch wurde nicht gerechnet.`,
  ersterStand:
    'Verbrauch noch nicht gerechnet: Es gibt noch keinen früheren Füllstand. Ab dem nächsten Volltanken wird gerechnet.',
  standWarGerechnet:
    'Verbrauch nicht gerechnet: Der letzte Füllstand war nur gerechnet, nicht angegeben und nicht voll.',
  // Takes the last level, not the quantity: 45 litres to fill 80 would mean that 35 were left,
  // more than a last level of 30.
  mengePasstNicht: (stand: number) =>
    `Verbrauch nicht gerechnet: Die Menge passt nicht zum letzten Füllstand (${text(stand)} l). Bitte Füllstand und Menge prüfen.`,
  verliehen:
    'Verbrauch nicht gerechnet: Seit dem letzten Füllstand war das Fahrzeug verliehen, und was dabei getankt wurde, ist nicht bekannt. Ab dem nächsten Volltanken wird wieder gerechnet.',
  keineZeit:
    'Verbrauch nicht gerechnet: Zwischen dem letzten Stand und diesem Tanken ist keine Zeit vergangen oder die Zeit fehlt.',
  keinStand:
    'Der Füllstand ist noch nicht angegeben. Gib den Stand einmal beim Tank an. Bis dahin wird nichts gerechnet.',
  begrenzt: (kapazitaet: number) =>
    `Letzter Stand plus Menge ist mehr als der Tankinhalt. Der Füllstand ist auf ${text(kapazitaet)} l begrenzt.`,
  nurGerechnet:
    'Der Füllstand ist nur gerechnet: letzter Stand plus Menge. Der Verbrauch dazwischen ist nicht abgezogen.',
  keineReichweite: 'Reichweite noch nicht gerechnet: Es gibt noch keinen Verbrauch.',
  // Expects at least one tank name, which ohneReichweite makes sure of; an empty list would leave
  // a gap in the sentence.
  auchAus: (verbraucher: string, tanks: readonly string[]) =>
    `Reichweite nicht gerechnet, Verbrauch nur je Tag: „${verbraucher}“ bezieht auch aus ${tanks.map((name) => `„${name}“`).join(', ')}. Was nur Reserve ist, wähle bei „${verbraucher}“ unter „Woher kommt es?“ ab.`,
  keineStrecke:
    'Verbrauch je Kilometer oder Seemeile nicht gerechnet: Der Kilometerzähler hat zu dieser Zeit keinen neuen Stand (kein Zähler, kein Stand oder nicht gewachsen).',
  // Given for a tank with one consumer; with several, the hint about the sum takes its place.
  keineStunden: (name: string) =>
    `Für „${name}“ fehlen Betriebsstunden in dieser Zeit (kein Zähler oder kein neuer Stand). Es gibt nur den Verbrauch je Tag.`,
  nurSumme:
    'An diesem Tank hängen mehrere Verbraucher. Der Füllstand gibt nur die Summe, nicht den Verbrauch je Verbraucher.',
  nullLiter: 'Dieser Vorgang hat 0 Liter und zählt nicht. Der Tank bleibt auf dem Stand davor.',
  leerenOhneStand:
    'Der Füllstand ist noch nicht angegeben. Mit „ganz leer“ steht der Tank danach auf 0.',
  leerenOhneMenge: 'Weder „ganz leer“ noch eine Menge: Der Füllstand bleibt, wie er ist.',
  flascheOhneInhalt: `${INHALT_FEHLT} Ohne ihn kann die neue Flasche nicht als voll gesetzt werden. Trag „Tankinhalt“ beim Tank ein.`,
};

/** Presets the fuel by the tank, and points out another choice without ever refusing it. */
export function stoffHinweis(
  tankStoff: unknown,
  gewaehlt: unknown,
  tankName?: string | null,
): { vorgabe: string | null; hinweis: string | null } {
  const imTank = nurText(tankStoff);
  // Ends up as the chosen text only when the tank names a substance, the two differ and something
  // was chosen. Diesel in the tank and AdBlue chosen give a hint, an empty choice gives none.
  const anderer = imTank && !gleichText(imTank, gewaehlt) && nurText(gewaehlt);
  return {
    vorgabe: imTank || null,
    hinweis: anderer
      ? `Im Tank „${tankName || 'Tank'}“ ist laut Angabe ${imTank} (gewählt: ${anderer}). Das ist nur ein Hinweis, die App sperrt nichts.`
      : null,
  };
}
