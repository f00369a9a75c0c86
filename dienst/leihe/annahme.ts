// How what a borrower sends back becomes records of the owner. Nothing that a borrower names is
// trusted: each part, deadline and case must belong to the lent vehicle, and each new record must be
// one that the owner's own form would take. What he did not change himself stays as the owner has it.
import { kannKennungSein } from '../../src/kern/regeln/kennung.ts';
import type { Pruefung } from '../../src/kern/regeln/pruefung.ts';
import type { Objekttyp } from '../../src/kern/regeln/verlauf.ts';
import { alsText, istTafel, type Rohwerte } from '../../src/kern/regeln/werte.ts';
import { VERSORGUNG_FELDER } from '../../src/komponenten/regeln/eingabe/versorgung.ts';
import type { Komponentenstand, Platz } from '../../src/komponenten/regeln/komponente.ts';
import { istTank } from '../../src/komponenten/regeln/versorgung/index.ts';
import { verwendungVon } from '../../src/komponenten/regeln/verwendung.ts';
import { EIGENER_RAUM } from '../../src/konto/regeln/dienstform/packen.ts';
import { KOSTENARTEN } from '../../src/kosten/regeln/kosten/tabellen.ts';
import { pruefePosten } from '../../src/kosten/regeln/postenPruefen.ts';
import { pruefeErledigung } from '../../src/werkstatt/regeln/frist/pruefung.ts';
import { type Bestand, nummer, type Satz } from '../bestand.ts';
import { Absage, ausMeldungen, fehlt, type Tafel, text } from '../ruf.ts';
import type { Ziel } from './eintraege.ts';
import { type Neustand, neuerStand, teilwerte, VORGANG_ZUSAMMEN, vorgangswerte } from './werte.ts';

export interface Annahme {
  readonly bestand: Bestand;
  readonly fahrzeugId: string;
  readonly gast: { readonly name: string };
  readonly jetzt: string;
  /** The borrower may be where it is tomorrow already. */
  readonly heute: string;
  /** Whether a record came through this very share. */
  readonly kamDurch: (ziel: Ziel) => boolean;
  /** Or through an earlier share of the vehicle to the same person. */
  readonly kamVomGast: (ziel: Ziel) => boolean;
}

const ARTEN: Readonly<Record<string, (a: Annahme, eintrag: Tafel) => Ziel>> = {
  komponente: neueKomponente,
  komponentenstand,
  erledigung,
  vorgang,
  kosten,
  loeschen,
};

/** Gives the record that the entry belongs to. */
export function annehmen(a: Annahme, eintrag: Tafel): Ziel {
  const typ = text(eintrag, 'typ');
  const art = Object.hasOwn(ARTEN, typ) ? ARTEN[typ] : null;
  if (!art) throw fehlt('typ');
  return art(a, eintrag);
}

/** A part that stays on the vehicle: first itself, then each later state of it. */
function neueKomponente(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: 'komponenten', id: text(eintrag, 'komponenteId') };
  if (!a.kamVomGast(ziel)) {
    const parentId = teilOderNull(a, eintrag['parentId']);
    const art = parentId ? null : alsText(eintrag['art']) || 'sonstiges';
    const erstelltAm = zeitpunkt(eintrag, 'teilErstelltAm');
    anlegen(a, ziel, { fahrzeugId: a.fahrzeugId, parentId, art, erstelltAm });
  }
  neuerKomponentenstand(a, ziel.id, eintrag);
  return ziel;
}

function komponentenstand(a: Annahme, eintrag: Tafel): Ziel {
  const id = text(eintrag, 'komponenteId');
  vomFahrzeug(a, 'komponenten', id);
  return neuerKomponentenstand(a, id, eintrag);
}

function erledigung(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: 'durchfuehrungen', id: text(eintrag, 'id') };
  const fristId = text(eintrag, 'fristId');
  vomFahrzeug(a, 'fristen', fristId);
  const { datum, zaehlerstand } = eintrag;
  const lage = { zaehler: null, letzte: null };
  const { ok, werte, fehler } = pruefeErledigung({ datum, zaehlerstand }, lage, a.heute);
  if (!ok || !datum) throw ausMeldungen(fehler);
  anlegen(a, ziel, {
    ...{ fristId, datum: werte.datum, zaehlerstand: werte.zaehlerstand },
    ...{ art: 'erledigt', quelle: 'hand' },
    erstelltAm: zeitpunkt(eintrag, 'erstelltAm'),
  });
  return ziel;
}

