/*
 * Runs answers to an event's questions against the fixture that `toern` sets up and checks what is
 * then stored: the event's own values, the tank level, the cost posts, the runs of consumers,
 * cases and places. `tippen` makes an event of a named kind, and `ereignisAblaufAusfuehren` takes
 * the answers for its id, often twice, to show that a repeat books nothing again. Refusals, calls
 * that run at once and a store that is full are played through as well. The later tests turn to
 * `ereignisAktionSpeichern`, which lays single answers over an event, and to the fixed buttons of
 * a world.
 */
import { describe, expect, test, vi } from 'vitest';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { tankMit } from '../../../zaehler/daten/beispiele/boot.ts';
import { istUnbeantwortet } from '../../regeln/baukasten/ablauf.ts';
import { toern } from './beispiele/toern.ts';

const enthaelt = (teil: string) => expect.stringContaining(teil);

/**
 * A kind put together by hand for `tippen`, which also takes the name of a ready-made composition
 * such as `tanken`. Without `wirkungen` the answers are only kept on the event.
 */
const auswahl = (fragen: string[], wirkungen: string[] = []) => ({ fragen, wirkungen });

// The last column holds the state before the answers and, where it has two entries, the one after
// them. A single `false` means that the event is not open to begin with, so no answers are sent
// for it.
test.each<[string, string | Rohwerte, Rohwerte, offen: boolean[]]>([
  ['a turn', auswahl([], ['kursKurs']), {}, [false]],
  ['sails', auswahl(['segel', 'wind'], ['segelGesetzt']), {}, [false]],
  ['voluntary questions', 'ablegen', {}, [false]],
  ['a text', auswahl(['text']), { text: 'Delfine' }, [true, false]],
  ['a toll', auswahl(['text', 'betrag'], ['kosten']), { betrag: '5' }, [true, false]],
  ['a consumer', 'heizungAn', { verbraucherId: 'motor' }, [true, false]],
  ['a refuelling', 'tanken', { menge: '5', betrag: '9', voll: 'nein' }, [true, false]],
])('the questions of %s are open until those that need one have an answer', async (...fall) => {
  const [, bau, antworten, erwartet] = fall;
  const { tuer, tankId, motor, tippen } = await toern();
  const id = await tippen('Eigene Art', bau);
  const offen = async () => {
    const geladen = await tuer.ereignisLaden(id);
    return geladen && istUnbeantwortet(geladen);
  };
  expect(await offen()).toBe(erwartet[0]);
  if (erwartet.length === 1) return;
  // The row says `motor` only as a placeholder, because the table is built before `toern` has
  // given out any identifiers. Here it is swapped for the real one, and rows without it stay
  // without a consumer.
  const verbraucherId = antworten['verbraucherId'] && motor;
  // `tankId` goes along in each of these rows; a kind that does not ask for a tank passes it over.
  gelungen(await tuer.ereignisAblaufAusfuehren(id, { ...antworten, tankId, verbraucherId }));
  expect(await offen()).toBe(erwartet[1]);
});

test('a text that was typed in the form is the answer', async () => {
  const { tuer, aktivitaetId, tippen } = await toern();
  // This first tap is there to bring the kind `Notiz` into being, since `ereignisSchnell` below
  // finds it by its name alone.
  await tippen('Notiz', auswahl(['text']));
  const { id } = gelungen(await tuer.ereignisSchnell(aktivitaetId, 'Notiz', { text: 'Delfine' }));
  const geladen = await tuer.ereignisLaden(id);
  expect(geladen && istUnbeantwortet(geladen)).toBe(false);
});

