/*
 * Runs the rules of sharing through their common entry point, with a fixed day instead of the
 * clock, so that the limits always fall on the same dates. Invitations and entries start from
 * valid input that single changes then spoil, and the expected messages are compared word for
 * word. The last test feeds raw records as text, damaged ones among them, and looks at the view
 * built from them. The tests share constants that they copy by spreading and don't change, so
 * their order is free.
 */
import { expect, test } from 'vitest';
import * as Freigaben from './freigaben.ts';

/**
 * The end in EINLADUNG lies exactly 12 months later, on the last day that is still allowed.
 */
const HEUTE = '2025-01-31';

/**
 * Passes as it stands, so a refusal in the tests below comes from the changed fields. The address
 * has blanks and capitals to show that both are evened out.
 */
const EINLADUNG = {
  fahrzeugId: 'fz-1',
  email: ' Kim@Example.org ',
  bis: '2026-01-31',
  nachweisArt: 'Führerschein',
  bestaetigt: true,
};

test('an invitation keeps only what was entered', () => {
  // Nearly all of this has to vanish: the ids shrink to the one already given, planning from the
  // first day of the lending is none, and the text 'true' is not a confirmation. Just one
  // exception remains.
  const mehr = {
    fahrzeugIds: ['fz-1', ' ', 'fz-1'],
    planAb: HEUTE,
    ausnahmen: ['do-1', 'do-1', ''],
    fixAnteil: 'true',
  };
  expect(Freigaben.einladung({ ...EINLADUNG, ...mehr }, HEUTE)).toEqual({
    ok: true,
    werte: { ...EINLADUNG, email: 'kim@example.org', ab: HEUTE, ausnahmen: ['do-1'] },
    fehler: {},
  });
  // The list overrides the 'fz-1' of the base, and its order decides which vehicle comes first.
  const zwei = Freigaben.einladung({ ...EINLADUNG, fahrzeugIds: ['fz-2', 'fz-1'] }, HEUTE);
  expect(zwei.werte).toMatchObject({ fahrzeugId: 'fz-2', fahrzeugIds: ['fz-2', 'fz-1'] });
});

// Each row names the changed fields, the field that must be refused and its message. Where the
// start moves to 2026-02-01 the end has to move too, or it would lie before the start and bring a
// second message.
test.each([
  [{ ab: '2025-01-30' }, 'ab', 'Das Datum „von“ liegt in der Vergangenheit.'],
  [
    { bis: '2026-02-01' },
    'bis',
    'Eine Freigabe gilt höchstens 12 Monate. Spätestens bis 2026-01-31.',
  ],
  [{ bis: '2025-02-30' }, 'bis', 'Bitte das Datum „bis“ als Tag eingeben.'],
  [
    { ab: '2025-03-01', planAb: '2025-03-02' },
    'planAb',
    'Die Planung muss vor oder am Tag des Verleihs beginnen.',
  ],
  [
    { ab: '2026-02-01', planAb: HEUTE, bis: '2026-03-01' },
    'planAb',
    'Die Planung darf höchstens 12 Monate vor dem Verleih beginnen.',
  ],
  [
    { nachweisBis: '2026-01-30' },
    'nachweisBis',
    'Der Nachweis läuft am 2026-01-30, die Freigabe endet am 2026-01-31. Kürze die Freigabe oder lass den Nachweis erneuern.',
  ],
  [
    { rechte: 'mitnutzen' },
    'gastName',
    'Bitte einen Namen angeben. Er steht an den Einträgen der Person (zum Beispiel „Kim“).',
  ],
  [
    { ausnahmen: Array.from({ length: 51 }, (_, i) => `do-${i}`) },
    'ausnahmen',
    'Es lassen sich höchstens 50 Dokumente und Nachweise ausnehmen.',
  ],
])('an invitation with %o is refused', (anders, feld, meldung) => {
  const { ok, fehler } = Freigaben.einladung({ ...EINLADUNG, ...anders }, HEUTE);
  // Comparing the whole error object also proves that no other field complains.
  expect([ok, fehler]).toEqual([false, { [feld]: meldung }]);
});

