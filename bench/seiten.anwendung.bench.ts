// Every page, the starts and the main taps, with one year of data and with ten. Both devices are signed
// in, so what the synchronisation, a watch and the emergencies do by themselves counts too.
import { afterAll, beforeAll, expect, test } from 'vitest';
import { dienstOeffnen } from '../dienst/dienst.ts';
import type { Daten } from '../src/daten.ts';
import { dienen } from '../werkzeug/server.mjs';
import { SEITEN } from './adressen.ts';
import { type Geraet as Eines, geraetMitKonto, type MitKonto, neuesGeraet } from './geraet.ts';
import { GRENZEN, type Grenze, messeVergleich, zeileMelden } from './messen.ts';

type Geraet<F = MitKonto> = Eines<F>;

/** Developers, so that their pages show something. */
const KONTEN = ['ein-jahr@example.org', 'zehn-jahre@example.org'] as const;

const server = await dienen('dist', { dienst: dienstOeffnen({ ersteAdmins: KONTEN }) });
/**
 * The order counts: tests take the devices apart by position, and the comparison gets one year
 * first and ten years second.
 */
let geraete: [einJahr: Geraet, zehnJahre: Geraet];

const cockpit = ({ fuellung }: Geraet) => `#/aktivitaet/${fuellung.letzterToern.aktivitaet}`;
const heimathafen = ({ fuellung }: Geraet) => `#/ort/${fuellung.stamm.heimathafen}`;
const checks = () => '#/reisecheck';

// Both devices are filled side by side, with 1,800,000 ms, which is half an hour, for the two
// together.
beforeAll(async () => {
  geraete = await Promise.all([
    geraetMitKonto(server.adresse, 1, KONTEN[0]),
    geraetMitKonto(server.adresse, 10, KONTEN[1]),
  ]);
}, 1_800_000);

// The devices end before the server they talk to.
afterAll(async () => {
  await Promise.all(geraete.map((g) => g.beenden()));
  await server.beenden();
});

// Has to stay the first test: its last step reads ahead on both devices, after which a start
// without digests can't be measured any more. For the same reason each address gets a single run.
test('digests', async (t) => {
  for (const [name, adresse] of Object.entries({ cockpit, 'home harbour': heimathafen, checks })) {
    // Two devices give two times, in the order of the array. The default of 0 is there for the
    // type alone, as map loses the fixed length.
    const [einJahr, ms = 0] = await Promise.all(geraete.map((g) => g.starten(adresse(g))));
    const was = `start to the ${name}, once without digests`;
    zeileMelden(t, { was, ms, einJahr, laeufe: 1 });
  }
  // Those of the other vehicles come as they do at the end of a restore or a first synchronisation.
  for (const { seite } of geraete) {
    // The callback runs in the page, where nothing of this module exists. It reaches the data
    // through the global DV, and the cast with its types is gone by then.
    await seite.evaluate(async () => {
      const { DV } = globalThis as typeof globalThis & { DV: { Ansicht: { daten(): Daten } } };
      await DV.Ansicht.daten().vorauslesen();
    });
  }
});

test('the pages show the ten years', async () => {
  const [, { seite, starten, oeffnen, fuellung }] = geraete;
  const { boot, heimathafen } = fuellung.stamm;
  await starten();
  // Lower limits for what the larger filling must show, so that the times below belong to full
  // pages. The flag g matters: with it match returns every hit, without it just the first one and
  // its groups.
  const erwartet: [adresse: string, text: RegExp, mindestens: number][] = [
    ['#/aktivitaeten', /(Törn|Fahrt) №/g, 600],
    ['#/orte', /Halt \d №/g, 2_000],
    [`#/ort/${heimathafen}`, /Aufenthalt/g, 300],
    [`#/fahrzeug/${boot.id}`, /Gruppe №/g, 29],
    [`#/fahrzeug/${boot.id}/kosten`, /Gebühr/g, 20],
    [`#/aktivitaet/${fuellung.toern.aktivitaet}`, /Wende/g, 3],
    ['#/kassenbuch', /(Törn|Fahrt) №/g, 600],
  ];
  for (const [adresse, text, mindestens] of erwartet) {
    await oeffnen(adresse);
    const treffer = (await seite.textContent('main'))?.match(text) ?? [];
    // A soft check notes the miss and goes on, so one run names all pages that show too little.
    expect.soft(treffer.length, adresse).toBeGreaterThanOrEqual(mindestens);
  }
});

