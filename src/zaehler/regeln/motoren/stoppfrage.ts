import { alsText } from '../../../kern/regeln/werte.ts';
import { MINUTE_MS, weltMinute } from '../../../kern/regeln/zeit.ts';
import { beginntOderEndetFahrt, istZielEreignis } from '../../../logbuch/regeln/logbuch/ankunft.ts';
import type { Fragestufe } from '../lauf.ts';
import type { Schaltereintrag } from '../schaltereintrag.ts';

export const FRAGE_TEXT = 'Fahrzeug am Ziel, Motor stoppen?';

/** The minutes after an arrival until its time is proposed as the stop time. */
export const WARTEZEIT_STANDARD = 15;
export const WARTEZEIT_MIN = 1;
export const WARTEZEIT_MAX = 1440;

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly motorFrageMinuten?: unknown;
  }
}

export interface Fahrtereignis {
  readonly id: string;
  readonly artName: string | null;
  /** Local date and time. */
  readonly zeitpunkt: string | null;
  /** What puts it in order, where that clock may have been set back since. */
  readonly geschehen?: string;
  readonly ausgeblendet?: boolean;
}

export interface Stoppfrage {
  readonly komponenteId: string;
  readonly laufId: string | null;
  readonly name: string;
  readonly kurz: string;
  readonly stufe: Fragestufe;
  readonly ereignisId: string;
  readonly ereignisName: string;
  readonly zeitpunkt: string;
  readonly datum: string;
  readonly zeit: string;
  /** The instant of the arrival, to the minute. */
  readonly ms: number;
  readonly minuten: number;
}

type Motor = Omit<
  Schaltereintrag,
  'kurzname' | 'istMotor' | 'versorgungWahl' | 'laeuftMit' | 'zaehler' | 'laeufe'
>;

export function wartezeitGueltig(wert: unknown): number | null {
  const minuten = Number(alsText(wert));
  const gueltig = Number.isInteger(minuten) && minuten >= WARTEZEIT_MIN && minuten <= WARTEZEIT_MAX;
  return gueltig ? minuten : null;
}

/**
 * Only an arrival raises the question; how long an engine has been running never does. `jetzt` is an
 * instant or the local time.
 */
export function stoppFragen(
  motoren: readonly Motor[],
  ereignisse: readonly Fahrtereignis[],
  wartezeit: unknown,
  jetzt: string,
): Stoppfrage[] {
  const ankunft = letzteAnkunft(ereignisse, jetzt);
  if (!ankunft) return [];
  const { id, name, zeitpunkt, ms, vorMs } = ankunft;
  const stufe: Fragestufe = vorMs >= wartezeitMs(wartezeit) ? 'vorschlag' : 'jetzt';
  return motoren
    .filter((motor) => wirdGefragt(motor, ankunft, stufe))
    .map((motor) => ({
      komponenteId: motor.komponenteId,
      laufId: motor.laufId,
      name: motor.name,
      kurz: motor.kurz,
      stufe,
      ereignisId: id,
      ereignisName: name,
      zeitpunkt,
      datum: zeitpunkt.slice(0, 10),
      zeit: zeitpunkt.slice(11, 16),
      ms,
      minuten: Math.floor(vorMs / MINUTE_MS),
    }));
}

/** How long until a proposal falls due, so that the cockpit can draw itself again then. */
export function naechsteFrageInMs(
  motoren: readonly Motor[],
  ereignisse: readonly Fahrtereignis[],
  wartezeit: unknown,
  jetzt: string,
): number | null {
  const ankunft = letzteAnkunft(ereignisse, jetzt);
  if (!ankunft || !motoren.some((motor) => wirdGefragt(motor, ankunft, 'vorschlag'))) return null;
  const rest = wartezeitMs(wartezeit) - ankunft.vorMs;
  return rest > 0 ? rest : null;
}

/** A declined proposal ends the questions for an event; a declined "jetzt" only its own stage. */
export function schonVerneint(verneint: Fragestufe | null | undefined, stufe: Fragestufe): boolean {
  return verneint === 'vorschlag' || verneint === stufe;
}

interface Ankunft {
  readonly id: string;
  readonly name: string;
  readonly zeitpunkt: string;
  readonly ms: number;
  readonly vorMs: number;
}

/** Nothing when the trip has gone on since. Of two events in one minute the later in the list counts. */
function letzteAnkunft(ereignisse: readonly Fahrtereignis[], jetzt: string): Ankunft | null {
  const jetztMs = weltMinute(jetzt) * MINUTE_MS;
  let letztes: Ankunft | null = null;
  for (const { id, artName, zeitpunkt, geschehen, ausgeblendet } of ereignisse) {
    if (ausgeblendet || !zeitpunkt || !artName || !beginntOderEndetFahrt(artName)) continue;
    const ms = weltMinute(geschehen ?? zeitpunkt) * MINUTE_MS;
    const vorMs = jetztMs - ms;
    if (!Number.isFinite(vorMs) || vorMs < 0 || (letztes && vorMs > letztes.vorMs)) continue;
    letztes = { id, name: artName, zeitpunkt, ms, vorMs };
  }
  return istZielEreignis(letztes?.name) ? letztes : null;
}

function wirdGefragt(motor: Motor, ankunft: Ankunft, stufe: Fragestufe): boolean {
  if (!motor.laeuft || !motor.seit) return false;
  if (weltMinute(motor.seit) * MINUTE_MS >= ankunft.ms) return false;
  return motor.frageEreignisId !== ankunft.id || !schonVerneint(motor.frageStufe, stufe);
}

function wartezeitMs(wartezeit: unknown): number {
  return (wartezeitGueltig(wartezeit) ?? WARTEZEIT_STANDARD) * MINUTE_MS;
}
