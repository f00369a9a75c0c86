/*
 * Checks that the pages of a vehicle offer nothing that writes once its lending is over or it is
 * sold, and that the same writes are refused when they are called directly. Before each test a
 * boat gets an engine, a deadline, a fault, a cost and a document, so that the walk in angebote
 * finds pages of several kinds. That walk follows the links from the boat's own page and collects
 * the enabled buttons. Time comes from a clock that the tests move themselves.
 */
import { beforeEach, expect, test } from 'vitest';
import { neueSeiten, oeffnen, wurzel } from '../../anwendung/beispiele/seiten.ts';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';

const BIS = '2026-06-20';
const FRIST = {
  ...{ bezeichnung: 'Ölwechsel', kategorie: 'wartung', wirkung: 'sperre' },
  ...{ kalenderWert: 1, kalenderEinheit: 'jahre' },
};

let uhr: Uhr;
let tuer: Daten;
let boot: string;
let motor: string;

beforeEach(async () => {
  // The data layer gets its time from this clock, so moving uhr moves its today as well. The start
  // lies five days before BIS.
  uhr = new Uhr('2026-06-15T12:00');
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  neueSeiten(tuer);
  boot = await angelegt(tuer, 'motorboot', 'Möwe');
  motor = await idVon(tuer.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  gelungen(await tuer.motorStart(motor));
  // Puts an hour between start and stop. The engine is at rest when a test begins.
  uhr.weiter({ stunden: 1 });
  gelungen(await tuer.motorStopp(motor));
  await idVon(tuer.fristAnlegen(boot, motor, FRIST));
  const leck = { bezeichnung: 'Leckt', auswirkung: 'nicht' };
  await idVon(tuer.vorgangAnlegen(boot, motor, 'stoerung', leck));
  const posten = { gruppe: 'instandhaltung', bezeichnung: 'Dichtung', betrag: '5' };
  await idVon(tuer.kostenAnlegen(boot, { ...posten, datum: tuer.heute() }));
  const link = { quelle: 'link', link: 'https://example.org', bezeichnung: 'Handbuch' };
  await idVon(tuer.dokumentAnlegen(boot, null, { ...link, art: 'bedienung' }));
});

/** All that the pages of the vehicle offer which writes, from its own page on. */
async function angebote(): Promise<string[]> {
  // offen is a stack of addresses still to visit. Pages link to one another in circles, so without
  // gesehen the walk would not end.
  const [offen, gesehen] = [[`#/fahrzeug/${boot}`], new Set<string>()];
  const schreibt: string[] = [];
  for (let adresse = offen.pop(); adresse; adresse = offen.pop()) {
    if (gesehen.has(adresse)) continue;
    gesehen.add(adresse);
    await oeffnen(adresse);
    // Looks only in main and in .leiste, and leaves out whatever lies in a hidden element, since a
    // user is not offered that.
    const sichtbar = <E extends HTMLElement>(was: string) =>
      [...wurzel.querySelectorAll<E>(`main ${was}, .leiste ${was}`)].filter(
        (element) => !element.closest('[hidden]'),
      );
    // The address stands before the text of the button, so a failed comparison names the page at
    // once.
    for (const element of sichtbar('button:enabled'))
      schreibt.push(`${adresse}: ${element.textContent}`);
    // Links are followed by the first word of their hash. So forms below a record, such as
    // '#/fahrzeug/…/kosten/neu', are visited too, while the lists and the account page are not.
    const ziele = sichtbar<HTMLAnchorElement>('a[href^="#/"]').map((a) => a.hash);
    offen.push(
      ...ziele.filter((ziel) =>
        /^#\/(fahrzeug|komponente|zaehler|frist|vorgang|kosten|dokument|motoren)\//.test(ziel),
      ),
    );
  }
  return schreibt;
}

test('the pages of a borrowed vehicle offer nothing that writes once its lending is over', async () => {
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', boot);
  if (!fahrzeug) throw new Error('no boat');
  const geliehen = { freigabeId: 'fg-1', ab: '2026-06-10', bis: BIS, rechte: 'mitnutzen' };
  // Written straight to the store: the boat becomes a borrowed one without any service taking
  // part.
  await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen });
  // An hour before midnight on the last day the lending still holds. The link for changing the
  // engine must be there, which shows that the empty list further down comes from the end of the
  // lending.
  uhr.stellen(`${BIS}T23:00`);
  await oeffnen(`#/komponente/${motor}`);
  expect(wurzel.querySelector(`a[href="#/komponente/${motor}/aendern"]`)).not.toBeNull();
  // Now it is 01:00 on 21 June, the first day after BIS.
  uhr.weiter({ stunden: 2 });
  expect(await angebote()).toEqual([]);
  // A form that was left open.
  const vorbei = { ok: false, fehler: { allgemein: expect.stringContaining('Leihe') } };
  // The pages are not involved here: the data layer itself has to refuse, with a general message
  // that names the lending.
  expect(await tuer.motorStart(motor)).toEqual(vorbei);
  expect(await tuer.komponenteAendern(motor, { bezeichnung: 'Meiner' })).toEqual(vorbei);
  const posten = { gruppe: 'variabel', bezeichnung: 'Diesel', betrag: '80' };
  expect(await tuer.kostenAnlegen(boot, posten)).toEqual(vorbei);
});

test('on the pages of a vehicle that is sold only its costs and its hand-over go on', async () => {
  gelungen(await tuer.fahrzeugAbgeben(boot, { datum: tuer.heute(), grund: 'verkauft' }));
  await oeffnen(`#/fahrzeug/${boot}`);
  expect(wurzel.querySelector(`a[href="#/fahrzeug/${boot}/kosten/neu"]`)).not.toBeNull();
  // The pattern looks only at what stands before the first colon, which is the address. A button
  // on a page for costs or hand-over is left out; one on an engine's page stays in the list, even
  // if its text speaks of costs.
  const adressen = (await angebote()).filter((eines) => !/^[^:]*(kosten|uebergabe)/.test(eines));
  expect(adressen).toEqual([]);
  await oeffnen(`#/fahrzeug/${boot}/uebergabe`);
  const zurueck = [...wurzel.querySelectorAll('button')].find(({ textContent }) =>
    textContent.startsWith('Wieder aktiv'),
  );
  // Being in the document is not enough, because a locked page may hide its buttons; this one must
  // really be visible.
  expect(zurueck?.checkVisibility()).toBe(true);
  // A form that was left open in another window.
  const abgegeben = { ok: false, fehler: { allgemein: expect.stringContaining('abgegeben') } };
  expect(await tuer.komponenteAendern(motor, { bezeichnung: 'Neuer' })).toEqual(abgegeben);
  expect(await tuer.fristAnlegen(boot, motor, FRIST)).toEqual(abgegeben);
  expect(await tuer.motorStart(motor)).toEqual(abgegeben);
  const posten = { gruppe: 'instandhaltung', bezeichnung: 'Kran', betrag: '80' };
  // Costs are the exception after the sale: a late invoice can be entered, changed from 80 to 90,
  // and given a document. The document is tied to it by the last argument, the invoice's id.
  const rechnung = await idVon(tuer.kostenAnlegen(boot, { ...posten, datum: tuer.heute() }));
  gelungen(await tuer.kostenAendern(rechnung, { ...posten, betrag: '90' }));
  const beleg = { quelle: 'link', link: 'https://example.org', bezeichnung: 'Rechnung' };
  await idVon(tuer.dokumentAnlegen(boot, null, { ...beleg, art: 'bedienung' }, null, rechnung));
});
