// Registration certificates of vehicles: narrow cells with a printed code and a typed value each.
import { an, type Blatt, deutsch, type Papier } from '../papier.ts';

/**
 * One record serves both parts: teilEins and teilZwei read the same typed cells and differ in what
 * they show and report.
 */
export type Zulassung = Pick<Papier, 'name' | 'schrift'> & {
  /** What the printer typed into each cell, as „code: value | code: value“. */
  readonly felder: string;
  readonly halter: readonly [name: string, vorname: string, strasse: string, ort: string];
  readonly behoerde: string;
  readonly am: string;
  readonly nummer: string;
  /** Month and year, typed on the page with the keeper. */
  readonly naechsteHu?: string;
  /** Only the two thirds with the technical data, as somebody holds it closer. */
  readonly nurTechnik?: true;
  /** How far the printer was off the form, in millimetres. */
  readonly versatz?: readonly [rechts: number, unten: number];
};

/** Rows of cells: the printed code of each, and its share of the row. */
const MITTE = `
  B*4 2.1*3 2.2*4
  J*2 4*3 3*2
  E
  D.1
  D.2
  Variante
  D.3
  2
  5
  V.9 14
  P.3*4 10*3 14.1*3 P.1*3`;
/**
 * A code without a star has a share of one. In the first row the shares add up to 12, so P.2/P.4
 * with 5 gets about 29 of the 70 mm.
 */
const RECHTS = `
  L*2 9*2 P.2/P.4*5 T*3
  18 19 20
  G*3 12*2 13*2 Q*2
  V.7*2 F.1*3 F.2*3
  7.1 7.2 7.3
  8.1 8.2 8.3
  U.1*2 U.2*3 U.3*2
  O.1*3 O.2*3 S.1*2 S.2*2
  15.1
  15.2
  R*2 11
  K
  6*3 17 16*3
  21
  22`;
/** The row below D.2 goes on with it. */
const OHNE_CODE = 'Variante';
/**
 * Rows share the height evenly. A min-width of 0 keeps a long value from widening its cell and
 * pushing the others aside, and the relative position of b is what lets versatz move the typing
 * but not the codes.
 */
const STIL = `
  .t{position:absolute;display:flex;flex-direction:column;width:70mm;top:4mm;height:97mm}
  .t div{display:flex;flex:1;border-bottom:.12mm solid #6a8f6a}
  .t span{display:flex;align-items:flex-end;border-right:.12mm solid #6a8f6a;padding:0 .6mm .5mm;white-space:pre;font-size:8pt;min-width:0}
  .t b{font-weight:normal;position:relative}
  .t i{font:normal 5pt 'Nimbus Sans';color:#3e6b45;margin-right:1.2mm;align-self:flex-start}`;
const GEDRUCKT = "font-family:'Nimbus Sans';color:#3e6b45";
const GRUND =
  '<div style="position:absolute;inset:0;background:repeating-linear-gradient(12deg,rgb(110 160 110/.16) 0 .2mm,rgb(0 0 0/0) .2mm .9mm),linear-gradient(90deg,#e7eedf,#f4f1e2,#e4ecdd)"></div>';

/** The open sheet: three pages side by side. */
export function teilEins(z: Zulassung): Papier {
  // Without the page of the keeper both tables move left by 74 mm: they start at 2 and 76 instead
  // of 76 and 150, and the sheet is 148 instead of 222 mm wide.
  const links = z.nurTechnik ? 0 : 74;
  const inhalt = [
    `<style>${STIL}</style>`,
    GRUND,
    z.nurTechnik ? '' : halterseite(z),
    tafel(MITTE, z, links + 2),
    tafel(RECHTS, z, links + 76),
  ].join('');
  // Takes out the four values that stand on the keeper's page alone, so that the cropped sheet
  // reports nothing it does not show. The first registration remains, as it is in the middle
  // table.
  const { kennzeichen, nummer, aussteller, ausgestelltAm, ...technik } = werteVon(z);
  return {
    name: z.name,
    artId: 'DE_FZV_ZB_I',
    schrift: z.schrift,
    seiten: [{ breite: links + 148, hoehe: 105, inhalt }],
    werte: z.nurTechnik ? technik : werteVon(z),
  };
}

/** The whole sheet that a bank keeps. */
export function teilZwei(z: Zulassung): Papier {
  // The page and its values are made apart, so a cell added to brief has to be added to briefwerte
  // too if it is to be reported.
  return {
    name: z.name,
    artId: 'DE_FZV_ZB_II',
    schrift: z.schrift,
    seiten: [brief(z)],
    werte: briefwerte(z),
  };
}

