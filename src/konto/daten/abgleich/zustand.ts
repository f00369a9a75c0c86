import type { Daten } from '../../../kern/daten/daten.ts';
import { NUMMERN_TABELLEN } from '../../../kern/regeln/abgleich.ts';
import type { GeraetDokument } from '../../../kern/regeln/geraet.ts';
import { FASSUNG } from '../../../kern/regeln/programm/fassung.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import type { Lauf } from './lauf.ts';

/** What this device knows of the synchronisation as a whole. */
export interface Abgleichstand {
  /** The service draws another one when it is emptied, and each account has its own. */
  readonly epoche: string | null;
  readonly seit: number;
  /** The version that has fetched it, and the number of the first thing that it could not read. */
  readonly fassung?: string;
  readonly ungelesenAb?: number | null;
  /** The last run that came to its end; nothing before the first. */
  readonly letzter: string | null;
  /** The keyword of this device was not that of the account. */
  readonly falschesWort?: boolean;
  /** The data room of the account that all this is about. */
  readonly raum?: string | null;
}

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly abgleich?: Partial<Abgleichstand> | null;
    readonly kontoDatenraumId?: string | null;
    /** The e-mail address of the account that the data on this device belongs to. */
    readonly datenVon?: string | null;
    /** How many entries there were when somebody signed in. */
    readonly eintraegeVorher?: number | null;
    /** Who has typed something while signed in beside data that was not his. */
    readonly gaeste?: readonly string[] | null;
  }
}

const LEER: Abgleichstand = {
  epoche: null,
  seit: 0,
  letzter: null,
};

/** What another version could not read counts as not fetched. One that didn't tell may have missed anything. */
export function abgleichstandAus({ abgleich }: GeraetDokument): Abgleichstand {
  const stand = istTafel(abgleich) ? { ...LEER, ...abgleich } : LEER;
  if (stand.fassung === FASSUNG) return stand;
  const { seit, ungelesenAb = 1 } = stand;
  return { ...stand, seit: Math.min(seit, (ungelesenAb ?? seit + 1) - 1), ungelesenAb: null };
}

/** Whether somebody else has signed in since, whose account has got nothing from here yet. */
export function andererAngemeldet(geraet: GeraetDokument): boolean {
  const { raum } = abgleichstandAus(geraet);
  return Boolean(raum && geraet.kontoDatenraumId && raum !== geraet.kontoDatenraumId);
}

export interface FremdeDaten {
  /** Without a name where an older version has noted none. */
  readonly von: string | null;
  /** Some of what lies here may belong to who is signed in: nobody may tell him to delete it. */
  readonly gemischt: boolean;
}

/**
 * Whose data lies here, if it is not that of who is signed in alone: it goes into another account only
 * when the user says so.
 */
export function fremdeDaten(geraet: GeraetDokument): FremdeDaten | null {
  const { datenVon, kontoEmail, gaeste } = geraet;
  if (!kontoEmail) return null;
  if (datenVon ? datenVon !== kontoEmail : andererAngemeldet(geraet)) {
    return { von: datenVon ?? null, gemischt: Boolean(gaeste?.includes(kontoEmail)) };
  }
  const andere = gaeste?.filter((gast) => gast !== kontoEmail) ?? [];
  return andere.length > 0 ? { von: andere.join(' und '), gemischt: true } : null;
}

/** Every change of a record adds one. Pages that somebody only looks at make kinds of events by themselves. */
export async function anzahlEintraege({ speicher }: Daten): Promise<number> {
  const tabellen = Object.keys(NUMMERN_TABELLEN) as (keyof typeof NUMMERN_TABELLEN)[];
  const [vonSelbst, ...anzahlen] = await Promise.all([
    speicher.anzahl('verlaeufe', 'objektId', 'ea-'),
    ...tabellen.map((tabelle) => speicher.anzahl(tabelle)),
  ]);
  return anzahlen.reduce((summe, anzahl) => summe + anzahl, -vonSelbst);
}

/** What somebody has typed while signed in is his, also beside data that is not. Asked before that ends. */
export async function getipptesZuordnen(tuer: Daten): Promise<void> {
  const { datenVon, kontoEmail, eintraegeVorher = null } = await tuer.rcGeraet();
  if (!kontoEmail || datenVon === kontoEmail || eintraegeVorher === null) return;
  if ((await anzahlEintraege(tuer)) <= eintraegeVorher) return;
  await tuer.rcSchreiben(({ gaeste }) =>
    gaeste?.includes(kontoEmail) ? null : { gaeste: [...(gaeste ?? []), kontoEmail] },
  );
}

/** From now on the data here and that of the account are the same. */
export async function datenZuordnen(tuer: Daten): Promise<void> {
  await tuer.rcSchreiben(({ datenVon, kontoEmail, gaeste }) =>
    kontoEmail && (kontoEmail !== datenVon || gaeste)
      ? { datenVon: kontoEmail, gaeste: null }
      : null,
  );
}

export async function standLesen(tuer: Daten): Promise<Abgleichstand> {
  return abgleichstandAus(await tuer.rcGeraet());
}

/** What can't be read is counted: it must not stop this and every later run. */
export function ueberspringen(lauf: Lauf, seq: unknown): void {
  lauf.zahlen.uebersprungen++;
  if (Number.isSafeInteger(seq)) {
    lauf.ungelesenAb = Math.min(lauf.ungelesenAb ?? Number.POSITIVE_INFINITY, seq as number);
  }
}

/** A run that was stopped saves nothing: the data that it knew may be gone. */
export async function standSpeichern(
  { tuer, halt }: Pick<Lauf, 'tuer' | 'halt'>,
  neu: Partial<Abgleichstand>,
): Promise<void> {
  halt.throwIfAborted();
  await tuer.rcSchreiben((geraet) => ({
    abgleich: { ...abgleichstandAus(geraet), ...neu, fassung: FASSUNG },
  }));
}