describe('refuelling', () => {
  // All three spellings must be read as 1.799, so 40 × 1.799 = 71.96. The point is a decimal point
  // in a price per litre, whereas the amount `2.400` further down is read as 2400.
  test.each(['1,799', '1.799', ' 1.799 €'])('40 l at %j cost 71,96 €', async (literpreis) => {
    const { tanken, werteVon, fuellstand, posten } = await toern();
    const ergebnis = await tanken({ menge: '40', literpreis });
    expect(ergebnis).toMatchObject({
      betrag: 71.96,
      kostenNeu: true,
      tank: { zeilen: ['Füllstand Diesel: 70 l (nur gerechnet).'] },
    });
    expect(await werteVon(ergebnis.id)).toMatchObject({
      literpreis: 1.799,
      kraftstoff: 'Diesel',
      kostenId: ergebnis.kostenId,
    });
    // The tank of the fixture holds 30 l at the start, so 40 l more make 70. The other levels of
    // this block build on the same 30 l.
    expect(await fuellstand()).toBe(70);
    expect(await posten()).toMatchObject([
      { bezeichnung: 'Tanken', betrag: 71.96, kostenart: 'treibstoff' },
    ]);
  });

  // Each row spoils a set of answers that would otherwise pass, and names the complete set of
  // messages expected for it. A weight without a known density is reported at the quantity and at
  // the price, as neither can be turned into litres.
  test.each([
    [{ menge: '0' }, { menge: enthaelt('über 0') }],
    [{ menge: '100.001' }, { menge: 'Die Menge ist zu groß.' }],
    [
      { menge: '5', mengeEinheit: 'kg', literpreis: '2' },
      { menge: enthaelt('keine Dichte'), literpreis: enthaelt('Dichte') },
    ],
    [{ literpreis: '1001' }, { literpreis: 'Der Preis ist zu groß.' }],
    [
      { tankId: '', menge: '', voll: '' },
      { tank: enthaelt('Tank'), menge: enthaelt('Menge'), voll: enthaelt('Ja') },
    ],
    [{ tankId: 'ko-fremd' }, { tank: 'Bitte einen Tank dieses Fahrzeugs wählen.' }],
    [{ betrag: '' }, { betrag: enthaelt('oder Menge und Literpreis') }],
    [{ betrag: '10.000.000,01' }, { betrag: 'Der Betrag ist zu groß.' }],
  ])('%j is refused, and nothing is written', async (antworten, fehler) => {
    const { tuer, tankId, tippen } = await toern();
    const id = await tippen('Tanken', 'tanken');
    // Taken after the tap, because the event itself is already a write. What is compared later is
    // therefore only what the refused answers might have left behind.
    const vorher = await tuer.speicher.alleTabellen();
    const roh = { tankId, menge: '40', voll: 'nein', betrag: '50', ...antworten };
    // `toEqual` also fails on a message too many, so a row proves that the untouched answers raise
    // no complaint.
    expect(await tuer.ereignisAblaufAusfuehren(id, roh)).toEqual({ ok: false, fehler });
    expect(await tuer.speicher.alleTabellen()).toEqual(vorher);
  });

  test('sent twice at once it is booked once, and two events at once both count', async () => {
    const { tuer, tankId, tippen, fuellstand, posten } = await toern();
    const [eins, zwei] = [await tippen('Tanken', 'tanken'), await tippen('Tanken', 'tanken')];
    const roh = { tankId, menge: '10', voll: 'nein', betrag: '18' };
    // The same event is sent twice and another one once, all before any of them has finished.
    // Without the queues all three could start from the level of 30 l and overwrite each other;
    // the right result is 30 + 10 + 10 = 50 with two posts.
    const ergebnisse = await Promise.all(
      [eins, eins, zwei].map((id) => tuer.ereignisAblaufAusfuehren(id, roh)),
    );
    expect(ergebnisse).toMatchObject([
      { kostenNeu: true },
      { kostenNeu: false, tankSchonGebucht: true },
      { kostenNeu: true },
    ]);
    expect(await fuellstand()).toBe(50);
    expect(await posten()).toHaveLength(2);
  });

  test.each([{ betrag: '80' }, { literpreis: '2' }])(
    'a cost post that finds no room is no success, and the same answers %j then book only the post',
    async (preis) => {
      const { tuer, tankId, tippen, fuellstand, posten } = await toern();
      const id = await tippen('Tanken', 'tanken');
      // The real method is taken before the spy replaces it, and bound, because it is called
      // without its object later.
      const schreiben = tuer.speicher.mehrereSpeichern.bind(tuer.speicher);
      // The first write, with the answers and the tank, goes through; the second, with the cost
      // post, fails as a full disk would. This order holds only as long as one run writes exactly
      // twice. From the third write on the spy calls the real method again.
      vi.spyOn(tuer.speicher, 'mehrereSpeichern')
        .mockImplementationOnce(schreiben)
        .mockRejectedValueOnce(new DOMException('voll', 'QuotaExceededError'));
      const senden = () =>
        tuer.ereignisAblaufAusfuehren(id, { tankId, menge: '40', voll: 'nein', ...preis });
      // `gespeichert` sets this refusal apart from one that has stored nothing: the tank is
      // already booked here.
      expect(await senden()).toMatchObject({
        gespeichert: true,
        fehler: { allgemein: enthaelt('nicht angelegt') },
      });
      // The second sending finds the tank marked as booked and leaves the level at 70 instead of
      // raising it to 110. The price must still be worked out from the answers, 40 × 2 = 80,
      // although the quantity is not booked again.
      expect(await senden()).toMatchObject({ ok: true, kostenNeu: true, tankSchonGebucht: true });
      expect(await fuellstand()).toBe(70);
      expect(await posten()).toMatchObject([{ betrag: 80 }]);
    },
  );

  test('a cost post that was deleted is made anew by the next answers', async () => {
    const { tuer, tankId, tanken, werteVon, fuellstand, posten } = await toern();
    const { id, kostenId } = await tanken({ menge: '10' });
    gelungen(await tuer.kostenLoeschen(kostenId ?? ''));
    // Deleting the post also takes its mark off the event. If the mark stayed, the next answers
    // would be told that a post exists and none would be made.
    expect(await werteVon(id)).not.toHaveProperty('kostenId');
    // No quantity is sent this time. The tank has been booked before, so it is not demanded, and
    // the level stays at 30 + 10 = 40.
    const nochmal = await tuer.ereignisAblaufAusfuehren(id, { tankId, voll: 'nein', betrag: '20' });
    expect(nochmal).toMatchObject({ ok: true, kostenNeu: true, tankSchonGebucht: true });
    expect(await posten()).toMatchObject([{ betrag: 20 }]);
    expect(await fuellstand()).toBe(40);
  });

  test('filled to the brim it gives the consumption by the hours of the engine, and the range', async () => {
    const { tuer, uhr, motor, tankId, zaehlerId, tanken } = await toern();
    const versorgung = {
      verbraucher: 'ja',
      stoff: 'Diesel',
      quellen: [tankId],
      verbrauchAus: 'stunden',
    };
    // The motor has to be declared a consumer of this tank that is measured by hours, otherwise
    // there is nothing to set the fuel against.
    gelungen(await tuer.komponenteAendern(motor, { bezeichnung: 'Motor', ...versorgung }));
    // Both times the meter is read just before.
    uhr.weiter({ minuten: -58 });
    await tanken({ menge: '50', voll: 'ja' });
    uhr.weiter({ stunden: 4 });
    await tuer.zaehlerStandEintragen(zaehlerId, { wert: 104 });
    uhr.weiter({ minuten: -58 });
    // The first filling brings the tank to 30 + 50 = 80 l, and the second replaces what was used
    // since: 10 l in 4 hours are 2.5 l per hour. A full tank of 80 l then lasts 80 / 2.5 = 32
    // hours.
    expect((await tanken({ menge: '10', voll: 'ja' })).tank?.zeilen).toEqual(
      expect.arrayContaining([
        'Füllstand Diesel: 80 l (voll getankt).',
        'Motor: 2,5 l je Betriebsstunde (4 Betriebsstunden).',
        'Reichweite Motor: etwa 32 Betriebsstunden.',
      ]),
    );
  });
});

