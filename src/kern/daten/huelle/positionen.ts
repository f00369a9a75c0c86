import { zahlOderNull } from '../../regeln/zahl.ts';
import {
  type Dienstfehler,
  type Dienstposition,
  type Pluginsuche,
  STANDORT_VERWEIGERT,
} from './plugins.ts';

/** Title and text of the notification that stands while positions are recorded. */
export const TITEL = 'Drovalin zeichnet auf';
export const MELDUNG =
  'Position und Kilometer werden aufgezeichnet, solange das Cockpit offen ist.';

/** A position as the whole application handles it: degrees, metres, metres per second. */
export interface Positionspunkt {
  readonly breite: number;
  readonly laenge: number;
  readonly genauigkeit: number | null;
  readonly geschwindigkeit: number | null;
  readonly kurs: number | null;
  /** The time of the fix in milliseconds since 1970. */
  readonly zeitMs: number | null;
}

export type BeiPunkt = (punkt: Positionspunkt) => void;
export type BeiPositionsfehler = (fehler: { readonly verweigert: boolean }) => void;

/** Positions that keep coming while the application is in the background or the screen is locked. */
export function positionen(plugin: Pluginsuche) {
  let laeuftGerade = false;
  let kennung: string | null = null;
  // Rises at every start and stop, so that late answers of an earlier start are recognised.
  let startnummer = 0;

  const dienst = () => plugin('Hintergrundposition');

  function verfuegbar(): boolean {
    return typeof dienst()?.beobachten === 'function';
  }

  function laeuft(): boolean {
    return laeuftGerade;
  }

  /** Completes with the watcher's identifier, or with null when a stop came in between. */
  async function starten(
    beiPunkt: BeiPunkt,
    beiFehler: BeiPositionsfehler,
  ): Promise<string | null> {
    const positionsdienst = dienst();
    if (!positionsdienst?.beobachten) throw new Error('kein Dauerdienst');
    if (laeuftGerade) return kennung;
    laeuftGerade = true;
    const nummer = ++startnummer;
    const gilt = () => nummer === startnummer;

    const empfangen = (position: Dienstposition | null, fehler?: Dienstfehler | null) => {
      if (!gilt()) return;
      if (fehler) return beiFehler({ verweigert: verweigert(fehler) });
      const gelesen = punkt(position);
      if (gelesen) beiPunkt(gelesen);
    };

    try {
      const neue = await positionsdienst.beobachten(
        {
          titel: TITEL,
          meldung: MELDUNG,
          erlaubnisErfragen: true,
          veraltete: false,
          mindestabstand: 0,
        },
        empfangen,
      );
      if (!gilt()) {
        beenden(neue);
        return null;
      }
      kennung = neue;
      return neue;
    } catch (fehler) {
      if (gilt()) {
        laeuftGerade = false;
        kennung = null;
        beiFehler({ verweigert: verweigert(fehler) });
      }
      throw fehler;
    }
  }

  function stoppen(): void {
    const bisherige = kennung;
    laeuftGerade = false;
    kennung = null;
    startnummer++;
    if (bisherige !== null) beenden(bisherige);
  }

  /** Opens the app's page in the Android settings, where a refused permission can be granted. */
  function einstellungen(): boolean {
    const positionsdienst = dienst();
    if (!positionsdienst?.einstellungenOeffnen) return false;
    still(async () => positionsdienst.einstellungenOeffnen?.());
    return true;
  }

  function beenden(alte: string): void {
    still(async () => dienst()?.beenden?.({ kennung: alte }));
  }

  return { verfuegbar, laeuft, starten, stoppen, einstellungen };
}

/** Reads a position of the service; without a place it is none. */
export function punkt(l: Partial<Dienstposition> | null | undefined): Positionspunkt | null {
  const breite = zahlOderNull(l?.latitude);
  const laenge = zahlOderNull(l?.longitude);
  if (breite === null || laenge === null) return null;
  return {
    breite,
    laenge,
    genauigkeit: zahlOderNull(l?.accuracy),
    geschwindigkeit: abNull(l?.speed),
    kurs: abNull(l?.bearing),
    zeitMs: zahlOderNull(l?.time),
  };
}

function abNull(wert: unknown): number | null {
  const gelesen = zahlOderNull(wert);
  return gelesen !== null && gelesen >= 0 ? gelesen : null;
}

function verweigert(fehler: unknown): boolean {
  return (fehler as Dienstfehler | null)?.code === STANDORT_VERWEIGERT;
}

/** Whether the service really ended or opened something changes nothing for the caller. */
function still(aufgabe: () => Promise<unknown>): void {
  aufgabe().catch(() => {});
}
