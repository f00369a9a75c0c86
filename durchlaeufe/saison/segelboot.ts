// Anna's summer with the sailing boat „Seestern“, from the first start of the application.
import type { Anwendung } from '../bordmittel.ts';
import {
  ereignisartenUebernehmen,
  FOTO,
  heruntergeladen,
  ortAnlegen,
  sichern,
  tankSpeichern,
  wiederherstellen,
  zumFahrzeug,
} from './handgriffe.ts';
import { type Datei, type Eingaben, type Nutzer, oeffnen } from './nutzer.ts';
import { fahren, LABOE, type Lage, MAASHOLM, netzKappen, spaeter } from './welt.ts';

/**
 * Without a zone this reads as local time. The steps below move the clock on to 13, 14 and 20
 * June, so the story has to begin before them.
 */
export const SOMMER = '2026-06-12T18:00';

/**
 * The distances and courses that the steps read later follow from these positions: whoever moves
 * one has to work out the expected texts again.
 */
const FOERDE: Lage = [54.43, 10.215];
const LEUCHTTURM: Lage = [54.5, 10.255];
const DAMP: Lage = [54.575, 10.05];
/** On the new course, just past the mark. */
const ANKERPLATZ: Lage = [54.58, 10.05];
/**
 * Due north of the anchorage, about 9.8 km; from here to Maasholm it is another 4.2 km.
 */
const SCHLEIMUENDE: Lage = [54.668, 10.05];

/** Gives the backup of all that it leaves on the device. */
export async function sommer(n: Nutzer, anwendung: Anwendung): Promise<Datei> {
  // The order is fixed: each step finds by name what an earlier one entered, and counts on the day
  // to which the clock was last set.
  await bootEinrichten(n);
  await toernVorbereiten(n);
  // Weather, tide and map have to be fetched before this. From here on the whole summer runs
  // without a network.
  await netzKappen(anwendung);
  await zumAnkerplatz(n);
  await inDenHafen(n);
  await nachDemToern(n);
  await nachlesen(n);
  // The handover file and the backup are held by the test, not by the device, so they outlast the
  // deletion.
  const uebergabe = await beibootVerkaufen(n);
  await jahreskostenLesen(n);
  const sicherung = await sichern(n);
  await allesLoeschen(n);
  await beibootUebernehmen(n, uebergabe);
  await wiederherstellen(n, sicherung);
  // The same sums as before the deletion show that the backup brought the costs back, although
  // another vehicle was taken over in between.
  await jahreskostenLesen(n);
  return sicherung;
}

async function bootEinrichten(n: Nutzer): Promise<void> {
  await n.tippt('Programm starten');
  await n.zeigt('schnellstart', 'Wie möchtest du starten?');
  await n.traegtEin('Ich lege eine Person', { 'Dein Name': 'Anna' }, 'Weiter');
  // Fields are filled in the order written here, so one that appears only after a choice has to
  // stand behind it.
  await n.fuellt({ 'Auf dem Wasser': true, Art: 'Segelboot Monohull', Name: 'Seestern' });
  await n.zeigt('schnellstart-fahrzeug', 'Womit bist du unterwegs?');
  await n.tippt('Weiter');
  await n.fuellt({ 'Was machst du': 'Törn', 'Voraussichtlich bis': '2026-06-14' });
  await n.tippt('Los geht’s', 'Logbuch', 'Seestern', 'Tank hinzufügen');
  // The tank comes before the motor, whose form ticks it by its name.
  await tankSpeichern(n, '80', { Bezeichnung: 'Dieseltank', 'Was ist': 'Diesel', Füllstand: '35' });
  const teile: Eingaben[] = [
    { Motor: true, Ja: true, 'Was verbraucht': 'Diesel', Dieseltank: true },
    { Segel: true, Bezeichnung: 'Großsegel' },
    { Segel: true, Bezeichnung: 'Genua' },
  ];
  for (const teil of teile) await n.traegtEin('Hauptkomponente hinzufügen', teil);
  await n.tippt('Motor');
  // The starting point for the reading when the motor stops on the first day at sea.
  await n.traegtEin('Zähler hinzufügen', { Betriebsstunden: true, 'Aktueller Stand': '412,5' });
  await n.tippt('Motor');
  await n.traegtEin('Frist hinzufügen', {
    Bezeichnung: 'Ölwechsel',
    'Nach wie viel Zeit': '12',
    'Zuletzt erledigt am': '2025-07-01',
  });
  // Twelve months after 2025-07-01. That is later than any day of this story, so the oil change
  // never falls due in it.
  await n.liest('01.07.2026');
  await n.tippt('Motor');
  await n.zeigt('fahrzeug-komponente', 'Teile darunter');
  await ereignisartenUebernehmen(n);
}

