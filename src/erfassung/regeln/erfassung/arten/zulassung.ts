import { ohneTausenderpunkte } from '../../../../kern/regeln/zahl.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { imFormular, type Schild, type Schildersuche, wortlaut } from '../schilder.ts';
import { hoeheVon, median, type Seite, type Wort } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { zahlText } from '../zahlen.ts';
import { reihenVon } from '../zellen.ts';
import { type Angabenwerte, type Art, angabe, type Bedenken, type Kontext } from './art.ts';
import { name, tag, wie, zwischen } from './formen.ts';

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
  'P.2/P.4': 'leistung',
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

const BESCHRIFTUNG = wortlaut({
  kennzeichen: ['Amtliches Kennzeichen'],
  aussteller: ['Behörde', 'Zulassungsbehörde'],
  '': ['Nächste HU', 'Datum', 'Name oder Firmenname', 'Vorname(n)', 'Anschrift'],
});

const FIN_LAENGE = 17;
const FIN = /(?<![A-Z\d])(?=[A-Z]*\d)(?=\d*[A-Z])[A-HJ-NPR-Z\d]{17}(?![A-Z\d])/;
const KENNZEICHEN = /^([A-ZÄÖÜ]{1,3})[- =]+([A-Z]{1,2})[- =]*(\d{1,4}[EH]?)$/;
/** In heights of a value: so small are its code and what a paper says about the field. */
const KLEIN = 0.82;

export const ZULASSUNG: Art = {
  name: 'Zulassungsbescheinigung Teil I',
  gehoertZu: 'fahrzeug',
  welt: 'land',
  erkennung: [
    [/zulassungsbescheinigung/, 6],
    [/fahrzeug-?identifizierungsnummer/, 3],
    [/(^|\W)amtliches kennzeichen/, 3],
    [/handelsbezeichnung/, 2],
    [/datum der erstzulassung/, 2],
    [/\bd\.1\b.*\bd\.2\b/, 2],
    [/\bp\.?2\/p\.?4/, 3],
    [/(^|\W)(?=[a-z]*\d)(?=\d*[a-z])[a-hj-npr-z\d]{17}(\W|$)/, 2],
  ],
  unscharf: [['zulassungsbescheinigung', 5, 6]],
  angaben: [
    angabe('kennzeichen', 'Amtliches Kennzeichen', 'text', 'A', wie(KENNZEICHEN)),
    angabe('erstzulassung', 'Datum der Erstzulassung', 'datum', 'B', tag({ zurueck: 120 })),
    angabe('marke', 'Marke', 'text', 'D.1', wie(/^[\p{Lu}\d][\p{L}\d .&/-]{1,30}$/u)),
    angabe('typ', 'Typ, Variante, Version', 'text', 'D.2', wie(/^[\p{Lu}\d][^\p{Ll}]{0,40}$/u)),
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
    angabe('aussteller', 'Zulassungsbehörde', 'text', '', name),
  ],
  lesen,
  pruefen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const reihen = reihenVon(seite);
  for (const { rolle, text, konf } of imFormular(reihen, codesuche(seite), passt)) {
    const wert = alsWert(rolle, text);
    if (rolle === 'erstzulassung') {
      einsKandidat(felder, rolle, datumKandidat(text, konf, 'marke', 'ausgestellt', heute));
    } else if (rolle === 'fin' && wert.length !== FIN_LAENGE) {
      const hinweis = `Die FIN hat ${FIN_LAENGE} Zeichen, hier sind es ${wert.length}.`;
      einsKandidat(felder, rolle, kandidat(wert, konf, 'marke', false, hinweis));
    } else einsKandidat(felder, rolle, kandidat(wert, konf, 'marke'));
  }
  for (const { text, konf } of reihen.flat()) {
    const [fin] = FIN.exec(text) ?? [];
    if (fin) einsKandidat(felder, 'fin', kandidat(fin, konf, 'muster'));
  }
  return felder;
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
  return (woerter, ab): Schild | null => {
    const wort = woerter[ab];
    const beschriftet = BESCHRIFTUNG(woerter, ab + 1) ?? BESCHRIFTUNG(woerter, ab);
    const rolle = codeVon(wort?.t ?? '', klein(wort)) ?? beschriftet?.rolle;
    if (rolle === undefined) return null;
    let laenge = beschriftet?.laenge ?? 1;
    while (klein(woerter[ab + laenge])) laenge++;
    return { rolle: beschriftet?.rolle || rolle, laenge, ueberall };
  };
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
      .replace(/[7TIlı|]/g, '1')
      .replace(/Z/g, '2');
  return CODES.get(code) ?? CODES.get(gemeint) ?? CODES.get(gemeint.replace(/^7/, '1'));
}

function ohnePunkte(code: string): string {
  return code.replace(/[.,:]/g, '');
}

function passt(rolle: string, text: string): boolean {
  if (rolle === 'kennzeichen') return /^[A-ZÄÖÜ]{1,3}.*\d$/.test(text);
  if (rolle === 'erstzulassung') return /\d.*\d/.test(text);
  if (rolle === 'fin') return alsWert(rolle, text).length >= 10;
  if (['marke', 'typ', 'modell', 'kraftstoff', 'aussteller'].includes(rolle))
    return text.length > 1;
  return /^\d[\d ./]*$/.test(text);
}

function alsWert(rolle: string, text: string): string {
  const wert = saeubern(text);
  if (rolle === 'kennzeichen') return wert.replace(KENNZEICHEN, '$1-$2 $3');
  if (rolle === 'fin') return finAus(wert);
  // Behind a stroke stands the speed at which the kilowatts are reached.
  if (rolle === 'leistung') return zahlText(wert);
  return /^\d[\d ]*$/.test(wert) ? wert.replaceAll(' ', '') : wert;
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
