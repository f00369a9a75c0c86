// Driving licences: the card, and the older papers that many still carry.
import { an, type Blatt, deutsch, type Papier } from '../papier.ts';

/**
 * What the card and both older papers have in common, and all that werteVon needs.
 */
type Person = Pick<Papier, 'name' | 'schrift'> & {
  readonly nachname: string;
  readonly vornamen: string;
  readonly geburtsdatum: string;
  readonly geburtsort: string;
  readonly ausgestelltAm: string;
  readonly behoerde: string;
  readonly nummer: string;
};

export type Karte = Person & {
  readonly gueltigBis: string;
  /** Class, since when, until when, restrictions. */
  readonly klassen: readonly (readonly [
    klasse: string,
    seit: string,
    bis?: string,
    zusatz?: string,
  ])[];
  /**
   * Leaves out the back, and with it the dates and restrictions of the classes; werte stays the
   * same, since it names the classes without them.
   */
  readonly nurVorn?: true;
};

export type Altpapier = Person & {
  readonly muster: 'grau' | 'rosa';
  readonly klasse: string;
  readonly wohnort: string;
};

const KARTE = { breite: 85.6, hoehe: 54 };
/**
 * The rows of the back, from top to bottom. A class that is not listed here would still appear on
 * the front and in werte, but have no row on the back.
 */
const ALLE = 'AM A1 A2 A B1 B C1 C D1 D BE C1E CE D1E DE L T'.split(' ');

export function karte(k: Karte): Papier {
  // Just the names, for field 9 and for werte, where they are joined both ways: „AM/B/L“ and „AM,
  // B, L“.
  const klassen = k.klassen.map(([klasse]) => klasse);
  return {
    name: k.name,
    artId: 'DE_FEV_FUEHRERSCHEIN_EU',
    schrift: k.schrift,
    seiten: k.nurVorn ? [vorn(k, klassen)] : [vorn(k, klassen), hinten(k)],
    werte: {
      ...werteVon(k),
      gueltigBis: k.gueltigBis,
      klassen: [klassen.join('/'), klassen.join(', ')],
    },
  };
}

/**
 * Both patterns go under the same artId as the card. There is no gueltigBis, because these papers
 * print no date of expiry, and klasse is taken over as one string.
 */
export function altpapier(a: Altpapier): Papier {
  return {
    name: a.name,
    artId: 'DE_FEV_FUEHRERSCHEIN_EU',
    schrift: a.schrift,
    seiten: [a.muster === 'grau' ? grau(a) : rosa(a)],
    werte: { ...werteVon(a), klassen: a.klasse },
  };
}

/**
 * Renames vornamen to vorname and behoerde to aussteller, and leaves the dates as they came,
 * though the pages print them through deutsch. The callers add the classes, which the card and the
 * old papers hold in different shapes.
 */
function werteVon(p: Person): Papier['werte'] {
  const { nachname, vornamen: vorname, geburtsdatum, geburtsort, ausgestelltAm, nummer } = p;
  return {
    nachname,
    vorname,
    geburtsdatum,
    geburtsort,
    ausgestelltAm,
    nummer,
    aussteller: p.behoerde,
  };
}

function vorn(k: Karte, klassen: readonly string[]): Blatt {
  // Field 4c shares its line with 4a and is placed by hand, since zeile knows a single column.
  // Field 7 gets its number with an empty value; the surname in a script face then serves as the
  // signature.
  const inhalt = [
    grund('#f3dcdc,#f7ecdf 55%,#e3e6ef'),
    '<div style="position:absolute;left:3mm;top:3mm;width:11mm;height:7.5mm;background:#2b4c9b"></div>',
    an(6.6, 4.1, 12, 'D', 'color:#fff;font-weight:bold'),
    an(18, 3, 10, 'FÜHRERSCHEIN', 'font-weight:bold;color:#2b4c9b'),
    an(50, 4, 5.5, 'BUNDESREPUBLIK DEUTSCHLAND', 'color:#2b4c9b'),
    '<div style="position:absolute;left:4mm;top:15mm;width:22mm;height:28mm;background:radial-gradient(circle at 50% 38%,#555 22%,#bbb 24% 60%,#777 62%)"></div>',
    zeile(12, '1.', k.nachname),
    zeile(16, '2.', k.vornamen),
    zeile(20, '3.', `${deutsch(k.geburtsdatum)}  ${k.geburtsort}`),
    zeile(25, '4a.', deutsch(k.ausgestelltAm)),
    an(53, 25.4, 5, '4c.') + an(58, 25, 8, k.behoerde),
    zeile(29, '4b.', deutsch(k.gueltigBis)),
    zeile(34, '5.', k.nummer),
    zeile(39, '7.', ''),
    an(38, 37.5, 13, k.nachname, "font-family:'Z003';color:#223a7a"),
    zeile(47, '9.', klassen.join('/')),
  ];
  return { ...KARTE, inhalt: inhalt.join('') };
}

