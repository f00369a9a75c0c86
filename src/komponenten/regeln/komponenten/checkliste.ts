// The main components that a new vehicle probably has: a help against forgetting, never a duty.

import { gleichText } from '../../../kern/regeln/sortierung.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import {
  type Benannt,
  type Gespeichert,
  type Listendokument,
  type Listeneintrag,
  nachName,
  offeneListe,
} from '../offeneListe.ts';
import { nurTexte } from '../texte.ts';

/**
 * The same name as the key declared in `Dokumente` below; the two must change together.
 */
export const KOMPONENTENLISTE_DOK = 'komponentenliste';
export const MAX_LISTE_NAME = 60;
export const MAX_ANZAHL_ANLAGE = 20;

export type Checkpunkt = Benannt & {
  readonly art: string;
  readonly verbraucher: 'ja' | 'nein';
  readonly stoff?: string;
  readonly stromRolle?: string;
  /** With kinds or worlds it is offered only for those. */
  readonly arten?: readonly string[];
  /**
   * When an entry has both `arten` and `welten`, one match in either of them is enough.
   */
  readonly welten?: readonly string[];
};

/** `neu`: a later version brought it, and it is offered only once the user accepts it. */
export type Checkeintrag = Listeneintrag<Checkpunkt> & { readonly neu: boolean };

export type ChecklisteDokument = Listendokument<Checkpunkt> & {
  /**
   * The `wert` of entries that count as known besides `LISTE_BASIS`; what is listed here is no
   * longer `neu`.
   */
  readonly bekannt?: readonly string[];
  /**
   * The `wert` of entries that have already given a component; `nutzungsgruende` names this as a
   * reason against deleting them.
   */
  readonly benutzt?: readonly string[];
};

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    komponentenliste: ChecklisteDokument;
  }
}

/** One component to ask for: the `nummer`-th of the `von` that its entry gave. */
export interface Anlagezeile extends Benannt {
  readonly art: string;
  readonly verbraucher: 'ja' | 'nein';
  readonly stromRolle: string | null;
  readonly stoff: string | null;
  readonly nummer: number;
  readonly von: number;
}

/**
 * The callback keeps only four properties, so an entry that it builds has no `arten`, `welten`,
 * `stoff` or `stromRolle`. Any `verbraucher` other than `ja` becomes `nein`.
 */
export function listeEintraege(
  dok: Gespeichert<ChecklisteDokument>,
  vorlage = LISTE_VORLAGE,
): Checkeintrag[] {
  const liste = offeneListe(vorlage, dok, ({ wert, label, art, verbraucher }): Checkpunkt => {
    return { wert, label, art, verbraucher: verbraucher === 'ja' ? 'ja' : 'nein' };
  });
  const eigene = liste.filter(({ eigen }) => eigen);
  const bekannt = [...LISTE_BASIS, ...nurTexte(dok?.bekannt)];
  // An entry is new only while it is visible, its `wert` is unknown and no entry of the user's own
  // bears its label. So `mast`, the fifteenth in the template, is new until `bekannt` holds it,
  // but not for a user who has made an own entry „Mast/Rigg“.
  return liste.map((e) => ({
    ...e,
    neu: !e.ausgeblendet && !bekannt.includes(e.wert) && !nachName(eigene, e.label),
  }));
}

/** `vorfahren` are the vehicle's kind and all groups above it. */
export function listeAngebot(
  eintraege: readonly Checkeintrag[],
  vorfahren: readonly string[],
  welt: string | null,
  motorJa: boolean,
): Checkeintrag[] {
  // The order of the tests matters. Hidden and new entries drop out first, even the user's own;
  // then an own entry passes whatever the kind of vehicle, and also when it is a motor and
  // `motorJa` is false.
  return eintraege.filter(({ ausgeblendet, neu, eigen, art, arten, welten }) => {
    if (ausgeblendet || neu) return false;
    if (eigen) return true;
    if (art === 'motor' && !motorJa) return false;
    if (!arten && !welten) return true;
    // For a vehicle of the world `wasser`, „Gasflasche“ passes through its world although no kind
    // matches. A missing world becomes an empty text, which no entry of the template names.
    return arten?.some((id) => vorfahren.includes(id)) || welten?.includes(welt ?? '');
  });
}

/**
 * Gives a whole number from 1 to `MAX_ANZAHL_ANLAGE` for any input: „3“ stays 3, „25“ becomes 20,
 * and an empty text, „0“ or „1,5“ becomes 1.
 */
export function anzahlNormal(roh: unknown): number {
  const anzahl = Number(alsText(roh));
  return Number.isInteger(anzahl) && anzahl >= 1 ? Math.min(anzahl, MAX_ANZAHL_ANLAGE) : 1;
}

/**
 * Turns each chosen entry into as many rows as its count asks for; a choice without an entry gives
 * none.
 */
