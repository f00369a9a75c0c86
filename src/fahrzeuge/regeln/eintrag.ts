import { neueId } from '../../kern/regeln/kennung.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import type { Fahrzeug, Fahrzeugeintrag } from './fahrzeug.ts';

/** Builds the entry that follows the given one, or the first of a new vehicle. */
export function neuerEintrag(
  fahrzeug: Fahrzeug,
  bisher: Fahrzeugeintrag | null,
  werte: Werte,
  jetzt: string,
): Fahrzeugeintrag {
  return {
    id: neueId('en'),
    fahrzeugId: fahrzeug.id,
    nr: (bisher?.nr ?? 0) + 1,
    werte,
    art: fahrzeug.art,
    quelle: 'hand',
    korrekturZu: bisher?.id ?? null,
    erstelltAm: jetzt,
  };
}