// Waste water goes down where fuel goes up: of 10 l, 4 l pumped out leave 6, and `voll` means
// emptied completely. A new gas bottle sets the level to the full 40 l whatever was in the old
// one. The 10.2 kg of gas count as 20 l, so 10 becomes 30, while the price stays per kilogram:
// 10.2 × 2 = 20.4.
test.each([
  ['Grauwasser', { vorgangId: 'grauwasser', voll: 'ja' }, '0 l (ganz leer)', []],
  [
    'Grauwasser',
    { vorgangId: 'grauwasser', menge: '4', betrag: '3' },
    '6 l (nur gerechnet)',
    [{ bezeichnung: 'Grauwasser entleeren', kostenart: 'gebuehren' }],
  ],
  ['Gas (Flüssiggas)', { vorgangId: 'gasflasche' }, '40 l (neue Flasche, voll)', []],
  [
    'Gas (Flüssiggas)',
    { vorgangId: 'tanken', menge: '10,2', mengeEinheit: 'kg', literpreis: '2', voll: 'nein' },
    '30 l (nur gerechnet)',
    [{ betrag: 20.4 }],
  ],
])('a tank with 10 of 40 l of %s after %j', async (stoff, antworten, stand, kosten) => {
  const { tuer, einbauen, tippen, posten } = await toern();
  const tankId = await einbauen('tank', 'Heck', tankMit(stoff, 40, 10));
  const id = await tippen('Versorgen', 'versorgung');
  const { tank } = gelungen(await tuer.ereignisAblaufAusfuehren(id, { tankId, ...antworten }));
  expect(tank?.zeilen).toEqual([`Füllstand Heck: ${stand}.`]);
  expect(await posten()).toMatchObject(kosten);
});

