import { formularOffen } from '../../kern/seiten/ablauf/eingabe.ts';
import { autoSeiteErneuern } from '../../kern/seiten/ablauf/zyklus.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { sucheLaeuft } from '../../notfall/seiten/mob/lauf.ts';
import type { Taktergebnis, Taktlage } from '../daten/automatik.ts';

const TAKT_MS = 5000;
const ERSTER_MS = 3000;
const NACHZUEGLER_MS = [2000, 10_000];
const LEIHEN_MS = 60_000;
const PAPIERE_MS = 30_000;

/** The last moment before the application goes to the background, whatever form is open. */
const ABSCHIED: Taktlage = { sichtbar: true, formularOffen: false, abschied: true };

/** That the synchronisation rests has been shown. */
let ruhte = false;
/** The same of a keyword that is not the one of the account. */
let wortWarFalsch = false;

let autoTimer: ReturnType<typeof setInterval> | undefined;

/** From the start on the data travels by itself. The door decides what is due. */
export function autoStarten(): void {
  if (autoTimer !== undefined) return;
  void leihen();
  setInterval(leihen, LEIHEN_MS);
  void leihPapiere();
  setInterval(leihPapiere, PAPIERE_MS);
  autoTimer = setInterval(autoTakt, TAKT_MS);
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) return void autoTakt({ sofort: true });
    daten().abgleichSpurMerken();
    void autoTakt({ ...ABSCHIED, sofort: true });
    // A tap may still have been on its way to the store, or an earlier run to its end.
    for (const ms of NACHZUEGLER_MS) setTimeout(() => document.hidden && autoTakt(ABSCHIED), ms);
  });
  // The entries go by the lending that this device knows: another one may have taken up the next.
  addEventListener('online', () => void leihen().then(() => autoTakt({ sofort: true })));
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
    if (!takt.lief) return await ruheZeigen(takt);
    ruhte = false;
    if (!takt.ergebnis) return;
    const { geholt, geloescht, falschesWort } = takt.ergebnis;
    const dateien = takt.dateien?.ok ? takt.dateien.geholt : 0;
    const jetztFalsch = falschesWort && !wortWarFalsch;
    wortWarFalsch = falschesWort;
    if (geholt + geloescht + dateien > 0 || jetztFalsch) await autoSeiteErneuern();
  } catch {
    // A page that could not be built again shows its failure itself.
  }
}

/** The page in sight may be one that tells of it. */
async function ruheZeigen({ grund, ergebnis }: Taktergebnis & { lief: false }): Promise<void> {
  const ruht = grund.startsWith('Dienst geleert') || (ergebnis && 'abgelaufen' in ergebnis);
  if (!ruht || ruhte) return;
  ruhte = true;
  await autoSeiteErneuern();
}

/**
 * What the user has entered on borrowed vehicles goes home, the readings after what they hang on. Then
 * the lendings are asked for, at most every five minutes: the skipper who sets off and the owner who plans
 * rely on them without opening their pages.
 */
async function leihen(): Promise<void> {
  try {
    const { uebersprungen, neu, beendet, aktualisiert } = await daten().leihSynchronisieren();
    if (uebersprungen) {
      await daten().leihRueckSenden();
      await daten().leihStaendeSenden();
    }
    if (neu + beendet + aktualisiert > 0) await autoSeiteErneuern();
  } catch {
    // As above.
  }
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
