/*
 * Tests the exchange of data between devices through a service that Testnetz plays. Each test
 * starts with two fresh devices, a and b, which share a clock; some add a third one, c, often
 * without a keyword. Most tests write on one device, run the exchange with ab or beide, and then
 * look at what the devices or the service hold. Failures are played by replacing dienst.stoerung,
 * which stands between a request and its answer, or a method of a device's store. Such a hook
 * stays in place until a test puts the old behaviour back.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neuePerson } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { gepruefterOrt, WESTEN } from '../../orte/daten/beispiele/orte.ts';
import * as Abgleich from '../regeln/abgleich.ts';
import { Testnetz } from './beispiele/dienst.ts';

let dienst: Testnetz;
/**
 * Both devices read this one clock, so moving it between two writes makes clear which is the
 * later.
 */
let uhr: Uhr;
let a: Daten;
let b: Daten;
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
  uhr = new Uhr();
  a = await dienst.geraet({ uhr });
  b = await dienst.geraet({ uhr });
});
afterEach(() => dienst.beenden());

// The private values must arrive readable on b while the texts held by the service show neither of
// them. A further run with nothing new must not even make a sending request.
test('what is entered on one device stands on the other, with its private values', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  expect(await a.abgleichUebersicht()).toMatchObject({ letzter: null, geloescht: 0 });
  expect(await ab(a)).toMatchObject({ geholt: 0, konflikte: 0 });
  expect((await dienst.texte()).join()).not.toMatch(/0431 1|seekrank/);
  expect(await ab(b)).toMatchObject({ gesendet: 0, konflikte: 0, verschlossen: 0 });
  expect((await b.fahrzeugLaden(boot))?.aktuell.werte).toMatchObject({ bezeichnung: 'Möwe' });
  expect(await werteVon(b, anna)).toMatchObject({ telefon: '0431 1', notiz: 'seekrank' });
  // Emptying the list in place leaves only the requests of the next run to be checked.
  dienst.anfragen.length = 0;
  expect(await ab(a)).toMatchObject({ gesendet: 0, geholt: 0 });
  expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
  await neuePerson(a, 'Ben');
  // One new person leaves two things to send.
  expect(await a.abgleichUebersicht()).toMatchObject({ offen: 2, geloescht: 0, ohneWort: 0 });
});

// The two pictures have the same id but different bytes, which would count as a clash for
// something typed by hand.
test('a map that both devices have drawn of a trip is nothing to decide', async () => {
  for (const tuer of [a, b]) {
    const bytes = new TextEncoder().encode(tuer === a ? 'Karte' : 'Karte mit Küste');
    await tuer.kartenbildSichern('ak-1', null, bytes);
  }
  await beide();
  for (const tuer of [a, b]) expect(await tuer.abgleichKonflikte()).toEqual([]);
});

test('both names of a boat stay in its history, and the later one counts', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  await beide();
  await umbenennen(a, boot, 'Möwe A');
  // Without this minute both names would carry the same time and neither would be the later one.
  uhr.weiter({ minuten: 1 });
  await umbenennen(b, boot, 'Möwe B');
  await beide();
  for (const tuer of [a, b]) {
    const namen = (await tuer.fahrzeugLaden(boot))?.verlauf.map((s) => s.eintrag.werte);
    // The history runs from newest to oldest, and the list must match in length too, so neither
    // name may be lost or doubled.
    expect(namen).toMatchObject(
      ['Möwe B', 'Möwe A', 'Möwe'].map((bezeichnung) => ({ bezeichnung })),
    );
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
});

// Both devices create the same suggested kinds on their own, so each kind exists twice once they
// meet. The doubles must merge, and a quick button set on b must still find its kind afterwards.
test('kinds that both devices had made before they met are offered once, and keep their buttons', async () => {
  for (const tuer of [a, b]) {
    await tuer.ereignisartenAusVorschlaegen();
    await tuer.aktivitaetsartenAusVorschlaegen();
    uhr.weiter({ minuten: 1 });
  }
  const { angebot } = await b.schnellknoepfeFuerFahrzeugart('motorboot');
  const stoerung = angebot.ereignisse.find(({ name }) => name === 'Störung');
  gelungen(await b.schnellknoepfeSetzen('motorboot', [stoerung?.key]));
  const [ausfahrt] = await b.aktivitaetsartenListe();
  const eigene = { bezeichnung: 'Ausfahrt', zuordnung: { segelboot: 'ja' } };
  // This change makes the kind on b differ from the untouched one on a, so the two may not be
  // merged.
  gelungen(await b.aktivitaetsartAendern(ausfahrt?.objekt.id ?? '', eigene));
  await beide();
  for (const tuer of [a, b]) {
    const ereignisse = (await tuer.ereignisartenFuerFahrzeugart()).map(nameVon);
    expect(ereignisse).toEqual([...new Set(ereignisse)]);
    const aktivitaeten = (await tuer.aktivitaetsartenListe()).filter(istSichtbar).map(nameVon);
    // One that its user has changed is another one.
    expect(aktivitaeten).toEqual(['Ausfahrt', ...new Set(aktivitaeten)]);
  }
  const { knoepfe } = await b.schnellknoepfeFuerFahrzeugart('motorboot');
  expect(knoepfe).toMatchObject([{ name: 'Störung' }]);
  // Merging must come to rest. If each device went on rewriting the result, these runs would still
  // have something to send.
  for (const tuer of [a, b]) expect(await ab(tuer)).toMatchObject({ gesendet: 0, geholt: 0 });
});

