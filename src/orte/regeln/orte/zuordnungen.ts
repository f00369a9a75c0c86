/*
 * Keeps which of the user's own component or paper names stand for a required item, per country
 * and vehicle kind. Setting and removing find an entry by its key and return a new document,
 * leaving the one passed in untouched; reading narrows the entries by country and kind, then by
 * item. The names found this way go to `komponentenMitZuordnung`, which renames components so that
 * a search for the item hits them.
 */
import { vergleichsform } from '../../../kern/regeln/sortierung.ts';
import { alsText, einzeilig } from '../../../kern/regeln/werte.ts';

/** The user's own names for one required item or paper, in one country and for one vehicle kind. */
export type Zuordnung = {
  /**
   * Built by `zuordnungSchluessel` from the four fields below. Changing how it is built would cut
   * stored entries off from setting and removing, which compare this value only.
   */
  readonly schluessel: string;
  readonly land: string;
  readonly artId: string;
  readonly art: 'ausruestung' | 'papier';
  readonly punkt: string;
  readonly namen: readonly string[];
  /**
   * The time last passed on confirming, or null if none ever was.
   */
  readonly bestaetigtAm: string | null;
};

export type ZuordnungenDokument = {
  readonly id: 'zuordnungen';
  readonly eintraege: readonly Zuordnung[];
};

/**
 * Adds this document to the shared map of documents. Its entries are optional there, which is why
 * the functions below accept a document without them.
 */
declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    zuordnungen: Partial<ZuordnungenDokument> & { readonly id: 'zuordnungen' };
  }
}

type Gelesen = Partial<ZuordnungenDokument> | null | undefined;

interface Punkt {
  readonly land: string;
  readonly artId: string;
  readonly art: string;
  readonly punkt: string;
}

/** A name without its additions in parentheses. */
export function suchbegriff(name: unknown): string {
  // A blank takes the place of the brackets, so that words on either side do not run together:
  // `Weste(fest)Kind` becomes `Weste Kind`.
  return einzeilig(alsText(name).replace(/\([^)]*\)/g, ' '));
}

export function zuordnungSchluessel(
  land: string,
  artId: string,
  art: string,
  punkt: string,
): string {
  // Country and item go in by their comparison form, the kind's id with its case kept: `Kroatien`,
  // `motorboot`, `ausruestung` and `Schwimmhilfe (fest)` give
  // `kroatien|motorboot|ausruestung|schwimmhilfe`.
  return [
    vergleichsform(land),
    alsText(artId),
    punktart(art),
    vergleichsform(suchbegriff(punkt)),
  ].join('|');
}

export function zuordnungenLeer(): ZuordnungenDokument {
  return { id: 'zuordnungen', eintraege: [] };
}

export function zuordnungenFuer(dokument: Gelesen, land: string, artId: string): Zuordnung[] {
  return (dokument?.eintraege ?? []).filter(
    (eintrag) =>
      vergleichsform(eintrag.land) === vergleichsform(land) &&
      alsText(eintrag.artId) === alsText(artId),
  );
}

export function zuordnungNamen(
  eintraege: readonly Zuordnung[],
  art: string,
  punkt: string,
): string[] {
  const gesucht = vergleichsform(suchbegriff(punkt));
  const passende = eintraege.filter(
    (eintrag) =>
      eintrag.art === punktart(art) && vergleichsform(suchbegriff(eintrag.punkt)) === gesucht,
  );
  // Several entries may match, so a name confirmed in more than one is listed once, at its first
  // place.
  return [...new Set(passende.flatMap(({ namen }) => namen))];
}

export function zuordnungSetzen(
  dokument: Gelesen,
  p: Punkt & { readonly ziel: string; readonly jetzt?: string | null },
): ZuordnungenDokument {
  const schluessel = zuordnungSchluessel(p.land, p.artId, p.art, p.punkt);
  const bisher = dokument?.eintraege ?? [];
  const erster: Zuordnung = {
    schluessel,
    land: alsText(p.land),
    artId: alsText(p.artId),
    art: punktart(p.art),
    punkt: suchbegriff(p.punkt),
    namen: [],
    bestaetigtAm: null,
  };
  // A new point first gets an entry without names, so that one change below serves both cases.
  const alle = bisher.some((e) => e.schluessel === schluessel) ? bisher : [...bisher, erster];
  return mitAenderung(alle, schluessel, ({ namen, bestaetigtAm }) => ({
    namen: [...new Set([...namen, alsText(p.ziel)])],
    bestaetigtAm: p.jetzt || bestaetigtAm,
  }));
}

/** Without `ziel` all names of the point go. */
export function zuordnungEntfernen(
  dokument: Gelesen,
  p: Punkt & { readonly ziel?: string | null },
): ZuordnungenDokument {
  const ziel = alsText(p.ziel);
  const schluessel = zuordnungSchluessel(p.land, p.artId, p.art, p.punkt);
  const { id, eintraege } = mitAenderung(dokument?.eintraege ?? [], schluessel, ({ namen }) => ({
    namen: ziel ? namen.filter((name) => name !== ziel) : [],
  }));
  // An entry without names says nothing and is dropped, so removing the last name removes the
  // entry.
  return { id, eintraege: eintraege.filter(({ namen }) => namen.length > 0) };
}

/** Names the confirmed components after the item, so that a search for its search form finds them. */
export function komponentenMitZuordnung<K extends { readonly name: string }>(
  komponenten: readonly K[] | null | undefined,
  punkt: string,
  namen: readonly string[],
): K[] {
  const gesucht = suchbegriff(punkt);
  // An item that is empty once its brackets are gone confirms nothing; otherwise components would
  // get a name with nothing before the bracket.
  const bestaetigt = new Set(gesucht ? namen.map(vergleichsform) : []);
  return (komponenten ?? []).map((komponente) => {
    const name = vergleichsform(komponente.name);
    // A name that already contains the item is found anyway and stays unchanged, which also keeps
    // a second run from wrapping it again.
    if (!bestaetigt.has(name) || name.includes(vergleichsform(gesucht))) return komponente;
    return { ...komponente, name: `${gesucht} (${komponente.name})` };
  });
}

/**
 * The entries are cloned before the change, so the result shares no arrays with the document it
 * came from. A key that matches nothing leaves the content as it was.
 */
function mitAenderung(
  eintraege: readonly Zuordnung[],
  schluessel: string,
  aenderung: (eintrag: Zuordnung) => Partial<Zuordnung>,
): ZuordnungenDokument {
  return {
    id: 'zuordnungen',
    eintraege: structuredClone(eintraege).map((eintrag) =>
      eintrag.schluessel === schluessel ? { ...eintrag, ...aenderung(eintrag) } : eintrag,
    ),
  };
}

/**
 * Whatever is not `papier` counts as equipment, for storing and for looking up alike.
 */
function punktart(art: string): Zuordnung['art'] {
  return art === 'papier' ? 'papier' : 'ausruestung';
}
