/*
 * Checks the storing of captures through a data door from neueTuer: papers of persons and
 * vehicles, own kinds, invoices and learned places. Where room must run out, a VollerSpeicher with
 * voll and platzFuer lets writes fail after a certain point, and the test then looks at what was
 * left behind. Every test makes its own door, but ARTEN is one table for the whole module, so
 * tests that register an own kind remove it again.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { ARTEN, eigeneArtRegistrieren } from '../regeln/erfassung/index.ts';

const AUSWEIS = 'DE_PAUSWG_PERSONALAUSWEIS';
const SCAN = new File(['scan'], 'scan.jpg', { type: 'image/jpeg' });
/**
 * gueltigBis matters beyond the first test: a later one sets the issue one day after it to provoke
 * a refusal.
 */
const ERIKA = {
  nachname: 'Müller',
  vorname: 'Erika',
  geburtsdatum: '1974-08-12',
  geburtsort: 'Ulm',
  nummer: 'XA12B34C5',
  gueltigBis: '2031-04-30',
};
/**
 * Numbers come with comma and with point, motorNummer holds two numbers in one text, and leistung
 * is the sum for both engines.
 */
const SEESTERN = {
  bootsname: 'Seestern',
  laenge: '8,50',
  breite: '2.95',
  motorAnzahl: '2',
  motorNummer: '1234567, 1234568',
  leistung: '220',
  nummer: '12345-M',
};

/**
 * Names no owner, so each call tries to make a new boat; a second call on the same door meets the
 * identification 12345-M of the first.
 */
const boot = (tuer: Daten, motoren = 2) =>
  tuer.erfassungSpeichern({
    vorschlagId: 'DE_IBS',
    werte: SEESTERN,
    datei: SCAN,
    fahrzeugArt: 'motorboot',
    motoren,
  });

// Runs both paths of erfassungSpeichern: without personId a person is made, with it the proof
// joins her.
test('an identity card becomes a person with its proof, and leads back to her', async () => {
  const tuer = neueTuer();
  const erfasst = { vorschlagId: AUSWEIS, werte: ERIKA, datei: SCAN };
  const { besitzerId, neu, nachweisId } = gelungen(await tuer.erfassungSpeichern(erfasst));
  expect(neu).toBe(true);
  expect(await tuer.erfassungPersonen()).toEqual([
    {
      id: besitzerId,
      name: 'Erika Müller',
      nachname: 'Müller',
      vorname: 'Erika',
      geburtsdatum: '1974-08-12',
    },
  ]);
  const nachweis = await tuer.nachweisLaden(nachweisId);
  expect(nachweis?.datei?.name).toBe('scan.jpg');
  // Date and place of birth share one field, and the date is turned from 1974-08-12 into
  // 12.08.1974.
  expect(Object.values(nachweis?.aktuell.werte ?? {})).toContain('12.08.1974 Ulm');

  // Taken before the second capture. An equal nr afterwards shows that the kind was found again
  // and not changed, as no value lacked a field.
  const [art] = await tuer.nachweisartenListe('person');
  const zweiter = { ...erfasst, personId: besitzerId };
  expect(gelungen(await tuer.erfassungSpeichern(zweiter)).neu).toBe(false);
  const arten = await tuer.nachweisartenListe('person');
  expect(arten).toHaveLength(1);
  expect(arten[0]?.aktuell.nr).toBe(art?.aktuell.nr);
});

