/** The one manoeuvre that this window measures. It goes on behind other pages, while fixes come. */
import { KURS_FRISCH_MS } from '../../../../kern/regeln/ortung/position.ts';
import {
  frischePosition,
  frischerKurs,
  gpsFix,
  gpsStarten,
} from '../../../../kern/seiten/geraet/position.ts';
import { daten, jetztMs, melden } from '../../../../kern/seiten/zustand.ts';
import type { Ereigniszeile } from '../../../../logbuch/regeln/zeilen.ts';
import * as Segeln from '../../../regeln/segeln/index.ts';
import { gerundet, type Messung } from '../../../regeln/segeln/start.ts';
import { cockpitNeuZeichnen } from '../../neuZeichnen.ts';

interface Beobachtung {
  readonly id: string;
  readonly aktivitaetId: string;
  readonly name: string;
  readonly z: Segeln.Messlauf;
  readonly regel: Segeln.Einstellungen;
  readonly timer: ReturnType<typeof setInterval>;
  readonly getipptMs: number;
  /** Unknown until it has been looked up. */
  windAus?: number | null;
}

/** An event with what its tap has measured. */
interface Laufendes extends Pick<Beobachtung, 'id' | 'name'> {
  readonly art: string;
  readonly startMs: number;
  readonly kursVor?: number | null;
  readonly geschwVor?: number | null;
}

/** The boat is turning already when the finger comes down. */
const VORLAUF_MS = 2000;
const NACHSEHEN_MS = 5000;

const ENDE_TEXT = {
  erkannt: ' fertig.',
  'nicht erkannt': ': Ende nicht erkannt.',
  abgebrochen: ': Messung abgebrochen.',
};

export let manoeverLauf: Beobachtung | null = null;

/** The one before it, while it is not yet certain which of the two the last turn belongs to. */
let vorheriger: (Beobachtung & { readonly abgeloestMs: number }) | null = null;

/** Those that have ended here. A cockpit that was read shortly before still shows them as running. */
const beendete = new Set<string>();

/** The last minutes, in which a turn may have been over before its tap. */
const gefahren: Segeln.Fahrtpunkt[] = [];

/** Adds to a new event what the system knows of it. The tap never waits for the forecast. */
export async function manoeverNachFesthalten(aktivitaetId: string, ereignisId: string) {
  const position = frischePosition();
  const start = await daten().manoeverStarten(ereignisId, manoeverMessung());
  if (!start.ok || !start.manoever) return start;
  if (start.bedingungen)
    daten()
      .manoeverBedingungen(ereignisId, position)
      .then(() => windNachsehen(ereignisId))
      .catch(() => {});
  const { endeArt: art, startMs } = start;
  if (startMs && art && art !== 'hand')
    await manoeverBeobachten(aktivitaetId, { ...start, art, startMs });
  return start;
}

/** An older measurement gives way, but for a turn that it may have seen. */
export async function manoeverBeobachten(
  aktivitaetId: string,
  laufendes: Laufendes,
): Promise<void> {
  const { id, name, art, startMs, kursVor, geschwVor } = laufendes;
  const regel = await daten().segelEinstellungen();
  if (manoeverLauf?.id === id || vorheriger?.id === id || beendete.has(id)) return;
  const aeltere = manoeverStopp();
  gpsStarten();
  const z = Segeln.laufNeu(art, startMs - VORLAUF_MS, kursVor, geschwVor);
  const timer = setInterval(() => manoeverFertig(Segeln.laufZuLange(z, jetztMs())), NACHSEHEN_MS);
  manoeverLauf = { id, aktivitaetId, name, z, regel, timer, getipptMs: startMs };
  windNachsehen(id);
  if (!aeltere) return;
  const gedreht = aeltere.z.art === 'kurs' && Segeln.hatGedreht(gefahren, aeltere.getipptMs);
  if (gedreht && !vorheriger) vorheriger = { ...aeltere, abgeloestMs: startMs };
  else await manoeverSchliessen(aeltere.id, { status: 'nicht erkannt' });
}

