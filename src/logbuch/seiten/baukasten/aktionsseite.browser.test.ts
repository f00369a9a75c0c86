/*
 * Runs the pages of an event through the browser: tapping a button, answering its questions,
 * reading the results, and correcting them later. Each test builds its own trip, whose `tuer` is
 * the data access behind the pages, so a test can store something directly and then look at what
 * the page makes of it. The helpers share the one page on screen, so a form has to be open before
 * it is filled in or saved.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import {
  absenden,
  ausfuellen,
  fakt,
  finde,
  folge,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  weiterMit,
  wurzel,
} from '../../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import * as Segeln from '../../../cockpit/regeln/segeln/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { tankMit } from '../../../zaehler/daten/beispiele/boot.ts';
import { toern } from '../../daten/baukasten/beispiele/toern.ts';

type Toern = Awaited<ReturnType<typeof toern>>;

/**
 * The pages are set up on the trip's data first, then the tap stores the event, and its identifier
 * gives the address to open. `bau` is either the name of a ready composition or the questions and
 * effects themselves.
 */
async function nachDemTipp(t: Toern, name: string, bau: string | Rohwerte): Promise<string> {
  neueSeiten(t.tuer);
  const id = await t.tippen(name, bau);
  await oeffnen(`#/aktivitaet/${t.aktivitaetId}/cockpit/aktion/${id}`);
  return id;
}

/** Saves the answers and gives the lines of „Das hat die App getan“. */
async function getan(werte: Record<string, string>): Promise<string[]> {
  ausfuellen(werte);
  knopf('Speichern').click();
  // Saving is asynchronous, so the heading is waited for. It belongs to the page of results, so
  // this helper does not suit answers that lead straight back with a message.
  await expect.poll(() => texte('h2')).toContain('Das hat die App getan');
  return texte('.block li');
}

/**
 * Joins the error box with the marked fields, so that a test can check the wording and the field
 * it stands at in one string. The form stays open with its answers, ready for another try.
 */
async function abgelehnt(werte: Record<string, string>): Promise<string> {
  ausfuellen(werte);
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehlerkasten')).toHaveLength(1);
  return texte('.fehlerkasten, .hat-fehler').join();
}

test('an event shows what its cost post says now, and asks about it when the event is hidden', async () => {
  const t = await toern();
  const id = await t.tippen('Maut', { fragen: ['betrag'], wirkungen: ['kosten'] });
  // The event is answered with 45 and the cost post changed to 54 afterwards. The two now differ,
  // which shows that the page reads the amount from the post.
  gelungen(await t.tuer.ereignisAblaufAusfuehren(id, { betrag: '45' }));
  const [posten] = await t.tuer.kostenListe(null);
  const { objekt, aktuell } = posten ?? expect.unreachable();
  gelungen(await t.tuer.kostenAendern(objekt.id, { ...aktuell.werte, betrag: '54' }));
  neueSeiten(t.tuer);
  await oeffnen(`#/ereignis/${id}`);
  expect([fakt('Betrag'), texte('.hinweis li')]).toEqual(['54,00 €', []]);
  await oeffnen(`#/ereignis/${id}/aendern`);
  // Hiding the event leaves its cost post visible, hence the hint with 54,00 €. Once the post is
  // hidden as well, the hint has to be gone.
  await absenden({ ausgeblendet: 'ja' });
  expect(texte('.hinweis li')).toEqual([expect.stringContaining(': 54,00 € am ')]);
  knopf('Kosten auch ausblenden').click();
  await expect.poll(() => fakt('Betrag')).toBe('54,00 € (ausgeblendet)');
  expect(texte('.hinweis li')).toEqual([]);
});

