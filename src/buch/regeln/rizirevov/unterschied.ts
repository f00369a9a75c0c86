/*
 * Names the switches that differ between two selections, in the order of SCHALTER, as one or two
 * German sentences.
 */
import { type Optionen, SCHALTER } from './schalter.ts';

/** What another selection brings into the book, and what it takes out. */
export function unterschied(bisher: Optionen, neu: Optionen): string {
  const geaenderte = SCHALTER.filter(({ key }) => bisher[key] !== neu[key]);
  const namen = (an: boolean) =>
    geaenderte
      .filter(({ key }) => neu[key] === an)
      .map(({ label }) => `„${label}“`)
      .join(', ');
  const [dazu, weg] = [namen(true), namen(false)];
  if (!dazu && !weg) return 'Das Buch ist schon so zusammengestellt.';
  // A direction without any change is an empty string here and is filtered out.
  return [dazu && `Neu im Buch: ${dazu}.`, weg && `Nicht mehr im Buch: ${weg}.`]
    .filter(Boolean)
    .join(' ');
}
