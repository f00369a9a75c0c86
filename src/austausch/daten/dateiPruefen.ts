// What backups and hand-over files are checked for alike before anything of them is taken over.

import { DB_VERSION } from '../../kern/daten/speicher/index.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import { alsTafel, istTafel } from '../../kern/regeln/werte.ts';
import { verweisVon } from '../regeln/dateiinhalte.ts';
import {
  type Ausgepackt,
  beschaedigt,
  type Dateien,
  Dateifehler,
  FORMAT,
  type Kopf,
} from '../regeln/sicherung/index.ts';
import { istDateitabelle } from '../regeln/sicherungsbestand.ts';
import { appVon } from '../regeln/sicherungskopf.ts';

/** What the messages call the file, as in „Die Sicherung enthält …“ and „eine Drovalin-Sicherung“. */
export type Dateiname = 'Sicherung' | 'Übergabedatei';

export function tabellenVon({ kopf }: Ausgepackt): Record<string, unknown> {
  const tabellen = istTafel(kopf) && kopf['tabellen'];
  if (!istTafel(tabellen)) throw beschaedigt();
  return tabellen;
}

export function versionPruefen(kopf: Kopf, was: Dateiname): void {
  const { format, dbVersion } = kopf;
  const satz = `Diese ${was} stammt aus einer neueren Version von Drovalin`;
  if (format !== FORMAT) {
    throw typeof format === 'number' && format > FORMAT
      ? neuer(satz)
      : new Dateifehler('format', `Das ist keine Drovalin-${was}.`);
  }
  if (typeof dbVersion !== 'number' || dbVersion > DB_VERSION) {
    throw neuer(`${satz} (${appVon(kopf)})`);
  }
}

/** Each store by itself: whether it may be there, and holds as many sound records as it should. */
export function saetzePruefen(
  { kopf, dateien }: Ausgepackt,
  tabellen: Record<string, unknown>,
  was: Dateiname,
  erlaubt: (tabelle: string) => boolean,
): void {
  const zaehlung = alsTafel(kopf['zaehlung']);
  const vergeben = new Set<number>();
  for (const [tabelle, saetze] of Object.entries(tabellen)) {
    if (!erlaubt(tabelle)) {
      throw beschaedigt(`Die ${was} enthält etwas Unbekanntes (${tabelle}).`);
    }
    if (!Array.isArray(saetze)) throw beschaedigt();
    const anzahl = zaehlung[tabelle];
    if (anzahl !== undefined && anzahl !== saetze.length) {
      throw beschaedigt('Die Datei ist beschädigt: Die Anzahl der Einträge stimmt nicht.');
    }
    if (!saetze.every(istSatz)) {
      throw beschaedigt('Die Datei ist beschädigt: Ein Eintrag ist unvollständig.');
    }
    if (istDateitabelle(tabelle) && !saetze.every((satz) => hatDatei(satz, dateien, vergeben))) {
      throw beschaedigt('Die Datei ist beschädigt: Eine Datei fehlt.');
    }
  }
}

function neuer(satz: string): Dateifehler {
  return new Dateifehler('neuer', `${satz}. Bitte zuerst die App aktualisieren.`);
}

/** Whether a record has no content, or refers to a file that is there and that no other one has. */
function hatDatei(
  satz: Satz & { readonly inhalt?: unknown },
  dateien: Dateien,
  vergeben: Set<number>,
): boolean {
  if (satz.inhalt === undefined || satz.inhalt === null) return true;
  const stelle = verweisVon(satz);
  if (typeof stelle !== 'number' || !Number.isInteger(stelle) || vergeben.has(stelle)) return false;
  vergeben.add(stelle);
  return stelle >= 0 && stelle < dateien.anzahl;
}

function istSatz(wert: unknown): wert is Satz {
  return istTafel(wert) && typeof wert['id'] === 'string' && wert['id'] !== '';
}
