/*
 * Damages freshly built containers at random places in each region and checks what `auspacken`
 * makes of them. `beschaedigte` makes the damaged copies, and `codeVon` turns an expected refusal
 * into its code, so that results can be compared as plain values.
 */
import { expect, test } from 'vitest';
import { wuerfel } from '../../../kern/regeln/beispiele/wuerfel.ts';
import * as Sicherung from './index.ts';

const INHALT = 'Der Inhalt der einzigen Datei';

test('thousands of broken open files are refused, or open with what their header says', async () => {
  const kopf = { format: 1, tabellen: { orte: [{ id: 'or-1', name: 'Kiel' }] } };
  const datei = await Sicherung.bauen(kopf, [new Blob([INHALT])]);
  // Bounds of five regions: signature, flag, header length, header and content. With 250 rounds of
  // three kinds of damage, that makes 3750 files.
  const grenzen = [0, 19, 20, 24, datei.size - INHALT.length, datei.size];
  let geoeffnet = 0;
  for (const kaputt of beschaedigte(await datei.arrayBuffer(), grenzen, 250)) {
    const gelesen = await Sicherung.auspacken(kaputt).catch(codeVon);
    if (typeof gelesen === 'string') continue;
    geoeffnet++;
    // The checksum covers the files but not the header, so a changed header may still parse. The
    // content must then be intact.
    expect(gelesen.kopf).not.toEqual(kopf);
    expect(await gelesen.dateien.datei(0)?.text()).toBe(INHALT);
  }
  // Without this, the test would also pass if every file were refused and the checks in the loop
  // never ran.
  expect(geoeffnet).toBeGreaterThan(0);
});

test('whatever changes behind the flag of an encrypted file, it stays closed', async () => {
  const datei = await Sicherung.bauen({}, [new Blob([INHALT])], 'Ankerplatz7');
  const grenzen = [20, 36, 48, datei.size - 16, datei.size];
  const versuche = beschaedigte(await datei.arrayBuffer(), grenzen, 2).map((kaputt) =>
    Sicherung.auspacken(kaputt, 'Ankerplatz7').catch(codeVon),
  );
  expect(new Set(await Promise.all(versuche))).toEqual(new Set(['schluessel']));
});

/** Only refusals with a code pass; anything else that was thrown is a fault. */
function codeVon(fehler: unknown): string {
  if (fehler instanceof Sicherung.Dateifehler) return fehler.code;
  throw fehler;
}

/** Cuts, flips and stretches each region of the file in turn, the same way in every run. */
function beschaedigte(datei: ArrayBuffer, grenzen: number[], jeSchaden: number): Blob[] {
  const ganz = new Uint8Array(datei);
  const unter = wuerfel(20260303).zahl;
  const kaputte: Blob[] = [];
  for (const [i, ende] of grenzen.slice(1).entries()) {
    const anfang = grenzen[i] ?? 0;
    for (let n = 0; n < jeSchaden; n++) {
      const stelle = anfang + unter(ende - anfang);
      const davor = ganz.slice(0, stelle);
      // With `unter(n)` giving 0 to n - 1, the mask is 1 to 255 and never 0, so the byte really
      // changes.
      const gekippt = (ganz[stelle] ?? 0) ^ (1 + unter(255));
      const zuviel = Uint8Array.from({ length: 1 + unter(9) }, () => unter(256));
      kaputte.push(
        new Blob([davor, ganz.slice(stelle + 1 + unter(ende - stelle))]),
        new Blob([davor, Uint8Array.of(gekippt), ganz.slice(stelle + 1)]),
        new Blob([davor, zuviel, ganz.slice(stelle)]),
      );
    }
  }
  return kaputte;
}
