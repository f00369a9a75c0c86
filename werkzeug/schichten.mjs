// Holds the plan of the house against every import in `src` and in the account service. Tests and their fixtures are free.
import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { fileURLToPath } from 'node:url';

/** The pages of a subsystem may use the pages of those before it. */
const REIHENFOLGE = [
  'kern',
  'fahrzeuge',
  'komponenten',
  'zaehler',
  'papiere',
  'werkstatt',
  'orte',
  'aktivitaeten',
  'kosten',
  'logbuch',
  'routen',
  'karte',
  'cockpit',
  'notfall',
  'checks',
  'konto',
  'freigaben',
  'austausch',
  'buch',
  'erfassung',
  'anwendung',
];

const START = ['anfang.ts', 'programm.ts'];

const IMPORT =
  /^(?:import|export)\s+(type\s)?(?:[^;']*?\sfrom\s+)?'(\.[^']+)'|\bimport\('(\.[^']+)'/gm;
const FREI = /\.test\.ts$|\/beispiele\//;

/** The breaches in a map of source texts by their path below `src`. */
export function verstoesse(quellen) {
  const ort = (pfad) => ortVon(pfad, quellen.get(pfad) ?? '');
  return [...quellen]
    .filter(([pfad]) => !FREI.test(pfad))
    .flatMap(([pfad, text]) =>
      [...text.matchAll(IMPORT)].flatMap(([, nurTyp, fest, spaeter]) => {
        const ziel = posix.join(posix.dirname(pfad), fest ?? spaeter).replace('../src/', '');
        const grund = einwand(ort(pfad), ort(ziel), Boolean(nurTyp));
        return grund ? [`src/${pfad} imports ${ziel}: ${grund}`] : [];
      }),
    );
}

export function schichtenPruefen() {
  const gefunden = verstoesse(new Map([...quellen('src', ''), ...quellen('dienst', '../dienst/')]));
  for (const zeile of gefunden) console.error(zeile);
  return gefunden.length === 0;
}

/** The texts of a folder by their path, which is counted from `src`. */
function quellen(ordner, anfang) {
  const wurzel = fileURLToPath(new URL(`../${ordner}`, import.meta.url));
  return readdirSync(wurzel, { recursive: true })
    .filter((pfad) => pfad.endsWith('.ts'))
    .map((pfad) => [anfang + pfad.replaceAll('\\', '/'), readFileSync(join(wurzel, pfad), 'utf8')]);
}

function einwand(von, nach, nurTyp) {
  if (FREI.test(nach.pfad)) return 'fixtures are for tests';
  const imDienst = ({ pfad }) => pfad.startsWith('../dienst/');
  if (imDienst(nach)) return imDienst(von) ? null : 'only the tools start the account service';
  if (imDienst(von)) return nach.raum === 'regeln' ? null : 'the account service uses only rules';
  if (nach.teil === 'anwendung' && von.teil !== 'anwendung' && !START.includes(von.pfad)) {
    return 'nothing imports the top but the start';
  }
  if (!von.teil) return null;
  if (von.rang < 0) return 'the plan does not know this folder';
  if (!nach.teil) return 'only the start puts the whole together';
  if (von.teil === 'kern' && nach.teil !== 'kern') return 'the ground knows no subsystem';
  if (nach.raum === 'regeln') return null;
  if (von.raum === 'regeln') return 'rules import only rules';
  if (von.raum === 'daten') {
    if (nach.raum !== 'daten') return 'the data door knows no page';
    const fremd = nach.abschnitt || (nach.teil !== von.teil && nach.teil !== 'kern');
    return fremd && !nurTyp ? 'sections call each other through `this`' : null;
  }
  if (nach.pfad.includes('daten/speicher/') || (nach.abschnitt && !nurTyp)) {
    return 'pages reach stored data only through `daten()`';
  }
  if (nach.raum === 'daten' && nurTyp) return null;
  return nach.rang > von.rang ? `the pages of ${nach.teil} come after those of ${von.teil}` : null;
}

/** Whatever is neither rule nor data belongs to the pages: routes, wiring, the offline worker. */
function ortVon(pfad, text) {
  const [teil, raum] = pfad.includes('/') ? pfad.split('/') : [];
  return {
    pfad,
    teil,
    raum,
    rang: REIHENFOLGE.indexOf(teil),
    abschnitt: /= abschnitt\(/.test(text),
  };
}

if (process.argv[1] === fileURLToPath(import.meta.url) && !schichtenPruefen()) process.exitCode = 1;
