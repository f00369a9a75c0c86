/*
 * Builds the request for the check of a trip and defines the parts that the requests of all checks
 * share. `anfrageBauen` tests the input, replaces persons and animals by keys, and returns the
 * request together with a table that leads from the keys back to the names. Just `anfrage` is
 * meant to be sent, while `namen` is for showing the answer on the device. The keys come from the
 * position in the list, so the blocks and the table must be made from the same lists in the same
 * order.
 */
import { alsText } from '../../../kern/regeln/werte.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import {
  type Fahrzeugangaben,
  type Fahrzeugblock,
  fahrzeugBlock,
  type Nachweisangaben,
  nachweisZeile,
  verkehrsarten,
} from './fahrzeugblock.ts';

export interface Wegpunkt {
  readonly art: 'start' | 'zwischenziel' | 'ziel';
  readonly name: string;
  readonly land: string;
  readonly breite: number | null;
  readonly laenge: number | null;
}

/** All that a check needs, still with names. Only what `anfrageBauen` makes of it leaves the device. */
export interface Checkeingabe {
  readonly vonDatum: string;
  readonly vonZeit: string;
  readonly bisDatum: string;
  readonly bisZeit: string;
  readonly fahrzeug: Fahrzeugangaben & { readonly name: string };
  readonly gebiete: readonly { readonly name: string }[];
  readonly gebietText: string;
  readonly wegpunkte: readonly Wegpunkt[];
  readonly personen: readonly Personenangaben[];
  readonly tiere: readonly Tierangaben[];
}

interface Personenangaben {
  readonly name: string;
  readonly rolle: string;
  readonly funktionen: readonly string[];
  readonly nachweise: readonly Nachweisangaben[];
}

interface Tierangaben {
  readonly name: string;
  readonly tierart: string;
  readonly hatChip: boolean;
  readonly nachweise: readonly Nachweisangaben[];
}

/** What the requests of all checks have. The fingerprint depends on the order of their members. */
export interface Anfrage {
  readonly trip: {
    readonly title: string;
    readonly start: string;
    readonly end: string;
    readonly trafficModes: readonly string[];
    readonly checkMode: string;
    readonly areas: readonly {
      readonly key: string;
      readonly name: string;
      readonly type: string;
      readonly path: string;
    }[];
  };
  readonly vehicle: Fahrzeugblock;
}

export interface Reiseanfrage extends Anfrage {
  /**
   * Absent, not empty, when there are fewer than two named waypoints.
   */
  readonly trip: Anfrage['trip'] & { readonly routePlan?: Routenplan };
  readonly persons: readonly ReturnType<typeof personenblock>[];
  readonly animals: readonly ReturnType<typeof tierblock>[];
}

type Routenplan = ReturnType<typeof routenplan>;

type Gebaut =
  | {
      readonly ok: true;
      readonly fehler: readonly string[];
      readonly anfrage: Reiseanfrage;
      /** Stays on the device: the names that belong to the keys of the request. */
      readonly namen: Readonly<Record<string, string>>;
    }
  | { readonly ok: false; readonly fehler: readonly string[] };

export const RECHERCHEREGELN = {
  currentWebResearchRequired: true,
  preferOfficialSources: true,
  officialSourcesForMandatoryItems: true,
  uncertaintyMustBeVisible: true,
  doNotInferComplianceWhenEvidenceIsMissing: true,
};

