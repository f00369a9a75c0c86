/*
 * Works out which questions and effects an event kind has, checks whether they fit together and
 * puts them into words. Raw values first become a composition in register order; the checks, the
 * comparison and the summary then work on that form. The conditions come from the registers at the
 * time of the call, so registered entries are checked like built-in ones. Rules that the register
 * cannot express, for ziel with zielOrt and for besuch, are written out here.
 */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Aktionen from '../aktionen.ts';
import { FRAGEN } from './fragen.ts';
import { frage, fragenNormal, wirkung, wirkungenNormal } from './register.ts';
import { WIRKUNGEN } from './wirkungen.ts';

/** What an event kind asks and does after the tap has fixed place and time. */
export interface Zusammenstellung {
  readonly fragen: string[];
  readonly wirkungen: string[];
}

export interface Baukastenpruefung extends Zusammenstellung {
  /** The input speaks of questions or effects at all. */
  readonly gesetzt: boolean;
  readonly fehler: Meldungen;
}

/**
 * The questions that belong to the effect besuch; they are refused without it, and others are
 * refused with it.
 */
const BESUCHSFRAGEN = ['ort', 'ausstattung', 'besuchKosten'];

/** Lists of its own, even empty ones, win over the action that an older kind names. */
export function zusammenstellung(werte?: Rohwerte | null): Zusammenstellung {
  // Naming one list is enough to ignore the action: fragen with text plus the action navi gives
  // the question text and no effect.
  const quelle = nenntListen(werte) ? werte : Aktionen.art(werte?.['aktion']);
  return { fragen: fragenNormal(quelle?.fragen), wirkungen: wirkungenNormal(quelle?.wirkungen) };
}

export function leer(z?: Zusammenstellung | null): boolean {
  return !z || z.fragen.length + z.wirkungen.length === 0;
}

export function hatAblauf(werte?: Rohwerte | null): boolean {
  return !leer(zusammenstellung(werte));
}

export function gleich(a: Zusammenstellung, b: Zusammenstellung): boolean {
  // Order counts, so both sides should come from `zusammenstellung`; otherwise foto, text and
  // text, foto would differ.
  return JSON.stringify([a.fragen, a.wirkungen]) === JSON.stringify([b.fragen, b.wirkungen]);
}

/** The kit's part of the form of a kind. An effect without its question is never stored. */
export function pruefeZusammenstellung(roh?: Rohwerte | null): Baukastenpruefung {
  const gesetzt = nenntListen(roh);
  // Passing null keeps the action out of the check. An input with only the action navi yields
  // empty lists and `gesetzt` false, so the caller knows there is nothing to take over.
  const z = zusammenstellung(gesetzt ? roh : null);
  const wirkungen = fehlendeFragen(z).join(' ');
  // The form gets a single message under wirkungen, even when the trouble lies with the questions.
  return { gesetzt, ...z, fehler: wirkungen ? { wirkungen } : {} };
}

/** Everything that is wrong with a composition, at once. */
export function fehlendeFragen(z?: Zusammenstellung | null): string[] {
  if (!z) return [];
  const meldungen = z.wirkungen.flatMap((id) => wasFehlt(id, z));
  if (z.fragen.includes('ziel') && z.fragen.includes('zielOrt')) {
    meldungen.push(
      '„Ziel“ (Text für die Navigation) und „Ziel (Ort aus der Liste)“ passen nicht zusammen. Bitte nur eines ankreuzen.',
    );
  }
  return [...meldungen, ...besuchMeldungen(z)];
}

export function ablaufText(z?: Zusammenstellung | null): string {
  if (!z || leer(z)) return '';
  const teile = ['Festhalten: Ort und Zeit'];
  if (z.fragen.length > 0) teile.push(`Fragen: ${z.fragen.map(fragenname).join(', ')}`);
  if (z.wirkungen.length > 0) teile.push(`Wirkungen: ${z.wirkungen.map(wirkungsname).join(', ')}`);
  return teile.join(' → ');
}

/** The questions or the effects as the options of a choice. */
export function baukastenOptionen(was: keyof Zusammenstellung): Wahl[] {
  // Reads the registers on each call, so entries registered later are offered too.
  return (was === 'fragen' ? FRAGEN : WIRKUNGEN).map(({ id, name }) => ({ wert: id, label: name }));
}

function wasFehlt(id: string, { fragen, wirkungen }: Zusammenstellung): string[] {
  // An effect the register does not know has no conditions and so draws no message.
  const { braucht = [], brauchtEine = [], brauchtWirkung = [], nichtMit = [] } = wirkung(id) ?? {};
  const name = `„${wirkungsname(id)}“`;
  // An effect without such a list must not report: `some` on an empty list is false and would look
  // like a missing answer.
  const keineDavon = brauchtEine.length > 0 && !brauchtEine.some((eine) => fragen.includes(eine));
  const zurWahl = brauchtEine.map((eine) => `„${fragenname(eine)}“`).join(' oder ');
  return [
    ...braucht
      .filter((noetig) => !fragen.includes(noetig))
      .map((noetig) => `${name} braucht die Frage „${fragenname(noetig)}“. Bitte ankreuzen.`),
    ...(keineDavon ? [`${name} braucht eine dieser Fragen: ${zurWahl}. Bitte ankreuzen.`] : []),
    // Both of a pair name each other; the smaller identifier reports it.
    ...nichtMit
      .filter((andere) => wirkungen.includes(andere) && andere > id)
      .map(
        (andere) =>
          `${name} und „${wirkungsname(andere)}“ passen nicht zusammen. Bitte nur eine ankreuzen.`,
      ),
    ...brauchtWirkung
      .filter((noetig) => !wirkungen.includes(noetig))
      .map((noetig) => `${name} braucht die Wirkung „${wirkungsname(noetig)}“. Bitte ankreuzen.`),
  ];
}

function besuchMeldungen({ fragen, wirkungen }: Zusammenstellung): string[] {
  const meldungen: string[] = [];
  const eigene = fragen.filter((id) => BESUCHSFRAGEN.includes(id));
  if (!wirkungen.includes('besuch')) {
    // Without besuch, its questions would have nothing to feed, so a single one of them is enough
    // for the message.
    if (eigene.length === 0) return [];
    return [
      'Die Fragen Ort, Ausstattung und Kosten gehören zur Wirkung „Besuch anlegen“. Bitte diese ankreuzen.',
    ];
  }
  if (wirkungen.some((id) => id !== 'besuch')) {
    meldungen.push(
      '„Besuch anlegen“ hat eine eigene Seite und passt nicht mit anderen Wirkungen zusammen. Bitte nur diese eine ankreuzen.',
    );
  }
  // Fewer own questions than questions in total means a foreign one is ticked: betrag and ort give
  // 1 against 2.
  if (eigene.length < fragen.length) {
    meldungen.push(
      '„Besuch anlegen“ stellt seine eigenen Fragen (Ort, Ausstattung, Kosten). Bitte keine anderen Fragen ankreuzen.',
    );
  }
  return meldungen;
}

/**
 * An empty list counts as named; that is how a user clears a kind that once had an action.
 */
function nenntListen(werte?: Rohwerte | null): boolean {
  return werte?.['fragen'] !== undefined || werte?.['wirkungen'] !== undefined;
}

/**
 * Falls back to the identifier, so a message stays readable when a condition names an entry that
 * nobody registered.
 */
function fragenname(id: string): string {
  return frage(id)?.name ?? id;
}

function wirkungsname(id: string): string {
  return wirkung(id)?.name ?? id;
}
