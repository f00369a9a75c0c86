import type { Feld } from '../../kern/regeln/feld.ts';
import {
  type Aenderung,
  nachNr,
  unterschiedeFelder,
  type Verlaufsschritt,
} from '../../kern/regeln/verlauf.ts';
import type { Wert, Werte } from '../../kern/regeln/werte.ts';
import type { Fahrzeugnamen } from './bestand.ts';
import { ANDERES_FAHRZEUG, type Fahrzeugeintrag, ZUORDNUNG_FELD } from './fahrzeug.ts';
import { art, felder, mitPunktnamen } from './fahrzeugarten/index.ts';

export type Fahrzeugschritt = Verlaufsschritt<Fahrzeugeintrag>;

const ART_FELD: Feld = { key: 'art', label: 'Fahrzeugart', typ: 'text' };

/** What differs in the name, in the fields of the kind and in the main vehicle. */
export function fahrzeugUnterschiede(artId: string, alt: Werte, neu: Werte): Aenderung[] {
  return unterschiedeFelder([...felder(artId), ZUORDNUNG_FELD], alt, neu);
}

/** The history of a vehicle, newest entry first; a change of kind is the first change of its entry. */
export function fahrzeugVerlauf(
  eintraege: readonly Fahrzeugeintrag[],
  heutigeArt: string,
): Fahrzeugschritt[] {
  const folge = [...eintraege].sort(nachNr);
  const arten = artJeEintrag(folge, heutigeArt);
  return folge
    .map((eintrag, i) => {
      const vorher = folge[i - 1] ?? null;
      const artId = arten[i] ?? heutigeArt;
      const aenderungen = vorher
        ? [
            ...artAenderung(arten[i - 1] ?? heutigeArt, artId),
            ...fahrzeugUnterschiede(
              artId,
              mitPunktnamen(vorher.werte),
              mitPunktnamen(eintrag.werte),
            ),
          ]
        : [];
      return { eintrag, vorher, aenderungen };
    })
    .reverse();
}

/**
 * The kind at each entry. Old entries that don't say it come from before the first recorded change
 * of kind, or from a vehicle whose kind never changed.
 */
export function artJeEintrag(folge: readonly Fahrzeugeintrag[], heutigeArt: string): string[] {
  const ersteArt = folge.find(({ artVorher }) => artVorher)?.artVorher ?? heutigeArt;
  return folge.map((eintrag) => eintrag.art ?? ersteArt);
}

export function nenntFahrzeuge(verlauf: readonly Fahrzeugschritt[]): boolean {
  return verlauf.some(({ aenderungen }) => aenderungen.some(istFahrzeugbezug));
}

/** The same history with names in place of the identifiers of other vehicles. */
export function mitFahrzeugnamen(
  verlauf: readonly Fahrzeugschritt[],
  namen: Fahrzeugnamen,
): Fahrzeugschritt[] {
  const text = (wert: Wert) =>
    (Array.isArray(wert) ? wert : [wert])
      .filter((id) => typeof id === 'string' && id !== '')
      .map((id) => namen.get(String(id))?.name ?? ANDERES_FAHRZEUG)
      .join(', ') || null;
  const benannt = (aenderung: Aenderung): Aenderung => {
    if (!istFahrzeugbezug(aenderung)) return aenderung;
    const { key, label, alt, neu } = aenderung;
    return { key, label, feld: { key, label, typ: 'text' }, alt: text(alt), neu: text(neu) };
  };
  return verlauf.map((schritt) => ({ ...schritt, aenderungen: schritt.aenderungen.map(benannt) }));
}

function istFahrzeugbezug({ key, feld }: Aenderung): boolean {
  return key === ZUORDNUNG_FELD.key || feld.typ === 'fahrzeuge';
}

function artAenderung(alteArt: string, neueArt: string): Aenderung[] {
  if (alteArt === neueArt) return [];
  const name = (artId: string) => art(artId)?.name ?? artId;
  const { key, label } = ART_FELD;
  return [{ key, label, feld: ART_FELD, alt: name(alteArt), neu: name(neueArt) }];
}
