import { runden } from '../../../../kern/regeln/zahl.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { schreibweise } from '../namen.ts';
import { nachOben, type Seite, seitenText } from '../seite.ts';
import { betragZahl } from '../zahlen.ts';
import { type Art, angabe, type Kontext } from './art.ts';
import { ersterTreffer } from './lesehilfen.ts';

const ENDBETRAG = /zu zahlen|zahlbetrag|gesamtbetrag|rechnungsbetrag|endbetrag|brutto/i;
const SUMME = /summe|gesamt|total|betrag/i;
const DATUM = /(?<!\d)\d{1,2} ?\. ?\d{1,2} ?\. ?\d{2,4}(?!\d)/;

export const RECHNUNG: Art = {
  name: 'Rechnung oder Beleg',
  gehoertZu: 'kosten',
  erkennung: [
    [/rechnung/, 4],
    [/rechnungs?-?(nr|nummer)/, 2],
    [/umsatzsteuer|mwst|mehrwertsteuer/, 1],
    [/gesamtbetrag|endbetrag|rechnungsbetrag/, 2],
    [/quittung|kassenbon|beleg/, 2],
  ],
  angaben: [
    angabe('lieferant', 'Rechnung von (Lieferant, Werkstatt)'),
    angabe('rechnungsnummer', 'Rechnungsnummer'),
    angabe('datum', 'Rechnungsdatum', 'datum'),
    angabe('betrag', 'Gesamtbetrag (€)', 'zahl'),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  gesamtbetrag(felder, seite);
  const ganzerText = seitenText(seite);
  const [, nummer] =
    /rechnungs?\s*-?\s*(?:nummer|nr)\.?\s*:?\s*([\p{L}\d][\p{L}\d\-/.]{2,})/iu.exec(ganzerText) ??
    [];
  if (nummer) {
    const wert = nummer.replace(/[.-]+$/, '');
    einsKandidat(felder, 'rechnungsnummer', kandidat(wert, 75, 'beschriftung'));
  }
  const beschriftet = ersterTreffer(
    seite.zeilen.filter(({ text }) => /datum/i.test(text)),
    DATUM,
  );
  const irgendwo = /(?<!\d)\d{1,2} ?\. ?\d{1,2} ?\. ?\d{4}(?!\d)/.exec(ganzerText);
  const [datum = ''] = beschriftet?.teile ?? irgendwo ?? [];
  const konf = beschriftet?.zeile.konf ?? 60;
  const gelesen = datumKandidat(datum, konf, 'beschriftung', 'ausgestellt', heute);
  einsKandidat(felder, 'datum', gelesen);
  lieferant(felder, seite);
  return felder;
}

function gesamtbetrag(felder: Kandidaten, { zeilen }: Seite): void {
  const [bester] = zeilen
    .map(({ text, konf }) => {
      const rang = ENDBETRAG.test(text) ? 3 : 2 * Number(SUMME.test(text));
      return { rang, konf, betrag: Math.max(...(betragZahl(text) ?? [0])) };
    })
    .filter(({ rang, betrag }) => rang && betrag)
    .sort((a, b) => b.rang - a.rang || b.betrag - a.betrag);
  if (!bester) return;
  const hinweis = 'Aus der Zeile mit dem Gesamtbetrag. Bitte prüfen.';
  const betrag = String(runden(bester.betrag, 2));
  einsKandidat(felder, 'betrag', kandidat(betrag, bester.konf, 'beschriftung', true, hinweis));
}

function lieferant(felder: Kandidaten, seite: Seite): void {
  const oberste = nachOben(seite).find(
    ({ text }) =>
      text.replace(/\P{L}/gu, '').length >= 4 && !/rechnung|quittung|beleg|seite \d/i.test(text),
  );
  if (!oberste) return;
  const hinweis = 'Die oberste Zeile des Dokuments. Bitte prüfen.';
  const wert = schreibweise(oberste.text);
  einsKandidat(felder, 'lieferant', kandidat(wert, 50, 'rest', true, hinweis));
}
