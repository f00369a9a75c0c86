/*
 * Turns an invoice, a receipt or a till slip into candidates for supplier, number, date and total.
 * `lesen` splits the page into rows, pairs captions with the texts that `passt` accepts for their
 * role, and hands the finds to one reader after another; these all add to the same `felder`. The
 * number has to be read before the date, because a date standing behind the number can settle the
 * latter. The total runs its own caption search over changed rows, and the supplier, which has no
 * caption here, is chosen by position and height of writing.
 */
import { datenInText, datumLesen } from '../datum.ts';
import {
  datumKandidat,
  einsKandidat,
  type Kandidat,
  type Kandidaten,
  kandidat,
  zuPruefen,
} from '../kandidat.ts';
import { schreibweise } from '../namen.ts';
import { type Fund, jeSchild, type Schildersuche, wortlaut } from '../schilder.ts';
import { hoeheVon, median, type Seite } from '../seite.ts';
import { normal } from '../texte.ts';
import { type Reihe, reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext } from './art.ts';
import { firma, nummer, tag, zwischen } from './formen.ts';
import { ortUndDatum } from './personenfelder.ts';
import { gesamtbetrag, nurBetrag } from './rechnungsbetrag.ts';

/**
 * The patterns are lower case, write „ue“ for „ü“ and have no `i` flag, so a new one has to be
 * written the same way. The keys in `angaben` are those under which `lesen` and its helpers enter
 * candidates; renaming one means renaming it there too.
 */
export const RECHNUNG: Art = {
  name: 'Rechnung oder Beleg',
  gehoertZu: 'kosten',
  erkennung: [
    [/rechnung|faktura|factuur|invoice/, 4],
    [/rechnungs?-?(nr|nummer)/, 2],
    [/umsatzsteuer|mwst|mehrwertsteuer|steuer 19|moms|\b(?:btw|vat)\b/, 1],
    [
      /gesamtbetrag|endbetrag|rechnungsbetrag|zu zahlen|(^|\n)(summ[ae]|tota+l|gesamt( eur)?) |att betala|te betalen/,
      2,
    ],
    [/quittung|kassenbon|beleg|(^|\W)bon(-|\W)|kvitt|kassabon|receipt/, 2],
    // What only a till prints.
    [
      /girocard|kartenzahlung|terminal|bar gegeben|rueckgeld|(^|\n)(bar|zurueck|ec|ec-karte) +\d|dankort|kontant|betaalpas|bankkort/,
      2,
    ],
    [/\biban\b|ueberweis|zahlbar|zu zahlen/, 1],
    [/netto/, 1],
    [/(diesel|super|e10|benzin)[\s\S]*(liter|eur\/l|\d ?l\b)/, 2],
  ],
  angaben: [
    angabe('lieferant', 'Rechnung von (Lieferant, Werkstatt)', 'text', '', firma),
    angabe('rechnungsnummer', 'Rechnungsnummer', 'text', '', nummer(/^(?=.*\d).{2,25}$/)),
    angabe('datum', 'Rechnungsdatum', 'datum', '', tag({ zurueck: 12 })),
    angabe('betrag', 'Gesamtbetrag (€)', 'zahl', '', zwischen(0.01, 1_000_000)),
  ],
  lesen,
  // Only a missing date is remarked on, since an invoice can be filed without it; with any date
  // the list stays empty.
  pruefen({ datum }) {
    if (datum) return [];
    const text = 'Ohne Rechnungsdatum steht der Posten unter dem heutigen Tag.';
    return [{ rolle: 'datum', text, hell: true }];
  },
};

/**
 * Stems to which `SCHILDER` glues its endings: „Rg“ becomes „Rgnummer“, „Rgnr“, „Rgno“ and
 * „Rgdatum“. A new kind of paper added here gets its number and date captions at once.
 */
const PAPIERE = (
  'Rechnungs Rechnung Rechn Rg Re Beleg Quittungs Quittung Kassenbon Bon Gutschrifts Gutschrift ' +
  'Faktura Factuur Kvitto Kvitterings Kassabon Invoice'
).split(' ');

