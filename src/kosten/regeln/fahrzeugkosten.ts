import type { Fahrzeug, Fahrzeugeintrag, Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Geladen } from '../../kern/regeln/verlauf.ts';
import { zaehltMit } from './geld.ts';
import { type Anteil, imJahr, keinAnteilGrund } from './kosten/anteil.ts';
import { type Auswertung, auswertung, jeGruppe } from './kosten/auswertung.ts';
import type { Ablesung, Zeitraum } from './kosten/nutzung.ts';
import { type Fahrzeuggruppe, istFahrzeuggruppe } from './kosten/tabellen.ts';
import { type Kostenposten, kostenSortieren } from './posten.ts';
import type { Kostenstamm } from './stamm.ts';

export interface Strecke {
  /** The counter in use. */
  readonly bezeichnung: string;
  /** Those of the counters before it are reckoned on. */
  readonly staende: readonly Ablesung[];
}

/** A post seen from one year: with its share in it, or with the reason why it has none. */
export type Jahresposten = Kostenposten & {
  readonly imJahr?: Anteil;
  readonly keinAnteil?: { readonly jahr: number; readonly grund: string };
};

interface Rahmen {
  readonly fahrzeug: Fahrzeug;
  readonly fahrzeugAktuell: Fahrzeugeintrag;
  readonly stamm: Geladen<Kostenstamm> | null;
  readonly jahr: number;
  readonly heute: string;
}

interface Bestand extends Rahmen {
  readonly posten: readonly Kostenposten[];
  readonly aktivitaeten: readonly Zeitraum[];
  readonly strecke: Strecke | null;
}

/** The year of one vehicle with the posts behind its figures. Those of a kitty are never among them. */
export interface Fahrzeugkosten extends Auswertung, Rahmen {
  readonly ok: true;
  readonly posten: Readonly<Record<Fahrzeuggruppe, readonly Jahresposten[]>>;
  readonly ohneAnteil: Readonly<Record<Fahrzeuggruppe, readonly Jahresposten[]>>;
  /** All visible posts without a share, also those of a group that this version does not know. */
  readonly andere: readonly Jahresposten[];
  readonly ausgeblendet: readonly Kostenposten[];
  /** The name of the distance counter in use. */
  readonly kmZaehler: string | null;
}

export interface Kostenuebersicht extends Fahrzeugstand {
  readonly auswertung: Fahrzeugkosten;
}

export function fahrzeugkosten({
  posten,
  aktivitaeten,
  strecke,
  ...rahmen
}: Bestand): Fahrzeugkosten {
  const { jahr, heute, stamm } = rahmen;
  const eigene = kostenSortieren(posten.filter((p) => gruppeVon(p) !== 'reisekasse'));
  const sichtbare = eigene
    .filter(({ aktuell }) => zaehltMit(aktuell.werte))
    .map((p) => jahresposten(p, jahr, heute));
  const mitAnteil = sichtbare.filter((p) => p.imJahr);
  const andere = sichtbare.filter((p) => p.keinAnteil);
  return {
    ok: true,
    ...rahmen,
    ...auswertung({
      jahr,
      heute,
      eintraege: mitAnteil.map(({ aktuell }) => aktuell),
      stamm: stamm?.aktuell.werte ?? null,
      aktivitaeten,
      staende: strecke?.staende ?? [],
    }),
    posten: jeGruppe((gruppe) => mitAnteil.filter((p) => gruppeVon(p) === gruppe)),
    ohneAnteil: jeGruppe((gruppe) => andere.filter((p) => gruppeVon(p) === gruppe)),
    andere,
    ausgeblendet: eigene.filter(({ aktuell }) => !zaehltMit(aktuell.werte)),
    kmZaehler: strecke?.bezeichnung ?? null,
  };
}

export function gruppeVon({ aktuell }: Kostenposten): unknown {
  return aktuell.werte['gruppe'];
}

function jahresposten(posten: Kostenposten, jahr: number, heute: string): Jahresposten {
  const { werte } = posten.aktuell;
  const anteil = imJahr(werte, jahr, heute);
  if (anteil.summe > 0 && istFahrzeuggruppe(werte['gruppe'])) return { ...posten, imJahr: anteil };
  const grund = keinAnteilGrund(werte, jahr, heute) ?? `Zählt in ${jahr} nicht.`;
  return { ...posten, keinAnteil: { jahr, grund } };
}
