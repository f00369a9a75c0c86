import { eingefroren } from '../../regeln/klon.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import { abgeschlossen, ergebnisVon } from './anfrage.ts';
import { markenLesen } from './fassung.ts';
import { ABSCHRIFT, baldVergessen, geaendertSeit, type Marken, markenId } from './marken.ts';
import type { Speicher } from './speicher.ts';
import { Spiegel, type Spiegelstand } from './spiegel.ts';

/** The page that asked is drawn first. */
const ABSCHRIFT_NACH_MS = 500;

/** The database, and the marks of a subject. */
export interface Ablage {
  db(): IDBDatabase;
  marken(thema: string): Promise<Marken | undefined>;
  /** Not while records wait for room: a copy on the device must neither lack them nor know them. */
  vollstaendig(): boolean;
}

interface Bauplan<T extends Tabelle, E> {
  readonly tabelle: T;
  /** Only the records whose identifier begins with it. */
  readonly anfang?: string;
  /** Its marks name the records that were written. */
  readonly thema: string;
  readonly name: string;
  /** From this length on the device keeps a copy. */
  readonly abschriftAb: number;
  idVon(glied: E): string;
  /** The list of what these records give and of the members that stay, frozen. */
  machen(saetze: readonly SatzVon<T>[], uebrige: readonly E[]): Promise<readonly E[]>;
}

/**
 * A list made from the records of a store, renewed record by record. Of a long one the device keeps
 * a copy in one piece: after a start that is read many times faster than thousands of records.
 */
export class Abbild<E, T extends Tabelle = Tabelle> {
  private readonly ablage: Ablage;
  private readonly plan: Bauplan<T, E>;
  private readonly spiegel: Spiegel<readonly E[]>;
  private abschriftMarke: string | null = null;

  constructor(speicher: Speicher, ablage: Ablage, plan: Bauplan<T, E>) {
    this.ablage = ablage;
    this.plan = plan;
    const { tabelle, anfang = '' } = plan;
    this.spiegel = new Spiegel({
      marken: () => ablage.marken(plan.thema),
      anfang: () => this.abschriftLesen(),
      alles: async () => {
        const saetze = anfang ? speicher.woBeginnt(tabelle, 'id', anfang) : speicher.alle(tabelle);
        return plan.machen(await saetze, []);
      },
      erneuert: async (bisher, ids) => {
        const neue = new Set(ids);
        const uebrige = bisher.filter((glied) => !neue.has(plan.idVon(glied)));
        const eigene = ids.filter((id) => id.startsWith(anfang));
        return plan.machen(await speicher.woEines(tabelle, 'id', eigene), uebrige);
      },
      danach: (stand, letzte) => {
        if (stand.inhalt.length < plan.abschriftAb || !ablage.vollstaendig()) return;
        if (!baldVergessen(letzte, this.abschriftMarke)) return;
        this.abschriftMarke = stand.marke;
        // A full device only means reading the records again after the next start.
        setTimeout(() => this.abschreiben(stand).catch(() => {}), ABSCHRIFT_NACH_MS);
      },
    });
  }

  async lesen(): Promise<readonly E[]> {
    return (await this.spiegel.lesen()).inhalt;
  }

  private async abschriftLesen(): Promise<Spiegelstand<readonly E[]> | null> {
    if (!this.ablage.vollstaendig()) return null;
    const ablage = this.ablage.db().transaction('einstellungen').objectStore('einstellungen');
    const abschrift: (Spiegelstand<readonly E[]> & Satz) | undefined = await ergebnisVon(
      ablage.get(ABSCHRIFT + this.plan.name),
    );
    this.abschriftMarke = abschrift?.marke ?? null;
    return eingefroren(abschrift ?? null);
  }

  /** Not when its mark is gone: data that was deleted meanwhile must not come back to the disk. */
  private async abschreiben({ marke, inhalt }: Spiegelstand<readonly E[]>): Promise<void> {
    const { thema, name } = this.plan;
    const vorgang = this.ablage
      .db()
      .transaction('einstellungen', 'readwrite', { durability: 'relaxed' });
    const schreiben = async () => {
      if (!geaendertSeit(await markenLesen(vorgang, markenId(thema)), marke)) return;
      vorgang.objectStore('einstellungen').put({ id: ABSCHRIFT + name, marke, inhalt });
    };
    await Promise.all([schreiben(), abgeschlossen(vorgang, 'Speichern abgebrochen.')]);
  }
}
