import { type Datumsart, datenInText } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { klassenTabelle, klassenTabelleText } from '../klassentabelle.ts';
import { marken } from '../marken.ts';
import { nachOben, type Seite } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { type Angabenwerte, type Art, angabe, type Bedenken, type Kontext, person } from './art.ts';
import { alsDatum, alsName, ersterTreffer, geburtAusMarke } from './lesehilfen.ts';

const MARKEN = ['1', '2', '3', '4', '4a', '4b', '4c', '5', '7', '9'];

export const FUEHRERSCHEIN: Art = {
  name: 'Führerschein',
  gehoertZu: 'person',
  erkennung: [
    [/(^|[^a-z])fuehrerschein/, 5],
    [/driving licen[cs]e|permis de conduire/, 3],
    [/(^|\W)am\/a1\/a\W/, 3],
    [/\b4a\b.*\b4b\b/, 1],
    [/landratsamt|stadt|kreis|regierungspr/, 1],
  ],
  unscharf: [
    ['fuehrerschein', 3, 5],
    ['bundesrepublikdeutschland', 5, 1],
  ],
  angaben: [
    ...person(['1', '2', '3', '3']),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '4a'),
    angabe('gueltigBis', 'Ablaufdatum des Dokuments', 'datum', '4b'),
    angabe('aussteller', 'Ausstellungsbehörde', 'text', '4c'),
    angabe('nummer', 'Führerscheinnummer', 'text', '5'),
    angabe('klassen', 'Fahrerlaubnisklassen', 'text', '9'),
    angabe('klassenDetails', 'Klassen mit Datum und Schlüsselzahl', 'text', '9 bis 12'),
  ],
  lesen,
  pruefen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const feld = marken(seite, MARKEN, { lueckenFaktor: 5, mehrzeilig: ['4c'] });
  // A lost letter: a bare 4 stands for the first of its fields that is missing.
  const ausgestellt = feld['4a'] ?? feld['4'];
  const ablauf = feld['4b'] ?? (feld['4a'] && feld['4']);
  einsKandidat(felder, 'nachname', alsName(feld['1'], 'marke'));
  einsKandidat(felder, 'vorname', alsName(feld['2'], 'marke'));
  geburtAusMarke(felder, feld['3'], heute);
  einsKandidat(felder, 'ausgestelltAm', alsDatum(ausgestellt, 'marke', 'ausgestellt', heute));
  einsKandidat(felder, 'gueltigBis', alsDatum(ablauf, 'marke', 'ablauf', heute));
  const behoerde = feld['4c'];
  if (behoerde) {
    einsKandidat(felder, 'aussteller', kandidat(saeubern(behoerde.text), behoerde.konf, 'marke'));
  }
  const nummer = feld['5']?.text.replace(/[^\p{L}\d]/gu, '').toUpperCase() ?? '';
  if (nummer.length >= 8) {
    const ok = nummer.length >= 9 && nummer.length <= 12;
    const hinweis = ok ? '' : 'Das sieht nicht wie eine Führerscheinnummer aus.';
    einsKandidat(felder, 'nummer', kandidat(nummer, feld['5']?.konf ?? 0, 'marke', ok, hinweis));
  }
  klassen(felder, seite, feld['9']);
  ausDatenfolge(felder, seite, heute);
  ausTabelle(felder, seite, heute);
  return felder;
}

function klassen(
  felder: Kandidaten,
  { zeilen }: Seite,
  marke: { text: string; konf: number } | undefined,
): void {
  const text = marke?.text.replace(/\s/g, '').toUpperCase() ?? '';
  if (text.length >= 2) {
    einsKandidat(felder, 'klassen', kandidat(text, marke?.konf ?? 0, 'marke'));
    return;
  }
  const treffer = marke ? null : ersterTreffer(zeilen, /AM\s*\/\s*A1\s*\/\s*A[A-Z\d/\s]*/);
  if (!treffer) return;
  const gelesen = treffer.teile[0].replace(/\s/g, '');
  einsKandidat(felder, 'klassen', kandidat(gelesen, treffer.zeile.konf, 'muster'));
}

/** Where the numbers can't be read, the order of the dates tells what they are. */
function ausDatenfolge(felder: Kandidaten, seite: Seite, heute: string): void {
  const daten = nachOben(seite).flatMap(({ text, konf }) =>
    datenInText(text, 'geburt', heute).map(({ roh }) => ({ roh, konf })),
  );
  const eintragen = (rolle: string, i: number, art: Datumsart, hinweis: string) => {
    const { roh = '', konf = 0 } = daten.at(i) ?? {};
    const datum = datumKandidat(roh, konf, 'muster', art, heute, hinweis);
    if (datum?.ok && !felder[rolle]) einsKandidat(felder, rolle, datum);
  };
  eintragen('geburtsdatum', 0, 'geburt', 'Das erste Datum auf der Karte.');
  if (daten.length < 3) return;
  eintragen('ausgestelltAm', 1, 'ausgestellt', 'Das zweite Datum auf der Karte.');
  eintragen('gueltigBis', -1, 'ablauf', 'Das letzte Datum auf der Karte.');
}

function ausTabelle(felder: Kandidaten, seite: Seite, heute: string): void {
  const { zeilen, konf } = klassenTabelle(seite, heute);
  if (!zeilen.length) return;
  const eintragen = (rolle: string, wert: string, hinweis: string) =>
    einsKandidat(felder, rolle, kandidat(wert, konf, 'tabelle', true, hinweis));
  eintragen(
    'klassenDetails',
    klassenTabelleText(zeilen),
    'Aus der Tabelle auf der Rückseite gelesen. Bitte mit dem Dokument vergleichen.',
  );
  if (felder['klassen']) return;
  const klassen = zeilen.map(({ klasse }) => klasse).join('/');
  eintragen('klassen', klassen, 'Aus der Tabelle auf der Rückseite.');
}

function pruefen({ ausgestelltAm, gueltigBis }: Angabenwerte): Bedenken[] {
  if (!ausgestelltAm || !gueltigBis) return [];
  if (gueltigBis <= ausgestelltAm) {
    const text = 'Das Ablaufdatum liegt nicht nach dem Ausstellungsdatum.';
    return [{ rolle: 'gueltigBis', text }];
  }
  const jahre = Number(gueltigBis.slice(0, 4)) - Number(ausgestelltAm.slice(0, 4));
  if (jahre === 15 || jahre === 14) return [];
  const text =
    'Bei Karten-Führerscheinen liegt das Ablaufdatum 15 Jahre nach der Ausstellung. Bitte prüfen.';
  return [{ rolle: 'gueltigBis', text, hell: true }];
}
