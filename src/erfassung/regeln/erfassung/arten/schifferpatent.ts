/*
 * Describes the Bodensee-Schifferpatent and reads it. `lesen` starts from the general personal
 * fields, then adds number, categories and dates by patterns of this paper. The date beside the
 * place comes last, because it is skipped once a date of issue is there.
 */
import { datenInText } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { hoeheVon, mitteY, type Seite } from '../seite.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { name, nummer, tag } from './formen.ts';
import { ersterTreffer } from './lesehilfen.ts';
import { personenfelder } from './personenfelder.ts';

export const SCHIFFERPATENT: Art = {
  name: 'Bodensee-Schifferpatent',
  gehoertZu: 'person',
  erkennung: [
    [/schifferpatent/, 6],
    [/bodensee/, 3],
    [/bodenseekreis/, 2],
    [/schifffahrtsordnung/, 3],
    [/patent nr/, 4],
    [/kategorie/, 1],
  ],
  unscharf: [['schifferpatent', 3, 6]],
  angaben: [
    ...person(),
    angabe(
      'nummer',
      'Patent-Nummer',
      'text',
      'Patent Nr.',
      nummer(/^(?:[A-Z]{1,3} )?\d{4,8}(?:\/\d{2,5})?$/),
    ),
    angabe('klassen', 'Kategorie', 'text', 'Kategorie'),
    angabe('aussteller', 'Ausgestellt durch', 'text', '', name),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '', tag({ zurueck: 60 })),
    angabe('gueltigBis', 'Gültig bis', 'datum', '', tag({ zurueck: 30, voraus: 60 })),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const reihen = reihenVon(seite);
  const felder = personenfelder(reihen, heute);
  const { zeilen } = seite;
  // A line of nothing but 6 to 8 digits counts too, since the number can be separated from its
  // caption.
  const patent = ersterTreffer(
    zeilen.filter(({ text }) => /patent ?nr/i.test(text) || /^\d{6,8}$/.test(text)),
    /\b\d{6,8}\b/,
  );
  if (patent) {
    const { konf } = patent.zeile;
    const gelesen = kandidat(patent.teile[0], konf, 'muster', true, 'Patent-Nummer.');
    einsKandidat(felder, 'nummer', gelesen);
  }
  // Takes a line like „A = Motorboot“ and writes it uniformly, so „A: Motorboot“ gives „A =
  // Motorboot“ as well.
  const kategorie = ersterTreffer(zeilen, /^\s*([ABC])\s*[=:-]\s*(\p{L}+)/u);
  if (kategorie) {
    const [, buchstabe, wort] = kategorie.teile;
    const wert = `${buchstabe} = ${wort}`;
    einsKandidat(felder, 'klassen', kandidat(wert, kategorie.zeile.konf, 'muster'));
  }
  // „A Motorboot über 4,4 kW“
  const boote = reihen
    .flat()
    .flatMap(({ text }) => /^([A-D]) (?:Motor|Segel)/.exec(text)?.[1] ?? []);
  // All letters go into one candidate, as one patent can cover several: cells for A and D give „A,
  // D“.
  if (boote.length) einsKandidat(felder, 'klassen', kandidat(boote.join(', '), 55, 'muster'));
  datumBeimOrt(felder, seite, heute);
  return felder;
}

/** Beside „Konstanz, den“ stands a date; one that lies ahead is the end of the patent. */
function datumBeimOrt(felder: Kandidaten, { zeilen }: Seite, heute: string): void {
  for (const zeile of zeilen) {
    const ort = /([A-ZÄÖÜ][a-zäöüß]+(?:\s[a-zäöüß]+)?)\s*,\s*den\b/.exec(zeile.text)?.[1];
    // A date ahead doesn't fill `ausgestelltAm`, so later lines with a place are still tried.
    if (!ort || felder['ausgestelltAm']) continue;
    for (const andere of zeilen) {
      const nah = Math.abs(mitteY(andere) - mitteY(zeile)) < 3.5 * hoeheVon(zeile);
      const [datum] =
        andere === zeile || !nah ? [] : datenInText(andere.text, 'ausgestellt', heute);
      if (!datum?.iso) continue;
      // Today still counts as the day of issue.
      const rolle = datum.iso <= heute ? 'ausgestelltAm' : 'gueltigBis';
      const hinweis = `Datum bei „${ort}, den“.`;
      const { roh } = datum;
      const art = rolle === 'gueltigBis' ? 'ablauf' : 'ausgestellt';
      einsKandidat(felder, rolle, datumKandidat(roh, andere.konf, 'muster', art, heute, hinweis));
      // Only the first dated line nearby is used for a place.
      break;
    }
  }
}
