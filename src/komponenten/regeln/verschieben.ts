/*
 * Works out where a component may be moved within its vehicle and what it looks like afterwards.
 * `zieleFuer` offers the targets and `platzAus` brings a wanted place into its regular form.
 * `platzMeldung` and `rollenMeldung` then give the reason against it, or null. `verschoben` checks
 * nothing itself, so both have to be asked first; it returns a new state and leaves the given one
 * as it was.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import {
  findeKomponente,
  type Komponenteneintrag,
  type Komponentenstand,
  neuerKomponenteneintrag,
  type Platz,
} from './komponente.ts';
import { MAX_STUFEN } from './komponenten/baum.ts';
import * as Komponenten from './komponenten/index.ts';
import { kurznameMeldung } from './pruefung.ts';
import { istTank, verbraucherVon } from './versorgung/index.ts';

export const ALS_TANK: Platz = { parentId: null, art: 'tank' };

export interface Ziel {
  readonly id: string;
  readonly name: string;
  /** Such as „Motor › Einspritzung“. */
  readonly weg: string;
}

type Liste = readonly Komponentenstand[];

/** Everything that a component can be moved under: all but itself and what is below it. */
export function zieleFuer(id: string, liste: Liste): Ziel[] {
  // The component's whole branch is barred, as a component placed under its own part would form a
  // loop with no way up to the vehicle.
  const gesperrt = new Set(Komponenten.mitUnterkomponenten(liste, id));
  const wegZu = Komponenten.wege(liste);
  return Komponenten.sortiert(liste.filter(({ komponente }) => !gesperrt.has(komponente.id))).map(
    (ziel) => ({
      id: ziel.komponente.id,
      name: nameVon(ziel),
      weg: wegText(wegZu(ziel.komponente.id)),
    }),
  );
}

/** Only a main component has a kind. */
export function platzAus({ parentId, art }: Partial<Platz>): Platz {
  // A kind given together with a parent is dropped: parent "m" with kind "tank" becomes parent "m"
  // with kind null.
  return parentId ? { parentId, art: null } : { parentId: null, art: art ?? null };
}

export function gleicherPlatz(a: Platz, b: Platz): boolean {
  // Only `a` may hold an empty string or undefined for "none". `b` is compared as it stands and
  // needs null there.
  return (a.parentId || null) === b.parentId && (a.art || null) === b.art;
}

/** Why there is no such place for the component. */
export function platzMeldung(id: string, ziel: Platz, liste: Liste): Meldungen | null {
  if (!ziel.parentId) {
    const art = 'Bitte die Art der Hauptkomponente wählen (zum Beispiel „Sonstiges“).';
    return Komponenten.art(ziel.art) ? null : { art };
  }
  if (!findeKomponente(liste, ziel.parentId)) {
    return {
      parentId:
        'Diese Komponente gibt es an diesem Fahrzeug nicht. In ein anderes Fahrzeug lässt sich nicht verschieben.',
    };
  }
  // The same branch that `zieleFuer` leaves out, checked again because the wanted id need not come
  // from that list.
  if (!Komponenten.mitUnterkomponenten(liste, id).includes(ziel.parentId)) return null;
  return {
    parentId:
      'Das geht nicht: Eine Komponente lässt sich nicht unter sich selbst oder unter ein Teil von sich verschieben.',
  };
}

/** The place makes a component a tank or an engine: why this one cannot change its part. */
export function rollenMeldung(
  { komponente, aktuell }: Komponentenstand,
  ziel: Platz,
  liste: Liste,
  heute: string,
): Meldungen | null {
  const versorgte = istTank(komponente) ? verbraucherVon(liste, komponente.id).map(nameVon) : [];
  // A tank in use may still go to another place that is a tank. Anywhere else its consumers would
  // be left with a source that is none.
  if (versorgte.length > 0 && !istTank(ziel)) {
    return {
      allgemein: `Dieser Tank versorgt ${versorgte.length} Verbraucher (${versorgte.join(', ')}). Nimm ihn dort zuerst als Quelle heraus, dann lässt er sich verschieben oder umwandeln.`,
    };
  }
  // Only becoming a tank is refused here; a component that is one already passes.
  if (istTank(ziel) && !istTank(komponente) && Komponenten.istVerbraucher(aktuell.werte)) {
    return { art: `${KEIN_TANK} Ändere zuerst die Angabe „Verbraucher“.` };
  }
  return Komponenten.istMotor(ziel)
    ? kurznameMeldung(liste, komponente.id, aktuell.werte, heute)
    : null;
}

/**
 * Stands below its use in `rollenMeldung`, which works because it is read only when that function
 * runs.
 */
export const KEIN_TANK =
  'Diese Komponente ist als Verbraucher eingetragen. Ein Tank ist kein Verbraucher.';

/** The component at its new place, with the entry that tells of the move. */
export function verschoben(
  { komponente, aktuell }: Komponentenstand,
  ziel: Platz,
  liste: Liste,
  jetzt: string,
): Komponentenstand {
  // The move changes no values, so the new entry takes over the current ones. Both places are kept
  // as text made from today's names, and `liste` must still show the state before the move for
  // `von` to be right.
  const eintrag: Komponenteneintrag = {
    ...neuerKomponenteneintrag(komponente.id, aktuell, aktuell.werte, jetzt),
    verschoben: {
      von: platzText(komponente, liste),
      nach: platzText(ziel, liste),
      vonParentId: komponente.parentId || null,
      nachParentId: ziel.parentId,
      vonArt: komponente.art || null,
      nachArt: ziel.art,
    },
  };
  // `ziel` is spread last, so its parent and kind replace the old ones while the rest of the base
  // record stays.
  return { komponente: { ...komponente, ...ziel }, aktuell: eintrag };
}

function platzText(platz: Platz, liste: Liste): string {
  if (platz.parentId) return `unter ${wegText(Komponenten.wege(liste)(platz.parentId))}`;
  const art = Komponenten.art(platz.art);
  return `direkt am Fahrzeug${art ? ` (Art: ${art.name})` : ''}`;
}

function wegText(weg: Liste): string {
  // The path runs from the top down, so a path that is too long loses its upper end and keeps the
  // component itself.
  return weg.slice(-MAX_STUFEN).map(nameVon).join(' › ');
}
