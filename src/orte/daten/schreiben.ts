import type { Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { type Schreibeintrag, schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import {
  neuerVerlaufEintrag,
  unterschiedeFelder,
  type VerlaufEintrag,
} from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { ORTSSCHLANGE, type Ortstand, UNGEPRUEFT } from '../regeln/saetze.ts';
import { ORT_FELDER } from '../regeln/verlauf.ts';

/**
 * Places, sites, areas, rules and visits share one queue: one write may touch several of them, and
 * names and keys stay unique only when nobody writes between the check and the write.
 */
export function inOrtsfolge<T>(aufgabe: () => Promise<T>): Promise<T> {
  return nacheinander(ORTSSCHLANGE, aufgabe);
}

const ARTEN = {
  ort: { tabelle: 'orte', praefix: 'or' },
  gebiet: { tabelle: 'gebiete', praefix: 'ge' },
  regel: { tabelle: 'regeln', praefix: 'rg' },
  besuch: { tabelle: 'besuche', praefix: 'bs' },
} as const;

/** A base record with its first entry, to be written together with others. */
export function neueSaetze(
  { datenraumId }: Pick<Daten, 'datenraumId'>,
  typ: keyof typeof ARTEN,
  werte: Werte,
  jetzt: string,
  extra: Readonly<Record<string, unknown>> = {},
): { id: string; speichern: Schreibeintrag[] } {
  const id = neueId(ARTEN[typ].praefix);
  const basis = { id, datenraumId, erstelltAm: jetzt, ...extra };
  const speichern: Schreibeintrag[] = [
    schreibeintrag<Tabelle>(ARTEN[typ].tabelle, basis),
    { tabelle: 'verlaeufe', objekt: neuerVerlaufEintrag(typ, id, 1, werte, null, jetzt) },
  ];
  return { id, speichern };
}

/** The entry that follows the current one. */
export function folgesatz(aktuell: VerlaufEintrag, werte: Werte, jetzt: string): Schreibeintrag {
  const { objektTyp, objektId, nr, id } = aktuell;
  return {
    tabelle: 'verlaeufe',
    objekt: neuerVerlaufEintrag(objektTyp, objektId, nr + 1, werte, id, jetzt),
  };
}

/** A place's next entry, or nothing when no value differs. What it lacks counts as unchecked. */
export function ortsaenderung({ aktuell }: Ortstand, neu: Werte, jetzt: string): Schreibeintrag[] {
  const unterschiede = unterschiedeFelder(
    ORT_FELDER,
    { ...UNGEPRUEFT, ...aktuell.werte },
    { ...UNGEPRUEFT, ...neu },
  );
  return unterschiede.length > 0 ? [folgesatz(aktuell, neu, jetzt)] : [];
}
