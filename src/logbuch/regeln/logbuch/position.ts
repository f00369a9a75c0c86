/** The position of an entry: reading it as people type it, and writing it as they read it. */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { alsText, einzeilig, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { mitKomma, runden } from '../../../kern/regeln/zahl.ts';
import type { PositionHerkunft } from './herkunft.ts';

/**
 * Latitude and longitude are either both set or both null, and the source goes with them. The
 * place name stands apart and may be there without a position.
 */
export type Positionswerte = {
  breite: number | null;
  laenge: number | null;
  positionQuelle: PositionHerkunft | null;
  /** Whole metres, and only for a position from GPS. */
  positionGenauigkeit: number | null;
  ortName: string | null;
  /** A proposal of the system stays one until the user confirms it. */
  ortNameQuelle: 'vorschlag' | 'hand' | null;
};

interface Positionsstand {
  readonly breite: number | null;
  readonly laenge: number | null;
  readonly quelle: string | null;
}

/** Who moved the position of an event, when and why. */
export interface PositionAenderung {
  readonly am: string;
  readonly warum: string;
  readonly wer: string;
  readonly werPersonId: string | null;
  readonly alt: Positionsstand;
  readonly neu: Positionsstand;
}

/**
 * Exactly one of the three is set. The others are declared as undefined, so that callers can ask
 * for wert or fehler without first finding out which case they have.
 */
export type Koordinate =
  | { leer: true; wert?: undefined; fehler?: undefined }
  | { wert: number; leer?: undefined; fehler?: undefined }
  | { fehler: string; leer?: undefined; wert?: undefined };

const MAX_ORTNAME = 80;

/**
 * East may be written as O or E. The letters also keep the axes apart: 48 W is refused as a
 * latitude.
 */
const ACHSEN = {
  breite: {
    name: 'Breite',
    grenze: 90,
    beispiel: '48,8566',
    buchstaben: 'NS',
    negativ: 'Süd mit Minuszeichen oder S.',
  },
  laenge: {
    name: 'Länge',
    grenze: 180,
    beispiel: '2,3522',
    buchstaben: 'OEW',
    negativ: 'West mit Minuszeichen oder W.',
  },
} as const;

type Achse = (typeof ACHSEN)[keyof typeof ACHSEN];

/**
 * Numbers and texts are read in their own ways and then share the range check and the rounding, so
 * the same place gives the same value from either.
 */
export function koordinateLesen(roh: unknown, welche: 'breite' | 'laenge'): Koordinate {
  const achse = ACHSEN[welche];
  const { name, grenze } = achse;
  const gelesen = typeof roh === 'number' ? ausZahl(roh, achse) : ausText(alsText(roh), achse);
  if (gelesen.wert === undefined) return gelesen;
  if (Math.abs(gelesen.wert) > grenze) {
    return { fehler: `Die ${name} liegt zwischen -${grenze} und ${grenze}.` };
  }
  // Six decimal places are kept. Adding 0 turns the negative zero that „0 S“ gives into a plain 0.
  return { wert: runden(gelesen.wert, 6) + 0 };
}

/** A position counts as one from GPS only while the user has left the offered values as they were. */
export function positionPruefen(roh: Rohwerte): { werte: Positionswerte; fehler: Meldungen } {
  const breite = koordinateLesen(roh['breite'], 'breite');
  const laenge = koordinateLesen(roh['laenge'], 'laenge');
  const fehler = koordinatenMeldungen(breite, laenge);
  const werte: Positionswerte = {
    breite: null,
    laenge: null,
    positionQuelle: null,
    positionGenauigkeit: null,
    ortName: null,
    ortNameQuelle: null,
  };
  // With only one readable coordinate no position is kept at all, and the messages say what is
  // wanting.
  if (breite.wert !== undefined && laenge.wert !== undefined) {
    // The offered values go through the same reading and rounding as the typed ones, so 54.5 and
    // „54,5“ are equal, while a change in the sixth decimal place makes the position one by hand.
    const vomGps =
      koordinateLesen(roh['gpsBreite'], 'breite').wert === breite.wert &&
      koordinateLesen(roh['gpsLaenge'], 'laenge').wert === laenge.wert;
    werte.breite = breite.wert;
    werte.laenge = laenge.wert;
    werte.positionQuelle = vomGps ? 'gps' : 'hand';
    werte.positionGenauigkeit = vomGps ? ganzeMeter(roh['gpsGenauigkeit']) : null;
  }
  const name = einzeilig(roh['ortName']);
  // A name that is too long is reported and not cut, and the values then hold no name.
  if (name.length > MAX_ORTNAME) {
    fehler['ortName'] = `Der Ortsname darf höchstens ${MAX_ORTNAME} Zeichen haben.`;
  } else if (name) {
    werte.ortName = name;
    // Whatever is not plainly marked as a proposal counts as the user's own.
    werte.ortNameQuelle = roh['ortNameQuelle'] === 'vorschlag' ? 'vorschlag' : 'hand';
  }
  return { werte, fehler };
}

/** Such as 48,85660° N, 2,35220° O; empty without both coordinates. */
export function positionText(breite: unknown, laenge: unknown): string {
  if (typeof breite !== 'number' || typeof laenge !== 'number') return '';
  // The letter carries the sign, so the number is written without one: -33.9 becomes 33,90000° S.
  // Zero counts as north and east.
  const grad = (wert: number) => `${mitKomma(Math.abs(wert).toFixed(5))}°`;
  return `${grad(breite)} ${breite < 0 ? 'S' : 'N'}, ${grad(laenge)} ${laenge < 0 ? 'W' : 'O'}`;
}

/** Such as 007°. */
export function kursText(grad: number): string {
  return `${String(grad).padStart(3, '0')}°`;
}

export function positionAenderungText(
  aenderung: PositionAenderung | null | undefined,
  zeitText: (instant: string) => string = String,
): string {
  if (!aenderung) return '';
  const { am, wer, alt, neu, warum } = aenderung;
  // positionText is empty unless both coordinates are there, which is how an added or removed
  // position is told.
  const text = (stand?: Positionsstand) =>
    positionText(stand?.breite, stand?.laenge) || 'keine Position';
  const wann = `Position geändert am ${zeitText(am)} von ${wer || 'unbekannt'}`;
  return `${wann}: ${text(alt)} → ${text(neu)}. Grund: ${warum || 'nicht angegeben'}.`;
}

/**
 * NaN must be stopped here, because no comparison with the limit is true for it and it would pass
 * the range check.
 */
function ausZahl(wert: number, { name, beispiel }: Achse): Koordinate {
  return Number.isFinite(wert)
    ? { wert }
    : { fehler: `Bitte die ${name} als Zahl eingeben, zum Beispiel ${beispiel}.` };
}

function ausText(roh: string, { name, beispiel, buchstaben, negativ }: Achse): Koordinate {
  // The degree sign becomes a space and not nothing, and einzeilig tidies the spaces: „48.8566° n“
  // is read as 48.8566 N.
  const text = einzeilig(roh.replaceAll('°', ' ')).toUpperCase();
  if (text === '') return { leer: true };
  // A letter may stand before or after a number of up to three digits before the decimal sign.
  // Without a match the list is empty and zahl undefined, which the check below refuses.
  const [, davor, zahl, danach] = /^([A-Z])? ?(-?\d{1,3}(?:[.,]\d+)?) ?([A-Z])?$/.exec(text) ?? [];
  const buchstabe = davor ?? danach ?? '';
  // Every text includes the empty one, so a number without a letter passes.
  if (!zahl || (davor && danach) || !buchstaben.includes(buchstabe)) {
    const bitte = `Bitte die ${name} als Dezimalgrad eingeben, zum Beispiel ${beispiel}.`;
    return { fehler: `${bitte} ${negativ}` };
  }
  const wert = Number(zahl.replace(',', '.'));
  // Minus and S together could mean south or, negated twice, north, so neither is guessed.
  if (buchstabe && wert < 0) {
    return { fehler: 'Bitte entweder ein Minuszeichen oder den Buchstaben nehmen, nicht beides.' };
  }
  return { wert: buchstabe === 'S' || buchstabe === 'W' ? -wert : wert };
}

function koordinatenMeldungen(breite: Koordinate, laenge: Koordinate): Meldungen {
  // While one value is unreadable, only that is reported; asking for the other one has to wait.
  if (breite.fehler || laenge.fehler) {
    return {
      ...(breite.fehler && { breite: breite.fehler }),
      ...(laenge.fehler && { laenge: laenge.fehler }),
    };
  }
  // leer is true or undefined, so equal means both are empty or both are given, and either is
  // fine.
  if (breite.leer === laenge.leer) return {};
  const fehlt = breite.leer ? 'breite' : 'laenge';
  const bitte = `Bitte auch die ${ACHSEN[fehlt].name} eingeben.`;
  return { [fehlt]: `${bitte} Breite und Länge gehören zusammen.` };
}

function ganzeMeter(roh: unknown): number | null {
  // Number would make 0 of an empty text, which would claim a perfect accuracy. A negative or
  // unreadable value gives null too, and 7.6 gives 8.
  const meter = alsText(roh) === '' ? Number.NaN : Number(roh);
  return Number.isFinite(meter) && meter >= 0 ? Math.round(meter) : null;
}