// Each device makes its own areas and hangs two rules on one of them, "Westen" on both and one of
// its own.
test('areas that both devices had made become one, with the places and rules of both', async () => {
  const orte: string[] = [];
  for (const [tuer, name] of [
    [a, 'Au'],
    [b, 'Eck'],
  ] as const) {
    orte.push(await gepruefterOrt(tuer, name));
    gelungen(await tuer.gebietAnlegen({ bezeichnung: 'Alpen' }));
    const [land] = (await tuer.ortLaden(orte.at(-1) ?? ''))?.gebietPfad ?? [];
    for (const bezeichnung of ['Westen', name]) {
      await idVon(tuer.regelAnlegen(land?.id ?? '', { ...WESTEN, bezeichnung }));
    }
    uhr.weiter({ minuten: 1 });
  }
  await beide();
  for (const tuer of [a, b]) {
    const gebiete = (await tuer.gebieteListe()).filter(istSichtbar);
    expect(gebiete.map(nameVon)).toEqual(['Alpen', 'Bayern', 'Deutschland']);
    const pfade = await Promise.all(orte.map(async (id) => (await tuer.ortLaden(id))?.gebietPfad));
    expect(pfade[0]).toHaveLength(2);
    // Equal paths show that both places now hang on the same areas and not merely on areas of the
    // same name.
    expect(pfade[1]).toEqual(pfade[0]);
    const regeln = await tuer.regelnListe(pfade[0]?.[0]?.id);
    // Four rules were made, but "Westen" on both sides is the same rule and remains once.
    expect(regeln.map(nameVon)).toEqual(['Au', 'Eck', 'Westen']);
    // False here means that nothing is left to join.
    expect(await tuer.gebieteVereinen()).toBe(false);
  }
  for (const tuer of [a, b]) expect(await ab(tuer)).toMatchObject({ gesendet: 0, geholt: 0 });
});

