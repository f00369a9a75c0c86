/** What the position watch records on one activity at a time: distance, speed figures and way. */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { type Weg, wegNeu, wegPunkt, wegSeit, wegZusammen } from '../../../karte/regeln/weg.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Ortung } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { gpsFix, gpsHorcherRufen } from '../../../kern/seiten/geraet/position.ts';
import { fahrzeugLiegtMerken } from '../../../kern/seiten/geraet/wachhalten.ts';
import { istSuchseite } from '../../../kern/seiten/notfunk.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Fahrzeugstatus } from '../../../logbuch/regeln/fahrzeugstatus.ts';
import * as Routen from '../../../routen/regeln/routen/index.ts';
import * as Fahrt from '../../regeln/fahrt/index.ts';
import { anBordVergessen, anBordVorbereiten } from './anBord.ts';
import { Mitschrift } from './mitschrift.ts';

export interface Bewegung {
  readonly gpsInFahrt: boolean;
  /** Under way, or without a status that could say otherwise, as in the air. */
  readonly zeichnetAuf: boolean;
}

export const gpsSpur = new Mitschrift<Routen.Spur>({
  lesen: (id) => daten().gpsSpurLesen(id),
  speichern: (id, spur) => daten().gpsSpurSpeichern(id, spur),
  neu: Routen.spurNeu,
  weiter: spurWeiter,
  zusammen: Routen.spurZusammen,
  geaendert: (alt, neu) => anders(alt, neu, 'km', 'verworfen', 'luecken', 'punkte'),
});

export const gpsFahrt: Mitschrift<Fahrt.Stand> = new Mitschrift<Fahrt.Stand>({
  lesen: (id) => daten().gpsFahrtLesen(id),
  speichern: async (id, fahrt) => {
    const gespeichert = await daten().gpsFahrtSpeichern(id, fahrt);
    const live = gpsFahrt.von(id);
    // Another window may have recorded too, or closed the day: from then on it is a new drive.
    if (live) gpsFahrt.ersetzen(id, Fahrt.zusammen(live, gespeichert));
  },
  neu: Fahrt.neu,
  weiter: Fahrt.punkt,
  zusammen: Fahrt.zusammen,
  geaendert: (alt, neu) => anders(alt, neu, 'km', 'startMs', 'verworfen', 'luecken'),
});

export const gpsWeg: Mitschrift<Weg> = new Mitschrift<Weg>({
  lesen: (id) => daten().gpsWegLesen(id),
  speichern: async (id, weg) => {
    const gespeichert = await daten().gpsWegSpeichern(id, weg);
    const live = gpsWeg.von(id);
    // What another window has recorded is no gap, or its distance would count twice.
    if (live && gespeichert.punkte.length > live.punkte.length) {
      gpsWeg.ersetzen(id, wegZusammen(live, gespeichert));
    }
  },
  neu: wegNeu,
  weiter: (weg, fix, welt, zaehlt) => (zaehlt ? wegPunkt(weg, fix, welt) : weg),
  zusammen: wegZusammen,
  geaendert: (alt, neu) => anders(alt, neu, 'punkte', 'verworfen'),
});

const ALLE = [gpsSpur, gpsFahrt, gpsWeg];

/** For the cockpit and the maps. The status decides what counts until one of them is built again. */
export async function aufzeichnungVorbereiten(
  a: AktivitaetGeladen,
  status: Ergebnis<Fahrzeugstatus> | null,
): Promise<Bewegung> {
  const { id } = a.aktivitaet;
  const { welt } = a.fahrzeug;
  const hatStatus = !!status?.ok && status.hatStatus;
  const gpsInFahrt = hatStatus && status.stand.wirksam === 'in-fahrt';
  const zeichnetAuf = gpsInFahrt || !hatStatus;
  fahrzeugLiegtMerken(!zeichnetAuf);
  const [abfahrt] = await Promise.all([
    zeichnetAuf ? daten().abfahrtJetzt(a) : null,
    gpsSpur.vorbereiten(id, welt, gpsInFahrt),
    gpsFahrt.vorbereiten(id, welt, zeichnetAuf),
    gpsWeg.vorbereiten(id, welt, zeichnetAuf),
  ]);
  anBordVorbereiten(id, abfahrt, {
    welt,
    gesehen: () => [
      ...(abfahrt?.wo ? [abfahrt.wo] : []),
      ...wegSeit(gpsWeg.von(id), abfahrt?.zeitMs ?? 0),
    ],
    nachtragen(weg) {
      for (const mitschrift of ALLE) mitschrift.nachtragen(weg);
    },
  });
  return { gpsInFahrt, zeichnetAuf };
}

/** Each is a hook of its own, so that one that fails does not stop the others. */
export const gpsSpurPunkt = () => gpsSpur.punkt(gpsFix);
export const gpsFahrtPunkt = () => gpsFahrt.punkt(gpsFix);
export const gpsWegPunkt = () => gpsWeg.punkt(gpsFix);

export async function aufzeichnungSichern(): Promise<void> {
  await Promise.all(ALLE.map((mitschrift) => mitschrift.sichern(true)));
}

/**
 * The cockpit shows the live records and its reads would wait for these writes: they follow it, and
 * they follow the search for a person over board.
 */
export function aufzeichnungVorSeite(teile: readonly string[]): void {
  const [art, id = '', bereich] = teile;
  const insCockpit = art === 'aktivitaet' && !bereich && reiterWahl.get(id) === 'cockpit';
  if (!insCockpit && !istSuchseite(teile)) aufzeichnungSichern();
}

/** With the next frame, so that merging a long track does not hold the new page back from the screen. */
export function aufzeichnungNachSeite(): void {
  requestAnimationFrame(aufzeichnungSichern);
}

/** The next cockpit reads the speed state from the store again. */
export function fahrtNeuLesen(): void {
  gpsFahrt.vergessen();
}

/** At the start nothing is live, and the synchronisation learns how to reach what will be. */
export function gpsAbgleichHaken(): void {
  for (const mitschrift of ALLE) mitschrift.vergessen();
  anBordVergessen();
  daten().gpsVorAbgleich = aufzeichnungSichern;
  daten().gpsNeuHorcher = async (id) => {
    const vorher = gpsWeg.von(id)?.punkte.length;
    await Promise.all(ALLE.map((mitschrift) => mitschrift.nachlesen(id)));
    if (gpsWeg.von(id)?.punkte.length !== vorher) gpsHorcherRufen();
  };
}

/**
 * A month of minutes is too much to copy with every fix. So the rule sees none of them, and what it
 * counts goes into the map of the live track, which belongs to nobody else.
 */
function spurWeiter(spur: Routen.Spur, fix: Ortung, welt: string, zaehlt: boolean): Routen.Spur {
  const neu = Routen.spurPunkt({ ...spur, mi: {} }, fix, welt, zaehlt);
  const minuten = Object.entries(neu.mi).map(([minute, km]) => [
    minute,
    runden((spur.mi[minute] ?? 0) + km, 4),
  ]);
  return { ...neu, mi: Object.assign(spur.mi, Object.fromEntries(minuten)) };
}

function anders<T>(alt: T, neu: T, ...felder: (keyof T)[]): boolean {
  return felder.some((feld) => alt[feld] !== neu[feld]);
}
