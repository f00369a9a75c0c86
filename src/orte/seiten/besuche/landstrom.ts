/*
 * Supplies the shore power fields of the visit forms. Two switches decide what is visible: the
 * connection opens the group, and the kind of machine decides which quantity is asked for.
 * `landstromGruppe` only reads the values, while `mengeOhneAutomatLeeren` changes them and has to
 * run after a change so that no quantity stays behind unseen.
 */
import { type Feld, JA_NEIN } from '../../../kern/regeln/feld.ts';
import type { Feldgruppe, Formularzustand } from '../../../kern/seiten/formular/index.ts';
import { fremdwaehrung } from '../../regeln/besuch/kostenzeilen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';

/** The fields whose change makes others of the group come and go. */
export const LANDSTROM_SCHALTER = ['landstrom', 'landstromAutomat'];

const ANGESCHLOSSEN: Feld = {
  key: 'landstrom',
  label: 'Landstrom angeschlossen',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: JA_NEIN,
};

const AUTOMAT: Feld = {
  key: 'landstromAutomat',
  label: 'Was verkauft der Münzautomat?',
  typ: 'auswahl',
  optionen: Reiseorte.LANDSTROM_AUTOMAT,
  leerText: '– kein Automat / keine Angabe –',
};

/**
 * Both variants write to the same key. Switching the machine changes label and unit, while a
 * number already typed stays: 4 hours would then read as 4 kWh.
 */
const MENGE: Readonly<Record<'zeit' | 'kwh', Feld>> = {
  zeit: {
    key: 'landstromMenge',
    label: 'Gekaufte Zeit (Stunden)',
    typ: 'zahl',
    einheit: 'h',
    hilfe: 'Die App rechnet daraus „Strom aus um …“ und die genaue Restzeit.',
  },
  kwh: {
    key: 'landstromMenge',
    label: 'Gekaufter Strom (kWh)',
    typ: 'zahl',
    einheit: 'kWh',
    hilfe:
      'Bei kWh gibt es nur Betrag und Menge, kein Restguthaben (das ginge nur mit einem Zähler mit Geber).',
  },
};

export function landstromGruppe({ werte }: Formularzustand, mitBetrag: boolean): Feldgruppe {
  // Anything but `ja`, a missing value included, shows only the question about the connection.
  if (werte['landstrom'] !== 'ja') return { titel: 'Landstrom', felder: [ANGESCHLOSSEN] };
  const automat = werte['landstromAutomat'];
  // The unit follows the currency chosen for the visit, so this amount and the cost lines are in
  // the same money.
  const betrag: Feld = {
    key: 'landstromBetrag',
    label: 'Betrag am Automaten',
    typ: 'zahl',
    einheit: fremdwaehrung(werte) ?? '€',
    hilfe: 'Wird ein Kostenposten (Stromzuschlag) dieser Aktivität.',
  };
  // A field that does not apply is an empty array, which `flat` removes, so the list holds nothing
  // but fields.
  return {
    titel: 'Landstrom',
    hinweis: 'Die Landstrom-Zeit läuft von der Ankunft bis zur Abfahrt.',
    felder: [
      ANGESCHLOSSEN,
      AUTOMAT,
      automat === 'zeit' || automat === 'kwh' ? MENGE[automat] : [],
      mitBetrag ? betrag : [],
    ].flat(),
  };
}

/** Without a machine the form has no field for the amount, so none is kept that could be refused. */
export function mengeOhneAutomatLeeren({ werte }: Formularzustand): void {
  // Covers an empty as well as a missing machine. It is harmless to run after any change, since it
  // touches nothing while a machine is chosen.
  if (!werte['landstromAutomat']) werte['landstromMenge'] = '';
}
