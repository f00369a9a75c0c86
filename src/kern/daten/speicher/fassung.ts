// What a version has derived counts for that version alone. Each write marks with its own version what it
// leaves (`markenWeiter`), and whoever finds another one there derives anew. A window of an older version
// may go on beside a newer one for days: it knows other subjects, so its marks don't name all that a write
// has changed for the newer one.
import { OBJEKTTYPEN } from '../../regeln/verlauf.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import {
  ABGELEITET,
  ABSCHRIFT,
  ALLES,
  LOGBUCH,
  letzteMarke,
  type Marken,
  markenAb,
  markenId,
  NEUESTER_STAND,
  neueMarken,
  vonDieserFassung,
  vorratsthema,
} from './marken.ts';
import { GESICHTET } from './notizen.ts';
import { GEHALTENE } from './schema.ts';
import { nurTageBehalten } from './spaetesterTag.ts';

export const MIT_STAENDEN = OBJEKTTYPEN.filter((typ) => typ !== 'ereignis');
export const ALLE_MARKEN = [ALLES, LOGBUCH, ...GEHALTENE.map(vorratsthema), ...MIT_STAENDEN].map(
  markenId,
);

export function markenLesen(vorgang: IDBTransaction, id: string): Promise<Marken | undefined> {
  return ergebnisVon(vorgang.objectStore('einstellungen').get(id));
}

/** Whether what stands derived on the device is of this version, and no other one has written since. */
export async function giltAbgeleitetes(vorgang: IDBTransaction): Promise<boolean> {
  return vonDieserFassung(await markenLesen(vorgang, markenId(ALLES)));
}

/** The marks of a subject, as they count in memory. */
export async function geltendeMarken(
  vorgang: IDBTransaction,
  id: string,
): Promise<Marken | undefined> {
  const [marken, alles] = await Promise.all([
    markenLesen(vorgang, id),
    markenLesen(vorgang, markenId(ALLES)),
  ]);
  return !alles || vonDieserFassung(alles) ? marken : nachFremden(id, alles);
}

/** Before each write: makes the device this version's own. On a full one only deleting is possible. */
export async function uebernehmen(vorgang: IDBTransaction, voll: boolean): Promise<void> {
  const alles = await markenLesen(vorgang, markenId(ALLES));
  if (vonDieserFassung(alles)) return;
  const ablage = vorgang.objectStore('einstellungen');
  for (const anfang of [markenId(''), ABSCHRIFT, NEUESTER_STAND, GESICHTET]) {
    ablage.delete(bereichAb(anfang));
  }
  if (voll) {
    ablage.delete(bereichAb(ABGELEITET));
    return;
  }
  for (const id of ALLE_MARKEN) ablage.put(alles ? nachFremden(id, alles) : neueMarken(id));
  await nurTageBehalten(vorgang);
}

/** Tells whether another version has written last. Without any marks the store is new, or was full. */
export async function beimStartUebernehmen(db: IDBDatabase): Promise<boolean> {
  const alles = await markenLesen(db.transaction('einstellungen'), markenId(ALLES));
  if (vonDieserFassung(alles)) return false;
  const vorgang = db.transaction('einstellungen', 'readwrite', { durability: 'relaxed' });
  await Promise.all([
    uebernehmen(vorgang, false),
    abgeschlossen(vorgang, 'Speichern abgebrochen.'),
  ]);
  return alles !== undefined;
}

/**
 * After each write of another version everything may be different. What is read after it is good until the
 * next one, whoever that is of.
 */
function nachFremden(id: string, alles: Marken): Marken {
  return markenAb(id, `fremd:${letzteMarke(alles)}`);
}
