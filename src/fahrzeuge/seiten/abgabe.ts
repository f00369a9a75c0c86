import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import { absatz, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import type { Fahrzeug } from '../regeln/fahrzeug.ts';
import { fahrzeugAdresse } from './krumen.ts';

/**
 * What pages call the reason of a give-away. The choice reads otherwise on purpose: „Anderer Grund“
 * is an answer, but no word for a vehicle that is gone.
 */
export const GRUND_WORT: ReadonlyMap<string, string> = new Map([
  ['verkauft', 'Verkauft'],
  ['verschenkt', 'Verschenkt'],
  ['verschrottet', 'Verschrottet'],
  ['sonstiges', 'Abgegeben'],
  ['leihende', 'Leihe beendet'],
]);

/** Such as „verkauft am 03.11.2026“. */
export function abgabeSatz({ grund, datum }: { grund: string; datum: string }): string {
  return `${grundWort(grund).toLowerCase()} am ${Hilfen.datum(datum)}`;
}

/** What became of a vehicle, or where it came from; nothing for any other one. */
export function abgabeBanner({ id, abgabe, uebernommen }: Fahrzeug): HTMLElement | null {
  if (abgabe) {
    const uebergabe = verweis('Übergabe: Datei und PDF', fahrzeugAdresse(id, 'uebergabe'));
    return warnkarte(
      'warnung',
      `${grundWort(abgabe.grund)} am ${Hilfen.datum(abgabe.datum)}`,
      absatz(
        'Dieses Fahrzeug ist abgegeben. Es steht nicht mehr in den Auswahllisten und lässt sich nicht mehr planen oder ändern.',
        uebergabe &&
          ' Du kannst alles lesen, die Übergabedatei und das PDF erzeugen oder das Fahrzeug wieder aktiv setzen.',
      ),
      abgabe.notiz && absatz(`Notiz: ${abgabe.notiz}`),
      knopfreihe(uebergabe),
    );
  }
  if (!uebernommen) return null;
  const am = Hilfen.datum(lokalesDatum(uebernommen.am));
  const frueher = abgabeSatz({ grund: uebernommen.grund, datum: uebernommen.abgabeDatum });
  return h('p', {
    class: 'hinweis',
    text: `Übernommen am ${am} von einem früheren Besitzer (${frueher}). Die technische Historie davor gehört zu diesem Fahrzeug.`,
  });
}

export function grundWort(grund: string): string {
  return GRUND_WORT.get(grund) ?? 'Abgegeben';
}
