import { expect, test, vi } from 'vitest';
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
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { eingabenBeobachten } from '../../kern/seiten/ablauf/eingabe.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { gepruefterOrt } from '../../orte/daten/beispiele/orte.ts';
import { fahrt, rechercheantwort, tuerMitDienst } from '../beispiele/recherche.ts';

/**
 * A function rather than a value, because the page is drawn anew between the steps; it can also be
 * handed to `expect.poll` as it is.
 */
const seitentext = () => finde('main').textContent ?? '';

// The day comes first on purpose: the later steps rely on the rules that its check has stored.
test('a day is checked, then its trip, and the answer is read with its verdict', async () => {
  const { tuer, reise, tagId } = await fahrt();
  neueSeiten(tuer);
  await oeffnen(`#/reisecheck/${reise.id}/tag/${tagId}`);
  expect(seitentext()).toContain('Herkunft der Orte: Start aus der Planung der Reise, Ziel aus');
  expect(texte('.leer')).toEqual(['Für diesen Tag gibt es noch keinen Check.']);
  await weiterMit('Jetzt online prüfen');
  await gemeldet(
    'Der Check ist gespeichert. 3 Regeln in Dänemark, Deutschland gespeichert (3 neu, 0 aktualisiert).',
  );
  // `textContent` joins neighbouring elements without a space, hence "prüfen1": the verdict ends
  // and the count begins.
  expect(seitentext()).toContain('Einiges ist noch zu prüfen1 zu prüfen, 1 erfüllt.');
  expect(texte('h2')).toContain('Wichtig (1)');

  // The check of a day does not count as one of the whole trip, so the list still says that there
  // is none.
  await oeffnen('#/reisecheck');
  expect(seitentext()).toContain('Noch kein Check');
  await oeffnen(`#/reisecheck/${reise.id}`);
  expect(texte('summary')).toContain('Dänemark (2)');
  expect(seitentext()).toContain('Hinweis: Maut: Keine Vignette nötig');
  expect(seitentext()).toContain('Wichtig: Abblendlicht auch am Tag');
  await weiterMit('Jetzt online prüfen');
  // The research for the trip brings the same rules again, so none is new and none is updated, and
  // the message says so instead of counting.
  await gemeldet(
    'Der Check ist gespeichert. Die gespeicherten Regeln sind schon auf dem Stand dieses Checks.',
  );
  expect(seitentext()).not.toContain('Seit diesem Check haben sich Daten geändert');
  await folge('Zurück');
  expect(seitentext()).toContain('Letzter Check: 15.06.2026, 12:00 Uhr');
  // An unknown check leaves the page of the trip standing with a notice; an unknown trip, below,
  // replaces the page altogether.
  await oeffnen(`#/reisecheck/${reise.id}/rc-fehlt`);
  expect(seitentext()).toContain('Diesen Check gibt es nicht.');
  await oeffnen('#/reisecheck/ak-fehlt');
  expect(texte('h1')).toEqual(['Aktivität nicht gefunden']);
});

/** A service whose research answers when the test says so; the application asks it other things too. */
function wartend(dienst: Awaited<ReturnType<typeof fahrt>>['dienst']) {
  const offen: ((antwort: unknown) => void)[] = [];
  // Only requests for a check wait. Everything else is answered at once with an empty object, so
  // that it neither holds up a page nor counts as a research.
  dienst.antwort = ({ pfad }) =>
    pfad.includes('/check/') ? new Promise((antworten) => offen.push(antworten)) : {};
  return offen;
}

test('a research that runs is known wherever its user goes, and cannot be started twice', async () => {
  const { tuer, reise, dienst } = await fahrt();
  const offen = wartend(dienst);
  neueSeiten(tuer);
  await oeffnen(`#/reisecheck/${reise.id}`);
  knopf('Jetzt online prüfen').click();
  // Waits until the request has really reached the service; before that there would be no answer
  // to release.
  await expect.poll(() => offen.length).toBe(1);
  await oeffnen('#/reisecheck');
  // The page is built from scratch here, so its buttons can know of the run only from the record
  // that outlives the page.
  await oeffnen(`#/reisecheck/${reise.id}`);
  expect(knopf('Jetzt online prüfen').disabled).toBe(true);
  expect(seitentext()).toContain('Der Dienst recherchiert im Internet.');
  // Runs are told apart by the message they show, so the research blocks only its own button, and
  // the stored check could be fetched meanwhile.
  expect(knopf('Gespeicherten Check holen').disabled).toBe(false);
  // An empty answer ends the run as a failure. The page on show must then free the button, put the
  // error in place and drop the message about the running research.
  offen[0]?.({});
  await expect.poll(() => knopf('Jetzt online prüfen').disabled).toBe(false);
  expect(seitentext()).toContain('Der Dienst hat nichts Brauchbares geantwortet.');
  expect(seitentext()).not.toContain('Der Dienst recherchiert im Internet.');
});

