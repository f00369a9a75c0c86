import type { Feld, Werte } from '../regeln/feld.ts';
import { neueId, praefixVon } from '../regeln/kennung.ts';
import { gruppiere } from '../regeln/listen.ts';
import type { Satz } from '../regeln/saetze.ts';
import type { Tabelle } from '../regeln/tabellen.ts';
import {
  aenderungenUeberlegen,
  type Geladen,
  nachNr,
  neuerVerlaufEintrag,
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
import { type Speicher, schreibeintrag } from './speicher/index.ts';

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
      schreibeintrag(tabelle, basis),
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
   * since `geladen` was read, only the fields that the caller changed are laid over that state. Who
   * appends entries in another way does it inside the same queue, `verlauf-` and the identifier.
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
      const eigene = eintraege.filter(({ objektTyp }) => objektTyp === typ).sort(nachNr);
      const aktuell = eigene.at(-1) ?? geladen.aktuell;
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
    const ids = new Set(objekte.map(({ id }) => id));
    const gelesen = [...gruppiere(ids, praefixVon)].map(([praefix, gruppe]) =>
      eintraegeLesen(this.speicher, praefix, gruppe),
    );
    return (await Promise.all(gelesen))
      .flat()
      .filter((eintrag) => eintrag.objektTyp === typ && ids.has(eintrag.objektId));
  },
});

type VerlaufDaten = typeof verlaufDaten;
declare module './daten.ts' {
  interface Daten extends VerlaufDaten {}
}

/** Reading the history of one object by itself takes as long as reading so many entries in a row. */
const EINTRAEGE_JE_EINZELLESUNG = 6;
/** For fewer objects, asking which way is the cheaper costs more than it saves. */
const IMMER_EINZELN = 20;

/**
 * Identifiers begin with the prefix of their kind, so one range of keys holds the whole history of
 * a kind. That is the cheaper read when most of the kind is asked for, and it gives the others too.
 */
async function eintraegeLesen(
  speicher: Speicher,
  praefix: string | null,
  ids: readonly string[],
): Promise<VerlaufEintrag[]> {
  const hoechstens = ids.length * EINTRAEGE_JE_EINZELLESUNG;
  const einzeln =
    !praefix ||
    ids.length < IMMER_EINZELN ||
    (await speicher.mehrAls(hoechstens, 'verlaeufe', 'objektId', praefix));
  return einzeln
    ? speicher.woEines('verlaeufe', 'objektId', ids)
    : speicher.woBeginnt('verlaeufe', 'objektId', praefix);
}
