/**
 * Two devices can go on with one object without hearing of each other. Each entry holds all values, so
 * the later one would undo what the other device has changed: a further entry lays both together.
 */
import { NUMMERN_TABELLEN } from '../../../kern/regeln/abgleich.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { type Eintrag, hatWerte, nachNr, neuester } from '../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { istMob } from '../../../notfall/regeln/mob/fall.ts';
import { nachgezaehlt } from '../../../zaehler/regeln/nachzaehlen.ts';
import { type Zaehlerstand, zaehltMit } from '../../../zaehler/regeln/staende.ts';
import { abdruck, kanonisch } from '../dienstform/kanonisch.ts';
import { nummernNeu } from '../dienstform/nummern.ts';
import { istVerschlossen, istVollstaendig, sagenDasselbe } from '../dienstform/ungesehen.ts';
import { astenden, quellen, seitGabelung } from './aeste.ts';
import { vereinteWerte } from './stand.ts';

export type Verlaufstabelle = keyof typeof NUMMERN_TABELLEN;

/** Whose an entry is, and of a vehicle also its kind. */
const BEZUEGE = ['objektTyp', 'objektId', 'fahrzeugId', 'art', 'komponenteId'];

/**
 * What has to be written after entries of one object have come from another device. It depends on the
 * entries alone: all devices write the same. Readings are no states: each stands for itself.
 */
export function geordnet(tabelle: Verlaufstabelle, gelesene: readonly Eintrag[]): Eintrag[] {
  // What the owner of a borrowed counter has refused has left its row: a number in it would be taken again.
  const gereihte =
    tabelle === 'zaehlerstaende'
      ? gelesene.filter((eintrag) => zaehltMit(eintrag as unknown as Zaehlerstand))
      : gelesene;
  const neue = new Map(
    nummernNeu(gereihte, NUMMERN_TABELLEN[tabelle]).map((eintrag) => [eintrag.id, eintrag]),
  );
  if (tabelle === 'zaehlerstaende') return neue.size > 0 ? staendeDanach(gelesene, neue) : [];
  const getrennte = getrennteIn(gelesene);
  const eintraege = gelesene.map((eintrag) => neue.get(eintrag.id) ?? eintrag).filter(hatWerte);
  // One of another kind may bear the same identifier.
  for (const verlauf of gruppiere(eintraege, (e) => Reflect.get(e, 'objektTyp')).values()) {
    for (const eintrag of vereint(tabelle, verlauf, getrennte)) neue.set(eintrag.id, eintrag);
  }
  return [...neue.values()];
}

/** Readings keep what they have added, whatever number they get. */
function staendeDanach(
  gelesene: readonly Eintrag[],
  neue: ReadonlyMap<string, Eintrag>,
): Eintrag[] {
  const alle = gelesene as readonly unknown[] as readonly Zaehlerstand[];
  const staende = alle.map((stand) => (neue.get(stand.id) as Zaehlerstand | undefined) ?? stand);
  const ab = ersteDoppelte(alle.filter(zaehltMit));
  const danach = new Map(
    [...staende, ...nachgezaehlt(staende, ab)].map((stand) => [stand.id, stand]),
  );
  for (const stand of alle) if (danach.get(stand.id) === stand) danach.delete(stand.id);
  return [...danach.values()] as readonly unknown[] as Eintrag[];
}

/**
 * The entries that devices may have made apart from each other: from the first number that two of them
 * bear. A search must not go on for want of a number, so of a person over board it may be any.
 */
function getrennteIn(eintraege: readonly Eintrag[]): ReadonlySet<string> {
  const ab = eintraege.some((e) => hatWerte(e) && istMob(e.werte)) ? 0 : ersteDoppelte(eintraege);
  return new Set(eintraege.filter(({ nr }) => nr >= ab).map(({ id }) => id));
}

function ersteDoppelte(eintraege: readonly Pick<Eintrag, 'nr'>[]): number {
  const nummern = [...gruppiere(eintraege, ({ nr }) => nr)];
  return Math.min(...nummern.filter(([, gleiche]) => gleiche.length > 1).map(([nr]) => nr));
}

