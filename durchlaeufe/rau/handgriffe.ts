// The operations of the data door that pages call, by the arguments that they take.
import { SCHALTER } from '../../src/buch/regeln/rizirevov/schalter.ts';
import type { Tabelle } from '../../src/kern/regeln/tabellen.ts';
import { KURSWECHSEL_GRUENDE } from '../../src/logbuch/regeln/logbuch/index.ts';
import * as Wache from '../../src/notfall/regeln/wache/index.ts';
import { kandidaten } from '../../src/orte/regeln/ortssuche.ts';
import { dienstantwort, eingabe, GPX, MARKUP, position } from './eingaben.ts';
import { ausgefuellt, type Hand, wertFuer } from './formulare.ts';

/**
 * The identifier of a record of a store; a new form; a form that shows the record of the first
 * argument; or a value of its own.
 */
export type Argument = Tabelle | 'neu' | 'gezeigt' | ((hand: Hand) => unknown);
/**
 * The arguments stand in the order in which the operation takes them. They are recipes, not
 * values: a string names a store or a kind of form, and a function draws its value from the hand.
 * A fixed value therefore needs a function too, as in `eins('person')` or `eins(null)`. The name
 * is a plain string, so the compiler does not notice when no operation is called that.
 */
export type Handgriff = readonly [name: string, argumente: readonly Argument[]];

/**
 * Draws one of the values on each call; a value listed twice comes up twice as often. The clone
 * keeps an operation that changes its argument from changing the value for later calls, and it
 * means that functions cannot be among the values. `eins('NOK', 'EUR')` chooses between two texts,
 * while `eins(['fahrzeuge', 'kosten', 'orte'])` has a single value, the whole list.
 */
const eins =
  (...werte: unknown[]) =>
  (hand: Hand) =>
    structuredClone(hand.eines(werte));
/**
 * Null about half the time, for arguments that may be left out. An identifier drawn here can still
 * belong to no record.
 */
const vielleicht = (tabelle: Tabelle) => (hand: Hand) => (hand.zahl(2) ? hand.id(tabelle) : null);
/**
 * Mostly a word, perhaps with a number behind it, but about one time in eight something hostile.
 */
const text = (hand: Hand) => eingabe(hand, hand.uhr, 'text');
/**
 * A text such as `12,5`, as a user would type it, not a number; the operation has to read it.
 * `hand.zahl(n)` is the draw itself and does return a number.
 */
const zahl = (hand: Hand) => eingabe(hand, hand.uhr, 'zahl');
/**
 * Each named key is present about half the time, so the object may be empty. `mit('aktivitaetId',
 * 'position')` can give both, one or neither. Unlike `ausgefuellt`, it never adds keys that the
 * operation does not expect, and the values come from `wertFuer` as they do there.
 */
const mit =
  (...keys: string[]) =>
  (hand: Hand) =>
    Object.fromEntries(keys.filter(() => hand.zahl(2)).map((key) => [key, wertFuer(hand, key)]));
/** A new form, with the choices that only its page knows. */
const neuMit = (wahl: Record<string, readonly unknown[]>) => (hand: Hand) => ({
  ...ausgefuellt(hand, 6),
  ...Object.fromEntries(Object.entries(wahl).map(([key, werte]) => [key, hand.eines(werte)])),
});
/**
 * True one time in three. Where it hides a record or marks a drill, the negative case stays the
 * more frequent one.
 */
const jaNein = eins(true, false, false);
/**
 * The last entry is no kind of vehicle but a name that every plain object inherits: a table asked
 * for it without care yields a function instead of nothing.
 */
const fahrzeugart = eins(
  'segelboot-monohull',
  'segelboot',
  'motorboot',
  'wohnmobil',
  'auto',
  'constructor',
);
/**
 * Engines and tanks make up a quarter each, the other kinds an eighth. Starting an engine and
 * filling a tank draw from the same store of components, so they depend on enough of these being
 * there.
 */
