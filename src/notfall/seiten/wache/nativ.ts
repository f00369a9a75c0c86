/** Inside the Android shell its own service watches, also with a dark screen. This run hands over. */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { istTafel, textOderNull } from '../../../kern/regeln/werte.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import {
  alarmLesen,
  type Bewacht,
  type Stromstand,
  spurLesen,
  type Wachalarm,
} from '../../regeln/wache/index.ts';
import { istHer, nochDieselbe, wache, wacheNutzbar, wacheTextZeigen } from './stand.ts';
import { WIRD_GESENDET, wacheSendeErgebnisText } from './texte.ts';
import { wacheTonStopp } from './ton.ts';

const ANGABEN_MS = 25_000;
const HOLEN_MS = 3000;
const KARENZ_MS = 5000;
/** Until a service that asks for a permission at night has its answer, somebody must watch. */
const GEDULD_MS = 10_000;
const FEHLT =
  'Achtung: Der Android-Wächter läuft nicht. Erlaube der App den genauen Standort. Bis dahin ist die Wache bei dunklem Bildschirm nicht zuverlässig.';

export interface Nativfolgen {
  readonly beendet: () => void;
  /** The document is as the service tells it now. The alarm may be new, or have been silenced. */
  readonly stand: (alarmAnders: boolean) => void;
}

let angabenMs = 0;
let timer: ReturnType<typeof setInterval> | null = null;
let holt = false;

export function wacheNativMoeglich(): boolean {
  const { dok, geraetId } = wache;
  return Boolean(
    Huelle.istHuelle() &&
      Huelle.waechter.da() &&
      wacheNutzbar() &&
      dok?.wachepos &&
      dok.waechter === geraetId,
  );
}

/** Also refreshes what the service knows of account, keyword and names. */
export async function wacheNativStarten(folgen: Nativfolgen): Promise<void> {
  const { dok } = wache;
  if (!dok || !wacheNativMoeglich() || !istHer(angabenMs, ANGABEN_MS)) return;
  const { seit } = dok;
  angabenMs = Date.now();
  // At once, so that run and service never watch side by side.
  wache.nativ = true;
  try {
    const angaben = await daten().wacheWaechterAngaben(dok);
    if (!nochDieselbe(seit)) return;
    const antwort = Huelle.waechter.starten(angaben);
    const laeuft = await Promise.race([antwort, keineAntwort()]);
    if (!laeuft || !nochDieselbe(seit)) {
      antwort.then((doch) => {
        if (doch) zuSpaet(folgen);
      });
    }
    if (!nochDieselbe(seit)) return;
    gestartet(laeuft);
    if (!laeuft) return;
    wacheTonStopp();
    timer ??= setInterval(() => wacheNativHolen(folgen), HOLEN_MS);
  } catch {
    gestartet(false);
  }
}

export async function wacheNativHolen(folgen: Nativfolgen): Promise<void> {
  const seit = wache.dok?.seit;
  if (!wache.nativ || holt || !seit) return;
  holt = true;
  const stand = await Huelle.waechter.stand().catch(() => null);
  holt = false;
  if (stand && wache.nativ && nochDieselbe(seit) && stand['seit'] === seit) {
    uebernehmen(stand, folgen);
  }
}

export function wacheNativStoppen(): void {
  wache.nativ = false;
  angabenMs = 0;
  wacheTextZeigen('waechter', '');
  if (timer) clearInterval(timer);
  timer = null;
  if (Huelle.istHuelle()) Huelle.waechter.beenden();
}

/** The next tick hands over the watch that has begun anew. */
export function wacheNativErneuern(): void {
  angabenMs = 0;
}

export function wacheNativQuittieren(): void {
  if (wache.nativ) Huelle.waechter.quittieren();
}

/** An alarm that the run has not heard of yet, for the end of the watch. */
export async function nativAlarm(seit: number): Promise<Wachalarm | null> {
  if (!wache.nativ) return null;
  const stand = await Promise.race([Huelle.waechter.stand().catch(() => null), keineAntwort()]);
  return stand && stand['seit'] === seit ? alarmIn(stand) : null;
}

function keineAntwort(): Promise<false> {
  return new Promise((weiter) => setTimeout(weiter, GEDULD_MS, false));
}

/**
 * A permission can be given after minutes. The service then watches beside the run with what it was
 * told back then, or for a watch that has ended, and nobody would ever stop it.
 */
async function zuSpaet(folgen: Nativfolgen): Promise<void> {
  if (wache.nativ) return;
  await Huelle.waechter.beenden();
  angabenMs = 0;
  wacheNativStarten(folgen);
}

function gestartet(laeuft: boolean): void {
  wache.nativ = laeuft;
  wacheTextZeigen('waechter', laeuft ? '' : FEHLT);
}

function uebernehmen(stand: Readonly<Record<string, unknown>>, folgen: Nativfolgen): void {
  if (stand['laeuft'] === false && !stand['beendet'] && Date.now() - angabenMs > KARENZ_MS) {
    gestartet(false);
    return;
  }
  if (stand['beendet']) folgen.beendet();
  if (stand['beendet'] || !wache.dok) return;
  const bisher = wache.dok.alarm;
  wache.dok = mitStand(wache.dok, stand);
  for (const name of ['leben', 'strom', 'lage'] as const) {
    wacheTextZeigen(name, textOderNull(stand[`${name}Text`]) ?? '');
  }
  const { sendeErgebnis } = stand;
  if (istTafel(sendeErgebnis)) wacheTextZeigen('senden', sendetext(sendeErgebnis));
  const { alarm } = wache.dok;
  const neuerAlarm = Boolean(alarm && !bisher);
  if (neuerAlarm && !wache.texte.senden) wacheTextZeigen('senden', WIRD_GESENDET);
  folgen.stand(neuerAlarm || Boolean(alarm?.quittiert && !bisher?.quittiert));
}

/** The document as the service tells it now. An alarm that was silenced here stays silent. */
function mitStand(dok: Bewacht, stand: Readonly<Record<string, unknown>>): Bewacht {
  const { punktMs, strom, spur } = stand;
  const alarm = alarmIn(stand);
  const quittiert = alarm?.quittiert || dok.alarm?.quittiert;
  return {
    ...dok,
    ...(typeof punktMs === 'number' && { letzterPunktMs: punktMs }),
    ...(istTafel(strom) && { strom: strom as unknown as Stromstand }),
    ...(alarm && {
      spur: spurLesen(spur),
      alarm: { ...alarm, ...(quittiert && { quittiert: true }) },
    }),
  };
}

/** What was acknowledged at the service itself, it says beside the alarm. */
function alarmIn({ alarm, quittiert }: Readonly<Record<string, unknown>>): Wachalarm | null {
  const gelesen = alarmLesen(alarm);
  return gelesen && quittiert === true ? { ...gelesen, quittiert } : gelesen;
}

function sendetext({ fehler, push, mail, grund }: Readonly<Record<string, unknown>>): string {
  if (typeof fehler === 'string' && fehler) return wacheSendeErgebnisText({ ok: false, fehler });
  return wacheSendeErgebnisText({
    ok: true,
    push: Number(push) || 0,
    mail: mail === true,
    fehlerAnzahl: Number(fehler) || 0,
    grund: Array.isArray(grund) ? grund : [],
  });
}
