/*
 * Collects what the view of an activity's route needs and hands it to the rules, which build the
 * view. The reads run in two rounds, because the vehicle and the change point document can be
 * looked up only once the activity and its routes are known.
 */
import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Absage } from '../../kern/regeln/ergebnis.ts';
import { gueltigeRoute, type Routenansicht, routeAnsichtBauen } from '../regeln/ansicht.ts';
import { routeFehler } from '../regeln/route.ts';
import type { Livetempo } from '../regeln/routen/index.ts';
import { wechselpunktangaben, wechselpunktDokId } from '../regeln/wechselpunktdokument.ts';

const routenansichtDaten = abschnitt({
  /** Whoever has loaded the activity already hands it in. */
  async routeAnsicht(reise: string | AktivitaetGeladen): Promise<Routenansicht | Absage> {
    const aktivitaetId = typeof reise === 'string' ? reise : reise.aktivitaet.id;
    // Promise.all lets a plain value through, so an activity that was handed in costs no second
    // read.
    const [a, routen, orte] = await Promise.all([
      typeof reise === 'string' ? this.aktivitaetLaden(reise) : reise,
      this.routenListe(aktivitaetId),
      this.mitVerlaufListe('orte', 'ort'),
    ]);
    if (!a) return routeFehler(NICHT_GEFUNDEN);
    // Only on water is a route picked here. On land this stays null, so no change point document
    // is read and the view gets null for it.
    const aufDemWasser = a.fahrzeug.welt === 'wasser' ? gueltigeRoute(routen) : null;
    const [fahrzeug, dok] = await Promise.all([
      this.fahrzeugLaden(a.fahrzeug.id),
      aufDemWasser && this.einstellungLesen(wechselpunktDokId(aufDemWasser.objekt.id)),
    ]);
    return routeAnsichtBauen(a, {
      routen,
      orte,
      fahrzeug: fahrzeug?.aktuell.werte ?? {},
      live: this.tempoLive?.(aktivitaetId) ?? null,
      wechselpunkte: aufDemWasser && wechselpunktangaben(dok),
    });
  },
});

type RoutenansichtDaten = typeof routenansichtDaten;
/**
 * The optional tempoLive is called with ?. and falls back to null, so the view also works before
 * it is set.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RoutenansichtDaten {
    /** What this device measures under way; the screen layer sets it at start-up. */
    tempoLive?: (aktivitaetId: string) => Livetempo;
  }
}
