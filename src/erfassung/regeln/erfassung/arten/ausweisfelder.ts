/** What identity cards and passports have in common. */

import { einsKandidat, type Kandidaten, kandidat, zuPruefen } from '../kandidat.ts';
import { mrzLesen } from '../maschinenzeile.ts';
import type { Seite } from '../seite.ts';
import { reihenVon } from '../zellen.ts';
import type { Angabenwerte, Bedenken, Kontext } from './art.ts';
import { wie } from './formen.ts';
import { personenfelder } from './personenfelder.ts';
import { zoneEinfuegen } from './zone.ts';

export const AUSWEISNUMMER = wie(/^[A-Z\d]{9}$/);

/** They have no vowels, and no letters that look like a digit. */
const NUMMER = /(?<![A-Z\d])[CFGHJKLMNPRTVWXYZ][CFGHJKLMNPRTVWXYZ\d]{8}(?![A-Z\d])/;

/** The lines of the printed ground show between two names, and are read as often as a hyphen. */
const VIELLEICHT_MUSTER = 'Ob dort ein Bindestrich steht, ist nicht sicher.';

export function ausweisLesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const reihen = reihenVon(seite);
  const { nummer: _, ...felder } = personenfelder(reihen, heute);
  for (const rolle of ['nachname', 'vorname']) {
    felder[rolle] &&= felder[rolle].map((einer) =>
      einer.wert.includes('-') ? zuPruefen(einer, VIELLEICHT_MUSTER) : einer,
    );
  }
  const zone = mrzLesen(
    seite.zeilen.map(({ text }) => text),
    heute,
  );
  if (zone) zoneEinfuegen(felder, zone);
  for (const { text, konf } of reihen.flat()) {
    const [gedruckt] = NUMMER.exec(text) ?? [];
    if (gedruckt && /\d/.test(gedruckt)) {
      einsKandidat(felder, 'nummer', kandidat(gedruckt, konf, 'muster'));
    }
  }
  return felder;
}

export function ausweisPruefen({ geburtsdatum, gueltigBis }: Angabenwerte): Bedenken[] {
  return geburtsdatum && gueltigBis && gueltigBis <= geburtsdatum
    ? [{ rolle: 'gueltigBis', text: 'Das Ablaufdatum liegt vor dem Geburtsdatum.' }]
    : [];
}
