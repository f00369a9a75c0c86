/** The two ways to a new route: reading a file, and planning it. */
import { textDekodieren } from '../../../austausch/regeln/austausch/text.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { dateiknopf } from '../../../kern/seiten/felder/bausteine.ts';
import { nurEinmal } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { vermerk } from '../../../logbuch/seiten/bausteine.ts';
import type { Eingelesen } from '../../daten/routen.ts';
import type { Routenansicht } from '../../regeln/ansicht.ts';
import { routeFehler } from '../../regeln/route.ts';
import { MAX_DATEI_ZEICHEN, ZU_GROSS } from '../../regeln/routen/datei/lesen.ts';
import { PLAN_HINWEIS } from '../../regeln/routen/index.ts';
import { geplantText, kmText, tempoSatz } from '../../regeln/texte.ts';
import { ausfuehren } from '../bausteine.ts';
import { planknopf, WAS_HINAUSGEHT, wasFehlt, zurNavigation } from '../planung.ts';
import { routeVersatz } from './wetter.ts';

/**
 * Offers two ways to a new route, reading a file and planning from the places of the activity.
 * Each has its own block and error line, and both finish in neueRoute, which resets the weather
 * offset and puts together the message of success. Existing routes are not touched here; the texts
 * tell the user that an earlier one is kept. The list below serves the file dialog, by extension
 * as well as by media type.
 */
const DATEIARTEN =
  '.gpx,.kml,.geojson,.json,application/gpx+xml,application/vnd.google-earth.kml+xml,application/geo+json,application/json';

/**
 * A cancelled activity gets a note in place of the button, while the block itself stays.
 */
export function einlesenBereich({
  aktivitaet: { id, storniert },
  route,
}: Routenansicht): HTMLElement {
  const zeile = fehlerzeile();
  const uebernehmen = (datei: File) =>
    ausfuehren(zeile, einlesen(id, datei), ({ name, punkte, laengeKm, hinweise }) =>
      neueRoute(
        id,
        `Route „${name}“ übernommen: ${punkte} Punkte, ${kmText(laengeKm)}.`,
        ...hinweise,
      ),
    );
  const waehlen = dateiknopf('Datei auswählen', {
    accept: DATEIARTEN,
    onchange: ({ currentTarget: feld }: { currentTarget: HTMLInputElement }) => {
      // The file has to be taken out first, because resetting the value empties the list of files
      // as well.
      const datei = feld.files?.[0];
      // Or the same file, once it is mended, could not be chosen again.
      feld.value = '';
      // A selection without a file does nothing.
      if (datei) nurEinmal(waehlen, () => uebernehmen(datei));
    },
  });
  // Once a route exists, the button steps back visually. The double negation makes a real boolean,
  // since toggle would flip the class if it were given undefined.
  waehlen.classList.toggle('leise', !!route);
  const bereich = block(
    route ? 'Andere Route einlesen' : 'Route einlesen',
    hilfe(
      'Drovalin navigiert nicht. Du kannst eine Route auch einlesen, die du in deiner Navigations- oder Karten-App gemacht hast (Dateien .gpx, .kml oder .geojson). Eine frühere Route bleibt erhalten.',
    ),
    storniert
      ? vermerk('Die Aktivität ist storniert. Es kann keine Route eingelesen werden.')
      : knopfreihe(waehlen),
    zeile,
  );
  bereich.ariaLabel = 'Routendatei einlesen';
  return bereich;
}

/**
 * A cancelled activity shows no planning. If planning is impossible, the block appears only when
 * there is a goal for the navigation app.
 */
export function planenBereich({
  aktivitaet: { id, storniert },
  planung,
  route,
}: Routenansicht): Kind {
  if (storniert) return null;
  if (!planung.moeglich) {
    return planung.navi && block('Route planen', zurNavigation(planung), hilfe(PLAN_HINWEIS));
  }
  // Places that are missing or have no name drop out, since an empty array adds nothing in
  // flatMap. Start A, an unnamed stop and goal C become " (A – C)"; with no names at all the
  // brackets go too.
  const namen = [planung.start, ...planung.via, planung.ziel].flatMap((ort) => ort?.name || []);
  const weg = namen.length ? ` (${namen.join(' – ')})` : '';
  const zeile = fehlerzeile();
  const planen = () =>
    ausfuehren(zeile, daten().routePlanen(id), (neue) =>
      neueRoute(id, `Route „${neue.name}“ geplant: ${geplantText(neue)}.`),
    );
  return block(
    'Route planen',
    hilfe(
      `Drovalin plant von Start über die Zwischenziele bis zum Ziel der Aktivität${weg} und rechnet mit den Maßen und Gewichten deines Fahrzeugs. Du bekommst die Route mit Warnungen und kannst sie als GPX-Datei sichern. ${WAS_HINAUSGEHT}`,
    ),
    wasFehlt(planung),
    route &&
      hilfe('Die neue Route ersetzt die gültige Route der Aktivität; die frühere bleibt erhalten.'),
    planknopf('Route planen', planung, planen),
    zeile,
    hilfe(PLAN_HINWEIS),
  );
}

async function einlesen(aktivitaetId: string, datei: File): Promise<Ergebnis<Eingelesen>> {
  // The size is checked before the content is read, so an oversized file is not loaded into
  // memory. It counts bytes while the limit counts characters: an "ä" takes two bytes in UTF-8, so
  // such a text reaches the limit a little sooner.
  if (datei.size > MAX_DATEI_ZEICHEN) return routeFehler(ZU_GROSS, 'datei');
  // Older navigation programs write names in the code page of their system.
  const text = textDekodieren(new Uint8Array(await datei.arrayBuffer()));
  return daten().routeImportieren(aktivitaetId, text, datei.name);
}

/** A new route begins at its planned departure, and its message ends with a word on its speed. */
async function neueRoute(aktivitaetId: string, ...saetze: string[]): Promise<string> {
  // The offset was set for the route shown before and would shift the weather of the new one.
  routeVersatz.delete(aktivitaetId);
  // The sentence on speed may be empty, and trim then removes the space that join leaves at the
  // end.
  return [...saetze, await tempoSatzHolen(aktivitaetId)].join(' ').trim();
}

/**
 * The new route is already stored when this runs. A view that fails to load therefore yields an
 * empty sentence and not an error, which would make the finished step look failed.
 */
async function tempoSatzHolen(aktivitaetId: string): Promise<string> {
  const ansicht = await daten()
    .routeAnsicht(aktivitaetId)
    .catch(() => null);
  return ansicht?.ok && ansicht.route ? tempoSatz(ansicht.route.tempo) : '';
}