// Device b knows nothing of the day that a has begun, so its quick note starts the same day a
// second time. After the exchange there must be a single section with both notes and the closing
// remark from a.
test('a day that two devices begin before they meet is one day, with all its entries', async () => {
  const { id } = await laufendeReise(a, { fahrzeugArt: 'auto' });
  await beide();
  const tagId = gelungen(await a.heutigerTag(id)).abschnittId;
  gelungen(await a.tagesabschlussSpeichern(tagId, { abschlussNotiz: 'Reifen prüfen' }));
  uhr.weiter({ minuten: 30 });
  for (const tuer of [a, b]) gelungen(await tuer.ereignisSchnell(id, 'Notiz'));
  await beide();
  for (const tuer of [a, b]) {
    // The expected array has one element, so a second section would fail the match.
    expect((await tuer.logbuchLaden(id))?.abschnitte).toMatchObject([
      { anzahlEreignisse: 2, aktuell: { werte: { abschlussNotiz: 'Reifen prüfen' } } },
    ]);
    expect(await ab(tuer)).toMatchObject({ gesendet: 0, geholt: 0 });
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
});

// Starting the engine on each device before they exchange gives each a counter of its own for the
// same engine. They have to end up as one.
test('an engine that first ran on two devices before they meet has one counter', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const motor = await idVon(a.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  await beide();
  for (const tuer of [a, b]) {
    gelungen(await tuer.motorStart(motor));
    uhr.weiter({ stunden: 1 });
    gelungen(await tuer.motorStopp(motor));
  }
  await beide();
  for (const tuer of [a, b]) {
    expect(await tuer.zaehlerListe(boot)).toHaveLength(1);
    expect(await ab(tuer)).toMatchObject({ gesendet: 0, geholt: 0 });
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
});

// Device a sends first, so the 1 is already at the service when b comes with its 2. The version
// from b gives way but stays in its list of conflicts.
test('what gives way to the service is kept, and can be put back', async () => {
  const setzen = (tuer: Daten, wert: number) =>
    tuer.einstellungSchreiben({ id: 'kartenwahl', datum: 'heute', wert });
  await setzen(a, 1);
  await setzen(b, 2);
  await ab(a);
  expect(await ab(b)).toMatchObject({ konflikte: 1 });
  expect(await b.einstellungLesen('kartenwahl')).toMatchObject({ wert: 1 });
  const [konflikt] = await b.abgleichKonflikte();
  expect(konflikt).toMatchObject({ nr: 0, art: 'Einstellung', text: 'Einstellung: heute' });
  const weg = { ok: false, fehler: { allgemein: 'Diese Fassung gibt es nicht mehr.' } };
  const andere = { id: 'kartenwahl', am: 'gestern' };
  // The version is named by its number and also by what the caller saw there. If the two do not
  // belong together, the call is refused, so a list that has shifted can not put back the wrong
  // one.
  expect(await b.abgleichKonfliktEinsetzen(0, true, andere)).toEqual(weg);
  gelungen(await b.abgleichKonfliktEinsetzen(0, false, konflikt));
  // Once put back, the version has left the list, and number 0 without a check finds nothing
  // either.
  expect(await b.abgleichKonfliktEinsetzen(0, false)).toEqual(weg);
  await beide();
  // Putting it back counts as a new change and travels to the other device like any other.
  expect(await a.einstellungLesen('kartenwahl')).toMatchObject({ wert: 2 });
});

// The service has stored version 1, but the device never hears of it. When the device later meets
// its own version 1 there, it must not take it for someone else's newer change.
test.each(['änderung', 'löschung'])(
  'a lost answer brings no older version back: %s',
  async (was) => {
    const dokument = { id: 'kartenwahl' } as const;
    await a.einstellungSchreiben({ ...dokument, wert: 1 });
    dienst.stoerung = async (pfad, tun) => {
      // The request is carried out first and only then fails, so the service has the data and the
      // device sees a broken connection.
      const antwort = await tun();
      if (!pfad.includes('/senden')) return antwort;
      throw new TypeError('Failed to fetch');
    };
    // Running twice checks that a repeated sending without an answer does no harm either.
    for (const tuer of [a, a])
      expect(await tuer.abgleichAusfuehren()).toMatchObject({ offline: true });
    if (was === 'änderung') await a.einstellungSchreiben({ ...dokument, wert: 2 });
    else await a.speicher.mehrereLoeschen([{ tabelle: 'einstellungen', id: 'kartenwahl' }]);
    dienst.stoerung = (_, tun) => tun();
    expect(await ab(a)).toMatchObject({ konflikte: 0 });
    await ab(b);
    for (const tuer of [a, b]) {
      expect(await tuer.einstellungLesen('kartenwahl')).toEqual(
        was === 'änderung' ? { ...dokument, wert: 2 } : null,
      );
    }
  },
);

// An answer without the expected fields, such as a login page in between might cause, must be
// refused before any state is saved. The stored state is compared before and after, and the next
// proper run still sends the change.
test.each(['/stand', '/senden', '/aenderungen'])(
  'a page in place of %s changes nothing',
  async (wo) => {
    await beide();
    await a.einstellungSchreiben({ id: 'kartenwahl', wert: 1 });
    const vorher = await a.abgleichLesen();
    dienst.stoerung = (pfad, tun) => (pfad.includes(wo) ? {} : tun());
    expect(await a.abgleichAusfuehren()).toMatchObject({
      ok: false,
      fehler: { allgemein: 'Der Dienst hat nicht geantwortet.' },
    });
    expect(await a.abgleichLesen()).toEqual(vorher);
    dienst.stoerung = (_, tun) => tun();
    expect(await ab(a)).toMatchObject({ gesendet: 1 });
  },
);

// The user writes on b while b's own run is bringing in a newer version of the same document. The
// user's version may not vanish silently: it has to turn up among the conflicts.
test.each(['request', 'write'])(
  'a write under the %s of a run is not overwritten',
  async (wobei) => {
    await a.einstellungSchreiben({ id: 'kartenwahl', an: false });
    await beide();
    await a.einstellungSchreiben({ id: 'kartenwahl', an: false, radius: 50 });
    await ab(a);
    const { speicher } = b;
    // The method is called detached from its object further down, so it needs its this bound here.
    const schreiben = speicher.abgleichSchreiben.bind(speicher);
    // Both hooks are put back before the write, so the interruption happens once and the write
    // itself is not caught by them.
    const einschalten = async () => {
      speicher.abgleichSchreiben = schreiben;
      dienst.stoerung = (_, tun) => tun();
      await b.einstellungSchreiben({ id: 'kartenwahl', an: true });
    };
    if (wobei === 'request') {
      dienst.stoerung = async (pfad, tun) => {
        const antwort = await tun();
        // The answer has been made but not yet handed over, so the write falls between the
        // service's reply and its processing.
        if (pfad.includes('/aenderungen')) await einschalten();
        return antwort;
      };
    } else {
      speicher.abgleichSchreiben = async (schritte) => {
        // Only the batch with the new field is the one that touches this document, so the write
        // lands immediately before it.
        if (JSON.stringify(schritte).includes('radius')) await einschalten();
        return schreiben(schritte);
      };
    }
    expect(await ab(b)).toMatchObject({ konflikte: 1 });
    expect((await b.abgleichLesen()).konflikte).toMatchObject([
      { rec: { id: 'kartenwahl', an: true } },
    ]);
  },
);

// The correction wins over the deletion in either order. Device a has already dropped its history,
// so it must get back entry 1 as well as the correction, entry 2.
test.each([true, false])(
  'a cost post that is deleted here and corrected there stays whole (deletion first: %s)',
  async (loeschungZuerst) => {
    const fahrzeugId = await angelegt(a, 'motorboot', 'Möwe');
    const id = await idVon(
      a.kostenAnlegen(fahrzeugId, { gruppe: 'variabel', bezeichnung: 'Diesel', betrag: 50 }),
    );
    await beide();
    gelungen(await a.kostenLoeschen(id));
    const werte = (await b.kostenLaden(id))?.aktuell.werte;
    gelungen(await b.kostenAendern(id, { ...werte, betrag: 60 }));
    for (const tuer of loeschungZuerst ? [a, b] : [b, a]) await ab(tuer);
    await beide();
    for (const tuer of [a, b]) {
      const verlauf = (await tuer.kostenLaden(id))?.verlauf.map(({ eintrag }) => eintrag.nr);
      expect(verlauf).toEqual([2, 1]);
    }
    // With no correction against it, a deletion goes through on both devices and takes the history
    // along.
    gelungen(await b.kostenLoeschen(id));
    await beide();
    for (const tuer of [a, b]) expect(await tuer.speicher.anzahl('kosten')).toBe(0);
    expect(await a.speicher.anzahl('verlaeufe', 'objektId', id)).toBe(0);
  },
);

// The pump and the filter hang under the same engine. Deleting one must reach b without touching
// its neighbour or its parent.
test('a part that is deleted on one device goes on the other, whatever is beside it', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const neu = (bezeichnung: string, unter: string | null) =>
    idVon(a.komponenteAnlegen(boot, unter, unter ? null : 'motor', { bezeichnung }));
  const motor = await neu('Motor', null);
  const pumpe = await neu('Pumpe', motor);
  await neu('Filter', motor);
  await beide();
  gelungen(await a.komponenteLoeschen(pumpe));
  await beide();
  for (const tuer of [a, b]) {
    const namen = (await tuer.komponentenListe(boot)).map(nameVon);
    expect(namen.sort()).toEqual(['Filter', 'Motor']);
  }
});

// A device without the keyword holds the person with her private values closed. Its corrections
// carry no telephone number, and that gap must not be read as a deletion.
test('a device without keyword takes no private value from the others', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1' });
  await beide();
  await b.geheimWortEntfernen();
  // Saving an entry again without a change must not give b anything to send.
  await b.speicher.speichern('verlaeufe', (await b.speicher.alle('verlaeufe'))[0] as never);
  expect(await ab(b)).toMatchObject({ gesendet: 0 });
  const c = await dienst.geraet({ uhr, wort: null });
  expect(await ab(c)).toMatchObject({ verschlossen: 1 });
  // Several corrections in a row put more than one incomplete entry between the closed values and
  // the newest state.
  for (const name of ['Anni', 'Änne', 'Anja', 'Anne']) await umbenennenPerson(c, anna, name);
  await ab(c);
  await beide();
  expect(await werteVon(a, anna)).toMatchObject({ bezeichnung: 'Anne', telefon: '0431 1' });
  await c.geheimWortSetzen('Sturmvogel 7');
  // With the right keyword c can open what it had kept closed and fill its own entries from it,
  // without a conflict.
  expect(await ab(c)).toMatchObject({ konflikte: 0, geoeffnet: 1 });
  expect(await werteVon(c, anna)).toMatchObject({ bezeichnung: 'Anne', telefon: '0431 1' });
});

