/*
 * Holds each point against what is entered on the vehicle and gives it a status, a text and, where
 * an entry would help, a link. `vergleichen` looks up the names that the user has confirmed for
 * the point and passes them to one comparison for papers or to another for equipment. Papers are
 * judged by their proofs, by expiry and scan, while equipment is judged by quantity. The lines
 * come back sorted by the order of `STATUS`, so that order decides what the user sees first.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { gleichText } from '../../../kern/regeln/sortierung.ts';
import { gekuerzt } from '../../../kern/regeln/werte.ts';
import * as Orte from '../../../orte/regeln/orte/index.ts';
import type { Punkt } from './punkte.ts';

/** The most urgent first. */
export const STATUS = ['fehlt', 'zu_wenig', 'unklar', 'vorhanden'] as const;
export const STATUS_TEXT = {
  vorhanden: 'Vorhanden',
  zu_wenig: 'Zu wenig',
  fehlt: 'Fehlt',
  unklar: 'Unklar',
};

/** „Teil 1“ and „Teil I“ are the same. */
export const ZAHLWORT: Readonly<Record<string, string>> = { '1': 'i', '2': 'ii', '3': 'iii' };

export type Vergleichsstatus = (typeof STATUS)[number];

interface Befund {
  readonly status: Vergleichsstatus;
  /** How many there should be; unknown without the seats that it is counted by. */
  readonly soll: number | null;
  readonly ist: number;
  readonly text: string;
  /** Where the missing entry is made. */
  readonly link: { readonly href: string; readonly text: string } | null;
}

export interface Vergleichszeile extends Befund {
  readonly punkt: Punkt;
  /** The user's own names for the point, as he has confirmed them. */
  readonly zugeordnet: readonly string[];
}

interface Bestand {
  readonly komponenten: readonly Orte.Ausruestungsteil[];
  readonly nachweise: readonly Papier[];
  readonly plaetze: unknown;
  readonly fahrzeugId: string;
}

/** A proof of the vehicle. */
export interface Papier {
  readonly artName: string;
  readonly gescannt: boolean;
  readonly abgelaufen?: boolean;
}

export const { suchbegriff } = Orte;

/** Whether a proof kind is the paper that a point names: it has all of its words. */
export function papierPasst(papierName: string, artName: string): boolean {
  // A name without any word fits nothing; without the length test `every` would be true for the
  // empty list and the paper would match each proof.
  const [gesuchte, vorhandene] = [worte(papierName), worte(artName)];
  return gesuchte.length > 0 && gesuchte.every((wort) => vorhandene.includes(wort));
}

/** Compares what must be on the vehicle with what is entered. */
export function vergleichen(
  p: Bestand & {
    readonly punkte: readonly Punkt[];
    readonly zuordnungen: readonly Orte.Zuordnung[];
  },
): Vergleichszeile[] {
  const zeilen = p.punkte.map((punkt) => {
    const zugeordnet = Orte.zuordnungNamen(p.zuordnungen, punkt.art, punkt.name);
    const vergleich = punkt.art === 'papier' ? papierVergleichen : ausruestungVergleichen;
    const befund = vergleich(punkt, zugeordnet, p);
    const namen = zugeordnet.map((name) => `„${name}“`).join(', ');
    // Without confirmed names `namen` is the empty string, which is then added to the text and
    // changes nothing.
    const zusatz = namen && ` Gleichgesetzt mit ${namen} (von dir bestätigt).`;
    return { punkt, zugeordnet, ...befund, text: befund.text + zusatz };
  });
  // The sort is stable, so points of the same status keep the order in which they were read. It
  // works on the new list from `map`, not on the list of the caller.
  return zeilen.sort((a, b) => STATUS.indexOf(a.status) - STATUS.indexOf(b.status));
}

function papierVergleichen(
  { name, menge }: Punkt,
  bestaetigte: readonly string[],
  { nachweise, fahrzeugId }: Bestand,
): Befund {
  const passende = nachweise.filter(
    ({ artName }) =>
      papierPasst(name, artName) || bestaetigte.some((eigener) => gleichText(eigener, artName)),
  );
  // `ist` counts expired proofs too, so a paper can be „fehlt“ although `ist` is 1.
  const zahlen = { soll: menge, ist: passende.length };
  const link = { href: adresse(fahrzeugId, 'nachweis/neu'), text: 'Nachweis eintragen' };
  if (passende.length === 0) {
    return {
      ...zahlen,
      status: 'fehlt',
      text: `„${name}“ ist am Fahrzeug nicht als Nachweis eingetragen.`,
      link,
    };
  }
  // Expired proofs are taken out before the scans are looked at, otherwise an old scan would make
  // the paper present.
  const gueltige = passende.filter(({ abgelaufen }) => !abgelaufen);
  if (gueltige.length === 0) {
    const text = `„${name}“ ist am Fahrzeug eingetragen, aber abgelaufen.`;
    return { ...zahlen, status: 'fehlt', text, link };
  }
  return gueltige.some(({ gescannt }) => gescannt)
    ? {
        ...zahlen,
        status: 'vorhanden',
        text: `„${name}“ ist als Nachweis mit Foto oder Scan eingetragen.`,
        link: null,
      }
    : {
        ...zahlen,
        status: 'unklar',
        text: `„${name}“ ist eingetragen, aber es hängt noch kein Foto oder Scan daran.`,
        link: null,
      };
}

