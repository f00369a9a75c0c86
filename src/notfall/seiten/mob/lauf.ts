/**
 * The recording of a case. It belongs to the application and not to a page: whatever the user opens,
 * the way of the boat goes on.
 */
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import {
  type FrischePosition,
  frischePosition,
  gpsErneuern,
  gpsFix,
  gpsStarten,
} from '../../../kern/seiten/geraet/position.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { istSuchseite } from '../../../kern/seiten/notfunk.ts';
import { teileVon } from '../../../kern/seiten/wegweiser.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import {
  istBesser,
  laeuft,
  type MobPunkt,
  wegPunkt,
  wegZusammen,
} from '../../regeln/mob/grundlage.ts';
import { mobAlarmieren } from './meldung.ts';

export interface MobLauf {
  readonly id: string;
  readonly aktivitaetId: string;
  punkte: MobPunkt[];
  gesichertMs: number;
  takte: number;
  readonly timer: ReturnType<typeof setInterval>;
  /** There are points that no save has taken yet. */
  offen: boolean;
  /** The save that is under way. */
  sichert: Promise<void> | null;
  /** The best accuracy with which the case has been told a place since the press. */
  besteOrtung: number;
}

const TAKT_MS = 1000;
const SEITE_MS = 1000;
const FRISCH_MS = 5000;
const SICHERN_MS = 5000;
const ALARM_TAKTE = 5;
const ENDE_TAKTE = 10;

/** A device records one case at a time. */
export let mobLauf: MobLauf | null = null;

let nachSeite: (() => void) | null = null;

/** This device records a case, or shows the search of another. */
export function sucheLaeuft(): boolean {
  return mobLauf !== null || istSuchseite(teileVon(location.hash));
}

/** From the press on: the search page would wait for the first writes, so they follow it. */
export async function mobAufzeichnen(
  aktivitaetId: string,
  ereignisId: string,
  position: FrischePosition | null,
): Promise<void> {
  const seiteSteht = new Promise<void>((weiter) => {
    nachSeite = weiter;
    setTimeout(weiter, SEITE_MS);
  });
  gpsErneuern();
  const bereit = mobBeobachten(ereignisId, aktivitaetId, seiteSteht);
  if (position) mobPunkt(position.breite, position.laenge, jetztMs());
  await bereit;
}

export async function mobBeobachten(
  ereignisId: string,
  aktivitaetId: string,
  vorher: Promise<void> | null = null,
): Promise<MobLauf> {
  if (mobLauf?.id === ereignisId) return mobLauf;
  const voriger = mobLauf;
  mobEnde();
  const lauf: MobLauf = {
    id: ereignisId,
    aktivitaetId,
    punkte: [],
    gesichertMs: 0,
    takte: 0,
    timer: setInterval(() => takt(lauf), TAKT_MS),
    offen: false,
    sichert: vorher,
    besteOrtung: Number.POSITIVE_INFINITY,
  };
  mobLauf = lauf;
  wachHalten();
  await vorher;
  lauf.sichert = null;
  if (voriger?.offen) sichern(voriger);
  if (mobLauf !== lauf) return lauf;
  daten()
    .mobLaeuftMerken({ ereignisId, aktivitaetId })
    .catch(() => {});
  const gespeichert = await daten()
    .mobWegLesen(ereignisId)
    .catch(() => []);
  lauf.punkte = wegZusammen(gespeichert, lauf.punkte);
  return lauf;
}

/** Only the device that raised a case records it; one without a device is recorded by the first that opens it. */
export async function mobFortsetzen(aktivitaetId: string, ereignisId: string): Promise<void> {
  if (mobLauf?.id === ereignisId) return;
  const [fall, geraet] = await Promise.all([
    daten().ereigniskernLaden(ereignisId),
    daten().geraetKennung(),
  ]);
  const werte = fall?.aktuell.werte;
  if (!werte || !laeuft(werte) || (werte['mobGeraet'] || geraet) !== geraet) return;
  await mobBeobachten(ereignisId, aktivitaetId);
}

/** For the cockpit, where an exercise that nobody has ended may lie beside the case that counts. */
export async function mobWeiter(aktivitaetId: string, ereignisId: string): Promise<void> {
  if (!mobLauf) await mobFortsetzen(aktivitaetId, ereignisId);
}

