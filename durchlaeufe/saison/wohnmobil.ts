// An autumn weekend in the motorhome „Wanda“, from Bavaria into Switzerland.
import { type Anwendung, anmelden } from '../bordmittel.ts';
import { papierfoto } from '../papierfoto.ts';
import {
  ereignisartenUebernehmen,
  FOTO,
  heruntergeladen,
  mitGeraet,
  ortAnlegen,
  tankSpeichern,
  zumFahrzeug,
} from './handgriffe.ts';
import { type Datei, type Nutzer, oeffnen } from './nutzer.ts';
import {
  fahren,
  KIEFERSFELDEN,
  type Lage,
  netzKappen,
  netzZurueck,
  ROSENHEIM,
  SCUOL,
  spaeter,
} from './welt.ts';

/**
 * It names no zone, and JavaScript reads such a text as local time. It lies before the departure
 * on 4 September, and nachDerReise hands it on once more when the network returns.
 */
export const HERBST = '2026-09-01T19:00';

/**
 * End of the first leg and start of the second, so the drive goes on from the very spot where the
 * drivers change.
 */
const INNSBRUCK: Lage = [47.265, 11.393];

/**
 * The lines of the paper that anhaengerErfassen has photographed. Its plate differs from the one
 * in PAPIERE, since the trailer is a vehicle of its own, and its first line is looked for again
 * once the document is saved.
 */
const SCHEIN = [
  'Zulassungsbescheinigung Teil I',
  '(Fahrzeugschein)',
  '',
  'A    RO-AH 7',
  'B    05.06.2019',
  'D.1  STEILHANG',
  'D.3  LASTIG',
  'E    WNKZZZ10ZF1123456',
];
/**
 * Both ways of creating Wanda fill in these fields. The plate is read back in schadenMelden and,
 * after the sale, on the buyer's device, so a new plate has to be changed there too.
 */
const PAPIERE = { Kennzeichen: 'RO-WA 26', Höhe: '2,95' };
/**
 * The name is left out because just ersterStart has to enter it. A level of 4 in a bottle of 21
 * leaves room for the swap on the trip to show.
 */
const GAS = { 'Was ist drin': 'Gas (Flüssiggas)', Füllstand: '4' };
/**
 * Gasflasche is the tank saved earlier, so this can be filled in only after that tank exists.
 */
const HEIZT = { 'Was verbraucht': 'Gas (Flüssiggas)', Gasflasche: true };

/** Mia leaves the guided start before its trip: hers is not today. */
export async function ersterStart(n: Nutzer): Promise<void> {
  await n.tippt('Programm starten');
  await n.traegtEin('Ich lege eine Person', { 'Dein Name': 'Mia' }, 'Weiter');
  await n.fuellt({ Art: 'Wohnmobil', Name: 'Wanda' });
  await n.tippt('Weiter', 'Schnellstart beenden');
  await zumFahrzeug(n, 'Wanda');
  await n.traegtEin('Angaben ändern', PAPIERE);
  await n.tippt('Tank hinzufügen');
  await tankSpeichern(n, '21', { Bezeichnung: 'Gasflasche', ...GAS });
  await n.tippt('Tank hinzufügen');
  // The numbers belong to a sum: 30 now and 60 filled up on the trip give the 90 l that insEngadin
  // reads, still below the size of 100.
  await tankSpeichern(n, '100', {
    Bezeichnung: 'Wassertank',
    'Was ist drin': 'Frischwasser',
    Füllstand: '30',
  });
  await n.traegtEin('Hauptkomponente hinzufügen', { Heizung: true, Ja: true, ...HEIZT });
  await ereignisartenUebernehmen(n);
}

