// Which records a run looks at: those that were written since the last one, or all.
import type { Daten } from '../../../kern/daten/daten.ts';
import { NOTIZ, NOTIZKOPF, schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Abgleichstabelle } from '../../regeln/abgleich.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import type { Lauf } from './lauf.ts';
import { wortAbdruck } from './pruefwort.ts';
import { bekannte, type Schluessel, schluesselAus, schreiben, wartende } from './stand.ts';

export interface Umschau {
  readonly gesamt: number;
  readonly stapel: AsyncIterable<readonly Schluessel[]>;
  /** All of them have been sent, or found to be at the service. */
  fertig(): Promise<void>;
}

/** So many records are read at a time, so that the page can draw and answer in between. */
export const STAPEL = 100;

const EINSTELLUNGEN = [...Abgleich.EINSTELLUNG_ANFAENGE, Abgleich.EINSTELLUNG_PRUEFUNG];

/** From now on every write is noted. */
export async function notizenVerlangen({ tuer }: Lauf): Promise<void> {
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
    return { gesamt: liste.length, stapel: inStapeln(inReihenfolge(liste)), fertig };
  }
  const gesamt = [...(await anzahlen(tuer)).values()].reduce((summe, anzahl) => summe + anzahl, 0);
  return { gesamt, stapel: alle(lauf), fertig };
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
  const paare = Abgleich.tabellenListe().map(async (t) => [t, await zaehlen(t)] as const);
  return new Map(await Promise.all(paare));
}

/** The records that have been written or deleted since a run looked at them. */
export async function geschriebene({ tuer }: Pick<Lauf, 'tuer'>): Promise<Schluessel[]> {
  return (await tuer.speicher.woBeginnt('einstellungen', 'id', NOTIZ)).map(schluesselAus);
}

async function* alle(lauf: Lauf): AsyncGenerator<Schluessel[]> {
  for (const tabelle of Abgleich.tabellenListe()) {
    for await (const saetze of tabellenweise(lauf, tabelle)) {
      yield saetze.map(({ id }) => ({ tabelle, id }));
    }
  }
  // The deleted ones are known by their states alone.
  yield* inStapeln([...(await bekannte(lauf)), ...(await geschriebene(lauf))]);
}

async function* tabellenweise({ tuer }: Lauf, tabelle: Abgleichstabelle) {
  if (tabelle === 'einstellungen') {
    // Among the others are the tracks of all years.
    for (const anfang of EINSTELLUNGEN) yield await tuer.speicher.woBeginnt(tabelle, 'id', anfang);
    return;
  }
  for (let nach = ''; ; ) {
    const saetze = await tuer.speicher.danach(tabelle, nach, STAPEL);
    const letzter = saetze.at(-1);
    if (!letzter) return;
    yield saetze;
    nach = letzter.id;
  }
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

export async function* inStapeln<T>(liste: readonly T[]): AsyncGenerator<T[]> {
  for (let von = 0; von < liste.length; von += STAPEL) yield liste.slice(von, von + STAPEL);
}
