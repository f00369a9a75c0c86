import { beschaedigt, type Dateifehler } from './fehler.ts';
import { sha256 } from './pruefsumme.ts';

export type Kopf = Record<string, unknown>;

/**
 * The files of a container in their order. Each is cut out only when it is asked for: a small file
 * can claim very many of them, and cutting all at once would stop the browser.
 */
export type Dateien = {
  readonly anzahl: number;
  readonly bytes: number;
  datei(stelle: number, mime?: string): Blob | undefined;
};

export type Ausgepackt = { kopf: Kopf; dateien: Dateien };

/** Header and files as a container holds them, encrypted or not. */
export type Nutzlast = {
  readonly groesse: number;
  /** The content from the first of these places to the last, ready to be cut at those between. */
  ausschnitt(grenzen: readonly number[]): Promise<Blob>;
};

const LAENGE_BYTES = 4;

/** Splits the content of a container into header and files and checks both. */
export async function zerlegen(nutzlast: Nutzlast): Promise<Ausgepackt> {
  const kopfEnde = await kopfEndeIn(nutzlast);
  const kopf = kopfAus(await (await nutzlast.ausschnitt([LAENGE_BYTES, kopfEnde])).text());
  const grenzen = dateigrenzen(kopf['dateien'], kopfEnde, nutzlast.groesse);
  const inhalt = await nutzlast.ausschnitt(grenzen);
  if ((await sha256(inhalt)) !== kopf['dateiPruefsumme']) {
    throw beschaedigt('Die Datei ist beschädigt: Die Prüfsumme der Dateien stimmt nicht.');
  }
  const dateien: Dateien = {
    anzahl: grenzen.length - 1,
    bytes: inhalt.size,
    datei(stelle, mime) {
      const von = grenzen[stelle];
      const bis = grenzen[stelle + 1];
      if (von === undefined || bis === undefined) return undefined;
      return inhalt.slice(von - kopfEnde, bis - kopfEnde, mime);
    },
  };
  return { kopf, dateien };
}

async function kopfEndeIn(nutzlast: Nutzlast): Promise<number> {
  if (nutzlast.groesse < LAENGE_BYTES) throw beschaedigt();
  const angabe = await (await nutzlast.ausschnitt([0, LAENGE_BYTES])).arrayBuffer();
  const laenge = new DataView(angabe).getUint32(0);
  if (laenge === 0 || LAENGE_BYTES + laenge > nutzlast.groesse) throw beschaedigt();
  return LAENGE_BYTES + laenge;
}

function kopfAus(text: string): Kopf {
  let kopf: unknown;
  try {
    kopf = JSON.parse(text);
  } catch {
    throw beschaedigt();
  }
  if (typeof kopf !== 'object' || kopf === null || Array.isArray(kopf)) throw beschaedigt();
  return kopf as Kopf;
}

/** Where the files begin and end: one place more than there are files. */
function dateigrenzen(laengen: unknown, anfang: number, ende: number): number[] {
  const grenzen = [anfang];
  let bisher = anfang;
  for (const laenge of Array.isArray(laengen) ? laengen : []) {
    if (!istLaenge(laenge)) throw unvollstaendig();
    bisher += laenge;
    grenzen.push(bisher);
  }
  if (bisher !== ende) throw unvollstaendig();
  return grenzen;
}

function istLaenge(wert: unknown): wert is number {
  return typeof wert === 'number' && Number.isInteger(wert) && wert >= 0;
}

function unvollstaendig(): Dateifehler {
  return beschaedigt('Die Datei ist beschädigt: Die Dateien darin sind unvollständig.');
}