/** The same on a device that is in use, where the checklist of a new vehicle asks for its parts. */
export async function alsZweitesFahrzeug(n: Nutzer): Promise<void> {
  await n.gehtZu('Stammdaten', 'Personen');
  await n.traegtEin('Person hinzufügen', { Name: 'Mia', Fahrer: true });
  await n.gehtZu('Stammdaten', 'Fahrzeuge');
  await n.tippt('Fahrzeug anlegen');
  await n.zeigt('fahrzeug-art');
  // One tick is the kind of vehicle, the other three are parts. Once the vehicle is saved, their
  // forms follow one another without any navigation: gas bottle, water tank, heating. The calls
  // below have to keep that order.
  await n.fuellt({ Wohnmobil: true, Gasflasche: true, Wassertank: true, Heizung: true });
  await n.fuellt({ Bezeichnung: 'Wanda', ...PAPIERE });
  await n.zeigt('fahrzeug-maske', 'Bezeichnung');
  await n.tippt('Speichern');
  await tankSpeichern(n, '21', GAS);
  await tankSpeichern(n, '100', { Füllstand: '30' });
  await n.fuellt(HEIZT);
  await n.tippt('Speichern');
}

/**
 * Needs Mia and Wanda with both tanks and the heating, which either of the two functions above
 * leaves behind. The steps build on each other: Jonas and the requirement come before the plan,
 * the plan before the check. Account and online check need the network, so it is cut after them;
 * the drive and the damage report then run without it, and it stays down until nachDerReise.
 */
export async function herbst(n: Nutzer, anwendung: Anwendung): Promise<void> {
  await papiereOrdnen(n);
  await reisePlanen(n);
  await reisePruefen(n);
  await verleihErwaegen(n);
  await netzKappen(anwendung);
  await insEngadin(n);
  await schadenMelden(n);
}

/** Jonas has shown his licence, Mia has not. */
async function papiereOrdnen(n: Nutzer): Promise<void> {
  await zumFahrzeug(n, 'Wanda');
  await n.zeigt('fahrzeug-huelle', 'Zweite Schale');
  // Counted in months, 24 from 2024-09-05 end on 2026-09-05, in the middle of the trip from 4 to 6
  // September. That is why reisePlanen can expect the notice that it falls due.
  await n.traegtEin('Frist hinzufügen', {
    Bezeichnung: 'Gasprüfung',
    'Nach wie viel Zeit': '24',
    'Zuletzt erledigt am': '2024-09-05',
  });
  // The kinds of proof have to be there before a licence can be entered for Jonas or demanded for
  // Wanda. The button bears their number, so another count of suggestions stops the run here.
  await n.gehtZu('Stammdaten', 'Nachweisarten', 'Vorschläge', 'Alle 9 übernehmen');
  await n.gehtZu('Stammdaten', 'Personen');
  await n.tippt('Person hinzufügen');
  await n.fuellt({ Name: 'Jonas', Fahrer: true });
  await n.zeigt('personen-formular', /^Name$/);
  await n.tippt('Speichern');
  // Valid until 2034, far beyond the trip, so the complaint about class B in reisePlanen comes
  // from Mia, who gets no such entry.
  await n.traegtEin('Nachweis hinzufügen', {
    Art: 'Führerschein',
    Ablaufdatum: '2034-03-31',
    Scan: FOTO,
  });
  await n.zeigt('personen-nachweis');
  await n.gehtZu('Stammdaten', 'Tiere');
  await n.traegtEin('Tier hinzufügen', { Name: 'Bruno', Tierart: 'Hund' });
  await zumFahrzeug(n, 'Wanda');
  await n.traegtEin('Anforderung hinzufügen', { Bezeichnung: 'Klasse B', Führerschein: true });
}

