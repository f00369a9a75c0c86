import * as Huelle from '../../../kern/daten/huelle/index.ts';
import type { Wachfix } from '../../regeln/wache/dokument.ts';
import * as Wiederfinden from '../../regeln/wiederfinden/index.ts';

const TITEL = 'Standort Fahrzeug';

/** Hands the position to whoever helps. What can't be shared is copied. */
export async function standortWeitergeben(
  pos: Wachfix,
  melden: (text: string) => void,
): Promise<void> {
  const text = Wiederfinden.meldungText(pos);
  try {
    if (Huelle.istHuelle()) return await Huelle.textTeilen(TITEL, text);
    if ('share' in navigator) return await navigator.share({ title: TITEL, text });
  } catch (fehler) {
    if (istAbgebrochen(fehler)) return;
  }
  melden(await kopieren(text));
}

/** The browser and the Android shell say it each in their own way. */
function istAbgebrochen(fehler: unknown): boolean {
  return (
    fehler instanceof Error && (fehler.name === 'AbortError' || /cancel/i.test(fehler.message))
  );
}

async function kopieren(text: string): Promise<string> {
  if (!('clipboard' in navigator)) {
    return 'Weitergeben geht hier nicht. Schreibe die Koordinaten oben ab.';
  }
  return navigator.clipboard.writeText(text).then(
    () => 'Standort und Kartenlink sind kopiert.',
    () => 'Kopieren geht hier nicht. Schreibe die Koordinaten oben ab.',
  );
}
