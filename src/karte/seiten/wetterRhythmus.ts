/*
 * Provides the settings block for weather and map, and the form that sets how often this device
 * fetches the weather by itself. The form reads the stored interval in minutes, offers it as text
 * among the fixed choices, and hands the chosen text to the data door. The message after saving is
 * made from what the door returns, not from the input.
 */
import type { Feld } from '../../kern/regeln/feld.ts';
import { absatz, block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { WEG_ANZEIGE } from '../../kern/seiten/einstellungenSeite.ts';
import { einfachFormular } from '../../kern/seiten/formular/index.ts';
import { HAUPTMENUE } from '../../kern/seiten/krumen.ts';
import { krumen } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { RHYTHMEN } from '../regeln/karte/index.ts';

/**
 * Serves as breadcrumb, as the way back and as the target after saving, so all three lead to the
 * same page.
 */
const EINSTELLUNG = '#/einstellungen/wetter';

/**
 * The form works with texts, so the minutes are turned into strings here. The start value below is
 * converted in the same way, otherwise it would match no choice.
 */
const RHYTHMUS: Feld = {
  key: 'rhythmus',
  label: 'Wie oft',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: RHYTHMEN.map(({ wert, label }) => ({ wert: `${wert}`, label })),
};

export function wetterKartenBlock(): HTMLElement {
  return block(
    'Wetter und Karte',
    hilfe(
      'Im Cockpit holt „Wetter“ das Wetter am Standort. Es kann auch im Rhythmus automatisch geholt werden. Karten für unterwegs holst du je Aktivität unter „Karte“, „Offline-Karte“.',
    ),
    knopfreihe(verweis('Wetter im Rhythmus einstellen', '#/wetterrhythmus')),
  );
}

export async function wetterRhythmusFormular(): Promise<void> {
  const { minuten } = await daten().geraetWetterRhythmus();
  const titel = 'Wetter im Rhythmus';
  einfachFormular({
    titel,
    krumen: krumen([
      HAUPTMENUE,
      ['Einstellungen', '#/einstellungen'],
      ...WEG_ANZEIGE,
      ['Wetter und Karten', EINSTELLUNG],
      [titel],
    ]),
    zurueck: EINSTELLUNG,
    intro: [
      absatz(
        'Das Wetter lässt sich im Cockpit mit „Wetter“ von Hand holen. Hier stellst du ein, dass die App es zusätzlich selbst holt und als Eintrag „Wetter“ ins Logbuch schreibt, mit Datum, Uhrzeit und Position. Im selben Rhythmus speichert die App auch die Geschwindigkeitswerte (aktuell, Ø fahrend, Ø Tag) als Eintrag „Geschwindigkeit“. Das ist der eine Rhythmus für alle automatischen Einträge im Logbuch.',
      ),
      hilfe(
        'Das passiert nur, solange das Cockpit oder die Karte offen ist, das Fahrzeug in Fahrt ist und das Gerät GPS und Netz hat. Ein Browser holt im Hintergrund nichts. Beim Wetter wird ohne Netz nichts gespeichert und frühestens nach 10 Minuten neu versucht, die Geschwindigkeit braucht kein Netz. Die Einstellung gilt nur für dieses Gerät.',
      ),
    ],
    werte: { rhythmus: `${minuten}` },
    gruppen: () => [{ felder: [RHYTHMUS] }],
    speichern: ({ rhythmus }) => daten().geraetWetterRhythmusSetzen(rhythmus),
    // Zero minutes means switched off and gets its own sentence, so `wieOft` is called only with a
    // positive number.
    meldung: (gespeichert) =>
      gespeichert.minuten > 0
        ? `Gespeichert. Das Wetter wird im Cockpit ${wieOft(gespeichert.minuten)} geholt.`
        : 'Gespeichert. Das Wetter wird nicht automatisch geholt, und es gibt keine Zwischenwerte der Geschwindigkeit. Der Tageswert kommt weiter beim Tagesabschluss.',
    danach: () => EINSTELLUNG,
  });
}

/**
 * Whole hours are given in hours, everything else in minutes: 60 gives „jede Stunde“, 120 „alle 2
 * Stunden“, 90 „alle 90 Minuten“.
 */
function wieOft(minuten: number): string {
  if (minuten === 60) return 'jede Stunde';
  return minuten % 60 === 0 ? `alle ${minuten / 60} Stunden` : `alle ${minuten} Minuten`;
}
