/*
 * Turns amounts, dates and whole cost posts into text, and sets such text so that amounts stay in
 * one piece. The text functions return plain strings; mitBetraegen later finds the amounts in them
 * by their form and wraps them in elements. So a change to how amounts are written has to fit the
 * pattern there, or the wrapping silently stops. Headings of sections and the lines of a bill go
 * through the same function.
 */
import { labelVon } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import { block } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { betragAus } from '../regeln/geld.ts';
import { istEinmalig } from '../regeln/kosten/anteil.ts';
import { RHYTHMEN } from '../regeln/kosten/tabellen.ts';
import { zahlText } from '../regeln/reisekasse/waehrungen.ts';

export interface Rechenzeile {
  readonly label: string;
  readonly betrag?: string;
  /** Goes on after the amount, or stands in its place. */
  readonly text?: string;
  /**
   * Marks the line with a class of its own; nothing is added up here.
   */
  readonly summe?: boolean;
}

/** Amounts one below the other at the right edge, as on a bill. */
export function rechenzeilen(zeilen: readonly (Rechenzeile | false | null)[]): HTMLElement {
  return h(
    'dl',
    { class: 'rechnung' },
    zeilen.map(
      (zeile) =>
        zeile &&
        h(
          'div',
          { class: zeile.summe && 'summe' },
          h('dt', { text: zeile.label }),
          h(
            'dd',
            null,
            zeile.betrag && h('strong', { text: zeile.betrag }),
            zeile.text &&
              h('span', { class: zeile.betrag ? 'zusatz' : 'satz' }, mitBetraegen(zeile.text)),
          ),
        ),
    ),
  );
}

/** A section whose heading names a sum. */
export function summenblock(titel: string, ...inhalt: Kind[]): HTMLElement {
  const element = block(titel, inhalt);
  // block takes the heading as plain text, so its content is swapped afterwards for the pieces
  // with wrapped amounts.
  element.querySelector('h2')?.replaceChildren(...mitBetraegen(titel));
  return element;
}

/** A text in which no line ends between an amount and its currency. */
export function mitBetraegen(text: string): (string | HTMLElement)[] {
  // The outer group makes split keep the amounts, which therefore stand at the odd positions:
  // „Kosten: 12,50 € heute“ becomes „Kosten: “, „12,50 €“, „ heute“. A text that starts with an
  // amount yields an empty first piece, so the positions still hold. The inner group must stay
  // non-capturing, or it would add pieces and shift them.
  return text
    .split(/([+-]?\d[\d.]*,\d\d (?:€|[A-Z]{3}))/)
    .map((teil, i) => (i % 2 === 1 ? h('span', { class: 'betrag', text: teil }) : teil));
}

/** Such as „250,00 SEK = 22,00 € am 03.04.2026“ or „600,00 € jedes Jahr, ab 15.07.2025“. */
export function kostenPostenText(werte: Werte): string {
  const betrag = euro(werte['betrag']);
  const datum = datumText(werte['datum']);
  if (istEinmalig(werte)) {
    const { waehrung, betragWaehrung } = werte;
    // Both the currency and its amount are needed; with one of them empty the text names just the
    // euros.
    const fremd = waehrung && betragWaehrung;
    const vorweg = fremd ? `${zahlText(betragAus(betragWaehrung))} ${waehrung} = ` : '';
    return `${vorweg}${betrag} am ${datum}`;
  }
  // A rhythm that the table does not know is shown as it is stored.
  const rhythmus = labelVon(RHYTHMEN, werte['rhythmus']) ?? alsText(werte['rhythmus']);
  const ende = werte['bis'] ? ` bis ${datumText(werte['bis'])}` : '';
  return `${betrag} ${kleinGeschrieben(rhythmus)}, ab ${datum}${ende}`;
}

export function kassenBetragText(betrag: number, waehrung: string): string {
  return waehrung === 'EUR' ? euro(betrag) : `${zahlText(betrag)} ${waehrung}`;
}

/** A difference shows its sign in both directions. */
export function differenzText(betrag: number, waehrung: string): string {
  // Only the plus is added here: zero stays without a sign, and a negative amount goes on
  // unchanged.
  return `${betrag > 0 ? '+' : ''}${kassenBetragText(betrag, waehrung)}`;
}

export { grundText } from '../regeln/kosten/tabellen.ts';

export function euro(betrag: unknown): string {
  return Hilfen.euro(betragAus(betrag));
}

export function datumText(datum: unknown): string {
  return Hilfen.datum(alsText(datum));
}

export function kleinGeschrieben(text: string): string {
  return text.charAt(0).toLowerCase() + text.slice(1);
}
