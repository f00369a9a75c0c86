/*
 * Checks what a borrower enters in the owner's vehicle, and turns listed entries into one line of
 * text. For the check, the kind picks a function from ARTEN, which fills a fresh Pruefung with
 * values and messages; title, day and number are read by helpers that the kinds share. The text
 * side knows more kinds than can be entered here: operating hours and work are shown, but have no
 * check of their own. It also copes with missing fields, while the check refuses them where they
 * are needed.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { istZahl, mitKomma } from '../../kern/regeln/zahl.ts';
import { tageZwischen } from '../../kern/regeln/zeit.ts';
import { type Pruefergebnis, Pruefung } from './pruefung.ts';
import { alsTag } from './tage.ts';

/**
 * kosten compares with this value directly, so a further group here would still be refused there.
 */
export const GAST_GRUPPEN = [
  { wert: 'instandhaltung', label: 'Reparatur, Wartung und Ersatzteile' },
] as const;

/**
 * The keys are also the values that stoerung accepts, so a new line here widens what may be
 * entered.
 */
export const AUSWIRKUNG_TEXT: Readonly<Record<string, string>> = {
  keine: 'Fahrzeug bleibt nutzbar',
  bedingt: 'Nur bedingt einsatzfähig',
  nicht: 'Nicht einsatzfähig',
};

const FAELLE: Readonly<Record<string, string>> = { stoerung: 'Störung', arbeit: 'Arbeit' };

/**
 * Upper limit for a kilometre reading and for an amount; the limit itself still passes.
 */
const MAX_ZAHL = 10_000_000;
const MAX_TITEL = 80;
const MAX_BESCHREIBUNG = 500;
export const MAX_ORT = 120;
export const ORT_ZU_LANG = `Der Ort ist zu lang (höchstens ${MAX_ORT} Zeichen).`;

/**
 * Picks just the wording. A group without a line here is refused too, with the general message in
 * kosten.
 */
const FREMDE_GRUPPEN: Readonly<Record<string, string>> = {
  fix: 'Fixkosten legt nur der Besitzer an.',
  reisekasse:
    'Reisekosten (Campingplatz, Essen, Souvenirs) bleiben bei dir und gehen nicht ins Fahrzeug.',
  variabel:
    'Treibstoff, Maut, Stellplatz und Wasser sind deine Reisekosten. Sie bleiben bei dir und gehen nicht ins Fahrzeug des Besitzers.',
};

const ARTEN: Readonly<Record<string, (p: Pruefung, roh: Rohwerte, heute: string) => void>> = {
  kilometer,
  kosten,
  stoerung,
};

/** What a borrower enters in the owner's vehicle. The account service checks it all again. */
export function erfassung(art: string, roh: Rohwerte, heute: string): Pruefergebnis {
  const p = new Pruefung();
  // Object.hasOwn keeps inherited names out: 'toString' would otherwise find a function of the
  // object prototype, which would then be called as a check.
  const pruefen = Object.hasOwn(ARTEN, art) ? ARTEN[art] : null;
  // Written directly, without a condition, so that the checked values carry their kind; an unknown
  // kind gets its message below.
  p.werte['art'] = art;
  if (pruefen) pruefen(p, roh, heute);
  else p.feld('art', null, [true, 'Diese Art von Eintrag gibt es nicht.']);
  return p.ergebnis();
}

/** An entry as the account service lists it to the borrower who made it. */
export interface Gasteintrag {
  readonly art?: string;
  readonly datum?: string;
  /**
   * The reading of 'kilometer' and 'stunden'; a cost carries betrag instead.
   */
  readonly wert?: number;
  readonly titel?: string;
  readonly betrag?: number;
  /** By the owner, or by the borrower himself. */
  readonly ausgeblendet?: boolean;
  readonly selbstAusgeblendet?: boolean;
  readonly status?: string;
  readonly auswirkung?: string;
}

export function eintragText(e: Gasteintrag | null | undefined): string {
  if (!e) return '';
  const titel = e.titel ?? '';
  if (e.art === 'kilometer') return `Kilometerstand ${Hilfen.zahl(Number(e.wert))} km`;
  if (e.art === 'stunden') return `Betriebsstunden ${Hilfen.zahl(Number(e.wert))} h`;
  if (e.art === 'kosten') {
    // A missing or unreadable amount shows as 0,00. Unlike the readings above, amounts get no
    // thousands point: 1234.5 becomes 1234,50.
    const betrag = mitKomma((Number(e.betrag) || 0).toFixed(2));
    const selbst = e.selbstAusgeblendet ? ' (von dir ausgeblendet)' : '';
    // Where both marks are set, the one of the owner is shown.
    return `${titel}: ${betrag} €${e.ausgeblendet ? ' (vom Besitzer ausgeblendet)' : selbst}`;
  }
  const fall = FAELLE[e.art ?? ''];
  if (!fall) return titel;
  // An unknown or missing effect gives undefined, which the filter below removes, so that just
  // 'offen' remains in the brackets.
  const auswirkung = AUSWIRKUNG_TEXT[e.auswirkung ?? '']?.toLowerCase();
  const offen = ['offen', auswirkung].filter(Boolean).join(', ');
  // A status other than 'erledigt' reads as open, a missing one included.
  return `${fall}: ${titel} (${e.status === 'erledigt' ? 'erledigt' : offen})`;
}

