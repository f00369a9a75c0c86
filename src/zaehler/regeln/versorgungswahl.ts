/*
 * Settles what a consumer runs on when it is switched on: a supply, for an electric one also the
 * source of the current, and where the source calls for it the device that makes it.
 * `einschaltkontext` lays out the possibilities for a form, and `versorgungWahlNoetig` tells from
 * the same context whether there is anything to ask. `versorgungWaehlen` checks the answers in
 * that order, as each step depends on the one before, and stops at the first refusal. Both ways
 * find the devices through `geraeteFuer`, so what is offered and what is accepted agree.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { absage, type Ergebnis, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { istAusgebaut, type Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import type { Laufversorgung } from './lauf.ts';

/**
 * An answer may be missing: that is no error as long as the step finds a single possibility or
 * needs none.
 */
export type Versorgungswunsch = Partial<Versorgung.Einschaltantworten>;

/** What a consumer can be switched on with depends on these. */
export interface Bordnetz {
  readonly komponenten: readonly Komponentenstand[];
  readonly spannungen: readonly Versorgung.Spannung[];
}

/**
 * Each step returns just its own part of the supply, and `versorgungWaehlen` merges the parts at
 * the end.
 */
type Gewaehlt = Ergebnis<{ versorgung: Laufversorgung }>;

export function einschaltkontext(
  verbraucher: Komponentenstand,
  netz: Bordnetz,
): Versorgung.Einschaltkontext {
  // Keeps the order of the consumer's supplies. Only an electric one has its voltage looked up;
  // for others `art` is null.
  const versorgungen = Versorgung.versorgungenListe(verbraucher.aktuell.werte).map((versorgung) => {
    const art = versorgung.strom
      ? Versorgung.spannungArt(netz.spannungen, versorgung.spannung)
      : null;
    const quellen = Versorgung.stromQuellenFuer(art).map((quelle) => ({
      ...quelle,
      geraete: geraeteFuer(quelle.wert, verbraucher, netz),
    }));
    const { id, strom } = versorgung;
    return { id, name: Versorgung.versorgungName(versorgung), strom, art, quellen };
  });
  return { versorgungen };
}

export function versorgungWahlNoetig(verbraucher: Komponentenstand, netz: Bordnetz): boolean {
  return Versorgung.einschaltenWahlNoetig(einschaltkontext(verbraucher, netz));
}

/** Checks the user's choice. Wherever there is just one possibility, it is taken without one. */
export function versorgungWaehlen(
  verbraucher: Komponentenstand,
  netz: Bordnetz,
  wunsch: Versorgungswunsch,
): Gewaehlt {
  const alle = Versorgung.versorgungenListe(verbraucher.aktuell.werte);
  // A consumer without supplies can be switched on all the same; whatever was wished is ignored.
  if (alle.length === 0) return { ok: true, versorgung: {} };
  const gewaehlt = gewaehltesOderEinziges(alle, wunsch.versorgungId);
  if (!gewaehlt) {
    return absage({
      versorgung: wunsch.versorgungId
        ? 'Diese Versorgung gibt es bei diesem Verbraucher nicht.'
        : 'Bitte wählen, womit dieser Verbraucher läuft.',
    });
  }
  const grund = { versorgungId: gewaehlt.id, versorgungName: Versorgung.versorgungName(gewaehlt) };
  // For a supply that isn't electric, a source or device in the wish is dropped.
  if (!gewaehlt.strom) return { ok: true, versorgung: grund };
  const quelle = quelleWaehlen(gewaehlt.spannung, netz, wunsch.stromQuelle);
  if (!quelle.ok) return quelle;
  const { stromQuelle = '' } = quelle.versorgung;
  const geraet = geraetWaehlen(stromQuelle, verbraucher, netz, wunsch.erzeugerId);
  if (!geraet.ok) return geraet;
  return { ok: true, versorgung: { ...grund, ...quelle.versorgung, ...geraet.versorgung } };
}

