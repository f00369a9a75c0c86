/** The total of an invoice among its other amounts: parts, taxes, discounts and what was paid. */

import { runden } from '../../../../kern/regeln/zahl.ts';
import { einsKandidat, type Kandidaten, kandidat, zuPruefen } from '../kandidat.ts';
import type { Fund } from '../schilder.ts';
import { betragZahl } from '../zahlen.ts';
import type { Reihe } from '../zellen.ts';

type Zeile = { readonly text: string; readonly betraege: readonly number[] };
type Summe = { readonly wert: number; readonly konf: number };

/**
 * Captions that only a total has, that a column can have too, those of what is left to pay, and of what a
 * whole year costs.
 */
const ROLLEN = ['betrag', 'summe', 'rest', 'jahr'];

const FREMDWAEHRUNG = /\b(?:CHF|DKK|SEK|NOK|GBP|USD|PLN|CZK|HUF)\b|(?<![\p{L}\d])[£$](?= ?\d)/u;
const EURO = /€|\bEUR/i;
/** Beside an amount: „Kr.“ can also be a district, and „Fr“ a day with its date or its hours. */
const ZEICHEN =
  /(?<=[.,]\d\d ?)(?:[Kk]r|zł|Kč|Ft)(?!\p{L})|(?<!\p{L})(?:[Kk]r|S?Fr)(?!\.? ?\d\d?\.\d\d?\.\d\d(?!\d))(?=\.? ?\d[\d.,'’ ]*[.,]\d\d(?! ?(?:[\d.–-]|bis|Uhr)))/u;
/** In the north many receipts name no currency, but always the tax. */
const NORDEN = /\b(?:moms|mva|dankort)\b/i;
const WAEHRUNG =
  /^(?:[€*=:]|EUR|Euro|CHF|DKK|SEK|NOK|GBP|USD|PLN|CZK|HUF|kr\.?|zł|Kč|Ft|S?Fr\.?)$/i;
/** What may stand between „Gesamtbetrag“ and the amount. */
const DAZWISCHEN =
  /\d+(?:[.,]\d+)? ?%|\b(?:inkl|incl|mwst|ust|brutto|eur|euro|chf|dkk|sek|nok|gbp|usd|kr)\b\.?|[€£$*=%]/gi;
const STEUER = /mwst|ust\b|steuer|moms|btw|\b(?:vat|tva)\b|\b(?:7|19|20|25) ?%/i;
/** With what somebody paid is no part of what he owed. */
const GEGEBEN = /gegeben|\bbar\b|kontant|cash/i;
/** Paid before, and so a part of the total; … */
const ANZAHLUNG = /anzahlung|abschlag|akonto|à conto|bereits bezahlt|gezahlt|vorauszahlung/i;
/** … never to be paid, and so none. */
const NACHLASS = /rabatt|nachlass|skonto|gutsch|bonus|kulanz|(?:^| )[-–] ?\d/i;

/** As a title. Beside an amount it is a discount, and the minus of a total easily gets lost. */
const ERSTATTUNG =
  /^(?:storno(?:-?(?:rechnung|beleg))?|gutschrift|rechnungskorrektur|kreditnota|credit note)(?!\p{L})/iu;

/** Then any other total goes before what a year costs. */
const TEIL_DES_JAHRES = /halbjahr|halbjähr|vierteljahr|vierteljähr|quartal|monatlich/i;
/** Many show only by their dates which part of the year they are for. */
const GANZES_JAHR = /(?<![\p{L}-]|\d ?)jährlich(?!\p{L})/iu;

const UNGEWISS = 55;

/** `finden` gives the amounts that have a caption, by the role of it. */
export function gesamtbetrag(
  felder: Kandidaten,
  reihen: readonly Reihe[],
  finden: (reihen: readonly Reihe[]) => readonly Fund[],
): void {
  // Between a total and its amount the currency can stand alone.
  const funde = finden(reihen.map((reihe) => reihe.filter(({ text }) => !WAEHRUNG.test(text))));
  const fuerEinJahr = !reihen.some((reihe) => reihe.some(({ text }) => TEIL_DES_JAHRES.test(text)));
  const gesuchte = (rolle: string) =>
    rolle === 'summe' && fuerEinJahr ? ['summe', 'jahr'] : [rolle];
  const [beste = []] = ROLLEN.map((rolle) =>
    funde.filter((fund) => gesuchte(rolle).includes(fund.rolle)),
  ).filter(({ length }) => length);
  const summen = beste.map(({ text, konf }) => ({ wert: nurBetrag(text) ?? 0, konf }));
  const jahresbetraege = funde.flatMap(({ rolle, text }) =>
    rolle === 'jahr' ? [nurBetrag(text)] : [],
  );
  const zeilen = reihen.map((reihe) => ({
    text: reihe.map(({ text }) => text).join(' '),
    betraege: reihe.flatMap(({ text }) => betragZahl(text) ?? []),
  }));
  const hinweis = einwand(zeilen);
  const sagtJahr = fuerEinJahr && zeilen.some(({ text }) => GANZES_JAHR.test(text));
  const geschuldet = zeilen.flatMap(({ text, betraege }) => (GEGEBEN.test(text) ? [] : betraege));
  for (const { wert, konf, geprueft } of endsummen(summen, zeilen)) {
    const gelesen = kandidat(String(runden(wert, 2)), konf, 'beschriftung', !hinweis, hinweis);
    const groesster = geprueft || geschuldet.every((anderer) => anderer <= wert);
    const gilt = groesster ? gelesen : zuPruefen(gelesen, 'Es gibt einen größeren Betrag.');
    if (jahresbetraege.includes(wert) && !sagtJahr) {
      einsKandidat(felder, 'betrag', zuPruefen(gilt, 'Das ist der Beitrag für ein ganzes Jahr.'));
    } else einsKandidat(felder, 'betrag', { ...gilt, ok: gilt.ok && groesster, geprueft });
  }
}

/** Why the total is not what the paper cost, in euros. */
function einwand(zeilen: readonly Zeile[]): string {
  if (zeilen.some(({ text, betraege }) => ERSTATTUNG.test(text) && !betraege.length)) {
    return 'Das ist eine Gutschrift: Dieses Geld kommt zurück.';
  }
  const fremd = fremdeWaehrung(zeilen.map(({ text }) => text).join('\n'));
  return fremd ? `Der Betrag steht in ${fremd}. Bitte in Euro eintragen.` : '';
}

/** What the amounts are in, if not in euros. */
function fremdeWaehrung(text: string): string | undefined {
  const [genannt] = FREMDWAEHRUNG.exec(text) ?? [];
  if (genannt || EURO.test(text)) return genannt;
  return ZEICHEN.exec(text)?.[0] ?? (NORDEN.test(text) ? 'Kronen' : undefined);
}

/** The amount of a text that says nothing else, apart from its currency and tax. */
export function nurBetrag(text: string): number | null {
  const allein = text.replace(DAZWISCHEN, '').trim();
  const [betrag, ...weitere] = betragZahl(allein) ?? [];
  return betrag === undefined || weitere.length || !/^[\d.,'’ ]+$/.test(allein) ? null : betrag;
}

/** Without those that another one replaces or contains, as far as the paper says why. */
function endsummen(summen: readonly Summe[], zeilen: readonly Zeile[]) {
  const alle = zeilen.flatMap(({ betraege }) => betraege);
  /** Whether the paper calls the difference of two amounts so. */
  const trennt = (kleiner: number, groesser: number, grund: RegExp) =>
    kleiner < groesser &&
    zeilen.some(({ text, betraege }) => {
      return grund.test(text) && betraege.some((betrag) => gleich(betrag, groesser - kleiner));
    });
  const geprueft = summen.map(({ wert, konf }) => {
    // Before tax, although its caption doesn't say so.
    const brutto = alle.find((anderer) => trennt(wert, anderer, STEUER));
    if (brutto) return { wert: brutto, konf: Math.min(UNGEWISS, konf), geprueft: false };
    // In two columns a discount can stand beside what was paid before.
    const gesenkt = alle.some(
      (vorher) => trennt(wert, vorher, NACHLASS) && !trennt(wert, vorher, ANZAHLUNG),
    );
    return { wert, konf, geprueft: gesenkt || gehtAuf(wert, alle) };
  });
  return geprueft.filter((eine, i) => {
    return !geprueft.some((andere, j) => {
      if (trennt(andere.wert, eine.wert, NACHLASS)) return true;
      if (andere.wert <= eine.wert || trennt(eine.wert, andere.wert, NACHLASS)) return false;
      // The caption of a column has the first amount of many below it.
      if (andere.geprueft && !eine.geprueft && i < j) return true;
      if (trennt(eine.wert, andere.wert, ANZAHLUNG)) return true;
      // What was paid stands there once more; the other is the part of it that has one tax.
      const bezahlt = alle.filter((einer) => gleich(einer, andere.wert)).length > 1;
      return bezahlt && trennt(eine.wert, andere.wert, /./);
    });
  });
}

/** Whether the amounts that stand right above add up to it, or two of the paper do: net and tax. */
function gehtAuf(summe: number, alle: readonly number[]): boolean {
  const ab = alle.findIndex((einer) => gleich(einer, summe));
  let bisher = 0;
  for (const [n, einer] of alle.slice(0, ab).reverse().entries()) {
    bisher += einer;
    // Items and their own subtotal make the double of it.
    const doppelt = n > 1 && alle.slice(ab - n - 1, ab).some((x) => gleich(2 * x, summe));
    if (n > 0 && !doppelt && gleich(bisher, summe)) return true;
  }
  return alle.some((netto, i) =>
    alle.some((steuer, j) => i !== j && steuer < 0.3 * netto && gleich(netto + steuer, summe)),
  );
}

function gleich(a: number, b: number): boolean {
  return Math.abs(a - b) < 0.005;
}