/**
 * The keys are roles, and their spelling matters: `passt` goes by the endings „datum“ and
 * „nummer“, and `gesamtbetrag` looks for „betrag“, „summe“, „rest“ and „jahr“. Captions under the
 * empty key have a role that no reader asks for. `anderesDatum` only serves to rule dates out. The
 * generated lists are joined by commas, like those written by hand.
 */
const SCHILDER = wortlaut({
  rechnungsnummer: PAPIERE.flatMap((papier) => [
    `${papier}nummer`,
    `${papier}nr`,
    `${papier}no`,
  ]).join(),
  nummer: 'Nr, Nummer, Bericht-Nr, Versicherungsschein-Nr, Versicherungsnummer',
  titel:
    'Rechnung, Faktura, Factuur, Invoice, Beleg, Quittung, Bon, Kassenbon, ' +
    'Rechnung/Quittung, Rechnung/Quittung Nr',
  rechnungsdatum: [
    ...PAPIERE.map((papier) => `${papier}datum`),
    'Rechnung vom, Datum der Rechnung, Ausstellungsdatum, Ausgestellt am, Invoice date',
    'Rechnungs- und Lieferdatum, Rechnungs-/Lieferdatum, Rechnungs- und Leistungsdatum',
  ].join(),
  datum: 'Datum, Dato, Date, vom, Erstellt am',
  betrag:
    'Gesamtbetrag, Rechnungsbetrag, Rechnungsendbetrag, Endbetrag, Zahlbetrag, Bruttobetrag, ' +
    'Rechnungssumme, Gesamtsumme, Endsumme, Bruttosumme, Zahlsumme, Endpreis, Zu zahlen, ' +
    'Zu zahlender Betrag, Fälliger Betrag, Gesamt brutto, Summe brutto, ' +
    'Summe (brutto), Rechnungsbetrag brutto, Gesamtbetrag brutto, Amount due, Total due, ' +
    'Att betala, At betale, Te betalen, Totaalbedrag',
  rest: 'Noch zu zahlen, Restbetrag, Offener Betrag, Noch offen',
  summe:
    'Summe, Gesamt, Gesamtpreis, Betrag, Total, Brutto, Summa, Totalt, Totaal, I alt, ' +
    'I alt DKK, I alt / Gesamt, Beitrag, Gesamtbeitrag, Halbjahresbeitrag, ' +
    'Halbjährlicher Beitrag, Vierteljahresbeitrag, Vierteljährlicher Beitrag, Monatsbeitrag',
  jahr: 'Jahresbeitrag, Jahresprämie',
  anderesDatum:
    'Auftragsdatum, Auftrag vom, Ihr Auftrag vom, Lieferdatum, Lieferung vom, Leistungsdatum, ' +
    'Bestelldatum, Bestellt am, Geliefert am, Versanddatum, Fällig am, Fälligkeit, ' +
    'Fälligkeitsdatum, Zahlbar bis, Zahlungsziel, Erstzulassung, Anreise, Abreise, Annahme, ' +
    'Due date, Förfallodatum, Forfaldsdato, Vervaldatum',
  '':
    'Kundennummer, Kunden-Nr, Kd-Nr, Kunde, Ihre Kundennummer, Ihr Zeichen, Unser Zeichen, ' +
    'Auftragsnummer, Auftrags-Nr, Auftrag, Lieferschein, Lieferschein-Nr, Bestellung, ' +
    'Bestellnummer, Bestell-Nr, Artikelnummer, Art-Nr, Mitgliedsnummer, Kennzeichen, ' +
    'Steuernummer, Steuer-Nr, USt-IdNr, IBAN, Telefon, Tel, Seite, km-Stand, Netto, ' +
    'Nettobetrag, Zwischensumme, MwSt, USt, Umsatzsteuer, Mehrwertsteuer, Gegeben, ' +
    'Betrag gegeben, Rückgeld, Anzahlung, Skonto, Rabatt, Gesamt netto, Kundnummer, Kundenr, ' +
    'Klantnummer, Moms, BTW, Summe netto, Summe (netto), Summe Positionen, Menge, Einzelpreis',
});

/** „Liegeplatzrechnung“ */
const TITEL = /\p{L}{3}(?:rechnung|quittung)$/iu;

