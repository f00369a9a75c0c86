/** What somebody in distress reads aloud into the radio, line by line. */

import { alsText } from '../../../kern/regeln/werte.ts';
import { lokaleDatumZeit } from '../../../kern/regeln/zeit.ts';
import { entfernungText } from '../../../logbuch/regeln/logbuch/index.ts';
import { buchstabiert, tafel } from '../mob/buchstabiert.ts';
import { hatOrt, istUngenau, type Ortsangabe } from '../mob/fall.ts';
import { position, uhr, zeitUtc } from '../mob/texte.ts';
import {
  BOOTSART,
  SPRACHEN,
  type Sprache,
  type Sprachtext,
  STUFEN,
  type Stufe,
  VORFAELLE,
  type Vorfall,
  WORT,
} from './tabellen.ts';

/**
 * Passed on from the tables, so that a caller needs only this module for the choices and for the
 * sheet built from them.
 */
export { SPRACHEN, type Sprache, STUFEN, type Stufe, VORFAELLE, type Vorfall };

/**
 * Every field may be missing, null or empty. An unknown stage, language or area falls back to a
 * default, while a missing value that has to be spoken becomes a gap.
 */
export interface Funkangaben {
  readonly stufe?: string | null | undefined;
  readonly vorfall?: string | null | undefined;
  readonly eigenerText?: string | null | undefined;
  /** "binnen" for inland waterways; all else is the sea. */
  readonly revier?: string | null | undefined;
  readonly sprache?: string | null | undefined;
  /** The kind of the vehicle. */
  readonly art?: string | null | undefined;
  readonly name?: string | null | undefined;
  readonly rufzeichen?: string | null | undefined;
  readonly mmsi?: string | null | undefined;
  readonly start?: Funkstelle | null | undefined;
  readonly personen?: unknown;
  readonly stromkilometer?: string | null | undefined;
  readonly kanal?: string | null | undefined;
}

/** Where and when; by how many metres the place may be off is said where that matters. */
export interface Funkstelle extends Ortsangabe {
  readonly ms?: number | null;
}

/**
 * `zeilen` and `deutsch` run in parallel: entry i of one belongs to entry i of the other, so both
 * must keep the same length and order.
 */
export interface Sprechzettel {
  readonly titel: string;
  readonly schritte: readonly string[];
  readonly zeilen: readonly string[];
  /** Of each line what it says in German, where it says something else. */
  readonly deutsch: readonly (string | null)[];
  readonly buchstabiert: readonly (readonly [name: string, buchstaben: string])[];
  readonly tafel: readonly string[];
  readonly hinweise: readonly string[];
  readonly vorfallText: string;
}

/** Stands where a value is missing: the reader sees the gap and fills it in from elsewhere. */
const OFFEN = '________';

/**
 * The German is null where it equals the spoken text, so nothing is shown twice.
 */
type Zeile = readonly [text: string, deutsch: string | null];
type Inhalt = string | HTMLElement | null | undefined | readonly Inhalt[];
type Elementbauer = (
  name: 'div' | 'p' | 'span',
  attribute: Record<string, string>,
  inhalt: Inhalt,
) => HTMLElement;

/**
 * First the call, then the message, both from the same stage, area and language. The pairs of text
 * and German are split into two lists only at the end, which keeps them aligned. Spelling entries
 * without letters drop out, and inland the MMSI is one of them.
 */
export function sprechzettel(d: Funkangaben): Sprechzettel {
  const ruf = stufe(d.stufe);
  const aufSee = d.revier !== 'binnen';
  const sprache = spracheVon(d.sprache);
  const zeilen = [...anruf(d, ruf, aufSee, sprache), ...meldung(d, ruf, aufSee, sprache)];
  return {
    titel: `${ruf.name} – ${aufSee ? 'See (UKW 16)' : 'Binnen'}`,
    schritte: aufSee ? schritteAufSee(ruf, sprache) : SCHRITTE_BINNEN,
    zeilen: zeilen.map(([text]) => text),
    deutsch: zeilen.map(([, deutsch]) => deutsch),
    buchstabiert: [
      ['Bootsname', buchstabiert(funkname(d.name))],
      ['Rufzeichen', buchstabiert(alsText(d.rufzeichen))],
      ['MMSI', aufSee ? buchstabiert(alsText(d.mmsi)) : ''],
    ].filter((zeile): zeile is [string, string] => Boolean(zeile[1])),
    tafel: tafel(),
    hinweise:
      !aufSee && sprache === 'en'
        ? ['Auf Rhein und Mosel ist Englisch im Funk nicht zulässig.']
        : [],
    vorfallText: vorfallText(d),
  };
}