// For DE_IBS the power is divided: 220 for two engines gives 110 each, and motorenGeteilt tells
// the caller so.
test('a boat certificate becomes a boat, with one power shared by its engines', async () => {
  const tuer = neueTuer();
  const ergebnis = gelungen(await boot(tuer));
  expect(ergebnis).toMatchObject({ neu: true, motoren: 2, motorenGeteilt: true });
  const fahrzeug = await tuer.fahrzeugLaden(ergebnis.besitzerId);
  expect(fahrzeug?.aktuell.werte).toMatchObject({
    bezeichnung: 'Seestern',
    laenge: 8.5,
    breite: 2.95,
    registriernummer: '12345-M',
  });
  // Sorted by name, so that the checks below do not hang on the order of the list.
  const motoren = (await tuer.komponentenListe(ergebnis.besitzerId)).sort((a, b) =>
    vergleicheNamen(nameVon(a), nameVon(b)),
  );
  expect(motoren.map(nameVon)).toEqual(['Motor 1', 'Motor 2']);
  expect(motoren[1]?.aktuell.werte).toMatchObject({ seriennummer: '1234568' });
  expect(motoren[0]?.aktuell.werte['merkmale']).toMatchObject([
    { name: 'Leistung', wert: '110', einheit: 'kW' },
    { name: 'Hinweis zur Leistung' },
  ]);
  // Without trotzdem the same identification is refused, and the answer names the boat that has
  // it.
  const nochmal = await boot(tuer);
  expect(nochmal).toMatchObject({
    ok: false,
    fehler: { allgemein: 'Es gibt schon ein Fahrzeug mit der Kennung „12345-M“: „Seestern“.' },
  });
});

// No fahrzeugArt is given, so the default auto applies. The power stays undivided for this kind,
// hence no motorenGeteilt, and nummer must not turn up as registriernummer.
test('a registration certificate states millimetres and the power of each engine', async () => {
  const tuer = neueTuer();
  const werte = { marke: 'Nordkraft', modell: 'N7', laenge: '5.990', leistung: '110', nummer: '7' };
  const erfasst = { vorschlagId: 'DE_FZV_ZB_I', werte, motoren: 2 };
  const { besitzerId, motorenGeteilt } = gelungen(await tuer.erfassungSpeichern(erfasst));
  const fahrzeug = await tuer.fahrzeugLaden(besitzerId);
  expect(fahrzeug?.aktuell.werte).toMatchObject({ bezeichnung: 'Nordkraft N7', laenge: 5.99 });
  expect(fahrzeug?.aktuell.werte['registriernummer']).toBeUndefined();
  expect(motorenGeteilt).toBeUndefined();
});

// Three failures at different points: an issue date after the end of validity, an empty file, and
// a store that runs full while writing.
test('whatever keeps a document from being stored leaves no owner behind', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  const vorAusstellung = { ...ERIKA, ausgestelltAm: '2031-05-01' };
  const schein = { vorschlagId: 'DE_FEV_FUEHRERSCHEIN_EU', werte: vorAusstellung };
  expect((await tuer.erfassungSpeichern(schein)).ok).toBe(false);
  const leerer = { vorschlagId: AUSWEIS, werte: ERIKA, datei: new File([], 'leer.jpg') };
  expect((await tuer.erfassungSpeichern(leerer)).ok).toBe(false);
  // Makes the kind beforehand, so that the room counted by platzFuer goes to the boat and not to
  // the kind.
  await tuer.erfassungArtBereit('DE_IBS', ARTEN['DE_IBS']?.angaben ?? [], SEESTERN);
  speicher.voll = true;
  // Room for the vehicle and its entry, but not for the proof with its scan.
  speicher.platzFuer = 3;
  // A full store rejects here instead of answering with ok: false, because erfassungSpeichern has
  // no catch around the writing of owner and proof.
  await expect(boot(tuer)).rejects.toThrow('voll');
  speicher.voll = false;
  expect(await tuer.personenListe()).toEqual([]);
  expect(await tuer.fahrzeugListe()).toEqual([]);
  // Would be refused as a duplicate if the failed try had left its boat.
  expect((await boot(tuer)).ok).toBe(true);
});

// Engines come after the joint write of boat and proof, so their failure is reported in
// motorenFehler while the capture itself counts as stored.
test('an engine that cannot be stored does not undo the boat', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  await tuer.erfassungArtBereit('DE_IBS', ARTEN['DE_IBS']?.angaben ?? [], SEESTERN);
  speicher.voll = true;
  // Enough for the boat with its proof, but for no engine.
  speicher.platzFuer = 5;
  expect(gelungen(await boot(tuer))).toMatchObject({
    motoren: 0,
    motorenFehler: 'Der Speicher ist voll.',
  });
});