function vorgang(a: Annahme, eintrag: Tafel): Ziel {
  const komponenteId = teilOderNull(a, eintrag['komponenteId']);
  const werte = neuerStand(eintrag, (roh) => vorgangswerte(roh, a.heute), VORGANG_ZUSAMMEN);
  return mitVerlauf(a, 'vorgaenge', 'vorgang', eintrag, { komponenteId }, werte);
}

/** Of a borrower's costs only the repairs go to the owner. A kind of his own is none there. */
function kosten(a: Annahme, eintrag: Tafel): Ziel {
  const werte = neuerStand(eintrag, (roh) => kostenwerte(a, roh));
  return mitVerlauf(a, 'kosten', 'kosten', eintrag, {}, werte);
}

function kostenwerte(a: Annahme, { ortText = null, ...roh }: Rohwerte): Pruefung {
  const bekannt = KOSTENARTEN.some(
    ({ wert, gruppe }) => gruppe === 'instandhaltung' && wert === roh['kostenart'],
  );
  const kostenart = bekannt ? roh['kostenart'] : null;
  const angaben = { ...roh, kostenart };
  const geprueft = pruefePosten(angaben, roh['gruppe'], null, a.heute);
  const { werte } = geprueft;
  if (werte['gruppe'] !== 'instandhaltung') throw fehlt('gruppe');
  const vorgangId = alsText(roh['vorgangId']) || null;
  if (vorgangId) vomFahrzeug(a, 'vorgaenge', vorgangId);
  const komponenteId = teilOderNull(a, werte['komponenteId']);
  const bezuege = { komponenteId, vorgangId, ortText: alsText(ortText) || null };
  return { ...geprueft, werte: { ...werte, ...bezuege } };
}

/** Takes back only what came through this share, and nothing on which the owner has built since. */
function loeschen(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: text(eintrag, 'tabelle'), id: text(eintrag, 'id') };
  if (!['komponenten', 'kosten'].includes(ziel.tabelle) || !a.kamDurch(ziel)) throw fehlt('id');
  if (!a.bestand.holen(ziel.tabelle, ziel.id)) return ziel;
  if (ziel.tabelle === 'kosten') {
    postenFrei(a, ziel.id);
    wegnehmen(a, ziel, 'verlaeufe', a.bestand.verlauf('kosten', ziel.id));
  } else {
    for (const id of komponentenFrei(a, ziel.id)) {
      const eintraege = a.bestand.an('komponenteneintraege', id);
      wegnehmen(a, { tabelle: ziel.tabelle, id }, 'komponenteneintraege', eintraege);
    }
  }
  return ziel;
}

function wegnehmen(
  { bestand }: Annahme,
  { tabelle, id }: Ziel,
  anhang: string,
  eintraege: readonly Satz[],
): void {
  for (const eintrag of eintraege) bestand.loeschen(anhang, eintrag.id);
  bestand.loeschen(tabelle, id);
}

function postenFrei({ bestand, fahrzeugId }: Annahme, id: string): void {
  const belege = bestand.an('dokumente', fahrzeugId).filter(({ kostenId }) => kostenId === id);
  if (belege.length > 0) throw new Absage(400, 'Der Posten hat Belege des Besitzers.');
}

function komponentenFrei(a: Annahme, id: string): string[] {
  const { bestand, fahrzeugId } = a;
  const bezug = (tabelle: string): Tafel[] => bestand.an(tabelle, fahrzeugId);
  const liste = bestand.an('komponenten', fahrzeugId).map((komponente) => ({
    komponente,
    aktuell: bestand.neuester('komponenteneintraege', komponente.id) ?? { werte: {} },
  })) as unknown as Komponentenstand[];
  const { benutzt, ids } = verwendungVon(id, liste, {
    zaehler: bezug('zaehler'),
    fristen: bezug('fristen'),
    vorgaenge: bezug('vorgaenge'),
    dokumente: bezug('dokumente'),
    kosten: bestand
      .an('kosten', fahrzeugId)
      .map((posten) =>
        bestand.verlauf('kosten', posten.id).map(({ werte }) => (istTafel(werte) ? werte : {})),
      ),
    laeufe: [],
    namen: [],
  });
  const eigene = ids.every((teil) => a.kamDurch({ tabelle: 'komponenten', id: teil }));
  if (benutzt || !eigene) throw new Absage(400, 'Der Besitzer verwendet dieses Teil.');
  return [...ids];
}