test('what a borrower enters, and how it stands in his list', () => {
  // The point is read as a thousands point, and the day is tomorrow as seen from HEUTE, the latest
  // that passes.
  const kilometer = { zaehlerId: 'za-1', wert: '12.345', datum: '2025-02-01' };
  expect(Freigaben.erfassung('kilometer', kilometer, HEUTE).werte).toEqual({
    art: 'kilometer',
    zaehlerId: 'za-1',
    wert: 12345,
    datum: '2025-02-01',
  });
  // Two days ahead is one too many.
  expect(
    Freigaben.erfassung('kilometer', { ...kilometer, datum: '2025-02-02' }, HEUTE).fehler,
  ).toEqual({ datum: 'Das Datum liegt in der Zukunft.' });
  // Without a day of its own: today is filled in, so the amount is all that the loop below can
  // spoil.
  const kosten = { gruppe: 'instandhaltung', bezeichnung: 'Keilriemen', betrag: '1234,5' };
  expect(Freigaben.erfassung('kosten', kosten, HEUTE).werte).toMatchObject({ betrag: 1234.5 });
  // '1.234,50' mixes thousands point and decimals and isn't read as a number, nor are '' and
  // 'elf'; '0' and '-3' are numbers but not above 0. All five end in the same message.
  for (const betrag of ['1.234,50', '0', '', '-3', 'elf']) {
    const { fehler } = Freigaben.erfassung('kosten', { ...kosten, betrag }, HEUTE);
    expect(fehler).toEqual({ betrag: 'Bitte einen Betrag über 0 eingeben.' });
  }
  // Every plain object inherits this name, so a simple lookup in the table of kinds would find it.
  expect(Freigaben.erfassung('toString', {}, HEUTE).ok).toBe(false);
  const titel = 'Keilriemen';
  // Covers each form of the text, with hidden costs once by the owner and once by the borrower.
  // The repair that is done shows no effect, the open ones do.
  expect(
    [
      { art: 'kilometer', wert: 12345 },
      { art: 'kosten', titel, betrag: 1234.5, ausgeblendet: true },
      { art: 'stoerung', titel, status: 'offen', auswirkung: 'bedingt' },
      { art: 'stoerung', titel, status: 'erledigt' },
      { art: 'stunden', wert: 1205.48 },
      { art: 'arbeit', titel, status: 'offen', auswirkung: 'keine' },
      { art: 'kosten', titel, betrag: 5, selbstAusgeblendet: true },
    ].map(Freigaben.eintragText),
  ).toEqual([
    'Kilometerstand 12.345 km',
    'Keilriemen: 1234,50 € (vom Besitzer ausgeblendet)',
    'Störung: Keilriemen (offen, nur bedingt einsatzfähig)',
    'Störung: Keilriemen (erledigt)',
    'Betriebsstunden 1.205,48 h',
    'Arbeit: Keilriemen (offen, fahrzeug bleibt nutzbar)',
    'Keilriemen: 5,00 € (von dir ausgeblendet)',
  ]);
});

