/*
 * Gathers what the map of a trip or of one day has to show, has it drawn as a JPEG and stores it
 * under an id made of trip and day. For a document, `rizirevovKarten` takes the stored picture if
 * it leaves out what is hidden now; otherwise `kartenbildErzeugen` loads the data, draws and
 * saves. The ids hidden at the time of drawing are stored with the picture, and the later choice
 * rests on them. The methods reach each other and the store through `this`, and the declaration at
 * the end adds them to the type `Daten`.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { alsListe } from '../../kern/regeln/werte.ts';
import { verborgeneDaten, verborgeneKennungen } from '../../logbuch/regeln/geladen.ts';
import * as Bild from '../regeln/kartenbild.ts';
import { wegOhne } from '../regeln/weg.ts';
import * as Kartenbild from './kartenbild/index.ts';

export interface FertigesBild {
  /** A JPEG picture. */
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly hatHintergrund: boolean;
  readonly beschriftung: string;
}

interface GespeichertesBild extends FertigesBild {
  readonly erstelltAm: string | null;
  /**
   * Ids that were hidden when the picture was drawn. They come unchecked from the store and are
   * only compared.
   */
  readonly verborgen: readonly unknown[];
}

interface Buchauftrag extends Kartenbild.Bildmittel {
  readonly reise?: boolean;
  readonly tageIds?: readonly string[];
  /** A stored picture is used however old it is, unless this is set. */
  readonly neu?: boolean;
  /** What is hidden now: a picture from before may still show it. */
  readonly verborgen?: readonly string[];
}

interface Bildangaben extends Partial<Omit<FertigesBild, 'bytes'>> {
  readonly verborgen?: readonly string[];
}

/** Without a day it is the whole trip. */
type TagId = string | null | undefined;

const JPEG = 'image/jpeg';

