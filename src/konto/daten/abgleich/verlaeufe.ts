import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import { KOMPONENTENSCHLANGE } from '../../../komponenten/regeln/komponente.ts';
import { ZAEHLERSCHLANGE } from '../../../zaehler/regeln/staende.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { geordnet, type Verlaufstabelle } from '../../regeln/vereint/index.ts';
import type { Lauf } from './lauf.ts';
import { inStapeln } from './umschau.ts';
import { ohneStreit } from './vereinte.ts';

/** The queue of all who write the next entry of an object. */
const SCHLANGEN: Readonly<Record<Verlaufstabelle, (id: string) => string>> = {
  verlaeufe: (id) => `verlauf-${id}`,
  eintraege: () => 'fahrzeuge',
  komponenteneintraege: () => KOMPONENTENSCHLANGE,
  zaehlerstaende: () => ZAEHLERSCHLANGE,
};

/** An entry has come or gone out, or can be read at last: its object may need further ones. */
export function objektMerken(lauf: Lauf, tabelle: string, eintrag: object | null): void {
  if (!istVerlaufstabelle(tabelle) || !eintrag) return;
  const id = objektVon(tabelle, eintrag);
  if (typeof id !== 'string') return;
  lauf.objekte.set(tabelle, (lauf.objekte.get(tabelle) ?? new Set()).add(id));
}

/**
 * Makes one history of what several devices have entered into an object: where two have the same number
 * it is numbered anew, and what one of them undoes is laid together. That happens before the network can
 * fail: until then the later entry counts, and a search that has ended would go on.
 */
export async function verlaeufeOrdnen(lauf: Lauf): Promise<void> {
  const geordnete: Eintrag[] = [];
  for (const [tabelle, ids] of lauf.objekte) {
    for await (const stapel of inStapeln(lauf, [...ids])) {
      lauf.halt.throwIfAborted();
      const verlaeufe = gruppiere(await lesen(lauf, tabelle, stapel), (eintrag) =>
        objektVon(tabelle, eintrag),
      );
      for (const [id, eintraege] of verlaeufe) {
        if (neuesIn(lauf, tabelle, eintraege).length === 0) continue;
        await ordnen(lauf, tabelle, String(id));
        // A counter has too many readings, and they fill no tank.
        if (tabelle !== 'zaehlerstaende') geordnete.push(...eintraege);
      }
      if (tabelle === 'komponenteneintraege') await plaetzeOrdnen(lauf, stapel);
    }
  }
  lauf.objekte.clear();
  lauf.halt.throwIfAborted();
  if (await lauf.tuer.tankungenAngleichen(geordnete)) lauf.nochmal = true;
}

function ordnen(lauf: Lauf, tabelle: Verlaufstabelle, id: string): Promise<void> {
  return nacheinander(SCHLANGEN[tabelle](id), async () => {
    const eintraege = await lesen(lauf, tabelle, [id]);
    const { neue, notizen } = await ohneStreit(lauf, eintraege, neuesIn(lauf, tabelle, eintraege));
    if (neue.length === 0) return;
    lauf.halt.throwIfAborted();
    await lauf.tuer.speicher.mehrereSpeichern([
      ...neue.map((eintrag) => schreibeintrag(tabelle, eintrag as never)),
      ...notizen,
    ]);
    lauf.nochmal = true;
  });
}

/** One device may have put a component under another one that a second device has put under the first. */
async function plaetzeOrdnen(lauf: Lauf, ids: readonly string[]): Promise<void> {
  const komponenten = await lauf.tuer.speicher.woEines('komponenten', 'id', ids);
  for (const fahrzeugId of new Set(komponenten.map((komponente) => komponente.fahrzeugId))) {
    if (await lauf.tuer.komponentenPlaetzeFesthalten(fahrzeugId)) lauf.nochmal = true;
  }
}

/** A history that can't be understood stays as it is, and must not hold up all others. */
function neuesIn(
  { zahlen }: Lauf,
  tabelle: Verlaufstabelle,
  eintraege: readonly Eintrag[],
): readonly Eintrag[] {
  try {
    return geordnet(tabelle, eintraege);
  } catch {
    zahlen.uebersprungen++;
    return [];
  }
}

async function lesen(
  { tuer }: Lauf,
  tabelle: Verlaufstabelle,
  ids: readonly string[],
): Promise<Eintrag[]> {
  const feld = Abgleich.NUMMERN_TABELLEN[tabelle] as 'objektId';
  const gelesene = await tuer.speicher.woEines(tabelle as 'verlaeufe', feld, ids);
  return gelesene.filter((satz) => Abgleich.dazu(tabelle, satz));
}

function objektVon(tabelle: Verlaufstabelle, eintrag: object): unknown {
  return Reflect.get(eintrag, Abgleich.NUMMERN_TABELLEN[tabelle]);
}

function istVerlaufstabelle(tabelle: string): tabelle is Verlaufstabelle {
  return Object.hasOwn(Abgleich.NUMMERN_TABELLEN, tabelle);
}