/** With or without letters in front, in one piece or in two; what follows is its day or other words. */
const NUMMER =
  /^((?:\p{L}{1,4}[ -]?)?\d[\p{L}\d/.-]*(?: \d[\p{L}\d/.-]*)?)(?: vom (.+)|(?<=\d{3}) \p{Lu}\p{Ll}.*)?$/u;
/** „Rechnung 7 / 2026“ */
const JAHR_DAHINTER = / ?\/ ?(?=20\d\d$)/;
/** „Jahresrechnung 2026“ */
const JAHR = /^20\d\d$/;
/** A firm says itself that it is one, by its legal form or its trade. */
const FIRMA =
  /\b(?:GmbH|AG|KG|OHG|UG|mbH|e\.? ?[VK]\b|ApS|A\/S|B\.?V\b|Ltd)|werft|werkstatt|boot|yacht|motor|maschin|auto|kfz|reifen|segel|caravan|wohnmobil|haus|garage|station|tank|marina|hafen|service|center|zentrum|dienst|handel|versicherung|technik|elektronik|macherei|schule|camping|markt|welt/iu;
/** A title, a greeting, or a line with a postcode or a telephone. */
const KEIN_NAME =
  /rechnung|quittung|beleg|faktura|factuur|kvitt|kassabon|invoice|gutschrift|bericht|auftrag|bestätigung|bescheid|lieferschein|vertrag|nachweis|^(?:ihre?|unsere?|wir)\b|seite \d|\d{3}/i;
/** Of a country with letters that the reading engine takes for German ones. */
const FREMDE_BUCHSTABEN = /\b(?:DKK|SEK|NOK|ISK|PLN|CZK|HUF|MVA|[Mm]oms|MOMS|[Kk]vitt)/;
/** In heights of the other writing. */
const GROSS = 1.3;
/** What comes after the day of an invoice. */
const KOMMENDES = /bis|fällig|zahlbar|zahlung|nächste|gültig|garantie|termin|beginn|buch|\bab\b/i;

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const reihen = reihenVon(seite);
  const funde = jeSchild(reihen, mitTiteln(reihen), passt);
  // Besides entering the number, this returns the dates found behind it, which `datum` needs next.
  const tage = rechnungsnummer(felder, funde, heute);
  datum(felder, funde, tage, reihen, heute);
  // The search is passed as a function because `gesamtbetrag` first takes out cells that hold
  // nothing but a currency; `funde` comes from the rows before that. Titles matter only for the
  // number, so plain `SCHILDER` is enough.
  gesamtbetrag(felder, reihen, (ohneWaehrung) => jeSchild(ohneWaehrung, SCHILDER, passt));
  lieferant(felder, reihen);
  return felder;
}

/** A title that is larger than all else is the caption of nothing that stands below it. */
function mitTiteln(reihen: readonly Reihe[]): Schildersuche {
  // Taken once for the page, as the function returned below is asked about many words.
  const schrift = median(reihen.flat().map(hoeheVon));
  return (woerter, ab) => {
    const schild = SCHILDER(woerter, ab);
    const wort = woerter[ab];
    const titel = schild?.rolle === 'titel' || (!schild && TITEL.test(wort?.t ?? ''));
    if (!titel || !wort) return schild;
    const mitNr = /^(?:Nr|No|Nummer)\b/i.test(woerter[ab + 1]?.t ?? '');
    // A title known only by its ending has no length from `SCHILDER`, so it is counted here:
    // „Liegeplatzrechnung“ is 1 word, „Liegeplatzrechnung Nr“ is 2.
    const laenge = schild?.laenge ?? 1 + Number(mitNr);
    // Both must hold: nothing follows the title in its row, and it is clearly larger than usual.
    // With a median height of 10 it has to be above 13. It then gets the empty role, and no number
    // is looked up for it.
    const allein = woerter.length === ab + laenge && hoeheVon(wort) > GROSS * schrift;
    // „Zapfpunkt 2 Bon 3316“
    const ueberall = /^(?:bon|beleg)$/i.test(wort.t) && /^\d{3}/.test(woerter[ab + 1]?.t ?? '');
    return { rolle: allein ? '' : 'titel', laenge, ueberall };
  };
}