// After the service has been emptied, c is the first to fill it again, although it can not read
// the telephone number. The complete version on a must still supply it, wherever and whenever the
// emptying took place.
test.each(['here before', 'here after', 'elsewhere after'])(
  'a correction without keyword takes no private value away where the service is emptied %s it',
  async (geleert) => {
    const anna = await neuePerson(a, 'Anna', { telefon: '0431 1' });
    const c = await dienst.geraet({ uhr, wort: null });
    for (const tuer of [a, c]) await ab(tuer);
    const leeren = async () => gelungen(await c.abgleichLeeren({ bestaetigung: 'LÖSCHEN' }));
    if (geleert === 'here before') await leeren();
    await umbenennenPerson(c, anna, 'Anne');
    if (geleert === 'here after') await leeren();
    // This empties the service without c taking part, unlike abgleichLeeren, which is called on c
    // itself.
    if (geleert === 'elsewhere after') await dienst.leeren();
    for (const tuer of [c, a]) await ab(tuer);
    expect(await werteVon(a, anna)).toMatchObject({ bezeichnung: 'Anne', telefon: '0431 1' });
  },
);

// Restoring a backup replaces what c holds. The correction made afterwards must still be
// recognised as one made without sight of the private values.
test('a correction on a restored device without keyword takes no private value away', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1' });
  const c = await dienst.geraet({ uhr, wort: null });
  for (const tuer of [a, c]) await ab(tuer);
  const { bytes } = await c.sicherungErzeugen();
  await c.sicherungEinspielen(await c.sicherungLesen(bytes));
  await umbenennenPerson(c, anna, 'Anne');
  for (const tuer of [c, a]) await ab(tuer);
  expect(await werteVon(a, anna)).toMatchObject({ bezeichnung: 'Anne', telefon: '0431 1' });
});

