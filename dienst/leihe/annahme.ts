// How what a borrower sends back becomes records of the owner. Nothing that a borrower names is
// trusted: each part, deadline and case must belong to the lent vehicle, and each new record must be
// one that the owner's own form would take.
import type { Objekttyp } from '../../src/kern/regeln/verlauf.ts';
import { alsText, istTafel, type Rohwerte, type Werte } from '../../src/kern/regeln/werte.ts';
import { istDatum } from '../../src/kern/regeln/zeit.ts';
import type { Komponentenstand } from '../../src/komponenten/regeln/komponente.ts';
import { pruefeKomponente } from '../../src/komponenten/regeln/pruefung.ts';
import { verwendungVon } from '../../src/komponenten/regeln/verwendung.ts';
import { EIGENER_RAUM } from '../../src/konto/regeln/dienstform/packen.ts';
import { KOSTENARTEN } from '../../src/kosten/regeln/kosten/tabellen.ts';
import { pruefePosten } from '../../src/kosten/regeln/postenPruefen.ts';
import { pruefeErledigung } from '../../src/werkstatt/regeln/frist/pruefung.ts';
import { pruefeVorgang } from '../../src/werkstatt/regeln/vorgang/pruefung.ts';
import { type Bestand, nummer, type Satz } from '../bestand.ts';
import { Absage, ausMeldungen, fehlt, type Tafel, text } from '../ruf.ts';
import type { Ziel } from './eintraege.ts';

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
    const parentId = alsText(eintrag['parentId']) || null;
    if (parentId) vomFahrzeug(a, 'komponenten', parentId);
    const art = parentId ? null : alsText(eintrag['art']) || null;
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
  const roh = rohwerte(eintrag);
  const art = roh['art'] === 'arbeit' ? 'arbeit' : 'stoerung';
  const { ok, werte, fehler } = pruefeVorgang(roh, art, a.heute);
  if (!ok) throw ausMeldungen(fehler);
  const komponenteId = alsText(eintrag['komponenteId']) || null;
  if (komponenteId) vomFahrzeug(a, 'komponenten', komponenteId);
  const erledigtAm = alsText(roh['erledigtAm']);
  const erledigt = roh['status'] === 'erledigt' && istDatum(erledigtAm);
  return mitVerlauf(
    a,
    'vorgaenge',
    'vorgang',
    eintrag,
    { komponenteId },
    {
      ...werte,
      ...{ art, adresseId: null, erledigtNotiz: null },
      ...{ status: erledigt ? 'erledigt' : 'offen', erledigtAm: erledigt ? erledigtAm : null },
    },
  );
}

/** Of a borrower's costs only the repairs go to the owner. A kind of his own is none there. */
function kosten(a: Annahme, eintrag: Tafel): Ziel {
  const { ortText = null, ...roh } = rohwerte(eintrag);
  const bekannt = KOSTENARTEN.some(
    ({ wert, gruppe }) => gruppe === 'instandhaltung' && wert === roh['kostenart'],
  );
  const kostenart = bekannt ? roh['kostenart'] : null;
  const angaben = { ...roh, kostenart };
  const { ok, werte, fehler } = pruefePosten(angaben, roh['gruppe'], null, a.heute);
  if (!ok) throw ausMeldungen(fehler);
  if (werte['gruppe'] !== 'instandhaltung') throw fehlt('gruppe');
  const vorgangId = alsText(roh['vorgangId']) || null;
  if (werte['komponenteId']) vomFahrzeug(a, 'komponenten', String(werte['komponenteId']));
  if (vorgangId) vomFahrzeug(a, 'vorgaenge', vorgangId);
  const stand = { ...werte, vorgangId, ortText: alsText(ortText) || null };
  return mitVerlauf(a, 'kosten', 'kosten', eintrag, {}, stand);
}