async function reisePlanen(n: Nutzer): Promise<void> {
  await ortAnlegen(n, 'Rosenheim');
  // Stands between the places on purpose: Rosenheim is the one just created, and the loop below
  // moves on to others.
  await n.traegtEin('Standort hinzufügen', { Name: 'Hinter der Scheune' });
  for (const ort of ['Kiefersfelden', 'Scuol']) await ortAnlegen(n, ort);
  await n.gehtZu('Stammdaten', 'Gebiete', 'Schweiz');
  // Two labels differ by the colon alone: the first key ticks the kind of rule, the second names
  // the piece of equipment. Without the colon they would be one key, and the later value would
  // replace the earlier.
  await n.traegtEin('Regel hinzufügen', {
    'Pflichtausrüstung:': true,
    Bezeichnung: 'Bei einer Panne',
    Pflichtausrüstung: 'Pannendreieck',
  });
  await zumFahrzeug(n, 'Wanda');
  await n.tippt('Aktivität planen');
  await n.fuellt({
    Name: 'Herbst im Engadin',
    Art: 'Urlaub',
    'Von (Datum)': '2026-09-04',
    'Von (Uhrzeit)': '10:00',
    'Bis (Datum)': '2026-09-06',
    Fahrer: 'Jonas',
    Start: 'Rosenheim',
    Ziel: 'Scuol',
    Zwischenziele: 'Kiefersfelden',
  });
  // The chosen stop is added to the list by its own button, before the plan as a whole is saved.
  await n.drueckt('Hinzufügen');
  await n.tippt('Speichern');
  await n.traegtEin('Person hinzufügen', { Person: 'Mia', Stellvertreter: true });
  // Each text answers an earlier step: the regions come from the places, the missing proof from
  // Mia as deputy, the triangle from the rule for Switzerland, and the gas test from its interval.
  await n.liest(
    'Deutschland › Bayern; Schweiz › Graubünden',
    'Klasse B: Kein passender Nachweis erfasst.',
    'Pannendreieck',
    /Gasprüfung: Wird fällig/,
  );
  await n.zeigt('planen-aktivitaet', 'Prüfung');
  await n.tippt('Tage aus dem Zeitraum vorbereiten');
  await n.traegtEin('Tag ändern', {
    'Beginn (Uhrzeit)': '08:30',
    'Ende (Uhrzeit)': '12:30',
    Startort: 'Rosenheim',
    Zielort: 'Scuol',
  });
  await n.liest('Voraussichtliche Ankunft');
  await n.zeigt('planen-tag', 'Etappe');
  await n.tippt('Zur Aktivität');
  await n.tippt('Reisekasse öffnen');
  // Only the 150 francs count for the balance. With 64 spent in Scuol, insEngadin expects 86,00;
  // the 160 are what was paid for them.
  await n.traegtEin('Kasse anlegen', {
    Währung: 'Schweizer',
    Anfangsbestand: '150',
    'Dafür bezahlt': '160',
  });
}

/** Mia signs in to ask what the trip needs, and what Wanda must always carry. */
async function reisePruefen(n: Nutzer): Promise<void> {
  await n.gehtZu('Funktionen', 'Reisecheck', 'Zum Konto');
  await anmelden(n.seite, 'mia@example.org');
  // Its field comes a little later than that of the backup, which bears the same name.
  await n.liest('Schlüsselwort speichern');
  await n.fuellt({ Schlüsselwort: 'Laterne am Heck' });
  await n.drueckt('Schlüsselwort speichern');
  await n.liest('Das Schlüsselwort ist gespeichert.');
  await n.drueckt('Jetzt abgleichen');
  await n.liest(/^Abgleich fertig/);
  await n.zeigt('geraete-konto', 'Abgleich zwischen Geräten');
  await n.gehtZu('Funktionen', 'Reisecheck', 'Zustimmung ansehen', 'Ich stimme zu');
  await n.tippt('Zurück', 'Herbst im Engadin', 'Jetzt online prüfen');
  // The triangle entered by hand is not among the updated ones: all 4 rules count as new, 0 as
  // changed. These totals depend on what the check answers.
  await n.liest(
    'Der Check ist gespeichert. 4 Regeln in Schweiz, Deutschland gespeichert (4 neu, 0 aktualisiert).',
    'Bei Pflicht oder Wichtig fehlt etwas',
  );
  await n.zeigt('checks-reise', 'Ergebnis vom');
  await n.gehtZu('Stammdaten', 'Gebiete', 'Schweiz');
  await n.zeigt('orte-gebiet', 'Regeln dieses Gebiets');
  await zumFahrzeug(n, 'Wanda');
  await n.traegtEin('Heimatstandort wählen', { Heimatstandort: 'Rosenheim' });
  await n.tippt('Grundcheck öffnen', 'Grundcheck starten');
  await n.liest('„Warnweste“ ist am Fahrzeug nicht eingetragen. Soll: 1.');
  await n.zeigt('checks-grund', 'Ergebnis vom');
  // Nothing is filled in, because the form already brings what the finding said. The proof follows
  // below, where the count has gone from missing to 1 of 1 without the check being started again.
  await n.traegtEin('Als Komponente eintragen', {});
  await zumFahrzeug(n, 'Wanda');
  await n.tippt('Grundcheck öffnen');
  await n.liest('„Warnweste“: 1 von 1 eingetragen.');
}