async function toernVorbereiten(n: Nutzer): Promise<void> {
  for (const ort of ['Laboe', 'Maasholm']) await ortAnlegen(n, ort);
  // The trip still bears the name it was given at the start; the next line renames it, and all
  // later steps look for „Zur Schlei“.
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Törn Seestern');
  await n.traegtEin('Angaben ändern', { Name: 'Zur Schlei', Start: 'Laboe', Ziel: 'Maasholm' });
  await n.tippt('Route einlesen');
  await n.fuellt({ Datei: routendatei() });
  await n.liest('Route „Laboe – Maasholm“ übernommen: 6 Punkte');
  // The same day and hour at which the clock stands when the boat casts off.
  await n.fuellt({
    Reisegeschwindigkeit: '5',
    'Abfahrt (Datum)': '2026-06-13',
    'Abfahrt (Uhrzeit)': '09:30',
  });
  await n.tippt('Angaben speichern');
  await n.zeigt('planen-route', 'Fahrplan');
  await n.tippt('Wetter und Tide abrufen');
  await n.liest(/Böen/);
  await n.zeigt('wetter-tag', 'Punkte der Route');
  await n.tippt('Offline-Karte holen');
  // Asked before anything is filled in or tapped, because both may scroll the page.
  await n.siehtGleich('Karte jetzt holen');
  await n.fuellt({ Grob: true });
  // The page stays while the tiles load. With tippt the test would wait in vain for a new main
  // area.
  await n.drueckt('Karte jetzt holen');
  await n.liest(/^Fertig: \d+ Kacheln im Gerät/);
}

async function zumAnkerplatz(n: Nutzer): Promise<void> {
  // The device lies where the first leg begins, so the track starts without a jump.
  await spaeter(n.seite, '2026-06-13T09:30', LABOE);
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Zur Schlei', 'MO', 'Ablegen');
  await fahren(n.seite, 9, LABOE, FOERDE);
  // Saving the kind of event leads to a second form, which asks for the sails and the wind.
  await ereignis(n, 'Segel setzen');
  await n.fuellt({ Großsegel: true, Genua: true, Windstärke: '4', 'Wind aus': 'NW' });
  await n.tippt('Speichern', 'MO');
  // The leg of 2.9 km at 9 km/h takes about 20 minutes, so 412,5 becomes about 412,8. Half an hour
  // would already leave the pattern.
  await n.liest(/Motor gestoppt\. Lief \d+ min, Stand 412,\d+ h\./);
  await fahren(n.seite, 10, FOERDE, LEUCHTTURM);
  await ereignis(n, 'Wende');
  await fahren(n.seite, 11, LEUCHTTURM, DAMP);
  // Read only after the next leg, since the new course shows in the fixes that follow the turn.
  // From Förde to the lighthouse it is 7.8 km north and 2.6 km east, which is 18°; then 8.3 km
  // north and 13.2 km west, which is 302°.
  await n.liest(/Wende: Kurs 018° → 302°/);
  await n.tippt('Karte');
  await n.drueckt('Alles zeigen');
  await n.zeigt('karte');
  await n.tippt('Zurück');
  // The four legs of this day come to 27.4 km, or 14.8 sea miles, which the trip shows again after
  // its end.
  await fahren(n.seite, 11, DAMP, ANKERPLATZ);
  // The pages of the cockpit change without a new main area, so this is a plain tap and not tippt.
  await n.seite.getByRole('button', { name: 'Seite 1 von 3' }).tap();
  await n.zeigt('cockpit');
  // The workshop lists the fault by this text, and nachDemToern finds it there by its first word.
  await ereignis(n, 'Störung', { Text: 'Bilgenpumpe läuft nicht an' });
  await n.liest('Die Störung steht auch in der Werkstatt.');
  await ereignis(n, 'Segel bergen');
  await n.fuellt({ Großsegel: true, Genua: true });
  await n.tippt('Speichern', 'Anker werfen', 'Nicht jetzt', 'Wache: aus', 'Wache starten');
  await n.liest('Die Wache läuft.');
  await n.zeigt('wache');
  await n.tippt('Wache beenden', 'Zurück zum Cockpit');
}

