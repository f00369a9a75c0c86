/** The entries of the kind „Geschwindigkeit“, which only the system writes. */

import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { istGeschwindigkeitsArt } from '../../../logbuch/regeln/logbuch/index.ts';
import { dauerText, einheitDerWelt, geschwindigkeitText, streckeEinheitText } from './einheiten.ts';
import type { Zeitspanne } from './einzelfahrt.ts';
import type { Werte } from './stand.ts';

/** At the day closing, or in between in the rhythm of the device. */
export type Eintragsart = 'tag' | 'rhythmus';

interface Ereignis {
  readonly artName: string | null;
  readonly datum?: string | null;
  readonly zeit?: string | null;
  /** Its instant, where the clock may have been set back since. */
  readonly geschehen?: string;
}

const NAECHSTER_VERSUCH_MS = 60_000;

export function eintragText(werte: Werte, welt: string, art: Eintragsart): string {
  const sys = einheitDerWelt(welt);
  const tempo = (kmh: number | null) =>
    kmh === null ? 'noch offen' : geschwindigkeitText(kmh, sys);
  const teile = [
    ...(art === 'tag' ? [] : [`aktuell ${tempo(werte.aktuellKmh)}`]),
    `Ø fahrend ${tempo(werte.fahrendKmh)}`,
    `Ø Tag ${tempo(werte.tagKmh)}`,
    `Strecke ${streckeEinheitText(werte.km, sys)}`,
    `Fahrzeit ${dauerText(werte.fahrMs)}`,
    `Gesamtzeit ${dauerText(werte.gesamtMs)}`,
  ];
  const anfang =
    art === 'tag' ? 'Geschwindigkeit (Tagesabschluss): ' : 'Geschwindigkeit (automatisch): ';
  return `${anfang}${teile.join(', ')}. Aus den GPS-Punkten gerechnet, Luftlinie von Punkt zu Punkt.`;
}

/** What the entry of a drive carries beside its text: which drive it is. */
export function spanneWerte({ startMs, schlussMs }: Zeitspanne) {
  return { fahrtVon: new Date(startMs).toISOString(), fahrtBis: new Date(schlussMs).toISOString() };
}

export function spanneAus(werte: Rohwerte): Zeitspanne | null {
  const [startMs, schlussMs] = [werte['fahrtVon'], werte['fahrtBis']].map((w) =>
    Date.parse(alsText(w)),
  );
  return startMs && schlussMs ? { startMs, schlussMs } : null;
}

export function letzterEintragMs(ereignisse: readonly Ereignis[]): number | null {
  const zeiten = ereignisse
    .filter(({ artName }) => istGeschwindigkeitsArt(artName))
    .map(({ datum, zeit, geschehen }) =>
      Date.parse(geschehen ?? `${datum}T${zeit?.slice(0, 5) || '00:00'}`),
    )
    .filter(Number.isFinite);
  return zeiten.length > 0 ? Math.max(...zeiten) : null;
}

/** `minuten` is the rhythm; 0 means off. */
export function faellig(
  minuten: number,
  letzteMs: number | null,
  versuchMs: number | null,
  jetztMs: number,
): boolean {
  if (!(minuten > 0)) return false;
  if (versuchMs !== null && jetztMs - versuchMs < NAECHSTER_VERSUCH_MS) return false;
  return letzteMs === null || jetztMs - letzteMs >= minuten * MINUTE_MS;
}
