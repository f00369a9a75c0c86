import { ohneTausenderpunkte } from '../../../../kern/regeln/zahl.ts';
import { datenInText } from '../datum.ts';
import {
  datumKandidat,
  einsKandidat,
  type Kandidaten,
  kandidat,
  type Quelle,
  zuPruefen,
} from '../kandidat.ts';
import { imFormular, jeSchild, type Schild, type Schildersuche, wortlaut } from '../schilder.ts';
import { hoeheVon, median, type Seite, type Wort } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { zahlText } from '../zahlen.ts';
import { type Reihe, reihenVon, type Zelle } from '../zellen.ts';
import { type Angabenwerte, type Art, angabe, type Bedenken, type Kontext } from './art.ts';
import { amt, name, tag, wie, zwischen } from './formen.ts';

/** The fields that are read, by their codes. */
const FELDER: Readonly<Record<string, string>> = {
  A: 'kennzeichen',
  B: 'erstzulassung',
  'D.1': 'marke',
  'D.2': 'typ',
  'D.3': 'modell',
  E: 'fin',
  'F.2': 'gesamtgewicht',
  G: 'leergewicht',
  'S.1': 'plaetze',
  T: 'hoechstgeschwindigkeit',
  L: 'achsen',
  18: 'laenge',
  19: 'breite',
  20: 'hoehe',
  'P.1': 'hubraum',
  'P.2': 'leistung',
  'P.2/P.4': 'kW/Drehzahl',
  'P.3': 'kraftstoff',
};

/** Codes that no field takes still end the value of the one before them. */
const WEITERE = (
  'C.1.1 C.1.2 C.1.3 C.4c F.1 H I J K O.1 O.2 P.4 Q R S.2 U.1 U.2 U.3 V.7 V.9 2 2.1 2.2 3 4 5 6 ' +
  '7.1 7.2 7.3 8.1 8.2 8.3 9 10 11 12 13 14 14.1 15.1 15.2 15.3 16 17 21 22'
).split(' ');

const CODES = new Map(
  [...Object.entries(FELDER), ...WEITERE.map((code) => [code, ''] as const)].map(
    ([code, rolle]) => [ohnePunkte(code), rolle],
  ),
);

/** Some papers say it behind the code. */
const BESCHRIFTUNG = wortlaut({
  kennzeichen: 'Amtliches Kennzeichen, Behördliches Kennzeichen, Kennzeichen',
  erstzulassung:
    'Datum der Erstzulassung, Datum der Erstzulassung des Fahrzeugs, ' +
    'Datum der erstmaligen Zulassung, Erstzulassung',
  marke: 'Marke',
  typ: 'Typ, Type, Typ / Variante / Version, Type / Variante / Version',
  modell: 'Handelsbezeichnung, Handelsbezeichnung(en)',
  fin: 'Fahrzeug-Identifizierungsnummer, Fahrgestellnummer',
  gesamtgewicht:
    'Zulässige Gesamtmasse, Höchstzulässige Gesamtmasse, Höchstes zul. Gesamtgewicht, ' +
    'Höchstzulässiges Gesamtgewicht, Im Zulassungsstaat zulässige Gesamtmasse',
  leergewicht: 'Leermasse, Eigengewicht, Eigengewicht / Masse in fahrbereitem Zustand',
  plaetze: 'Sitzplätze, Anzahl der Sitzplätze',
  hoechstgeschwindigkeit: 'Höchstgeschwindigkeit, Höchstgeschw.',
  achsen: 'Anzahl der Achsen',
  hubraum: 'Hubraum, Hubraum in cm³, Hubraum cm³',
  leistung: 'Nennleistung in kW, Nennleistung, Leistung kW, Nennleistung in kW / bei min⁻¹',
  kraftstoff: 'Kraftstoffart, Kraftstoff, Kraftstoffart oder Energiequelle',
  aussteller: 'Behörde, Zulassungsbehörde',
  '':
    'Nächste HU, Datum, Name oder Firmenname, Vorname(n), Anschrift, Fahrzeugklasse, Klasse, ' +
    'Farbe, Farbe des Fahrzeugs, Art des Aufbaus, Art des Fahrzeuges, Stehplätze, Anhängelast, ' +
    'Schadstoffklasse, Standgeräusch, Genehmigungsnummer, Datum der Zulassung, Zulassungsstelle, ' +
    'Technisch zulässige Gesamtmasse, Nenndrehzahl, Prüfziffer, Hersteller-Kurzbezeichnung',
});

const FREIE = ['kennzeichen', 'aussteller'];