/**
 * Decides whether a text can belong to a caption of this role, so that a caption isn't paired with
 * whatever stands near it.
 */
function passt(rolle: string, text: string): boolean {
  if (/datum$/i.test(rolle)) return /^\d/.test(ortUndDatum(text) || text) && !!datumLesen(text);
  if (/nummer$/.test(rolle) || rolle === 'titel') {
    // A date is no invoice number. The fallback is a date itself, so a text in which `NUMMER`
    // finds nothing is refused as well.
    return !datumLesen(NUMMER.exec(text.replace(JAHR_DAHINTER, '/'))?.[1] ?? '01.01.2000');
  }
  // Every other role wants an amount and nothing else: „1.234,50 €“ passes, „2 Stück 19,00“
  // doesn't.
  return nurBetrag(text) !== null;
}

/** Gives the dates that stand behind a number: „Rechnung 38/26 vom 12.05.2026“ */
function rechnungsnummer(felder: Kandidaten, funde: readonly Fund[], heute: string): Kandidat[] {
  const von = (gesucht: string) => funde.filter(({ rolle }) => rolle === gesucht);
  const beste = von('rechnungsnummer');
  const naechste = beste.length ? beste : von('titel');
  // Titles count only if no caption names the invoice number, and general ones like „Nr“ only if
  // there is no title either. Of those just the first is taken, as they may belong to anything.
  return (naechste.length ? naechste : von('nummer').slice(0, 1)).flatMap((fund) => {
    const { rolle, text, konf } = fund;
    // „38/26 vom 12.05.2026“ gives „38/26“ and „12.05.2026“. In „7 / 2026“ the blanks around the
    // slash go first, which makes it „7/2026“.
    const [, nummer = '', vom = ''] = NUMMER.exec(text.replace(JAHR_DAHINTER, '/')) ?? [];
    const gelesen = kandidat(nummer.replace(/[.-]+$/, ''), konf, 'beschriftung');
    // Behind a title a bare year is more likely part of the heading, as in „Jahresrechnung 2026“,
    // so it is entered only for checking.
    const fraglich = rolle === 'nummer' || (rolle === 'titel' && JAHR.test(gelesen.wert));
    einsKandidat(felder, 'rechnungsnummer', fraglich ? zuPruefen(gelesen, '') : gelesen);
    return datumKandidat(vom, konf, 'beschriftung', 'ausgestellt', heute) ?? [];
  });
}

/**
 * Works in three steps, each used only if the one before found nothing: dates that surely belong
 * to the invoice, dates with a general caption or a typical place, and at last any single date
 * left on the page.
 */
function datum(
  felder: Kandidaten,
  funde: readonly Fund[],
  tage: readonly Kandidat[],
  reihen: readonly Reihe[],
  heute: string,
): void {
  const lesen = (text: string, konf: number) =>
    datumKandidat(text, konf, 'beschriftung', 'ausgestellt', heute) ?? [];
  const von = (gesucht: string) =>
    funde.flatMap(({ rolle, text, konf }) => (rolle === gesucht ? lesen(text, konf) : []));
  const beste = [...tage, ...von('rechnungsdatum')];
  if (beste.length) {
    felder['datum'] = beste;
    return;
  }
  // Any of these may be that of some work instead, and the invoice is written after it.
  const andere = [...von('datum'), ...ohneSchild(reihen, lesen)];
  // Days that the paper itself explains otherwise, such as a delivery. They are compared by value,
  // so the same day is ruled out wherever else it is printed.
  const erklaert = new Set(von('anderesDatum').map(({ wert }) => wert));
  const uebrige = reihen.flat().flatMap(({ text, konf }) => {
    const daten = datenInText(text, 'ausgestellt', heute);
    // Two of them are a period.
    return (daten.length > 1 ? [] : daten).flatMap(({ roh, iso }) => {
      const kommt = KOMMENDES.test(text);
      // ISO dates sort as text, so `<=` compares days. A day after today can't be that of an
      // invoice already written.
      return iso && iso <= heute && !kommt && !erklaert.has(iso) ? { roh, iso, konf } : [];
    });
  });
  // The latest comes first, for the reason given above.
  for (const einer of andere.sort((a, b) => (a.wert > b.wert ? -1 : 1))) {
    // A captioned date is in `uebrige` too, but equal days don't count as later. With „Datum
    // 03.05.2026“ and a bare 10.05.2026 elsewhere, the first is entered for checking.
    const spaeter = uebrige.some(({ iso }) => iso > einer.wert);
    einsKandidat(felder, 'datum', spaeter ? zuPruefen(einer, SPAETER) : einer);
  }
  if (andere.length) return;
  for (const { roh, konf } of uebrige) {
    // Nothing but its being there speaks for such a date, so its confidence is capped at 55
    // however well it was read.
    const gelesen = datumKandidat(roh, Math.min(55, konf), 'rest', 'ausgestellt', heute);
    einsKandidat(felder, 'datum', gelesen);
  }
}

