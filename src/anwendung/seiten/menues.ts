/*
 * Draws the main menu, the overview of functions and the page of news. The main menu gives way to
 * the quick start while that is still needed; otherwise it reads its state in parallel, draws, and
 * then has the role refreshed in the background, which may draw the page once more. The functions
 * stand in one table that feeds both their tiles and the exported list of addresses.
 */
import { TEXTE as SCHNELLSTART } from '../../aktivitaeten/regeln/schnellstart.ts';
import type { Erinnerung } from '../../austausch/regeln/erinnerung.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { NEUERUNGEN } from '../../kern/regeln/programm/texte.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { absatz, block, hilfe, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { kachel, kacheln } from '../../kern/seiten/kacheln.ts';
import { HAUPTMENUE } from '../../kern/seiten/krumen.ts';
import { scanKnopf } from '../../kern/seiten/notfunk.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { weiterleiten } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { ruheHinweis } from '../../konto/seiten/ruhe.ts';
import { wachenKasten, wachenListe } from '../../notfall/seiten/wache/bausteine.ts';

export async function seiteHauptmenue(): Promise<void> {
  // Comes before the other reads: whoever is sent to the quick start gets no part of the menu.
  if (await daten().schnellstartNoetig()) return weiterleiten('#/schnellstart');
  // All five answers are needed before anything is drawn, and one that fails stops the page.
  // `rolle` is the role as known at this moment; the refresh below catches up with a change.
  const [erinnerung, beimDienst, ruhe, rolle, wachen] = await Promise.all([
    daten().sicherungErinnerung(),
    daten().abgleichGeht(),
    daten().abgleichRuhe(),
    daten().rolle(),
    wachenListe(),
  ]);
  // A reminder that is not due and a missing role each leave a falsy value in the list instead of
  // an element, so the card or the tile is absent.
  seite('Hauptmenü', [
    h('h1', { text: 'Hauptmenü' }),
    scanKnopf(),
    wachenKasten(wachen),
    ruheHinweis(ruhe),
    erinnerung.faellig && sicherungFaellig(erinnerung, beimDienst),
    kacheln(
      kachel(SCHNELLSTART.menue.titel, SCHNELLSTART.menue.text, '#/schnellstart'),
      kachel(
        'Stammdaten',
        'Fahrzeuge, Personen, Tiere, Orte, Gebiete, Adressen und alle Arten-Listen',
        '#/stammdaten',
      ),
      kachel('Funktionen', 'Aktivitäten, Werkstatt, Kassenbuch, Kosten und mehr', '#/funktionen'),
      kachel('Einstellungen', 'Deine Daten, Anzeige und Hinweise zum Programm', '#/einstellungen'),
      rolle &&
        kachel('Nur für Entwickler', 'Entwickler-Einstellungen und Rollen', '#/nur-entwickler'),
    ),
    h('p', { class: 'nebenweg' }, h('a', { href: '#/', text: 'Zur Startseite' })),
  ]);
  // Started only after the drawing and not awaited, so a changed role leads to a second drawing
  // instead of delaying the first.
  rolleAuffrischen();
}

/** Beside the page, which must not wait for a service that may not answer. */
async function rolleAuffrischen(): Promise<void> {
  const { geaendert } = await daten().rolleAktualisieren();
  // The user may have moved on while the answer was pending, so the page is drawn again only if
  // the address is still that of the main menu. Drawing the menu starts this refresh again; it
  // comes to rest once the answer reports no change.
  if (geaendert && location.hash === '#/auswahl') await zeige();
}

/**
 * Accepts only a reminder that is due, so the caller has to test `faellig` first. Without any
 * backup the card tells what would be lost; otherwise it gives the age, so 40 in `tage` reads "Die
 * letzte Sicherung ist 40 Tage her."
 */
function sicherungFaellig(
  erinnerung: Extract<Erinnerung, { faellig: true }>,
  beimDienst: boolean,
): HTMLElement {
  // Used only when there has never been a backup. A browser test compares the finished sentence
  // word for word, so both change together.
  const bleibt = beimDienst ? 'hast du nur noch, was beim Dienst liegt.' : 'sind deine Daten weg.';
  return warnkarte(
    'warnung',
    null,
    absatz(
      erinnerung.grund === 'nie'
        ? `Du hast noch nie eine Sicherung erstellt. Geht das Gerät kaputt, ${bleibt}`
        : `Die letzte Sicherung ist ${erinnerung.tage} Tage her.`,
    ),
    knopfreihe(verweis('Jetzt sichern', '#/einstellungen/sichern', 'knopf')),
  );
}

/**
 * Each row holds title, description and address, in the order of the tiles. `as const` keeps the
 * rows as fixed triples, so taking them apart yields strings. An address is no unique key: the
 * logbook is reached through the activities and shares theirs.
 */
const FUNKTIONEN = [
  ['Aktivitäten', 'Urlaub, Törn, Ausfahrt und mehr planen', '#/aktivitaeten'],
  ['Reisecheck', 'Reise prüfen und Hinweise bekommen', '#/reisecheck'],
  ['Cockpit und Logbuch', 'Unterwegs festhalten: bei der Aktivität', '#/aktivitaeten'],
  ['Werkstatt', 'Störungen melden, Arbeiten planen und erledigen', '#/werkstatt'],
  ['Rizirevov', 'Aus einer Reise ein Buch machen: lesen, drucken, als PDF', '#/rizirevov'],
  ['Kassenbuch', 'Bargeld und Fremdwährung der Reisen, Kassensturz', '#/kassenbuch'],
  ['Kosten', 'Fixkosten, variable Kosten, Instandhaltung und Wertverlust', '#/kosten'],
  [
    'Verleih',
    'Fahrzeug an eine Person einladen, Code einlösen, geteilte Fahrzeuge ansehen',
    '#/verleih',
  ],
  [
    'Fahrzeug abgeben',
    'Verkauf, Übergabe oder Stilllegung festhalten, Übergabedatei erstellen',
    '#/abgeben',
  ],
  [
    'Kontrollpapiere',
    'Kontroll-Code für Papiere und Prüfergebnis, ohne Konto lesbar',
    '#/kontrollpapiere',
  ],
  [
    'Dokument erfassen',
    'Ausweis, Führerschein, Schein oder Rechnung fotografieren, die Angaben werden gelesen',
    '#/erfassung/neu',
  ],
  ['Schadensbericht', 'Schadensberichte für die Versicherung', '#/schadensbericht'],
] as const;

/**
 * The third entry of each row, duplicates included: twelve rows give twelve addresses,
 * `#/aktivitaeten` twice.
 */
export const FUNKTIONEN_ZIELE = FUNKTIONEN.map(([, , href]) => href);

export function seiteFunktionen(): void {
  seite(
    'Funktionen',
    [
      krumen([HAUPTMENUE, ['Funktionen']]),
      h('h1', { text: 'Funktionen' }),
      kacheln(...FUNKTIONEN.map(([titel, text, href]) => kachel(titel, text, href))),
    ],
    leiste(verweis('Zurück', '#/auswahl')),
  );
}

/**
 * Nothing is sorted here: the versions appear in the order in which `NEUERUNGEN` lists them.
 */
export function seiteNeuerungen(): void {
  seite(
    'Neu im Programm',
    [
      h('h1', { text: 'Neu im Programm' }),
      NEUERUNGEN.map(({ version, datum, punkte }) =>
        block(
          `Version ${version}`,
          hilfe(Hilfen.datum(datum)),
          h(
            'ul',
            null,
            punkte.map((text) => h('li', { text })),
          ),
        ),
      ),
    ],
    leiste(verweis('Zur Startseite', '#/'), verweis('Programm starten', '#/auswahl', 'knopf')),
  );
}