test('a refuelling is booked, told once, and changed together with its cost', async () => {
  const id = await nachDemTipp(await toern(), 'Tanken', 'tanken');
  // 40 l at 1,799 € make 71,96 €. The level of 70 l after 40 l means that the tank held 30 l
  // before.
  expect(await getan({ menge: '40', literpreis: '1,799', voll: 'nein' })).toEqual([
    'Wo und Wann: gespeichert.',
    'Tanken: Betrag 71,96 €, Tank, Menge gespeichert. Kostenposten „Treibstoff und Energie“ angelegt.',
    'Füllstand Diesel: 70 l (nur gerechnet).',
  ]);
  // The same address again: the results were collected by the first showing, so the form appears
  // with its note about the booking.
  await oeffnen(location.hash);
  expect(wurzel.textContent).toContain('Das Tanken ist schon verbucht.');

  await oeffnen(`#/ereignis/${id}/tanken`);
  // The correction starts from the level before the refuelling: 30 l + 30 l = 60 l, and 30 × 1,799
  // € = 53,97 €.
  await absenden({ menge: '30' });
  expect(texte('.meldung')).toEqual([
    'Der Tankvorgang ist geändert. Füllstand danach: 60 l. Alles danach ist neu gerechnet. Der Kostenposten steht jetzt bei 53,97 €.',
  ]);
  expect(texte('dd')).toEqual(
    expect.arrayContaining(['Diesel (Diesel)', '30 l', '1,799 €/l', '60 l']),
  );
});

test('the message names the kind of cost that was entered', async () => {
  const t = await toern();
  const tankId = await t.einbauen('tank', 'Wasser', tankMit('Frischwasser', 100, 20));
  await nachDemTipp(t, 'Versorgen', 'versorgung');
  // Operation and tank are chosen before the rest, because both redraw the form and decide which
  // fields it has.
  ausfuellen({ vorgangId: 'frischwasser', tankId });
  expect((await getan({ menge: '50', betrag: '3', voll: 'nein' })).join()).toContain(
    'Kostenposten „Wasserzuschlag“ angelegt.',
  );
});

test('the fields follow action and tank, and only what is shown is booked', async () => {
  const t = await toern();
  // A bottle of 20 l with 2 l left in it; both numbers come back below as the level after the swap
  // and after its withdrawal.
  const gas = await t.einbauen('tank', 'Flasche', tankMit('Gas (Flüssiggas)', 20, 2));
  const id = await nachDemTipp(t, 'Versorgen', 'versorgung');
  // Nothing says yet what is being done with the tank, so the answers are refused. The quantity 0
  // and the `ja` for full stay typed in, which matters for the swap further down.
  expect(await abgelehnt({ tankId: gas, menge: '0', voll: 'ja' })).toContain(
    'Bitte wählen, was es ist.',
  );
  ausfuellen({ mengeEinheit: 'kg' });
  expect([finde('[name=stoff]').value, texte('label').join()]).toEqual([
    'Gas (Flüssiggas)',
    expect.stringContaining('Preis je kg'),
  ]);
  // Choosing the bottle swap removes the fields for quantity and full, although both were filled
  // in before.
  ausfuellen({ vorgangId: 'gasflasche' });
  expect(wurzel.querySelector('[name=menge], [name=voll]')).toBeNull();
  expect(await getan({ literpreis: '29,90' })).toContain(
    'Füllstand Flasche: 20 l (neue Flasche, voll).',
  );
  // The 0 typed earlier must not reach the event. The price of the bottle is the whole amount,
  // with no quantity to multiply by.
  expect(await t.werteVon(id)).not.toHaveProperty('menge');
  expect(await t.werteVon(id)).toMatchObject({ betrag: 29.9 });

  await oeffnen(`#/ereignis/${id}/tanken`);
  await absenden({ literpreis: '31,90' });
  expect([fakt('Preis der Flasche'), fakt('Betrag')]).toEqual(['31,90 €', '31,90 €']);
  await oeffnen(`#/ereignis/${id}/tanken`);
  // Withdrawing keeps the event but takes back its effect: the level returns from 20 l to 2 l and
  // the cost post drops to zero.
  await weiterMit('Der Tausch stimmt nicht: zurücknehmen');
  await gemeldet(
    'Der Tausch zählt nicht mehr, und der Tank hat wieder den Stand davor. Der Kostenposten steht jetzt bei 0,00 €.',
  );
  expect(fakt('Füllstand danach')).toBe('2 l');
  await oeffnen(`#/ereignis/${id}/tanken`);
  // Counting again restores the price of 31,90 € without its being typed once more, and still
  // without a quantity.
  await weiterMit('Der Tausch stimmt doch: wieder zählen');
  await gemeldet('Der Tausch zählt wieder. Der Kostenposten steht jetzt bei 31,90 €.');
  expect([fakt('Füllstand danach'), fakt('Menge')]).toEqual(['20 l', undefined]);

  await oeffnen(`#/ereignis/${id}/tanken`);
  await weiterMit('Der Tausch stimmt nicht: zurücknehmen');
  await oeffnen(`#/ereignis/${id}/tanken`);
  // The price is changed while the swap does not count. It has to be kept, so that counting again
  // brings 27,50 € and not the former 31,90 €.
  await absenden({ literpreis: '27,50' });
  await oeffnen(`#/ereignis/${id}/tanken`);
  await weiterMit('Der Tausch stimmt doch: wieder zählen');
  await gemeldet('Der Tausch zählt wieder. Der Kostenposten steht jetzt bei 27,50 €.');
});

