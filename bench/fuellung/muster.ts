import type { Daten } from '../../src/daten.ts';
import { type Schreibeintrag, schreibeintrag } from '../../src/kern/daten/speicher/index.ts';
import { praefixVon } from '../../src/kern/regeln/kennung.ts';
import { TABELLEN, type Tabelle } from '../../src/kern/regeln/tabellen.ts';
import { tabelleVon } from '../../src/kern/regeln/verlauf.ts';
import type { Lauf } from '../../src/zaehler/regeln/lauf.ts';

/** In a name: each copy puts its own number here. */
export const NUMMER = '№1';

/** What the first use creates and every later one finds. */
const EINMALIG: readonly Tabelle[] = ['ereignisarten', 'zaehler', 'gebiete', 'zahlungsmittel'];

const KENNUNG = /[a-z]+-[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;
const ZEITPUNKT_ODER_TAG = /\d{4}-\d\d-\d\d(T[\d:.]+Z)?/g;
/** Milliseconds, seconds and minutes since 1970, as the tracks have them. */
const ZEITZAHL = /(?<=[[,:"])(?:1\d{12}|1\d{9}|[23]\d{7})(?=[\],}"])/g;
const MS_JE_STELLENZAHL: Record<number, number> = { 13: 1, 10: 1000, 8: 60_000 };

interface Inhalt {
  readonly saetze: Schreibeintrag[];
  readonly laeufe: Lauf[];
}

/** All that one piece of work has written, to be repeated on later days. */
export class Muster<K> {
  /** Those of the work itself and of the copies made so far: they share one document. */
  readonly laeufe: Lauf[];
  private readonly inhalt: Inhalt;
  private readonly ergebnis: K;
  private readonly tag: string;
  /** What follows the prefix: the identifier of a day has that of its trip. */
  private readonly ids: Map<string, string>[] = [new Map()];
  private abstand = 0;

  private constructor(inhalt: Inhalt, ergebnis: K, tag: string) {
    this.laeufe = [...inhalt.laeufe];
    this.inhalt = inhalt;
    this.ergebnis = ergebnis;
    this.tag = tag;
  }

  static async aus<K>(tuer: Daten, arbeit: () => Promise<K>): Promise<Muster<K>> {
    const bekannt = new Set((await saetzeVon(tuer)).map(({ objekt }) => objekt.id));
    const laeufeVorher = (await tuer.laufDokument()).laeufe.length;
    const ergebnis = await arbeit();
    const saetze = (await saetzeVon(tuer)).filter(
      (satz) => !bekannt.has(satz.objekt.id) && wiederholtSich(satz),
    );
    const laeufe = (await tuer.laufDokument()).laeufe.slice(laeufeVorher);
    return new Muster({ saetze, laeufe }, ergebnis, tuer.heute());
  }

  /** What the work gave, with the identifiers of that copy. */
  kennungen(nr: number): K {
    return JSON.parse(this.kopiert(JSON.stringify(this.ergebnis), nr));
  }

  /** The records that make it happen so many times in all, so many days apart. */
  *kopien(anzahl: number, abstand: number): Generator<Schreibeintrag> {
    this.abstand = abstand;
    const { saetze, laeufe } = this.inhalt;
    const text = JSON.stringify(this.inhalt);
    const eigene = [...saetze.map(({ objekt }) => objekt), ...laeufe].map(({ id }) => id);
    for (let nr = 1; nr < anzahl; nr++) {
      this.ids[nr] = new Map(eigene.map((id) => [ohnePraefix(id), crypto.randomUUID()]));
      const kopie: Inhalt = JSON.parse(this.kopiert(text, nr));
      for (const satz of kopie.saetze) yield this.fortgezaehlt(satz, nr);
      for (const lauf of kopie.laeufe) {
        const mehr = nr * this.zuwachs(lauf.zaehlerId).wert;
        const [standVorher, standNachher] = [lauf.standVorher ?? 0, lauf.standNachher ?? 0];
        this.laeufe.push({
          ...lauf,
          standVorher: standVorher + mehr,
          standNachher: standNachher + mehr,
        });
      }
    }
  }

  private kopiert(text: string, nr: number): string {
    const neue = (id: string) => {
      const kern = ohnePraefix(id);
      return id.slice(0, -kern.length) + (this.ids[nr]?.get(kern) ?? kern);
    };
    const umbenannt = text.replace(KENNUNG, neue).replaceAll(NUMMER, `№${nr + 1}`);
    return this.spaeter(umbenannt, nr * this.abstand);
  }

  private spaeter(text: string, tage: number): string {
    const ms = Date.parse(`${tagNach(this.tag, tage)}T12:00`) - Date.parse(`${this.tag}T12:00`);
    return text
      .replace(ZEITPUNKT_ODER_TAG, (zeit, mitUhrzeit) =>
        mitUhrzeit ? new Date(Date.parse(zeit) + ms).toISOString() : tagNach(zeit, tage),
      )
      .replace(ZEITZAHL, (zahl) => String(+zahl + ms / (MS_JE_STELLENZAHL[zahl.length] ?? 1)));
  }

  /** Readings and the entries of tanks go on where the copy before ended; places lie apart. */
  private fortgezaehlt(satz: Schreibeintrag, nr: number): Schreibeintrag {
    const { tabelle, objekt } = satz;
    if (tabelle === 'zaehlerstaende') {
      const { anzahl, wert } = this.zuwachs(objekt.zaehlerId);
      Object.assign(objekt, { nr: objekt.nr + nr * anzahl, wert: objekt.wert + nr * wert });
    } else if (tabelle === 'komponenteneintraege') {
      const seine = this.inhalt.saetze.filter(
        (s) => s.tabelle === tabelle && s.objekt.komponenteId === objekt.komponenteId,
      );
      Object.assign(objekt, { nr: objekt.nr + nr * seine.length });
    } else if (tabelle === 'verlaeufe' && objekt.objektTyp === 'ort') {
      const positionLaenge = Number(objekt.werte['positionLaenge']) + nr / 50;
      Object.assign(objekt.werte, { positionLaenge });
    }
    return satz;
  }

  private zuwachs(zaehlerId: string): { anzahl: number; wert: number } {
    const werte = this.inhalt.saetze.flatMap(({ tabelle, objekt }) =>
      tabelle === 'zaehlerstaende' && objekt.zaehlerId === zaehlerId ? objekt.wert : [],
    );
    return { anzahl: werte.length, wert: Math.max(...werte) };
  }
}

export async function saetzeVon(tuer: Daten): Promise<Schreibeintrag[]> {
  const alles = await tuer.speicher.alleTabellen();
  return TABELLEN.flatMap((tabelle) => alles[tabelle].map((satz) => schreibeintrag(tabelle, satz)));
}

export function tagNach(tag: string, tage: number): string {
  return new Date(Date.parse(tag) + tage * 86_400_000).toISOString().slice(0, 10);
}

function ohnePraefix(id: string): string {
  return id.slice(praefixVon(id)?.length);
}

function wiederholtSich({ tabelle, objekt }: Schreibeintrag): boolean {
  if (tabelle === 'einstellungen') return objekt.id.search(KENNUNG) > 0;
  return !EINMALIG.includes(tabelle === 'verlaeufe' ? tabelleVon(objekt.objektTyp) : tabelle);
}
