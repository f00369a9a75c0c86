import { type JeSprache, sprache } from './sprache.ts';
import { inhaltsliste, type KapitelId } from './titel.ts';

/** The segments of an address. */
type Teile = readonly (string | undefined)[];

interface Hilfe extends JeSprache {
  readonly wenn: (teile: Teile) => boolean;
  readonly kapitel: KapitelId;
}

export interface Hilfetext {
  readonly kapitel: string;
  readonly nr: number;
  readonly titel: string;
  readonly text: string;
}

const seite =
  (...namen: string[]) =>
  ([erster]: Teile) =>
    namen.includes(erster ?? '');

/** The page of one record, or one below it that is named. */
const satz =
  (name: string, ...darunter: string[]) =>
  ([erster, id, dritter]: Teile) =>
    erster === name &&
    Boolean(id) &&
    (darunter.length ? darunter.includes(dritter ?? '') : !dritter);

/** What each page is for, and its most important button. The first that fits an address is shown. */
export const HILFEN: readonly Hilfe[] = [
  {
    wenn: satz('fahrzeug', 'grundcheck'),
    kapitel: 'checks',
    de: 'Hier siehst du, welche Papiere und welche Ausrüstung dein Fahrzeug an seinem Heimatort haben muss. Tippe auf „Grundcheck starten“. Das braucht Netz und ein Konto.',
    en: 'Here you see which papers and which equipment your vehicle must have at its home place. Tap “Grundcheck starten” (start basic check). This needs a network and an account.',
  },
  {
    wenn: satz('fahrzeug', 'abgeben', 'uebergabe'),
    kapitel: 'verleih',
    de: 'Hier gibst du ein Fahrzeug ab, das du verkauft oder verschenkt hast. Danach erstellst du mit „Übergabedatei erstellen“ die Datei für den neuen Besitzer. Gelöscht wird nichts.',
    en: 'Here you hand over a vehicle that you have sold or given away. Then “Übergabedatei erstellen” (create hand-over file) makes the file for the new owner. Nothing is deleted.',
  },
  {
    wenn: satz('fahrzeug'),
    kapitel: 'fahrzeug',
    de: 'Hier steht alles zu diesem Fahrzeug: Teile, Fristen, Kosten, Papiere. Mit „Logbuch jetzt starten“ fährst du sofort los, mit „Aktivität planen“ später.',
    en: 'Here is everything about this vehicle: parts, deadlines, costs, papers. “Logbuch jetzt starten” (start logbook now) sets off at once, “Aktivität planen” (plan activity) later.',
  },
  {
    wenn: (teile) =>
      seite('fahrzeug', 'komponente', 'zaehler', 'frist', 'dokument')(teile) && Boolean(teile[1]),
    kapitel: 'fahrzeug',
    de: 'An Fahrzeugen und Komponenten hängen Fristen, Zähler und Dokumente. Soll eine Frist nach Kilometern oder Betriebsstunden gelten, lege zuerst den Zähler an.',
    en: 'Vehicles and components carry deadlines, counters and documents. If a deadline is to count kilometres or operating hours, create the counter first.',
  },
  {
    wenn: seite('erfassung'),
    kapitel: 'erfassen',
    de: 'Fotografiere ein Dokument, und Drovalin liest die Angaben. Prüfe sie. Gespeichert wird erst, wenn du bestätigst.',
    en: 'Take a photo of a document, and Drovalin reads the details. Check them. Nothing is saved before you confirm.',
  },
  {
    wenn: ([erster, zweiter]) =>
      erster === 'fahrzeuge' ||
      (erster === 'einstellungen' && ['import', 'export', 'uebernehmen'].includes(zweiter ?? '')),
    kapitel: 'erfassen',
    de: 'Fahrzeuge kommen von Hand, mit dem Schnellstart, von einem Foto, aus einer Tabelle oder mit einer Übergabedatei hierher. Ein vorhandenes Fahrzeug wird nie überschrieben.',
    en: 'Vehicles get here by hand, with the quick start, from a photo, from a spreadsheet or with a hand-over file. An existing vehicle is never overwritten.',
  },
  {
    wenn: seite('reisecheck'),
    kapitel: 'checks',
    de: 'Der Reisecheck sagt dir, was auf deiner Reise Pflicht ist und was dir davon fehlt. Tippe auf „Jetzt online prüfen“. Der gespeicherte Überblick kann veraltet sein.',
    en: 'The travel check tells you what is required on your trip and what of it you lack. Tap “Jetzt online prüfen” (check online now). The saved overview can be out of date.',
  },
  {
    wenn: seite('konto'),
    kapitel: 'geraete',
    de: 'Mit einem Konto stehen deine Daten auf allen deinen Geräten. Gib auf jedem Gerät einmal dasselbe Schlüsselwort ein. Tippe dann auf „Jetzt abgleichen“.',
    en: 'With an account your data are on all your devices. Enter the same keyword once on each device. Then tap “Jetzt abgleichen” (synchronise now).',
  },
  {
    wenn: seite('personen', 'person', 'tiere', 'tier', 'nachweis', 'nachweisarten', 'nachweisart'),
    kapitel: 'personen',
    de: 'Personen und Tiere trägst du einmal ein und wählst sie dann bei jeder Aktivität. Führerschein, Ausweis oder Impfung kommen mit „Nachweis hinzufügen“ dazu. Drovalin warnt, bevor sie ablaufen.',
    en: 'You enter persons and animals once and then choose them for each activity. Licence, identity card or vaccination are added with “Nachweis hinzufügen” (add proof). Drovalin warns before they expire.',
  },
  {
    wenn: seite('orte', 'ort', 'gebiete', 'gebiet', 'adressen', 'adresse'),
    kapitel: 'orte',
    de: 'Ein Ort braucht eine Position, sonst erkennt Drovalin ihn nicht wieder. Mit „Ort suchen und anlegen“ bekommt er sie von selbst. An Gebieten hängen die Regeln für die Prüfungen.',
    en: 'A place needs a position, or Drovalin does not recognise it. “Ort suchen und anlegen” (search and add place) gives it one. Areas carry the rules for the checks.',
  },
  {
    wenn: ([erster, , dritter]) => erster === 'karte' || dritter === 'karte',
    kapitel: 'karte',
    de: 'Hole vor der Reise die „Offline-Karte“, dann siehst du die Karte auch ohne Netz. „Folgen“ hält deine Position in der Mitte, „Alles zeigen“ zeigt die ganze Route. Seezeichen schaltest du unter „Ereignisse“ ein.',
    en: 'Get the “Offline-Karte” (offline map) before the trip, then you see the map without a network too. “Folgen” (follow) keeps your position in the middle, “Alles zeigen” (show all) shows the whole route. You switch on sea marks below “Ereignisse” (events).',
  },
  {
    wenn: ([erster, , dritter]) =>
      erster === 'kosten' || dritter === 'reisekasse' || dritter === 'kasse',
    kapitel: 'kasse',
    de: 'Jeder Betrag zählt an dem Tag, der bei ihm steht. Für das Bargeld einer Reise legst du eine Kasse an, trägst Ausgaben ein und zählst mit „Kassensturz“ nach.',
    en: 'Each amount counts on the day that stands beside it. For the cash of a trip you create a cash box, enter expenses and count with “Kassensturz” (cash count).',
  },
  {
    wenn: seite('werkstatt', 'schadensbericht'),
    kapitel: 'stoerung',
    de: 'Was kaputt ist, meldest du mit „Störung melden“. Daraus wird eine Arbeit, bis alles erledigt ist. Für die Versicherung gibt es den Schadensbericht.',
    en: 'You report what is broken with “Störung melden” (report fault). It becomes a job until all is done. For the insurer there is the damage report.',
  },
  {
    wenn: seite('rizirevov'),
    kapitel: 'rizirevov',
    de: 'Wähle, was in dein Reisebuch soll. Lies es hier, drucke es oder tippe auf „PDF erzeugen“. An deinen Daten ändert sich nichts.',
    en: 'Choose what goes into your travel book. Read it here, print it or tap “PDF erzeugen” (create PDF). Your data do not change.',
  },
  {
    wenn: seite('verleih'),
    kapitel: 'verleih',
    de: 'Hier verleihst du ein Fahrzeug für eine begrenzte Zeit. Die Person bekommt einen Code per E-Mail und trägt Kilometer, Störungen und Reparaturen ein. Löschen kann sie nichts von dir, und deine Reisen sieht sie nie.',
    en: 'Here you lend a vehicle for a limited time. The person gets a code by e-mail and enters kilometres, faults and repairs. They can delete nothing of yours and never see your trips.',
  },
  {
    wenn: seite(
      'merkmale',
      'aktivitaetsarten',
      'ereignisarten',
      'fahrzeugarten',
      'fahrzeugart',
      'kostenarten',
    ),
    kapitel: 'listen',
    de: 'Neben den Vorschlägen legst du hier eigene Einträge an. Was du nicht brauchst, blendest du aus. Gelöscht wird nichts, was schon benutzt ist.',
    en: 'Beside the suggestions you add entries of your own here. You hide what you don’t need. Nothing that is in use is deleted.',
  },
  {
    wenn: seite('stammdaten'),
    kapitel: 'stammdaten',
    de: 'Was du hier einmal einträgst, wählst du später nur noch aus. Zum Anfangen genügen Name und Art.',
    en: 'What you enter here once, you only choose later. To begin with, name and kind are enough.',
  },
  {
    wenn: satz('aktivitaet'),
    kapitel: 'planen',
    de: 'Hier planst du Route, Tage und Wetter dieser Reise. Karte und Cockpit öffnest du auch von hier. Läuft die Reise, tippe auf „Cockpit öffnen (Vollbild)“.',
    en: 'Here you plan the route, the days and the weather of this trip. You also open map and cockpit from here. When the trip is running, tap “Cockpit öffnen (Vollbild)” (open cockpit).',
  },
];

/** The help for the page with these segments; the manual itself needs none. */
export function hilfeFuer(teile?: Teile | null, s?: unknown): Hilfetext | null {
  const liste = teile ?? [];
  const hilfe = liste[0] === 'handbuch' ? null : HILFEN.find(({ wenn }) => wenn(liste));
  if (!hilfe) return null;
  const ziel = inhaltsliste(s).find(({ id }) => id === hilfe.kapitel);
  return {
    kapitel: hilfe.kapitel,
    nr: ziel?.nr ?? 0,
    titel: ziel?.titel ?? '',
    text: hilfe[sprache(s)],
  };
}
