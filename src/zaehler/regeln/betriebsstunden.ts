/*
 * Answers how many hours a component has run, by its hour meter or, with several supplies, by the
 * runs credited to one tank, and pairs installed power producers with the tank they draw from.
 */
import { findeKomponente, type Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { zaehlerInGebrauch } from './gebrauch.ts';
import { laeufeVon } from './lauf.ts';
import type { Laufbestand } from './schalterliste.ts';
import type { Zaehlereintrag } from './zaehler.ts';

const ERZEUGER_MIT_TANK: readonly unknown[] = ['generator', 'efoy'];

export function zaehlerstunden(zaehler: readonly Zaehlereintrag[], id: string): number | null {
  const wert = zaehlerInGebrauch(zaehler, { art: 'stunden', komponenteId: id })?.stand?.wert;
  // A reading may be held as text, which would be appended in a sum; it gives null like a missing
  // one, while 0 stays 0.
  return typeof wert === 'number' ? wert : null;
}

/** Of a consumer with several supplies only the runs count that drew from this tank. */
export function stundenAmTank(bestand: Laufbestand, id: string, tankId: string): number | null {
  const werte = findeKomponente(bestand.komponenten, id)?.aktuell.werte;
  const versorgungen = Versorgung.versorgungenListe(werte);
  // The meter can't tell supplies apart, so its total serves only where there is at most one.
  return versorgungen.length > 1
    ? Versorgung.stundenAmTank(laeufeVon(bestand.laeufe, id), versorgungen, tankId)
    : zaehlerstunden(bestand.zaehler, id);
}

/** The generators and fuel cells that draw from a tank. */
export function betankteErzeuger<K extends Komponentenstand>(
  komponenten: readonly K[],
): { erzeuger: K; tank: K }[] {
  const eingebaute = Komponenten.eingebaute(komponenten);
  return eingebaute
    .filter(({ aktuell }) => ERZEUGER_MIT_TANK.includes(aktuell.werte['stromRolle']))
    .flatMap((erzeuger) => {
      // Only the first source counts, and it must itself be installed; a producer whose source is
      // no tank drops out.
      const tank = findeKomponente(eingebaute, Versorgung.quellenIds(erzeuger.aktuell.werte)[0]);
      return tank && Versorgung.istTank(tank.komponente) ? [{ erzeuger, tank }] : [];
    });
}
