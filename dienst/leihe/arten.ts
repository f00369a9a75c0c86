// The kinds of entries that a borrower sends back. Each new record must be one that the owner's own form
// would take, and what the borrower did not change himself stays as the owner has it.
import type { Pruefung } from '../../src/kern/regeln/pruefung.ts';
import type { Objekttyp } from '../../src/kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../src/kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../src/kern/regeln/zusammen.ts';
import { EIGENER_RAUM } from '../../src/konto/regeln/dienstform/packen.ts';
import { KOSTENARTEN } from '../../src/kosten/regeln/kosten/tabellen.ts';
import { pruefePosten } from '../../src/kosten/regeln/postenPruefen.ts';
import { pruefeErledigung } from '../../src/werkstatt/regeln/frist/pruefung.ts';
import { nummer, type Satz } from '../bestand.ts';
import { Absage, ausMeldungen, fehlt, type Tafel, text } from '../ruf.ts';
import { type Annahme, anlegen, danach, teilOderNull, vomFahrzeug, zeitpunkt } from './annahme.ts';
import type { Ziel } from './eintraege.ts';
import { entbehrlicheTeile, komponentenstand, neueKomponente } from './teile.ts';
import { type Neustand, neuerStand, ortstext, vorgangswerte } from './werte.ts';

/**
 * Turns one returned entry into records of the owner's store. The entry's typ picks a handler from
 * this table, and the handler checks the values against the lent vehicle, writes through anlegen
 * or deletes, and returns the Ziel it touched. Jobs and costs share one path: they hand mitVerlauf
 * a function that works out the values once the newest state is known. A completed deadline is a
 * single record without such a history.
 */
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
  // Without hasOwn, a typ such as "toString" would find a function inherited from Object.prototype
  // and call it as a handler.
  const art = Object.hasOwn(ARTEN, typ) ? ARTEN[typ] : null;
  if (!art) throw fehlt('typ');
  return art(a, eintrag);
}

function erledigung(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: 'durchfuehrungen', id: text(eintrag, 'id') };
  const fristId = text(eintrag, 'fristId');
  // The deadline must belong to the lent vehicle before anything is written under its id.
  vomFahrzeug(a, 'fristen', fristId);
  const { datum, zaehlerstand } = eintrag;
  const lage = { zaehler: null, letzte: null };
  const { ok, werte, fehler } = pruefeErledigung({ datum, zaehlerstand }, lage, a.heute);
  if (!ok || !datum) throw ausMeldungen(fehler);
  anlegen(a, ziel, {
    ...{ fristId, datum: werte.datum, zaehlerstand: werte.zaehlerstand },
    ...{ art: 'erledigt', quelle: 'hand' },
    erstelltAm: zeitpunkt(a, eintrag, 'erstelltAm'),
  });
  return ziel;
}

function vorgang(a: Annahme, eintrag: Tafel): Ziel {
  const komponenteId = teilOderNull(a, eintrag['komponenteId']);
  // neuerStand gives back a function here. mitVerlauf calls it later with the newest state.
  const werte = neuerStand(eintrag, (roh) => vorgangswerte(roh, a.heute), ZUSAMMEN.vorgang);
  return mitVerlauf(a, 'vorgaenge', 'vorgang', eintrag, { komponenteId }, werte);
}

/** Of a borrower's costs only the repairs go to the owner. A kind of his own is none there. */
function kosten(a: Annahme, eintrag: Tafel): Ziel {
  const werte = neuerStand(eintrag, (roh) => kostenwerte(a, roh));
  return mitVerlauf(a, 'kosten', 'kosten', eintrag, {}, werte);
}

/**
 * Takes ortText out before the cost check and puts it back through ortstext afterwards, so
 * pruefePosten does not get it.
 */
function kostenwerte(a: Annahme, { ortText = null, ...roh }: Rohwerte): Pruefung {
  const bekannt = KOSTENARTEN.some(
    ({ wert, gruppe }) => gruppe === 'instandhaltung' && wert === roh['kostenart'],
  );
  // A kostenart outside the group "instandhaltung" becomes null instead of being passed on.
  const kostenart = bekannt ? roh['kostenart'] : null;
  const angaben = { ...roh, kostenart };
  const geprueft = pruefePosten(angaben, roh['gruppe'], null, a.heute);
  const { werte } = geprueft;
  // Tests the group that came out of the check, not the one the entry claimed.
  if (werte['gruppe'] !== 'instandhaltung') throw fehlt('gruppe');
  const vorgangId = alsText(roh['vorgangId']) || null;
  if (vorgangId) vomFahrzeug(a, 'vorgaenge', vorgangId);
  const komponenteId = teilOderNull(a, werte['komponenteId']);
  const bezuege = { komponenteId, vorgangId, ortText: ortstext(ortText) };
  // The references come last so that they replace whatever the check left under the same names.
  return { ...geprueft, werte: { ...werte, ...bezuege } };
}

/** Takes back only what came through this share, and nothing on which the owner has built since. */
function loeschen(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: text(eintrag, 'tabelle'), id: text(eintrag, 'id') };
  if (!['komponenten', 'kosten'].includes(ziel.tabelle) || !a.kamDurch(ziel)) throw fehlt('id');
  // A record that is already gone counts as deleted, so a repeated request gets the same target
  // back.
  if (!a.bestand.holen(ziel.tabelle, ziel.id)) return ziel;
  if (ziel.tabelle === 'kosten') {
    // Must run before wegnehmen: it throws while the cost and its history are still there.
    postenFrei(a, ziel.id);
    wegnehmen(a, ziel, 'verlaeufe', a.bestand.verlauf('kosten', ziel.id));
  } else {
    for (const id of entbehrlicheTeile(a, ziel.id)) {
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
  eintraege: Iterable<Satz>,
): void {
  for (const eintrag of eintraege) bestand.loeschen(anhang, eintrag.id);
  bestand.loeschen(tabelle, id);
}

/**
 * One document of the vehicle that names this cost is enough to refuse the deletion.
 */
function postenFrei({ bestand, fahrzeugId }: Annahme, id: string): void {
  for (const { kostenId } of bestand.an('dokumente', fahrzeugId)) {
    if (kostenId === id) throw new Absage(400, 'Der Posten hat Belege des Besitzers.');
  }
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
  const erstelltAm = zeitpunkt(a, eintrag, 'erstelltAm');
  // A record this borrower already brought in is not created again; it only gets a further state
  // below.
  if (!a.kamVomGast(ziel)) {
    const { fahrzeugId } = a;
    anlegen(a, ziel, { datenraumId: EIGENER_RAUM, fahrzeugId, ...angaben, erstelltAm });
  }
  const bisher = a.bestand.neuesterStand(typ, ziel.id);
  const version = { tabelle: 'verlaeufe', id: text(eintrag, 'versionId') };
  const werte = neu(bisher);
  // If the newest state has number 3, this one gets 4 and names that state in korrekturZu. Only a
  // first state carries the entry's own time; later ones are dated from their predecessor and
  // a.jetzt.
  anlegen(a, version, {
    ...{ objektTyp: typ, objektId: ziel.id, nr: nummer(bisher) + 1, werte, quelle: 'hand' },
    ...{
      korrekturZu: bisher?.id ?? null,
      erstelltAm: bisher ? danach(bisher, a.jetzt) : erstelltAm,
    },
  });
  // Returns the object, not the version, because kamVomGast is asked about the object when a later
  // state arrives.
  return ziel;
}
