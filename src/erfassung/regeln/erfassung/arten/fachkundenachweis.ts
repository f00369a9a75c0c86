import { wertUeber } from '../beschriftung.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { nameZeigen, nurName } from '../namen.ts';
import type { Seite } from '../seite.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { geburtsdatumUeber } from './funkzeugnis.ts';
import { befaehigungsnummer, ersterTreffer } from './lesehilfen.ts';

const ORT_UND_DATUM = /[A-ZÄÖÜ][a-zäöüß]+\s*,\s*(\d{1,2}\s*[.,]\s*\d{1,2}\s*[.,]\s*\d{4})(?!\d)/;

export const FACHKUNDENACHWEIS: Art = {
  name: 'Fachkundenachweis Sprengstoffrecht (Signalmittel)',
  gehoertZu: 'person',
  erkennung: [
    [/fachkundenachweis/, 5],
    [/sprengstoff/, 4],
    [/\bspreng[gv]\b/, 4],
    [/signalmittel/, 3],
    [/befaehigungsnachweis/, 2],
  ],
  angaben: [
    ...person(),
    angabe('nummer', 'Nummer', 'text', 'Nr.'),
    angabe('aussteller', 'Ausgestellt durch'),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum'),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const { zeilen } = seite;
  einsKandidat(felder, 'nummer', nummerAus(seite));
  const ausgestellt = ersterTreffer(zeilen, ORT_UND_DATUM);
  if (ausgestellt) {
    const [, datum = ''] = ausgestellt.teile;
    const { konf } = ausgestellt.zeile;
    const gelesen = datumKandidat(datum, konf, 'muster', 'ausgestellt', heute);
    einsKandidat(felder, 'ausgestelltAm', gelesen);
  }
  namen(felder, seite);
  const ort = wertUeber(seite, /geburtsland\s+und\s*-?\s*ort/i, { nur: /\p{L}{3}/u });
  const nurOrt = nurName(ort?.text.split('/').at(-1));
  if (ort && nurOrt.length >= 3) {
    einsKandidat(felder, 'geburtsort', kandidat(nameZeigen(nurOrt), ort.konf, 'beschriftung'));
  }
  einsKandidat(felder, 'geburtsdatum', geburtsdatumUeber(seite, heute));
  const zentrale = ersterTreffer(zeilen, /DMY[VY](?:-?\s*)Zentrale/);
  if (zentrale) {
    einsKandidat(felder, 'aussteller', kandidat('DMYV-Zentrale', zentrale.zeile.konf, 'muster'));
  }
  return felder;
}

function nummerAus({ zeilen }: Seite) {
  const nummer = ersterTreffer(
    zeilen,
    /\bNr\.?\s*[:.]?\s*(\d{3,8})(?![\p{L}\d])/u,
    /Befähigungs|Nummer des/,
  );
  if (nummer) return kandidat(nummer.teile[1] ?? '', nummer.zeile.konf, 'muster');
  const vomBootsschein = befaehigungsnummer(zeilen);
  if (!vomBootsschein) return null;
  const hinweis = 'Nummer des Befähigungsnachweises (SBF).';
  return kandidat(vomBootsschein.text, vomBootsschein.konf, 'muster', true, hinweis);
}

/** One line holds all names: the first is the given one. */
function namen(felder: Kandidaten, seite: Seite): void {
  const fund = wertUeber(seite, /vor\s*-?\s*und\s*zuname/i, { nur: /\p{L}{3}/u });
  const teile = nurName(fund?.text)
    .split(' ')
    .filter((teil) => teil.length > 1);
  const [vorname = '', ...nachname] = teile;
  if (!fund || !nachname.length) return;
  const name = (wert: string) => kandidat(nameZeigen(wert), fund.konf, 'beschriftung');
  einsKandidat(felder, 'vorname', name(vorname));
  einsKandidat(felder, 'nachname', name(nachname.join(' ')));
}
