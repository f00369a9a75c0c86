import { abschnitt } from '../../kern/daten/daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Stand } from '../../kern/regeln/verlauf.ts';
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

  /** Whoever has read the events of the activity already hands them in. */
  async aktivitaetVerbrauch(
    aktivitaetId: string,
    gelesen?: readonly Stand<unknown>[],
  ): Promise<Verbrauch.Durchschnitt | null> {
    const ereignisse = gelesen ?? (await this.ereignisStaende(aktivitaetId));
    return Verbrauch.durchschnitt(
      ereignisse.filter(istSichtbar).map(({ aktuell }) => alsVerbrauch(aktuell.werte['verbrauch'])),
    );
  },
});

type VerbrauchDaten = typeof verbrauchDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VerbrauchDaten {}
}
