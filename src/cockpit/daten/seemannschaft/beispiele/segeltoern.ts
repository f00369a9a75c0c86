import { laufendeReise } from '../../../../anwendung/beispiele/reise.ts';
import { gelungen, idVon, neueTuer } from '../../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../../anwendung/beispiele/uhr.ts';
import type { DatenOptionen } from '../../../../kern/daten/daten.ts';
import type { Rohwerte } from '../../../../kern/regeln/werte.ts';

export const SEGELBOOT = 'segelboot-monohull';

/** A sailing boat on a trip of today, at noon and without a network. */
export async function segeltoern(
  holeJson: DatenOptionen['holeJson'] = () => Promise.reject(new Error('offline')),
) {
  const uhr = new Uhr();
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt, holeJson });
  const reise = await laufendeReise(tuer, { fahrzeugArt: SEGELBOOT });
  return {
    ...reise,
    uhr,
    tuer,
    einbauen: (art: string, bezeichnung: string, werte: Rohwerte = {}) =>
      idVon(tuer.komponenteAnlegen(reise.fahrzeugId, null, art, { bezeichnung, ...werte })),
    werteVon: async (id: string) => (await tuer.ereignisLaden(id))?.aktuell.werte,
    /** The tap on a manoeuvre at 045° and 2,5 m/s, and the answers to its questions. */
    async manoever(name: string, antworten?: Rohwerte, zeit?: string): Promise<string> {
      await tuer.segelArtenSichern();
      const id = await idVon(tuer.ereignisSchnell(reise.id, name, { zeit }));
      gelungen(await tuer.manoeverStarten(id, { kurs: 45, geschwindigkeit: 2.5 }));
      if (antworten) gelungen(await tuer.ereignisAblaufAusfuehren(id, antworten));
      return id;
    },
  };
}

/** What either service answers for the hour of noon. */
export function vorhersage(url: string): unknown {
  const time = [Date.parse(new Uhr().jetzt()) / 1000];
  if (url.includes('/marine')) return { hourly: { time, wave_height: [1.2] } };
  const wind = { wind_speed_10m: [14], wind_direction_10m: [225], wind_gusts_10m: [22] };
  return {
    hourly: { time, ...wind, pressure_msl: url.includes('hourly=pressure_msl,') ? [1013.2] : [] },
  };
}