const FIN_LAENGE = 17;
const FIN = /(?<![A-Z\d])(?=[A-Z]*\d)(?=\d*[A-Z])[A-HJ-NPR-Z\d]{17}(?![A-Z\d])/;
const KENNZEICHEN = /^([A-ZÄÖÜ]{1,3})[- =]+([A-Z]{1,2})[- =]*(\d{1,4}[EH]?)$/;
const ANGEPASST = 'Ein Zeichen sah aus wie ein O, Q oder I und wurde zur Ziffer. Bitte prüfen.';
const NUR_ZIFFERN = 'Das kann auch der Wert eines anderen Felds sein.';
const GENEHMIGT = 'Das kann auch der Tag der Typgenehmigung sein.';
const CODE = 'Der winzige Code davor kann auch der eines anderen Feldes sein.';
const ZUGEORDNET = 'Nach der Reihenfolge auf dem Papier zugeordnet. Bitte prüfen.';
/** D.2 and D.3 differ by a tiny digit: which one it is, only the other tells. */
const VERWECHSELBAR = [
  ['typ', 'modell'],
  ['modell', 'typ'],
] as const;
/** In millimetres. */
const BREITESTE = 2600;
/** In heights of a value: so small are its code and what a paper says about the field. */
const KLEIN = 0.86;

export const ZULASSUNG: Art = {
  name: 'Zulassungsbescheinigung Teil I',
  gehoertZu: 'fahrzeug',
  welt: 'land',
  titel: [
    'Zulassungsbescheinigung',
    'Zulassungsbescheinigung Teil I',
    'Zulassungsbescheinigung Teil I (Fahrzeugschein)',
  ],
  // Insurers, inspectors and buyers name the certificate and its captions too, but not its codes.
  erkennung: [
    [/zulassungsbescheinigung/, 1],
    [/handelsbezeichnung/, 1],
    [/\bd\.1\b.*\bd\.2\b/, 2],
    [/\bp\.?2\/p\.?4/, 3],
    [/(?:\b(?:d\.[123]|f\.[12]|o\.[12]|p\.[1-4]|s\.[12]|u\.[123]|v\.[79])(?!\d)[\s\S]*?){4}/, 4],
  ],
  angaben: [
    angabe('kennzeichen', 'Amtliches Kennzeichen', 'text', 'A', wie(KENNZEICHEN)),
    angabe('erstzulassung', 'Datum der Erstzulassung', 'datum', 'B', tag({ zurueck: 120 })),
    angabe('marke', 'Marke', 'text', 'D.1', wie(/^[\p{Lu}\d][\p{L}\d .&/-]{1,30}$/u)),
    angabe(
      'typ',
      'Typ, Variante, Version',
      'text',
      'D.2',
      wie(/^[\p{Lu}\d][^\p{Ll}]{0,40}(?<![/-])$/u),
    ),
    angabe('modell', 'Handelsbezeichnung', 'text', 'D.3', wie(/^[\p{Lu}\d].{1,40}$/u)),
    angabe('fin', 'Fahrzeug-Identifizierungsnummer (FIN)', 'text', 'E', wie(FIN)),
    angabe(
      'gesamtgewicht',
      'Im Zulassungsstaat zulässige Gesamtmasse (kg)',
      'zahl',
      'F.2',
      zwischen(50, 60_000),
    ),
    angabe('leergewicht', 'Leermasse (kg)', 'zahl', 'G', zwischen(50, 40_000)),
    angabe('plaetze', 'Sitzplätze', 'zahl', 'S.1', zwischen(1, 99)),
    angabe('hoechstgeschwindigkeit', 'Höchstgeschwindigkeit (km/h)', 'zahl', 'T', zwischen(6, 450)),
    angabe('laenge', 'Länge (mm)', 'zahl', '18', zwischen(1000, 25_000)),
    angabe('breite', 'Breite (mm)', 'zahl', '19', zwischen(500, 3500)),
    angabe('hoehe', 'Höhe (mm)', 'zahl', '20', zwischen(500, 4500)),
    angabe('achsen', 'Anzahl der Achsen', 'zahl', 'L', zwischen(1, 9)),
    angabe('hubraum', 'Hubraum (cm³)', 'zahl', 'P.1', zwischen(40, 20_000)),
    angabe('leistung', 'Nennleistung (kW)', 'zahl', 'P.2/P.4', zwischen(1, 1500)),
    angabe('kraftstoff', 'Kraftstoffart oder Energiequelle', 'text', 'P.3', name),
    angabe('nummer', 'Druckstücknummer'),
    angabe('aussteller', 'Zulassungsbehörde', 'text', '', amt),
  ],
  lesen,
  pruefen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const reihen = reihenVon(seite);
  const tage = reihen
    .flat()
    .flatMap(({ text }) => datenInText(text, 'ausgestellt', heute))
    .flatMap(({ iso }) => iso ?? [])
    .sort();
  const funde = [
    ...imFormular(reihen, codesuche(seite), passt),
    // Outside of the boxes they stand where their captions have room for them.
    ...jeSchild(reihen, BESCHRIFTUNG, passt).filter(({ rolle }) => FREIE.includes(rolle)),
  ];
  for (const { rolle: gelesen, text, konf } of funde) {
    const rolle = feldVon(gelesen, text);
    const wert = alsWert(rolle, text);
    if (rolle === 'erstzulassung') {
      const tag = datumKandidat(text, konf, 'marke', 'ausgestellt', heute);
      const fraglich = tag && tage.length > 2 && tag.wert === tage[0];
      einsKandidat(felder, rolle, fraglich ? zuPruefen(tag, GENEHMIGT) : tag);
    } else if (rolle === 'typ' && /^\d+$/.test(wert)) {
      einsKandidat(felder, rolle, zuPruefen(kandidat(wert, konf, 'marke'), NUR_ZIFFERN));
    } else if (rolle === 'fin' && /[OQI]/i.test(text)) {
      einsKandidat(felder, rolle, zuPruefen(kandidat(wert, konf, 'marke'), ANGEPASST));
    } else if (rolle === 'fin' && wert.length !== FIN_LAENGE) {
      const hinweis = `Die FIN hat ${FIN_LAENGE} Zeichen, hier sind es ${wert.length}.`;
      einsKandidat(felder, rolle, kandidat(wert, konf, 'marke', false, hinweis));
    } else einsKandidat(felder, rolle, kandidat(wert, konf, 'marke'));
  }
  for (const [rolle, andere] of VERWECHSELBAR) {
    const [einzige, weitere] = felder[rolle] ?? [];
    if (einzige && !weitere && !felder[andere]) felder[rolle] = [zuPruefen(einzige, CODE)];
  }
  const breiten = felder['breite']?.map(({ wert }) => Number(wert)) ?? [];
  felder['laenge'] &&= felder['laenge'].map((eine) => {
    const laenge = Number(eine.wert);
    const kannBreiteSein = laenge < BREITESTE && !breiten.some((breite) => breite < laenge);
    return kannBreiteSein ? zuPruefen(eine, 'Das kann auch die Breite sein.') : eine;
  });
  nachbarn(felder, reihen, heute);
  for (const zelle of reihen.flat()) {
    const [, nummer] = DRUCKSTUECK.exec(zelle.text) ?? [];
    if (nummer) einsKandidat(felder, 'nummer', kandidat(nummer, zelle.konf, 'muster'));
    const [, behoerde = ''] = UNTERSCHRIFT.exec(zelle.text) ?? [];
    // Nobody signs it but the office that issues it.
    if (amt(behoerde, heute))
      einsKandidat(felder, 'aussteller', kandidat(behoerde, zelle.konf, 'beschriftung'));
  }
  return felder;
}

