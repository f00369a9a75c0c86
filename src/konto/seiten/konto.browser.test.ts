/*
 * Runs real pages in the browser over a stubbed service and checks what the user reads after late
 * answers, expired sign-ins and a change of account. Each test gives its answers by URL path,
 * opens pages by their hash, clicks, and waits for the text. The first test signs in through the
 * form; the others store `ANNA` directly. Answers held back in a promise let a test leave a page
 * while its work is still going on.
 */
import { expect, test } from 'vitest';
import {
  finde,
  folge,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  weiterMit,
} from '../../anwendung/beispiele/seiten.ts';
import { neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import { autoSeiteErneuern } from '../../kern/seiten/ablauf/zyklus.ts';

/**
 * Serves both as the answer to a correct code and as a stored sign-in. The id 'dr-9' comes back as
 * `raum` in the test on what a device has fetched.
 */
const ANNA = { ok: true, token: 'zeichen', email: 'anna@example.org', datenraum: { id: 'dr-9' } };

/** All pages over a service that answers each call as told, and any other with a plain yes. */
function mitDienst(antworten: Readonly<Record<string, () => unknown>>) {
  const geheimfach = offenesFach();
  // Only the path picks the answer, so a test can change the address of the service without losing
  // its stubs. Answers are functions called once per request, which lets them wait, fail or change
  // from call to call.
  const kontoAnfrage = async (url: string) =>
    (antworten[new URL(url).pathname] ?? (() => ({ ok: true })))();
  return neueSeiten(neueTuer(undefined, { geheimfach, kontoAnfrage }));
}

test('who leaves the page while his code is checked is signed in on it when he is back', async () => {
  // Replaced by the resolver once the request arrives, so the test decides when the check of the
  // code ends.
  let fertig: (antwort: unknown) => void = () => {};
  mitDienst({
    '/konto/code-pruefen': () =>
      new Promise((antworten) => {
        fertig = antworten;
      }),
  });
  await oeffnen('#/konto');
  setze('#ko-mail-c', ANNA.email);
  knopf('Code schicken').click();
  await expect.poll(() => texte('h2')).toContain('Code eingeben');
  setze('#ko-code', '123456');
  knopf('Bestätigen').click();
  await oeffnen('#/einstellungen');
  await oeffnen('#/konto');
  // Answered only now, when the account page stands for the second time. The elements of the click
  // are gone, so the result has to reach the page that replaced them.
  fertig(ANNA);
  await gemeldet('Du bist angemeldet.');
  expect(texte('h2')).toContain('Angemeldet');
});

test('a sign-in that turns out to be over while the page stands leads to a new one', async () => {
  // The rejection is made anew within the call. One created beforehand would count as unhandled
  // until somebody asked for it.
  const abgelaufen = () => Promise.reject(Object.assign(new Error('Abgelaufen.'), { status: 401 }));
  const tuer = mitDienst({ '/abgleich/stand': abgelaufen });
  await tuer.kontoAnmeldungMerken(ANNA);
  await oeffnen('#/konto');
  knopf('Jetzt abgleichen').click();
  await gemeldet('Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.');
  expect(texte('h2')).toContain('Anmelden');
});

test('that a lost device is signed out stays told when new data arrives', async () => {
  // `eigenes` has to be false, since the row of the device in use has no button to click.
  const handy = { kennung: 'h', name: 'Handy', erstelltAm: '', laeuftAb: '', eigenes: false };
  const tuer = mitDienst({
    '/konto/geraete': () => ({ ok: true, geraete: [handy] }),
    '/konto/geraet-abmelden': () => ({
      ok: true,
      passwortEntfernt: true,
      weitereAbgemeldet: true,
    }),
  });
  await tuer.kontoAnmeldungMerken(ANNA);
  await oeffnen('#/konto');
  // The list comes after the page, so the click has to wait for its button.
  await expect.poll(() => texte('li button')).toContain('Abmelden');
  finde('li button').click();
  const gesagt =
    'Das Gerät Handy ist abgemeldet. Abgemeldet sind auch alle anderen Geräte, die mit dem Passwort angemeldet waren. Auch das Passwort deines Kontos gilt nicht mehr. Zum Anmelden bekommst du einen Code per E-Mail.';
  await gemeldet(gesagt);
  // The refresh must not wipe the message, which is why the same text is expected once before and
  // once after it.
  await autoSeiteErneuern();
  await gemeldet(gesagt);
});

test('from an address at which nobody can sign in there is a way back', async () => {
  const tuer = mitDienst({});
  await tuer.kontoAnmeldungMerken(ANNA);
  // The role opens the first visit to '#/entwickler', which happens while signed in and still at
  // the fixed address.
  await tuer.rcSchreiben({ rolle: 'entwickler' });
  await oeffnen('#/entwickler');
  setze('#ko-dienst', 'https://vertippt.example.org');
  knopf('Speichern').click();
  await gemeldet('Gespeichert. Weil die Adresse eine andere ist, bist du hier abgemeldet.');
  await oeffnen('#/konto');
  // The account page draws this link just for someone who is signed out and has an address of his
  // own, which is the state that saving has led to.
  await folge('Adresse ändern');
  await weiterMit('Feste Adresse wieder einsetzen');
  await gemeldet('Die feste Adresse gilt wieder.');
  expect(await tuer.kontoEinstellung()).toMatchObject({ eigeneAdresse: false });
});

test('before the data of one account goes into another the page asks, and the safe answer comes first', async () => {
  const tuer = mitDienst({ '/abgleich/stand': () => ({ ok: true, epoche: 'e', seq: 0 }) });
  await tuer.kontoAnmeldungMerken(ANNA);
  await oeffnen('#/auswahl');
  // Created while Anna is signed in, so that it counts as her data once Ben signs in below.
  await tuer.personAnlegen({ bezeichnung: 'Anna' });
  await oeffnen('#/auswahl');
  expect(texte('.hinweis').join()).toContain('hat noch nicht begonnen');
  // Another address and another data space make this a second account, though the token is the
  // same.
  const ben = { ...ANNA, email: 'ben@example.org', datenraum: { id: 'dr-10' } };
  await tuer.kontoAnmeldungMerken(ben);
  await oeffnen('#/konto');
  expect(texte('h2')).toContain('Hier liegen die Daten von anna@example.org');
  expect(texte('button')).not.toContain('Jetzt abgleichen');
  // The position is what is tested: the answer that leaves all data as it is has to be the first
  // button.
  expect(texte('.block button')[0]).toBe('Abmelden und alles so lassen');
  expect(texte('.block a')).toContain('Daten auf diesem Gerät löschen');
  // With this entry the device holds data of both, which is why the heading for Anna further down
  // says 'auch'.
  await tuer.personAnlegen({ bezeichnung: 'Ben' });
  knopf('Abmelden und alles so lassen').click();
  await gemeldet('Du bist abgemeldet. Deine Daten auf diesem Gerät sind unverändert.');
  // Nobody is told to delete what is his own.
  await tuer.kontoAnmeldungMerken(ANNA);
  await oeffnen('#/konto');
  expect(texte('h2')).toContain('Hier liegen auch Daten von ben@example.org');
  expect(texte('.block a')).not.toContain('Daten auf diesem Gerät löschen');
});

test('a device that has fetched nothing yet says so before the service deletes what may lie only there', async () => {
  const tuer = mitDienst({ '/abgleich/stand': () => ({ ok: true, epoche: 'e', seq: 0 }) });
  await tuer.kontoAnmeldungMerken(ANNA);
  // Opens the page anew on every call and waits until no late part reads 'Wird gelesen …', as
  // warnings that come after the page would be missed otherwise. Polling it repeats the whole
  // visit.
  const warnungen = async () => {
    await oeffnen('#/konto');
    await expect.poll(() => texte('.nachgereicht')).not.toContain('Wird gelesen …');
    return texte('details .hinweis');
  };
  await expect.poll(warnungen).toHaveLength(2);
  expect((await warnungen()).join()).toContain('hat noch nicht geholt, was in deinem Konto liegt');
  const letzter = tuer.jetzt();
  // Now the device has a record of an exchange just made, with the epoch 'e' that the service
  // reports and the data space of `ANNA`. With that the warnings have to disappear.
  await tuer.rcSchreiben({ abgleich: { epoche: 'e', seit: 0, letzter, raum: 'dr-9' } });
  await expect.poll(warnungen).toEqual([]);
});

test('an owner who opens no page about lendings still plans nothing into the days that are lent', async () => {
  const leihe = { id: 'fr-1', fahrzeugId: 'fz-1', email: 'kim@example.org', status: 'aktiv' };
  // The span is wide so that `tuer.heute()` falls into the lent days.
  const gegeben = [{ ...leihe, ab: '2026-01-01', bis: '2099-12-31' }];
  const tuer = mitDienst({ '/freigabe/liste': () => ({ ok: true, gegeben, erhalten: [] }) });
  await tuer.kontoAnmeldungMerken(ANNA);
  // No page is opened in this test, so the event has to set off the fetching of the lendings; the
  // poll below waits for the result.
  window.dispatchEvent(new Event('online'));
  const heute = { fahrzeugId: 'fz-1', vonDatum: tuer.heute(), bisDatum: null };
  await expect.poll(() => tuer.verleihSperre(heute)).toContain('kim@example.org');
});

test('who leaves the page while it works hears what became of it, and the menu does not send him back', async () => {
  let antworten: (antwort: unknown) => void = () => {};
  // Only the resolver of the latest request is kept, so a held answer has to be released before
  // another one is held.
  const warten = () => new Promise((fertig) => (antworten = fertig));
  let stand: () => unknown = warten;
  const tuer = mitDienst({
    '/abgleich/stand': () => stand(),
    '/abgleich/senden': () => ({ ok: true, angenommen: [] }),
    '/abgleich/aenderungen': () => ({ ok: true, eintraege: [], bis: 0, seq: 0 }),
    '/datei/liste': () => ({ ok: true, dateien: [] }),
    '/konto/loeschen': warten,
  });
  await tuer.kontoAnmeldungMerken(ANNA);
  const gehen = async (text: string) => {
    knopf(text).click();
    await oeffnen('#/auswahl');
  };
  await oeffnen('#/konto');
  await tuer.personAnlegen({ bezeichnung: 'Anna' });
  await gehen('Jetzt abgleichen');
  // While the exchange runs the menu must not invite to start it. After the failure below the same
  // hint has to be back.
  expect(texte('.hinweis').join()).not.toContain('Jetzt abgleichen');
  antworten({ ok: false });
  const unten = () => document.getElementById('kurzmeldung')?.textContent;
  await expect.poll(unten).toBe('Das hat nicht geklappt. Der Dienst hat nicht geantwortet.');
  await oeffnen('#/auswahl');
  expect(texte('.hinweis').join()).toContain('Jetzt abgleichen');
  await oeffnen('#/konto');
  await gehen('Jetzt abgleichen');
  expect(texte('main p').join()).toContain('sind deine Daten weg.');
  // Swapped before the held request is released, so that later requests are answered at once. The
  // held one still hangs on its old promise and gets the same reply by hand.
  stand = () => ({ ok: true, epoche: 'e', seq: 0 });
  antworten(stand());
  await expect.poll(() => texte('main p').join()).toContain('was beim Dienst liegt.');
  await oeffnen('#/konto');
  setze('#ko-loesch', 'LÖSCHEN');
  await gehen('Konto beim Dienst löschen');
  // A promise resolved with a rejected one is rejected too, so the deletion ends like a lost
  // connection and not like a refusal.
  antworten(Promise.reject(new Error('Kein Netz.')));
  await expect.poll(unten).toContain('Das hat nicht geklappt. Keine Verbindung zum Dienst.');
});
