/*
 * Works out what would happen if a vehicle were turned into another kind, before anything is
 * changed. It reads the vehicle, its entries, the number of its requirements and its events side
 * by side, then compares the newest entry's values under the old and the new kind. A missing
 * vehicle is reported before an unsuitable kind.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import { ereignisartGilt } from '../../logbuch/regeln/logbuch/index.ts';
import { type Artwechselfolgen, artwechselfolgen } from '../regeln/artwechsel.ts';
import { art } from '../regeln/fahrzeugarten/index.ts';

export interface Artwechselvorschau extends Artwechselfolgen {
  /** Recorded events whose kind does not apply to the new kind of vehicle. */
  readonly ereignisse: number;
  /** What the vehicle asks of its skipper or driver. */
  readonly anforderungen: number;
}

const artwechselDaten = abschnitt({
  /** What another kind would change; writes nothing. */
  async artWechselVorschau(id: string, neueArt: string): Promise<Ergebnis<Artwechselvorschau>> {
    const [fahrzeug, eintraege, anforderungen, ereignisse] = await Promise.all([
      this.speicher.holen('fahrzeuge', id),
      this.fahrzeugEintraege(id),
      this.speicher.anzahl('anforderungen', 'fahrzeugId', id),
      this.ereignisseDesFahrzeugs(id),
    ]);
    const aktuell = neuester(eintraege);
    // A vehicle without a usable entry has no values to compare and counts as not found.
    if (!fahrzeug || !aktuell) {
      return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
    }
    const neu = art(neueArt);
    // Groups only order the tree, so they are refused just like unknown kinds.
    if (!neu || neu.gruppe) return absage({ art: 'Bitte eine Fahrzeugart wählen.' });
    // Events without a `zuordnung` are left out of the count, as they are tied to no kind.
    return {
      ok: true,
      ...artwechselfolgen(fahrzeug.art, neueArt, aktuell.werte),
      ereignisse: ereignisse.filter(
        ({ zuordnung }) => zuordnung && !ereignisartGilt(zuordnung, neueArt),
      ).length,
      anforderungen,
    };
  },
});

type ArtwechselDaten = typeof artwechselDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ArtwechselDaten {}
}
