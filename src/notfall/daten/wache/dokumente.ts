import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Wachdokument } from '../../regeln/wache/index.ts';

const wachdokumenteDaten = abschnitt({
  /** Of all devices of the account, also those that have ended. */
  async wachenDokumente(): Promise<Wachdokument[]> {
    const alle = await this.speicher.woBeginnt('einstellungen', 'id', 'wache-');
    return alle as unknown as Wachdokument[];
  },
});

type WachdokumenteDaten = typeof wachdokumenteDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends WachdokumenteDaten {}
}
