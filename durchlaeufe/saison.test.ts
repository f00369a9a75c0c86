// Two seasons on a phone, each from the first start, and then every page with what both have left
// in it. A backup carries that to the devices of the tests that follow.
import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import { ADMIN, type Anwendung, anmelden, mitAnwendung, type Umstaende } from './bordmittel.ts';
import { sichern, wiederherstellen } from './saison/handgriffe.ts';
import { jolleVerleihen } from './saison/leihe.ts';
import { AXE, alleMaengel } from './saison/maengel.ts';
import { type Datei, Nutzer, oeffnen } from './saison/nutzer.ts';
import { abgehen, alleMuster, type Station, stationenFinden } from './saison/rundgang.ts';
import * as Boot from './saison/segelboot.ts';
import { recherche, weltEinrichten } from './saison/welt.ts';
import * as Wohnmobil from './saison/wohnmobil.ts';
import * as ZuZweit from './saison/zuZweit.ts';

/** Hundreds of pages, perhaps on a busy machine. */
const LANG = { timeout: 900_000 };

/** An older address, which has no page of its own. */
const NUR_WEITER = 'freigaben';
/** Only the account service knows what this identifier names. */
const BEIM_DIENST = 'geteilt/:id';
const LEIHE = 'die-leihe';

const GERAETE = [
  { geraet: 'a phone', breite: 360, hoehe: 740, schrift: 100, axe: true },
  { geraet: 'a phone with text at 200 %', breite: 360, hoehe: 740, schrift: 200, axe: false },
  { geraet: 'a tablet', breite: 820, hoehe: 1180, schrift: 100, axe: false },
  // One walk for two looks: the colours of the night are the same on every screen.
  {
    geraet: 'a tablet held sideways at night',
    breite: 1180,
    hoehe: 820,
    schrift: 100,
    axe: true,
    nacht: true,
  },
  { geraet: 'a desktop', breite: 1440, hoehe: 900, schrift: 100, axe: false },
];

const sommer = einmal(() => amGeraet(Boot.SOMMER, null, Boot.sommer));

/** A restore replaces everything, so the only way to both is to live the autumn after the summer. */
const beide = einmal(async () =>
  amGeraet(Wohnmobil.HERBST, await sommer(), async (n, anwendung) => {
    await Wohnmobil.alsZweitesFahrzeug(n);
    await Wohnmobil.herbst(n, anwendung);
    return sichern(n);
  }),
);

const stationen = einmal(() =>
  mitAllem(async ({ seite }, leihe) => ({
    gefunden: beiLeihe(await stationenFinden(seite), leihe, LEIHE),
    tabelle: await alleMuster(seite),
  })),
);

describe('two seasons', LANG, () => {
  test('a sailing boat, from the first start to the restored backup', async () => {
    await sommer();
  });

  test('the boat with a second device, a borrower and a lost phone', async () => {
    await amGeraet(ZuZweit.HOCHSOMMER, await sommer(), ZuZweit.zuZweitWeiter);
  });

  test('a motorhome, from the first start through two countries to its new owner', async () => {
    await amGeraet(Wohnmobil.HERBST, null, async (n, anwendung) => {
      await Wohnmobil.ersterStart(n);
      await Wohnmobil.herbst(n, anwendung);
      await Wohnmobil.nachDerReise(n, anwendung);
    });
  });
});

