import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { kennungenVon } from '../../fahrzeuge/regeln/kennungen.ts';
import { istWaehlbar, pruefeFahrzeug } from '../../fahrzeuge/regeln/pruefung.ts';
import type { Textantwort } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { vergleichsform } from '../../kern/regeln/sortierung.ts';
import { alsText, aufgezaehlt, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { mitKomma } from '../../kern/regeln/zahl.ts';
import { ART_ZIEL, type Lesezelle, norm, wertUmwandeln } from './austausch/index.ts';
import { importziele } from './importziele.ts';
import { ART_SYNONYME, IMPORT_MAX, zelleLeer } from './tabellen.ts';

type Zelle = Lesezelle | null | undefined;

export interface Importangaben {
  /** The rows below the header. */
  readonly zeilen: readonly (readonly Zelle[])[];
  /** The target of each column; empty for one that is not taken over. */
  readonly zuordnung: readonly string[];
  /** The kind of all rows; empty when a column tells it. */
  readonly artId?: string | null;
  /** The number that the first row is shown with. */
  readonly ersteNr?: number;
}

export type Zeilenstatus = 'neu' | 'vorhanden' | 'doppelt' | 'fehler';

export interface Importzeile {
  readonly nr: number;
  readonly status: Zeilenstatus;
  readonly artId: string | null;
  readonly artName: string;
  readonly bezeichnung: string;
  readonly kennung: string;
  /** What is stored for the row; nothing without a kind. */
  readonly werte: Werte | null;
  readonly fehlerListe: readonly string[];
}

export interface Importbild {
  readonly zeilen: readonly Importzeile[];
  readonly zaehlung: Readonly<Record<Zeilenstatus, number>>;
  /** Fields with a value in some row whose kind lacks them. */
  readonly nichtVerwendet: readonly string[];
}

/** What an import would do with each row. It never touches a vehicle that is there already. */
export function importvorschau(
  angaben: Importangaben,
  vorhandene: readonly Fahrzeugstand[],
  jahr: number,
): Textantwort<Importbild> {
  const einwand = einwandGegen(angaben);
  if (einwand) return { ok: false, fehler: einwand };
  const gelesene = zeilenLesen(angaben, jahr);
  if (gelesene.length === 0) {
    return { ok: false, fehler: 'In den zugeordneten Spalten steht nichts.' };
  }
  const zeilen = einordnen(gelesene, vorhandene);
  const anzahl = (status: Zeilenstatus) => zeilen.filter((zeile) => zeile.status === status).length;
  return {
    ok: true,
    zeilen,
    zaehlung: {
      neu: anzahl('neu'),
      vorhanden: anzahl('vorhanden'),
      doppelt: anzahl('doppelt'),
      fehler: anzahl('fehler'),
    },
    nichtVerwendet: beschriftet(gelesene.flatMap(({ ohneFeld }) => ohneFeld)),
  };
}

function einwandGegen({ zeilen, zuordnung, artId }: Importangaben): string | null {
  if (zeilen.length > IMPORT_MAX) {
    return `Die Tabelle hat mehr als ${IMPORT_MAX} Zeilen. Bitte in kleinere Dateien teilen.`;
  }
  if (zeilen.length === 0) return 'Unter der Kopfzeile stehen keine Zeilen.';
  if (artId && !istWaehlbar(artId)) return 'Bitte die Fahrzeugart wählen.';
  if (!artId && !zuordnung.includes(ART_ZIEL)) {
    return 'Bitte die Fahrzeugart wählen oder eine Spalte mit der Fahrzeugart zuordnen.';
  }
  if (!NAMENSSPALTEN.some((key) => zuordnung.includes(key))) {
    return 'Bitte mindestens eine Spalte der Bezeichnung zuordnen. Es geht auch mit Marke oder Modell.';
  }
  return null;
}

const NAMENSSPALTEN = ['bezeichnung', 'marke', 'modell'];

interface Gelesen extends Omit<Importzeile, 'status'> {
  /** The filled columns for which the kind has no field. */
  readonly ohneFeld: readonly string[];
}

/** The rows in which something stands. */
function zeilenLesen(
  { zeilen, zuordnung, artId, ersteNr = 1 }: Importangaben,
  jahr: number,
): Gelesen[] {
  const spalten = zuordnung.flatMap((key, stelle) => (key ? [{ key, stelle }] : []));
  const artSpalte = zuordnung.lastIndexOf(ART_ZIEL);
  const artAus = jeText(artAusText);
  const felderVon = jeText((id) => new Map(Fahrzeugarten.felder(id).map((f) => [f.key, f])));
  return zeilen.flatMap((zeile, i) => {
    if (spalten.every(({ stelle }) => zelleLeer(zeile[stelle]))) return [];
    const nr = ersteNr + i;
    const artZelle = alsText(zeile[artSpalte]);
    const art = artZelle ? artAus(artZelle) : artId;
    if (!art) return ohneArt(nr, artZelle);

    const felder = felderVon(art);
    const roh: Record<string, string> = {};
    const ohneFeld: string[] = [];
    for (const { key, stelle } of spalten) {
      const feld = key === NAME.key ? NAME : felder.get(key);
      if (feld) roh[key] = wertUmwandeln(feld, zeile[stelle], jahr);
      else if (key !== ART_ZIEL && !zelleLeer(zeile[stelle])) ohneFeld.push(key);
    }
    roh[NAME.key] ||= aufgezaehlt([roh['marke'], roh['modell']], ' ');

    const { werte, fehler } = pruefeFahrzeug(art, wieGetippt(felder, roh), jahr);
    return {
      nr,
      artId: art,
      artName: Fahrzeugarten.artSicher(art).name,
      bezeichnung: alsText(werte[NAME.key]),
      kennung: kennungVon(art, werte),
      werte,
      fehlerListe: Object.entries(fehler).map(([key, meldung]) => {
        if (key === NAME.key) return 'Die Zeile hat keine Bezeichnung, Marke oder Modell.';
        const gelesen = roh[key] ? ` (gelesen: „${roh[key]}“)` : '';
        return `${felder.get(key)?.label ?? key}: ${meldung}${gelesen}`;
      }),
      ohneFeld,
    };
  });
}

/** What is read has a decimal point, which the check of a weight could take for one of thousands. */
function wieGetippt(felder: ReadonlyMap<string, Feld>, roh: Record<string, string>): Rohwerte {
  const getippt = ([key, text]: [string, string]) =>
    felder.get(key)?.tausender ? [key, mitKomma(text)] : [key, text];
  return Object.fromEntries(Object.entries(roh).map(getippt));
}

const NAME = { key: 'bezeichnung', typ: 'text' } as const;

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
    ohneFeld: [],
  };
}

