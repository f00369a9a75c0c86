/*
 * Gathers what the map of one activity shows and keeps the choice of what is to be seen on it. The
 * map data come in three steps, because the route view needs the loaded activity and the weather
 * needs the route view. The choice lives in settings documents, a general one and one for each
 * activity that has its own; reading combines both, and writing goes to the one or the other. A
 * missing logbook or a failed route view ends in a refusal.
 */
import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { type Absage, absage } from '../../kern/regeln/ergebnis.ts';
import type { LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import {
  type Kartendaten,
  kartenaktivitaet,
  kartenereignisse,
  kartenorte,
  kartenroute,
  kartenwetter,
} from '../regeln/kartendaten.ts';
import * as KartenEreignisse from '../regeln/kartenEreignisse.ts';

const { DOK_GENERELL, dokJeAktivitaet, dokument, lesen, standard, wirksam } = KartenEreignisse;

const kartenDaten = abschnitt({
  /** The weather is that of a departure so many minutes later. Who has the logbook hands it in. */
  async kartenDaten(reise: string | LogbuchGeladen, versatzMin = 0): Promise<Kartendaten | Absage> {
    const id = typeof reise === 'string' ? reise : reise.aktivitaet.aktivitaet.id;
    // A logbook that was handed in passes through Promise.all unchanged and is not loaded again.
    // The other three reads need no more than the id, so they can run beside it.
    const [logbuch, weg, orte, wahl] = await Promise.all([
      typeof reise === 'string' ? this.logbuchLaden(reise) : reise,
      this.gpsWegLesen(id),
      this.mitVerlaufListe('orte', 'ort'),
      this.kartenWahl(id),
    ]);
    if (!logbuch) return absage({ allgemein: NICHT_GEFUNDEN });
    const a = logbuch.aktivitaet;
    const ansicht = await this.routeAnsicht(a);
    if (!ansicht.ok) return ansicht;
    // Weather is optional: if it fails, the map still comes, with null in its place, unlike a
    // failed route view, which refuses the whole.
    const wetter = await this.wetterStand(ansicht, versatzMin);
    return {
      ok: true,
      aktivitaet: kartenaktivitaet(a),
      route: ansicht.route && kartenroute(ansicht.route),
      planOrte: kartenorte(a, orte),
      ereignisse: kartenereignisse(logbuch.abschnitte, a.fahrzeug.welt),
      weg,
      wahl,
      wetter: wetter.ok ? kartenwetter(wetter) : null,
    };
  },

  async kartenWahl(aktivitaetId?: string | null): Promise<KartenEreignisse.Kartenwahl> {
    const [allgemeines, eigenes] = await Promise.all([
      this.einstellungLesen(DOK_GENERELL),
      aktivitaetId ? this.einstellungLesen(dokJeAktivitaet(aktivitaetId)) : null,
    ]);
    const generell = lesen(allgemeines) ?? standard();
    // Only an explicit false switches the activity's own document off. Without that field it is
    // still read as a choice of its own.
    const aktivitaet = eigenes?.['eigene'] === false ? null : lesen(eigenes);
    return { generell, aktivitaet, eigene: !!aktivitaet, wirksam: wirksam(generell, aktivitaet) };
  },

  async kartenWahlAktivitaet(id: string, wahl: KartenEreignisse.Wahl): Promise<{ ok: true }> {
    await this.einstellungSchreiben(dokument(dokJeAktivitaet(id), wahl, id, this.jetzt()));
    return { ok: true };
  },

  /** The activity follows it from then on. No document can be deleted, so its own is emptied. */
  async kartenWahlGenerell(wahl: KartenEreignisse.Wahl, id?: string | null): Promise<{ ok: true }> {
    // The general choice is written first. Should the second write fail, the activity merely keeps
    // its own choice.
    await this.einstellungSchreiben(dokument(DOK_GENERELL, wahl, null, this.jetzt()));
    if (id) {
      const leer = dokument(dokJeAktivitaet(id), { aus: [], seezeichen: null }, id, this.jetzt());
      // The mark comes after the spread so that nothing in the document can override it. Reading
      // relies on it to tell an emptied document from a choice that hides nothing.
      await this.einstellungSchreiben({ ...leer, eigene: false });
    }
    return { ok: true };
  },
});

type KartenDaten = typeof kartenDaten;
/**
 * Adds the methods to the shared type, so that other sections can call them through this. It has
 * no effect at run time.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KartenDaten {}
}
