// What the synchronisation has to look at: noted by each write, in its own transaction. A run then
// need not read the records of ten years to find the one that was changed.
import { GPS_DOKUMENT, zaehltAlsAenderung } from '../../regeln/abgleich.ts';
import type { Dokument, Satz } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import { MERK } from './marken.ts';
import type { Abgleichsschritt, Loescheintrag, Schreibeintrag } from './speicher.ts';

/** Before all that the synchronisation keeps beside the records. It falls with them. */
export const ABGLEICH = `${MERK}abgleich:`;

/** Before a version of the user that gave way to the one of the service. */
export const KONFLIKT = `${MERK}konflikt:`;

/** While this document exists, every write is noted. The first run makes it. */
export const NOTIZKOPF = `${ABGLEICH}kopf`;

/**
 * Exists once this version has looked at all settings documents. It falls with the first write of another
 * one, which may take a document for one that stays here, and leave no note.
 */
export const GESICHTET = `${ABGLEICH}gesichtet`;

/** Before the key of a record that was written or deleted. */
export const NOTIZ = `${ABGLEICH}neu:`;
/** Before the identifier of a document of recorded positions. */
export const GPS_NOTIZ = `${ABGLEICH}gps:`;

export interface Notiz extends Dokument {
  readonly tabelle: Tabelle;
  readonly satz: string;
  /** Another one with each write; all that is written or deleted together has the same. */
  readonly marke: string;
}

type Auftrag = Schreibeintrag | Loescheintrag;

export function notizId(tabelle: Tabelle, id: string): string {
  return tabelle === 'einstellungen' && GPS_DOKUMENT.test(id)
    ? GPS_NOTIZ + id
    : `${NOTIZ}${tabelle}/${id}`;
}

/** The records of a batch that leave a note. */
export function zuNotieren(auftraege: readonly Auftrag[]): Auftrag[] {
  return auftraege.filter((auftrag) => {
    const id = idVon(auftrag);
    return (
      zaehltAlsAenderung(auftrag.tabelle, id) ||
      (auftrag.tabelle === 'einstellungen' && GPS_DOKUMENT.test(id))
    );
  });
}

export function notizZu(auftrag: Auftrag, marke: string): Notiz {
  const { tabelle } = auftrag;
  const satz = idVon(auftrag);
  return { id: notizId(tabelle, satz), tabelle, satz, marke };
}

/** Whether nobody has written the records since their notes were read. */
export function passtNoch(
  { solange = [] }: Abgleichsschritt,
  notiz: (id: string) => Satz | undefined,
): boolean {
  return solange.every(({ id, marke }) => {
    const jetzige = notiz(id);
    return (jetzige ? Reflect.get(jetzige, 'marke') : null) === marke;
  });
}

function idVon(auftrag: Auftrag): string {
  return 'objekt' in auftrag ? auftrag.objekt.id : auftrag.id;
}