test('a consumer is switched at the time of its event, once, and beside a switch of the same moment', async () => {
  const { tuer, uhr, motor, einbauen, tippen } = await toern();
  const verbraucherId = await einbauen('heizung', 'Heizung', { verbraucher: 'ja' });
  const senden = (id: string) => tuer.ereignisAblaufAusfuehren(id, { verbraucherId });
  const an = await tippen('Heizung an', 'heizungAn');
  // The answer is sent half an hour after the tap, so that the time of the event and the time of
  // sending are different and a mix-up would change the hours.
  uhr.weiter({ minuten: 30 });
  const vorbereiten = tuer.verbraucherLaufVorbereiten.bind(tuer);
  let motorschalter: Promise<unknown> | undefined;
  // The motor is started in the gap between preparing the heater's run and writing it. Both runs
  // stand in one document, so a switch that did not wait would be lost when the older state is
  // written over it.
  vi.spyOn(tuer, 'verbraucherLaufVorbereiten').mockImplementationOnce(async (...wunsch) => {
    const lauf = await vorbereiten(...wunsch);
    // The promise is kept and not awaited here: the switch may have to wait for this very step to
    // finish, and then neither would ever end.
    motorschalter = tuer.motorStart(motor);
    // Over the store in memory, a switch that nothing holds back is done within one turn.
    await new Promise((weiter) => setTimeout(weiter));
    return lauf;
  });
  await senden(an);
  await motorschalter;
  // Two runs mean that neither the heater nor the motor has overwritten the other.
  expect((await tuer.laufDokument()).laeufe).toHaveLength(2);
  expect(await senden(an)).toMatchObject({ lauf: null, laufSchonGebucht: true });
  expect(await senden(await tippen('Heizung an', 'heizungAn'))).toMatchObject({
    fehler: { verbraucher: '„Heizung“: Dieser Verbraucher läuft schon.' },
  });
  expect(await senden(await tippen('Heizung aus', 'heizungAus'))).toMatchObject({
    lauf: { art: 'aus', stunden: 2.5, ohneStartstand: true },
  });
});

