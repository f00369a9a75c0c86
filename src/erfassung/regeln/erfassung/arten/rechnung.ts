import { runden } from '../../../../kern/regeln/zahl.ts';
import { datenInText, datumLesen } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { schreibweise } from '../namen.ts';
import { jeSchild, wortlaut } from '../schilder.ts';
import { hoeheVon, type Seite } from '../seite.ts';
import { normal } from '../texte.ts';
import { betragZahl } from '../zahlen.ts';
import { type Reihe, reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext } from './art.ts';
import { nummer, tag, wie, zwischen } from './formen.ts';
import { ortUndDatum } from './personenfelder.ts';

export const RECHNUNG: Art = {
  name: 'Rechnung oder Beleg',
  gehoertZu: 'kosten',
  erkennung: [
    [/rechnung|faktura|factuur|invoice/, 4],
    [/rechnungs?-?(nr|nummer)/, 2],
    [/umsatzsteuer|mwst|mehrwertsteuer|steuer 19|moms|\b(?:btw|vat)\b/, 1],
    [
      /gesamtbetrag|endbetrag|rechnungsbetrag|zu zahlen|(^|\n)(summ[ae]|tota+l)|att betala|te betalen/,
      2,
    ],
    [/quittung|kassenbon|beleg|(^|\W)bon(-|\W)|kvitt|kassabon|receipt/, 2],
    // What only a till prints.
    [/girocard|kartenzahlung|terminal|bar gegeben|rueckgeld|dankort|kontant|betaalpas|bankkort/, 2],
    [/(diesel|super|e10|benzin)[\s\S]*(liter|eur\/l|\d ?l\b)/, 2],
  ],
  angaben: [
    angabe('lieferant', 'Rechnung von (Lieferant, Werkstatt)', 'text', '', wie(/^[\p{Lu}\d]/u)),
    angabe('rechnungsnummer', 'Rechnungsnummer', 'text', '', nummer(/^(?=.*\d).{2,25}$/)),
    angabe('datum', 'Rechnungsdatum', 'datum', '', tag({ zurueck: 12 })),
    angabe('betrag', 'Gesamtbetrag (€)', 'zahl', '', zwischen(0.01, 1_000_000)),
  ],
  lesen,
};

const PAPIERE = (
  'Rechnungs Rechnung Rechn Rg Re Beleg Quittungs Quittung Kassenbon Bon ' +
  'Faktura Factuur Kvitto Kvitterings Kassabon Invoice'
).split(' ');

const SCHILDER = wortlaut({
  rechnungsnummer: [
    ...PAPIERE.flatMap((papier) => [`${papier}nummer`, `${papier}nr`, `${papier}no`]),
    'Rechnung, Werkstattrechnung, Faktura, Beleg, Quittung, Bon',
  ].join(),
  datum: [
    ...PAPIERE.map((papier) => `${papier}datum`),
    'Datum, Dato, Date, vom, Rechnung vom, Datum der Rechnung, Ausstellungsdatum, Ausgestellt am',
    'Rechnungs- und Lieferdatum, Rechnungs-/Lieferdatum, Rechnungs- und Leistungsdatum',
  ].join(),
  betrag:
    'Gesamtbetrag, Rechnungsbetrag, Rechnungsendbetrag, Endbetrag, Zahlbetrag, Bruttobetrag, ' +
    'Rechnungssumme, Gesamtsumme, Endsumme, Bruttosumme, Zahlsumme, Endpreis, Zu zahlen, ' +
    'Noch zu zahlen, Zu zahlender Betrag, Fälliger Betrag, Gesamt brutto, Summe brutto, ' +
    'Att betala, At betale, Te betalen, Totaalbedrag',
  summe: 'Summe, Gesamt, Total, Brutto, Summa, Totalt, Totaal, I alt, I alt DKK, I alt / Gesamt',
  '':
    'Kundennummer, Kunden-Nr, Kd-Nr, Kunde, Ihre Kundennummer, Ihr Zeichen, Auftragsnummer, ' +
    'Auftrags-Nr, Auftragsdatum, Auftrag, Auftrag vom, Ihr Auftrag vom, Lieferdatum, ' +
    'Leistungsdatum, Lieferschein, Bestellung, Bestelldatum, Fällig am, Fälligkeit, Zahlbar bis, ' +
    'Zahlungsziel, Erstzulassung, Kennzeichen, Steuernummer, Steuer-Nr, USt-IdNr, IBAN, Telefon, ' +
    'Tel, Seite, km-Stand, Netto, Nettobetrag, Zwischensumme, MwSt, USt, Umsatzsteuer, ' +
    'Mehrwertsteuer, Gegeben, Betrag gegeben, Rückgeld, Anzahlung, Skonto, Rabatt, Gesamt netto, ' +
    'Kundnummer, Kundenr, Klantnummer, Förfallodatum, Forfaldsdato, Vervaldatum, Moms, BTW, ' +
    'Summe netto, Summe Positionen, Menge, Einzelpreis, Gesamtpreis',
});

