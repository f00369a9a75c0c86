/*
 * Builds the page on which the papers for the new owner are made once a vehicle is given away. It
 * loads the vehicle, then the data of its record, and shows either the hand-over blocks or a
 * pointer to the give-away form. The PDF and the hand-over file each get their own dateikasten, so
 * making one leaves the other as it is. Nothing is produced while the page is being drawn; that
 * waits for the buttons.
 */
import { type Abgabe, nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { grundWort } from '../../../fahrzeuge/seiten/abgabe.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { absatz, block, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { kaestchen, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { weiterleiten } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Aktendatei } from '../../daten/akte.ts';
import type { Uebergabedatei } from '../../daten/uebergeben.ts';
import type { Akteninhalt } from '../../regeln/akte/inhalt.ts';
import type { Aktenzeitraum } from '../../regeln/akte/zeitraum.ts';
import { dateienAnzahl, fehlendeDateien } from '../bausteine.ts';
import { dateikasten } from './dateikasten.ts';

/** What the new owner gets: the technical record on paper, and the history as a file. */
export async function seiteUebergabe(id: string): Promise<void> {
  const geladen = await daten().fahrzeugLaden(id);
  // Has to precede the next line, which takes the vehicle apart.
  if (!geladen) return nichtGefunden('Fahrzeug nicht gefunden');
  const { geliehen, abgabe } = geladen.fahrzeug;
  // A borrowed vehicle isn't the user's to hand over, so its own page is shown instead.
  if (geliehen) return weiterleiten(fahrzeugAdresse(id));
  // The record is asked for only when there is a give-away. Without one, akte stays empty and the
  // page shows nochNichtAbgegeben; a record that comes back as not ok ends there too.
  const akte = abgabe && (await daten().akteDaten(id));
  const name = nameVon(geladen);
  seite(
    'Übergabe',
    [
      krumen([...WEG_FAHRZEUGE, [name, fahrzeugAdresse(id)], ['Übergabe']]),
      h('h1', { text: `Übergabe: ${name}` }),
      akte?.ok ? uebergabe(id, akte) : nochNichtAbgegeben(id),
    ],
    leiste(verweis('Zum Fahrzeug', fahrzeugAdresse(id))),
  );
}

function nochNichtAbgegeben(id: string): Kind {
  return [
    absatz(
      'Dieses Fahrzeug ist noch nicht abgegeben. Gib es zuerst ab. Danach kannst du hier die Übergabedatei und das PDF erzeugen.',
    ),
    knopfreihe(verweis('Fahrzeug abgeben', fahrzeugAdresse(id, 'abgeben'), 'knopf')),
  ];
}

/**
 * Takes the give-away, the period and the inspection state from one loaded record, so the texts on
 * the page agree with each other. The warning about an overdue inspection stands directly above
 * the PDF button, before the PDF is made.
 */
function uebergabe(id: string, { abgabe, zeitraum, huUeberfaellig }: Akteninhalt): Kind {
  return [
    abgabezeile(abgabe),
    block(
      'Technik-Akte als PDF',
      hilfe(
        'Zum Ausdrucken, zum Beispiel für den Kaufvertrag. Sie zeigt die technische Historie von der letzten HU bis zur Abgabe, höchstens 24 Monate: letzte HU, Zählerstände, erledigte und offene Fristen, Störungen und Arbeiten, Hauptkomponenten.',
      ),
      hilfe(zeitraumText(zeitraum)),
      huUeberfaellig &&
        warnkarte('warnung', null, absatz('Die HU ist überfällig. Das steht deutlich im PDF.')),
      pdfStart(id),
    ),
    block(
      'Übergabedatei für den neuen Besitzer',
      hilfe(
        'Der neue Besitzer liest sie in seiner Drovalin ein und ist damit Besitzer mit der ganzen technischen Historie: Komponenten und Ausrüstung, Zähler und Zählerstände, Fristen und Prüfungen, Störungen und Arbeiten, Dokumente. Nicht dabei sind deine Aktivitäten, das Logbuch, Kosten, Reisekasse, Personen und Besatzung.',
      ),
      dateiStart(id),
    ),
    block(
      'Ein Fehler?',
      hilfe('Das Fahrzeug lässt sich jederzeit wieder aktiv setzen. Nichts geht verloren.'),
      knopfreihe(
        meldeknopf('Wieder aktiv setzen', 'knopf leise', {
          frage: 'Das Fahrzeug wieder aktiv setzen? Es erscheint dann wieder in den Auswahllisten.',
          // Undoes the give-away and then leads to the vehicle, since this page would have nothing
          // to offer any more.
          tun: () => daten().fahrzeugWiederAktiv(id),
          meldung: () => 'Das Fahrzeug ist wieder aktiv.',
          danach: fahrzeugAdresse(id),
        }),
      ),
    ),
  ];
}

function abgabezeile({ grund, datum }: Abgabe): HTMLElement {
  return absatz(`${grundWort(grund)} am `, h('strong', { text: Hilfen.datum(datum) }), '.');
}

/** How far the record goes back, and why. */
function zeitraumText({ art, von, huDatum }: Aktenzeitraum): string {
  // Both dates are formatted up front, but hu is used just in the two cases that have an
  // inspection.
  const [ab, hu] = [Hilfen.datum(von), Hilfen.datum(huDatum)];
  // The four cases follow from two questions: is an inspection recorded, and does the 24-month
  // limit apply? An inspection 10 months before the give-away reads as 'hu' and is the start
  // itself. One 30 months before reads as 'hu-alt', where the text names both the inspection and
  // the later start. Without an inspection, the start is the day the vehicle was created or the
  // 24-month limit. Every case returns, so a new kind needs its own sentence here.
  switch (art) {
    case 'hu':
      return `Die Akte reicht von der letzten HU am ${hu} bis zur Abgabe.`;
    case 'hu-alt':
      return `Die letzte HU (${hu}) ist mehr als 24 Monate her. Die Akte zeigt deshalb die letzten 24 Monate bis zur Abgabe, ab ${ab}. Das steht auch im PDF.`;
    case 'angelegt':
      return `Es ist keine HU erfasst. Die Akte beginnt, als du das Fahrzeug in Drovalin angelegt hast (${ab}).`;
    case 'ohne-hu-grenze':
      return `Es ist keine HU erfasst. Die Akte zeigt die letzten 24 Monate bis zur Abgabe, ab ${ab}.`;
  }
}

function pdfStart(id: string): HTMLElement {
  return dateikasten<Aktendatei>({
    knopf: 'PDF erstellen',
    klasse: 'knopf leise',
    status: 'Das PDF wird erstellt …',
    mime: 'application/pdf',
    // There is nothing to choose for the PDF, so no fields are given and the form consists of its
    // button.
    anfang: () => ({ erzeugen: () => daten().akteErzeugen(id) }),
    fertig: ({ name, seiten, groesse }) =>
      absatz(
        h('strong', { text: name }),
        ` (${pluralisiert(seiten, 'Seite', 'Seiten')}, ${Hilfen.groesse(groesse)})`,
      ),
  });
}

function dateiStart(id: string): HTMLElement {
  return dateikasten<Uebergabedatei>({
    knopf: 'Übergabedatei erstellen',
    status: 'Die Datei wird erstellt …',
    mime: 'application/octet-stream',
    // The controls are created inside the function, so 'Neu erstellen' starts with the files
    // ticked and an empty keyword. A keyword typed for one file is not carried over to the next.
    anfang: () => {
      const dateien = kaestchen(
        'Dokumente und Dateien (Anleitungen, Belege, Fotos) mitgeben',
        true,
      );
      const wort = kontoFeld('schluessel', 'Schlüsselwort (freiwillig)', 'password', '', {
        autocomplete: 'new-password',
        hilfe:
          'Mit Schlüsselwort lässt sich die Datei nur mit diesem Wort öffnen. Sag es dem neuen Besitzer getrennt von der Datei.',
      });
      return {
        felder: [dateien.zeile, wort.feld],
        // Reads the controls when the form is submitted. Read outside this function, they would
        // give the presets and ignore what the user entered.
        erzeugen: () =>
          daten().uebergabeErzeugen(id, {
            mitDateien: dateien.eingabe.checked,
            schluessel: wort.eingabe.value,
          }),
      };
    },
    // Works from the finished file and not from the controls, so size, encryption and contents
    // describe what was really made. The last part tells the user about files that could not be
    // included.
    fertig: (datei) => [
      absatz(
        h('strong', { text: datei.name }),
        ` (${Hilfen.groesse(datei.groesse)}${datei.verschluesselt ? ', verschlüsselt' : ''})`,
      ),
      absatz(inhaltText(datei)),
      fehlendeDateien(datei, 'die Übergabedatei'),
    ],
  });
}

/**
 * Whether files are mentioned depends on the choice and not on their number: with files wanted,
 * the bracket starts with 'mit' even if there are none. For 12 components, 4 deadlines, 2 meters,
 * 7 entries and 5 documents without files it ends in '5 Dokumente (ohne Dateien).'.
 */
function inhaltText({ zahlen, mitDateien, dateien }: Uebergabedatei): string {
  const { komponenten, fristen, zaehler, vorgaenge, dokumente } = zahlen;
  const scans = mitDateien ? `mit ${dateienAnzahl(dateien)}` : 'ohne Dateien';
  return `Enthält: ${komponenten} Komponenten, ${fristen} Fristen, ${zaehler} Zähler, ${vorgaenge} Vorgänge, ${dokumente} Dokumente (${scans}).`;
}
