/**
 * Each entry of a settings document stands on a device twice: in the document, where the pages change it,
 * and as a part, where the synchronisation does. Both are held against what the devices had in common last.
 */
import {
  type Ganzes,
  type Gemeinsam,
  inhaltVon,
  istStimmig,
  type Teil,
  teilabdruck,
  teileVon,
} from './dokumentteile.ts';
import { beideVersionen, inFolgeVon } from './vereint/teile.ts';

export interface Teilvergleich {
  /** Changed in the document: these parts are written, … */
  readonly schreiben: readonly Teil[];
  /** … and these deleted. */
  readonly loeschen: readonly string[];
  /** Changed elsewhere, and to be laid into the document; nothing for a part that is gone. */
  readonly einlegen: ReadonlyMap<string, Teil | null>;
  /** What of the document has given way, as it can be put back. */
  readonly verdraengte: readonly Teil[];
  /** What the devices have in common after that. */
  readonly gemeinsam: Gemeinsam;
  /** There are more parts to write than `hoechstens`. */
  readonly offen: boolean;
}

/** A part that can be compared, and the state of it that counts. */
interface Vergleich {
  readonly id: string;
  /** Whether it goes out from the document, or comes into it, or both after two have changed it. */
  readonly weg: 'gleich' | 'hinaus' | 'herein' | 'beides';
  readonly gilt: Teil | null;
  readonly verdraengt?: Teil | null;
}

/**
 * `teile` are those that were read; whichever is not `gelesen` is as it was. `vorige` has those from which
 * the document goes on, where they have been replaced since.
 */
export function teileVergleichen(
  dokument: Ganzes,
  teile: readonly Teil[],
  bisher: Gemeinsam,
  gelesen: (id: string) => boolean,
  vorige: ReadonlyMap<string, Partial<Teil>>,
  hoechstens: number,
): Teilvergleich {
  const imDokument = new Map(teileVon(dokument, bisher).map((teil) => [teil.id, teil]));
  const alsTeil = new Map(teile.map((teil) => [teil.id, teil]));
  const ids = new Set([...imDokument.keys(), ...Object.keys(bisher), ...alsTeil.keys()]);
  const alle = [...ids].flatMap(
    (id) =>
      vergleich(id, imDokument.get(id), alsTeil.get(id), bisher[id]?.[0], gelesen(id), vorige) ??
      [],
  );
  const auf = (gesucht: Vergleich['weg']) => alle.filter(({ weg }) => weg === gesucht);
  const [hinaus, herein, beides] = [auf('hinaus'), auf('herein'), auf('beides')];
  const jetzt = hinaus.slice(0, hoechstens);
  const gemeinsam: Record<string, Gemeinsam[string]> = { ...bisher };
  for (const { id, gilt } of [...auf('gleich'), ...jetzt, ...herein, ...beides]) {
    if (gilt) gemeinsam[id] = [teilabdruck(gilt), gilt.stelle];
    else delete gemeinsam[id];
  }
  return {
    schreiben: [...jetzt, ...beides].flatMap(({ gilt }) => gilt ?? []),
    loeschen: jetzt.flatMap(({ id, gilt }) => (gilt ? [] : id)),
    einlegen: new Map([...herein, ...beides].map(({ id, gilt }) => [id, gilt])),
    verdraengte: beides.flatMap(({ verdraengt }) => verdraengt ?? []),
    gemeinsam,
    offen: jetzt.length < hinaus.length,
  };
}

/** Nothing for a part that is closed to this device, or could not have been made here. */
function vergleich(
  id: string,
  hier: Teil | undefined,
  satz: Teil | undefined,
  zuletzt: string | undefined,
  gelesen: boolean,
  vorige: ReadonlyMap<string, Partial<Teil>>,
): Vergleich | null {
  const jetzt = hier && teilabdruck(hier);
  const dort = satz && istStimmig(satz) && inhaltVon(satz) ? satz : undefined;
  // Sent by a device that could not seal it: whoever has what is in it gives it to the others.
  const leer = satz && !inhaltVon(satz) && !('geheim' in satz);
  if (satz && !dort && !(leer && jetzt !== zuletzt)) return null;
  const anderswo = gelesen ? dort && teilabdruck(dort) : zuletzt;
  if (jetzt === anderswo) return { id, weg: 'gleich', gilt: hier ?? null };
  // A change beats a deletion.
  if (jetzt !== zuletzt && (anderswo === zuletzt || !anderswo)) {
    return { id, weg: 'hinaus', gilt: hier ?? null };
  }
  if (jetzt === zuletzt || !hier || !dort) return { id, weg: 'herein', gilt: dort ?? null };
  const { gilt, eigenes } = beideVersionen(inFolgeVon(hier, vorige.get(id) ?? {}), dort);
  return { id, weg: 'beides', gilt, verdraengt: eigenes };
}