/** The number of the sheet itself, printed in a single place: that of part II has blanks. */
const DRUCKSTUECK = /^(?:Nr\.? )?([A-Z]{2}\d[A-Z\d]{8,12}|[A-Z]{2} \d{3} \d{3})$/;
/** „Stadt Kiel, 05.06.2015“ */
const UNTERSCHRIFT = /^(\p{Lu}[^\d,]+), (?:den )?\d\d\.\d\d\.\d{4}/u;

/**
 * The codes are tiny, and many get lost. Some values can be nothing else by their form, and what
 * stands around them follows from the order that all these papers have.
 */
function nachbarn(felder: Kandidaten, reihen: readonly Reihe[], heute: string): void {
  const eintragen = (rolle: string, zelle: Zelle | undefined, quelle: Quelle = 'rest') => {
    const wert = zelle && alsWert(rolle, zelle.text);
    const hinweis = quelle === 'rest' ? ZUGEORDNET : '';
    if (wert) einsKandidat(felder, rolle, kandidat(wert, zelle.konf, quelle, true, hinweis));
  };
  const unter = (zelle: Zelle, r: number) =>
    reihen.slice(r + 1).flatMap((reihe) => reihe.filter((andere) => inEinerSpalte(zelle, andere)));
  const mitGeraeusch = reihen.flat().some(({ text }) => GERAEUSCH.test(text));
  for (const [r, reihe] of reihen.entries()) {
    for (const [i, zelle] of reihe.entries()) {
      const { text } = zelle;
      const [davor, danach] = [
        reihe.slice(0, i).filter(istZahl),
        reihe.slice(i + 1).filter(istZahl),
      ];
      if (FIN.test(text)) {
        eintragen('fin', { ...zelle, text: FIN.exec(text)?.[0] ?? '' }, 'marke');
        eintragen(
          'marke',
          unter(zelle, r).find((andere) => /^\p{Lu}{3}/u.test(andere.text)),
        );
        const tag = reihen
          .slice(0, r)
          .flat()
          .find((andere) => inEinerSpalte(zelle, andere) && DATUM.test(andere.text));
        if (tag)
          einsKandidat(
            felder,
            'erstzulassung',
            datumKandidat(tag.text, tag.konf, 'rest', 'ausgestellt', heute),
          );
      } else if (/^\d{2,3}\/[1-9]\d{3}$/.test(text) && !MONAT.test(text) && !mitGeraeusch) {
        eintragen('leistung', zelle, 'marke');
        eintragen('achsen', davor.at(-2));
        eintragen('hoechstgeschwindigkeit', danach[0]);
      } else if (/^(?:BENZIN|DIESEL|ELEKTRO|HYBRID[\w./-]*)$/.test(text)) {
        eintragen('kraftstoff', zelle, 'marke');
        eintragen('hubraum', danach[2]);
      } else if (Number(text) > 400 && danach[0]?.text === text) {
        eintragen('gesamtgewicht', danach[0]);
      } else if (istMasse(zelle, ...danach)) {
        eintragen('laenge', zelle);
        eintragen('breite', danach[0]);
        eintragen('hoehe', danach[1]);
        eintragen('leergewicht', unter(zelle, r).find(istZahl));
      }
    }
  }
}

