/*
 * Finds the help text for a page from the segments of its address. `hilfeFuer` walks through
 * `HILFEN` from the top, takes the first entry whose condition fits, and adds the number and title
 * of the chapter that the entry points to. The order of the list is therefore part of the logic:
 * narrow conditions must stand before broad ones that would also fit. `seite` and `satz` build the
 * usual conditions, and a few entries write their own. An address that fits no entry gets no help.
 */
import { type JeSprache, sprache } from './sprache.ts';
import { inhaltsliste, type KapitelId } from './titel.ts';

/** The segments of an address. */
type Teile = readonly (string | undefined)[];

/**
 * One entry of the list: a condition, the chapter to read on in, and the text in both languages.
 * As it extends `JeSprache`, the text can be picked by the language code.
 */
interface Hilfe extends JeSprache {
  /**
   * Gets all segments, the kind of page first and usually an identifier second. It may be looser
   * than its text suggests, as long as a stricter entry stands before it.
   */
  readonly wenn: (teile: Teile) => boolean;
  /**
   * Typed as `KapitelId`, so a misspelt chapter is caught by the type check and not first on the
   * page.
   */
  readonly kapitel: KapitelId;
}

/**
 * An entry resolved for one language, with the number and title from the list of chapters. The
 * condition is left behind, so this is plain data.
 */
export interface Hilfetext {
  readonly kapitel: string;
  /**
   * Counts from 1, so 0 can only mean that the chapter was not found.
   */
  readonly nr: number;
  readonly titel: string;
  readonly text: string;
}

