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
    abgerufenAm: string;
  },
  { offline?: true }
>;

interface Abgefragt extends Routen.Punktantwort {
  readonly ohneAntwort: boolean;
}

/** So much is kept on either side of an arrival; the tides need more than the weather. */
const WETTER_FENSTER_S = 8 * 3600;
const MEER_FENSTER_S = 16 * 3600;
const PUNKTE_ZUGLEICH = 4;
const MAX_VORLAUF_TAGE = 15;

const KEINE_ANTWORT =
  'Das Wetter konnte nicht geholt werden. Vermutlich ist gerade kein Netz da. Ein früher geholter Stand bleibt erhalten.';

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
 * Replaces the stored document, unless not a single forecast came. What has no answer keeps the one that
 * it had, as long as that was fetched for the same points and times.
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
  const frueher = await fruehererStand(tuer, auftrag);
  const antworten = neue.map(({ wetter, meer }, i) => ({
    wetter: wetter ?? frueher?.antworten[i]?.wetter ?? null,
    meer: meer ?? frueher?.antworten[i]?.meer ?? null,
  }));
  const ohneAntwort = anzahl(neue, (punkt) => punkt.ohneAntwort);
  // The page calls the whole forecast as old as its oldest part.
  const abgerufenAm = (ohneAntwort && frueher?.abgerufenAm) || tuer.jetzt();
  await tuer.einstellungSchreiben({ ...auftrag, abgerufenAm, antworten });
  return {
    ok: true,
    punkte: antworten.length,
    ohneWetter: anzahl(antworten, ({ wetter }) => !wetter),
    ohneMeer: mitMeer ? anzahl(antworten, ({ meer }) => !meer) : 0,
    ohneAntwort,
    abgerufenAm,
  };
}

async function fruehererStand(
  tuer: Daten,
  auftrag: Wetterauftrag & { id: `wetter-${string}` },
): Promise<Wetterdokument | null> {
  const dok = await tuer.einstellungLesen(auftrag.id);
  const wofuer = ({ abfahrt, windEinheit, messpunkte }: Wetterauftrag) =>
    JSON.stringify([abfahrt, windEinheit, messpunkte]);
  return istWetterdokument(dok) && wofuer(dok) === wofuer(auftrag) ? dok : null;
}

async function wetterAntwortenHolen(
  tuer: Daten,
  { abfahrt, messpunkte, mitMeer, windEinheit }: Wetterauftrag,
): Promise<Abgefragt[]> {
  const abfahrtMs = Routen.zeitMs(abfahrt) ?? 0;
  const fuerPunkt = async ({ breite, laenge, minuten }: Routen.Messpunkt) => {
    const sek = Math.round(abfahrtMs / 1000) + minuten * 60;
    const [wetter, meer] = await Promise.all([
      ausschnitt(tuer, Routen.wetterUrl(breite, laenge, windEinheit), sek, WETTER_FENSTER_S),
      mitMeer ? ausschnitt(tuer, Routen.marineUrl(breite, laenge), sek, MEER_FENSTER_S) : null,
    ]);
    const ohneAntwort = wetter === undefined || meer === undefined;
    return { wetter: wetter ?? null, meer: meer ?? null, ohneAntwort };
  };
  const antworten: Abgefragt[] = [];
  for (let i = 0; i < messpunkte.length; i += PUNKTE_ZUGLEICH) {
    antworten.push(...(await Promise.all(messpunkte.slice(i, i + PUNKTE_ZUGLEICH).map(fuerPunkt))));
  }
  return antworten;
}

/** Nothing where the model has nothing, and `undefined` where no answer came. It never stops the others. */
async function ausschnitt(tuer: Daten, url: string, sek: number, fenster: number) {
  try {
    return Routen.kuerzen(await tuer.holeJson(url), sek - fenster, sek + fenster);
  } catch (grund) {
    return istTafel(grund) && grund['status'] === 400 ? null : undefined;
  }
}

function anzahl<T>(liste: readonly T[], zaehlt: (einer: T) => boolean): number {
  return liste.filter(zaehlt).length;
}
