/*
 * Turns the ready-made content of a technical record into a printable German document. One
 * document object is created in `aktePdf` and passed to helpers that return nothing and append to
 * it, so the order of the calls is the order on paper: vehicle, period, tables, closing sentence.
 * The choice of period and rows is already made in `Akteninhalt`; here values are merely formatted
 * and gaps given a wording. The tables share one helper, which also decides what to print when
 * there are no rows.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { aufgezaehlt, textOderNull } from '../../../kern/regeln/werte.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import { STATUS_TEXT } from '../../../werkstatt/regeln/frist/rechnen.ts';
import * as Pdf from '../pdf/index.ts';
import type { Akteninhalt } from './inhalt.ts';

/**
 * Key and printed word happen to be the same; the map matters for reasons it does not know, since
 * `get` then gives undefined and the caller can choose a neutral word.
 */
export const GRUND_TEXT: ReadonlyMap<string, string> = new Map([
  ['verkauft', 'verkauft'],
  ['verschenkt', 'verschenkt'],
  ['verschrottet', 'verschrottet'],
]);

/**
 * A kind without an entry here reaches its table cell as undefined, so a new kind needs its word
 * in this map.
 */
const VORGANG_ART: ReadonlyMap<string, string> = new Map([
  ['stoerung', 'Störung'],
  ['arbeit', 'Arbeit'],
]);

/** Of a heading with the header and the first row of its table, which belong together. */
const ABSCHNITTSANFANG = 90;

const KLEIN = { groesse: 8, grau: true };

/** The technical record on paper, for example to go with a contract of sale. */
export function aktePdf(akte: Akteninhalt, jetzt: string): Pdf.Dokument {
  const { fahrzeug, abgabe } = akte;
  const name = nameVon(fahrzeug);
  // A give-away for 'verkauft' reads "verkauft am …" in the subtitle; a reason that the map lacks
  // reads "abgegeben am …".
  const grund = GRUND_TEXT.get(abgabe.grund) ?? 'abgegeben';
  const dokument = Pdf.neu({
    fuss: `Drovalin ${VERSION} · Technik-Akte ${name}`,
    titel: `Technik-Akte ${name}`,
    datum: jetzt,
  });
  dokument
    .titel('Technik-Akte', `${name} · ${grund} am ${Hilfen.datum(abgabe.datum)}`)
    .absatz(
      'Diese Akte enthält die technische Historie des Fahrzeugs. Aktivitäten, Fahrten, Kosten und Personen sind nicht enthalten.',
      { grau: true },
    );
  fahrzeugdaten(dokument, akte);
  zeitraum(dokument, akte);
  // Besides the content this step needs `jetzt`, because the state of the deadlines refers to the
  // day of printing and not to the day of the give-away.
  tabellen(dokument, akte, jetzt);
  return dokument
    .abstand(8)
    .absatz(
      'Alle Angaben stammen aus den Aufzeichnungen des bisherigen Besitzers in Drovalin. Drovalin trifft keine rechtliche Aussage.',
      KLEIN,
    );
}

/** What is known of the vehicle; other vehicles that it names say nothing to the next owner. */
function fahrzeugdaten(dokument: Pdf.Dokument, { fahrzeug: stand }: Akteninhalt): void {
  // The kind is printed by its name; if none is found for it, its raw key is printed, so the line
  // does not stay empty.
  const { art } = stand.fahrzeug;
  const werte = Fahrzeugarten.mitPunktnamen(stand.aktuell.werte);
  dokument
    .abschnitt('Fahrzeug')
    .zeile('Bezeichnung', nameVon(stand))
    .zeile('Fahrzeugart', Fahrzeugarten.art(art)?.name ?? art);
  // The groups are flattened, so the fields keep the order of their groups but appear under the
  // one heading.
  for (const feld of Fahrzeugarten.gruppen(art).flatMap(({ felder }) => felder)) {
    const text = Hilfen.wert(feld, werte[feld.key]);
    // A field whose value gives no text is left out altogether, which avoids labels with nothing
    // behind them.
    if (text) dokument.zeile(feld.label, text);
  }
}

function zeitraum(
  dokument: Pdf.Dokument,
  { zeitraum: { von, bis, art, huDatum }, huFrist, huUeberfaellig }: Akteninhalt,
): void {
  // For 'hu-alt' the fixed remark takes precedence over `huFrist`. Otherwise a deadline text is
  // put in brackets, and a null or missing one becomes an empty string below. Without `huDatum`
  // the remark is not used at all.
  const zusatz =
    art === 'hu-alt' ? ' – mehr als 24 Monate vor der Abgabe' : huFrist && ` (${huFrist})`;
  dokument
    .zusammen(ABSCHNITTSANFANG)
    .abschnitt('Zeitraum dieser Akte')
    .zeile('Von', Hilfen.datum(von))
    .zeile('Bis (Abgabe)', Hilfen.datum(bis))
    .zeile('Letzte HU', huDatum ? `${Hilfen.datum(huDatum)}${zusatz ?? ''}` : 'nicht erfasst')
    .abstand(3);
  // The sentence has to explain the same start date that `art` stands for. Where no inspection is
  // recorded, the two cases say so and do not look at `huUeberfaellig`.
  switch (art) {
    case 'hu-alt':
      dokument.absatz(
        `Die letzte HU liegt mehr als 24 Monate vor der Abgabe. Die Akte zeigt deshalb die letzten 24 Monate.${huUeberfaellig ? ' Die HU war bei der Abgabe überfällig.' : ''}`,
        huUeberfaellig ? { fett: true } : { grau: true },
      );
      break;
    case 'angelegt':
      dokument.absatz(
        'Es ist keine HU erfasst. Die Akte beginnt, als das Fahrzeug in Drovalin angelegt wurde.',
        { grau: true },
      );
      break;
    case 'ohne-hu-grenze':
      dokument.absatz(
        'Es ist keine HU erfasst. Die Akte zeigt die letzten 24 Monate vor der Abgabe.',
        { grau: true },
      );
      break;
    default:
      // Reached by 'hu', where the record simply starts at the last inspection: that needs no
      // explanation, so a sentence appears only if the inspection is overdue.
      if (huUeberfaellig) dokument.absatz('Die HU ist überfällig.', { fett: true });
  }
}

