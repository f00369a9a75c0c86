import type { Daten } from '../../kern/daten/daten.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { istTafel } from '../../kern/regeln/werte.ts';
import { MINUTE_MS, TAG_MS } from '../../kern/regeln/zeit.ts';
import { routeFehler } from '../regeln/route.ts';
import * as Routen from '../regeln/routen/index.ts';
import { istWetterdokument, type Wetterauftrag, type Wetterdokument } from '../regeln/wetter.ts';

export type Wetterabruf = Ergebnis<
  {
    punkte: number;
    ohneWetter: number;
    ohneMeer: number;
    /** So many points had no answer to one of their questions. */
    ohneAntwort: number;
    /** So many keep their earlier forecast, since the service no longer knows the hour of arrival. */
    vorbei: number;
    abgerufenAm: string;
  },
  { offline?: true }
>;

/** The answers for one point: `null` where the model has nothing, `undefined` where none came. */
interface Abgefragt {
  readonly ankunftSek: number;
  readonly wetter: Routen.GekuerzteAntwort | null | undefined;
  readonly meer: Routen.GekuerzteAntwort | null | undefined;
}

/** So much is kept on either side of an arrival; the tides need more than the weather. */
const WETTER_FENSTER_S = 8 * 3600;
const MEER_FENSTER_S = 16 * 3600;
const PUNKTE_ZUGLEICH = 4;
const MAX_VORLAUF_TAGE = 15;

const KEINE_ANTWORT =
  'Das Wetter konnte nicht geholt werden. Vermutlich ist gerade kein Netz da. Ein früher geholter Stand bleibt erhalten.';
const KEINE_PROGNOSE =
  'Für diese Zeiten gibt es keine Prognose mehr. Ein früher geholter Stand bleibt erhalten.';

/** Why there is no forecast for a trip, or nothing. */
export function ausserhalbDerPrognose(
  tuer: Daten,
  was: 'Die Fahrt' | 'Dieser Tag',
  abfahrt: string,
  dauerMin = 0,
): string | null {
  const vorlaufMs = (Routen.zeitMs(abfahrt) ?? 0) - Date.parse(tuer.jetzt());
  if (vorlaufMs > MAX_VORLAUF_TAGE * TAG_MS) {
    return `Eine Prognose gibt es nur für die nächsten ${MAX_VORLAUF_TAGE} Tage. Versuche es später noch einmal.`;
  }
  if (vorlaufMs + dauerMin * MINUTE_MS >= -TAG_MS) return null;
  return `${was} liegt mehr als einen Tag in der Vergangenheit. Dafür holt die App kein Wetter.`;
}

/**
 * Replaces the stored document, unless not a single forecast came. Each point keeps what was told of its
 * hours before, until there is something newer.
 */
export async function wetterHolen(
  tuer: Daten,
  welt: string,
  angaben: Dokument & Omit<Wetterauftrag, 'mitMeer' | 'windEinheit'> & { id: `wetter-${string}` },
): Promise<Wetterabruf> {
  const mitMeer = welt === 'wasser';
  const auftrag = { ...angaben, mitMeer, windEinheit: Routen.einheitDerWelt(welt) };
  const neue = await wetterAntwortenHolen(tuer, auftrag);
  if (neue.every(({ wetter }) => !wetter)) {
    return { ...routeFehler(KEINE_ANTWORT), offline: true };
  }
  const kenntAnkunft = ({ ankunftSek, wetter }: Abgefragt) =>
    Routen.wetterZurZeit(wetter, ankunftSek) !== null;
  if (!neue.some(kenntAnkunft)) return routeFehler(KEINE_PROGNOSE);

  const dok = await tuer.einstellungLesen(auftrag.id);
  const frueher = istWetterdokument(dok) && dok.windEinheit === auftrag.windEinheit ? dok : null;
  const punkte = neue.map((neu, i) => ergaenzt(neu, frueher, auftrag.messpunkte[i]));
  const ohneAntwort = neue.map(({ wetter, meer }) => wetter === undefined || meer === undefined);
  // The page calls the whole forecast as old as its oldest part. What has passed grows no older.
  const alt = punkte.some((punkt, i) => ohneAntwort[i] && (punkt.wetter ?? punkt.meer));
  const abgerufenAm = (alt && frueher?.abgerufenAm) || tuer.jetzt();
  const antworten = punkte.map(({ wetter, meer }) => ({ wetter, meer }));
  await tuer.einstellungSchreiben({ ...auftrag, abgerufenAm, antworten });
  return {
    ok: true,
    punkte: punkte.length,
    ohneWetter: anzahl(punkte, (punkt) => !kenntAnkunft(punkt)),
    ohneMeer: mitMeer ? anzahl(punkte, ({ meer }) => !meer) : 0,
    ohneAntwort: anzahl(ohneAntwort, Boolean),
    vorbei: anzahl(punkte, (punkt, i) => {
      const neu = neue[i];
      return !!neu?.wetter && !kenntAnkunft(neu) && kenntAnkunft(punkt);
    }),
    abgerufenAm,
  };
}

/** An hour at a place stays what it is, whenever one means to arrive there. */
function ergaenzt(
  { ankunftSek, wetter, meer }: Abgefragt,
  frueher: Wetterdokument | null,
  ort: Routen.Messpunkt | undefined,
) {
  const dort = frueher?.antworten.filter((_, i) => {
    const punkt = frueher.messpunkte[i];
    return punkt?.breite === ort?.breite && punkt?.laenge === ort?.laenge;
  });
  const mit = (art: keyof Routen.Punktantwort, neu: unknown, fenster: number) =>
    Routen.kuerzen(
      Routen.stundenVereint([...(dort ?? []).map((antwort) => antwort[art]), neu]),
      ankunftSek - fenster,
      ankunftSek + fenster,
    );
  return {
    ankunftSek,
    wetter: mit('wetter', wetter, WETTER_FENSTER_S),
    meer: mit('meer', meer, MEER_FENSTER_S),
  };
}

async function wetterAntwortenHolen(
  tuer: Daten,
  { abfahrt, messpunkte, mitMeer, windEinheit }: Wetterauftrag,
): Promise<Abgefragt[]> {
  const abfahrtMs = Routen.zeitMs(abfahrt) ?? 0;
  const fuerPunkt = async ({ breite, laenge, minuten }: Routen.Messpunkt) => {
    const ankunftSek = Math.round(abfahrtMs / 1000) + minuten * 60;
    const [wetter, meer] = await Promise.all([
      ausschnitt(tuer, Routen.wetterUrl(breite, laenge, windEinheit), ankunftSek, WETTER_FENSTER_S),
      mitMeer
        ? ausschnitt(tuer, Routen.marineUrl(breite, laenge), ankunftSek, MEER_FENSTER_S)
        : null,
    ]);
    return { ankunftSek, wetter, meer };
  };
  const antworten: Abgefragt[] = [];
  for (let i = 0; i < messpunkte.length; i += PUNKTE_ZUGLEICH) {
    antworten.push(...(await Promise.all(messpunkte.slice(i, i + PUNKTE_ZUGLEICH).map(fuerPunkt))));
  }
  return antworten;
}

/** A question without an answer never stops the others. */
async function ausschnitt(tuer: Daten, url: string, sek: number, fenster: number) {
  try {
    return Routen.kuerzen(await tuer.holeJson(url), sek - fenster, sek + fenster);
  } catch (grund) {
    return istTafel(grund) && grund['status'] === 400 ? null : undefined;
  }
}

function anzahl<T>(liste: readonly T[], zaehlt: (einer: T, i: number) => boolean): number {
  return liste.filter(zaehlt).length;
}
