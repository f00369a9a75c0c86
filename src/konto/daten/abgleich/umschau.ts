// Which records a run looks at: those that were written since the last one, or all.
import type { Daten } from '../../../kern/daten/daten.ts';
import {
  ABGLEICH,
  NOTIZ,
  NOTIZKOPF,
  type Notiz,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { verbleibVon } from '../../../kern/regeln/dokumente.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Abgleichstabelle } from '../../regeln/abgleich.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import type { Lauf } from './lauf.ts';
import { wortAbdruck } from './pruefwort.ts';
import { bekannte, type Schluessel, schluesselAus, schreiben, wartende } from './stand.ts';

export interface Umschau {
  readonly gesamt: number;
  /** Every record is looked at, not only those that were written. */
  readonly alles: boolean;
  readonly stapel: AsyncIterable<readonly Schluessel[]>;
  /** All of them have been sent, or found to be at the service. */
  fertig(): Promise<void>;
}

/** So many records are read at a time, so that the page can draw and answer in between. */
export const STAPEL = 100;

/** Where the entries of an object stand, if not among the histories alone. */
export const EINTRAEGE_IN: {
  readonly [T in Abgleichstabelle]?: readonly (keyof typeof Abgleich.NUMMERN_TABELLEN)[];
} = {
  fahrzeuge: ['eintraege'],
  komponenten: ['komponenteneintraege'],
  zaehler: ['verlaeufe', 'zaehlerstaende'],
};

const EINSTELLUNGEN = Abgleich.EINSTELLUNG_ANFAENGE;

/** From now on every write is noted. */
export async function notizenVerlangen({ tuer }: Pick<Lauf, 'tuer'>): Promise<void> {
  if (await tuer.einstellungLesen(NOTIZKOPF)) return;
  await tuer.einstellungSchreiben({ id: NOTIZKOPF, marke: neueId('ma'), ganz: false, wort: null });
}

export async function umschauen(lauf: Lauf): Promise<Umschau> {
  const { tuer, key } = lauf;
  const kopf = await tuer.einstellungLesen(NOTIZKOPF);
  const wort = key && (await wortAbdruck(key));
  const fertig = async () => {
    if (!kopf || (kopf['ganz'] && (!wort || kopf['wort'] === wort))) return;
    const neu = { ...kopf, ganz: true, wort: wort ?? kopf['wort'] };
    // Where the notes have ended meanwhile, the next run looks at everything.
    const solange = [{ id: NOTIZKOPF, marke: String(kopf['marke']) }];
    await schreiben(lauf, [{ solange, auftraege: [schreibeintrag('einstellungen', neu)] }]);
  };
  // Another keyword seals everything anew.
  const andersVersiegelt = wort && kopf?.['wort'] && kopf['wort'] !== wort;
  if (kopf?.['ganz'] && !andersVersiegelt) {
    const liste = [
      ...(await geschriebene(lauf)),
      ...(key ? await wartende(lauf, ['wort', 'luecke']) : []),
    ];
    const stapel = inStapeln(lauf, inReihenfolge(liste));
    return { gesamt: liste.length, alles: false, stapel, fertig };
  }
  const gesamt = [...(await anzahlen(tuer)).values()].reduce((summe, anzahl) => summe + anzahl, 0);
  return { gesamt, alles: true, stapel: alle(lauf), fertig };
}

/** How many records of each store take part, without reading them. */
export async function anzahlen({ speicher }: Daten): Promise<Map<Abgleichstabelle, number>> {
  const zaehlen = async (tabelle: Abgleichstabelle) => {
    if (tabelle === 'einstellungen') {
      const teile = EINSTELLUNGEN.map((anfang) => speicher.anzahl(tabelle, 'id', anfang));
      return (await Promise.all(teile)).reduce((summe, anzahl) => summe + anzahl, 0);
    }
    // A vehicle has no other history in this store than where it stands, which stays here.
    const standorte =
      tabelle === 'verlaeufe' ? await speicher.anzahl(tabelle, 'objektId', 'fz-') : 0;
    return (await speicher.anzahl(tabelle)) - standorte;
  };
  const anzahlen = new Map<Abgleichstabelle, number>();
  for (const tabelle of Abgleich.tabellenListe()) {
    // Counting years takes a moment, in which the next page would wait.
    await speicher.vortritt();
    anzahlen.set(tabelle, await zaehlen(tabelle));
  }
  return anzahlen;
}

/** The records that have been written or deleted since a run looked at them. */
export async function geschriebene({ tuer }: Pick<Lauf, 'tuer'>): Promise<Schluessel[]> {
  return (await tuer.speicher.woBeginnt('einstellungen', 'id', NOTIZ))
    .map(schluesselAus)
    .filter(({ tabelle, id }) => tabelle !== 'einstellungen' || verbleibVon(id) !== 'teile');
}

/** The same of documents whose entries travel one by one. */
export async function geschriebeneDokumente({ tuer }: Pick<Lauf, 'tuer'>): Promise<Notiz[]> {
  const notizen = await tuer.speicher.woBeginnt('einstellungen', 'id', `${NOTIZ}einstellungen/`);
  return (notizen as Notiz[]).filter(({ satz }) => verbleibVon(satz) === 'teile');
}

/** Each object goes with its entries: a device that is lost on the way leaves whole ones. */
async function* alle(lauf: Lauf): AsyncGenerator<Schluessel[]> {
  const uebrige = new Map(
    [...(await bekannte(lauf)), ...(await geschriebene(lauf))].map((s) => [
      Abgleich.schluessel(s.tabelle, s.id),
      s,
    ]),
  );
  for (const tabelle of Abgleich.tabellenListe().filter((t) => !(t in Abgleich.NUMMERN_TABELLEN))) {
    for await (const ids of kennungen(lauf, tabelle)) {
      const objekte = ids.map((id) => ({ tabelle, id }));
      const gruppe = [...objekte, ...(await eintraegeVon(lauf, tabelle, ids))];
      for (const { tabelle, id } of gruppe) uebrige.delete(Abgleich.schluessel(tabelle, id));
      yield* inStapeln(lauf, gruppe);
    }
  }
  // The deleted ones are known by their states alone.
  yield* inStapeln(lauf, [...uebrige.values()]);
}

async function* kennungen(
  { tuer }: Lauf,
  tabelle: Abgleichstabelle,
): AsyncGenerator<readonly string[]> {
  for (let nach = ''; ; ) {
    const ids = await tuer.speicher.kennungen(tabelle, nach, STAPEL);
    const letzte = ids.at(-1);
    if (!letzte) return;
    const dokumente = tabelle === 'einstellungen';
    yield dokumente ? ids.filter((id) => Abgleich.dazu(tabelle, { id })) : ids;
    // What the store notes for itself comes after all settings.
    if (dokumente && letzte >= ABGLEICH) return;
    nach = letzte;
  }
}

async function eintraegeVon(
  { tuer: { speicher } }: Lauf,
  tabelle: Abgleichstabelle,
  ids: readonly string[],
): Promise<Schluessel[]> {
  const gelesen = (EINTRAEGE_IN[tabelle] ?? ['verlaeufe']).map(async (verlauf) => {
    const feld = Abgleich.NUMMERN_TABELLEN[verlauf];
    const gefunden = await speicher.kennungenWo(verlauf, feld as 'objektId', ids);
    return gefunden.map((id) => ({ tabelle: verlauf, id }));
  });
  return (await Promise.all(gelesen)).flat();
}

/** In the order of the stores, but what was written together stays together. */
function inReihenfolge(liste: readonly Schluessel[]): Schluessel[] {
  const tabellen = Abgleich.tabellenListe();
  const rang = ({ tabelle }: Schluessel) => tabellen.indexOf(tabelle);
  const verschiedene = new Map(liste.map((s) => [Abgleich.schluessel(s.tabelle, s.id), s]));
  const gruppen = gruppiere(verschiedene.values(), ({ marke, id }) => marke ?? id);
  return [...gruppen.values()]
    .map((gruppe) => gruppe.sort((a, b) => rang(a) - rang(b)))
    .sort(([a], [b]) => (a && b ? rang(a) - rang(b) : 0))
    .flat();
}

/** Whoever taps or opens a page does not wait for more than one of them. */
export async function* inStapeln<T>(
  { tuer }: { readonly tuer: Daten },
  liste: readonly T[],
): AsyncGenerator<T[]> {
  for (let von = 0; von < liste.length; von += STAPEL) {
    await tuer.speicher.vortritt();
    yield liste.slice(von, von + STAPEL);
  }
}
