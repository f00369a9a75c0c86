/*
 * Defines a fixed list of ready-made selections and finds one by its identifier. Each entry passes
 * the switches it cares about through mit to optionen, which returns a complete set. The list is
 * built once, when the module loads; mit can be called there although it stands further down,
 * because function declarations are hoisted.
 */
import { type Optionen, optionen } from './schalter.ts';

export interface Vorlage {
  readonly id: string;
  readonly name: string;
  readonly text: string;
  readonly optionen: Optionen;
}

/** Ready-made selections. A switch that one does not name has its default. */
export const VORLAGEN: readonly Vorlage[] = [
  {
    id: 'tagebuch',
    name: 'Reisetagebuch',
    text: 'Für jedermann: Bilder und die Texte aus dem Tagesabschluss.',
    optionen: mit({
      zahlen: false,
      stoerungen: false,
      tagKopf: false,
      nurMitInhalt: true,
      uebersichtskarte: true,
      tageskarten: true,
    }),
  },
  {
    id: 'logbuch',
    name: 'Vollständiges Logbuch',
    text: 'Für dich selbst oder einen Richter: jeder Schritt der Reise, jeder Eintrag mit Datum, Uhrzeit, Position und Herkunft, dazu Motorlaufzeiten, Wetter und Störungen. Ohne Auslassung.',
    optionen: mit({
      ruderzeiten: true,
      motorzeiten: true,
      alleEintraege: true,
      uebersichtskarte: true,
      tageskarten: true,
      bilder: false,
      datumJeEintrag: true,
      position: true,
      herkunft: true,
      druckDatum: true,
    }),
  },
  {
    id: 'zahlen',
    name: 'Nur Zahlen der Reise',
    text: 'Angaben zur Reise und die Zahlen, ohne Tage.',
    optionen: mit({ orte: false, tage: false, bilder: false }),
  },
  {
    id: 'tagesabschluesse',
    name: 'Tagesabschlüsse ohne Bilder',
    text: 'Je Tag die Texte aus dem Tagesabschluss, ohne Einträge und ohne Bilder.',
    optionen: mit({
      zahlen: false,
      stoerungen: false,
      orte: false,
      tagKopf: false,
      eintraege: false,
      bilder: false,
    }),
  },
];

/**
 * An unknown identifier gives null, so the caller has to handle that case.
 */
export function vorlage(id: string): Vorlage | null {
  return VORLAGEN.find((eine) => eine.id === id) ?? null;
}

/**
 * optionen also accepts values of unknown type, as from a stored document. The Partial type here
 * lets the compiler catch a misspelt switch in the list above.
 */
function mit(genannte: Partial<Optionen>): Optionen {
  return optionen(genannte);
}
