import type { Dokument } from './saetze.ts';

/**
 * The settings of this device, its sign-in and its state of synchronisation. It never leaves the
 * device. Each owner declares its own fields here by merging.
 */
export interface GeraetDokument extends Dokument {
  readonly id: 'geraet';
  readonly geraetId?: string;
  readonly knoepfe?: unknown;
  readonly anzeigeEinheit?: unknown;
  readonly cockpitSeite?: unknown;
  readonly kontoToken?: string | null;
  readonly geheimWort?: string | null;
  readonly reisecheckToken?: string | null;
  readonly leihSchluessel?: {
    readonly privat?: string | null;
    readonly [feld: string]: unknown;
  } | null;
}

declare module './saetze.ts' {
  interface Dokumente {
    geraet: GeraetDokument;
  }
}

export type Anzeigeeinheit = 'km' | 'sm';

/** The unit of a device without a setting of its own. */
export const EINHEIT_STANDARD: Anzeigeeinheit = 'km';

type Geheimnisse = Record<string, string>;

const GEHEIME_FELDER = ['kontoToken', 'geheimWort', 'reisecheckToken'] as const;
const LEIH_PRIVAT = 'leihSchluessel.privat';

/** Splits the device document into what the store may hold and the secrets that it must not. */
export function geheimnisseTrennen(geraet: GeraetDokument): {
  readonly offen: GeraetDokument;
  readonly geheim: Geheimnisse;
} {
  const offen: Record<string, unknown> = { ...geraet };
  const geheim: Geheimnisse = {};
  for (const feld of GEHEIME_FELDER) {
    const wert = geraet[feld];
    if (wert) geheim[feld] = wert;
    delete offen[feld];
  }
  if (geraet.leihSchluessel) {
    const { privat, ...oeffentlich } = geraet.leihSchluessel;
    if (privat) geheim[LEIH_PRIVAT] = privat;
    offen['leihSchluessel'] = oeffentlich;
  }
  return { offen: offen as GeraetDokument, geheim };
}

/** Fills the secrets in. One that an older version left in the document itself is kept. */
export function geheimnisseEinsetzen(offen: GeraetDokument, geheim: Geheimnisse): GeraetDokument {
  const ergebnis: Record<string, unknown> = { ...offen };
  for (const feld of GEHEIME_FELDER) {
    if (geheim[feld]) ergebnis[feld] = geheim[feld];
  }
  if (offen.leihSchluessel && geheim[LEIH_PRIVAT]) {
    ergebnis['leihSchluessel'] = { ...offen.leihSchluessel, privat: geheim[LEIH_PRIVAT] };
  }
  return ergebnis as GeraetDokument;
}
