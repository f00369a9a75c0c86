// The fields that the questions of a button and the change of a tank event share.
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import type { Vorgangsart } from '../../../komponenten/regeln/tanken/index.ts';

export const MENGE_IN: Feld = {
  key: 'mengeEinheit',
  label: 'Menge in',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [
    { wert: 'l', label: 'Liter' },
    { wert: 'kg', label: 'kg' },
  ],
};

export function tankOption(tank: { id: string; name: string; stoff: string | null }): Wahl {
  return { wert: tank.id, label: tank.stoff ? `${tank.name} (${tank.stoff})` : tank.name };
}

/** A new bottle is always full. */
export function vollFeld(art: Vorgangsart): Feld[] {
  if (art === 'flasche') return [];
  const leer = art === 'leer';
  const optionen = [
    { wert: 'ja', label: leer ? 'Ja, ganz leer' : 'Ja, voll' },
    { wert: 'nein', label: leer ? 'Nein, nur teilweise' : 'Nein, nicht voll' },
  ];
  const label = leer ? 'Ganz leer?' : 'Voll getankt?';
  return [{ key: 'voll', label, typ: 'auswahl', darstellung: 'wahl', optionen }];
}
