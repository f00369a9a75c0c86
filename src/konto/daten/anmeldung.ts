import { abschnitt } from '../../kern/daten/daten.ts';

const anmeldungDaten = abschnitt({
  /** Only while it is not can a page promise that something stays on the device. */
  async istAngemeldet(): Promise<boolean> {
    return !!(await this.rcGeraet()).kontoToken;
  },
});

type AnmeldungDaten = typeof anmeldungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnmeldungDaten {}
}
