// What the sections of all open lists do alike.
import type { Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import {
  type Absage,
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Dokumente } from '../../kern/regeln/saetze.ts';
import {
  type Listeneintrag,
  listenDok,
  mitAusblendung,
  mitEigenem,
  nachName,
} from '../regeln/offeneListe.ts';
import { namensMeldung } from '../regeln/texte.ts';

/**
 * The ids of the settings documents that are built as open lists. The id also selects the
 * document's type in Dokumente.
 */
type Id = 'merkmale' | 'einheiten' | 'stoffe' | 'spannungen' | 'komponentenliste' | 'vorgaenge';

/**
 * What hiding an entry needs to know about a list: where it is stored, how its document becomes
 * entries, and what to say when an entry is not found.
 */
export interface Liste<K extends Id, E = { readonly wert: string }> {
  readonly id: K;
  readonly eintraege: (dok: Dokumente[K]) => readonly E[];
  readonly unbekannt: string;
}

/** A list whose new entries are asked for by `bezeichnung`, with the messages about that name. */
export interface Namensliste<K extends Id> extends Liste<K, Listeneintrag> {
  readonly praefix: string;
  readonly max: number;
  readonly leer: string;
  readonly doppelt: string;
  /**
   * Shown instead of `doppelt` when the existing entry is hidden; otherwise the user would be told
   * of an entry that they cannot see in the choices.
   */
  readonly versteckt: string;
}

export type Angelegt = Ergebnis<{ id: string; label: string }>;

/**
 * Fields besides the label are stored as they come, so callers must check them beforehand.
 */
type Neuer = { readonly label: string; readonly [feld: string]: unknown };

/** Without `dok` there is nothing to write. */
type Aenderung<K extends Id, Antwort> = Absage | { ok: true; dok?: Dokumente[K]; antwort: Antwort };

/** Changes a working copy of the list's document inside its queue; a refusal writes nothing. */
export function listeAendern<K extends Id, Antwort>(
  tuer: Daten,
  id: K,
  aendern: (dok: Dokumente[K]) => Aenderung<K, Antwort> | Promise<Aenderung<K, Antwort>>,
): Promise<Ergebnis<Antwort>> {
  // Reading, changing and writing form one step in the queue of this id. Two overlapping changes
  // would otherwise start from the same document, and the later write would drop the earlier one.
  return nacheinander(id, async () => {
    const bisher = (await tuer.einstellungLesen(id)) as Dokumente[K] | null;
    // The stored document may be null, so listenDok supplies the one that `aendern` works on.
    const aenderung = await aendern(listenDok<Dokumente[K]>(bisher, id));
    if (!aenderung.ok) return aenderung;
    // `id` is set last, so the document is written under this list's id whatever the copy
    // contains.
    if (aenderung.dok) await tuer.einstellungSchreiben({ ...aenderung.dok, id });
    return { ok: true, ...aenderung.antwort };
  });
}

/** `weitere` are the messages about the entry's other fields; all are reported together. */
export async function eintragAnlegen<K extends Id>(
  tuer: Daten,
  liste: Namensliste<K>,
  neu: Neuer,
  weitere: Meldungen = {},
): Promise<Angelegt> {
  const fehler = { ...namensMeldung('bezeichnung', neu.label, liste.max, liste.leer), ...weitere };
  if (hatMeldung(fehler)) return absage(fehler);
  return listeAendern(tuer, liste.id, (dok) => {
    // The search for a twin must happen inside the queue. Done earlier, two additions of 'Holz'
    // and 'holz' at the same time could both find nothing and both be stored.
    const zwilling = nachName(liste.eintraege(dok), neu.label);
    if (!zwilling) return angehaengt(tuer, dok, liste.praefix, neu);
    return absage({ bezeichnung: zwilling.ausgeblendet ? liste.versteckt : liste.doppelt });
  });
}

/**
 * Only builds the new document and the answer; it is stored when the caller returns the result to
 * listeAendern.
 */
export function angehaengt<D extends Dokumente[Id]>(
  tuer: Daten,
  dok: D,
  praefix: string,
  neu: Neuer,
) {
  // `neu` must not bring a `wert` of its own, since it would replace the new id. `erstelltAm`
  // comes last and is thus taken from the door's clock in each case.
  const eigener = { wert: neueId(praefix), ...neu, erstelltAm: tuer.jetzt() };
  const antwort = { id: eigener.wert, label: neu.label };
  return { ok: true, dok: mitEigenem(dok, eigener as D['eigene'][number]), antwort } as const;
}

export function eintragAusblenden<K extends Id>(
  tuer: Daten,
  liste: Liste<K>,
  wert: string,
  ausblenden: boolean,
): Promise<Ergebnis> {
  // Works alike for template and own entries, and with `false` shows an entry again. An unknown
  // value is refused, so that no mark is stored for an entry that does not exist.
  return listeAendern(tuer, liste.id, (dok) =>
    liste.eintraege(dok).some((eintrag) => eintrag.wert === wert)
      ? { ok: true, dok: mitAusblendung(dok, wert, ausblenden), antwort: {} }
      : absage({ allgemein: liste.unbekannt }),
  );
}