/** The line that the logbook keeps of a call that was sent. */
export function logbuchText(d: Funkangaben, ms: number): string {
  // This text is German whatever language was spoken, and it takes the name as entered, with its
  // brackets and without the kind of boat.
  const binnen = d.revier === 'binnen';
  const km = binnen && d.stromkilometer ? `, Stromkilometer ${d.stromkilometer}` : '';
  const name = d.name ? `, ${d.name}` : '';
  const kopf = `Notfunk ${stufe(d.stufe).name} (${binnen ? 'Binnen' : 'See'}): ${vorfallText(d)}`;
  return `${kopf}. Gesendet um ${uhr(ms)} Uhr, ${position(d.start)}${km}${name}.`;
}

/** Such as „2,5 km“; nothing for a place that is exact enough to go to. */
export function ungenauigkeit(ort: Funkstelle | null | undefined): string | null {
  // A missing accuracy counts as 0 metres. With 2500 the result is „2,5 km“, with 20 it is null
  // and no extra line is read.
  const meter = ort?.genauigkeit ?? 0;
  return hatOrt(ort) && istUngenau({ genauigkeit: meter }) ? entfernungText(meter) : null;
}

export function stufe(id: unknown): Stufe {
  // An unknown or missing id becomes the first stage, Mayday, so callers need no check for null.
  return STUFEN.find((s) => s.id === id) ?? STUFEN[0];
}

export function vorfall(stufeId: unknown, id: unknown): Vorfall | null {
  // Searched only within the given stage: `motor` is found under `panpan`, but gives null under
  // `mayday`.
  return VORFAELLE[stufe(stufeId).id].find((v) => v.id === id) ?? null;
}

export function bootsart(art: unknown, sprache: unknown): string {
  // All kinds of sailing boat share one entry: `segelboot-yacht` is cut down to `segelboot`.
  const id = alsText(art).replace(/^segelboot.*/, 'segelboot');
  // Without `hasOwn` a kind such as `constructor` would find an inherited property of the table
  // instead of nothing.
  const wort = Object.hasOwn(BOOTSART, id) ? BOOTSART[id] : undefined;
  return wort?.[spracheVon(sprache)] ?? '';
}

/** Nobody says the additions in brackets that a list of boats needs. */
export function funkname(name: unknown): string {
  let text = alsText(name);
  // Each pass removes only the innermost brackets, so it repeats until nothing changes. „Möwe
  // (Yacht (alt)) II“ loses „(alt)“ first, then „(Yacht )“, and ends as „Möwe II“ once the spaces
  // are joined.
  for (let vorher = ''; text !== vorher; ) {
    vorher = text;
    text = text.replace(/\([^()]*\)/g, ' ');
  }
  // A name that stands wholly in brackets, such as „(Ohne Namen)“, would end up empty, so it is
  // kept as it was.
  return text.replace(/\s+/g, ' ').trim() || alsText(name);
}

/** Inland a boat has an ATIS number, at sea an MMSI. */
export function revierVorschlag(werte: Readonly<Record<string, unknown>>): 'binnen' | 'see' {
  // Inland needs an ATIS number and no MMSI; a boat with both, or with neither, gets the sea.
  return alsText(werte['atis']) && !alsText(werte['mmsi']) ? 'binnen' : 'see';
}

/** The lines to speak, in large type; `h` builds an element. */
export function zeilenElemente(h: Elementbauer, { zeilen, deutsch }: Sprechzettel): HTMLElement {
  // An empty line gets a non-breaking space, since an empty paragraph would collapse and the pause
  // would vanish. The German is marked with its language because the rest may be English or
  // French.
  const absaetze = zeilen.map((text, i) =>
    h('p', {}, [text || '\u00A0', deutsch[i] ? h('span', { lang: 'de' }, deutsch[i]) : null]),
  );
  return h('div', { class: 'notfunk-zeilen' }, absaetze);
}

/** Who calls whom. These words are the same in every language. */
function anruf(d: Funkangaben, { id, ruf }: Stufe, aufSee: boolean, sprache: Sprache): Zeile[] {
  // Mayday has no „ALL STATIONS“ and repeats name and identifier once more after an empty line;
  // the other stages address all stations and stop after the identifier.
  const name = gesprochenerName(d, sprache);
  const kennung = aufSee
    ? `${d.rufzeichen || OFFEN}, MMSI ${d.mmsi || OFFEN}`
    : d.rufzeichen || OFFEN;
  const texte = [
    id === 'mayday' ? 'MAYDAY MAYDAY MAYDAY' : dreimal(ruf),
    ...(id === 'mayday' ? [] : [dreimal('ALL STATIONS')]),
    'THIS IS',
    dreimal(name),
    kennung,
    ...(id === 'mayday' ? ['', 'MAYDAY', `${name}, ${kennung}`] : []),
  ];
  return texte.map(fest);
}

