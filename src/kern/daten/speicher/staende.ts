import { eingefroren } from '../../regeln/klon.ts';
import type { Satz } from '../../regeln/saetze.ts';
import { vergleicheTexte } from '../../regeln/sortierung.ts';
import {
  nachName,
  neuesteStaende,
  type Objekttyp,
  type Stand,
  tabelleVon,
} from '../../regeln/verlauf.ts';
import { abgeschlossen, ergebnisVon } from './anfrage.ts';
import { markenLesen } from './folgen.ts';
import { ABSCHRIFT, baldVergessen, geaendertSeit, type Marken, markenId } from './marken.ts';
import type { Speicher } from './speicher.ts';
import { Spiegel, type Spiegelstand } from './spiegel.ts';
import { vieleLesen } from './viele.ts';

type Liste = readonly Stand<Satz>[];

/** Fewer objects are read quickly enough from their own records. */
const ABSCHRIFT_AB = 200;
/** The page that asked is drawn first. */
const ABSCHRIFT_NACH_MS = 500;

/**
 * The current states of one kind, renewed object by object. Of a long list the device keeps a copy
 * in one piece: after a start that is read many times faster than thousands of records.
 */
export class Staende {
  private readonly typ: Objekttyp;
  private readonly db: () => IDBDatabase;
  private readonly spiegel: Spiegel<Liste>;
  private abschriftMarke: string | null = null;

  constructor(
    speicher: Speicher,
    typ: Objekttyp,
    db: () => IDBDatabase,
    marken: () => Promise<Marken | undefined>,
  ) {
    const tabelle = tabelleVon(typ);
    this.typ = typ;
    this.db = db;
    this.spiegel = new Spiegel({
      marken,
      anfang: () => this.abschriftLesen(),
      alles: async () => staendeLesen(speicher, await speicher.alle(tabelle), typ),
      erneuert: async (bisher, ids) => {
        const neue = new Set(ids);
        const uebrige = bisher.filter(({ objekt }) => !neue.has(objekt.id));
        return staendeLesen(speicher, await speicher.woEines(tabelle, 'id', ids), typ, uebrige);
      },
      danach: (stand, letzte) => {
        if (stand.inhalt.length < ABSCHRIFT_AB || !baldVergessen(letzte, this.abschriftMarke))
          return;
        this.abschriftMarke = stand.marke;
        // A full device only means reading the records again after the next start.
        setTimeout(() => this.abschreiben(stand).catch(() => {}), ABSCHRIFT_NACH_MS);
      },
    });
  }

  async lesen(): Promise<Liste> {
    return (await this.spiegel.lesen()).inhalt;
  }

  private async abschriftLesen(): Promise<Spiegelstand<Liste> | null> {
    const ablage = this.db().transaction('einstellungen').objectStore('einstellungen');
    const abschrift: Spiegelstand<Liste> | undefined = await ergebnisVon(
      ablage.get(ABSCHRIFT + this.typ),
    );
    this.abschriftMarke = abschrift?.marke ?? null;
    return eingefroren(abschrift ?? null);
  }

  /** Not when its mark is gone: data that was deleted meanwhile must not come back to the disk. */
  private async abschreiben({ marke, inhalt }: Spiegelstand<Liste>): Promise<void> {
    const vorgang = this.db().transaction('einstellungen', 'readwrite', { durability: 'relaxed' });
    const schreiben = async () => {
      if (!geaendertSeit(await markenLesen(vorgang, markenId(this.typ)), marke)) return;
      vorgang.objectStore('einstellungen').put({ id: ABSCHRIFT + this.typ, marke, inhalt });
    };
    await Promise.all([schreiben(), abgeschlossen(vorgang, 'Speichern abgebrochen.')]);
  }
}

/** The current states of the objects, together with states read before, by name and frozen. */
export async function staendeLesen(
  speicher: Speicher,
  objekte: readonly Satz[],
  typ: Objekttyp,
  bisherige: Liste = [],
): Promise<Liste> {
  const ids = objekte.map(({ id }) => id);
  const neue = neuesteStaende(
    objekte,
    await vieleLesen(speicher, 'verlaeufe', 'objektId', ids),
    typ,
  ).map(({ objekt, aktuell }) => eingefroren({ objekt, aktuell }));
  return Object.freeze(
    [...bisherige, ...neue].sort(
      (a, b) => nachName(a, b) || vergleicheTexte(a.objekt.id, b.objekt.id),
    ),
  );
}
