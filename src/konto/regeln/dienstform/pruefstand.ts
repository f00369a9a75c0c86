// The recorded check of a day. Names, reasons and lists never leave the device that made it.
import { alsTafel, istTafel } from '../../../kern/regeln/werte.ts';
import { kanonisch } from './kanonisch.ts';

const ZAHLEN = ['betroffen', 'sperre', 'eingeschraenkt'] as const;

/** What the service gets of it. */
export function pruefstandKurz(stand: unknown): Record<string, unknown> {
  const voll = alsTafel(stand);
  const befaehigung = alsTafel(voll['befaehigung']);
  return {
    geprueftAm: einfach(voll['geprueftAm']),
    tagesbeginn: einfach(voll['tagesbeginn']),
    ergebnis: einfach(befaehigung['ergebnis'] || voll['ergebnis']),
    fristen: istTafel(voll['fristen']) ? zahlenAus(voll['fristen']) : null,
  };
}

/** The full form that the pages expect; the own one while it says the same. */
export function pruefstandVoll(kurz: unknown, eigener: unknown): unknown {
  if (istTafel(eigener) && kanonisch(pruefstandKurz(eigener)) === kanonisch(kurz)) return eigener;
  const { geprueftAm, tagesbeginn, ergebnis, fristen } = pruefstandKurz(kurz);
  return {
    geprueftAm,
    tagesbeginn,
    verantwortlich: null,
    befaehigung: { ergebnis, gebiet: null, gebietHinweis: null, personen: [] },
    ausruestung: null,
    fristen: fristen && { ...fristen, liste: [], gesamt: 0 },
  };
}

function zahlenAus(fristen: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(ZAHLEN.map((name) => [name, einfach(fristen[name]) ?? 0]));
}

/** A damaged record must not carry names along under these fields. */
function einfach(wert: unknown): unknown {
  return typeof wert === 'object' ? null : (wert ?? null);
}
