import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { alsListe, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { TEXT_ABGEGEBEN } from './abgabe.ts';
import type { Fahrzeug } from './fahrzeug.ts';
import { art, felder, sichtbar } from './fahrzeugarten/index.ts';

const FUNKKENNUNGEN = [
  { feld: 'mmsi', name: 'Die MMSI', ziffern: 9 },
  { feld: 'atis', name: 'Die ATIS-Kennung', ziffern: 10 },
] as const;

/** Cleans and checks what a user entered for a vehicle of a kind. */
export function pruefeFahrzeug(
  artId: string,
  roh: Rohwerte | null | undefined,
  jahr: number,
): Pruefung {
  const { werte, fehler } = pruefeWerte(felder(artId), roh, jahr);
  const alle: Meldungen = { ...fehler, ...funkMeldungen(werte) };
  if (werte['antrieb'] === 'ohne' && alsListe(werte['eignung']).includes('anhaenger_ziehen')) {
    alle['eignung'] =
      'Anhänger ziehen geht nur bei einem Fahrzeug mit Antrieb. Nimm den Haken heraus oder wähle „Mit Antrieb“.';
  }
  return { ok: !hatMeldung(alle), werte, fehler: alle };
}

/** Why a vehicle cannot be given this kind; `unpassend` is the message when there is no such kind. */
export function artMeldung(artId: string, unpassend: string): string | null {
  const gewaehlt = art(artId);
  if (!gewaehlt || gewaehlt.gruppe) return unpassend;
  return sichtbar(artId)
    ? null
    : 'Diese Fahrzeugart ist ausgeblendet. Blende sie unter „Fahrzeugarten verwalten“ wieder ein.';
}

/** Whether a new vehicle may have this kind. */
export function istWaehlbar(artId: string): boolean {
  return artMeldung(artId, '') === null;
}

/** Why a vehicle cannot be changed at all, or not into this kind. */
export function aenderungshindernis(fahrzeug: Fahrzeug, artId: string): Meldungen | null {
  if (fahrzeug.geliehen) {
    return {
      allgemein:
        'Dieses Fahrzeug ist geliehen. Die Angaben kommen vom Besitzer und lassen sich hier nicht ändern.',
    };
  }
  if (fahrzeug.abgabe) return { allgemein: TEXT_ABGEGEBEN };
  const meldung =
    artId === fahrzeug.art ? null : artMeldung(artId, 'Bitte eine Fahrzeugart wählen.');
  return meldung === null ? null : { art: meldung };
}

function funkMeldungen(werte: Werte): Meldungen {
  const falsche = FUNKKENNUNGEN.filter(({ feld, ziffern }) => {
    const wert = werte[feld];
    return typeof wert === 'string' && !new RegExp(`^[0-9]{${ziffern}}$`).test(wert);
  });
  return Object.fromEntries(
    falsche.map(({ feld, name, ziffern }) => [
      feld,
      `${name} hat genau ${ziffern} Ziffern. Bitte prüfen oder das Feld leer lassen.`,
    ]),
  );
}
