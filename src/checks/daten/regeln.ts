/*
 * Turns the requirements of a finished check into stored rules and reads the known rules back for
 * a trip. reisecheckRegelnSpeichern finds the areas, plans each target with zielPlanen and writes
 * the planned records in one call. The overview only reads and does not enter the queue.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { ORTSSCHLANGE } from '../../orte/regeln/saetze.ts';
import { datumVon } from '../regeln/reisecheckRegeln/datum.ts';
import type { Regelbilanz, Ueberblick } from '../regeln/reisecheckRegeln/index.ts';
import type { Reisecheck } from '../regeln/saetze.ts';
import type { Checkbereiche } from './regelbestand.ts';

/** The requirements of checks, kept as dated rules in the places and areas of the trips. */
const checkregelnDaten = abschnitt({
  async reisecheckBereiche(
    aktivitaetId: string,
    abschnittId: string | null = null,
  ): Promise<Checkbereiche | null> {
    const { bereicheAus, checkreiseLaden } = await import('./teil.ts');
    const reise = await checkreiseLaden(this, aktivitaetId, abschnittId);
    return reise && bereicheAus(reise);
  },

  /** The day of the research: the hints hold from then, whenever they were fetched. */
  reisecheckDatum(check: Reisecheck): string | null {
    const heute = this.heute();
    // The first date that can be read and is not after today wins. On 2026-06-15 a stored date of
    // 2099-01-01 is passed over and the next one is tried.
    const genannte = [check.gespeichert && check.gespeichertStand, check.dienst.recherchiertAm];
    const genannt = genannte.map(datumVon).find((tag) => tag && tag <= heute);
    const gefragt = datumVon(check.erstelltAm);
    // Without a usable research date the day of the check counts, cut to today if it lies ahead;
    // null if it cannot be read.
    return genannt ?? (gefragt && gefragt > heute ? heute : gefragt);
  },

  /** From the reading to the write nobody else writes a place, an area or a rule. */
  async reisecheckRegelnSpeichern(
    aktivitaetId: string,
    abschnittId: string | null,
    check: Reisecheck,
  ): Promise<Regelbilanz> {
    const { ReisecheckRegeln, regelnJeGebiet, zielPlanen } = await import('./teil.ts');
    const anforderungen = check.ergebnis.anforderungen.map((anforderung) =>
      ReisecheckRegeln.fuerAlle(anforderung, check.namen),
    );
    // Leaves before the queue, so an empty answer waits for nobody.
    if (anforderungen.length === 0) return ReisecheckRegeln.regelbilanz([], 0, 'leer');
    // Areas and rules must be read inside the queue. If they were read before it, two checks
    // ending together could each create an area for the same place.
    return nacheinander(ORTSSCHLANGE, async () => {
      const bereiche = await this.reisecheckBereiche(aktivitaetId, abschnittId);
      if (!bereiche) return { ok: false, grund: 'nicht-gefunden' };
      const { ketten, orte } = bereiche;
      const { ziele, ohneZiel, grund } = ReisecheckRegeln.zuordnen(anforderungen, ketten, orte);
      const bestand = {
        bereiche,
        regeln: await regelnJeGebiet(this),
        datum: this.reisecheckDatum(check),
        checkId: check.id,
        jetzt: this.jetzt(),
      };
      // All targets are planned against the same reading; no plan sees the records of another.
      const plaene = ziele.map((ziel) => zielPlanen(this, ziel, bestand));
      const saetze = plaene.flatMap(({ speichern }) => speichern);
      if (saetze.length > 0) await this.speicher.mehrereSpeichern(saetze);
      return ReisecheckRegeln.regelbilanz(plaene, ohneZiel, grund);
    });
  },

  async reisecheckRegelnUeberblick(
    aktivitaetId: string,
    abschnittId: string | null = null,
  ): Promise<Ueberblick | null> {
    const { checkreiseLaden, ueberblickAus } = await import('./teil.ts');
    const reise = await checkreiseLaden(this, aktivitaetId, abschnittId);
    return reise && ueberblickAus(this, reise);
  },
});

type CheckregelnDaten = typeof checkregelnDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends CheckregelnDaten {}
}