test('starts', async (t) => {
  const start = { was: 'start to the first page', laeufe: 7, grenze: GRENZEN.start };
  await messeVergleich(t, start, geraete, (g) => g.starten());
  const insCockpit = { was: 'start to the cockpit', laeufe: 7, grenze: GRENZEN.startInsCockpit };
  await messeVergleich(t, insCockpit, geraete, (g) => g.starten(cockpit(g)));
});

// The empty name stands for the address #/, so that case starts on #/auswahl instead; otherwise
// the page to be opened would already be there.
test.for(SEITEN)('page #/$name', { timeout: 90_000 }, async ({ name, grenze, adresse }, t) => {
  const [, viel] = geraete;
  // Both start anew, or one of them would run code that is warm from all the pages before.
  await Promise.all(geraete.map((g) => g.starten(name === '' ? '#/auswahl' : '#/')));
  // The first opening after the start is timed by itself. It is reported as its own figure and
  // also decides how many runs follow.
  const zuerst = await viel.oeffnen(adresse(viel.fuellung));
  // An error page is built quickly and would otherwise count as a good time.
  expect(await viel.seite.textContent('main')).not.toMatch(/nicht gefunden|hat nicht geklappt/i);
  // A page that nobody waits for needs no exact figure; a ratio of two needs many runs.
  const laeufe = zuerst < 30 ? 3 : zuerst < 100 ? 5 : 31;
  // A first opening of 60 ms leads to 5 runs without a pause, one of 140 ms to 31 runs with 250 ms
  // before each. The pause isn't part of the result, since only the time from oeffnen is returned.
  await messeVergleich(t, { was: `#/${name}`, laeufe, grenze, zuerst }, geraete, async (g) => {
    // Nobody opens twenty pages a second: each would pay for the garbage of those before it.
    if (laeufe > 5) await g.seite.waitForTimeout(250);
    return g.oeffnen(adresse(g.fuellung));
  });
});

const WENDE = ['.tastenfeld button', 'Wende'] as const;
const wenden = (g: Geraet) => imCockpit(g, cockpit(g), ...WENDE);
const schalten = (g: Geraet) => imCockpit(g, cockpit(g), '.motorknopf', 'MO');

/**
 * Each entry pairs a limit, or none, with a function that brings the device to the right page,
 * taps and returns the milliseconds. Names that begin with "cockpit" are measured again on the
 * slowed processor, so renaming an entry can add it there or drop it. The functions named here
 * stand further down, which works because function declarations are hoisted.
 */
const TIPPS: Record<string, [Grenze | undefined, (g: Geraet) => Promise<number>]> = {
  'cockpit: a quick button': [GRENZEN.tipp, async (g) => (await wenden(g)).seite],
  'cockpit: the switch of the engine, confirmed': [
    { ms: 100 },
    async (g) => (await schalten(g)).meldung,
  ],
  'cockpit: the switch of the engine, and the cockpit built anew': [
    undefined,
    async (g) => (await schalten(g)).seite,
  ],
  'engines page: the switch of the engine': [{ ms: 100 }, aufDerMotorenseite],
  'start a watch': [GRENZEN.tipp, wachen],
  'lend a vehicle': [GRENZEN.einDing, verleihen],
  'assign a part to a point of a check': [GRENZEN.einDing, zuordnen],
  'save a vehicle': [
    GRENZEN.einDing,
    (g) => speichern(g, `#/fahrzeug/${g.fuellung.stamm.boot.id}/aendern`, 'bezeichnung'),
  ],
  'save a cost post': [
    GRENZEN.einDing,
    (g) => speichern(g, `#/kosten/${g.fuellung.toern.kosten}/aendern`, 'bezeichnung'),
  ],
  'save an event': [
    GRENZEN.einDing,
    (g) => speichern(g, `#/ereignis/${g.fuellung.toern.ereignis}/aendern`, 'text'),
  ],
};