function briefwerte(z: Zulassung): Papier['werte'] {
  // Narrows the values to those the sheet prints; weights, seats, speed, measures and axles have
  // no cell on it.
  const { kennzeichen, erstzulassung, marke, typ, modell, fin, ...rest } = werteVon(z);
  const { hubraum, leistung, kraftstoff, nummer, aussteller, ausgestelltAm } = rest;
  const technik = { marke, typ, modell, fin, hubraum, leistung, kraftstoff };
  return { kennzeichen, erstzulassung, ...technik, nummer, aussteller, ausgestelltAm };
}

/**
 * Reads the values back from the typed cells, so print and report share one source. A missing code
 * gives an empty string here, though the tables print a dash for it.
 */
function werteVon(z: Zulassung) {
  const felder = getippt(z);
  const feld = (code: string) => felder[code] ?? '';
  // The type goes on in the row below, so it is reported alone and joined in three ways: „8P“ and
  // „X1“ give „8P“, „8P X1“, „8P, X1“ and „8P / X1“. The power cell is cut at its slash, „77/5500“
  // to „77“.
  const typ = feld('D.2');
  return {
    kennzeichen: feld('A'),
    erstzulassung: iso(feld('B')),
    marke: feld('D.1'),
    typ: [
      typ,
      `${typ} ${feld(OHNE_CODE)}`,
      `${typ}, ${feld(OHNE_CODE)}`,
      `${typ} / ${feld(OHNE_CODE)}`,
    ],
    modell: feld('D.3'),
    fin: feld('E'),
    gesamtgewicht: feld('F.2'),
    leergewicht: feld('G'),
    plaetze: feld('S.1'),
    hoechstgeschwindigkeit: feld('T'),
    laenge: feld('18'),
    breite: feld('19'),
    hoehe: feld('20'),
    achsen: feld('L'),
    hubraum: feld('P.1'),
    leistung: feld('P.2/P.4').replace(/\/.*/, ''),
    kraftstoff: feld('P.3'),
    nummer: z.nummer,
    aussteller: z.behoerde,
    ausgestelltAm: z.am,
  };
}

/**
 * The plate comes from the typed cells, the rest from fields of their own. Without naechsteHu a
 * fixed month is printed, which werte does not mention. The town stands above the street here.
 * versatz has no effect on this page.
 */
function halterseite(z: Zulassung): string {
  const { halter, behoerde, am, nummer } = z;
  const klein = (x: number, y: number, text: string) => an(x, y, 5, text, GEDRUCKT);
  const [name, vorname, strasse, ort] = halter;
  return [
    an(5, 4, 6, 'Europäische Gemeinschaft      Bundesrepublik Deutschland', GEDRUCKT),
    an(5, 8, 11, 'Zulassungsbescheinigung Teil I', `${GEDRUCKT};font-weight:bold`),
    an(5, 13, 7, '(Fahrzeugschein)', GEDRUCKT),
    klein(5, 18, 'A  Amtliches Kennzeichen'),
    an(9, 20.5, 11, getippt(z)['A'] ?? ''),
    klein(40, 18, 'Nächste HU'),
    an(42, 20.5, 9, z.naechsteHu ?? '06/2027'),
    klein(5, 28, 'C.1.1  Name oder Firmenname'),
    an(9, 30.5, 9, name),
    klein(5, 37, 'C.1.2  Vorname(n)'),
    an(9, 39.5, 9, vorname),
    klein(5, 46, 'C.1.3  Anschrift'),
    an(9, 48.5, 9, `${ort}\n${strasse}`),
    klein(
      5,
      62,
      'C.4c  Der Inhaber der Zulassungsbescheinigung wird nicht als\nEigentümer des Fahrzeugs ausgewiesen.',
    ),
    klein(5, 70, 'I  Datum'),
    an(9, 72.5, 9, deutsch(am)),
    klein(30, 70, 'Behörde'),
    an(32, 72.5, 9, behoerde),
    an(40, 95, 9, nummer, 'font-weight:bold;color:#a33'),
  ].join('');
}

/**
 * Lays out one table from its plan: a line is a row, a word a cell, and the typed value is looked
 * up by code.
 */
