import { eingefroren } from '../../regeln/klon.ts';
import { vergleicheTexte } from '../../regeln/sortierung.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import { giltAbgeleitetes, markenLesen } from './fassung.ts';
import { ABGELEITET, geaendertSeit, LOGBUCH, type Marken, markenId } from './marken.ts';
import { type Blatt, nurTag, tagNachtragen, UNBEGRENZT } from './spaetesterTag.ts';
import type { Ableitung, Bauweise } from './speicher.ts';
import { ohneSchluessel, Spiegel, type Spiegelstand } from './spiegel.ts';

const MARKEN = markenId(LOGBUCH);

/**
 * So many are made at a time for who lets others go first. Who may soon have enough begins with a single
 * one. Who needs them all gets them from one reading, which takes half as long.
 */
const WENIGE = 2;

/**
 * What was derived from the logbooks of activities: in memory, and on the device for the next
 * start. The writes drop it (`folgen.ts`); it is computed again when somebody asks.
 */
export class Abgeleitetes {
  private readonly db: () => IDBDatabase;
  private readonly marken: () => Promise<Marken | undefined>;
  private readonly vortritt: () => Promise<void>;
  /** Whose day this run has seen to. */
  private readonly mitTag = new Set<string>();
  /** What is being computed, by the name of the derivation and the activity, and with how many others. */
  private readonly unterwegs = new Map<string, { arbeit: Promise<unknown>; anzahl: number }>();
  private readonly spiegel = new Spiegel<Map<string, Blatt>>({
    marken: () => this.marken(),
    alles: () => this.blaetterLesen(),
    erneuert: ohneSchluessel,
  });

  constructor(
    db: () => IDBDatabase,
    marken: () => Promise<Marken | undefined>,
    vortritt: () => Promise<void>,
  ) {
    this.db = db;
    this.marken = marken;
    this.vortritt = vortritt;
  }

  async lesen<D>(
    name: string,
    ids: readonly string[],
    ableiten: Ableitung<D>,
    { genug, pause }: Bauweise<D> = {},
  ): Promise<Map<string, D>> {
    if (this.spiegel.leer && ids.length <= WENIGE) {
      // After a start the page of one trip need not wait for the digests of ten years.
      const eigene = auszuegeAus<D>(await this.blaetterLesen(ids), name, ids, new Map());
      if (eigene.size === ids.length) return eigene;
    }
    let nachgesehen = false;
    // A write meanwhile makes one stale, but never older than the question.
    const gemachte = new Map<string, D>();
    for (let anzahl = genug ? 1 : pause ? WENIGE : Number.POSITIVE_INFINITY; ; ) {
      const stand = await this.spiegel.lesen();
      const vorhandene = auszuegeAus(stand.inhalt, name, ids, gemachte);
      if (vorhandene.size === ids.length) {
        // A full device only means reading more the next time.
        this.tageNachtragen(ids, stand.inhalt).catch(() => {});
        return vorhandene;
      }
      const fehlende = ids.filter((id) => !vorhandene.has(id));
      if (genug && fehlende.length > WENIGE && !nachgesehen) {
        nachgesehen = true;
        if (await this.tageLesen(fehlende, stand.inhalt)) continue;
      }
      const bis = juengsteZuerst(fehlende, stand.inhalt);
      if (genug?.([...vorhandene.values()], bis)) return vorhandene;
      await pause?.();
      const naechste = fehlende.slice(0, anzahl);
      // A page asks several times at once, and each would read the same logbooks.
      const laufende = naechste
        .flatMap((id) => this.unterwegs.get(name + id) ?? [])
        .filter((bau) => bau.anzahl <= Math.max(anzahl, WENIGE));
      if (laufende.length > 0) await Promise.allSettled(laufende.map(({ arbeit }) => arbeit));
      else {
        const neue = await this.ergaenzen(stand, name, naechste, ableiten);
        for (const [i, id] of naechste.entries()) gemachte.set(id, neue[i] as D);
        if (!pause) anzahl *= 2;
      }
    }
  }

  /** For activities from before the store noted their days: the next new digest will need them. */
  private async tageNachtragen(
    ids: readonly string[],
    inhalt: ReadonlyMap<string, Blatt>,
  ): Promise<void> {
    for (const id of ids) {
      if (inhalt.get(id)?.spaetestens !== undefined || this.mitTag.has(id)) continue;
      this.mitTag.add(id);
      await this.vortritt();
      await tagNachtragen(this.db(), id);
    }
  }

