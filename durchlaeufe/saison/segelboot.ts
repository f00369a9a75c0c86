// Anna's summer with the sailing boat „Seestern“, from the first start of the application.
import {
  ereignisartenUebernehmen,
  FOTO,
  ortAnlegen,
  tankSpeichern,
  zumFahrzeug,
} from './handgriffe.ts';
import { type Eingaben, type Nutzer, oeffnen } from './nutzer.ts';
import { fahren, LABOE, type Lage, MAASHOLM, spaeter } from './welt.ts';

export const SOMMER = '2026-06-12T18:00';

const FOERDE: Lage = [54.43, 10.215];
const LEUCHTTURM: Lage = [54.5, 10.255];
const DAMP: Lage = [54.575, 10.05];
const SCHLEIMUENDE: Lage = [54.668, 10.05];

export async function bootEinrichten(n: Nutzer): Promise<void> {
  await n.tippt('Programm starten');
  await n.traegtEin('Ich lege eine Person', { 'Dein Name': 'Anna' }, 'Weiter');
  await n.fuellt({ 'Auf dem Wasser': true, Art: 'Segelboot Monohull', Name: 'Seestern' });
  await n.tippt('Weiter');
  await n.fuellt({ 'Was machst du': 'Törn', 'Voraussichtlich bis': '2026-06-14' });
  await n.tippt('Los geht’s', 'Logbuch', 'Seestern', 'Tank hinzufügen');
  await tankSpeichern(n, '80', { Bezeichnung: 'Dieseltank', 'Was ist': 'Diesel', Füllstand: '35' });
  const teile: Eingaben[] = [
    { Motor: true, Ja: true, 'Was verbraucht': 'Diesel', Dieseltank: true },
    { Segel: true, Bezeichnung: 'Großsegel' },
    { Segel: true, Bezeichnung: 'Genua' },
  ];
  for (const teil of teile) await n.traegtEin('Hauptkomponente hinzufügen', teil);
  await n.tippt('Motor');
  await n.traegtEin('Zähler hinzufügen', { Betriebsstunden: true, 'Aktueller Stand': '412,5' });
  await n.tippt('Motor');
  await n.traegtEin('Frist hinzufügen', {
    Bezeichnung: 'Ölwechsel',
    'Nach wie viel Zeit': '12',
    'Zuletzt erledigt am': '2025-07-01',
  });
  await n.liest('01.07.2026');
  await ereignisartenUebernehmen(n);
}

export async function toernVorbereiten(n: Nutzer): Promise<void> {
  for (const ort of ['Laboe', 'Maasholm']) await ortAnlegen(n, ort);
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Törn Seestern');
  await n.traegtEin('Angaben ändern', { Name: 'Zur Schlei', Start: 'Laboe', Ziel: 'Maasholm' });
  await n.tippt('Route einlesen');
  await n.fuellt({ Datei: routendatei() });
  await n.liest('Route „Laboe – Maasholm“ übernommen: 6 Punkte');
  await n.fuellt({
    Reisegeschwindigkeit: '5',
    'Abfahrt (Datum)': '2026-06-13',
    'Abfahrt (Uhrzeit)': '09:30',
  });
  await n.tippt('Angaben speichern', 'Wetter und Tide abrufen');
  await n.liest(/Böen/);
  await n.tippt('Offline-Karte holen');
  await n.siehtGleich('Karte jetzt holen');
  await n.fuellt({ Grob: true });
  await n.drueckt('Karte jetzt holen');
  await n.liest(/^Fertig: \d+ Kacheln im Gerät/);
}

export async function zumAnkerplatz(n: Nutzer): Promise<void> {
  await spaeter(n.seite, '2026-06-13T09:30', LABOE);
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Zur Schlei', 'MO', 'Ablegen');
  await fahren(n.seite, 9, LABOE, FOERDE);
  await ereignis(n, 'Segel setzen');
  await n.fuellt({ Großsegel: true, Genua: true, Windstärke: '4', 'Wind aus': 'NW' });
  await n.tippt('Speichern', 'MO');
  await n.liest(/Motor gestoppt\. Lief \d+ min, Stand 412,\d+ h\./);
  await fahren(n.seite, 10, FOERDE, LEUCHTTURM);
  await ereignis(n, 'Wende');
  await fahren(n.seite, 11, LEUCHTTURM, DAMP);
  await n.liest(/Wende: Kurs 018° → 302°/);
  await ereignis(n, 'Störung', { Text: 'Bilgenpumpe läuft nicht an' });
  await n.liest('Die Störung steht auch in der Werkstatt.');
  await ereignis(n, 'Segel bergen');
  await n.fuellt({ Großsegel: true, Genua: true });
  await n.tippt('Speichern', 'Anker werfen', 'Nicht jetzt');
  await n.traegtEin('Tagesabschluss', { 'Tatsächliches Ziel': 'Vor Damp' });
  await n.liest(/Strecke 14,\d sm/);
}