const komponentenart = eins(
  'motor',
  'motor',
  'tank',
  'tank',
  'segel',
  'strom',
  'heizung',
  'sonstiges',
);
/**
 * Every switch gets a value, on about one time in three. The keys come from the rules, so a new
 * switch takes part without a change here.
 */
const buchauswahl = (hand: Hand) =>
  Object.fromEntries(SCHALTER.map(({ key }) => [key, jaNein(hand)]));
/**
 * `dienstantwort` only looks for this word in the address, so no complete one is needed. The
 * answer holds one fixed place, the same whatever the seed and the clock; `kandidaten` brings it
 * into the form that the pages hand on.
 */
const treffer = (hand: Hand) => kandidaten(dienstantwort('nominatim', hand.uhr))[0];
/**
 * Fuelling stands twice among eight entries and so makes up a quarter of the draws.
 */
const knopf = eins(
  'Ablegen',
  'Anlegen',
  'Abfahrt',
  'Ankunft',
  'Tanken',
  'Tanken',
  'Störung',
  'Wende',
);

/** What capture has read of a paper, which may be anything. */
const gelesen = (hand: Hand) =>
  Object.fromEntries(
    ['vorname', 'nachname', 'bootsname', 'nummer', 'laenge', 'leistung', 'betrag', 'datum'].map(
      (rolle) => [rolle, String(text(hand))],
    ),
  );
/**
 * The kind of paper and the values are drawn independently: a vehicle's paper may come with any
 * first name, and a date or an amount may hold an ordinary word. No chosen person is an empty text
 * here, not null, hence the `??`. The number of engines goes from 0 to 2.
 */
const papier = (hand: Hand) => ({
  vorschlagId: hand.eines(['DE_PAUSWG_PERSONALAUSWEIS', 'DE_IBS', 'DE_FZV_ZB_I', 'constructor']),
  werte: gelesen(hand),
  personId: vielleicht('personen')(hand) ?? '',
  fahrzeugArt: fahrzeugart(hand),
  motoren: hand.zahl(3),
});
/**
 * The same loose reading as for a paper, but tied to a vehicle. The amount is usually no number at
 * all, because `gelesen` fills each role with free text.
 */
const rechnung = (hand: Hand) => ({ fahrzeugId: hand.id('fahrzeuge'), werte: gelesen(hand) });

/**
 * Two invitations in three go to the same address, so that one guest is invited repeatedly. Both
 * dates are drawn on their own, so the end can lie before the beginning. The confirmation is
 * missing about one time in eight.
 */
const einladung = (hand: Hand) => ({
  fahrzeugId: hand.id('fahrzeuge'),
  email: hand.eines(['kim@example.org', 'kim@example.org', MARKUP]),
  ab: eingabe(hand, hand.uhr, 'datum'),
  bis: eingabe(hand, hand.uhr, 'datum'),
  nachweisArt: text(hand),
  gastName: text(hand),
  rechte: hand.eines(['mitnutzen', 'lesen', 'constructor']),
  bestaetigt: hand.zahl(8) > 0,
});

/** The document that the page of a watch writes: as it begins, in an alarm, or over. */
const wache = (hand: Hand) => {
  // `Wache.neu` supplies a complete watch that begins at the time of the test's clock. The members
  // after the spread replace its own: the identifier is derived from an activity, so repeated
  // draws of the same activity write the same watch again, and the guarding device may be one that
  // does not exist.
  const neu = {
    ...Wache.neu('anker', position(hand), 50, { zeitMs: Date.parse(hand.uhr.jetzt()) }),
    id: Wache.id(hand.id('aktivitaeten')),
    waechter: hand.eines(['ge-1', 'constructor']),
    geraetName: String(text(hand)),
  };
  // The alarm has a position of its own and falls on the moment in which the watch began. Its
  // distance of 80 lies above the 50 given to `Wache.neu`.
  const alarm = { ...position(hand), zeitMs: neu.seit, abstand: 80 };
  // All three states are built from the same `neu` and share its identifier. Since each call draws
  // afresh, a later write can turn an ended watch back into a running one, or end one in alarm.
  return hand.eines([neu, { ...neu, alarm }, Wache.ausschalten(neu)]);
};

