/*
 * Works out whether its cases restrict a vehicle and which running or planned activities that
 * touches, and records the user's decision for each pair of case and activity. A decision is added
 * as a new numbered entry, and the warning goes by the newest one of each pair. The warning is
 * computed on each call and not stored.
 */
import type { Aktivitaetsstand } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import { neuesteEntscheidungen, type VorgangEintrag } from '../regeln/vorgang/liste.ts';
import { VORGANG_NICHT_GEFUNDEN } from '../regeln/vorgang/vorgang.ts';
import * as Werkstatt from '../regeln/werkstatt.ts';

export interface Warnung {
  readonly stufe: Werkstatt.Einsatz;
  /** The cases that restrict the vehicle. */
  readonly vorgaenge: readonly VorgangEintrag[];
  /**
   * Empty at the level "ok", even if the vehicle has activities planned.
   */
  readonly aktivitaeten: readonly Versprochen[];
}

/** A running or planned activity of a restricted vehicle. */
export interface Versprochen {
  readonly aktivitaet: Aktivitaetsstand;
  /** The user has chosen, at every restricting case, to use the vehicle anyway. */
  readonly trotzdem: boolean;
  /** The first restricting case at which he has not. */
  readonly offenBei: string | null;
}

/** A restricted vehicle is never blocked: the user decides for each activity that is promised. */
const entscheidungenDaten = abschnitt({
  /** Whoever has read the vehicle's cases already hands them in. */
  async vorgangWarnung(fahrzeugId: string, gelesen?: readonly VorgangEintrag[]): Promise<Warnung> {
    // Handed-in cases must be the full list for this vehicle, as they aren't filtered by vehicle
    // here. Their order decides which case `offenBei` names first.
    const liste = gelesen ?? (await this.vorgaengeListe(fahrzeugId));
    const vorgaenge = liste.filter(({ aktuell }) => Werkstatt.bremst(aktuell.werte));
    const stufe = Werkstatt.einsatz(vorgaenge.map(({ aktuell }) => aktuell.werte));
    // An unrestricted vehicle needs no decision, so activities and decisions aren't read at all.
    if (stufe === 'ok') return { stufe, vorgaenge, aktivitaeten: [] };
    const ids = vorgaenge.map(({ vorgang }) => vorgang.id);
    const [alle, entscheidungen] = await Promise.all([
      this.aktivitaetenListe(),
      this.speicher.woEines('vorgangsentscheidungen', 'vorgangId', ids).then(neuesteEntscheidungen),
    ]);
    const aktivitaeten = alle
      .filter(({ aktuell }) => aktuell.werte.fahrzeugId === fahrzeugId)
      .filter(({ status }) => status === 'laeuft' || status === 'geplant')
      .map((aktivitaet) => {
        // Looks up by case, then by activity. A missing entry at either step gives undefined,
        // which counts as undecided, just like "offen".
        const entscheidung = (id: string) =>
          entscheidungen.get(id)?.[aktivitaet.objekt.id]?.entscheidung;
        // With cases A and B, a "trotzdem" at A and no entry at B, this finds B, so `trotzdem` is
        // false. Only when each restricting case has its "trotzdem" does the search find nothing.
        const offenBei = ids.find((id) => entscheidung(id) !== 'trotzdem') ?? null;
        return { aktivitaet, trotzdem: offenBei === null, offenBei };
      });
    return { stufe, vorgaenge, aktivitaeten };
  },

  // Taking a decision back means adding an "offen"; the earlier entries remain.
  async vorgangEntscheiden(
    vorgangId: string,
    aktivitaetId: string,
    entscheidung: string,
  ): Promise<Ergebnis<{ id: string }>> {
    if (entscheidung !== 'trotzdem' && entscheidung !== 'offen') {
      return absage({ allgemein: 'Diese Entscheidung gibt es nicht.' });
    }
    // The queue is kept per case: two decisions on the same case wait for each other, or both
    // could read the same last number. Other cases aren't held up.
    return nacheinander(`vorgang-${vorgangId}`, async () => {
      const [vorgang, aktivitaet, bisherige] = await Promise.all([
        this.speicher.holen('vorgaenge', vorgangId),
        this.speicher.holen('aktivitaeten', aktivitaetId),
        this.speicher.wo('vorgangsentscheidungen', 'vorgangId', vorgangId),
      ]);
      if (!vorgang) return absage(VORGANG_NICHT_GEFUNDEN);
      if (!aktivitaet) return absage({ allgemein: 'Diese Aktivität wurde nicht gefunden.' });
      // Numbers run separately for each activity of the case. The first decision gets 0 + 1 = 1,
      // and one after number 2 gets 3.
      const nr = (neuester(bisherige.filter((e) => e.aktivitaetId === aktivitaetId))?.nr ?? 0) + 1;
      const id = neueId('vt');
      await this.speicher.speichern('vorgangsentscheidungen', {
        id,
        vorgangId,
        aktivitaetId,
        nr,
        entscheidung,
        erstelltAm: this.jetzt(),
      });
      return { ok: true, id };
    });
  },
});

type EntscheidungenDaten = typeof entscheidungenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends EntscheidungenDaten {}
}
