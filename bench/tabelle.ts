/*
 * Gathers the rows that tests leave in their meta data and prints them to the console as one
 * aligned table after the run, followed by a count of missed limits and the load of the machine.
 * Each row is turned into text cells first, as the column widths depend on all of them.
 */
import { loadavg } from 'node:os';
import type { Reporter, TestCase } from 'vitest/node';
import { type Messzeile, verfehlt } from './messen.ts';

const KOPF = ['what', 'median ms', 'one year', '×', 'limit', 'first', 'runs', ''];

/** Prints what the measurements reported as a Markdown table, when all of them are done. */
export class Tabelle implements Reporter {
  private readonly zeilen: Messzeile[] = [];

  onTestCaseResult(test: TestCase) {
    this.zeilen.push(...(test.meta().messzeilen ?? []));
  }

  onTestRunEnd() {
    const zeilen = this.zeilen.map(zellen);
    // The last heading is empty, so without the minimum of 3 its divider would have no dashes when
    // no row has a remark.
    const breiten = KOPF.map((titel, i) =>
      Math.max(3, titel.length, ...zeilen.map((zeile) => zeile[i]?.length ?? 0)),
    );
    for (const zeile of [KOPF, breiten.map((breite) => '-'.repeat(breite)), ...zeilen]) {
      console.log(`| ${zeile.map((zelle, i) => zelle.padEnd(breiten[i] ?? 0)).join(' | ')} |`);
    }
    const daneben = this.zeilen.filter((zeile) => verfehlt(zeile).length > 0).length;
    console.log(`\n${daneben} of ${zeilen.length} rows miss a limit. Load ${loadavg()[0]}.`);
  }
}

/**
 * The cells must keep the order of KOPF. With 30 ms against 20 ms for one year, the ratio cell
 * reads 1.50; without a time for one year it stays empty.
 */
function zellen(zeile: Messzeile): string[] {
  const { was, ms, einJahr, grenze, zuerst, laeufe, bemerkung } = zeile;
  const urteil = verfehlt(zeile).map((text) => `MISSES ${text}`);
  return [
    was,
    ms.toFixed(1),
    einJahr?.toFixed(1) ?? '',
    einJahr ? (ms / einJahr).toFixed(2) : '',
    String(grenze?.ms ?? ''),
    zuerst?.toFixed(0) ?? '',
    String(laeufe),
    [...urteil, bemerkung].filter(Boolean).join('; '),
  ];
}