test('a text alone leads back to the trip with a message', async () => {
  const t = await toern();
  // Neither question books anything, so there is no page of results and the way leads back to the
  // trip.
  await nachDemTipp(t, 'Notiert', { fragen: ['text', 'foto'] });
  await absenden({ text: 'Delfine' });
  expect([location.hash, ...texte('.meldung')]).toEqual([
    `#/aktivitaet/${t.aktivitaetId}`,
    'Notiert: Text gespeichert.',
  ]);
});

test('a text of several lines keeps them', async () => {
  const t = await toern();
  const id = await nachDemTipp(t, 'Notiert', { fragen: ['text', 'betrag'] });
  // Stored directly with a line break. The form then sends the text along with the amount, so the
  // break has to survive being shown and read back.
  await t.tuer.ereignisAktionSpeichern(id, { text: 'Delfine\nan Backbord' });
  await oeffnen(location.hash);
  await absenden({ betrag: '5' });
  expect(await t.werteVon(id)).toMatchObject({ text: 'Delfine\nan Backbord', betrag: 5 });
});

test('a refuelling that was entered later gets its tank and quantity from its own page', async () => {
  const t = await toern();
  neueSeiten(t.tuer);
  // The later entry picks its kind by name, and this tap makes sure that „Tanken“ is among the
  // kinds.
  await t.tippen('Tanken', 'tanken');
  const [tag] = (await t.tuer.logbuchLaden(t.aktivitaetId))?.abschnitte ?? [];
  await oeffnen(`#/tagesabschnitt/${tag?.objekt.id}/nachtragen`);
  const arten = await t.tuer.ereignisartenListe();
  const artId = arten.find(({ aktuell }) => aktuell.werte.bezeichnung === 'Tanken')?.objekt.id;
  await absenden({ artId: artId ?? '', zeit: '10:30' });
  const ereignis = location.hash;
  await oeffnen(finde<HTMLAnchorElement>(`a[href="${ereignis}/fragen"]`).hash);
  expect(await getan({ menge: '40', betrag: '70', voll: 'nein' })).toContain(
    'Füllstand Diesel: 70 l (nur gerechnet).',
  );
  // Opened from the event, the page leads back to the event and not to the cockpit, and the link
  // to the questions is gone once they are answered.
  await oeffnen(finde<HTMLAnchorElement>('.leiste a').hash);
  expect(location.hash).toBe(ereignis);
  expect(wurzel.querySelector(`a[href="${ereignis}/fragen"]`)).toBeNull();
  expect(texte('dd')).toContain('70 l');
});