  /** Of these activities, or of all. */
  private async blaetterLesen(ids?: readonly string[]): Promise<Map<string, Blatt>> {
    const vorgang = this.db().transaction('einstellungen');
    const ablage = vorgang.objectStore('einstellungen');
    const bereiche = ids?.map((id) => ABGELEITET + id) ?? [bereichAb(ABGELEITET)];
    const [gilt, ...gelesene] = await Promise.all([
      giltAbgeleitetes(vorgang),
      ...bereiche.map((bereich) => ergebnisVon<Blatt[]>(ablage.getAll(bereich))),
    ]);
    const blaetter = gelesene.flat();
    const geltende = gilt ? blaetter : blaetter.map(nurTag);
    return new Map(geltende.map((b) => [b.id.slice(ABGELEITET.length), eingefroren(b)]));
  }

  /**
   * Of activities that were written this window has forgotten even the day. What stands on the device is
   * never older than the marks that were read before it. Tells whether it has looked.
   */
  private async tageLesen(ids: readonly string[], inhalt: Map<string, Blatt>): Promise<boolean> {
    const vergessene = ids.filter((id) => inhalt.get(id)?.spaetestens === undefined);
    // The one that was just written comes first anyway, and a tap must not read all others for it.
    if (vergessene.length <= WENIGE) return false;
    for (const [id, blatt] of await this.blaetterLesen()) {
      inhalt.set(id, Object.freeze({ ...inhalt.get(id), ...blatt }));
    }
    return true;
  }

  private async ergaenzen<D>(
    { marke, inhalt }: Spiegelstand<Map<string, Blatt>>,
    name: string,
    ids: readonly string[],
    ableiten: Ableitung<D>,
  ): Promise<readonly D[]> {
    const arbeit = ableiten(ids).then(async (ergebnis) => {
      const neue = eingefroren(ergebnis);
      const eintragen = (blaetter: Map<string, Blatt>, ausser: readonly string[] = []) => {
        for (const [i, id] of ids.entries()) {
          if (ausser.includes(id)) continue;
          blaetter.set(id, { ...blaetter.get(id), id: ABGELEITET + id, [name]: neue[i] });
        }
      };
      eintragen(inhalt);
      // A write to any activity meanwhile has put another map in the place of this one.
      const { inhalt: heutiger } = await this.spiegel.lesen();
      if (heutiger !== inhalt) {
        eintragen(heutiger, geaendertSeit(await this.marken(), marke) ?? ids);
      }
      return neue;
    });
    const bau = { arbeit, anzahl: ids.length };
    for (const id of ids) this.unterwegs.set(name + id, bau);
    const neue = await arbeit.finally(() => {
      for (const id of ids) {
        if (this.unterwegs.get(name + id) === bau) this.unterwegs.delete(name + id);
      }
    });
    // Nobody waits for it, and a full device only means computing again after the next start.
    this.behalten(marke, ids, inhalt).catch(() => {});
    return neue;
  }

  /** Keeps what no write has concerned since the computing began. */
  private async behalten(marke: string, ids: readonly string[], blaetter: Map<string, Blatt>) {
    const vorgang = this.db().transaction('einstellungen', 'readwrite', { durability: 'relaxed' });
    const ablage = vorgang.objectStore('einstellungen');
    const schreiben = async () => {
      const veraltet = geaendertSeit(await markenLesen(vorgang, MARKEN), marke) ?? ids;
      for (const id of ids.filter((id) => !veraltet.includes(id))) {
        // Another window may have added to it.
        const dort: Blatt | undefined = await ergebnisVon(ablage.get(ABGELEITET + id));
        ablage.put({ ...dort, ...blaetter.get(id) });
      }
    };
    await Promise.all([schreiben(), abgeschlossen(vorgang, 'Speichern abgebrochen.')]);
  }
}

/** Those that are there, in the order of the activities. */
function auszuegeAus<D>(
  inhalt: ReadonlyMap<string, Blatt>,
  name: string,
  ids: readonly string[],
  gemachte: ReadonlyMap<string, D>,
): Map<string, D> {
  const auszuege = new Map<string, D>();
  for (const id of ids) {
    const auszug = inhalt.get(id)?.[name] ?? gemachte.get(id);
    if (auszug !== undefined) auszuege.set(id, auszug as D);
  }
  return auszuege;
}

/** Gives the day that no event of these activities lies after. */
function juengsteZuerst(ids: string[], inhalt: ReadonlyMap<string, Blatt>): string {
  const bis = (id: string) => inhalt.get(id)?.spaetestens ?? UNBEGRENZT;
  ids.sort((a, b) => vergleicheTexte(bis(b), bis(a)));
  return ids[0] ? bis(ids[0]) : '';
}