/** An object whose values live in its history: first itself, then each later state of it. */
function mitVerlauf(
  a: Annahme,
  tabelle: string,
  typ: Objekttyp,
  eintrag: Tafel,
  angaben: Tafel,
  neu: Neustand,
): Ziel {
  const ziel = { tabelle, id: text(eintrag, 'id') };
  const erstelltAm = zeitpunkt(eintrag, 'erstelltAm');
  if (!a.kamVomGast(ziel)) {
    const { fahrzeugId } = a;
    anlegen(a, ziel, { datenraumId: EIGENER_RAUM, fahrzeugId, ...angaben, erstelltAm });
  }
  const bisher = a.bestand.neuesterStand(typ, ziel.id);
  const version = { tabelle: 'verlaeufe', id: text(eintrag, 'versionId') };
  const werte = neu(bisher);
  anlegen(a, version, {
    ...{ objektTyp: typ, objektId: ziel.id, nr: nummer(bisher) + 1, werte, quelle: 'hand' },
    ...{
      korrekturZu: bisher?.id ?? null,
      erstelltAm: bisher ? danach(bisher, a.jetzt) : erstelltAm,
    },
  });
  return ziel;
}

/**
 * A change that arrives late must not undo a later one. It gets the number that its time calls for, and
 * where two have the same the owner's devices number them by time.
 */
function neuerKomponentenstand(a: Annahme, komponenteId: string, eintrag: Tafel): Ziel {
  const ziel = { tabelle: 'komponenteneintraege', id: text(eintrag, 'id') };
  const tank = (id: string) => istTank(vorhanden(a, 'komponenten', id) as Platz | null);
  const neu = neuerStand(eintrag, (roh) => teilwerte(roh, a.heute, tank), [VERSORGUNG_FELDER]);
  const erstelltAm = zeitpunkt(eintrag, 'erstelltAm');
  const davor = a.bestand
    .an('komponenteneintraege', komponenteId)
    .filter((stand) => alsText(stand['erstelltAm']) <= erstelltAm)
    .reduce<Satz | null>((bisher, satz) => (nummer(satz) > nummer(bisher) ? satz : bisher), null);
  anlegen(a, ziel, {
    ...{ komponenteId, nr: nummer(davor) + 1, werte: neu(davor), quelle: 'hand' },
    ...{ korrekturZu: davor?.id ?? null, erstelltAm },
  });
  return ziel;
}

/** The devices put entries in order by their time, so those of one packet must not share it. */
export function danach(bisher: Tafel | null, jetzt: string): string {
  const zuletzt = Date.parse(alsText(bisher?.['erstelltAm'])) || 0;
  return new Date(Math.max(Date.parse(jetzt), zuletzt + 1)).toISOString();
}

/** Never under an identifier that the owner uses or used, for whatever. */
export function anlegen({ bestand, gast }: Annahme, { tabelle, id }: Ziel, angaben: Tafel): void {
  if (!kannKennungSein(id) || bestand.kenntKennung(id)) throw fehlt('id');
  bestand.schreiben(tabelle, { ...angaben, id, gast });
}

export function vomFahrzeug(a: Annahme, tabelle: string, id: string): Satz {
  const satz = vorhanden(a, tabelle, id);
  if (satz) return satz;
  throw a.bestand.kennt(tabelle, id) ? fehlt(tabelle) : new NochNichtDa(tabelle);
}

/**
 * Names a record that has never been here. The owner may have emptied the service, and his device
 * sends all anew: till then the entry waits with the borrower.
 */
export class NochNichtDa extends Absage {
  constructor(tabelle: string) {
    super(400, 'Dazu fehlt beim Dienst noch etwas. Bitte später noch einmal.', tabelle);
  }
}

function vorhanden({ bestand, fahrzeugId }: Annahme, tabelle: string, id: string): Satz | null {
  const satz = bestand.holen(tabelle, id);
  return satz?.['fahrzeugId'] === fahrzeugId ? satz : null;
}

/** What concerns a part that the owner has deleted meanwhile concerns the vehicle. */
function teilOderNull(a: Annahme, roh: unknown): string | null {
  const id = alsText(roh);
  const geloescht = a.bestand.kennt('komponenten', id) && !a.bestand.holen('komponenten', id);
  return id && !geloescht ? vomFahrzeug(a, 'komponenten', id).id : null;
}

function zeitpunkt(eintrag: Tafel, name: string): string {
  const wert = eintrag[name];
  const ms = typeof wert === 'string' ? Date.parse(wert) : Number.NaN;
  if (Number.isNaN(ms)) throw fehlt(name);
  return new Date(ms).toISOString();
}