/** „U1/U2“: the noise and its speed look like the power and its speed. */
const GERAEUSCH = /^U+\W?1\w?\/.{0,3}2$/i;
/** Of the next inspection. */
const MONAT = /^(?:0\d|1[0-2])\/20\d\d$/;
const DATUM = /^\d\d\.\d\d\.\d{4}$/;

/** „205/55R16 94H“ */
const REIFEN = /^\d{3}\/\d\d/;

function istZahl({ text }: Zelle): boolean {
  return /^\d+$/.test(text);
}

/** A vehicle is longer than wide, and both are given in millimetres. */
function istMasse(...zellen: readonly Zelle[]): boolean {
  const [laenge = 0, breite = 0, hoehe = 0] = zellen.map(({ text }) => Number(text));
  const gross = (wert: number) => wert > 1200 && wert < 4200;
  return (
    zellen.length === 3 && laenge > 2400 && laenge > 1.3 * breite && gross(breite) && gross(hoehe)
  );
}

function inEinerSpalte(eine: Zelle, andere: Zelle): boolean {
  return Math.abs(eine.b.x0 - andere.b.x0) < 2 * hoeheVon(eine);
}

/** A code with all the small print behind it, or such print alone. */
function codesuche({ zeilen }: Seite): Schildersuche {
  const werte = zeilen.flatMap(({ woerter }) => woerter).filter(({ t }) => /^[A-Z\d]{4,}$/.test(t));
  const grenze = KLEIN * median(werte.map(hoeheVon));
  const klein = (wort: Wort | undefined) => wort !== undefined && hoeheVon(wort) < grenze;
  // Without any small print nothing but the codes themselves tells where a value ends.
  const ueberall = !zeilen.some(({ woerter }) =>
    woerter.some((wort) => klein(wort) && codeVon(wort.t, true)),
  );
  // A large number behind a word, with nothing of its own, is the end of that value: „M-SB 19“.
  const schliesstWert = (woerter: readonly Wort[], ab: number) =>
    !klein(woerter[ab]) &&
    /^\d\d$/.test(woerter[ab]?.t ?? '') &&
    /^\D/.test(woerter[ab - 1]?.t ?? '') &&
    (ab + 1 === woerter.length || suche(woerter, ab + 1) !== null);
  const suche = (woerter: readonly Wort[], ab: number): Schild | null => {
    if (schliesstWert(woerter, ab)) return null;
    const wort = woerter[ab];
    const beschriftet = BESCHRIFTUNG(woerter, ab + 1) ?? BESCHRIFTUNG(woerter, ab);
    const code = codeVon(wort?.t ?? '', klein(wort));
    // What can't be read is a code too: its value is not that of the one before.
    const unlesbar = klein(wort) && /^[\w.,]{1,4}$/.test(wort?.t ?? '') ? '' : undefined;
    const rolle = code ?? beschriftet?.rolle ?? unlesbar;
    if (rolle === undefined) return null;
    let laenge = beschriftet?.laenge ?? 1;
    while (klein(woerter[ab + laenge])) laenge++;
    return { rolle: beschriftet?.rolle || rolle, laenge, ueberall };
  };
  return suche;
}