describe('every page, with both seasons in it', LANG, () => {
  test('every route of the table is reached', async () => {
    const { gefunden, tabelle } = await stationen();
    const erreicht = new Set(gefunden.map(({ muster }) => muster));
    expect(erreicht).toEqual(new Set(tabelle.filter((muster) => muster !== NUR_WEITER)));
  });

  test.each(GERAETE)('on $geraet each fits and can be read by everybody', async (geraet) => {
    const { gefunden } = await stationen();
    const befunde: Record<string, string[]> = {};
    const pruefen = async ({ seite }: Nutzer, leihe: string) => {
      if (geraet.axe) await seite.addInitScript({ path: AXE });
      if (geraet.nacht) await nachts(seite);
      await seite.addInitScript((prozent) => {
        addEventListener('DOMContentLoaded', () => {
          document.documentElement.style.fontSize = `${1.125 * prozent}%`;
        });
      }, geraet.schrift);
      for await (const { adresse } of abgehen(seite, beiLeihe(gefunden, LEIHE, leihe))) {
        const befund = await alleMaengel(seite);
        if (befund.length > 0) befunde[adresse] = befund;
      }
    };
    await mitAllem(pruefen, geraet);
    expect(befunde).toEqual({});
  });

  test('an identifier that names nothing gives „Nicht gefunden“', async () => {
    const { gefunden } = await stationen();
    const andere: Record<string, string | null> = {};
    await mitAllem(async ({ seite }) => {
      for (const { muster, adresse } of gefunden) {
        for (const [nr, teil] of muster.split('/').entries()) {
          if (!/^:(id|.+Id|wert)$/.test(teil) || muster === BEIM_DIENST) continue;
          const teile = adresse.slice(2).split('/');
          teile[nr] = 'gibt-es-nicht';
          await oeffnen(seite, '#/auswahl');
          await oeffnen(seite, `#/${teile.join('/')}`);
          if (!(await seite.title()).startsWith('Nicht gefunden'))
            andere[`${muster} ${teil}`] = await seite.locator('h1').textContent();
        }
      }
    });
    expect(andere).toEqual({});
  });
});

/** With both seasons, as somebody who sees every page: an admin who has borrowed a boat. */
async function mitAllem<T>(
  tun: (n: Nutzer, leihe: string) => Promise<T>,
  groesse?: Umstaende,
): Promise<T> {
  const angemeldet = async (n: Nutzer, { adresse }: Anwendung) => {
    await anmelden(n.seite, ADMIN);
    const { leihe, code } = await jolleVerleihen(adresse, ADMIN);
    await oeffnen(n.seite, '#/verleih');
    await n.fuellt({ 'Code aus der E-Mail': code });
    await n.drueckt('Annehmen');
    await n.liest('Du hast den Verleih angenommen.');
    await oeffnen(n.seite, '#/auswahl');
    await n.liest('Nur für Entwickler');
    return tun(n, leihe);
  };
  return amGeraet(Wohnmobil.HERBST, await beide(), angemeldet, groesse);
}

/** In the dark colours, of which only the contrast is new. */
async function nachts(seite: Page): Promise<void> {
  await seite.emulateMedia({ colorScheme: 'dark' });
  await seite.addInitScript(() => {
    const { axe } = globalThis as unknown as { axe: typeof import('axe-core') };
    axe.configure({ rules: [{ id: 'color-contrast', enabled: true }], disableOtherRules: true });
  });
}

/** Each device has borrowed the boat anew, and its pages bear the identifier of that lending. */
function beiLeihe(stationen: readonly Station[], bisher: string, neue: string): Station[] {
  return stationen.map((s) => ({ ...s, adresse: s.adresse.replace(bisher, neue) }));
}

/** A new device at that time: empty, or with what the backup holds. */
async function amGeraet<T>(
  zeit: string,
  sicherung: Datei | null,
  tun: (n: Nutzer, anwendung: Anwendung) => Promise<T>,
  groesse?: Umstaende,
): Promise<T> {
  return mitAnwendung(
    async (anwendung) => {
      const n = new Nutzer(anwendung.seite);
      anwendung.dienstUm(zeit);
      await weltEinrichten(anwendung, zeit);
      if (sicherung) await wiederherstellen(n, sicherung);
      return tun(n, anwendung);
    },
    { ...groesse, anbieter: { recherche } },
  );
}

/** What failed is done anew when it is asked for again. */
function einmal<T>(tun: () => Promise<T>): () => Promise<T> {
  let getan: Promise<T> | undefined;
  return () => {
    getan ??= tun().catch((fehler) => {
      getan = undefined;
      throw fehler;
    });
    return getan;
  };
}
