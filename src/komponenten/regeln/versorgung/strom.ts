// A vehicle keeps no list of its electric networks: they follow from the voltages of its consumers.
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { labelVon } from '../../../kern/regeln/feld.ts';
import {
  type Benannt,
  benannt,
  type Gespeichert,
  type Listendokument,
  type Listeneintrag,
  nachName,
  offeneListe,
} from '../offeneListe.ts';

export const SPANNUNGEN_DOK = 'spannungen';
export const MAX_SPANNUNG = 20;

export type Stromart = 'gleich' | 'wechsel';
type MitArt = Benannt & { readonly art: Stromart };
export type Spannung = Listeneintrag<MitArt>;
export type SpannungenDokument = Listendokument<MitArt>;

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    spannungen: SpannungenDokument;
  }
}

export const SPANNUNG_ARTEN = [
  { wert: 'gleich', label: 'Gleichstrom' },
  { wert: 'wechsel', label: 'Wechselstrom' },
] as const;

export const SPANNUNG_VORLAGE = [
  { label: '12 V', art: 'gleich' },
  { label: '24 V', art: 'gleich' },
  { label: '110/120 V', art: 'wechsel' },
  { label: '220/230/240 V', art: 'wechsel' },
  { label: '380/400 V', art: 'wechsel' },
] as const;

/** Where the current comes from is chosen at each switch-on and kept with the run. */
export const STROM_QUELLEN: readonly MitArt[] = [
  { wert: 'landstrom', label: 'Landstrom', art: 'wechsel' },
  { wert: 'generator', label: 'Generator', art: 'wechsel' },
  { wert: 'wechselrichter', label: 'Wechselrichter', art: 'wechsel' },
  { wert: 'batterie', label: 'Batterie', art: 'gleich' },
];

/** The source that a component with this `stromRolle` is a device of. A fuel cell is none. */
export const ROLLE_ZU_QUELLE: Readonly<Record<string, string>> = {
  generator: 'generator',
  wechselrichter: 'wechselrichter',
};

/** What a sensor can deliver for a component; never typed and never computed. */
export const MESSWERT_ARTEN = [
  { wert: 'ladezustand', label: 'Ladezustand', einheit: 'Prozent' },
  { wert: 'zaehlerstand', label: 'Zählerstand Strom', einheit: 'kWh' },
  { wert: 'spannung', label: 'Spannung', einheit: 'V' },
] as const;

export function spannungenListe(dok: Gespeichert<SpannungenDokument>): Spannung[] {
  const vorlage = SPANNUNG_VORLAGE.map(({ label, art }): MitArt => ({ ...benannt(label), art }));
  return offeneListe(vorlage, dok, ({ wert, label, art }): MitArt => {
    return { wert, label, art: art === 'gleich' ? 'gleich' : 'wechsel' };
  });
}

export function spannungArt(liste: readonly Spannung[], name: unknown): Stromart | null {
  return nachName(liste, name)?.art ?? null;
}

export function stromartLabel(art: Stromart): string {
  return SPANNUNG_ARTEN[art === 'gleich' ? 0 : 1].label;
}

export function stromQuellenFuer(art: Stromart | null): Wahl[] {
  return STROM_QUELLEN.filter((quelle) => quelle.art === art).map(({ wert, label }) => ({
    wert,
    label,
  }));
}

export function stromQuelleLabel(wert: unknown): string | null {
  return labelVon(STROM_QUELLEN, wert);
}