/** The refusals of a choice under the keys of the answers that they are about. */
export function anDenAntworten({ versorgung, erzeuger, ...andere }: Meldungen): Meldungen {
  // Renames only the two keys that differ from the answers; a refusal under `stromQuelle` passes
  // through `andere` unchanged. A missing message adds no key.
  return {
    ...(versorgung && { versorgungId: versorgung }),
    ...(erzeuger && { erzeugerId: erzeuger }),
    ...andere,
  };
}

/** Such as „Strom 230 V (Landstrom)“; nothing for a run without a supply. */
export function versorgungText(
  name: string | null | undefined,
  stromQuelle: string | null | undefined,
): string | null {
  if (!name) return null;
  if (!stromQuelle) return name;
  // A source without a label appears as its raw value.
  return `${name} (${Versorgung.stromQuelleLabel(stromQuelle) ?? stromQuelle})`;
}

/** A voltage that is not in the list takes any source, or none. */
function quelleWaehlen(spannung: string | null, netz: Bordnetz, wunsch?: string): Gewaehlt {
  const art = Versorgung.spannungArt(netz.spannungen, spannung);
  // Direct current (`gleich`) falls back to `batterie` without asking, but the fallback still has
  // to pass the check below. Other known kinds have no default and are refused without an answer.
  const stromQuelle = wunsch || (art === 'gleich' ? 'batterie' : null);
  if (!stromQuelle) {
    if (!art) return { ok: true, versorgung: {} };
    return absage({
      stromQuelle:
        'Bitte wählen, woher der Strom kommt (Landstrom, Generator oder Wechselrichter).',
    });
  }
  // Without a known kind there is nothing to match against, so the wish only has to be one of all
  // the sources.
  const erlaubte = art ? Versorgung.stromQuellenFuer(art) : Versorgung.STROM_QUELLEN;
  return erlaubte.some(({ wert }) => wert === stromQuelle)
    ? { ok: true, versorgung: { stromQuelle } }
    : absage({ stromQuelle: `Diese Quelle passt nicht zu ${spannung ?? 'dieser Spannung'}.` });
}

function geraetWaehlen(
  quelle: string,
  verbraucher: Komponentenstand,
  netz: Bordnetz,
  wunsch?: string,
): Gewaehlt {
  if (!hatGeraete(quelle)) return { ok: true, versorgung: {} };
  const geraete = geraeteFuer(quelle, verbraucher, netz);
  const geraet = gewaehltesOderEinziges(geraete, wunsch);
  if (geraet) return { ok: true, versorgung: { erzeugerId: geraet.id } };
  const label = Versorgung.stromQuelleLabel(quelle);
  // The order of these cases matters. A wished device that isn't found is refused even if none
  // exists; without a wish, no device at all is accepted and the run simply names none. What
  // remains is two or more devices without a wish, where the user has to choose.
  if (wunsch) return absage({ erzeuger: `Dieses Gerät ist nicht als ${label} angelegt.` });
  if (geraete.length === 0) return { ok: true, versorgung: {} };
  return absage({ erzeuger: `Bitte wählen, welcher ${label} es ist.` });
}

/**
 * The consumer itself is left out, so it can't be named as its own source, and so are devices that
 * are removed or hidden.
 */
function geraeteFuer(quelle: string, verbraucher: Komponentenstand, { komponenten }: Bordnetz) {
  return komponenten
    .filter((k) => hatGeraete(quelle) && k.aktuell.werte['stromRolle'] === quelle)
    .filter((k) => k.komponente.id !== verbraucher.komponente.id)
    .filter((k) => !istAusgebaut(k) && !k.komponente.ausgeblendet)
    .map((k) => ({ id: k.komponente.id, name: nameVon(k) }));
}

function hatGeraete(quelle: string): boolean {
  return Object.values(Versorgung.ROLLE_ZU_QUELLE).includes(quelle);
}

/**
 * A wish is never replaced by the only item: with one generator `a` and the wish `b` the result is
 * undefined, whereas without a wish it is `a`.
 */
function gewaehltesOderEinziges<T extends { readonly id: string }>(
  liste: readonly T[],
  wunsch?: string,
): T | undefined {
  if (wunsch) return liste.find(({ id }) => id === wunsch);
  return liste.length === 1 ? liste[0] : undefined;
}
