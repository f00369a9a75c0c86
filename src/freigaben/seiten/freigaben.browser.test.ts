/*
 * Drives the pages for lending and control papers in a browser, with a fake standing in for the
 * account service. Requests are noted in `gesendet` and answered from `dienst`, where a test puts
 * its answers by path before it opens an address or presses a button. The tests then read both
 * what the page shows and what was sent. The setup runs anew before each test, so neither answers
 * nor requests carry over. The expected texts take 15 June 2026 as today.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import {
  finde,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { zeige, zeigeAnOrt } from '../../kern/seiten/ablauf/zyklus.ts';

type Antwort = Record<string, unknown>;

/**
 * A successful list with nothing in it. Tests spread it and replace just the part they are about,
 * so the other parts stay present and empty.
 */
const LISTE = { ok: true, gegeben: [], erhalten: [], kontrollen: [], verleih: null };
/**
 * The period most lendings here share. It starts after today, so a test that needs a lending
 * already begun sets its own `ab`.
 */
const ZEITRAUM = { planAb: null, ab: '2026-06-20', bis: '2026-06-30' };

/** What the service answers to each path; anything else is a plain success. */
let dienst: Record<string, Antwort | Error | Promise<Antwort>>;
/**
 * Path and body in the order of sending. A request is noted before its answer is awaited, so one
 * that fails or hangs is in here too.
 */
let gesendet: [pfad: string, inhalt: unknown][];
let tuer: Daten;

// Builds a fresh store and a signed-in account for each test. The fake reads `dienst` at the
// moment of each request, so a test may change an answer while its page is open.
beforeEach(async () => {
  dienst = { '/freigabe/liste': LISTE };
  gesendet = [];
  tuer = neueTuer(undefined, {
    kontoAnfrage: async (url, _methode, _token, inhalt) => {
      const pfad = url.replace(/^https:\/\/[^/]+|\?.*/g, '');
      gesendet.push([pfad, inhalt]);
      // The `await` also takes a promise from the table, which is how a test holds an answer back.
      const antwort = await (dienst[pfad] ?? { ok: true });
      // An error in the table is thrown like a failed request, and keeps the `status` that
      // `abgelehnt` gave it.
      if (antwort instanceof Error) throw antwort;
      return antwort;
    },
  });
  // The sign-in that the pages look for. Tests about a missing one set `kontoToken` back to null.
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  neueSeiten(tuer);
});

/**
 * The bodies sent to one path, in order. Comparing the whole array also proves how many requests
 * there were.
 */
const gesendetes = (pfad: string) =>
  gesendet.filter(([p]) => p === pfad).map(([, inhalt]) => inhalt);
/**
 * A refusal by the service: an error whose `status` tells an ended sign-in (401) from too many
 * tries (429).
 */
const abgelehnt = (status: number, text = 'Das geht nicht.') =>
  Object.assign(new Error(text), { status });

// `freigabenMitKonto` shows its hint and never calls the page's own builder, so the questions
// about lendings are not even begun.
test('without a sign-in the pages ask nothing of the service', async () => {
  await tuer.rcSchreiben({ kontoToken: null });
  for (const adresse of ['#/verleih', '#/kontrollpapiere', '#/geteilt/fg-1']) {
    await oeffnen(adresse);
    expect(texte('main .hinweis')).toEqual([
      expect.stringContaining('Dafür brauchst du ein Konto.'),
    ]);
  }
  // Looks at the paths of lending alone; other requests to the account service would not fail this
  // test.
  expect(gesendet.filter(([pfad]) => /freigabe|geteilt/.test(pfad))).toEqual([]);
});

