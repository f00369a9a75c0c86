import { hatMeldung, type Meldungen } from '../../regeln/ergebnis.ts';
import type { Feld } from '../../regeln/feld.ts';
import { h } from '../h.ts';
import { kurzMeldung } from '../kurzMeldung.ts';

/** Sums up the messages of a form above its fields; nothing while there are none. */
export function fehlerkasten(fehler: Meldungen): HTMLElement | null {
  if (!hatMeldung(fehler)) return null;
  const anzahl = Object.keys(fehler).length;
  const summe = anzahl === 1 ? 'Bitte eine Angabe prüfen.' : `Bitte ${anzahl} Angaben prüfen.`;
  return h('div', {
    class: 'fehlerkasten',
    role: 'alert',
    tabindex: -1,
    text: fehler['allgemein'] || summe,
  });
}

/** A message about a field that is not shown would never be seen: it joins the general one. */
export function nurAnFeldern(fehler: Meldungen, felder: readonly Feld[]): Meldungen {
  const hatFeld = ([key]: [string, string]) => felder.some((feld) => feld.key === key);
  const meldungen = Object.entries(fehler);
  const allgemein = meldungen.flatMap((meldung) => (hatFeld(meldung) ? [] : meldung[1])).join(' ');
  return { ...Object.fromEntries(meldungen.filter(hatFeld)), ...(allgemein && { allgemein }) };
}

/** Leads to the first thing that needs attention after a refusal. */
export function fehlerZeigen(formular: ParentNode): void {
  formular
    .querySelector<HTMLElement>('.fehlerkasten, .hat-fehler input, .hat-fehler select')
    ?.focus();
}

/** A refusal for whoever has left the form meanwhile: he must not believe it saved, or done. */
export function nichtGespeichert(fehler: Meldungen, folge = 'Nicht gespeichert.'): void {
  kurzMeldung([folge, ...Object.values(fehler)].join(' '));
}
