/*
 * Opens pages of the program by their address and checks what a reader of the manual finds there:
 * language, chapters, neighbours, the PDF, the help box on other pages. The last test follows the
 * paths that the manual's own texts describe, so renaming a menu entry without changing the manual
 * makes it fail. Every test starts from new pages and a new wiring.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import {
  finde,
  folge,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
} from '../../../anwendung/beispiele/seiten.ts';
import { neuePerson } from '../../../anwendung/beispiele/tuer.ts';
import { verdrahten } from '../../../anwendung/verdrahtung.ts';
import type { Daten } from '../../../daten.ts';
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { KAPITEL } from '../../regeln/handbuch/kapitel.ts';

let tuer: Daten;
beforeEach(() => {
  tuer = neueSeiten();
  verdrahten();
});

/**
 * Only the hash is compared, so the host on which the tests run does not matter.
 */
const links = (selektor: string) =>
  [...document.querySelectorAll<HTMLAnchorElement>(selektor)].map((a) => a.hash);
const sprachen = () => links('.handbuch-sprachen a');
/**
 * Is `undefined` while no such line exists, which a poll simply sees as not yet there.
 */
const status = () => texte('.rueckmeldung [role=status]')[0];

describe('the language stands in the address alone', () => {
  // An unknown language and a lone percent sign, which is no valid escape, both fall back to
  // German. German links carry no parameter, so the first three rows expect the same addresses.
  test.each([
    ['#/handbuch', 'Deutsch', ''],
    ['#/handbuch?sprache=fr', 'Deutsch', ''],
    ['#/handbuch?sprache=%', 'Deutsch', ''],
    ['#/handbuch?sprache=en', 'English', '?sprache=en'],
  ])('%s', async (adresse, aktuell, zusatz) => {
    await oeffnen(adresse);
    expect(texte('.handbuch-sprachen [aria-current]')).toEqual([aktuell]);
    expect(sprachen()).toEqual(['#/handbuch', '#/handbuch?sprache=en']);
    // The number of chapters, which has to grow with the manual; `faq` is expected to stay the
    // last.
    expect(links('.handbuch-inhalt a')).toHaveLength(22);
    expect(links('.handbuch-inhalt a').at(-1)).toBe(`#/handbuch/faq${zusatz}`);
  });
});

test('a chapter leads to its neighbours, in its own language', async () => {
  await oeffnen('#/handbuch/faq?sprache=en');
  expect(texte('h1')).toEqual(['22. Frequently asked questions']);
  // The last chapter has no next one, so just the previous chapter and the contents are linked.
  expect(links('.handbuch > .knopfreihe a')).toEqual([
    '#/handbuch/verleih?sprache=en',
    '#/handbuch?sprache=en',
  ]);
  // The first three crumbs stay German in the English manual too, and the chapter itself is no
  // link.
  expect(texte('.krumen a')).toEqual(['Hauptmenü', 'Einstellungen', 'Über Drovalin', 'Manual']);
  // A further segment after the chapter is ignored.
  await oeffnen('#/handbuch/karte/mehr');
  expect(texte('h1')[0]).toMatch(/^13\. /);
  expect(texte('.hilfe-kasten')).toEqual([]);
});

// `toString` is inherited by every plain object, so a careless lookup by name would find
// something. The percent sign cannot be decoded, yet must count as an unknown chapter and not as
// the contents.
test.each(['gibt-es-nicht', '%', 'toString'])('%s is no chapter, and leads back', async (id) => {
  await oeffnen(`#/handbuch/${id}`);
  expect(texte('main p')).toEqual(['Dieses Kapitel gibt es nicht.']);
  expect(finde('.krumen').textContent).toMatch(/Handbuch › Kapitel$/);
  await folge('Zum Inhalt');
  expect(texte('h1')).toEqual(['Handbuch']);
});

test('a picture that does not come leaves its caption', async () => {
  await oeffnen('#/handbuch/karte');
  // The event is sent by hand, so the test need not wait for a real load to fail.
  finde('figure img').dispatchEvent(new Event('error'));
  expect(texte('figure')).toEqual(['Route, gefahrener Weg und Ereignisse (Bild nicht verfügbar)']);
  expect(document.querySelector('figure img')).toBeNull();
});

