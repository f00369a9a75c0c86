import { DB_VERSION } from '../../kern/daten/speicher/index.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import { istTabelle } from '../../kern/regeln/tabellen.ts';
import { istTafel } from '../../kern/regeln/werte.ts';
import {
  type Ausgepackt,
  beschaedigt,
  type Dateien,
  Dateifehler,
  FORMAT,
  type Kopf,
} from '../regeln/sicherung/index.ts';
import { istDateitabelle, verweisVon } from '../regeln/sicherungsbestand.ts';
import { appVon, type GeleseneSicherung } from '../regeln/sicherungskopf.ts';

/** Returns only when the file is a backup that this version can take over as a whole. */
export function sicherungPruefen(gelesen: Ausgepackt): asserts gelesen is GeleseneSicherung {
  const { kopf, dateien } = gelesen;
  const tabellen = istTafel(kopf) && kopf['tabellen'];
  if (!istTafel(tabellen)) throw beschaedigt();
  herkunftPruefen(kopf);
  const zaehlung = istTafel(kopf['zaehlung']) ? kopf['zaehlung'] : {};
  const vergeben = new Set<number>();
  for (const [tabelle, saetze] of Object.entries(tabellen)) {
    if (!istTabelle(tabelle)) {
      throw beschaedigt(`Die Sicherung enthält etwas Unbekanntes (${tabelle}).`);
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

function herkunftPruefen(kopf: Kopf): void {
  if (kopf['uebergabe'] === true) {
    throw new Dateifehler(
      'uebergabe',
      'Das ist keine Sicherung, sondern eine Übergabedatei für ein einzelnes Fahrzeug. Sie ersetzt nichts. Lies sie unter „Fahrzeug übernehmen“ ein.',
    );
  }
  const { format, dbVersion } = kopf;
  if (format !== FORMAT) {
    throw typeof format === 'number' && format > FORMAT
      ? neuer('Diese Sicherung stammt aus einer neueren Version von Drovalin.')
      : new Dateifehler('format', 'Das ist keine Drovalin-Sicherung.');
  }
  if (typeof dbVersion !== 'number' || dbVersion > DB_VERSION) {
    throw neuer(`Diese Sicherung stammt aus einer neueren Version von Drovalin (${appVon(kopf)}).`);
  }
}

function neuer(satz: string): Dateifehler {
  return new Dateifehler('neuer', `${satz} Bitte zuerst die App aktualisieren.`);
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
