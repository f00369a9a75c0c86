/*
 * Describes the form for tacking and translates a stored plan into its raw values. The keys of
 * both functions must match, since the form fills each field by its key.
 */
import { type Feld, wahlknoepfe } from '../../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../../kern/regeln/werte.ts';
import { mitKomma } from '../../../../kern/regeln/zahl.ts';
import type { Kreuzplan } from '../../../regeln/seemann/index.ts';

/** The form is to be drawn anew when `art` changes. */
export function kreuzFelder(werte: Rohwerte): Feld[] {
  // One field, `wert`, holds either miles or minutes, so its label has to follow `art`. Anything
  // but `strecke` asks for minutes.
  const rhythmus =
    werte['art'] === 'strecke' ? 'Nach wie vielen Seemeilen?' : 'Nach wie vielen Minuten?';
  return [
    wahlknoepfe('richtung', 'Wie wird gekreuzt?', {
      auf: 'Gegen den Wind (Wende)',
      vor: 'Vor dem Wind (Halse)',
    }),
    wahlknoepfe('wiederholt', 'Wie oft?', { nein: 'Einmalig', ja: 'Wiederkehrend' }),
    wahlknoepfe('art', 'Rhythmus nach', { zeit: 'Zeit', strecke: 'Strecke' }),
    { key: 'wert', label: rhythmus, typ: 'zahl' },
    { key: 'kurs1', label: 'Kurs des ersten Schlags (Grad, freiwillig)', typ: 'zahl' },
    { key: 'kurs2', label: 'Kurs des zweiten Schlags (Grad, freiwillig)', typ: 'zahl' },
  ];
}

/**
 * Without a plan the form starts with tacking upwind, recurring, by time. The yes or no of
 * `wiederholt` becomes a word because the choice buttons work with text.
 */
export function kreuzWerte(plan: Kreuzplan | null): Rohwerte {
  return {
    richtung: plan?.richtung ?? 'auf',
    wiederholt: !plan || plan.wiederholt ? 'ja' : 'nein',
    art: plan?.art ?? 'zeit',
    wert: mitKomma(plan?.wert),
    kurs1: mitKomma(plan?.kurs1),
    kurs2: mitKomma(plan?.kurs2),
  };
}
