import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { alleNacheinander, nacheinander } from '../../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { gleicheWerte, neuerVerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { lokalesDatum, MINUTE_MS, weltMinute } from '../../../kern/regeln/zeit.ts';
import {
  KOMPONENTENSCHLANGE,
  type Komponente,
  type KomponenteMitEintraegen,
  type Komponentenstand,
} from '../../../komponenten/regeln/komponente.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import { kanonisch } from '../../../konto/regeln/dienstform/kanonisch.ts';
import type { Auszug } from '../../regeln/auszug.ts';
import type { Ereigniskern } from '../../regeln/geladen.ts';
import type { Ereignisstand } from '../../regeln/saetze.ts';
import {
  findeTank,
  gehoertZurKette,
  KEIN_TANK,
  kettenglieder,
  mitKettenergebnis,
  ohneHerkunft,
  standMoment,
  tankBasis,
  tankeintrag,
  tankMoment,
  tankVerbraucher,
  tankVorgangZeit,
  vielleichtDoppelt,
} from '../../regeln/tanken/tankereignis.ts';

/** One event as it is about to be; without `werte` it leaves the chain. */
export interface Kettenaenderung {
  readonly id: string;
  readonly werte?: Werte | null;
}

export interface Kettenplan {
  /** The new entries of the other events and of the tank. */
  readonly schreiben: Schreibeintrag[];
  readonly vorgaenge: readonly Tanken.Tankvorgang[];
  readonly ergebnisse: Record<string, Tanken.Vorgangsergebnis>;
  readonly stand: Tanken.Tankstand | null;
  readonly tank: KomponenteMitEintraegen;
  readonly tankNeu: boolean;
}

