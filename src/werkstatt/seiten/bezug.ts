/*
 * Loads the vehicle or component that a deadline or case hangs on, and derives its name and its
 * breadcrumbs from the same loaded object.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { type Krume, krumen } from '../../kern/seiten/rahmen.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { wegZu } from '../../komponenten/seiten/krumen.ts';
import type { Bezug } from '../regeln/bezug.ts';

/** What a form creates something for: the vehicle or the component of its address. */
export async function bezugHolen(anKomponente: boolean, id: string): Promise<Bezug | null> {
  if (!anKomponente) return daten().bezugLaden({ fahrzeugId: id });
  const geladen = await daten().komponenteLaden(id);
  // A component that is not found passes on as an empty result. Otherwise its state is added as
  // komponenteAktuell, the field by which bezugName tells a component from a vehicle.
  return geladen && { ...geladen, komponenteAktuell: geladen.aktuell };
}

export function bezugName({ fahrzeugAktuell, komponenteAktuell }: Bezug): string {
  return nameVon({ aktuell: komponenteAktuell ?? fahrzeugAktuell });
}

export function bezugKrumen(bezug: Bezug, ...weitere: Krume[]): HTMLElement {
  return krumen([...wegZu(bezug), ...weitere]);
}
