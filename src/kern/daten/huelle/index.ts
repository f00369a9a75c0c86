import { base64Von, dateien, dateiname } from './dateien.ts';
import { gemerkt, istHuelle as istHuelleIn, pluginsuche, type Umgebung } from './plugins.ts';
import { MELDUNG, positionen, punkt, TITEL } from './positionen.ts';
import { push } from './push.ts';
import { strom as stromdienst } from './strom.ts';
import { waechter as waechterdienst } from './waechter.ts';

export type { Ausgabeinhalt, Ausgabemodus } from './dateien.ts';
export type { Positionspunkt } from './positionen.ts';
export type { Pushergebnis } from './push.ts';
export type { Stromstand } from './strom.ts';
export { base64Von, dateiname, MELDUNG, punkt, TITEL, type Umgebung };

/**
 * The bridge to the Android shell, the only place that talks to its plugins. In a browser every
 * question for a facility answers no, and the callers keep to the browser's own ways.
 */
export function erzeugen(umgebung: Umgebung) {
  const jedesMal = pluginsuche(umgebung);
  const einmal = gemerkt(jedesMal);
  return {
    istHuelle: () => istHuelleIn(umgebung),
    ...positionen(einmal),
    punkt,
    ...dateien(einmal),
    dateiname,
    base64Von,
    ...push(einmal),
    ...stromdienst(einmal, jedesMal),
    waechter: waechterdienst(einmal),
    systemleisten: () => einmal('Systemleisten'),
  };
}

/** The bridge of this page. */
export const {
  istHuelle,
  verfuegbar,
  laeuft,
  starten,
  stoppen,
  einstellungen,
  dateienVerfuegbar,
  dateiAusgeben,
  textTeilen,
  pushVerfuegbar,
  pushErlaubnis,
  pushToken,
  strom,
  wachHalten,
  akkuEingeschraenkt,
  akkuEinstellungen,
  waechter,
  systemleisten,
} = erzeugen(globalThis as Umgebung);
