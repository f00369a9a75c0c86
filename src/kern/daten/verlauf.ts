import type { Feld, Werte } from '../regeln/feld.ts';
import { neueId, praefixVon } from '../regeln/kennung.ts';
import { gruppiere } from '../regeln/listen.ts';
import type { Satz } from '../regeln/saetze.ts';
import type { Tabelle } from '../regeln/tabellen.ts';
import {
  aenderungenUeberlegen,
  type Geladen,
  neuerVerlaufEintrag,
  neuester,
  type Objekt,
  type Objekttyp,
  type Stand,
  sammle,
  unterschiedeFelder,
  type VerlaufEintrag,
  verlaufAus,
} from '../regeln/verlauf.ts';
import { abschnitt } from './daten.ts';
import { nacheinander } from './nacheinander.ts';
import type { Schreibeintrag, Speicher } from './speicher/index.ts';

/** Objects whose values live in numbered entries of the store `verlaeufe`. */
const verlaufDaten = abschnitt({
  /** Writes base record and first entry together; the caller has checked the values. */
  async mitVerlaufAnlegen(
    tabelle: Tabelle,
    typ: Objekttyp,
    praefix: string,
    werte: Werte,
    extra: Readonly<Record<string, unknown>> = {},
  ): Promise<{ ok: true; id: string }> {
    const jetzt = this.jetzt();
    const basis = {
      id: neueId(praefix),
      datenraumId: this.datenraumId,
      erstelltAm: jetzt,
      ...extra,
    };
    await this.speicher.mehrereSpeichern([
      { tabelle, objekt: basis } as unknown as Schreibeintrag,
      {
        tabelle: 'verlaeufe',
        objekt: neuerVerlaufEintrag(typ, basis.id, 1, werte, null, jetzt),
      },
    ]);
    return { ok: true, id: basis.id };
  },

  async mitVerlaufLaden<O extends Objekt = Objekt>(
    tabelle: Tabelle,
    id: string,
    felder: readonly Feld[] = [],
  ): Promise<Geladen<O, VerlaufEintrag> | null> {
    const [objekt, eintraege] = await Promise.all([
      this.speicher.holen(tabelle, id),
      this.speicher.wo('verlaeufe', 'objektId', id),
    ]);
    const verlauf = verlaufAus(eintraege, felder);
    const aktuell = verlauf[0]?.eintrag;
    return objekt && aktuell ? { objekt: objekt as unknown as O, aktuell, verlauf } : null;
  },

  /**
   * Appends a change, or writes nothing when nothing changed. When somebody else changed the object
   * since `geladen` was read, only the fields that the caller changed are laid over that state.
   */
  async mitVerlaufAendern(
    typ: Objekttyp,
    id: string,
    geladen: { readonly aktuell: VerlaufEintrag },
    neu: Werte,
    felder: readonly Feld[],
    zusatz: Partial<VerlaufEintrag> = {},
  ): Promise<{ ok: true; id: string; geaendert: boolean }> {
    return nacheinander(`verlauf-${id}`, async () => {
      const eintraege = await this.speicher.wo('verlaeufe', 'objektId', id);
      const aktuell = neuester(eintraege.filter((e) => e.objektTyp === typ)) ?? geladen.aktuell;
      const werte =
        aktuell.id === geladen.aktuell.id
          ? neu
          : aenderungenUeberlegen(aktuell.werte, geladen.aktuell.werte, neu);
      const geaendert = unterschiedeFelder(felder, aktuell.werte, werte).length > 0;
      if (geaendert) {
        const nr = aktuell.nr + 1;
        const eintrag = neuerVerlaufEintrag(typ, id, nr, werte, aktuell.id, this.jetzt());
        await this.speicher.speichern('verlaeufe', { ...eintrag, ...zusatz });
      }
      return { ok: true, id, geaendert };
    });
  },

  /** The objects of a store with their current entries, by name. */
  async mitVerlaufListe<O extends Objekt = Objekt>(
    tabelle: Tabelle,
    typ: Objekttyp,
  ): Promise<Stand<O>[]> {
    const objekte = (await this.speicher.alle(tabelle)) as unknown as O[];
    return sammle(this, objekte, await this.verlaeufeVon(objekte, typ), typ);
  },

  /** The history entries of one kind for just the given objects, never the whole history. */
  async verlaeufeVon(objekte: readonly Satz[], typ: Objekttyp): Promise<VerlaufEintrag[]> {
    const jeAnfang = gruppiere(objekte, ({ id }) => praefixVon(id));
    const gelesen = [...jeAnfang].map(([anfang, gruppe]) =>
      eintraegeLesen(
        this.speicher,
        anfang,
        gruppe.map(({ id }) => id),
      ),
    );
    return (await Promise.all(gelesen)).flat().filter((eintrag) => eintrag.objektTyp === typ);
  },
});

type VerlaufDaten = typeof verlaufDaten;
declare module './daten.ts' {
  interface Daten extends VerlaufDaten {}
}

/** Reading one object through the index costs as much as reading about this many entries in a row. */
const EINTRAEGE_JE_EINZELLESUNG = 6;
const IMMER_EINZELN = 10;

/** Identifiers begin with the prefix of their kind, so one range of keys holds a kind's history. */
async function eintraegeLesen(
  speicher: Speicher,
  anfang: string | null,
  ids: readonly string[],
): Promise<VerlaufEintrag[]> {
  if (anfang && ids.length > IMMER_EINZELN) {
    const imBereich = await speicher.anzahl('verlaeufe', 'objektId', anfang);
    if (imBereich <= ids.length * EINTRAEGE_JE_EINZELLESUNG) {
      const gesucht = new Set(ids);
      const eintraege = await speicher.woBeginnt('verlaeufe', 'objektId', anfang);
      return eintraege.filter((eintrag) => gesucht.has(eintrag.objektId));
    }
  }
  return speicher.woEines('verlaeufe', 'objektId', ids);
}
