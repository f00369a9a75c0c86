import { fremdesJson } from '../../../kern/regeln/json.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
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

const LAENGE_BYTES = 4;

/** Splits the content of a container into header and files and checks both. */
export async function zerlegen(nutzlast: Blob): Promise<Ausgepackt> {
  const kopfEnde = await kopfEndeIn(nutzlast);
  const kopf = kopfAus(await nutzlast.slice(LAENGE_BYTES, kopfEnde).text());
  const inhalt = nutzlast.slice(kopfEnde);
  const grenzen = dateigrenzen(kopf['dateien'], inhalt.size);
  if ((await sha256(inhalt)) !== kopf['dateiPruefsumme']) {
    throw beschaedigt('Die Datei ist beschädigt: Die Prüfsumme der Dateien stimmt nicht.');
  }
  const dateien: Dateien = {
    anzahl: grenzen.length - 1,
    bytes: inhalt.size,
    datei(stelle, mime) {
      const von = grenzen[stelle];
      const bis = grenzen[stelle + 1];
      return von === undefined || bis === undefined ? undefined : inhalt.slice(von, bis, mime);
    },
  };
  return { kopf, dateien };
}

async function kopfEndeIn(nutzlast: Blob): Promise<number> {
  if (nutzlast.size < LAENGE_BYTES) throw beschaedigt();
  const laenge = new DataView(await nutzlast.slice(0, LAENGE_BYTES).arrayBuffer()).getUint32(0);
  if (laenge === 0 || LAENGE_BYTES + laenge > nutzlast.size) throw beschaedigt();
  return LAENGE_BYTES + laenge;
}

function kopfAus(text: string): Kopf {
  let kopf: unknown;
  try {
    kopf = fremdesJson(text);
  } catch {
    throw beschaedigt();
  }
  if (!istTafel(kopf)) throw beschaedigt();
  return kopf as Kopf;
}

/** Where the files begin and end in their joined content: one place more than there are files. */
function dateigrenzen(laengen: unknown, bytes: number): number[] {
  const grenzen = [0];
  let ende = 0;
  for (const laenge of Array.isArray(laengen) ? laengen : []) {
    if (!istLaenge(laenge)) throw unvollstaendig();
    ende += laenge;
    grenzen.push(ende);
  }
  if (ende !== bytes) throw unvollstaendig();
  return grenzen;
}

function istLaenge(wert: unknown): wert is number {
  return typeof wert === 'number' && Number.isInteger(wert) && wert >= 0;
}

function unvollstaendig(): Dateifehler {
  return beschaedigt('Die Datei ist beschädigt: Die Dateien darin sind unvollständig.');
}
