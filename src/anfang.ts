// What the start page needs: its route, and the sections of the data door that it asks.
import { seiteStart } from './anwendung/seiten/startseite.ts';
import './fahrzeuge/daten/fahrzeuge.ts';
import './fahrzeuge/daten/fahrzeugarten.ts';
import './kern/daten/einstellungen.ts';
import './kern/daten/platz.ts';
import './kern/daten/pruefung.ts';
import './kern/daten/start.ts';
import { hakenSetzen } from './kern/seiten/ablauf/haken.ts';
import { notfunkPruefen } from './kern/seiten/notfunk.ts';
import { weg, wegeSetzen } from './kern/seiten/wegweiser.ts';
import { daten } from './kern/seiten/zustand.ts';
import './notfall/daten/notfunk/einstellung.ts';

/** The whole program wires itself anew when it comes. */
export function anfangVerdrahten(): void {
  wegeSetzen([weg('', seiteStart)]);
  hakenSetzen({ zumLesen: [() => notfunkPruefen(() => daten().notrufeEinstellung())] });
}
