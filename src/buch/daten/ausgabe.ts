/*
 * Turns a trip into a PDF held in memory. `rizirevovPdf` loads the raw trip, builds the book from
 * it, fetches the photos through `rizirevovBild`, has maps drawn if the book asks for any, and
 * passes all of it to the PDF writer. Both methods are merged into `Daten`, which is how they
 * reach each other and the loaders through `this`.
 */
import type { Bildmittel } from '../../karte/daten/kartenbild/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Bildzahlen } from '../regeln/rizirevov/pdf.ts';

const MAX_BILDSEITE = 1400;

export type Buchdatei = Bildzahlen & {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly name: string;
  readonly mime: string;
};

const buchausgabeDaten = abschnitt({
  /** The photo of an event as JPEG bytes; nothing while it is not on this device. */
  async rizirevovBild(
    ereignisId: string,
    { maxPx }: { readonly maxPx?: number } = {},
  ): Promise<Uint8Array<ArrayBuffer> | null> {
    // An event that is not found and one without file content end alike, in null.
    const inhalt = (await this.ereignisDateiHolen(ereignisId))?.inhalt;
    // With `||`, a `maxPx` of 0 also falls back to 1400.
    return inhalt ? this.jpegAusBlob(new Blob([inhalt]), maxPx || MAX_BILDSEITE) : null;
  },

  /** The book as a file. Photos and maps that cannot be had leave their place to a note. */
  async rizirevovPdf(
    aktivitaetId: string,
    optionen: unknown,
    mittel: Bildmittel = {},
  ): Promise<({ ok: true } & Buchdatei) | { ok: false; fehler: string }> {
    const roh = await this.rizirevovLaden(aktivitaetId);
    if (!roh) return { ok: false, fehler: 'Diese Reise wurde nicht gefunden.' };
    const Rizirevov = await import('../regeln/rizirevov/index.ts');
    // Read once, so that the book and its PDF carry the same date even if midnight passes in
    // between.
    const datum = this.jetztLokal();
    const buch = Rizirevov.bauen(roh, optionen, { datum });
    const fotos: Record<string, Uint8Array> = {};
    // One after another: a decoded photo fills 50 MB.
    for (const bildId of buch.bildIds.slice(0, Rizirevov.MAX_BILDER_PDF)) {
      // A photo that fails is caught here on its own, so it is simply absent from `fotos` and the
      // rest of the book goes on.
      const foto = await this.rizirevovBild(bildId).catch(() => null);
      if (foto) fotos[bildId] = foto;
    }
    // Days without a map yield an empty array, which `flatMap` drops, so only ids remain.
    const tageIds = buch.tage.flatMap(({ tagId, karte }) => (karte ? tagId : []));
    const reise = buch.uebersichtskarte;
    // A book without any map skips the map work altogether and passes null on.
    const mitKarten = reise || tageIds.length > 0;
    const karten = mitKarten
      ? await this.rizirevovKarten(aktivitaetId, {
          ...mittel,
          reise,
          tageIds,
          verborgen: roh.verborgen,
        })
      : null;
    const pdf = Rizirevov.pdf(buch, fotos, { datum, karten });
    // Name and type follow the spread, so they win over fields of the same name in `pdf`.
    return { ok: true, ...pdf, name: Rizirevov.dateiName(buch), mime: 'application/pdf' };
  },
});

type BuchausgabeDaten = typeof buchausgabeDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends BuchausgabeDaten {}
}
