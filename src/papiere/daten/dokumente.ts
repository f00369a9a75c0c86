/*
 * Reads documents singly or as lists and joins them with their history, their file and the names
 * of where they are filed. The three list methods share `liste`, which reads the documents of one
 * vehicle, filters them, fetches histories and names side by side and sorts the result. Nothing
 * here writes.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import type { Belegung } from '../../kern/regeln/belegung.ts';
import type { SatzVon } from '../../kern/regeln/saetze.ts';
import { neuester, neuesteStaende, verlaufAus } from '../../kern/regeln/verlauf.ts';
import { type Komponentenstand, listenname } from '../../komponenten/regeln/komponente.ts';
import type { Vorgang } from '../../werkstatt/regeln/vorgang/vorgang.ts';
import { ohneInhalt } from '../regeln/datei.ts';
import {
  type DokumentGeladen,
  type Dokumentstand,
  dokumentstand,
  type Fahrzeugdokument,
  nachAblage,
} from '../regeln/dokument.ts';
import { felder } from '../regeln/dokumente.ts';

/** Reads documents. Their files lie in a store of their own, which no list touches. */
const dokumenteDaten = abschnitt({
  // Null stands for three cases: no such document, no history entry, or nothing found for what it
  // is filed at.
  async dokumentLaden(id: string): Promise<DokumentGeladen | null> {
    const dokument = await this.speicher.holen('dokumente', id);
    if (!dokument) return null;
    const { vorgangId } = dokument;
    // None of these reads needs another's result, so they run at once. A document without a case
    // skips the last one.
    const [eintraege, datei, bezug, vorgang] = await Promise.all([
      this.verlaeufeVon([dokument], 'dokument'),
      this.dateiHolen(id),
      this.bezugLaden(dokument),
      vorgangId ? this.mitVerlaufLaden<Vorgang>('vorgaenge', vorgangId) : null,
    ]);
    // The newest entry is needed first: its `quelle` picks the fields by which the history is then
    // described.
    const aktuell = neuester(eintraege);
    if (!aktuell || !bezug) return null;
    return {
      ...bezug,
      dokument,
      aktuell,
      verlauf: verlaufAus(eintraege, felder(aktuell.werte['quelle'])),
      datei: ohneInhalt(datei),
      vorgang: vorgang?.objekt ?? null,
      vorgangAktuell: vorgang?.aktuell ?? null,
    };
  },

  async dateiHolen(dokumentId: string): Promise<SatzVon<'dateien'> | null> {
    // `dokumentAnlegen` writes at most one file per document, so the first match will do. The
    // record comes with its content, which `dokumentLaden` strips.
    return (await this.speicher.wo('dateien', 'dokumentId', dokumentId))[0] ?? null;
  },

  /** All documents of a vehicle, whatever they are attached to. */
  dokumenteListe(
    fahrzeugId: string,
    komponenten?: readonly Komponentenstand[],
  ): Promise<Dokumentstand[]> {
    // A caller that already has the components passes them in and saves a second read.
    return liste(this, fahrzeugId, () => true, komponenten);
  },

  async dokumenteFuerVorgang(vorgangId: string): Promise<Dokumentstand[]> {
    // The case is read for its vehicle, because documents are looked up by `fahrzeugId`. An
    // unknown case gives an empty list, not an error.
    const vorgang = await this.speicher.holen('vorgaenge', vorgangId);
    if (!vorgang) return [];
    return liste(this, vorgang.fahrzeugId, (dokument) => dokument.vorgangId === vorgangId);
  },

  async dokumenteFuerKosten(kostenId: string): Promise<Dokumentstand[]> {
    const posten = await this.speicher.holen('kosten', kostenId);
    if (!posten) return [];
    return liste(this, posten.fahrzeugId, (dokument) => dokument.kostenId === kostenId);
  },

  async dateienBelegung(): Promise<Belegung> {
    return (await this.dateienZaehlen('dateien')).hier;
  },
});

type DokumenteDaten = typeof dokumenteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends DokumenteDaten {}
}

async function liste(
  tuer: Daten,
  fahrzeugId: string,
  gesucht: (dokument: Fahrzeugdokument) => boolean,
  komponenten?: readonly Komponentenstand[],
): Promise<Dokumentstand[]> {
  // Filtered before the histories are fetched, so that entries are loaded just for the documents
  // asked for.
  const dokumente = (await tuer.speicher.wo('dokumente', 'fahrzeugId', fahrzeugId)).filter(gesucht);
  const [eintraege, namen] = await Promise.all([
    tuer.verlaeufeVon(dokumente, 'dokument'),
    ablageNamen(tuer, fahrzeugId, dokumente, komponenten),
  ]);
  return neuesteStaende(dokumente, eintraege, 'dokument')
    .map(({ objekt, aktuell }) => dokumentstand(objekt, aktuell, namen))
    .sort(nachAblage);
}

/** The names of the components and cases at which these documents are filed. */
async function ablageNamen(
  tuer: Daten,
  fahrzeugId: string,
  dokumente: readonly Fahrzeugdokument[],
  gelesen?: readonly Komponentenstand[],
): Promise<Map<string, string>> {
  // Two documents of one case put its id in twice. That does no harm to the names, as the second
  // `set` below writes the same key again.
  const vorgaenge = dokumente.flatMap(({ vorgangId }) => (vorgangId ? [{ id: vorgangId }] : []));
  // If no document hangs on a component, the component list is not read at all.
  const anTeilen = dokumente.some(({ komponenteId }) => komponenteId);
  const [komponenten, eintraege] = await Promise.all([
    gelesen ?? (anTeilen ? tuer.komponentenListe(fahrzeugId) : []),
    tuer.verlaeufeVon(vorgaenge, 'vorgang'),
  ]);
  // Components and cases share one map, so their ids must differ across both tables; a case would
  // otherwise overwrite a component's name.
  const namen = new Map(komponenten.map((stand) => [stand.komponente.id, listenname(stand)]));
  for (const stand of neuesteStaende(vorgaenge, eintraege, 'vorgang')) {
    namen.set(stand.objekt.id, nameVon(stand));
  }
  return namen;
}