export function manoeverPunkt(): void {
  Segeln.fahrtMerken(gefahren, gpsFix);
  if (vorheriger) vorherigesPruefen(vorheriger);
  if (!manoeverLauf) return;
  const davor = vorheriger ? null : drehungDavor(manoeverLauf);
  manoeverFertig(davor ?? Segeln.laufPunkt(manoeverLauf.z, gpsFix, manoeverLauf.regel));
}

export async function manoeverFertig(ergebnis: Segeln.Messergebnis | null): Promise<void> {
  const lauf = ergebnis && manoeverStopp();
  if (lauf) await abschliessen(lauf, ergebnis);
}

export function manoeverVonHand(zeile: Ereigniszeile, status: 'erkannt' | 'abgebrochen') {
  const startMs = zeile.manoeverLauf?.startMs;
  const { kurs, geschwindigkeit } = gerundet(status === 'erkannt' ? manoeverMessung() : {});
  if (manoeverLauf?.id === zeile.id) manoeverStopp();
  return beenden(zeile.id, {
    status,
    kursNach: kurs,
    geschwNach: geschwindigkeit,
    dauerS: startMs ? Segeln.sekundenSeit(startMs, jetztMs()) : null,
  });
}

/** A turn between two taps belongs to the nearer one. */
function vorherigesPruefen(lauf: NonNullable<typeof vorheriger>): void {
  const { z, regel, getipptMs, abgeloestMs } = lauf;
  const danach = Segeln.laufPunkt(z, gpsFix, regel);
  const endeMs = z.startMs + (danach?.dauerS ?? 0) * 1000;
  const eigenes = danach && endeMs - getipptMs <= abgeloestMs - endeMs ? danach : null;
  const ende = drehungDavor(lauf) ?? eigenes;
  const offen = (gpsFix?.zeitMs ?? 0) <= abgeloestMs + regel.ruhigSek * 1000;
  if (!ende && !danach && offen) return;
  vorheriger = null;
  abschliessen(lauf, ende ?? { status: 'nicht erkannt' });
}

function drehungDavor({ name, getipptMs: ms, z, regel, windAus }: Beobachtung) {
  if (z.art !== 'kurs' || windAus === undefined) return null;
  return Segeln.drehungDavor({ name, ms, windAus }, gefahren, regel);
}

async function abschliessen(lauf: Beobachtung, ergebnis: Segeln.Messergebnis): Promise<void> {
  if (ergebnis.status === 'erkannt') Segeln.fahrtVergeben(gefahren, lauf.regel);
  if (!(await manoeverSchliessen(lauf.id, ergebnis))) return;
  melden(endeText(lauf.name, ergebnis.status));
  await cockpitNeuZeichnen(lauf.aktivitaetId);
}

/** The forecast of the tap itself may come later, or never. */
async function windNachsehen(id: string): Promise<void> {
  const lauf = manoeverLauf;
  if (lauf?.id !== id) return;
  lauf.windAus = await daten()
    .windZuletzt(lauf.aktivitaetId)
    .catch(() => null);
}

/** After a write that fails the manoeuvre still runs, and its card offers the ending again. */
export async function manoeverSchliessen(
  id: string,
  ergebnis: Segeln.Messergebnis,
): Promise<boolean> {
  return (await beenden(id, ergebnis).catch(() => ({ ok: false }))).ok;
}

async function beenden(id: string, ergebnis: Segeln.Messergebnis) {
  beendete.add(id);
  try {
    return await daten().manoeverBeenden(id, ergebnis);
  } catch (fehler) {
    beendete.delete(id);
    throw fehler;
  }
}

export function manoeverStopp(): Beobachtung | null {
  const lauf = manoeverLauf;
  clearInterval(lauf?.timer);
  manoeverLauf = null;
  return lauf;
}

/** A boat that hardly moves has a speed, though no course. */
export function manoeverMessung(): Messung {
  const fix = gpsFix && jetztMs() - gpsFix.zeitMs <= KURS_FRISCH_MS ? gpsFix : null;
  return { kurs: frischerKurs().kurs, geschwindigkeit: fix?.geschwindigkeit ?? null };
}

export function endeText(name: string, status: Segeln.Messergebnis['status']): string {
  return name + ENDE_TEXT[status];
}
