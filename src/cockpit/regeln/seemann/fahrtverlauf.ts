/** The modes of travel of one trip, from what its logbook and the engine switches hold anyway. */

import type { Zeitraum } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import { type WegPunkt, wegMitStellen } from '../../../karte/regeln/weg.ts';
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { MINUTE_MS, weltMinute } from '../../../kern/regeln/zeit.ts';
import type { Zeitmarke } from '../../../logbuch/regeln/logbuch/herkunft.ts';
import { fahrtenAus, type Reisezeit } from '../../../logbuch/regeln/reisezeit.ts';
import type { Ereignisart, Ereignisstand } from '../../../logbuch/regeln/saetze.ts';
import type { Lauf } from '../../../zaehler/regeln/lauf.ts';
import { type Segelereignis, segelereignisAus } from '../segeln/ereignis.ts';
import { eigeneZeit, type Spanne } from './eigeneZeit.ts';
import * as Seemann from './fahrtarten.ts';

export interface Fahrtverlauf {
  readonly abschnitte: readonly Required<Seemann.Fahrtabschnitt>[];
  readonly summen: Seemann.Fahrtsummen;
  readonly laufend: Seemann.Fahrtart | null;
  /** By what clock the entries of the trip were made. */
  readonly marken?: readonly Zeitmarke[];
}

interface Bewegtes {
  readonly motorlaeufe: readonly Lauf[];
  readonly ereignisse: readonly Ereignisstand[];
}

interface Quellen extends Bewegtes {
  readonly zeitraum: Zeitraum;
  readonly reisezeit: Reisezeit;
  /** Where other trips of the boat share its days: what this one's own logbook tells. */
  readonly eigenes: (Bewegtes & { readonly wegAb: number | null }) | null;
  readonly arten: readonly Ereignisart[];
  /** Sails that have left the boat. */
  readonly abgaenge: readonly Segelereignis[];
  readonly punkte: readonly WegPunkt[];
  readonly aenderungen: readonly Seemann.Fahrtaenderung[];
}

export function fahrtverlaufAus(quellen: Quellen, jetztMs: number): Fahrtverlauf {
  const { zeitraum, reisezeit, eigenes, aenderungen } = quellen;
  const mitternacht = Date.parse(`${zeitraum.bisDatum || zeitraum.vonDatum}T24:00`);
  const tage = {
    von: Date.parse(`${zeitraum.vonDatum}T00:00`),
    // Whoever comes home after midnight has sailed until then.
    bis: Math.min(jetztMs, Math.max(mitternacht, Date.parse(reisezeit.bis) || 0)),
  };
  const angabenVon = (bewegtes: Bewegtes) => ({
    ...angabenAus(quellen, bewegtes, tage),
    aenderungen,
  });
  const angaben = angabenVon(quellen);
  const { von, bis } = eigenes
    ? eigeneZeit(zeitraum, reisezeit, tage, { ...angabenVon(eigenes), wegAb: eigenes.wegAb })
    : tage;
  const abschnitteBis = (endeMs: number) =>
    angaben.motor.length + angaben.segel.length > 0
      ? Seemann.fahrtAbschnitte({ ...angaben, endeMs }).flatMap((einer) =>
          einer.bis > von ? { ...einer, von: Math.max(einer.von, von) } : [],
        )
      : [];
  const artUm = (ms: number) => abschnitteBis(ms).find((einer) => einer.bis === ms)?.art ?? null;
  const gefahrene = abschnitteBis(bis);
  // A long way is thin: between two of its points lies more than a short section.
  const punkte = wegMitStellen(
    quellen.punkte,
    gefahrene.flatMap((einer) => [einer.von, einer.bis]),
  );
  const abschnitte = gefahrene.map((einer) => ({
    ...einer,
    sm: Seemann.wegSm(punkte, einer.von, einer.bis),
  }));
  return {
    abschnitte,
    summen: Seemann.fahrtSummen(abschnitte),
    // The cockpit asks right after the tap that began a mode, when that is no section yet.
    laufend: bis < jetztMs ? null : (artUm(jetztMs) ?? artUm(jetztMs + Seemann.KUERZESTER_MS)),
  };
}

/** Engine, sails, and whether the boat is under way. */
function angabenAus(
  { arten, abgaenge }: Pick<Quellen, 'arten' | 'abgaenge'>,
  { motorlaeufe, ereignisse }: Bewegtes,
  tage: Spanne,
): Pick<Seemann.Fahrtangaben, 'motor' | 'segel' | 'status'> {
  // Of ten years of runs, most are told apart by their date alone.
  const vortag = Number.isNaN(tage.von) ? '' : new Date(tage.von - 86_400_000).toISOString();
  const motor = motorlaeufe
    .filter(({ stopp }) => !(stopp && stopp < vortag))
    .map(({ start, stopp }) => ({ von: Date.parse(start), bis: stopp ? Date.parse(stopp) : null }))
    .filter(({ von, bis }) => (bis === null || bis > tage.von) && von < tage.bis)
    .map(({ von, bis }) => ({ von: Math.max(von, tage.von), bis }));
  const artVon = new Map(arten.map(({ objekt, aktuell }) => [objekt.id, aktuell.werte]));
  const segel = ereignisse.filter(istSichtbar).flatMap((stand) => {
    const art = artVon.get(stand.aktuell.werte.artId);
    const ereignis = art && segelereignisAus(stand, arten);
    return ereignis ? [{ ...ereignis, ids: ereignis.segelIds, name: art.bezeichnung }] : [];
  });
  const gesetzte = new Set(segel.flatMap(({ ids }) => ids));
  return {
    motor,
    segel: [
      ...segel,
      ...abgaenge
        .filter(({ segelIds }) => segelIds.some((id) => gesetzte.has(id)))
        .map((abgang) => ({ ...abgang, ids: abgang.segelIds, name: '' })),
    ],
    status: fahrtenAus(ereignisse, arten, 'wasser')
      .map(({ geschehen, beginnt }) => ({
        ms: weltMinute(geschehen) * MINUTE_MS,
        unterwegs: beginnt,
      }))
      .filter(({ ms }) => Number.isFinite(ms)),
  };
}