function tafel(aufbau: string, z: Zulassung, x: number): string {
  const felder = getippt(z);
  const reihen = zeilenVon(aufbau).map((zeile) => {
    const zellen = zeile.split(' ').map((zelle) => {
      // „B*4“ gives the code B and the share 4; the slash in „P.2/P.4“ is part of the code.
      const [code = '', anteil = 1] = zelle.split('*');
      // The row without a code shows none, but its value is still found under the name „Variante“.
      const gedruckt = code === OHNE_CODE ? '' : code;
      return `<span style="flex:${anteil} 1 0"><i>${gedruckt}</i><b>${felder[code] ?? '–'}</b></span>`;
    });
    return `<div>${zellen.join('')}</div>`;
  });
  const [rechts, unten] = z.versatz ?? [0, 0];
  // The rule for the offset applies to the typing in both tables, not just this one; that does no
  // harm, as both calls get the same versatz.
  return `<style>.t b{left:${rechts}mm;top:${unten}mm}</style><div class="t" style="left:${x}mm">${reihen.join('')}</div>`;
}

/**
 * Cells stand at fixed places and not in a grid, so versatz is not used. Unlike in the tables of
 * the first part, a missing value stays blank.
 */
function brief(z: Zulassung): Blatt {
  const { halter, nummer } = z;
  const felder = getippt(z);
  // Looks the value up by its code unless one is passed. The cells (2) and (3) have to pass
  // theirs, because they are typed under the codes without brackets.
  const feld = (x: number, y: number, code: string, titel: string, wert = felder[code] ?? '') =>
    an(x, y, 6, `${code}  ${titel}`, GEDRUCKT) + an(x + 5, y + 3.2, 11, wert);
  const inhalt = [
    '<div style="position:absolute;inset:0;background:repeating-linear-gradient(40deg,rgb(180 150 70/.16) 0 .3mm,rgb(0 0 0/0) .3mm 1.3mm),#f5efdc"></div>',
    an(15, 14, 9, 'Europäische Gemeinschaft  D  Bundesrepublik Deutschland', GEDRUCKT),
    an(15, 20, 18, 'Zulassungsbescheinigung Teil II', `${GEDRUCKT};font-weight:bold`),
    an(15, 28, 10, '(Fahrzeugbrief)', GEDRUCKT),
    an(150, 20, 13, nummer, 'font-weight:bold;color:#a33'),
    feld(15, 42, 'A', 'Amtliches Kennzeichen'),
    feld(85, 42, 'B', 'Datum der Erstzulassung des Fahrzeugs'),
    feld(15, 56, 'C.3.1', 'Name oder Firmenname', halter[0]),
    feld(85, 56, 'C.3.2', 'Vorname(n)', halter[1]),
    feld(15, 70, 'C.3.3', 'Anschrift', `${halter[3]}, ${halter[2]}`),
    feld(15, 90, 'D.1', 'Marke'),
    feld(85, 90, 'D.2', 'Typ / Variante / Version'),
    feld(15, 104, 'D.3', 'Handelsbezeichnung(en)'),
    feld(15, 118, 'E', 'Fahrzeug-Identifizierungsnummer'),
    feld(125, 118, '(3)', 'Prüfziffer', felder['3']),
    feld(15, 132, '(2)', 'Hersteller-Kurzbezeichnung', felder['2']),
    feld(85, 132, 'J', 'Fahrzeugklasse'),
    feld(15, 146, 'P.1', 'Hubraum in cm³'),
    feld(60, 146, 'P.2/P.4', 'Nennleistung in kW / bei min⁻¹'),
    feld(125, 146, 'P.3', 'Kraftstoffart'),
    an(15, 170, 8, 'Diese Bescheinigung nicht im Fahrzeug aufbewahren!', GEDRUCKT),
    an(15, 250, 9, `${z.behoerde}, ${deutsch(z.am)}`),
  ];
  return { breite: 210, hoehe: 297, inhalt: inhalt.join('') };
}

/**
 * „J: M1 | 4: AB“ becomes J with M1 and 4 with AB. The separators need their spaces. A value must
 * not contain a colon followed by a space, as the part after it would be lost; if a code occurs
 * twice, the last one counts.
 */
function getippt({ felder }: Zulassung): Readonly<Record<string, string>> {
  const paare = zeilenVon(felder).flatMap((zeile) => zeile.split(' | '));
  return Object.fromEntries(paare.map((paar) => paar.split(': ')));
}

/**
 * Serves the plans of the tables as well as the typed cells. The outer trim drops the line breaks
 * at the ends of a template string, which would otherwise make an empty row; the inner one drops
 * the indentation.
 */
function zeilenVon(text: string): string[] {
  return text
    .trim()
    .split('\n')
    .map((zeile) => zeile.trim());
}

/**
 * „12.03.2015“ becomes „2015-03-12“, and an empty string stays empty. Just the first registration
 * needs this; am is handed over ready for werte and turned round for print.
 */
function iso(datum: string): string {
  return datum.split('.').reverse().join('-');
}