test.for(Object.entries(TIPPS))('tap: %s', async ([was, [grenze, tipp]], t) => {
  // Every series begins with a fresh start, so it doesn't inherit the state of the page from the
  // series before.
  await Promise.all(geraete.map((g) => g.starten()));
  await messeVergleich(t, { was, laeufe: 31, grenze }, geraete, tipp);
});

test('tap: a quick button against a new device', async (t) => {
  // The new device takes the first place, where one year stands elsewhere, so the ratio compares
  // ten years with next to no data.
  const [neu, alt] = [await neuesGeraet(server.adresse), geraete[1]];
  // Registered before anything else can fail, so the extra device is closed in that case too.
  t.onTestFinished(neu.beenden);
  await Promise.all([neu.starten(), alt.starten()]);
  const was = 'cockpit: a quick button, with a new device in place of one year';
  // The two devices differ in type, as the filling of the new one is just the id of its activity.
  // Hence functions are compared here instead of devices.
  const tipps = [
    () => imCockpit(neu, `#/aktivitaet/${neu.fuellung}`, ...WENDE),
    () => wenden(alt),
  ] as const;
  await messeVergleich(
    t,
    { was, laeufe: 31, grenze: GRENZEN.tipp },
    tipps,
    async (tipp) => (await tipp()).seite,
  );
});

test('tap: person over board against a new device', async (t) => {
  const [neu, alt] = [await neuesGeraet(server.adresse), geraete[1]];
  t.onTestFinished(neu.beenden);
  await Promise.all([neu.starten(), alt.starten()]);
  const was = 'cockpit: „Person über Bord“ to the search, with a new device in place of one year';
  const pressen = [
    () => alarmieren(neu, `#/aktivitaet/${neu.fuellung}`),
    () => alarmieren(alt, cockpit(alt)),
  ] as const;
  await messeVergleich(t, { was, laeufe: 15, grenze: GRENZEN.alarm }, pressen, (druck) => druck());
});

// Stands last because nothing sets the rate back. It is set after the start, so that only what
// follows is slowed.
test('tap: the cockpit on a slow processor', async (t) => {
  for (const { seite, starten } of geraete) {
    await starten();
    const sitzung = await seite.context().newCDPSession(seite);
    await sitzung.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  }
  for (const [name, [schnell, tipp]] of Object.entries(TIPPS)) {
    if (!name.startsWith('cockpit')) continue;
    const was = `${name}, processor slowed four times`;
    // An entry with a limit of its own gets the one for slow devices instead; an entry without one
    // stays without.
    const grenze = schnell && GRENZEN.langsamerTipp;
    await messeVergleich(t, { was, laeufe: 9, grenze }, geraete, tipp);
  }
});

/**
 * Opens the cockpit anew, taps and returns both times. Exactly one message that isn't a refusal
 * must stand there afterwards, so a rejected tap fails instead of being timed.
 */
async function imCockpit(g: Geraet<unknown>, adresse: string, auswahl: string, text: string) {
  await g.oeffnen(adresse);
  await g.weiterfahren();
  const zeiten = await g.tippen(auswahl, text);
  expect(await g.seite.locator('.meldung:not([data-art=absage])').count()).toBe(1);
  return zeiten;
}

/** The case ends at once, or its card would wait in the next cockpit. */
async function alarmieren(g: Geraet<unknown>, adresse: string): Promise<number> {
  await g.oeffnen(adresse);
  await g.weiterfahren();
  const { seite: ms } = await g.tippen('.cockpit-kopf .mob-taste');
  // The tap leads to an address that ends with the id of the new case, and that id is needed to
  // end it again.
  const fall = /\/cockpit\/mob\/(.+)$/.exec(g.seite.url())?.[1] ?? '';
  expect(await g.seite.locator('.mob').count()).toBe(1);
  // The id is handed over as an argument, since the callback can't see the variables around it.
  await g.seite.evaluate(async (id) => {
    const { DV } = globalThis as typeof globalThis & { DV: { Ansicht: { daten(): Daten } } };
    await DV.Ansicht.daten().mobBeenden(id, { uebung: true });
  }, fall);
  return ms;
}

