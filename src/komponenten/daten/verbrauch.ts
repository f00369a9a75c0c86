import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuesteStaende } from '../../kern/regeln/verlauf.ts';
import { alsVerbrauch } from '../regeln/tanken/index.ts';
import * as Verbrauch from '../regeln/verbrauch/index.ts';

/** The unit of consumption that comes first, and the average of an activity. */
const verbrauchDaten = abschnitt({
  async verbrauchEinheit(): Promise<Verbrauch.Einheit> {
    return Verbrauch.einheitAus(await this.einstellungLesen(Verbrauch.DOKUMENT));
  },

  async verbrauchEinheitSetzen(wert: unknown): Promise<Ergebnis<{ einheit: Verbrauch.Einheit }>> {
    if (!Verbrauch.istEinheit(wert)) {
      return absage({ allgemein: 'Bitte eine Einheit aus der Liste wählen.' });
    }
    await this.einstellungAendern(Verbrauch.DOKUMENT, (dok) => Verbrauch.dokumentSetzen(dok, wert));
    return { ok: true, einheit: wert };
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
