// What can be wrong with a page as it stands, in words.
import { createRequire } from 'node:module';
import type { Page } from 'playwright';

export const AXE = createRequire(import.meta.url).resolve('axe-core/axe.min.js');

/** A cockpit is looked at on each of its pages. */
export async function alleMaengel(seite: Page): Promise<string[]> {
  const befunde = await maengel(seite);
  for (const punkt of await seite.locator('.punkte > button').all()) {
    await punkt.press('Enter');
    befunde.push(...(await maengel(seite)));
  }
  return [...new Set(befunde)];
}

async function maengel(seite: Page): Promise<string[]> {
  const befunde = [sackgasse, verstoesse, zuBreit, zuKlein].map((frage) => seite.evaluate(frage));
  return (await Promise.all(befunde)).flat();
}

async function sackgasse(): Promise<string[]> {
  const text = document.querySelector('main')?.textContent ?? '';
  const tot = document.title.startsWith('Nicht gefunden') || document.querySelector('.fehlerseite');
  const roh = /.{0,30}(undefined|NaN|\[object ).{0,30}/.exec(text)?.[0];
  return [...(tot ? [`dead end: ${text}`] : []), ...(roh ? [`raw value: ${roh}`] : [])];
}

/** Only a device that was given axe-core asks it. */
async function verstoesse(): Promise<string[]> {
  const { axe } = globalThis as unknown as { axe?: typeof import('axe-core') };
  const befund = await axe?.run(document, { resultTypes: ['violations'] });
  return (befund?.violations ?? []).map(
    ({ id, nodes }) => `${id}: ${nodes.map((n) => n.html).slice(0, 3)}`,
  );
}

async function zuBreit(): Promise<string[]> {
  const breite = document.documentElement.clientWidth;
  if (document.documentElement.scrollWidth <= breite) return [];
  const ragtHinaus = (e: Element) =>
    e.getBoundingClientRect().left + Math.max(e.scrollWidth, e.getBoundingClientRect().width) >
    breite + 1;
  const letzte = [...document.querySelectorAll('#app *')].filter(
    (e) => ragtHinaus(e) && ![...e.children].some(ragtHinaus),
  );
  return [`wider than the screen: ${letzte.slice(0, 4).map((e) => e.outerHTML.slice(0, 90))}`];
}

/** The sources of a map are small print: as targets they would lie under the thumb that moves it. */
async function zuKlein(): Promise<string[]> {
  return [...document.querySelectorAll('a, button, summary, input, select, textarea')]
    .filter((e) => !e.closest('.leaflet-control-attribution'))
    .map(
      (e) => (e.matches('[type=radio], [type=checkbox], [type=file]') && e.closest('label')) || e,
    )
    .filter((e) => e.getClientRects().length > 0 && e.getBoundingClientRect().height < 43.5)
    .map((e) => `too low for a thumb: ${e.outerHTML.slice(0, 90)}`);
}
