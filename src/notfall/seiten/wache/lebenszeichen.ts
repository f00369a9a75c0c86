/** What a monitored watch tells the account service while nothing happens. */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wacheSichern } from './sichern.ts';
import { istHer, nochDieselbe, wache, wacheAktId, wacheTextZeigen } from './stand.ts';
import { uhrzeit } from './texte.ts';

/**
 * Five seconds short of the interval, so that a tick that comes slightly early still sends and
 * does not leave the sign to the next one.
 */
const LEBEN_MS = Wache.LEBEN_ABSTAND_MS - 5000;
const STROM_MS = 15_000;
const MELDUNG_MS = 30_000;

/** All intervals are reckoned from the clock: a hidden page's timers fire late or never. */
const leer = { seit: 0, lebenOk: 0, lebenVersuch: 0, strom: 0, meldung: 0 };
/**
 * A copy, because the fields are written one by one and the zeros of the template must stay as
 * they are.
 */
let zeiten = { ...leer };

export function lebenszeichenVergessen(): void {
  zeiten = { ...leer };
  Object.assign(wache.texte, { leben: '', strom: '' });
}

/** The next tick sends one, such as after a new name of the device. */
export function lebenszeichenBald(): void {
  Object.assign(zeiten, { lebenOk: 0, lebenVersuch: 0 });
}

export async function lebenszeichen(beendet: () => void): Promise<void> {
  const { dok } = wache;
  if (!dok?.an || !dok.ueberwachen || dok.waechter !== wache.geraetId) return;
  // Another start time means another watch: the times of the one before must not delay its first
  // sign.
  if (zeiten.seit !== dok.seit) zeiten = { ...leer, seit: dok.seit };
  await Promise.all([lebt(dok.seit, beendet), strom(dok.seit)]);
}

async function lebt(seit: number, beendet: () => void): Promise<void> {
  const jetzt = Date.now();
  const { lebenOk, lebenVersuch } = zeiten;
  // Two clocks: after a success the long interval holds, after a failure only the shorter one for
  // another try, since lebenOk then keeps its old value.
  if (!istHer(lebenOk, LEBEN_MS) || !istHer(lebenVersuch, Wache.LEBEN_NOCHMAL_MS)) return;
  // Set before the request goes out, so that a tick during the wait does not send a second one.
  zeiten.lebenVersuch = jetzt;
  const antwort = await daten().wacheLebenSenden(seit, wacheAktId() ?? '');
  // The watch may have ended or been replaced during the request; an answer to the old one must
  // neither end the new one nor change its times.
  if (!nochDieselbe(seit)) return;
  if (antwort.ok && antwort.beendet) return beendet();
  if (antwort.ok) zeiten.lebenOk = jetzt;
  wacheTextZeigen(
    'leben',
    antwort.ok
      ? `Lebenszeichen gesendet, ${uhrzeit(jetzt)} Uhr.`
      : `Lebenszeichen: ${antwort.fehler}`,
  );
}

/** Only the shell knows of power and battery. */
async function strom(seit: number): Promise<void> {
  if (!Huelle.istHuelle() || !istHer(zeiten.strom, STROM_MS)) return;
  zeiten.strom = Date.now();
  const laden = await Huelle.strom();
  if (!laden || !wache.dok || !nochDieselbe(seit)) return;
  // The check gives a state of its own, so the two are compared by their content. The record is
  // written only where a warning is open and something has changed, not at each check.
  const vorher = JSON.stringify(wache.dok.strom);
  const neu = Wache.stromPruefen(wache.dok.strom, laden, Date.now());
  wache.dok = { ...wache.dok, strom: neu };
  const akku = laden.prozent === null ? '.' : `, Akku ${laden.prozent} %.`;
  wacheTextZeigen(
    'strom',
    `Ladestrom: ${laden.angesteckt ? 'angeschlossen' : 'nicht angeschlossen'}${akku}`,
  );
  if ((neu.offenStrom || neu.offenAkku) && JSON.stringify(neu) !== vorher) await wacheSichern();
  await wacheStromMelden(seit);
}

async function wacheStromMelden(seit: number): Promise<void> {
  const offen = wache.dok?.strom;
  if (!offen || !(offen.offenStrom || offen.offenAkku)) return;
  if (!istHer(zeiten.meldung, MELDUNG_MS)) return;
  zeiten.meldung = Date.now();
  // Lost power goes first. With both open, the low battery waits until the first message has been
  // accepted.
  const [art, feld] = offen.offenStrom
    ? (['strom_weg', 'offenStrom'] as const)
    : (['akku_niedrig', 'offenAkku'] as const);
  const antwort = await daten().wacheMeldungSenden(art, wacheAktId() ?? '');
  if (!antwort.ok || !wache.dok?.strom || !nochDieselbe(seit)) return;
  // Only the warning that was sent is closed, and on the state as it is now, since a check may
  // have changed it during the request. A failed sending leaves it open for another try.
  wache.dok = { ...wache.dok, strom: { ...wache.dok.strom, [feld]: false } };
  // The pause of 30 seconds is for failures; after a success the other open warning may go out at
  // the next power check.
  zeiten.meldung = 0;
  await wacheSichern();
}
