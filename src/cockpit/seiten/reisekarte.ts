/** The map of a trip under way, as its own page and in the rotation of the cockpit. */
import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import type { Kartendaten } from '../../karte/regeln/kartendaten.ts';
import { ablage } from '../../karte/seiten/ablage.ts';
import type { Kartenoptionen } from '../../karte/seiten/kartenansicht/index.ts';
import { kartenWahlSpeichern } from '../../karte/seiten/kartenWahl.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { gpsWeg } from './gps/aufzeichnung.ts';
import { gpsTextKurz } from './gps/karte.ts';
import { stelleAufRoute } from './unterwegs.ts';
import { wetterHolen, wetterMeldung } from './wetter.ts';

/**
 * Bundles what the map view needs for one trip. The functions in it ask again on each call, so an
 * open map can follow the trip without being built anew.
 */
export function reisekartenOptionen(gelesen: Kartendaten): Kartenoptionen {
  const kd = mitLiveWeg(gelesen);
  const { id } = kd.aktivitaet;
  return {
    ablage: ablage(),
    kd,
    wahlSpeichern: kartenWahlSpeichern(id),
    zurueck: aktivitaetAdresse(id),
    offline: aktivitaetAdresse(id, 'karte/offline'),
    routeSeite: aktivitaetAdresse(id, 'route'),
    gpsText: gpsTextKurz,
    // The recorded way is fetched at each call because it grows while the map is open; `kd.weg` is
    // as old as these options and only steps in when nothing is recorded for this trip.
    stelle: (route, position) => stelleAufRoute(route, gpsWeg.von(id) ?? kd.weg, position),
    // A success is cut down to its text, a refusal is handed on unchanged.
    wetterJetzt: async () => {
      const eintrag = await wetterHolen(id);
      return eintrag.ok ? { ok: true, text: wetterMeldung(eintrag).text } : eintrag;
    },
    wetterNeu: async (versatzMin) => {
      const stand = await daten().wetterStand(id, versatzMin);
      return stand.ok ? stand : null;
    },
    // The live way is laid over the reloaded data too, or a reload would put the older stored way
    // back on the map.
    neuLaden: async () => {
      const neu = await daten().kartenDaten(id);
      return neu.ok ? mitLiveWeg(neu) : null;
    },
  };
}

/** The way that is being recorded is newer than the stored one. */
function mitLiveWeg(kd: Kartendaten): Kartendaten {
  // Makes a shallow copy, so the data passed in keeps its stored way.
  return { ...kd, weg: gpsWeg.von(kd.aktivitaet.id) ?? kd.weg };
}
