/*
 * Fetches the tiles of an offline map in the background and records them for their activity. The
 * running fetch and the page watching it are kept in module variables, so a page can go and
 * another take its place while the fetch continues. Progress goes through `berichten`, which
 * stores the text in the fetch and passes it to the current watcher.
 */
import { GERAET_VOLL, istQuotaFehler } from '../../../kern/regeln/ergebnis.ts';
import { fehlerDahinter } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { type Kachel, type Kachelplan, seeKacheln } from '../../regeln/karte/index.ts';
import { type Abruf, abrufeZusammen, ohneFrische } from '../../regeln/kartenablage.ts';
import type { Kartendaten } from '../../regeln/kartendaten.ts';
import { ablage } from '../ablage.ts';

/** A fetch outlives its page. There is one for the whole application, or the limits would not hold. */
export interface LaufenderAbruf {
  readonly aktivitaet: Kartendaten['aktivitaet'];
  status: string;
  abgebrochen: boolean;
}

/** The page of an offline map that is on the screen, whichever activity it belongs to. */
export interface Zuschauer {
  stand(abruf: LaufenderAbruf | null): void;
  ende(aktivitaetId: string, abruf: Abruf): void;
}

let laufender: LaufenderAbruf | null = null;
let zuschauer: Zuschauer | null = null;

export function zuschauen(seite: Zuschauer | null): void {
  zuschauer = seite;
  // A page that opens midway gets the present state at once, or null when nothing is running.
  seite?.stand(laufender);
}

export async function abrufStarten(
  aktivitaet: Kartendaten['aktivitaet'],
  plan: Kachelplan,
): Promise<void> {
  // A second start is ignored, not queued.
  if (laufender) return;
  const lauf = { aktivitaet, status: '', abgebrochen: false };
  laufender = lauf;
  try {
    const abruf = await merken(aktivitaet.id, plan.stufe, await alleHolen(lauf, plan));
    laufender = null;
    zuschauer?.ende(aktivitaet.id, abruf);
  } catch (fehler) {
    laufender = null;
    fehlerDahinter(fehler);
  }
}

export function abrufAbbrechen(): void {
  if (!laufender) return;
  // Must come before the flag is set: `berichten` is silent once the fetch is cancelled, which
  // also keeps late progress from overwriting this text.
  berichten(laufender, 'Wird abgebrochen …');
  laufender.abgebrochen = true;
}

async function alleHolen(lauf: LaufenderAbruf, { kacheln }: Kachelplan): Promise<Abruf> {
  berichten(lauf, 'Es geht los …');
  const strassen = await holen(lauf, kacheln, 'Kacheln geholt');
  // Sea marks are fetched just for water activities, and not after a failed or cancelled first
  // round.
  if (lauf.aktivitaet.welt !== 'wasser' || !strassen.ok || strassen.abgebrochen) return strassen;
  berichten(lauf, 'Seezeichen werden geholt …');
  return abrufeZusammen(strassen, await holen(lauf, seeKacheln(kacheln), 'Seezeichen geholt'));
}

/** A full device gets its room back: the logbook needs it more, and could not even name the tiles. */
async function merken(id: string, stufe: string, abruf: Abruf): Promise<Abruf> {
  try {
    if (abruf.grund !== GERAET_VOLL) {
      if (abruf.urls.length > 0) await daten().karteMerken(id, stufe, abruf.urls, abruf.bytes);
      return abruf;
    }
  } catch (fehler) {
    // A full device can also show up while the list is being written. That case goes on to the
    // deletion below; other errors reach `abrufStarten`.
    if (!istQuotaFehler(fehler)) throw fehler;
  }
  await ablage().loeschen(abruf.frische);
  return ohneFrische(abruf);
}

function holen(lauf: LaufenderAbruf, kacheln: readonly Kachel[], was: string): Promise<Abruf> {
  return ablage().holen(kacheln, {
    fortschritt: (fertig, gesamt) => berichten(lauf, `${was}: ${fertig} von ${gesamt}`),
    // Asked through a function, so that a cancellation during the fetch is noticed.
    abbrechen: () => lauf.abgebrochen,
  });
}

function berichten(lauf: LaufenderAbruf, status: string): void {
  if (lauf.abgebrochen) return;
  lauf.status = status;
  zuschauer?.stand(lauf);
}
