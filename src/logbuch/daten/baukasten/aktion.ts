import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { type Aktionsangaben, mitAntworten } from '../../regeln/baukasten/aktion.ts';
import { fotoSatz, istFoto } from '../../regeln/foto.ts';
import type { Ereigniskern } from '../../regeln/geladen.ts';
import type { Fortschreibung } from '../aendern.ts';

export type Aktionseingabe = Aktionsangaben & Pick<Fortschreibung, 'zusatz'>;

const aktionDaten = abschnitt({
  /** Adds answers to a stored event. The entry is no correction, and the logbook marks none. */
  async ereignisAktionSpeichern(
    id: string,
    roh: Aktionseingabe = {},
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const ergebnis = await this.ereignisFortschreiben(id, async (geladen) =>
      this.aktionsschritt(geladen, roh),
    );
    return ergebnis.ok ? { ok: true, id, geaendert: ergebnis.geaendert } : ergebnis;
  },

  /** The next entry of the event with the answers, and all that is written together with it. */
  aktionsschritt(
    { ereignis, aktuell, datei }: Ereigniskern,
    roh: Aktionseingabe,
  ): Ergebnis<Fortschreibung> {
    const neu = mitAntworten(aktuell.werte, roh, datei !== null);
    if (!neu.ok) return neu;
    const foto: Schreibeintrag[] = istFoto(roh.datei)
      ? [{ tabelle: 'ereignisdateien', objekt: fotoSatz(ereignis.id, roh.datei, this.jetzt()) }]
      : [];
    return { ...neu, quelle: 'aktion', zusatz: [...(roh.zusatz ?? []), ...foto] };
  },
});

type AktionDaten = typeof aktionDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends AktionDaten {}
}
