/*
 * Judges whether one person's proofs meet a list of requirements by the last day of a period. For
 * each requirement the matching proofs are picked out and judged as a group, and the single
 * findings are then folded into one: a refusal outweighs doubt, and doubt outweighs permission.
 * Dates are compared as text, so expiry and end must share the same year-first form.
 */
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';

/** What the system cannot know is unclear. Only a known proof that ends too early forbids. */
export type Befund = 'erlaubt' | 'nicht_erlaubt' | 'unklar';

export type Grund = { readonly ergebnis: Befund; readonly text: string };

/** Met by a proof of any one of its kinds. */
export interface Anforderung {
  readonly bezeichnung: string;
  readonly artIds: readonly unknown[];
}

export interface Beleg {
  readonly artId: string | null;
  readonly artName: string;
  readonly hatAblauf: boolean;
  readonly werte: Rohwerte;
}

export const ERGEBNIS: Readonly<Record<Befund, string>> = {
  erlaubt: 'Erlaubt',
  nicht_erlaubt: 'Nicht erlaubt',
  unklar: 'Unklar',
};

/** Holds the proofs of one person against every requirement, up to the last day of the period. */
export function pruefeBefaehigung(p: {
  readonly anforderungen: readonly Anforderung[];
  readonly nachweise: readonly Beleg[];
  readonly endDatum: string;
}): { ergebnis: Befund; gruende: Grund[] } {
  const gruende = p.anforderungen.map(({ bezeichnung, artIds }) => {
    const passende = p.nachweise.filter(({ artId }) => artIds.includes(artId));
    const { ergebnis, text } = beurteilen(passende, p.endDatum);
    return { ergebnis, text: `${bezeichnung}: ${text}` };
  });
  // The empty list would come out as unclear anyway; the added reason gives that result a text to
  // show.
  if (gruende.length === 0) {
    gruende.push(unklar('Für dieses Fahrzeug sind noch keine Anforderungen festgelegt.'));
  }
  return { ergebnis: gesamtErgebnis(gruende.map(({ ergebnis }) => ergebnis)), gruende };
}

export function gesamtErgebnis(einzel: readonly Befund[]): Befund {
  // Must come first: 'unklar' beside 'nicht_erlaubt' still gives 'nicht_erlaubt'.
  if (einzel.includes('nicht_erlaubt')) return 'nicht_erlaubt';
  return einzel.length > 0 && !einzel.includes('unklar') ? 'erlaubt' : 'unklar';
}

function beurteilen(belege: readonly Beleg[], endDatum: string): Grund {
  const [erster] = belege;
  if (!erster) return unklar('Kein passender Nachweis erfasst.');
  // One good proof is enough, whatever the others look like. Expiry on the end day itself still
  // counts, while a missing expiry date is the empty text, sorts before any date and so fails
  // here.
  const guter = belege.find((b) => hatScan(b) && (!b.hatAblauf || gueltigBis(b) >= endDatum));
  if (guter) {
    const ablauf = guter.hatAblauf ? `, gültig bis ${gueltigBis(guter)}` : '';
    return { ergebnis: 'erlaubt', text: `${guter.artName} mit Scan${ablauf}.` };
  }
  // Refuses only if each proof has a known expiry before the end; the scan plays no part. With an
  // end of 2026-08-10, proofs up to 2026-07-01 and 2026-08-09 refuse and the text names the later
  // one. A proof that lasts long enough but lacks a scan leads on to the unclear cases below.
  if (belege.every((b) => b.hatAblauf && gueltigBis(b) !== '' && gueltigBis(b) < endDatum)) {
    const laengster = belege.map(gueltigBis).sort().at(-1);
    const text = `Der Nachweis gilt nur bis ${laengster}, das Ende des Zeitraums ist ${endDatum}.`;
    return { ergebnis: 'nicht_erlaubt', text };
  }
  if (!belege.some(hatScan)) {
    return unklar(`${erster.artName} ist erfasst, aber es hängt kein Scan oder Foto daran.`);
  }
  return belege.some((b) => b.hatAblauf && gueltigBis(b) === '')
    ? unklar('Beim Nachweis fehlt das Ablaufdatum.')
    : unklar('Der Nachweis lässt sich nicht sicher beurteilen.');
}

function unklar(text: string): Grund {
  return { ergebnis: 'unklar', text };
}

function hatScan({ werte }: Beleg): boolean {
  return Boolean(werte['dateiName']);
}

function gueltigBis({ werte }: Beleg): string {
  return alsText(werte['gueltigBis']);
}
