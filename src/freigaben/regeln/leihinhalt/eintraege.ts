// The entries of one object of the owner's, laid together with those that the borrower has made here.
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { lokaleFelderEinsetzen, nummernNeu } from '../../../konto/regeln/abgleich.ts';
import type { Satz } from '../datensaetze.ts';
import { type Anhangtabelle, type Hiesiges, LEIH_ANHANG, traegerDing } from './bestand.ts';
import { mitTankstand } from './tankstand.ts';

/**
 * All entries of a store as they shall be here. One that the borrower made himself comes back without
 * his notes and marks, and keeps them. Those that have not gone home yet are numbered with the owner's.
 */
export function eintraege(
  tabelle: Anhangtabelle,
  empfangen: readonly Satz[],
  hier: Hiesiges,
  freigabeId: string,
): Satz[] {
  const hierJeObjekt = gruppiere(hier.alle(tabelle), (satz) => traegerDing(tabelle, satz));
  const jeObjekt = gruppiere(empfangen, (satz) => traegerDing(tabelle, satz));
  return [...jeObjekt].flatMap(([objekt, saetze]) => {
    const angekommen = saetze.filter(({ id }) => {
      const vorhanden = hier.satz(tabelle, id);
      return !vorhanden || traegerDing(tabelle, vorhanden) === objekt;
    });
    const ids = new Set(angekommen.map(({ id }) => id));
    const hiesige = (hierJeObjekt.get(objekt) ?? []).filter(({ id }) => !ids.has(id));
    const besitzers = angekommen.map((satz) => mitEigenem(satz, hier.satz(tabelle, satz.id)));
    if (tabelle === 'zaehlerstaende') {
      const staende = besitzers.map((satz) => ({ ...satz, vomBesitzer: freigabeId }));
      return [...staende, ...danach(hiesige, Math.max(0, ...saetze.map(nummer)))];
    }
    const geordnete = nachZeit(tabelle, [...besitzers, ...hiesige]);
    if (tabelle !== 'komponenteneintraege') return [...geordnete];
    return mitTankstand(geordnete.toSorted(nachNummer), angekommen, hier);
  });
}

function mitEigenem(satz: Satz, vorhanden: Satz | undefined): Satz {
  return vorhanden ? (lokaleFelderEinsetzen(satz, vorhanden, () => true) as Satz) : satz;
}

/** Numbers the readings that wait on from the owner's last one, if any of them got in its way. */
function danach(hiesige: readonly Satz[], letzte: number): Satz[] {
  const wartende = hiesige.filter((satz) => !satz['nichtAngenommen']);
  if (!wartende.some((satz) => nummer(satz) <= letzte)) return [];
  return wartende.toSorted(nachNummer).map((satz, i) => ({ ...satz, nr: letzte + 1 + i }));
}

/** As the synchronisation does it, or the borrower's devices would change the numbers in turns. */
function nachZeit(tabelle: Anhangtabelle, saetze: readonly Satz[]): readonly Satz[] {
  if (tabelle === 'durchfuehrungen') return saetze;
  const geaenderte = new Map(
    nummernNeu(saetze, LEIH_ANHANG[tabelle]).map((satz) => [satz.id, satz]),
  );
  return saetze.map((satz) => geaenderte.get(satz.id) ?? satz);
}

function nachNummer(a: Satz, b: Satz): number {
  return nummer(a) - nummer(b);
}

function nummer(satz: Satz): number {
  return Number(satz['nr'] ?? 0);
}
