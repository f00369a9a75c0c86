// npm test: everything that must hold before a change is good. The last line sums it up.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { paketprogramm } from './ausfuehren.mjs';
import { anwendungBauen } from './bauen.mjs';
import { paketeBereitstellen } from './pakete.mjs';
import { programmeBereitstellen } from './programme.mjs';
import { schichtenPruefen } from './schichten.mjs';

const gescheitert = [];
let bestanden = 0;
let durchgefallen = 0;
let wiederholt = 0;

if (
  (await pruefen('packages', paketeBereitstellen)) &&
  (await pruefen('programs', programmeBereitstellen))
) {
  await pruefen('types', () => paketprogramm('tsc'));
  await pruefen('types of the offline worker', () =>
    paketprogramm('tsc', '-p', 'src/kern/offline'),
  );
  await pruefen('style', () => paketprogramm('biome', 'check'));
  await pruefen('layers', schichtenPruefen);
  const gebaut = await pruefen('build', () => anwendungBauen('--logLevel', 'warn'));
  // An older build may still lie there; journeys through it would prove nothing.
  await pruefen('tests', () => testen(gebaut ? [] : ['--project', '!durchlaeufe']));
}

if (gescheitert.length > 0) console.log(`\nFailed: ${gescheitert.join(', ')}`);
const zweite = wiederholt > 0 ? ` (${wiederholt} at the second attempt)` : '';
console.log(`\n${bestanden} passed${zweite}, ${durchgefallen + gescheitert.length} failed`);
process.exitCode = durchgefallen + gescheitert.length > 0 ? 1 : 0;

async function pruefen(name, schritt) {
  console.log(`\n── ${name}`);
  const gut = await schritt();
  if (!gut) gescheitert.push(name);
  return gut;
}

/** Failed tests count by themselves; the step fails only when something else went wrong. */
async function testen(auswahl) {
  const ordner = mkdtempSync(join(tmpdir(), 'drovalin-test-'));
  const datei = join(ordner, 'ergebnis.json');
  try {
    const berichte = ['--reporter=default', '--reporter=json', `--outputFile.json=${datei}`];
    const gut = await paketprogramm('vitest', 'run', ...berichte, ...auswahl);
    const ergebnis = JSON.parse(readFileSync(datei, 'utf8'));
    bestanden = ergebnis.numPassedTests;
    durchgefallen = ergebnis.numFailedTests + ergebnis.testResults.filter(nichtGeladen).length;
    wiederholt = wiederholteNennen(ergebnis);
    return bestanden + durchgefallen > 0 && (gut || durchgefallen > 0);
  } catch (fehler) {
    console.error(`The tests gave no result: ${fehler.message}`);
    return false;
  } finally {
    rmSync(ordner, { recursive: true, force: true });
  }
}

/** A tap that is lost once in a hundred runs is a fault all the same, and shows nowhere else. */
function wiederholteNennen({ testResults }) {
  const tests = testResults.flatMap(({ assertionResults }) => assertionResults);
  const wacklige = tests.filter((t) => t.status === 'passed' && t.failureMessages.length > 0);
  for (const { fullName, failureMessages } of wacklige) {
    console.log(`\nPassed only at the second attempt: ${fullName}\n${failureMessages.join('\n')}`);
  }
  return wacklige.length;
}

/** A test file that broke before its first test. */
function nichtGeladen({ status, assertionResults }) {
  return status === 'failed' && assertionResults.every((test) => test.status !== 'failed');
}
