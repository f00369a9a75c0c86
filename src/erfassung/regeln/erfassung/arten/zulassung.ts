import { ohneTausenderpunkte } from '../../../../kern/regeln/zahl.ts';
import { einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { marken } from '../marken.ts';
import type { Seite } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { zahlText } from '../zahlen.ts';
import { type Angabenwerte, type Art, angabe, type Bedenken, type Kontext } from './art.ts';
import { alsDatum, ersterTreffer } from './lesehilfen.ts';

/** Codes that no field takes still end the value of the one before them. */
const ZB_CODES = (
  'A B C.1.1 C.1.2 C.1.3 D.1 D.2 D.3 E F.1 F.2 G H I J K L O.1 O.2 P.1 P.2 P.2/P.4 P.3 P.4 Q R S.1 S.2 T ' +
  'U.1 U.2 V.7 V.9 14.1 15.1 18 19 20 22'
).split(' ');

/** Fields of digits alone, lengths in millimetres and masses in kilograms. */
const ZAHLEN = {
  gesamtgewicht: 'F.2',
  leergewicht: 'G',
  plaetze: 'S.1',
  hoechstgeschwindigkeit: 'T',
  achsen: 'L',
  laenge: '18',
  breite: '19',
  hoehe: '20',
  hubraum: 'P.1',
};

const KENNZEICHEN = /^[A-ZÄÖÜ]{1,3}[- ]?[A-Z]{1,2}[- ]?\d{1,4}[EH]?$/;
const FIN = /\b(?=[A-Z]*\d)(?=\d*[A-Z])[A-HJ-NPR-Z\d]{17}\b/;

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
  ],
  unscharf: [['zulassungsbescheinigung', 5, 6]],
  angaben: [
    angabe('kennzeichen', 'Amtliches Kennzeichen', 'text', 'A'),
    angabe('erstzulassung', 'Datum der Erstzulassung', 'datum', 'B'),
    angabe('marke', 'Marke', 'text', 'D.1'),
    angabe('typ', 'Typ, Variante, Version', 'text', 'D.2'),
    angabe('modell', 'Handelsbezeichnung', 'text', 'D.3'),
    angabe('fin', 'Fahrzeug-Identifizierungsnummer (FIN)', 'text', 'E'),
    angabe('gesamtgewicht', 'Im Zulassungsstaat zulässige Gesamtmasse (kg)', 'zahl', 'F.2'),
    angabe('leergewicht', 'Leermasse (kg)', 'zahl', 'G'),
    angabe('plaetze', 'Sitzplätze', 'zahl', 'S.1'),
    angabe('hoechstgeschwindigkeit', 'Höchstgeschwindigkeit (km/h)', 'zahl', 'T'),
    angabe('laenge', 'Länge (mm)', 'zahl', '18'),
    angabe('breite', 'Breite (mm)', 'zahl', '19'),
    angabe('hoehe', 'Höhe (mm)', 'zahl', '20'),
    angabe('achsen', 'Anzahl der Achsen', 'zahl', 'L'),
    angabe('hubraum', 'Hubraum (cm³)', 'zahl', 'P.1'),
    angabe('leistung', 'Nennleistung (kW)', 'zahl', 'P.2/P.4'),
    angabe('kraftstoff', 'Kraftstoffart oder Energiequelle', 'text', 'P.3'),
    angabe('nummer', 'Druckstücknummer'),
    angabe('aussteller', 'Zulassungsbehörde'),
  ],
  lesen,
  pruefen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const feld = marken(seite, ZB_CODES, {
    codeMuster: /P\.?2\/P\.?4|[A-Z]\.\d(?:\.\d)?|[A-Z][\dıIl]|[A-Z]|\d\d(?:\.\d)?/,
    codeOhnePunkt: true,
    gedruckt: mitPunkt,
    lueckenFaktor: 5,
  });
  const eintragen = (rolle: string, code: string, wert: string, ok = true, hinweis = '') => {
    const { konf } = feld[code] ?? { konf: 0 };
    if (wert) einsKandidat(felder, rolle, kandidat(wert, konf, 'marke', ok, hinweis));
  };
  const text = (code: string) => saeubern(feld[code]?.text);

  const kennzeichen = text('A')
    .toUpperCase()
    .replace(/[^A-ZÄÖÜ\d\- ]/g, '');
  if (kennzeichen.length >= 4) {
    const ok = KENNZEICHEN.test(kennzeichen);
    eintragen('kennzeichen', 'A', kennzeichen, ok, 'Bitte das Kennzeichen prüfen.');
  }
  einsKandidat(felder, 'erstzulassung', alsDatum(feld['B'], 'marke', 'ausgestellt', heute));
  eintragen('marke', 'D.1', text('D.1'));
  eintragen('typ', 'D.2', text('D.2'));
  eintragen('modell', 'D.3', text('D.3'));
  const fin = finAus(text('E'));
  if (fin.length >= 10) {
    const ok = fin.length === 17;
    const hinweis = ok ? '' : `Die FIN hat 17 Zeichen, hier sind es ${fin.length}.`;
    eintragen('fin', 'E', fin, ok, hinweis);
  }
  for (const [rolle, code] of Object.entries(ZAHLEN)) {
    eintragen(rolle, code, text(code).replace(/\D/g, ''));
  }
  // Both stand in one field: the kilowatts, and behind a stroke the speed at which they are reached.
  const leistung = feld['P.2'] ? 'P.2' : 'P.2/P.4';
  eintragen('leistung', leistung, zahlText(text(leistung)));
  eintragen('kraftstoff', 'P.3', text('P.3'));
  if (!felder['fin']) {
    const treffer = ersterTreffer(seite.zeilen, FIN);
    const gefunden = treffer && kandidat(treffer.teile[0], treffer.zeile.konf, 'muster');
    einsKandidat(felder, 'fin', gefunden);
  }
  return felder;
}

/** The point beside a P or an F is so close that it gets lost, and a small 1 becomes a stroke. */
function mitPunkt(code: string): string {
  return code.replace(/([A-Z])([\dıIl])/gi, (_, buchstabe: string, ziffer: string) => {
    return `${buchstabe}.${ziffer.replace(/\D/, '1')}`;
  });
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
