import { type Welt, WURZEL } from './arten.ts';
import { type Fahrzeugart, MAX_TIEFE } from './artenbaum.ts';
import { feldname } from './feldlisten.ts';
import { artenbaum, ganzerArtenbaum } from './zustand.ts';

export interface Wurzelknoten {
  readonly id: string;
  readonly name: string;
  readonly eltern: null;
  readonly gruppe: true;
  readonly ausgeblendet: false;
}

/** A kind as vehicles show it, also one that this device does not know. */
export type Artanzeige = Omit<Fahrzeugart, 'eltern'> & { readonly unbekannt?: true };

export interface Baumeintrag {
  readonly id: string;
  readonly name: string;
  /** The root belongs to no world. */
  readonly welt: Welt | null;
  readonly tiefe: number;
  /** The node orders the tree, or has kinds below it. */
  readonly gruppe: boolean;
  /** A vehicle can have this kind. */
  readonly waehlbar: boolean;
}

const ALLE_FAHRZEUGE: Wurzelknoten = {
  id: WURZEL,
  name: 'Alle Fahrzeuge',
  eltern: null,
  gruppe: true,
  ausgeblendet: false,
};

export function knoten(id: string): Fahrzeugart | Wurzelknoten | null {
  return id === WURZEL ? ALLE_FAHRZEUGE : art(id);
}

/** Nothing for the root, for a deleted kind and for one of another device. */
export function art(id: string): Fahrzeugart | null {
  return artenbaum().arten.get(id) ?? null;
}

/** Also one that was deleted here: whose vehicle comes from elsewhere brings it back. */
export function jeBekannte(id: string): Fahrzeugart | null {
  return art(id) ?? ganzerArtenbaum().arten.get(id) ?? null;
}

/** A vehicle of an unknown kind goes on as a land vehicle with nothing but its name. */
export function artSicher(id: string): Artanzeige {
  return (
    art(id) ?? {
      id,
      name: 'Art unbekannt',
      welt: 'land',
      felder: [],
      eigen: false,
      ausgeblendet: false,
      geloescht: false,
      unbekannt: true,
    }
  );
}

/** The node itself, the one above it, and so on up to the root. */
export function vorfahren(id: string): string[] {
  const kette: string[] = [];
  let stelle = knoten(id);
  while (stelle && kette.length < MAX_TIEFE) {
    kette.push(stelle.id);
    stelle = stelle.eltern === null ? null : knoten(stelle.eltern);
  }
  return kette;
}

export function kinder(id: string): Fahrzeugart[] {
  return [...(artenbaum().kinder.get(id) ?? [])];
}

/** Everything below a node, each kind followed by all that is below it. */
export function nachkommen(id: string): string[] {
  const gefunden = new Set<string>([id]);
  const sammle = (eltern: string): void => {
    for (const kind of kinder(eltern)) {
      if (gefunden.has(kind.id)) continue;
      gefunden.add(kind.id);
      sammle(kind.id);
    }
  };
  sammle(id);
  gefunden.delete(id);
  return [...gefunden];
}

export function gehoertZu(id: string, gruppe: string): boolean {
  return vorfahren(id).includes(gruppe);
}

/** Whether a vehicle may be given this kind: neither it nor a group above it is hidden. */
export function sichtbar(id: string): boolean {
  return vorfahren(id).every((vorfahr) => !knoten(vorfahr)?.ausgeblendet);
}

/** The tree from the root down; a hidden kind goes with everything below it. */
export function baum(mitAusgeblendeten = false): Baumeintrag[] {
  return zweig(ALLE_FAHRZEUGE, 0, mitAusgeblendeten);
}

/** The kinds that a vehicle can have. */
export function alle(mitAusgeblendeten = false): Fahrzeugart[] {
  return baum(mitAusgeblendeten).flatMap(({ id, waehlbar }) => (waehlbar ? (art(id) ?? []) : []));
}

export function kennungFeld(id: string): string | null {
  return art(id)?.kennung ?? null;
}

/** Trailers are pulled, so they never pull themselves. */
export function istAnhaenger(id: string): boolean {
  return (art(id)?.felder ?? []).some((angabe) => feldname(angabe) === 'zugfahrzeuge');
}

function zweig(
  stelle: Fahrzeugart | Wurzelknoten,
  tiefe: number,
  mitAusgeblendeten: boolean,
): Baumeintrag[] {
  const darunter = kinder(stelle.id);
  const eintrag: Baumeintrag = {
    id: stelle.id,
    name: stelle.name,
    welt: 'welt' in stelle ? stelle.welt : null,
    tiefe,
    gruppe: !!stelle.gruppe || darunter.length > 0,
    waehlbar: !stelle.gruppe,
  };
  const gezeigt = darunter.filter((kind) => mitAusgeblendeten || !kind.ausgeblendet);
  return [eintrag, ...gezeigt.flatMap((kind) => zweig(kind, tiefe + 1, mitAusgeblendeten))];
}