// Here the correction is made before the backup and never sent, so the knowledge of what c could
// not see has to survive in the backup itself. The number typed on c counts, while the note it
// never saw comes from a.
test('a correction without keyword that only a backup has takes no private value away', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  const c = await dienst.geraet({ uhr, wort: null });
  for (const tuer of [a, c]) await ab(tuer);
  gelungen(await c.personAendern(anna, { bezeichnung: 'Anne', telefon: '0431 2' }));
  const { bytes } = await c.sicherungErzeugen();
  await c.sicherungEinspielen(await c.sicherungLesen(bytes));
  await c.geheimWortSetzen('Sturmvogel 7');
  for (const tuer of [c, a]) await ab(tuer);
  for (const tuer of [c, a]) {
    const werte = { bezeichnung: 'Anne', telefon: '0431 2', notiz: 'seekrank' };
    expect(await werteVon(tuer, anna)).toMatchObject(werte);
  }
});

// The correction is made in the middle of a run, after an answer has been fetched and before it is
// worked on. In each case c can not read the telephone number when it is typed, or does so from an
// entry still being completed.
test.each(['has another keyword', 'sends everything', 'fills a gap'])(
  'a correction under a run that %s takes no private value away',
  async (lauf) => {
    const anna = await neuePerson(a, 'Anna', { telefon: '0431 1' });
    const wort = lauf === 'has another keyword' ? 'Sturmvogel 8' : null;
    const c = await dienst.geraet({ uhr, wort });
    for (const tuer of [a, c]) await ab(tuer);
    if (lauf === 'sends everything') {
      // More than one packet holds goes before the persons.
      for (let i = 0; i < 25; i++) await angelegt(c, 'motorboot', `Möwe ${i}`);
      gelungen(await c.abgleichLeeren({ bestaetigung: 'LÖSCHEN' }));
    }
    if (lauf === 'fills a gap') {
      await umbenennenPerson(c, anna, 'Änne');
      await ab(c);
      await c.geheimWortSetzen('Sturmvogel 7');
    }
    // The moment differs: when everything is sent, the correction falls after the first packet;
    // otherwise it falls after the changes have been fetched.
    const wobei = lauf === 'sends everything' ? '/senden' : '/aenderungen';
    dienst.stoerung = async (pfad, tun) => {
      const antwort = await tun();
      if (pfad.includes(wobei)) {
        // The hook removes itself first, so the correction is made once and not at every further
        // request.
        dienst.stoerung = (_, tun) => tun();
        await umbenennenPerson(c, anna, 'Anne');
      }
      return antwort;
    };
    for (const tuer of [c, a]) await ab(tuer);
    expect(await werteVon(a, anna)).toMatchObject({ bezeichnung: 'Anne', telefon: '0431 1' });
  },
);

// Device c types a new number without having seen the note, then gets the keyword. The run breaks
// off halfway, and the next one must neither lose the typed number nor the note.
test('what was typed without sight of the entry before stands, also after a run that breaks off', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  const c = await dienst.geraet({ uhr, wort: null });
  for (const tuer of [a, c]) await ab(tuer);
  gelungen(await c.personAendern(anna, { ...(await werteVon(c, anna)), telefon: '0431 2' }));
  await c.geheimWortSetzen('Sturmvogel 7');
  const { speicher } = c;
  const schreiben = speicher.abgleichSchreiben.bind(speicher);
  speicher.abgleichSchreiben = async (schritte) => {
    const eintraege = await c.verlaufVon('person', anna);
    // The failure comes at the first write after all entries of the person are complete, so part
    // of the work is already stored and the rest is not.
    if (eintraege.every(Abgleich.istVollstaendig)) throw new Error('Die Platte streikt.');
    return schreiben(schritte);
  };
  expect(await c.abgleichAusfuehren()).toMatchObject({ ok: false });
  speicher.abgleichSchreiben = schreiben;
  for (const tuer of [c, a]) await ab(tuer);
  for (const tuer of [a, c]) {
    expect(await werteVon(tuer, anna)).toMatchObject({ telefon: '0431 2', notiz: 'seekrank' });
  }
});

// With no keyword anywhere, private values stay off the service. Changes from b arrive without
// them, and a has to go on with the values it holds itself.
test('without any keyword what is private goes on where it was typed', async () => {
  for (const tuer of [a, b]) await tuer.geheimWortEntfernen();
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1' });
  await beide();
  await umbenennenPerson(b, anna, 'Anne');
  await umbenennenPerson(b, anna, 'Anni');
  await beide();
  expect(await werteVon(a, anna)).toMatchObject({ bezeichnung: 'Anni', telefon: '0431 1' });
  expect((await dienst.texte()).join()).not.toContain('0431 1');
  gelungen(await a.personAendern(anna, { bezeichnung: 'Anni', telefon: '' }));
  await beide();
  // A value emptied by hand on the device that can see it is a real deletion and must not be
  // filled in again from an older entry.
  expect((await werteVon(a, anna))?.['telefon']).toBeFalsy();
  // Once there is one, the other device gets what was kept back.
  gelungen(await a.personAendern(anna, { bezeichnung: 'Anni', telefon: '0431 2' }));
  for (const tuer of [a, b]) await tuer.geheimWortSetzen('Sturmvogel 7');
  await beide();
  expect(await werteVon(b, anna)).toMatchObject({ bezeichnung: 'Anni', telefon: '0431 2' });
});

