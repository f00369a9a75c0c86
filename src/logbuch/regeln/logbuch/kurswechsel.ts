/*
 * Puts a course change into one sentence for the log: the reason, the course and speed over
 * ground, and the note.
 */
import { KN } from '../../../cockpit/regeln/seemann/geometrie.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { istZahl, zehntel } from '../../../kern/regeln/zahl.ts';
import { kursText } from './position.ts';

export const KURSWECHSEL_GRUENDE: readonly string[] = [
  'geplant',
  'Plan geändert',
  'Hindernis',
  'Wetter',
  'Strömung/Wind',
  'falscher Kurs',
  'Kreuzen',
  'sonstiges',
];

export const MAX_KURSNOTIZ = 500;

/** The course over ground is in whole degrees, the speed in metres per second. */
export function kurswechselText(
  grund: string,
  notiz: unknown,
  kurs?: number | null,
  geschwindigkeit?: number | null,
): string {
  const fahrt = istZahl(geschwindigkeit) ? `, ${zehntel(geschwindigkeit * KN)} kn` : '';
  // The speed stands inside the course part, so without a course it is left out too.
  const ueberGrund = istZahl(kurs)
    ? `Kurs über Grund jetzt ${kursText(kurs)} (GPS${fahrt}).`
    : 'Kurs über Grund: keiner (Fahrzeug steht, kein frischer GPS-Kurs).';
  // An empty note leaves a space at the end, which trimEnd removes.
  return `Kurswechsel: ${grund}. ${ueberGrund} ${alsText(notiz)}`.trimEnd();
}
