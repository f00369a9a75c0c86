/*
 * Gathers what a device has recorded of one activity into a package, and merges the package of
 * another device into the recordings here. Each kind of recording is a settings document of its
 * own, found by an id made of kind and activity. Merging changes these documents, so a package
 * read before it is out of date and has to be read again.
 */
import * as Fahrt from '../../../cockpit/regeln/fahrt/index.ts';
import { fahrtGelesen, spurGelesen } from '../../../cockpit/regeln/gpsdokumente.ts';
import * as Weg from '../../../karte/regeln/weg.ts';
import type { Daten } from '../../../kern/daten/daten.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { alsTafel, istTafel } from '../../../kern/regeln/werte.ts';
import { wegZusammen } from '../../../notfall/regeln/mob/weg.ts';
import * as Routen from '../../../routen/regeln/routen/index.ts';
import { abdruck, kanonisch } from '../../regeln/abgleich.ts';

export const GPS_ARTEN = ['spur', 'fahrt', 'weg', 'mob'] as const;
export type GpsArt = (typeof GPS_ARTEN)[number];

export type Spurdokumente = { readonly [A in GpsArt]?: Dokument };

/** What a device has recorded of one activity. */
export interface Paket {
  readonly docs: Spurdokumente;
  /** When the latest of its documents was written. */
  readonly stand: string;
  /**
   * Fingerprint of the documents alone. The track run compares it with the one of the last
   * exchange to see whether this device has something to send.
   */
  readonly h: string;
}

/**
 * For `spur` and `ak-1` this gives `gpsspur-ak-1`. The track run cuts the prefix off again with
 * `gps[a-z]+-`, so a kind may consist of lower-case letters only.
 */
export function gpsId<A extends GpsArt>(art: A, aktivitaetId: string) {
  return `gps${art}-${aktivitaetId}` as const;
}

/** Nothing when this device has recorded nothing. */
export async function paketAus({ speicher }: Daten, aktivitaetId: string): Promise<Paket | null> {
  const gelesen = await Promise.all(
    GPS_ARTEN.map(async (art) => {
      const dokument = await speicher.holen('einstellungen', gpsId(art, aktivitaetId));
      // The double brackets survive `flat()` as one pair, and a kind without a document vanishes.
      return dokument ? [[art, dokument] as const] : [];
    }),
  );
  const docs: Spurdokumente = Object.fromEntries(gelesen.flat());
  const staende = Object.values(docs).map(({ geaendertAm }) => String(geaendertAm ?? ''));
  if (staende.length === 0) return null;
  return { docs, stand: staende.sort().at(-1) ?? '', h: abdruck(kanonisch({ docs })) };
}

/** Lays what another device has recorded beside what is here; nothing of either gets lost. */
export async function dazumischen(
  tuer: Daten,
  aktivitaetId: string,
  fremde: Readonly<Record<string, unknown>>,
): Promise<void> {
  for (const art of GPS_ARTEN) {
    const dort = fremde[art];
    // A kind that did not come leaves the document here as it is.
    if (!istTafel(dort)) continue;
    const id = gpsId(art, aktivitaetId);
    // Each kind has a type of its own, and they are merged alike.
    await tuer.einstellungAendern(id, (bisher) => {
      const hier = bisher as Readonly<Record<string, unknown>> | null;
      // A missing stamp becomes an empty text, which sorts before every other, so the later real
      // stamp is kept.
      const staende = [hier?.['geaendertAm'], dort['geaendertAm']].map((am) => String(am ?? ''));
      // Only the recording itself is merged. Among the other fields those from here win over those
      // from there.
      const wert = MISCHEN[art](hier?.[art], dort[art]);
      return {
        ...dort,
        ...hier,
        id,
        aktivitaetId,
        [art]: wert,
        geaendertAm: staende.sort().at(-1),
      } as never;
    });
  }
}

/** From here and from there. Without anything here, what came is only read. */
const MISCHEN: { readonly [A in GpsArt]: (hier: unknown, dort: unknown) => unknown } = {
  spur: (hier, dort) => {
    const fremde = spurGelesen(alsTafel(dort));
    return hier ? Routen.spurZusammen(spurGelesen(alsTafel(hier)), fremde) : fremde;
  },
  fahrt: (hier, dort) => {
    const fremde = fahrtGelesen(alsTafel(dort));
    return hier ? Fahrt.zusammen(fahrtGelesen(alsTafel(hier)), fremde) : fremde;
  },
  weg: (hier, dort) => {
    const fremder = Weg.wegGelesen(alsTafel(dort));
    return hier ? Weg.wegZusammen(alsTafel(hier), fremder) : fremder;
  },
  // Each case is merged by itself, over the cases of both sides. With A here and A and B there, A
  // is merged from both and B has nothing from here to go with.
  mob: (hier, dort) => {
    const [eigene, fremde] = [alsTafel(hier), alsTafel(dort)];
    const faelle = Object.keys({ ...eigene, ...fremde });
    return Object.fromEntries(
      faelle.map((fall) => [fall, wegZusammen(eigene[fall], fremde[fall])]),
    );
  },
};
