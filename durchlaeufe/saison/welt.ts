// The world around the device, in the test's hand: clock, position service and outside services.
import type { BrowserContext, Page } from 'playwright';
import * as Bau from '../../src/kern/regeln/programm/bau.ts';
import type { Anwendung } from '../bordmittel.ts';
import { kachel } from './kacheln.ts';

export type Lage = readonly [breite: number, laenge: number];

type Welt = typeof globalThis & {
  /** Sets the clock, which runs on from there, and the position that each new watch hears first. */
  versetzen(zeitMs: number, coords?: Partial<GeolocationCoordinates>): void;
};

export const LABOE: Lage = [54.4035, 10.2165];
export const MAASHOLM: Lage = [54.6825, 9.9905];
export const ROSENHEIM: Lage = [47.856, 12.128];
export const KIEFERSFELDEN: Lage = [47.61, 12.19];
export const SCUOL: Lage = [46.797, 10.298];

const ORTE = {
  Laboe: [...LABOE, 'Schleswig-Holstein', 'Deutschland', 'de'],
  Maasholm: [...MAASHOLM, 'Schleswig-Holstein', 'Deutschland', 'de'],
  Rosenheim: [...ROSENHEIM, 'Bayern', 'Deutschland', 'de'],
  Kiefersfelden: [...KIEFERSFELDEN, 'Bayern', 'Deutschland', 'de'],
  Scuol: [...SCUOL, 'Graubünden', 'Schweiz', 'ch'],
} as const;

/** One pixel of sea. */
export const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNYdfn+fwAHXANcTp1FbAAAAABJRU5ErkJggg==',
  'base64',
);

/** Starts the application anew at that local time; from there its clock runs so fast. */
export async function weltEinrichten(
  { kontext, seite }: Anwendung,
  zeit: string,
  gang = 1,
): Promise<void> {
  await seite.emulateMedia({ reducedMotion: 'reduce' });
  await kontext.addInitScript(uhrUndOrtung, [zeit, gang] as const);
  await aussenwelt(kontext, zeit);
  await seite.reload();
}

/** From here on nothing answers, and the application has started without a network. */
export async function netzKappen({ kontext, seite, netz, offlineBereit }: Anwendung) {
  await offlineBereit();
  await kontext.unrouteAll({ behavior: 'ignoreErrors' });
  await netz(false);
  await seite.reload();
}

/** The device is back in reach of a network, at that time. */
export async function netzZurueck({ kontext, netz }: Anwendung, zeit: string): Promise<void> {
  await aussenwelt(kontext, zeit);
  await netz(true);
}

/** The services of others: no test may reach the real ones. */
async function aussenwelt(kontext: BrowserContext, zeit: string): Promise<void> {
  const headers = { 'access-control-allow-origin': '*' };
  await kontext.route(/^https:/, (weg) => {
    const url = weg.request().url();
    if (url.startsWith(Bau.KACHELSERVER))
      return weg.fulfill({ headers, contentType: 'image/png', body: kachel(url) });
    if (url.startsWith(Bau.ORTSSUCHE)) return weg.fulfill({ headers, json: treffer(url) });
    if (url.includes('&hourly=')) return weg.fulfill({ headers, json: vorhersage(zeit) });
    return weg.fulfill({ headers, status: 404 });
  });
}

/** It is now this local time, and the device lies still at this place. */
export function spaeter(seite: Page, zeit: string, lage?: Lage): Promise<void> {
  return seite.evaluate(
    ([zeit, lage]) =>
      (globalThis as Welt).versetzen(
        Date.parse(zeit),
        lage && { latitude: lage[0], longitude: lage[1], speed: 0 },
      ),
    [zeit, lage] as const,
  );
}

/** Straight on from each point to the next. The fixes come every second at first, to show a turn. */
export function fahren(seite: Page, kmh: number, ...punkte: Lage[]): Promise<void> {
  return seite.evaluate(
    ([kmh, punkte]) => {
      for (const [i, [breite, laenge]] of punkte.slice(0, -1).entries()) {
        const [zielBreite, zielLaenge] = punkte[i + 1] ?? [breite, laenge];
        const nord = (zielBreite - breite) * 111.2;
        const ost = (zielLaenge - laenge) * 111.2 * Math.cos((breite * Math.PI) / 180);
        const dauer = (Math.hypot(nord, ost) / kmh) * 3600;
        const beginn = Date.now();
        for (let s = 0; s < dauer; ) {
          s = Math.min(dauer, s + (s < 45 ? 1 : 30));
          (globalThis as Welt).versetzen(beginn + Math.round(s * 1000), {
            latitude: breite + ((zielBreite - breite) * s) / dauer,
            longitude: laenge + ((zielLaenge - laenge) * s) / dauer,
            speed: kmh / 3.6,
            heading: ((Math.atan2(ost, nord) * 180) / Math.PI + 360) % 360,
          });
        }
      }
    },
    [kmh, punkte] as const,
  );
}