const tankketteDaten = abschnitt({
  /**
   * Computes the chain of a tank again and writes nothing. The caller holds `KOMPONENTENSCHLANGE`
   * until it has written `schreiben` together with the entry of the changed event.
   */
  async tankKetteVorbereiten(
    fahrzeugId: string,
    tankId: string,
    aenderung?: Kettenaenderung,
  ): Promise<Ergebnis<Kettenplan>> {
    const komponenten = await this.komponentenListe(fahrzeugId);
    const tank = findeTank(komponenten, tankId);
    if (!tank) return absage({ tank: KEIN_TANK });
    const basis = tankBasis(tank.eintraege);
    const { id = '', werte } = aenderung ?? {};
    const gebuchte = await tankVorgaengeLaden(this, tankId, basis);
    const andere = gebuchte.filter(({ objekt }) => objekt.id !== id);
    const ereignisse = andere.map(({ objekt, aktuell }) => ({
      id: objekt.id,
      werte: aktuell.werte,
      erstelltAm: objekt.erstelltAm,
    }));
    const verbraucher = tankVerbraucher(komponenten, tankId);
    const ids = verbraucher.map((einer) => einer.id);
    const [gespeichert, { messen }] = await Promise.all([
      this.speicher.holen('ereignisse', id),
      this.tankMesser(fahrzeugId, tankId, ids, basis && standMoment(basis)),
    ]);
    const erstelltAm = gespeichert?.erstelltAm ?? this.jetzt();
    const vorgaenge = kettenglieder(
      werte ? [...ereignisse, { id, werte, erstelltAm }] : ereignisse,
      tank.eintraege,
    );
    const { stand, ergebnisse } = Tanken.kette({
      kapazitaet: Tanken.kapazitaet(tank.aktuell.werte),
      ...{ basis, vorgaenge, verbraucher, messen },
    });
    const jetzt = this.jetzt();
    const amTank = tankeintrag(tank, stand, jetzt);
    const anEreignissen = andere.flatMap((e) => ereigniseintrag(e, ergebnisse[e.objekt.id], jetzt));
    const schreiben = [...anEreignissen, ...amTank];
    const tankNeu = amTank.length > 0;
    return { ok: true, schreiben, vorgaenge, ergebnisse, stand, tank, tankNeu };
  },

  /**
   * Another capacity, or bookings on several devices: each level was computed without them. Tells whether
   * any has changed.
   */
  tankNachrechnen(tank: Komponente): Promise<boolean> {
    return nacheinander(KOMPONENTENSCHLANGE, async () => {
      const vorher = await neuePegel(this, tank);
      const ereignisse = vorher.flatMap(({ objekt }) =>
        'objektId' in objekt ? [`verlauf-${objekt.objektId}`] : [],
      );
      return alleNacheinander(ereignisse, async () => {
        const schreiben = await neuePegel(this, tank);
        if (schreiben.length > 0) await this.speicher.mehrereSpeichern(schreiben);
        return schreiben.length > 0;
      });
    });
  },

  /** The tank events since a minute. The digests tell when they were only by the clock of their place. */
  async tankmarken(ab: number): Promise<Auszug['tank']> {
    // No zone sets two clocks further apart than that.
    const fruehestens = ab - 2 * 24 * 60;
    const seit = Number.isFinite(fruehestens) ? lokalesDatum(fruehestens * MINUTE_MS) : '';
    const genug = (_: unknown, bis: string) => bis < seit;
    const auszuege = await this.logbuchAuszuege(null, { mitStornierten: true, genug });
    return auszuege
      .flatMap(({ tank }) => tank)
      .filter(({ zeitpunkt }) => weltMinute(zeitpunkt) >= fruehestens);
  },

  /** How many events have filled, emptied or swapped a tank. */
  async tankvorgaengeZaehlen(tankId: string): Promise<number> {
    const marken = await this.tankmarken(Number.NEGATIVE_INFINITY);
    return marken.filter((marke) => marke.tankId === tankId).length;
  },

  async tankDichte(tank: Komponentenstand | null): Promise<number | null> {
    const stoff = tank?.aktuell.werte['stoff'];
    return stoff ? this.stoffDichte(stoff) : null;
  },

  /** Where an event's fuel was booked, which is not where a trip is made that has moved since. */
  async tankfahrzeug(werte: Werte, aktivitaet: AktivitaetGeladen): Promise<string> {
    const tank = await this.speicher.holen('komponenten', String(werte['tankId']));
    return tank?.fahrzeugId ?? aktivitaet.fahrzeug.id;
  },

  /** A booked tank event that gets another date or time takes another place in its chain. */
  async tankKetteNachZeitwechsel(
    { ereignis, aktuell, aktivitaet }: Ereigniskern,
    werte: Werte,
  ): Promise<{ werte: Werte; zusatz?: Schreibeintrag[] }> {
    const verschoben = tankVorgangZeit(werte) !== tankVorgangZeit(aktuell.werte);
    if (!verschoben || !werte['tankGebucht'] || !aktivitaet) return { werte };
    const { id } = ereignis;
    const fahrzeugId = await this.tankfahrzeug(werte, aktivitaet);
    const tankId = String(werte['tankId']);
    const kette = await this.tankKetteVorbereiten(fahrzeugId, tankId, { id, werte });
    if (!kette.ok) return { werte };
    return { werte: mitKettenergebnis(werte, kette.ergebnisse[id]), zusatz: kette.schreiben };
  },
});

type TankketteDaten = typeof tankketteDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends TankketteDaten {}
}

/** What was only measured otherwise since is no news: every page has that measured anew. */
async function neuePegel(tuer: Daten, { id, fahrzeugId }: Komponente): Promise<Schreibeintrag[]> {
  const kette = await tuer.tankKetteVorbereiten(fahrzeugId, id);
  if (!kette.ok || !(await allesBekannt(tuer, kette.tank))) return [];
  const { schreiben, vorgaenge, tank } = kette;
  const bisher = Tanken.tankstand(tank.aktuell.werte);
  const stand = mitLetztemVerbrauch(kette.stand, tank);
  const gleicherVerbrauch = (['liter', 'von', 'bis'] as const).every(
    (feld) => stand?.verbrauch?.[feld] === bisher?.verbrauch?.[feld],
  );
  const bleibt =
    stand?.fuellstand === bisher?.fuellstand && (gleicherVerbrauch || vielleichtDoppelt(vorgaenge));
  return [
    ...schreiben.filter(({ tabelle }) => tabelle !== 'komponenteneintraege'),
    ...(bleibt ? [] : tankeintrag(tank, stand, tuer.jetzt())),
  ];
}