/** The question without names and numbers: persons are P1, P2 …, animals A1, A2 … */
export function anfrageBauen(eingabe: Partial<Checkeingabe>): Gebaut {
  const { fahrzeug, personen = [], tiere = [] } = eingabe;
  const gebiete = gebietsnamen(eingabe);
  // Waypoints without a name are dropped before they are counted, so a start with a name and a
  // destination without one do not make a route.
  const wegpunkte = (eingabe.wegpunkte ?? []).filter(({ name }) => alsText(name));
  // All problems are collected before anything is returned. An area or two named waypoints are
  // enough, so that text appears when both are lacking.
  const fehler = [
    !(eingabe.vonDatum && eingabe.bisDatum) && 'Die Aktivität braucht Beginn und Ende.',
    !fahrzeug && 'Zur Aktivität gehört kein Fahrzeug.',
    personen.length === 0 && 'Die Besatzung ist leer. Der Check braucht mindestens eine Person.',
    gebiete.length === 0 &&
      wegpunkte.length < 2 &&
      'Der Check braucht ein Gebiet oder Start und Ziel. Trage beides bei der Aktivität ein.',
  ].filter((text) => text !== false);
  if (!fahrzeug || fehler.length > 0) return { ok: false, fehler };
  // The fingerprint depends on the order of these members, so keep it. Absent times widen the trip
  // to whole days, from 00:00 on the first to 23:59 on the last. Where there is no route, `false`
  // is spread, which adds no member at all.
  const anfrage = {
    trip: {
      title: 'Reisecheck',
      start: `${eingabe.vonDatum}T${eingabe.vonZeit || '00:00'}:00`,
      end: `${eingabe.bisDatum}T${eingabe.bisZeit || '23:59'}:00`,
      trafficModes: verkehrsarten(fahrzeug.welt),
      checkMode: wegpunkte.length < 2 ? 'free' : 'planned-usage',
      areas: gebiete.map((name, i) => ({ key: `G${i + 1}`, name, type: '', path: name })),
      ...(wegpunkte.length >= 2 && { routePlan: routenplan(wegpunkte) }),
    },
    vehicle: fahrzeugBlock(fahrzeug),
    persons: personen.map(personenblock),
    animals: tiere.map(tierblock),
    locale: 'de-DE',
    researchPolicy: RECHERCHEREGELN,
  };
  // The first person is P1 here as in `personenblock`. If one of the two numbered differently, an
  // answer would be shown under the wrong name.
  const namen = {
    vehicle: alsText(fahrzeug.name) || 'Fahrzeug',
    trip: 'Reise',
    ...benannt('P', personen, 'Person'),
    ...benannt('A', tiere, 'Tier'),
  };
  return { ok: true, fehler: [], anfrage, namen };
}

function gebietsnamen({ gebiete = [], gebietText }: Partial<Checkeingabe>): string[] {
  // The free text steps in when no area has a usable name. It becomes one single area, even if it
  // lists several, and an empty text gives no area.
  const namen = gebiete.map(({ name }) => alsText(name)).filter(Boolean);
  return namen.length > 0 ? namen : [alsText(gebietText)].filter(Boolean);
}

/**
 * The name is not taken from the person here, which keeps it out of the block; role, functions and
 * proofs do go into it.
 */
function personenblock({ rolle, funktionen, nachweise }: Personenangaben, i: number) {
  return {
    key: `P${i + 1}`,
    role: alsText(rolle),
    functions: funktionen.map(alsText).filter(Boolean),
    qualifications: nachweise.map(nachweisZeile),
  };
}

/**
 * As with persons, the name of the animal is left out and its position gives the key.
 */
function tierblock({ tierart, hatChip, nachweise }: Tierangaben, i: number) {
  return {
    key: `A${i + 1}`,
    species: alsText(tierart),
    hasChip: hatChip,
    proofs: nachweise.map(nachweisZeile),
  };
}

function routenplan(wegpunkte: readonly Wegpunkt[]) {
  // Countries are listed once each, in the order of the route, and empty ones are skipped.
  const laender = [...new Set(wegpunkte.map(({ land }) => alsText(land)).filter(Boolean))];
  // For waypoints in Deutschland, Deutschland and an unknown country, `knownCountries` has one
  // entry and `sameKnownCountry` is „Deutschland“, while `allWaypointsResolved` is false. The
  // shared country therefore speaks just for the waypoints whose country is known.
  return {
    waypoints: wegpunkte.map(({ art, name, land, breite, laenge }, i) => ({
      order: i + 1,
      kind: art,
      label: alsText(name),
      standortName: '',
      ortName: alsText(name),
      country: alsText(land),
      address: '',
      lat: ungefaehr(breite),
      lon: ungefaehr(laenge),
    })),
    locationContext: {
      allWaypointsResolved: wegpunkte.every(({ land }) => alsText(land)),
      knownCountries: laender,
      sameKnownCountry: laender.length === 1 ? (laender[0] ?? '') : '',
    },
  };
}

/** To about a kilometre. */
function ungefaehr(grad: number | null): number | null {
  // Two decimals turn 52.5163 into 52.52, so the exact spot stays on the device. A position that
  // is absent or not finite is null and not 0, which would be a real place.
  return typeof grad === 'number' && Number.isFinite(grad) ? runden(grad, 2) : null;
}

function benannt(
  kuerzel: string,
  liste: readonly { readonly name: string }[],
  ersatz: string,
): Record<string, string> {
  // Someone without a name is shown by number, so the second person becomes „Person 2“ under the
  // key P2.
  return Object.fromEntries(
    liste.map(({ name }, i) => [`${kuerzel}${i + 1}`, alsText(name) || `${ersatz} ${i + 1}`]),
  );
}
