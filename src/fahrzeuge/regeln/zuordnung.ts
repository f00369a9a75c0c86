import type { Wahl } from '../../kern/regeln/feld.ts';
import { aktive } from './bestand.ts';
import { neuerEintrag } from './eintrag.ts';
import {
  ANDERES_FAHRZEUG,
  type Fahrzeugeintrag,
  type Fahrzeugstand,
  hauptfahrzeugVon,
  nameVon,
  ZUORDNUNG_FELD,
} from './fahrzeug.ts';
import { art } from './fahrzeugarten/index.ts';
import { fahrzeugwahl } from './fahrzeugwahl.ts';

/** Links of damaged data may form loops, so every way upwards ends after this many steps. */
const MAX_SCHRITTE = 50;

export interface Fahrzeugbezug {
  readonly id: string;
  readonly name: string;
  readonly artId: string;
  readonly artName: string;
}

/** A vehicle below another one: how deep, and which one it belongs to directly. */
export interface Dazugehoeriges extends Fahrzeugbezug {
  readonly tiefe: number;
  readonly ueber: string;
  readonly ueberId: string;
}

/** What a vehicle belongs to, upwards, and what belongs to it. Given-away vehicles are left out. */
export interface Zuordnung {
  readonly hauptfahrzeug: Fahrzeugbezug | null;
  readonly kette: readonly Fahrzeugbezug[];
  readonly direkt: readonly Fahrzeugbezug[];
  readonly alle: readonly Dazugehoeriges[];
}

/** Why a vehicle cannot belong to another one. A new vehicle has no identifier yet. */
export function zuordnungMeldung(
  eigeneId: string | null,
  wunschId: string,
  staende: readonly Fahrzeugstand[],
): string | null {
  if (wunschId === eigeneId) return 'Ein Fahrzeug kann nicht zu sich selbst gehören.';
  const wunsch = finde(staende, wunschId);
  if (!wunsch) return 'Dieses Fahrzeug wurde nicht gefunden.';
  if (wunsch.fahrzeug.abgabe) {
    return 'Dieses Fahrzeug ist abgegeben und steht nicht zur Auswahl.';
  }
  const schluss = eigeneId === null ? null : kreisschluss(eigeneId, wunsch, staende);
  if (!schluss) return null;
  const ueber = schluss === wunsch ? '' : `über „${nameVon(schluss)}“ `;
  return `„${nameVon(wunsch)}“ gehört schon ${ueber}zu diesem Fahrzeug. So entstünde ein Kreis.`;
}

export function zuordnungVon(id: string, staende: readonly Fahrzeugstand[]): Zuordnung | null {
  const eigenes = finde(staende, id);
  if (!eigenes) return null;
  const gueltige = aktive(staende);
  const kette = ketteAufwaerts(eigenes, gueltige).map(bezug);
  return {
    hauptfahrzeug: kette[0] ?? null,
    kette,
    direkt: direktUnter(id, gueltige).map(bezug),
    alle: allesUnter(eigenes, gueltige),
  };
}

/**
 * The vehicles that another one may belong to: none below it, so that no choice closes a loop. The
 * stored main vehicle is always among them, also when it was given away or is not on this device,
 * so that it stays chosen and can still be released.
 */
export function zuordnungWahl(eigeneId: string | null, staende: readonly Fahrzeugstand[]): Wahl[] {
  const eigenes = eigeneId === null ? null : finde(staende, eigeneId);
  const darunter = eigenes ? allesUnter(eigenes, aktive(staende)).map(({ id }) => id) : [];
  const gesperrt = new Set([eigeneId, ...darunter]);
  const waehlbare = aktive(staende).filter(({ fahrzeug }) => !gesperrt.has(fahrzeug.id));
  const wahl = fahrzeugwahl(waehlbare, { mitArt: true });
  const bisher = eigenes && hauptfahrzeugVon(eigenes.aktuell.werte);
  if (!bisher || wahl.some(({ wert }) => wert === bisher)) return wahl;
  return [...wahl, bisherigesHauptfahrzeug(bisher, staende)];
}

