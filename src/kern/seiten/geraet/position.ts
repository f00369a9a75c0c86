import * as Huelle from '../../daten/huelle/index.ts';
import { type GpsFix, gpsFrisch, kursGrad } from '../../regeln/ortung/position.ts';
import { runden } from '../../regeln/zahl.ts';
import { alleRufen, haken } from '../ablauf/haken.ts';
import { daten, jetztMs } from '../zustand.ts';

export type GpsStatus = 'unbekannt' | 'ok' | 'suche' | 'verweigert' | 'fehlt';

export interface FrischePosition {
  readonly breite: number;
  readonly laenge: number;
  readonly genauigkeit: number | null;
}

/** The one position watch of the application. Its last fix and its status outlive every page. */
export let gpsFix: GpsFix | null = null;
export let gpsStatus: GpsStatus = 'unbekannt';

let beenden: (() => void) | null = null;
let gpsGebraucht = false;
/** No browser goes on with a watch that was refused once, not even when the user allows it again. */
let abgewiesen = false;
let gpsHorcher: (() => void)[] = [];
/** The time that the last fix told, and when it came. */
let letzte = { zeitMs: 0, kamMs: 0 };
/** By how much the device's clock is ahead of the satellites'. */
let uhrVorMs = 0;

/** What a system holds back in the background comes all at once, and not at its own pace. */
const TAKT_GENAU_MS = 500;
/** A fix takes a moment from the receiver to here. */
const VERSPAETET_MS = 5000;

/** A device that tells where it is all the time has done so by then. */
const LAUFEND_MS = 1500;

/** A receiver that has been woken mostly knows its place by then. */
const GROB_WARTET_MS = 10_000;
/** In metres per second, as the fastest boats. */
const SCHNELLSTENS = 26;

const GENAU: PositionOptions = { enableHighAccuracy: true, maximumAge: 15_000, timeout: 60_000 };

/** The current page needs positions. The watch ends with the first page that does not ask. */
export function gpsStarten(): void {
  gpsGebraucht = true;
  daten().gpsAktiv = true;
  if (abgewiesen) {
    beenden?.();
    beenden = null;
    abgewiesen = false;
  }
  beenden ??= Huelle.istHuelle() && Huelle.verfuegbar() ? imHintergrund() : imBrowser();
}

/**
 * A device that lies still may tell its watch no news for long. A new watch learns at once where it is, and
 * not where it was a while ago. Not asked again and again: a receiver that searches would begin anew each time.
 */
export function gpsErneuern(): void {
  if (!gpsFix || jetztMs() - gpsFix.zeitMs <= LAUFEND_MS || !beenden || Huelle.istHuelle()) return;
  beenden();
  beenden = imBrowser({ ...GENAU, maximumAge: 0 }, besseresZuerst());
}

export function gpsStoppen(): void {
  daten().gpsAktiv = false;
  beenden?.();
  beenden = null;
}

/** Calls the listener with every fix and every failure, until the next page is built. */
export function gpsHorchen(horcher: () => void): void {
  gpsHorcher.push(horcher);
}

/** The position for an entry, to about a metre. Nothing ever waits for one. */
export function frischePosition(): FrischePosition | null {
  const fix = gpsFrisch(gpsFix, jetztMs());
  if (!fix) return null;
  return {
    breite: aufMeter(fix.breite),
    laenge: aufMeter(fix.laenge),
    genauigkeit: fix.genauigkeit,
  };
}

/** What keeps the position away; nothing while it comes. */
export function gpsHindernis(): string {
  if (gpsStatus === 'verweigert') return 'GPS nicht erlaubt';
  if (gpsStatus === 'fehlt') return 'Kein GPS';
  return frischePosition() ? '' : 'GPS sucht …';
}

/** Whole degrees and metres per second, both or neither. */
export function frischerKurs(): { kurs: number | null; geschwindigkeit: number | null } {
  const kurs = kursGrad(gpsFix, jetztMs());
  return { kurs, geschwindigkeit: kurs === null ? null : (gpsFix?.geschwindigkeit ?? null) };
}

export function gpsPunktAnnehmen(
  breite: number,
  laenge: number,
  genauigkeit: number | null,
  geschwindigkeit?: number | null,
  zeitMs?: number | null,
  kurs?: number | null,
): void {
  const jetzt = jetztMs();
  gpsFix = {
    breite,
    laenge,
    genauigkeit: endlich(genauigkeit),
    zeitMs: nachGeraeteuhr(endlich(zeitMs) ?? jetzt, jetzt),
    geschwindigkeit: endlich(geschwindigkeit),
    kurs: endlich(kurs),
  };
  gpsStatus = 'ok';
  alleRufen([...haken.beiPosition, ...gpsHorcher]);
}