/** The fingerprint of all that an entry lays together. */
export function grundlage(eintraege: readonly Eintrag[], eintrag: Eintrag): string {
  const { gabelung, danach } = seitGabelung(eintraege, quellen(eintraege, eintrag));
  return abdruck(kanonisch([gabelung, ...danach].map((e) => [e?.id, e?.werte])));
}

function vereint(
  tabelle: Verlaufstabelle,
  verlauf: readonly Eintrag[],
  getrennte: ReadonlySet<string>,
): Eintrag[] {
  const eintraege = [...verlauf].sort(nachNr);
  const erneuerte = eintraege.flatMap((eintrag, i) => {
    const neuer = eintrag.vereint && erneuert(tabelle, eintraege, eintrag);
    if (!neuer) return [];
    eintraege[i] = neuer;
    return [neuer];
  });
  // What a borrower changes on the owner's part is laid together there, if he takes it.
  const gehtHeim = eintraege.some((eintrag) => 'leihAenderung' in eintrag);
  const weiterer = gehtHeim ? null : zusammengelegt(tabelle, eintraege, getrennte);
  return weiterer ? [...erneuerte, weiterer] : erneuerte;
}

/**
 * What was closed to the device that has laid others together may be known here, or may have been opened
 * since. While one of them has not come yet, the entry alone knows what was in it.
 */
export function erneuert(
  tabelle: Verlaufstabelle,
  eintraege: readonly Eintrag[],
  eintrag: Eintrag,
): Eintrag | null {
  const vereinte = quellen(eintraege, eintrag);
  if (vereinte.length !== eintrag.vereint?.length) return null;
  const zweige = seitGabelung(eintraege, vereinte);
  if ([eintrag, ...zweige.danach].some(istVerschlossen)) return null;
  const werte = vereinteWerte(tabelle, eintraege, zweige);
  return sagenDasselbe(werte, eintrag.werte) ? null : { ...eintrag, werte };
}

/** Nothing when the newest entry follows all others, or undoes none of them. */
function zusammengelegt(
  tabelle: Verlaufstabelle,
  eintraege: readonly Eintrag[],
  getrennte: ReadonlySet<string>,
): Eintrag | null {
  const letzter = neuester(eintraege);
  const enden = astenden(eintraege).filter(({ id }) => getrennte.has(id));
  if (!letzter || enden.length === 0 || (enden.length === 1 && enden[0] === letzter)) return null;
  const zweige = seitGabelung(eintraege, enden);
  const werte = vereinteWerte(tabelle, eintraege, zweige);
  // A vehicle stays what one of them has made of it, though a later entry still names its former kind.
  const wessen = zweige.danach.findLast((eintrag) => 'artVorher' in eintrag) ?? letzter;
  const bezuege = bezuegeVon(wessen);
  const gleich = sagenDasselbe(werte, letzter.werte) && sagenDasselbe(bezuege, bezuegeVon(letzter));
  if (gleich && zweige.danach.every(istVollstaendig)) return null;
  const ids = enden.map(({ id }) => id);
  // A closed one is named first, so that its private part is filled in later.
  const gefolgt = enden.find(istVerschlossen) ?? enden.at(-1);
  const [praefix] = letzter.id.split('-');
  return {
    ...bezuege,
    id: `${praefix}-${abdruck([...ids].sort().join(' ')).replace(':', '-')}`,
    nr: letzter.nr + 1,
    werte,
    quelle: 'aktion',
    korrekturZu: gefolgt?.id ?? null,
    erstelltAm:
      [...enden, ...zweige.danach]
        .map((e) => e.erstelltAm)
        .sort(vergleicheTexte)
        .at(-1) ?? letzter.erstelltAm,
    vereint: ids,
  };
}

function bezuegeVon(eintrag: Eintrag): Werte {
  return Object.fromEntries(Object.entries(eintrag).filter(([feld]) => BEZUEGE.includes(feld)));
}
