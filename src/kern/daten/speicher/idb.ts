import { istQuotaFehler } from '../../regeln/ergebnis.ts';
import { neueId } from '../../regeln/kennung.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import { TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';
import type { Objekttyp, Stand } from '../../regeln/verlauf.ts';
import { nebenanMelden } from '../fenster.ts';
import type { Abbild } from './abbild.ts';
import { Abgeleitetes } from './abgeleitetes.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import { type Ausgezogen, type Auszug, auszugsAbbild } from './auszuege.ts';
import { beimStartUebernehmen, geltendeMarken, markenLesen } from './fassung.ts';
import {
  alleMarkenErneuern,
  folgenZiehen,
  notieren,
  notizenLesen,
  tabellenFuer,
} from './folgen.ts';
import { IdbLeser } from './idbLesen.ts';
import { datenbankOeffnen } from './idbOeffnen.ts';
import { BESTAND_ID, LOGBUCH, letzteMarke, type Marken, ohneMerk, vorratsthema } from './marken.ts';
import { Markenleser } from './markenleser.ts';
import { neuestenStandLesen, neuesteStaendeAnlegen } from './neuesterStand.ts';
import { ABGLEICH, passtNoch } from './notizen.ts';
import { Rueckstand } from './rueckstand.ts';
import { GEHALTENE, type Gehalten, schluesselVon } from './schema.ts';
import { blaetterAnlegen } from './spaetesterTag.ts';
import {
  type Abgleichsschritt,
  type Ableitung,
  type Bauweise,
  DatenErsetzt,
  type Loescheintrag,
  nurBekannteTabellen,
  ohneLeere,
  type Schreibeintrag,
  type Speicher,
  schreibeintrag,
  type Tabellenkarte,
  zaehlt,
} from './speicher.ts';
import { staendeAbbild } from './staende.ts';
import { Vorrat } from './vorrat.ts';

/** After so many records a long write lets the page draw and answer. */
const ATEMPAUSE = 500;

/** So often a full device is asked again whether it has room. */
const NOCHMAL_MS = 10_000;

/** The store of the device, kept in its document database. */
export class IdbSpeicher extends IdbLeser implements Speicher {
  readonly name: string;
  aenderungen = 0;
  voll = false;
  nachUpdate = false;
  /** The mark of the data that this window knows; writes meant for other data are refused. */
  private bestand = '';
  protected readonly rueckstand: Rueckstand;
  private nochmal: ReturnType<typeof setTimeout> | null = null;
  private readonly themen = new Markenleser((id) => this.marken(id));
  private readonly abbilder = new Map<string, Abbild<unknown>>();
  private readonly abbildablage = {
    db: () => this.offen(),
    marken: (thema: string) => this.themen.lesen(thema),
    vollstaendig: () => this.rueckstand.alle().length === 0,
  };
  private vorraete = this.neueVorraete();
  private readonly abgeleitetes = new Abgeleitetes(
    () => this.offen(),
    () => this.themen.lesen(LOGBUCH),
    () => this.vortritt(),
  );

  constructor(name = 'drovalin-v2') {
    super();
    this.name = name;
    this.rueckstand = new Rueckstand(name, () => this.bestand);
  }

  async oeffnen(): Promise<this> {
    if (!globalThis.indexedDB) {
      throw new Error('Dieses Gerät oder dieser Browser kann keine Daten speichern.');
    }
    const oeffnung = datenbankOeffnen(this.name);
    const gemerkt = this.rueckstand.gemerkt();
    this.db = await oeffnung;
    const [marken, nachUpdate] = await Promise.all([
      markenLesen(this.db.transaction('einstellungen'), BESTAND_ID),
      // Without room for them the store is only slower.
      beimStartUebernehmen(this.db).catch(() => false),
    ]);
    this.bestand = letzteMarke(marken);
    this.nachUpdate = nachUpdate;
    this.rueckstand.aufnehmen(gemerkt);
    if (this.rueckstand.alle().length > 0) {
      this.voll = true;
      this.spaeterNochmal();
    }
    return this;
  }

  async staende(typ: Objekttyp): Promise<readonly Stand<Satz>[]> {
    return this.abbild(typ, () => staendeAbbild(this, typ, this.abbildablage)).lesen();
  }

  async gehalten<T extends Gehalten>(
    tabelle: T,
    schluessel: readonly (string | null | undefined)[],
  ): Promise<SatzVon<T>[]> {
    return (await this.vorraete.get(tabelle)?.lesen(ohneLeere(schluessel))) as SatzVon<T>[];
  }

  async neuesterStand(zaehlerId: string): Promise<SatzVon<'zaehlerstaende'> | null> {
    return neuestenStandLesen(this.offen(), zaehlerId);
  }

