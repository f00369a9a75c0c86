import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/feld.ts';
import { gleich, neuerVerlaufEintrag, unterschiedeFelder } from '../../kern/regeln/verlauf.ts';
import { EREIGNIS_FEHLT, zumSchreiben } from '../regeln/absagen.ts';
import { EREIGNIS_FELDER } from '../regeln/felder.ts';
import type { EreignisGeladen } from '../regeln/geladen.ts';
import { korrigiere, weichtAb } from '../regeln/korrektur.ts';
import type { PositionAenderung } from '../regeln/logbuch/index.ts';
import type { EreignisEintrag } from '../regeln/saetze.ts';

/** The next entry of an event. */
export interface Fortschreibung {
  /** All values, not only the changed ones. */
  readonly werte: Werte;
  /** Answers and measurements are `aktion`, and no correction. */
  readonly quelle: 'hand' | 'aktion';
  readonly positionAenderung?: PositionAenderung;
  /** Records that are written with the entry, and only with it. */
  readonly zusatz?: readonly Schreibeintrag[];
}

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

const aendernDaten = abschnitt({
  /**
   * The one way to add an entry to an event. Corrections, answers and measurements overlap in time,
   * so `schritt` gets the newest state inside the event's queue; it must not write to the event
   * itself. Values that equal the current ones write nothing.
   */
  async ereignisFortschreiben(
    id: string,
    schritt: (geladen: EreignisGeladen) => Promise<Ergebnis<Fortschreibung>>,
  ): Promise<Geaendert> {
    return nacheinander(`verlauf-${id}`, async () => {
      const geladen = zumSchreiben(await this.ereignisLaden(id), EREIGNIS_FEHLT);
      if (!geladen.ok) return geladen;
      const neu = await schritt(geladen);
      if (!neu.ok) return neu;
      const { aktuell } = geladen;
      const { werte, quelle, positionAenderung, zusatz = [] } = neu;
      const keys = Object.keys({ ...aktuell.werte, ...werte });
      if (keys.every((key) => gleich(aktuell.werte[key], werte[key]))) {
        return { ok: true, id, geaendert: false };
      }
      const eintrag = {
        ...neuerVerlaufEintrag('ereignis', id, aktuell.nr + 1, werte, aktuell.id, this.jetzt()),
        quelle,
        ...(positionAenderung && { positionAenderung }),
      };
      const voll = await this.speichernWennPlatz([
        { tabelle: 'verlaeufe', objekt: eintrag },
        ...zusatz,
      ]);
      return voll ?? { ok: true, id, geaendert: true };
    });
  },

  async ereignisAendern(id: string, roh: Rohwerte, gezeigt?: EreignisEintrag): Promise<Geaendert> {
    let neuerOrt: Werte | undefined;
    const ergebnis = await this.ereignisFortschreiben(id, async (geladen) => {
      const alt = geladen.aktuell.werte;
      const korrektur = korrigiere(geladen, roh, this.jetzt(), gezeigt?.werte);
      if (!korrektur.ok) return korrektur;
      const { werte } = korrektur;
      if (unterschiedeFelder(EREIGNIS_FELDER, alt, werte).length === 0) {
        return { ok: true, werte: alt, quelle: 'hand' };
      }
      if (weichtAb(alt, werte, 'ortName', 'ortNameQuelle', 'breite', 'laenge')) neuerOrt = werte;
      // TODO(baukasten): a booked tank event with another date or time brings its chain as zusatz
      return { ...korrektur, quelle: 'hand' };
    });
    if (ergebnis.ok && neuerOrt) await this.ortLernenNachSpeichern(neuerOrt);
    return ergebnis;
  },
});

type AendernDaten = typeof aendernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AendernDaten {}
}
