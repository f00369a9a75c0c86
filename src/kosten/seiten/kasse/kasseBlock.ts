/*
 * Renders a cash box for the kitty page: balance, the sums behind it and the list of bookings,
 * with links to pay in and to count. The figures come ready from the box view; this code only
 * words them and leaves out rows that have nothing to say. A booking can be hidden and shown again
 * from its row. A one-line form of the balance is exported for pages that need no details.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { absatz, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { schaltliste, schaltzeile } from '../../../kern/seiten/schaltliste.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { betragAus, zaehltMit } from '../../regeln/geld.ts';
import type { Kassenansicht } from '../../regeln/kassen.ts';
import * as Reisekasse from '../../regeln/reisekasse/index.ts';
import { ausblendknopf } from '../ausblenden.ts';
import {
  datumText,
  differenzText,
  euro,
  kassenBetragText,
  mitBetraegen,
  rechenzeilen,
} from '../betraege.ts';

/** One box: what is in it, how that came about, and its bookings. */
export function kasseBlock(ansicht: Kassenansicht): HTMLElement {
  const { waehrung, rechnung } = ansicht;
  const titel = `Kasse ${Reisekasse.waehrungLabel(waehrung)}`;
  const reise = aktivitaetAdresse(ansicht.kasse.aktivitaetId);
  // One flag drives both the look of the balance and the warning, so they cannot disagree. A
  // balance of exactly 0 is not in the minus.
  const imMinus = rechnung.stand < 0;
  return h(
    'section',
    { class: 'block kasse', 'aria-label': titel },
    h('h3', { text: titel }),
    h('p', {
      class: imMinus ? 'kassenstand minus' : 'kassenstand',
      text: kassenBetragText(rechnung.stand, waehrung),
    }),
    imMinus &&
      warnkarte(
        'warnung',
        null,
        absatz(
          'Der Stand ist im Minus. Trage den Anfangsbestand oder eine Einzahlung nach, oder mache einen Kassensturz.',
        ),
      ),
    summen(rechnung),
    ansicht.buchungen.length > 0 && buchungen(ansicht),
    knopfreihe(
      verweis('Einzahlung', `${reise}/kasse/neu?art=einzahlung&waehrung=${enc(waehrung)}`),
      verweis('Kassensturz', `${reise}/kassensturz?waehrung=${enc(waehrung)}`),
    ),
  );
}

/** Such as „Kasse NOK: Stand 1.150,00 NOK“. */
export function kassenstandText({ waehrung, rechnung }: Kassenansicht): Kind {
  return mitBetraegen(`Kasse ${waehrung}: Stand ${kassenBetragText(rechnung.stand, waehrung)}`);
}

/**
 * Two rows are conditional: differences appear only when they don't add up to 0, and the rate only
 * when `kursText` gives a text. Expenses in a foreign currency also carry their worth in euros; in
 * a EUR box that would repeat the same amount.
 */
function summen(rechnung: Reisekasse.Rechnung): HTMLElement {
  const { waehrung, differenz } = rechnung;
  const kurs = Reisekasse.kursText(waehrung, rechnung.kurs);
  return rechenzeilen([
    { label: 'Anfangsbestand', betrag: kassenBetragText(rechnung.anfang, waehrung) },
    { label: 'Einzahlungen', betrag: kassenBetragText(rechnung.einzahlungen, waehrung) },
    {
      label: 'Ausgaben (bar)',
      betrag: kassenBetragText(rechnung.ausgaben, waehrung),
      text: waehrung === 'EUR' ? '' : ` = ${euro(rechnung.ausgabenEuro)}`,
    },
    differenz !== 0 && {
      label: 'Differenzen (Kassensturz)',
      betrag: differenzText(differenz, waehrung),
    },
    kurs !== null && { label: 'Kurs (Durchschnitt)', betrag: kurs },
  ]);
}

/**
 * Hidden bookings stay in the list so that they can be brought back. The same `zaehltMit` test
 * sets the row's state and the button's direction; the button passes the new state on in `aus`.
 */
function buchungen(ansicht: Kassenansicht): HTMLElement {
  return schaltliste(
    ansicht.buchungen.map(({ objekt, aktuell: { werte } }) =>
      schaltzeile(
        mitBetraegen(buchungstext(werte, ansicht.waehrung)),
        !zaehltMit(werte),
        ausblendknopf(
          !zaehltMit(werte),
          'knopf leise klein',
          (aus) => daten().kasseBuchungAusblenden(objekt.id, aus),
          {
            aus: 'Die Buchung zählt nicht mehr. Sie wird nicht gelöscht.',
            ein: 'Die Buchung zählt wieder.',
          },
        ),
      ),
    ),
  );
}

/**
 * Joins the parts that exist. A booking without euro value and note gives just kind, date and
 * amount; a note „Automat“ adds „(Automat)“ at the end. An empty or zero `euro` drops out through
 * the filter, so no „für“ is left standing alone.
 */
function buchungstext(werte: Werte, waehrung: string): string {
  const art = alsText(werte['art']);
  // A difference is worded by `differenzText`, as in the sums above and in the message after a
  // count; other kinds are plain amounts.
  const alsBetrag = art === 'differenz' ? differenzText : kassenBetragText;
  return [
    `${Reisekasse.buchungsartLabel(art)} ${datumText(werte['datum'])}:`,
    alsBetrag(betragAus(werte['betrag']), waehrung),
    werte['euro'] && `für ${euro(werte['euro'])}`,
    werte['notiz'] && `(${werte['notiz']})`,
  ]
    .filter(Boolean)
    .join(' ');
}
