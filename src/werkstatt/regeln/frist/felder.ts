/*
 * Describes the inputs of a deadline and of its completion as plain data, so that form and check
 * work from the same lists. The check in pruefung.ts passes the lists to pruefeGegenHeute and
 * reads the values back under the same keys, so a renamed key has to change in both places. Rules
 * that join several fields aren't expressed here but in that check.
 */
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';

/**
 * No default stands in for a missing category: pruefeFrist reports it, whereas a missing wirkung
 * becomes 'warnen'.
 */
export const KATEGORIEN: readonly Wahl[] = [
  { wert: 'wartung', label: 'Wartung' },
  { wert: 'pruefung', label: 'Prüfung' },
];

/** What an overdue deadline means for a trip. */
export const WIRKUNGEN: readonly Wahl[] = [
  { wert: 'warnen', label: 'Nur warnen' },
  { wert: 'eingeschraenkt', label: 'Eingeschränkt' },
  { wert: 'sperre', label: 'Sperre' },
];

/**
 * nachKalender and regelText ask only for 'jahre' and treat every other value as months, so a
 * further unit needs a branch in both.
 */
export const EINHEITEN: readonly Wahl[] = [
  { wert: 'monate', label: 'Monate' },
  { wert: 'jahre', label: 'Jahre' },
];

/**
 * A field joins a group through its gruppe, which has to equal one of these ids.
 */
const GRUPPEN = [
  { id: 'frist', titel: 'Frist' },
  { id: 'kalender', titel: 'Kalender' },
  { id: 'zaehler', titel: 'Zähler' },
  { id: 'wirkung', titel: 'Wirkung und Vorwarnung' },
  { id: 'ausgang', titel: 'Ausgangswert' },
];

/**
 * The keys are those of Fristwerte, except bezeichnung, which has no entry here. The counter limit
 * has no min, so zero is turned down in grenzenPruefen.
 */
const FELDER: readonly Feld[] = [
  {
    key: 'kategorie',
    label: 'Art der Frist',
    typ: 'auswahl',
    optionen: KATEGORIEN,
    gruppe: 'frist',
  },
  {
    key: 'kalenderWert',
    label: 'Nach wie viel Zeit',
    typ: 'ganzzahl',
    min: 1,
    max: 600,
    gruppe: 'kalender',
    hilfe: 'Zum Beispiel 12 Monate oder 2 Jahre. Leer lassen, wenn es keine Zeitgrenze gibt.',
  },
  {
    key: 'kalenderEinheit',
    label: 'Einheit',
    typ: 'auswahl',
    optionen: EINHEITEN,
    gruppe: 'kalender',
  },
  { key: 'zaehlerId', label: 'Zähler', typ: 'text', gruppe: 'zaehler' },
  {
    key: 'zaehlerWert',
    label: 'Nach wie viel Strecke oder Stunden',
    typ: 'zahl',
    tausender: true,
    gruppe: 'zaehler',
    hilfe: 'Zum Beispiel 10.000 km oder 100 Stunden. Leer lassen, wenn es keine Zählergrenze gibt.',
  },
  {
    key: 'wirkung',
    label: 'Wirkung, wenn überfällig',
    typ: 'auswahl',
    optionen: WIRKUNGEN,
    gruppe: 'wirkung',
  },
  {
    key: 'vorwarnTage',
    label: 'Vorwarnung vor dem Termin',
    typ: 'ganzzahl',
    einheit: 'Tage',
    min: 0,
    max: 3650,
    gruppe: 'wirkung',
    hilfe: 'So viele Tage vorher zeigt die App „bald fällig“.',
  },
  {
    key: 'vorwarnZaehler',
    label: 'Vorwarnung beim Zähler',
    typ: 'zahl',
    tausender: true,
    gruppe: 'wirkung',
    hilfe:
      'So viele km oder Stunden vor der Grenze zeigt die App „bald fällig“. Leer lassen für keine Vorwarnung.',
  },
];

/** Asked only of a new deadline: they become its first completion, never its values. */
const FELDER_AUSGANG: readonly Feld[] = [
  {
    key: 'zuletztAm',
    label: 'Zuletzt erledigt am',
    typ: 'datum',
    gruppe: 'ausgang',
    hilfe: 'Leer lassen, wenn die Frist ab heute zählen soll.',
  },
  {
    key: 'zuletztStand',
    label: 'Zählerstand damals',
    typ: 'zahl',
    tausender: true,
    gruppe: 'ausgang',
    hilfe: 'Der Zählerstand, als die Frist zuletzt erledigt wurde.',
  },
];

/**
 * The keys match Erledigung in pruefung.ts. The list is handed out itself, not as a copy like the
 * result of felder.
 */
export const FELDER_ERLEDIGT: readonly Feld[] = [
  { key: 'datum', label: 'Erledigt am', typ: 'datum' },
  { key: 'zaehlerstand', label: 'Zählerstand dabei', typ: 'zahl', tausender: true, min: 0 },
  {
    key: 'notiz',
    label: 'Notiz',
    typ: 'text',
    hilfe: 'Zum Beispiel die Werkstatt oder was gemacht wurde',
  },
];

/**
 * Gives eight fields, or ten with the starting values. Each field is a shallow copy, so a caller
 * may change its label or unit without touching the constants, but the optionen arrays stay
 * shared.
 */
export function felder(mitAusgang = false): Feld[] {
  return [...FELDER, ...(mitAusgang ? FELDER_AUSGANG : [])].map((feld) => ({ ...feld }));
}

/**
 * Returns all five groups as copies, 'ausgang' too, even where felder was called without the
 * starting fields.
 */
export function gruppen(): { id: string; titel: string }[] {
  return GRUPPEN.map((gruppe) => ({ ...gruppe }));
}