function hinten({ klassen }: Karte): Blatt {
  // Each class of ALLE gets its name and its rule, held or not, as on a card where the table is
  // printed beforehand.
  const reihen = ALLE.map((klasse, i) => {
    // A class that is not held falls back to an empty list, so the defaults leave seit empty. If a
    // class is given twice, the first entry counts.
    const [, seit = '', bis = '', zusatz = ''] = klassen.find(([k]) => k === klasse) ?? [];
    // The 17 rows run from 5 to 45.8 mm, and the last rule lies at 48 mm, just above the „12.“ at
    // the foot. A further row would run into it.
    const y = 5 + i * 2.55;
    const werte = [an(36, y, 5, kurz(seit)), an(50, y, 5, kurz(bis)), an(64, y, 5, zusatz)];
    const linie = `<div style="position:absolute;left:22mm;right:4mm;top:${y + 2.2}mm;border-top:.1mm solid #999"></div>`;
    // An empty seit means not held, and then bis and zusatz are dropped as well. For a class with
    // a start but no end, kurz puts a dash under 11.
    return [an(23, y, 5, klasse), ...(seit ? werte : []), linie].join('');
  });
  const inhalt = [
    grund('#f3dcdc,#f7ecdf 55%,#e3e6ef'),
    an(23, 2, 5, '9.') + an(38, 2, 5, '10.') + an(52, 2, 5, '11.') + an(66, 2, 5, '12.'),
    ...reihen,
    an(
      3,
      22,
      4,
      '1. Name\n2. Vorname\n3. Geburtsdatum\n   und -ort\n4a. Ausstellungs-\n   datum\n4b. Ablaufdatum\n4c. Behörde\n5. Nummer',
    ),
    an(23, 49.5, 5, '12.'),
  ];
  return { ...KARTE, inhalt: inhalt.join('') };
}

/** Typed into a printed form, as until 1986. */
function grau(a: Altpapier): Blatt {
  const getippt = "font-family:'Nimbus Mono PS';font-weight:bold";
  // Printed words and typed values alternate, the typed ones slightly higher because their type is
  // larger. The place before the date is the authority without its first word: „Stadt Musterstadt“
  // gives „Musterstadt“, while a single word stays whole.
  const inhalt = [
    '<div style="position:absolute;inset:0;background:linear-gradient(170deg,#c9c8bd,#bdbcb0)"></div>',
    an(38, 8, 17, 'Führerschein', 'font-weight:bold;letter-spacing:.6mm'),
    an(12, 24, 9, 'Herr/Frau'),
    an(34, 23.6, 11, `${a.vornamen} ${a.nachname}`, getippt),
    an(12, 33, 9, 'geboren am'),
    an(34, 32.6, 11, deutsch(a.geburtsdatum), getippt),
    an(66, 33, 9, 'in'),
    an(72, 32.6, 11, a.geburtsort, getippt),
    an(12, 42, 9, 'wohnhaft in'),
    an(34, 41.6, 11, a.wohnort, getippt),
    an(
      12,
      52,
      9,
      'erhält die Erlaubnis, ein Kraftfahrzeug mit Antrieb durch\nVerbrennungsmaschine',
    ),
    an(12, 63, 9, 'der Klasse'),
    an(34, 62.4, 12, a.klasse, getippt),
    an(48, 63, 9, 'zu führen.'),
    an(12, 78, 11, `${a.behoerde.replace(/^\S+ /, '')}, den ${deutsch(a.ausgestelltAm)}`, getippt),
    an(12, 88, 10, a.behoerde),
    an(12, 98, 9, 'Listen-Nr.'),
    an(34, 97.6, 11, a.nummer, getippt),
    '<div style="position:absolute;left:80mm;top:76mm;width:24mm;height:24mm;border:.5mm solid rgb(60 60 120/.6);border-radius:50%"></div>',
  ];
  return { breite: 118, hoehe: 110, inhalt: inhalt.join('') };
}

/** The pink one with numbered fields, until 1998. */
function rosa(a: Altpapier): Blatt {
  const getippt = "font-family:'Nimbus Mono PS';font-weight:bold";
  // The value stands 3 mm below its caption and 4 mm further right. The calls step down by 9 mm,
  // from 15 to 78, which leaves room for one line of value each.
  const feld = (y: number, titel: string, wert: string) =>
    an(8, y, 6.5, titel) + an(12, y + 3, 10.5, wert, getippt);
  const inhalt = [
    grund('#eab9bd,#efc9c6 50%,#e5b3ba'),
    an(8, 5, 13, 'FÜHRERSCHEIN', 'font-weight:bold'),
    an(54, 6, 6.5, 'BUNDESREPUBLIK DEUTSCHLAND\nModell der Europäischen Gemeinschaften'),
    feld(15, '1. Name', a.nachname),
    feld(24, '2. Vorname', a.vornamen),
    feld(33, '3. Geburtsdatum und -ort', `${deutsch(a.geburtsdatum)}  ${a.geburtsort}`),
    feld(42, '4. Wohnort', a.wohnort),
    feld(51, '5. Ausgestellt von', a.behoerde),
    feld(60, '6. Ausgestellt am', deutsch(a.ausgestelltAm)),
    feld(69, '7. Führerschein Nr.', a.nummer),
    feld(78, 'Klasse', a.klasse),
  ];
  return { breite: 106, hoehe: 92, inhalt: inhalt.join('') };
}

/**
 * For the front of the card alone. The number is set smaller than the value and 0.4 mm lower, so
 * that the two seem to share a line.
 */
function zeile(y: number, nummer: string, wert: string): string {
  return an(29, y + 0.4, 5, nummer) + an(34, y, 8, wert);
}

/**
 * The colours are the stops of a gradient, separated by commas, and may carry positions, as in
 * „#f7ecdf 55%“.
 */
function grund(farben: string): string {
  return `<div style="position:absolute;inset:0;background:repeating-linear-gradient(28deg,rgb(190 90 110/.16) 0 .2mm,rgb(0 0 0/0) .2mm 1mm),linear-gradient(110deg,${farben})"></div>`;
}

/**
 * Shortens the year to fit the narrow columns: „19.01.2013“ becomes „19.01.13“. The empty string
 * is caught first and gives a dash, so deutsch does not see it.
 */
function kurz(iso: string): string {
  return iso ? deutsch(iso).replace(/\d\d(\d\d)$/, '$1') : '–';
}
