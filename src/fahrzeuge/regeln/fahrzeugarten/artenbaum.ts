import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Anpassungen, EigeneArt } from './anpassungen.ts';
import { ARTEN, type Artvorlage, GRUPPEN_KNOTEN, type Welt, WURZEL } from './arten.ts';

/** A node of the tree as the user sees it. */
export interface Fahrzeugart extends Artvorlage {
  readonly eigen: boolean;
  readonly ausgeblendet: boolean;
  readonly geloescht: boolean;
}

/** The nodes that are not deleted, in the order of siblings. */
export interface Artenbaum {
  readonly arten: ReadonlyMap<string, Fahrzeugart>;
  readonly kinder: ReadonlyMap<string, readonly Fahrzeugart[]>;
}

/** How far up a chain of parents is followed; only a damaged document has longer ones. */
export const MAX_TIEFE = 20;

const FESTE = new Map([...GRUPPEN_KNOTEN, ...ARTEN].map((vorlage) => [vorlage.id, vorlage]));

/** Whose fields an own kind directly below a world gets. */
const STANDARDART: Readonly<Record<Welt, string>> = {
  land: 'auto',
  wasser: 'boot',
  luft: 'flugzeug',
};

/** The built-in tree with the user's own kinds, names and hidden marks; deleted nodes only where asked for. */
export function artenbaumAus(anpassungen: Anpassungen, mitGeloeschten = false): Artenbaum {
  // A document from a file may claim an identifier of the built-in tree.
  const erlaubte = anpassungen.eigene.filter(({ id }) => id !== WURZEL && !FESTE.has(id));
  const eigene = new Map(erlaubte.map((art) => [art.id, art]));
  const alle = new Map<string, Fahrzeugart>();
  for (const vorlage of [...FESTE.values(), ...erlaubte.map((art) => ausgestattet(art, eigene))]) {
    const { name, ausgeblendet, geloescht } = anpassungen.ueberschreibung.get(vorlage.id) ?? {};
    alle.set(vorlage.id, {
      ...vorlage,
      name: name || vorlage.name,
      eigen: eigene.has(vorlage.id),
      ausgeblendet: !!ausgeblendet,
      geloescht: !!geloescht,
    });
  }
  const lebende = [...alle.values()].filter((art) => mitGeloeschten || !istEntfallen(art, alle));
  return {
    arten: new Map(lebende.map((art) => [art.id, art])),
    kinder: gruppiere(lebende, (art) => art.eltern),
  };
}

/**
 * An own kind with the world, the fields and the identifier field of the nearest built-in node
 * above it. Deleted nodes count too, so the kind keeps its fields when that node is deleted.
 */
function ausgestattet(art: EigeneArt, eigene: ReadonlyMap<string, EigeneArt>): Artvorlage {
  const feste = festeArtUeber(art, eigene);
  const welt = feste?.welt ?? 'land';
  const quelle = feste && feste.felder.length > 0 ? feste : FESTE.get(STANDARDART[welt]);
  return {
    ...art,
    welt,
    felder: quelle?.felder ?? [],
    ...(quelle?.kennung && { kennung: quelle.kennung }),
  };
}

function festeArtUeber(
  art: EigeneArt,
  eigene: ReadonlyMap<string, EigeneArt>,
): Artvorlage | undefined {
  let eltern: string | undefined = art.eltern;
  for (let schritt = 0; schritt < MAX_TIEFE && eltern !== undefined; schritt++) {
    const feste = FESTE.get(eltern);
    if (feste) return feste;
    eltern = eigene.get(eltern)?.eltern;
  }
  return undefined;
}

/** Deleted, or below a deleted node. */
function istEntfallen(art: Fahrzeugart, alle: ReadonlyMap<string, Fahrzeugart>): boolean {
  let knoten: Fahrzeugart | undefined = art;
  for (let schritt = 0; schritt <= MAX_TIEFE && knoten; schritt++) {
    if (knoten.geloescht) return true;
    knoten = alle.get(knoten.eltern);
  }
  return false;
}
