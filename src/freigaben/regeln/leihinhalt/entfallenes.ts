// What the owner no longer has goes here too, with all that hangs on it.
import { type Ding, ding } from '../fremdes.ts';
import {
  ANHANGTABELLEN,
  type Hiesiges,
  istEigener,
  LEIH_HAUPT,
  type Leihtabelle,
  traegerDing,
} from './bestand.ts';

export interface Schluessel {
  readonly tabelle: Leihtabelle;
  readonly id: string;
}

/** `geliefert` is what the owner has now. What somebody here still needs stays. */
export function entfallenes(
  hier: Hiesiges,
  geliefert: ReadonlySet<Ding>,
  fahrzeugId: string,
): Schluessel[] {
  const gebraucht = gebrauchtes(hier);
  const haupt = LEIH_HAUPT.flatMap((tabelle) =>
    hier
      .alle(tabelle)
      .filter((satz) => satz['vomBesitzer'] && satz['fahrzeugId'] === fahrzeugId)
      .map(({ id }) => ({ tabelle, id })),
  ).filter(({ tabelle, id }) => {
    const eines = ding(tabelle, id);
    return !geliefert.has(eines) && !gebraucht.has(eines);
  });
  const weg = new Set(haupt.map(({ tabelle, id }) => ding(tabelle, id)));
  const anhaenge = ANHANGTABELLEN.flatMap((tabelle) =>
    hier
      .alle(tabelle)
      .filter((satz) => weg.has(traegerDing(tabelle, satz)))
      .map(({ id }) => ({ tabelle, id })),
  );
  return [...haupt, ...anhaenge];
}

/**
 * Parts that carry one of the borrower's, and counters with readings that have not gone home yet: the
 * owner's device may be filling the service anew, and they must outlast that.
 */
function gebrauchtes(hier: Hiesiges): ReadonlySet<Ding> {
  const gebraucht = new Set<Ding>();
  const komponenten = new Map(hier.alle('komponenten').map((satz) => [satz.id, satz]));
  for (const eigene of [...komponenten.values()].filter(istEigener)) {
    let ueber = komponenten.get(String(eigene['parentId']));
    while (ueber && !gebraucht.has(ding('komponenten', ueber.id))) {
      gebraucht.add(ding('komponenten', ueber.id));
      ueber = komponenten.get(String(ueber['parentId']));
    }
  }
  for (const stand of hier.alle('zaehlerstaende')) {
    if (!stand['vomBesitzer'] && !stand['nichtAngenommen']) {
      gebraucht.add(traegerDing('zaehlerstaende', stand));
    }
  }
  return gebraucht;
}
