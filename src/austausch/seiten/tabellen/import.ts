/*
 * Takes a spreadsheet file from the user and leads it to the step where columns are matched to
 * vehicle fields. A choice begun earlier is picked up again; otherwise the file field appears. The
 * file is checked for size, read and passed on, and every failure returns to the file field with a
 * message.
 */
import { WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import { meldungVon } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { AustauschFehler, dateiLesen } from '../../regeln/austausch/index.ts';
import { neueWahl } from '../../regeln/import/wahl.ts';
import { type Schrittfolge, schrittfolge } from '../schrittfolge.ts';
import { angefangeneWahl, wahlMerken } from './angefangen.ts';
import { zuordnungZeigen } from './zuordnung.ts';

/**
 * This is 26,214,400 bytes. A file of exactly this size is still accepted, one byte more is not.
 */
const MAX_BYTES = 25 * 1024 * 1024;

/**
 * `accept` only guides the file dialog. Reading gets nothing but the bytes, so neither name nor
 * type decides the format.
 */
const DATEIFELD: Feld = {
  key: 'tabelle',
  label: 'Datei auswählen (Excel .xlsx oder CSV)',
  typ: 'datei',
  accept:
    '.xlsx,.csv,.txt,.tsv,text/csv,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

/** Leads from a file over its columns and a preview to new vehicles. */
export function seiteImport(): void {
  const schritte = schrittfolge();
  seite(
    'Aus Excel oder CSV übernehmen',
    [
      krumen([...WEG_FAHRZEUGE, ['Import aus Excel oder CSV']]),
      h('h1', { text: 'Fahrzeuge aus Excel oder CSV übernehmen' }),
      schritte.element,
    ],
    leiste(verweis('Zurück', '#/fahrzeuge')),
  );
  const wahl = angefangeneWahl();
  if (wahl) zuordnungZeigen(schritte, wahl, () => wahlZeigen(schritte));
  else wahlZeigen(schritte);
}

/**
 * Showing the file field also drops the remembered choice, whether the user came back or reading
 * failed. Otherwise a later visit would open the old table again.
 */
function wahlZeigen(schritte: Schrittfolge, fehler?: string): void {
  wahlMerken(null);
  schritte.zeigen(
    hilfe(
      'Hast du deine Fahrzeugdaten schon in einer Excel- oder CSV-Tabelle? Dann übernimm sie hier. Jede Zeile der Tabelle wird ein Fahrzeug.',
    ),
    feldElement(DATEIFELD, null, fehler, ({ currentTarget }) => {
      // Closing the dialog without a file leaves the list empty, and nothing happens.
      const datei = (currentTarget as HTMLInputElement).files?.[0];
      if (datei) lesen(schritte, datei);
    }),
    hilfe(
      'Es wird noch nichts übernommen. Zuerst ordnest du die Spalten zu und siehst eine Vorschau. Vorhandene Fahrzeuge werden nie überschrieben.',
    ),
  );
}

async function lesen(schritte: Schrittfolge, datei: File): Promise<void> {
  // The size is checked before `arrayBuffer`, so an oversized file is never loaded into memory.
  if (datei.size > MAX_BYTES) {
    return wahlZeigen(
      schritte,
      'Die Datei ist zu groß (über 25 MB). Bitte in kleinere Dateien teilen.',
    );
  }
  try {
    const { blaetter } = await schritte.arbeiten('Die Datei wird gelesen …', async () =>
      dateiLesen(new Uint8Array(await datei.arrayBuffer())),
    );
    zuordnungZeigen(schritte, neueWahl(blaetter), () => wahlZeigen(schritte));
  } catch (fehler) {
    // Only an `AustauschFehler` carries a message meant for the user. For anything else `meldung`
    // is false and the general sentence takes over.
    const meldung = fehler instanceof AustauschFehler && meldungVon(fehler);
    wahlZeigen(schritte, meldung || 'Die Datei konnte nicht gelesen werden.');
  }
}
