/*
 * A store in memory that makes the seeded walks rough and supplies them with identifiers. Both
 * kinds of writes first wait in launen, then let MemorySpeicher do the work, and hand the records
 * to merken after that, so a failed write leaves no trace here. What has been gathered there comes
 * back through eineId and werte, from which the walk makes the arguments of its next operations.
 */
import {
  type Abgleichsschritt,
  MemorySpeicher,
  type Schreibeintrag,
} from '../../src/kern/daten/speicher/index.ts';
import type { Wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { alsListe, istTafel, type Rohwerte } from '../../src/kern/regeln/werte.ts';

/**
 * One shared object, so that a caller can tell the intended failure from others by identity.
 */
export const SCHREIBFEHLER = new Error('Die Platte streikt.');

const NIE_DAGEWESEN = 'xx-00000000-0000-0000-0000-000000000000';

/**
 * Takes its time with each write, so that windows overtake each other, and now and then fails one.
 * It remembers what went through it, as a user remembers addresses: also of what is gone by now.
 */
export class LaunischerSpeicher extends MemorySpeicher {
  streikt = false;
  /** The values last written for each object. */
  readonly werte = new Map<unknown, object>();
  private readonly ids = new Map<string, Set<string>>();
  private readonly fahrzeugVon = new Map<unknown, unknown>();
  private fahrzeug: unknown;
  private readonly w: Wuerfel;

  constructor(w: Wuerfel) {
    super();
    this.w = w;
  }

  /** Records that belong together make the deeper operations succeed. */
  fahrzeugWechseln(): void {
    const fahrzeuge = [...(this.ids.get('fahrzeuge') ?? [])];
    // Four times out of five one of the first two vehicles, so that records gather around a few.
    // Before the first call no vehicle is chosen, and eineId then prefers records whose vehicle is
    // unknown.
    this.fahrzeug = this.w.eines(this.w.zahl(5) ? fahrzeuge.slice(0, 2) : fahrzeuge);
  }

  eineId(art: string): string {
    const { zahl, eines } = this.w;
    const alle = [...(this.ids.get(art) ?? [])];
    // One draw in forty gives something that was not stored. The word constructor is there because
    // plain objects inherit a property of that name, so a careless lookup would find one.
    if (alle.length === 0 || zahl(40) === 0) return eines([NIE_DAGEWESEN, 'constructor']);
    const eigene = alle.filter((id) => this.fahrzeugVon.get(id) === this.fahrzeug);
    const ids = eigene.length > 0 && zahl(8) ? eigene : alle;
    // Draws a list first and then from it, which favours both ends. Of ten identifiers the first
    // one comes up in 32 draws out of 100.
    return eines(eines([ids, ids.slice(0, 1), ids.slice(0, 2), ids.slice(-3), ids.slice(-1)]));
  }

  override async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    await this.launen();
    await super.mehrereSpeichern(eintraege);
    for (const { tabelle, objekt } of eintraege) this.merken(tabelle, { ...objekt });
  }

  /** What comes from another device is known here from then on. */
  override async abgleichSchreiben(schritte: readonly Abgleichsschritt[]): Promise<boolean[]> {
    await this.launen();
    const geschrieben = await super.abgleichSchreiben(schritte);
    for (const [i, { auftraege }] of schritte.entries()) {
      // A step that the store turned down is skipped, so its records do not count as known.
      for (const auftrag of geschrieben[i] ? auftraege : []) {
        if ('objekt' in auftrag && auftrag.tabelle !== 'einstellungen') {
          this.merken(auftrag.tabelle, { ...auftrag.objekt });
        }
      }
    }
    return geschrieben;
  }

  private async launen(): Promise<void> {
    // Waits up to 199 turns of the microtask queue instead of using a timer, so the overtaking
    // depends on the seed and not on the machine.
    for (let i = this.w.zahl(200); i > 0; i--) await Promise.resolve();
    if (this.streikt && this.w.zahl(50) === 0) throw SCHREIBFEHLER;
  }

  private merken(art: string, satz: Rohwerte): void {
    const { id, objektId, komponenteId, fahrzeugId, aktivitaetId, personId, werte } = satz;
    this.ids.set(art, (this.ids.get(art) ?? new Set<string>()).add(String(id)));
    // A record without a vehicle of its own takes that of its trip, which must have been
    // remembered earlier.
    const fahrzeug = art === 'fahrzeuge' ? id : (fahrzeugId ?? this.fahrzeugVon.get(aktivitaetId));
    for (const wer of [id, personId]) if (wer && fahrzeug) this.fahrzeugVon.set(wer, fahrzeug);
    // Runs and reports lie as lists inside other records. Remembered under their own names, they
    // can be drawn by eineId like the rest.
    for (const liste of ['laeufe', 'berichte']) {
      for (const einer of alsListe(satz[liste])) this.merken(liste, einer as Rohwerte);
    }
    if (!istTafel(werte)) return;
    // The values are filed under the object they describe and not under the record that carries
    // them, and a later write replaces them.
    const wessen = art === 'berichte' ? id : (objektId ?? komponenteId ?? fahrzeugId);
    this.werte.set(wessen, werte);
    if (werte['fahrzeugId']) this.fahrzeugVon.set(objektId, werte['fahrzeugId']);
  }
}
