import type { Feld } from '../../kern/regeln/feld.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { neuerVerlaufEintrag, type Objekt, type Stand } from '../../kern/regeln/verlauf.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import { zaehltMit } from './geld.ts';
import { KOSTENART_FELDER } from './listen.ts';
import type { Postenstand } from './posten.ts';
import { BAR, kasseId, type Rechnung, rechnen } from './reisekasse/kasse.ts';

/** The cash of one activity in one currency. Its balance is never stored. */
export interface Kasse extends Objekt {
  readonly aktivitaetId: string;
  readonly fahrzeugId: string;
  readonly waehrung: string;
}

/** Money put into a box, or the difference that a count found. Its expenses are cost posts. */
export interface Kassenbuchung extends Objekt {
  readonly kasseId: string;
  readonly aktivitaetId: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    kassen: Kasse;
    kassenbuchungen: Kassenbuchung;
  }
}

/** A booking never changes: a wrong one is hidden and entered again. */
export const KASSEN_FELDER: readonly Feld[] = KOSTENART_FELDER;

/** What the boxes of one activity are computed from. */
export interface Kassendaten {
  readonly aktivitaetId: string;
  readonly kassen: readonly Kasse[];
  readonly buchungen: readonly Stand<Kassenbuchung>[];
  readonly posten: readonly Postenstand[];
}

/** Bookings and expenses with the hidden ones; the computation leaves those out. */
export interface Kassenrechnung {
  readonly waehrung: string;
  readonly buchungen: readonly Stand<Kassenbuchung>[];
  readonly ausgaben: readonly Postenstand[];
  readonly rechnung: Rechnung;
}

export interface Kassenansicht extends Kassenrechnung {
  readonly kasse: Kasse;
}

/** The euro box first, then the others by code. */
export function kassenansichten(daten: Kassendaten): Kassenansicht[] {
  const rang = ({ waehrung }: Kasse) => (waehrung === 'EUR' ? '' : waehrung);
  return daten.kassen
    .toSorted((a, b) => vergleicheTexte(rang(a), rang(b)))
    .map((kasse) => ({ kasse, ...kasseRechnung(daten, kasse.waehrung) }));
}

export function kasseRechnung(daten: Kassendaten, waehrung: string): Kassenrechnung {
  const id = kasseId(daten.aktivitaetId, waehrung);
  const buchungen = einmalEroeffnet(id, daten.buchungen)
    .filter(({ objekt }) => objekt.kasseId === id)
    .sort((a, b) => vergleicheTexte(buchungsfolge(a), buchungsfolge(b)));
  const ausgaben = daten.posten.filter(
    ({ aktuell: { werte } }) =>
      werte['bezahltMit'] === BAR && (werte['waehrung'] || 'EUR') === waehrung,
  );
  const rechnung = rechnen({
    waehrung,
    buchungen: buchungen.map(({ aktuell }) => aktuell),
    ausgaben: ausgaben.map(({ aktuell }) => aktuell),
  });
  return { waehrung, buchungen, ausgaben, rechnung };
}

/** The currencies in which an amount needs no euros beside it. */
export function waehrungenMitKurs(kassen: readonly Kassenansicht[]): string[] {
  return kassen.filter(({ rechnung }) => rechnung.kurs).map(({ waehrung }) => waehrung);
}

/** What was in the box at the end of a day. It opened with its first money, whenever that was entered. */
export function standAm({ waehrung, buchungen, ausgaben }: Kassenrechnung, tag: string): number {
  const bisDahin = (liste: readonly Stand<Objekt>[]) =>
    liste
      .map(({ aktuell }) => aktuell)
      .filter(({ werte }) => werte['art'] === 'anfang' || alsText(werte['datum']) <= tag);
  return rechnen({ waehrung, buchungen: bisDahin(buchungen), ausgaben: bisDahin(ausgaben) }).stand;
}

/**
 * The record of a new booking and its first entry, to be written together. Two devices that both open a
 * box with the same money make one and the same booking of it.
 */
export function buchungssaetze(
  kasse: Kasse,
  angaben: Werte,
  bisherige: readonly Stand<Kassenbuchung>[],
  erstelltAm: string,
) {
  const { datenraumId, aktivitaetId, waehrung } = kasse;
  const gemeinsame = eroeffnungId(kasse.id, angaben);
  // One that was hidden makes room for another.
  const erste =
    angaben['art'] === 'anfang' && !bisherige.some(({ objekt }) => objekt.id === gemeinsame);
  const id = erste ? gemeinsame : neueId('kb');
  const werte = { euro: null, ...angaben, waehrung, ausgeblendet: 'nein' };
  const eintrag = neuerVerlaufEintrag('kassenbuchung', id, 1, werte, null, erstelltAm);
  const buchung: Kassenbuchung = { id, datenraumId, kasseId: kasse.id, aktivitaetId, erstelltAm };
  return [
    { tabelle: 'kassenbuchungen', objekt: buchung },
    { tabelle: 'verlaeufe', objekt: eintrag },
  ] as const;
}

function eroeffnungId(kasse: string, { betrag, euro }: Werte): string {
  return ['kb', kasse, betrag, euro ?? 0].join('-');
}

/** Earlier versions opened a box under one identifier, whatever they put in. The same money is one booking. */
function einmalEroeffnet(
  kasse: string,
  buchungen: readonly Stand<Kassenbuchung>[],
): readonly Stand<Kassenbuchung>[] {
  const fruehere = buchungen.find(({ objekt }) => objekt.id === `kb-${kasse}`)?.aktuell.werte;
  if (!fruehere || !zaehltMit(fruehere)) return buchungen;
  return buchungen.filter(({ objekt }) => objekt.id !== eroeffnungId(kasse, fruehere));
}

function buchungsfolge({ objekt, aktuell }: Stand<Kassenbuchung>): string {
  return alsText(aktuell.werte['datum']) + objekt.erstelltAm;
}
