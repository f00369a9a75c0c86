/*
 * Turns the departures held in a weather state into list rows that state the worst gusts, wave and
 * rain of each. Two scales are worked out first: the strongest gust of all departures sets the bar
 * lengths, and the weakest among those not yet past decides the mark. A button only hands its
 * shift to the callback; remembering it and redrawing is left to the caller.
 */
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, chip } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { uhrText, versatzText } from '../../regeln/texte.ts';
import type { Wetterstand } from '../../regeln/wetter.ts';
import { mitWert } from '../../regeln/wettertexte.ts';
import { ungetrennt } from '../bausteine.ts';

/**
 * One row for each departure with the worst of its way. A bar shows the gusts; the calmest is marked
 * among those that can still be chosen.
 */
export function vergleich(
  stand: Wetterstand,
  geplantMs: number,
  waehlen: (versatzMin: number) => Promise<void>,
): HTMLElement {
  // Departures without a gust value drop out here, while a real 0 stays in.
  const boeenVon = (liste: Wetterstand['vergleich']) =>
    liste.flatMap(({ schwerste }) => schwerste.boeen?.wert ?? []);
  const kommt = (versatzMin: number) => geplantMs + versatzMin * MINUTE_MS >= jetztMs();
  const alleBoeen = boeenVon(stand.vergleich);
  // When every departure is past, Math.min gets no values and returns Infinity, so no row is
  // marked.
  const wenigste = Math.min(
    ...boeenVon(stand.vergleich.filter(({ versatzMin }) => kommt(versatzMin))),
  );
  const zeilen = stand.vergleich.map(({ versatzMin, schwerste }) => {
    const boeen = schwerste.boeen?.wert;
    // The time is tested again because a past departure can have the same gusts as the calmest one
    // ahead. Two equal ones ahead are both marked.
    const beste = boeen === wenigste && kommt(versatzMin);
    const titel = `${uhrText(geplantMs + versatzMin * MINUTE_MS, jetztMs())} (${versatzText(versatzMin)})`;
    const gezeigt = versatzMin === stand.versatzMin;
    // Gusts of 9 beside a maximum of 18 give a bar of 0.5. A missing value or 0 gets no bar, which
    // also avoids dividing 0 by 0 when all is calm.
    return h(
      'li',
      { 'data-zustand': beste && 'gut', 'aria-current': gezeigt && 'true' },
      h('strong', null, ungetrennt(beste ? `${titel} · wenigste Böen` : titel)),
      absatz(ungetrennt(schwersteText(schwerste, stand.windEinheit))),
      !!boeen && balken(boeen / Math.max(...alleBoeen)),
      gezeigt
        ? chip('unten angezeigt')
        : aktionsknopf('Unten anzeigen', 'knopf leise klein', () => waehlen(versatzMin)),
    );
  });
  return h('ol', { class: 'wetter-vergleich' }, zeilen);
}

function schwersteText({ boeen, welle, regen }: Routen.Schwerste, windEinheit: string): string {
  const text = aufgezaehlt([
    mitWert(
      boeen?.wert,
      (n) =>
        `Böen bis ${n} ${Routen.einheitText(windEinheit)}${boeen?.nr ? ` (Punkt ${boeen.nr})` : ''}`,
    ),
    mitWert(welle?.wert, (n) => `Welle bis ${n} m`),
    mitWert(regen?.wert, (n) => `Regen bis ${n} %`),
  ]);
  return text || 'keine Werte';
}

/**
 * The share reaches the style sheet as a custom property, from above 0 up to 1 for the strongest
 * gusts.
 */
function balken(anteil: number): HTMLElement {
  const element = h('span', { class: 'wetter-balken' });
  element.style.setProperty('--anteil', String(anteil));
  return element;
}