test('a research that ends shows its answer, but tears nobody out of a form or the cockpit', async () => {
  eingabenBeobachten();
  const { tuer, reise, dienst } = await fahrt();
  const offen = wartend(dienst);
  const antwort = { antwort: rechercheantwort({ requirement: 'Licht', area: 'Dänemark' }) };
  const recherche = vi.spyOn(tuer, 'reisecheckStarten');
  neueSeiten(tuer);
  // One whole round: starts a research, moves to `adresse`, does there what `dort` says, lets the
  // research end and returns the address at which the user finds himself afterwards.
  const enden = async (adresse: string, dort = () => {}) => {
    await oeffnen(`#/reisecheck/${reise.id}`);
    // Found by its position, not its text, so the step does not depend on the wording of the
    // button.
    finde('main button').click();
    await expect.poll(() => offen.length).toBe(1);
    await oeffnen(adresse);
    dort();
    // `pop` also empties the list, so that the next round can wait for a length of 1 again.
    offen.pop()?.(antwort);
    // The spy kept the promise that the page itself waits for. Awaiting it makes sure that the
    // research is over before the address is judged.
    await recherche.mock.results.at(-1)?.value;
    // What its end leads to follows in the same turn.
    await new Promise((weiter) => setTimeout(weiter));
    await zeige();
    return location.hash;
  };
  // On an ordinary page the user is taken to the finished check. The cockpit and a form with
  // something typed in it, in the two rounds below, keep him where he is.
  expect(await enden('#/stammdaten')).toMatch(/^#\/reisecheck\/.*\/rc-/);
  expect(await enden(`#/aktivitaet/${reise.id}/cockpit`)).toBe(`#/aktivitaet/${reise.id}/cockpit`);
  const formular = '#/personen/neu';
  expect(await enden(formular, () => setze('[name=bezeichnung]', 'Ole'))).toBe(formular);
  // Although the form was left alone, the outcome is not lost: it arrives as a message. It speaks
  // of rules that are already up to date because the earlier rounds stored them.
  await gemeldet(
    'Der Check ist gespeichert. Die gespeicherten Regeln sind schon auf dem Stand dieses Checks.',
  );
});

// Covers the gap between a changed address and the finished page: the hash already names the
// cockpit while the page before it is still standing.
test('a research that ends while the cockpit is on its way calls nobody back', async () => {
  const { tuer, reise, dienst } = await fahrt();
  const offen = wartend(dienst);
  const recherche = vi.spyOn(tuer, 'reisecheckStarten');
  neueSeiten(tuer);
  await oeffnen(`#/reisecheck/${reise.id}`);
  finde('main button').click();
  await expect.poll(() => offen.length).toBe(1);
  const bauen: (() => void)[] = [];
  // Bound before the spy replaces it, so that the held call can go on with the real work later.
  const zug = tuer.inEinemZug.bind(tuer);
  // Holds only the next call, the one with which the cockpit starts to load; later calls run as
  // usual.
  vi.spyOn(tuer, 'inEinemZug').mockImplementationOnce(async (arbeit) => {
    await new Promise<void>((fertig) => bauen.push(fertig));
    return zug(arbeit);
  });
  const cockpit = `#/aktivitaet/${reise.id}/cockpit`;
  location.hash = cockpit;
  // Not awaited here, since drawing cannot finish before the held call is released further down.
  const seite = zeige();
  await expect.poll(() => bauen.length).toBe(1);
  // The research ends exactly in the gap. Only after its consequences have had their turn is the
  // cockpit released.
  offen.pop()?.({ antwort: rechercheantwort({ requirement: 'Licht', area: 'Dänemark' }) });
  await recherche.mock.results.at(-1)?.value;
  await new Promise((weiter) => setTimeout(weiter));
  bauen.pop()?.();
  await seite;
  // Had the end of the research led to its check, the hash would now name that check.
  expect(location.hash).toBe(cockpit);
});

// The requirement has three parts between bars: name, amount and measure. One per person cannot be
// worked out without seats, so the first text says why; with 4 seats it becomes 1 × 4 = 4.
test('a boat learns what it lacks, enters it from there and needs not ask again', async () => {
  const { tuer, dienst, anfragen } = await tuerMitDienst();
  const anforderung = { subjectKey: 'vehicle', proofKey: 'Ausrüstung' };
  dienst.antwort = () => ({
    antwort: rechercheantwort({ ...anforderung, requirement: 'Rettungsweste | 1 | je Person' }),
  });
  const id = await biber(tuer);
  neueSeiten(tuer);
  await oeffnen(`#/fahrzeug/${id}`);
  await folge('Grundcheck öffnen');
  await weiterMit('Grundcheck starten');
  expect(seitentext()).toContain(
    '„Rettungsweste“: 1 je Person. Am Fahrzeug sind die Plätze nicht eingetragen, deshalb lässt sich die Menge nicht rechnen.',
  );
  // Changed past the pages, so the open page has to be drawn again by hand before it shows the new
  // comparison.
  gelungen(await tuer.fahrzeugAendern(id, { bezeichnung: 'Biber', plaetze: '4' }));
  await zeige();
  await folge('Als Komponente eintragen');
  // The form was filled from the address of the link. Nothing is typed before saving, so the
  // amount of 4 that is counted afterwards came along the same way.
  expect(finde('[name=bezeichnung]').value).toBe('Rettungsweste');
  await weiterMit('Speichern');
  // Saving leads back to the very check the user came from, without parameters left in the
  // address.
  expect(location.hash).toMatch(new RegExp(`^#/fahrzeug/${id}/grundcheck/rc-[^?]+$`));
  expect(seitentext()).toContain('„Rettungsweste“: 4 von 4 (1 je Person, 4 Plätze) eingetragen.');
  // Still the one request from the start: new entries are compared with the stored answer, without
  // asking the service again.
  expect(anfragen).toHaveLength(1);
});

// The check has to be made before the vehicle is given away, since afterwards the buttons are
// disabled, as the test goes on to show.
test('a vehicle that was given away keeps its checks, and says why it gets no new one', async () => {
  const { tuer, dienst } = await tuerMitDienst();
  dienst.antwort = () => ({ antwort: rechercheantwort({ requirement: 'Licht' }) });
  const id = await biber(tuer);
  gelungen(await tuer.grundcheckStarten(id));
  gelungen(await tuer.fahrzeugAbgeben(id, { datum: '2026-06-01', grund: 'verkauft' }));
  neueSeiten(tuer);
  await oeffnen(`#/fahrzeug/${id}/grundcheck`);
  expect(seitentext()).toContain('Dieses Fahrzeug ist abgegeben.');
  expect(seitentext()).toContain('Ergebnis vom 15.06.2026');
  const tasten = ['Grundcheck wiederholen', 'Gespeicherten Check holen'];
  // Both ways to a new check are closed, the stored one included.
  expect(tasten.map((text) => knopf(text).disabled)).toEqual([true, true]);
  expect(texte('main a')).not.toContain('ändern');
});

test('a name is confirmed and taken back on the line that it belongs to', async () => {
  const { tuer, dienst } = await tuerMitDienst();
  dienst.antwort = () => ({
    antwort: rechercheantwort({
      requirement: 'Schwimmhilfe | 1 | je Fahrzeug',
      subjectKey: 'vehicle',
      proofKey: 'Ausrüstung',
    }),
  });
  // The component bears a name unlike the requirement, so the two meet only once the user confirms
  // it.
  const id = await biber(tuer);
  gelungen(await tuer.komponenteAnlegen(id, null, 'sonstiges', { bezeichnung: 'Rettungsring' }));
  gelungen(await tuer.grundcheckStarten(id));
  neueSeiten(tuer);
  await oeffnen(`#/fahrzeug/${id}/grundcheck`);
  // Pressed with nothing chosen: the request to choose must appear, and nothing is written.
  knopf('Gleichsetzen').click();
  await expect.poll(seitentext).toContain('Bitte zuerst deine Bezeichnung aus der Liste wählen.');
  setze('.gleichsetzen select', 'Rettungsring');
  // A position other than the top, to show that drawing the page anew after the write does not
  // make it jump.
  scrollTo(0, 150);
  knopf('Gleichsetzen').click();
  await gemeldet('„Schwimmhilfe“ ist jetzt mit „Rettungsring“ gleichgesetzt.');
  await expect.poll(() => scrollY).toBe(150);
  expect(seitentext()).toContain('Gleichgesetzt mit „Rettungsring“ (von dir bestätigt).');
  knopf('Aufheben').click();
  await gemeldet('Die Zuordnung zu „Rettungsring“ ist aufgehoben.');
  // With the confirmation gone the point is missing again, which shows that the component had
  // counted only through it.
  expect(texte('.chip')).toContain('Fehlt');
});

test('without an account nothing can start, and the direct road is set up and tested', async () => {
  const { tuer, reise } = await fahrt();
  // Only the consent is withdrawn at first, while the account remains; that alone is enough to
  // disable the button.
  await tuer.reisecheckWiderrufen();
  neueSeiten(tuer);
  await oeffnen(`#/reisecheck/${reise.id}`);
  expect(knopf('Jetzt online prüfen').disabled).toBe(true);
  await folge('Zustimmung ansehen');
  knopf('Ich stimme zu').click();
  await gemeldet('Danke, die Zustimmung ist festgehalten.');
  expect(seitentext()).toContain('Du hast am 15.06.2026, 12:00 Uhr zugestimmt.');
  // Now the account goes as well. With neither account nor direct connection there is nothing to
  // consent to, so that button is disabled too until the address and password are saved.
  await tuer.rcSchreiben({ kontoToken: null });
  await tuer.reisecheckWiderrufen();
  await oeffnen('#/reisecheck/dienst/direkt');
  expect(knopf('Ich stimme zu').disabled).toBe(true);
  knopf('Speichern').click();
  await expect
    .poll(() => texte('.feld .fehler'))
    .toEqual([
      'Bitte die Adresse des Recherche-Dienstes eintragen.',
      'Bitte das Passwort für den Dienst eintragen.',
    ]);
  // The path at the end is there to be cut off: the field shows the address without it after
  // saving.
  setze('#rc-adresse', 'https://recherche.example/health');
  setze('#rc-passwort', 'geheim-123');
  knopf('Speichern').click();
  await gemeldet('Gespeichert.');
  expect(finde('#rc-adresse').value).toBe('https://recherche.example');
  // The stored password is not written back into the page; the field is empty again.
  expect(finde('#rc-passwort').value).toBe('');
  expect(knopf('Ich stimme zu').disabled).toBe(false);
});

// Takes a sound record and spoils it in many places at once: markup as text, a number for an
// explanation, null for names and service, a text for a list, and list entries that are null or no
// object. The pages have to draw all the same.
test('a stored check from elsewhere is drawn as text, and its sources lead only to the web', async () => {
  const { tuer, reise } = await fahrt();
  const { id } = gelungen(await tuer.reisecheckStarten(reise.id));
  const satz = await tuer.speicher.holen('reisechecks', id);
  const boese = '<img src=x onerror="window.boese=1">';
  const anforderung = { ...satz?.ergebnis.anforderungen[0], anforderung: boese, erklaerung: 7 };
  const quellen = [{ titel: boese, url: 'javascript:window.boese=1' }, null, 'x'];
  await tuer.speicher.speichern('reisechecks', {
    ...satz,
    namen: null,
    dienst: null,
    ergebnis: { warnungen: 'x', anforderungen: [{ ...anforderung, quellen }, null] },
  } as never);
  // `as never` above gets the record past the types, which would not allow such a shape.
  neueSeiten(tuer);
  await oeffnen(`#/reisecheck/${reise.id}`);
  expect(seitentext()).toContain(boese);
  // The markup was found as visible text just before; here it must not have become an element, and
  // no source may link to a script.
  expect(document.querySelector('img[src=x], a[href^="javascript"]')).toBeNull();
  // The list of trips reads the same record and must not fail on it either.
  await oeffnen('#/reisecheck');
  expect(texte('h1')).toEqual(['Reisecheck']);
});

/**
 * A boat with a home, which a Grundcheck needs to know its country. The order is fixed by the ids:
 * the place first, then the berth in it, then the boat assigned to that berth.
 */
async function biber(tuer: Daten): Promise<string> {
  const id = await angelegt(tuer, 'motorboot', 'Biber');
  const ortId = await gepruefterOrt(tuer, 'Kappeln');
  const standortId = await idVon(tuer.standortAnlegen(ortId, { bezeichnung: 'Steg 3' }));
  gelungen(await tuer.fahrzeugStandortSetzen(id, standortId));
  return id;
}
