/*
 * Checks what an owner enters for a lending and gathers values and messages by field in one
 * Pruefung. The same object passes through all the parts, and each hands it a value together with
 * pairs of condition and message, so several fields can be refused in one go. The order counts in
 * one place: the proof is measured against the end day that the period has already stored. Days
 * are compared as text in the form 2025-01-31, and an unknown day takes part in no comparison.
 */
import { alsListe, alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { email } from '../../konto/regeln/eingaben.ts';
import { type Pruefergebnis, Pruefung } from './pruefung.ts';
import { alsTag, plusMonate } from './tage.ts';

export const MAX_MONATE = 12;

const MAX_NACHWEISART = 60;
const MAX_GASTNAME = 40;
/**
 * Counted after blanks and duplicates are gone, so 51 entries with one repeated still fit.
 */
export const MAX_AUSNAHMEN = 50;
export const ZU_VIELE_AUSNAHMEN = `Es lassen sich höchstens ${MAX_AUSNAHMEN} Dokumente und Nachweise ausnehmen.`;

/** What an owner enters to lend a vehicle. The account service checks it all again. */
export function einladung(roh: Rohwerte, heute: string): Pruefergebnis {
  const p = new Pruefung();
  fahrzeuge(p, roh);
  const adresse = email(roh['email']);
  if (adresse.ok) p.feld('email', adresse.email);
  else p.feld('email', null, [true, adresse.fehler]);
  // Has to run before nachweis, which reads the end of the lending from p.werte.
  zeitraum(p, roh, heute);
  nachweis(p, roh);
  rechte(p, roh);
  const ausnahmen = ohneDoppelte(roh['ausnahmen']);
  p.feld('ausnahmen', ausnahmen.length > 0 ? ausnahmen : null, [
    ausnahmen.length > MAX_AUSNAHMEN,
    ZU_VIELE_AUSNAHMEN,
  ]);
  // Just the boolean true counts; the text 'true' becomes null and leaves no value behind.
  p.feld('fixAnteil', roh['fixAnteil'] === true || null);
  p.feld('bestaetigt', true, [
    roh['bestaetigt'] !== true,
    'Bitte bestätige, dass du den Nachweis der Person gesehen hast. Ohne diese Bestätigung gibt es keinen Verleih.',
  ]);
  return p.ergebnis();
}

/**
 * A list wins over the single fahrzeugId, and its first entry fills that field as well: ['fz-2',
 * 'fz-1'] gives fahrzeugId 'fz-2' and keeps both in fahrzeugIds. A list with one distinct entry
 * counts as a single vehicle.
 */
function fahrzeuge(p: Pruefung, roh: Rohwerte): void {
  const mehrere = ohneDoppelte(roh['fahrzeugIds']);
  const eines = mehrere[0] ?? alsText(roh['fahrzeugId']);
  p.feld('fahrzeugId', eines, [!eines, 'Bitte ein Fahrzeug wählen.']);
  p.feld('fahrzeugIds', mehrere.length > 1 ? mehrere : null);
}

function zeitraum(p: Pruefung, roh: Rohwerte, heute: string): void {
  const ab = alsTag(alsText(roh['ab']) || heute);
  const abGilt = p.feld(
    'ab',
    ab,
    [!ab, 'Bitte das Datum „von“ als Tag eingeben.'],
    [ab !== null && ab < heute, 'Das Datum „von“ liegt in der Vergangenheit.'],
  );
  // A refused start counts as unknown. Otherwise one wrong day would also bring messages about the
  // planning and the end.
  const beginn = abGilt ? ab : null;
  if (alsText(roh['planAb'])) planung(p, alsTag(roh['planAb']), beginn, heute);
  const bis = alsTag(roh['bis']);
  // The last day itself still passes: a start on 2025-01-31 allows 2026-01-31 and refuses
  // 2026-02-01.
  const spaetestens = beginn && plusMonate(beginn, MAX_MONATE);
  p.feld(
    'bis',
    bis,
    [!alsText(roh['bis']), 'Bitte angeben, bis wann die Freigabe gilt.'],
    [!bis, 'Bitte das Datum „bis“ als Tag eingeben.'],
    [liegtVor(bis, beginn), 'Das Datum „bis“ liegt vor dem Datum „von“.'],
    [
      liegtVor(spaetestens, bis),
      `Eine Freigabe gilt höchstens ${MAX_MONATE} Monate. Spätestens bis ${spaetestens}.`,
    ],
  );
}

/** A planning that begins with the lending itself is none. */
function planung(p: Pruefung, planAb: string | null, ab: string | null, heute: string): void {
  // A planning day equal to the start is dropped without a message. With a start on 2026-02-01,
  // planning from 2025-01-31 is refused, since 12 months later is 2026-01-31, one day short of the
  // start.
  p.feld(
    'planAb',
    liegtVor(planAb, ab) ? planAb : null,
    [!planAb, 'Bitte das Datum „Planung ab“ als Tag eingeben.'],
    [liegtVor(planAb, heute), 'Das Datum „Planung ab“ liegt in der Vergangenheit.'],
    [liegtVor(ab, planAb), 'Die Planung muss vor oder am Tag des Verleihs beginnen.'],
    [
      liegtVor(plusMonate(planAb, MAX_MONATE), ab),
      `Die Planung darf höchstens ${MAX_MONATE} Monate vor dem Verleih beginnen.`,
    ],
  );
}

function nachweis(p: Pruefung, roh: Rohwerte): void {
  const art = alsText(roh['nachweisArt']);
  p.feld(
    'nachweisArt',
    art,
    [!art, 'Bitte angeben, welchen Nachweis du gesehen hast (zum Beispiel Führerschein).'],
    [
      art.length > MAX_NACHWEISART,
      `Die Bezeichnung ist zu lang (höchstens ${MAX_NACHWEISART} Zeichen).`,
    ],
  );
  if (!alsText(roh['nachweisBis'])) return;
  const gueltigBis = alsTag(roh['nachweisBis']);
  // The end as zeitraum stored it. A proof that runs out on that very day is still accepted,
  // because liegtVor is strict.
  const ende = alsTag(p.werte['bis']);
  p.feld(
    'nachweisBis',
    gueltigBis,
    [!gueltigBis, 'Bitte das Datum „Nachweis gültig bis“ als Tag eingeben.'],
    [
      liegtVor(gueltigBis, ende),
      `Der Nachweis läuft am ${gueltigBis}, die Freigabe endet am ${ende}. Kürze die Freigabe oder lass den Nachweis erneuern.`,
    ],
  );
}

function rechte(p: Pruefung, roh: Rohwerte): void {
  const art = alsText(roh['rechte']);
  // An empty choice passes as well; the name below becomes compulsory just for 'mitnutzen'.
  p.feld('rechte', art, [
    !['', 'lesen', 'mitnutzen'].includes(art),
    'Bitte wählen: nur lesen oder mitnutzen.',
  ]);
  const name = alsText(roh['gastName']);
  p.feld(
    'gastName',
    name,
    [name.length > MAX_GASTNAME, `Der Name ist zu lang (höchstens ${MAX_GASTNAME} Zeichen).`],
    [
      !name && art === 'mitnutzen',
      'Bitte einen Namen angeben. Er steht an den Einträgen der Person (zum Beispiel „Kim“).',
    ],
  );
}

/**
 * A Set keeps the order of first appearance, which fahrzeuge relies on when it takes the first
 * entry. Converting before filtering lets blank texts drop out: ['fz-1', ' ', 'fz-1'] leaves
 * ['fz-1'].
 */
function ohneDoppelte(liste: unknown): string[] {
  return [...new Set(alsListe(liste).map(alsText).filter(Boolean))];
}

/** An unknown day lies before none. */
function liegtVor(a: string | null, b: string | null): boolean {
  // Comparing text is enough, since year, month and day stand in this order with leading zeros.
  return a !== null && b !== null && a < b;
}
