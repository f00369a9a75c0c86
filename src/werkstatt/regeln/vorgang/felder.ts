/*
 * Holds the choice lists and form fields of a case as plain data. `felder` gives the fields for
 * entering a case, the two constants give those of later steps, and `felderAlle` names the stored
 * values for the history. The checks in pruefung.ts run over these same lists, so a key here is
 * also the key under which a checked value or an error comes back.
 */
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';

/**
 * The `wert` strings are stored and compared as literals, here and in the `Vorgangsart` type, so
 * the two must change together.
 */
export const ARTEN: readonly Wahl[] = [
  { wert: 'stoerung', label: 'Störung' },
  { wert: 'arbeit', label: 'Arbeit' },
];

/**
 * `vorgaengeZaehlen` counts 'nicht' and 'bedingt' by these literals, and `pruefeVorgang` fills in
 * 'keine' for work.
 */
export const AUSWIRKUNGEN: readonly Wahl[] = [
  { wert: 'keine', label: 'Fahrzeug bleibt nutzbar' },
  { wert: 'bedingt', label: 'Nur bedingt einsatzfähig' },
  { wert: 'nicht', label: 'Nicht einsatzfähig' },
];

export const AUSFUEHRUNGEN: readonly Wahl[] = [
  { wert: 'selbst', label: 'Selbst erledigen' },
  { wert: 'werkstatt', label: 'Durch eine Werkstatt' },
];

export const STATUS: readonly Wahl[] = [
  { wert: 'offen', label: 'Offen' },
  { wert: 'erledigt', label: 'Erledigt' },
];

/**
 * Used twice: `felder` appends them to the form for work, and `pruefeArbeit` checks them alone
 * when a fault becomes work. The address is not among them; `arbeitErgaenzen` takes it from the
 * raw input.
 */
export const FELDER_ARBEIT: readonly Feld[] = [
  {
    key: 'ausfuehrung',
    label: 'Wer macht die Arbeit?',
    typ: 'auswahl',
    optionen: AUSFUEHRUNGEN,
    gruppe: 'arbeit',
  },
  {
    key: 'arbeit',
    label: 'Was soll gemacht werden?',
    typ: 'text',
    gruppe: 'arbeit',
    hilfe: 'Zum Beispiel Zündkerzen wechseln oder Kühler prüfen lassen',
  },
];

/**
 * These keys differ from the stored `erledigtAm` and `erledigtNotiz`, so a checked result has to
 * be mapped before it joins the values of a case.
 */
export const FELDER_ABSCHLUSS: readonly Feld[] = [
  { key: 'datum', label: 'Erledigt am', typ: 'datum' },
  {
    key: 'notiz',
    label: 'Notiz',
    typ: 'text',
    hilfe: 'Zum Beispiel was gemacht wurde oder wer es gemacht hat',
  },
];

/** What the user enters beside the title. Kind and state change only through their own steps. */
export function felder(art?: string | null): Feld[] {
  // Any other kind, a missing one included, gets the wording of a fault.
  const arbeit = art === 'arbeit';
  // The work fields are copied one by one, so changing a returned field does not change the shared
  // constant.
  return [
    {
      key: 'beschreibung',
      label: arbeit ? 'Beschreibung' : 'Was ist los?',
      typ: 'text',
      gruppe: 'vorgang',
      hilfe: arbeit
        ? 'Zum Beispiel was gemacht werden soll oder warum'
        : 'Zum Beispiel wann es auftritt oder was du bemerkt hast',
    },
    {
      key: 'auswirkung',
      label: 'Wie weit ist das Fahrzeug eingeschränkt?',
      typ: 'auswahl',
      optionen: AUSWIRKUNGEN,
      gruppe: 'vorgang',
    },
    {
      key: 'gemeldetAm',
      label: arbeit ? 'Eingetragen am' : 'Gemeldet am',
      typ: 'datum',
      gruppe: 'vorgang',
    },
    {
      key: 'reparierenBis',
      label: arbeit ? 'Erledigen bis' : 'Reparieren bis',
      typ: 'datum',
      gruppe: 'vorgang',
      hilfe:
        'Freiwillig. Ist das Datum vorbei und der Vorgang noch offen, weist die App darauf hin.',
    },
    ...(arbeit ? FELDER_ARBEIT.map((feld) => ({ ...feld })) : []),
  ];
}

/** Every stored value as the history names it; with the addresses it shows them by name. */
export function felderAlle(adressen: readonly Wahl[] = []): Feld[] {
  // The wording does not depend on the kind, because one history can span a fault that later
  // became work.
  return [
    { key: 'art', label: 'Art des Vorgangs', typ: 'auswahl', optionen: ARTEN },
    { key: 'beschreibung', label: 'Beschreibung', typ: 'text' },
    { key: 'auswirkung', label: 'Einschränkung', typ: 'auswahl', optionen: AUSWIRKUNGEN },
    { key: 'gemeldetAm', label: 'Gemeldet am', typ: 'datum' },
    { key: 'reparierenBis', label: 'Reparieren bis', typ: 'datum' },
    { key: 'ausfuehrung', label: 'Wer macht die Arbeit', typ: 'auswahl', optionen: AUSFUEHRUNGEN },
    { key: 'arbeit', label: 'Was soll gemacht werden', typ: 'text' },
    {
      key: 'adresseId',
      label: 'Werkstatt, Lieferant oder Händler',
      typ: 'auswahl',
      optionen: adressen,
    },
    { key: 'status', label: 'Stand', typ: 'auswahl', optionen: STATUS },
    { key: 'erledigtAm', label: 'Erledigt am', typ: 'datum' },
    { key: 'erledigtNotiz', label: 'Notiz zur Erledigung', typ: 'text' },
  ];
}
