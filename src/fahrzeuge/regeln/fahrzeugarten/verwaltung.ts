import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import {
  alsDokument,
  ausDokument,
  type FahrzeugartenDokument,
  type Ueberschreibung,
} from './anpassungen.ts';
import { ARTEN, GRUPPEN_KNOTEN, type Welt, WURZEL } from './arten.ts';
import type { Artenbaum, Fahrzeugart } from './artenbaum.ts';
import { alle, art, baum, gehoertZu, kinder, nachkommen, sichtbar, vorfahren } from './baum.ts';
import { gleicherName, reinerName } from './namen.ts';
import { anpassen, ganzerArtenbaum, geltendeAnpassungen } from './zustand.ts';

/** A node below the root as the pages for managing the kinds show it. */
export interface Verwaltungseintrag {
  readonly id: string;
  readonly name: string;
  readonly welt: Welt;
  readonly eltern: string;
  /** The worlds have 0. */
  readonly tiefe: number;
  readonly eigen: boolean;
  /** A world, which cannot be changed. */
  readonly fest: boolean;
  readonly ausgeblendet: boolean;
  /** Shown itself, but hidden with a group above it. */
  readonly verdeckt: boolean;
  readonly waehlbar: boolean;
}

const SCHON_VERGEBEN = 'Unter dieser Gruppe gibt es schon eine Art mit diesem Namen.';

/** Takes over what is stored; without a document the built-in tree stands. */
export function konfigurieren(dokument?: Partial<FahrzeugartenDokument> | null): void {
  anpassen(ausDokument(dokument));
}

/** What is to be stored. */
export function dokument(): FahrzeugartenDokument {
  return alsDokument(geltendeAnpassungen());
}

export function anlegen(id: string, name: unknown, eltern: string): Ergebnis<{ id: string }> {
  const rein = reinerName(name);
  const fehler: Meldungen = {};
  if (rein === '') fehler['name'] = 'Bitte einen Namen eingeben, zum Beispiel „Trimaran“.';
  if (!art(eltern)) {
    fehler['eltern'] = 'Bitte wählen, unter welcher Gruppe die Art stehen soll.';
  } else if (rein !== '' && !nameFrei(rein, eltern)) {
    fehler['name'] = SCHON_VERGEBEN;
  }
  if (hatMeldung(fehler)) return absage(fehler);
  anpassen({ eigene: [...geltendeAnpassungen().eigene, { id, name: rein, eltern }] });
  return { ok: true, id };
}

/** `ausblenden` is a truth value or the "ja" of a form. */
export function aendern(
  id: string,
  name: unknown,
  ausblenden: unknown,
): Ergebnis<{ id: string; geaendert: boolean }> {
  const bisher = art(id);
  if (!bisher || istWelt(id)) return absage({ allgemein: 'Diese Art lässt sich nicht ändern.' });
  const rein = reinerName(name);
  if (rein === '') return absage({ name: 'Bitte einen Namen eingeben.' });
  if (!nameFrei(rein, bisher.eltern, id)) return absage({ name: SCHON_VERGEBEN });
  const ausgeblendet = ausblenden === true || ausblenden === 'ja';
  const neu: Ueberschreibung = {
    ...(rein !== bisher.name && { name: rein }),
    ...(ausgeblendet !== bisher.ausgeblendet && { ausgeblendet }),
  };
  const geaendert = Object.keys(neu).length > 0;
  if (geaendert) ueberschreiben([id], neu);
  return { ok: true, id, geaendert };
}

/** `benutzt` holds the kind of every vehicle. A used kind can only be hidden. */
export function loeschen(id: string, benutzt: readonly string[]): Ergebnis<{ namen: string[] }> {
  const weg = art(id);
  if (!weg || istWelt(id)) return absage({ allgemein: 'Diese Art lässt sich nicht löschen.' });
  if (benutztIn(id, benutzt)) {
    return absage({
      allgemein: `„${weg.name}“ wird von einem Fahrzeug benutzt (oder eine Untergruppe davon). Benutzte Arten lassen sich nur ausblenden.`,
    });
  }
  return { ok: true, namen: entfernen([id, ...nachkommen(id)]) };
}