describe('the PDF', () => {
  const name = `Drovalin_Wachgeraet_${VERSION}.pdf`;

  test('is made without a network, and only one chapter is printed alone', async () => {
    const holen = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('offline'));
    // Keeps the browser from starting a download, and its calls count how often a file was saved.
    const gespeichert = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
    await oeffnen('#/handbuch/wachgeraet');
    const drucken = knopf('Diese Anleitung als PDF zum Drucken');
    drucken.click();
    // The second click falls into the running work and must not lead to a second file.
    drucken.click();
    await expect.poll(status).toBe(`Das PDF ist gespeichert: ${name}`);
    expect(gespeichert).toHaveBeenCalledOnce();
    // Shows that a picture was really asked for, so the PDF came about despite its failure and not
    // because nothing was fetched.
    expect(holen.mock.calls).toContainEqual(['handbuch/verleih-seite.jpg']);
    // The id is passed as the message, so a failure names the chapter.
    for (const { id } of KAPITEL.filter((k) => k.id !== 'wachgeraet')) {
      await oeffnen(`#/handbuch/${id}`);
      expect(texte('.handbuch button'), id).toEqual([]);
    }
  });

  test('tells that it failed, and can be tried again', async () => {
    vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('offline'));
    // Throws the first time only; the second click reaches the real function, which makes two
    // calls in the end.
    const adresse = vi.spyOn(URL, 'createObjectURL').mockImplementationOnce(() => {
      throw new Error('full');
    });
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
    await oeffnen('#/handbuch/wachgeraet?sprache=en');
    knopf('This guide as a PDF to print').click();
    await expect.poll(() => texte('.fehler')).toEqual(['The PDF could not be created.']);
    // The notice of the running work must be gone, or it would stand beside the error.
    expect(status()).toBe('');
    knopf('This guide as a PDF to print').click();
    await expect.poll(status).toMatch(/^The PDF is saved: Drovalin_Watch-device_/);
    expect(adresse).toHaveBeenCalledTimes(2);
  });
});

describe('the help box', () => {
  test('stands folded after the heading and leads to the German chapter', async () => {
    // Reading in English first shows that the language does not follow the user to the next page:
    // the links of the box carry none.
    await oeffnen('#/handbuch?sprache=en');
    await oeffnen('#/konto?neu=1');
    const kasten = finde<HTMLDetailsElement>('h1 + details');
    expect(kasten.open).toBe(false);
    expect(links('.hilfe-kasten a')).toEqual(['#/handbuch/geraete', '#/handbuch/faq']);
    expect(texte('.hilfe-kasten a')[0]).toMatch(/^Ganze Anleitung: 20\. Ich nutze/);
  });

  test('never harms the page', async () => {
    // The box is put into the page with `after`, so this makes its insertion fail; the heading
    // must be there all the same.
    vi.spyOn(Element.prototype, 'after').mockImplementation(() => {
      throw new Error('no help');
    });
    await oeffnen('#/stammdaten');
    expect(texte('h1')).toEqual(['Stammdaten']);
    expect(texte('.hilfe-kasten')).toEqual([]);
  });
});

test('every path that the manual names can be walked', async () => {
  await neuePerson(tuer, 'Anna');
  // A block's text can be a single string or a list of them; `flat` brings both to one level.
  const alle = KAPITEL.flatMap(({ bloecke }) => bloecke.flatMap((b) => [b.de, b.en].flat()));
  // Takes what stands between quotation marks around ' › ', so „Einstellungen › Über Drovalin“
  // yields the path without its marks.
  const pfade = alle.flatMap((text) => text.match(/[^„“”]+ › [^„“”]+/g) ?? []);
  // Without this, a pattern that matches nothing would let the loop below pass unnoticed.
  expect(pfade.length).toBeGreaterThan(3);
  for (const pfad of new Set(pfade)) {
    await oeffnen('#/auswahl');
    // Each step is sought on the page that the step before has opened. Tiles are compared by their
    // title alone, as they may hold more text.
    for (const schritt of pfad.split(' › ')) {
      const ziel = [...document.querySelectorAll('main a')].find(
        (a) => (a.querySelector('.kachel-titel') ?? a).textContent === schritt,
      );
      expect(ziel, `${schritt} in ${pfad}`).toBeDefined();
      await oeffnen(ziel?.getAttribute('href') ?? '');
    }
  }
});
