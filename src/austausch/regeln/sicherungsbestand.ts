import { istDateiinhalt } from '../../kern/regeln/klon.ts';
import type { Datei, Dateiinhalt, Satz, SatzVon } from '../../kern/regeln/saetze.ts';
import { DATEI_TABELLEN, TABELLEN, type Tabelle } from '../../kern/regeln/tabellen.ts';
import type { Dateien } from './sicherung/index.ts';
import type { GeleseneSicherung, Sicherungstabellen } from './sicherungskopf.ts';

type Bestand = { readonly [T in Tabelle]?: readonly SatzVon<T>[] };

/** Stands in a backup for the content of a file: its place among the files behind the header. */
type Dateiverweis = { readonly $datei: number };

export interface GepackterBestand {
  readonly tabellen: Sicherungstabellen;
  readonly inhalte: readonly Dateiinhalt[];
  /** How many records of files have no content on this device. */
  readonly ohneInhalt: number;
}

export const LEIHPAPIERE = 'leihpapiere-';

/** This device itself, and the case of a person over board that it records. */
const GERAET = ['geraet', 'mobaktiv'];

/** Settings that belong to this device alone: no backup takes them, and a restore keeps them. */
export function bleibtAufGeraet({ id }: Satz): boolean {
  return GERAET.includes(id) || id.startsWith(LEIHPAPIERE);
}

/** Splits the records of all stores into what the header of a backup holds and the files behind it. */
export function einpacken(bestand: Bestand, mitDateien: boolean): GepackterBestand {
  const inhalte: Dateiinhalt[] = [];
  let ohneInhalt = 0;
  const tabellen: [Tabelle, readonly Satz[]][] = [];
  for (const tabelle of TABELLEN) {
    const saetze: readonly Satz[] = bestand[tabelle] ?? [];
    if (tabelle === 'einstellungen') {
      tabellen.push([tabelle, saetze.filter((dokument) => !bleibtAufGeraet(dokument))]);
    } else if (!istDateitabelle(tabelle)) {
      tabellen.push([tabelle, saetze]);
    } else if (mitDateien) {
      tabellen.push([tabelle, saetze.map(mitVerweis)]);
    }
  }
  return { tabellen: Object.fromEntries(tabellen), inhalte, ohneInhalt };

  function mitVerweis(satz: Satz & { readonly inhalt?: unknown }): Satz {
    const { inhalt } = satz;
    if (istDateiinhalt(inhalt)) {
      const verweis: Dateiverweis = { $datei: inhalte.push(inhalt) - 1 };
      return { ...satz, inhalt: verweis } as Satz;
    }
    ohneInhalt++;
    return { ...satz, inhalt: null } as Satz;
  }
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

/** The place that a record of a file refers to; nothing for one without content. */
export function verweisVon(satz: Satz): unknown {
  const { inhalt } = satz as { readonly inhalt?: Partial<Dateiverweis> | null };
  return inhalt?.$datei;
}

function mitInhalt(satz: Satz, dateien: Dateien): Satz {
  const stelle = verweisVon(satz);
  const { mime } = satz as Partial<Datei>;
  const inhalt = typeof stelle === 'number' ? dateien.datei(stelle, mime || '') : null;
  return { ...satz, inhalt } as Satz;
}