/** With or without letters in front, in one piece or in two. */
const NUMMER = /^((?:\p{L}{1,4}[ -]?)?\d[\p{L}\d/.-]*(?: \d[\p{L}\d/.-]*)?)(?: vom (.+))?$/u;
/** A title, or a line with a postcode or a telephone. */
const KEIN_NAME = /rechnung|quittung|beleg|faktura|factuur|kvitt|kassabon|invoice|seite \d|\d{3}/i;
const FREMDWAEHRUNG = /\b(?:CHF|DKK|SEK|NOK|GBP|USD|PLN|CZK|HUF)\b|[£$](?= ?\d)/;
const WAEHRUNG = /^(?:[€*=:]|EUR|Euro|CHF|DKK|SEK|NOK|GBP|USD|PLN|CZK|HUF)$/i;
/** What may stand between „Gesamtbetrag“ and the amount. */
const DAZWISCHEN = /\b(?:inkl|incl|mwst|ust|brutto|eur|euro|chf|dkk|sek|nok|gbp|usd)\b\.?|[€*=%]/gi;

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const reihen = reihenVon(seite);
  for (const { rolle, text, konf } of jeSchild(reihen, SCHILDER, passt)) {
    if (rolle === 'datum') {
      einsKandidat(
        felder,
        'datum',
        datumKandidat(text, konf, 'beschriftung', 'ausgestellt', heute),
      );
    } else if (rolle === 'rechnungsnummer') {
      const [, nummer = '', vom = ''] = NUMMER.exec(text) ?? [];
      einsKandidat(felder, rolle, kandidat(nummer.replace(/[.-]+$/, ''), konf, 'beschriftung'));
      einsKandidat(felder, 'datum', datumKandidat(vom, konf, 'beschriftung', 'ausgestellt', heute));
    }
  }
  betrag(felder, reihen);
  if (!felder['datum']) datumOhneSchild(felder, reihen, heute);
  if (!felder['datum']) datumIrgendwo(felder, reihen, heute);
  lieferant(felder, reihen);
  return felder;
}

