import type { Daten } from '../../kern/daten/daten.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { MINUTE_MS, TAG_MS } from '../../kern/regeln/zeit.ts';
import { routeFehler } from '../regeln/route.ts';
import * as Routen from '../regeln/routen/index.ts';
import type { Wetterauftrag } from '../regeln/wetter.ts';

export type Wetterabruf = Ergebnis<
  { punkte: number; ohneWetter: number; ohneMeer: number; abgerufenAm: string },
  { offline?: true }
>;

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

/** Replaces the stored document, unless not a single forecast came. */
export async function wetterHolen(
  tuer: Daten,
  welt: string,
  angaben: Dokument & Omit<Wetterauftrag, 'mitMeer' | 'windEinheit'> & { id: `wetter-${string}` },
): Promise<Wetterabruf> {
  const mitMeer = welt === 'wasser';
  const auftrag = { ...angaben, mitMeer, windEinheit: Routen.einheitDerWelt(welt) };
  const antworten = await wetterAntwortenHolen(tuer, auftrag);
  const punkte = antworten.length;
  const ohneWetter = antworten.filter(({ wetter }) => !wetter).length;
  if (ohneWetter === punkte) return { ...routeFehler(KEINE_ANTWORT), offline: true };
  const abgerufenAm = tuer.jetzt();
  await tuer.einstellungSchreiben({ ...auftrag, abgerufenAm, antworten });
  const ohneMeer = mitMeer ? antworten.filter(({ meer }) => !meer).length : 0;
  return { ok: true, punkte, ohneWetter, ohneMeer, abgerufenAm };
}

async function wetterAntwortenHolen(
  tuer: Daten,
  { abfahrt, messpunkte, mitMeer, windEinheit }: Wetterauftrag,
): Promise<Routen.Punktantwort[]> {
  const abfahrtMs = Routen.zeitMs(abfahrt) ?? 0;
  const fuerPunkt = async ({ breite, laenge, minuten }: Routen.Messpunkt) => {
    const sek = Math.round(abfahrtMs / 1000) + minuten * 60;
    const [wetter, meer] = await Promise.all([
      ausschnitt(tuer, Routen.wetterUrl(breite, laenge, windEinheit), sek, WETTER_FENSTER_S),
      mitMeer ? ausschnitt(tuer, Routen.marineUrl(breite, laenge), sek, MEER_FENSTER_S) : null,
    ]);
    return { wetter, meer };
  };
  const antworten: Routen.Punktantwort[] = [];
  for (let i = 0; i < messpunkte.length; i += PUNKTE_ZUGLEICH) {
    antworten.push(...(await Promise.all(messpunkte.slice(i, i + PUNKTE_ZUGLEICH).map(fuerPunkt))));
  }
  return antworten;
}

/** A request that fails in any way is one without an answer, and never stops the others. */
async function ausschnitt(tuer: Daten, url: string, sek: number, fenster: number) {
  try {
    return Routen.kuerzen(await tuer.holeJson(url), sek - fenster, sek + fenster);
  } catch {
    return null;
  }
}
