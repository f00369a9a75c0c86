/*
 * Draws a title page from a starting height downwards, with `y` as a local baseline that each
 * printed line lowers. It writes at fixed places without asking `fluss` for room, so it expects a
 * page that is still empty.
 */
import type { Schrift } from './befehle.ts';
import { nutzB, rand, SEITE_H } from './masse.ts';
import type { Seitenfluss } from './seitenfluss.ts';
import { alsText, breite, type Druckwert } from './text.ts';
import { umbrechen } from './umbrechen.ts';

export type Titelseite = {
  kopf?: Druckwert;
  titel?: Druckwert;
  untertitel?: Druckwert;
  zeilen?: readonly (readonly [name: Druckwert, wert: Druckwert])[];
  fuss?: Druckwert;
};

/** Fills the current page as a title page and begins the next one. */
export function titelseite(fluss: Seitenfluss, o: Titelseite): void {
  const kopf = alsText(o.kopf);
  const untertitel = alsText(o.untertitel);
  const fuss = alsText(o.fuss);
  let y = SEITE_H * 0.64;

  fluss.flaeche(rand.links, y + 70, nutzB, 3, 0.25);
  if (kopf) {
    zentriert(fluss, y + 40, kopf.toUpperCase(), { groesse: 11, fett: true, grau: true });
  }
  // A missing title still wraps to one empty line, so what follows is 38 points lower either way.
  for (const zeile of umbrechen(o.titel, nutzB, 30, true)) {
    zentriert(fluss, y, zeile, { groesse: 30, fett: true });
    y -= 38;
  }
  if (untertitel) {
    y -= 4;
    zentriert(fluss, y, untertitel, { groesse: 13, grau: true });
    y -= 24;
  }
  fluss.flaeche(rand.links, y - 6, nutzB, 1, 0.6);
  y -= 34;
  for (const [name, wert] of o.zeilen ?? []) {
    for (const zeile of umbrechen(`${alsText(name)}: ${alsText(wert)}`, nutzB, 11)) {
      zentriert(fluss, y, zeile, { groesse: 11 });
      y -= 16;
    }
  }
  // Stands at a fixed 56 + 20 = 76 points above the lower edge, however far `y` has come down.
  if (fuss) zentriert(fluss, rand.unten + 20, fuss, { groesse: 9, grau: true });
  fluss.neueSeite();
}

/**
 * Header, subtitle and footer arrive unwrapped; one wider than the usable width starts at the left
 * margin instead of left of it.
 */
function zentriert(fluss: Seitenfluss, y: number, text: string, schrift: Schrift): void {
  const frei = nutzB - breite(text, schrift.groesse, schrift.fett);
  fluss.text(rand.links + Math.max(0, frei / 2), y, text, schrift);
}
