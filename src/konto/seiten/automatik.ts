import { formularOffen } from '../../kern/seiten/ablauf/eingabe.ts';
import { autoSeiteErneuern } from '../../kern/seiten/ablauf/zyklus.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { sucheLaeuft } from '../../notfall/seiten/mob/lauf.ts';
import type { Taktlage } from '../daten/automatik.ts';

const TAKT_MS = 5000;
const ERSTER_MS = 3000;
const RUECKGABE_MS = 60_000;
const PAPIERE_MS = 30_000;

let autoTimer: ReturnType<typeof setInterval> | undefined;

/** From the start on the data travels by itself. The door decides what is due. */
export function autoStarten(): void {
  if (autoTimer !== undefined) return;
  void leihRueckgabe();
  setInterval(leihRueckgabe, RUECKGABE_MS);
  void leihPapiere();
  setInterval(leihPapiere, PAPIERE_MS);
  autoTimer = setInterval(autoTakt, TAKT_MS);
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) return void autoTakt({ sofort: true });
    daten().abgleichSpurMerken();
    // The last moment before the application goes to the background.
    void autoTakt({ sichtbar: true, sofort: true });
  });
  // The entries go by the lending that this device knows: another one may have taken up the next.
  addEventListener('online', () => void leihRueckgabe().then(() => autoTakt({ sofort: true })));
  setTimeout(() => autoTakt({ sofort: true }), ERSTER_MS);
}

/** One look at what is due. What fails is tried again with the next one. */
export async function autoTakt(lage: Taktlage = {}): Promise<void> {
  try {
    const takt = await daten().abgleichAutomatikTakt({
      sichtbar: !document.hidden,
      online: navigator.onLine !== false,
      // A search goes on behind whatever is open, and its page keeps what is half typed.
      formularOffen: formularOffen() && !sucheLaeuft(),
      ...lage,
    });
    if (!takt.lief || !takt.ergebnis) return;
    const { geholt, geloescht } = takt.ergebnis;
    const dateien = takt.dateien?.ok ? takt.dateien.geholt : 0;
    if (geholt + geloescht + dateien > 0) await autoSeiteErneuern();
  } catch {
    // A page that could not be built again shows its failure itself.
  }
}

/** What the user has entered on borrowed vehicles goes home, the readings after what they hang on. */
async function leihRueckgabe(): Promise<void> {
  await daten().leihRueckSenden();
  await daten().leihStaendeSenden();
}

async function leihPapiere(): Promise<void> {
  if (document.hidden || navigator.onLine === false) return;
  try {
    const { geholt, zurueck = 0 } = await daten().leihPapiereAbgleichen();
    if (geholt + zurueck > 0) await autoSeiteErneuern();
  } catch {
    // As above.
  }
}