// The search passes over the hidden kind, and asking for it anew from the proposal yields none, so
// no proof can be stored.
test('a kind that the user has hidden is not brought back', async () => {
  const tuer = neueTuer();
  const { id } = gelungen(await tuer.nachweisartAusVorschlag(AUSWEIS));
  const art = await tuer.nachweisartLaden(id);
  gelungen(await tuer.nachweisartAendern(id, { ...art?.werte, ausgeblendet: 'ja' }));
  expect(await tuer.erfassungSpeichern({ vorschlagId: AUSWEIS, werte: ERIKA })).toEqual({
    ok: false,
    fehler: { allgemein: 'Die Art des Nachweises konnte nicht bereitgestellt werden.' },
  });
});

// The role nummer is one of the shared roles, so the kind gets a row for Name alone.
test('an own kind brings a proof kind with its fields', async () => {
  const tuer = neueTuer();
  const angelschein = {
    id: 'EIGEN_2',
    name: 'Angelschein',
    gehoertZu: 'person',
    angaben: [
      { rolle: 'nachname', label: 'Name' },
      { rolle: 'nummer', label: 'Nummer des Dokuments' },
    ],
    schluessel: ['a', 'b', 'c', 'd', 'e'],
  } as const;
  eigeneArtRegistrieren(angelschein);
  const werte = { nachname: 'Berg', nummer: '7' };
  gelungen(await tuer.erfassungSpeichern({ vorschlagId: 'EIGEN_2', werte }));
  const [art] = await tuer.nachweisartenListe('person');
  expect(art?.aktuell.werte).toMatchObject({
    bezeichnung: 'Angelschein',
    felder: [{ label: 'Name', typ: 'text' }],
  });
  expect(await tuer.erfassungEigeneArtMerken(angelschein)).toEqual({ ok: true });
  // Taken out of the table, so that the next call has to bring the kind back from the store. Of
  // the five schluessel three are kept.
  delete ARTEN['EIGEN_2'];
  expect(await tuer.erfassungEigeneArten()).toMatchObject([{ schluessel: ['a', 'b', 'c'] }]);
  expect(ARTEN['EIGEN_2']?.name).toBe('Angelschein');
  delete ARTEN['EIGEN_2'];
});

test('a field that an own paper of vehicles gets later keeps its value too', async () => {
  const tuer = neueTuer();
  // Registers the same id and name with the roles given, so the second capture finds the kind of
  // the first and must add a row for rufzeichen.
  const bootspapier = (...rollen: string[]) => {
    const angaben = rollen.map((rolle) => ({ rolle, label: `Feld ${rolle}` }));
    const schluessel: string[] = [];
    eigeneArtRegistrieren({
      id: 'EIGEN_3',
      name: 'Bootspapier',
      gehoertZu: 'fahrzeug',
      angaben,
      schluessel,
    });
    const werte = Object.fromEntries(rollen.map((rolle) => [rolle, `${rolle} 7`]));
    return tuer.erfassungSpeichern({ vorschlagId: 'EIGEN_3', werte });
  };
  gelungen(await bootspapier('liegeplatz'));
  const { nachweisId } = gelungen(await bootspapier('liegeplatz', 'rufzeichen'));
  const werte = (await tuer.nachweisLaden(nachweisId))?.aktuell.werte ?? {};
  expect(Object.values(werte)).toEqual(expect.arrayContaining(['liegeplatz 7', 'rufzeichen 7']));
  delete ARTEN['EIGEN_3'];
});

