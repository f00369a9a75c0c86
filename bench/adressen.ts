// Every route of the application, with the records of the filling that it is opened for.
import { vi } from 'vitest';
import type { MitKonto as Fuellung } from './geraet.ts';
import { GRENZEN, type Grenze } from './messen.ts';

// The pages listen to their window as soon as they are loaded.
vi.stubGlobal('addEventListener', () => {});
const { wege } = await import('../src/anwendung/wege.ts');

export interface Messseite {
  readonly name: string;
  readonly grenze: Grenze;
  adresse(fuellung: Fuellung): string;
}

/** Pages that list or sum all the years; any other is about one thing. */
const UEBER_ALLE_JAHRE = new Set([
  'aktivitaeten',
  'fahrzeug/:id/grundcheck',
  'fahrzeug/:id/grundcheck/:check',
  'ereignis/:id/mob',
  'fahrzeug/:id/kosten',
  'fahrzeug/:id/werkstatt',
  'kassenbuch',
  'konto',
  'kosten',
  'orte',
  'ort/:id',
  'reisecheck',
  'rizirevov',
  'zaehler/:id',
]);

/** They need a moment that the filling does not hold. */
const AUSGELASSEN = new Set(['schnellstart/:schritt', 'lauf/:id/korrigieren']);

const WEITERE: Record<string, (fuellung: Fuellung) => string> = {
  'fahrzeug/:id, motorhome': ({ stamm }) => `#/fahrzeug/${stamm.wohnmobil.id}`,
  'komponente/:id, tank': ({ stamm }) => `#/komponente/${stamm.boot.tank}`,
  'aktivitaet/:id, motorhome': ({ fahrt }) => `#/aktivitaet/${fahrt.aktivitaet}`,
  'aktivitaet/:id, cockpit': ({ letzterToern }) => `#/aktivitaet/${letzterToern.aktivitaet}`,
  'aktivitaet/:id/wache, of another device': ({ fahrt }) =>
    `#/aktivitaet/${fahrt.aktivitaet}/wache`,
  'fahrzeug/:id, borrowed': ({ konto }) => `#/fahrzeug/fz-${konto.geteilt}`,
  'handbuch, a chapter': () => '#/handbuch/einrichten',
  'kontrolle, with a code': ({ konto }) => `#/kontrolle/${konto.kontrolle}`,
};

export const SEITEN: readonly Messseite[] = [
  ...wege
    .filter(({ muster }) => !AUSGELASSEN.has(muster))
    .map(({ muster }) => ({
      name: muster,
      grenze: grenzeVon(muster),
      adresse: (fuellung: Fuellung) => adresseVon(muster, fuellung),
    })),
  ...Object.entries(WEITERE).map(([name, adresse]) => ({ name, adresse, grenze: GRENZEN.einDing })),
];

function grenzeVon(muster: string): Grenze {
  if (muster.endsWith('/karte')) return GRENZEN.karte;
  return UEBER_ALLE_JAHRE.has(muster) ? GRENZEN.alleJahre : GRENZEN.einDing;
}

/** A placeholder stands for what the segment before it names: of each the one with the most data. */
function adresseVon(muster: string, { stamm, jahr, toern, letzterToern, konto }: Fuellung): string {
  const { boot } = stamm;
  const reise = muster.includes('/cockpit/') ? letzterToern : toern;
  const kennungen: Record<string, unknown> = {
    ...stamm,
    ...jahr,
    ...reise,
    ...konto,
    ...(muster.endsWith('/tanken') && { ereignis: reise.tanken }),
    ...(muster.endsWith('/mob') && { ereignis: reise.mob }),
    aktion: reise.tanken,
    reisecheck: reise.aktivitaet,
    tag: reise.tagesabschnitt,
    fahrzeug: boot.id,
    motoren: boot.id,
    notfunk: reise.aktivitaet,
    komponente: boot.motor,
    verbraucher: boot.heizung,
    zaehler: boot.stunden,
    frist: boot.fristen[0],
    person: stamm.personen[0],
    ort: stamm.heimathafen,
    rizirevov: reise.aktivitaet,
    fahrzeugart: 'segelboot',
    schnellknoepfe: 'segelboot',
    stoff: 'Diesel',
  };
  const kennung = (was: string) => {
    if (typeof kennungen[was] !== 'string') throw new Error(`The filling has no „${was}“.`);
    return kennungen[was];
  };
  const mitKennungen = muster
    .replace(/([^/]+)\/:\w+/g, (_, was: string) => `${was}/${kennung(was)}`)
    .replace(/:(\w+)/g, (_, was: string) => kennung(was));
  return `#/${mitKennungen}`;
}
