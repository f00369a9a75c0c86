import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import type { Nachweisfeld } from '../../../papiere/regeln/nachweise.ts';
import type { Angabe, Angabenwerte } from './arten/art.ts';
import { artVon } from './artentabelle.ts';
import { datumAnzeige } from './datum.ts';
import { istGeburtsfeld, istNamensfeld } from './person.ts';
import { leer, normal } from './texte.ts';

export type Abbild = {
  /** By the key of the proof's field. */
  readonly werte: Readonly<Record<string, string>>;
  /** What the proof kind still needs a field for. */
  readonly fehlend: readonly Angabe[];
};

/** The values that every proof has a field for. */
export const GEMEINSAME_ROLLEN = ['nummer', 'aussteller', 'ausgestelltAm', 'gueltigBis', 'klassen'];

/** Puts the values of a capture into the fields of the proof kind under which it is stored. */
export function aufFelderAbbilden(
  artId: string,
  felder: readonly Nachweisfeld[],
  werte: Angabenwerte,
): Abbild {
  const art = artVon(artId);
  const abgebildet: Record<string, string> = {};
  const fehlend: Angabe[] = [];
  for (const angabe of art?.angaben ?? []) {
    const { rolle, person } = angabe;
    const wert = werte[rolle];
    if (!wert || leer(wert)) continue;
    const feld = feldFuerAngabe(felder, angabe);
    if (feld) {
      abgebildet[feld.key] = istGemeinsamesGeburtsfeld(feld)
        ? `${datumAnzeige(werte['geburtsdatum'])} ${werte['geburtsort'] ?? ''}`.trim()
        : wert;
    } else if (
      person ||
      GEMEINSAME_ROLLEN.includes(rolle) ||
      art?.gehoertZu === 'person' ||
      art?.eigen
    ) {
      fehlend.push(angabe);
    }
  }
  return { werte: abgebildet, fehlend };
}

export function feldFuerAngabe(
  felder: readonly Nachweisfeld[],
  { rolle, label, papier, person }: Angabe,
): Nachweisfeld | null {
  const geburt = rolle === 'geburtsdatum' || rolle === 'geburtsort';
  const passtPapier = (feld: Nachweisfeld) =>
    papier && !person && !geburt && feld.papier === papier;
  const passtLabel = (feld: Nachweisfeld) =>
    normal(feld.label) === normal(label) ||
    istNamensfeld(feld.label, rolle) ||
    (rolle === 'geburtsdatum' && istGeburtsfeld(feld.label).datum) ||
    (rolle === 'geburtsort' && istGeburtsfeld(feld.label).ort);
  return (
    felder.find(({ key }) => key === rolle) ??
    felder.find(passtPapier) ??
    felder.find(passtLabel) ??
    null
  );
}

/** What a proof has against its values, by role: the user knows only the fields of the paper. */
export function meldungenJeAngabe(
  artId: string,
  felder: readonly Nachweisfeld[],
  fehler: Meldungen,
): Meldungen {
  const angaben = artVon(artId)?.angaben ?? [];
  const rolleVon = (key: string) =>
    angaben.find((angabe) => feldFuerAngabe(felder, angabe)?.key === key)?.rolle;
  return Object.fromEntries(
    Object.entries(fehler).map(([key, text]) => [rolleVon(key) ?? key, text]),
  );
}

function istGemeinsamesGeburtsfeld({ label }: Nachweisfeld): boolean {
  const { datum, ort } = istGeburtsfeld(label);
  return datum && ort;
}