export function anlageZeilen(
  gewaehlt: readonly { readonly eintrag?: Checkpunkt | null; readonly anzahl?: unknown }[],
): Anlagezeile[] {
  return gewaehlt.flatMap(({ eintrag, anzahl }) => {
    if (!eintrag) return [];
    const { wert, label, art, verbraucher, stromRolle = null, stoff = null } = eintrag;
    const von = anzahlNormal(anzahl);
    // A count of 3 for „Motor“ gives „Motor 1“ to „Motor 3“, while a single one keeps the plain
    // label. All rows of an entry share its `wert`, so only `nummer` tells them apart.
    return Array.from({ length: von }, (_, i) => {
      const name = von > 1 ? `${label} ${i + 1}` : label;
      return { wert, label: name, art, verbraucher, stromRolle, stoff, nummer: i + 1, von };
    });
  });
}

/** Why an entry can no longer be deleted. „Motor 2“ bears the name of the entry „Motor“ too. */
export function nutzungsgruende(
  dok: Gespeichert<ChecklisteDokument>,
  { wert, label }: Benannt,
  komponentennamen: readonly unknown[],
): string[] {
  // The full name is compared first, since a label may itself end in a number: for an entry „Tank
  // 2“ the shortened name „Tank“ would not match.
  const heisstSo = (name: unknown) =>
    gleichText(name, label) || gleichText(alsText(name).replace(/ \d+$/, ''), label);
  // A reason that does not apply leaves `false` in the list, and `nurTexte` drops it. An empty
  // result means that nothing speaks against deleting.
  return nurTexte([
    nurTexte(dok?.benutzt).includes(wert) &&
      'Die Checkliste hat daraus schon eine Komponente angelegt.',
    komponentennamen.some(heisstSo) &&
      'An einem Fahrzeug gibt es eine Komponente mit diesem Namen.',
  ]);
}

/**
 * These three sets have to stand above `LISTE_VORLAGE`, because the table reads them while the
 * module loads.
 */
const WOHNLICH = { arten: ['wohnmobil', 'wohnwagen'], welten: ['wasser'] };
const AUTARK = { arten: ['wohnmobil'], welten: ['wasser'] };
const SEGELND = { arten: ['segelboot'] };

// biome-ignore format: a table
export const LISTE_VORLAGE: readonly Checkpunkt[] = [
  punkt('motor', 'Motor', 'motor', 'ja'),
  punkt('getriebe', 'Getriebe', 'getriebe', 'nein'),
  punkt('tank', 'Tank (Kraftstoff)', 'tank', 'nein'),
  punkt('gasflasche', 'Gasflasche', 'tank', 'nein', WOHNLICH),
  punkt('wassertank', 'Wassertank (Frischwasser)', 'tank', 'nein', { ...WOHNLICH, stoff: 'Frischwasser' }),
  punkt('abwassertank', 'Abwassertank', 'tank', 'nein', { ...WOHNLICH, stoff: 'Grauwasser' }),
  punkt('heizung', 'Heizung', 'heizung', 'ja', WOHNLICH),
  punkt('boiler', 'Boiler', 'wasser', 'ja', WOHNLICH),
  punkt('kuehlschrank', 'Kühlschrank', 'sonstiges', 'ja', WOHNLICH),
  punkt('klima', 'Klimaanlage', 'klima', 'ja', { welten: ['land', 'wasser'] }),
  punkt('generator', 'Generator', 'sonstiges', 'ja', { ...AUTARK, stromRolle: 'generator' }),
  punkt('efoy', 'Brennstoffzelle (EFOY)', 'sonstiges', 'ja', { ...AUTARK, stromRolle: 'efoy' }),
  punkt('wechselrichter', 'Wechselrichter', 'strom', 'ja', { ...WOHNLICH, stromRolle: 'wechselrichter' }),
  punkt('batterie', 'Batterie / Stromversorgung', 'strom', 'nein'),
  punkt('mast', 'Mast/Rigg', 'mast', 'nein', SEGELND),
  punkt('grosssegel', 'Großsegel', 'segel', 'nein', SEGELND),
  punkt('vorsegel', 'Vorsegel (Genua/Fock)', 'segel', 'nein', SEGELND),
  punkt('gennaker', 'Gennaker/Spinnaker', 'segel', 'nein', SEGELND),
];

/** What was shipped from the start is new to nobody. Later entries join the template at its end. */
export const LISTE_BASIS: readonly string[] = LISTE_VORLAGE.slice(0, 14).map(({ wert }) => wert);

/**
 * As a function declaration it can be called by the table above it. `mehr` is spread last, so it
 * adds the optional properties.
 */
function punkt(
  wert: string,
  label: string,
  art: string,
  verbraucher: 'ja' | 'nein',
  mehr: Partial<Checkpunkt> = {},
): Checkpunkt {
  return { wert, label, art, verbraucher, ...mehr };
}
