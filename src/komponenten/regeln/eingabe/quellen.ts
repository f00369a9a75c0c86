// Where a consumer's supplies come from: tanks and voltages, for the first and the further ones.
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import {
  alsListe,
  alsTafel,
  alsText,
  nurText,
  type Rohwerte,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import { findeKomponente, type Komponentenstand } from '../komponente.ts';
import { type Benannt, mitGetragenen, nachName } from '../offeneListe.ts';
import { nurTexte } from '../texte.ts';
import * as Versorgung from '../versorgung/index.ts';

/** What the supply answers of one component are checked against. */
export interface Umfeld {
  readonly eigeneId: string | null;
  readonly istTank: boolean;
  /** The current values; none for a new component. */
  readonly bisher: Werte;
  readonly liste: readonly Komponentenstand[];
  readonly stoffe: Versorgung.StoffeDokument;
  readonly spannungen: readonly Benannt[];
  /** The supplies that its runs name, removed ones too: a new one would inherit their hours. */
  readonly gelaufen: readonly string[];
  readonly jetzt: string;
}

export function weitereVorbereiten(roh: Rohwerte, u: Umfeld, fehler: Meldungen): Werte[] {
  const eingabe = roh['weitere'] === undefined ? u.bisher['weitere'] : roh['weitere'];
  const zeilen = alsListe(eingabe).map((zeile): Rohwerte => alsTafel(zeile));
  if (zeilen.length > Versorgung.MAX_WEITERE) {
    fehler['weitere'] = `Bitte höchstens ${Versorgung.MAX_WEITERE} weitere Versorgungen.`;
  }
  const kennung = kennungsgeber(zeilen, u);
  return zeilen.flatMap((zeile, i): Werte[] => {
    const name = nurText(zeile['stoff']);
    if (!name) return [];
    const praefix = `Versorgung ${i + 2}: `;
    const stoff = nachName(gueltigeStoffe(u), name)?.label;
    if (!stoff) {
      fehler['weitere'] ??=
        `${praefix}Den Stoff „${name}“ gibt es in der Liste nicht. Neue Stoffe legst du bei der ersten Versorgung an.`;
      return [];
    }
    const id = kennung(nurText(zeile['id']));
    if (!Versorgung.istStrom(stoff)) {
      return [
        { id, stoff, quellen: quellenPruefen(zeile['quellen'], u, fehler, 'weitere', praefix) },
      ];
    }
    const liste = gueltigeSpannungen(u);
    const spannung = spannungPruefen(liste, zeile['spannung'], fehler, 'weitere', null, praefix);
    return [{ id, stoff, quellen: [], spannung }];
  });
}

/**
 * Hidden and removed tanks are sources too. So is what the component draws from already: where that
 * tank is not on this device, no form has a box to take it out with.
 */
export function quellenPruefen(
  roh: unknown,
  u: Umfeld,
  fehler: Meldungen,
  key: string,
  praefix = '',
): string[] {
  const quellen = quellenAus(roh);
  const bisherige = Versorgung.quellenIds(u.bisher);
  const istQuelle = (id: string) =>
    bisherige.includes(id) ||
    (id !== u.eigeneId && Versorgung.istTank(findeKomponente(u.liste, id)?.komponente));
  if (!quellen.every(istQuelle)) {
    fehler[key] ??= `${praefix}Eine gewählte Quelle ist kein Tank dieses Fahrzeugs.`;
  }
  return quellen;
}

export function quellenAus(roh: unknown): string[] {
  return [...new Set(alsListe(roh).map(alsText).filter(Boolean))];
}

/** The voltage as the list writes it. `bisher` is valid in any case, and stands in for no input. */
export function spannungPruefen(
  liste: readonly Benannt[],
  roh: unknown,
  fehler: Meldungen,
  key: string,
  bisher: unknown,
  praefix = '',
): string | null {
  const name = nurText(roh === undefined ? bisher : roh);
  const bekannt = nachName(mitGetragenen(liste, [bisher]), name);
  if (name && !bekannt) {
    fehler[key] ??=
      `${praefix}Diese Spannung gibt es in der Liste nicht. Eigene Spannungen legst du unter „Spannungen“ an.`;
  }
  return bekannt?.label ?? null;
}

export function gueltigeStoffe({ stoffe, bisher }: Umfeld): Benannt[] {
  return mitGetragenen(Versorgung.stoffeListe(stoffe), getragene(bisher, 'stoff'));
}

export function gueltigeSpannungen({ spannungen, bisher }: Umfeld): Benannt[] {
  return mitGetragenen(spannungen, getragene(bisher, 'spannung'));
}

/** What the component names in any of its supplies. */
export function getragene(werte: Rohwerte, key: 'stoff' | 'spannung'): string[] {
  const weitere = Versorgung.weitereVersorgungen(werte['weitere']);
  return nurTexte([werte[key], ...weitere.map((versorgung) => versorgung[key])]);
}

/** A supply that was there keeps its identifier; a new one gets the lowest that nothing names. */
function kennungsgeber(zeilen: readonly Rohwerte[], u: Umfeld): (genannt: string) => string {
  const bisherige = Versorgung.weitereVersorgungen(u.bisher['weitere']).map(({ id }) => id);
  const bleibende = new Set(bisherige.filter((id) => zeilen.some((zeile) => zeile['id'] === id)));
  const vergeben = new Set([...bleibende, ...u.gelaufen]);
  return (genannt) => {
    if (bleibende.delete(genannt)) return genannt;
    let nr = 2;
    while (vergeben.has(`v${nr}`)) nr += 1;
    vergeben.add(`v${nr}`);
    return `v${nr}`;
  };
}