/**
 * Looks at the first segment alone and ignores what follows: `seite('orte')` fits `['orte']` as
 * well as `['orte', 'x', 'y']`. A missing segment is compared as empty text, which is none of the
 * names used here.
 */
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
    de: 'Hier siehst du, welche Papiere und welche Ausrüstung dein Fahrzeug an seinem Heimatort haben muss. „Grundcheck starten“ fragt online nach und braucht ein Konto. Was der letzte Check gefunden hat, siehst du auch ohne Netz.',
    en: 'Here you see which papers and equipment your vehicle must have at its home base. “Grundcheck starten” (start basic check) looks this up online and needs an account. What the last check found is here without a network too.',
  },
  {
    wenn: satz('fahrzeug', 'abgeben', 'uebergabe'),
    kapitel: 'verleih',
    de: 'Hier gibst du ein Fahrzeug ab, das du verkauft oder verschenkt hast. Danach erstellst du mit „Übergabedatei erstellen“ die Datei für den neuen Besitzer. Gelöscht wird nichts.',
    en: 'Here you hand over a vehicle that you have sold or given away. “Übergabedatei erstellen” (create handover file) then makes the file for the new owner. Nothing is deleted.',
  },
  {
    wenn: satz('fahrzeug'),
    kapitel: 'fahrzeug',
    de: 'Hier steht alles zu diesem Fahrzeug: Teile, Fristen, Kosten, Papiere. Mit „Logbuch jetzt starten“ fährst du sofort los, mit „Aktivität planen“ später.',
    en: 'Everything about this vehicle is here: parts, deadlines, costs, papers. Set off now with “Logbuch jetzt starten” (start logbook now), or later with “Aktivität planen” (plan activity).',
  },
  {
    // Catches the pages below a vehicle that the entries above have refused. `['fahrzeug', 'fz-1',
    // 'karte']` ends here, because `satz('fahrzeug')` allows no third segment and the entry for
    // maps comes later. Moving that one up would change this page's help. The second segment is
    // required, so `['fahrzeug']` alone gets no help.
    wenn: (teile) =>
      seite('fahrzeug', 'komponente', 'zaehler', 'frist', 'dokument')(teile) && Boolean(teile[1]),
    kapitel: 'fahrzeug',
    de: 'Störungen, Kosten, Fristen, Zähler und Dokumente gehören zu einem Fahrzeug oder einem seiner Teile. Was du hier einträgst, steht danach auf dessen Seite. Soll eine Frist nach Kilometern oder Betriebsstunden gelten, braucht sie zuerst einen Zähler.',
    en: 'Faults, costs, deadlines, counters and documents belong to a vehicle or to one of its parts. What you enter here then appears on its page. A deadline by kilometres or engine hours needs a counter first.',
  },
  {
    wenn: seite('erfassung'),
    kapitel: 'erfassen',
    de: 'Fotografiere ein Dokument, und Drovalin liest die Angaben. Prüfe sie. Gespeichert wird erst, wenn du bestätigst.',
    en: 'Take a photo of a document, and Drovalin reads the details. Check them. Nothing is saved before you confirm.',
  },
  {
    // The settings count only with one of these three pages: `['einstellungen', 'import']` fits,
    // `['einstellungen']` does not. For `fahrzeuge` the second segment does not matter.
    wenn: ([erster, zweiter]) =>
      erster === 'fahrzeuge' ||
      (erster === 'einstellungen' && ['import', 'export', 'uebernehmen'].includes(zweiter ?? '')),
    kapitel: 'erfassen',
    de: 'Fahrzeuge kommen von Hand, mit dem Schnellstart, von einem Foto, aus einer Tabelle oder mit einer Übergabedatei in deine Liste. Ein vorhandenes Fahrzeug wird nie überschrieben.',
    en: 'You can add vehicles by hand, with the quick start, from a photo, from a spreadsheet or with a handover file. An existing vehicle is never overwritten.',
  },
  {
    wenn: seite('reisecheck'),
    kapitel: 'checks',
    de: 'Der Reisecheck sagt dir, was auf deiner Reise Pflicht ist und was dir davon fehlt. Auf der Seite der Reise fragt „Jetzt online prüfen“ danach. Der gespeicherte Überblick kann veraltet sein.',
    en: 'The travel check tells you what is compulsory on your trip and what you are missing. To look it up, open the trip and tap “Jetzt online prüfen” (check online now). The saved overview may be out of date.',
  },
  {
    wenn: seite('konto'),
    kapitel: 'geraete',
    de: 'Mit einem Konto stehen deine Daten auf allen deinen Geräten. Gib auf jedem Gerät einmal dasselbe Schlüsselwort ein. Tippe dann auf „Jetzt abgleichen“.',
    en: 'With an account, your data is on all your devices. Enter the same keyword once on each device. Then tap “Jetzt abgleichen” (synchronise now).',
  },
  {
    wenn: seite('personen', 'person', 'tiere', 'tier', 'nachweis', 'nachweisarten', 'nachweisart'),
    kapitel: 'personen',
    de: 'Personen und Tiere trägst du einmal ein und wählst sie dann bei jeder Aktivität. Führerschein, Ausweis oder Impfung kommen mit „Nachweis hinzufügen“ dazu. Drovalin warnt, bevor sie ablaufen.',
    en: 'You enter people and animals once and then pick them for each activity. Add licences, identity cards and vaccinations with “Nachweis hinzufügen” (add certificate). Drovalin warns you before they expire.',
  },
  {
    wenn: seite('orte', 'ort', 'gebiete', 'gebiet', 'adressen', 'adresse'),
    kapitel: 'orte',
    de: 'Ein Ort braucht eine Position, sonst erkennt Drovalin ihn nicht wieder. Mit „Ort suchen und anlegen“ bekommt er sie von selbst. An Gebieten hängen die Regeln für die Prüfungen.',
    en: 'A place needs a position, or Drovalin won’t recognise it. “Ort suchen und anlegen” (find and add a place) fills it in. Areas hold the rules for the checks.',
  },
  {
    // Fits the map on its own and the map of a record, as in `['aktivitaet', 'ak-1', 'karte']`.
    // The identifier in between is not looked at. The entry for an activity further down would
    // refuse this address because of its third segment.
    wenn: ([erster, , dritter]) => erster === 'karte' || dritter === 'karte',
    kapitel: 'karte',
    de: 'Hole die Karte vor der Reise aufs Gerät, dann siehst du sie auch ohne Netz. Auf der Karte hält „Folgen“ deine Position in der Mitte, „Alles zeigen“ zeigt die ganze Route. Seezeichen schaltest du dort unter „Ereignisse“ ein.',
    en: 'Download the map before the trip, and it works without a network too. On the map, “Folgen” (follow) keeps your position in the middle and “Alles zeigen” (show all) shows the whole route. Switch on sea marks there under “Ereignisse” (events).',
  },
  {
    // Segments after the third are ignored, so `['aktivitaet', 'ak-1', 'kasse', 'neu']` still
    // leads to the cash box. `kosten` counts only as the first segment.
    wenn: ([erster, , dritter]) =>
      erster === 'kosten' || dritter === 'reisekasse' || dritter === 'kasse',
    kapitel: 'kasse',
    de: 'Jeder Betrag zählt an dem Tag, der bei ihm steht. Für das Bargeld einer Reise legst du eine Kasse an, trägst Ausgaben ein und zählst mit „Kassensturz“ nach.',
    en: 'Each amount counts on the date next to it. For the cash on a trip, start a cash box, enter what you spend and check it with “Kassensturz” (cash count).',
  },
  {
    wenn: seite('werkstatt', 'schadensbericht'),
    kapitel: 'stoerung',
    de: 'Was kaputt ist, meldest du mit „Störung melden“. Daraus wird eine Arbeit, bis alles erledigt ist. Für die Versicherung gibt es den Schadensbericht.',
    en: 'Report what is broken with “Störung melden” (report fault). It becomes a job until everything is done. There is a damage report for your insurer.',
  },
  {
    wenn: seite('rizirevov'),
    kapitel: 'rizirevov',
    de: 'Wähle, was in dein Reisebuch soll. Lies es hier, drucke es oder tippe auf „PDF erzeugen“. An deinen Daten ändert sich nichts.',
    en: 'Choose what goes into your travel book. Read it here, print it or tap “PDF erzeugen” (create PDF). None of this changes your data.',
  },
  {
    wenn: seite('verleih'),
    kapitel: 'verleih',
    de: 'Hier verleihst du ein Fahrzeug für eine begrenzte Zeit. Die Person bekommt einen Code per E-Mail und trägt Kilometer, Störungen und Reparaturen ein. Löschen kann sie nichts von dir, und deine Reisen sieht sie nie.',
    en: 'Here you lend a vehicle for a limited time. The person gets a code by e-mail and enters mileage, faults and repairs. They can’t delete anything of yours and never see your trips.',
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
    en: 'Add your own entries here alongside the suggestions. Hide what you don’t need. Nothing that is in use gets deleted.',
  },
  {
    wenn: seite('stammdaten'),
    kapitel: 'stammdaten',
    de: 'Was du hier einmal einträgst, wählst du später nur noch aus. Zum Anfangen genügen Name und Art.',
    en: 'Enter things here once, and from then on you just pick them. To start with, a name and a type are enough.',
  },
  {
    wenn: satz('aktivitaet'),
    kapitel: 'planen',
    de: 'Für eine Aktivität brauchst du einen Namen, ein Fahrzeug, den Zeitraum und wer verantwortlich ist. Ist sie gespeichert, planst du auf ihrer Seite Route, Tage und Wetter. Karte und Cockpit öffnest du auch von dort.',
    en: 'An activity needs a name, a vehicle, its dates and somebody in charge. Once it is saved, you plan its route, days and weather on its page. You can open the map and the cockpit from there too.',
  },
];

/** The help for the page with these segments; the manual itself needs none. */
export function hilfeFuer(teile?: Teile | null, s?: unknown): Hilfetext | null {
  // Null and undefined become an empty address, which fits no condition, so the result is null.
  const liste = teile ?? [];
  // The manual must be ruled out before the search. Otherwise `['handbuch', 'x', 'karte']` would
  // fit the entry for maps by its third segment. `find` stops at the first hit, which is what
  // gives the order of the list its meaning.
  const hilfe = liste[0] === 'handbuch' ? null : HILFEN.find(({ wenn }) => wenn(liste));
  if (!hilfe) return null;
  // Takes the same `s` as the text below, so that title and text come in one language.
  const ziel = inhaltsliste(s).find(({ id }) => id === hilfe.kapitel);
  // For `['stammdaten']` in English this gives number 3, the English title and the English text.
  // `sprache` turns an unknown language into `de`, so the lookup by language still finds a text. A
  // chapter that is absent from the list yields 0 and an empty title, but the help text is shown
  // all the same.
  return {
    kapitel: hilfe.kapitel,
    nr: ziel?.nr ?? 0,
    titel: ziel?.titel ?? '',
    text: hilfe[sprache(s)],
  };
}