test('a fault becomes one case, together with its photo', async () => {
  const { tuer, tippen } = await toern();
  const id = await tippen('Panne', 'stoerung');
  const datei = new File(['x'], 'leck.jpg', { type: 'image/jpeg' });
  const roh = { text: 'Leck', einschraenkung: 'bedingt', frist: '2026-07-01', datei };
  // The refused deadline must leave no trace. The version number 2 at the end proves it: 1 is the
  // tap, 2 the accepted answers, and neither the refusal nor the repeat has added one.
  expect(await tuer.ereignisAblaufAusfuehren(id, { ...roh, frist: 'bald' })).toMatchObject({
    fehler: { frist: enthaelt('Datum') },
  });
  const { vorgangId } = gelungen(await tuer.ereignisAblaufAusfuehren(id, roh));
  expect(await tuer.ereignisAblaufAusfuehren(id, roh)).toMatchObject({
    vorgangSchonDa: true,
    vorgangId,
  });
  expect(await tuer.staende('vorgaenge', 'vorgang')).toMatchObject([
    {
      objekt: { ereignisId: id },
      aktuell: {
        werte: { bezeichnung: 'Leck', auswirkung: 'bedingt', reparierenBis: '2026-07-01' },
      },
    },
  ]);
  expect(await tuer.ereignisLaden(id)).toMatchObject({
    datei: { name: 'leck.jpg' },
    aktuell: { nr: 2, quelle: 'aktion' },
  });
});

test('a target place needs a position and a name of its own, and the text names only the last', async () => {
  const { tuer, tippen, werteVon } = await toern();
  // A place may be stored without a position, but it cannot serve as a target until it has one.
  const ohnePosition = gelungen(await tuer.ortAnlegen({ bezeichnung: 'Laboe' })).id;
  const id = await tippen('Los', 'ablegen');
  const neu = (neuerOrtName: string, neuerOrtLaenge = '10,14') =>
    tuer.ereignisAblaufAusfuehren(id, { neuerOrtName, neuerOrtBreite: '54,32', neuerOrtLaenge });
  expect(await tuer.ereignisAblaufAusfuehren(id, {})).toMatchObject({ ok: true, zielOrt: null });
  expect(await tuer.ereignisAblaufAusfuehren(id, { zielOrtId: ohnePosition })).toMatchObject({
    fehler: { zielOrt: enthaelt('„Laboe“ hat noch keine Position') },
  });
  // Names of places are compared without regard to case, so `LABOE` meets the `Laboe` from above.
  expect(await neu('LABOE')).toMatchObject({ fehler: { zielOrt: enthaelt('gibt es schon') } });
  expect(await neu('Kiel', '')).toMatchObject({ fehler: { zielOrt: enthaelt('auch die Länge') } });
  await tuer.ereignisAktionSpeichern(id, { text: 'Flaute' });
  await neu('Kiel');
  // Kiel was chosen just before. Its line in the text is replaced by the one for Strande, while
  // `Flaute`, which the user wrote, remains.
  const { zielOrt } = gelungen(await neu('Strande'));
  expect(await werteVon(id)).toMatchObject({
    text: 'Flaute\nWunschziel: Strande',
    zielOrtId: zielOrt?.id,
  });
});

test('what a kind only asks is kept on the event, and what it does not ask is passed over', async () => {
  const { tuer, motor, tippen, werteVon } = await toern();
  const id = await tippen('Notiert', { fragen: ['menge', 'verbraucher'] });
  // The only answer belongs to a question that this kind does not ask. It does not count, so the
  // form is treated as empty and refused.
  expect(await tuer.ereignisAblaufAusfuehren(id, { text: 'ungefragt' })).toMatchObject({
    fehler: { allgemein: 'Bitte etwas eintragen oder zurück zum Cockpit gehen.' },
  });
  await tuer.ereignisAblaufAusfuehren(id, { menge: '3', verbraucherId: motor });
  expect(await werteVon(id)).toMatchObject({ menge: 3, verbraucherName: 'Motor Backbord' });
});