/**
 * Every run flips the same switch, so the message names a start in one run and a stop in the next.
 * Either will do.
 */
async function aufDerMotorenseite(g: Geraet): Promise<number> {
  await g.oeffnen(`#/motoren/${g.fuellung.stamm.boot.id}`);
  const { seite: ms } = await g.tippen('.motorknopf');
  expect(await g.seite.textContent('.meldung')).toMatch(/gestartet|gestoppt/);
  return ms;
}

/** On this trip another device watches, which gives way first. */
async function wachen(g: Geraet): Promise<number> {
  const { aktivitaet } = g.fuellung.fahrt;
  const adresse = `#/aktivitaet/${aktivitaet}/wache`;
  await g.oeffnen(adresse);
  await g.weiterfahren();
  // Switches off the watch of the other device in the stored setting. Where there is no such
  // setting, w is passed back as it is.
  await g.seite.evaluate(async (id) => {
    const { DV } = globalThis as typeof globalThis & { DV: { Ansicht: { daten(): Daten } } };
    await DV.Ansicht.daten().einstellungAendern(`wache-${id}`, (w) => w && { ...w, an: false });
  }, aktivitaet);
  // Opened a second time, so that the page is built from the changed setting.
  await g.oeffnen(adresse);
  const { seite: ms } = await g.tippen('main button', 'Wache starten');
  expect(await g.seite.textContent('main')).toContain('dieses Gerät wacht');
  // Leaves the trip without a watch for the next run. The time was taken before, so this tap
  // doesn't count.
  await g.tippen('main button', 'Wache beenden');
  return ms;
}

/** Next summer, when the boat has no trip yet. */
async function verleihen(g: Geraet): Promise<number> {
  await g.oeffnen('#/verleih');
  const { seite } = g;
  await seite.check(`[name=fahrzeugIds][value="${g.fuellung.stamm.boot.id}"]`);
  // In 2026 the loan would run from 1 to 8 August 2027, so the dates lie ahead whenever the bench
  // runs.
  const sommer = new Date().getFullYear() + 1;
  const werte = {
    email: 'crew@example.org',
    gast: 'Kim',
    ab: `${sommer}-08-01`,
    bis: `${sommer}-08-08`,
  };
  for (const [feld, wert] of Object.entries(werte)) await seite.fill(`#vl-${feld}`, wert);
  await seite.getByLabel('Ich habe den Nachweis der Person gesehen.').check();
  await seite.getByText('Prüfen und Einladung senden').click();
  // The filling has deadlines that fall due by then.
  await seite.getByText('Trotzdem verleihen').waitFor();
  // Only the confirming tap is timed; filling in the form and the check before it are preparation.
  const { seite: ms } = await g.tippen('main button', 'Trotzdem verleihen');
  expect(await seite.textContent('.meldung')).toContain('Die Einladung ist angelegt');
  return ms;
}

async function zuordnen(g: Geraet): Promise<number> {
  await g.oeffnen(`#/fahrzeug/${g.fuellung.stamm.boot.id}/grundcheck`);
  // Sets the choice directly in the page. If the list is missing, nothing happens here and the tap
  // below throws, because it finds no button.
  await g.seite.evaluate(() => {
    const liste = document.querySelector<HTMLSelectElement>('.gleichsetzen select');
    if (liste) liste.selectedIndex = 1;
  });
  const { seite: ms } = await g.tippen('.gleichsetzen button');
  expect(await g.seite.textContent('.meldung')).toContain('gleichgesetzt');
  // Undoes the assignment, so that the next run finds the same point open again.
  await g.tippen('main button', 'Aufheben');
  return ms;
}

async function speichern(g: Geraet, formular: string, feld: string): Promise<number> {
  await g.oeffnen(formular);
  // The time in the text makes each version differ from the last, so every run has a real change
  // to save.
  await g.seite.fill(`[name=${feld}]`, `Fassung ${Date.now()}`);
  const { seite: ms } = await g.tippen('.leiste button[type=submit]');
  // Leaving the address of the form is the sign that the save went through.
  expect(g.seite.url()).not.toContain(formular);
  return ms;
}
