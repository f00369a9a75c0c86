/**
 * Two devices can go on with one case without hearing of each other, and then the later entry would
 * count whole. So a further entry lays both together.
 */
import { vergleicheTexte } from '../../../../kern/regeln/sortierung.ts';
import { hatWerte, neuerVerlaufEintrag, neuester } from '../../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../../kern/regeln/werte.ts';
import { abdruck, kanonisch } from '../../../../konto/regeln/dienstform/kanonisch.ts';
import { astenden, type Fallentrag, gabelung, quellen } from './aeste.ts';
import { beideStaende } from './werte.ts';

/**
 * The entry that a case needs after entries have come from another device; nothing when the newest
 * one follows all others. It depends on the entries alone: all devices write the same.
 */
export function vereint(alle: readonly Fallentrag[]): Fallentrag | null {
  const eintraege = alle.filter(hatWerte);
  const letzter = neuester(eintraege);
  const enden = astenden(eintraege);
  if (!letzter || enden.length === 0) return null;
  const folgtAllen = enden.length === 1 && enden[0] === letzter;
  return folgtAllen ? nachgetragen(eintraege, letzter) : zusammengelegt(eintraege, enden, letzter);
}

/**
 * What was closed here when the last entry joined others may have been opened since. While one of them
 * has not come yet, the last entry alone knows what was in it: that may be the end of the search.
 */
function nachgetragen(eintraege: readonly Fallentrag[], letzter: Fallentrag): Fallentrag | null {
  const vereinte = quellen(eintraege, letzter);
  const alleDa = vereinte.length === letzter.vereint?.length;
  if (!alleDa || [letzter, ...vereinte].some(istVerschlossen)) return null;
  const werte = alleWerte(eintraege, vereinte);
  return kanonisch(werte) === kanonisch(letzter.werte) ? null : { ...letzter, werte };
}

function zusammengelegt(
  eintraege: readonly Fallentrag[],
  enden: readonly Fallentrag[],
  letzter: Fallentrag,
): Fallentrag {
  const ids = enden.map(({ id }) => id);
  // A closed one is named first, so that its private part is filled in later.
  const gefolgt = enden.find(istVerschlossen) ?? enden.at(-1);
  const zuletzt = eintraege
    .map(({ erstelltAm }) => erstelltAm)
    .sort(vergleicheTexte)
    .at(-1);
  return {
    ...neuerVerlaufEintrag(
      letzter.objektTyp,
      letzter.objektId,
      // Two of them may still have the same number.
      Math.max(letzter.nr, eintraege.length) + 1,
      alleWerte(eintraege, enden),
      gefolgt?.id ?? null,
      zuletzt ?? letzter.erstelltAm,
    ),
    id: `vl-${abdruck([...ids].sort().join(' ')).replace(':', '-')}`,
    quelle: 'aktion',
    vereint: ids,
  };
}

/** The values of all branches, laid together one after the other from the state at which they part. */
function alleWerte(eintraege: readonly Fallentrag[], enden: readonly Fallentrag[]): Werte {
  const basis = gabelung(eintraege, enden)?.werte ?? {};
  const [erstes, ...weitere] = enden;
  return weitere.reduce(
    (bisher, { werte, erstelltAm }) => beideStaende(bisher, werte, basis, Date.parse(erstelltAm)),
    erstes?.werte ?? basis,
  );
}

function istVerschlossen(eintrag: Fallentrag): boolean {
  return Boolean(Reflect.get(eintrag, 'geheim'));
}
