/*
 * Works out which areas and places a trip touches and collects the rules kept for them.
 * ueberblickAus joins bereicheAus with regelnJeGebiet for display, and the code that writes rules
 * uses the same two.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../kern/daten/daten.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Stand } from '../../kern/regeln/verlauf.ts';
import * as Gebiete from '../../orte/regeln/gebiete/index.ts';
import type { Gebietstand, Regel } from '../../orte/regeln/saetze.ts';
import type { Checkreise } from '../regeln/checkreise.ts';
import * as ReisecheckRegeln from '../regeln/reisecheckRegeln/index.ts';

/** Where the rules of a trip or a day belong. */
export interface Checkbereiche {
  readonly welt: string;
  /** The places that lie in a country; only those can carry rules. */
  readonly orte: readonly ReisecheckRegeln.Kettenort[];
  readonly ketten: readonly (readonly Gebiete.Pfadglied[])[];
  readonly gebiete: readonly Gebietstand[];
  /** The areas that these places have of their own. */
  readonly ortGebiete: readonly {
    readonly ortId: string;
    readonly name: string;
    readonly gebietId: string;
  }[];
}

/** The rules that are known for a trip, those of its places first, then from the closest area up. */
export async function ueberblickAus(
  tuer: Daten,
  reise: Checkreise,
): Promise<ReisecheckRegeln.Ueberblick> {
  const regeln = await regelnJeGebiet(tuer);
  const { ketten, ortGebiete } = bereicheAus(reise);
  // Each chain runs from the widest area to the closest, so it is reversed, and an area met twice
  // keeps its first position. Land > A and Land > B give A, Land, B. Areas of level ort are
  // dropped because ortGebiete puts them in front.
  const gebiete = ketten
    .flatMap((kette) => kette.toReversed())
    .filter(
      ({ id, ebene }, i, alle) => ebene !== 'ort' && alle.findIndex((g) => g.id === id) === i,
    );
  const gruppen = [
    ...ortGebiete.map(({ gebietId: id, name }) => ({ id, name, ebene: 'ort' as const })),
    ...gebiete,
  ];
  return ReisecheckRegeln.ueberblick(
    gruppen.map(({ id, name, ebene }) => ({
      name,
      ebene,
      regeln: (regeln.get(id) ?? []).map(({ aktuell }) => aktuell.werte),
    })),
    Hilfen.datum,
  );
}

export function bereicheAus({ a, tag, stationen, ketten, gebiete }: Checkreise): Checkbereiche {
  // Two stations at the same place count once.
  const einmalige = new Map(stationen.map(({ ort }) => [ort.objekt.id, ort]));
  const orte = [...einmalige.values()].flatMap((ort) => {
    const land = Gebiete.landVon(Gebiete.pfad(gebiete, ort.aktuell.werte['gebietId']));
    return land ? { id: ort.objekt.id, name: nameVon(ort), landId: land.id } : [];
  });
  // An area chosen for the trip counts only for the whole trip, not for a single day.
  const gewaehlte = a.gebiet && !tag ? Gebiete.pfad(gebiete, a.gebiet.id) : [];
  // Only the end of each chain is compared, so a chosen country is still added when a chain merely
  // passes through it.
  const schonDa = ketten.some((kette) => kette.at(-1)?.id === a.gebiet?.id);
  return {
    welt: a.fahrzeug.welt,
    orte,
    ketten: gewaehlte.length > 0 && !schonDa ? [...ketten, gewaehlte] : ketten,
    gebiete,
    ortGebiete: orte.flatMap(({ id, name }) => {
      const eigenes = Gebiete.ortGebiet(gebiete, id);
      return eigenes ? { ortId: id, name, gebietId: eigenes.objekt.id } : [];
    }),
  };
}

export async function regelnJeGebiet(tuer: Daten): Promise<Map<string, Stand<Regel>[]>> {
  // An area without rules has no entry in the map, so callers need an empty list as fallback.
  const regeln = await tuer.mitVerlaufListe<Regel>('regeln', 'regel');
  return gruppiere(regeln, ({ objekt }) => objekt.gebietId);
}