// datum and gruppe are left out, so today and instandhaltung are filled in.
test('an invoice becomes a cost post with its receipt', async () => {
  const tuer = neueTuer();
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Möwe');
  const werte = { lieferant: 'Berger', rechnungsnummer: '17', betrag: '1234.5' };
  const rechnung = { fahrzeugId, werte, datei: SCAN };
  const { kostenId } = gelungen(await tuer.erfassungRechnungSpeichern(rechnung));
  expect((await tuer.kostenLaden(kostenId))?.aktuell.werte).toMatchObject({
    bezeichnung: 'Berger Nr. 17',
    betrag: 1234.5,
    datum: tuer.heute(),
    notiz: 'Rechnungsnummer 17',
    gruppe: 'instandhaltung',
  });
  const [beleg] = await tuer.dokumenteFuerKosten(kostenId);
  expect(beleg && nameVon(beleg)).toBe('Rechnung Berger');
});

// Follows one post through a failed receipt, a correction, a second try and a deletion.
test('a receipt without room is told, and follows without a second post', async () => {
  const speicher = new VollerSpeicher();
  const uhr = new Uhr();
  const tuer = neueTuer(speicher, { jetzt: uhr.jetzt });
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Möwe');
  const rechnung = { fahrzeugId, werte: { betrag: '12' }, datei: SCAN };
  speicher.voll = true;
  // Leaves room for the post, not for the receipt.
  speicher.platzFuer = 2;
  const erste = gelungen(await tuer.erfassungRechnungSpeichern(rechnung));
  expect(erste.dokumentFehler).toBeDefined();
  speicher.voll = false;
  const { kostenId } = erste;
  const posten = async () => (await tuer.kostenLaden(kostenId))?.aktuell.werte;
  const bisher = await posten();
  // Corrected on its own page, and tried again on the next day.
  await tuer.kostenAendern(kostenId, { ...bisher, bezeichnung: 'Anoden' });
  // The day matters because the invoice has no datum: the second try must keep the date of the
  // first entry instead of taking the new day's.
  uhr.weiter({ stunden: 24 });
  const zweite = gelungen(await tuer.erfassungRechnungSpeichern({ ...rechnung, kostenId }));
  expect(zweite).toMatchObject({ kostenId, dokumentId: expect.any(String) });
  expect(await posten()).toEqual({ ...bisher, bezeichnung: 'Anoden' });
  expect(await speicher.anzahl('kosten')).toBe(1);

  // With the post gone, the old kostenId finds nothing, and a new post is made with the receipt.
  await tuer.kostenLoeschen(kostenId);
  const neue = gelungen(await tuer.erfassungRechnungSpeichern({ ...rechnung, kostenId }));
  expect(await tuer.dokumenteFuerKosten(neue.kostenId)).toHaveLength(1);
});

// The three calls overlap, two of them on the same key, so a place would be lost if one wrote over
// another's state. The box reaches beyond the picture: -0.2 is cut to 0 and 1.3 to 1.
test('places learned at the same time are all kept', async () => {
  const tuer = neueTuer();
  const box = { x0: -0.2, y0: 0.1, x1: 1.3, y1: 0.2 };
  await Promise.all([
    tuer.erfassungVorlageMerken('DE_UBI', 'nummer', box),
    tuer.erfassungVorlageMerken('DE_UBI', 'nachname', box),
    tuer.erfassungVorlageMerken('DE_UBI:g1', 'nummer', box),
  ]);
  const gelernt = { x0: 0, y0: 0.1, x1: 1, y1: 0.2 };
  expect(await tuer.erfassungVorlagen()).toEqual({
    DE_UBI: { felder: { nummer: gelernt, nachname: gelernt }, gelernt: 2 },
    'DE_UBI:g1': { felder: { nummer: gelernt }, gelernt: 1 },
  });
  // An empty role is turned away before anything is written.
  expect(await tuer.erfassungVorlageMerken('DE_UBI', '', box)).toEqual({ ok: false });
  await tuer.erfassungVorlagenZuruecksetzen();
  expect(await tuer.erfassungVorlagen()).toEqual({});
});
