/*
 * Defines the form of a damage report once, as data, from which the type of its values, the check
 * and the empty report are all derived. `FELDER` is the source: its keys make up `Schadenwerte`,
 * and its `typ` decides in the check how long a text may be. `leer` brings any stored or partial
 * values into that shape, so that other code can rely on every key being a text.
 */
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Wertegruppen } from '../../../kern/regeln/zusammen.ts';

/**
 * The fault made from a report cuts the label off at its first bracket, so "Kasko (Schaden am
 * eigenen Fahrzeug)" becomes "Kasko" there. The part before the bracket has to make sense alone.
 */
export const ARTEN: readonly Wahl[] = [
  { wert: 'haftpflicht', label: 'Haftpflicht (Unfall mit einem anderen)' },
  { wert: 'kasko', label: 'Kasko (Schaden am eigenen Fahrzeug)' },
  { wert: 'glas', label: 'Glasschaden' },
  { wert: 'diebstahl', label: 'Diebstahl' },
  { wert: 'sturmhagel', label: 'Sturm oder Hagel' },
  { wert: 'wild', label: 'Wildschaden' },
  { wert: 'panne', label: 'Panne' },
];

/**
 * The check compares with "ja" literally to decide whether `verletzteText` is kept, so that value
 * cannot be renamed here alone.
 */
export const VERLETZTE: readonly Wahl[] = [
  { wert: 'nein', label: 'Nein, niemand verletzt' },
  { wert: 'ja', label: 'Ja, jemand wurde verletzt' },
];

const VOM_FAHRZEUG = 'Kommt aus den Fahrzeugangaben, wenn du sie dort einträgst. Freiwillig.';

/**
 * `as const` keeps the keys as literal types, without which `Schadenwerte` would accept any key;
 * `satisfies` still checks each entry as a `Feld`. A new entry needs a row in `bauen` as well, or
 * its value is never shown in the report.
 */
export const FELDER = [
  {
    key: 'schadenart',
    label: 'Art des Schadens',
    typ: 'auswahl',
    gruppe: 'ereignis',
    optionen: ARTEN,
  },
  {
    key: 'schaden',
    label: 'Was ist beschädigt?',
    typ: 'mehrzeilig',
    gruppe: 'ereignis',
    hilfe: 'Zum Beispiel „Stoßstange hinten links eingedrückt, Rücklicht gebrochen“',
  },
  { key: 'datum', label: 'Datum des Ereignisses', typ: 'datum', gruppe: 'ereignis' },
  { key: 'zeit', label: 'Uhrzeit', typ: 'zeit', gruppe: 'ereignis', hilfe: 'Freiwillig.' },
  {
    key: 'ort',
    label: 'Ort',
    typ: 'text',
    gruppe: 'ereignis',
    hilfe: 'Straße und Ort oder eine Beschreibung der Stelle',
  },
  {
    key: 'fahrer',
    label: 'Wer fuhr zum Zeitpunkt?',
    typ: 'text',
    gruppe: 'ereignis',
    hilfe: 'Name des Fahrers. Bei Diebstahl oder Parkschaden kann es leer bleiben.',
  },
  {
    key: 'hergang',
    label: 'Hergang',
    typ: 'mehrzeilig',
    gruppe: 'ereignis',
    hilfe: 'Was ist passiert? Kurz und sachlich, in der Reihenfolge, wie es geschah.',
  },
  {
    key: 'versicherung',
    label: 'Deine Versicherung',
    typ: 'text',
    gruppe: 'versicherung',
    hilfe: VOM_FAHRZEUG,
  },
  {
    key: 'schadennummer',
    label: 'Versicherungs- oder Schadennummer',
    typ: 'text',
    gruppe: 'versicherung',
    hilfe: VOM_FAHRZEUG,
  },
  { key: 'gegnerName', label: 'Name', typ: 'text', gruppe: 'gegner' },
  { key: 'gegnerAnschrift', label: 'Anschrift', typ: 'text', gruppe: 'gegner' },
  { key: 'gegnerKennzeichen', label: 'Kennzeichen', typ: 'text', gruppe: 'gegner' },
  { key: 'gegnerVersicherung', label: 'Versicherung', typ: 'text', gruppe: 'gegner' },
  {
    key: 'zeugen',
    label: 'Zeugen',
    typ: 'mehrzeilig',
    gruppe: 'weitere',
    hilfe: 'Name und Anschrift oder Telefon, je Zeuge eine Zeile. Freiwillig.',
  },
  {
    key: 'polizei',
    label: 'Polizei-Aktenzeichen',
    typ: 'text',
    gruppe: 'weitere',
    hilfe: 'Freiwillig. Auch die Dienststelle, wenn du sie kennst.',
  },
  {
    key: 'verletzte',
    label: 'Wurde jemand verletzt?',
    typ: 'auswahl',
    gruppe: 'weitere',
    optionen: VERLETZTE,
    darstellung: 'wahl',
  },
  {
    key: 'verletzteText',
    label: 'Wer wurde verletzt, und wie?',
    typ: 'mehrzeilig',
    gruppe: 'weitere',
    hilfe: 'Freiwillig.',
  },
] as const satisfies readonly Feld[];

/** What says something only together comes whole from who changed it last. */
export const ZUSAMMEN: Wertegruppen = [['verletzte', 'verletzteText']];

/** All of them texts; what is not given is the empty text. */
export type Schadenwerte = Record<(typeof FELDER)[number]['key'], string>;

/**
 * Gives out a copy of each field, so a caller can change a label without touching `FELDER`. The
 * lists of options inside are still shared.
 */
export function felder(): Feld[] {
  return FELDER.map((feld) => ({ ...feld }));
}

/** A file from elsewhere may hold null for a value, which would be printed as a word. */
export function leer(werte?: Rohwerte | null): Schadenwerte {
  // Null and undefined become the empty text, anything else its text form, so 5 becomes "5".
  // Nothing is trimmed or checked here.
  const texte = FELDER.map(({ key }) => [key, String(werte?.[key] ?? '')]);
  // The texts are spread last so that they replace the raw values. Keys that `FELDER` does not
  // know survive, though the type does not show them.
  return { ...werte, ...Object.fromEntries(texte) };
}
