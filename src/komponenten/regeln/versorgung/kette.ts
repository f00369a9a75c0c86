/*
 * Sorts the components of a vehicle into the lists of its supply chain. `kette` takes those in
 * place, orders them by name, splits them into tanks and others and picks out the consumers; the
 * small predicates below decide on the lists. These can overlap: a component with an electric and
 * a fuel supply stands both under its tank and under `strom`. `glied` and `mitStoff` reduce each
 * component to what a list shows.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { vergleicheNamen } from '../../../kern/regeln/sortierung.ts';
import { nurText } from '../../../kern/regeln/werte.ts';
import { findeKomponente, type Komponentenstand } from '../komponente.ts';
import { istMotor, istTank, istVerbraucher } from '../komponenten/arten.ts';
import { eingebaute } from '../komponenten/baum.ts';
import { type Tankwerte, tankwerte } from '../tanken/tankwerte.ts';
import {
  quellenIds,
  tankinhalt,
  type Verbrauchsbasis,
  verbrauchAus,
  verbraucherVon,
  versorgungenListe,
} from './versorgungen.ts';

export interface Glied {
  readonly id: string;
  readonly name: string;
}

interface MitStoff extends Glied {
  readonly stoff: string | null;
}

export interface Kettentank extends MitStoff, Tankwerte {
  readonly inhalt: string | null;
  readonly verbraucher: readonly (MitStoff & { readonly aus: Verbrauchsbasis })[];
}

/** It has a capacity among its features, but is no tank. */
export interface Umwandelbar extends Glied {
  readonly inhalt: string;
  readonly istTeil: boolean;
  readonly ueber: string | null;
}

/** What a vehicle supplies from where. Every list is sorted by name. */
export interface Kette {
  readonly tanks: readonly Kettentank[];
  /** `inaktiv`: the chosen tanks are hidden, removed or no tanks any more. */
  readonly ohneQuelle: readonly (MitStoff & { readonly grund: 'keine' | 'inaktiv' })[];
  readonly strom: readonly Glied[];
  /** Main components of which nobody has said whether they consume anything. */
  readonly offen: readonly Glied[];
  readonly umwandelbar: readonly Umwandelbar[];
  /** Named like a water tank, but not yet one that can be filled or emptied. */
  readonly wasserOffen: readonly Glied[];
  /**
   * True without tanks and consumers, even if `offen` or `umwandelbar` has something in it.
   */
  readonly leer: boolean;
}

/**
 * Finds "Wassertank" and "Tank Grauwasser", and faecal tanks spelt with "ä" or "ae". Words such as
 * "Abwasser" count only as the whole name, and "Wasserpumpe" does not match.
 */
export const WASSERTANK_NAME =
  /wasser.*tank|tank.*wasser|f(?:ä|ae)kalien?[\s-]*tank|^(?:frisch|grau|schwarz|ab|trink)wasser$/iu;

export function kette(liste: readonly Komponentenstand[]): Kette {
  // Sorted once, here: `filter`, `map` and `flatMap` keep the order for the lists below.
  const aktiv = eingebaute(liste).sort((a, b) => vergleicheNamen(nameVon(a), nameVon(b)));
  const tanks = aktiv.filter(({ komponente }) => istTank(komponente));
  const andere = aktiv.filter(({ komponente }) => !istTank(komponente));
  const verbraucher = andere.filter(({ aktuell }) => istVerbraucher(aktuell.werte));
  // Consumers with at least one of these tanks as a source. The `includes` below compares by
  // identity, so these must be the same objects as in `verbraucher`.
  const amTank = verbraucherVon(
    verbraucher,
    tanks.map(({ komponente }) => komponente.id),
  );
  // A consumer with any electric supply is kept out of `ohneQuelle`, even when its fuel supply has
  // no tank. The reason is `inaktiv` when tank ids are stored but none belongs to a tank in place.
  return {
    tanks: tanks.map((tank) => kettentank(tank, amTank)),
    ohneQuelle: verbraucher
      .filter((stand) => !brauchtStrom(stand) && !amTank.includes(stand))
      .map((stand) => ({
        ...mitStoff(stand),
        grund: quellenIds(stand.aktuell.werte).length > 0 ? 'inaktiv' : 'keine',
      })),
    strom: verbraucher.filter(brauchtStrom).map(glied),
    offen: andere.filter(istUnbeantwortet).map(glied),
    umwandelbar: andere.flatMap((stand) => alsUmwandelbar(stand, liste)),
    wasserOffen: aktiv.filter(istOffenerWassertank).map(glied),
    leer: tanks.length === 0 && verbraucher.length === 0,
  };
}

function kettentank(tank: Komponentenstand, verbraucher: readonly Komponentenstand[]): Kettentank {
  return {
    ...mitStoff(tank),
    ...tankwerte(tank.aktuell.werte),
    inhalt: tankinhalt(tank.aktuell.werte),
    verbraucher: verbraucherVon(verbraucher, tank.komponente.id).map((stand) => ({
      ...mitStoff(stand),
      aus: verbrauchAus(stand.aktuell.werte),
    })),
  };
}

function alsUmwandelbar(
  stand: Komponentenstand,
  liste: readonly Komponentenstand[],
): Umwandelbar[] {
  const inhalt = tankinhalt(stand.aktuell.werte);
  // A water tank still to be settled is left to `wasserOffen`, so that it is not offered twice.
  if (!inhalt || !kannTankWerden(stand) || istOffenerWassertank(stand)) return [];
  const { parentId } = stand.komponente;
  // Looked up in the whole list, not just among the components in place. For a main component the
  // result is null, which `&&` passes on to `ueber`.
  const oben = findeKomponente(liste, parentId);
  return [{ ...glied(stand), inhalt, istTeil: Boolean(parentId), ueber: oben && nameVon(oben) }];
}

function istOffenerWassertank(stand: Komponentenstand): boolean {
  // A substance settles the matter only for a tank. Another component with such a name stays open
  // whatever its substance.
  const gefuellt = istTank(stand.komponente) && mitStoff(stand).stoff;
  return kannTankWerden(stand) && !gefuellt && WASSERTANK_NAME.test(nameVon(stand).trim());
}

function kannTankWerden({ komponente, aktuell }: Komponentenstand): boolean {
  // Does not ask whether it is a tank already, which is why `wasserOffen` can also list tanks
  // without a substance.
  return !istMotor(komponente) && !istVerbraucher(aktuell.werte);
}

function brauchtStrom({ aktuell }: Komponentenstand): boolean {
  return versorgungenListe(aktuell.werte).some(({ strom }) => strom);
}

function istUnbeantwortet({ komponente, aktuell }: Komponentenstand): boolean {
  // "nein" is an answer too; only a missing or empty value is open. Parts are never asked about.
  return !komponente.parentId && !aktuell.werte['verbraucher'];
}

export function glied(stand: Komponentenstand): Glied {
  return { id: stand.komponente.id, name: nameVon(stand) };
}

function mitStoff(stand: Komponentenstand): MitStoff {
  return { ...glied(stand), stoff: nurText(stand.aktuell.werte['stoff']) || null };
}
