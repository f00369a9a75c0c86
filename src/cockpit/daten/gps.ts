import { type Weg, wegGelesen, wegZusammen } from '../../karte/regeln/weg.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import * as Routen from '../../routen/regeln/routen/index.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import {
  fahrtGelesen,
  gpsFahrtId,
  gpsSpurId,
  spurGelesen,
  wegDokId,
} from '../regeln/gpsdokumente.ts';

/** Every write merges, so that a live state never overwrites what another window or device brought. */
const gpsDaten = abschnitt({
  async gpsSpurLesen(aktivitaetId: string): Promise<Routen.Spur> {
    return spurGelesen((await this.einstellungLesen(gpsSpurId(aktivitaetId)))?.spur);
  },

  async gpsSpurSpeichern(
    aktivitaetId: string,
    spur: Routen.Spur,
    { ersetzen = false } = {},
  ): Promise<void> {
    const id = gpsSpurId(aktivitaetId);
    await this.einstellungAendern(id, (bisher) => ({
      ...kopf(this, id, aktivitaetId),
      spur: bisher?.spur && !ersetzen ? Routen.spurZusammen(spurGelesen(bisher.spur), spur) : spur,
    }));
  },

  async gpsFahrtLesen(aktivitaetId: string): Promise<Fahrt.Stand> {
    return fahrtGelesen((await this.einstellungLesen(gpsFahrtId(aktivitaetId)))?.fahrt);
  },

  /** Gives what is stored now: another window may have closed the day meanwhile. */
  async gpsFahrtSpeichern(aktivitaetId: string, fahrt: Fahrt.Stand): Promise<Fahrt.Stand> {
    const id = gpsFahrtId(aktivitaetId);
    const gespeichert = await this.einstellungAendern(id, (bisher) => ({
      ...kopf(this, id, aktivitaetId),
      fahrt: Fahrt.zusammen(bisher?.fahrt && fahrtGelesen(bisher.fahrt), fahrt),
    }));
    return fahrtGelesen(gespeichert?.fahrt);
  },

  async gpsWegLesen(aktivitaetId: string): Promise<Weg> {
    return wegGelesen((await this.einstellungLesen(wegDokId(aktivitaetId)))?.weg);
  },

  async gpsWegSpeichern(aktivitaetId: string, weg: Weg): Promise<Weg> {
    const id = wegDokId(aktivitaetId);
    const gespeichert = await this.einstellungAendern(id, (bisher) => ({
      ...kopf(this, id, aktivitaetId),
      weg: bisher?.weg ? wegZusammen(bisher.weg, weg) : weg,
    }));
    return wegGelesen(gespeichert?.weg);
  },
});

type GpsDaten = typeof gpsDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GpsDaten {
    /** Writes out what the screen has recorded, before a synchronisation reads the documents. */
    gpsVorAbgleich?: () => Promise<void>;
    /** A synchronisation has written the GPS documents of this activity. */
    gpsNeuHorcher?: (aktivitaetId: string) => Promise<void>;
  }
}

function kopf(tuer: Daten, id: string, aktivitaetId: string) {
  return { id, aktivitaetId, geaendertAm: tuer.jetzt() };
}
