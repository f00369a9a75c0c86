// Finds an address for every route as a user would, by following the links.
import type { Page } from 'playwright';
import type * as Ansicht from '../../src/kern/seiten/ansicht.ts';
import { moduleDa } from '../bordmittel.ts';
import { oeffnen } from './nutzer.ts';
import { MAASHOLM, SCUOL, spaeter } from './welt.ts';

type MitAnsicht = typeof globalThis & { DV: { Ansicht: typeof Ansicht } };

export interface Station {
  readonly muster: string;
  readonly adresse: string;
  readonly tag: (typeof REISETAGE)[number];
}

/** A trip has its cockpit only while it runs. */
const REISETAGE = [
  ['2026-09-04T18:00', SCUOL],
  ['2026-06-14T12:00', MAASHOLM],
] as const;

/** Only these pages are different on another day. */
const DER_REISE = /^(aktivitaet|tagesabschnitt|ereignis|motoren)\/:id/;

/** Pages that no link names, only a button or an old bookmark: by the page that they lie behind. */
const OHNE_LINK: Record<string, (adresse: string, links: string[]) => string[]> = {
  notfunk: () => ['#/notruf/beendet'],
  kontrollpapiere: () => ['#/kontrolle'],
  'aktivitaet/:id/wache': () => ['#/wiederfinden'],
  schnellstart: (hier) => [`${hier}/person`],
  'aktivitaet/:id': (hier) =>
    ['verantwortung', 'rudergaenger', 'cockpit/rudergaenger', 'fahrzeugwechsel'].map(
      (ende) => `${hier}/${ende}`,
    ),
  'tagesabschnitt/:id': (hier) => [`${hier}/karte`],
  'frist/:id': (hier) => [`${hier}/frueher`],
  'komponente/:id': (hier) => [`${hier.replace('komponente', 'verbraucher')}/einschalten`],
  reisecheck: (hier) => [`${hier}/dienst`, `${hier}/dienst/direkt`],
  'reisecheck/:id': (hier) => [`${hier}/kein-check`],
  'reisecheck/:id/tag/:tag': (hier) => [`${hier}/kein-check`],
  'fahrzeug/:id/grundcheck': (hier) => [`${hier}/kein-check`],
  'ereignis/:id': (hier, links) => [
    `${hier}/fragen`,
    ...links
      .filter((link) => /^#\/aktivitaet\/[^/]+$/.test(link))
      .map((reise) => `${reise}/cockpit/aktion/${hier.split('/').at(-1)}`),
  ],
  'ereignis/:id/mob': (hier, links) =>
    links
      .filter((link) => /^#\/aktivitaet\/[^/]+$/.test(link))
      .map((reise) => `${reise}/cockpit/mob/${hier.split('/').at(-2)}`),
};

export async function alleMuster(seite: Page): Promise<string[]> {
  await moduleDa(seite);
  return seite.evaluate(() => (globalThis as MitAnsicht).DV.Ansicht.alleMuster());
}

/** Of each route the page with the most on it, the cockpit of each trip, and every dead end. */
export async function stationenFinden(seite: Page): Promise<Station[]> {
  const vollste = new Map<string, Station & { umfang: number }>();
  const geraten = new Set<string>();
  for (const [nr, tag] of REISETAGE.entries()) {
    await tagBeginnen(seite, tag);
    const offen = new Map([[nr === 0 ? '#/' : '#/aktivitaeten', '']]);
    for (const [adresse] of offen) {
      await oeffnen(seite, adresse);
      const { muster, links, umfang, cockpit, tot } = await umsehen(seite);
      // An address without a link may not fit this record; a link must never be a dead end.
      if (tot && geraten.has(adresse)) continue;
      const name = cockpit || tot ? adresse : muster;
      if (umfang > (vollste.get(name)?.umfang ?? -1))
        vollste.set(name, { muster, adresse, tag, umfang });
      const ohneLink = OHNE_LINK[muster]?.(adresse, links) ?? [];
      for (const ziel of ohneLink) geraten.add(ziel);
      for (const [ziel, weg] of await mitMuster(seite, [...links, ...ohneLink])) {
        if (nr > 0 && vollste.has(weg) && !DER_REISE.test(weg)) continue;
        const bisher = [...offen.values()].filter((anderer) => anderer === weg).length;
        if (bisher < besucheJe(weg)) offen.set(ziel, weg);
      }
    }
  }
  return [...vollste.values()];
}

/** Opens one station after the other, day by day. */
export async function* abgehen(seite: Page, stationen: readonly Station[]) {
  for (const tag of REISETAGE) {
    await tagBeginnen(seite, tag);
    for (const station of stationen.filter((s) => s.tag === tag)) {
      await oeffnen(seite, station.adresse);
      yield station;
    }
  }
}

/** A new start forgets which trip was last seen as a cockpit. */
async function tagBeginnen(seite: Page, [zeit, lage]: Station['tag']): Promise<void> {
  await oeffnen(seite, '#/auswahl');
  await spaeter(seite, zeit, lage);
  await seite.reload();
  await moduleDa(seite);
}

/** Records of one kind lead on to different pages, and so do the lists of three vehicles. */
function besucheJe(muster: string): number {
  if (muster.endsWith('/:id')) return 8;
  return /(neu|aendern)$/.test(muster) ? 1 : 3;
}

async function umsehen(seite: Page) {
  // What the account service has to say comes after the page on a busy machine.
  await seite.getByText('Wird geladen …').waitFor({ state: 'detached' });
  return seite.evaluate(() => ({
    muster: (globalThis as MitAnsicht).DV.Ansicht.musterVon(location.hash) ?? '',
    links: [...document.querySelectorAll<HTMLAnchorElement>('a[href^="#/"]')].map((a) => a.hash),
    umfang: document.querySelectorAll('main *').length,
    cockpit: document.querySelector('.cockpit') !== null,
    tot: !!document.querySelector('.fehlerseite') || document.title.startsWith('Nicht gefunden'),
  }));
}

function mitMuster(seite: Page, adressen: string[]) {
  return seite.evaluate((adressen) => {
    const { musterVon } = (globalThis as MitAnsicht).DV.Ansicht;
    return adressen.map((adresse) => [adresse, musterVon(adresse) ?? ''] as const);
  }, adressen);
}
