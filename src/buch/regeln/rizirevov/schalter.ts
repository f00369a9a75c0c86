/** What goes into a book is decided by switches. Title page and page numbers have none. */
import { alsTafel } from '../../../kern/regeln/werte.ts';
import { TEXT_FOTOS, TEXT_KOSTEN } from './texte.ts';

/** The oldest switches: some stored selections know no others. */
export const STANDARD = { bilder: true, kosten: false, notizen: true } as const;

/** In the order of the page, by groups. */
export const SCHALTER = [
  ...gruppe('Die Reise', {
    steckbrief: [
      true,
      'Angaben zur Reise',
      'Zeitraum, Fahrzeug, Art, Route, Gebiet, Besatzung, Tiere.',
    ],
    zahlen: [true, 'Zahlen der Reise', 'Strecke, Zeit, Treibstoff, Versorgung, Übernachtungen.'],
    ruderzeiten: [false, 'Zeiten am Ruder je Person', 'Nur bei Wasserfahrzeugen.'],
    motorzeiten: [false, 'Motorlaufzeiten', 'Wie lange die Motoren in dieser Reise liefen.'],
    stoerungen: [true, 'Störungen'],
    orte: [true, 'Besuchte Orte'],
  }),
  ...gruppe('Tag für Tag', {
    tage: [true, 'Die Tage der Reise'],
    tagKopf: [true, 'Strecke, Zeit, Wetter und Skipper je Tag'],
    tagestexte: [true, 'Texte aus dem Tagesabschluss', 'Notiz zum Tag und Tagesabschluss.'],
    eintraege: [true, 'Einträge des Tages'],
    nurMitInhalt: [
      false,
      'Nur Einträge mit Foto oder Text',
      'Lässt reine Zeitmarken wie „Abfahrt“ ohne Text weg.',
    ],
    alleEintraege: [
      false,
      'Jeder Eintrag einzeln, auch die automatischen',
      'Auch Geschwindigkeit, Wetter, Wechsel der Verantwortung und Rudergängerwechsel. Ohne Auslassung.',
    ],
  }),
  ...gruppe('Karten', {
    uebersichtskarte: [
      false,
      'Übersichtskarte der Reise',
      'Die ganze Reise auf einer Karte: Route, gefahrener Weg und Ereignisse mit Position, als Bild.',
    ],
    tageskarten: [
      false,
      'Karte je Tag',
      'Zu jedem Tag eine Karte mit dem Weg und den Ereignissen dieses Tages. Welche Ereignisarten erscheinen, stellst du auf der Kartenseite unter „Ereignisse“ ein.',
    ],
  }),
  ...gruppe('Einträge', {
    bilder: [STANDARD.bilder, 'Mit Fotos'],
    notizen: [STANDARD.notizen, 'Mit Notizen und Texten'],
    datumJeEintrag: [false, 'Datum bei jedem Eintrag'],
    position: [false, 'Position bei jedem Eintrag', 'Wo die App eine Position hat.'],
    herkunft: [
      false,
      'Quelle und Herkunft bei jedem Eintrag',
      'Von wem der Eintrag kommt (Nutzer, App, Dienst, Fahrzeug) und woher Datum, Uhrzeit und Position stammen. Mit Hinweis auf nachträglich geänderte und nachgetragene Einträge.',
    ],
  }),
  ...gruppe('Weiteres', {
    kosten: [STANDARD.kosten, 'Mit Kosten'],
    druckDatum: [false, 'Datum des Ausdrucks', 'Steht auf der Titelseite und auf jeder Seite.'],
  }),
];

export type Schalter = (typeof SCHALTER)[number];
export type Optionen = Record<Schalter['key'], boolean>;

/** The help under a switch; two of them are told at more length on the page. */
export function hilfeZu({ key, hilfe }: Schalter): string | undefined {
  if (key === 'bilder') return TEXT_FOTOS;
  return (key === 'kosten' ? TEXT_KOSTEN : hilfe) ?? undefined;
}

/** A complete selection from whatever was stored. What it lacks or holds wrongly has its default. */
export function optionen(roh?: unknown): Optionen {
  const gesetzt = alsTafel(roh);
  const wahl = Object.fromEntries(
    SCHALTER.map(({ key, standard }) => {
      const wert = gesetzt[key];
      return [key, typeof wert === 'boolean' ? wert : standard];
    }),
  ) as Optionen;
  // Selections from before there was this switch mean both by „Mit Notizen und Texten“.
  if (typeof gesetzt['tagestexte'] !== 'boolean') wahl.tagestexte = wahl.notizen;
  return wahl;
}

function gruppe<K extends string>(
  name: string,
  schalter: Record<K, [standard: boolean, label: string, hilfe?: string]>,
) {
  return Object.entries<[boolean, string, string?]>(schalter).map(
    ([key, [standard, label, hilfe = null]]) => ({
      gruppe: name,
      key: key as K,
      label,
      hilfe: hilfe as string | null,
      standard,
    }),
  );
}
