import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { findeKomponente, type Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Tanken from '../../komponenten/regeln/tanken/index.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { zaehlerInGebrauch } from './gebrauch.ts';
import { laeufeVon, offenerLauf } from './lauf.ts';
import * as Motoren from './motoren/index.ts';
import type { Laufbestand } from './schalterliste.ts';
import type { Zaehlereintrag } from './zaehler.ts';

const ERZEUGER_MIT_TANK: readonly unknown[] = ['generator', 'efoy'];

export function zaehlerstunden(zaehler: readonly Zaehlereintrag[], id: string): number | null {
  const wert = zaehlerInGebrauch(zaehler, { art: 'stunden', komponenteId: id })?.stand?.wert;
  return typeof wert === 'number' ? wert : null;
}

/** Of a consumer with several supplies only the runs count that drew from this tank. */
export function stundenAmTank(bestand: Laufbestand, id: string, tankId: string): number | null {
  const werte = findeKomponente(bestand.komponenten, id)?.aktuell.werte;
  const versorgungen = Versorgung.versorgungenListe(werte);
  return versorgungen.length > 1
    ? Versorgung.stundenAmTank(laeufeVon(bestand.laeufe, id), versorgungen, tankId)
    : zaehlerstunden(bestand.zaehler, id);
}

/** How long the tank of each generator and fuel cell still lasts, where that is known. */
export function nachtankenHinweise(
  bestand: Laufbestand,
  jetzt: string,
): Record<string, Versorgung.Nachtanken> {
  const eingebaute = Komponenten.eingebaute(bestand.komponenten);
  const hinweise = eingebaute
    .filter(({ aktuell }) => ERZEUGER_MIT_TANK.includes(aktuell.werte['stromRolle']))
    .flatMap((erzeuger) => {
      const tank = tankVon(erzeuger, eingebaute);
      const hinweis = tank && nachtanken(erzeuger, tank, bestand, jetzt);
      return hinweis ? [[erzeuger.komponente.id, hinweis] as const] : [];
    });
  return Object.fromEntries(hinweise);
}

function tankVon(erzeuger: Komponentenstand, eingebaute: readonly Komponentenstand[]) {
  const tank = findeKomponente(eingebaute, Versorgung.quellenIds(erzeuger.aktuell.werte)[0]);
  return Versorgung.istTank(tank?.komponente) ? tank : null;
}

function nachtanken(
  erzeuger: Komponentenstand,
  tank: Komponentenstand,
  bestand: Laufbestand,
  jetzt: string,
): Versorgung.Nachtanken | null {
  const { id } = erzeuger.komponente;
  const beimTanken = Tanken.alsStundenstaende(tank.aktuell.werte['fuellstandStunden'])[id];
  const stunden = stundenAmTank(bestand, id, tank.komponente.id);
  const offen = offenerLauf(bestand.laeufe, id);
  const laeuftSeitStunden = offen ? (Motoren.laufStunden(offen.start, jetzt) ?? 0) : 0;
  if (beimTanken === undefined || stunden === null) return null;
  // A counter that was exchanged since then begins anew, and says nothing about this tank.
  if (stunden + laeuftSeitStunden < beimTanken) return null;
  return Versorgung.nachtanken({
    name: nameVon(erzeuger),
    reichweite: Tanken.tankwerte(tank.aktuell.werte).reichweite,
    stundenSeitTanken: stunden - beimTanken,
    laeuftSeitStunden,
  });
}
