import { abschnitt } from '../../../kern/daten/daten.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { MINUTE_MS, weltMinute } from '../../../kern/regeln/zeit.ts';
import type { Komponente, Komponentenstand } from '../../../komponenten/regeln/komponente.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import type { Ablesezeit } from '../../../zaehler/regeln/ablesezeit.ts';
import { ablesungAmTank, gemessen } from '../../../zaehler/regeln/tankmessung.ts';
import type { Ereignisstand } from '../../regeln/saetze.ts';
import { type Tankablesung, tankMoment } from '../../regeln/tanken/tankereignis.ts';

export interface Tankmesser {
  readonly messen: Tanken.Messen;
  /** What the counters showed, to be kept with a level. */
  ablesen(um: Tanken.Tankzeit): Tankablesung;
}

/**
 * Hours and distance of a consumption. A reading, a run or a time may be corrected at any time, on this
 * device or another, so every page has them measured anew, and nothing that is kept has to follow.
 */
const tankmessungDaten = abschnitt({
  /** For one tank from the moment `ab` on; nobody may be asked for but these consumers. */
  async tankMesser(
    fahrzeugId: string,
    tankId: string,
    verbraucher: readonly string[],
    ab?: string | null,
  ): Promise<Tankmesser> {
    const [zaehler, marken] = await Promise.all([
      this.messbestand(fahrzeugId, verbraucher),
      this.tankmarken(weltMinute(ab)),
    ]);
    const alle = marken.map((marke) => ({ ...marke, ms: Date.parse(marke.geschehen ?? '') }));
    const bestand = { ...zaehler, tankungen: alle };
    const tankungen = alle.filter((marke) => marke.tankId === tankId);
    const um = ({ zeit, geschehen, vorgang }: Tanken.Tankzeit): Ablesezeit => {
      const etwa = Date.parse(geschehen ?? zeit ?? '');
      const tankung =
        tankungen.find(({ id }) => id === vorgang) ??
        // An older consumption knows its beginning only to the minute.
        tankungen.find(({ ms }) => Math.abs(ms - etwa) < MINUTE_MS);
      const ms = tankung?.ms ?? etwa;
      const naechstesMs = Math.min(...tankungen.flatMap((eine) => (eine.ms > ms ? eine.ms : [])));
      return { ms, tag: alsText(zeit).slice(0, 10), naechstesMs };
    };
    const jetzt = { ms: Date.parse(this.jetzt()), tag: this.heute(), jetzt: true };
    return {
      messen: (ids, von, bis) => gemessen(bestand, tankId, ids, um(von), bis ? um(bis) : jetzt),
      ablesen: (zeit) => {
        const { stunden, strecke } = ablesungAmTank(bestand, tankId, verbraucher, um(zeit));
        return { tankStunden: stunden, tankStrecke: strecke };
      },
    };
  },

  /** The consumption up to each of these refuellings. */
  async tankungsverbraeuche(
    ereignisse: readonly Ereignisstand[],
  ): Promise<Map<string, Tanken.Tankungsverbrauch>> {
    const tankungen = ereignisse.flatMap(({ objekt, aktuell: { werte } }) => {
      const verbrauch = Tanken.alsVerbrauch(werte['verbrauch']);
      const bis = tankMoment({ werte, erstelltAm: objekt.erstelltAm });
      return verbrauch ? [{ id: objekt.id, tankId: String(werte['tankId']), verbrauch, bis }] : [];
    });
    const jeTank = await Promise.all(
      [...gruppiere(tankungen, ({ tankId }) => tankId)].map(async ([tankId, eigene]) => {
        const tank = await this.speicher.holen('komponenten', tankId);
        // Where the owner of a borrowed vehicle has taken the tank away, its counters are gone too.
        if (!tank) return eigene.map(({ id, verbrauch }) => [id, verbrauch] as const);
        const ids = eigene.flatMap(({ verbrauch }) => verbrauch.einzeln.map((einer) => einer.id));
        const [ab] = eigene.map(({ verbrauch }) => verbrauch.von).sort();
        const { messen } = await this.tankMesser(tank.fahrzeugId, tankId, ids, ab);
        return eigene.flatMap(({ id, verbrauch, bis }) => {
          const gemessener = Tanken.neuGemessen(verbrauch, messen, bis);
          return gemessener ? [[id, gemessener] as const] : [];
        });
      }),
    );
    return new Map(jeTank.flat());
  },

  /** Where the last consumption has turned out to be unknown, the one before it goes on to hold. */
  async tankstandVonJetzt(
    { id, fahrzeugId }: Komponente,
    stand: Tanken.Tankstand,
    messen: Tanken.Messen,
  ): Promise<Tanken.Tankstand> {
    const gemessener = Tanken.tankstandGemessen(stand, messen);
    if (!stand.verbrauch || gemessener.verbrauch) return gemessener;
    const kette = await this.tankKetteVorbereiten(fahrzeugId, id);
    const verbrauch = (kette.ok && kette.stand?.verbrauch) || null;
    return { ...stand, verbrauch, reichweite: Tanken.reichweite(stand.fuellstand, verbrauch) };
  },

  /** The same components, the tanks among them with the consumption and the range of now. */
  async tanksGemessen<K extends Komponentenstand>(komponenten: readonly K[]): Promise<K[]> {
    return Promise.all(
      komponenten.map(async (stand) => {
        const { werte } = stand.aktuell;
        const tank = Tanken.tankstand(werte);
        if (!tank?.verbrauch) return stand;
        const { id, fahrzeugId } = stand.komponente;
        const ids = tank.verbrauch.einzeln.map((einer) => einer.id);
        const { messen } = await this.tankMesser(fahrzeugId, id, ids, tank.verbrauch.von);
        const jetzt = await this.tankstandVonJetzt(stand.komponente, tank, messen);
        const gemessen = Tanken.mitTankstand(werte, jetzt);
        return { ...stand, aktuell: { ...stand.aktuell, werte: gemessen } };
      }),
    );
  },
});

type TankmessungDaten = typeof tankmessungDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends TankmessungDaten {}
}
