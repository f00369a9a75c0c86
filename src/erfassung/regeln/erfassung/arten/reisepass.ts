/*
 * Describes the passport: how to recognise it and which fields it has. Reading and checking are
 * left to the shared functions for identity papers.
 */
import { type Art, angabe, person } from './art.ts';
import { AUSWEISNUMMER, ausweisLesen, ausweisPruefen } from './ausweisfelder.ts';
import { amt, tag } from './formen.ts';

/**
 * The three weakest patterns weigh 1.5 together, less than any single one of the others, so they
 * support a match rather than make it.
 */
export const REISEPASS: Art = {
  name: 'Reisepass',
  gehoertZu: 'person',
  erkennung: [
    [/reisepass/, 8],
    [/passport\s*\/\s*passeport/, 4],
    [/passport no/, 4],
    // The zone of a passport begins with its document code.
    [/(^|\n)p<[a-z<]{3}[a-z]/, 8],
    [/given names/, 0.5],
    [/vornamen/, 0.5],
    [/place of birth/, 0.5],
  ],
  unscharf: [['reisepass', 1, 6]],
  angaben: [
    ...person(),
    angabe('nummer', 'Passnummer', 'text', '', AUSWEISNUMMER),
    angabe('aussteller', 'Behörde', 'text', '', amt),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '', tag({ zurueck: 30 })),
    angabe('gueltigBis', 'Gültig bis', 'datum', '', tag({ zurueck: 30, voraus: 11 })),
  ],
  lesen: ausweisLesen,
  pruefen: ausweisPruefen,
};
