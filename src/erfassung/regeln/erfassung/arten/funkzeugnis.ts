import { wertUeber } from '../beschriftung.ts';
import { datenInText } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { alsDatum, alsName, ersterTreffer } from './lesehilfen.ts';

const KEIN_NAME = /surname|inhabers|signature|unterschrift/i;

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
  ],
  angaben: [
    ...person(),
    angabe('nummer', 'Nummer', 'text', 'Nr.'),
    angabe('aussteller', 'Ausgestellt durch'),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum'),
  ],
  lesen,
};

/** A form on which every value stands on a line above its caption. */
function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const nummer = ersterTreffer(
    seite.zeilen,
    /\bNr\.?\s*[:.]?\s*(\d{3,8})(?:\s*[-–—]\s*([A-Z]))?(?![\p{L}\d])/u,
  );
  if (nummer) {
    const [, ziffern = '', buchstabe] = nummer.teile;
    const wert = buchstabe ? `${ziffern}-${buchstabe}` : ziffern;
    einsKandidat(felder, 'nummer', kandidat(wert, nummer.zeile.konf, 'muster'));
  }
  const name = wertUeber(seite, /^name(?!\w)/i, { nur: /\p{L}{3}/u, nicht: KEIN_NAME });
  const vorname = wertUeber(seite, /^vornamen/i, { nur: /\p{L}{2}/u });
  const ort = wertUeber(seite, /^geburtsort/i, { nur: /\p{L}{3}/u });
  einsKandidat(felder, 'nachname', alsName(name, 'beschriftung'));
  einsKandidat(felder, 'vorname', alsName(vorname, 'beschriftung'));
  einsKandidat(felder, 'geburtsdatum', geburtsdatumUeber(seite, heute));
  einsKandidat(felder, 'geburtsort', alsName(ort, 'beschriftung'));
  const ausgestellt = wertUeber(seite, /ort\s+und\s+datum\s+der\s+ausstellung/i, {
    nur: /\p{L}{3}/u,
    maxAbstand: 4,
  });
  const [datum] = datenInText(ausgestellt?.text ?? '', 'ausgestellt', heute);
  if (ausgestellt && datum?.iso) {
    const { konf } = ausgestellt;
    const gelesen = datumKandidat(datum.roh, konf, 'beschriftung', 'ausgestellt', heute);
    einsKandidat(felder, 'ausgestelltAm', gelesen);
  }
  return felder;
}

export function geburtsdatumUeber(seite: Seite, heute: string) {
  const fund = wertUeber(seite, /^geburtsdatum/i, { maxAbstand: 4 });
  return alsDatum(fund, 'beschriftung', 'geburt', heute);
}