// Follows one form through missing entries, a period that is too long, a warning and the sending.
// The order matters, since each step starts from what the one before left in the fields.
test('an invitation is checked, warned of once, and then sent as it stands', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  // Last done on 25.06.2025 and due every year, so the next date is 25.06.2026. That falls inside
  // the lending and brings the warning further down.
  await tuer.fristAnlegen(boot, null, {
    ...{ bezeichnung: 'Rettungsinsel', kategorie: 'pruefung', zuletztAm: '2025-06-25' },
    ...{ kalenderWert: '1', kalenderEinheit: 'jahre' },
  });
  await oeffnen('#/verleih');
  expect(finde('[name=fahrzeugIds]').checked).toBe(true);
  const senden = knopf('Prüfen und Einladung senden');
  senden.click();
  // Address, name and the tick for the proof are still missing, which makes three lines. The focus
  // goes to the first field that needs an entry.
  await expect.poll(() => texte('.feld > .fehler:not(:empty)')).toHaveLength(3);
  expect(document.activeElement).toBe(finde('#vl-email'));

  setze('#vl-email', 'kim@example.org');
  setze('#vl-gast', 'Kim');
  await page.getByLabelText('Ich habe den Nachweis der Person gesehen.').click();
  const bis = finde('#vl-bis').value;
  // One day more than allowed: the latest end is 15.06.2027. The proposed end was kept in `bis`
  // and is put back afterwards.
  setze('#vl-bis', '2027-06-16');
  senden.click();
  await expect.poll(() => wurzel.textContent).toContain('Spätestens bis 15.06.2027.');
  setze('#vl-bis', bis);
  senden.click();
  await expect
    .poll(() => wurzel.textContent)
    .toContain('Frist wird fällig: Rettungsinsel (Zeit: fällig am 25.06.2026');
  // While the warning stands the ordinary button is locked, and the way on is the button that
  // confirms it.
  expect(senden.disabled).toBe(true);
  // Another period needs another look.
  setze('#vl-bis', '2026-08-31');
  // Changing the end date takes the warning away and frees the button, so a confirmation cannot be
  // carried over to a period it was not given for.
  expect([senden.disabled, wurzel.textContent?.includes('Rettungsinsel')]).toEqual([false, false]);

  // With `entwicklungsCode` in the answer the message says that no mail goes out, and shows the
  // code instead.
  dienst['/freigabe/einladen'] = {
    ...{
      ok: true,
      id: 'fg-1',
      ab: '2026-06-15',
      bis: '2026-08-31',
      entwicklungsCode: 'ABCDEFGHJK',
    },
  };
  // The new period is checked again and still contains 25.06.2026, so the warning returns and has
  // to be confirmed.
  senden.click();
  await expect.poll(() => texte('button')).toContain('Trotzdem verleihen');
  knopf('Trotzdem verleihen').click();
  await gemeldet(
    'Die Einladung ist angelegt, gültig von 15.06.2026 bis 31.08.2026. Test-Dienst: Es geht keine E-Mail raus. Der Code lautet ABCDEFGHJK. Gib ihn der Person weiter.',
  );
  // One request in all, although the button was pressed several times: checks and warnings send no
  // invitation.
  expect(gesendetes('/freigabe/einladen')).toMatchObject([
    { fahrzeugId: boot, bis: '2026-08-31', rechte: 'mitnutzen', gastName: 'Kim' },
  ]);
  // After a success the form is empty again, ready for another person.
  expect(finde('#vl-email').value).toBe('');
});

// The running lending leaves out the second of two documents, and the form must come up with just
// that one ticked.
test('a longer lending leaves out what the running one does, unless the owner takes the tick away', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const link = { quelle: 'link', art: 'sonstiges', link: 'https://example.org' };
  // Filled one after the other, so `ids[0]` is the manual and `ids[1]` the contract that is left
  // out.
  const ids: string[] = [];
  for (const bezeichnung of ['Anleitung', 'Kaufvertrag']) {
    ids.push(await idVon(tuer.dokumentAnlegen(boot, null, { ...link, bezeichnung })));
  }
  const leihe = { ...ZEITRAUM, fahrzeugId: boot, email: 'kim@example.org', ausnahmen: [ids[1]] };
  dienst['/freigabe/liste'] = { ...LISTE, gegeben: [{ ...leihe, id: 'fg-1', status: 'aktiv' }] };
  // What was typed on the page before is gone once it is left.
  await oeffnen('#/kontrollpapiere');
  await oeffnen('#/verleih');
  const haken = () =>
    [...wurzel.querySelectorAll<HTMLInputElement>('form [name=ausnahmen]:checked')].map(
      ({ value }) => value,
    );
  // The whole list is compared, so a tick at the manual would fail as well as a missing one at the
  // contract.
  await expect.poll(haken).toEqual([ids[1]]);
});

