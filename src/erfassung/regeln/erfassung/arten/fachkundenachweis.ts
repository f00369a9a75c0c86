/*
 * Turns a page of this certificate into candidates for its fields. The shared reading of captions
 * comes first and gives the person, date and whatever else it finds. Then the number is settled
 * anew from several sources, and a row with „DMYV-Zentrale“ adds an issuer. Both later steps work
 * on the object that the first one returns.
 */
import { einsKandidat, type Kandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { name, nummer, tag } from './formen.ts';
import { befaehigungsnummer, ersterTreffer, nummernMitSchild } from './lesehilfen.ts';
import { personenfelder } from './personenfelder.ts';

export const FACHKUNDENACHWEIS: Art = {
  name: 'Fachkundenachweis Sprengstoffrecht (Signalmittel)',
  gehoertZu: 'person',
  erkennung: [
    // It names the boat licence of its holder too.
    [/fachkundenachweis/, 30],
    [/sprengstoff/, 4],
    [/\bspreng[gv]\b/, 4],
    [/signalmittel/, 3],
    [/befaehigungsnachweis/, 2],
  ],
  angaben: [
    ...person(),
    angabe('nummer', 'Nummer', 'text', 'Nr.', nummer(/^(?=.*\d)[A-Z\d][A-Z\d/-]{2,17}$/)),
    angabe('aussteller', 'Ausgestellt durch', 'text', '', name),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '', tag({ zurueck: 60 })),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder = personenfelder(reihenVon(seite), heute);
  felder['nummer'] = nummern(seite, felder['nummer']);
  const zentrale = ersterTreffer(seite.zeilen, /DMY[VY](?:-?\s*)Zentrale/);
  if (zentrale) {
    // The value is fixed, so a misread „DMYY Zentrale“ gives the same spelling.
    einsKandidat(felder, 'aussteller', kandidat('DMYV-Zentrale', zentrale.zeile.konf, 'muster'));
  }
  return felder;
}

function nummern({ zeilen }: Seite, andere: Kandidat[] = []): Kandidat[] {
  // Rows about the boat licence are left out, as their number belongs to that paper. The first
  // source with a hit wins: numbers behind a „Nr.“, then those found by captions, then the boat
  // licence's number with a hint.
  const eigene = nummernMitSchild(zeilen, /Befähigungs|Nummer des/);
  if (eigene.length) return eigene.map(({ text, konf }) => kandidat(text, konf, 'beschriftung'));
  if (andere.length) return andere;
  const vomBootsschein = befaehigungsnummer(zeilen);
  if (!vomBootsschein) return [];
  const hinweis = 'Nummer des Befähigungsnachweises (SBF).';
  return [kandidat(vomBootsschein.text, vomBootsschein.konf, 'muster', true, hinweis)];
}