function passt(rolle: string, text: string): boolean {
  if (rolle === 'datum') return datumLesen(text) !== null;
  if (rolle === 'rechnungsnummer') return !datumLesen(NUMMER.exec(text)?.[1] ?? '01.01.2000');
  const allein = text.replace(DAZWISCHEN, '').trim();
  return betragZahl(allein)?.length === 1 && /^[\d.,'’ ]+$/.test(allein);
}

function betrag(felder: Kandidaten, reihen: readonly Reihe[]): void {
  // Between a total and its amount the currency can stand alone.
  const ohneWaehrung = reihen.map((reihe) => reihe.filter(({ text }) => !WAEHRUNG.test(text)));
  const funde = jeSchild(ohneWaehrung, SCHILDER, passt).map((fund) => {
    return { ...fund, wert: betragZahl(fund.text)?.[0] ?? 0 };
  });
  const beste = funde.filter(({ rolle }) => rolle === 'betrag');
  const summen = beste.length ? beste : funde.filter(({ rolle }) => rolle === 'summe');
  const alle = reihen.flat().flatMap(({ text }) => betragZahl(text) ?? []);
  const text = reihen.flat().map((zelle) => zelle.text);
  const fremd = text.map((einer) => FREMDWAEHRUNG.exec(einer)?.[0]).find(Boolean);
  const hinweis = fremd ? `Der Betrag steht in ${fremd}. Bitte in Euro eintragen.` : '';
  for (const { wert, konf } of summen) {
    const gelesen = kandidat(String(runden(wert, 2)), konf, 'beschriftung', !fremd, hinweis);
    einsKandidat(felder, 'betrag', { ...gelesen, geprueft: gehtAuf(wert, alle) });
  }
}

/** Whether the amounts that stand right above add up to it, or two of the paper do: net and tax. */
function gehtAuf(summe: number, alle: readonly number[]): boolean {
  const gleich = (a: number, b: number) => Math.abs(a - b) < 0.005;
  const ab = alle.findIndex((einer) => gleich(einer, summe));
  let bisher = 0;
  for (const [n, einer] of alle.slice(0, ab).reverse().entries()) {
    bisher += einer;
    if (n > 0 && gleich(bisher, summe)) return true;
  }
  return alle.some((netto, i) =>
    alle.some((steuer, j) => i !== j && steuer < 0.3 * netto && gleich(netto + steuer, summe)),
  );
}

/** As on a letter: „Jatznick, den 17. Februar 2026“, or beside the time at which a till printed it. */
function datumOhneSchild(felder: Kandidaten, reihen: readonly Reihe[], heute: string): void {
  const eintragen = (datum: string, konf: number) =>
    einsKandidat(felder, 'datum', datumKandidat(datum, konf, 'beschriftung', 'ausgestellt', heute));
  for (const { text, konf } of reihen.flat()) eintragen(ortUndDatum(text), konf);
  for (const reihe of reihen) {
    const text = reihe.map((zelle) => zelle.text).join(' ');
    const [, datum = ''] = /(\d\d[.-]\d\d[.-]\d{2,4})\D{1,8}\d\d:\d\d/.exec(text) ?? [];
    eintragen(datum.replaceAll('-', '.'), Math.min(...reihe.map(({ konf }) => konf)));
  }
}

function datumIrgendwo(felder: Kandidaten, reihen: readonly Reihe[], heute: string): void {
  for (const { text, konf } of reihen.flat()) {
    for (const { roh } of datenInText(text, 'ausgestellt', heute)) {
      const gelesen = datumKandidat(roh, Math.min(55, konf), 'rest', 'ausgestellt', heute);
      einsKandidat(felder, 'datum', gelesen);
    }
  }
}

/** The topmost line, or one close below it that is clearly larger. */
function lieferant(felder: Kandidaten, reihen: readonly Reihe[]): void {
  const namen = reihen.flat().filter(({ text }) => {
    return text.replace(/\P{L}/gu, '').length >= 4 && !KEIN_NAME.test(text);
  });
  const [oberster] = namen;
  if (!oberster) return;
  const groesster = namen.slice(1, 5).find((eine) => hoeheVon(eine) > 1.4 * hoeheVon(oberster));
  const zelle = groesster ?? oberster;
  const wert = schreibweise(zelle.text);
  const hinweis = 'Die oberste Zeile des Dokuments. Bitte prüfen.';
  einsKandidat(felder, 'lieferant', kandidat(wert, zelle.konf, 'rest', true, hinweis));
  // Many papers name their firm once more, above the address or at the bottom. Its web address is no
  // name.
  const wieder = reihen.flat().find((eine) => {
    const ohneNetz = eine.text.replace(/\S*(?:@|www\.|\.(?:de|com|eu|net)\b)\S*/gi, '');
    return eine !== zelle && normal(ohneNetz).includes(normal(wert));
  });
  if (wieder) einsKandidat(felder, 'lieferant', kandidat(wert, wieder.konf, 'rest', true));
}