/** Kim asks for Wanda. Mia fills in the invitation, and then thinks it over. */
async function verleihErwaegen(n: Nutzer): Promise<void> {
  await n.gehtZu('Funktionen', 'Verleih');
  // Filled in but not sent, so no lending exists and Wanda stays free for the trip.
  await n.fuellt({
    Wanda: true,
    'E-Mail-Adresse der Person': 'kim@example.org',
    'Verleih von': '2026-10-02',
    Bis: '2026-10-04',
    'Name der Person': 'Kim',
  });
  await n.zeigt('verleih-seite', /^Fahrzeuge$/);
}

/** They are ready before their time. */
async function insEngadin(n: Nutzer): Promise<void> {
  // An hour and a half before the 10:00 of the plan. The activity must nevertheless show as
  // running after the departure.
  await spaeter(n.seite, '2026-09-04T08:30', ROSENHEIM);
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Herbst im Engadin', 'Cockpit öffnen', 'Abfahrt');
  await n.gehtZu('Funktionen', 'Aktivitäten');
  await n.liest('Läuft');
  await n.tippt('Herbst im Engadin');
  await fahren(n.seite, 80, ROSENHEIM, KIEFERSFELDEN, INNSBRUCK);
  await n.tippt('Anhalten', 'Verantwortlicher Wechsel');
  await n.drueckt('Mia');
  await n.tippt('Wechsel festhalten');
  // Mia has no licence on record, so her fitness is unclear, yet the change is accepted. The time
  // is left open because it depends on how long the drive took.
  await n.liest(/Mia ist ab \d\d:\d\d Uhr Fahrer\. Befähigung von Mia: Unklar/);
  await n.tippt('Abfahrt');
  await fahren(n.seite, 70, INNSBRUCK, [47.14, 10.57], SCUOL);
  await n.tippt('Ankunft', 'Nicht jetzt', 'Heizung');
  // A swap sets the level to the full size: the 4 that were left do not add up to 25, the bottle
  // holds 21 again.
  await n.traegtEin('Ver- und Entsorgung', { 'Was?': 'Gasflasche tauschen', Betrag: '38' });
  await n.liest(/21 l/);
  await n.tippt('Zurück zum Cockpit');
  // Here the amount is added to what was there, 30 and 60 making 90. The answer no keeps the tank
  // from counting as full, which would be 100.
  await n.traegtEin('Ver- und Entsorgung', {
    'Was?': 'Frischwasser auffüllen',
    Menge: '60',
    Nein: true,
  });
  await n.liest(/90 l/);
  await n.tippt('Zurück zum Cockpit', 'Logbuch', 'Reisekasse öffnen');
  await n.traegtEin('Ausgabe eintragen', {
    Wofür: 'Capuns für zwei',
    Bezahlt: 'Bar',
    Währung: 'Schweizer',
    'Betrag in CHF': '64',
  });
  await n.liest('86,00 CHF');
}

/**
 * Still without network. The plate comes from the vehicle, not from this form, and the workshop
 * page has to list the damage under its kind and date.
 */