async function inDenHafen(n: Nutzer): Promise<void> {
  // The night passes at anchor without a Tagesabschluss, so the first day is still open here.
  await spaeter(n.seite, '2026-06-14T09:00', ANKERPLATZ);
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Zur Schlei');
  await n.tippt('MO', 'Anker lichten');
  await personUeberBordUeben(n);
  // 9.8 km and 4.2 km make 13.9 km, or 7.5 sea miles: the „7,\d sm“ that is read after the
  // Tagesabschluss.
  await fahren(n.seite, 9, ANKERPLATZ, SCHLEIMUENDE, MAASHOLM);
  await n.tippt('Anlegen', 'Motor stoppen');
  await n.traegtEin('Ort bestätigen', {
    Dusche: true,
    'Art der Kosten 1': 'Liegeplatz',
    'Betrag 1': '24',
  });
  await n.tippt('Ver- und Entsorgung');
  await n.fuellt({ 'Was?': 'Treibstoff', Menge: '50', Betrag: '94,50', 'Ja, voll': true });
  // The anchors ask for the label alone; a plain string would also match any longer text that
  // contains it.
  await n.zeigt('tanken-eingabe', /^Was\?$/);
  await n.tippt('Speichern', 'Zurück zum Cockpit');
  await n.traegtEin('Tagesabschluss', { 'Tatsächliches Ziel': 'Maasholm' });
  await n.liest(/Strecke 7,\d sm/);
  await n.tippt('Zur Schlei');
  // Raised by mistake, and forgotten: the search goes on, and its pages with it.
  await n.tippt('Person über Bord', 'Zurück zum Cockpit', 'Logbuch');
  await n.siehtGleich('Cockpit öffnen');
  await n.tippt('Reisekasse öffnen');
  await n.traegtEin('Kasse anlegen', { Anfangsbestand: '200' });
  await n.traegtEin('Ausgabe eintragen', {
    Wofür: 'Räucherfisch',
    Betrag: '18,50',
    Bezahlt: 'Bar',
  });
  // The cash is 200 less 18,50. The 137,00 are all that was spent so far: 24 for the berth, 94,50
  // for fuel and 18,50 for fish.
  await n.liest('181,50 €', '137,00 €');
  await n.zeigt('kasse-buch', 'Bargeld');
}

/**
 * Sighting the person and calling it an exercise stay on the page, hence drueckt; only the
 * confirmation at the end builds a new one.
 */
async function personUeberBordUeben(n: Nutzer): Promise<void> {
  await n.tippt('Person über Bord');
  await n.liest(/^Andere Geräte sind nicht alarmiert/);
  await n.drueckt('Person gesichtet');
  await n.liest(/^Neue Stelle gesetzt/);
  await n.drueckt('War nur eine Übung');
  await n.tippt('Ja, Übung beenden');
  await n.liest('Person über Bord – Übung – beendet');
  await n.tippt('Zurück zum Cockpit');
}