export async function inDenHafen(n: Nutzer): Promise<void> {
  await spaeter(n.seite, '2026-06-14T09:00', DAMP);
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Zur Schlei');
  await n.tippt('MO', 'Anker lichten');
  await personUeberBordUeben(n);
  await fahren(n.seite, 9, DAMP, SCHLEIMUENDE, MAASHOLM);
  await n.tippt('Anlegen', 'Motor stoppen');
  await n.traegtEin('Ort bestätigen', {
    Dusche: true,
    'Art der Kosten 1': 'Liegeplatz',
    'Betrag 1': '24',
  });
  await n.traegtEin('Ver- und Entsorgung', {
    'Was?': 'Treibstoff',
    Menge: '50',
    Betrag: '94,50',
    'Ja, voll': true,
  });
  await n.tippt('Zurück zum Cockpit');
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
  await n.liest('181,50 €', '137,00 €');
}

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

export async function nachDemToern(n: Nutzer): Promise<void> {
  await spaeter(n.seite, '2026-06-20T10:00');
  await n.gehtZu('Funktionen', 'Aktivitäten');
  await n.drueckt('Vorbei');
  await n.tippt('Zur Schlei', /Anker werfen/);
  await n.traegtEin(/ändern/, { Länge: '10,045', Warum: 'Der Anker hielt erst näher am Strand' });
  await n.liest('10,04500° O', 'Der Anker hielt erst näher am Strand');

  await n.gehtZu('Stammdaten', 'Adressen');
  await n.traegtEin('Adresse anlegen', { Name: 'Werft Laboe', Werkstatt: true });
  await n.gehtZu('Funktionen', 'Werkstatt', 'Seestern', 'Bilgenpumpe');
  await n.traegtEin('Arbeit daraus machen', {
    'Wer macht': 'Durch eine Werkstatt',
    Werkstatt: 'Werft Laboe',
  });
  await n.traegtEin('Betrag eintragen', { Wofür: 'Neue Pumpe', Betrag: '163' });
  await n.traegtEin(/Dokument|Bild/, { 'Datei wählen': FOTO, Bezeichnung: 'Rechnung der Werft' });
  await n.gehtZu('Funktionen', 'Werkstatt', 'Seestern', 'Bilgenpumpe');
  await n.traegtEin('Erledigt eintragen', {});
}

/** The dinghy finds a new owner, who gets its papers along. */
export async function beibootVerkaufen(n: Nutzer): Promise<void> {
  await n.gehtZu('Stammdaten', 'Fahrzeuge');
  const boot = { 'Beiboot oder Dinghy': true, Bezeichnung: 'Krabbe' };
  await n.traegtEin('Fahrzeug anlegen', boot);
  await n.traegtEin('Fahrzeug abgeben', { Verkauft: true }, 'Fahrzeug abgeben');
  await n.drueckt('PDF erstellen');
  await n.liest('Technik-Akte_Krabbe_2026-06-20.pdf');
}

/** Harbour, fuel and pump; what the kitty paid is not the boat's. */
export async function jahreskostenLesen(n: Nutzer): Promise<void> {
  await zumFahrzeug(n, 'Seestern');
  await n.tippt('Kosten ansehen');
  await n.liest('281,50 €', 'Variable Kosten: 118,50 €', 'Instandhaltung: 163,00 €');
}

export async function allesLoeschen(n: Nutzer): Promise<void> {
  await n.gehtZu('Einstellungen', 'Deine Daten', /[Ll]öschen/);
  n.seite.once('dialog', (frage) => frage.accept());
  await n.drueckt('Alle Daten auf diesem Gerät löschen');
  await n.liest('Alle Daten auf diesem Gerät wurden gelöscht.');
  await oeffnen(n.seite, '#/fahrzeuge');
  await n.liest('Hier ist noch kein Fahrzeug.');
}

function ereignis(n: Nutzer, art: string, mehr: Eingaben = {}): Promise<void> {
  return n.traegtEin('Sonstige Ereignisse', { 'Was ist passiert': art, ...mehr });
}

function routendatei() {
  const punkte = Object.entries({
    Laboe: LABOE,
    Förde: FOERDE,
    Stollergrund: [54.51, 10.2],
    Damp: DAMP,
    Schleimünde: SCHLEIMUENDE,
    Maasholm: MAASHOLM,
  }).map(([name, [lat, lon]]) => `<rtept lat="${lat}" lon="${lon}"><name>${name}</name></rtept>`);
  const gpx = `<gpx><rte><name>Laboe – Maasholm</name>${punkte.join('')}</rte></gpx>`;
  return { name: 'schlei.gpx', mimeType: 'application/gpx+xml', buffer: Buffer.from(gpx) };
}
