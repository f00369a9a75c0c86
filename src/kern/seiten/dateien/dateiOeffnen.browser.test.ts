/*
 * Checks what becomes of stored content that may carry script: whether it is opened, saved or
 * shown as a picture, and which addresses a stored link may lead to. Window and link clicks are
 * replaced by spies that note the way taken and the address, and the address is then fetched to
 * see its real type.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { h } from '../h.ts';
import { gespeicherterLink } from '../verweis.ts';
import { dateiOeffnen, dateiVorschau } from './dateiOeffnen.ts';

afterEach(() => vi.restoreAllMocks());

/**
 * The content is the same script each time, so only the two declared types decide: that of the
 * blob and that of the record.
 */
const datei = (type: string, mime: string) => ({
  name: 'scan',
  mime,
  inhalt: new Blob(['<script>alert(1)</script>'], { type }),
});

// The blob's own type counts as well as the record's: `text/html` in a record of type `image/png`
// is saved, while an empty blob type leaves the decision to the record.
test.each([
  ['image/png', 'image/png', 'opened as image/png'],
  ['', 'application/pdf', 'opened as application/pdf'],
  ['', 'image/png', 'opened as image/png'],
  ['text/html', 'image/png', 'saved as application/octet-stream'],
  ['image/svg+xml', 'image/svg+xml', 'saved as application/octet-stream'],
  ['', 'image/png, text/html', 'saved as application/octet-stream'],
  ['', '', 'saved as application/octet-stream'],
])('a content of type „%s“ in a record of type „%s“ is %s', async (type, mime, erwartet) => {
  let weg = { wie: '', adresse: '' };
  vi.spyOn(window, 'open').mockImplementation((adresse) => {
    weg = { wie: 'opened', adresse: String(adresse) };
    // Stands for a blocked window, so `dateiOeffnen` has to offer a link in the status element,
    // whose text is checked below.
    return null;
  });
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    weg = { wie: 'saved', adresse: this.href };
  });
  const status = h('p');
  await dateiOeffnen(async () => datei(type, mime), false, status);
  const typ = (await fetch(weg.adresse)).headers.get('content-type');
  expect(`${weg.wie} as ${typ}`).toBe(erwartet);
  expect(status.textContent).toBe(weg.wie === 'opened' ? 'Tippe hier, um die Datei zu öffnen' : '');
});

test('only a harmless picture has a preview', () => {
  const vorschau = (typ: string) => dateiVorschau(datei(typ, typ), 'Scan')?.tagName;
  expect(['image/jpeg', 'image/svg+xml', 'application/pdf'].map(vorschau)).toEqual([
    'IMG',
    undefined,
    undefined,
  ]);
});

test.each([
  ['Example.org/a', 'https://example.org/a'],
  ['javascript:alert(1)//a.b', null],
  [' data:text/html,a.b', null],
  ['intranet', null],
])('the stored link „%s“ leads to %s', (adresse, href) => {
  expect(gespeicherterLink(adresse).getAttribute('href')).toBe(href);
});