// Two lendings to the same person end on different days. The boat could join the longer one of the
// car, and the contract withheld with the boat must stay withheld there.
test('a vehicle that joins a later lending leaves out what it does in the running one', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const auto = await angelegt(tuer, 'auto', 'Golf');
  const vertrag = await idVon(
    tuer.dokumentAnlegen(boot, null, {
      ...{ quelle: 'link', art: 'sonstiges', link: 'https://example.org' },
      bezeichnung: 'Kaufvertrag',
    }),
  );
  const leihe = { ...ZEITRAUM, email: 'kim@example.org', status: 'aktiv' };
  // The boat's lending ends on 30.06., the car's on 30.07. Only the first names an exception, so a
  // tick on the page can come from nowhere else.
  const gegeben = [
    { ...leihe, id: 'fg-1', fahrzeugId: boot, name: 'Möwe', ausnahmen: [vertrag] },
    { ...leihe, id: 'fg-2', fahrzeugId: auto, name: 'Golf', bis: '2026-07-30' },
  ];
  dienst['/freigabe/liste'] = { ...LISTE, gegeben };
  await oeffnen('#/verleih');
  // Until the box is there the expression gives undefined, and the poll goes on.
  await expect
    .poll(() => wurzel.querySelector<HTMLInputElement>('[name=ausnahmen]')?.checked)
    .toBe(true);
});

// Takes one of two vehicles back from a lending while an invitation to somebody else is half
// typed.
test('what an owner took the tick from comes back, and what was typed elsewhere stays', async () => {
  const [boot, auto] = [
    await angelegt(tuer, 'motorboot', 'Möwe'),
    await angelegt(tuer, 'auto', 'Golf'),
  ];
  // The common `vorgang` makes one lending of the entries, which is why a single heading is
  // expected below.
  const verleih = { ...ZEITRAUM, vorgang: 'vg-1', email: 'kim@example.org', gastName: 'Kim' };
  // `papiere: null` on the boat brings the line that its papers are not transferred yet. The car
  // appears twice, once already withdrawn, and that entry must not be withdrawn again.
  dienst['/freigabe/liste'] = {
    ...LISTE,
    gegeben: [
      { ...verleih, id: 'fg-1', fahrzeugId: boot, name: 'Möwe', status: 'aktiv', papiere: null },
      { ...verleih, id: 'fg-2', fahrzeugId: auto, name: 'Golf', status: 'aktiv' },
      { ...verleih, id: 'fg-3', fahrzeugId: auto, name: 'Golf', status: 'widerrufen' },
    ],
  };
  await oeffnen('#/verleih');
  setze('#vl-email', 'ben@example.org');
  expect(texte('.verleihvorgang > h3')).toEqual(['An kim@example.org („Kim“)']);
  expect(texte('.verleihvorgang small')).toEqual(['Fahrzeug-Papiere: noch nicht übertragen.']);
  const zuruecknehmen = knopf('Fahrzeuge ohne Haken zurücknehmen');
  zuruecknehmen.click();
  // With all ticks still set there is nothing to take back, so the page asks for a tick to be
  // removed first.
  await expect.poll(() => texte('.verleihvorgang > .fehler')[0]).toMatch(/^Entferne zuerst/);
  finde('[name=verliehene][value="fg-2"]').click();
  zuruecknehmen.click();
  await expect.poll(() => wurzel.textContent).toContain('Wirklich zurücknehmen: Golf?');
  // The question was about another choice.
  finde('[name=verliehene][value="fg-2"]').click();
  // Setting the tick again withdraws the open question, so that a yes cannot hit a choice made
  // later.
  expect(wurzel.textContent).not.toContain('Wirklich zurücknehmen');
  finde('[name=verliehene][value="fg-2"]').click();
  // The button is still busy with the earlier press, so the test waits before it presses again.
  await expect.poll(() => zuruecknehmen.ariaBusy).toBeNull();
  zuruecknehmen.click();
  await expect.poll(() => texte('button')).toContain('Ja, zurücknehmen');
  knopf('Ja, zurücknehmen').click();
  await gemeldet('Das Fahrzeug ist zurück.');
  // Only the unticked entry is sent, neither the boat nor the car's withdrawn one.
  expect(gesendetes('/freigabe/widerrufen')).toEqual([{ id: 'fg-2' }]);
  // Withdrawing builds the page again, and the address typed into the other form must survive
  // that.
  expect(finde('#vl-email').value).toBe('ben@example.org');
});

