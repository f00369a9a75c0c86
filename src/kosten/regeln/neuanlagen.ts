/** Kinds and payment means that a user names in the middle of a form. They exist only with its post. */
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import {
  neuerVerlaufEintrag,
  type Objekt,
  type VerlaufEintrag,
} from '../../kern/regeln/verlauf.ts';
import { nurText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import type { Kostenart } from './kosten/tabellen.ts';
import { gleichnamig, MAX_ARTNAME, MAX_ZAHLUNGSNAME, zuLang } from './listen.ts';

/** The identifiers drawn so far for posts that are written together, by name in lower case. */
export interface Neuanlagen {
  /**
   * The key is group and name, such as `fix|alarm`, because the same name may stand for separate
   * kinds in two groups.
   */
  readonly arten: Map<string, string>;
  /**
   * Payment means have no group, so the name alone is the key.
   */
  readonly zm: Map<string, string>;
}

/**
 * A null `wert` with no message means that nothing was chosen. `schreiben` is filled only when an
 * identifier was newly drawn, and its two records belong together.
 */
interface Gewaehlt {
  readonly wert: string | null;
  readonly fehler: Meldungen;
  readonly schreiben: readonly (
    | { readonly tabelle: 'kostenarten' | 'zahlungsmittel'; readonly objekt: Objekt }
    | { readonly tabelle: 'verlaeufe'; readonly objekt: VerlaufEintrag }
  )[];
}

type Raum = Omit<Objekt, 'id'>;

const ART = { tabelle: 'kostenarten', typ: 'kostenart', praefix: 'kart' } as const;
const ZAHLUNG = { tabelle: 'zahlungsmittel', typ: 'zahlungsmittel', praefix: 'zm' } as const;

/** A typed name goes before the choice from the list. `arten` are the kinds with the new one. */
export function artWaehlen(
  roh: Rohwerte,
  fuerGruppe: unknown,
  arten: readonly Kostenart[],
  gezogen: Map<string, string>,
  raum: Raum,
): Gewaehlt & { readonly arten: readonly Kostenart[] } {
  const gruppe = String(fuerGruppe);
  const name = nurText(roh['neueKostenart']);
  // A kind picked from the list is passed on unchecked here; `pruefePosten` judges it against the
  // group.
  if (!name) return { ...gewaehlt(nurText(roh['kostenart'])), arten };
  // Only kinds of the same group count as known. „Sonstiges“ typed for variable costs therefore
  // does not turn into the travel kind of that name.
  const bekannt = gleichnamig(
    arten.filter((art) => art.gruppe === gruppe),
    name,
  );
  if (bekannt) return { ...gewaehlt(bekannt.wert), arten };
  const meldung = zuLang(name, MAX_ARTNAME);
  if (meldung) return { ...gewaehlt('', { neueKostenart: meldung }), arten };
  const neu = einmalAnlegen(ART, gezogen, `${gruppe}|${name}`, { bezeichnung: name, gruppe }, raum);
  // Returns a longer copy, so that the check of this post accepts a kind that is not stored yet.
  // The list passed in stays unchanged.
  return { ...neu, arten: [...arten, { wert: neu.wert, label: name, gruppe }] };
}

export function zahlungsmittelWaehlen(
  roh: Rohwerte,
  mittel: readonly Wahl[],
  gezogen: Map<string, string>,
  raum: Raum,
): Gewaehlt {
  const name = nurText(roh['neuesZahlungsmittel']);
  if (!name) {
    const id = nurText(roh['bezahltMit']);
    // An empty choice is allowed and becomes null; an identifier that is not in the list gets a
    // message.
    if (!id || mittel.some(({ wert }) => wert === id)) return gewaehlt(id);
    return gewaehlt('', { bezahltMit: 'Dieses Zahlungsmittel gibt es nicht.' });
  }
  const bekannt = gleichnamig(mittel, name);
  if (bekannt) return gewaehlt(bekannt.wert);
  const meldung = zuLang(name, MAX_ZAHLUNGSNAME);
  if (meldung) return gewaehlt('', { neuesZahlungsmittel: meldung });
  return einmalAnlegen(ZAHLUNG, gezogen, name, { bezeichnung: name }, raum);
}

function einmalAnlegen(
  { tabelle, typ, praefix }: typeof ART | typeof ZAHLUNG,
  gezogen: Map<string, string>,
  name: string,
  angaben: Werte,
  raum: Raum,
): Gewaehlt & { readonly wert: string } {
  // When several posts are written together, „Fähre“ and then „fähre“ share one identifier, and
  // only the first returns records to write. This needs the same map to be passed for each of
  // these posts.
  const frueher = gezogen.get(name.toLowerCase());
  if (frueher) return { wert: frueher, fehler: {}, schreiben: [] };
  const id = neueId(praefix);
  gezogen.set(name.toLowerCase(), id);
  // The first history entry states outright that the new entry is visible.
  const werte = { ...angaben, ausgeblendet: 'nein' };
  return {
    wert: id,
    fehler: {},
    schreiben: [
      { tabelle, objekt: { id, ...raum } },
      {
        tabelle: 'verlaeufe',
        objekt: neuerVerlaufEintrag(typ, id, 1, werte, null, raum.erstelltAm),
      },
    ],
  };
}

/**
 * Turns an empty text into null, so callers have one value for „nothing chosen“.
 */
function gewaehlt(wert: string, fehler: Meldungen = {}): Gewaehlt {
  return { wert: wert || null, fehler, schreiben: [] };
}
