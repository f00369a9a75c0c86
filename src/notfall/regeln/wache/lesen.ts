/**
 * The one reader of a watch. Its document comes from other devices and from files too, and whatever it
 * holds must neither keep a page from opening nor a watch from ending.
 */
import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Ort, Spurpunkt, Stromstand, Wachalarm, Wachdokument } from './dokument.ts';
import { RADIEN, radiusOk } from './radius.ts';

/** The last instant that a date can hold. */
const MAX_MS = 8.64e15;

/** Nothing for what is no watch. A closed block, and what a newer version has added, stay with it. */
export function lesen(roh: unknown): Wachdokument | null {
  if (!istTafel(roh)) return null;
  const { alarm, geraetName, strom, spur, wachepos, ...uebrige } = roh;
  const { id, art, radius, seit, waechter, letzterPunktMs, zaehler } = uebrige;
  const istWache =
    [id, art, waechter].every((wert) => typeof wert === 'string' && wert !== '') &&
    Object.hasOwn(RADIEN, art as string) &&
    radiusOk(radius) &&
    istZeitpunkt(seit);
  if (!istWache) return null;
  const mitte = ort(wachepos);
  return {
    ...uebrige,
    an: roh['an'] === true,
    ton: roh['ton'] !== false,
    ueberwachen: roh['ueberwachen'] === true,
    zaehler: istZahl(zaehler) ? zaehler : 0,
    letzterPunktMs: istZeitpunkt(letzterPunktMs) ? letzterPunktMs : seit,
    alarm: alarmLesen(alarm),
    ...(mitte && { wachepos: mitte }),
    ...(typeof geraetName === 'string' && geraetName && { geraetName }),
    ...(istTafel(strom) && { strom: strom as unknown as Stromstand }),
    ...(Array.isArray(spur) && { spur: spurLesen(spur) }),
  } as unknown as Wachdokument;
}

/** Where it was raised, only the watching device and the shell's own service know. */
export function alarmLesen(roh: unknown): Wachalarm | null {
  if (!istTafel(roh) || !istZeitpunkt(roh['zeitMs'])) return null;
  const { zeitMs, abstand, quittiert } = roh;
  return {
    zeitMs,
    abstand: istZahl(abstand) ? abstand : 0,
    ...ort(roh),
    ...(quittiert === true && { quittiert }),
  };
}

export function spurLesen(roh: unknown): Spurpunkt[] {
  return alsListe(roh).filter(
    (punkt): punkt is Spurpunkt =>
      Array.isArray(punkt) && punkt.length === 3 && punkt.every(istZahl) && istOrt(punkt),
  );
}

function ort(roh: unknown): Ort | null {
  if (!istTafel(roh)) return null;
  const { breite, laenge } = roh;
  return istOrt([breite, laenge]) ? ({ breite, laenge } as Ort) : null;
}

function istOrt([breite, laenge]: readonly unknown[]): boolean {
  const gueltig = (wert: unknown, grenze: number) => istZahl(wert) && Math.abs(wert) <= grenze;
  return gueltig(breite, 90) && gueltig(laenge, 180);
}

function istZeitpunkt(ms: unknown): ms is number {
  return istZahl(ms) && ms > 0 && ms <= MAX_MS;
}
