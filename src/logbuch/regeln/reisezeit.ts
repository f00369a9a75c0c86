/** When a trip has really begun and ended: its plan says when it was meant to. */
import type { Zeitraum } from '../../aktivitaeten/regeln/aktivitaet.ts';
import * as Aktivitaeten from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { hatStatus, regelFuer } from '../../fahrzeuge/regeln/status/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { addTage, weltMinute } from '../../kern/regeln/zeit.ts';
import { type Lauf, startzeileVon, stoppzeileVon } from '../../zaehler/regeln/lauf.ts';
import {
  ereignisZeit,
  geplantesGeschehen,
  geschehen,
  ortszeit,
  type Zeitmarke,
} from './logbuch/index.ts';
import type { Ereignisart, Ereignisstand } from './saetze.ts';

/** A departure or an arrival; or an engine that was switched on or off. */
export interface Bewegung extends Zeitmarke {
  readonly beginnt: boolean;
}

/** The instants between which a trip took place, so far. */
export interface Reisezeit {
  readonly von: string;
  readonly bis: string;
}

/** The departures and arrivals of a trip, the earliest first. An aircraft has them as a car does. */
export function fahrtenAus(
  ereignisse: readonly Ereignisstand[],
  arten: readonly Ereignisart[],
  welt: Welt,
): Bewegung[] {
  const regeln = new Map(
    arten.map(({ objekt, aktuell }) => [
      objekt.id,
      regelFuer(aktuell.werte, hatStatus(welt) ? welt : 'land'),
    ]),
  );
  return ereignisse
    .filter(istSichtbar)
    .flatMap((stand) => {
      const regel = regeln.get(stand.aktuell.werte.artId);
      return regel ? [{ ...zeitmarkeVon(stand), beginnt: regel.danach === 'in-fahrt' }] : [];
    })
    .sort(nachZeit);
}

export function zeitmarkeVon({
  objekt,
  aktuell: { werte },
}: Pick<Ereignisstand, 'objekt' | 'aktuell'>): Zeitmarke {
  const zeitpunkt = ereignisZeit(werte);
  const { erstelltAm } = objekt;
  return { zeitpunkt, geschehen: geschehen({ ...werte, erstelltAm }, zeitpunkt) };
}

/** An engine also runs on other trips of its vehicle, and in the yard: the logbook tells which runs are its own. */
export function eigeneLaeufe(laeufe: readonly Lauf[], ereignisIds: ReadonlySet<string>): Lauf[] {
  return laeufe.filter(({ id, startEreignisId = '', stoppEreignisId = '' }) =>
    [startzeileVon(id), stoppzeileVon(id), startEreignisId, stoppEreignisId].some((zeile) =>
      ereignisIds.has(zeile),
    ),
  );
}

export function schaltungenAus(laeufe: readonly Lauf[], marken: readonly Zeitmarke[]): Bewegung[] {
  const um = (wann: string | null, beginnt: boolean) =>
    wann ? [{ zeitpunkt: ortszeit(Date.parse(wann), marken), geschehen: wann, beginnt }] : [];
  return laeufe.flatMap(({ start, stopp }) => [...um(start, true), ...um(stopp, false)]);
}

/** What has set the trip off on one of its days, whatever hour was planned. */
export function aufbruch(
  werte: Zeitraum,
  bewegungen: readonly Bewegung[],
  jetzt: string,
): Bewegung | null {
  const amReisetag = anTagen(werte.vonDatum, werte.bisDatum);
  const geschehene = bewegungen.filter((b) => weltMinute(b.geschehen) <= weltMinute(jetzt));
  return geschehene.filter((b) => b.beginnt && amReisetag(b)).sort(nachZeit)[0] ?? null;
}

/**
 * The plan by the clock of the place, widened by what happened on its days and by the arrival that ended
 * its last drive.
 */
export function reisezeit(
  werte: Zeitraum,
  fahrten: readonly Bewegung[],
  schaltungen: readonly Bewegung[],
  marken: readonly Zeitmarke[],
  jetzt: string,
): Reisezeit {
  const amReisetag = anTagen(werte.vonDatum, werte.bisDatum);
  const letzte = fahrten.findLastIndex(amReisetag);
  const heimkehr = fahrten[letzte]?.beginnt ? fahrten.slice(letzte).find(endet) : null;
  // Who comes home after midnight switches the engine off then.
  const bisMorgens = anTagen(werte.vonDatum, addTage(werte.bisDatum, 1));
  const geschehene = [
    ...[...fahrten, ...schaltungen].filter(amReisetag),
    ...schaltungen.filter((b) => endet(b) && bisMorgens(b)),
  ];
  const zeiten = [...geschehene, ...(heimkehr ? [heimkehr] : [])].map((b) => b.geschehen);
  // A planned entry has no zone, and so tells none.
  const erlebte = marken.filter(({ zeitpunkt, geschehen }) => geschehen !== zeitpunkt);
  const plan = (lokal: string) => geplantesGeschehen(lokal, erlebte);
  const sortiert = (...alle: string[]) => alle.sort((a, b) => weltMinute(a) - weltMinute(b));
  const [von = ''] = sortiert(plan(Aktivitaeten.von(werte)), ...zeiten);
  const ende = sortiert(plan(Aktivitaeten.bis(werte)), ...zeiten).at(-1) ?? '';
  return { von, bis: sortiert(ende, jetzt)[0] ?? '' };
}

const endet = ({ beginnt }: Bewegung) => !beginnt;

function anTagen(von: string, bis: string): (marke: Zeitmarke) => boolean {
  return ({ zeitpunkt }) => zeitpunkt.slice(0, 10) >= von && zeitpunkt.slice(0, 10) <= bis;
}

function nachZeit(a: Zeitmarke, b: Zeitmarke): number {
  return weltMinute(a.geschehen) - weltMinute(b.geschehen);
}