// The car is first lent to Ben for the same days and is refused, then it is free and may join the
// boat.
test('a further vehicle joins a lending only when it is free', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const auto = await angelegt(tuer, 'auto', 'Golf');
  const verleih = { ...ZEITRAUM, email: 'kim@example.org', status: 'eingeladen' };
  const gegeben = [
    { ...verleih, id: 'fg-1', fahrzeugId: boot, name: 'Möwe' },
    { ...verleih, id: 'fg-2', fahrzeugId: auto, name: 'Golf', email: 'ben@example.org' },
  ];
  dienst['/freigabe/liste'] = { ...LISTE, gegeben };
  await oeffnen('#/verleih');
  // The button can be locked at first, so the test waits until it may be pressed.
  await expect.poll(() => knopf('Fahrzeug dazu').disabled).toBe(false);
  knopf('Fahrzeug dazu').click();
  await expect
    .poll(() => texte('.verleihvorgang > .fehler')[0])
    .toMatch(/^Das Fahrzeug ist vom 20\.06\.2026 bis 30\.06\.2026 schon an ben/);
  // Ben's lending goes from the list while the page stays open. The second press succeeds, so it
  // must have asked for the list anew.
  dienst['/freigabe/liste'] = { ...LISTE, gegeben: gegeben.slice(0, 1) };
  dienst['/freigabe/dazu'] = { ok: true, id: 'fg-3', eingeloest: true };
  knopf('Fahrzeug dazu').click();
  await gemeldet('Das Fahrzeug ist dazugekommen. Es erscheint bei der Person von selbst.');
  // One request for two presses: the refused one ended before anything was sent.
  expect(gesendetes('/freigabe/dazu')).toEqual([
    { freigabe: 'fg-1', fahrzeugId: auto, ausnahmen: [] },
  ]);
});

// Compares the buttons of six lendings, one for each status and one whose first day is still ahead
// on this device.
test('a borrower sees what each lending allows, and gives it back', async () => {
  const leihe = { ...ZEITRAUM, fahrzeugId: 'fz-1', name: 'Möwe', von: 'Anna', rechte: 'mitnutzen' };
  const status = ['eingeladen', 'wartet', 'planung', 'aktiv', 'abgelaufen'];
  // Gives fg-0 for "eingeladen" up to fg-4 for "abgelaufen". All began on 10.06., so the status
  // alone makes the difference between them.
  const erhalten = status.map((s, i) => ({ ...leihe, ab: '2026-06-10', id: `fg-${i}`, status: s }));
  // For the service tomorrow has begun, somewhere in the east.
  const morgen = { ...leihe, ab: '2026-06-16', id: 'fg-9', status: 'aktiv' };
  dienst['/freigabe/liste'] = { ...LISTE, erhalten: [...erhalten, morgen] };
  await oeffnen('#/verleih');
  const aktionen = [...wurzel.querySelectorAll('.verleihvorgang')].map((e) =>
    [...e.querySelectorAll('.knopf')].map((k) => k.textContent),
  );
  // In the order of the list. The last is "aktiv" but begins on 16.06., a day after today, and so
  // offers the same as the one in "planung".
  expect(aktionen).toEqual([
    [],
    ['Zurückgeben'],
    ['Ansehen und planen', 'In meiner Fahrzeugliste', 'Zurückgeben'],
    ['Öffnen', 'In meiner Fahrzeugliste', 'Zurückgeben'],
    [],
    ['Ansehen und planen', 'In meiner Fahrzeugliste', 'Zurückgeben'],
  ]);
  // The refusal must show at a lending, and at one alone.
  dienst['/freigabe/widerrufen'] = abgelehnt(429, 'Zu viele Versuche.');
  knopf('Zurückgeben').click();
  await expect
    .poll(() => texte('.verleihvorgang .fehler:not(:empty)'))
    .toEqual(['Zu viele Versuche.']);
});

// A code that is too short is refused in place; one of the right length reaches the service, which
// answers that the sign-in has ended.
test('a code that doesn’t fit stays in its field, and an ended sign-in leads to the account', async () => {
  await oeffnen('#/verleih');
  setze('#leih-code', 'ABC');
  knopf('Annehmen').click();
  await expect.poll(() => texte('#leih-code-fehler')[0]).toMatch(/^Der Code aus der E-Mail hat 10/);
  expect(finde('#leih-code').value).toBe('ABC');
  // Status 401 counts as an ended sign-in, so the page leads to the account instead of showing an
  // error at the field.
  dienst['/freigabe/annehmen'] = abgelehnt(401);
  // Small letters and a space are accepted: without the space these are the ten characters a code
  // needs.
  setze('#leih-code', 'abcde fghjk');
  knopf('Annehmen').click();
  await expect.poll(() => location.hash).toBe('#/konto');
  await oeffnen('#/konto');
  await gemeldet('Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.');
});

