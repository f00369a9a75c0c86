// How each record stands at the service, and what of it still waits here. All of it lies among the
// store's own notes, in the database of the records, and falls with them.
import {
  ABGLEICH,
  type Abgleichsschritt,
  type Loescheintrag,
  type Notiz,
  notizId,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Dokument, Satz } from '../../../kern/regeln/saetze.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { verschluesseln } from '../../regeln/geheim/index.ts';
import type { Lauf } from './lauf.ts';

type Tabelle = Abgleich.Abgleichstabelle;

export interface Schluessel {
  readonly tabelle: Tabelle;
  readonly id: string;
  /** All that was written together has the same. */
  readonly marke?: string;
}

/** How a record stands at the service. */
export interface Satzstand {
  /** The fingerprint of the text that the service has; empty for a deleted record. */
  readonly h: string;
  /** The number of that version; 0 while the service has none. */
  readonly s: number;
  /** Deleted there and here. */
  readonly g?: 1;
  /** The fingerprint of that text without its block, if it has one. */
  readonly o?: string;
  /** The same record as this version writes it, where another one writes it otherwise. */
  readonly f?: string;
  /** The fingerprints of what has left this device and was not answered. */
  readonly weg?: readonly string[];
  /** What of the record waits here. */
  readonly r?: Rest;
}

/**
 * Why a record is looked at again though nobody writes it: its block is closed, it is too large, it
 * follows an entry that was closed, or it holds private content that no keyword could seal.
 */
export type Rest = 'zu' | 'gross' | 'luecke' | 'wort';

/** A record as it was found, with all that the run knows of it. */
export interface Blick extends Schluessel {
  readonly notiz: Notiz | null;
  readonly stand: Satzstand | null;
  readonly satz: Satz | null;
  /** What the service would get; nothing for a record that does not take part. */
  readonly text: Abgleich.Diensttext | null;
}

const STAND = `${ABGLEICH}stand:`;
const REST = `${ABGLEICH}rest:`;

/** So many identifiers are read at a time. */
const KENNUNGEN = 1000;

/** What a look at a record needs. */
export type Mittel = Pick<Lauf, 'tuer' | 'key'>;

/** The notes are read first: a write after that is noticed when the run writes. */
export async function blicken(lauf: Mittel, schluessel: readonly Schluessel[]): Promise<Blick[]> {
  const { speicher } = lauf.tuer;
  const dokumente = async (ids: readonly string[]) =>
    new Map((await speicher.woEines('einstellungen', 'id', ids)).map((d) => [d.id, d]));
  const notizen = await dokumente(schluessel.map(({ tabelle, id }) => notizId(tabelle, id)));
  const [staende, saetze] = await Promise.all([
    dokumente(schluessel.map(standId)),
    saetzeLesen(lauf, schluessel),
  ]);
  return Promise.all(
    schluessel.map(async (einer): Promise<Blick> => {
      const { tabelle, id } = einer;
      const satz = saetze.get(Abgleich.schluessel(tabelle, id)) ?? null;
      const stand = (staende.get(standId(einer)) as unknown as Satzstand | undefined) ?? null;
      return {
        tabelle,
        id,
        notiz: (notizen.get(notizId(tabelle, id)) as Notiz | undefined) ?? null,
        stand,
        satz,
        text: satz && (await dienstText(lauf, tabelle, satz, stand)),
      };
    }),
  );
}

export async function staendeLesen(
  { tuer }: Pick<Lauf, 'tuer'>,
  schluessel: readonly Schluessel[],
): Promise<(Satzstand | null)[]> {
  const gelesen = await tuer.speicher.woEines('einstellungen', 'id', schluessel.map(standId));
  const staende = new Map(gelesen.map((stand) => [stand.id, stand]));
  return schluessel.map(
    (einer) => (staende.get(standId(einer)) as unknown as Satzstand | undefined) ?? null,
  );
}

