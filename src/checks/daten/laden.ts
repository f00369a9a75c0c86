/*
 * Loads the records behind a check of a trip or a day and hands them to ganzeReise, einTag and
 * eingabeAus, which give them their form. checkreiseLaden comes first, since eingabeLaden takes
 * the Checkreise that it returns.
 */
import type { Daten } from '../../kern/daten/daten.ts';
import { type Checkreise, einTag, ganzeReise } from '../regeln/checkreise.ts';
import { eingabeAus, type Fahrzeugbestand } from '../regeln/eingabe.ts';
import type { Checkeingabe } from '../regeln/reisecheck/index.ts';

/** A trip or one of its days; nothing when there is none, or the day is another trip's. */
export async function checkreiseLaden(
  tuer: Daten,
  aktivitaetId: string,
  abschnittId: string | null,
): Promise<Checkreise | null> {
  // One of the last two is always null: with a day the logbook is loaded, without one the trip.
  const [orte, gebiete, a, logbuch] = await Promise.all([
    tuer.mitVerlaufListe('orte', 'ort'),
    tuer.mitVerlaufListe('gebiete', 'gebiet'),
    abschnittId ? null : tuer.aktivitaetLaden(aktivitaetId),
    abschnittId ? tuer.logbuchLaden(aktivitaetId) : null,
  ]);
  if (a) return ganzeReise(a, { orte, gebiete });
  const tag = logbuch?.abschnitte.find(({ objekt }) => objekt.id === abschnittId);
  if (!logbuch || !tag) return null;
  // The basis may be missing; einTag then gets undefined for the places of the day.
  const basis = await tuer.etappenBasis(logbuch);
  return einTag(logbuch.aktivitaet, tag, basis?.tagOrte.get(tag.objekt.id), { orte, gebiete });
}

/** All that goes into the request, still with names. */
export async function eingabeLaden(tuer: Daten, reise: Checkreise): Promise<Checkeingabe> {
  const { besatzung, tiere, fahrzeug } = reise.a;
  // People and animals become pairs of type and id, so one loop can load the records of both.
  const besitzer = [
    ...besatzung.map(({ person }) => ['person', person.id] as const),
    ...tiere.map(({ id }) => ['tier', id] as const),
  ];
  const [bestand, personen, alleTiere, nachweise] = await Promise.all([
    fahrzeugbestandLaden(tuer, fahrzeug.id),
    tuer.personenListe(),
    tuer.tiereListe(),
    Promise.all(
      besitzer.map(async ([typ, id]) => [id, await tuer.nachweiseListe(typ, id)] as const),
    ),
  ]);
  // The map is keyed by id without the type, so the ids of people and animals must differ from
  // each other.
  return eingabeAus(reise, {
    fahrzeug: bestand,
    personen,
    tiere: alleTiere,
    nachweise: new Map(nachweise),
  });
}

export async function fahrzeugbestandLaden(tuer: Daten, id: string): Promise<Fahrzeugbestand> {
  const [stand, komponenten, nachweise] = await Promise.all([
    tuer.fahrzeugLaden(id),
    tuer.komponentenListe(id),
    tuer.nachweiseListe('fahrzeug', id),
  ]);
  return { stand, komponenten, nachweise };
}