// The form is filled while the entry is still closed, and the entry is opened before saving. The
// state that the form started from is passed along, which lets the save tell a note that could not
// be shown from one that was cleared.
test('a form that stood open while its entry was opened takes no private value away', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  await ab(a);
  const c = await dienst.geraet({ uhr, wort: null });
  await ab(c);
  const person = await c.personLaden(anna);
  await c.geheimWortSetzen('Sturmvogel 7');
  await ab(c);
  gelungen(
    await c.personAendern(anna, { ...person?.aktuell.werte, bezeichnung: 'Anne' }, person?.aktuell),
  );
  expect(await werteVon(c, anna)).toMatchObject({ bezeichnung: 'Anne', notiz: 'seekrank' });
});

// The odd entry is written straight into the store, with a number in vereint. The boat has to
// reach b all the same.
test('an entry that can not be understood holds up nothing behind it', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const ereignis = { id: 'ev-1', aktivitaetId: 'ak-1', abschnittId: 'ta-1', erstelltAm: a.jetzt() };
  const eintrag = { objektTyp: 'ereignis', objektId: 'ev-1', quelle: 'hand', korrekturZu: null };
  await a.speicher.speichern('ereignisse', ereignis as never);
  await a.speicher.speichern('verlaeufe', {
    ...{ ...eintrag, id: 'vl-1', nr: 1, erstelltAm: a.jetzt(), vereint: 42 },
    werte: { mob: true, mobSichtungen: 7 },
  } as never);
  await beide();
  expect((await b.fahrzeugLaden(boot))?.aktuell.werte).toMatchObject({ bezeichnung: 'Möwe' });
});

// With another keyword b can not open Anna, and the private values of Ben are held back. Setting
// the right one must clear both counts.
test('only the check document tells whether a keyword fits', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1' });
  await ab(a);
  await b.geheimWortSetzen('Sturmvogel 8');
  const ben = await neuePerson(b, 'Ben', { telefon: '0431 2' });
  expect(await ab(b)).toMatchObject({ falschesWort: true, verschlossen: 1, ohneWort: 1 });
  await b.geheimWortSetzen('Sturmvogel 7');
  expect(await ab(b)).toMatchObject({ falschesWort: false, geoeffnet: 1, ohneWort: 0 });
  await ab(a);
  expect(await werteVon(a, ben)).toMatchObject({ telefon: '0431 2' });
  expect(await werteVon(b, anna)).toMatchObject({ telefon: '0431 1' });
  // A new account knows nothing of the old keyword.
  await dienst.leeren();
  await a.geheimWortSetzen('Sturmvogel 9');
  // Emptying the service also takes away what the old keyword was checked against, so a different
  // one is accepted.
  expect(await ab(a)).toMatchObject({ falschesWort: false, ohneWort: 0 });
});

// Signing in again during the first sending must end the run that is under way. Sixty settings
// need more than one packet, so fewer than sixty at the service shows that the rest was never
// sent.
test('a stopped run sends nothing more and saves no state', async () => {
  for (let i = 0; i < 60; i++) await a.einstellungSchreiben({ id: `wechsel-${i}` });
  let wechsel: Promise<void> | null = null;
  dienst.stoerung = async (pfad, tun) => {
    if (pfad.includes('/senden')) {
      // The assignment runs only while wechsel is null, so later packets do not sign in again.
      wechsel ??= dienst.anmelden(a);
      await Promise.resolve();
    }
    return tun();
  };
  expect(await a.abgleichAusfuehren()).toMatchObject({ ok: false });
  await wechsel;
  expect((await dienst.texte()).length).toBeLessThan(60);
  // No time of a last exchange may be noted for a run that was stopped.
  expect((await a.abgleichLesen()).letzter).toBeNull();
});

// A run that notices the emptying must stop and not fill the service again by itself. The next
// automatic run only reports that it would be a first one; the run started by hand then sends
// everything.
test.each(['/senden', '/aenderungen'])(
  'a service that is emptied while a run is at %s stays empty, and the user begins anew',
  async (wobei) => {
    for (let i = 0; i < 60; i++) await a.einstellungSchreiben({ id: `wechsel-${i}` });
    let rufe = 0;
    dienst.stoerung = async (pfad, tun) => {
      // The count rises only for requests to the path in question. The first passes and the
      // service is emptied before the second, so the run has already begun there.
      if (pfad.includes(wobei) && ++rufe === 2) await dienst.leeren();
      return tun();
    };
    expect(await a.abgleichAusfuehren()).toMatchObject({
      fehler: { allgemein: expect.stringContaining('inzwischen gelöscht') },
    });
    expect(await dienst.texte()).toEqual([]);
    expect(await a.abgleichAusfuehren(undefined, { vonHand: false })).toMatchObject({
      erster: true,
    });
    await ab(a);
    // The 60 settings and one further document.
    expect(await dienst.texte()).toHaveLength(61);
  },
);

