/*
 * Turns the chosen kind into the elements of the vehicle form: the name first, then the groups of
 * the kind, and last the link to a main vehicle. Each field takes its value and its error from the
 * form state by its key, and fields that list vehicles get their choices filled in just before
 * drawing.
 */
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { feldgruppe } from '../../../kern/seiten/formular/index.ts';
import { ZUORDNUNG_FELD } from '../../regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../regeln/fahrzeugarten/index.ts';
import type { Listenauswahl } from '../../regeln/fahrzeuglisten.ts';
import type { Formularzustand } from './zustand.ts';

/** The other vehicles that fields offer as choices. */
export interface Fahrzeugwahl {
  readonly hauptfahrzeuge: readonly Wahl[];
  readonly listen: Listenauswahl;
}

const BEZEICHNUNG: Feld = {
  key: 'bezeichnung',
  label: 'Bezeichnung',
  typ: 'text',
  hilfe: 'Wie du das Fahrzeug nennst, zum Beispiel „Fahrzeug A“',
};

/** The fields of the chosen kind; `eignungspunkt` closes the group with the suitability list. */
export function fahrzeugfelder(
  zustand: Formularzustand,
  wahl: Fahrzeugwahl,
  eignungspunkt: () => HTMLElement,
): HTMLElement[] {
  const element = (feld: Feld) =>
    feldElement(
      mitFahrzeugen(feld, wahl.listen),
      zustand.werte[feld.key],
      zustand.fehler[feld.key],
    );
  // Without a possible main vehicle the last group is left out entirely, heading included.
  return [
    element(BEZEICHNUNG),
    ...Fahrzeugarten.gruppen(zustand.art).map(({ titel, felder }) =>
      feldgruppe(
        { titel },
        felder.map(element),
        felder.some(({ key }) => key === 'eignung') && eignungspunkt(),
      ),
    ),
    ...(wahl.hauptfahrzeuge.length > 0
      ? [feldgruppe({ titel: 'Zusammengehörig' }, element(gehoertZu(wahl.hauptfahrzeuge)))]
      : []),
  ];
}

function mitFahrzeugen(feld: Feld, listen: Listenauswahl): Feld {
  if (feld.typ !== 'fahrzeuge') return feld;
  // The lists are looked up by field key, so a field of this type needs a key that `Listenauswahl`
  // has; the cast hides a mismatch from the compiler.
  return { ...feld, optionen: listen[feld.key as keyof Listenauswahl] };
}

/**
 * The key comes from `ZUORDNUNG_FELD`, so value and error are found under it as for other fields.
 */
function gehoertZu(optionen: readonly Wahl[]): Feld {
  return {
    ...ZUORDNUNG_FELD,
    typ: 'auswahl',
    optionen,
    leerText: '– gehört zu keinem anderen Fahrzeug –',
    hilfe:
      'Zum Beispiel der Trailer zum Boot, das Dinghy zur Yacht oder der Motorradanhänger zum Wohnmobil. Das Fahrzeug bleibt eigenständig, du kannst es jederzeit ändern.',
  };
}