test('an own plan and another lending block, a deadline only warns', () => {
  // The periods touch the lending at its edges: the trip ends on its first day, and the lending to
  // Ben begins on its last. One shared day is enough to block. The cancelled activity lies right
  // inside and is ignored, and the address in capitals belongs to the person being invited, so it
  // doesn't count against her.
  const hinweise = Freigaben.verleihHinweise({
    ab: '2027-06-12',
    bis: '2027-06-20',
    email: 'kim@example.org',
    aktivitaeten: [
      { name: 'Törn Ostsee', vonDatum: '2027-06-10', bisDatum: '2027-06-12', status: 'geplant' },
      { name: 'Abgesagt', vonDatum: '2027-06-14', bisDatum: null, status: 'storniert' },
    ],
    freigaben: [
      { email: 'KIM@example.org', ab: '2027-06-12', bis: '2027-06-13', status: 'aktiv' },
      { email: 'ben@example.org', ab: '2027-06-20', bis: '2027-06-21', status: 'wartet' },
    ],
    fristen: [{ bezeichnung: 'TÜV', status: 'ueberfaellig', text: 'seit Mai', wirkung: 'sperre' }],
  });
  // The order is fixed: own plans, other lendings, deadlines. The deadline carries no sperre
  // although its text says that it blocks the vehicle; gesperrt comes from the first two.
  expect(hinweise).toEqual({
    ok: false,
    gesperrt: true,
    liste: [
      {
        art: 'planung',
        sperre: true,
        text: 'Eigene Planung: „Törn Ostsee“ vom 10.06.2027 bis 12.06.2027 liegt in diesem Zeitraum. Ändere deine Planung oder den Zeitraum des Verleihs.',
      },
      {
        art: 'verliehen',
        sperre: true,
        text: 'Das Fahrzeug ist vom 20.06.2027 bis 21.06.2027 schon an ben@example.org verliehen.',
      },
      {
        art: 'frist',
        text: 'Frist überfällig: TÜV (seit Mai). Diese Frist sperrt das Fahrzeug.',
      },
    ],
  });
});

test('codes are read as people type them, and a link carries one to a strange device', () => {
  expect(Freigaben.codeKontrolle(' abcd-efgh ')).toEqual({ ok: true, code: 'ABCDEFGH' });
  // 0 is not among the permitted characters.
  expect(Freigaben.codeKontrolle('ABCD-EFG0').ok).toBe(false);
  // Ten permitted characters would fit an invitation, but a control code has eight.
  expect(Freigaben.codeKontrolle('ABCDEFGHJK').ok).toBe(false);
  expect(Freigaben.codeAnzeige('ABCDEFGHJK')).toBe('ABCDE-FGHJK');
  // Numbers and their text count alike; empty, too small, too large and fractional values are
  // refused.
  expect([24, '24', '', 0, 169, 1.5].map((wert) => Freigaben.stunden(wert).ok)).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
  ]);
  // The leading blank and the route behind # must both be gone from the link.
  const link = Freigaben.kontrollLink(
    ' https://app.example.org/#/verleih',
    'https://konto.example.org/dienst',
    'ABCDEFGH',
  );
  // Neither group can cross a slash, so this matches only if the slashes of the service address
  // were encoded. Without a match both parts are undefined and the comparison below fails.
  const [, code, dienst] = /#\/kontrolle\/([^/]+)\/([^/]+)$/.exec(link) ?? [];
  expect(link).toMatch(/^https:\/\/app\.example\.org\/#\/kontrolle/);
  expect(Freigaben.kontrollLinkLesen(code, dienst)).toEqual({
    code: 'ABCDEFGH',
    dienstUrl: 'https://konto.example.org/dienst',
  });
  // '%E0' is an incomplete escape and can't be decoded; the other value decodes well but is no
  // service address. Both come back empty and nothing is thrown.
  expect(Freigaben.kontrollLinkLesen('%E0', 'javascript:alert(1)')).toEqual({
    code: '',
    dienstUrl: '',
  });
});