// The address of the service changes while the first packet is being sent. The run must break off,
// and the change itself signs the device out.
test('another service gets nothing of a run that began with the first', async () => {
  for (let i = 0; i < 60; i++) await a.einstellungSchreiben({ id: `wechsel-${i}` });
  const pfade: string[] = [];
  let wechsel: Promise<unknown> | null = null;
  dienst.stoerung = async (pfad, tun) => {
    pfade.push(pfad);
    if (pfad.includes('/senden')) wechsel ??= a.kontoDienstSpeichern('https://anderer.example');
    await Promise.resolve();
    return tun();
  };
  expect(await a.abgleichAusfuehren()).toMatchObject({ ok: false });
  expect(await wechsel).toEqual({ ok: true, abgemeldet: true });
  // The hook noted each path it was asked for, and none may lie outside the exchange.
  expect(pfade.filter((pfad) => !pfad.startsWith('/abgleich/'))).toEqual([]);
});

// Device b forgets its state because another account has signed in, but fails before anything new
// is saved. Back with the first account, it has to fetch from the beginning: the document that it
// lacks is too far back for a fetch that goes on from the old position.
test('a run that breaks off as it begins for another account leaves no gap in the first one', async () => {
  const dokument = { id: 'kartenwahl', wert: 1 } as const;
  await a.einstellungSchreiben(dokument);
  await beide();
  // So many that the next fetch does not reach back to the first.
  for (let i = 0; i < 120; i++) await a.einstellungSchreiben({ id: `wechsel-${i}` });
  await beide();
  await b.speicher.mehrereLoeschen([{ tabelle: 'einstellungen', id: dokument.id }]);
  const email = 'ben@example.org';
  const { entwicklungsCode } = gelungen(await b.kontoCodeAnfordern({ email }));
  gelungen(await b.kontoCodePruefen({ email, code: entwicklungsCode }));
  const vergessen = b.speicher.abgleichVergessen.bind(b.speicher);
  // The hook first does the real forgetting and then throws, so the old state is gone although the
  // run counts as failed.
  b.speicher.abgleichVergessen = async () => {
    b.speicher.abgleichVergessen = vergessen;
    await vergessen();
    throw new Error('Die Platte streikt.');
  };
  expect(await b.abgleichAusfuehren()).toMatchObject({ ok: false });
  await dienst.anmelden(b);
  await beide();
  for (const tuer of [a, b]) expect(await tuer.einstellungLesen(dokument.id)).toEqual(dokument);
});

// The second round is the point: b has already opened this block once, and the newer closed
// version must not pass as done.
test('a block that comes closed a second time is opened again', async () => {
  const setzen = (notiz: string) => a.einstellungSchreiben({ id: 'wechsel-1', notiz });
  for (const notiz of ['eins', 'zwei']) {
    await b.geheimWortEntfernen();
    await setzen(notiz);
    await ab(a);
    expect(await ab(b)).toMatchObject({ verschlossen: 1 });
    await b.geheimWortSetzen('Sturmvogel 7');
    expect(await ab(b)).toMatchObject({ geoeffnet: 1 });
    expect(await b.einstellungLesen('wechsel-1')).toMatchObject({ notiz });
  }
});

// While the block is closed, b can not see what it holds and writes its own note beside it. On
// opening, the note from the service counts and the one from b goes to the conflicts.
test('what was typed beside a closed block gives way when it opens, and is told', async () => {
  await b.geheimWortEntfernen();
  await a.einstellungSchreiben({ id: 'wechsel-1', notiz: 'dort' });
  await ab(a);
  await ab(b);
  await b.einstellungAendern('wechsel-1', async (bisher) => ({
    ...bisher,
    id: 'wechsel-1',
    notiz: 'hier',
  }));
  await b.geheimWortSetzen('Sturmvogel 7');
  expect(await ab(b)).toMatchObject({ geoeffnet: 1, konflikte: 1 });
  expect(await b.einstellungLesen('wechsel-1')).toMatchObject({ notiz: 'dort' });
  expect(await b.abgleichKonflikte()).toHaveLength(1);
});

// Device b fills the emptied service first, with gaps where it could not read. Device a can read
// everything and has to supply the missing values in its turn, which is why b runs again at the
// end.
test('after a forgotten keyword the device that can still read everything gives it to the others', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  await b.geheimWortEntfernen();
  await beide();
  gelungen(await b.abgleichLeeren({ bestaetigung: 'LÖSCHEN' }));
  for (const tuer of [b, a]) await tuer.geheimWortSetzen('Möwe 1234');
  // The one that never could read it is the first to fill the service again.
  for (const tuer of [b, a, b]) await ab(tuer);
  for (const tuer of [a, b]) {
    expect(await werteVon(tuer, anna)).toMatchObject({ telefon: '0431 1', notiz: 'seekrank' });
    expect(await tuer.abgleichUebersicht()).toMatchObject({ verschlossen: 0, offen: 0 });
  }
});

// The run in the middle happens without a keyword on a service just emptied. It must not bring
// back anything of the old keyword, or the new one would be judged wrong.
test('a forgotten keyword does not come back with a run before the new one is set', async () => {
  await ab(a);
  await a.geheimWortEntfernen();
  gelungen(await a.abgleichLeeren({ bestaetigung: 'LÖSCHEN' }));
  await ab(a);
  await a.geheimWortSetzen('Möwe 1234');
  expect(await ab(a)).toMatchObject({ falschesWort: false });
});

