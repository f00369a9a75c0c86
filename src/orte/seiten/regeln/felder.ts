/*
 * Builds the fields of the rule form from the values that stand in it. The kind of rule decides:
 * mandatory equipment has a fixed list plus the vehicle kinds, a qualification has fields that
 * need the proofs loaded by the caller. The choice of the kind comes first in each outcome, so the
 * user can switch over from any of them. Nothing is remembered between calls, so the form has to
 * call again when the kind changes.
 */
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import * as Orte from '../../regeln/orte/index.ts';

/**
 * The form names this key in `neuzeichnenBei`, so renaming it here alone would stop the fields
 * from following the choice.
 */
const ART: Feld = {
  key: 'art',
  label: 'Art der Regel',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: Orte.REGELARTEN,
};

/**
 * These fields depend on nothing that is loaded, so they can be constant. The vehicle kinds are
 * missing here because regelGruppe adds them at each call.
 */
const PFLICHTAUSRUESTUNG: readonly Feld[] = [
  {
    key: 'bezeichnung',
    label: 'Bezeichnung',
    typ: 'text',
    hilfe: 'Zum Beispiel „Rettungswesten an Bord“',
  },
  {
    key: 'pflichtAusruestung',
    label: 'Pflichtausrüstung',
    typ: 'text',
    hilfe:
      'Was muss am Fahrzeug sein, zum Beispiel „Rettungsweste“ oder „Feuerlöscher“? Die App sucht dieses Wort in den Namen der eingebauten Komponenten.',
  },
  {
    key: 'menge',
    label: 'Menge',
    typ: 'ganzzahl',
    hilfe: 'Wie viele müssen es sein? Bei „je Person an Bord“ gilt die Menge für jede Person.',
  },
  {
    key: 'bezug',
    label: 'Bezugsgröße',
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: Orte.BEZUGSGROESSEN,
  },
  {
    key: 'eignung',
    label: 'Gefordert (Eignung)',
    typ: 'text',
    hilfe:
      'Freiwillig, zum Beispiel „Automatik, 150 N“. Ist etwas eingetragen, sagt die Prüfung „unklar“, bis bei den Komponenten der Haken „Eignung geprüft“ gesetzt ist. Die App prüft die Eignung nicht selbst.',
  },
];

/**
 * The values are texts, not booleans, and the lines of the rules compare against 'nein'. For a
 * rule without a value the form starts with 'ja'.
 */
const GILT: Feld = {
  key: 'gilt',
  label: 'Gilt die Regel?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [
    { wert: 'ja', label: 'Ja, sie gilt' },
    { wert: 'nein', label: 'Nein, abgeschaltet' },
  ],
};

/** The fields of the chosen kind of rule. Only a rule that exists can be switched off. */
export function regelGruppe(
  werte: Rohwerte,
  nachweise: readonly Wahl[],
  schaltbar: boolean,
): Feldgruppe {
  // Reads the kind through the same function that gives the form its starting value, so fields and
  // selected kind agree.
  const ausruestung = Orte.regelArt(werte) === 'ausruestung';
  // A qualification names the proofs that are enough, so with none to choose only the kind and a
  // hint remain. Mandatory equipment needs no proofs and gets its full list even when `nachweise`
  // is empty.
  if (!ausruestung && nachweise.length === 0) {
    return {
      hinweis:
        'Es gibt noch keine Art von Nachweis für Personen. Übernimm Vorschläge unter Stammdaten › Nachweisarten oder lege eine eigene Art an.',
      felder: [ART],
    };
  }
  const felder = ausruestung ? [...PFLICHTAUSRUESTUNG, fahrzeugArten()] : befaehigung(nachweise);
  return { felder: [ART, ...felder, ...(schaltbar ? [GILT] : [])] };
}

/**
 * The proofs are handed in as finished options, so the group can be rebuilt at once when the kind
 * changes, without loading anything.
 */
function befaehigung(nachweise: readonly Wahl[]): Feld[] {
  return [
    {
      key: 'bezeichnung',
      label: 'Bezeichnung',
      typ: 'text',
      hilfe: 'Zum Beispiel „Funkzeugnis auf See“',
    },
    fahrzeugArten(),
    {
      key: 'ausruestung',
      label: 'Nur mit Ausrüstung',
      typ: 'text',
      hilfe:
        'Freiwillig, zum Beispiel „Funkanlage“. Die Regel gilt, wenn am Fahrzeug eine eingebaute Komponente mit diesem Wort im Namen steht.',
    },
    { key: 'artIds', label: 'Genügt einer dieser Nachweise', typ: 'mehrfach', optionen: nachweise },
  ];
}

/**
 * A function rather than a constant, so names and visibility are read anew for each group. Hidden
 * kinds stay on offer with a mark, such as „Motorrad (ausgeblendet)“, and a rule that already
 * names one still shows it.
 */
function fahrzeugArten(): Feld {
  return {
    key: 'fahrzeugArten',
    label: 'Gilt für diese Fahrzeugarten',
    typ: 'mehrfach',
    hilfe: 'Nichts angekreuzt: gilt für jede Fahrzeugart.',
    optionen: Fahrzeugarten.alle(true).map(({ id, name }) => ({
      wert: id,
      label: Fahrzeugarten.sichtbar(id) ? name : `${name} (ausgeblendet)`,
    })),
  };
}