/** One picture for a trip and one for each of its days, kept so that documents need not draw again. */
const kartenbilderDaten = abschnitt({
  async kartenbildDaten(
    aktivitaetId: string,
    tagId?: TagId,
  ): Promise<(Bild.Bilddaten & { verborgen: readonly string[] }) | Bild.KeinBild> {
    // A day's own map data may fail: `null` then goes to `tagesbilddaten` and the picture is still
    // attempted.
    const [logbuch, geplant] = await Promise.all([
      this.logbuchLaden(aktivitaetId),
      tagId ? this.tagKartenDaten(tagId).catch(() => null) : null,
    ]);
    const kd = logbuch && (await this.kartenDaten(logbuch));
    if (!logbuch || !kd?.ok) return { ok: false, grund: 'Diese Reise wurde nicht gefunden.' };
    const verborgen = verborgeneKennungen(logbuch.abschnitte);
    if (!tagId) {
      // The picture leaves the house with a document.
      const weg = wegOhne(kd.weg, verborgeneDaten(logbuch.abschnitte));
      return { ...Bild.bilddaten({ ...kd, weg }), verborgen };
    }
    const tag = logbuch.abschnitte.find(({ objekt }) => objekt.id === tagId);
    if (!tag) return { ok: false, grund: 'Dieser Tag wurde nicht gefunden.' };
    // Counts visible days only, from 1: if the first of three days is hidden, the second gets 1. A
    // hidden day is not found, so -1 + 1 gives it 0.
    const nr = logbuch.abschnitte.filter(({ ausgeblendet }) => !ausgeblendet).indexOf(tag) + 1;
    const { datum } = tag.aktuell.werte;
    const bild = Bild.tagesbilddaten(kd, { nr, datum }, geplant?.ok ? geplant : null);
    return { ...bild, verborgen };
  },

  async kartenbildSichern(
    aktivitaetId: string,
    tagId: TagId,
    bytes: FertigesBild['bytes'],
    { hatHintergrund = false, beschriftung = '', verborgen = [] }: Bildangaben = {},
  ): Promise<{ ok: true }> {
    // `groesse` must be the byte length of this very content, since `kartenbildHolen` compares the
    // two before it believes `verborgen`.
    await this.speicher.speichern('ereignisdateien', {
      id: Bild.kartenbildId(aktivitaetId, tagId),
      ereignisId: Bild.kartenbildKennung(aktivitaetId, tagId),
      name: 'Karte.jpg',
      mime: JPEG,
      groesse: bytes.length,
      inhalt: new Blob([bytes], { type: JPEG }),
      erstelltAm: this.jetzt(),
      hatHintergrund,
      beschriftung,
      verborgen,
      kartenbild: true,
    });
    return { ok: true };
  },

  async kartenbildHolen(aktivitaetId: string, tagId?: TagId): Promise<GespeichertesBild | null> {
    const satz = await this.speicher.holen(
      'ereignisdateien',
      Bild.kartenbildId(aktivitaetId, tagId),
    );
    if (!satz?.inhalt) return null;
    const { inhalt, hatHintergrund = false, beschriftung = '', erstelltAm = null } = satz;
    // Wrapping the content in a new Blob lets it be read alike whether it was stored as a Blob or
    // as a buffer.
    const bytes = new Uint8Array(await new Blob([inhalt]).arrayBuffer());
    if (bytes.length === 0) return null;
    // The account may have brought word of another device's picture before the picture itself.
    const verborgen = bytes.length === satz.groesse ? alsListe(satz.verborgen) : [];
    return { bytes, hatHintergrund, beschriftung, erstelltAm, verborgen };
  },

  async kartenbildErzeugen(
    aktivitaetId: string,
    tagId?: TagId,
    mittel: Kartenbild.Bildmittel = {},
  ): Promise<({ ok: true } & FertigesBild) | Bild.KeinBild> {
    const inhalt = await this.kartenbildDaten(aktivitaetId, tagId);
    if (!inhalt.ok) return inhalt;
    // `inhalt` is spread last, so the trip's data win over a drawing option of the same name.
    const bild = await Kartenbild.erzeugen({ ...mittel, ...inhalt });
    if (!bild.ok) return bild;
    const { bytes, hatHintergrund, quelle } = bild;
    const beschriftung = Bild.beschriftung(inhalt, hatHintergrund ? quelle : null, this.jetzt());
    const { verborgen } = inhalt;
    const angaben = { hatHintergrund, beschriftung, verborgen };
    // On a full device it is drawn anew the next time.
    await this.vorbereitenWennPlatz(() =>
      this.kartenbildSichern(aktivitaetId, tagId, bytes, angaben),
    );
    // The picture is returned whether or not there was room to keep it.
    return { ok: true, hatHintergrund, beschriftung, bytes };
  },

  /** One picture after the other, so that no two of them ask for tiles side by side. */
  async rizirevovKarten(aktivitaetId: string, auftrag: Buchauftrag = {}) {
    const { reise: mitReise, tageIds = [], neu, verborgen = [], ...mittel } = auftrag;
    let ohneBild = 0;
    const bildFuer = async (tagId: TagId): Promise<FertigesBild | null> => {
      const gespeichert = neu ? null : await this.kartenbildHolen(aktivitaetId, tagId);
      // Wanted `['a', 'b']`: a picture stored with `['a']` is drawn anew, one with `['a', 'b',
      // 'c']` is used although `c` may be visible again. With nothing to hide, any stored picture
      // will do.
      if (gespeichert && verborgen.every((id) => gespeichert.verborgen.includes(id))) {
        return gespeichert;
      }
      // A failed drawing becomes `null` and is counted, so that the remaining days still get their
      // pictures.
      const bild = await this.kartenbildErzeugen(aktivitaetId, tagId, mittel).catch(() => null);
      if (bild?.ok) return bild;
      ohneBild++;
      return null;
    };
    // A trip picture nobody asked for is `null` too, but does not count in `ohneBild`.
    const reise = mitReise ? await bildFuer(null) : null;
    const tage: Record<string, FertigesBild | null> = {};
    for (const tagId of tageIds) tage[tagId] = await bildFuer(tagId);
    return { reise, tage, ohneBild };
  },
});

type KartenbilderDaten = typeof kartenbilderDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KartenbilderDaten {}
}