  abgeleitet<D>(
    name: string,
    ids: readonly string[],
    ableiten: Ableitung<D>,
    bauweise?: Bauweise<D>,
  ): Promise<Map<string, D>> {
    const frisch: Ableitung<D> = (fehlende) => {
      // The mark that a digest is kept under may be newer than the look that this go shares.
      this.themen.vergessen();
      return ableiten(fehlende);
    };
    // What waits for room has no note yet that could tell how little is enough.
    const vollstaendig = this.abbildablage.vollstaendig();
    return this.abgeleitetes.lesen(name, ids, frisch, vollstaendig ? bauweise : {});
  }

  auszuege<T extends Ausgezogen, D extends Satz>(
    tabelle: T,
    name: string,
    ausziehen: Auszug<T, D>,
  ): Promise<readonly D[]> {
    const machen = () => auszugsAbbild(this, this.abbildablage, tabelle, name, ausziehen);
    return this.abbild(name, machen).lesen();
  }

  inEinemZug<E>(arbeit: () => Promise<E>): Promise<E> {
    return this.themen.inEinemZug(arbeit);
  }

  vortritt(): Promise<void> {
    return this.themen.vortritt();
  }

  async speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void> {
    await this.mehrereSpeichern([schreibeintrag(tabelle, objekt)]);
  }

