/** What a message to the other devices came to. */
export interface Sendeergebnis {
  /**
   * When this is false, the sentence uses fehler and leaves the counts and the mail aside.
   */
  readonly ok: boolean;
  readonly fehler?: string;
  readonly push?: number;
  /**
   * Null drops the mail part from the sentence, but a missing value reads like false, as "nicht
   * gesendet".
   */
  readonly mail?: boolean | null;
  readonly fehlerAnzahl?: number;
  readonly grund?: readonly unknown[];
}

const ANFANG = 'Nachrichten an andere Geräte: ';
export const WIRD_GESENDET = `${ANFANG}wird gesendet …`;
/** Whoever silences it at night must know that nothing wakes him again. */
export const STILL =
  'Das Fahrzeug wird hier nicht bewacht: Nach dem Alarm wurde der Ton ausgeschaltet, und seitdem bleibt diese Wache still. Sie beginnt von selbst neu, wenn das Fahrzeug wieder einige Minuten in seinem Kreis liegt.';
export const GPS_VERWEIGERT =
  'GPS nicht erlaubt: Die Wache sieht so nicht, ob sich das Fahrzeug bewegt. Erlaube Drovalin den Standort.';
export const ANDERSWO_BEENDET = 'Die Wache wurde auf einem anderen Gerät beendet.';

export function wacheSendeErgebnisText(x: Sendeergebnis | null | undefined): string {
  if (!x) return '';
  // An empty fehler also falls back to the word "Fehler", because || is used and not ??.
  if (!x.ok) return `${ANFANG}nicht gesendet (${x.fehler || 'Fehler'}).`;
  const { push = 0, fehlerAnzahl = 0, grund = [], mail } = x;
  const gruende = grund.length > 0 ? ` (${grund.join(', ')})` : '';
  // With push 2, fehlerAnzahl 1 and grund ['x'] this gives "Push an 2 Gerät(e), 1 Fehler (x)".
  // Reasons without a counted failure are not shown.
  const geraete =
    push > 0 || fehlerAnzahl > 0
      ? `Push an ${push} Gerät(e)${fehlerAnzahl > 0 ? `, ${fehlerAnzahl} Fehler${gruende}` : ''}`
      : 'kein anderes Gerät für Nachrichten angemeldet';
  const post = mail === null ? '' : `; E-Mail ${mail ? 'gesendet' : 'nicht gesendet'}`;
  return `${ANFANG}${geraete}${post}.`;
}

export function uhrzeit(ms: number): string {
  // The hour follows the time zone of the device that shows it.
  return new Date(ms).toLocaleTimeString('de-DE');
}
