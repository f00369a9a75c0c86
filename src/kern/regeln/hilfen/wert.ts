import type { Feld } from '../feld.ts';
import { alsListe, istTafel, type Wert } from '../werte.ts';
import { euro, koordinate, literpreis, zahlMit } from './zahlen.ts';
import { datum } from './zeiten.ts';

/** The text of a stored value by its field, or null when nothing is entered. */
export function wert(feld: Feld, w: Wert | undefined): string | null {
  if (w === null || w === undefined || w === '') return null;
  if (feld.koordinate && typeof w === 'number') return koordinate(w);
  switch (feld.typ) {
    // Assigned vehicles are stored as identifiers; only the vehicle list knows their names.
    case 'fahrzeuge':
      return null;
    case 'mehrfach':
      return verbunden(alsListe(w), (glied) => labelVon(feld, glied) ?? String(glied), ', ');
    case 'zeilen':
      return verbunden(alsListe(w).filter(istTafel), angabe, '; ');
    case 'liste':
      return verbunden(alsListe(w).filter(istTafel), merkmal, '; ');
    case 'auswahl':
      return labelVon(feld, w) ?? String(w);
    case 'zeit':
      return `${w} Uhr`;
    case 'datum':
      return datum(String(w));
    case 'zahl':
      return zahlwert(feld, w);
    default:
      return String(w);
  }
}

function verbunden(
  liste: readonly unknown[],
  text: (glied: unknown) => string,
  dazwischen: string,
): string | null {
  return liste.length > 0 ? liste.map(text).join(dazwischen) : null;
}

function labelVon(feld: Feld, wert: unknown): string | undefined {
  for (const option of feld.optionen ?? []) {
    if (typeof option !== 'string' && option.wert === wert) return option.label;
  }
  return undefined;
}

function angabe(zeile: unknown): string {
  const { label, papier } = zeile as { label: string; papier?: string };
  return papier ? `${label} (${papier})` : label;
}

/** Features of older records have neither unit nor reference quantity. */
function merkmal(zeile: unknown): string {
  const { name, wert, einheit, bezug } = zeile as Record<string, string | undefined>;
  const mitEinheit = `${name}: ${wert}${einheit ? ` ${einheit}` : ''}`;
  return bezug ? `${mitEinheit}, bezogen auf ${bezug}` : mitEinheit;
}

/** Older records hold some numbers as text. */
function zahlwert(feld: Feld, w: Wert): string {
  const n = Number(w);
  if (!Number.isFinite(n)) return String(w);
  if (feld.einheit === '€') return euro(n);
  if (feld.key === 'literpreis') return literpreis(n);
  return zahlMit(n, feld.einheit);
}
