/**
 * The owner's parts, counters, deadlines and documents on the borrower's device: what has to be
 * written and what has to go, so that they are as the owner has them. What the borrower has made
 * himself is his, also when it comes back among the owner's records.
 */

import { gruppiere } from '../../kern/regeln/listen.ts';
import { alsText, istTafel } from '../../kern/regeln/werte.ts';
import { istZahl, zahlOderNull } from '../../kern/regeln/zahl.ts';
import { istDatum } from '../../kern/regeln/zeit.ts';
import { TANK_FELDER } from '../../komponenten/regeln/tanken/index.ts';
import { lokaleFelderEinsetzen, nummernNeu } from '../../konto/regeln/abgleich.ts';
import { BLOCKFELD, EIGENER_RAUM } from '../../konto/regeln/dienstform/packen.ts';
import { zaehlerArt } from '../../zaehler/regeln/zaehler.ts';
import { datensaetze, type Satz } from './datensaetze.ts';
import { type Ding, ding, traegerVon } from './fremdes.ts';
import type { Sichtdokument } from './sicht.ts';
import { stabilJson } from './stabilJson.ts';

/** What hangs on the vehicle itself. */
export const LEIH_HAUPT = ['komponenten', 'zaehler', 'fristen', 'dokumente'] as const;
/** What hangs on one of those, and by which field. */
export const LEIH_ANHANG = {
  komponenteneintraege: 'komponenteId',
  zaehlerstaende: 'zaehlerId',
  durchfuehrungen: 'fristId',
  verlaeufe: 'objektId',
} as const;

type Tafel = Readonly<Record<string, unknown>>;
type Haupttabelle = (typeof LEIH_HAUPT)[number];
type Anhangtabelle = keyof typeof LEIH_ANHANG;
export type Leihtabelle = Haupttabelle | Anhangtabelle;
/** By store. */
export type Bestand = ReadonlyMap<Leihtabelle, readonly Satz[]>;
type Schluessel = { readonly tabelle: Leihtabelle; readonly id: string };
type Schreibung = { readonly tabelle: Leihtabelle; readonly objekt: Satz };

export interface Leihziel {
  readonly fahrzeugId: string;
  readonly freigabeId: string;
  readonly datenraumId: string | null;
  /** Vehicles here that bear an identifier of the delivery. */
  readonly fahrzeugIds: readonly string[];
}

const ANHANGTABELLEN = Object.keys(LEIH_ANHANG) as Anhangtabelle[];
const VERLAUFSTYPEN: readonly unknown[] = ['zaehler', 'frist', 'dokument'];

/** The records of a delivery by store, without what only the owner's keyword opens. */
export function leihSaetze(roh: unknown, datenraumId: string | null): Map<string, Satz[]> {
  return new Map(
    [...datensaetze(roh)].map(([tabelle, saetze]) => [
      tabelle,
      saetze.map(({ [BLOCKFELD]: _, ...satz }) =>
        satz['datenraumId'] === EIGENER_RAUM ? { ...satz, datenraumId } : satz,
      ) as Satz[],
    ]),
  );
}

/** `hier` holds the records of the vehicle, and any of the same identifiers that lie elsewhere. */
export function leihUnterschied(
  empfangen: ReadonlyMap<string, readonly Satz[]>,
  hier: Bestand,
  ziel: Leihziel,
): { schreiben: Schreibung[]; loeschen: Schluessel[] } {
  const lage = new Lage(hier);
  const haupt = LEIH_HAUPT.flatMap((tabelle) =>
    hauptsaetze(tabelle, empfangen.get(tabelle) ?? [])
      .filter(({ id }) => gehoertHierher(lage.satz(tabelle, id), ziel))
      .filter(({ id }) => !ziel.fahrzeugIds.includes(id) && !lage.istAnderes(tabelle, id))
      .map((satz) => ({ tabelle, satz })),
  );
  const eltern = new Set(haupt.map(({ tabelle, satz }) => ding(tabelle, satz.id)));
  const dateien = gruppiere(empfangen.get('dateien') ?? [], ({ dokumentId }) => dokumentId);
  const schreiben: Schreibung[] = [
    ...haupt
      .filter(({ tabelle, satz }) => !istEigener(lage.satz(tabelle, satz.id)))
      .map(({ tabelle, satz }) => ({
        tabelle,
        objekt: {
          ...satz,
          fahrzeugId: ziel.fahrzeugId,
          vomBesitzer: ziel.freigabeId,
          ...(tabelle === 'dokumente' && { leihDateien: dateikoepfe(dateien.get(satz.id)) }),
        },
      })),
    ...ANHANGTABELLEN.flatMap((tabelle) => {
      const angekommen = (empfangen.get(tabelle) ?? []).filter(
        (satz) => istAnhang(tabelle, satz) && eltern.has(elternDing(tabelle, satz)),
      );
      return anhang(tabelle, angekommen, lage, ziel);
    }),
  ];
  return {
    schreiben: schreiben.filter(
      ({ tabelle, objekt }) => stabilJson(objekt) !== stabilJson(lage.satz(tabelle, objekt.id)),
    ),
    loeschen: entfallen(hier, eltern, ziel),
  };
}

