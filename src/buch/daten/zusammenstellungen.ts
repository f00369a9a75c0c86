/*
 * Reads, saves and deletes the user's selections, which all sit in one settings document. The
 * rules that read and rebuild this document are imported when a method first needs them. Both
 * changes run inside the callback of `einstellungAendern`, so that a rule works on the state
 * handed to it there. The verdict leaves the callback through a variable outside it, which is why
 * the change is awaited before the answer is returned.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Zusammenstellung } from '../regeln/rizirevov/zusammenstellungen.ts';

/** These answers belong to no form, so a refusal is one text. */
type Antwort<Erfolg = object> = ({ ok: true } & Erfolg) | { ok: false; fehler: string };

const DOKUMENT = 'reisebuchvorlagen';

/** Only the page of a book needs them. */
const regeln = () => import('../regeln/rizirevov/zusammenstellungen.ts');

/** The selections that the user has saved for his books. */
const zusammenstellungenDaten = abschnitt({
  async rizirevovZusammenstellungen(): Promise<Zusammenstellung[]> {
    const { zusammenstellungenListe } = await regeln();
    return zusammenstellungenListe(await this.einstellungLesen(DOKUMENT));
  },

  async rizirevovZusammenstellungSpeichern(
    name: string,
    optionen: unknown,
  ): Promise<Antwort<{ id: string }>> {
    const { zusammenstellungNeu } = await regeln();
    // It starts as a refusal, so a callback that has not run can't pass for a success.
    let antwort: Antwort<{ id: string }> = { ok: false, fehler: '' };
    await this.einstellungAendern(DOKUMENT, (bisher) => {
      const neu = zusammenstellungNeu(bisher, name, optionen, this.jetzt(), () => neueId('rv'));
      antwort = neu.ok ? { ok: true, id: neu.id } : neu;
      return neu.ok ? neu.dokument : null;
    });
    return antwort;
  },

  async rizirevovZusammenstellungLoeschen(id: string): Promise<Antwort> {
    const { ohneZusammenstellung } = await regeln();
    let geloescht = false;
    await this.einstellungAendern(DOKUMENT, (bisher) => {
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
/**
 * Merges the methods into the type of `Daten`; at run time this adds nothing.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ZusammenstellungenDaten {}
}
