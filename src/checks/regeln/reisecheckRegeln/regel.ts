import {
  alsListe,
  alsText,
  einzeilig,
  gekuerzt,
  istTafel,
  type Rohwerte,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import { istReisecheckRegel } from '../../../orte/regeln/orte/regel.ts';
import type { Anforderung } from '../reisecheck/index.ts';

/** The kind of rule that checks write, in the values as `art` and as `herkunft`. */
export const ART = 'reisecheck';

const MAX_QUELLEN = 3;
const MAX_BEZEICHNUNG = 120;
const MAX_SCHLUESSELTEXT = 240;

export const ist = istReisecheckRegel;

export function normal(text: unknown): string {
  return einzeilig(text).toLowerCase();
}

/** What finds the same requirement again in a later check. */
export function schluessel({ anforderung, subjektArt, verkehr }: Rohwerte): string {
  return [
    normal(anforderung).slice(0, MAX_SCHLUESSELTEXT),
    normal(subjektArt),
    normal(verkehr),
  ].join('|');
}

/** What holds in the place, never how this crew stands to it. */
export function regelWerte(
  anforderung: Anforderung,
  pruefDatum: string | null,
  checkId: string | null,
): Werte {
  const text = alsText(anforderung.anforderung);
  return {
    bezeichnung: text.length > MAX_BEZEICHNUNG ? `${gekuerzt(text, MAX_BEZEICHNUNG - 1)}…` : text,
    art: ART,
    pflichtAusruestung: null,
    menge: null,
    bezug: null,
    eignung: null,
    ausruestung: null,
    fahrzeugArten: [],
    artIds: [],
    gilt: 'ja',
    herkunft: ART,
    anforderung: text,
    bereich: alsText(anforderung.bereich),
    kategorie: anforderung.kategorie || 'Hinweis',
    subjektArt: anforderung.subjektArt || 'Reise',
    verkehr: alsText(anforderung.verkehr),
    erklaerung: alsText(anforderung.erklaerung),
    quellen: regelQuellen(anforderung.quellen),
    pruefDatum,
    checkId,
  };
}

/** In one order of their members, whatever way they came. */
export function regelQuellen(quellen: unknown): Werte[] {
  return alsListe(quellen)
    .filter(istTafel)
    .slice(0, MAX_QUELLEN)
    .map(({ titel, url, herausgeber, amtlich }) => ({
      titel: alsText(titel),
      url: alsText(url),
      herausgeber: alsText(herausgeber),
      amtlich: amtlich === true,
    }));
}
