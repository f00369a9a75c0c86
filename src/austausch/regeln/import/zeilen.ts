/*
 * Turns table rows into checked vehicles. For each row the assigned cells are gathered, the kind
 * is settled, the cells are converted by their fields, and the result passes the vehicle check,
 * whose messages become texts on the row. A row without a known kind is kept with a single error,
 * so that the user sees it. Across all rows, one shared set collects the filled columns that a
 * kind has no field for.
 */
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { pruefeFahrzeug } from '../../../fahrzeuge/regeln/pruefung.ts';
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText, aufgezaehlt, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import { fremdeEinheit, mitSpalteneinheit } from '../austausch/einheiten.ts';
import { ART_ZIEL, type Lesezelle, wertUmwandeln } from '../austausch/index.ts';
import { zelleLeer } from '../tabellen.ts';
import { artAusText } from './fahrzeugart.ts';
import type { Importangaben } from './wahl.ts';

/** A row of the table as a vehicle, checked like one that is typed. */
export interface Gelesen {
  readonly nr: number;
  readonly artId: string | null;
  readonly artName: string;
  readonly bezeichnung: string;
  readonly kennung: string;
  /** What is stored for the row; nothing without a kind. */
  readonly werte: Werte | null;
  readonly fehlerListe: readonly string[];
}

type Zelle = Lesezelle | null | undefined;

/** A cell with the target of its column; `titel` is what stands above it. */
interface Angabe {
  readonly key: string;
  readonly zelle: Zelle;
  readonly titel: Zelle;
}

/** The rows in which something stands, and the filled columns for which the kind has no field. */
export function zeilenLesen(
  { zeilen, zuordnung, titel = [], artId, ersteNr = 1 }: Importangaben,
  jahr: number,
): { readonly gelesene: Gelesen[]; readonly ohneFeld: ReadonlySet<string> } {
  // The position is kept beside the key because unassigned columns drop out: 'marke', '', 'modell'
  // gives the positions 0 and 2.
  const spalten = zuordnung.flatMap((key, stelle) => (key ? [{ key, stelle }] : []));
  const artAus = jeText(artAusText);
  const felderVon = jeText((id) => new Map(Fahrzeugarten.felder(id).map((f) => [f.key, f])));
  const ohneFeld = new Set<string>();
  const gelesene = zeilen.flatMap((zeile, i) => {
    const angaben = spalten.map(({ key, stelle }) => ({
      key,
      zelle: zeile[stelle],
      titel: titel[stelle],
    }));
    // Only assigned columns count, so a row with text in other columns alone is taken as blank and
    // left out.
    const gefuellte = angaben.filter(({ zelle }) => !zelleLeer(zelle));
    if (gefuellte.length === 0) return [];
    // Blank rows use up a number too: from 1 on, with the second row blank, the rows are shown as
    // 1 and 3.
    const nr = ersteNr + i;
    const artZelle = alsText(angaben.findLast(({ key }) => key === ART_ZIEL)?.zelle);
    // A filled cell beats the kind chosen for all rows. If its word is unknown the row becomes an
    // error and does not fall back to that choice.
    const art = artZelle ? artAus(artZelle) : artId;
    if (!art) return ohneArt(nr, artZelle);
    const felder = felderVon(art);
    for (const { key } of gefuellte)
      if (!felder.has(key) && !IMMER.includes(key)) ohneFeld.add(key);
    return { nr, ...fahrzeugAus(art, felder, angaben, jahr) };
  });
  return { gelesene, ohneFeld };
}

const NAME = { key: 'bezeichnung', typ: 'text' } as const;
/**
 * These two are handled apart from the fields of a kind, so they are not reported as unused.
 */
const IMMER = [NAME.key, ART_ZIEL];