export function benutztIn(id: string, benutzt: readonly string[]): boolean {
  const zweig = new Set([id, ...nachkommen(id)]);
  return benutzt.some((artId) => zweig.has(artId));
}

/** The kinds that no vehicle has, neither itself nor through a kind below. */
export function ungebraucht(benutzt: readonly string[]): string[] {
  const gebraucht = new Set(benutzt.flatMap(vorfahren));
  return baum(true)
    .map(({ id }) => id)
    .filter((id) => id !== WURZEL && !istWelt(id) && !gebraucht.has(id));
}

export function bereinigen(benutzt: readonly string[]): {
  ok: true;
  anzahl: number;
  namen: string[];
} {
  const namen = entfernen(ungebraucht(benutzt));
  return { ok: true, anzahl: namen.length, namen };
}

/** Deleted built-in kinds can come back, the user's own cannot. */
export function wiederherstellbar(): string[] {
  const { ueberschreibung } = geltendeAnpassungen();
  return ARTEN.map(({ id }) => id).filter((id) => ueberschreibung.get(id)?.geloescht);
}

export function wiederherstellen(): { ok: true; anzahl: number } {
  const zurueck = wiederherstellbar();
  ungeloescht(zurueck);
  return { ok: true, anzahl: zurueck.length };
}

/**
 * A used kind is never deleted: one with which a vehicle comes from elsewhere comes back, and those above
 * it. No vehicle can be a group, so a group comes back with its first kind.
 */
export function zurueckholen(benutzt: readonly string[]): { ok: true; anzahl: number } {
  const ganzer = ganzerArtenbaum();
  const weg = new Set<string>();
  for (const id of benutzt) {
    if (alle(true).some((art) => gehoertZu(art.id, id))) continue;
    const gesehen = new Set<Fahrzeugart>();
    let stelle = ersteUnter(ganzer, id);
    while (stelle && !gesehen.has(stelle)) {
      gesehen.add(stelle);
      if (stelle.geloescht) weg.add(stelle.id);
      stelle = ganzer.arten.get(stelle.eltern);
    }
  }
  ungeloescht([...weg]);
  return { ok: true, anzahl: weg.size };
}

export function verwaltung(): Verwaltungseintrag[] {
  return baum(true).flatMap(({ id, tiefe, waehlbar }) => {
    const stelle = art(id);
    if (!stelle) return [];
    const { name, welt, eltern, eigen, ausgeblendet } = stelle;
    return {
      id,
      name,
      welt,
      eltern,
      tiefe: tiefe - 1,
      eigen,
      fest: istWelt(id),
      ausgeblendet,
      verdeckt: !ausgeblendet && !sichtbar(id),
      waehlbar,
    };
  });
}

function istWelt(id: string): boolean {
  return GRUPPEN_KNOTEN.some((welt) => welt.id === id);
}

/** Names differ among siblings only; hidden ones count. */
function nameFrei(name: string, eltern: string, ausser?: string): boolean {
  return kinder(eltern).every((kind) => kind.id === ausser || !gleicherName(kind.name, name));
}

function entfernen(ids: readonly string[]): string[] {
  const namen = ids.map((id) => art(id)?.name ?? '');
  ueberschreiben(ids, { geloescht: true });
  return namen;
}

function ungeloescht(ids: readonly string[]): void {
  const ueberschreibung = new Map(geltendeAnpassungen().ueberschreibung);
  for (const id of ids) {
    const { geloescht: _, ...rest } = ueberschreibung.get(id) ?? {};
    ueberschreibung.set(id, rest);
  }
  anpassen({ ueberschreibung });
}

/** The kind itself, or the first below a group that a vehicle can have. */
function ersteUnter(baum: Artenbaum, id: string): Fahrzeugart | undefined {
  const stelle = baum.arten.get(id);
  if (!stelle?.gruppe) return stelle;
  return (baum.kinder.get(id) ?? [])
    .map((kind) => ersteUnter(baum, kind.id))
    .find((kind) => kind !== undefined);
}

function ueberschreiben(ids: readonly string[], neu: Ueberschreibung): void {
  const ueberschreibung = new Map(geltendeAnpassungen().ueberschreibung);
  for (const id of ids) ueberschreibung.set(id, { ...ueberschreibung.get(id), ...neu });
  anpassen({ ueberschreibung });
}