async function nachDemToern(n: Nutzer): Promise<void> {
  // Without a place the device keeps its last position, in Maasholm.
  await spaeter(n.seite, '2026-06-20T10:00');
  await n.gehtZu('Funktionen', 'Aktivitäten');
  // The list has to be switched to past trips before this one can be tapped.
  await n.drueckt('Vorbei');
  await n.tippt('Zur Schlei');
  // Nobody had closed the day off Damp.
  await n.liest(/Strecke 14,\d sm/);
  await n.tippt(/Anker werfen/);
  // The anchor lay at 10.05, so this moves it about 320 m to the west. The comma is read as a
  // decimal one, and the page shows five places.
  await n.traegtEin(/ändern/, { Länge: '10,045', Warum: 'Der Anker hielt erst näher am Strand' });
  await n.liest('10,04500° O', 'Der Anker hielt erst näher am Strand');

  await n.gehtZu('Stammdaten', 'Adressen');
  // The job further down chooses this address as its workshop, so it has to exist by then.
  await n.traegtEin('Adresse anlegen', { Name: 'Werft Laboe', Werkstatt: true });
  await n.gehtZu('Funktionen', 'Werkstatt', 'Seestern', 'Bilgenpumpe');
  await n.zeigt('stoerung-werkstatt', 'Hilfe zur Behebung');
  await n.traegtEin('Arbeit daraus machen', {
    'Wer macht': 'Durch eine Werkstatt',
    Werkstatt: 'Werft Laboe',
  });
  await n.traegtEin('Betrag eintragen', { Wofür: 'Neue Pumpe', Betrag: '163' });
  await n.traegtEin(/Dokument|Bild/, { 'Datei wählen': FOTO, Bezeichnung: 'Rechnung der Werft' });
  await n.gehtZu('Funktionen', 'Werkstatt', 'Seestern', 'Bilgenpumpe');
  // With nothing to fill in, the form is sent as it opens.
  await n.traegtEin('Erledigt eintragen', {});
}

/** On a rainy Saturday Anna looks through what she has gathered, with the manual beside her. */
async function nachlesen(n: Nutzer): Promise<void> {
  // Nothing is entered in this walk, so the costs read later stay as they are.
  await n.gehtZu('Einstellungen', 'Über Drovalin');
  await n.zeigt('einrichten-ueber');
  await n.tippt('Handbuch', 'Ich pflege meine Listen');
  await n.liest('Ausblenden statt löschen');
  await n.gehtZu('Stammdaten');
  await n.zeigt('stammdaten');
  await n.tippt('Merkmale und Einheiten');
  await n.zeigt('listen-merkmale');
  await n.gehtZu('Stammdaten', 'Kostenarten');
  await n.zeigt('listen-kosten');
  await n.gehtZu('Stammdaten', 'Orte', 'Maasholm');
  await n.zeigt('orte-ort', 'Besuche und Kosten');
  await n.gehtZu('Funktionen', 'Rizirevov', 'Zur Schlei');
  await n.zeigt('rizirevov', 'PDF erzeugen');
}

