// The booked events of a tank since its last stated level: each level follows from the one before.
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { gleicheWerte } from '../../../kern/regeln/verlauf.ts';
import { textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { weltMinute } from '../../../kern/regeln/zeit.ts';
import {
  findeKomponente,
  type Komponenteneintrag,
  type Komponentenstand,
  neuerKomponenteneintrag,
} from '../../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import * as Versorgung from '../../../komponenten/regeln/versorgung/index.ts';
import { geschehen } from '../logbuch/herkunft.ts';

export const KEIN_TANK = 'Bitte einen Tank dieses Fahrzeugs wählen.';

export interface Tankereignis {
  readonly id: string;
  readonly erstelltAm?: string | undefined;
  readonly werte: Werte;
}

/** What the hour counters of a tank's consumers, and the distance counter, showed at an event. */
export type Tankablesung = {
  readonly tankStunden: Tanken.Stundenstaende;
  readonly tankStrecke: number | null;
};

export function findeTank<K extends Komponentenstand>(liste: readonly K[], id: unknown): K | null {
  const tank = findeKomponente(liste, String(id));
  return Versorgung.istTank(tank?.komponente) ? tank : null;
}

export function tankVerbraucher(
  liste: readonly Komponentenstand[],
  tankId: string,
): Tanken.Tankverbraucher[] {
  return Versorgung.verbraucherVon(Komponenten.aktive(liste), tankId).map((stand) => ({
    id: stand.komponente.id,
    name: nameVon(stand),
    aus: Versorgung.verbrauchAus(stand.aktuell.werte),
    motor: Komponenten.istMotor(stand.komponente),
    ausgebautAm: textOderNull(stand.aktuell.werte['ausgebautAm']),
  }));
}

export function tankArtVon(werte: Werte): Tanken.Vorgangsart {
  return Tanken.VORGANG_ARTEN.find((art) => art === werte['tankArt']) ?? 'auf';
}

/** An event without a date takes no part in a chain. */
export function tankVorgangZeit({ datum, zeit }: Werte): string | null {
  return datum ? `${datum}T${zeit || '00:00'}` : null;
}

/** The level that the user stated last. Entries that only carry it along start nothing new. */
export function tankBasis(eintraege: readonly Komponenteneintrag[]): Tanken.Tankstand | null {
  const angaben = eintraege.map(({ werte }) => {
    const stand = Tanken.tankstand(werte);
    return stand?.art === 'angegeben' && stand.zeit ? stand : null;
  });
  const basis = angaben.findLast((stand, i) => {
    const vorher = angaben[i - 1];
    return stand && (stand.fuellstand !== vorher?.fuellstand || stand.zeit !== vorher.zeit);
  });
  return basis ? { ...basis, verbrauch: null, reichweite: null } : null;
}

/** `zeit` as an instant, or as the clock of this device shows it. */
export function gehoertZurKette(zeit: string | null, basis: Tanken.Tankstand | null): boolean {
  return zeit !== null && weltMinute(zeit) >= weltMinute(standMoment(basis));
}

/** When a tank had this level. */
export function standMoment(stand: Tanken.Tankstand | null): string {
  return stand?.geschehen ?? stand?.zeit ?? '';
}

/** When a tank event happened; nothing without a date. */
export function tankMoment({ werte, erstelltAm }: Omit<Tankereignis, 'id'>): string | null {
  const zeit = tankVorgangZeit(werte);
  return zeit && geschehen({ ...werte, erstelltAm }, zeit);
}

/** The links of the chain in the order of time; events of one minute keep the given order. */
export function kettenglieder(
  ereignisse: readonly Tankereignis[],
  tankeintraege: readonly Komponenteneintrag[],
): Tanken.Tankvorgang[] {
  const basis = tankBasis(tankeintraege);
  return ereignisse
    .map((eines) => ({
      ...eines,
      zeit: tankVorgangZeit(eines.werte),
      geschehen: tankMoment(eines),
    }))
    .filter(({ geschehen }) => gehoertZurKette(geschehen, basis))
    .sort((a, b) => weltMinute(a.geschehen) - weltMinute(b.geschehen))
    .map(({ id, werte, zeit, geschehen }) => ({
      id,
      zeit,
      geschehen,
      art: tankArtVon(werte),
      menge: zahlOderNull(werte['menge']),
      voll: werte['voll'] === 'ja',
      ...ablesungenVon(werte, tankeintraege),
    }));
}

/**
 * Whether the last refuelling may be one from before, entered once more on another device: nearly the same
 * litres within half a day, for many fill up the same each day. What was used between the two would tell
 * nothing.
 */
export function vielleichtDoppelt(vorgaenge: readonly Tanken.Tankvorgang[]): boolean {
  const mengen = vorgaenge.flatMap(({ menge, geschehen }) =>
    menge ? [{ menge, minute: weltMinute(geschehen) }] : [],
  );
  const letzte = mengen.pop();
  return mengen.some(
    ({ menge, minute }) =>
      letzte && Math.abs(letzte.menge - menge) < 1 && letzte.minute - minute < 12 * 60,
  );
}

/** The values of an event with what the chain has computed for it; without a result, with none. */
export function mitKettenergebnis(
  werte: Werte,
  ergebnis: Tanken.Vorgangsergebnis | undefined,
): Werte {
  const { fuellstandNach: _stand, verbrauch: _verbrauch, ...uebrige } = werte;
  const { fuellstandNach = null, verbrauch = null } = ergebnis ?? {};
  return {
    ...uebrige,
    ...(fuellstandNach !== null && { fuellstandNach }),
    ...(verbrauch && { verbrauch }),
  };
}

/** The entry that gives the tank this state; none when it has it already. */
export function tankeintrag(
  { komponente, aktuell }: Komponentenstand,
  stand: Tanken.Tankstand | null,
  jetzt: string,
): { tabelle: 'komponenteneintraege'; objekt: Komponenteneintrag }[] {
  const werte = Tanken.mitTankstand(aktuell.werte, stand);
  if (gleicheWerte(ohneHerkunft(aktuell.werte), ohneHerkunft(werte))) return [];
  const eintrag = neuerKomponenteneintrag(komponente.id, aktuell, werte, jetzt);
  return [{ tabelle: 'komponenteneintraege', objekt: { ...eintrag, quelle: 'aktion' } }];
}

/** Earlier versions kept no event with a level and a consumption: that it is named by now is no news. */
export function ohneHerkunft({ fuellstandVorgang: _vorgang, ...werte }: Werte): Werte {
  const verbrauch = Tanken.alsVerbrauch(werte['verbrauch']);
  if (!verbrauch) return werte;
  const { vonVorgang: _von, ...uebriger } = verbrauch;
  return { ...werte, verbrauch: uebriger };
}

/** Older events kept no readings of their own: the entry that they wrote at the tank has them. */
function ablesungenVon(werte: Werte, tankeintraege: readonly Komponenteneintrag[]) {
  const eigene = ablesungen(werte['tankStunden'], werte['tankStrecke']);
  if (eigene.stunden || eigene.strecke !== null) return eigene;
  const zeit = tankVorgangZeit(werte);
  const amTank = tankeintraege.find(
    (eintrag) =>
      eintrag.quelle === 'aktion' &&
      eintrag.werte['fuellstandZeit'] === zeit &&
      eintrag.werte['fuellstand'] === werte['fuellstandNach'],
  )?.werte;
  return ablesungen(amTank?.['fuellstandStunden'], amTank?.['fuellstandStrecke']);
}

function ablesungen(stunden: unknown, strecke: unknown) {
  return {
    stunden: stunden ? Tanken.alsStundenstaende(stunden) : null,
    strecke: zahlOderNull(strecke),
  };
}