  async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    const wartende = this.rueckstand.alle();
    // Another window that waited for room as well may have been first.
    const ohneRaum = wartende.some(({ tabelle }) => tabelle === 'datenraeume');
    if (ohneRaum && (await this.anzahl('datenraeume')) > 0) throw new DatenErsetzt();
    const alle = [...wartende, ...eintraege];
    if (alle.length === 0) return;
    await this.aendern(alle, 'Speichern abgebrochen.').catch((fehler) => {
      this.voll = istQuotaFehler(fehler);
      // They belong to data that is gone, and would keep every later write from the new.
      if (fehler instanceof DatenErsetzt) this.rueckstand.erledigt(wartende);
      throw fehler;
    });
    this.voll = false;
    this.rueckstand.erledigt(wartende);
  }

  nachholen(eintraege: readonly Schreibeintrag[]): void {
    this.rueckstand.dazu(eintraege);
    // No mark names them, for a mark would need room too. Most settings documents are read each time.
    if (eintraege.some(istGehalten)) {
      this.vorraete = this.neueVorraete();
      this.abbilder.clear();
    }
    this.spaeterNochmal();
  }

  mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void> {
    return auchOhnePlatz((voll) => this.aendern(eintraege, 'Löschen abgebrochen.', voll));
  }

  async abgleichSchreiben(schritte: readonly Abgleichsschritt[]): Promise<boolean[]> {
    if (schritte.length === 0) return [];
    const tabellen = tabellenFuer(schritte.flatMap(({ auftraege }) => auftraege));
    const { bestand } = this;
    const marke = neueId('ma');
    const geschrieben = await this.schreiben(
      tabellen,
      'Speichern abgebrochen.',
      async (vorgang) => {
        const notizen = await notizenLesen(vorgang, schritte);
        const passend = schritte.map((schritt) => passtNoch(schritt, (id) => notizen.get(id)));
        const auftraege = schritte.flatMap((schritt, i) => (passend[i] ? schritt.auftraege : []));
        await folgenZiehen(vorgang, auftraege, { bestand, marke, voll: false });
        this.ausfuehren(vorgang, auftraege, marke);
        return passend;
      },
    );
    if (schritte.some(({ auftraege }) => auftraege.some(istGehalten))) nebenanMelden();
    return geschrieben;
  }

  async abgleichVergessen(): Promise<void> {
    await this.schreiben(['einstellungen'], 'Löschen abgebrochen.', async (vorgang) => {
      vorgang.objectStore('einstellungen').delete(bereichAb(ABGLEICH));
    });
  }

  async ersetzenAlles(
    karte: Tabellenkarte,
    geschrieben: (anteil: number) => void = () => {},
  ): Promise<void> {
    nurBekannteTabellen(karte);
    const gesamt = Object.values(karte).reduce((summe, saetze) => summe + saetze.length, 0);
    const abbruchMeldung = 'Wiederherstellen abgebrochen. Es wurde nichts verändert.';
    await this.ersetzen(karte, abbruchMeldung, {
      pause: (bisher) => bisher < gesamt && geschrieben(bisher / gesamt),
    });
  }

  allesLoeschen(): Promise<void> {
    const abbruchMeldung = 'Löschen abgebrochen. Es wurde nichts verändert.';
    return auchOhnePlatz((voll) => this.ersetzen({}, abbruchMeldung, { voll }));
  }

  private async aendern(
    auftraege: readonly (Schreibeintrag | Loescheintrag)[],
    abbruchMeldung: string,
    voll = false,
  ): Promise<void> {
    if (auftraege.length === 0) return;
    const { bestand } = this;
    const marke = neueId('ma');
    await this.schreiben(tabellenFuer(auftraege), abbruchMeldung, async (vorgang) => {
      await Promise.all([
        folgenZiehen(vorgang, auftraege, { bestand, marke, voll }),
        notieren(vorgang, auftraege, marke, voll),
      ]);
      this.ausfuehren(vorgang, auftraege, marke);
    });
    if (zaehlt(auftraege)) this.aenderungen++;
    if (auftraege.some(istGehalten)) nebenanMelden();
  }

  private ausfuehren(
    vorgang: IDBTransaction,
    auftraege: readonly (Schreibeintrag | Loescheintrag)[],
    marke: string,
  ): void {
    for (const auftrag of auftraege) {
      const ablage = vorgang.objectStore(auftrag.tabelle);
      if ('objekt' in auftrag) {
        ablage.put(auftrag.objekt);
        this.vorraete.get(auftrag.tabelle)?.schreibt(auftrag.objekt, marke);
      } else ablage.delete(auftrag.id);
    }
    // Else the database would wait until this window has heard of every single success.
    vorgang.commit();
  }

  private async ersetzen(
    karte: Tabellenkarte,
    abbruchMeldung: string,
    { voll, pause }: { voll?: boolean; pause?: (bisher: number) => unknown },
  ): Promise<void> {
    let bisher = 0;
    const wartende = this.rueckstand.alle();
    this.bestand = await this.schreiben(TABELLEN, abbruchMeldung, async (vorgang) => {
      for (const tabelle of TABELLEN) {
        const ablage = vorgang.objectStore(tabelle);
        ablage.clear();
        for (const satz of ohneMerk<Satz>(karte[tabelle] ?? [])) {
          const anfrage = ablage.put(satz);
          if (++bisher % ATEMPAUSE !== 0) continue;
          // Years of data at once would freeze the page for seconds.
          await ergebnisVon(anfrage);
          pause?.(bisher);
        }
      }
      if (voll) return '';
      blaetterAnlegen(vorgang, karte);
      neuesteStaendeAnlegen(vorgang, karte.zaehlerstaende ?? []);
      return alleMarkenErneuern(vorgang);
    });
    this.rueckstand.erledigt(wartende);
  }

  private spaeterNochmal(): void {
    this.nochmal ??= setTimeout(() => {
      this.nochmal = null;
      this.mehrereSpeichern([]).catch((fehler) => {
        if (istQuotaFehler(fehler)) this.spaeterNochmal();
      });
    }, NOCHMAL_MS);
  }

  private neueVorraete(): Map<Tabelle, Vorrat> {
    const marken = (name: Gehalten) => () => this.themen.lesen(vorratsthema(name));
    return new Map(GEHALTENE.map((name) => [name, new Vorrat(this, name, marken(name))]));
  }

  private marken(id: string): Promise<Marken | undefined> {
    return geltendeMarken(this.ablage('einstellungen').transaction, id);
  }

  /**
   * One transaction that succeeds or fails as a whole. It is complete only when the device has the
   * data on its disk: a logbook entry must outlive a battery that dies a second later.
   */
  private async schreiben<E>(
    tabellen: readonly Tabelle[],
    abbruchMeldung: string,
    auftraege: (vorgang: IDBTransaction) => Promise<E>,
  ): Promise<E> {
    // A read that is asked for after this write must not join one from before it.
    this.lesende.clear();
    this.themen.vergessen();
    const vorgang = this.offen().transaction(tabellen, 'readwrite', { durability: 'strict' });
    const fertig = abgeschlossen(vorgang, abbruchMeldung);
    let ergebnis: E;
    try {
      ergebnis = await auftraege(vorgang);
    } catch (fehler) {
      // What the database has rolled back by itself fails with the cause that it gives.
      if (!abbrechen(vorgang)) await fertig;
      await fertig.catch(() => {});
      throw fehler;
    }
    await fertig;
    return ergebnis;
  }

  private abbild<E, T extends Tabelle>(name: string, machen: () => Abbild<E, T>): Abbild<E, T> {
    const abbild = (this.abbilder.get(name) as Abbild<E, T> | undefined) ?? machen();
    this.abbilder.set(name, abbild as Abbild<unknown>);
    return abbild;
  }
}

/** All but most settings documents, among them the tracks, which are written all the time. */
function istGehalten(auftrag: Schreibeintrag | Loescheintrag): boolean {
  const { tabelle } = auftrag;
  const satz = 'objekt' in auftrag ? auftrag.objekt : auftrag;
  return tabelle !== 'einstellungen' || schluesselVon(tabelle, satz) !== null;
}

/** A full device refuses even a mark, and deleting is how its user makes room. */
async function auchOhnePlatz(loeschen: (voll: boolean) => Promise<void>): Promise<void> {
  try {
    await loeschen(false);
  } catch (fehler) {
    if (!istQuotaFehler(fehler)) throw fehler;
    await loeschen(true);
  }
}

/** False when the transaction has already ended. */
function abbrechen(vorgang: IDBTransaction): boolean {
  try {
    vorgang.abort();
    return true;
  } catch {
    return false;
  }
}