/** The dinghy comes from an old table and finds a new owner, who gets its history along. */
async function beibootVerkaufen(n: Nutzer): Promise<Datei> {
  await n.gehtZu('Stammdaten', 'Fahrzeuge');
  await n.zeigt('erfassen-wege', 'Import und Export');
  await n.tippt('Import');
  await n.fuellt({ 'Datei auswählen': tabelle() });
  await n.liest('Welche Spalte gehört wohin?');
  await n.zeigt('erfassen-import', 'Welche Spalte gehört wohin?');
  await n.drueckt('Weiter zur Vorschau');
  // The count comes from the table, which has one line below its header.
  await n.drueckt('1 Fahrzeug übernehmen');
  await n.tippt('Zu meinen Fahrzeugen', 'Krabbe');
  // The link and the button that sends the form have the same text. The second tap finds the
  // button because tippt waits for the new page in between.
  await n.traegtEin('Fahrzeug abgeben', { Verkauft: true }, 'Fahrzeug abgeben');
  await n.drueckt('Übergabedatei erstellen');
  const uebergabe = await heruntergeladen(n, 'Auf dem Gerät speichern');
  await n.drueckt('PDF erstellen');
  // The name holds the vehicle and the day of the test's clock, which nachDemToern set.
  await n.liest('Technik-Akte_Krabbe_2026-06-20.pdf');
  return uebergabe;
}

/** The new owner's device is empty. */
async function beibootUebernehmen(n: Nutzer, datei: Datei): Promise<void> {
  await n.tippt('Übergabedatei einlesen');
  await n.fuellt({ 'Übergabedatei auswählen': datei });
  await n.liest('Krabbe');
  await n.zeigt('erfassen-uebergabe');
  await n.tippt('Fahrzeug übernehmen');
  await n.liest('Krabbe');
}

/** Harbour, fuel and pump; what the kitty paid is not the boat's. */
async function jahreskostenLesen(n: Nutzer): Promise<void> {
  await zumFahrzeug(n, 'Seestern');
  await n.tippt('Kosten ansehen');
  // 24 for the berth and 94,50 for fuel make 118,50; with 163 for the pump it is 281,50. The 18,50
  // for fish are left out.
  await n.liest('281,50 €', 'Variable Kosten: 118,50 €', 'Instandhaltung: 163,00 €');
}

async function allesLoeschen(n: Nutzer): Promise<void> {
  await n.gehtZu('Einstellungen', 'Deine Daten', /[Ll]öschen/);
  // Registered before the tap, because the question comes up during it. Playwright dismisses a
  // dialog that nobody listens for, and then nothing would be deleted.
  n.seite.once('dialog', (frage) => frage.accept());
  await n.drueckt('Alle Daten auf diesem Gerät löschen');
  await n.liest('Alle Daten auf diesem Gerät wurden gelöscht.');
  await oeffnen(n.seite, '#/fahrzeuge');
  await n.liest('Hier ist noch kein Fahrzeug.');
}

/**
 * What is given in addition is filled into the same form, after the kind. Fields of a form that
 * follows need a fuellt of their own.
 */
function ereignis(n: Nutzer, art: string, mehr: Eingaben = {}): Promise<void> {
  return n.traegtEin('Sonstige Ereignisse', { 'Was ist passiert': art, ...mehr });
}

function tabelle(): Datei {
  const zeilen = ['Name;Art;Marke;Baujahr', 'Krabbe;Beiboot oder Dinghy;Zodiac;2014'];
  return { name: 'boote.csv', mimeType: 'text/csv', buffer: Buffer.from(zeilen.join('\n')) };
}

/**
 * The order of the keys is the order of the route, and their number is the „6 Punkte“ of the
 * message. The boat itself sails another way, by the lighthouse instead of Stollergrund.
 */
function routendatei() {
  const punkte = Object.entries({
    Laboe: LABOE,
    Förde: FOERDE,
    Stollergrund: [54.51, 10.2],
    Damp: DAMP,
    Schleimünde: SCHLEIMUENDE,
    Maasholm: MAASHOLM,
  }).map(([name, [lat, lon]]) => `<rtept lat="${lat}" lon="${lon}"><name>${name}</name></rtept>`);
  // The name of the route comes back word for word in the message that toernVorbereiten waits for.
  const gpx = `<gpx><rte><name>Laboe – Maasholm</name>${punkte.join('')}</rte></gpx>`;
  return { name: 'schlei.gpx', mimeType: 'application/gpx+xml', buffer: Buffer.from(gpx) };
}