async function schadenMelden(n: Nutzer): Promise<void> {
  await n.gehtZu('Funktionen', 'Schadensbericht', 'Wanda');
  await n.traegtEin(/Neuer/, {
    'Art des Schadens': 'Kasko',
    'Was ist beschädigt': 'Rechter Außenspiegel',
    Datum: '2026-09-04',
    Ort: 'Martina',
    Hergang: 'An der Felswand gestreift.',
    Nein: true,
    'Aus Datei': FOTO,
  });
  await n.liest('RO-WA 26');
  await n.gehtZu('Funktionen', 'Werkstatt', 'Wanda');
  await n.liest('Schaden: Kasko, 04.09.2026');
}

/** Back at home the autumn becomes a book, and the motorhome goes to somebody else. */
export async function nachDerReise(n: Nutzer, anwendung: Anwendung): Promise<void> {
  // Has to come first, as herbst ends with the network cut.
  await netzZurueck(anwendung, HERBST);
  await anhaengerErfassen(n);
  await buchDrucken(n);
  const datei = await verkaufen(n);
  // The file was made on the seller's device and is the one thing that passes to the new device,
  // so the sale has to be complete before that device opens.
  await mitGeraet(anwendung, '2026-09-13T09:00', (kaeufer) => uebernehmen(kaeufer, datei));
}

/** A trailer joins them: its paper is photographed, and says what it is. */
async function anhaengerErfassen(n: Nutzer): Promise<void> {
  await spaeter(n.seite, '2026-09-12T10:00', ROSENHEIM);
  await n.gehtZu('Funktionen', 'Dokument erfassen');
  await n.fuellt({ 'Aus Datei': await papierfoto(n.seite, SCHEIN) });
  // Waits for the end of the reading before the form is touched. The fields filled next are those
  // that no line of SCHEIN answers: kind, name and motor.
  await n.liest('Das habe ich gelesen');
  await n.fuellt({
    Fahrzeugart: 'Anhänger',
    'Bezeichnung des Fahrzeugs': 'Kiste',
    'Motoren, die mit': 'Kein Motor',
  });
  await n.tippt('Angaben sind richtig, speichern');
  await n.liest('Fahrzeug angelegt und Nachweis gespeichert.', 'Zulassungsbescheinigung Teil I');
}

async function buchDrucken(n: Nutzer): Promise<void> {
  await n.gehtZu('Funktionen', 'Rizirevov', 'Herbst im Engadin');
  await n.drueckt('PDF erzeugen');
  await n.liest(/^Das PDF ist gespeichert: /);
}

/** Gives the file that the buyer gets. */
async function verkaufen(n: Nutzer): Promise<Datei> {
  await zumFahrzeug(n, 'Wanda');
  await n.traegtEin('Fahrzeug abgeben', { Verkauft: true }, 'Fahrzeug abgeben');
  // Must be set before the button is pressed, since Playwright dismisses a dialog that nobody
  // listens for. With once, a later dialog would not be accepted unseen.
  n.seite.once('dialog', (ohneSchluesselwort) => ohneSchluesselwort.accept());
  await n.drueckt('Übergabedatei erstellen');
  await n.liest('Auf dem Gerät speichern');
  return heruntergeladen(n, 'Auf dem Gerät speichern');
}

/** Ole has bought her, and stands with an empty device where no network is. */
async function uebernehmen(n: Nutzer, datei: Datei): Promise<void> {
  // Offline, pages can come only from the service worker. If the network went before it controls
  // this page, the following steps would have nothing to load from.
  await n.seite.waitForFunction(() => navigator.serviceWorker.controller !== null);
  await n.seite.context().setOffline(true);
  await oeffnen(n.seite, '#/fahrzeuge');
  await n.tippt('Übergabedatei einlesen');
  await n.fuellt({ 'Übergabedatei auswählen': datei });
  await n.tippt('Fahrzeug übernehmen');
  await n.liest('Das Fahrzeug ist übernommen.', 'RO-WA 26');
}
