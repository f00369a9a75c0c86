/*
 * Works out how a vehicle's deadlines will stand when a trip ends, by the calendar and by a meter.
 * Each deadline goes through both calculations, either of which may not apply; the worse result
 * becomes its status and the texts of both are joined. The findings come out sorted with the worst
 * first, and a summary then counts those affected and picks out their effects. Today's date and
 * the planned amounts are handed in, so equal input gives equal results.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { zahl } from '../../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { addMonate } from '../../../kern/regeln/zeit.ts';
import { type Listenfrist, zaehlende } from '../../../werkstatt/regeln/frist/status.ts';

/** `faellig` is what falls due by the end of the period, however far off that is. */
export type Friststand = 'ueberfaellig' | 'faellig' | 'unbekannt' | 'ok';

export interface Fristangaben {
  readonly bezeichnung: string;
  readonly werte: Rohwerte;
  readonly letzte?: { readonly datum: string; readonly zaehlerstand?: number | null } | null;
  readonly zaehler?: {
    readonly stand: { readonly wert: number } | null;
    readonly art: string;
    readonly einheit: string;
  } | null;
}

export interface Plan {
  readonly heute: string;
  /** The first day of the trip. */
  readonly vonDatum?: string;
  readonly endDatum: string;
  readonly geplanteStrecke?: number | null;
  readonly geplanteStunden?: number | null;
}

export interface Fristbefund extends Teilbefund {
  readonly bezeichnung: string;
  readonly wirkung: string | null;
}

export interface Fristenbilanz {
  readonly betroffen: number;
  readonly sperre: boolean;
  readonly eingeschraenkt: boolean;
}

interface Teilbefund {
  readonly status: Friststand;
  readonly text: string;
}

/**
 * A higher number is worse. A missing reading ranks above 'ok', so it isn't hidden by a calendar
 * date that is still far off.
 */
const RANG_FRIST = { ueberfaellig: 3, faellig: 2, unbekannt: 1, ok: 0 };

/** What counts of a vehicle's deadlines. */
export function fristangaben(liste: readonly Listenfrist[]): Fristangaben[] {
  return zaehlende(liste).map((frist) => ({
    bezeichnung: nameVon(frist),
    werte: frist.aktuell.werte,
    letzte: frist.status.letzte ?? null,
    zaehler: frist.zaehler,
  }));
}

/** How each deadline stands at the end of a trip, the worst first. */
export function fristenImZeitraum(
  p: Plan & { readonly fristen: readonly Fristangaben[] },
): Fristbefund[] {
  return p.fristen
    .map((frist) => {
      const teile = [nachKalender(frist, p), nachZaehler(frist, p)].filter((teil) => teil !== null);
      // With neither a calendar nor a meter part there is nothing to sort, and the deadline counts
      // as 'ok' with an empty text.
      return {
        bezeichnung: frist.bezeichnung,
        status: teile.toSorted(schlimmsteZuerst)[0]?.status ?? 'ok',
        text: teile.map(({ text }) => text).join('; '),
        wirkung: alsText(frist.werte['wirkung']) || null,
      };
    })
    .sort(schlimmsteZuerst);
}

/**
 * An effect counts only where its deadline is due or overdue: a 'sperre' on a deadline that is
 * 'ok' or 'unbekannt' leaves `sperre` false.
 */
export function fristenZusammenfassung(liste: readonly Fristbefund[]): Fristenbilanz {
  const wirkungen = liste.filter(istBetroffen).map(({ wirkung }) => wirkung);
  return {
    betroffen: wirkungen.length,
    sperre: wirkungen.includes('sperre'),
    eingeschraenkt: wirkungen.includes('eingeschraenkt'),
  };
}

export function istBetroffen({ status }: Teilbefund): boolean {
  return status === 'faellig' || status === 'ueberfaellig';
}

function nachKalender({ werte, letzte }: Fristangaben, plan: Plan): Teilbefund | null {
  // Two 'jahre' become 24 months. A missing value gives NaN or 0, which ends in null below: no
  // calendar deadline.
  const monate = Number(werte['kalenderWert']) * (werte['kalenderEinheit'] === 'jahre' ? 12 : 1);
  const termin = monate && letzte && addMonate(letzte.datum, monate);
  if (!termin) return null;
  // Strictly before today: what is due today is not overdue yet.
  if (termin < plan.heute) {
    return { status: 'ueberfaellig', text: `Zeit: schon seit ${termin} überfällig` };
  }
  const text = `Zeit: fällig am ${termin}`;
  // A date equal to the end day still falls into the trip.
  if (termin > plan.endDatum) return { status: 'ok', text };
  // Without a first day the comparison is with the empty text and never true, so the text says 'im
  // Zeitraum'.
  const wann = termin < (plan.vonDatum ?? '') ? 'vor dem Zeitraum' : 'im Zeitraum';
  return { status: 'faellig', text: `${text}, also ${wann}` };
}

function nachZaehler({ werte, letzte, zaehler }: Fristangaben, plan: Plan): Teilbefund | null {
  const abstand = Number(werte['zaehlerWert']);
  if (!werte['zaehlerId'] || !abstand) return null;
  // A meter deadline exists but can't be calculated, which is reported, unlike the null above. The
  // type is tested because a last reading of 0 is valid.
  if (!zaehler?.stand || typeof letzte?.zaehlerstand !== 'number') {
    return { status: 'unbekannt', text: 'Zähler: Stand oder Ausgangsstand fehlt' };
  }
  const menge = (wert: number) => `${zahl(wert)} ${zaehler.einheit}`;
  const strecke = zaehler.art === 'strecke';
  const geplant = (strecke ? plan.geplanteStrecke : plan.geplanteStunden) ?? 0;
  const stand = zaehler.stand.wert;
  // Last done at 1000 with an interval of 250, the limit is 1250. A reading of 1251 is overdue; at
  // 1200, a planned 60 leads to 1260 and is due, while a planned 50 just reaches 1250 and stays
  // 'ok'.
  const grenze = summe(letzte.zaehlerstand, abstand);
  const erwartet = summe(stand, geplant);
  if (stand > grenze) {
    const text = `Zähler: schon um ${menge(stand - grenze)} überschritten`;
    return { status: 'ueberfaellig', text };
  }
  const rechnung = `Grenze ${menge(grenze)}, erwartet ${menge(erwartet)}`;
  if (erwartet > grenze) {
    return { status: 'faellig', text: `Zähler: wird im Zeitraum überschritten, ${rechnung}` };
  }
  // Tells the reader that the expected reading is merely today's, because no amount was planned
  // for this kind of meter.
  const ohnePlan = ` (ohne geplante ${strecke ? 'Strecke' : 'Betriebsstunden'} gerechnet)`;
  return { status: 'ok', text: `Zähler: ${rechnung}${geplant ? '' : ohnePlan}` };
}

/** Without the error of binary fractions, which would put a reading at its limit beyond it. */
function summe(a: number, b: number): number {
  // 0.1 + 0.2 is 0.30000000000000004 and becomes 0.3; differences beyond the sixth decimal are
  // lost.
  return Number((a + b).toFixed(6));
}

function schlimmsteZuerst(a: Teilbefund, b: Teilbefund): number {
  // Negative when `a` is worse. Sorting is stable, so deadlines of equal status keep the order
  // they came in.
  return RANG_FRIST[b.status] - RANG_FRIST[a.status];
}