/** The text for the service. A closed block goes back as it came. */
export async function dienstText(
  { tuer, key }: Mittel,
  tabelle: Tabelle,
  satz: Satz,
  stand: Satzstand | null,
): Promise<Abgleich.Diensttext | null> {
  const zu = verschlossenerBlock(satz);
  const fremd = Abgleich.istUnversiegelt(satz);
  const teil = zu || fremd ? null : Abgleich.geheimTeil(tabelle, satz);
  const block = teil && key ? await verschluesseln(key, teil.aad, teil.text) : zu;
  // What was sealed once is not taken back by a device that has lost its keyword.
  const offen = teil && !key && !stand?.o && istZustand(tabelle, satz);
  const ganzer = offen ? { ...satz, [Abgleich.UNVERSIEGELT]: true } : satz;
  return Abgleich.fuerDienst(tabelle, ganzer, tuer.datenraumId, block);
}

/**
 * Whether somebody has written an entry that holds all values of its object. Readings are no states,
 * and what lays several entries together is made of them anew by each device.
 */
export function istZustand(tabelle: Tabelle, satz: Satz): boolean {
  const istEintrag = tabelle in Abgleich.NUMMERN_TABELLEN && tabelle !== 'zaehlerstaende';
  return istEintrag && !('vereint' in satz);
}

export function verschlossenerBlock(satz: Satz): string | null {
  const block: unknown = Reflect.get(satz, 'geheim');
  return typeof block === 'string' && block ? block : null;
}

/** What differs only by a block that this device can't make is no change. */
export function unveraendert({ key }: Mittel, { stand, text }: Blick): boolean {
  if (!stand?.h || !text) return false;
  const gleiche = [stand.h, stand.f, ...(key || text.mitBlock ? [] : [stand.o])];
  return gleiche.includes(text.abdruck);
}

/** The state of a record whose text the service has. */
export function standVon(nutzlast: string, s: number): Satzstand {
  const offen = Abgleich.ohneBlock(nutzlast);
  return {
    h: Abgleich.abdruck(nutzlast),
    s,
    ...(offen !== nutzlast && { o: Abgleich.abdruck(offen) }),
  };
}

/** Why a record, as it was found or is being written, waits here. */
export function restVon(
  { key }: Pick<Lauf, 'key'>,
  { tabelle, satz, text, stand }: Pick<Blick, 'tabelle' | 'satz' | 'text' | 'stand'>,
): Rest | null {
  if (!satz || !text) return null;
  if (verschlossenerBlock(satz)) return 'zu';
  if (text.zuGross) return 'gross';
  if (Abgleich.istUnversiegelt(satz)) return 'luecke';
  if (!key && (stand?.o || Abgleich.hatPrivates(tabelle, satz))) return 'wort';
  return Abgleich.lueckeVon(satz) ? 'luecke' : null;
}

/** The same record in another state. */
export function mitStand(
  lauf: Pick<Lauf, 'key'>,
  blick: Blick,
  { r: _, ...neu }: Satzstand,
): Blick & { readonly stand: Satzstand } {
  const r = restVon(lauf, { ...blick, stand: neu });
  return { ...blick, stand: { ...neu, ...(r && { r }) } };
}

/** The rows that record the new state of a record, and what of it waits. */
export function standSchreiben(
  lauf: Pick<Lauf, 'key'>,
  blick: Blick,
  neu: Satzstand,
): (Schreibeintrag | Loescheintrag)[] {
  const { stand } = mitStand(lauf, blick, neu);
  const { r } = stand;
  const bisher = blick.stand?.r;
  return [
    dokument({ ...stand, id: standId(blick) }),
    ...(bisher && bisher !== r
      ? [{ tabelle: 'einstellungen', id: restId(bisher, blick) } as const]
      : []),
    // Also where it should be there already: without it the record would wait for ever.
    ...(r ? [dokument({ id: restId(r, blick), tabelle: blick.tabelle, satz: blick.id })] : []),
  ];
}

