// Anna's summer goes on. Kim borrows the boat for a week, and one night at anchor the phone falls into
// the water, while a tablet lies at home, in another country.
import { type Anwendung, anmelden } from '../bordmittel.ts';
import { abgleichen, einrichten } from '../geraete.ts';
import { mitGeraet, zumFahrzeug } from './handgriffe.ts';
import { type Nutzer, oeffnen } from './nutzer.ts';
import { type Lage, spaeter } from './welt.ts';

export const HOCHSOMMER = '2026-06-21T07:00Z';

const ANNA = 'anna@example.org';
const KIM = 'kim@example.org';
const WORT = 'Leuchtturm Kiel';
/** The morning after the last day of the lending. */
const DANACH = '2026-06-28T07:00Z';
const NACHT = '2026-06-28T18:00Z';
/** An hour behind the boat. */
const DAHEIM = { zeitzone: 'Europe/London' };
const ANKERPLATZ: Lage = [54.575, 10.05];

/** On the phone, which has the boat with all of its summer. */
export async function zuZweitWeiter(handy: Nutzer, anwendung: Anwendung): Promise<void> {
  await einrichten(handy.seite, WORT, ANNA);
  await abgleichen(handy.seite);
  const code = await bootVerleihen(handy);
  await mitGeraet(anwendung, HOCHSOMMER, async (kim) => {
    await geliehenSegeln(kim, code);
    anwendung.dienstUm(DANACH);
    await weitertippen(kim);
  });
  await spaeter(handy.seite, DANACH);
  await zurueckbekommen(handy);
  const vonDaheim = async (tablet: Nutzer) => {
    await anmelden(tablet.seite, ANNA);
    await abgleichen(tablet.seite);
    anwendung.dienstUm(NACHT);
    for (const { seite } of [handy, tablet]) await spaeter(seite, NACHT, ANKERPLATZ);
    await ankerwacheStellen(handy);
    await treiben(handy);
    await handyVerloren(tablet);
  };
  await mitGeraet(anwendung, HOCHSOMMER, vonDaheim, DAHEIM);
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

/** The week is over, but the form for one more fault still stands open. */
async function weitertippen(n: Nutzer): Promise<void> {
  await zumFahrzeug(n, 'Seestern');
  await n.tippt('Störung melden');
  await n.fuellt({ 'Worum geht es': 'Fender verloren', 'Wie weit': 'Fahrzeug bleibt' });
  await spaeter(n.seite, DANACH);
  await n.drueckt('Speichern');
  await n.liest(/^Die Leihe dieses Fahrzeugs ist zu Ende/);
  await n.gehtZu('Funktionen', 'Verleih');
  await n.liest('21.06.2026 bis 27.06.2026, abgelaufen');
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

/** At anchor for the night. */
async function ankerwacheStellen(n: Nutzer): Promise<void> {
  await zumFahrzeug(n, 'Seestern');
  await n.traegtEin('Aktivität planen', {
    Name: 'Nacht vor Anker',
    Art: 'Ausfahrt',
    'Von (Datum)': '2026-06-28',
    'Bis (Datum)': '2026-06-29',
    Skipper: 'Anna',
  });
  await n.tippt('Ablegen', 'Anker werfen', 'Nicht jetzt', 'Wache: aus', 'Wache starten');
  await n.liest('Die Wache läuft.');
}

async function treiben(n: Nutzer): Promise<void> {
  const [breite, laenge] = ANKERPLATZ;
  for (const [sekunde, ost] of [0.002, 0.003, 0.004].entries()) {
    await spaeter(n.seite, `2026-06-28T20:02:0${sekunde}`, [breite, laenge + ost]);
  }
  await n.liest('ANKERALARM', 'Fahrzeug wiederfinden: Position gesendet');
}

/**
 * The tablet tells of the alarm, and where the boat is once it gets the keyword. Everything is there, a
 * swim that nobody had entered is added, and the phone that lies on the ground is signed out.
 */
async function handyVerloren(n: Nutzer): Promise<void> {
  await n.seite.reload();
  await n.tippt('WACHE-ALARM');
  await n.liest(/^Auf diesem Gerät ist kein Schlüsselwort gespeichert/);
  await n.tippt('Zum Konto');
  await n.fuellt({ Schlüsselwort: WORT });
  await n.drueckt('Schlüsselwort speichern');
  await n.liest('Das Schlüsselwort ist gespeichert.');
  await n.tippt('WACHE-ALARM');
  await n.liest('54.57500, 10.05400');
  await n.tippt('Zurück');
  await n.gehtZu('Einstellungen', 'Deine Daten', 'Konto');
  const geraete = n.seite.getByRole('region', { name: 'Deine angemeldeten Geräte' });
  await geraete.getByRole('button', { name: 'Abmelden' }).tap();
  await n.liest(/^Das Gerät Drovalin .* ist abgemeldet/);
  await zumFahrzeug(n, 'Seestern');
  await n.liest('Impeller zerrissen');
  await n.gehtZu('Funktionen', 'Aktivitäten', 'Nacht vor Anker', 'Logbuch');
  // By the clock there, which is ahead of this one.
  await n.traegtEin('Nachtragen', { Art: 'Notiz', Text: 'Badestopp', Uhrzeit: '19:40' });
  await n.tippt('Nacht vor Anker');
  await n.liest('3: Notiz, Ablegen, Anker werfen');
  await n.gehtZu('Funktionen', 'Rizirevov', 'Zur Schlei');
  await n.liest(/^14,\d sm in/);
}
