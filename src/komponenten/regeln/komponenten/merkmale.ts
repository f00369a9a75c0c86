/*
 * Reads the technical features out of a component's values, puts them into words, and builds the
 * lists of feature names and units. `merkmalzeilen` brings the raw value into rows of texts, on
 * which the search by name relies. The two lists each pass a built-in template and the stored
 * document to `offeneListe`. Rows and lists are joined by text alone, so a row can be read without
 * either list.
 */
import { gleichText } from '../../../kern/regeln/sortierung.ts';
import { alsListe, alsText, istTafel, type Rohwerte } from '../../../kern/regeln/werte.ts';
import {
  type Benannt,
  benannt,
  type Gespeichert,
  type Listendokument,
  type Listeneintrag,
  offeneListe,
} from '../offeneListe.ts';

export const MERKMALE_DOK = 'merkmale';
export const EINHEITEN_DOK = 'einheiten';

export const MAX_MERKMAL = 60;

/** A technical feature of a component. It names its unit by text, never by the list's key. */
export type Merkmalzeile = { name: string; wert: string; einheit?: string; bezug?: string };

/** A name in the list of features, with the unit and the reference quantity that it suggests. */
export type Merkmal = Benannt & { readonly einheit: string; readonly bezug: string };

/**
 * `Partial` because a stored entry may lack its unit and reference quantity; `merkmaleListe` puts
 * empty texts in their place.
 */
export type MerkmaleDokument = Listendokument<Benannt & Partial<Merkmal>>;
export type EinheitenDokument = Listendokument<Benannt>;

/**
 * Adds the types of both documents to the shared `Dokumente`, under the same names as the two
 * constants above.
 */
declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    merkmale: MerkmaleDokument;
    einheiten: EinheitenDokument;
  }
}

/**
 * The template knows only a name, so `benannt` first makes `wert` and `label` from it; unit and
 * reference quantity are carried along.
 */
export function merkmaleListe(dok: Gespeichert<MerkmaleDokument>): Listeneintrag<Merkmal>[] {
  const vorlage = MERKMAL_VORLAGE.map(({ name, ...rest }) => ({ ...benannt(name), ...rest }));
  return offeneListe(vorlage, dok, ({ wert, label, einheit, bezug }) => ({
    wert,
    label,
    einheit: einheit ?? '',
    bezug: bezug ?? '',
  }));
}

export function einheitenListe(dok: Gespeichert<EinheitenDokument>): Listeneintrag[] {
  return offeneListe(EINHEITEN_VORLAGE.map(benannt), dok, ({ wert, label }) => ({ wert, label }));
}

/**
 * Raw values may have any shape: list members that are no tables are dropped, and the remaining
 * ones keep their order.
 */
export function merkmalzeilen(werte: Rohwerte | null | undefined): Merkmalzeile[] {
  return alsListe(werte?.['merkmale'])
    .filter(istTafel)
    .map((zeile) => ({
      name: alsText(zeile['name']),
      wert: alsText(zeile['wert']),
      einheit: alsText(zeile['einheit']),
      bezug: alsText(zeile['bezug']),
    }));
}

/** The first feature of that name. */
export function merkmalVon(werte: Rohwerte | null | undefined, name: string): Merkmalzeile | null {
  return merkmalzeilen(werte).find((zeile) => gleichText(zeile.name, name)) ?? null;
}

/** Such as „8 l, bezogen auf 100 km“. */
export function merkmalWert({ wert, einheit, bezug }: Merkmalzeile): string {
  // An empty unit or reference quantity takes its separator with it, so „110“ with „kW“ gives „110
  // kW“ and a bare „Dacron“ stays as it is.
  return `${wert}${einheit ? ` ${einheit}` : ''}${bezug ? `, bezogen auf ${bezug}` : ''}`;
}

export function merkmalText(zeile: Merkmalzeile): string {
  return `${zeile.name}: ${merkmalWert(zeile)}`;
}

/**
 * „Verbrauch“ suggests „l“ per „Betriebsstunde“; entries such as „Material“ have no unit and
 * suggest nothing.
 */
export const MERKMAL_VORLAGE: readonly ReturnType<typeof vorlage>[] = [
  vorlage('Leistung', 'kW'),
  vorlage('Hubraum', 'cm³'),
  vorlage('Drehzahl', '1/min'),
  vorlage('Verbrauch', 'l', 'Betriebsstunde'),
  vorlage('Tankinhalt', 'l'),
  vorlage('Kapazität', 'Ah'),
  vorlage('Spannung', 'V'),
  vorlage('Stromstärke', 'A'),
  vorlage('Gewicht', 'kg'),
  vorlage('Länge', 'mm'),
  vorlage('Durchmesser', 'mm'),
  vorlage('Druck', 'bar'),
  vorlage('Ölmenge', 'l'),
  vorlage('Auftrieb', 'N'),
  vorlage('Reffart'),
  vorlage('Reffstufen'),
  vorlage('Segelfläche', 'm²'),
  vorlage('Material'),
  vorlage('Masthöhe', 'm'),
];

/**
 * The text is split at every blank, so a unit that contains a blank cannot be added this way.
 */
export const EINHEITEN_VORLAGE: readonly string[] =
  'kW PS l ml kg g bar V A Ah W N mm cm m m² cm³ l/h 1/min °C Stück Prozent'.split(' ');

function vorlage(name: string, einheit = '', bezug = '') {
  return { name, einheit, bezug } as const;
}
