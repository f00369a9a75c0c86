import { istQuotaFehler } from '../../regeln/ergebnis.ts';
import { kurzMeldung, kurzMeldungZuruecknehmen } from '../kurzMeldung.ts';
import { programmBringen } from '../teile.ts';
import { teileVon, wegBereiten } from '../wegweiser.ts';
import { daten, melden, meldungWarnt } from '../zustand.ts';
import { beschaeftigt } from './beschaeftigt.ts';
import { eingabeVergessen } from './eingabe.ts';
import { besuchBeginnen, stelleWiederfinden } from './entwurf.ts';
import { fehlerSeite, schreibfehler } from './fehlerseite.ts';
import { alleRufen, haken } from './haken.ts';
import { tippAbwarten } from './tippziel.ts';
import { felderHalten } from './weitertippen.ts';

/** After this time a build that hangs no longer holds the next ones. */
const GEDULD_MS = 30_000;
const LANGSAM_MS = 500;
/** An entry is followed by what it leads to, such as the run of an engine. */
const SAMMELN_MS = 1000;
const LAEDT = 'Drovalin wird geladen …';

let kette: Promise<unknown> = Promise.resolve();
let begonnene = 0;
/** The number of the newest build that has ended. */
let beendet = 0;
let freigaben: (() => void)[] = [];
let folgen: (() => unknown) | null = null;
let sammler: ReturnType<typeof setTimeout> | undefined;

/**
 * Queues one build of the page for the address as it is when its turn comes. Pages are built
 * strictly one after another, so a slow older page never replaces a newer one. Code that runs
 * inside a build must not wait for a build that it queues: that one waits for the running one.
 */
export function zeige(): Promise<void> {
  const anDerReihe = kette;
  const bau = anDerReihe.then(zeigeJetzt);
  kette = anDerReihe.then(() => hoechstensGeduld(bau));
  return bau;
}

/** One page step at once, past the queue, for screens that redraw themselves while they work. */
export async function zeigeSeite(): Promise<void> {
  try {
    const teile = teileVon(location.hash);
    besuchBeginnen();
    // The page before stands and works until the next one can be built.
    const bauen = await wegBereiten(teile).finally(() => {
      vorigeFreigeben();
      eingabeVergessen();
    });
    alleRufen(haken.vorJederSeite, teile);
    await daten().inEinemZug(async () => bauen());
    stelleWiederfinden();
    alleRufen(haken.nachJederSeite);
  } catch (fehler) {
    fehlerSeite(fehler);
    throw fehler;
  }
}

/** What a page holds (a timer, a camera, a map) is released here before the next page is built. */
export function beimVerlassen(freigeben: () => void): void {
  freigaben.push(freigeben);
}

/** How a page that never rests, such as the cockpit, takes up what other devices and windows have entered. */
export function beiNeuem(aufnehmen: () => unknown): void {
  folgen = aufnehmen;
  beimVerlassen(() => {
    folgen = null;
  });
}

/** Rebuilds the page in place after new data has arrived, where that does not disturb the user. */
export async function autoSeiteErneuern(): Promise<void> {
  // Only then does the page stand whose place is kept; another one may be on its way.
  await kette;
  await tippAbwarten();
  if (folgen) return void (await folgen());
  if (beschaeftigt()) return;
  // What the last action came to stays told: a code in it may be seen nowhere else.
  const meldung = document.querySelector('main .meldung[role=status]')?.textContent;
  if (meldung) melden(meldung, { gelungen: !meldungWarnt() });
  felderHalten();
  await zeigeAnOrt();
}

/**
 * Another window of this device has written. A page that never rests takes that up when the row of writes
 * is over, which a synchronisation there makes long.
 */
export function neuesNebenan(): void {
  clearTimeout(sammler);
  const dieser = setTimeout(async () => {
    await kette;
    await tippAbwarten();
    // Nobody has asked for it, and the next entry brings the next attempt.
    if (dieser === sammler) await Promise.resolve(folgen?.()).catch(() => {});
  }, SAMMELN_MS);
  sammler = dieser;
}

/** Builds the page again and leaves it where it was scrolled to. A failure ends on the error page. */
export async function zeigeAnOrt(): Promise<void> {
  const hoehe = scrollY;
  await zeige().then(
    () => scrollTo(0, hoehe),
    () => {},
  );
}

/** For a choice that is written at once: without room the page shows again what holds. */
export async function wahlGescheitert(fehler: unknown): Promise<void> {
  schreibfehler(fehler);
  if (istQuotaFehler(fehler)) await zeigeAnOrt();
}

async function zeigeJetzt(): Promise<void> {
  begonnene++;
  if (teileVon(location.hash).length > 0) await programmAbwarten();
  await Promise.all(haken.zumLesen.map((lesen) => lesen()));
  await zeigeSeite();
}

/** The start page stands without it, and says why a tap on it leads nowhere yet. */
async function programmAbwarten(): Promise<void> {
  const standSchonEine = begonnene > 1;
  const uhr = setInterval(() => standSchonEine && kurzMeldung(LAEDT), LANGSAM_MS);
  try {
    await programmBringen();
  } catch (fehler) {
    fehlerSeite(fehler);
    throw fehler;
  } finally {
    clearInterval(uhr);
    kurzMeldungZuruecknehmen(LAEDT);
  }
}

/** From the start of a build: ends with it, or when patience does; never in failure. */
function hoechstensGeduld(bau: Promise<void>): Promise<void> {
  return new Promise((weiter) => {
    const nummer = begonnene;
    const uhr = setTimeout(weiter, GEDULD_MS);
    const ende = () => {
      clearTimeout(uhr);
      weiter();
      // It drew over a page that was built after it. One that is still under way draws by itself:
      // building again for that one too, two slow builds would overtake each other for ever.
      if (beendet > nummer) zeige();
      else beendet = nummer;
    };
    bau.then(ende, ende);
  });
}

function vorigeFreigeben(): void {
  const liste = freigaben;
  freigaben = [];
  alleRufen(liste);
}