/** What is here, by store and identifier. */
class Lage {
  private readonly saetze = new Map<Ding, Satz>();
  /** The stores in which an identifier stands for something that is not deleted. */
  private readonly genutzt = new Map<string, Set<string>>();
  readonly hier: Bestand;

  constructor(hier: Bestand) {
    this.hier = hier;
    for (const [tabelle, saetze] of hier) {
      for (const satz of saetze) {
        this.saetze.set(ding(tabelle, satz.id), satz);
        this.nutzen(traegerVon(tabelle, satz) ?? ding(tabelle, satz.id));
      }
    }
  }

  satz(tabelle: Leihtabelle, id: string): Satz | undefined {
    return this.saetze.get(ding(tabelle, id));
  }

  /** Whether the identifier stands for something else here. */
  istAnderes(tabelle: Haupttabelle, id: string): boolean {
    return [...(this.genutzt.get(id) ?? [])].some((andere) => andere !== tabelle);
  }

  private nutzen(eines: Ding): void {
    const grenze = eines.indexOf('/');
    const [tabelle, id] = [eines.slice(0, grenze), eines.slice(grenze + 1)];
    this.genutzt.set(id, (this.genutzt.get(id) ?? new Set()).add(tabelle));
  }
}

/** A receipt, or the paper of a repair, stays with the owner; a part without its parent has no place. */
function hauptsaetze(tabelle: Haupttabelle, saetze: readonly Satz[]): readonly Satz[] {
  if (tabelle === 'dokumente') {
    return saetze.filter(({ vorgangId, kostenId }) => !vorgangId && !kostenId);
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

/** An identifier that another vehicle of the borrower uses is none of the owner's. */
function gehoertHierher(vorhanden: Satz | undefined, { fahrzeugId }: Leihziel): boolean {
  return !vorhanden || vorhanden['fahrzeugId'] === fahrzeugId;
}

function istEigener(vorhanden: Satz | undefined): boolean {
  return vorhanden !== undefined && !vorhanden['vomBesitzer'];
}

function istAnhang(tabelle: Anhangtabelle, satz: Satz): boolean {
  if (tabelle === 'durchfuehrungen') return istDatum(alsText(satz['datum']));
  if (!istZahl(satz['nr'])) return false;
  if (tabelle === 'zaehlerstaende')
    return istZahl(satz['wert']) && istDatum(alsText(satz['datum']));
  return (
    istTafel(satz['werte']) &&
    (tabelle !== 'verlaeufe' || VERLAUFSTYPEN.includes(satz['objektTyp']))
  );
}

/**
 * The entries of the received objects. One that the borrower made himself comes back without his notes
 * and marks, and keeps them. His entries that still wait are numbered with the owner's.
 */
function anhang(
  tabelle: Anhangtabelle,
  empfangen: readonly Satz[],
  lage: Lage,
  { freigabeId }: Leihziel,
): Schreibung[] {
  const jeObjekt = gruppiere(empfangen, (satz) => elternDing(tabelle, satz));
  const hierJeObjekt = gruppiere(lage.hier.get(tabelle) ?? [], (satz) => elternDing(tabelle, satz));
  return [...jeObjekt].flatMap(([objekt, saetze]) => {
    const liegtAnderswo = ({ id }: Satz) => {
      const vorhanden = lage.satz(tabelle, id);
      return vorhanden !== undefined && elternDing(tabelle, vorhanden) !== objekt;
    };
    const angekommen = saetze.filter((satz) => !liegtAnderswo(satz));
    const ids = new Set(angekommen.map(({ id }) => id));
    const wartende = (hierJeObjekt.get(objekt) ?? []).filter(({ id }) => !ids.has(id));
    const neue = angekommen.map((satz) => ({
      ...(lokaleFelderEinsetzen(satz, lage.satz(tabelle, satz.id), () => true) as Satz),
      ...(tabelle === 'zaehlerstaende' && { vomBesitzer: freigabeId }),
    }));
    const objekte =
      tabelle === 'zaehlerstaende'
        ? [...neue, ...danach(wartende, Math.max(0, ...saetze.map(nummer)))]
        : mitTankstand(nachZeit(tabelle, [...neue, ...wartende]), angekommen, lage);
    return objekte.map((objekt) => ({ tabelle, objekt }));
  });
}

/**
 * How full a tank is, the borrower knows who fills it and empties it. The owner's entries repeat what he
 * knew last, and count only where he has stated another level.
 */
function mitTankstand(
  eintraege: readonly Satz[],
  empfangen: readonly Satz[],
  lage: Lage,
): readonly Satz[] {
  if (!empfangen.some((satz) => 'fuellstand' in werteVon(satz))) return eintraege;
  const beimBesitzer = new Map(empfangen.map((satz) => [satz.id, tankstand(satz)]));
  let [besitzers, hiesiger] = [{}, {}] as [Tafel, Tafel];
  return eintraege.toSorted(nachNummer).map((eintrag) => {
    const dort = beimBesitzer.get(eintrag.id);
    const hier = lage.satz('komponenteneintraege', eintrag.id);
    const wiederholt = dort !== undefined && stabilJson(dort) === stabilJson(besitzers);
    if (hier?.['leihAenderung'] || !dort) hiesiger = tankstand(hier ?? eintrag);
    else if (!wiederholt) hiesiger = dort;
    besitzers = dort ?? besitzers;
    const uebrige = Object.entries(werteVon(eintrag)).filter(([name]) => !istTankfeld(name));
    return { ...eintrag, werte: { ...Object.fromEntries(uebrige), ...hiesiger } };
  });
}

function tankstand(satz: Satz): Tafel {
  return Object.fromEntries(Object.entries(werteVon(satz)).filter(([name]) => istTankfeld(name)));
}

function istTankfeld(name: string): boolean {
  return (TANK_FELDER as readonly string[]).includes(name);
}

function werteVon({ werte }: Satz): Tafel {
  return istTafel(werte) ? werte : {};
}

/** As the synchronisation does it, or the borrower's devices would change the numbers in turns. */
function nachZeit(tabelle: Anhangtabelle, eintraege: readonly Satz[]): readonly Satz[] {
  if (tabelle === 'durchfuehrungen') return eintraege;
  const geaenderte = nummernNeu(eintraege, LEIH_ANHANG[tabelle]);
  return eintraege.map((eintrag) => geaenderte.find(({ id }) => id === eintrag.id) ?? eintrag);
}

/** Numbers the readings on from the last one of the owner, if any of them got in its way. */
function danach(wartende: readonly Satz[], letzte: number): Satz[] {
  if (!wartende.some((satz) => nummer(satz) <= letzte)) return [];
  return wartende.toSorted(nachNummer).map((satz, i) => ({ ...satz, nr: letzte + 1 + i }));
}

/** What the owner no longer has, with all that hangs on it. A part that carries one of the borrower's stays. */
function entfallen(
  hier: Bestand,
  eltern: ReadonlySet<Ding>,
  { fahrzeugId }: Leihziel,
): Schluessel[] {
  const komponenten = hier.get('komponenten') ?? [];
  const traegtEigenes = (id: string): boolean =>
    komponenten.some(
      (unter) => unter['parentId'] === id && (istEigener(unter) || traegtEigenes(unter.id)),
    );
  // The owner's device may be filling the service anew: what has not gone home yet must outlast that.
  const offene = (hier.get('zaehlerstaende') ?? []).filter(
    (stand) => !stand['vomBesitzer'] && !stand['nichtAngenommen'],
  );
  const wartet = new Set(offene.map((stand) => elternDing('zaehlerstaende', stand)));
  const haupt = LEIH_HAUPT.flatMap((tabelle) =>
    (hier.get(tabelle) ?? [])
      .filter((satz) => satz['vomBesitzer'] && satz['fahrzeugId'] === fahrzeugId)
      .filter(({ id }) => !wartet.has(ding(tabelle, id)))
      .filter(
        ({ id }) =>
          !eltern.has(ding(tabelle, id)) && !(tabelle === 'komponenten' && traegtEigenes(id)),
      )
      .map(({ id }) => ({ tabelle, id })),
  );
  const weg = new Set(haupt.map(({ tabelle, id }) => ding(tabelle, id)));
  const anhaenge = ANHANGTABELLEN.flatMap((tabelle) =>
    (hier.get(tabelle) ?? [])
      .filter((satz) => weg.has(elternDing(tabelle, satz)))
      .map(({ id }) => ({ tabelle, id })),
  );
  return [...haupt, ...anhaenge];
}

function dateikoepfe(dateien: readonly Satz[] = []): Sichtdokument['dateien'] {
  return dateien.map(({ id, name, mime, groesse }) => ({
    id,
    name: alsText(name) || 'Datei',
    mime: alsText(mime),
    groesse: zahlOderNull(groesse),
  }));
}

function elternDing(tabelle: Anhangtabelle, satz: Satz): Ding {
  return traegerVon(tabelle, satz) ?? ding('', '');
}

function nachNummer(a: Satz, b: Satz): number {
  return nummer(a) - nummer(b);
}

function nummer(satz: Satz): number {
  return Number(satz['nr'] ?? 0);
}
