/** The modes of travel of one trip, from what its logbook and the engine switches hold anyway. */

import { regelFuer } from '../../../fahrzeuge/regeln/status/index.ts';
import type { WegPunkt } from '../../../karte/regeln/weg.ts';
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import type { Zeitmarke } from '../../../logbuch/regeln/logbuch/herkunft.ts';
import { ereignisZeit, geschehenMs } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Ereignisart, Ereignisstand } from '../../../logbuch/regeln/saetze.ts';
import type { Lauf } from '../../../zaehler/regeln/lauf.ts';
import { segelereignisAus } from '../segeln/ereignis.ts';
import * as Seemann from './fahrtarten.ts';

export interface Fahrtverlauf {
  readonly abschnitte: readonly Required<Seemann.Fahrtabschnitt>[];
  readonly summen: Seemann.Fahrtsummen;
  readonly laufend: Seemann.Fahrtart | null;
  /** By what clock the entries of the trip were made. */
  readonly marken?: readonly Zeitmarke[];
}

interface Quellen {
  readonly zeitraum: { readonly vonDatum: string; readonly bisDatum?: string | null };
  readonly motorlaeufe: readonly Lauf[];
  readonly ereignisse: readonly Ereignisstand[];
  readonly arten: readonly Ereignisart[];
  readonly punkte: readonly WegPunkt[];
  readonly aenderungen: readonly Seemann.Fahrtaenderung[];
}

export function fahrtverlaufAus(quellen: Quellen, jetztMs: number): Fahrtverlauf {
  const { vonDatum, bisDatum } = quellen.zeitraum;
  const beginnMs = Date.parse(`${vonDatum}T00:00`);
  const endeMs = Math.min(jetztMs, Date.parse(`${bisDatum || vonDatum}T24:00`));
  // Of ten years of runs, most are told apart by their date alone.
  const vortag = Number.isNaN(beginnMs) ? '' : new Date(beginnMs - 86_400_000).toISOString();
  const motor = quellen.motorlaeufe
    .filter(({ stopp }) => !(stopp && stopp < vortag))
    .map(({ start, stopp }) => ({ von: Date.parse(start), bis: stopp ? Date.parse(stopp) : null }))
    .filter(({ von, bis }) => (bis === null || bis > beginnMs) && von < endeMs)
    .map(({ von, bis }) => ({ von: Math.max(von, beginnMs), bis }));
  const { segel, status } = wirkungen(quellen);
  const angaben = { motor, segel, status, aenderungen: quellen.aenderungen };
  const abschnitteBis = (endeMs: number) =>
    motor.length + segel.length > 0 ? Seemann.fahrtAbschnitte({ ...angaben, endeMs }) : [];
  const artUm = (ms: number) => abschnitteBis(ms).find(({ bis }) => bis === ms)?.art ?? null;
  const abschnitte = abschnitteBis(endeMs).map((einer) => ({
    ...einer,
    sm: Seemann.wegSm(quellen.punkte, einer.von, einer.bis),
  }));
  return {
    abschnitte,
    summen: Seemann.fahrtSummen(abschnitte),
    // The cockpit asks right after the tap that began a mode, when that is no section yet.
    laufend: endeMs < jetztMs ? null : (artUm(jetztMs) ?? artUm(jetztMs + Seemann.KUERZESTER_MS)),
  };
}

/** What the events do to the sails, and whether they put the boat under way. */
function wirkungen({ ereignisse, arten }: Quellen): Pick<Seemann.Fahrtangaben, 'segel' | 'status'> {
  const artVon = new Map(arten.map(({ objekt, aktuell }) => [objekt.id, aktuell.werte]));
  const bekannte = ereignisse.filter(istSichtbar).flatMap((stand) => {
    const art = artVon.get(stand.aktuell.werte.artId);
    return art ? [{ stand, art }] : [];
  });
  return {
    segel: bekannte.flatMap(({ stand, art }) => {
      const ereignis = segelereignisAus(stand, arten);
      return ereignis ? [{ ...ereignis, ids: ereignis.segelIds, name: art.bezeichnung }] : [];
    }),
    status: bekannte.flatMap(({ stand: { objekt, aktuell }, art }) => {
      const regel = regelFuer(art, 'wasser');
      const { erstelltAm } = objekt;
      const ms = geschehenMs({ ...aktuell.werte, erstelltAm }, ereignisZeit(aktuell.werte));
      return regel && ms !== null ? [{ ms, unterwegs: regel.danach === 'in-fahrt' }] : [];
    }),
  };
}
