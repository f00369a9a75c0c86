import { abschnitt } from '../../kern/daten/daten.ts';
import { neuesteStaende } from '../../kern/regeln/verlauf.ts';
import { alsVerbrauch } from '../regeln/tanken/index.ts';
import * as Verbrauch from '../regeln/verbrauch/index.ts';

/** The unit of consumption that comes first, and the average of an activity. */
const verbrauchDaten = abschnitt({
  async verbrauchEinheit(): Promise<Verbrauch.Einheit> {
    return Verbrauch.einheitAus(await this.einstellungLesen(Verbrauch.DOKUMENT));
  },

  async aktivitaetVerbrauch(aktivitaetId: string): Promise<Verbrauch.Durchschnitt | null> {
    const ereignisse = await this.speicher.wo('ereignisse', 'aktivitaetId', aktivitaetId);
    const eintraege = await this.verlaeufeVon(ereignisse, 'ereignis');
    return Verbrauch.durchschnitt(
      neuesteStaende(ereignisse, eintraege, 'ereignis')
        .filter(({ aktuell }) => aktuell.werte['ausgeblendet'] !== 'ja')
        .map(({ aktuell }) => alsVerbrauch(aktuell.werte['verbrauch'])),
    );
  },
});

type VerbrauchDaten = typeof verbrauchDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VerbrauchDaten {}
}
