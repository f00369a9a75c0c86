/*
 * Works out what one refuelling does to a tank: the new level, the consumption since the last
 * level, the range, and the hints that say why something is missing. berechnen first drops the
 * consumers that drew nothing, then wirkung settles the level and, for a full tank, leads through
 * verbrauchBisVoll to verbrauchRechnen. The range comes last, since it needs the new level and the
 * latest known consumption. A condition that is not met ends its branch with a hint, not an
 * exception. Nothing is stored here: the caller hands in the last level and keeps the result.
 */
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { TAG_MS } from '../../../kern/regeln/zeit.ts';
import { gemeinsam, type Spanne } from '../verbrauch/spanne.ts';
import type { Verbrauchsbasis } from '../versorgung/versorgungen.ts';
import { runde } from '../zahlen.ts';
import { HINWEIS } from './hinweise.ts';
import { type Messung, mitMessung, type Tankzeit } from './messung.ts';
import { reichweite } from './reichweite.ts';
import {
  alsStundenstaende,
  type Reichweite,
  type Stundenstaende,
  type Tankstand,
  type Tankverbrauch,
} from './tankwerte.ts';

/**
 * In days, so about 8.6 seconds. Two times in the same minute differ by 0 and must not become a
 * divisor.
 */
const KUERZESTE_TAGE = 0.0001;

export interface Tankverbraucher {
  readonly id: string;
  readonly name: string;
  readonly aus: Verbrauchsbasis;
  readonly motor: boolean;
  /** After that day it draws nothing any more. */
  readonly ausgebautAm?: string | null;
  /** The reading of its hour counter at this refuelling. */
  readonly stunden?: number | null;
}

export interface Tankung {
  readonly kapazitaet: number | null;
  readonly alt: Tankstand | null;
  readonly altVerbrauch?: Tankverbrauch | null;
  readonly menge: number;
  readonly voll: boolean;
  /** Local date and time. */
  readonly zeit: string | null;
  readonly geschehen?: string | null | undefined;
  readonly verbraucher: readonly Tankverbraucher[];
  /** The reading of the distance counter in km. */
  readonly strecke?: number | null;
  /** Measures what has been counted since `alt`; otherwise the readings of the two are compared. */
  readonly messen?: (() => Messung) | undefined;
}

/**
 * The union hangs on `setzen`: a caller has to check it before it reads the level, which is null
 * where the old one stays.
 */
export type Tankergebnis = {
  readonly verbrauch: Tankverbrauch | null;
  readonly reichweite: Reichweite[] | null;
  readonly stunden: Stundenstaende;
  readonly strecke: number | null;
  readonly hinweise: string[];
} & (
  | { readonly setzen: true; readonly fuellstand: number; readonly art: 'voll' | 'gerechnet' }
  | { readonly setzen: false; readonly fuellstand: null; readonly art: null }
);

/** The level, the consumption and the range after one refuelling. */
export function berechnen(tankung: Tankung): Tankergebnis {
  // Has to happen before anything is counted, because the number of consumers left decides between
  // figures for a single one and a mere sum.
  const o = {
    ...tankung,
    verbraucher: tankung.verbraucher.filter((v) => hatVerbraucht(v, tankung)),
  };
  const { liter, verbrauch = null, hinweise } = wirkung(o);
  // Within this function the name hides the imported `gemeinsam`, which measures spans.
  const gemeinsam = {
    verbrauch,
    stunden: alsStundenstaende(Object.fromEntries(o.verbraucher.map((v) => [v.id, v.stunden]))),
    strecke: istZahl(o.strecke) ? o.strecke : null,
  };
  // Compared with undefined because 0 litres is a level, too.
  if (liter === undefined) {
    return { ...gemeinsam, setzen: false, fuellstand: null, art: null, reichweite: null, hinweise };
  }
  const fuellstand = runde(liter, 2);
  const bekannt = verbrauch ?? o.altVerbrauch;
  const reicht = reichweite(fuellstand, bekannt);
  return {
    ...gemeinsam,
    setzen: true,
    fuellstand,
    art: o.voll ? 'voll' : 'gerechnet',
    reichweite: reicht,
    hinweise: reicht ? hinweise : [...hinweise, ...ohneReichweite(o, bekannt)],
  };
}

function ohneReichweite(o: Tankung, bekannt: Tankverbrauch | null | undefined): string[] {
  if (!bekannt?.auchAus) return [HINWEIS.keineReichweite];
  const { andereTanks = {} } = o.alt ? gemessen(o, o.alt) : {};
  return o.verbraucher.flatMap(({ id, name }) => {
    const tanks = Object.values(andereTanks[id] ?? {});
    return tanks.length > 0 ? [HINWEIS.auchAus(name, tanks)] : [];
  });
}

/** What was taken out since the last level has drawn from the tank until then, if it ran at all. */
function hatVerbraucht({ id, ausgebautAm }: Tankverbraucher, tankung: Tankung): boolean {
  const { alt, zeit } = tankung;
  const seit = alt?.zeit ?? zeit;
  if (!ausgebautAm || !seit) return true;
  // Compares texts, so both need the form year-month-day. A removal on the very day of the last
  // level still counts as having drawn.
  if (seit.slice(0, 10) > ausgebautAm) return false;
  const gelaufen = (alt && gemessen(tankung, alt).stunden[id]) ?? [];
  // No spans mean unknown hours and keep the consumer; known hours that come to 0, such as 5 to 5,
  // drop it.
  return gelaufen.length === 0 || gemeinsam(gelaufen) > 0;
}

