import { meldungVon, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import type { FrischePosition } from '../../../kern/seiten/geraet/position.ts';
import { daten, melden as hinterlassen } from '../../../kern/seiten/zustand.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import * as Mob from '../../regeln/mob/index.ts';
import { notrufEndeMelden } from '../notruf/pruefen.ts';
import { mobEnde, mobLauf, mobSichern } from './lauf.ts';

interface Suchseite {
  readonly melden: (text: string) => void;
  readonly zeichnen: () => void;
}

/** When and where somebody has tapped. */
interface Tipp {
  readonly ms: number;
  readonly position: FrischePosition | null;
}

const WEITER =
  'Trage jetzt die Angaben unter „Angaben“ ein. Den Bericht findest du unter „Bericht“.';
const BEENDET = `Beendet. ${WEITER}`;
const ANDERSWO_BEENDET = 'Die Suche wurde auf einem anderen Gerät beendet.';
const GESETZT = 'Neue Stelle gesetzt (Position des Boots).';
const ZIEHEN = ' Steht die Person woanders, ziehe das rote P auf der Karte dorthin.';

/** The case of a search page: its newest values, and what the crew does about it there. */
export function suchfall(fall: Ereigniskern, { melden, zeichnen }: Suchseite) {
  const { id } = fall.ereignis;
  let { aktuell } = fall;
  const hatKarte = Mob.hatOrt(Mob.personStelle(aktuell.werte));
  /** It is said that the case has ended elsewhere. */
  let gesagt = false;
  /** The case has ended, and the page is on its way to what comes then. */
  let geht = false;
  return { werte: () => aktuell.werte, neuLesen, gesichtet, beenden, anderswoBeendet, versuchen };

  /** An older answer that comes late is left out. */
  async function neuLesen(): Promise<void> {
    const neu = await daten().ereigniskernLaden(id);
    if (neu && neu.aktuell.nr >= aktuell.nr) aktuell = neu.aktuell;
    zeichnen();
  }

  async function gesichtet(position: FrischePosition | null, gezogen = false): Promise<void> {
    const ergebnis = await daten().mobGesichtet(id, position, gezogen);
    if (!ergebnis.ok) melden(Object.values(ergebnis.fehler).join(' ') || NICHT_GEKLAPPT);
    else if (!gezogen) melden(hatKarte ? GESETZT + ZIEHEN : GESETZT);
    await neuLesen();
  }

  async function beenden({ ms, position }: Tipp, uebung: boolean): Promise<void> {
    const lauf = mobLauf?.id === id ? mobLauf : null;
    if (lauf && position) Mob.wegPunkt(lauf.punkte, position.breite, position.laenge, ms);
    if (lauf) await mobSichern();
    geht = true;
    const ergebnis = await daten()
      .mobBeenden(id, { position, ms, uebung })
      .catch((fehler) => {
        geht = false;
        throw fehler;
      });
    // Without a reason the case had ended already, on another device or in another window.
    const grund = ergebnis.ok ? '' : Object.values(ergebnis.fehler).join(' ');
    geht = !grund;
    if (grund) return melden(grund);
    if (lauf && mobLauf === lauf) mobEnde();
    notrufEndeMelden();
    hinterlassen(BEENDET);
    await zeige();
  }

  /** Whoever is filling something in, or reading it out, finishes that before the page goes on. */
  function anderswoBeendet(beschaeftigt: boolean): void {
    if (geht) return;
    if (!gesagt) melden(ANDERSWO_BEENDET);
    gesagt = true;
    if (beschaeftigt) return;
    geht = true;
    hinterlassen(`${ANDERSWO_BEENDET} ${WEITER}`);
    zeige().catch(() => {});
  }

  /** What fails is told on the page: the error page would take distance and bearing away. */
  function versuchen<A extends unknown[]>(schritt: (...angaben: A) => Promise<void>) {
    return (...angaben: A) =>
      schritt(...angaben).catch((fehler) => melden(meldungVon(fehler) || NICHT_GEKLAPPT));
  }
}
