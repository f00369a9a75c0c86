/*
 * Sorts rules by whether they apply to a vehicle, and compares the equipment a rule demands with
 * the components entered for it. For the first, `hindernis` looks for a reason against each rule,
 * and a rule without one applies. For the second, `ausruestungPruefen` counts the matching
 * components and `urteil` turns the counts into a status with a German sentence. Both find
 * components by a part of their name. Results depend on the arguments alone; no state is kept.
 */
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { alsListe, alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { type Bezugsgroesse, bezugsgroesse, menge } from './regel.ts';

/** An installed component as the equipment check sees it; `geprueft` is "ja" when it is suitable. */
export interface Ausruestungsteil {
  readonly name: string;
  readonly anzahl?: unknown;
  readonly geprueft?: unknown;
}

/** All but "eingetragen" mean unclear, never missing: only what is entered is known. */
export type Ausruestungsstatus =
  'keine_besatzung' | 'nicht_eingetragen' | 'zu_wenig' | 'eignung_offen' | 'eingetragen';

interface Zaehlung {
  readonly soll: number;
  readonly ist: number;
  readonly istGeprueft: number;
  /**
   * The amount as the rule states it, before it is multiplied by the number of people; `soll` is
   * the result.
   */
  readonly menge: number;
  readonly bezug: Bezugsgroesse;
  readonly eignung: string | null;
}

export interface Ausruestungsbefund extends Zaehlung {
  readonly status: Ausruestungsstatus;
  readonly text: string;
}

/** Which of the rules in force apply to a vehicle, and why the others do not. */
export function regelnAuswerten<R extends Rohwerte>(p: {
  readonly regeln: readonly R[];
  readonly fahrzeugArt: string;
  readonly komponentenNamen: readonly string[];
}): { greifen: R[]; nichtGreifen: { regel: R; grund: string }[] } {
  // A rule with `gilt` set to "nein" appears in neither list. One without the field counts as in
  // force.
  const geprueft = p.regeln
    .filter((regel) => regel['gilt'] !== 'nein')
    .map((regel) => ({ regel, grund: hindernis(regel, p.fahrzeugArt, p.komponentenNamen) }));
  return {
    greifen: geprueft.flatMap(({ regel, grund }) => (grund ? [] : [regel])),
    nichtGreifen: geprueft.flatMap(({ regel, grund }) => (grund ? { regel, grund } : [])),
  };
}

export function ausruestungVorhanden(
  suchtext: unknown,
  komponentenNamen: readonly string[],
): boolean {
  const gesucht = alsText(suchtext);
  // No search text means that the rule sets no such condition, so it is met even without
  // components.
  return gesucht === '' || komponentenNamen.some((name) => enthaelt(name, gesucht));
}

/** Compares one equipment rule with the installed components. */
export function ausruestungPruefen(p: {
  readonly regel: Rohwerte;
  readonly komponenten: readonly Ausruestungsteil[];
  readonly personen?: number | null;
}): Ausruestungsbefund {
  const gesucht = alsText(p.regel['pflichtAusruestung']);
  // An empty text has to be caught here, because every name contains the empty string and all
  // components would match.
  const passende = gesucht ? p.komponenten.filter(({ name }) => enthaelt(name, gesucht)) : [];
  // A missing, negative or NaN number becomes 0, which `urteil` reports as a missing crew for
  // amounts per person.
  const personen = typeof p.personen === 'number' && p.personen >= 0 ? p.personen : 0;
  const bezug = bezugsgroesse(p.regel);
  // With 2 per person, 3 people and matching components of 4 pieces, `soll` is 6 and `ist` is 4,
  // which gives "zu_wenig" with 2 missing.
  const zaehlung: Zaehlung = {
    soll: menge(p.regel) * (bezug === 'person' ? personen : 1),
    ist: stueckzahl(passende),
    istGeprueft: stueckzahl(passende.filter(({ geprueft }) => geprueft === 'ja')),
    menge: menge(p.regel),
    bezug,
    eignung: alsText(p.regel['eignung']) || null,
  };
  return { ...zaehlung, ...urteil(`„${gesucht}“`, zaehlung, personen) };
}

/** The names of a rule's vehicle kinds; a kind that is not there stands with its identifier. */
export function fahrzeugArtNamen(ids: unknown): string[] {
  return alsListe(ids).map((id) => Fahrzeugarten.knoten(String(id))?.name ?? String(id));
}

function hindernis(regel: Rohwerte, artId: string, namen: readonly string[]): string | null {
  const arten = alsListe(regel['fahrzeugArten']);
  // The ancestors count as well, so a rule for a general kind also holds for the kinds below it.
  // An empty list in the rule means every kind.
  const eigene = [artId, ...Fahrzeugarten.vorfahren(artId)];
  if (arten.length > 0 && !eigene.some((id) => arten.includes(id))) {
    return `gilt nur für ${fahrzeugArtNamen(arten).join(', ')}`;
  }
  if (ausruestungVorhanden(regel['ausruestung'], namen)) return null;
  return `gilt nur mit „${regel['ausruestung']}“, am Fahrzeug ist aber keine Komponente mit diesem Namen eingetragen`;
}

function urteil(
  punkt: string,
  { soll, ist, istGeprueft, menge, bezug, eignung }: Zaehlung,
  personen: number,
): { status: Ausruestungsstatus; text: string } {
  const anBord = pluralisiert(personen, 'Person', 'Personen');
  const ziel = bezug === 'person' ? `${soll} (${menge} je Person, ${anBord})` : `${soll}`;
  // This has to come first: without people `soll` is 0, and any entered piece would pass as
  // enough.
  if (bezug === 'person' && personen === 0) {
    return {
      status: 'keine_besatzung',
      text: `${punkt}: Die Menge hängt von der Zahl der Personen an Bord ab, aber bei der Aktivität ist noch niemand als Besatzung eingetragen.`,
    };
  }
  if (ist === 0) {
    return {
      status: 'nicht_eingetragen',
      text: `${punkt} ist am Fahrzeug nicht eingetragen. Soll: ${ziel}. Trage es als Komponente ein oder prüfe, ob es an Bord ist.`,
    };
  }
  if (ist < soll) {
    return {
      status: 'zu_wenig',
      text: `${punkt}: Eingetragen sind ${ist}, Soll ist ${ziel}. Es fehlen ${soll - ist} in den Komponenten. Prüfe die Anzahl oder ob es an Bord ist.`,
    };
  }
  // Here the count is already sufficient. With `soll` 4, `ist` 5 and 3 pieces marked as checked,
  // the suitability is still open.
  if (eignung && istGeprueft < soll) {
    return {
      status: 'eignung_offen',
      text: `${punkt}: ${ist} von ${ziel} eingetragen, die Anzahl passt. Gefordert ist „${eignung}“. Als geprüft eingetragen sind erst ${istGeprueft} von ${soll}. Setze bei der Komponente den Haken „Eignung geprüft“, wenn sie passt.`,
    };
  }
  const geeignet = eignung ? ` Eignung „${eignung}“ ist als geprüft eingetragen.` : '';
  return { status: 'eingetragen', text: `${punkt}: ${ist} von ${ziel} eingetragen.${geeignet}` };
}

/** A component without a count is one piece. */
function stueckzahl(teile: readonly Ausruestungsteil[]): number {
  // Fractions are cut off, and zero, negative or unreadable counts become 1: 2.7 gives 2, and 0
  // gives 1. A matching component therefore never adds nothing, and `ist` is 0 only when none
  // matches.
  return teile.reduce(
    (summe, { anzahl }) => summe + Math.max(1, Math.floor(Number(anzahl)) || 1),
    0,
  );
}

/**
 * The entered name may be longer than the search text, but not the other way round: "weste" finds
 * "Rettungsweste".
 */
function enthaelt(name: string, gesucht: string): boolean {
  return name.toLowerCase().includes(gesucht.toLowerCase());
}