/** The kind that a cell names by its name or by a usual word for it. */
function artAusText(text: string): string | null {
  const name = norm(text);
  if (name === '') return null;
  const gleich = Fahrzeugarten.alle().find(
    (art) => norm(art.name) === name || norm(art.id) === name,
  );
  if (gleich) return gleich.id;
  const artId = ART_SYNONYME.get(name);
  return artId && istWaehlbar(artId) ? artId : null;
}

function kennungVon(artId: string, werte: Werte): string {
  const feld = Fahrzeugarten.kennungFeld(artId) ?? '';
  return alsText(werte[feld] || werte['kennzeichen'] || werte['registriernummer']);
}

/** Whoever has identifiers is known by them, and any other one by its name. */
function einordnen(
  gelesene: readonly Gelesen[],
  vorhandene: readonly Fahrzeugstand[],
): Importzeile[] {
  const bekannt = new Set(vorhandene.flatMap(({ aktuell }) => merkmale(aktuell.werte)));
  const gesehen = new Set<string>();
  return gelesene.map(({ ohneFeld: _, ...zeile }) => ({ ...zeile, status: statusVon(zeile) }));

  function statusVon({ werte, fehlerListe }: Pick<Gelesen, 'werte' | 'fehlerListe'>): Zeilenstatus {
    if (!werte || fehlerListe.length > 0) return 'fehler';
    const alle = merkmale(werte);
    const gesucht = alle.length > 1 ? alle.slice(1) : alle;
    if (gesucht.some((merkmal) => bekannt.has(merkmal))) return 'vorhanden';
    if (gesucht.some((merkmal) => gesehen.has(merkmal))) return 'doppelt';
    for (const merkmal of alle) gesehen.add(merkmal);
    return 'neu';
  }
}

/** Its name first, then its identifiers. */
function merkmale(werte: Werte): string[] {
  const name = `Name ${vergleichsform(werte[NAME.key])}`;
  return [name, ...kennungenVon(werte).map((kennung) => `Kennung ${kennung}`)];
}

function beschriftet(keys: readonly string[]): string[] {
  const ziele = importziele(null);
  return [...new Set(keys)].map((key) => ziele.find((ziel) => ziel.key === key)?.label ?? key);
}

/** Computes once for each text: a thousand rows name a handful of kinds. */
function jeText<E>(rechnen: (text: string) => E): (text: string) => E {
  const ergebnisse = new Map<string, E>();
  return (text) => {
    if (!ergebnisse.has(text)) ergebnisse.set(text, rechnen(text));
    return ergebnisse.get(text) as E;
  };
}
