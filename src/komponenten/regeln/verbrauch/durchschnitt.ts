import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheNamen, vergleichsform } from '../../../kern/regeln/sortierung.ts';
import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';
import type { Stundenstaende, Tankverbrauch } from '../tanken/tankwerte.ts';
import { summe, tageText, text } from '../zahlen.ts';
import { type Einheit, jeStrecke, runde } from './einheiten.ts';
import { einheitenZeilen } from './zeilen.ts';

export interface Durchschnitt {
  readonly liter: number;
  readonly tage: number;
  readonly anzahl: number;
  readonly lProTag: number;
  readonly km: number | null;
  readonly lProKm: number | null;
  readonly lProSm: number | null;
  readonly einzeln: readonly { id: string; name: string; stunden: number; lProStunde: number }[];
}

/** The consumption up to a refuelling, with what tells how far those of other tanks overlap with it. */
export type Tankungsverbrauch = Tankverbrauch & {
  readonly ende?: {
    readonly tankId: unknown;
    readonly tage: number;
    readonly km: number | null;
    readonly stunden: Stundenstaende;
  };
};

export type Stoffverbrauch = Durchschnitt & { readonly stoff: string };

/** Each substance by itself: what was drunk has driven no engine. */
export function jeStoff(
  liste: readonly { readonly stoff: string; readonly verbrauch: Tankungsverbrauch | null }[],
): Stoffverbrauch[] {
  return [...gruppiere(liste, ({ stoff }) => vergleichsform(stoff)).values()]
    .flatMap((gruppe) => {
      const schnitt = durchschnitt(gruppe.map(({ verbrauch }) => verbrauch));
      return schnitt ? [{ ...schnitt, stoff: gruppe[0]?.stoff ?? '' }] : [];
    })
    .sort((a, b) => vergleicheNamen(a.stoff, b.stoff));
}

/** Distance and hours count only when every refuelling has them: nothing is estimated. */
export function durchschnitt(liste: readonly (Tankungsverbrauch | null)[]): Durchschnitt | null {
  const gezaehlt = liste.flatMap((v) => (v && istZahl(v.liter) && istPositiv(v.tage) ? [v] : []));
  if (gezaehlt.length === 0) return null;
  const liter = summe(gezaehlt.map((v) => v.liter));
  const tage = zusammen(
    gezaehlt,
    (v) => v.tage,
    ({ tage }) => tage,
  );
  const strecken = gezaehlt.map((v) => v.km);
  return {
    liter: runde(liter),
    tage: runde(tage, 3),
    anzahl: gezaehlt.length,
    lProTag: runde(liter / tage),
    ...(strecken.every(istPositiv)
      ? jeStrecke(
          liter,
          zusammen(
            gezaehlt,
            (v) => v.km,
            ({ km }) => km,
          ),
        )
      : { km: null, lProKm: null, lProSm: null }),
    einzeln: gezaehlt.some((v) => v.summe) ? [] : jeVerbraucher(gezaehlt, liter),
  };
}

/** Where there are several, each names its substance. */
export function durchschnittZeilen(
  d: Durchschnitt | null,
  einheit?: Einheit | null,
  stoff?: string | null,
): string[] {
  if (!d) return [];
  const verbrauch = stoff ? `Verbrauch von ${stoff}` : 'Verbrauch';
  const aus = `Durchschnitt aus ${pluralisiert(d.anzahl, 'Tankung', 'Tankungen')}`;
  return [
    `${verbrauch} in dieser Aktivität: ${text(d.liter)} l in ${tageText(d.tage)} (${text(d.lProTag, 2)} l je Tag, ${aus}).`,
    ...einheitenZeilen(d, einheit),
  ];
}

function jeVerbraucher(
  liste: readonly Tankungsverbrauch[],
  liter: number,
): Durchschnitt['einzeln'] {
  const mitStunden = liste.flatMap((v) => v.einzeln).filter(({ stunden }) => istPositiv(stunden));
  return [...gruppiere(mitStunden, ({ id }) => id)]
    .filter(([, anteile]) => anteile.length === liste.length)
    .map(([id, anteile]) => {
      const eigene = (v: Tankungsverbrauch) =>
        v.einzeln.find((anteil) => anteil.id === id)?.stunden;
      const stunden = zusammen(liste, eigene, (ende) => ende.stunden[id]);
      const name = anteile[0]?.name ?? '';
      return { id, name, stunden: runde(stunden), lProStunde: runde(liter / stunden) };
    });
}

/**
 * How much the refuellings cover together. Where several tanks feed one engine, what they have in
 * common counts once: `ende` is the reading up to which each of them goes.
 */
function zusammen(
  liste: readonly Tankungsverbrauch[],
  laenge: (v: Tankungsverbrauch) => number | undefined,
  ende: (ende: NonNullable<Tankungsverbrauch['ende']>) => number | null | undefined,
): number {
  const laengen = liste.map((v) => laenge(v) ?? 0);
  const enden = liste.map((v) => v.ende && ende(v.ende));
  const ausEinemTank = new Set(liste.map((v) => v.ende?.tankId)).size < 2;
  if (ausEinemTank || !enden.every(istZahl)) return summe(laengen);
  const spannen = enden.map((bis, i) => ({ von: bis - (laengen[i] ?? 0), bis }));
  let gezaehltBis = Number.NEGATIVE_INFINITY;
  const neue = spannen
    .sort((a, b) => a.von - b.von)
    .map(({ von, bis }) => {
      const neu = Math.max(0, bis - Math.max(gezaehltBis, von));
      gezaehltBis = Math.max(gezaehltBis, bis);
      return neu;
    });
  return summe(neue);
}