export function gpsFehlerAnnehmen(verweigert: boolean): void {
  gpsStatus = verweigert ? 'verweigert' : 'suche';
  abgewiesen = verweigert;
  alleRufen([...haken.beiPositionsfehler, ...gpsHorcher]);
}

/** Tells the page's listeners of news that did not come with a fix. */
export function gpsHorcherRufen(): void {
  alleRufen(gpsHorcher);
}

export function gpsVorSeite(): void {
  gpsHorcher = [];
  gpsGebraucht = false;
}

export function gpsNachSeite(): void {
  if (!gpsGebraucht) gpsStoppen();
}

/** As at the start of the application. */
export function gpsVergessen(): void {
  gpsStoppen();
  gpsFix = null;
  gpsStatus = 'unbekannt';
}

function imHintergrund(): () => void {
  const stoppen = () => Huelle.stoppen();
  Huelle.starten(
    (p) => gpsPunktAnnehmen(p.breite, p.laenge, p.genauigkeit, p.geschwindigkeit, p.zeitMs, p.kurs),
    ({ verweigert }) => gpsFehlerAnnehmen(verweigert),
  ).catch(() => {
    // The next page that asks tries again.
    if (beenden === stoppen) beenden = null;
  });
  return stoppen;
}

function imBrowser(wie = GENAU, annehmen = ausBrowser): (() => void) | null {
  try {
    const dienst = navigator.geolocation;
    const kennung = dienst.watchPosition(
      ({ coords }) => annehmen(coords),
      ({ code }) => gpsFehlerAnnehmen(code === GeolocationPositionError.PERMISSION_DENIED),
      wie,
    );
    return () => dienst.clearWatch(kennung);
  } catch {
    gpsStatus = 'fehlt';
    return null;
  }
}

function ausBrowser(c: GeolocationCoordinates, genauigkeit = c.accuracy): void {
  gpsPunktAnnehmen(c.latitude, c.longitude, genauigkeit, c.speed, null, c.heading);
}

/**
 * Many phones begin a new watch with a place that is kilometres off. An answer that tells less than is known
 * waits, and counts only if nothing better has come.
 */
function besseresZuerst(): (ort: GeolocationCoordinates) => void {
  const vorher = gpsFix;
  let grob: { readonly ort: GeolocationCoordinates; readonly kamMs: number } | null = null;
  const zaehlen = () => {
    if (!grob || !beenden || gpsFix !== vorher) return;
    ausBrowser(grob.ort, umkreisM(grob.ort.accuracy, grob.kamMs));
  };
  return (ort) => {
    const bekannt = gpsFix === vorher ? gpsFrisch(vorher, jetztMs()) : null;
    if (!bekannt || ort.accuracy <= umkreisM(bekannt.genauigkeit, bekannt.zeitMs)) {
      ausBrowser(ort);
      return;
    }
    if (!grob) setTimeout(zaehlen, GROB_WARTET_MS);
    grob = { ort, kamMs: jetztMs() };
  };
}

/** Around a place that was measured then, as far as a boat may have gone since. */
function umkreisM(genauigkeit: number | null, zeitMs: number): number {
  return (genauigkeit ?? 0) + (Math.abs(jetztMs() - zeitMs) / 1000) * SCHNELLSTENS;
}

/**
 * The satellites know the time, and this device may not: by a clock that somebody has set an hour ahead
 * no fix would ever be fresh. Fixes that come at the pace of their own times are new, whatever it says.
 */
function nachGeraeteuhr(zeitMs: number, jetzt: number): number {
  const seither = jetzt - letzte.kamMs;
  const imTakt =
    seither > TAKT_GENAU_MS && Math.abs(zeitMs - letzte.zeitMs - seither) < TAKT_GENAU_MS;
  letzte = { zeitMs, kamMs: jetzt };
  if (jetzt - zeitMs < VERSPAETET_MS) uhrVorMs = 0;
  else if (imTakt) uhrVorMs = jetzt - zeitMs;
  // Of a clock that is slow the newest fix would count as none.
  return Math.min(zeitMs + uhrVorMs, jetzt);
}

function aufMeter(grad: number): number {
  return runden(grad, 5);
}

function endlich(zahl: number | null | undefined): number | null {
  return Number.isFinite(zahl) ? (zahl ?? null) : null;
}
