/*
 * Turns vehicles, cost posts and places into rows of cells, the first row holding the headings.
 * Costs and places list their columns as pairs of a heading and a reader, which one shared
 * function applies to each record. Vehicles take another path: their columns are gathered from the
 * kinds in use, and each cell is converted by the type of its field.
 */
import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { alsListe, alsText, textOderNull, type Wert, type Werte } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import * as Kosten from '../../kosten/regeln/kosten/index.ts';
import type { Kostenposten } from '../../kosten/regeln/posten.ts';
import * as Orte from '../../orte/regeln/orte/index.ts';
import type { Schreibzelle } from './austausch/index.ts';
import { feldLabel } from './tabellen.ts';

/** A header and the rows below it. */
export type Exportzeilen = Schreibzelle[][];

/** One column for each field that some of the kinds have, in the order of the tree of kinds. */
export function fahrzeugtabelle(staende: readonly Fahrzeugstand[]): Exportzeilen {
  // Kinds that no vehicle has add no columns: without a motor boat in the list, fields that only
  // boats have do not appear.
  const benutzte = new Set(staende.map(({ fahrzeug }) => fahrzeug.art));
  // The kinds are walked in their own order and a Map keeps that order, so the order of the
  // vehicles does not move the columns.
  const felderVon = new Map(
    Fahrzeugarten.alle(true)
      .filter(({ id }) => benutzte.has(id))
      .map(({ id }) => [id, new Map(Fahrzeugarten.felder(id).map((feld) => [feld.key, feld]))]),
  );
  // Keyed by field key, so two kinds that share a key share one column, headed with the label of
  // the first kind.
  const spalten = new Map<string, Feld>();
  for (const feld of [...felderVon.values()].flatMap((felder) => [...felder.values()])) {
    if (feld.typ !== 'fahrzeuge' && !spalten.has(feld.key)) spalten.set(feld.key, feld);
  }
  return [
    ['Bezeichnung', 'Art', ...[...spalten.values()].map(feldLabel)],
    ...staende.map((stand) => {
      const { art } = stand.fahrzeug;
      const werte = Fahrzeugarten.mitPunktnamen(stand.aktuell.werte);
      // Two kinds may offer different choices under one key, and a kind hides what it lacks.
      const felder = felderVon.get(art) ?? spalten;
      // A key that the kind of the vehicle lacks finds no field and gives an empty cell, so each
      // row stays as wide as the header.
      const zelle = (key: string) => exportZelle(felder.get(key), werte[key]);
      return [
        nameVon(stand),
        Fahrzeugarten.art(art)?.name ?? art,
        ...[...spalten.keys()].map(zelle),
      ];
    }),
  ];
}

/**
 * Blank values must leave before the switch, because Number('') is 0 and an empty field would be
 * exported as a zero.
 */
function exportZelle(feld: Feld | undefined, wert: Wert | undefined): Schreibzelle {
  if (!feld || alsText(wert) === '') return null;
  switch (feld.typ) {
    case 'datum':
      return { d: String(wert) };
    case 'zahl':
    case 'ganzzahl':
      return zahlOderNull(Number(wert));
    case 'auswahl':
    case 'mehrfach':
    case 'liste':
      return Hilfen.wert(feld, wert);
    default:
      return String(wert);
  }
}

