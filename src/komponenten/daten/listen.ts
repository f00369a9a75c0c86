import { abschnitt } from '../../kern/daten/daten.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import type { Listeneintrag } from '../regeln/offeneListe.ts';
import * as Versorgung from '../regeln/versorgung/index.ts';

/** The open lists of features, units, substances and voltages. */
const listenDaten = abschnitt({
  async merkmaleListe(): Promise<Listeneintrag<Komponenten.Merkmal>[]> {
    return Komponenten.merkmaleListe(await this.einstellungLesen(Komponenten.MERKMALE_DOK));
  },

  async einheitenListe(): Promise<Listeneintrag[]> {
    return Komponenten.einheitenListe(await this.einstellungLesen(Komponenten.EINHEITEN_DOK));
  },

  async stoffeListe(): Promise<Versorgung.Stoff[]> {
    return Versorgung.stoffeListe(await this.einstellungLesen(Versorgung.STOFFE_DOK));
  },

  async spannungenListe(): Promise<Versorgung.Spannung[]> {
    return Versorgung.spannungenListe(await this.einstellungLesen(Versorgung.SPANNUNGEN_DOK));
  },

  async stoffDichte(label: unknown): Promise<number | null> {
    return Versorgung.stoffDichte(await this.einstellungLesen(Versorgung.STOFFE_DOK), label);
  },
});

type ListenDaten = typeof listenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ListenDaten {}
}
