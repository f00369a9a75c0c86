/**
 * The owner's parts, counters, deadlines and documents on the borrower's device: what has to be
 * written and what has to go, so that they are as the owner has them. What the borrower has made
 * himself is his, also when it comes back among the owner's records.
 */

import { gruppiere } from '../../../kern/regeln/listen.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import type { Satz } from '../datensaetze.ts';
import { ding } from '../fremdes.ts';
import type { Sichtdokument } from '../sicht.ts';
import { stabilJson } from '../stabilJson.ts';
import {
  ANHANGTABELLEN,
  type Bestand,
  Hiesiges,
  istEigener,
  LEIH_HAUPT,
  type Leihtabelle,
  type Leihziel,
  traegerDing,
} from './bestand.ts';
import { eintraege } from './eintraege.ts';
import { entfallenes, type Schluessel } from './entfallenes.ts';
import { hauptsaetze, istEintrag, type Lieferung } from './lieferung.ts';

export { type Bestand, LEIH_ANHANG, LEIH_HAUPT, type Leihtabelle } from './bestand.ts';
export { leihSaetze } from './lieferung.ts';

interface Schreibung {
  readonly tabelle: Leihtabelle;
  readonly objekt: Satz;
}

/** `bestand` holds the records of the vehicle, and any of the same identifiers that lie elsewhere. */
export function leihUnterschied(
  lieferung: Lieferung,
  bestand: Bestand,
  ziel: Leihziel,
): { schreiben: Schreibung[]; loeschen: Schluessel[] } {
  const hier = new Hiesiges(bestand);
  const haupt = LEIH_HAUPT.flatMap((tabelle) =>
    hauptsaetze(lieferung, tabelle, hier, ziel).map((objekt) => ({ tabelle, objekt })),
  );
  const geliefert = new Set(haupt.map(({ tabelle, objekt }) => ding(tabelle, objekt.id)));
  const kopien = haupt.filter(({ tabelle, objekt }) => !istEigener(hier.satz(tabelle, objekt.id)));
  const anhaenge = ANHANGTABELLEN.flatMap((tabelle) => {
    const dazu = (lieferung.get(tabelle) ?? []).filter(
      (satz) => istEintrag(tabelle, satz) && geliefert.has(traegerDing(tabelle, satz)),
    );
    return eintraege(tabelle, dazu, hier, ziel.freigabeId).map((objekt) => ({ tabelle, objekt }));
  });
  return {
    schreiben: [...alsKopien(kopien, lieferung, ziel), ...anhaenge].filter(
      ({ tabelle, objekt }) => !gleich(objekt, hier.satz(tabelle, objekt.id)),
    ),
    loeschen: entfallenes(hier, geliefert, ziel.fahrzeugId),
  };
}

/** With the mark by which they refuse changes here. The files of a document stay at the service. */
function alsKopien(
  saetze: readonly Schreibung[],
  lieferung: Lieferung,
  { fahrzeugId, freigabeId }: Leihziel,
): Schreibung[] {
  const dateien = gruppiere(lieferung.get('dateien') ?? [], ({ dokumentId }) => dokumentId);
  return saetze.map(({ tabelle, objekt }) => {
    const kopie = { ...objekt, fahrzeugId, vomBesitzer: freigabeId };
    if (tabelle !== 'dokumente') return { tabelle, objekt: kopie };
    return { tabelle, objekt: { ...kopie, leihDateien: dateikoepfe(dateien.get(objekt.id)) } };
  });
}

function dateikoepfe(dateien: readonly Satz[] = []): Sichtdokument['dateien'] {
  return dateien.map(({ id, name, mime, groesse }) => ({
    id,
    name: alsText(name) || 'Datei',
    mime: alsText(mime),
    groesse: zahlOderNull(groesse),
  }));
}

function gleich(neu: Satz, vorhanden: Satz | undefined): boolean {
  return vorhanden !== undefined && stabilJson(neu) === stabilJson(vorhanden);
}