/** Costs with the name of their vehicle. */
export function kostentabelle(
  posten: readonly (Kostenposten & { readonly fahrzeug: string })[],
): Exportzeilen {
  // Names such as artName or ortName stand on the post itself and are taken from there; the
  // helpers with a key read the stored values instead.
  return tabelle(posten, [
    ['Fahrzeug', ({ fahrzeug }) => fahrzeug],
    ['Datum', datum('datum')],
    ['Bezeichnung', text('bezeichnung')],
    ['Gruppe', wahl('gruppe')],
    ['Art der Kosten', ({ artName }) => artName],
    ['Betrag (€)', zahl('betrag')],
    ['Wie oft', wahl('rhythmus')],
    ['Bis', datum('bis')],
    ['Grundlage', wahl('grundlage')],
    ['Bezahlt mit', ({ zahlungName }) => zahlungName],
    ['Währung', text('waehrung')],
    ['Betrag in der Währung', zahl('betragWaehrung')],
    ['Ort', ({ ortName }) => ortName],
    ['Ort (Text)', text('ortText')],
    ['Aktivität', ({ aktivitaetName }) => aktivitaetName],
    ['Komponente', ({ komponenteName }) => komponenteName],
    ['Vorgang', ({ vorgangName }) => vorgangName],
    ['Notiz', text('notiz')],
    ['Ausgeblendet', ausgeblendet],
  ]);
}

export function ortetabelle(orte: readonly Stand<Objekt>[]): Exportzeilen {
  return tabelle(orte, [
    ['Name', text('bezeichnung')],
    ['Art des Ortes', ortart],
    ['Land', text('land')],
    ['Adresse', text('adresse')],
    ['Breite (Dezimalgrad)', zahl('positionBreite')],
    ['Länge (Dezimalgrad)', zahl('positionLaenge')],
    ['Ausstattung', ausstattung],
    ['Weitere Ausstattung', text('ausstattungSonst')],
    ['Ansprechpartner', text('ansprechpartner')],
    ['Telefon', text('telefon')],
    ['Notiz', text('notiz')],
    ['Ausgeblendet', ausgeblendet],
  ]);
}

type Zellenleser<S> = (satz: S) => Schreibzelle;
/**
 * The least that the readers below need, which is why the same ones serve cost posts and places.
 */
type MitWerten = { readonly aktuell: { readonly werte: Werte } };

/**
 * Heading and reader come from the same pair, so they cannot drift apart when a column is added or
 * moved. Without records the header row still remains.
 */
function tabelle<S>(
  saetze: readonly S[],
  spalten: readonly (readonly [titel: string, zelle: Zellenleser<S>])[],
): Exportzeilen {
  return [
    spalten.map(([titel]) => titel),
    ...saetze.map((satz) => spalten.map(([, zelle]) => zelle(satz))),
  ];
}

function text(key: string): Zellenleser<MitWerten> {
  return ({ aktuell }) => textOderNull(aktuell.werte[key]);
}

function zahl(key: string): Zellenleser<MitWerten> {
  return ({ aktuell }) => zahlOderNull(aktuell.werte[key]);
}

/**
 * The object with d sets a date apart from plain text, as in exportZelle.
 */
function datum(key: string): Zellenleser<MitWerten> {
  return ({ aktuell }) => ({ d: alsText(aktuell.werte[key]) });
}

/** A choice of a cost post in words. */
function wahl(key: string): Zellenleser<MitWerten> {
  // The field is looked up once, when the columns are set up, and not again for each row. A key
  // that no cost field has leaves the column empty.
  const feld = Kosten.felderAlle().find((f) => f.key === key);
  return ({ aktuell }) => (feld ? Hilfen.wert(feld, aktuell.werte[key]) : null);
}

/**
 * A kind of place without a label keeps its stored text, so the information is not lost.
 */
function ortart({ aktuell: { werte } }: MitWerten): Schreibzelle {
  return Orte.ortartLabel(werte['ortart']) ?? textOderNull(werte['ortart']);
}

/**
 * The whole list goes into one cell, its labels parted by commas.
 */
function ausstattung({ aktuell }: MitWerten): Schreibzelle {
  return alsListe(aktuell.werte['ausstattung']).map(Orte.ausstattungLabel).join(', ');
}

/**
 * Only hidden records are marked; the others leave the cell empty.
 */
function ausgeblendet(satz: MitWerten): Schreibzelle {
  return istAusgeblendet(satz) ? 'Ja' : null;
}
