/*
 * Reads a radio certificate for inland waters: the shared reading of captions fills the fields of
 * the person, and the numbers behind a „Nr.“ are then added to the same object.
 */
import { einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { name, nummer, tag } from './formen.ts';
import { nummernMitSchild } from './lesehilfen.ts';
import { personenfelder } from './personenfelder.ts';

/**
 * The number needs a digit and 3 to 16 characters. Blanks are allowed, but `nummer` refuses one
 * between digits: „K 4711“ passes, „47 11“ doesn't.
 */
export const FUNKZEUGNIS: Art = {
  name: 'Funkzeugnis UBI',
  gehoertZu: 'person',
  erkennung: [
    [/ukw-sprechfunkzeugnis/, 6],
    [/binnenschifff?ahrtsfunk/, 4],
    [/radiotelephone operator/, 3],
    [/\(ubi\)/, 3],
    [/besondere vermerke/, 3],
    [/deutscher segler|motoryachtverband/, 2],
    // Those for the sea are other papers.
    [/funkbetriebszeugnis|(?:short|long) range/, -12],
  ],
  unscharf: [
    ['sprechfunkzeugnis', 4, 5],
    ['binnenschifffahrtsfunk', 5, 4],
  ],
  angaben: [
    ...person(),
    angabe('nummer', 'Nummer', 'text', 'Nr.', nummer(/^(?=.*\d)[A-Z\d][\w /-]{2,15}$/)),
    angabe('aussteller', 'Ausgestellt durch', 'text', '', name),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '', tag({ zurueck: 60 })),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder = personenfelder(reihenVon(seite), heute);
  // Each hit is offered as a candidate beside those from captions, none replaces another here.
  for (const { text, konf } of nummernMitSchild(seite.zeilen)) {
    einsKandidat(felder, 'nummer', kandidat(text, konf, 'beschriftung'));
  }
  return felder;
}