/** The entries that release the vehicles which belong directly to one that goes. */
export function geloesteZuordnungen(
  hauptId: string,
  staende: readonly Fahrzeugstand[],
  jetzt: string,
): { readonly name: string; readonly eintrag: Fahrzeugeintrag }[] {
  return aktive(staende)
    .filter(({ aktuell }) => hauptfahrzeugVon(aktuell.werte) === hauptId)
    .map((stand) => {
      const werte = { ...stand.aktuell.werte, [ZUORDNUNG_FELD.key]: null };
      const eintrag = neuerEintrag(stand.fahrzeug, stand.aktuell, werte, jetzt);
      return { name: nameVon(stand), eintrag };
    });
}

/** The vehicle above the wished one, or itself, that already belongs to the own one. */
function kreisschluss(
  eigeneId: string,
  wunsch: Fahrzeugstand,
  staende: readonly Fahrzeugstand[],
): Fahrzeugstand | null {
  let stelle: Fahrzeugstand | undefined = wunsch;
  for (let schritt = 0; schritt < MAX_SCHRITTE && stelle; schritt++) {
    const haupt = hauptfahrzeugVon(stelle.aktuell.werte);
    if (haupt === eigeneId) return stelle;
    stelle = haupt === null ? undefined : finde(staende, haupt);
  }
  return null;
}

function ketteAufwaerts(
  eigenes: Fahrzeugstand,
  gueltige: readonly Fahrzeugstand[],
): Fahrzeugstand[] {
  const kette: Fahrzeugstand[] = [];
  let stelle = hauptfahrzeugIn(gueltige, eigenes);
  while (
    stelle &&
    stelle.fahrzeug.id !== eigenes.fahrzeug.id &&
    !kette.includes(stelle) &&
    kette.length < MAX_SCHRITTE
  ) {
    kette.push(stelle);
    stelle = hauptfahrzeugIn(gueltige, stelle);
  }
  return kette;
}

/** Level by level; each vehicle once, so that a loop in the stored links ends. */
function allesUnter(eigenes: Fahrzeugstand, gueltige: readonly Fahrzeugstand[]): Dazugehoeriges[] {
  const gefunden: Dazugehoeriges[] = [];
  const gesehen = new Set([eigenes.fahrzeug.id]);
  let ebene: readonly Fahrzeugstand[] = [eigenes];
  for (let tiefe = 1; ebene.length > 0; tiefe++) {
    ebene = ebene.flatMap((oben) =>
      direktUnter(oben.fahrzeug.id, gueltige).filter((stand) => {
        if (gesehen.has(stand.fahrzeug.id)) return false;
        gesehen.add(stand.fahrzeug.id);
        gefunden.push({
          ...bezug(stand),
          tiefe,
          ueber: nameVon(oben),
          ueberId: oben.fahrzeug.id,
        });
        return true;
      }),
    );
  }
  return gefunden;
}

function direktUnter(id: string, gueltige: readonly Fahrzeugstand[]): Fahrzeugstand[] {
  return gueltige.filter(
    ({ fahrzeug, aktuell }) => fahrzeug.id !== id && hauptfahrzeugVon(aktuell.werte) === id,
  );
}

function hauptfahrzeugIn(
  gueltige: readonly Fahrzeugstand[],
  { aktuell }: Fahrzeugstand,
): Fahrzeugstand | undefined {
  const id = hauptfahrzeugVon(aktuell.werte);
  return id === null ? undefined : finde(gueltige, id);
}

function bisherigesHauptfahrzeug(id: string, staende: readonly Fahrzeugstand[]): Wahl {
  const stand = finde(staende, id);
  if (!stand) return { wert: id, label: ANDERES_FAHRZEUG };
  const label = fahrzeugwahl([stand], { mitArt: true })[0]?.label ?? '';
  return { wert: id, label: stand.fahrzeug.abgabe ? `${label} (abgegeben)` : label };
}

function bezug(stand: Fahrzeugstand): Fahrzeugbezug {
  const { id, art: artId } = stand.fahrzeug;
  return { id, name: nameVon(stand), artId, artName: art(artId)?.name ?? '' };
}

function finde(staende: readonly Fahrzeugstand[], id: string): Fahrzeugstand | undefined {
  return staende.find(({ fahrzeug }) => fahrzeug.id === id);
}