test('a shared vehicle is built from whatever the service delivers', () => {
  // The identifier stands outside and inside the payload, because a record whose two identifiers
  // differ is left out.
  const satz = (tabelle: string, id: string, werte: object = {}) => ({
    tabelle,
    id,
    nutzlast: JSON.stringify({ id, ...werte }),
  });
  // One state in the history of an object. The number is part of the identifier, so that two
  // states of one object stay apart.
  const stand = (objektTyp: string, objektId: string, werte: object, nr = 1) =>
    satz('verlaeufe', `ve-${objektId}-${nr}`, { objektTyp, objektId, nr, werte });
  // The first three records are dropped: no object, broken JSON, and a payload that claims another
  // identifier. Among states the higher number wins, so 'Bus' replaces 'Alt', and of two readings
  // on one day the 9500 with number 2 counts, though it was delivered first. The deadline runs one
  // year from 2024-01-30 and so ended a day before HEUTE; by distance it is due at 9000 + 1000 =
  // 10.000 km.
  const gesehen = Freigaben.sicht(
    [
      null,
      { tabelle: 'fahrzeuge', id: 'fz-0', nutzlast: '{kaputt' },
      { tabelle: 'fahrzeuge', id: 'fz-0', nutzlast: '{"id":"fz-9"}' },
      satz('fahrzeuge', 'fz-1', { art: 'wohnmobil' }),
      satz('eintraege', 'en-1', { nr: 1, werte: { bezeichnung: 'Alt' } }),
      satz('eintraege', 'en-2', { nr: 2, werte: { bezeichnung: 'Bus', kennzeichen: 'KI-B 7' } }),
      satz('zaehler', 'za-1', { art: 'strecke' }),
      satz('zaehlerstaende', 'zs-1', { zaehlerId: 'za-1', datum: '2025-01-05', nr: 2, wert: 9500 }),
      satz('zaehlerstaende', 'zs-2', { zaehlerId: 'za-1', datum: '2025-01-05', nr: 1, wert: 9000 }),
      satz('fristen', 'fr-1'),
      satz('fristen', 'fr-2'),
      stand('frist', 'fr-1', { bezeichnung: 'Alt' }),
      stand(
        'frist',
        'fr-1',
        {
          bezeichnung: 'Ölwechsel',
          kalenderWert: 1,
          kalenderEinheit: 'jahre',
          zaehlerId: 'za-1',
          zaehlerWert: 1000,
        },
        2,
      ),
      satz('durchfuehrungen', 'du-1', { fristId: 'fr-1', datum: '2024-01-30', zaehlerstand: 9000 }),
      satz('dokumente', 'do-1'),
      stand('dokument', 'do-1', { bezeichnung: 'Schein', art: 'Zulassung', link: 'ftp://x' }),
      satz('dateien', 'da-1', { dokumentId: 'do-1', name: 'schein.pdf', groesse: 'groß' }),
      satz('ersatzteilkosten', 'ek-1', { betrag: 'viel' }),
      satz('tagespruefungen', 'tp-1', { erstelltAm: '2025-01-01', stand: { ergebnis: 'erlaubt' } }),
    ],
    HEUTE,
  );
  // Objects may hold more than is listed here, but arrays must have the same length. Unusable
  // details don't cost the record: the ftp link and the size 'groß' become null, the amount 'viel'
  // becomes 0, and a deadline without history stays as 'unbekannt'.
  expect(gesehen).toMatchObject({
    fahrzeug: { id: 'fz-1', bezeichnung: 'Bus', kennung: 'KI-B 7', check: { welt: 'land' } },
    zaehler: [{ name: 'Kilometerstand', einheit: 'km', stand: 9500, datum: '2025-01-05' }],
    fristen: [
      {
        name: 'Ölwechsel',
        status: 'ueberfaellig',
        text: 'überfällig seit 30.01.2025 (1 Tag), fällig bei 10.000 km, zuletzt erledigt am 30.01.2024',
      },
      { name: 'Frist', status: 'unbekannt', text: 'noch kein Stand bekannt' },
    ],
    dokumente: [{ bezeichnung: 'Schein', link: null, dateien: [{ groesse: null }] }],
    ersatzteile: [{ bezeichnung: 'Ersatzteil', betrag: 0, datum: null }],
    pruefung: { ergebnisText: 'Erlaubt', fristen: { betroffen: 0 } },
  });
  // Without a vehicle record there is nothing to show, whatever else was delivered.
  expect(Freigaben.sicht([satz('zaehler', 'za-1')], HEUTE)).toBeNull();
});