const SPAETER = 'Auf dem Dokument steht auch ein späteres Datum.';

/** As on a letter: „Jatznick, den 17. Februar 2026“, or beside the time at which a till printed it. */
function ohneSchild(
  reihen: readonly Reihe[],
  lesen: (text: string, konf: number) => Kandidat | never[],
): Kandidat[] {
  const vomBrief = reihen.flat().flatMap(({ text, konf }) => lesen(ortUndDatum(text), konf));
  // Whole rows are joined, because day and time can lie in separate cells. „12-05-26 14:31“ gives
  // „12.05.26“; the worst-read cell of the row sets the confidence.
  const vonDerKasse = reihen.flatMap((reihe) => {
    const text = reihe.map((zelle) => zelle.text).join(' ');
    const [, datum = ''] = /(\d\d[.-]\d\d[.-]\d{2,4})\D{1,8}\d\d:\d\d/.exec(text) ?? [];
    return lesen(datum.replaceAll('-', '.'), Math.min(...reihe.map(({ konf }) => konf)));
  });
  return [...vomBrief, ...vonDerKasse];
}

/** The topmost line, or one close below it that is clearly larger. */
function lieferant(felder: Kandidaten, reihen: readonly Reihe[]): void {
  // Names need four letters or more, which drops amounts, short codes and stray marks.
  const namen = reihen.flat().filter(({ text }) => {
    return text.replace(/\P{L}/gu, '').length >= 4 && !KEIN_NAME.test(text);
  });
  const [oberster] = namen;
  if (!oberster) return;
  // Takes the first of the next four names that is tall enough, not the tallest. If the top line
  // is 10 high, one of 12 is passed over and one of 16 wins.
  const groesster = namen.slice(1, 5).find((eine) => hoeheVon(eine) > 1.4 * hoeheVon(oberster));
  const zelle = groesster ?? oberster;
  const wert = schreibweise(zelle.text);
  const hinweis = 'Die oberste Zeile des Dokuments. Bitte prüfen.';
  const fremd = reihen.flat().some(({ text }) => FREMDE_BUCHSTABEN.test(text));
  // Three signs are needed for a firm to count as if it had a caption: no foreign letters to
  // misread, a word of `FIRMA`, and writing above 1.2 times the median. Otherwise the line is
  // entered with a request to check it.
  const istFirma =
    !fremd && FIRMA.test(zelle.text) && hoeheVon(zelle) > 1.2 * median(reihen.flat().map(hoeheVon));
  const gelesen = istFirma
    ? kandidat(wert, zelle.konf, 'beschriftung')
    : kandidat(wert, zelle.konf, 'rest', true, hinweis);
  einsKandidat(felder, 'lieferant', gelesen);
  // Many papers name their firm once more, above the address or at the bottom. Its web address is no
  // name.
  const wieder = reihen.flat().find((eine) => {
    const ohneNetz = eine.text.replace(/\S*(?:@|www\.|\.(?:de|com|eu|net)\b)\S*/gi, '');
    // Compares the cells themselves, not their text: a second cell with the same words is just
    // what is looked for, while the chosen one must not confirm itself.
    return eine !== zelle && normal(ohneNetz).includes(normal(wert));
  });
  if (wieder && !fremd)
    einsKandidat(felder, 'lieferant', kandidat(wert, wieder.konf, 'rest', true));
}
