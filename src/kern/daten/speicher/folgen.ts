// What every write does beside itself, in its own transaction, so that no writer can forget it.
import type { Satz } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import {
  OBJEKTTYPEN,
  type Objekttyp,
  tabelleVon,
  type VerlaufEintrag,
} from '../../regeln/verlauf.ts';
import { ergebnisVon } from './anfrage.ts';
import { ALLE_MARKEN, MIT_STAENDEN, markenLesen, uebernehmen } from './fassung.ts';
import {
  ABGELEITET,
  ALLES,
  BESTAND_ID,
  LOGBUCH,
  letzteMarke,
  markenId,
  markenWeiter,
  neueMarken,
  vorratsthema,
} from './marken.ts';
import { neuesteStaendeNachfuehren } from './neuesterStand.ts';
import { NOTIZKOPF, notizZu, zuNotieren } from './notizen.ts';
import { GEHALTEN, GEHALTENE, type Gehalten, schluesselVon } from './schema.ts';
import { blaetterErneuern } from './spaetesterTag.ts';
import {
  type Abgleichsschritt,
  DatenErsetzt,
  type Loescheintrag,
  type Schreibeintrag,
} from './speicher.ts';

type Auftrag = Schreibeintrag | Loescheintrag;
type Betroffen = readonly [typ: Objekttyp, id: string];

interface Umstaende {
  /** The mark of the data that the write was meant for. */
  readonly bestand: string;
  /** Its own mark. */
  readonly marke: string;
  /** On a full device a transaction may do nothing but delete, so it drops the marks. */
  readonly voll: boolean;
}

const NEBENTABELLEN: readonly Tabelle[] = [
  'datenraeume',
  'einstellungen',
  'ereignisse',
  'tagesabschnitte',
];

/** The stores that a write needs, those beside its own included. */
export function tabellenFuer(auftraege: readonly Auftrag[]): readonly Tabelle[] {
  const eigene = new Set(auftraege.map(({ tabelle }) => tabelle));
  // An event may come in after its entries.
  return [
    ...new Set([
      ...eigene,
      ...NEBENTABELLEN,
      ...(eigene.has('ereignisse') ? (['verlaeufe'] as const) : []),
    ]),
  ];
}

/**
 * Refuses a write that was meant for data that is gone; else renews the marks of the objects that
 * it concerns and drops what was derived from them. Comes before the write itself.
 */
export async function folgenZiehen(
  vorgang: IDBTransaction,
  auftraege: readonly Auftrag[],
  { bestand, marke, voll }: Umstaende,
): Promise<void> {
  const ablage = vorgang.objectStore('einstellungen');
  const [, , gehaltene] = await Promise.all([
    bestandPruefen(vorgang, auftraege, bestand),
    uebernehmen(vorgang, voll),
    Promise.all(GEHALTENE.map((tabelle) => vorherUndNachher(vorgang, tabelle, auftraege))),
  ]);
  const eintraege = gehaltene[GEHALTENE.indexOf('verlaeufe')] as VerlaufEintrag[];
  const betroffene = betroffeneObjekte(auftraege, eintraege);
  const aktivitaeten = await betroffeneAktivitaeten(vorgang, auftraege, betroffene);
  if (voll) for (const id of aktivitaeten) ablage.delete(ABGELEITET + id);
  else await blaetterErneuern(vorgang, auftraege, aktivitaeten);
  const themen = [
    { thema: LOGBUCH, ids: aktivitaeten },
    ...GEHALTENE.map((name, i) => ({
      thema: vorratsthema(name),
      ids: schluesselAus(name, gehaltene[i]),
    })),
    ...MIT_STAENDEN.map((thema) => ({ thema, ids: idsVon(thema, betroffene) })),
  ].filter(({ ids }) => ids.length > 0);
  const markieren = async ({ thema, ids }: (typeof themen)[number]) => {
    const id = markenId(thema);
    if (voll) ablage.delete(id);
    else ablage.put(markenWeiter(id, await markenLesen(vorgang, id), marke, ids));
  };
  if (themen.length > 0 || !voll) {
    themen.push({ thema: ALLES, ids: themen.map(({ thema }) => thema) });
  }
  await Promise.all([neuesteStaendeNachfuehren(vorgang, auftraege), ...themen.map(markieren)]);
}

/**
 * Notes for the synchronisation what is written. On a full device the notes end instead, and the
 * next run looks at everything.
 */
export async function notieren(
  vorgang: IDBTransaction,
  auftraege: readonly Auftrag[],
  marke: string,
  voll: boolean,
): Promise<void> {
  const neue = zuNotieren(auftraege);
  if (neue.length === 0) return;
  const ablage = vorgang.objectStore('einstellungen');
  if (voll) ablage.delete(NOTIZKOPF);
  else if (await lesen(vorgang, 'einstellungen', NOTIZKOPF)) {
    for (const auftrag of neue) ablage.put(notizZu(auftrag, marke));
  }
}

