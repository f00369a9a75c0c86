/*
 * Opens the maps of a whole activity and of a single day. Both load their data and the map module
 * side by side, create the page, and then listen for positions. The map of an activity also takes
 * part in recording the way and the weather, and checks again after news whether recording
 * applies. The map of a day merely extends its copy of the way in memory.
 */
import { aktivitaetFehlt } from '../../aktivitaeten/seiten/krumen.ts';
import { wetterAutoPlanen } from '../../cockpit/seiten/automatik.ts';
import { cockpitGewaehlt } from '../../cockpit/seiten/cockpit.ts';
import { aufzeichnungVorbereiten } from '../../cockpit/seiten/gps/aufzeichnung.ts';
import { gpsTextKurz, kartenHorcher } from '../../cockpit/seiten/gps/karte.ts';
import { mitStatus, sichtbareEreignisse } from '../../cockpit/seiten/laden.ts';
import { reisekartenOptionen } from '../../cockpit/seiten/reisekarte.ts';
import { zielVeraltet, zielVorbereiten } from '../../cockpit/seiten/unterwegs.ts';
import { wetterMeldung } from '../../cockpit/seiten/wetter.ts';
import { wegPunkt } from '../../karte/regeln/weg.ts';
import { ablage } from '../../karte/seiten/ablage.ts';
import { bausteinLaden } from '../../karte/seiten/kartenansicht/index.ts';
import { kartenseite } from '../../karte/seiten/kartenseite.ts';
import { beiNeuem } from '../../kern/seiten/ablauf/zyklus.ts';
import { frischePosition, gpsFix, gpsHorchen } from '../../kern/seiten/geraet/position.ts';
import { bildschirmAn } from '../../kern/seiten/geraet/wachhalten.ts';
import { nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import type { LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import { tagAdresse } from '../../logbuch/seiten/krumen.ts';
import { stelleUnterwegs, wegAmTag } from '../../routen/regeln/unterwegs/stelle.ts';

/**
 * While the map of a running activity is open, way and weather are recorded as in the cockpit.
 * That of any other is only looked at: today's positions do not belong in last year's way.
 */
export async function seiteKarte(id: string): Promise<void> {
  // The module's result is not used, but it has to be loaded before kartenseite builds the map.
  const [logbuch] = await Promise.all([daten().logbuchLaden(id), bausteinLaden()]);
  if (!logbuch) return aktivitaetFehlt();
  const a = logbuch.aktivitaet;
  const [kd, zeichnetAuf, { minuten: wetterRhythmus }] = await Promise.all([
    daten().kartenDaten(logbuch),
    aufzeichnen(logbuch),
    daten().geraetWetterRhythmus(),
  ]);
  if (!kd.ok) return aktivitaetFehlt();
  const karte = kartenseite('Karte', kd.aktivitaet, {
    ...reisekartenOptionen(kd),
    vergangen: a.status === 'vorbei',
    // Sets the tab before going back, so that the activity opens with the cockpit.
    beiZurueck: () => reiterWahl.set(id, 'cockpit'),
  });
  // Without a map there is nothing to feed, so neither listeners nor weather are set up.
  if (!karte) return;
  gpsHorchen(kartenHorcher(karte, id));
  // One object shared with the weather automation; beiNeuem changes zeichnetAuf in place, so
  // whoever holds it sees the new value.
  const automatik = { id, ereignisse: sichtbareEreignisse(logbuch), wetterRhythmus, zeichnetAuf };
  wetterAutoPlanen(automatik, karte.element, (eintrag) => {
    karte.meldung(wetterMeldung(eintrag, true).text);
    karte.aktualisieren();
  });
  beiNeuem(async () => {
    // Marked as outdated first, because aufzeichnen prepares the destination again. If the logbook
    // can no longer be loaded, the one from opening the page serves.
    zielVeraltet();
    automatik.zeichnetAuf = await aufzeichnen((await daten().logbuchLaden(id)) ?? logbuch);
  });
}

/** Whether the way counts now: another device may have entered the departure. */
async function aufzeichnen(logbuch: LogbuchGeladen): Promise<boolean> {
  const a = logbuch.aktivitaet;
  // An activity not yet running still counts when its cockpit was chosen. Any other leaves before
  // recording is prepared or the screen is kept on.
  if (a.status !== 'laeuft' && !cockpitGewaehlt(a)) return false;
  const status = await daten().fahrzeugStatus(a.fahrzeug.id);
  const { zeichnetAuf } = await aufzeichnungVorbereiten(a, status);
  await zielVorbereiten(logbuch, mitStatus(status));
  bildschirmAn();
  return zeichnetAuf;
}

/** The plan of one day, and the own position on it. Nothing is recorded here. */
export async function seiteTagKarte(id: string): Promise<void> {
  const [kd] = await Promise.all([daten().tagKartenDaten(id), bausteinLaden()]);
  if (!kd.ok) return nichtGefunden('Tag nicht gefunden');
  const { id: aktivitaetId, welt } = kd.aktivitaet;
  // Replaced with each fix. The stelle function below reads the variable when called, so it works
  // with the latest way, limited to the day of this map.
  let weg = await daten().gpsWegLesen(aktivitaetId);
  const karte = kartenseite('Karte des Tages', kd.aktivitaet, {
    ablage: ablage(),
    kd,
    vergangen: kd.aktivitaet.status === 'vorbei',
    zurueck: tagAdresse(id),
    routeSeite: tagAdresse(id),
    gpsText: gpsTextKurz,
    stelle: ({ punkte }, position) =>
      stelleUnterwegs(punkte, wegAmTag(weg.punkte, kd.tagDatum), position, jetztMs()),
  });
  if (!karte) return;
  gpsHorchen(() => {
    // The way is extended before the position is handed on, so that a place worked out from it
    // already includes this fix.
    weg = wegPunkt(weg, gpsFix, welt);
    karte.position(frischePosition());
  });
}