/** The note of the last write is done with. */
export function notizLoeschen({ notiz }: Blick): Loescheintrag[] {
  return notiz ? [{ tabelle: 'einstellungen', id: notiz.id }] : [];
}

/** A note for the next look; one that is there stays as it is. */
export function notizLassen(blick: Blick): Schreibeintrag[] {
  return blick.notiz ? [] : [dokument(neueNotiz(blick))];
}

export function neueNotiz({ tabelle, id }: Schluessel): Notiz {
  return { id: notizId(tabelle, id), tabelle, satz: id, marke: neueId('ma') };
}

export function wieGelesen({ notiz, tabelle, id }: Blick) {
  return { id: notizId(tabelle, id), marke: notiz?.marke ?? null };
}

/** Tells for each step whether it was written. */
export async function schreiben(
  { tuer, halt }: Pick<Lauf, 'tuer' | 'halt'>,
  schritte: readonly Abgleichsschritt[],
): Promise<boolean[]> {
  halt.throwIfAborted();
  return tuer.speicher.abgleichSchreiben(schritte);
}

/** The records that wait for one of these reasons. */
export async function wartende(
  { tuer }: Pick<Lauf, 'tuer'>,
  gruende: readonly Rest[],
): Promise<Schluessel[]> {
  const gelesen = gruende.map((grund) =>
    tuer.speicher.woBeginnt('einstellungen', 'id', `${REST}${grund}:`),
  );
  return (await Promise.all(gelesen)).flat().map(schluesselAus);
}

export function anzahlWartende({ tuer }: Pick<Lauf, 'tuer'>, grund: Rest): Promise<number> {
  return tuer.speicher.anzahl('einstellungen', 'id', `${REST}${grund}:`);
}

/** From a note to the record that it is about. */
export function schluesselAus(dokument: Dokument): Schluessel {
  const { tabelle, satz, marke } = dokument;
  const schluessel = { tabelle: tabelle as Tabelle, id: String(satz) };
  return typeof marke === 'string' ? { ...schluessel, marke } : schluessel;
}

/** Every record of which something is known, also those that are gone. */
export async function bekannte({ tuer }: Lauf): Promise<Schluessel[]> {
  const alle: Schluessel[] = [];
  for (let nach = STAND; ; ) {
    const ids = await tuer.speicher.kennungen('einstellungen', nach, KENNUNGEN);
    const eigene = ids.filter((id) => id.startsWith(STAND));
    for (const id of eigene) {
      const [tabelle = '', ...rest] = id.slice(STAND.length).split('/');
      alle.push({ tabelle: tabelle as Tabelle, id: rest.join('/') });
    }
    const letzte = eigene.at(-1);
    if (!letzte || eigene.length < ids.length) return alle;
    nach = letzte;
  }
}

async function saetzeLesen(
  { tuer }: Mittel,
  schluessel: readonly Schluessel[],
): Promise<Map<string, Satz>> {
  const gruppen = [...gruppiere(schluessel, ({ tabelle }) => tabelle)].map(
    async ([tabelle, gruppe]) => {
      const ids = [...new Set(gruppe.map(({ id }) => id))];
      const saetze: readonly Satz[] = await tuer.speicher.woEines(tabelle, 'id', ids);
      return saetze.map((satz) => [Abgleich.schluessel(tabelle, satz.id), satz] as const);
    },
  );
  return new Map((await Promise.all(gruppen)).flat());
}

function standId({ tabelle, id }: Schluessel): string {
  return `${STAND}${tabelle}/${id}`;
}

function restId(grund: Rest, { tabelle, id }: Schluessel): string {
  return `${REST}${grund}:${tabelle}/${id}`;
}

function dokument(inhalt: Dokument): Schreibeintrag {
  return schreibeintrag('einstellungen', inhalt);
}
