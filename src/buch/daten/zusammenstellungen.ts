import { abschnitt } from '../../kern/daten/daten.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import * as Rizirevov from '../regeln/rizirevov/index.ts';
import {
  ohneZusammenstellung,
  VORLAGEN_DOK,
  type Zusammenstellung,
} from '../regeln/rizirevov/zusammenstellungen.ts';

/** These answers belong to no form, so a refusal is one text. */
type Antwort<Erfolg = object> = ({ ok: true } & Erfolg) | { ok: false; fehler: string };

/** The selections that the user has saved for his books. */
const zusammenstellungenDaten = abschnitt({
  async rizirevovZusammenstellungen(): Promise<Zusammenstellung[]> {
    return Rizirevov.zusammenstellungenListe(await this.einstellungLesen(VORLAGEN_DOK));
  },

  async rizirevovZusammenstellungSpeichern(
    name: string,
    optionen: unknown,
  ): Promise<Antwort<{ id: string }>> {
    let antwort: Antwort<{ id: string }> = { ok: false, fehler: '' };
    await this.einstellungAendern(VORLAGEN_DOK, (bisher) => {
      const neu = Rizirevov.zusammenstellungNeu(bisher, name, optionen, this.jetzt(), () =>
        neueId('rv'),
      );
      antwort = neu.ok ? { ok: true, id: neu.id } : neu;
      return neu.ok ? neu.dokument : null;
    });
    return antwort;
  },

  async rizirevovZusammenstellungLoeschen(id: string): Promise<Antwort> {
    let geloescht = false;
    await this.einstellungAendern(VORLAGEN_DOK, (bisher) => {
      const ohne = ohneZusammenstellung(bisher, id);
      geloescht = ohne !== null;
      return ohne;
    });
    return geloescht
      ? { ok: true }
      : { ok: false, fehler: 'Diese Zusammenstellung gibt es nicht.' };
  },
});

type ZusammenstellungenDaten = typeof zusammenstellungenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ZusammenstellungenDaten {}
}
