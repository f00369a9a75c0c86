// What of a delivery is taken: records that are what they claim to be, and have a place on this device.
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { alsText, istTafel, ohneFelder } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { istDatum } from '../../../kern/regeln/zeit.ts';
import { BLOCKFELD } from '../../../konto/regeln/dienstform/packen.ts';
import { VERSCHLUSSFELDER } from '../../../konto/regeln/dienstform/ungesehen.ts';
import { bekommt } from '../../../papiere/regeln/weitergabe.ts';
import { zaehlerArt } from '../../../zaehler/regeln/zaehler.ts';
import { datensaetze, type Satz } from '../datensaetze.ts';
import type { Anhangtabelle, Haupttabelle, Hiesiges, Leihziel } from './bestand.ts';

/** By store. */
export type Lieferung = ReadonlyMap<string, readonly Satz[]>;

/** What only the owner's keyword opens, and what his devices tell each other of it. */
const NUR_BEIM_BESITZER: ReadonlySet<string> = new Set([BLOCKFELD, ...VERSCHLUSSFELDER]);
const VERLAUFSTYPEN: readonly unknown[] = ['zaehler', 'frist', 'dokument'];

/**
 * The records of a delivery by store, without what only the owner's keyword opens. Whatever data room
 * they name, here they lie in the borrower's: the store refuses one that it doesn't know.
 */
export function leihSaetze(roh: unknown, datenraumId: string | null): Map<string, Satz[]> {
  return new Map(
    [...datensaetze(roh)].map(([tabelle, saetze]) => [
      tabelle,
      saetze.map((satz) => {
        const offen = ohneFelder(satz, NUR_BEIM_BESITZER);
        return 'datenraumId' in offen ? { ...offen, datenraumId } : offen;
      }),
    ]),
  );
}

/** An identifier that stands for something else here, or for another vehicle's, is none of the owner's. */
export function hauptsaetze(
  lieferung: Lieferung,
  tabelle: Haupttabelle,
  hier: Hiesiges,
  { fahrzeugId, fahrzeugIds }: Leihziel,
): readonly Satz[] {
  return mitPlatz(tabelle, lieferung.get(tabelle) ?? []).filter(({ id }) => {
    const vorhanden = hier.satz(tabelle, id);
    const hierher = !vorhanden || vorhanden['fahrzeugId'] === fahrzeugId;
    return hierher && !fahrzeugIds.includes(id) && !hier.istAnderes(tabelle, id);
  });
}

/** An entry without what it is there to tell is none. */
export function istEintrag(tabelle: Anhangtabelle, satz: Satz): boolean {
  if (tabelle === 'durchfuehrungen') return istDatum(alsText(satz['datum']));
  if (!istZahl(satz['nr'])) return false;
  if (tabelle === 'zaehlerstaende') {
    return istZahl(satz['wert']) && istDatum(alsText(satz['datum']));
  }
  return (
    istTafel(satz['werte']) &&
    (tabelle !== 'verlaeufe' || VERLAUFSTYPEN.includes(satz['objektTyp']))
  );
}

/** A part without its parent has no place. */
function mitPlatz(tabelle: Haupttabelle, saetze: readonly Satz[]): readonly Satz[] {
  if (tabelle === 'dokumente') {
    return saetze.filter((dokument) => bekommt('leihkopie', dokument));
  }
  if (tabelle === 'zaehler') return saetze.filter(({ art }) => zaehlerArt(art));
  return tabelle === 'komponenten' ? amFahrzeug(saetze) : saetze;
}

/** From the vehicle down; what hangs on nothing, or on itself, is never reached. */
function amFahrzeug(komponenten: readonly Satz[]): Satz[] {
  const unter = gruppiere(komponenten, ({ parentId }) => alsText(parentId));
  const ab = (id: string): Satz[] =>
    (unter.get(id) ?? []).flatMap((satz) => [satz, ...ab(satz.id)]);
  return ab('');
}
