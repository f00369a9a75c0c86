/*
 * Counts the compared lines by status and puts the counts into one short text for the user.
 */
import { STATUS, type Vergleichsstatus, type Vergleichszeile } from './vergleich.ts';

export type Zaehlung = Readonly<Record<Vergleichsstatus, number>>;

export function zusammenfassung(zeilen: readonly Vergleichszeile[]): Zaehlung {
  // Going through `STATUS` gives each status a number, 0 included, which is what makes the cast
  // below hold.
  const paare = STATUS.map((art) => [art, zeilen.filter(({ status }) => status === art).length]);
  return Object.fromEntries(paare) as Zaehlung;
}

export function zaehlText({ vorhanden, zu_wenig, fehlt, unklar }: Zaehlung): string {
  const teile = [
    vorhanden > 0 && `${vorhanden} vorhanden`,
    zu_wenig > 0 && `${zu_wenig} zu wenig`,
    fehlt > 0 && `${fehlt} ${fehlt === 1 ? 'fehlt' : 'fehlen'}`,
    unklar > 0 && `${unklar} unklar`,
  ];
  // Counts of 0 are left out, so nothing remains when there are no lines.
  return teile.filter(Boolean).join(' · ') || 'Keine Punkte';
}
