/*
 * Builds two forms around stopping an engine: one sets how long this device waits before it
 * proposes a stop time, the other corrects the stop time of a run that is already recorded. Both
 * load their start values first, save through `daten()`, and use one address for the breadcrumb,
 * the way back and the page after saving.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../../kern/seiten/formular/index.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Motoren from '../../regeln/motoren/index.ts';
import { motorenAdresse } from '../adressen.ts';
import { laufdauer } from '../schalter.ts';

/**
 * The limits in the label come from the rules, so the text follows when they change.
 */
const WARTEZEIT: Feld = {
  key: 'wartezeit',
  label: `Wartezeit in Minuten (${Motoren.WARTEZEIT_MIN} bis ${Motoren.WARTEZEIT_MAX})`,
  typ: 'ganzzahl',
};

/**
 * The keys must match the start values in `laufKorrigierenFormular`; the values go under these
 * names to `verbraucherLaufKorrigieren`.
 */
const STOPPZEIT: readonly Feld[] = [
  { key: 'datum', label: 'Gestoppt am', typ: 'datum' },
  { key: 'zeit', label: 'Uhrzeit', typ: 'zeit' },
];

export async function motorFrageFormular(fahrzeugId: string, aktivitaetId: string): Promise<void> {
  const { wartezeit } = await daten().geraetWartezeit();
  // Without a vehicle the form was opened from the settings, so the way back leads there, and the
  // breadcrumb below names the settings instead of the engines.
  const zurueck = fahrzeugId ? motorenAdresse(fahrzeugId, aktivitaetId) : '#/einstellungen/anzeige';
  const titel = 'Motorstopp-Frage';
  einfachFormular({
    titel,
    krumen: krumen([HAUPTMENUE, [fahrzeugId ? 'Motoren' : 'Einstellungen', zurueck], [titel]]),
    zurueck,
    intro: [
      absatz(
        `Bei Ankunft, Anlegen oder Anker werfen fragt die App: „${Motoren.FRAGE_TEXT}“ Läuft der Motor danach noch, schlägt sie nach der Wartezeit die Zeit der Ankunft als Stoppzeit vor, und du übernimmst sie oder sagst „Läuft weiter“.`,
      ),
      hilfe(
        `Die Wartezeit gilt nur für dieses Gerät. Ausgelöst wird die Frage nie von der Laufzeit des Motors, sondern immer von einem Ereignis am Ziel. Vorgabe: ${Motoren.WARTEZEIT_STANDARD} Minuten.`,
      ),
    ],
    werte: { wartezeit },
    gruppen: () => [{ felder: [WARTEZEIT] }],
    speichern: (werte) => daten().geraetWartezeitSetzen(werte['wartezeit']),
    // The number comes from the result of saving, not from the input. It is renamed because
    // `wartezeit` already holds the value loaded before the form opened.
    meldung: ({ wartezeit: minuten }) =>
      `Gespeichert. Die Frage kommt nach ${pluralisiert(minuten, 'Minute', 'Minuten')} mit dem Vorschlag der Stoppzeit.`,
    danach: () => zurueck,
  });
}

export async function laufKorrigierenFormular(
  id: string,
  fahrzeugId: string,
  aktivitaetId: string,
): Promise<void> {
  const { motoren, verbraucher } = await daten().schalterListen(fahrzeugId);
  // Runs are nested under their switches and do not carry a name themselves. Each is copied
  // together with `name` and `istMotor`, which the texts below need, and then sought by its own
  // id: two engines with three and two runs give five candidates. A run that the lists do not
  // contain counts as not found, even if its id was once valid.
  const lauf = [...motoren, ...verbraucher]
    .flatMap(({ laeufe, name, istMotor }) => laeufe.map((einer) => ({ ...einer, name, istMotor })))
    .find((einer) => einer.id === id);
  if (!lauf) return nichtGefunden('Lauf nicht gefunden');
  const zurueck = motorenAdresse(fahrzeugId, aktivitaetId);
  const titel = 'Stoppzeit korrigieren';
  einfachFormular({
    titel,
    krumen: krumen([HAUPTMENUE, ['Motoren', zurueck], [lauf.name], [titel]]),
    zurueck,
    intro: [
      absatz(
        `${lauf.name}: gestartet ${Hilfen.zeitpunkt(lauf.start)}, gestoppt ${Hilfen.zeitpunkt(lauf.stopp)} (${laufdauer(lauf.stunden)}).`,
      ),
      hilfe(
        `Trage ein, wann ${lauf.istMotor ? 'der Motor' : 'der Verbraucher'} wirklich gestoppt wurde. Der Zählerstand wird neu gerechnet. Der alte Stand bleibt im Verlauf des Zählers sichtbar.`,
      ),
    ],
    werte: { datum: Motoren.ortsdatum(lauf.stopp), zeit: Motoren.ortszeit(lauf.stopp) },
    gruppen: () => [{ felder: STOPPZEIT }],
    // The same call serves engines and consumers, since `lauf` may come from either list;
    // `istMotor` changes only the wording.
    speichern: (werte) => daten().verbraucherLaufKorrigieren(id, werte),
    // `stand` is read only when something changed. Saving the same time again gives the message
    // that nothing was altered.
    meldung: (ergebnis) =>
      ergebnis.geaendert
        ? `Stoppzeit korrigiert. Neuer Stand: ${Hilfen.zahlMit(ergebnis.stand, 'h')}.`
        : KEINE_AENDERUNG,
    danach: () => zurueck,
  });
}
