/*
 * Reads the counters for a tank event and fills in readings that came later. `tankAblesung`
 * gathers the hours of the tank's consumers and the distance at the moment of the event.
 * `tankAblesungenNachtragen` goes through the tank events of a day, adds what their entries still
 * lack, and has the tank's chain computed anew where something was added.
 */
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { gleicheWerte } from '../../../kern/regeln/verlauf.ts';
import { MINUTE_MS, weltMinute } from '../../../kern/regeln/zeit.ts';
import { KOMPONENTENSCHLANGE } from '../../../komponenten/regeln/komponente.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import type { Ereigniskern } from '../../regeln/geladen.ts';
import {
  findeTank,
  mitKettenergebnis,
  type Tankablesung,
  type Tankereignis,
  tankMoment,
  tankVerbraucher,
  tankVorgangZeit,
} from '../../regeln/tanken/tankereignis.ts';
import type { Fortschreibung } from '../aendern.ts';

/** What the counters showed at a tank event, from which its consumption is computed. */
const tankablesungDaten = abschnitt({
  async tankAblesung(fahrzeugId: string, ereignis: Tankereignis): Promise<Tankablesung> {
    const tankId = String(ereignis.werte['tankId']);
    const moment = tankMoment(ereignis);
    const [komponenten, marken] = await Promise.all([
      this.komponentenListe(fahrzeugId),
      this.tankmarken(weltMinute(moment)),
    ]);
    // Later events at the same tank, without this one. One in the same minute does not count as
    // later.
    const naechste = marken
      .filter((marke) => marke.tankId === tankId && marke.id !== ereignis.id)
      .map(({ zeitpunkt }) => weltMinute(zeitpunkt))
      .filter((minute) => minute > weltMinute(moment));
    // The window in which a reading may belong to the event. `Math.min` of an empty list is
    // Infinity, so without a later event the window has no end on that side.
    const um = {
      ms: Date.parse(moment ?? ''),
      tag: tankVorgangZeit(ereignis.werte)?.slice(0, 10) ?? '',
      naechstesMs: Math.min(...naechste) * MINUTE_MS,
    };
    const ids = tankVerbraucher(komponenten, tankId).map(({ id }) => id);
    const [tankStunden, tankStrecke] = await Promise.all([
      this.stundenStaende(fahrzeugId, ids, tankId, um),
      this.streckenStandKm(fahrzeugId, um),
    ]);
    return { tankStunden, tankStrecke };
  },

  /** Who reads a counter after he has filled up gets the consumption all the same. */
  async tankAblesungenNachtragen(fahrzeugId: string, tag: string): Promise<void> {
    const [komponenten, marken] = await Promise.all([
      this.komponentenListe(fahrzeugId),
      this.tankmarken(weltMinute(`${tag}T00:00`)),
    ]);
    // The marks are fetched from the start of the day onwards, so later days and tanks of other
    // vehicles must still be sorted out.
    const desTages = marken.filter(
      ({ tankId, zeitpunkt }) => zeitpunkt?.startsWith(tag) && findeTank(komponenten, tankId),
    );
    // The queue is entered per event, not around the loop, so other work on components can get its
    // turn in between.
    for (const { id } of desTages) {
      await nacheinander(KOMPONENTENSCHLANGE, () =>
        this.ereignisFortschreiben(id, (geladen) => nachtragen(this, fahrzeugId, geladen)),
      );
    }
  },
});

type TankablesungDaten = typeof tankablesungDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends TankablesungDaten {}
}

async function nachtragen(
  tuer: Daten,
  fahrzeugId: string,
  { ereignis, aktuell }: Ereigniskern,
): Promise<Ergebnis<Fortschreibung>> {
  const { id, erstelltAm } = ereignis;
  const alt = aktuell.werte;
  const gelesen = await tuer.tankAblesung(fahrzeugId, { id, erstelltAm, werte: alt });
  const werte = {
    ...alt,
    tankStunden: { ...gelesen.tankStunden, ...Tanken.alsStundenstaende(alt['tankStunden']) },
    tankStrecke: alt['tankStrecke'] ?? gelesen.tankStrecke,
  };
  // Nothing new was read, so the old values go back and the chain is not computed.
  if (gleicheWerte(alt, werte)) return { ok: true, werte: alt, quelle: 'aktion' };
  // The chain is computed with the completed values, which are not stored yet. The records it
  // yields travel as `zusatz` with the change of the event.
  const kette = await tuer.tankKetteVorbereiten(fahrzeugId, String(alt['tankId']), { id, werte });
  if (!kette.ok) return kette;
  return {
    ok: true,
    werte: mitKettenergebnis(werte, kette.ergebnisse[id]),
    quelle: 'aktion',
    zusatz: kette.schreiben,
  };
}
