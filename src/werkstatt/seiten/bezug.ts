import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { type Krume, krumen } from '../../kern/seiten/rahmen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Bezug } from '../regeln/bezug.ts';

/** What a form creates something for: the vehicle or the component of its address. */
export async function bezugHolen(anKomponente: boolean, id: string): Promise<Bezug | null> {
  if (!anKomponente) return daten().bezugLaden({ fahrzeugId: id });
  const geladen = await daten().komponenteLaden(id);
  return geladen && { ...geladen, komponenteAktuell: geladen.aktuell };
}

export function bezugName({ fahrzeugAktuell, komponenteAktuell }: Bezug): string {
  return nameVon({ aktuell: komponenteAktuell ?? fahrzeugAktuell });
}

export function bezugAdresse({ fahrzeug, komponente }: Bezug): string {
  return komponente ? `#/komponente/${enc(komponente.id)}` : `#/fahrzeug/${enc(fahrzeug.id)}`;
}

export function bezugKrumen(bezug: Bezug, ...weitere: Krume[]): HTMLElement {
  const fahrzeug = { ...bezug, komponente: null, komponenteAktuell: null };
  const stufen = bezug.komponente ? [fahrzeug, bezug] : [fahrzeug];
  return krumen([
    ...WEG_FAHRZEUGE,
    ...stufen.map((s): Krume => [bezugName(s), bezugAdresse(s)]),
    ...weitere,
  ]);
}
