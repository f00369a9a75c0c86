import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/zahlen.ts';
import { vergleichsform } from '../../kern/regeln/sortierung.ts';
import { findeKomponente, type Komponentenstand } from './komponente.ts';
import { istMotor, mitUnterkomponenten } from './komponenten/index.ts';
import { quellenIds, verbraucherVon } from './versorgung/index.ts';

/** Whether anything refers to a component or to a part below it. Then it can only be hidden. */
export interface Verwendung {
  readonly benutzt: boolean;
  readonly gruende: readonly string[];
  readonly anzahlUnter: number;
  readonly inUnterteilen: boolean;
  /** The component and everything below it. */
  readonly ids: readonly string[];
}

type Bezug = { readonly komponenteId?: unknown };

/** All that can refer to the components of a vehicle, in whatever state it is. */
export interface Bezuege {
  readonly zaehler: readonly Bezug[];
  readonly fristen: readonly Bezug[];
  readonly vorgaenge: readonly Bezug[];
  readonly dokumente: readonly Bezug[];
  /** For each cost post the values of all its entries: a corrected one still names its component. */
  readonly kosten: readonly (readonly Bezug[])[];
  readonly laeufe: readonly Bezug[];
  /** The names that were confirmed as those of mandatory equipment. */
  readonly namen: readonly string[];
}

/** The components on which the uses of one kind hang, one for each use. */
type Nutzung = { readonly an: readonly string[]; readonly grund: string };

export function verwendungVon(
  id: string,
  liste: readonly Komponentenstand[],
  bezuege: Bezuege,
): Verwendung {
  const ids = mitUnterkomponenten(liste, id);
  const imBaum = new Set<unknown>(ids);
  const an = (saetze: readonly Bezug[]) =>
    saetze.flatMap(({ komponenteId }) => (imBaum.has(komponenteId) ? [String(komponenteId)] : []));
  const kosten = bezuege.kosten.flatMap((eintraege) => an(eintraege).slice(0, 1));
  const nutzungen = [
    gezaehlt(an(bezuege.zaehler), 'Zähler', 'Zähler'),
    gezaehlt(an(bezuege.fristen), 'Frist', 'Fristen'),
    gezaehlt(an(bezuege.vorgaenge), 'Werkstatt-Vorgang', 'Werkstatt-Vorgänge'),
    gezaehlt(an(bezuege.dokumente), 'Dokument', 'Dokumente'),
    gezaehlt(kosten, 'Kostenposten', 'Kostenposten'),
    durchLaeufe(an(bezuege.laeufe), liste),
    durchNamen(imBaum, liste, bezuege.namen),
    durchVerbraucher(ids, liste),
  ].filter((nutzung) => nutzung.an.length > 0);
  return {
    benutzt: nutzungen.length > 0,
    gruende: nutzungen.map(({ grund }) => grund),
    anzahlUnter: ids.length - 1,
    inUnterteilen: nutzungen.some((nutzung) => nutzung.an.some((wo) => wo !== id)),
    ids,
  };
}

/** The sentence with which every refusal to delete begins. */
export function benutztText({ gruende, inUnterteilen }: Verwendung): string {
  const wo = inUnterteilen ? ', zum Teil an einem Teil darunter' : '';
  return `Diese Komponente wird benutzt (${gruende.join(', ')}${wo}).`;
}

function durchLaeufe(an: readonly string[], liste: readonly Komponentenstand[]): Nutzung {
  const motoren = [...new Set(an)].every((id) => istMotor(findeKomponente(liste, id)?.komponente));
  return motoren ? gezaehlt(an, 'Motorlauf', 'Motorläufe') : gezaehlt(an, 'Lauf', 'Läufe');
}

function durchNamen(
  imBaum: ReadonlySet<unknown>,
  liste: readonly Komponentenstand[],
  namen: readonly string[],
): Nutzung {
  const bestaetigt = new Set(namen.map(vergleichsform));
  const an = liste
    .filter((stand) => bestaetigt.has(vergleichsform(nameVon(stand))))
    .map(({ komponente }) => komponente.id)
    .filter((id) => imBaum.has(id));
  return { an, grund: 'bei der Pflichtausrüstung gleichgesetzt' };
}

function durchVerbraucher(ids: readonly string[], liste: readonly Komponentenstand[]): Nutzung {
  const fremde = verbraucherVon(liste, ids).filter(
    ({ komponente }) => !ids.includes(komponente.id),
  );
  const tanks = fremde.flatMap(({ aktuell }) => quellenIds(aktuell.werte));
  return {
    an: tanks.filter((id) => ids.includes(id)),
    grund: `${fremde.length} Verbraucher, ${fremde.length === 1 ? 'der hier bezieht' : 'die hier beziehen'}`,
  };
}

function gezaehlt(an: readonly string[], eins: string, mehrere: string): Nutzung {
  return { an, grund: pluralisiert(an.length, eins, mehrere) };
}
