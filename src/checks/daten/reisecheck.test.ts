/*
 * Runs trip checks through the application object that fahrt() supplies and examines the rules,
 * lists and refusals that come out. Each test calls fahrt() for its own trip, clock and research
 * service. A test sets dienst.antwort before starting the check, because that function supplies
 * the answer; changing the data inside it simulates something happening while the answer is
 * awaited. uhr.weiter moves the time on, which decides the dates of checks and rules.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, neuePerson } from '../../anwendung/beispiele/tuer.ts';
import { fahrt, LICHT, rechercheantwort, VIGNETTE } from '../beispiele/recherche.ts';

test('a check becomes rules of the countries, which the next trip there knows, and stays up to date', async () => {
  const { tuer, reise, tagId, zielOrtId, anfragen, uhr } = await fahrt();
  const tag = gelungen(await tuer.reisecheckStarten(reise.id, tagId));
  // The three requirements split by country: two go to Dänemark and one to Deutschland.
  expect(tag.regeln).toMatchObject({
    neu: 3,
    aktualisiert: 0,
    ziele: [
      { name: 'Dänemark', neu: 2 },
      { name: 'Deutschland', neu: 1 },
    ],
  });
  expect(anfragen[0]).toMatchObject({ art: 'tag', quelle: 'frisch' });
  expect(anfragen[0]).not.toHaveProperty('freigabe');
  // The whole trip gets the same requirements on the same day, so all three rules count as
  // unchanged.
  const ganze = gelungen(await tuer.reisecheckStarten(reise.id));
  expect(ganze.regeln).toMatchObject({ neu: 0, aktualisiert: 0, gleich: 3 });
  // The list of a day must not contain the check of the whole trip.
  expect((await tuer.reisecheckListe(reise.id, tagId)).map(({ id }) => id)).toEqual([tag.id]);

  uhr.weiter({ stunden: 72 });
  // This trip starts and ends at the earlier destination. It touches Dänemark only, so two of the
  // three rules apply.
  const naechste = await laufendeReise(tuer, {
    fahrzeugId: reise.fahrzeugId,
    verantwortlichId: reise.personId,
    startOrtId: zielOrtId,
    zielOrtId,
  });
  const ansicht = await tuer.reisecheckAnsicht(naechste.id);
  expect(ansicht?.regeln).toMatchObject({
    anzahl: 2,
    standText: 'Stand: 15.06.2026, die Daten können veraltet sein.',
    gruppen: [
      { name: 'Dänemark', eintraege: [{ kategorie: 'Wichtig' }, { kategorie: 'Hinweis' }] },
    ],
  });
  // Rules known from another trip must not look like a check of this one.
  expect(ansicht?.checks).toEqual([]);
});

test('rules that give a place an area of its own do not outdate the check they come from', async () => {
  const { tuer, reise, tagId, dienst } = await fahrt();
  // An area text that names Aarhus sends the requirement to the place itself and not to its
  // country.
  dienst.antwort = () => ({
    antwort: rechercheantwort({ ...LICHT, area: 'Umweltzone Aarhus' }, VIGNETTE),
  });
  // First the whole trip, then the day. The first run creates the area of the place, the second
  // finds it there, and neither may make its check outdated.
  for (const tag of [null, tagId]) {
    const { regeln } = gelungen(await tuer.reisecheckStarten(reise.id, tag));
    expect(regeln).toMatchObject({ ziele: [{ typ: 'ort', name: 'Aarhus' }, {}, {}] });
    const ansicht = await tuer.reisecheckAnsicht(reise.id, tag);
    expect(ansicht?.checks).toMatchObject([{ veraltet: false }]);
    expect(ansicht?.regeln?.gruppen[0]).toMatchObject({ name: 'Aarhus', ebene: 'ort' });
  }
  // The counterpart: a change to the crew does outdate the check, which proves that veraltet is
  // not simply false at all times.
  const personId = await neuePerson(tuer, 'Ole');
  gelungen(await tuer.besatzungHinzufuegen(reise.id, personId, { rolle: 'crew' }));
  expect((await tuer.reisecheckAnsicht(reise.id))?.checks).toMatchObject([{ veraltet: true }]);
});

test('two checks that end at once give a place one area, and a rule switched off stays off', async () => {
  const { tuer, reise, tagId, zielOrtId, dienst, uhr } = await fahrt();
  dienst.antwort = () => ({ antwort: rechercheantwort({ ...LICHT, area: 'Aarhus' }) });
  // Both are started without waiting for the first, so their writes compete for the same place.
  await Promise.all([tuer.reisecheckStarten(reise.id), tuer.reisecheckStarten(reise.id, tagId)]);
  const eigene = (await tuer.gebieteListe()).filter(
    ({ aktuell }) => aktuell.werte['ortId'] === zielOrtId,
  );
  // A second area would add an entry to this list, and a rule written twice would raise the count
  // to 2.
  expect(eigene.map(({ anzahlRegeln }) => anzahlRegeln)).toEqual([1]);

  // The user switches it off at the very moment when the next check carries it on.
  const [regel] = await tuer.regelnListe(eigene[0]?.objekt.id);
  const id = regel?.objekt.id ?? '';
  const speichern = tuer.speicher.mehrereSpeichern.bind(tuer.speicher);
  let geschaltet: Promise<unknown> | null = null;
  // Holds up the write of the next check. A batch that begins with a verlaeufe record carries on
  // an existing rule, whereas a new rule begins with its regeln record. The flag makes sure that
  // the switching starts only once.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockImplementation(async (saetze) => {
    if (saetze[0]?.tabelle === 'verlaeufe' && !geschaltet) {
      // Not awaited here, since the switching may have to wait for this very write to finish. The
      // test awaits it after the check.
      geschaltet = tuer.reisecheckRegelSchalten(id, 'nein');
      await new Promise((weiter) => setTimeout(weiter, 20));
    }
    await speichern(saetze);
  });
  // A day later the same requirement has a newer date, so the check has something to carry on.
  uhr.weiter({ stunden: 24 });
  gelungen(await tuer.reisecheckStarten(reise.id));
  await geschaltet;
  expect((await tuer.reisecheckAnsicht(reise.id))?.regeln?.anzahl).toBe(0);
  const verlauf = (await tuer.regelLaden(id))?.verlauf ?? [];
  // Newest first: 1 is the creation, 2 the state carried on by the check, 3 the switching off. Had
  // both built on state 1, a number would appear twice.
  expect(verlauf.map(({ eintrag }) => eintrag.nr)).toEqual([3, 2, 1]);
  // One more check must not switch the rule on again.
  uhr.weiter({ stunden: 24 });
  gelungen(await tuer.reisecheckStarten(reise.id));
  expect((await tuer.reisecheckAnsicht(reise.id))?.regeln?.anzahl).toBe(0);
});

test('a trip that is planned anew meanwhile gets no rules from the way that was asked about', async () => {
  const { tuer, reise, startOrtId, dienst } = await fahrt();
  // The destination changes while the answer is under way, so the trip no longer matches the one
  // that was asked about.
  dienst.antwort = async () => {
    const werte = (await tuer.aktivitaetLaden(reise.id))?.aktuell.werte;
    gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, zielOrtId: startOrtId }));
    return { antwort: rechercheantwort(LICHT) };
  };
  const { regeln } = gelungen(await tuer.reisecheckStarten(reise.id));
  // gelungen shows that the check itself was kept; only its rules are refused.
  expect(regeln).toEqual({ ok: false, grund: 'fehler' });
  expect(await tuer.speicher.alle('regeln')).toEqual([]);
});

test('an answer that comes after everything was deleted leaves nothing behind', async () => {
  const { tuer, reise, dienst } = await fahrt();
  // Everything is deleted before the answer returns, so saving the check afterwards would bring
  // back data of a trip that is gone.
  dienst.antwort = async () => {
    await tuer.allesLoeschen();
    return { antwort: rechercheantwort(LICHT) };
  };
  expect(await tuer.reisecheckStarten(reise.id)).toMatchObject({ ok: false });
  expect(await tuer.speicher.alle('reisechecks')).toEqual([]);
});

test('a refusal says what is missing, sends nothing and stores nothing', async () => {
  const { tuer, reise, tagId, anfragen } = await fahrt();
  const absage = async (tag: string | null = null) => {
    const ergebnis = await tuer.reisecheckStarten(reise.id, tag);
    // A success yields true instead of a pair, so the comparisons below fail if a check runs
    // unexpectedly.
    return ergebnis.ok || [ergebnis.art, ergebnis.fehler.allgemein];
  };
  expect(await tuer.reisecheckStarten('ak-fehlt')).toMatchObject({ art: 'allgemein' });
  expect(await tuer.reisecheckStarten(reise.id, 'ta-fehlt')).toMatchObject({ art: 'allgemein' });
  await tuer.reisecheckWiderrufen();
  expect(await absage()).toEqual(['zustimmung', expect.stringContaining('stimme zuerst zu')]);
  // The consent is still withdrawn at this point. The expected einrichtung therefore also shows
  // that a missing sign-in is reported before a missing consent.
  await tuer.rcSchreiben({ kontoToken: null });
  expect(await absage()).toEqual(['einrichtung', expect.stringMatching(/Melde dich zuerst an\.$/)]);
  // Sign-in and consent are both restored, so the refusals that follow come from the trip itself.
  await tuer.rcSchreiben({ kontoToken: 'zeichen' });
  await tuer.reisecheckZustimmen();

  const geladen = await tuer.aktivitaetLaden(reise.id);
  // The trip loses both its places and gets an area instead, which leaves the day without a start
  // and a destination.
  const werte = { ...geladen?.aktuell.werte, startOrtId: null, zielOrtId: null };
  const [gebiet] = await tuer.gebieteListe();
  gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, gebietId: gebiet?.objekt.id }));
  expect(await absage(tagId)).toEqual([
    'daten',
    'Der Tag braucht einen Start- und einen Zielort aus der Ortsliste (Tag ändern).',
  ]);
  gelungen(await tuer.aktivitaetStornieren(reise.id, 'Regen'));
  expect(await absage()).toEqual(['allgemein', expect.stringContaining('storniert')]);
  // Checked once at the end, this covers all the refusals above, because they share one service
  // and one store.
  expect(anfragen).toEqual([]);
  expect(await tuer.speicher.alle('reisechecks')).toEqual([]);
});

test('an answer that is not usable leaves the earlier checks alone', async () => {
  const { tuer, reise, dienst } = await fahrt();
  // One good check comes first, so that there is something the failures could damage.
  gelungen(await tuer.reisecheckStarten(reise.id));
  // Returns a function, so the promise is rejected only when the service is called. Rejected
  // promises created with the table would go unhandled until their turn came.
  const scheitern = (fehler: object) => () => Promise.reject(Object.assign(new Error(''), fehler));
  // Each row holds the answer, the expected kind of error and its text. For 401 and 404 the
  // message of the service is shown alone; for 500 it follows a sentence of the application.
  const faelle: [() => unknown, string, RegExp][] = [
    [() => ({}), 'dienst', /nichts Brauchbares/],
    [() => ({ antwort: rechercheantwort() }), 'dienst', /keine Anforderungen/],
    [scheitern({ status: 401, message: 'Abgelaufen.' }), 'anmeldung', /^Abgelaufen\.$/],
    [scheitern({ status: 404, message: 'Keiner da.' }), 'nichtgespeichert', /^Keiner da\.$/],
    [scheitern({ status: 500, message: 'Kaputt' }), 'netz', /nicht ausführen: Kaputt$/],
    [scheitern({ name: 'TimeoutError' }), 'netz', /zu lange gebraucht/],
    [scheitern({}), 'netz', /Keine Verbindung/],
  ];
  for (const [antwort, art, text] of faelle) {
    dienst.antwort = antwort;
    const ergebnis = await tuer.reisecheckStarten(reise.id, null, { quelle: 'gespeichert' });
    // The pattern serves as the message of the assertion, so a failure tells which row it was.
    expect(ergebnis, String(text)).toMatchObject({
      ok: false,
      art,
      fehler: { allgemein: expect.stringMatching(text) },
    });
  }
  // Only the check from the start remains; none of the seven failures left a record.
  expect(await tuer.reisecheckListe(reise.id)).toHaveLength(1);
});

test('a stored answer keeps the date of its research, also on the rules', async () => {
  const { tuer, reise, dienst } = await fahrt();
  const antwort = rechercheantwort(LICHT);
  // 08:00 at an offset of two hours is stored as 06:00 in UTC, and the rule takes the day
  // 2026-05-01 instead of the day of the check.
  dienst.antwort = () => ({ antwort, gespeichert: true, stand: '2026-05-01T08:00:00+02:00' });
  const { id } = gelungen(await tuer.reisecheckStarten(reise.id, null, { quelle: 'gespeichert' }));
  expect((await tuer.reisecheckLaden(id))?.check).toMatchObject({
    gespeichert: true,
    gespeichertStand: '2026-05-01T06:00:00.000Z',
  });
  expect((await tuer.reisecheckAnsicht(reise.id))?.regeln?.stand).toBe('2026-05-01');
  // A text that is no date becomes null and does not make the check fail.
  dienst.antwort = () => ({ antwort, gespeichert: true, stand: 'neulich' });
  const ohne = gelungen(await tuer.reisecheckStarten(reise.id));
  expect((await tuer.reisecheckLaden(ohne.id))?.check.gespeichertStand).toBeNull();
});

test('an answer from the future is dated today, and its rules go on with the next check', async () => {
  const { tuer, reise, dienst, uhr } = await fahrt();
  const stand = async () => (await tuer.reisecheckAnsicht(reise.id))?.regeln?.stand;
  // Both the research date and the stored date lie ahead, so reisecheckDatum passes over both and
  // takes the day of the check.
  const antwort = { ...rechercheantwort(LICHT), researchedAt: '2099-01-01T00:00:00Z' };
  dienst.antwort = () => ({ antwort, gespeichert: true, stand: '2099-01-01T00:00:00Z' });
  gelungen(await tuer.reisecheckStarten(reise.id, null, { quelle: 'gespeichert' }));
  expect(await stand()).toBe('2026-06-15');
  // One that is stored already keeps no check out.
  const [regel] = await tuer.speicher.alle('regeln');
  const geladen = await tuer.regelLaden(regel?.id ?? '');
  // The history is newest first, so the first entry is the state in force.
  const { eintrag } = geladen?.verlauf[0] ?? {};
  const werte = { ...eintrag?.werte, pruefDatum: '2099-01-01' };
  // Written straight into the store, because the ordinary way would not date a rule later than
  // today.
  await tuer.speicher.speichern('verlaeufe', { ...eintrag, werte } as never);
  uhr.weiter({ stunden: 24 });
  gelungen(await tuer.reisecheckStarten(reise.id));
  // A day later the rule moves to the 16th. zielPlanen blanks the date of 2099 for the comparison;
  // otherwise the stored rule would seem newer than each check.
  expect(await stand()).toBe('2026-06-16');
});

test('what each of the crew needs is one rule, and it names nobody', async () => {
  const { tuer, reise, dienst } = await fahrt();
  gelungen(
    await tuer.besatzungHinzufuegen(reise.id, await neuePerson(tuer, 'Ole'), { rolle: 'crew' }),
  );
  // The two requirements differ only in the label of the person. Once the label has become the
  // word Person they are equal, and one rule is left.
  const ausweis = (wer: string) => ({ ...LICHT, requirement: `${wer} braucht einen Ausweis.` });
  dienst.antwort = () => ({ antwort: rechercheantwort(ausweis('P1'), ausweis('P2')) });
  const { regeln } = gelungen(await tuer.reisecheckStarten(reise.id));
  expect(regeln).toMatchObject({ neu: 1 });
  expect((await tuer.reisecheckAnsicht(reise.id))?.regeln?.gruppen[0]?.eintraege).toMatchObject([
    { anforderung: 'Person braucht einen Ausweis.' },
  ]);
});

test('a check stands although its rules could not be written', async () => {
  const { tuer, reise } = await fahrt();
  // Batches of more than one record fail, as with a full store; smaller ones report success
  // without storing anything.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockImplementation((saetze) =>
    saetze.length > 1 ? Promise.reject(new Error('voll')) : Promise.resolve(),
  );
  // The failure is reported inside regeln, while the check as a whole stays ok.
  expect(await tuer.reisecheckStarten(reise.id)).toMatchObject({
    ok: true,
    regeln: { ok: false, grund: 'fehler' },
  });
});

test('the overview shows the latest check of each whole trip that is not cancelled', async () => {
  const { tuer, reise, tagId, uhr, dienst } = await fahrt();
  // A second trip without any check of its own, to show that the overview keeps the trips apart.
  const andere = await laufendeReise(tuer, { vonDatum: '2026-08-01', bisDatum: '2026-08-02' });
  gelungen(await tuer.reisecheckStarten(reise.id));
  uhr.weiter({ minuten: 5 });
  // The later check gets another status, so the expected fehlt can only come from it and not from
  // the first one.
  dienst.antwort = () => ({ antwort: rechercheantwort({ ...LICHT, status: 'Fehlt' }) });
  const { id } = gelungen(await tuer.reisecheckStarten(reise.id));
  uhr.weiter({ minuten: 5 });
  // The newest check of all belongs to a day. The overview must still name the one before it,
  // because only checks of the whole trip count.
  gelungen(await tuer.reisecheckStarten(reise.id, tagId));
  // A damaged one from a file.
  await tuer.speicher.speichern('reisechecks', { id: 'rc-x', aktivitaetId: andere.id } as never);
  const zeilen = await tuer.reisecheckUebersicht();
  // The damaged record has neither an answer nor a date, yet its trip still gets a line, with
  // pruefen as the result.
  expect(zeilen.map((zeile) => [zeile.id, zeile.letzter?.id, zeile.letzter?.gesamt])).toEqual([
    [reise.id, id, 'fehlt'],
    [andere.id, 'rc-x', 'pruefen'],
  ]);
  // After the cancellation only the other trip is left.
  gelungen(await tuer.aktivitaetStornieren(reise.id, ''));
  expect(await tuer.reisecheckUebersicht()).toHaveLength(1);
});