test('an event leads to the question which sail was set until somebody has said it', async () => {
  const t = await toern();
  neueSeiten(t.tuer);
  const bau = { fragen: ['segel', 'wind'], wirkungen: ['segelGesetzt'] };
  const ohneSegel = await t.tippen('Segel setzen', bau);
  await oeffnen(`#/ereignis/${ohneSegel}`);
  // The kind asks for sails, but the boat has none yet, so there is nothing to lead to.
  expect(texte('a')).not.toContain('Fragen beantworten');
  for (const name of ['Groß', 'Fock']) await t.einbauen('segel', name);
  const id = await t.tippen('Segel setzen', bau);
  await oeffnen(`#/ereignis/${id}`);
  await folge('Fragen beantworten');
  // One sail is ticked and the wind left open. That is enough for the link to disappear.
  finde('[name=segelIds]').click();
  await absenden({});
  expect(location.hash).toBe(`#/ereignis/${id}`);
  expect(texte('a')).not.toContain('Fragen beantworten');
});

test('a target is handed to the navigation, and its line stays out of the text field', async () => {
  // Keeps a real window from opening. The restoring is registered at once, so it also happens when
  // an expectation fails.
  const fenster = vi.spyOn(window, 'open').mockReturnValue(null);
  onTestFinished(() => fenster.mockRestore());
  await nachDemTipp(await toern(), 'Navi', { fragen: ['text', 'ziel'], wirkungen: ['navi'] });
  await getan({ text: 'Weiter', ziel: 'Hafen Kiel' });
  expect(fenster).toHaveBeenCalledExactlyOnceWith(
    expect.stringMatching(/=Hafen%20Kiel$/),
    '_blank',
    'noopener,noreferrer',
  );
  // The second visit fills the field from the stored event, where the navigation's line must not
  // have been mixed into the text.
  await oeffnen(location.hash);
  expect(finde('[name=text]').value).toBe('Weiter');
});

test('a new target place is asked for in the form, and refused at its name', async () => {
  await nachDemTipp(await toern(), 'Los', 'ablegen');
  ausfuellen({ zielOrtId: '__neu' });
  // A name without a position is refused, and the refusal stands at the name, since that is the
  // field on screen for a new place. The next call adds the position to the same open form.
  expect(await abgelehnt({ neuerOrtName: 'Kiel' })).toMatch(/Name des neuen Ortes.*eine Position/);
  expect(await getan({ neuerOrtBreite: '54,32', neuerOrtLaenge: '10,14' })).toContain(
    'Neuer Ort „Kiel“ angelegt.',
  );
});

test('switching on asks for the source of the current', async () => {
  const t = await toern();
  const verbraucher = await t.einbauen('heizung', 'Heizung', {
    verbraucher: 'ja',
    stoff: 'Strom',
    spannung: '220/230/240 V',
  });
  await nachDemTipp(t, 'Heizung an', 'heizungAn');
  // The consumer comes first, because changing it clears the source of current.
  ausfuellen({ verbraucher });
  expect(await getan({ stromQuelle: 'landstrom' })).toContain('Heizung läuft seit 11:00 Uhr.');
});

test('a stay goes on to the form of its visit', async () => {
  const t = await toern();
  // No form of questions appears here: the page forwards by itself, and the address carries the
  // event and where to return to.
  const id = await nachDemTipp(t, 'Rast', 'aufenthalt');
  expect(location.hash).toBe(
    `#/aktivitaet/${t.aktivitaetId}/besuch/neu?ereignis=${id}&von=cockpit`,
  );
});

test('a sail whose state is not known yet gets it in the open form', async () => {
  const t = await toern();
  const segelId = await t.einbauen('segel', 'Genua');
  const offen = Segeln.segelLage([segelId], [], '2026-06-15');
  // One answer only: the page first reads an unknown state, and the second reading, after the
  // older logbooks are in, gets the real one. It has to be in place before the page opens.
  vi.spyOn(t.tuer, 'segelLage').mockResolvedValueOnce(offen);
  await nachDemTipp(t, 'Segel bergen', { fragen: ['segel'], wirkungen: [] });
  await expect.poll(() => texte('.mehrfach label')).toEqual(['Genua (geborgen)']);
});
