/** What identity cards and passports have in common. */

import { einsKandidat, type Kandidat, type Kandidaten, kandidat, zuPruefen } from '../kandidat.ts';
import { mrzLesen } from '../maschinenzeile.ts';
import type { Seite } from '../seite.ts';
import { normal } from '../texte.ts';
import { reihenVon } from '../zellen.ts';
import type { Angabenwerte, Bedenken, Kontext } from './art.ts';
import { wie } from './formen.ts';
import { personenfelder } from './personenfelder.ts';
import { zoneEinfuegen } from './zone.ts';

export const AUSWEISNUMMER = wie(/^[A-Z\d]{9}$/);

/** They have no vowels, and no letters that look like a digit. */
const NUMMER = /(?<![A-Z\d])[CFGHJKLMNPRTVWXYZ][CFGHJKLMNPRTVWXYZ\d]{8}(?![A-Z\d])/;

/** So surely the print must have been read to tell where a name ends. */
const DEUTLICH = 85;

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
  if (zone)
    zoneEinfuegen(felder, { ...zone, vorname: ohneFuellsel(zone.vorname, felder['vorname']) });
  for (const { text, konf } of reihen.flat()) {
    const [gedruckt] = NUMMER.exec(text) ?? [];
    if (gedruckt && /\d/.test(gedruckt)) {
      einsKandidat(felder, 'nummer', kandidat(gedruckt, konf, 'muster'));
    }
  }
  return felder;
}

/** Behind the last name the filling characters are easily read as letters; the print has none. */
function ohneFuellsel(vorname = '', gedruckte: readonly Kandidat[] = []): string {
  const ende = gedruckte.find(({ wert, konf }) => {
    const zuviel = normal(vorname).slice(normal(wert).length);
    const beginnt = normal(vorname).startsWith(normal(wert));
    return konf >= DEUTLICH && beginnt && /^[sckex]{1,4}$/.test(zuviel);
  });
  return ende?.wert ?? vorname;
}

export function ausweisPruefen({ geburtsdatum, gueltigBis }: Angabenwerte): Bedenken[] {
  return geburtsdatum && gueltigBis && gueltigBis <= geburtsdatum
    ? [{ rolle: 'gueltigBis', text: 'Das Ablaufdatum liegt vor dem Geburtsdatum.' }]
    : [];
}