/** The point beside a P or an F is so close that it gets lost, and a small 1 becomes a stroke or a 7. */
function codeVon(gelesen: string, klein: boolean): string | undefined {
  const code = ohnePunkte(gelesen);
  // Without a letter it may as well be a value, unless its print is small.
  if (!klein && !/^(?:[A-Z]|\d\d$)/i.test(code)) return;
  const gemeint =
    code.slice(0, 1) +
    code
      .slice(1)
      .replace(/[7TIiıl|]/g, '1')
      .replace(/Z/g, '2');
  const varianten = [code, gemeint, gemeint.replace(/^7/, '1')];
  // With a line above them, a D or an S looks like a 5 and an O like a 0.
  if (klein || /^\w\.\d$/.test(gelesen)) {
    if (gemeint === '51') return 'D.1 oder S.1';
    varianten.push(gemeint.replace(/^5/, 'D').replace(/^0/, 'O'));
  }
  return varianten.map((eine) => CODES.get(eine)).find((rolle) => rolle !== undefined);
}

function ohnePunkte(code: string): string {
  return code.replace(/[.,:]/g, '');
}

/** What some codes mean only their value tells. */
function feldVon(gelesen: string, text: string): string {
  if (gelesen === 'D.1 oder S.1') return /^\d+$/.test(text) ? 'plaetze' : 'marke';
  return gelesen === 'kW/Drehzahl' ? 'leistung' : gelesen;
}

function passt(rolle: string, text: string): boolean {
  if (rolle === 'kennzeichen') return /^[A-ZÄÖÜ]{1,3}.*\d$/.test(text);
  if (rolle === 'erstzulassung') return /\d.*\d/.test(text);
  if (rolle === 'fin') return /\d/.test(text) && /^.{10,20}$/.test(alsWert(rolle, text));
  if (['marke', 'kraftstoff', 'aussteller'].includes(rolle)) return /\p{L}{2}/u.test(text);
  if (rolle === 'kW/Drehzahl') return /^\d+ ?\/ ?\d+$/.test(text);
  if (rolle === 'D.1 oder S.1') return /^\d\d?$|^\p{L}{2}/u.test(text);
  if (rolle === 'typ' || rolle === 'modell') return text.length > 1 && !REIFEN.test(text);
  // Numbers with a zero in front are keys of a list.
  return /^[1-9][\d ./]*$/.test(text);
}

function alsWert(rolle: string, text: string): string {
  const wert = saeubern(text);
  if (rolle === 'kennzeichen') return wert.replace(KENNZEICHEN, '$1-$2 $3');
  if (rolle === 'fin') return finAus(wert);
  // Behind a stroke stands the speed at which the kilowatts are reached.
  if (rolle === 'leistung') return zahlText(wert);
  // Type, variant and version: how wide the blanks between them are nobody can read.
  if (rolle === 'typ' && wert.split('/').length === 3) return wert.replace(/ ?\/ ?/g, ' / ').trim();
  // Behind the axles stands how many of them drive, under a code of one digit.
  if (rolle === 'achsen') return wert.slice(0, 1);
  return /^\d[\d ]*\.?$/.test(wert) ? wert.replace(/[ .]/g, '') : wert;
}

/** It never holds an I, O or Q, since they look like digits. */
function finAus(text: string): string {
  return text
    .toUpperCase()
    .replace(/[^\p{L}\d]/gu, '')
    .replace(/[OQ]/g, '0')
    .replaceAll('I', '1');
}

function pruefen(
  { erstzulassung, leergewicht, gesamtgewicht }: Angabenwerte,
  { heute }: Kontext,
): Bedenken[] {
  const bedenken: Bedenken[] = [];
  if (erstzulassung && erstzulassung > heute) {
    const text = 'Die Erstzulassung liegt in der Zukunft.';
    bedenken.push({ rolle: 'erstzulassung', text });
  }
  const kilogramm = (masse = '') => Number.parseInt(ohneTausenderpunkte(masse), 10);
  if (kilogramm(leergewicht) > kilogramm(gesamtgewicht)) {
    const text = 'Die Leermasse ist größer als die zulässige Gesamtmasse.';
    bedenken.push({ rolle: 'leergewicht', text });
  }
  return bedenken;
}
