/*
 * Replays the operations of a tank from a starting state and notes for each what it did. kette
 * passes the state along, schritt picks the rule for the kind of operation, and standNach turns a
 * new level into the next state with its range. Fillings go to berechnen, while emptying and
 * changing a bottle are settled here. The order of the operations matters and is not checked, and
 * the results are keyed by identifier, so a repeated one would overwrite the earlier.
 */
import { istPositiv } from '../../../kern/regeln/zahl.ts';
import { runde } from '../zahlen.ts';
import { berechnen, type Tankverbraucher } from './berechnen.ts';
import { HINWEIS } from './hinweise.ts';
import type { Messen } from './messung.ts';
import { reichweite } from './reichweite.ts';
import type { Fuellstandart, Stundenstaende, Tankstand, Tankverbrauch } from './tankwerte.ts';
import type { Vorgangsart } from './vorgaenge.ts';

export interface Tankvorgang {
  readonly id: string;
  readonly zeit: string | null;
  /** The instant, where it is known: `zeit` is the clock of its place. */
  readonly geschehen?: string | null;
  readonly art: Vorgangsart;
  /**
   * null means that no quantity was stated, while 0 makes the operation count for nothing.
   */
  readonly menge: number | null;
  /** Filled to the brim, or emptied completely. */
  readonly voll: boolean | 'ja' | 'nein';
  readonly stunden?: Stundenstaende | null;
  readonly strecke?: number | null;
}

export interface Tankkette {
  readonly kapazitaet: number | null;
  readonly basis: Tankstand | null;
  /** In the order of their times. */
  readonly vorgaenge: readonly Tankvorgang[];
  readonly verbraucher: readonly Tankverbraucher[];
  readonly messen?: Messen;
}

export interface Vorgangsergebnis {
  readonly id: string;
  readonly zaehlt: boolean;
  readonly setzen: boolean;
  readonly fuellstandNach: number | null;
  readonly verbrauch: Tankverbrauch | null;
  readonly hinweise: string[];
}

/** Computes all operations of a tank again, each from the state that the one before has left. */
export function kette(o: Tankkette): {
  stand: Tankstand | null;
  ergebnisse: Record<string, Vorgangsergebnis>;
} {
  let stand = o.basis && { ...o.basis };
  const ergebnisse: Record<string, Vorgangsergebnis> = {};
  for (const vorgang of o.vorgaenge) {
    const { neu, verbrauch = null, hinweise = [] } = schritt(o, stand, vorgang);
    // An operation without a consumption passes the last known one on, so that the range can still
    // be reckoned. Without a new level the state stays untouched, its time included, and the next
    // consumption is measured from there.
    if (neu) stand = standNach(vorgang, neu, verbrauch ?? stand?.verbrauch ?? null);
    ergebnisse[vorgang.id] = {
      id: vorgang.id,
      zaehlt: vorgang.menge !== 0,
      setzen: Boolean(neu),
      fuellstandNach: stand?.fuellstand ?? null,
      verbrauch,
      hinweise,
    };
  }
  return { stand, ergebnisse };
}

type Pegel = { fuellstand: number; art: Fuellstandart; stunden?: Stundenstaende };
type Schritt = { neu?: Pegel; verbrauch?: Tankverbrauch | null; hinweise?: string[] };

function schritt(o: Tankkette, stand: Tankstand | null, vorgang: Tankvorgang): Schritt {
  // Comes first, so that 0 litres change nothing even for an operation marked as complete.
  if (vorgang.menge === 0) return { hinweise: [HINWEIS.nullLiter] };
  if (vorgang.art === 'leer') return entleeren(stand, vorgang);
  if (vorgang.art !== 'flasche') return auffuellen(o, stand, vorgang);
  if (!o.kapazitaet) return { hinweise: [HINWEIS.flascheOhneInhalt] };
  return { neu: { fuellstand: o.kapazitaet, art: 'voll' } };
}

function auffuellen(o: Tankkette, stand: Tankstand | null, vorgang: Tankvorgang): Schritt {
  const { messen } = o;
  const ids = o.verbraucher.map(({ id }) => id);
  const ergebnis = berechnen({
    kapazitaet: o.kapazitaet,
    alt: stand,
    altVerbrauch: stand?.verbrauch,
    menge: vorgang.menge ?? 0,
    voll: istGanz(vorgang),
    zeit: vorgang.zeit,
    geschehen: vorgang.geschehen,
    verbraucher: o.verbraucher.map((v) => ({ ...v, stunden: vorgang.stunden?.[v.id] })),
    strecke: vorgang.strecke,
    messen: stand && messen ? () => messen(ids, stand, vorgang) : undefined,
  });
  if (!ergebnis.setzen) return { hinweise: ergebnis.hinweise };
  const { fuellstand, art, stunden, verbrauch, hinweise } = ergebnis;
  return { neu: { fuellstand, art, stunden }, verbrauch, hinweise };
}

function entleeren(stand: Tankstand | null, vorgang: Tankvorgang): Schritt {
  if (istGanz(vorgang)) return { neu: { fuellstand: 0, art: 'leer' } };
  if (!stand) return { hinweise: [HINWEIS.leerenOhneStand] };
  if (!istPositiv(vorgang.menge)) return { hinweise: [HINWEIS.leerenOhneMenge] };
  // 80 less 95 stops at 0. Being computed, this level bars the next full tank from giving a
  // consumption, unlike one that was emptied completely.
  const fuellstand = runde(Math.max(0, stand.fuellstand - vorgang.menge), 2);
  return { neu: { fuellstand, art: 'gerechnet' } };
}

function standNach(vorgang: Tankvorgang, neu: Pegel, verbrauch: Tankverbrauch | null): Tankstand {
  // The hours of the operation stand before the spread, so those of the new level win where it has
  // them; an emptied tank keeps the operation's own.
  return {
    stunden: vorgang.stunden ?? {},
    ...neu,
    zeit: vorgang.zeit,
    geschehen: vorgang.geschehen,
    vorgang: vorgang.id,
    strecke: vorgang.strecke ?? null,
    verbrauch,
    reichweite: reichweite(neu.fuellstand, verbrauch),
  };
}

function istGanz({ voll }: Tankvorgang): boolean {
  // 'nein' is a truthy text, so `voll` cannot be tested by itself.
  return voll === true || voll === 'ja';
}
