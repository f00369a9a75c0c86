import { formularOffen } from '../../kern/seiten/ablauf/eingabe.ts';
import { autoSeiteErneuern } from '../../kern/seiten/ablauf/zyklus.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Taktlage } from '../daten/automatik.ts';

const TAKT_MS = 5000;
const ERSTER_MS = 3000;

let autoTimer: ReturnType<typeof setInterval> | undefined;

/** From the start on the data travels by itself. The door decides what is due. */
export function autoStarten(): void {
  if (autoTimer !== undefined) return;
  // TODO(freigaben): the timers of lending: returns to the owner each minute, papers each 30 seconds
  autoTimer = setInterval(autoTakt, TAKT_MS);
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) return void autoTakt({ sofort: true });
    daten().abgleichSpurMerken();
    // The last moment before the application goes to the background.
    void autoTakt({ sichtbar: true, sofort: true });
  });
  addEventListener('online', () => void autoTakt({ sofort: true }));
  setTimeout(() => autoTakt({ sofort: true }), ERSTER_MS);
}

/** One look at what is due. What fails is tried again with the next one. */
export async function autoTakt(lage: Taktlage = {}): Promise<void> {
  try {
    const takt = await daten().abgleichAutomatikTakt({
      sichtbar: !document.hidden,
      online: navigator.onLine !== false,
      formularOffen: formularOffen(),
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
