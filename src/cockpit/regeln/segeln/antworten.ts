/** The answers to the sailing questions. Each is optional; what is none of its choices is dropped. */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import {
  alsListe,
  alsText,
  gekuerzt,
  type Rohwerte,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import type { Zusammenstellung } from '../../../logbuch/regeln/baukasten/index.ts';
import { zahl } from '../seemann/zahlen.ts';
import type { Segel } from './segel.ts';
import { HIMMEL, windEinheitVon } from './wind.ts';

const MAX_TEXT = 60;
const MAX_CHECKLISTE = 600;
const MAX_WIND = 400;

/**
 * One reader for each question, and a question without one adds nothing. Only `wind` reports
 * mistakes; the others drop what they cannot use.
 */
const LESER: Record<string, (a: Rohwerte, fehler: Meldungen) => Werte> = {
  segel: ({ segelIds }): Werte =>
    alsListe(segelIds).length > 0 ? { segelIds: alsListe(segelIds).map(String) } : {},
  reffstufe: (a) => text('reffstufe', a['reffstufe']),
  wind,
  uebung: (a) => wahl(a, 'uebung', ['uebung', 'ernstfall']),
  antrieb: (a) => wahl(a, 'antrieb', ['segel', 'motor']),
  logge: (a) => ({ ...text('logge', a['logge']), ...text('sicht', a['sicht']) }),
  checkliste: (a) =>
    text('checklisteErledigt', alsListe(a['checklisteErledigt']).join(', '), MAX_CHECKLISTE),
};

/** The values for the event, or nothing when nothing was entered. */
export function segelAntworten(z: Zusammenstellung, a: Rohwerte, fehler: Meldungen): Werte | null {
  // Null does not mean that the input was valid: a strength of `x` alone gives null and a message
  // in `fehler`, which is filled in place.
  const werte: Werte = Object.assign({}, ...z.fragen.map((frage) => LESER[frage]?.(a, fehler)));
  return Object.keys(werte).length > 0 ? werte : null;
}

/** The logbook keeps the names that the sails had on that day. */
export function mitSegelnamen(werte: Werte, liste: readonly Segel[]): Werte {
  // Names and order come from `liste`, and ids it does not know are dropped. If it knows none of
  // them, the values stay as they are, without names.
  const gewaehlte = liste.filter(({ id }) => alsListe(werte['segelIds']).includes(id));
  if (gewaehlte.length === 0) return werte;
  const segelNamen = gewaehlte.map(({ name }) => name).join(', ');
  return { ...werte, segelIds: gewaehlte.map(({ id }) => id), segelNamen };
}

function wind(a: Rohwerte, fehler: Meldungen): Werte {
  const windStaerke = zahl(a['windStaerke']);
  // Compared with null because 0 is a valid strength. A strength without a known unit counts as
  // Beaufort, so 4,5 becomes 4.5 `bft`.
  const gilt = windStaerke !== null && windStaerke >= 0 && windStaerke <= MAX_WIND;
  if (!gilt && alsText(a['windStaerke'])) {
    fehler['windStaerke'] = 'Bitte die Windstärke als Zahl eingeben.';
  }
  const werte = {
    ...(gilt && { windStaerke, windEinheit: windEinheitVon(a['windEinheit']) ?? 'bft' }),
    ...wahl(a, 'windRichtung', HIMMEL),
  };
  // Whether the wind is apparent or true says nothing without a strength or a direction, so that
  // answer alone is dropped.
  if (Object.keys(werte).length === 0) return {};
  return { ...werte, ...wahl(a, 'windArt', ['scheinbar', 'wahr']) };
}

/**
 * An empty text leaves the key out, so that `segelAntworten` can tell that nothing was entered.
 */
function text(key: string, eingabe: unknown, laenge = MAX_TEXT): Werte {
  return alsText(eingabe) ? { [key]: gekuerzt(alsText(eingabe), laenge) } : {};
}

function wahl(a: Rohwerte, key: string, moeglich: readonly string[]): Werte {
  const wert = alsText(a[key]);
  return moeglich.includes(wert) ? { [key]: wert } : {};
}
