import { einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { name, nummer, tag } from './formen.ts';
import { ersterTreffer } from './lesehilfen.ts';
import { personenfelder } from './personenfelder.ts';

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
    angabe('nummer', 'Nummer', 'text', 'Nr.', nummer(/^\d[\w /-]{2,15}$/)),
    angabe('aussteller', 'Ausgestellt durch', 'text', '', name),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '', tag({ zurueck: 60 })),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder = personenfelder(reihenVon(seite), heute);
  const nummer = ersterTreffer(
    seite.zeilen,
    /\bNr\.?\s*[:.]?\s*(\d{3,8}(?:\/\d{4})?)(?:\s*[-–—]\s*([A-Z]))?(?![\p{L}\d])/u,
  );
  if (nummer) {
    const [, ziffern = '', buchstabe] = nummer.teile;
    const wert = buchstabe ? `${ziffern}-${buchstabe}` : ziffern;
    einsKandidat(felder, 'nummer', kandidat(wert, nummer.zeile.konf, 'beschriftung'));
  }
  return felder;
}
