/*
 * Turns a trip, or one day of it, into the request for the research service, along with what is
 * shown or kept beside it. The stored data is loaded first and then built into the request. Either
 * a day without its places or a failed build ends in a list of errors instead.
 */
import type { Daten } from '../../kern/daten/daten.ts';
import type { Checkreise } from '../regeln/checkreise.ts';
import { type Checkaktivitaet, checkaktivitaet } from '../regeln/eingabe.ts';
import * as Reisecheck from '../regeln/reisecheck/index.ts';
import { eingabeLaden } from './laden.ts';

export type Checkanfrage = { readonly aktivitaet: Checkaktivitaet } & (
  | { readonly ok: false; readonly fehler: readonly string[] }
  | {
      readonly ok: true;
      /**
       * Both cases carry this list, so it can be read before ok is known.
       */
      readonly fehler: readonly string[];
      readonly anfrage: Reisecheck.Reiseanfrage;
      readonly namen: Readonly<Record<string, string>>;
      readonly vorschau: readonly string[];
      readonly stand: string;
    }
);

const TAG_OHNE_ORTE =
  'Der Tag braucht einen Start- und einen Zielort aus der Ortsliste (Tag ändern).';

export async function anfrageFuer(tuer: Daten, reise: Checkreise): Promise<Checkanfrage> {
  const aktivitaet = checkaktivitaet(reise);
  const eingabe = await eingabeLaden(tuer, reise);
  // The request would take the area of the trip in place of a day's places.
  if (reise.tag && eingabe.wegpunkte.length < 2) {
    return { ok: false, fehler: [TAG_OHNE_ORTE], aktivitaet };
  }
  const gebaut = Reisecheck.anfrageBauen(eingabe);
  if (!gebaut.ok) return { ...gebaut, aktivitaet };
  const { anfrage } = gebaut;
  // The preview and the fingerprint come from the very request that is handed back, so the three
  // cannot drift apart.
  return {
    ...gebaut,
    aktivitaet,
    vorschau: Reisecheck.vorschau(anfrage),
    stand: Reisecheck.fingerabdruck(anfrage),
  };
}