function fahrzeugAus(
  artId: string,
  felder: ReadonlyMap<string, Feld>,
  angaben: readonly Angabe[],
  jahr: number,
): Omit<Gelesen, 'nr'> {
  const roh: Record<string, string> = {};
  for (const { key, zelle, titel } of angaben) {
    const feld = key === NAME.key ? NAME : felder.get(key);
    if (feld) roh[key] = wertUmwandeln(feld, mitEinheit(feld, zelle, titel), jahr);
  }
  // An empty name counts as missing here. This has to come before the check, which would otherwise
  // report the name although brand or model is there.
  roh[NAME.key] ||= aufgezaehlt([roh['marke'], roh['modell']], ' ');
  // Values come back even when there are errors, so whether a row is usable shows in fehlerListe
  // and not in werte.
  const { werte, fehler } = pruefeFahrzeug(artId, wieGetippt(felder, roh), jahr);
  return {
    artId,
    artName: Fahrzeugarten.artSicher(artId).name,
    bezeichnung: alsText(werte[NAME.key]),
    kennung: kennungVon(artId, werte),
    werte,
    fehlerListe: fehlertexte(fehler, felder, roh),
  };
}

/**
 * The heading may carry the unit for the cells below it, so it is brought in before the
 * conversion. A field without a unit keeps its cell as it is.
 */
function mitEinheit(feld: Pick<Feld, 'key' | 'einheit'>, zelle: Zelle, titel: Zelle): Zelle {
  return feld.einheit ? mitSpalteneinheit(zelle, titel, feld.einheit) : zelle;
}

/** What is read has a decimal point, which the check of a weight could take for one of thousands. */
function wieGetippt(felder: ReadonlyMap<string, Feld>, roh: Record<string, string>): Rohwerte {
  // The result is a new object; roh keeps the point, and the error texts quote the value from
  // there.
  const getippt = ([key, text]: [string, string]) =>
    felder.get(key)?.tausender ? [key, mitKomma(text)] : [key, text];
  return Object.fromEntries(Object.entries(roh).map(getippt));
}

function fehlertexte(
  fehler: Meldungen,
  felder: ReadonlyMap<string, Feld>,
  roh: Readonly<Record<string, string>>,
): string[] {
  return Object.entries(fehler).map(([key, meldung]) => {
    // The name can come from three columns, so the message names all of them and not just one
    // field.
    if (key === NAME.key) return 'Die Zeile hat keine Bezeichnung, Marke oder Modell.';
    const { label = key, einheit } = felder.get(key) ?? {};
    // A unit that does not fit explains the failure better than the message of the check and
    // replaces it.
    const fremde = fremdeEinheit(roh[key], einheit);
    const grund = fremde ? `Die Einheit „${fremde}“ passt hier nicht oder ist unbekannt.` : meldung;
    return `${label}: ${grund}${roh[key] ? ` (gelesen: „${roh[key]}“)` : ''}`;
  });
}

function ohneArt(nr: number, zelle: string): Gelesen {
  const meldung = zelle
    ? `Die Fahrzeugart „${zelle}“ kennt die App nicht.`
    : 'In dieser Zeile steht keine Fahrzeugart.';
  return {
    nr,
    artId: null,
    artName: '',
    bezeichnung: '',
    kennung: '',
    werte: null,
    fehlerListe: [meldung],
  };
}

function kennungVon(artId: string, werte: Werte): string {
  const feld = Fahrzeugarten.kennungFeld(artId) ?? '';
  // The identifier field of the kind goes first; an empty value passes on to the next one.
  return alsText(werte[feld] || werte['kennzeichen'] || werte['registriernummer']);
}

/** Computes once for each text: a thousand rows name a handful of kinds. */
function jeText<E>(rechnen: (text: string) => E): (text: string) => E {
  const ergebnisse = new Map<string, E>();
  return (text) => {
    // Asking with has, not for a value, also keeps a null result, so an unknown word is not looked
    // up again.
    if (!ergebnisse.has(text)) ergebnisse.set(text, rechnen(text));
    return ergebnisse.get(text) as E;
  };
}
