import type { Feld } from '../regeln/feld.ts';
import { gemerkt } from '../regeln/gemerkt.ts';
import { neueId } from '../regeln/kennung.ts';
import { gruppiere } from '../regeln/listen.ts';
import type { Satz, SatzVon } from '../regeln/saetze.ts';
import type { Tabelle } from '../regeln/tabellen.ts';
import { aenderungenUeberlegen } from '../regeln/ueberlegen.ts';
import {
  type Geladen,
  gleicheWerte,
  hatWerte,
  nachNr,
  neuerVerlaufEintrag,
  type Objekt,
  type Objekttyp,
  type Stand,
  tabelleVon,
  unterschiedeFelder,
  type VerlaufEintrag,
  verlaufAus,
} from '../regeln/verlauf.ts';
import type { Werte } from '../regeln/werte.ts';
import { abschnitt, type Daten } from './daten.ts';
import { nacheinander } from './nacheinander.ts';
import type { Schreibweise } from './platz.ts';
import { type Schreibeintrag, type Speicher, schreibeintrag } from './speicher/index.ts';

/** The records that belong to a new object, by its identifier. */
export type Mitgift = (id: string) => readonly Schreibeintrag[];

/** Objects whose values live in numbered entries of the store `verlaeufe`. */
const verlaufDaten = abschnitt({
  /**
   * Writes base record and first entry together; the caller has checked the values. What `dazu`
   * gives for the new identifier stands or falls with them.
   */
  async mitVerlaufAnlegen(
    tabelle: Tabelle,
    typ: Objekttyp,
    praefix: string,
    werte: Werte,
    extra: Readonly<Record<string, unknown>> = {},
    dazu?: Mitgift,
  ): Promise<{ ok: true; id: string }> {
    const { id, saetze } = neuesObjekt(this, tabelle, typ, praefix, werte, extra);
    await this.speicher.mehrereSpeichern([...saetze, ...(dazu?.(id) ?? [])]);
    return { ok: true, id };
  },

  /** For an object that nobody has typed: on a full device it waits in memory. */
  async mitVerlaufVorbereiten(
    tabelle: Tabelle,
    typ: Objekttyp,
    praefix: string,
    werte: Werte,
  ): Promise<void> {
    await this.speichernSobaldPlatz(neuesObjekt(this, tabelle, typ, praefix, werte).saetze);
  },

  async mitVerlaufLaden<O extends Objekt = Objekt>(
    tabelle: Tabelle,
    id: string,
    felder: readonly Feld[] = [],
  ): Promise<Geladen<O, VerlaufEintrag> | null> {
    const [objekt, alle] = await Promise.all([
      this.speicher.holen(tabelle, id),
      this.speicher.wo('verlaeufe', 'objektId', id),
    ]);
    const eintraege = alle.filter(({ objektTyp }) => tabelleVon(objektTyp) === tabelle);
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
    { auchOhnePlatz = false }: Schreibweise = {},
  ): Promise<{ ok: true; id: string; geaendert: boolean }> {
    return nacheinander(`verlauf-${id}`, async () => {
      const eigene = (await this.verlaufVon(typ, id)).sort(nachNr);
      if (eigene.length === 0 && !(await this.speicher.holen(tabelleVon(typ), id))) {
        throw new Error('Diesen Eintrag gibt es nicht mehr. Es wurde nichts gespeichert.');
      }
      const aktuell = eigene.findLast(hatWerte) ?? geladen.aktuell;
      // The values of an entry can grow: those that were sealed, once the keyword is there.
      const werte =
        aktuell.id === geladen.aktuell.id && gleicheWerte(aktuell.werte, geladen.aktuell.werte)
          ? neu
          : aenderungenUeberlegen(aktuell.werte, geladen.aktuell.werte, neu);
      const geaendert = unterschiedeFelder(felder, aktuell.werte, werte).length > 0;
      if (geaendert) {
        const nr = (eigene.at(-1) ?? aktuell).nr + 1;
        const eintrag = neuerVerlaufEintrag(typ, id, nr, werte, aktuell.id, this.jetzt());
        const saetze = [schreibeintrag('verlaeufe', { ...eintrag, ...zusatz })];
        if (auchOhnePlatz) await this.speichernSobaldPlatz(saetze);
        else await this.speicher.mehrereSpeichern(saetze);
      }
      return { ok: true, id, geaendert };
    });
  },

  /**
   * The current states of a kind by name, of every data room. They are held in memory and frozen;
   * the list itself is the caller's. It answers what no index does: a value that lives only in the
   * history. Events are too many for it: read them by activity.
   */
  async staende<T extends Tabelle>(
    tabelle: T,
    typ: Exclude<Objekttyp, 'ereignis'>,
  ): Promise<Stand<SatzVon<T>>[]> {
    return [...(await gehalteneStaende(this.speicher, tabelle, typ))] as Stand<SatzVon<T>>[];
  },

  /**
   * The objects of the data room with their current entries, by name. Frozen, and one list for all
   * callers: what `gemerkt` makes of it is made once.
   */
  async mitVerlaufListe<O extends Objekt = Objekt>(
    tabelle: Tabelle,
    typ: Exclude<Objekttyp, 'ereignis'>,
  ): Promise<readonly Stand<O>[]> {
    const alle = (await gehalteneStaende(this.speicher, tabelle, typ)) as readonly Stand<Objekt>[];
    return Object.freeze(jeDatenraum(alle).get(this.datenraumId) ?? []) as readonly Stand<O>[];
  },

  /** All entries of one object: one of another kind may bear the same identifier. */
  async verlaufVon(typ: Objekttyp, id: string): Promise<VerlaufEintrag[]> {
    const eintraege = await this.speicher.wo('verlaeufe', 'objektId', id);
    return eintraege.filter(({ objektTyp }) => objektTyp === typ);
  },

  /** The history entries of one kind for just the given objects, frozen; never the whole history. */
  async verlaeufeVon(objekte: readonly Satz[], typ: Objekttyp): Promise<VerlaufEintrag[]> {
    const ids = new Set(objekte.map(({ id }) => id));
    const eintraege = await this.speicher.gehalten('verlaeufe', [...ids]);
    return eintraege.filter((eintrag) => eintrag.objektTyp === typ && hatWerte(eintrag));
  },
});

type VerlaufDaten = typeof verlaufDaten;
declare module './daten.ts' {
  interface Daten extends VerlaufDaten {}
}

function neuesObjekt(
  tuer: Daten,
  tabelle: Tabelle,
  typ: Objekttyp,
  praefix: string,
  werte: Werte,
  extra: Readonly<Record<string, unknown>> = {},
): { id: string; saetze: Schreibeintrag[] } {
  const erstelltAm = tuer.jetzt();
  const basis = { id: neueId(praefix), datenraumId: tuer.datenraumId, erstelltAm, ...extra };
  const { id } = basis;
  const eintrag = neuerVerlaufEintrag(typ, id, 1, werte, null, erstelltAm);
  return {
    id,
    saetze: [schreibeintrag(tabelle, basis), { tabelle: 'verlaeufe', objekt: eintrag }],
  };
}

function gehalteneStaende(
  speicher: Speicher,
  tabelle: Tabelle,
  typ: Exclude<Objekttyp, 'ereignis'>,
) {
  if (tabelleVon(typ) !== tabelle) throw new Error(`„${typ}“ is not kept in „${tabelle}“.`);
  return speicher.staende(typ);
}

/** One tap asks for the thousands of places a dozen times. */
const jeDatenraum = gemerkt((alle: readonly Stand<Objekt>[]) =>
  gruppiere(alle, ({ objekt }) => objekt.datenraumId),
);
