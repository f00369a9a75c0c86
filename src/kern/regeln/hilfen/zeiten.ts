import { istDatum, lokaleDatumZeit, zweistellig } from '../zeit.ts';

/** The leading date of a text, such as 03.11.2026, taken as it stands, without any time zone. */
export function datum(text: string | null | undefined): string {
  const [, jahr, monat, tag] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text ?? '') ?? [];
  return jahr ? `${tag}.${monat}.${jahr}` : '';
}

/** An instant or local date-time in the device's local time, such as 03.11.2026, 13:30. */
export function zeitpunkt(text: string | null | undefined): string {
  if (!text || !istZeitpunkt(text)) return '';
  const lokal = lokaleDatumZeit(text);
  return `${datum(lokal)}, ${lokal.slice(-5)}`;
}

/** A span of minutes, such as 45 min or 1 h 02 min. */
export function dauer(minuten: number): string {
  const ganze = Math.round(minuten);
  if (ganze < 60) return `${ganze} min`;
  return `${Math.floor(ganze / 60)} h ${zweistellig(ganze % 60)} min`;
}

/** The platform would also read texts that are none of ours: 03.11.2026 as the 11th of March. */
function istZeitpunkt(text: string): boolean {
  const form = /^\d{4}-\d{2}-\d{2}[T ]\d{2}:\d{2}/.test(text);
  return form && istDatum(text.slice(0, 10)) && !Number.isNaN(Date.parse(text));
}