/** Until the next one is known, the last consumption outlives a level that the user has stated. */
function mitLetztemVerbrauch(
  stand: Tanken.Tankstand | null,
  { eintraege }: KomponenteMitEintraegen,
): Tanken.Tankstand | null {
  const angabe = eintraege.findLast(({ werte }) => Tanken.tankstand(werte)?.art === 'angegeben');
  const { verbrauch } = Tanken.tankwerte(angabe?.werte ?? {});
  if (!stand || stand.verbrauch || !verbrauch) return stand;
  return { ...stand, verbrauch, reichweite: Tanken.reichweite(stand.fuellstand, verbrauch) };
}

/** A borrower or a former owner has filled the tank as well, and his trips are not here. */
async function allesBekannt(
  tuer: Daten,
  { komponente: { id }, eintraege }: KomponenteMitEintraegen,
): Promise<boolean> {
  const basis = tankBasis(eintraege);
  const gebuchte = eintraege
    .flatMap(({ werte }) => Tanken.tankstand(werte) ?? [])
    .filter((stand) => stand.art !== 'angegeben' && gehoertZurKette(standMoment(stand), basis));
  const marken = await tuer.tankmarken(weltMinute(standMoment(basis)));
  const ids = marken.map((marke) => marke.id);
  const ereignisse = await tuer.speicher.woEines('ereignisse', 'id', ids);
  // An older level knows only the time of its refuelling, which may have been corrected since, as its tank.
  const hiesige = (await tuer.verlaeufeVon(ereignisse, 'ereignis')).filter(
    ({ werte }) => werte['tankId'] === id,
  );
  const bekannte = new Set(hiesige.flatMap((e) => [e.objektId, tankVorgangZeit(e.werte)]));
  return gebuchte.every(({ vorgang, zeit }) => bekannte.has(vorgang ?? zeit));
}

/**
 * The digests of the activities name the events, so only those since the base are read. A trip may have
 * moved to another vehicle since, but its fuel stays where it was booked.
 */
async function tankVorgaengeLaden(
  tuer: Daten,
  tankId: string,
  basis: Tanken.Tankstand | null,
): Promise<Ereignisstand[]> {
  const marken = await tuer.tankmarken(weltMinute(standMoment(basis)));
  const ids = marken.filter((marke) => marke.tankId === tankId).map(({ id }) => id);
  const ereignisse = await tuer.speicher.woEines('ereignisse', 'id', ids.sort());
  return (await tuer.ereignisseMitEintraegen(ereignisse)).filter(({ objekt, aktuell }) =>
    gehoertZurKette(tankMoment({ werte: aktuell.werte, erstelltAm: objekt.erstelltAm }), basis),
  );
}

function ereigniseintrag(
  { objekt, aktuell }: Ereignisstand,
  ergebnis: Tanken.Vorgangsergebnis | undefined,
  jetzt: string,
): Schreibeintrag[] {
  const werte = mitKettenergebnis(aktuell.werte, ergebnis);
  if (gleicheWerte(ohneMessung(aktuell.werte), ohneMessung(werte))) return [];
  const eintrag = neuerVerlaufEintrag(
    'ereignis',
    objekt.id,
    aktuell.nr + 1,
    werte,
    aktuell.id,
    jetzt,
  );
  return [{ tabelle: 'verlaeufe', objekt: { ...eintrag, quelle: 'aktion' } }];
}

/**
 * Hours and distance are measured anew on every page: for them alone no event gets an entry, nor for the
 * order of the fields, which is another one in what comes from another device.
 */
function ohneMessung(werte: Werte): Werte {
  const uebrige = ohneHerkunft(werte);
  const verbrauch = Tanken.alsVerbrauch(uebrige['verbrauch']);
  return {
    ...uebrige,
    verbrauch: verbrauch && kanonisch(Tanken.mitMessung(verbrauch, { km: [], stunden: {} })),
  };
}