export async function notizenLesen(
  vorgang: IDBTransaction,
  schritte: readonly Abgleichsschritt[],
): Promise<Map<string, Satz | undefined>> {
  const ids = new Set(schritte.flatMap(({ solange = [] }) => solange.map(({ id }) => id)));
  return new Map(
    await Promise.all(
      [...ids].map(async (id) => [id, await lesen(vorgang, 'einstellungen', id)] as const),
    ),
  );
}

/** After all data was cleared or replaced. Gives the mark of the new data. */
export function alleMarkenErneuern(vorgang: IDBTransaction): string {
  const bestand = neueMarken(BESTAND_ID);
  for (const marken of [bestand, ...ALLE_MARKEN.map(neueMarken)]) {
    vorgang.objectStore('einstellungen').put(marken);
  }
  return letzteMarke(bestand);
}

async function bestandPruefen(
  vorgang: IDBTransaction,
  auftraege: readonly Auftrag[],
  bestand: string,
): Promise<void> {
  const [marken, raeume] = await Promise.all([
    markenLesen(vorgang, BESTAND_ID),
    ergebnisVon(vorgang.objectStore('datenraeume').getAllKeys()),
  ]);
  const bekannt = new Set([...raeume, ...saetzeFuer('datenraeume', auftraege).map(({ id }) => id)]);
  const heimatlos = auftraege.some((auftrag) => {
    const raum = 'objekt' in auftrag && Reflect.get(auftrag.objekt, 'datenraumId');
    return raum && !bekannt.has(raum);
  });
  if (heimatlos || letzteMarke(marken) !== bestand) throw new DatenErsetzt();
}

/** The records that a write replaces or deletes in a store, and those that it brings. */
async function vorherUndNachher(
  vorgang: IDBTransaction,
  tabelle: Gehalten,
  auftraege: readonly Auftrag[],
): Promise<Satz[]> {
  const ids = auftraege.filter((auftrag) => auftrag.tabelle === tabelle).map(idVon);
  if (GEHALTEN[tabelle] === 'id') return ids.map((id) => ({ id }));
  const bisherige = await Promise.all(ids.map((id) => lesen(vorgang, tabelle, id)));
  return [...bisherige.filter((satz) => satz !== undefined), ...saetzeFuer(tabelle, auftraege)];
}

function schluesselAus(tabelle: Gehalten, saetze: readonly Satz[] = []): string[] {
  return [...new Set(saetze.flatMap((satz) => schluesselVon(tabelle, satz) ?? []))];
}

function betroffeneObjekte(
  auftraege: readonly Auftrag[],
  eintraege: readonly VerlaufEintrag[],
): Betroffen[] {
  return [
    ...eintraege.map(({ objektTyp, objektId }): Betroffen => [objektTyp, objektId]),
    ...auftraege.flatMap((auftrag) =>
      OBJEKTTYPEN.filter((typ) => tabelleVon(typ) === auftrag.tabelle).map(
        (typ): Betroffen => [typ, idVon(auftrag)],
      ),
    ),
  ];
}

/** A day or an event concerns the activity that it had and the one that it gets. */
async function betroffeneAktivitaeten(
  vorgang: IDBTransaction,
  auftraege: readonly Auftrag[],
  betroffene: readonly Betroffen[],
): Promise<string[]> {
  const bisherige = await Promise.all([
    ...idsVon('ereignis', betroffene).map((id) => lesen(vorgang, 'ereignisse', id)),
    ...idsVon('tagesabschnitt', betroffene).map((id) => lesen(vorgang, 'tagesabschnitte', id)),
  ]);
  const neue = [
    ...saetzeFuer('ereignisse', auftraege),
    ...saetzeFuer('tagesabschnitte', auftraege),
  ];
  const ids = [...bisherige, ...neue].map((satz) => satz && Reflect.get(satz, 'aktivitaetId'));
  return [...new Set([...ids.filter(Boolean), ...idsVon('aktivitaet', betroffene)])];
}

async function lesen<S = Satz>(
  vorgang: IDBTransaction,
  tabelle: Tabelle,
  id: string,
): Promise<S | undefined> {
  return id ? ergebnisVon(vorgang.objectStore(tabelle).get(id)) : undefined;
}

function saetzeFuer(tabelle: Tabelle, auftraege: readonly Auftrag[]): Satz[] {
  return auftraege.flatMap((a) => (a.tabelle === tabelle && 'objekt' in a ? [a.objekt] : []));
}

function idsVon(typ: Objekttyp, betroffene: readonly Betroffen[]): string[] {
  return [...new Set(betroffene.filter(([art]) => art === typ).map(([, id]) => id))];
}

function idVon(auftrag: Auftrag): string {
  return 'objekt' in auftrag ? auftrag.objekt.id : auftrag.id;
}
