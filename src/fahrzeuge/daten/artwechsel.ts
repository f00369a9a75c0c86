import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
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
    const [fahrzeug, eintraege, anforderungen] = await Promise.all([
      this.speicher.holen('fahrzeuge', id),
      this.speicher.wo('eintraege', 'fahrzeugId', id),
      this.speicher.anzahl('anforderungen', 'fahrzeugId', id),
    ]);
    const aktuell = neuester(eintraege);
    if (!fahrzeug || !aktuell) {
      return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
    }
    const neu = art(neueArt);
    if (!neu || neu.gruppe) return absage({ art: 'Bitte eine Fahrzeugart wählen.' });
    return {
      ok: true,
      ...artwechselfolgen(fahrzeug.art, neueArt, aktuell.werte),
      // TODO(logbuch): count the events that no longer apply, from ereignisseDesFahrzeugs
      ereignisse: 0,
      anforderungen,
    };
  },

  // TODO(logbuch): ereignisseDesFahrzeugs, the visible events of a vehicle's activities
});

type ArtwechselDaten = typeof artwechselDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ArtwechselDaten {}
}
