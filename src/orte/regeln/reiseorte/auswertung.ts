/*
 * Turns the stored values of visits and cost posts into figures for one place or one trip. Both
 * evaluations first drop what does not count, through postenZaehlt and gezaehlteBesuche, and hand
 * the remaining posts to kostenbild for the total and the sums by kind. A trip also groups its
 * visits by place, and that grouping decides which costs belong to a place, which planned stations
 * were visited and which places came unplanned. The lists passed in stay unchanged, because
 * sorting happens on filtered copies.
 */
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Namen } from '../../../kern/regeln/namen.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsText, textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import { betragAus, runde, summe, zaehltMit } from '../../../kosten/regeln/geld.ts';
import {
  type Grundlage,
  grundlageVon,
  KOSTENARTEN,
} from '../../../kosten/regeln/kosten/tabellen.ts';
import { namenNachWert } from '../../../kosten/regeln/listen.ts';
import { UNBEKANNT } from '../saetze.ts';
import { type Plan, type Planrolle, planVorhanden } from './plan.ts';

export interface Artsumme {
  readonly kostenart: string | null;
  readonly label: string;
  readonly summe: number;
  readonly anzahl: number;
}

interface Kostenbild {
  readonly summe: number;
  readonly anzahlPosten: number;
  readonly grundlage: Grundlage | null;
  readonly nachArt: Artsumme[];
}

export interface Preis {
  readonly betrag: number;
  readonly datum: string | null;
  readonly grundlage: Grundlage;
  readonly kostenart: string | null;
}

export interface Ortsbild extends Kostenbild {
  readonly anzahl: number;
  /** The date of the latest visit. */
  readonly letzter: string | null;
  readonly letzterPreis: Preis | null;
}

export interface Reiseort {
  readonly ortId: string;
  readonly name: string;
  readonly besuche: number;
  readonly summe: number;
  readonly geplant: string | null;
}

export interface Reisebild extends Kostenbild {
  /** In the order of their first visits. */
  readonly orte: Reiseort[];
  readonly anzahlBesuche: number;
  /** What was paid at no place, or at one that the trip has not visited. */
  readonly ohneOrt: number;
  readonly plan: { art: Planrolle; ortId: string; name: string; besucht: boolean }[];
  readonly planVorhanden: boolean;
  /**
   * Empty when the plan names no station, since otherwise every visited place would appear as
   * unplanned.
   */
  readonly ungeplant: Reiseort[];
}

/** The largest sum first. Without the user's own names only the built-in kinds have labels. */
export function summenNachArt(
  posten: readonly Werte[],
  artNamen: Namen = namenNachWert(KOSTENARTEN),
): Artsumme[] {
  // Takes the posts as they come, so a caller has to filter them first. Posts without a kind share
  // the group null, and a kind without a name shows its stored value as label.
  return [...gruppiere(posten, (werte) => textOderNull(werte['kostenart']))]
    .map(([kostenart, gruppe]) => ({
      kostenart,
      label: kostenart === null ? 'Ohne Angabe' : (artNamen.get(kostenart) ?? kostenart),
      summe: betragVon(gruppe),
      anzahl: gruppe.length,
    }))
    .sort((a, b) => b.summe - a.summe);
}

/** How often the user was at a place and what it has cost, from the values of its visits and posts. */
export function ortAuswertung(
  besuche: readonly Werte[],
  kosten: readonly Werte[],
  artNamen?: Namen,
): Ortsbild {
  // The time order lets findLast reach the latest visit first; it passes over visits without a
  // date.
  const gezaehlte = gezaehlteBesuche(besuche);
  return {
    ...kostenbild(kosten.filter(postenZaehlt), artNamen),
    anzahl: gezaehlte.length,
    letzter: textOderNull(gezaehlte.findLast((werte) => werte['datum'])?.['datum']),
    letzterPreis: letzterPreis(kosten),
  };
}