test('answers that overlap are laid over each other, and the same ones write nothing', async () => {
  const { tuer, tippen, werteVon } = await toern();
  const id = await tippen('Notiert', { fragen: ['text'] });
  const antworten = [{ betrag: '2.400' }, { ziel: 'Kiel' }, { segel: { logge: '12' } }];
  // Each call carries another answer and none waits for the one before. If they all started from
  // the same stored state, the last write would wipe out the other two.
  await Promise.all(antworten.map((roh) => tuer.ereignisAktionSpeichern(id, roh)));
  expect(await werteVon(id)).toMatchObject({
    betrag: 2400,
    text: 'Navigation zu: Kiel',
    logge: '12',
    manoever: true,
  });
  expect(await tuer.ereignisAktionSpeichern(id, Object.assign({}, ...antworten))).toMatchObject({
    geaendert: false,
  });
  // Three answers are wrong at once and must all be named in one refusal, so the user need not
  // correct them one by one.
  const schlecht = {
    text: 'x'.repeat(2000),
    ziel: 'Kiel',
    betrag: '0',
    datei: new File([], 'leer'),
  };
  expect(await tuer.ereignisAktionSpeichern(id, schlecht)).toMatchObject({
    fehler: {
      text: enthaelt('zu lang'),
      betrag: enthaelt('über 0'),
      datei: 'Diese Datei ist leer.',
    },
  });
});

test('the fixed buttons of a world are created once and stay as the user left them', async () => {
  const { tuer } = await toern();
  // The user already has one button under another spelling and has hidden a second. Filling up the
  // fixed ones must recognise both: the first keeps its lower case and its question, the second is
  // not offered again.
  await tuer.ereignisartAnlegen({ bezeichnung: 'anker werfen', fragen: ['text'] });
  const { id } = gelungen(await tuer.ereignisartAnlegen({ bezeichnung: 'Anker lichten' }));
  await tuer.ereignisartAendern(id, { bezeichnung: 'Anker lichten', ausgeblendet: 'ja' });
  const [knoepfe] = await Promise.all([
    tuer.ablaufArten('motorboot', 'wasser'),
    tuer.ablaufArten('motorboot', 'wasser'),
  ]);
  expect(knoepfe.map(({ name, ablauf }) => [name, ablauf])).toEqual([
    ['Ablegen', false],
    ['Anlegen', false],
    ['anker werfen', true],
  ]);
  expect(await tuer.ablaufArtenSichern('land')).toEqual({ ok: true, anzahl: 1 });
  expect(await tuer.ablaufArten('flugzeug', 'luft')).toEqual([]);
});

test('questions that stood open do not bring back a text that was corrected meanwhile', async () => {
  const { tuer, tippen, werteVon } = await toern();
  const id = await tippen('Maut', { fragen: ['text', 'betrag'], wirkungen: [] });
  gelungen(await tuer.ereignisAblaufAusfuehren(id, { text: 'Brüke' }));
  // This is what the open form still shows, with the misspelt text.
  const gezeigt = (await tuer.ereignisLaden(id))?.aktuell;
  gelungen(await tuer.ereignisAendern(id, { ...gezeigt?.werte, text: 'Brücke' }));
  // The form sends `Brüke` back unchanged, so it is not taken as an answer and the corrected
  // `Brücke` stays. Only the amount differs from what was shown, and only that is laid over the
  // event.
  gelungen(await tuer.ereignisAblaufAusfuehren(id, { text: 'Brüke', betrag: '4' }, gezeigt));
  expect(await werteVon(id)).toMatchObject({ text: 'Brücke', betrag: 4 });
});
