import { eingefroren } from '../../regeln/klon.ts';
import type { Dokument } from '../../regeln/saetze.ts';
import { ergebnisVon } from './anfrage.ts';
import { markenLesen } from './folgen.ts';
import { LAEUFE, letzteMarke, markenId, neueMarken } from './marken.ts';
import type { Loescheintrag, Schreibeintrag } from './speicher.ts';

/**
 * The document of all runs grows to megabytes, and every drawing of the cockpit needs it. So it is
 * held in memory, frozen, for as long as its mark stands; the window that writes it need not read it.
 */
export class Laufspiegel {
  private stand: { readonly marke: string; readonly dokument: Dokument | null } | null = null;

  async lesen(db: IDBDatabase): Promise<Dokument | null> {
    const vorgang = db.transaction('einstellungen');
    const marke = letzteMarke(await markenLesen(vorgang, markenId(LAEUFE)));
    if (marke && this.stand?.marke === marke) return this.stand.dokument;
    const gelesen = await ergebnisVon(vorgang.objectStore('einstellungen').get(LAEUFE));
    this.stand = { marke, dokument: eingefroren(gelesen ?? null) };
    return this.stand.dokument;
  }

  /** If the transaction fails, the new mark never stands, and the document is read again. */
  schreiben(vorgang: IDBTransaction, auftrag: Schreibeintrag | Loescheintrag): void {
    const id = 'objekt' in auftrag ? auftrag.objekt.id : auftrag.id;
    if (auftrag.tabelle !== 'einstellungen' || id !== LAEUFE) return;
    const ablage = vorgang.objectStore('einstellungen');
    if ('objekt' in auftrag) {
      const marken = neueMarken(markenId(LAEUFE));
      ablage.put(marken);
      this.stand = { marke: letzteMarke(marken), dokument: eingefroren(auftrag.objekt) };
    } else {
      ablage.delete(markenId(LAEUFE));
    }
  }
}
