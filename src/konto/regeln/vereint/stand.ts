/** The state that several branches come to: each change laid over what the others have made meanwhile. */
import { aenderungenUeberlegen } from '../../../kern/regeln/ueberlegen.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { type Wertegruppen, ZUSAMMEN } from '../../../kern/regeln/zusammen.ts';
import { VERSORGUNG_FELDER } from '../../../komponenten/regeln/eingabe/versorgung.ts';
import { TANK_FELDER } from '../../../komponenten/regeln/tanken/index.ts';
import { gerechneterBetrag } from '../../../logbuch/regeln/tanken/aenderung.ts';
import { beideStaende } from '../../../notfall/regeln/mob/beideStaende.ts';
import { istMob } from '../../../notfall/regeln/mob/fall.ts';
import { gemeinteWerte } from '../dienstform/ungesehen.ts';
import type { Zweige } from './aeste.ts';

interface Vereinbarkeit {
  readonly felder: readonly string[];
  readonly gehen: (werte: Werte, spaetere: Werte) => boolean;
}

/** Values that are sound one by one and may not go together: then all come from the later change. */
const VEREINBARE: Readonly<Record<string, Vereinbarkeit>> = {
  aktivitaet: {
    felder: ['vonDatum', 'vonZeit', 'bisDatum', 'bisZeit'],
    // An open start counts as 00:00 and an open end as 24:00, so one day without times passes.
    // Compared as text, '2026-06-14 00:00' comes after '2026-06-12 24:00', and that pair is
    // refused.
    gehen: ({ vonDatum, vonZeit, bisDatum, bisZeit }) =>
      `${vonDatum} ${vonZeit || '00:00'}` <= `${bisDatum} ${bisZeit || '24:00'}`,
  },
  frist: {
    felder: ZUSAMMEN.frist.flat(),
    gehen: ({ kalenderWert, zaehlerWert }) => Boolean(kalenderWert || zaehlerWert),
  },
};

export function vereinteWerte(
  tabelle: string,
  eintraege: readonly Eintrag[],
  { gabelung, danach }: Zweige,
): Werte {
  // A joining entry is left out: it only repeats what the entries that it follows have changed.
  const vonHand = danach.filter(({ vereint }) => !vereint);
  // Without a fork the first entry is the start, and shift takes it out so that it is not laid
  // over itself.
  const anfang = gabelung ?? vonHand.shift();
  return vonHand.reduce((bisher, eintrag) => {
    // A change is measured against the entry it was made on, not against the fork. That may be a
    // joining entry, which vonHand lacks, so all entries are searched.
    const gefolgter = eintraege.find(({ id }) => id === eintrag.korrekturZu);
    const vorher = gefolgter?.werte ?? eintrag.davor ?? {};
    const neu = gemeinteWerte(tabelle, eintrag, vorher);
    return istMob(neu)
      ? beideStaende(bisher, neu, vorher, Date.parse(eintrag.erstelltAm))
      : ueberlegt(artVon(eintrag), bisher, vorher, neu);
  }, anfang?.werte ?? {});
}

/** Whether values of `spaetere` can stand beside what others have changed. */
export function gehenZusammen(art: string, werte: Werte, spaetere: Werte): boolean {
  return VEREINBARE[art]?.gehen(werte, spaetere) ?? true;
}

function ueberlegt(art: string, bisher: Werte, vorher: Werte, neu: Werte): Werte {
  const gruppen = gruppenVon(art);
  const werte = aenderungenUeberlegen(bisher, vorher, neu, gruppen);
  if (art === 'ereignis') return mitBetrag(werte, neu);
  if (gehenZusammen(art, werte, neu)) return werte;
  const felder = VEREINBARE[art]?.felder ?? [];
  // Here the fields are one group. Of 10 to 21 June one moves the end to 12, the later one the
  // start to 14: 14 to 12 fails, so both dates come from the later one, 14 to 21.
  return aenderungenUeberlegen(bisher, vorher, neu, [felder, ...gruppen]);
}

/** An amount that is quantity times price remains that, whoever has changed which of them. */
function mitBetrag(werte: Werte, neu: Werte): Werte {
  const betrag = gerechneterBetrag(neu);
  // Only an amount that was calculated is calculated anew: 40 times 3 is 120, and with the other
  // one's quantity of 50 it becomes 150. One that differs from the product stays as it is.
  const folgt = betrag !== null && betrag === neu['betrag'] && betrag === werte['betrag'];
  return folgt ? { ...werte, betrag: gerechneterBetrag(werte) } : werte;
}

function gruppenVon(art: string): Wertegruppen {
  if (art === 'komponente') return [VERSORGUNG_FELDER, TANK_FELDER];
  return Object.hasOwn(ZUSAMMEN, art) ? ZUSAMMEN[art as keyof typeof ZUSAMMEN] : [];
}

function artVon(eintrag: Eintrag): string {
  if ('komponenteId' in eintrag) return 'komponente';
  return 'objektTyp' in eintrag ? String(eintrag.objektTyp) : 'fahrzeug';
}
