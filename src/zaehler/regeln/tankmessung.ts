/** What the counters of a vehicle say about a tank: between two moments, and at one. */

import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import {
  ausgebautBis,
  findeKomponente,
  type KomponenteMitEintraegen,
} from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Tanken from '../../komponenten/regeln/tanken/index.ts';
import type { Spanne } from '../../komponenten/regeln/verbrauch/index.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { type Ablesezeit, type Messreihe, standUm } from './ablesezeit.ts';
import { type Messstelle, TACHO, zaehlerInGebrauch, zaehlerreihe } from './gebrauch.ts';
import { type Lauf, laeufeVon } from './lauf.ts';
import * as Motoren from './motoren/index.ts';
import type { Laufbestand } from './schalterliste.ts';
import type { Zaehlereintrag } from './zaehler.ts';

export interface Messbestand extends Laufbestand {
  /** By counter. */
  readonly reihen: ReadonlyMap<string, Messreihe>;
  /** When borrowers have read a counter of the vehicle, whichever it was. */
  readonly beimLeiher: readonly number[];
}

export interface Tankbestand extends Messbestand {
  /** When something was filled into any tank, from shortly before the time that is measured. */
  readonly tankungen: readonly { readonly tankId: string | null; readonly ms: number }[];
}

/** Only an engine drives: without one, the tank has no distance. */
export function gemessen(
  bestand: Tankbestand,
  tankId: string,
  verbraucher: readonly string[],
  von: Ablesezeit,
  bis: Ablesezeit,
): Tanken.Messung {
  const faehrt = verbraucher.some((id) =>
    Komponenten.istMotor(findeKomponente(bestand.komponenten, id)?.komponente),
  );
  const stunden = (id: string): Spanne[] => {
    const versorgungen = versorgungenVon(bestand, id);
    if (versorgungen.length < 2) {
      return zwischen(bestand, { art: 'stunden', komponenteId: id }, von, bis);
    }
    const [vorher, nachher] = [von, bis].map(({ ms }) =>
      Versorgung.laufzeiten(laeufeBis(bestand, id, ms), versorgungen).liste.map(
        (eine) => eine.stunden,
      ),
    );
    return versorgungen.flatMap((eine, i) =>
      eine.quellen.includes(tankId)
        ? [{ zaehler: `${id} ${eine.id}`, von: vorher?.[i] ?? 0, bis: nachher?.[i] ?? 0 }]
        : [],
    );
  };
  return {
    km: faehrt ? zwischen(bestand, TACHO, von, bis) : [],
    stunden: Object.fromEntries(verbraucher.map((id) => [id, stunden(id)])),
    andereTanks: Object.fromEntries(
      verbraucher.map((id) => [id, andereTanks(bestand, id, tankId, von, bis)]),
    ),
    verliehen: bestand.beimLeiher.some((ms) => ms > von.ms && ms <= bis.ms),
  };
}

/** Whatever else fed a consumer then in the same supply; nobody can tell what came from where. */
function andereTanks(
  bestand: Tankbestand,
  id: string,
  tankId: string,
  von: Ablesezeit,
  bis: Ablesezeit,
): Record<string, string> {
  const daneben = versorgungenVon(bestand, id)
    .filter(({ quellen }) => quellen.includes(tankId))
    .flatMap(({ quellen }) => quellen.filter((quelle) => quelle !== tankId));
  const andere = Komponenten.aktive(bestand.komponenten)
    .filter((stand) => daneben.includes(stand.komponente.id) && !ausgebautBis(stand, von.tag))
    .filter(({ aktuell }) => alsText(aktuell.werte['eingebautAm']) <= bis.tag)
    .filter(({ komponente }) => Versorgung.istTank(komponente))
    .filter((stand) => hatteInhalt(bestand, stand, bis));
  return Object.fromEntries(andere.map((stand) => [stand.komponente.id, nameVon(stand)]));
}

/** A spare canister that had no level until then, and got nothing of late, has fed nothing. */
function hatteInhalt(
  { tankungen }: Tankbestand,
  { komponente, eintraege }: KomponenteMitEintraegen,
  bis: Ablesezeit,
): boolean {
  const pegel = eintraege.flatMap(({ werte }) => Tanken.tankstand(werte) ?? []);
  return (
    pegel.some(({ geschehen, zeit }) => !(Date.parse(geschehen ?? zeit ?? '') >= bis.ms)) ||
    tankungen.some(({ tankId, ms }) => tankId === komponente.id && ms < bis.ms)
  );
}

/** The readings that are kept with a level, for devices that still reckon with them. */
export function ablesungAmTank(
  bestand: Messbestand,
  tankId: string,
  verbraucher: readonly string[],
  um: Ablesezeit,
): { stunden: Tanken.Stundenstaende; strecke: number | null } {
  const stand = (stelle: Messstelle) => {
    const zaehler = zaehlerInGebrauch(bestand.zaehler, stelle);
    return zaehler && standVon(bestand, zaehler, um);
  };
  const stunden = (id: string) => {
    const versorgungen = versorgungenVon(bestand, id);
    return versorgungen.length < 2
      ? stand({ art: 'stunden', komponenteId: id })
      : Versorgung.stundenAmTank(laeufeBis(bestand, id, um.ms), versorgungen, tankId);
  };
  return {
    stunden: Tanken.alsStundenstaende(
      Object.fromEntries(verbraucher.map((id) => [id, stunden(id)])),
    ),
    strecke: stand(TACHO),
  };
}

/** Of counters that have replaced one another only one that was read at both moments can tell it. */
function zwischen(
  bestand: Messbestand,
  stelle: Messstelle,
  von: Ablesezeit,
  bis: Ablesezeit,
): Spanne[] {
  // One that is no longer in use does not tell what has run until now.
  const reihe = zaehlerreihe(bestand.zaehler, stelle).slice(bis.jetzt ? -1 : 0);
  const spannen = reihe.flatMap((zaehler): Spanne[] => {
    const [vorher, nachher] = [von, bis].map((um) => standVon(bestand, zaehler, um));
    return vorher == null || nachher == null
      ? []
      : [{ zaehler: zaehler.zaehler.id, von: vorher, bis: nachher }];
  });
  return spannen.slice(-1);
}

function standVon(
  { reihen }: Messbestand,
  { zaehler }: Zaehlereintrag,
  um: Ablesezeit,
): number | null {
  const reihe = reihen.get(zaehler.id);
  return reihe ? standUm(reihe, um) : null;
}

function versorgungenVon({ komponenten }: Messbestand, id: string): Versorgung.Versorgung[] {
  return Versorgung.versorgungenListe(findeKomponente(komponenten, id)?.aktuell.werte);
}

/** One that was under way counts as if it had been stopped then. */
function laeufeBis({ laeufe }: Messbestand, id: string, ms: number): Lauf[] {
  return laeufeVon(laeufe, id).flatMap((lauf) => {
    if (Date.parse(lauf.start) >= ms) return [];
    if (Date.parse(lauf.stopp ?? '') <= ms) return [lauf];
    const stopp = new Date(ms).toISOString();
    return [{ ...lauf, stopp, stunden: Motoren.laufStunden(lauf.start, stopp) }];
  });
}
