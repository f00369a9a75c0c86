/*
 * Binds one activity's id to the two calls that store a map choice; `daten()` is asked anew at
 * each call.
 */
import { daten } from '../../kern/seiten/zustand.ts';
import type { Wahlspeicher } from './kartenansicht/zustand.ts';

export function kartenWahlSpeichern(id: string): Wahlspeicher {
  return {
    aktivitaet: (wahl) => daten().kartenWahlAktivitaet(id, wahl),
    generell: (wahl) => daten().kartenWahlGenerell(wahl, id),
  };
}
