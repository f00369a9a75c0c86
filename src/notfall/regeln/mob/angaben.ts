/** The details of a case. They lie in three maps, so that the private ones can travel encrypted. */
import {
  alsListe,
  gekuerzt,
  istTafel,
  type Rohwerte,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import { BEDINGUNGEN, FELDER } from './felder.ts';

export interface Aenderung {
  readonly feld: string;
  readonly alt: string;
  readonly neu: string;
}

export interface Nachtrag {
  readonly ms: number;
  readonly aenderungen: readonly Aenderung[];
}

const MAX_ZEICHEN = 2000;

/**
 * Merges the three maps into one fresh object. The private ones are spread last, so they win if a
 * key should lie in more than one.
 */
export function angaben(w: Rohwerte): Werte {
  return { ...tafel(w['mobFunk']), ...tafel(w['mobBedingungen']), ...privatVon(w).angaben };
}

/** Lays the changed details over the stored ones. What changes after the end is on record for good. */
export function einarbeiten(
  w: Rohwerte,
  neu: Rohwerte,
  nach: boolean,
  jetztMs: number,
): { werte: Werte; geaendert: true } | { werte: null; geaendert: false } {
  const bisher = angaben(w);
  const [mobFunk, mobBedingungen] = [tafel(w['mobFunk']), tafel(w['mobBedingungen'])];
  const { angaben: geheime, nachtraege } = privatVon(w);
  const aenderungen: Aenderung[] = [];
  for (const { key, label, privat } of FELDER) {
    // A key that is missing in `neu` leaves the detail as it is, whereas one that is there with an
    // empty text clears it.
    if (!Object.hasOwn(neu, key)) continue;
    const roh = neu[key];
    const wert = Array.isArray(roh) ? roh.map(String) : gekuerzt(wertText(roh).trim(), MAX_ZEICHEN);
    const aenderung = { feld: label, alt: wertText(bisher[key]), neu: wertText(wert) };
    if (aenderung.alt === aenderung.neu) continue;
    aenderungen.push(aenderung);
    // 'wind' goes to `mobBedingungen`, 'notruf' to `mobFunk`, and 'wer' to the private map. All
    // three are copies made by `tafel`, so the record passed in stays as it was.
    const offene = BEDINGUNGEN.includes(key) ? mobBedingungen : mobFunk;
    (privat ? geheime : offene)[key] = wert;
  }
  if (aenderungen.length === 0) return { werte: null, geaendert: false };
  // Before the end a change simply replaces the old value; after it the old and new texts are also
  // added behind the earlier addenda, which are carried along in both cases.
  const notiz = {
    angaben: geheime,
    nachtraege: nach ? [...nachtraege, { ms: jetztMs, aenderungen }] : nachtraege,
  };
  return {
    werte: { mobFunk, mobBedingungen, mobAkte: { notiz } } as unknown as Werte,
    geaendert: true,
  };
}

export function nachtraegeVon(w: Rohwerte): readonly Nachtrag[] {
  return privatVon(w).nachtraege;
}

export function wertText(wert: unknown): string {
  return Array.isArray(wert) ? wert.join(', ') : String(wert ?? '');
}

/**
 * Drops addenda whose list of changes is malformed, so that readers can go through `aenderungen`
 * without checking.
 */
function privatVon({ mobAkte }: Rohwerte): { angaben: Werte; nachtraege: readonly Nachtrag[] } {
  const notiz = istTafel(mobAkte) ? tafel(mobAkte['notiz']) : {};
  return {
    angaben: tafel(notiz['angaben']),
    nachtraege: alsListe(notiz['nachtraege']).filter(
      (einer): einer is Nachtrag =>
        istTafel(einer) &&
        Array.isArray(einer['aenderungen']) &&
        einer['aenderungen'].every(istTafel),
    ),
  };
}

function tafel(wert: unknown): Werte {
  return istTafel(wert) ? ({ ...wert } as Werte) : {};
}