/** After a start of the application, whatever page it opens on. */
export async function mobAufnehmen(): Promise<void> {
  const stand = await daten()
    .mobLaeuft()
    .catch(() => null);
  if (!stand) return;
  await endePruefen(await mobBeobachten(stand.ereignisId, stand.aktivitaetId));
}

/** While it records, position watch and screen stay on, whatever page is open. */
export function mobNachSeite(): void {
  if (nachSeite) requestAnimationFrame(nachSeite);
  nachSeite = null;
  wachHalten();
}

function wachHalten(): void {
  if (!mobLauf) return;
  gpsStarten();
  bildschirmHalten();
}

export function mobPunkt(breite: number, laenge: number, ms: number): void {
  if (!mobLauf || !wegPunkt(mobLauf.punkte, breite, laenge, ms)) return;
  mobLauf.offen = true;
  sichernWennFaellig(mobLauf);
}

export function mobGpsPunkt(): void {
  if (!gpsFix || !mobLauf) return;
  mobPunkt(gpsFix.breite, gpsFix.laenge, jetztMs());
  ortNachtragen(mobLauf, gpsFix).catch(() => {});
}

/** The press may have come before the first fix, or with one that was kilometres off. */
async function ortNachtragen(lauf: MobLauf, fix: GpsFix): Promise<void> {
  const hier = frischePosition();
  const [bisher, genauigkeit] = [lauf.besteOrtung, hier?.genauigkeit ?? 0];
  if (lauf.sichert || !hier || !istBesser(genauigkeit, bisher)) return;
  lauf.besteOrtung = genauigkeit;
  const gefehlt = await daten()
    .mobOrtNachtragen(lauf.id, { ...fix, ...hier })
    .catch((fehler) => {
      lauf.besteOrtung = bisher;
      throw fehler;
    });
  if (!gefehlt) return;
  mobAlarmieren(lauf.id);
  await daten().manoeverBedingungen(lauf.id, hier);
}

/** Each save takes the whole way, so the next one brings what a failed one has lost. */
export async function mobSichern(): Promise<void> {
  if (mobLauf) await sichern(mobLauf);
}

async function sichern(lauf: MobLauf): Promise<void> {
  await lauf.sichert;
  lauf.gesichertMs = jetztMs();
  lauf.offen = false;
  lauf.sichert = daten()
    .mobWegSpeichern(lauf.id, lauf.punkte)
    .then(
      () => {},
      () => {
        lauf.offen = true;
      },
    );
  await lauf.sichert;
  lauf.sichert = null;
}

export function mobEnde(): void {
  if (!mobLauf) return;
  clearInterval(mobLauf.timer);
  daten()
    .mobLaeuftMerken(null, mobLauf.id)
    .catch(() => {});
  mobLauf = null;
}

/** A point every second also while the boat lies still and the position service has nothing new. */
function takt(lauf: MobLauf): void {
  if (mobLauf !== lauf) {
    clearInterval(lauf.timer);
    return;
  }
  if (gpsFix && jetztMs() - gpsFix.zeitMs <= FRISCH_MS) mobGpsPunkt();
  sichernWennFaellig(lauf);
  lauf.takte++;
  if (lauf.takte % ALARM_TAKTE === 0) {
    mobAlarmieren(lauf.id);
    // The position may have been allowed again, and a screen lock that was refused may be granted now.
    wachHalten();
  }
  if (lauf.takte % ENDE_TAKTE === 0) endePruefen(lauf).catch(() => {});
}

/** A clock that was set back must not hold the saves up, nor a slow disk pile them up. */
function sichernWennFaellig({ offen, sichert, gesichertMs }: MobLauf): void {
  if (offen && !sichert && Math.abs(jetztMs() - gesichertMs) > SICHERN_MS) mobSichern();
}

/** Another device may have ended the case, or the data may have been cleared. */
async function endePruefen(lauf: MobLauf): Promise<void> {
  const fall = await daten().ereigniskernLaden(lauf.id);
  if (mobLauf !== lauf) return;
  if (fall && laeuft(fall.aktuell.werte)) return;
  await mobSichern();
  if (mobLauf === lauf) mobEnde();
}
