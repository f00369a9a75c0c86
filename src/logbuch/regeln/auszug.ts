/**
 * The little of an activity's logbook that bears on its vehicle. Whoever asks about the vehicle over
 * all its years reads these digests in place of the events. They name kinds by identifier and know
 * nothing of the activity itself, so only a write to its days or events makes one stale.
 */

import { type Segelereignis, segelereignisAus } from '../../cockpit/regeln/segeln/ereignis.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { textOderNull } from '../../kern/regeln/werte.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { MINUTE_MS, TAG_MS, weltMinute } from '../../kern/regeln/zeit.ts';
import * as Mob from '../../notfall/regeln/mob/fall.ts';
import { ereignisZeit, geschehen } from './logbuch/index.ts';
import type { Abschnittstand, Ereignisart, Ereignisstand } from './saetze.ts';

const TAG_MINUTEN = TAG_MS / MINUTE_MS;

export type Auszug = {
  /** Of each kind the last visible event up to the making of the digest, and all later ones. */
  readonly status: readonly Statusmarke[];
  /** Before this minute an event that was left out could be the last: a clock may be set back. */
  readonly giltAb: number;
  /** The visible booked tank events; the chain loads those since the last stated level. */
  readonly tank: readonly Tankmarke[];
  /** What the visible events do to the sails; with older ones the kind tells it, as it is named now. */
  readonly segel: readonly Segelereignis[];
  /** The visible cases of a person over board, exercises included. */
  readonly mob: readonly Mobmarke[];
};

export type Statusmarke = {
  id: string;
  artId: string;
  /** By the clock of its place. */
  zeitpunkt: string;
  erstelltAm: string;
  /** In world time, so that no change of the zone makes it wrong; none while it is still to come. */
  minute: number | null;
};

export type Tankmarke = {
  id: string;
  tankId: string | null;
  /** By the clock of its place; none without a date. */
  zeitpunkt: string | null;
  geschehen: string | null;
};

/** How long it took until the person was seen and on board again, in seconds. */
export type Mobmarke = {
  id: string;
  ms: number;
  uebung: boolean;
  sichtungS: number | null;
  bergungS: number | null;
};

export function auszugAus(
  tage: readonly Abschnittstand[],
  ereignisse: readonly Ereignisstand[],
  arten: readonly Ereignisart[],
  jetzt: string,
): Auszug {
  const sichtbare = ereignisse.filter(istSichtbar);
  const marken = statusmarken(tage, sichtbare, weltMinute(jetzt));
  const vergangene = marken.filter(({ minute }) => minute !== null);
  const letzte = new Map(vergangene.map((marke) => [marke.artId, marke]));
  return {
    status: marken.filter((marke) => marke.minute === null || letzte.get(marke.artId) === marke),
    giltAb: vergangene.at(-1)?.minute ?? 0,
    tank: sichtbare.flatMap(tankmarke),
    segel: sichtbare.flatMap((eines) => segelereignisAus(eines, arten) ?? []),
    mob: sichtbare.flatMap(mobmarke),
  };
}

/** The last event up to now among the kinds that count. */
export function letzteMarke(
  auszuege: readonly Auszug[],
  jetzt: string,
  zaehlt: (artId: string) => boolean,
): Statusmarke | undefined {
  const bis = weltMinute(jetzt);
  let letzte: Statusmarke | undefined;
  for (const { status } of auszuege) {
    const marke = status.findLast((eine) => minuteVon(eine) <= bis && zaehlt(eine.artId));
    if (marke && (!letzte || nachWirkung(letzte, marke) <= 0)) letzte = marke;
  }
  return letzte;
}

/** Whether nothing that any clock dates on this day or before can have happened after the minute. */
export function liegtNach(minute: number, bis: string): boolean {
  return minute > weltMinute(`${bis}T00:00Z`) + 2 * TAG_MINUTEN;
}

/** The events of the visible days in the order in which they act on the status. */
function statusmarken(
  tage: readonly Abschnittstand[],
  ereignisse: readonly Ereignisstand[],
  jetzt: number,
): Statusmarke[] {
  const jeTag = gruppiere(ereignisse, ({ objekt }) => objekt.abschnittId);
  return tage
    .filter(istSichtbar)
    .flatMap((tag) => jeTag.get(tag.objekt.id) ?? [])
    .map(({ objekt: { id, erstelltAm }, aktuell: { werte } }) => {
      const zeitpunkt = ereignisZeit(werte).slice(0, 16);
      const minute = weltMinute(geschehen({ ...werte, erstelltAm }, zeitpunkt));
      return {
        id,
        artId: werte.artId,
        zeitpunkt,
        erstelltAm: erstelltAm ?? '',
        minute: minute <= jetzt ? minute : null,
      };
    })
    .filter(({ zeitpunkt }) => /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}$/.test(zeitpunkt))
    .sort(nachWirkung);
}

/** Within one minute the event that was entered later acts later. */
function nachWirkung(a: Statusmarke, b: Statusmarke): number {
  return minuteVon(a) - minuteVon(b) || vergleicheTexte(a.erstelltAm, b.erstelltAm);
}

export function minuteVon({ minute, zeitpunkt }: Statusmarke): number {
  return minute ?? weltMinute(zeitpunkt);
}

function tankmarke({ objekt, aktuell: { werte } }: Ereignisstand): Tankmarke[] {
  if (!werte['tankGebucht']) return [];
  const { id, erstelltAm } = objekt;
  const zeitpunkt = werte.datum ? ereignisZeit(werte) : null;
  return [
    {
      id,
      tankId: textOderNull(werte['tankId']),
      zeitpunkt,
      geschehen: zeitpunkt && geschehen({ ...werte, erstelltAm }, zeitpunkt),
    },
  ];
}

function mobmarke({ objekt: { id }, aktuell: { werte } }: Ereignisstand): Mobmarke[] {
  const ms = werte['startMs'];
  if (!Mob.istMob(werte) || !istZahl(ms)) return [];
  const seit = (bis: number | null) => (bis === null ? null : Math.round((bis - ms) / 1000));
  return [
    {
      id,
      ms,
      uebung: Mob.istUebung(werte),
      sichtungS: seit(Mob.ersteSichtungMs(werte)),
      bergungS: seit(Mob.bergungMs(werte)),
    },
  ];
}

export function jeAktivitaet<S extends { readonly objekt: { readonly aktivitaetId: string } }>(
  staende: readonly S[],
): Map<string, S[]> {
  return gruppiere(staende, ({ objekt }) => objekt.aktivitaetId);
}
