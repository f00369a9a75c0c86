// Anna's summer goes on with a tablet beside the phone. Kim borrows the boat for a week, and one night
// at anchor the phone falls into the water.
import { type Anwendung, anmelden } from '../bordmittel.ts';
import { abgleichen, einrichten } from '../geraete.ts';
import { mitGeraet, zumFahrzeug } from './handgriffe.ts';
import { type Nutzer, oeffnen } from './nutzer.ts';
import { type Lage, spaeter } from './welt.ts';

export const HOCHSOMMER = '2026-06-21T09:00';

const ANNA = 'anna@example.org';
const KIM = 'kim@example.org';
const WORT = 'Leuchtturm Kiel';
const NACHT = '2026-06-28T20:00';
const ANKERPLATZ: Lage = [54.575, 10.05];

/** On the phone, which has the boat with all of its summer. */
export async function zuZweitWeiter(handy: Nutzer, anwendung: Anwendung): Promise<void> {
  await geraetVerbinden(handy);
  const code = await bootVerleihen(handy);
  await mitGeraet(anwendung, HOCHSOMMER, (kim) => geliehenSegeln(kim, code));
  await zurueckbekommen(handy);
  await mitGeraet(anwendung, HOCHSOMMER, async (tablet) => {
    await geraetVerbinden(tablet);
    anwendung.dienstUm(NACHT);
    for (const { seite } of [handy, tablet]) await spaeter(seite, NACHT, ANKERPLATZ);
    await ankerwacheStellen(handy);
    await treiben(handy);
    await handyVerloren(tablet);
  });
}

/** Signs in, keeps the keyword and lets everything go over once; from then on it goes by itself. */
async function geraetVerbinden(n: Nutzer): Promise<void> {
  await einrichten(n.seite, WORT, ANNA);
  await abgleichen(n.seite);
}

async function bootVerleihen(n: Nutzer): Promise<string> {
  await n.gehtZu('Funktionen', 'Verleih');
  await n.fuellt({
    'E-Mail-Adresse': KIM,
    'Bis (höchstens': '2026-06-27',
    'Name der Person': 'Kim',
    'Ich habe den Nachweis': true,
  });
  await n.drueckt('Prüfen und Einladung senden');
  await n.liest('Die Einladung ist angelegt, gültig von 21.06.2026 bis 27.06.2026.');
  const meldung = await n.seite.getByText('Der Code lautet').textContent();
  return /Der Code lautet ([2-9A-Z]{10})/.exec(meldung ?? '')?.[1] ?? '';
}

/** Out of reach of any network Kim runs the engine, mends it and reports what broke. */
async function geliehenSegeln(n: Nutzer, code: string): Promise<void> {
  await anmelden(n.seite, KIM);
  await oeffnen(n.seite, '#/verleih');
  await n.fuellt({ 'Code aus der E-Mail': code });
  await n.drueckt('Annehmen');
  await n.liest('Du hast den Verleih angenommen.');
  await n.tippt('In meiner Fahrzeugliste', 'Seestern');
  await n.seite.context().setOffline(true);
  await n.tippt('Motor', 'Betriebsstunden');
  await n.traegtEin('Neuen Stand eintragen', { Zählerstand: '431' });
  await zumFahrzeug(n, 'Seestern');
  await n.traegtEin('Störung melden', {
    'Worum geht es': 'Impeller zerrissen',
    'Wie weit': 'Nur bedingt',
  });
  await n.traegtEin('Betrag eintragen', { Wofür: 'Impeller', Betrag: '38,50' });
  const angekommen = n.seite.waitForResponse(/geteilt\/staende/);
  await n.seite.context().setOffline(false);
  await angekommen;
}

async function zurueckbekommen(n: Nutzer): Promise<void> {
  await n.gehtZu('Einstellungen', 'Deine Daten', 'Konto');
  await abgleichen(n.seite);
  await zumFahrzeug(n, 'Seestern');
  await n.liest('Impeller zerrissen');
  await n.tippt('Kosten ansehen');
  await n.liest('Impeller', 'eingetragen von Kim');
  await zumFahrzeug(n, 'Seestern');
  await n.tippt('Motor', 'Betriebsstunden');
  await n.liest('431 h', 'eingetragen von Kim');
}

/** At anchor for the night. The tablet lies in the harbour, and wakes Anna there. */
async function ankerwacheStellen(n: Nutzer): Promise<void> {
  await zumFahrzeug(n, 'Seestern');
  await n.traegtEin('Aktivität planen', {
    Name: 'Nacht vor Anker',
    Art: 'Ausfahrt',
    'Von (Datum)': '2026-06-28',
    'Bis (Datum)': '2026-06-29',
    Skipper: 'Anna',
  });
  await n.tippt('Wache: aus', 'Wache starten');
  await n.liest('Die Wache läuft.');
}

async function treiben(n: Nutzer): Promise<void> {
  const [breite, laenge] = ANKERPLATZ;
  for (const [sekunde, ost] of [0.002, 0.003, 0.004].entries()) {
    await spaeter(n.seite, `2026-06-28T20:02:0${sekunde}`, [breite, laenge + ost]);
  }
  await n.liest('STANDORT-ALARM', 'Fahrzeug wiederfinden: Position gesendet');
}

/** On the tablet everything is there, and the phone that lies on the ground is signed out. */
async function handyVerloren(n: Nutzer): Promise<void> {
  await n.seite.reload();
  await n.tippt('WACHE-ALARM');
  await n.liest('54.57500, 10.05400');
  await n.tippt('Zurück');
  await n.gehtZu('Einstellungen', 'Deine Daten', 'Konto');
  const geraete = n.seite.getByRole('region', { name: 'Deine angemeldeten Geräte' });
  await geraete.getByRole('button', { name: 'Abmelden' }).tap();
  await n.liest(/^Das Gerät Drovalin .* ist abgemeldet/);
  await zumFahrzeug(n, 'Seestern');
  await n.liest('Impeller zerrissen');
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Nacht vor Anker');
}
