/*
 * Keeps the preferred unit of consumption in a settings document and works out the averages of an
 * activity per substance. For the averages, the events supply substance and tank, and a separate
 * calculation supplies the consumption of each fuelling.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import * as Verbrauch from '../regeln/verbrauch/index.ts';

/** The unit of consumption that comes first, and the averages of an activity. */
const verbrauchDaten = abschnitt({
  async verbrauchEinheit(): Promise<Verbrauch.Einheit> {
    return Verbrauch.einheitAus(await this.einstellungLesen(Verbrauch.DOKUMENT));
  },

  async verbrauchEinheitSetzen(wert: unknown): Promise<Ergebnis<{ einheit: Verbrauch.Einheit }>> {
    // The value arrives unchecked. This test also narrows its type, so what is stored and returned
    // below is a known unit.
    if (!Verbrauch.istEinheit(wert)) {
      return absage({ allgemein: 'Bitte eine Einheit aus der Liste wählen.' });
    }
    await this.einstellungAendern(Verbrauch.DOKUMENT, (dok) => Verbrauch.dokumentSetzen(dok, wert));
    return { ok: true, einheit: wert };
  },

  /** Whoever has read the events of the activity already hands them in. */
  async aktivitaetVerbrauch(
    aktivitaetId: string,
    gelesen?: readonly Ereignisstand[],
  ): Promise<Verbrauch.Stoffverbrauch[]> {
    const ereignisse = gelesen ?? (await this.ereignisStaende(aktivitaetId));
    // Hidden events take no part in the calculation. They are still passed on below, where they
    // find no result in the map and go in with null.
    const verbraeuche = await this.tankungsverbraeuche(ereignisse.filter(istSichtbar));
    return Verbrauch.jeStoff(
      ereignisse.map(({ objekt, aktuell: { werte } }) => ({
        stoff: alsText(werte['kraftstoff']),
        tankId: alsText(werte['tankId']),
        tankName: alsText(werte['tankName']),
        verbrauch: verbraeuche.get(objekt.id) ?? null,
      })),
    );
  },
});

type VerbrauchDaten = typeof verbrauchDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VerbrauchDaten {}
}