// Each of these records breaks a rule of what a device sends: its own device settings, an internal
// note, an unknown table, an id that differs from its key, a foreign data room, and something that
// is no object.
test('nothing comes in that could not have been sent', async () => {
  const vorher = await a.einstellungLesen('geraet');
  const fremde: [string, unknown][] = [
    ['einstellungen/geraet', { id: 'geraet', kontoDienstUrl: 'https://boese.example' }],
    ['einstellungen/~merk:bestand', { id: '~merk:bestand' }],
    ['unbekannt/x', { id: 'x' }],
    ['orte/or-1', { id: 'or-2' }],
    ['orte/or-3', { id: 'or-3', datenraumId: 'dr-fremd' }],
    ['orte/or-4', 7],
  ];
  // No honest service has them, but this one has been taken over.
  dienst.stoerung = async (pfad, tun) => {
    const antwort = (await tun()) as { eintraege: object[]; seq: number };
    if (!pfad.includes('/aenderungen')) return antwort;
    const eintraege = fremde.map(([key, satz]) => {
      const [tabelle, id] = key.split('/');
      return { tabelle, id, seq: antwort.seq, nutzlast: JSON.stringify(satz) };
    });
    // The strange records go in front of the proper ones, so the run has to get past them to reach
    // the map setting.
    return { ...antwort, eintraege: [...eintraege, ...antwort.eintraege] };
  };
  await b.einstellungSchreiben({ id: 'kartenwahl' });
  await ab(b);
  // Other records may be skipped as well, so the count is a lower bound.
  expect((await ab(a)).uebersprungen).toBeGreaterThanOrEqual(fremde.length);
  // The empty abgleich matches any object there, since a run may change its own state but no other
  // device setting.
  expect(await a.einstellungLesen('geraet')).toMatchObject({ ...vorher, abgleich: {} });
  expect(await a.speicher.anzahl('orte')).toBe(0);
  expect(await a.einstellungLesen('kartenwahl')).toBeTruthy();
});

test('the 31st own version pushes out the oldest', async () => {
  // The loop includes the limit itself, so it makes one clash more than the list can hold.
  for (let i = 0; i <= Abgleich.MAX_KONFLIKTE; i++) {
    // entries() numbers the devices, so a writes 0 and b writes 1 under the same id. Device a
    // sends first, and the versions from b give way.
    for (const [wert, tuer] of [a, b].entries()) {
      await tuer.einstellungSchreiben({ id: `wechsel-${i}`, wert });
    }
  }
  await beide();
  expect(await b.abgleichKonflikte()).toHaveLength(Abgleich.MAX_KONFLIKTE);
});

// The first case has no sign-in at all and is told to sign in. The second still has one, but the
// service refuses it with 401. Both end signed out, and the keyword must survive, since closed
// values could not be read without it.
test.each([
  [
    { kontoToken: null },
    { fehler: { allgemein: 'Bitte zuerst anmelden (Einstellungen › Deine Daten › Konto).' } },
  ],
  [{}, { abgelaufen: true }],
])('without a valid sign-in nothing is exchanged: %j', async (geraetFelder, antwort) => {
  dienst.stoerung = () => {
    throw Object.assign(new Error('Nein.'), { status: 401 });
  };
  await a.rcSchreiben(geraetFelder);
  expect(await a.abgleichAusfuehren()).toMatchObject({ ok: false, ...antwort });
  expect(await a.rcGeraet()).toMatchObject({ geheimWort: 'Sturmvogel 7' });
  expect(await a.istAngemeldet()).toBe(false);
});

test('a second run beside one is refused', async () => {
  // Both calls are made before either is awaited; one after the other, the second would simply
  // run.
  const [erster, zweiter] = await Promise.all([a.abgleichAusfuehren(), a.abgleichAusfuehren()]);
  expect(erster.ok).toBe(true);
  expect(zweiter).toMatchObject({ fehler: { allgemein: 'Der Abgleich läuft schon.' } });
});

/** A run that comes to its end. */
async function ab(tuer: Daten) {
  return gelungen(await tuer.abgleichAusfuehren());
}

/**
 * Device a runs twice because its first run is too early to see what b sends. After the third run
 * both hold the changes of both.
 */
async function beide(): Promise<void> {
  for (const tuer of [a, b, a]) await ab(tuer);
}

async function werteVon(tuer: Daten, personId: string) {
  return (await tuer.personLaden(personId))?.aktuell.werte;
}

async function umbenennen(tuer: Daten, id: string, bezeichnung: string): Promise<void> {
  gelungen(await tuer.fahrzeugAendern(id, { bezeichnung }));
}

/**
 * The present values are passed along so that only the name changes. On a device that can not read
 * the private ones they are missing here, and several tests above depend on exactly that.
 */
async function umbenennenPerson(tuer: Daten, id: string, bezeichnung: string): Promise<void> {
  gelungen(await tuer.personAendern(id, { ...(await werteVon(tuer, id)), bezeichnung }));
}