function tabellen(dokument: Pdf.Dokument, akte: Akteninhalt, jetzt: string): void {
  // A counter without a reading keeps its row and shows "kein Stand". The comparison is with null,
  // so a reading of 0 is still printed as a number.
  abschnitt(
    dokument,
    'Zählerstände bei der Abgabe',
    'Es sind keine Zähler eingetragen.',
    [['Zähler'], ['Gehört zu', 110], ['Stand', 90], ['Datum', 70]],
    akte.staende.map(({ name, besitzer, wert, einheit, datum }) => [
      name,
      besitzer,
      wert === null ? 'kein Stand' : Hilfen.zahlMit(wert, einheit),
      Hilfen.datum(datum),
    ]),
  );
  // Here a missing reading leaves the cell blank, since an entry can be done without one; again 0
  // counts as a reading.
  abschnitt(
    dokument,
    'Erledigte Wartungen und Prüfungen im Zeitraum',
    'Im Zeitraum ist nichts als erledigt eingetragen.',
    [['Datum', 62], ['Was'], ['Gehört zu', 100], ['Zählerstand', 70]],
    akte.erledigt.map(({ datum, name, notiz, besitzer, zaehlerstand, einheit }) => [
      Hilfen.datum(datum),
      aufgezaehlt([name, notiz], ' – '),
      besitzer,
      zaehlerstand === null ? '' : Hilfen.zahlMit(zaehlerstand, einheit),
    ]),
  );
  // The last cell joins the status with the due date, and the part about the date is added only if
  // `faelligAm` is set.
  abschnitt(
    dokument,
    'Offene und laufende Fristen',
    'Es sind keine Fristen eingetragen.',
    [['Frist'], ['Gehört zu', 100], ['Zuletzt erledigt', 78], ['Stand', 105]],
    akte.fristen.map(({ name, besitzer, letzte, status, faelligAm }) => [
      name,
      besitzer,
      Hilfen.datum(letzte),
      aufgezaehlt([STATUS_TEXT[status], faelligAm && `fällig ${Hilfen.datum(faelligAm)}`]),
    ]),
  );
  // Printed even if the table above is empty. It is needed because the other sections look at the
  // give-away or the period, while this one looks at the day of `jetzt`.
  dokument.absatz(
    `Der Stand der Fristen gilt am Tag, an dem die Akte erstellt wurde (${Hilfen.datum(lokalesDatum(jetzt))}).`,
    KLEIN,
  );
  // Any status other than 'offen' is shown as done, followed by its date.
  abschnitt(
    dokument,
    'Werkstatt: Störungen und Arbeiten im Zeitraum, dazu alle noch offenen',
    'Im Zeitraum gibt es keine Störungen oder Arbeiten und keine offenen Vorgänge.',
    [['Gemeldet', 62], ['Art', 48], ['Worum es geht'], ['Betrifft', 85], ['Stand', 82]],
    akte.vorgaenge.map((vorgang) => [
      Hilfen.datum(vorgang.gemeldetAm),
      VORGANG_ART.get(vorgang.art),
      aufgezaehlt([vorgang.bezeichnung, vorgang.notiz], ' – '),
      vorgang.besitzer,
      vorgang.status === 'offen'
        ? 'Offen'
        : aufgezaehlt(['Erledigt', Hilfen.datum(vorgang.erledigtAm)], ' '),
    ]),
  );
  abschnitt(
    dokument,
    'Hauptkomponenten',
    'Es sind keine Hauptkomponenten eingetragen.',
    [['Komponente'], ['Hersteller, Modell', 170], ['Eingebaut', 70]],
    akte.komponenten.map((stand) => {
      // Maker and model share one cell, parted by a blank.
      const { hersteller, modell, eingebautAm } = stand.aktuell.werte;
      return [
        nameVon(stand),
        aufgezaehlt([textOderNull(hersteller), textOderNull(modell)], ' '),
        Hilfen.datum(textOderNull(eingebautAm)),
      ];
    }),
  );
}

/**
 * Each table here omits the width for exactly one column, the one that names or describes the
 * thing in the row.
 */
type Spalte = readonly [titel: string, breite?: number];

/** A table under its heading, or the sentence that there is nothing for it. */
function abschnitt(
  dokument: Pdf.Dokument,
  titel: string,
  leer: string,
  spalten: readonly Spalte[],
  zeilen: readonly (readonly Pdf.Druckwert[])[],
): void {
  dokument.zusammen(ABSCHNITTSANFANG).abschnitt(titel);
  // The heading stays even without rows, so a reader can tell "nothing recorded" from a section
  // that was left out.
  if (zeilen.length === 0) dokument.absatz(leer, { grau: true });
  else {
    // An omitted width is passed on as 0. Cells and columns are matched by position alone, so a
    // change to the order of `spalten` must be made in the rows of the caller too.
    dokument.tabelle(
      spalten.map(([name, breite = 0]) => ({ titel: name, breite })),
      zeilen,
    );
  }
}
