// The travel book of two weeks, with one year of data around it and with ten.
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { DV } from '../src/dv.ts';
import { dienen } from '../werkzeug/server.mjs';
import { type Geraet, geraet } from './geraet.ts';
import { median, messeVergleich, zeileMelden } from './messen.ts';

type ImFenster = typeof globalThis & { DV: typeof DV };

const TAGE = 14;
const EREIGNISSE = 600;
const FOTOS = 60;

const server = await dienen('dist');
/**
 * The order counts: `messeVergleich` takes the first device as the one with little data and the
 * second as the one with much.
 */
let geraete: [einJahr: Geraet, zehnJahre: Geraet];
/** The identifier of the long trip on each device. */
const reisen = new Map<Geraet, string>();
const reise = (g: Geraet) => reisen.get(g) ?? '';
/**
 * A function, because the trip's identifier is known only after `beforeAll` has run.
 */
const buch = (g: Geraet) => `#/rizirevov/${reise(g)}`;

beforeAll(async () => {
  geraete = await Promise.all([geraet(server.adresse, 1), geraet(server.adresse, 10)]);
  // Both devices get the same trip, so that they differ in the data around it.
  for (const g of geraete) {
    await mitModulen(g);
    // The numbers travel as an argument, since `langeReise` runs in the page and cannot see the
    // constants of this module.
    const auftrag = { fahrzeugId: g.fuellung.stamm.wohnmobil.id, TAGE, EREIGNISSE, FOTOS };
    reisen.set(g, await g.seite.evaluate(langeReise, auftrag));
  }
}, 900_000);

afterAll(async () => {
  await Promise.all(geraete.map((g) => g.beenden()));
  await server.beenden();
});

test('page', async (t) => {
  await Promise.all(geraete.map((g) => g.starten()));
  const was = `travel book of ${TAGE} days with ${EREIGNISSE} events`;
  // With `gleichbleibend`, 200 ms after 150 ms with one year counts as growth, because 1.3 × 150
  // is 195.
  const zeile = { was, laeufe: 31, grenze: { ms: 300, gleichbleibend: true } };
  // The returned number is taken as the time, so counting the entries does not lengthen it.
  await messeVergleich(t, zeile, geraete, async (g) => {
    const ms = await g.oeffnen(buch(g));
    expect(await g.seite.locator('.eintragsliste > li').count()).toBe(EREIGNISSE);
    return ms;
  });
});

test('a switch', async (t) => {
  // The device with ten years of data.
  const [, g] = geraete;
  await g.oeffnen(buch(g));
  const zeiten = await g.seite.evaluate(async () => {
    const schalter = document.querySelector<HTMLElement>('[value=datumJeEintrag]');
    const zeiten = [];
    for (let i = 0; i < 31; i++) {
      // Gives work left over from the last click time to run outside the clock.
      await new Promise((weiter) => setTimeout(weiter, 100));
      const beginn = performance.now();
      schalter?.click();
      // Forces the layout in the same turn; what the page puts off until later is not counted.
      document.body.getBoundingClientRect();
      zeiten.push(performance.now() - beginn);
    }
    return zeiten;
  });
  const was = 'travel book: a tick until the new text stands';
  zeileMelden(t, { was, ms: median(zeiten), laeufe: zeiten.length, grenze: { ms: 100 } });
});

test('the file', async (t) => {
  const [g] = geraete;
  await mitModulen(g);
  const { ms, laengste } = await g.seite.evaluate(async (id) => {
    const { DV } = globalThis as ImFenster;
    let laengste = 0;
    // The browser reports tasks from 50 ms on, so `laengste` stays 0 if none was that long.
    new PerformanceObserver((liste) => {
      for (const { duration } of liste.getEntries()) laengste = Math.max(laengste, duration);
    }).observe({ type: 'longtask' });
    const beginn = performance.now();
    const pdf = await DV.Ansicht.daten().rizirevovPdf(id, {});
    const ms = performance.now() - beginn;
    // Must match `FOTOS`, which cannot be reached from inside the page.
    if (!pdf.ok || pdf.bilder !== 60) throw new Error(JSON.stringify(pdf));
    // The observer is told of long tasks afterwards; without this pause the last ones could be
    // missing from `laengste`.
    await new Promise((weiter) => setTimeout(weiter, 100));
    return { ms, laengste };
  }, reise(g));
  const bemerkung = `the page is held up for ${laengste.toFixed(0)} ms at most`;
  zeileMelden(t, {
    was: `travel book: PDF with ${FOTOS} photos of 12 MP`,
    ms,
    laeufe: 1,
    bemerkung,
  });
});

