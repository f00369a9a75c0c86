import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Verlaufsschritt } from '../../../kern/regeln/verlauf.ts';
import type { Wert } from '../../../kern/regeln/werte.ts';
import type { Komponentenstand } from '../../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import { mitNachfolgern, zaehlerInGebrauch } from '../../../zaehler/regeln/gebrauch.ts';
import {
  ZAEHLERARTEN,
  type Zaehler,
  type Zaehlereintrag,
} from '../../../zaehler/regeln/zaehler.ts';
import type { Fristeintrag } from './frist.ts';

export function zaehlerIn(liste: readonly Zaehlereintrag[], id: unknown): Zaehlereintrag | null {
  return liste.find(({ zaehler }) => zaehler.id === id) ?? null;
}

/** The part itself, or the closest one above it that runs: an impeller wears with its engine. */
export function laufendesTeil(
  komponenten: readonly Komponentenstand[],
  id: string | null | undefined,
): Komponentenstand | null {
  const laeuft = ({ komponente, aktuell }: Komponentenstand) =>
    Komponenten.kannLaufen(komponente, aktuell.werte);
  return Komponenten.wege(komponenten)(id ?? '').findLast(laeuft) ?? null;
}

/** Stands for the hour counter that a part gets only with its first run, or with a deadline. */
export const EIGENER_ZAEHLER = 'eigener';

/**
 * What a deadline can count by, first what its own part runs. Counters of parts that are gone and
 * those that were replaced are left out, unless the deadline has been given one of them. Where
 * another has taken the place of that one, it stands there for it.
 */
export function zaehlerangebot(
  liste: readonly Zaehlereintrag[],
  p: {
    readonly gewaehlt?: string | null;
    /** The counter that the deadline follows now. */
    readonly gefolgt?: Zaehlereintrag | null;
    /** The deadline's part, or the closest one above it that runs. */
    readonly laeuft: Komponentenstand | null;
    readonly ausserDienst: ReadonlySet<string>;
  },
): Zaehlereintrag[] {
  const id = p.laeuft?.komponente.id ?? null;
  const eigener = id && zaehlerInGebrauch(liste, { art: 'stunden', komponenteId: id });
  const { gewaehlt, gefolgt } = p;
  const andere = liste.filter(
    (eintrag) =>
      eintrag !== eigener &&
      (eintrag.zaehler.id === gewaehlt ||
        (!p.ausserDienst.has(eintrag.komponenteId ?? '') &&
          mitNachfolgern(eintrag, liste).length === 1)),
  );
  const angebot = p.laeuft ? [eigener || nochKeiner(p.laeuft), ...andere] : andere;
  if (!gewaehlt || !gefolgt || gefolgt.zaehler.id === gewaehlt) return angebot;
  return angebot
    .filter(({ zaehler }) => zaehler.id !== gewaehlt)
    .map((eintrag) =>
      eintrag.zaehler.id === gefolgt.zaehler.id
        ? { ...eintrag, zaehler: { ...eintrag.zaehler, id: gewaehlt } }
        : eintrag,
    );
}

function nochKeiner({ komponente, aktuell }: Komponentenstand): Zaehlereintrag {
  const { id, fahrzeugId } = komponente;
  const { wert: art, einheit, standard } = ZAEHLERARTEN[1];
  const besitzer = nameVon({ aktuell });
  return {
    zaehler: { id: EIGENER_ZAEHLER, fahrzeugId, komponenteId: id, art, erstelltAm: '' } as Zaehler,
    ...{ art, einheit, besitzer, komponenteId: id, stand: null, standId: null },
    bezeichnung: standard,
    label: `${standard} (${besitzer})`,
  };
}

/** The history of a deadline with the names of its counters in place of their identifiers. */
export function mitZaehlernamen(
  verlauf: readonly Verlaufsschritt<Fristeintrag>[],
  liste: readonly Zaehlereintrag[],
): Verlaufsschritt<Fristeintrag>[] {
  const name = (id: Wert) => id && (zaehlerIn(liste, id)?.label ?? 'unbekannter Zähler');
  return verlauf.map((schritt) => ({
    ...schritt,
    aenderungen: schritt.aenderungen.map((aenderung) =>
      aenderung.key === 'zaehlerId'
        ? { ...aenderung, alt: name(aenderung.alt), neu: name(aenderung.neu) }
        : aenderung,
    ),
  }));
}