/** One that has come from elsewhere, and is no watch or only half of one. */
const seltsameWache = (hand: Hand) => {
  // The identifier is set aside so that it stays valid. The damage is meant for the content; with
  // a damaged identifier the record might never be found again.
  const { id, ...ganz } = wache(hand);
  // Each call draws anew, so two fields of one record seldom break in the same way. Among the
  // values are an empty list and an empty object, which count as true in a condition although they
  // hold nothing.
  const odd = () => hand.eines([null, -7, 1e300, MARKUP, 'constructor', [], {}, true]);
  // Every field gets a replacement here, and the filter below decides which of them are used.
  const felder = Object.keys(ganz).map((feld) => [feld, odd()] as const);
  // An alarm that has the expected members, but with each value odd.
  const alarm = { zeitMs: odd(), abstand: odd(), breite: odd(), quittiert: odd() };
  // The order of the spreads matters. First comes nothing, the whole watch, or the watch with the
  // odd alarm; then about one field in six is overwritten. `an` and `id` stand last, so no odd
  // value reaches them and the record always claims to be a running watch. Starting from nothing,
  // it may consist of these two alone.
  return {
    ...hand.eines([{}, ganz, { ...ganz, alarm }]),
    ...Object.fromEntries(felder.filter(() => hand.zahl(6) === 0)),
    an: true,
    id,
  };
};

/**
 * One entry for each name, all sharing the same list of arguments, which must therefore not be
 * changed. Splitting at any white space lets the names run over several lines of a template
 * string, but a blank at its beginning or end would produce an operation with an empty name. A
 * name written twice gives two entries.
 */
const bei = (argumente: readonly Argument[], namen: string): Handgriff[] =>
  namen.split(/\s+/).map((name) => [name, argumente]);

/** What happens all day under way comes up more often. */
const UNTERWEGS = [
  ...bei(['aktivitaeten', knopf, mit('position', 'text')], 'ereignisSchnell'),
  ...bei(['tagesabschnitte', 'neu'], 'ereignisAnlegen'),
  ...bei(['ereignisse', 'neu'], 'ereignisAblaufAusfuehren'),
  ...bei(['ereignisse', 'gezeigt'], 'ereignisAendern tankvorgangAendern'),
  ...bei(['komponenten', mit('aktivitaetId', 'position', 'tankId')], 'motorStart motorStopp'),
  ...bei(['fahrzeuge', eins(null), komponentenart, 'neu'], 'komponenteAnlegen'),
];

/**
 * How often an operation comes up is expressed by repetition alone: the eight entries of
 * `UNTERWEGS` stand here four times, which makes 32. In the same way `fahrzeugWiederAktiv` has
 * three entries against one for `fahrzeugAbgeben`, so that vehicles given away can return and the
 * walk does not run out of them. An operation may also appear with different arguments, as
 * `komponenteAnlegen` does with a kind or with a parent component. `gezeigt` needs a first
 * argument that names a record, be it a store or a function such as the one that calls
 * `hand.bericht()`.
 */