/** The module objects come soon after the first page. */
async function mitModulen({ seite, starten }: Geraet): Promise<void> {
  await starten();
  // The tests reach into `DV` from the page, so they have to wait until it exists.
  await seite.waitForFunction(() => 'DV' in globalThis);
}

/** Runs in the page: a past trip of two weeks, written by the data door. */
async function langeReise(auftrag: {
  fahrzeugId: string;
  TAGE: number;
  EREIGNISSE: number;
  FOTOS: number;
}) {
  const { DV } = globalThis as ImFenster;
  const tuer = DV.Ansicht.daten();
  // The Swedish locale writes a date as year-month-day, and in local time, where `toISOString`
  // would give the day in UTC.
  const tagVor = (tage: number) =>
    new Date(Date.now() - tage * 86_400_000).toLocaleDateString('sv');
  // Stops at the first refused write and shows the answer; afterwards the type is narrowed to the
  // successful case. It is defined in here because the page cannot see imports.
  const gelungen = <E extends { ok: boolean }>(ergebnis: E) => {
    if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis));
    return ergebnis as Extract<E, { ok: true }>;
  };
  const [art] = await tuer.aktivitaetsartenListe();
  const [person] = await tuer.personenListe();
  // From 15 days ago to 2 days ago, both included, which makes 14 days.
  const { id } = gelungen(
    await tuer.aktivitaetAnlegen({
      bezeichnung: 'Zwei Wochen',
      artId: art?.objekt.id,
      fahrzeugId: auftrag.fahrzeugId,
      verantwortlichId: person?.objekt.id,
      vonDatum: tagVor(auftrag.TAGE + 1),
      bisDatum: tagVor(2),
    }),
  );
  // The sections of the days have to exist before the next line can list them.
  gelungen(await tuer.tagesabschnitteVorbereiten(id));
  const tage = await tuer.abschnittStaende(id);
  const notiz = (await tuer.ereignisartenListe()).find(
    ({ aktuell }) => aktuell.werte.bezeichnung === 'Notiz',
  );
  // 4000 × 3000 points are the 12 MP named in the table.
  const flaeche = new OffscreenCanvas(4000, 3000);
  const stift = flaeche.getContext('2d');
  for (let i = 0; i < 20_000 && stift; i++) {
    stift.fillStyle = `hsl(${(i * 137) % 360} 60% 50%)`;
    stift.fillRect((i * 211) % 4000, (i * 307) % 3000, 70, 70);
  }
  // One file serves for each event with a photo, so it is drawn and encoded once.
  const foto = new File([await flaeche.convertToBlob({ type: 'image/jpeg' })], 'foto.jpg', {
    type: 'image/jpeg',
  });
  // Deals the events out to the days in turn. With 14 days, number 25 falls on the twelfth day at
  // 09:25, and each day gets 42 or 43 events. The photos go to the first 60 numbers, so they too
  // are spread over the days, four or five on each.
  for (let nr = 0; nr < auftrag.EREIGNISSE; nr++) {
    const tag = tage[nr % tage.length];
    gelungen(
      await tuer.ereignisAnlegen(tag?.objekt.id ?? '', {
        artId: notiz?.objekt.id,
        datum: tag?.aktuell.werte.datum,
        zeit: `${String(8 + (nr % 12)).padStart(2, '0')}:${String(nr % 60).padStart(2, '0')}`,
        text: `Eintrag ${nr}: Wind aus Südwest mit fünf, in Böen sieben; vor der Schleuse gewartet.`,
        ...(nr < auftrag.FOTOS && { datei: foto }),
      }),
    );
  }
  return id;
}