/** Where a trip stayed, what that cost, and how it compares with the plan. */
export function reiseAuswertung(p: {
  readonly kosten: readonly Werte[];
  readonly besuche: readonly Werte[];
  readonly plan: Plan;
  readonly orteNamen: Namen;
  readonly artNamen?: Namen;
}): Reisebild {
  const posten = p.kosten.filter(postenZaehlt);
  // A visit without a place is neither counted nor listed. This also keeps posts without a place
  // out of every group, so that they end up in ohneOrt.
  const besuche = gezaehlteBesuche(p.besuche).filter((werte) => werte['ortId']);
  const jeOrt = gruppiere(besuche, ortVon);
  const name = (ortId: string) => p.orteNamen.get(ortId) ?? UNBEKANNT;
  // The visits are already sorted, so dort[0] is the first one at the place and its plan value
  // stands for all later ones.
  const orte = [...jeOrt].map(([ortId, dort]) => ({
    ortId,
    name: name(ortId),
    besuche: dort.length,
    summe: betragVon(posten.filter((werte) => ortVon(werte) === ortId)),
    geplant: textOderNull(dort[0]?.['geplant']),
  }));
  // A place with two roles stays in the list twice, as start and as destination of a round trip.
  const plan = stationen(p.plan).map((s) => ({
    ...s,
    name: name(s.ortId),
    besucht: jeOrt.has(s.ortId),
  }));
  return {
    ...kostenbild(posten, p.artNamen),
    orte,
    anzahlBesuche: besuche.length,
    ohneOrt: betragVon(posten.filter((werte) => !jeOrt.has(ortVon(werte)))),
    plan,
    planVorhanden: planVorhanden(p.plan),
    ungeplant:
      plan.length > 0 ? orte.filter((ort) => !plan.some(({ ortId }) => ortId === ort.ortId)) : [],
  };
}

/** The counted post with the latest date; of several on that day the largest, not the visitor's tax. */
export function letzterPreis(kosten: readonly Werte[]): Preis | null {
  const preise = kosten.filter(postenZaehlt).map((werte) => ({
    betrag: betragAus(werte['betrag']),
    datum: textOderNull(werte['datum']),
    grundlage: grundlageVon([werte['grundlage']]) ?? 'eingegeben',
    kostenart: textOderNull(werte['kostenart']),
  }));
  // Posts without a date compare as empty text and come last, so even a large one loses to any
  // dated post.
  preise.sort((a, b) => vergleicheTexte(b.datum ?? '', a.datum ?? '') || b.betrag - a.betrag);
  return preise[0] ?? null;
}

/**
 * Expects posts that postenZaehlt has let through. An undefined artNamen makes summenNachArt use
 * its default names.
 */
function kostenbild(posten: readonly Werte[], artNamen: Namen | undefined): Kostenbild {
  return {
    summe: betragVon(posten),
    anzahlPosten: posten.length,
    grundlage: grundlageVon(posten.map((werte) => werte['grundlage'])),
    nachArt: summenNachArt(posten, artNamen),
  };
}

function stationen({
  startOrtId,
  zwischenzielIds,
  zielOrtId,
}: Plan): { art: Planrolle; ortId: string }[] {
  // Empty and null ids fall out here, so a plan without a start simply has no start station.
  const als = (art: Planrolle, ids: readonly (string | null)[]) =>
    ids.flatMap((ortId) => (ortId ? { art, ortId } : []));
  return [
    ...als('start', [startOrtId]),
    ...als('zwischenziel', zwischenzielIds),
    ...als('ziel', [zielOrtId]),
  ];
}

/** In the order of time. */
function gezaehlteBesuche(besuche: readonly Werte[]): Werte[] {
  // Day and time form one text, so a single comparison orders both.
  const wann = (werte: Werte) => `${alsText(werte['datum'])}T${alsText(werte['zeit'])}`;
  return besuche
    .filter((werte) => werte['status'] === 'besucht' && zaehltMit(werte))
    .sort((a, b) => vergleicheTexte(wann(a), wann(b)));
}

/**
 * An amount of zero or below does not count, neither in the sums nor in the number of posts.
 */
function postenZaehlt(werte: Werte): boolean {
  return zaehltMit(werte) && betragAus(werte['betrag']) > 0;
}

/**
 * Rounds after adding, so 0.1 and 0.2 give 0.3 and not 0.30000000000000004.
 */
function betragVon(posten: readonly Werte[]): number {
  return runde(summe(posten, (werte) => werte['betrag']));
}

function ortVon(werte: Werte): string {
  return alsText(werte['ortId']);
}
