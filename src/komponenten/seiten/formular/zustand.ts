import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import type { Komponentenstand } from '../../regeln/komponente.ts';
import * as Komponenten from '../../regeln/komponenten/index.ts';
import type { Listeneintrag } from '../../regeln/offeneListe.ts';
import * as Versorgung from '../../regeln/versorgung/index.ts';

/** The choices „Neue Einheit …“ and „Neuer Stoff …“. They never reach the data door. */
export const EINHEIT_NEU = '__neu__';
export const STOFF_NEU = '__neu__';

/** A feature as it is being typed; `einheit` is `EINHEIT_NEU` while `neueEinheit` counts. */
export type Merkmaleingabe = Record<'name' | 'wert' | 'einheit' | 'neueEinheit' | 'bezug', string>;

/** A further supply; a new one has no `id` yet. */
export type Versorgungseingabe = Record<'id' | 'stoff' | 'spannung', string> & {
  quellen: readonly string[];
};

/** All that the component form holds. It can be parked and taken up again as a whole. */
export interface Formularzustand {
  /** Empty for a part, and until the kind of a new main component is chosen. */
  art: string;
  /** The entries as the user left them, also of questions that are not asked at present. */
  werte: Record<string, unknown>;
  merkmale: Merkmaleingabe[];
  weitere: Versorgungseingabe[];
  fehler: Meldungen;
  /** The values that the form was filled from, and the entry that they are of. */
  readonly gezeigt: Werte;
  readonly stand?: string;
  /** Whether the short name still follows the name; undecided until it is first suggested. */
  kurzAuto?: boolean;
}

/** What the form offers to choose from. */
export interface Listen {
  readonly merkmale: readonly Listeneintrag<Komponenten.Merkmal>[];
  readonly einheiten: readonly Listeneintrag[];
  readonly stoffe: readonly Listeneintrag[];
  readonly spannungen: readonly Versorgung.Spannung[];
  readonly komponenten: readonly Komponentenstand[];
}

/** What the parts of the form share. */
export interface Formular {
  readonly zustand: Formularzustand;
  readonly listen: Listen;
  /** Reads the entries, makes the change, draws anew and gives the focus to what `fokus` selects. */
  readonly aendern: (aenderung: () => void, fokus?: string) => void;
  /** Parks the form and opens the one for a new tank. */
  readonly tankAnlegen: () => void;
}

/** The control of a field, with its value and its message. */
export function frage({ zustand }: Formular, feld: Feld, beiAenderung?: () => void): HTMLElement {
  return feldElement(feld, zustand.werte[feld.key], zustand.fehler[feld.key], beiAenderung);
}

export function anfangszustand(stand: Komponentenstand | null): Formularzustand {
  const gezeigt = stand?.aktuell.werte ?? {};
  return {
    art: stand && !stand.komponente.parentId ? (stand.komponente.art ?? '') : '',
    werte: {
      ...gezeigt,
      verbraucher: alsText(gezeigt['verbraucher']),
      stoff: alsText(gezeigt['stoff']),
      quellen: Versorgung.quellenErste(gezeigt),
      verbrauchAus: Versorgung.verbrauchAus(gezeigt),
      fuellstand: fuellstandText(gezeigt),
    },
    merkmale: Komponenten.merkmalzeilen(gezeigt).map((zeile) => ({ ...LEERES_MERKMAL, ...zeile })),
    weitere: Versorgung.weitereVersorgungen(gezeigt['weitere']).map((v) => ({
      id: v.id,
      stoff: v.stoff ?? '',
      spannung: v.spannung ?? '',
      quellen: v.quellen,
    })),
    fehler: {},
    gezeigt,
    stand: stand?.aktuell.id,
  };
}

export const LEERES_MERKMAL: Merkmaleingabe = {
  name: '',
  wert: '',
  einheit: '',
  neueEinheit: '',
  bezug: '',
};

/** The input for the data door. */
export function eingabeAus({ werte, merkmale, weitere, gezeigt }: Formularzustand) {
  const { fuellstand, neuerStoff, ...angaben } = werte;
  return {
    ...angaben,
    ...(werte['stoff'] === STOFF_NEU && { stoff: '', neuerStoff }),
    // A level that was only shown may be out of date by now, and must not count as stated today.
    ...(alsText(fuellstand) !== fuellstandText(gezeigt) && { fuellstand }),
    weitere,
    merkmale: merkmale.map((zeile) =>
      zeile.einheit === EINHEIT_NEU ? { ...zeile, einheit: '' } : { ...zeile, neueEinheit: '' },
    ),
  };
}

/** The entries that are not hidden, and the given names whether the list has them or not. */
export function angebot(liste: readonly Listeneintrag[], namen: readonly unknown[]): string[] {
  const eigene = namen.map(alsText).filter((name) => name && name !== STOFF_NEU);
  const sichtbare = liste.filter((e) => !e.ausgeblendet || eigene.includes(e.label));
  return [...new Set([...sichtbare.map(({ label }) => label), ...eigene])];
}

function fuellstandText({ fuellstand }: Werte): string {
  return mitKomma(alsText(fuellstand));
}
