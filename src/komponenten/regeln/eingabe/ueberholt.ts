import { gleich } from '../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { felder } from '../komponenten/index.ts';
import { verbrauchAus, versorgungenListe } from '../versorgung/index.ts';
import { VERSORGUNG_FELDER } from './versorgung.ts';

/**
 * The values of a form that was filled from an older entry: whatever the user left alone takes the
 * value of today. The supply answers depend on each other, so they count as one.
 */
export function mitHeutigem(neu: Werte, gezeigt: Werte, aktuell: Werte): Werte {
  const unberuehrt = [
    ...['bezeichnung', ...felder().map(({ key }) => key)].filter((key) =>
      gleich(gezeigt[key], neu[key]),
    ),
    ...(antworten(gezeigt) === antworten(neu) ? VERSORGUNG_FELDER : []),
  ];
  const werte = { ...neu };
  for (const key of unberuehrt) {
    if (aktuell[key] === undefined) delete werte[key];
    else werte[key] = aktuell[key];
  }
  return werte;
}

function antworten(werte: Werte): string {
  const { verbraucher, stoff } = werte;
  return JSON.stringify([verbraucher, stoff, versorgungenListe(werte), verbrauchAus(werte)]);
}
