/*
 * Builds the form that sets how the cockpit of one activity changes between its views by itself.
 * The choices are put together once, on loading, from the lists of the rules, so form and rules
 * offer the same intervals, views and places. Stored settings are turned into form values, and
 * saving hands the raw form values to the store, whose answer supplies the message.
 */
import { aktivitaetAdresse, aktivitaetFehlt } from '../../../aktivitaeten/seiten/krumen.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { ANSICHTEN, PLAETZE, taktListe, taktText } from '../../regeln/cockpitWechsel/index.ts';

/**
 * Each place is a field whose key is the place itself. The start values below use the same keys,
 * so a new entry in the list needs no change here.
 */
const FELDER: readonly Feld[] = [
  {
    key: 'an',
    label: 'Wechsel',
    typ: 'auswahl',
    optionen: [
      { wert: 'aus', label: 'Aus' },
      { wert: 'an', label: 'An' },
    ],
  },
  {
    key: 'takt',
    label: 'Takt',
    typ: 'auswahl',
    optionen: taktListe().map((takt) => ({ wert: String(takt), label: taktText(takt) })),
  },
  ...PLAETZE.map(
    (key, i): Feld => ({
      key,
      label: `${i + 1}. Ansicht`,
      typ: 'auswahl',
      leerText: '– keine –',
      optionen: ANSICHTEN.map(({ id, name }) => ({ wert: id, label: name })),
    }),
  ),
];

export async function cockpitWechselFormular(id: string): Promise<void> {
  reiterWahl.set(id, 'cockpit');
  // Both reads run side by side, and if either fails the page fails with it.
  const [a, bisher] = await Promise.all([daten().aktivitaetLaden(id), daten().cockpitWechsel(id)]);
  if (!a) return aktivitaetFehlt();
  const cockpit = aktivitaetAdresse(id);
  // The select fields work with strings, so switch and interval are converted. Places beyond the
  // stored views start empty: with two views stored, the third place gets none.
  einfachFormular({
    titel: 'Cockpit-Wechsel',
    krumen: krumen([['Cockpit', cockpit], ['Wechsel']]),
    zurueck: cockpit,
    intro: [
      absatz(
        'Das Cockpit wechselt von selbst zwischen den gewählten Ansichten. Das schont den Bildschirm, und du siehst trotzdem alles. Du wählst den Takt (10 bis 120 Sekunden) und die Ansichten in deiner Reihenfolge. Die Einstellung gehört zu dieser Aktivität und bleibt erhalten.',
      ),
      hilfe(
        'Sobald du tippst oder eine Frage offen ist, bleibt der Wechsel stehen und läuft nach einer Minute Ruhe weiter. Er läuft nur, solange die App offen ist. Die Karte bleibt im Speicher und lädt nicht jedes Mal neu. Ohne Internet bleibt sie im Wechsel mit dem Hinweis „Kein Internet“.',
      ),
    ],
    werte: {
      an: bisher.an ? 'an' : 'aus',
      takt: String(bisher.takt),
      ...Object.fromEntries(PLAETZE.map((platz, i) => [platz, bisher.ansichten[i] ?? ''])),
    },
    gruppen: () => [{ felder: FELDER }],
    speichern: (werte) => daten().cockpitWechselSetzen(id, werte),
    // Speaks of the setting that the store gave back, not of what was entered.
    meldung: ({ einstellung: { an, takt } }) =>
      an
        ? `Gespeichert. Das Cockpit wechselt alle ${taktText(takt)}.`
        : 'Gespeichert. Der Wechsel ist aus.',
    danach: () => cockpit,
  });
}