function uhrUndOrtung([beginn, gang]: readonly [string, number]): void {
  const echt = Date.now;
  let stand = JSON.parse(sessionStorage.getItem('welt') ?? 'null') ?? {
    zeit: Date.parse(beginn),
    seit: echt(),
  };
  const jetzt = () => Math.round(stand.zeit + (echt() - stand.seit) * gang);
  globalThis.Date = new Proxy(Date, {
    construct: (Datum, werte) => Reflect.construct(Datum, werte.length > 0 ? werte : [jetzt()]),
    get: (Datum, name) => (name === 'now' ? jetzt : Reflect.get(Datum, name)),
  });

  let empfaenger: PositionCallback | undefined;
  const melden = () => {
    if (stand.coords) empfaenger?.({ coords: { accuracy: 6, ...stand.coords } } as never);
  };
  navigator.geolocation.watchPosition = (neuer) => {
    empfaenger = neuer;
    queueMicrotask(melden);
    return 1;
  };
  navigator.geolocation.clearWatch = () => {
    empfaenger = undefined;
  };
  (globalThis as Welt).versetzen = (zeitMs, coords = stand.coords) => {
    stand = { zeit: zeitMs, seit: echt(), coords };
    sessionStorage.setItem('welt', JSON.stringify(stand));
    melden();
  };
}

function treffer(url: string) {
  const gesucht = new URL(url).searchParams.get('q');
  return Object.entries(ORTE)
    .filter(([name]) => name === gesucht)
    .map(([name, [lat, lon, state, country, country_code]]) => ({
      name,
      lat,
      lon,
      address: { state, country, country_code },
    }));
}

/** A week of fair weather from the west, for the forecast and the marine service alike. */
function vorhersage(beginn: string) {
  const mitternacht = Date.parse(beginn.slice(0, 10)) / 1000;
  const time = Array.from({ length: 168 }, (_, i) => mitternacht + i * 3600);
  const um = (mitte: number, spanne = 0) =>
    time.map((_, i) => Math.round((mitte - spanne * Math.cos((i * Math.PI) / 12)) * 10) / 10);
  const hourly = {
    time,
    temperature_2m: um(17, 4),
    precipitation: um(0),
    precipitation_probability: um(10),
    wind_speed_10m: um(11, 3),
    wind_direction_10m: um(280),
    wind_gusts_10m: um(15, 4),
    weather_code: um(2),
    wave_height: um(0.4, 0.2),
    wave_direction: um(280),
    wave_period: um(3),
    sea_level_height_msl: um(0, 0.1),
  };
  return { hourly };
}

/** What the research service answers, as it is asked to: about a trip, or about a vehicle at home. */
export async function recherche({ art }: Record<string, unknown>) {
  const sources = [
    { title: 'Verkehrsregeln für Gäste', url: 'https://www.example.org/regeln', official: true },
    { title: 'Gut zu wissen', url: 'https://example.org/tipps', publisher: 'Autoclub' },
  ];
  const fahrzeug = { subjectKey: 'vehicle', subjectType: 'Fahrzeug', category: 'Pflicht', sources };
  const reise = [
    { requirement: 'Vignette für die Autobahn', area: 'Schweiz', status: 'Fehlt', ...fahrzeug },
    {
      requirement: 'A1 braucht einen Heimtierausweis.',
      area: 'Schweiz',
      category: 'Wichtig',
      subjectKey: 'A1',
      evidence: 'Zu A1 ist kein Nachweis eingetragen.',
    },
    { requirement: 'Keine Gebühr für Brücken', area: 'Maut', status: 'Erfüllt' },
  ];
  const daheim = [
    { requirement: 'Warnweste | 1 | je Fahrzeug | Griffbereit', proofKey: 'Ausrüstung' },
    { requirement: 'Zulassungsbescheinigung Teil 1 | 1 | je Fahrzeug', proofKey: 'Papier' },
    { requirement: 'Verbandkasten', proofKey: 'Ausrüstung' },
  ].map((anforderung) => ({ ...fahrzeug, ...anforderung }));
  const requirements = art === 'grund' ? daheim : reise;
  return { result: { researchStatus: 'vollständig', requirements }, model: 'Probe' };
}
