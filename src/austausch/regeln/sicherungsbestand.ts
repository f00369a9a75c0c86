import { verbleibVon } from '../../kern/regeln/dokumente.ts';
import type { Dateiinhalt, Satz, SatzVon } from '../../kern/regeln/saetze.ts';
import { DATEI_TABELLEN, TABELLEN, type Tabelle } from '../../kern/regeln/tabellen.ts';
import { Dateisammlung, mitInhalt } from './dateiinhalte.ts';
import type { GeleseneSicherung, Sicherungstabellen } from './sicherungskopf.ts';

type Bestand = { readonly [T in Tabelle]?: readonly SatzVon<T>[] };

export interface GepackterBestand {
  readonly tabellen: Sicherungstabellen;
  readonly inhalte: readonly Dateiinhalt[];
  /** How many records of files have no content on this device. */
  readonly ohneInhalt: number;
}

/** Settings that belong to this device alone: no backup takes them, and a restore keeps them. */
export function bleibtAufGeraet({ id }: Satz): boolean {
  return verbleibVon(id) === 'hier';
}

/** Splits the records of all stores into what the header of a backup holds and the files behind it. */
export function einpacken(bestand: Bestand, mitDateien: boolean): GepackterBestand {
  const sammlung = new Dateisammlung();
  const tabellen: [Tabelle, readonly Satz[]][] = [];
  for (const tabelle of TABELLEN) {
    const saetze: readonly Satz[] = bestand[tabelle] ?? [];
    if (tabelle === 'einstellungen') {
      tabellen.push([tabelle, saetze.filter((dokument) => !bleibtAufGeraet(dokument))]);
    } else if (!istDateitabelle(tabelle)) {
      tabellen.push([tabelle, saetze]);
    } else if (mitDateien) {
      tabellen.push([tabelle, saetze.map(sammlung.mitVerweis)]);
    }
  }
  const { inhalte, ohneInhalt } = sammlung;
  return { tabellen: Object.fromEntries(tabellen), inhalte, ohneInhalt };
}

/** The records of a checked backup as the stores take them. */
export function bestandVon({ kopf, dateien }: GeleseneSicherung): Bestand {
  const tabellen = Object.entries(kopf.tabellen).map(([tabelle, saetze]) => [
    tabelle,
    istDateitabelle(tabelle) ? saetze.map((satz) => mitInhalt(satz, dateien)) : saetze,
  ]);
  return Object.fromEntries(tabellen);
}

export function istDateitabelle(tabelle: string): boolean {
  return (DATEI_TABELLEN as readonly string[]).includes(tabelle);
}