export const HANDGRIFFE: readonly Handgriff[] = [
  ...UNTERWEGS,
  ...UNTERWEGS,
  ...UNTERWEGS,
  ...UNTERWEGS,
  ...bei(
    [],
    `aktivitaetsartenAusVorschlaegen ereignisartenAusVorschlaegen wasserArtenSichern
    gelernteNamenUebernehmen ereignisartenVorauswahlUebernehmen fristenUebersicht
    nachweisUebersicht vorgaengeUebersicht kostenUebersicht starten erfassungPersonen
    reisecheckUebersicht reisecheckZustimmen reisecheckZustimmen zuordnungenListe`,
  ),
  ...bei(
    ['neu'],
    `personAnlegen tierAnlegen nachweisartAnlegen adresseAnlegen ortAnlegen gebietAnlegen
    aktivitaetsartAnlegen aktivitaetAnlegen logbuchSofortStarten ereignisartAnlegen
    segelEinstellungenSetzen`,
  ),
  ...bei(
    [text],
    'eignungAnlegen einheitAnlegen stoffAnlegen merkmalAnlegen zahlungsmittelAnlegen ortSuchen',
  ),

  ...bei([fahrzeugart, 'neu'], 'fahrzeugAnlegen'),
  ...bei(
    ['fahrzeuge', 'gezeigt', (hand) => (hand.zahl(5) ? null : fahrzeugart(hand))],
    'fahrzeugAendern',
  ),
  ...bei(
    [
      (hand) => ({
        zeilen: [1, 2, 3].map(() => [text(hand), zahl(hand), text(hand)]),
        zuordnung: ['bezeichnung', 'laenge', 'kennzeichen'],
        artId: fahrzeugart(hand),
      }),
    ],
    'importFahrzeuge',
  ),
  ...bei([eins(['fahrzeuge', 'kosten', 'orte']), eins('xlsx')], 'exportDatei'),
  ...bei(['fahrzeuge', neuMit({ grund: ['verkauft', 'sonstiges'] })], 'fahrzeugAbgeben'),
  ...bei(
    ['fahrzeuge'],
    'fahrzeugWiederAktiv fahrzeugWiederAktiv fahrzeugWiederAktiv akteErzeugen uebergabeErzeugen',
  ),
  ...bei(['fahrzeuge', 'neu'], 'anforderungAnlegen kostenAnlegen kostenAnlegen kostenstammSetzen'),
  ...bei(
    ['fahrzeuge'],
    `fahrzeugStatus kostenAuswertung kostenstammWertBestaetigen schalterListen nachtankenHinweise
    segelStand versorgungKette grundcheckStarten grundcheckAnsicht verleihNachweisarten
    verleihDokumente`,
  ),
  ...bei(['fahrzeuge', vielleicht('standorte')], 'fahrzeugStandortSetzen'),

  ...bei(['fahrzeuge', 'komponenten', eins(null), 'neu'], 'komponenteAnlegen'),
  ...bei(['komponenten', 'gezeigt'], 'komponenteAendern'),
  ...bei(['komponenten', jaNein], 'komponenteAusblenden'),
  ...bei(
    [
      'komponenten',
      (hand) => ({ parentId: vielleicht('komponenten')(hand), art: komponentenart(hand) }),
    ],
    'komponenteVerschieben',
  ),
  ...bei(['komponenten'], 'komponenteLoeschen verbraucherLaufzeiten'),
  ...bei(['komponenten', mit('aktivitaetId', 'tankId')], 'verbraucherStart verbraucherStopp'),
  ...bei(['fahrzeuge', 'komponenten', jaNein], 'verbraucherImCockpit'),
  ...bei([(hand) => hand.lauf(), 'neu'], 'motorLaufKorrigieren verbraucherLaufKorrigieren'),

  ...bei(
    ['fahrzeuge', vielleicht('komponenten'), eins('strecke', 'stunden'), 'neu'],
    'zaehlerAnlegen',
  ),
  ...bei(['zaehler', 'gezeigt'], 'zaehlerAendern'),
  ...bei(['zaehler', 'neu'], 'zaehlerStandEintragen'),

  ...bei(['fahrzeuge', vielleicht('komponenten'), 'neu'], 'fristAnlegen'),
  ...bei(['fristen', 'gezeigt'], 'fristAendern'),
  ...bei(['fristen', 'neu'], 'durchfuehrungAnlegen'),
  ...bei(
    ['fahrzeuge', vielleicht('komponenten'), eins('stoerung', 'arbeit'), 'neu'],
    'vorgangAnlegen',
  ),
  ...bei(['vorgaenge', 'gezeigt'], 'vorgangAendern vorgangZuArbeit vorgangErledigen'),
  ...bei(['vorgaenge'], 'vorgangWiederOeffnen'),
  ...bei(['fahrzeuge', vielleicht('vorgaenge'), 'neu'], 'schadensberichtAnlegen'),
  ...bei([(hand) => hand.bericht(), eins(null), 'gezeigt'], 'schadensberichtAendern'),
  ...bei(['adressen', 'gezeigt'], 'adresseAendern'),

  ...bei(
    [
      'fahrzeuge',
      vielleicht('komponenten'),
      neuMit({ art: ['bedienung'] }),
      vielleicht('vorgaenge'),
      vielleicht('kosten'),
    ],
    'dokumentAnlegen',
  ),
  ...bei(['dokumente', 'gezeigt'], 'dokumentAendern'),
  ...bei(['personen', 'gezeigt'], 'personAendern'),
  ...bei(['tiere', 'gezeigt'], 'tierAendern'),
  ...bei(['nachweisarten', 'gezeigt'], 'nachweisartAendern'),
  ...bei([eins('person'), 'personen', 'nachweisarten', 'neu'], 'nachweisAnlegen'),
  ...bei(['nachweise', 'gezeigt'], 'nachweisAendern'),
  ...bei([papier], 'erfassungSpeichern'),
  ...bei([rechnung], 'erfassungRechnungSpeichern'),
  ...bei([], 'lesedienstStatus lesedienstZustimmen lesedienstWiderrufen erfassungVorlagen'),
  ...bei([eins('abc')], 'lesedienstSenden'),
  ...bei(
    [eins('DE_IBS', 'EIGEN_1'), eins('nummer', 'datum'), eins({ x0: 0, y0: 0, x1: 1, y1: 0.5 })],
    'erfassungVorlageMerken',
  ),
  ...bei(['anforderungen', 'gezeigt'], 'anforderungAendern'),

  ...bei(['orte', 'gezeigt'], 'ortAendern'),
  ...bei(['orte', 'neu'], 'standortAnlegen ortRegelAnlegen'),
  ...bei(['orte'], 'ortAuswertung'),
  ...bei([treffer], 'ortAusTreffer'),
  ...bei(['orte', treffer], 'ortPruefungUebernehmen'),
  ...bei(['standorte', 'gezeigt'], 'standortAendern'),
  ...bei(['gebiete', 'gezeigt'], 'gebietAendern'),
  ...bei(['gebiete', 'neu'], 'regelAnlegen'),
  ...bei(['regeln', 'gezeigt'], 'regelAendern'),
  ...bei(['regeln', eins('ja', 'nein')], 'reisecheckRegelSchalten'),
  ...bei(['besuche', 'gezeigt'], 'besuchAendern'),
  ...bei(['besuche', jaNein], 'besuchAusblenden'),
  ...bei(['aktivitaeten', 'ereignisse'], 'besuchUeberspringen'),

  ...bei(['aktivitaeten', 'gezeigt'], 'aktivitaetAendern'),
  ...bei(['aktivitaeten', text], 'aktivitaetStornieren'),
  ...bei(
    ['aktivitaeten'],
    `aktivitaetWiederherstellen aktivitaetWiederherstellen aktivitaetSperreUebergehen
    aktivitaetBisHeute aktivitaetMitnehmen tagAufJedenFall aktivitaetPruefung
    tagesabschnitteVorbereiten logbuchLaden reiseZusammenfassung
    aktivitaetVerbrauch rudergaengerZeiten wetterAbrufen kartenDaten fahrtarten
    kreuzenGedreht kreuzenBeenden cockpitWechsel reisecheckStarten reisecheckAnsicht`,
  ),
  ...bei(
    ['aktivitaeten', 'personen', 'neu'],
    'besatzungHinzufuegen verantwortungWechseln rudergaengerWechseln',
  ),
  ...bei(
    ['aktivitaeten', 'neu'],
    `verantwortlicherWechsel abschnittAnlegen besuchAnlegen kassensturz reiseAusgabeAnlegen
    wechselpunktRegelSetzen wechselpunktHandNeu`,
  ),
  ...bei(['aktivitaeten', neuMit({ art: ['anfang', 'einzahlung'] })], 'kasseBuchen kasseBuchen'),
  ...bei(['aktivitaeten', eins('NOK', 'EUR')], 'umtauschNeuRechnen'),
  ...bei(['aktivitaeten', neuMit({ grund: KURSWECHSEL_GRUENDE })], 'kurswechsel'),
  ...bei(
    ['aktivitaeten', neuMit({ richtung: ['auf', 'vor'], art: ['zeit', 'strecke'] })],
    'kreuzenPlanen kreuzenStarten',
  ),
  ...bei(['aktivitaetsarten', 'gezeigt'], 'aktivitaetsartAendern'),
  ...bei(['besatzung', 'gezeigt'], 'besatzungAendern'),
  ...bei(['verantwortung', 'neu'], 'wechselAendern'),

  ...bei(['tagesabschnitte', 'gezeigt'], 'abschnittAendern tagesabschlussSpeichern'),
  ...bei(
    ['tagesabschnitte'],
    'tagesPruefungFesthalten fahrtTagAbschliessen etappeWetterAbrufen tagKartenDaten',
  ),
  ...bei(['tagesabschnitte', (hand) => [hand.id('orte')]], 'tagViaSetzen'),
  ...bei(['aktivitaeten', 'tagesabschnitte'], 'reisecheckStarten reisecheckRegelnUeberblick'),
  ...bei(['reisechecks'], 'reisecheckLaden'),
  ...bei([], 'reisecheckEinstellung reisecheckWiderrufen'),
  ...bei(
    ['fahrzeuge', neuMit({ art: ['papier', 'ausruestung'], land: ['Dänemark'], punkt: ['Weste'] })],
    'grundcheckZuordnen grundcheckZuordnungAufheben',
  ),
  ...bei(['ereignisse', mit('text', 'ziel', 'betrag', 'datei')], 'ereignisAktionSpeichern'),
  ...bei(['ereignisse'], 'manoeverStarten'),
  ...bei(
    ['ereignisse', eins({ status: 'erkannt', kursNach: 90 }, { status: 'abgebrochen' })],
    'manoeverBeenden',
  ),
  ...bei(['aktivitaeten', (hand) => ({ position: position(hand) })], 'personUeberBord'),
  ...bei(['ereignisse', position, jaNein], 'mobGesichtet'),
  ...bei(
    ['ereignisse', (hand) => ({ ...position(hand), zeitMs: 1_800_000_000_000 })],
    'mobOrtNachtragen',
  ),
  ...bei(
    ['ereignisse', (hand) => ({ position: position(hand), uebung: jaNein(hand) })],
    'mobBeenden',
  ),
  ...bei(['ereignisse', 'neu'], 'mobAngaben'),
  ...bei(
    ['ereignisse', neuMit({ wer: ['Anna', 'x'.repeat(2500)], massnahmen: [['Aufwärmen']] })],
    'mobAkteSpeichern',
  ),
  ...bei(['ereignisse', eins('funk', 'constructor')], 'mobHaken'),
  ...bei(['ereignisse', (hand) => wertFuer(hand, 'datei')], 'mobFotoDazu'),
  ...bei(['ereignisse'], 'mobLaden'),
  ...bei(['fahrzeuge'], 'mobVergleich'),
  ...bei(['fahrzeuge', text, position, () => 1_800_000_000_000], 'notfunkMerken'),
  ...bei(['fahrzeuge'], 'notfunkListe offeneFahrt'),
  ...bei(['aktivitaeten'], 'letzterFlugeintrag'),
  ...bei([], 'notfunkBoote mobQrListe'),
  ...bei(['ereignisse'], 'mobQrText mobSignalDaten mobNotrufAbgesetzt'),
  ...bei([eins('notfunk', 'scan', 'constructor'), jaNein], 'notrufeSetzen'),
  ...bei(['ereignisarten', 'gezeigt'], 'ereignisartAendern'),
  ...bei([fahrzeugart, eins('wasser', 'land')], 'ablaufArten'),

  ...bei(
    [],
    `abgleichUebersicht abgleichKonflikte dateienUebersicht kontoEinstellung kontoVerbindung
    kontoSitzungPruefen kontoGeraete rolleAktualisieren abgleichRuhe kontoVerzichten
    gebieteVereinen`,
  ),
  ...bei([zahl, jaNein], 'abgleichKonfliktEinsetzen'),

  ...bei([], 'leihRueckSenden leihStaendeSenden leihPapiereAbgleichen leihZurueckHolen'),
  ...bei([], 'leihSynchronisieren freigabeFahrzeuge freigabeListe'),
  ...bei([mit('fahrzeugId', 'fahrzeugIds', 'ab', 'bis', 'email')], 'verleihPruefen'),
  ...bei([einladung], 'freigabeEinladen'),
  ...bei([(hand) => ({ fahrzeugId: hand.id('fahrzeuge'), stunden: 24 })], 'kontrolleErstellen'),

  ...bei([wache], 'einstellungSchreiben wacheWaechterAngaben'),
  ...bei([seltsameWache], 'einstellungSchreiben'),
  ...bei([], 'laufendeWachen wacheLagen wacheAbNachholen wiederfindenBereit pushStatus'),
  ...bei(['aktivitaeten'], 'wacheNamen'),
  // Not tried again later, when the walk is over.
  ...bei([(hand) => ({ aktId: hand.id('aktivitaeten'), art: 'anker' }), eins(3)], 'alarmSenden'),
  ...bei([eins(1_800_000_000_000), 'aktivitaeten'], 'wacheLebenSenden'),
  ...bei([eins('strom_weg', 'akku_niedrig'), 'aktivitaeten'], 'wacheMeldungSenden'),
  ...bei([eins('ge-1', 'constructor'), eins(1_800_000_000_000)], 'wacheFernBeenden wacheLebenEnde'),
  ...bei([text], 'geraetNameSetzen'),
  ...bei(['ereignisse'], 'mobSignalSenden'),
  ...bei([], 'mobLagen mobQrNachsenden'),

  ...bei(['kosten', 'gezeigt'], 'kostenAendern'),
  ...bei(['kosten', 'neu', eins('2026-07-01', '')], 'kostenAbloesen'),
  ...bei(['kosten', jaNein], 'kostenAusblenden'),
  ...bei(['kosten'], 'kostenLoeschen'),
  ...bei(['kassenbuchungen', jaNein], 'kasseBuchungAusblenden'),
  ...bei(['zahlungsmittel', jaNein], 'zahlungsmittelAusblenden'),

  ...bei(['aktivitaeten', eins(GPX), text], 'routeImportieren'),
  ...bei(['routen', 'gezeigt'], 'routeAendern'),
  ...bei(['aktivitaeten', 'routen'], 'routeVerwenden routeAlsGeplanteStrecke'),
  ...bei(['aktivitaeten', position], 'wetterJetzt steuerkursStart'),
  ...bei(['aktivitaeten', zahl, position], 'steuerkursSetzen'),

  ...bei(['aktivitaeten', buchauswahl], 'rizirevovPdf'),
  ...bei([text, buchauswahl], 'rizirevovZusammenstellungSpeichern'),
  ...bei([text], 'rizirevovZusammenstellungLoeschen'),
];
