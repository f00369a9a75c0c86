/*
 * Has a road route worked out by the account service and files it as a route of the activity. The
 * sending step checks what can be checked on the device, sends the request and reads the answer;
 * it serves the activity here and takes any other plan of the same shape. Only an answer that was
 * readable goes on to the import, so the steps before it leave the stored routes alone.
 */
import { IST_STORNIERT } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import {
  type Fehlerart,
  gescheitert,
  type Planbericht,
  type Planergebnis,
} from '../regeln/geplant.ts';
import { type Planantwort, planantwortAus, planname } from '../regeln/planantwort.ts';
import { KEINE_PLANUNG, type Planung, type Strassenplanung } from '../regeln/planung.ts';
import { routeFehler } from '../regeln/route.ts';
import { gpx } from '../regeln/routen/index.ts';

/**
 * Other codes, and failures without a code, count as trouble with the network.
 */
const ART_NACH_STATUS: Readonly<Record<number, Fehlerart>> = {
  401: 'anmeldung',
  404: 'keine-route',
};

/** Road routes are planned by the account service. When anything fails, nothing is stored. */
const planenDaten = abschnitt({
  async routePlanen(
    aktivitaetId: string,
  ): Promise<Planergebnis<Planbericht & { id: string; name: string; punkte: number }>> {
    const ansicht = await this.routeAnsicht(aktivitaetId);
    if (!ansicht.ok) return ansicht;
    // A cancelled activity is turned away before anything is sent.
    if (ansicht.aktivitaet.storniert) return routeFehler(IST_STORNIERT);
    const geplant = await this.planungSenden(ansicht.planung);
    if (!geplant.ok) return geplant;
    const { start, ziel, fehlend } = geplant.planung;
    const { punkte, laengeKm, dauerMin, warnungen } = geplant.antwort;
    // The points are written as GPX so that a planned route takes the same import as a file that
    // was read in.
    const text = gpx(planname(start?.name, ziel?.name), punkte);
    const route = await this.routeImportieren(aktivitaetId, text, 'Planung.gpx', {
      quelle: 'here',
      warnungen,
      geplantAm: this.jetzt(),
      dauerMin,
      fehlendeAngaben: fehlend,
    });
    if (!route.ok) return route;
    // The length of the service goes before the one measured at the import. A duration of 0 is
    // reported as null, since || also replaces 0.
    return {
      ...{ ok: true, id: route.id, name: route.name, punkte: route.punkte, warnungen, fehlend },
      laengeKm: laengeKm ?? route.laengeKm,
      dauerMin: dauerMin || null,
    };
  },

  /** Asks for the route of an activity or of a day. */
  async planungSenden(
    planung: Planung,
  ): Promise<Planergebnis<{ planung: Strassenplanung; antwort: Planantwort }>> {
    // Two refusals: either planning is out of the question here, or it is possible but details are
    // wrong or missing, and then all the messages are joined into one.
    if (!planung.moeglich) return routeFehler(planung.grund ?? KEINE_PLANUNG);
    if (!planung.anfrage) return routeFehler(planung.fehler.join(' '));
    // Token and address are both required, and the check comes before the request, so nothing
    // leaves the device without them.
    const { kontoToken, kontoEmail } = await this.rcGeraet();
    if (!kontoToken || !kontoEmail) {
      return gescheitert(
        'anmeldung',
        'Die Routenplanung läuft über dein Drovalin-Konto. Melde dich zuerst an.',
      );
    }
    const gesendet = await this.kontoSenden('POST', '/route/planen', planung.anfrage);
    // A missing status becomes 0, which is not in the table: 0 and 500 both give "netz", while 401
    // gives "anmeldung".
    if (!gesendet.ok)
      return gescheitert(ART_NACH_STATUS[gesendet.status ?? 0] ?? 'netz', gesendet.fehler);
    // The answer is read against the start and goal that were asked for; if it yields nothing, the
    // failure is put down to the service.
    const antwort = planantwortAus(gesendet.json['route'], planung.start, planung.ziel);
    if (antwort) return { ok: true, planung, antwort };
    return gescheitert(
      'dienst',
      'Die Antwort des Dienstes war nicht lesbar. Es wurde nichts gespeichert.',
    );
  },
});

type PlanenDaten = typeof planenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PlanenDaten {}
}
