import { abschnitt } from '../../../kern/daten/daten.ts';
import { id, lesen, type Wachdokument } from '../../regeln/wache/index.ts';

const wachdokumenteDaten = abschnitt({
  /** Of all devices of the account, without a look at those that have ended in ten years. */
  async laufendeWachen(): Promise<Wachdokument[]> {
    const laufende = await this.speicher.auszuege('einstellungen', 'laufendeWachen', (wache) =>
      Reflect.get(wache, 'an') === true ? wache : null,
    );
    return laufende.flatMap((roh) => lesen(roh) ?? []);
  },

  async wacheDokument(aktId: string): Promise<Wachdokument | null> {
    return lesen(await this.einstellungLesen(id(aktId)));
  },

  /** `aendern` gives nothing when there is nothing to write. A watch counts on a full device too. */
  async wacheAendern(
    aktId: string,
    aendern: (bisher: Wachdokument | null) => Wachdokument | null,
  ): Promise<void> {
    const neu = (roh: unknown) => aendern(lesen(roh));
    await this.einstellungAendern(id(aktId), neu, { auchOhnePlatz: true });
  },
});

type WachdokumenteDaten = typeof wachdokumenteDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends WachdokumenteDaten {}
}
