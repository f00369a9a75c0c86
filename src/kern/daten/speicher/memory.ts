/*
 * Records lie in one map per table, and both reads and writes pass them through klon on the way.
 * An ordinary write checks its batch, leaves notes for the synchronisation, changes the maps and
 * may raise the count of changes, all without an await in between, so no other call sees half of
 * it. The synchronisation writes through a method of its own that neither notes nor counts. Its
 * notes share the settings map with the real settings, so reading or replacing whole tables has to
 * sort them out.
 */
import { neueId } from '../../regeln/kennung.ts';
import { eingefroren, klon } from '../../regeln/klon.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import { vergleicheTexte } from '../../regeln/sortierung.ts';
import { TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';
import { type Objekttyp, type Stand, tabelleVon } from '../../regeln/verlauf.ts';
import { type Ausgezogen, type Auszug, anfangVon, ausgezogen } from './auszuege.ts';
import { ohneMerk } from './marken.ts';
import { neuesterVon } from './neuesterStand.ts';
import { ABGLEICH, NOTIZKOPF, notizZu, passtNoch, zuNotieren } from './notizen.ts';
import { GEHALTEN, type Gehalten, type Schluesselfeld } from './schema.ts';
import {
  type Abgleichsschritt,
  type Ableitung,
  type Loescheintrag,
  nurBekannteTabellen,
  ohneLeere,
  type Schreibeintrag,
  type Speicher,
  schreibeintrag,
  type Tabellenkarte,
  zaehlt,
} from './speicher.ts';
import { staendeLesen } from './staende.ts';

/**
 * From the id of a record to the record, in the order of writing; reads that need an order sort
 * for themselves.
 */
type Ablage = Map<string, Satz>;

/** Keeps everything in memory, so that the data door runs without a document database. */
export class MemorySpeicher implements Speicher {
  /**
   * Goes up by one for a batch that zaehlt accepts, however many records it has. What the
   * synchronisation writes, a replacement and a clearing leave it as it is.
   */
  aenderungen = 0;
  voll = false;
  readonly nachUpdate = false;
  /**
   * Has an entry for each name in TABELLEN, even for an empty table. The whole map is exchanged by
   * ersetzenAlles and allesLoeschen, so what ablage returns must not be kept across an await.
   */
  private tabellen = leereTabellen();

  async alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]> {
    return ohneMerk(this.kopien(tabelle, 'id', () => true));
  }

  async holen<T extends Tabelle>(
    tabelle: T,
    id: string | null | undefined,
  ): Promise<SatzVon<T> | null> {
    return klon((this.ablage(tabelle).get(id ?? '') as SatzVon<T> | undefined) ?? null);
  }

  async wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]> {
    // The id is the key of the map, so this needs no scan. It is also compared as text, so 5 finds
    // the id '5', whereas any other field must be strictly equal.
    if (feld === 'id') return [await this.holen(tabelle, String(wert))].filter((s) => s !== null);
    return this.kopien(tabelle, 'id', (satz) => Reflect.get(satz, feld) === wert);
  }

  async woEines<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    werte: readonly (string | null | undefined)[],
  ): Promise<SatzVon<T>[]> {
    // The result follows the order of the values and is sorted by id only within each of them.
    return (await Promise.all(ohneLeere(werte).map((wert) => this.wo(tabelle, feld, wert)))).flat();
  }

  async woBeginnt<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    anfang: string,
  ): Promise<SatzVon<T>[]> {
    return this.kopien(tabelle, feld, (satz) => beginntMit(satz, feld, anfang));
  }

  async danach<T extends Tabelle>(tabelle: T, nach: string, anzahl: number): Promise<SatzVon<T>[]> {
    // The record with the id nach is itself left out, so the last id of one page starts the next:
    // from a, b and c, nach a with anzahl 1 gives b, and nach b then gives c. This holds only
    // while vergleicheTexte orders ids as > does.
    return this.kopien(tabelle, 'id', ({ id }) => id > nach).slice(0, anzahl);
  }

  async kennungen(tabelle: Tabelle, nach: string, anzahl: number): Promise<string[]> {
    return (await this.danach(tabelle, nach, anzahl)).map(({ id }) => id);
  }

  async kennungenWo<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    werte: readonly string[],
  ): Promise<string[]> {
    return (await this.woEines(tabelle, feld, werte)).map(({ id }) => id);
  }

  async anzahl<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T> = 'id',
    anfang = '',
  ): Promise<number> {
    const saetze = [...this.ablage(tabelle).values()];
    // Only the number is wanted, so nothing is sorted or cloned. Unlike in alle, notes among the
    // settings count too.
    return saetze.filter((satz) => beginntMit(satz, feld, anfang)).length;
  }

  async mehrAls<T extends Tabelle>(
    grenze: number,
    tabelle: T,
    feld: Schluesselfeld<T>,
    anfang: string,
  ): Promise<boolean> {
    // Exactly as many as grenze is not more: with a limit of 100 it takes 101 matches.
    return (await this.anzahl(tabelle, feld, anfang)) > grenze;
  }

  async staende(typ: Objekttyp): Promise<readonly Stand<Satz>[]> {
    return staendeLesen(this, await this.alle(tabelleVon(typ)), typ);
  }

  async gehalten<T extends Gehalten>(
    tabelle: T,
    schluessel: readonly (string | null | undefined)[],
  ): Promise<SatzVon<T>[]> {
    const gelesen = ohneLeere(schluessel).map((wert) => this.wo(tabelle, GEHALTEN[tabelle], wert));
    // As on the device, or a caller that changes them would fail only there.
    return (await Promise.all(gelesen)).flat().map(eingefroren) as SatzVon<T>[];
  }

  async neuesterStand(zaehlerId: string): Promise<SatzVon<'zaehlerstaende'> | null> {
    // Searches all readings of the counter each time, so no write here has to keep a note of the
    // newest one right.
    return neuesterVon(await this.wo('zaehlerstaende', 'zaehlerId', zaehlerId));
  }

  /** All of them and anew each time: there is no disk to spare. */
  async abgeleitet<D>(
    _: string,
    ids: readonly string[],
    ableiten: Ableitung<D>,
  ): Promise<Map<string, D>> {
    const auszuege = (await ableiten(ids)).map(eingefroren);
    // Results are matched to ids by position alone, so ableiten must give one for each id and in
    // the same order.
    return new Map(ids.map((id, i) => [id, auszuege[i] as D]));
  }

  async auszuege<T extends Ausgezogen, D extends Satz>(
    tabelle: T,
    _: string,
    ausziehen: Auszug<T, D>,
  ): Promise<readonly D[]> {
    const saetze = await this.woBeginnt(tabelle, 'id', anfangVon(tabelle));
    return eingefroren(ausgezogen(saetze, ausziehen));
  }

  inEinemZug<E>(arbeit: () => Promise<E>): Promise<E> {
    return arbeit();
  }

  async vortritt(): Promise<void> {}

  async speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void> {
    await this.mehrereSpeichern([schreibeintrag(tabelle, objekt)]);
  }

  /** Memory has room for them at once. */
  nachholen(eintraege: readonly Schreibeintrag[]): void {
    // Runs before it returns, so a record without an id throws straight at the caller, where
    // mehrereSpeichern rejects its promise.
    this.ablegen(eintraege);
  }

  async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    this.ablegen(eintraege);
  }

  private ablegen(eintraege: readonly Schreibeintrag[]): void {
    // All of them are checked before the first is kept: a batch is written as a whole or not at all.
    const neu = eintraege.map(
      ({ tabelle, objekt }) => [this.ablage(tabelle), gepruefteKopie(objekt)] as const,
    );
    // Asks for NOTIZKOPF before the batch lands, so a batch that itself brings that document is
    // not noted yet.
    this.notieren(eintraege);
    // Of two records with one id in a batch the later one stays.
    for (const [ablage, satz] of neu) ablage.set(satz.id, satz);
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void> {
    // Called only for its error: an unknown table stops the batch before anything is noted or
    // deleted.
    for (const { tabelle } of eintraege) this.ablage(tabelle);
    this.notieren(eintraege);
    for (const { tabelle, id } of eintraege) this.ablage(tabelle).delete(id);
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async abgleichSchreiben(schritte: readonly Abgleichsschritt[]): Promise<boolean[]> {
    const notizen = this.ablage('einstellungen');
    // All steps are judged before the first is written, so none can upset the marks that another
    // relies on. If only the second of three no longer fits, this gives true, false, true, and its
    // orders are left out whole.
    const passend = schritte.map((schritt) => passtNoch(schritt, (id) => notizen.get(id)));
    const auftraege = schritte.flatMap((schritt, i) => (passend[i] ? schritt.auftraege : []));
    // Has null for a deletion, so that neu and auftraege keep the same positions. A record without
    // an id throws here, before any change.
    const neu = auftraege.map((a) => ('objekt' in a ? gepruefteKopie(a.objekt) : null));
    for (const [i, auftrag] of auftraege.entries()) {
      const satz = neu[i];
      if (satz) this.ablage(auftrag.tabelle).set(satz.id, satz);
      else if ('id' in auftrag) this.ablage(auftrag.tabelle).delete(auftrag.id);
    }
    return passend;
  }

  async abgleichVergessen(): Promise<void> {
    const notizen = this.ablage('einstellungen');
    // NOTIZKOPF begins with ABGLEICH too, so writes leave no notes until it is made again.
    // Documents under KONFLIKT stay.
    for (const id of [...notizen.keys()]) if (id.startsWith(ABGLEICH)) notizen.delete(id);
  }

  private notieren(auftraege: readonly (Schreibeintrag | Loescheintrag)[]): void {
    const notizen = this.ablage('einstellungen');
    if (!notizen.has(NOTIZKOPF)) return;
    const marke = neueId('ma');
    for (const auftrag of zuNotieren(auftraege)) {
      // The id of a note comes from table and record, as in '~merk:abgleich:neu:orte/or-1'. A
      // second write of or-1 thus replaces the note with one of another mark, by which passtNoch
      // sees that the record has changed since.
      const notiz = notizZu(auftrag, marke);
      notizen.set(notiz.id, notiz);
    }
  }

  async alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }> {
    const karte = TABELLEN.map(async (tabelle) => [tabelle, await this.alle(tabelle)]);
    return Object.fromEntries(await Promise.all(karte));
  }

  async ersetzenAlles(karte: Tabellenkarte): Promise<void> {
    nurBekannteTabellen(karte);
    // Filled beside the old tables and put in their place only at the end, so a bad record leaves
    // the old data whole. A table that karte lacks becomes empty, and the notes go with the old
    // tables.
    const neu = leereTabellen();
    for (const tabelle of TABELLEN) {
      for (const satz of ohneMerk<Satz>(karte[tabelle] ?? []))
        neu.get(tabelle)?.set(satz.id, gepruefteKopie(satz));
    }
    this.tabellen = neu;
  }

  async allesLoeschen(): Promise<void> {
    this.tabellen = leereTabellen();
  }

  /** In the order in which the document database gives them: by the field read, then by `id`. */
  private kopien<T extends Tabelle>(
    tabelle: T,
    feld: string,
    passt: (satz: Satz) => boolean,
  ): SatzVon<T>[] {
    // The spread makes a new array, so sorting leaves the map alone. passt sees the stored record
    // itself and must not change it.
    const saetze = [...this.ablage(tabelle).values()].filter(passt);
    return saetze
      .sort(
        (a, b) =>
          vergleicheTexte(String(Reflect.get(a, feld)), String(Reflect.get(b, feld))) ||
          vergleicheTexte(a.id, b.id),
      )
      .map((satz) => klon(satz) as SatzVon<T>);
  }

  private ablage(tabelle: Tabelle): Ablage {
    const ablage = this.tabellen.get(tabelle);
    if (!ablage) throw new Error(`Unbekannte Tabelle: ${tabelle}`);
    return ablage;
  }
}

function leereTabellen(): Map<Tabelle, Ablage> {
  return new Map(TABELLEN.map((tabelle) => [tabelle, new Map()]));
}

function gepruefteKopie(satz: Satz): Satz {
  // A map takes any key, so without this check such a record would be kept under undefined.
  if (typeof satz.id === 'string') return klon(satz);
  throw new Error('Ein Datensatz ohne Kennung lässt sich nicht speichern.');
}

function beginntMit(satz: Satz, feld: string, anfang: string): boolean {
  const wert: unknown = Reflect.get(satz, feld);
  // A number or a missing field matches no beginning at all.
  return typeof wert === 'string' && wert.startsWith(anfang);
}
