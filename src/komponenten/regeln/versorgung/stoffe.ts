import { gleichText } from '../../../kern/regeln/sortierung.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import {
  type Benannt,
  benannt,
  type Gespeichert,
  type Listendokument,
  type Listeneintrag,
  offeneListe,
} from '../offeneListe.ts';

export const STOFFE_DOK = 'stoffe';
export const MAX_STOFF = 30;

/** Electricity is a substance like the others, but it has a voltage and never a tank. */
export const STROM = 'Strom';

/** Tanks that hold one of these are filled and emptied, not refuelled. */
export const WASSER_STOFFE = Object.freeze([
  'Frischwasser',
  'Grauwasser',
  'Schwarzwasser (Fäkalien)',
  'Chemietoilette',
]);

export const STOFF_VORLAGE = Object.freeze([
  'Diesel',
  'Benzin',
  'Gas (Flüssiggas)',
  'Erdgas (CNG)',
  'Methanol',
  STROM,
  ...WASSER_STOFFE,
]);

/** What one tap can put into a component that looks like a water tank. */
export const WASSERTANK_STOFFE = [
  { stoff: 'Frischwasser', kurz: 'Frischwasser' },
  { stoff: 'Grauwasser', kurz: 'Grauwasser' },
  { stoff: 'Schwarzwasser (Fäkalien)', kurz: 'Schwarzwasser' },
] as const;

/** Kilograms per litre. */
export const DICHTE_VORLAGE: Dichten = Object.freeze({ 'Gas (Flüssiggas)': 0.51 });

/** By the name of the substance; null where the user has cleared the template's value. */
type Dichten = Readonly<Record<string, number | null>>;

export type Stoff = Listeneintrag & { readonly dichte: number | null };
export type StoffeDokument = Listendokument<Benannt> & { readonly dichten?: Dichten };

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    stoffe: StoffeDokument;
  }
}

export function stoffeListe(dok: Gespeichert<StoffeDokument>): Stoff[] {
  return offeneListe(STOFF_VORLAGE.map(benannt), dok, ({ wert, label }) => ({ wert, label })).map(
    (stoff) => ({ ...stoff, dichte: stoffDichte(dok, stoff.label) }),
  );
}

export function stoffDichte(dok: Gespeichert<StoffeDokument>, label: unknown): number | null {
  const dichte = { ...DICHTE_VORLAGE, ...(istTafel(dok?.dichten) && dok.dichten) }[String(label)];
  return typeof dichte === 'number' && dichte > 0 ? dichte : null;
}

export function istStrom(stoff: unknown): boolean {
  return gleichText(stoff, STROM);
}

export function istWasserStoff(stoff: unknown): boolean {
  return WASSER_STOFFE.some((wasser) => gleichText(wasser, stoff));
}