/** Takes back only what came through this share, and nothing on which the owner has built since. */
function loeschen(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: text(eintrag, 'tabelle'), id: text(eintrag, 'id') };
  if (!['komponenten', 'kosten'].includes(ziel.tabelle) || !a.kamDurch(ziel)) throw fehlt('id');
  if (!a.bestand.holen(ziel.tabelle, ziel.id)) return ziel;
  const [ids, anhang] =
    ziel.tabelle === 'kosten'
      ? [postenFrei(a, ziel.id), 'verlaeufe']
      : [komponentenFrei(a, ziel.id), 'komponenteneintraege'];
  for (const id of ids) {
    for (const satz of a.bestand.an(anhang, id)) a.bestand.loeschen(anhang, satz.id);
    a.bestand.loeschen(ziel.tabelle, id);
  }
  return ziel;
}

function postenFrei({ bestand, fahrzeugId }: Annahme, id: string): string[] {
  const belege = bestand.an('dokumente', fahrzeugId).filter(({ kostenId }) => kostenId === id);
  if (belege.length > 0) throw new Absage(400, 'Der Posten hat Belege des Besitzers.');
  return [id];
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
        bestand.an('verlaeufe', posten.id).map(({ werte }) => (istTafel(werte) ? werte : {})),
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
  werte: Werte,
): Ziel {
  const ziel = { tabelle, id: text(eintrag, 'id') };
  const erstelltAm = zeitpunkt(eintrag, 'erstelltAm');
  if (!a.kamVomGast(ziel)) {
    const { fahrzeugId } = a;
    anlegen(a, ziel, { datenraumId: EIGENER_RAUM, fahrzeugId, ...angaben, erstelltAm });
  }
  const bisher = a.bestand.neuester('verlaeufe', ziel.id);
  const version = { tabelle: 'verlaeufe', id: text(eintrag, 'versionId') };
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
  const jahr = Number(a.heute.slice(0, 4));
  const { ok, werte, fehler } = pruefeKomponente(rohwerte(eintrag), jahr);
  if (!ok) throw ausMeldungen(fehler);
  const erstelltAm = zeitpunkt(eintrag, 'erstelltAm');
  const davor = a.bestand
    .an('komponenteneintraege', komponenteId)
    .filter((stand) => alsText(stand['erstelltAm']) <= erstelltAm)
    .reduce<Satz | null>((bisher, satz) => (nummer(satz) > nummer(bisher) ? satz : bisher), null);
  anlegen(a, ziel, {
    ...{ komponenteId, nr: nummer(davor) + 1, werte, quelle: 'hand' },
    ...{ korrekturZu: davor?.id ?? null, erstelltAm },
  });
  return ziel;
}

/** The devices put entries in order by their time, so those of one packet must not share it. */
export function danach(bisher: Tafel | null, jetzt: string): string {
  const zuletzt = Date.parse(alsText(bisher?.['erstelltAm'])) || 0;
  return new Date(Math.max(Date.parse(jetzt), zuletzt + 1)).toISOString();
}

/** Never in the place of a record that the owner has or had. */
export function anlegen({ bestand, gast }: Annahme, { tabelle, id }: Ziel, angaben: Tafel): void {
  if (bestand.kennt(tabelle, id)) throw fehlt('id');
  bestand.schreiben(tabelle, { ...angaben, id, gast });
}

export function vomFahrzeug({ bestand, fahrzeugId }: Annahme, tabelle: string, id: string): Satz {
  const satz = bestand.holen(tabelle, id);
  if (satz?.['fahrzeugId'] !== fahrzeugId) throw fehlt(tabelle);
  return satz as Satz;
}

function zeitpunkt(eintrag: Tafel, name: string): string {
  const wert = eintrag[name];
  const ms = typeof wert === 'string' ? Date.parse(wert) : Number.NaN;
  if (Number.isNaN(ms)) throw fehlt(name);
  return new Date(ms).toISOString();
}

function rohwerte(eintrag: Tafel): Rohwerte {
  const { werte } = eintrag;
  if (!istTafel(werte)) throw fehlt('werte');
  return werte as Rohwerte;
}
