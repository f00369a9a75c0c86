import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { normalisiereLink } from '../../../kern/regeln/link.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { gespeicherterLink, wegZumFehlenden } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import type { Nachweisart } from '../../regeln/nachweisart.ts';
import { PRUEFSTATUS } from '../../regeln/nachweisVorschlaege/index.ts';

export const WEG_ARTEN: readonly Krume[] = [...KR_STAMM, ['Nachweisarten', '#/nachweisarten']];

export const ARTEN_GRUPPEN = [
  { gehoertZu: 'person', titel: 'Für Personen' },
  { gehoertZu: 'tier', titel: 'Für Tiere' },
  { gehoertZu: 'fahrzeug', titel: 'Für Fahrzeuge' },
] as const;

export function artAdresse(id: string): string {
  return `#/nachweisart/${enc(id)}`;
}

export function herkunftText(art: Rohwerte): string {
  if (art['herkunft'] !== 'vorschlag') return 'von dir eingetragen';
  return `Vorschlag, ${pruefwort(art).toLowerCase()}`;
}

export function pruefwort({ pruefstatus }: Rohwerte): string {
  const bekannt = pruefstatus === 'geprueft' || pruefstatus === 'teilweise';
  return PRUEFSTATUS[bekannt ? pruefstatus : 'offen'];
}

/** The end of a sentence, or nothing for what was never verified. */
export function geprueftAmText({ geprueftAm }: Rohwerte): string {
  const tag = Hilfen.datum(alsText(geprueftAm));
  return tag && `, geprüft am ${tag}`;
}

/** A source by its title, as a link where it has a usable address; nothing without either. */
export function quelle(titel: unknown, url: unknown): Kind {
  const text = alsText(titel) || alsText(url);
  return normalisiereLink(url) ? gespeicherterLink(url, text) : text || null;
}

export function artenWahl(arten: readonly Nachweisart[]): Wahl[] {
  return arten.map((art) => ({ wert: art.objekt.id, label: nameVon(art) }));
}

/** Stands below a choice of kinds: what is taken over there can be chosen when the form is back. */
export function fehlendeArt(arten: readonly Nachweisart[]): Kind {
  return arten.length > 0 && hilfe('Fehlt die passende Art? ', zuDenVorschlaegen());
}

/** Stands in a form in place of a choice that has nothing to offer. */
export function nochKeineArt(fuer: string): HTMLElement {
  return warnkarte(
    'warnung',
    null,
    absatz(
      `Es gibt noch keine Art von Nachweis für ${fuer}. Übernimm Vorschläge oder lege eine eigene Art an.`,
    ),
    knopfreihe(zuDenVorschlaegen()),
  );
}

function zuDenVorschlaegen(): HTMLElement | null {
  return wegZumFehlenden('Vorschläge ansehen', '#/nachweisarten/vorschlaege');
}