function ausruestungVergleichen(
  { name, menge, bezug }: Punkt,
  bestaetigte: readonly string[],
  { komponenten, fahrzeugId, ...fahrzeug }: Bestand,
): Befund {
  // The search term is the name without its addition, „Warnweste“ for „Warnweste (EN 471)“. It
  // also fills the name in the link, while the texts show the full name of the point.
  const gesucht = suchbegriff(name);
  const plaetze = plaetzeVon(fahrzeug.plaetze);
  const { soll, ist } = Orte.ausruestungPruefen({
    regel: { pflichtAusruestung: gesucht, menge, bezug },
    komponenten: Orte.komponentenMitZuordnung(komponenten, gesucht, bestaetigte),
    personen: plaetze,
  });
  // This has to come before any use of `soll`, because a quantity per person that is counted with
  // 0 seats is no real target. `ist` is still given, and the link leads to the seats instead of to
  // a new component.
  if (bezug === 'person' && plaetze === 0) {
    return {
      status: 'unklar',
      soll: null,
      ist,
      text: `„${name}“: ${menge} je Person. Am Fahrzeug sind die Plätze nicht eingetragen, deshalb lässt sich die Menge nicht rechnen.`,
      link: { href: adresse(fahrzeugId, 'aendern'), text: 'Plätze am Fahrzeug eintragen' },
    };
  }
  const ziel =
    bezug === 'person'
      ? `${soll} (${menge} je Person, ${pluralisiert(plaetze, 'Platz', 'Plätze')})`
      : `${soll}`;
  // The link asks for what is still to be added: with a target of 5 and 4 entered it is 1. It is
  // used just in the two cases below where `ist` is smaller than `soll`.
  const neu = `${adresse(fahrzeugId, 'komponente/neu')}?name=${enc(gesucht)}&anzahl=${soll - ist}`;
  if (ist === 0) {
    return {
      status: 'fehlt',
      soll,
      ist,
      text: `„${name}“ ist am Fahrzeug nicht eingetragen. Soll: ${ziel}.`,
      link: { href: neu, text: 'Als Komponente eintragen' },
    };
  }
  if (ist < soll) {
    return {
      status: 'zu_wenig',
      soll,
      ist,
      text: `„${name}“: eingetragen sind ${ist}, Soll ist ${ziel}.`,
      link: { href: neu, text: 'Menge ergänzen' },
    };
  }
  const text = `„${name}“: ${ist} von ${ziel} eingetragen.`;
  return { status: 'vorhanden', soll, ist, text, link: null };
}

/**
 * Brackets go first together with their content, since the next step would remove the signs and
 * leave the words inside. „Zulassungsbescheinigung Teil 1 (Fahrzeugschein)“ becomes
 * „zulassungsbescheinigung“, „teil“, „i“.
 */
function worte(name: string): string[] {
  return name
    .toLowerCase()
    .replace(/\([^)]*\)/g, ' ')
    .replace(/[^a-z0-9äöüß ]/g, ' ')
    .split(' ')
    .filter(Boolean)
    .map((wort) => ZAHLWORT[wort] ?? wort);
}

function plaetzeVon(wert: unknown): number {
  // Fractions are rounded down, so 4.9 gives 4. Null, text and anything below 1 give 0, which
  // stands for unknown seats.
  const zahl = Math.floor(Number(wert));
  return Number.isFinite(zahl) && zahl >= 1 ? zahl : 0;
}

function adresse(fahrzeugId: string, seite: string): string {
  return `#/fahrzeug/${enc(fahrzeugId)}/${seite}`;
}

/** A name from a file may hold half an emoji, which no address can carry. */
function enc(text: string): string {
  // `encodeURIComponent` throws on half of a surrogate pair, and one such name would then stop the
  // whole comparison.
  return encodeURIComponent(gekuerzt(text, text.length));
}
