/** The copy of a vehicle's own proofs that its borrower takes along. */
import type { Datei, SatzVon } from '../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { alsListe, alsText, istTafel, type Werte } from '../../kern/regeln/werte.ts';
import { bytesHier } from '../../papiere/regeln/datei.ts';
import type { EigenerNachweis } from '../../papiere/regeln/nachweis.ts';
import { ausgefuellte } from './papiere.ts';
import { stabilJson } from './stabilJson.ts';

const PAPIERE_HOECHSTENS = 50;
/** A larger file does not travel between owner and borrower. */
export const PAPIER_MAX_BYTES = 20 * 1024 * 1024;

export type Dateiangabe = Pick<Datei, 'name' | 'mime' | 'groesse'>;
export type Scan = SatzVon<'nachweisdateien'>;

export interface Papier {
  readonly art: Werte;
  readonly werte: Werte;
  readonly datei: Dateiangabe | null;
  /** The file that goes along; it stays out of the description. */
  readonly quelle: Scan | null;
}

export interface Papiere {
  readonly papiere: readonly Papier[];
  /** Whether this device has all that belongs to them. */
  readonly vollstaendig: boolean;
}

/** `scanVon` finds the file record of a proof. */
export function gepackt(
  nachweise: readonly EigenerNachweis[],
  scanVon: (nachweisId: string) => Scan | null,
): Papiere {
  const gewaehlte = nachweise
    .toSorted((a, b) => vergleicheTexte(a.nachweis.id, b.nachweis.id))
    .slice(0, PAPIERE_HOECHSTENS)
    .map((stand) => ({ stand, scan: scanVon(stand.nachweis.id) }));
  return {
    papiere: gewaehlte.map(({ stand: { art, aktuell }, scan }) => {
      const quelle = scan && reisefertig(scan) ? scan : null;
      return {
        art: artFuerAndere(art.aktuell.werte),
        werte: ausgefuellte(aktuell.werte),
        datei: quelle && dateiangabe(quelle),
        quelle,
      };
    }),
    vollstaendig: gewaehlte.every(
      ({ stand, scan }) => !fehltHier(stand, scan) && (!scan || reisefertig(scan)),
    ),
  };
}

/** The same papers without their files, for a service that keeps none. */
export function ohneDateien({ papiere, vollstaendig }: Papiere): Papiere {
  return {
    papiere: papiere.map((papier) => ({ ...papier, datei: null, quelle: null })),
    vollstaendig: vollstaendig && papiere.every(({ quelle }) => !quelle),
  };
}

/**
 * What the state of a copy is told by. Any change of it, the file of a paper or the key that it is
 * sealed for leads to another text.
 */
export function standtext({ papiere, vollstaendig }: Papiere, fingerabdruck: string): string {
  const beschreibung = papiere.map(({ quelle, ...papier }) => ({
    ...papier,
    id: quelle?.id ?? null,
  }));
  return `${fingerabdruck}|${vollstaendig}|${stabilJson(beschreibung)}`;
}

/** Something of the proof is on another device only: sealed values, or the content of its file. */
export function fehltHier({ nachweis, aktuell }: EigenerNachweis, scan: Scan | null): boolean {
  const versiegelt = 'geheim' in nachweis || 'geheim' in aktuell;
  return versiegelt || (Boolean(scan || aktuell.werte['dateiName']) && !bytesHier(scan?.inhalt));
}

/** Whether the file can go along. */
export function reisefertig({ inhalt }: Scan): boolean {
  const bytes = bytesHier(inhalt);
  return bytes > 0 && bytes <= PAPIER_MAX_BYTES;
}

/** What of a kind a reader needs who doesn't have it. */
export function artFuerAndere(werte: Werte): Werte {
  const { bezeichnung = null, hatAblauf = null, gemeinsam, ohne, felder } = werte;
  return {
    bezeichnung,
    gehoertZu: 'fahrzeug',
    hatAblauf,
    gemeinsam: gemeinsam ?? {},
    ohne: ohne ?? [],
    felder: felder ?? [],
  };
}

export function dateiangabe({ name, mime, groesse }: Dateiangabe): Dateiangabe {
  return { name, mime, groesse };
}

/** The papers as another person's device has described them; what is none is left out. */
export function papiereAus(
  json: unknown,
): (Omit<Papier, 'quelle'> & { readonly nr: number | null })[] {
  const papiere = istTafel(json) ? alsListe(json['papiere']) : [];
  return papiere.filter(istTafel).flatMap(({ art, werte, datei }) => {
    if (!istTafel(art) || !istTafel(werte)) return [];
    const nr = istTafel(datei) && Number.isSafeInteger(datei['nr']) ? Number(datei['nr']) : null;
    return [{ art: art as Werte, werte: werte as Werte, datei: dateiangabeAus(datei), nr }];
  });
}

export function dateiangabeAus(roh: unknown): Dateiangabe | null {
  if (!istTafel(roh)) return null;
  const groesse = Number(roh['groesse']);
  return {
    name: alsText(roh['name']) || 'Datei',
    mime: alsText(roh['mime']),
    groesse: Number.isSafeInteger(groesse) ? groesse : 0,
  };
}
