/*
 * Turns an already parsed machine-readable zone into candidates in the shared `felder`. Names have
 * no check digit here and enter at a fixed 75, while dates and the number enter at 97 when theirs
 * agrees and far lower otherwise.
 */
import { einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import type { Maschinenzeile } from '../maschinenzeile.ts';
import { ersteGrossgeschrieben } from '../namen.ts';

/** Adds the values of the machine-readable zone, the surest of all where its check digits agree. */
export function zoneEinfuegen(
  felder: Kandidaten,
  zone: Maschinenzeile,
  falsch = 'Prüfziffer der Maschinenzeile stimmt nicht.',
): void {
  const { nummer, geburt, ablauf, nachname, vorname, abgeschnitten, pruefziffern } = zone;
  const name = (rolle: string, wert: string | undefined, hinweis: string, mehr = {}) => {
    const gezeigt = ersteGrossgeschrieben(wert ?? '');
    const neuer = { ...kandidat(gezeigt, 75, 'mrz', true, hinweis), ...mehr };
    if (gezeigt) einsKandidat(felder, rolle, neuer);
  };
  // An undefined result counts like a failed one: the value is still entered, but at `sonst`,
  // unverified and with `falsch` as its hint.
  const geprueft = (rolle: string, wert: string, stimmt: boolean | undefined, sonst: number) => {
    const hinweis = stimmt ? 'Prüfziffer der Maschinenzeile stimmt.' : falsch;
    const gelesen = kandidat(wert, stimmt ? 97 : sonst, 'mrz', !!stimmt, hinweis);
    einsKandidat(felder, rolle, { ...gelesen, geprueft: !!stimmt });
  };
  name('nachname', nachname, 'Aus der Maschinenzeile (dort steht ß als „SS“).');
  name('vorname', vorname, 'Aus der Maschinenzeile.', abgeschnitten && { abgeschnitten });
  if (geburt) geprueft('geburtsdatum', geburt, pruefziffern.geburt, 45);
  if (ablauf) geprueft('gueltigBis', ablauf, pruefziffern.ablauf, 45);
  // A number of any other length is left out altogether, even if its check digit agrees.
  if (nummer?.length === 9) geprueft('nummer', nummer, pruefziffern.nummer, 40);
}
