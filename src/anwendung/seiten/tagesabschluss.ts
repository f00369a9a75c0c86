/*
 * Shows the form that closes a day and carries out what follows from saving it. The form starts
 * with the stored values; on saving, the GPS recording is secured first, then the closing is
 * stored, and only after that come the map picture and the speed entry. The outcome of the speed
 * entry travels back with the result into the message.
 */
import { fahrtNeuLesen, gpsFahrt } from '../../cockpit/seiten/gps/aufzeichnung.ts';
import { ablage } from '../../karte/seiten/ablage.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { absatz } from '../../kern/seiten/bloecke.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../kern/seiten/formular/index.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import { nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Tag } from '../../logbuch/regeln/geladen.ts';
import { logbuchKrumen, tagAdresse, tagKrume } from '../../logbuch/seiten/krumen.ts';

/**
 * The keys match those in `werte` below, which fill the fields at the start.
 */
const FELDER: readonly Feld[] = [
  {
    key: 'zielTatsaechlich',
    label: 'Tatsächliches Ziel',
    typ: 'text',
    hilfe: 'Zum Beispiel „Zadar, Stadthafen“.',
  },
  { key: 'abschlussNotiz', label: 'Notiz zum Tag', typ: 'text' },
];

/** The end of a day: where it really led, and with it the day's speed entry and map picture. */
export async function abschlussFormular(id: string): Promise<void> {
  const geladen = await daten().abschnittLaden(id);
  if (!geladen) return nichtGefunden('Tag nicht gefunden');
  const { abschnitt, aktivitaet } = geladen;
  // `nach` is the planned destination; it appears only in the introduction and is not edited here.
  const { zielTatsaechlich, abschlussNotiz, nach } = abschnitt.aktuell.werte;
  const titel = 'Tagesabschluss';
  einfachFormular({
    titel,
    krumen: logbuchKrumen(aktivitaet, [tagKrume(abschnitt), [titel]]),
    zurueck: tagAdresse(id),
    intro: [
      absatz('Am Ende des Tages: wo seid ihr wirklich angekommen, und was soll im Logbuch stehen?'),
      nach && absatz(`Geplant war: ${nach}.`),
    ],
    werte: { zielTatsaechlich, abschlussNotiz },
    gruppen: () => [{ felder: FELDER }],
    speichern: (werte) => abschliessen(abschnitt, werte),
    // `geschwindigkeit` is either empty or a sentence with a leading blank, so it can be appended
    // as it is. It may also follow the message that nothing was changed.
    meldung: ({ geaendert, geschwindigkeit }) =>
      (geaendert
        ? 'Tagesabschluss gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.'
        : KEINE_AENDERUNG) + geschwindigkeit,
    danach: () => tagAdresse(id),
  });
}

async function abschliessen({ objekt, aktuell }: Tag, werte: Rohwerte) {
  // Awaited before anything else: if this fails, the closing is not stored either.
  await gpsFahrt.ganzSichern();
  // `aktuell` is the state the form was opened with, not one read again at saving.
  const ergebnis = await daten().tagesabschlussSpeichern(objekt.id, werte, aktuell);
  // A refused closing goes back to the form unchanged, and neither the picture nor the speed entry
  // is started.
  if (!ergebnis.ok) return ergebnis;
  // Nobody waits for the picture: the travel book draws one that is missing.
  daten()
    .kartenbildErzeugen(objekt.aktivitaetId, objekt.id, { ablage: ablage() })
    .catch(() => {});
  // The closing is stored by now; without the speed entry the message just says nothing of it.
  const geschwindigkeit = await daten()
    .fahrtTagAbschliessen(objekt.id, { position: frischePosition() })
    .then(
      (fahrt) =>
        fahrt.ok && fahrt.geschrieben ? ' Die Geschwindigkeit des Tages steht im Logbuch.' : '',
      () => '',
    )
    .finally(fahrtNeuLesen);
  // Adds the sentence for the message to the result. `fahrtNeuLesen` has run by now, whether the
  // speed entry succeeded or not.
  return { ...ergebnis, geschwindigkeit };
}
