/*
 * Creates vehicles from the rows of a table and gives vehicles, costs and places out as CSV or
 * XLSX. The import judges the rows in a preview, then repeats that preview in a queue and stores
 * only the rows it calls new. The export picks its tables from one list, in which each entry
 * builds its own rows, and passes them to the writer for the format. Preview, table building and
 * writers are loaded by dynamic import when they are needed. The methods become part of `Daten`,
 * whose store, clock and vehicle list they use through `this`.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import type { Textantwort } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import { kostenSortieren, mitNamen } from '../../kosten/regeln/posten.ts';
import type { Exportzeilen } from '../regeln/exporttabellen.ts';
import type { Importzeile } from '../regeln/import/einordnen.ts';
import type { Importbild } from '../regeln/import/vorschau.ts';
import type { Importangaben } from '../regeln/import/wahl.ts';
import { type Importziel, importziele } from '../regeln/import/ziele.ts';

export interface Importergebnis {
  /** The vehicles created, and the rows left out for each reason. */
  readonly anzahl: number;
  /**
   * Rows that match a vehicle in the list, while `doppelt` counts rows that repeat an earlier row
   * of the same table.
   */
  readonly vorhanden: number;
  readonly doppelt: number;
  readonly fehler: number;
  /**
   * In the order of the new rows, so the first id belongs to the first row taken over.
   */
  readonly ids: readonly string[];
}

export interface Exportdatei {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly name: string;
  readonly groesse: number;
  readonly mime: string;
  /**
   * `anzahl` leaves out the heading row.
   */
  readonly tabellen: readonly { readonly name: string; readonly anzahl: number }[];
}

interface Exporttabelle extends Wahl {
  /** Of the sheet, and of a file with this table alone. */
  readonly name: string;
  /**
   * The first row has to be the heading, since `exportDatei` subtracts one row when it counts.
   */
  readonly zeilen: (tuer: Daten) => Promise<Exportzeilen>;
}

/**
 * The module is loaded once, and later calls get the same one.
 */
const tabellen = () => import('../regeln/exporttabellen.ts');

const EXPORT_TABELLEN: readonly Exporttabelle[] = [
  {
    wert: 'fahrzeuge',
    label: 'Fahrzeuge',
    name: 'Fahrzeuge',
    zeilen: async (tuer) => (await tabellen()).fahrzeugtabelle(await tuer.fahrzeugListe()),
  },
  {
    wert: 'kosten',
    label: 'Kosten (alle Fahrzeuge, auch die Reisekasse)',
    name: 'Kosten',
    zeilen: alleKosten,
  },
  {
    wert: 'orte',
    label: 'Orte',
    name: 'Orte',
    zeilen: async (tuer) =>
      (await tabellen()).ortetabelle(await tuer.mitVerlaufListe('orte', 'ort')),
  },
];

/**
 * A Map finds only its own keys, so a format such as „constructor“ yields no type and is refused.
 */
const EXPORT_TYPEN: ReadonlyMap<unknown, string> = new Map([
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['csv', 'text/csv'],
]);