function kilometer(p: Pruefung, roh: Rohwerte, heute: string): void {
  const zaehlerId = alsText(roh['zaehlerId']);
  p.feld('zaehlerId', zaehlerId, [!zaehlerId, 'Bitte den Kilometerzähler wählen.']);
  const wert = alsZahl(roh['wert']);
  // 0 is a valid reading, while an amount in kosten has to lie above 0.
  p.feld('wert', wert, [
    wert === null || wert < 0 || wert > MAX_ZAHL,
    'Bitte den Kilometerstand als Zahl eingeben.',
  ]);
  datum(p, roh, heute);
}

function kosten(p: Pruefung, roh: Rohwerte, heute: string): void {
  const gruppe = alsText(roh['gruppe']);
  const fremd = Object.hasOwn(FREMDE_GRUPPEN, gruppe) ? FREMDE_GRUPPEN[gruppe] : null;
  p.feld('gruppe', gruppe, [
    gruppe !== 'instandhaltung',
    fremd ?? 'Im Fahrzeug des Besitzers trägst du nur Reparatur und Wartung ein.',
  ]);
  // Taken over without a condition: whatever text comes in is accepted here.
  p.feld('kostenart', alsText(roh['kostenart']));
  titel(p, roh, 'Bitte kurz sagen, wofür der Betrag ist, zum Beispiel „Impeller“ oder „Ölfilter“.');
  const betrag = alsZahl(roh['betrag']);
  p.feld('betrag', betrag, [
    betrag === null || betrag <= 0 || betrag > MAX_ZAHL,
    'Bitte einen Betrag über 0 eingeben.',
  ]);
  datum(p, roh, heute);
  const ort = alsText(roh['ortText']);
  p.feld('ortText', ort, [ort.length > MAX_ORT, ORT_ZU_LANG]);
}

function stoerung(p: Pruefung, roh: Rohwerte): void {
  titel(p, roh, 'Bitte kurz sagen, worum es geht, zum Beispiel „Motor springt schlecht an“.');
  const beschreibung = alsText(roh['beschreibung']);
  p.feld('beschreibung', beschreibung, [
    beschreibung.length > MAX_BESCHREIBUNG,
    `Die Beschreibung ist zu lang (höchstens ${MAX_BESCHREIBUNG} Zeichen).`,
  ]);
  const auswirkung = alsText(roh['auswirkung']);
  p.feld('auswirkung', auswirkung, [
    !Object.hasOwn(AUSWIRKUNG_TEXT, auswirkung),
    'Bitte wählen, wie weit die Störung das Fahrzeug einschränkt.',
  ]);
}

function titel(p: Pruefung, roh: Rohwerte, fehlt: string): void {
  const text = alsText(roh['bezeichnung']);
  p.feld(
    'bezeichnung',
    text,
    [!text, fehlt],
    [text.length > MAX_TITEL, `Der Text ist zu lang (höchstens ${MAX_TITEL} Zeichen).`],
  );
}

/** Tomorrow passes: the service's clock may run in another time zone. */
function datum(p: Pruefung, roh: Rohwerte, heute: string): void {
  // An empty day means today; an unreadable one is refused. Seen from 2025-01-31, 2025-02-01 is 1
  // day ahead and passes, 2025-02-02 is 2 days ahead and doesn't.
  const tag = alsTag(alsText(roh['datum']) || heute);
  p.feld(
    'datum',
    tag,
    [!tag, 'Bitte das Datum als Tag eingeben.'],
    [(tageZwischen(heute, tag) ?? 0) > 1, 'Das Datum liegt in der Zukunft.'],
  );
}

/** Thousands points are taken for what they are only in a number without decimals. */
function alsZahl(roh: unknown): number | null {
  const text = alsText(roh);
  // '12.345' becomes 12345, but '12.34' keeps its point and is read as a decimal. '0.500' stays
  // 0.5, because a group of thousands can't begin with 0.
  const ohnePunkte = /^[1-9]\d{0,2}(\.\d{3})+$/.test(text) ? text.replaceAll('.', '') : text;
  // Replaces the first comma alone. '1.234,50' turns into '1.234.50', which the next pattern
  // refuses, so mixed notation gives null rather than a wrong amount.
  const mitPunkt = ohnePunkte.replace(',', '.');
  const wert = /^-?\d+(\.\d+)?$/.test(mitPunkt) ? Number(mitPunkt) : null;
  return istZahl(wert) ? wert : null;
}
