/** Messages for the user by field key; `allgemein` holds what belongs to no single field. */
export type Meldungen = Record<string, string>;

export type Absage<Mehr = unknown> = { ok: false; fehler: Meldungen } & Mehr;

/**
 * The answer of every operation that a user's input can make fail. Only a failure of the store or
 * of the platform rejects; wrong input never does.
 */
export type Ergebnis<Erfolg = unknown, Mehr = unknown> = ({ ok: true } & Erfolg) | Absage<Mehr>;

/** The answer where a refusal is one sentence: nothing was typed that it could stand beside. */
export type Textantwort<Erfolg = unknown> = ({ ok: true } & Erfolg) | { ok: false; fehler: string };

export function absage(fehler: Meldungen): Absage {
  return { ok: false, fehler };
}

export function hatMeldung(fehler: Meldungen): boolean {
  return Object.keys(fehler).length > 0;
}

/** For a refusal that gives no reason. */
export const NICHT_GEKLAPPT = 'Das hat nicht geklappt.';
export const KEIN_PLATZ = 'Auf diesem Gerät ist nicht genug Speicherplatz frei.';
/** Where nothing was chosen that could be smaller. */
export const GERAET_VOLL = `${KEIN_PLATZ} Lösche auf dem Gerät Fotos, Videos oder Apps, die du nicht brauchst.`;

/** Whether a write failed because the device is full. */
export function istQuotaFehler(fehler: unknown): boolean {
  if (typeof fehler !== 'object' || fehler === null) return false;
  const { name, message, cause } = fehler as Partial<Error>;
  return name === 'QuotaExceededError' || /quota/i.test(message ?? '') || istQuotaFehler(cause);
}

/** What a failure says of itself, or the empty text. */
export function meldungVon(fehler: unknown): string {
  if (typeof fehler !== 'object' || fehler === null || !('message' in fehler)) return '';
  return String(fehler.message ?? '');
}

export function gescheitertText(fehler: unknown): string {
  return `Das hat nicht geklappt: ${meldungVon(fehler) || 'unbekannter Fehler'}`;
}
