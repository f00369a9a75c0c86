/** The most quick buttons that a vehicle kind can have, and that one device may show. */
export const MAX_SCHNELL = 15;

export const KEINE_KNOPFZAHL = `Bitte eine Zahl von 0 bis ${MAX_SCHNELL} wählen.`;

/** How many quick buttons a device shows that has no setting of its own. */
export const SCHNELL_GERAET_STANDARD = 8;

/** The pages of the cockpit: information, buttons, lower area. */
export const COCKPIT_SEITEN = 3;

export function geraetKnoepfeGueltig(wert: unknown): number | null {
  return ganzzahlBis(wert, MAX_SCHNELL);
}

export function cockpitSeiteGueltig(wert: unknown): number | null {
  return ganzzahlBis(wert, COCKPIT_SEITEN - 1);
}

/** Stored settings hold the number itself or its digits. */
function ganzzahlBis(wert: unknown, hoechstens: number): number | null {
  if (typeof wert !== 'number' && !(typeof wert === 'string' && wert.trim() !== '')) return null;
  const zahl = Number(wert);
  return Number.isInteger(zahl) && zahl >= 0 && zahl <= hoechstens ? zahl : null;
}