/**
 * The order of the entries is the order of speaking. Lines that don't apply are left out, while a
 * line whose value is missing stays, with a gap.
 */
function meldung(d: Funkangaben, { id, ruf }: Stufe, aufSee: boolean, sprache: Sprache): Zeile[] {
  const fall = vorfall(id, d.vorfall);
  // Builds the line twice, in the chosen language and in German, and keeps the German only if the
  // two differ.
  const zeile = (text: (s: Sprache) => string): Zeile => {
    const [gesprochen, deutsch] = [text(sprache), text('de')];
    return [gesprochen, gesprochen === deutsch ? null : deutsch];
  };
  const uebersetzt = (text: Sprachtext) => zeile((s) => text[s]);
  const wert = (wort: Sprachtext, inhalt: unknown, trenner = ' ') =>
    zeile((s) => `${wort[s]}${trenner}${inhalt || OFFEN}`);
  // Zero, a negative number or text that is no number gives false, which `wert` turns into a gap:
  // nobody should read out „0“ persons.
  const personen = Number(d.personen) > 0 && d.personen;
  const ungenau = ungenauigkeit(d.start);
  // A warning at sea names its working channel first. After the empty line, where the speaker
  // switches over, stage and name are said again for those listening there.
  return [
    ...(id === 'securite' && aufSee
      ? [wert(WORT.kanal, d.kanal), ...['', ruf, gesprochenerName(d, sprache)].map(fest)]
      : []),
    ...(aufSee ? [] : [wert(WORT.km, d.stromkilometer)]),
    wert(WORT.position, position(d.start, true)),
    ...(ungenau ? [wert(WORT.ungenau, ungenau)] : []),
    zeile((s) => `${WORT.zeit[s]} ${zeitText(d.start?.ms, s)}`),
    fall?.text ? uebersetzt(fall.text) : fest(alsText(d.eigenerText) || OFFEN),
    ...(fall?.hilfe ? [uebersetzt(fall.hilfe)] : []),
    ...(id === 'mayday' ? [wert(WORT.personen, personen, ': ')] : []),
    fest('OVER'),
  ];
}

const SCHRITTE_BINNEN = [
  'ZUERST: Nautische Information (Schleuse oder Revierzentrale) auf deren Kanal rufen.',
  'Zweiter Weg: UKW-Kanal 10 (Schiff–Schiff).',
  'Sprechtaste drücken und laut vorlesen:',
];

/**
 * A stage without a DSC category is the distress call, which is sent with the red button instead
 * of a menu entry.
 */
function schritteAufSee({ id, dsc }: Stufe, sprache: Sprache): string[] {
  return [
    dsc
      ? `ZUERST: am DSC-Funkgerät „${dsc}“ an alle senden.`
      : 'ZUERST: DSC-Funkgerät, Klappe öffnen, rote DISTRESS-Taste halten, bis der Alarm gesendet ist.',
    'Auf UKW-Kanal 16 schalten, hohe Leistung.',
    'Sprechtaste drücken und laut vorlesen:',
    ...(id === 'securite'
      ? [
          `Nach der Zeile „${WORT.kanal[sprache]}“ auf diesen Arbeitskanal umschalten und dort weiterlesen. Geht das nicht, ist Kanal 16 erlaubt.`,
        ]
      : []),
  ];
}

function gesprochenerName(d: Funkangaben, sprache: Sprache): string {
  const name = funkname(d.name);
  // Without a name the kind of boat is dropped as well, so that the gap stands alone; `trim`
  // removes the space left by an unknown kind.
  return name ? `${bootsart(d.art, sprache)} ${name}`.trim() : OFFEN;
}

function vorfallText(d: Funkangaben): string {
  const fall = vorfall(d.stufe, d.vorfall);
  if (!fall) return OFFEN;
  return fall.text?.de ?? (alsText(d.eigenerText) || OFFEN);
}

function zeitText(ms: number | null | undefined, sprache: Sprache): string {
  if (!ms) return OFFEN;
  // The last five characters are hours and minutes: 12:00 UTC in July reads as „12:00 UTC (14:00
  // Ortszeit)“.
  const lokal = lokaleDatumZeit(new Date(ms).toISOString()).slice(-5);
  return `${zeitUtc(ms)} (${lokal} ${WORT.ortszeit[sprache]})`;
}

function spracheVon(id: unknown): Sprache {
  // Anything but a listed id means German.
  return SPRACHEN.find((s) => s.id === id)?.id ?? 'de';
}

function dreimal(text: string): string {
  return [text, text, text].join(', ');
}

/**
 * For words that are spoken alike in every language, or that the user wrote, and so need no German
 * beneath them.
 */
function fest(text: string): Zeile {
  return [text, null];
}