// The signed-in address is Anna's, while `datenVon` says that the data on this device are Kim's.
// The lending is accepted all the same, but the message must not promise an entry in the list
// here.
test('who borrows on somebody else’s device is not sent to a list that the vehicle never joins', async () => {
  await tuer.rcSchreiben({ datenVon: 'kim@example.org' });
  dienst['/freigabe/annehmen'] = { ok: true, id: 'fg-1' };
  await oeffnen('#/verleih');
  setze('#leih-code', 'abcde fghjk');
  knopf('Annehmen').click();
  await gemeldet(
    'Du hast den Verleih angenommen. In der Fahrzeugliste dieses Geräts steht das Fahrzeug nicht, denn hier liegen Daten eines anderen Kontos. Melde dich auf deinem eigenen Gerät mit deinem Konto an: Dort kommt es von selbst in die Liste.',
  );
  expect(texte('.verleihvorgang a')).not.toContain('In meiner Fahrzeugliste');
});

// The code is remembered together with the address of its page, and the test tells apart building
// that page again from leaving it.
test('a new control code stands until its owner goes on, and never again', async () => {
  await angelegt(tuer, 'motorboot', 'Möwe');
  // Without a zone the text is read as local time, so the page shows 12:00 wherever the test runs.
  const laeuftAb = new Date('2026-06-16T12:00').toISOString();
  dienst['/kontrolle/erstellen'] = { ok: true, id: 'ko-1', code: 'ABCDEFGH', laeuftAb };
  await oeffnen('#/kontrollpapiere');
  knopf('Code erzeugen').click();
  await expect.poll(() => texte('.kontrollcode')).toEqual(['ABCD-EFGH']);
  expect(wurzel.textContent).toContain('Gültig bis 16.06.2026, 12:00 Uhr. Er wird nur jetzt');
  // The link carries the code without its hyphen, and after it the address of the service.
  expect(finde('[aria-label="Link für die Kontrolle"]').value).toContain(
    '#/kontrolle/ABCDEFGH/http',
  );
  // New data from another device builds the page again.
  await oeffnen('#/kontrollpapiere');
  expect(texte('.kontrollcode')).toHaveLength(1);
  // Going to another address drops the code, and coming back does not bring it up again.
  await oeffnen('#/funktionen');
  await oeffnen('#/kontrollpapiere');
  expect(texte('.kontrollcode')).toEqual([]);
});

// Covers the three ways of `dienstSeite`: an answer after the limit, one in time for a page that
// already stands, and one for a page that has been left.
test('a network that hangs holds up no page, and its late answer fills only its own', async () => {
  const antworten: ((antwort: Antwort) => void)[] = [];
  // Each call leaves its resolver in `antworten`, so the test decides when the service answers.
  const spaet = () => new Promise<Antwort>((fertig) => antworten.push(fertig));
  dienst['/freigabe/liste'] = spaet();
  location.hash = '#/verleih';
  // Nothing has answered after the 1000 ms a new page waits, so the placeholder stands when this
  // returns.
  await zeige();
  expect(texte('main > .hilfe')).toEqual(['Wird geladen …']);
  antworten.shift()?.(LISTE);
  await expect.poll(() => texte('main h2')).toContain('Von mir geliehen');
  // An action that builds the page again takes nobody away from where he was.
  dienst['/freigabe/liste'] = new Promise((fertig) => setTimeout(fertig, 1500, LISTE));
  wurzel.style.minHeight = '3000px';
  scrollTo(0, 300);
  // The page already stands, so it waits up to 4000 ms. The answer after 1500 ms comes in time and
  // no placeholder appears; for a new page it would have been too late.
  await zeigeAnOrt();
  expect([scrollY, texte('main h2').length]).toEqual([300, 3]);
  wurzel.style.minHeight = '';

  dienst['/freigabe/liste'] = spaet();
  location.hash = '#/kontrollpapiere';
  await zeige();
  await oeffnen('#/funktionen');
  antworten.shift()?.(LISTE);
  await expect.poll(() => antworten).toEqual([]);
  // The placeholder is no longer in the document, so the late answer is dropped and changes
  // neither heading nor content.
  expect(texte('h1')).toEqual(['Funktionen']);
});
