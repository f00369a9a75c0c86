import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { enc, teileVon } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';

/** A touch that is no tap by then is a swipe, or a hand that rests. */
const TIPP_MS = 1500;

let tipp: Promise<void> | null = null;
let ungefragte = 0;

/** Builds the cockpit again for news that no tap has brought, unless the user has gone elsewhere. */
export async function cockpitNeuZeichnen(aktivitaetId: string): Promise<void> {
  if (!aufAktivitaetsseite(aktivitaetId) || reiterWahl.get(aktivitaetId) === 'logbuch') return;
  // At once: whoever turns to the logbook while this one waits has chosen later.
  reiterWahl.set(aktivitaetId, 'cockpit');
  if (!(await istAbgelaufen(aktivitaetId))) await spaeteAntwortZeigen(aktivitaetId);
}

/** Builds the page around what became of a tap long ago: a refusal too, which may end on the logbook. */
export async function spaeteAntwortZeigen(aktivitaetId: string): Promise<void> {
  await tipp;
  if (!aufAktivitaetsseite(aktivitaetId)) return;
  ungefragte++;
  await zeige().catch(() => {});
  ungefragte--;
}

/**
 * More than a day beyond the activity a new build would be the logbook, and would end the recording of
 * whoever is still out. One that has been cancelled elsewhere ends at once.
 */
async function istAbgelaufen(aktivitaetId: string): Promise<boolean> {
  const a = await daten()
    .aktivitaetLaden(aktivitaetId)
    .catch(() => null);
  return a !== null && a.status !== 'storniert' && !dauertAn(a, daten().heute());
}

export function bautUngefragt(): boolean {
  return ungefragte > 0;
}

/** Ends when no tap is under way: a button that goes between touch and release takes no tap. */
export async function tippAbwarten(): Promise<void> {
  await tipp;
}

export function fingerBeachten(cockpit: HTMLElement): void {
  const druecken = () => {
    tipp = new Promise((weiter) => {
      const zeitgeber = setTimeout(ende, TIPP_MS);
      cockpit.addEventListener('click', ende);

      function ende(): void {
        clearTimeout(zeitgeber);
        cockpit.removeEventListener('click', ende);
        weiter();
      }
    });
  };
  cockpit.addEventListener('pointerdown', druecken);
  cockpit.addEventListener('keydown', (taste) => {
    // Of the keys, only this one presses a button when it comes up again.
    if (taste.key === ' ') druecken();
    // Still down after an entry, this one would press what stands there by now.
    if (taste.key === 'Enter' && taste.repeat) taste.preventDefault();
  });
}

export function aufAktivitaetsseite(aktivitaetId: string): boolean {
  return teileVon(location.hash).join('/') === `aktivitaet/${enc(aktivitaetId)}`;
}
