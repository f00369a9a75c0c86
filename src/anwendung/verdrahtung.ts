import { anzeigeLesen } from '../kern/seiten/anzeige.ts';
import { hakenSetzen } from '../kern/seiten/haken.ts';
import { notfunkPruefen } from '../kern/seiten/notfunk.ts';
import { gpsNachSeite, gpsVorSeite } from '../kern/seiten/position.ts';
import { wegeSetzen } from '../kern/seiten/wegweiser.ts';
import { daten } from '../kern/seiten/zustand.ts';
import { verbrauchEinheitLesen } from '../komponenten/seiten/verbrauch.ts';
import { positionAenderungSatz } from '../logbuch/seiten/ereignis/positionAenderung.ts';
import { wege } from './wege.ts';

/** Hands the ground everything that it needs from above. Each list runs in its order. */
export function verdrahten(): void {
  wegeSetzen(wege);
  hakenSetzen({
    beimStart: [
      // TODO(cockpit): the hooks gpsVorAbgleich and gpsNeuHorcher
      // TODO(notfall): resume the watch and the person-over-board recording of this device
      // TODO(routen): the hook tempoLive
      // TODO(konto): the automatic timers of the synchronisation
      // TODO(notfall): the find-again and emergency checks
    ],
    zumLesen: [
      verbrauchEinheitLesen,
      () => anzeigeLesen(() => daten().geraetAnzeige()),
      notfunkPruefen,
    ],
    vorJederSeite: [
      gpsVorSeite,
      // TODO(cockpit): write out track, way and speed state, without waiting for them
      // TODO(konto): mark newly written positions for the next synchronisation run (abgleichSpurMerken)
      // TODO(routen): drop etaKtx, unless the page of an activity itself is next
      // TODO(cockpit): leave full screen, unless the person-over-board page is next
    ],
    nachJederSeite: [
      // TODO(notfall): a watch or a person-over-board recording keeps position watch and screen on
      gpsNachSeite,
      // TODO(cockpit): release the screen lock unless the page asked for it
    ],
    beiPosition: [
      // TODO(cockpit): track, speed state, way, manoeuvre, tacking
      // TODO(notfall): the track of a person over board, the watch
      // TODO(cockpit): the position line
      // TODO(routen): the line of the next waypoint of change
    ],
    beiPositionsfehler: [
      // TODO(cockpit): the position line
    ],
    // TODO(buch): hilfeKasten, the box with the context help
    verlaufZusatz: positionAenderungSatz,
  });
}