/** Brings vehicles in from a table, and gives vehicles, costs and places out as tables. */
const tabellenDaten = abschnitt({
  importZielfelder(artId?: string | null): Importziel[] {
    return importziele(artId);
  },

  async importVorschau(angaben: Importangaben): Promise<Textantwort<Importbild>> {
    const { importvorschau } = await import('../regeln/import/vorschau.ts');
    // Without `alle` the list lacks vehicles given away, so a row for one of them counts as new.
    return importvorschau(angaben, await this.fahrzeugListe(), this.jahrVon());
  },

  /** Looks at the rows once more: meanwhile another window may have created the same vehicles. */
  async importFahrzeuge(angaben: Importangaben): Promise<Textantwort<Importergebnis>> {
    // Look and write have to share one turn in the queue. Otherwise two calls could both find a
    // vehicle missing and create it twice.
    return nacheinander('fahrzeuge', async () => {
      const vorschau = await this.importVorschau(angaben);
      if (!vorschau.ok) return vorschau;
      const { vorhanden, doppelt, fehler } = vorschau.zaehlung;
      const neue = vorschau.zeilen.filter(({ status }) => status === 'neu');
      if (neue.length === 0) return { ok: false, fehler: 'Es gibt nichts zu übernehmen.' };
      const jetzt = this.jetzt();
      // The ids are made before saving and paired with the rows by index, so the ids returned are
      // those stored.
      const ids = neue.map(() => neueId('fz'));
      // All records go in a single call: a vehicle must not be stored without its first entry, nor
      // half of a table.
      await this.speicher.mehrereSpeichern(
        neue.flatMap((zeile, i) => fahrzeugsaetze(ids[i] ?? '', this.datenraumId, zeile, jetzt)),
      );
      return { ok: true, anzahl: ids.length, vorhanden, doppelt, fehler, ids };
    });
  },

  exportAuswahl(): Wahl[] {
    return EXPORT_TABELLEN.map(({ wert, label }) => ({ wert, label }));
  },

  async exportDatei(was: readonly string[], format: string): Promise<Textantwort<Exportdatei>> {
    // An unknown value turns into an empty list, which flatMap drops. If nothing is left, the next
    // check refuses the export.
    const gewaehlte = was.flatMap((wert) => EXPORT_TABELLEN.find((t) => t.wert === wert) ?? []);
    const mime = EXPORT_TYPEN.get(format);
    if (gewaehlte.length === 0) {
      return { ok: false, fehler: 'Bitte wählen, was ausgegeben werden soll.' };
    }
    if (!mime) return { ok: false, fehler: 'Bitte das Format wählen.' };
    if (format === 'csv' && gewaehlte.length > 1) {
      return {
        ok: false,
        fehler:
          'Eine CSV-Datei enthält nur eine Tabelle. Wähle eine Tabelle oder das Format Excel.',
      };
    }
    const { csvSchreiben, xlsxSchreiben } = await import('../regeln/austausch/index.ts');
    // The tables are built side by side, but Promise.all keeps the order of the choice.
    const blaetter = await Promise.all(
      gewaehlte.map(async ({ name, zeilen }) => ({ name, zeilen: await zeilen(this) })),
    );
    // CSV has exactly one table at this point, so flatMap merely unwraps its rows.
    const bytes =
      format === 'csv'
        ? csvSchreiben(blaetter.flatMap(({ zeilen }) => zeilen))
        : xlsxSchreiben(blaetter);
    // One table gives „Drovalin-Fahrzeuge-2026-06-15.xlsx“, several give „Drovalin-Daten-…“.
    const inhalt = blaetter.length === 1 ? blaetter[0]?.name : 'Daten';
    return {
      ok: true,
      bytes,
      name: `Drovalin-${inhalt}-${lokalesDatum(this.jetzt())}.${format}`,
      groesse: bytes.length,
      mime,
      tabellen: blaetter.map(({ name, zeilen }) => ({ name, anzahl: zeilen.length - 1 })),
    };
  },
});

/**
 * The type is taken from the object itself, so a method added above appears in `Daten` without
 * being declared again.
 */
type TabellenDaten = typeof tabellenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends TabellenDaten {}
}

/** The vehicle of a row with its first entry. */
function fahrzeugsaetze(
  id: string,
  datenraumId: string | null,
  { artId, werte }: Importzeile,
  erstelltAm: string,
): Schreibeintrag[] {
  const eintrag = {
    id: neueId('en'),
    fahrzeugId: id,
    nr: 1,
    werte: werte ?? {},
    quelle: 'import',
    korrekturZu: null,
    erstelltAm,
  };
  // The vehicle record holds identity and kind only. Name and all other values live in the entry,
  // which points back through `fahrzeugId`.
  return [
    { tabelle: 'fahrzeuge', objekt: { id, datenraumId, art: artId ?? '', erstelltAm } },
    { tabelle: 'eintraege', objekt: eintrag },
  ];
}

/** The posts of all vehicles, also of those given away. They are read once, not for each vehicle. */
async function alleKosten(tuer: Daten): Promise<Exportzeilen> {
  const [fahrzeuge, posten] = await Promise.all([
    tuer.fahrzeugListe({ alle: true }),
    tuer.kostenAlleSammeln(),
  ]);
  const namen = await tuer.kostenNamen(fahrzeuge.map(({ fahrzeug }) => fahrzeug.id));
  // Posts are then picked up by vehicle, in the order of the vehicle list. A vehicle without posts
  // adds no row, and a post whose vehicle is not in the list does not appear.
  const jeFahrzeug = gruppiere(posten, ({ objekt }) => objekt.fahrzeugId);
  const { kostentabelle } = await tabellen();
  return kostentabelle(
    fahrzeuge.flatMap((stand) =>
      kostenSortieren(jeFahrzeug.get(stand.fahrzeug.id) ?? []).map((eintrag) => ({
        ...mitNamen(eintrag, namen),
        fahrzeug: nameVon(stand),
      })),
    ),
  );
}
