import { einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { name, tag, wie } from './formen.ts';
import { befaehigungsnummer, ersterTreffer } from './lesehilfen.ts';
import { personenfelder } from './personenfelder.ts';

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
    angabe('nummer', 'Nummer', 'text', 'Nr.', wie(/^[A-Z]?\d{3,10}$/)),
    angabe('aussteller', 'Ausgestellt durch', 'text', '', name),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '', tag({ zurueck: 60 })),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const { nummer: _, ...felder } = personenfelder(reihenVon(seite), heute);
  einsKandidat(felder, 'nummer', nummerAus(seite));
  const zentrale = ersterTreffer(seite.zeilen, /DMY[VY](?:-?\s*)Zentrale/);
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