/** Without `liter` the level stays as it is. */
type Wirkung = { liter?: number; verbrauch?: Tankverbrauch; hinweise: string[] };

function wirkung(o: Tankung): Wirkung {
  const { alt, kapazitaet } = o;
  // An unreadable time gives NaN, which is not below 0: a full tank still sets its level, and just
  // the consumption fails later on.
  if (alt && tageZwischen(alt, o) < 0) return { hinweise: [HINWEIS.zuFrueh] };
  if (o.voll) {
    if (!kapazitaet) return { hinweise: [HINWEIS.vollOhneInhalt] };
    // The spread must not bring a `liter` of its own, or it would replace the full level.
    return { liter: kapazitaet, ...verbrauchBisVoll(o, kapazitaet) };
  }
  if (!alt) return { hinweise: [HINWEIS.keinStand] };
  const liter = alt.fuellstand + o.menge;
  return kapazitaet && ohneRauschen(liter) > kapazitaet
    ? { liter: kapazitaet, hinweise: [HINWEIS.begrenzt(kapazitaet), HINWEIS.nurGerechnet] }
    : { liter, hinweise: [HINWEIS.nurGerechnet] };
}

/** Only a full tank after an exact level tells what was used. */
function verbrauchBisVoll(o: Tankung, kapazitaet: number): Wirkung {
  const { alt, menge, zeit } = o;
  if (menge > kapazitaet) return { hinweise: [HINWEIS.mengeZuGross(kapazitaet)] };
  if (!alt) return { hinweise: [HINWEIS.ersterStand] };
  if (alt.art === 'gerechnet') return { hinweise: [HINWEIS.standWarGerechnet] };
  if (gemessen(o, alt).verliehen) return { hinweise: [HINWEIS.verliehen] };
  // Before filling, the tank held its capacity less the quantity. With 80, 60 and a last level of
  // 30 that is 20 left, so 10 were used.
  const liter = ohneRauschen(alt.fuellstand - (kapazitaet - menge));
  if (liter < 0) return { hinweise: [HINWEIS.mengePasstNicht(alt.fuellstand)] };
  const tage = tageZwischen(alt, o);
  // Written as a negation so that NaN ends here, too.
  if (!alt.zeit || !zeit || !(tage > KUERZESTE_TAGE)) return { hinweise: [HINWEIS.keineZeit] };
  const von = { von: alt.zeit, ...(alt.vorgang && { vonVorgang: alt.vorgang }) };
  return verbrauchRechnen(o, alt, { liter, tage, ...von, bis: zeit });
}

type Zeitraum = Pick<Tankverbrauch, 'liter' | 'tage' | 'von' | 'vonVorgang' | 'bis'>;

function verbrauchRechnen(o: Tankung, alt: Tankstand, zeitraum: Zeitraum): Wirkung {
  const { liter, tage } = zeitraum;
  const allein = o.verbraucher.length === 1;
  // Without an engine at the tank the distance is withheld below, so a heater gets no litres per
  // kilometre.
  const faehrt = o.verbraucher.some(({ motor }) => motor);
  const lProTag = runde(liter / tage, 2);
  const jeTag: Tankverbrauch = {
    ...zeitraum,
    liter: runde(liter, 2),
    tage: runde(tage, 3),
    lProTag,
    summe: !allein,
    einzeln: o.verbraucher.map(({ id, name, aus }) => ({
      ...{ id, name, aus },
      ...(allein && { lProTag }),
    })),
  };
  const messung = gemessen(o, alt);
  const verbrauch = mitMessung(
    jeTag,
    faehrt ? messung : { ...messung, km: [] },
    liter,
    o.messen ? jeTag.tage : tage,
  );
  const ohneStunden = verbrauch.einzeln.filter(
    ({ aus, stunden }) => aus === 'stunden' && !istZahl(stunden),
  );
  const gelesen = [alt.strecke, o.strecke].some(istZahl);
  return {
    verbrauch,
    hinweise: [
      ...(faehrt && !verbrauch.km && gelesen ? [HINWEIS.keineStrecke] : []),
      ...(allein ? ohneStunden.map(({ name }) => HINWEIS.keineStunden(name)) : []),
      ...(o.verbraucher.length > 1 ? [HINWEIS.nurSumme] : []),
    ],
  };
}

/** Where nobody has measured, the readings of the two moments are compared. */
function gemessen(o: Tankung, alt: Tankstand): Messung {
  // Can run several times for one refuelling, so it should give the same answer each time.
  if (o.messen) return o.messen();
  const spanne = (von: unknown, bis: unknown): Spanne[] =>
    istZahl(von) && istZahl(bis) ? [{ zaehler: '', von, bis }] : [];
  return {
    km: spanne(alt.strecke, o.strecke),
    stunden: Object.fromEntries(
      o.verbraucher.map(({ id, stunden }) => [id, spanne(alt.stunden?.[id], stunden)]),
    ),
  };
}

/** No number when one of the two times is missing or unreadable. */
function tageZwischen(von: Tankzeit, bis: Tankzeit): number {
  return (msVon(bis) - msVon(von)) / TAG_MS;
}

/**
 * The instant comes first, as a clock time without an offset is read in the zone of the device.
 */
function msVon({ geschehen, zeit }: Tankzeit): number {
  return Date.parse(geschehen ?? zeit ?? '');
}

/** In binary fractions 30,1 − (80 − 49,9) is a little less than nothing. */
function ohneRauschen(liter: number): number {
  // Adding 0 turns a negative zero into a plain one.
  return runde(liter, 9) + 0;
}
