/*
 * Connects the ground layer of the pages with the subsystems built on it. Routes and hooks are
 * handed over here, so the ground can call the subsystems without importing them. Most hooks are
 * only registered and run later, at the moment their list is named after.
 */
import { hilfeKasten } from '../buch/seiten/handbuch/hilfekasten.ts';
import { anBordPruefen, nichtVonLand, nurAnBord } from '../cockpit/seiten/gps/anBord.ts';
import {
  aufzeichnungNachSeite,
  aufzeichnungVorSeite,
  gpsAbgleichHaken,
  gpsFahrtPunkt,
  gpsSpurPunkt,
  gpsWegPunkt,
} from '../cockpit/seiten/gps/aufzeichnung.ts';
import { gpsZeichnen } from '../cockpit/seiten/live/zeichnen.ts';
import { cockpitNachSeite, cockpitVorSeite } from '../cockpit/seiten/nebenseiten.ts';
import { kreuzGpsPunkt } from '../cockpit/seiten/seemannschaft/kreuzen/lauf.ts';
import { manoeverPunkt } from '../cockpit/seiten/seemannschaft/manoever/lauf.ts';
import { unterwegsHaken, zielVorSeite } from '../cockpit/seiten/unterwegs.ts';
import { schreibschutzLesen } from '../freigaben/seiten/schreibschutz.ts';
import { hakenSetzen } from '../kern/seiten/ablauf/haken.ts';
import { anzeigeLesen } from '../kern/seiten/anzeige.ts';
import { gpsNachSeite, gpsVorSeite } from '../kern/seiten/geraet/position.ts';
import * as Vollbild from '../kern/seiten/geraet/vollbild.ts';
import { bildschirmNachSeite, bildschirmVorSeite } from '../kern/seiten/geraet/wachhalten.ts';
import { istSuchseite, notfunkPruefen } from '../kern/seiten/notfunk.ts';
import { wegeSetzen } from '../kern/seiten/wegweiser.ts';
import { daten } from '../kern/seiten/zustand.ts';
import { verbrauchEinheitLesen } from '../komponenten/seiten/verbrauch.ts';
import { autoStarten } from '../konto/seiten/automatik.ts';
import { positionAenderungSatz } from '../logbuch/seiten/ereignis/positionAenderung.ts';
import { mobAufnehmen, mobGpsPunkt, mobNachSeite } from '../notfall/seiten/mob/lauf.ts';
import { notrufStarten } from '../notfall/seiten/notruf/pruefen.ts';
import { wacheBeiStart, wacheNachSeite, wachePunkt } from '../notfall/seiten/wache/lauf.ts';
import { wiederfindenStarten } from '../notfall/seiten/wiederfinden/banner.ts';
import { wege } from './wege.ts';

/** Hands the ground everything that it needs from above. Each list runs in its order. */
export function verdrahten(): void {
  // `fuehrtHin` answers from these routes, so they have to be set before a page asks which of its
  // links lead somewhere.
  wegeSetzen(wege);
  // Calls to `daten()` sit inside functions so that they happen when a hook runs, not during
  // wiring. Before each page, full screen is switched off unless the search page is next. For a
  // position, `anBordPruefen` comes ahead of the points wrapped in `nurAnBord` and `nichtVonLand`;
  // `mobGpsPunkt` and `wachePunkt` are registered without such a wrapper. `gpsZeichnen` stands
  // last, after the steps that take in the point, and is also the one hook for a position error.
  hakenSetzen({
    beimStart: [gpsAbgleichHaken, wacheBeiStart, mobAufnehmen, unterwegsHaken],
    nachErsterSeite: [
      autoStarten,
      notrufStarten,
      wiederfindenStarten,
      () => daten().nachUpdateVorauslesen(),
    ],
    zumLesen: [
      verbrauchEinheitLesen,
      schreibschutzLesen,
      () => anzeigeLesen(() => daten().geraetAnzeige()),
      () => notfunkPruefen(() => daten().notrufeEinstellung()),
    ],
    vorJederSeite: [
      gpsVorSeite,
      bildschirmVorSeite,
      cockpitVorSeite,
      aufzeichnungVorSeite,
      () => daten().abgleichSpurMerken(),
      zielVorSeite,
      (teile) => istSuchseite(teile) || Vollbild.aus(),
    ],
    nachJederSeite: [
      wacheNachSeite,
      mobNachSeite,
      gpsNachSeite,
      bildschirmNachSeite,
      cockpitNachSeite,
      aufzeichnungNachSeite,
    ],
    beiPosition: [
      anBordPruefen,
      ...[gpsSpurPunkt, gpsFahrtPunkt, gpsWegPunkt].map(nurAnBord),
      ...[manoeverPunkt, kreuzGpsPunkt].map(nichtVonLand),
      mobGpsPunkt,
      wachePunkt,
      gpsZeichnen,
    ],
    beiPositionsfehler: [gpsZeichnen],
    hilfeKasten,
    verlaufZusatz: positionAenderungSatz,
  });
}
