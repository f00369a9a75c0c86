/** Times and positions in the form in which they are spoken on the radio. */
import { datum } from '../../../kern/regeln/hilfen/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import { lokalesDatum, MINUTE_MS, minutenNummer, zweistellig } from '../../../kern/regeln/zeit.ts';
import { hatOrt, type Ortsangabe } from './fall.ts';

/** With seconds, such as 14:05:09, by the clock of this device. */
export function uhr(ms: number): string {
  const zeit = new Date(ms);
  return [zeit.getHours(), zeit.getMinutes(), zeit.getSeconds()].map(zweistellig).join(':');
}

export function zeitpunkt(ms: number): string {
  return `${datum(lokalesDatum(ms))}, ${uhr(ms)} Uhr`;
}

/**
 * The clock of the place of a case, whoever reads the report wherever later: the one that its entry in
 * the logbook was made by, on all through a change of the clocks.
 */
export function ortsuhr({ datum: tag, zeit, startMs }: Rohwerte) {
  const lokal = minutenNummer(`${tag}T${zeit}`);
  const versatz = Math.round((lokal - Number(startMs) / MINUTE_MS) / 15) * 15;
  if (!Number.isFinite(versatz)) return { uhr, zeitpunkt, zone: null };
  const dort = (ms: number) => new Date(ms + versatz * MINUTE_MS).toISOString();
  const uhrDort = (ms: number) => dort(ms).slice(11, 19);
  const betrag = [Math.floor(Math.abs(versatz) / 60), Math.abs(versatz) % 60].map(zweistellig);
  return {
    uhr: uhrDort,
    zeitpunkt: (ms: number) => `${datum(dort(ms).slice(0, 10))}, ${uhrDort(ms)} Uhr`,
    zone: `UTC${versatz < 0 ? '−' : '+'}${betrag.join(':')}`,
  };
}

export function zeitUtc(ms: number): string {
  const zeit = new Date(ms);
  return `${zweistellig(zeit.getUTCHours())}:${zweistellig(zeit.getUTCMinutes())} UTC`;
}

/** Such as 1 h 02 min 03 s, 1 min 05 s or 5 s. */
export function dauer(ms: number): string {
  const gesamt = Math.max(0, Math.round(ms / 1000));
  const [h, min, s] = [Math.floor(gesamt / 3600), Math.floor(gesamt / 60) % 60, gesamt % 60];
  if (h > 0) return `${h} h ${zweistellig(min)} min ${zweistellig(s)} s`;
  return min > 0 ? `${min} min ${zweistellig(s)} s` : `${s} s`;
}

/** Such as 54° 12,345' N  008° 30,000' O. */
export function position(p: Ortsangabe | null | undefined, englisch = false): string {
  if (!hatOrt(p)) return 'ohne Position';
  const breite = minuten(p.breite, 'N', 'S', 2);
  return `${breite}  ${minuten(p.laenge, englisch ? 'E' : 'O', 'W', 3)}`;
}

function minuten(wert: number, plus: string, minus: string, stellen: number): string {
  const tausendstel = Math.round(Math.abs(wert) * 60_000);
  const grad = String(Math.floor(tausendstel / 60_000)).padStart(stellen, '0');
  const rest = ((tausendstel % 60_000) / 1000).toFixed(3).padStart(6, '0');
  return `${grad}° ${mitKomma(rest)}' ${wert < 0 ? minus : plus}`;
}
