import { anzeigeLesen } from './anzeige.ts';
import { eingabeVergessen, formularOffen } from './eingabe.ts';
import { fehlerSeite } from './fehlerseite.ts';
import { notfunkPruefen } from './notfunk.ts';
import { teileVon, wegGehen } from './wegweiser.ts';

/** After this time a build that hangs no longer holds the next ones. */
const GEDULD_MS = 30_000;

/** Pages whose state an automatic rebuild would disturb: the cockpit, maps, emergencies, capture. */
const VERSCHONTE = ['aktivitaet', 'wiederfinden', 'notruf', 'erfassung'];

let kette: Promise<unknown> = Promise.resolve();
let freigaben: (() => void)[] = [];

/**
 * Queues one build of the page for the address as it is when its turn comes. Pages are built
 * strictly one after another, so a slow older page never replaces a newer one. Code that runs
 * inside a build must not wait for a build that it queues: that one waits for the running one.
 */
export function zeige(): Promise<void> {
  const bau = kette.then(zeigeJetzt);
  kette = hoechstensGeduld(bau);
  return bau;
}

/** One page step at once, past the queue, for screens that redraw themselves while they work. */
export async function zeigeSeite(): Promise<void> {
  try {
    vorigeFreigeben();
    eingabeVergessen();
    // TODO(konto): mark newly written positions for the next synchronisation run (abgleichSpurMerken)
    // TODO(cockpit): leave full screen, unless the person-over-board page is shown
    await wegGehen(teileVon(location.hash));
    // TODO(cockpit): switch the position watch and the screen lock to what the new page needs
  } catch (fehler) {
    fehlerSeite(fehler);
    throw fehler;
  }
}

/** What a page holds (a timer, a camera, a map) is released here before the next page is built. */
export function beimVerlassen(freigeben: () => void): void {
  freigaben.push(freigeben);
}

/** Rebuilds the page in place after new data has arrived, where that does not disturb the user. */
export async function autoSeiteErneuern(): Promise<void> {
  // Only then does the page stand whose place is kept; another one may be on its way.
  await kette;
  const teile = teileVon(location.hash);
  const tageskarte = teile[0] === 'tagesabschnitt' && teile[2] === 'karte';
  if (VERSCHONTE.includes(teile[0] ?? '') || tageskarte || formularOffen()) return;
  const hoehe = scrollY;
  await zeige().then(
    () => scrollTo(0, hoehe),
    () => {},
  );
}

async function zeigeJetzt(): Promise<void> {
  await Promise.all([anzeigeLesen(), notfunkPruefen()]);
  await zeigeSeite();
}

/** Ends with the build, or when patience does; never in failure. */
function hoechstensGeduld(bau: Promise<void>): Promise<void> {
  return new Promise((weiter) => {
    let zuSpaet = false;
    const uhr = setTimeout(() => {
      zuSpaet = true;
      weiter();
    }, GEDULD_MS);
    const ende = () => {
      clearTimeout(uhr);
      weiter();
      // It drew over a page that was built after it.
      if (zuSpaet) zeige();
    };
    bau.then(ende, ende);
  });
}

function vorigeFreigeben(): void {
  const liste = freigaben;
  freigaben = [];
  for (const freigeben of liste) freigeben();
}
