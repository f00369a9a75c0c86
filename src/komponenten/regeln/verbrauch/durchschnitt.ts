import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheNamen, vergleichsform } from '../../../kern/regeln/sortierung.ts';
import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';
import type { Tankungsverbrauch } from '../tanken/messung.ts';
import { summe, tageText, text } from '../zahlen.ts';
import { type Einheit, jeStrecke, runde } from './einheiten.ts';
import { gemeinsam, type Spanne } from './spanne.ts';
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

/** Without its substance where nothing else was filled up. */
export type Stoffverbrauch = Durchschnitt & { readonly stoff: string | null };

export interface Stofftankung {
  /** As it was named at this refuelling. */
  readonly stoff: string;
  readonly tankId?: string;
  readonly tankName?: string;
  readonly verbrauch: Tankungsverbrauch | null;
}

/**
 * Each substance by itself: what was drunk has driven no engine. What comes from one tank belongs
 * together, though it may have been named at only some of its refuellings.
 */
export function jeStoff(liste: readonly Stofftankung[]): Stoffverbrauch[] {
  const imTank = new Map(liste.flatMap(({ tankId, stoff }) => (stoff ? [[tankId, stoff]] : [])));
  const getankt = liste
    .map(({ tankId, tankName = '', stoff, verbrauch }) => {
      return { tankId, stoff: (tankId && imTank.get(tankId)) || stoff || tankName, verbrauch };
    })
    .filter(({ stoff, verbrauch }) => stoff || verbrauch);
  const gruppen = [...gruppiere(getankt, ({ stoff }) => vergleichsform(stoff)).values()];
  return gruppen
    .sort(([a], [b]) => vergleicheNamen(a?.stoff, b?.stoff))
    .flatMap((gruppe) => {
      const alle = durchschnitt(gruppe.map(({ verbrauch }) => verbrauch));
      const schnitt = alle && (istVollstaendig(gruppe, alle) ? alle : { ...alle, ...NUR_JE_TAG });
      const stoff = (gruppen.length > 1 && gruppe[0]?.stoff) || null;
      return schnitt ? [{ ...schnitt, stoff }] : [];
    });
}

const NUR_JE_TAG = { km: null, lProKm: null, lProSm: null, einzeln: [] };

/** What an engine burns is known only with the litres of all the tanks that fed it, each for all the way. */
function istVollstaendig(
  gruppe: readonly Pick<Stofftankung, 'tankId' | 'verbrauch'>[],
  alle: Durchschnitt,
): boolean {
  const jeTank = gruppiere(gruppe, ({ tankId }) => tankId);
  const gemeinsame = new Set(gruppe.flatMap(({ verbrauch }) => verbrauch?.auchAus ?? []));
  return [...gemeinsame].every((id) => {
    const tank = durchschnitt((jeTank.get(id) ?? []).map(({ verbrauch }) => verbrauch));
    const stunden = new Map(tank?.einzeln.map((einer) => [einer.id, einer.stunden]));
    return (
      fastGanz(tank?.km, alle.km) &&
      alle.einzeln.every((einer) => fastGanz(stunden.get(einer.id), einer.stunden))
    );
  });
}

/** They are never filled up in the same minute, and not always on the same day. */
function fastGanz(teil: number | null | undefined, ganzes: number | null): boolean {
  return (teil ?? 0) >= 0.9 * (ganzes ?? 0);
}

/** Distance and hours count only when every refuelling has them: nothing is estimated. */
export function durchschnitt(liste: readonly (Tankungsverbrauch | null)[]): Durchschnitt | null {
  const gezaehlt = liste.flatMap((v) => (v && istZahl(v.liter) && istPositiv(v.tage) ? [v] : []));
  if (gezaehlt.length === 0) return null;
  const liter = summe(gezaehlt.map((v) => v.liter));
  const tage = zusammen(gezaehlt, ({ tage, gemessen }) => gemessen?.tage ?? tage);
  const strecken = gezaehlt.map((v) => v.km);
  return {
    liter: runde(liter),
    tage: runde(tage, 3),
    anzahl: gezaehlt.length,
    lProTag: runde(liter / tage),
    ...(strecken.every(istPositiv)
      ? jeStrecke(
          liter,
          zusammen(gezaehlt, ({ km, gemessen }) => gemessen?.km ?? km),
        )
      : { km: null, lProKm: null, lProSm: null }),
    einzeln: gezaehlt.some((v) => v.summe) ? [] : jeVerbraucher(gezaehlt, liter),
  };
}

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
      const stunden = zusammen(liste, ({ gemessen, einzeln }) => {
        return gemessen?.stunden[id] ?? einzeln.find((anteil) => anteil.id === id)?.stunden;
      });
      const name = anteile[0]?.name ?? '';
      return { id, name, stunden: runde(stunden), lProStunde: runde(liter / stunden) };
    });
}

/**
 * How much the refuellings cover together. Where several tanks feed one engine, what they have in
 * common counts once; of what nobody has measured only the length is known.
 */
function zusammen(
  liste: readonly Tankungsverbrauch[],
  umfang: (v: Tankungsverbrauch) => readonly Spanne[] | number | undefined,
): number {
  const spannen = liste.flatMap((v, i) => {
    const eigene = umfang(v) ?? [];
    return typeof eigene === 'number' ? [{ zaehler: String(i), von: 0, bis: eigene }] : eigene;
  });
  return gemeinsam(spannen);
}
