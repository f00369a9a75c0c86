/*
 * Describes the international boat certificate as a kind of paper and reads its fields from a
 * page. The captions and the test of what may stand beside them first give a list of finds, which
 * lesen then turns one by one into candidates with units, hints and doubts. The order of that list
 * matters, because a year of construction is given to the boat or to an engine by what was found
 * before it. The number of the certificate and the issuer have no caption to rely on and are
 * searched in the lines and the text of the whole page.
 */
import { datenInText } from '../datum.ts';
import {
  datumKandidat,
  einsKandidat,
  type Kandidat,
  type Kandidaten,
  kandidat,
  zuPruefen,
} from '../kandidat.ts';
import { schreibweise } from '../namen.ts';
import { type Fund, imFormular, nebenSchild, wortlaut } from '../schilder.ts';
import { hoeheVon, mitteY, type Seite, seitenText } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { meterWert } from '../zahlen.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext } from './art.ts';
import { type Form, name, tag, wie, zwischen } from './formen.ts';
import { ersterTreffer } from './lesehilfen.ts';

/**
 * The keys are roles, and two of them are no field of the paper: irgendeinBaujahr and
 * anzahlFabrikat are resolved in lesen, the first to the year of boat or engine, the second to
 * count and make. A new role needs a branch there or falls through to plain text.
 */
const SCHILDER = wortlaut({
  bootsname: 'Bootsname, Name des Bootes, Name des Fahrzeugs, Schiffsname, Name of craft',
  heimathafen: 'Heimathafen, Liegeplatz, Home port',
  marke: 'Hersteller, Bauwerft, Werft, Manufacturer, Builder',
  baujahr: 'Jahr',
  // Of the boat, or of the engine where the boat's is called another thing.
  irgendeinBaujahr: 'Baujahr',
  typ: 'Fahrzeugtyp, Typ, Bootstyp, Bootsart, Modell, Type, Model',
  hin: 'Bau-Nr, Baunummer, Rumpfnummer, HIN, CIN, Hull number',
  baumaterial: 'Baumaterial, Material, Rumpfmaterial, Werkstoff, Hull material',
  laenge: 'Länge ü. a., Länge über alles, Länge, Length',
  breite: 'Breite, Breite über alles, Beam',
  tiefgang: 'Tiefgang, Draught',
  durchfahrtshoehe: 'Höhe über Wasserlinie, Höhe über Wasser, Durchfahrtshöhe',
  verdraengung: 'Verdrängung, Gewicht, Displacement',
  motorAnzahl: 'Motor: Anzahl, Anzahl der Motoren, Anzahl Motoren',
  anzahlFabrikat: 'Anzahl/Fabrikat',
  motorFabrikat: 'Motor: Fabrikat, Fabrikat, Motorhersteller',
  motorNummer: 'Motor-Nr, Motor: Nummer, Motornummer',
  motorBaujahr: 'Motor: Baujahr, Baujahr Motor',
  leistung: 'kW, Leistung, Motorleistung, Leistung in kW',
  einbauart: 'Einbau, Einbauart',
  ausgestelltAm: 'Ausgestellt am, Ausstellungsdatum',
  gueltigBis: 'Gültig bis',
  // A field that is left empty must not get the caption below it.
  '':
    'Eigner, Eigentümer, Inhaber, Name, Vorname, Name und Vorname, Geburtsdatum, Anschrift, ' +
    'Wohnort, Straße, PLZ und Ort, Telefon, Staatsangehörigkeit, Nationalität, Flagge, ' +
    'Segelfläche, Segelnummer, Segelzeichen, Takelung, Kielart, Farbe, Rumpffarbe, ' +
    'Rufzeichen, MMSI, Kennzeichen, Amtliches Kennzeichen, Unterscheidungssignal, Fahrtgebiet, ' +
    'Kategorie, Entwurfskategorie, CE-Kategorie, Personenzahl, Zugelassene Personen, Personen, ' +
    'Antrieb, Antriebsart, Kraftstoff, Verwendung, Verwendungszweck, Bemerkungen, Ort und Datum, ' +
    'Unterschrift, Make, Number, Year, Owner, Address, Werft und Typ, Hersteller und Typ',
});

/**
 * These groups steer both passt, which decides what may be a value, and lesen, which decides how
 * it is converted. A role has to suit both uses.
 */
const METER = ['laenge', 'breite', 'tiefgang', 'durchfahrtshoehe'];
const TONNEN = 'verdraengung';
/**
 * irgendeinBaujahr is in here for the check in passt. In lesen its own branch comes first.
 */
const JAHRE = ['baujahr', 'motorBaujahr', 'irgendeinBaujahr'];
const NAMEN = ['bootsname', 'heimathafen', 'marke', 'motorFabrikat'];
/**
 * Finds of these roles mark the neighbourhood of an engine for a year whose owner is open.
 */
const MOTOR = ['motorAnzahl', 'anzahlFabrikat', 'motorFabrikat', 'motorNummer', 'leistung'];
const TAGE = ['ausgestelltAm', 'gueltigBis'];
/**
 * Four digits that stand alone: 2005 is found in „Baujahr 2005“, but not in 12005.
 */
const JAHR = /(?<!\d)(?:18|19|20)\d\d(?!\d)/;

/**
 * Two to 41 characters that begin with a capital or a digit.
 */
const text: Form = wie(/^[\p{Lu}\d].{1,40}$/u);
/**
 * Years of four digits compare as strings in the same order as numbers, so 2027 is refused while
 * heute lies in 2026.
 */
const jahr: Form = (wert, heute) => JAHR.test(wert) && wert <= heute.slice(0, 4);

/**
 * The words of an insurer take away 8, more than the 6 that the name of the paper gives, so a
 * policy that mentions it gets 6 - 8 = -2 from the two. The ranges of the fields are in the units
 * that lesen writes, metres, tonnes and kW, and the power is that of all engines together.
 */
export const BOOTSSCHEIN: Art = {
  name: 'Internationaler Bootsschein',
  gehoertZu: 'fahrzeug',
  welt: 'wasser',
  erkennung: [
    [/bootsschein/, 6],
    [/international certificate of pleasure craft|certificate for pleasure craft/, 3],
    [/dmyv|deutscher motoryachtverband|deutscher segler/, 1],
    [/beschreibung des fahrzeugs/, 2],
    [/description of craft/, 2],
    [/adac sportschifffahrt/, 2],
    // An insurer names it among other things.
    [/versicherungs(?:nehmer|schein|summe)|\bpolice\b/, -8],
  ],
  angaben: [
    angabe('bootsname', 'Bootsname', 'text', '', text),
    angabe('heimathafen', 'Heimathafen', 'text', '', name),
    angabe('marke', 'Hersteller', 'text', '', text),
    angabe('baujahr', 'Baujahr des Boots', 'zahl', '', jahr),
    angabe('typ', 'Fahrzeugtyp', 'text', '', text),
    angabe('hin', 'Bau-Nr. (Rumpfnummer)', 'text', '', wie(/^(?=.*\d)[A-Z\d/-]{3,20}$/)),
    angabe('baumaterial', 'Baumaterial', 'text', '', text),
    angabe('laenge', 'Länge über alles (m)', 'zahl', '', zwischen(1.5, 80)),
    angabe('breite', 'Breite (m)', 'zahl', '', zwischen(0.4, 15)),
    angabe('tiefgang', 'Tiefgang (m)', 'zahl', '', zwischen(0.1, 8)),
    angabe('durchfahrtshoehe', 'Höhe über Wasserlinie (m)', 'zahl', '', zwischen(0.3, 60)),
    angabe('verdraengung', 'Verdrängung (t)', 'zahl', '', zwischen(0.05, 500)),
    angabe('motorAnzahl', 'Anzahl der Motoren', 'zahl', '', zwischen(0, 6)),
    angabe('motorFabrikat', 'Motor: Fabrikat', 'text', '', text),
    angabe('motorNummer', 'Motor: Nummer(n)', 'text', '', wie(/\d{3}/)),
    angabe('motorBaujahr', 'Motor: Baujahr', 'zahl', '', jahr),
    angabe('leistung', 'Leistung laut Schein (kW, alle Motoren)', 'zahl', '', zwischen(0.5, 3000)),
    angabe('einbauart', 'Motor: Einbau', 'text', '', text),
    angabe('nummer', 'Bootsscheinnummer (mit Kennbuchstabe M, S oder A)'),
    angabe('aussteller', 'Ausgebende Organisation (DMYV, DSV, ADAC)'),
    angabe('ausgestelltAm', 'Ausgestellt am', 'datum', '', tag({ zurueck: 40 })),
    angabe('gueltigBis', 'Gültig bis', 'datum', '', tag({ zurueck: 40, voraus: 5 })),
  ],
  lesen,
};

/**
 * Collects the finds first and converts them afterwards, since the year and the day of issue can
 * only be judged with the whole page known.
 */
function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const reihen = reihenVon(seite);
  const imKasten = imFormular(reihen, SCHILDER, passt, { aufLinien: true });
  // At the end of the paper the days stand behind their captions, whatever the boxes above do.
  const tage = nebenSchild(reihen, SCHILDER, passt).filter(({ rolle }) => TAGE.includes(rolle));
  // A day found beside its caption replaces the find from the boxes for the same role. The days go
  // to the end of the list, so they never stand before a find from the boxes when a year looks for
  // what precedes it.
  const funde = [
    ...imKasten.filter(({ rolle }) => !tage.some((tag) => tag.rolle === rolle)),
    ...tage,
  ];
  // Once the boat has its year under Jahr, a further Baujahr can only be that of the engine.
  const bootHatJahr = funde.some(({ rolle }) => rolle === 'baujahr');
  const motorVorher = (i: number) => funde.slice(0, i).some(({ rolle }) => MOTOR.includes(rolle));
  const laeuftAb = /g[üu]ltig|valid/i.test(seitenText(seite));
  // Days in the form 2028-03-01 sort as text in the order of time, so the first after reversing is
  // the latest. Entries without a valid iso drop out, and a page without days leaves it undefined.
  const [letzterTag] = datenInText(seitenText(seite), 'ausgestellt', heute)
    .flatMap(({ iso }) => iso ?? [])
    .sort()
    .reverse();
  for (const [i, { rolle, text: gelesen, konf }] of funde.entries()) {
    // An empty value adds nothing, so each branch may pass on '' where it could not read a part.
    const eintragen = (feld: string, wert: string, hinweis = '') => {
      if (wert) einsKandidat(felder, feld, kandidat(wert, konf, 'beschriftung', true, hinweis));
    };
    const wert = saeubern(gelesen);
    const zahl = String(meterWert(wert) ?? '');
    if (METER.includes(rolle)) eintragen(rolle, zahl, 'Maß in Metern.');
    else if (rolle === TONNEN) eintragen(rolle, zahl, 'Gewicht in Tonnen.');
    else if (rolle === 'irgendeinBaujahr') {
      // Three outcomes: the engine, if the boat has a year or an engine stands next to it; the
      // boat with a doubt, if an engine was found anywhere before; otherwise simply the boat.
      const einJahr = kandidat(JAHR.exec(wert)?.[0] ?? '', konf, 'beschriftung');
      if (bootHatJahr || hinterMotor(funde, i)) einsKandidat(felder, 'motorBaujahr', einJahr);
      else
        einsKandidat(felder, 'baujahr', motorVorher(i) ? zuPruefen(einJahr, VOM_MOTOR) : einJahr);
    } else if (JAHRE.includes(rolle)) eintragen(rolle, JAHR.exec(wert)?.[0] ?? '');
    else if (rolle === 'anzahlFabrikat') {
      // „2 NORDKRAFT“ gives the count 2 and the make Nordkraft. Without a leading count the whole
      // text is the make and the count stays empty.
      const [, anzahl = '', fabrikat = wert] = /^(\d{1,2})\s+(.+)/.exec(wert) ?? [];
      eintragen('motorAnzahl', anzahl, 'Aus „Anzahl/Fabrikat“.');
      eintragen('motorFabrikat', schreibweise(fabrikat));
    } else if (rolle === 'motorNummer') {
      const nummern = motornummern(wert, seite);
      eintragen(rolle, nummern.join(', '), nummern.length > 1 ? 'Eine Nummer je Motor.' : '');
    } else if (rolle === 'leistung') {
      eintragen(rolle, zahl, JE_SCHEIN);
      // What follows the number and its unit tells how the engine is built in: „220 Innenborder“
      // leaves Innenborder, and „220 kW“ leaves nothing.
      eintragen('einbauart', wert.replace(/^[\d., ]+(?:kW)?\s*/, ''));
    } else if (TAGE.includes(rolle)) {
      const art = rolle === 'gueltigBis' ? 'ablauf' : 'ausgestellt';
      const tag = datumKandidat(wert, konf, 'beschriftung', art, heute);
      // If the paper speaks of validity and no later day stands on it, the supposed day of issue
      // may really be the end. With an issue in 2023 and an end in 2028 the latest day is the end,
      // and the issue keeps no doubt.
      const fraglich = tag && rolle === 'ausgestelltAm' && laeuftAb && tag.wert === letzterTag;
      einsKandidat(felder, rolle, fraglich ? zuPruefen(tag, ABLAUF) : tag);
    } else if (rolle === 'hin') eintragen(rolle, wert.replaceAll(' ', ''));
    else eintragen(rolle, NAMEN.includes(rolle) ? schreibweise(wert) : wert);
  }
  einsKandidat(felder, 'nummer', scheinnummer(seite));
  // The first of the three abbreviations in the text wins and gets a fixed konf, as the joined
  // text has none. Only without one is a line taken that looks like the name of a club.
  const verband = /\b(?:adac|dmyv|dsv)\b/i.exec(seitenText(seite))?.[0].toUpperCase();
  const herausgeber = seite.zeilen.find(({ text: zeile }) => VEREIN.test(zeile));
  if (verband) einsKandidat(felder, 'aussteller', kandidat(verband, 80, 'muster'));
  else if (herausgeber) {
    const { text: zeile, konf } = herausgeber;
    einsKandidat(felder, 'aussteller', kandidat(saeubern(zeile), konf, 'muster'));
  }
  return felder;
}

/** Its neighbour to the left, or else the caption above it, is one of the engine. */
function hinterMotor(funde: readonly Fund[], i: number): boolean {
  const fund = funde[i];
  if (!fund) return false;
  const links = funde[i - 1];
  // Two finds share a row when their middles lie less than half the height of the year apart. The
  // one before in the list may also be the end of the row above.
  const inReihe = links && Math.abs(mitteY(links) - mitteY(fund)) < hoeheVon(fund) / 2;
  // Without a neighbour in the row the nearest earlier find with about the same left edge counts,
  // at most one height apart. In „Hersteller: HALLUND     Motor-Nr.: 12345“ with Baujahr below,
  // that is the maker of the boat, not the engine.
  const davor = inReihe
    ? links
    : funde.slice(0, i).findLast(({ b }) => Math.abs(b.x0 - fund.b.x0) < hoeheVon(fund));
  return davor !== undefined && MOTOR.includes(davor.rolle);
}

/** It says so itself, in a line of its own. */
const VEREIN = /^\p{Lu}[^\d:]*(?:verband|bund|club)[^\d:]*$/iu;
const VOM_MOTOR = 'Das kann auch das Baujahr des Motors sein.';
const ABLAUF = 'Das kann auch der Tag sein, an dem der Schein abläuft.';
const JE_SCHEIN =
  'Steht auf dem Schein einmal für alle Motoren. Drovalin teilt sie beim Anlegen auf die Motoren auf.';

/**
 * Tells whether a text may be the value of a role. The number rules decide at once; the text roles
 * fall through to the last line, which also refuses captions.
 */
function passt(rolle: string, text: string): boolean {
  if (METER.includes(rolle)) return /^\d+(?:[.,]\d+)? ?m?$/i.test(text);
  if (rolle === TONNEN) return /^\d+(?:[.,]\d+)? ?(?:t|kg)?$/i.test(text);
  if (rolle === 'leistung') return /^\d+(?:[.,]\d+)?(?! ?(?:m|t|kg)\b)/i.test(text);
  // A count with a make behind it does not pass here; that form belongs to anzahlFabrikat.
  if (rolle === 'motorAnzahl') return /^\d$/.test(text);
  if (JAHRE.includes(rolle)) return JAHR.test(text);
  if (TAGE.includes(rolle)) return /^\d/.test(text);
  if (rolle === 'baumaterial' && !/^\p{L}{2}/u.test(text)) return false;
  if (NAMEN.includes(rolle) && !/\p{L}{2}/u.test(text)) return false;
  // A single character counts only if it is a digit.
  return (text.length > 1 || /\d/.test(text)) && !enthaeltSchild(text);
}

/** The field was left empty, and this is what the next one is called. */
function enthaeltSchild(text: string): boolean {
  // The matcher takes words with a place and a konf. Here just the wording matters, so all get the
  // same empty box.
  const woerter = text.split(' ').map((t) => ({ t, konf: 0, b: NIRGENDS }));
  // Three letters on both sides of a stroke are taken as a caption in two languages, while short
  // forms such as A/B are not.
  const zweisprachig = /\p{L}{3} ?\/ ?\p{L}{3}/u.test(text);
  // Each word is tried as a beginning, so a caption in the middle of the text is found too.
  return zweisprachig || woerter.some((_, i) => SCHILDER(woerter, i) !== null);
}

const NIRGENDS = { x0: 0, y0: 0, x1: 0, y1: 0 };

/** They can go on in the row below. */
function motornummern(wert: string, { zeilen }: Seite): string[] {
  const i = zeilen.findIndex(({ text: zeile }) => zeile.includes(wert));
  // Takes numbers of five to nine digits that touch no letter and no hyphen, so 12345-M in the
  // next row is not an engine. „1234567, 1234568“ followed by a row „1234569“ gives three.
  const nummern = `${wert} ${zeilen[i + 1]?.text ?? ''}`.match(/(?<![\w-])\d{5,9}(?![\w-])/g);
  // Repeated numbers count once, and at most six are kept, as many as the field for the count
  // allows. A value that does not begin with a digit is returned whole.
  return nummern && /^\d/.test(wert) ? [...new Set(nummern)].slice(0, 6) : [wert];
}

/**
 * Tries three forms from the surest to the weakest: a number behind Nr., digits with the letter
 * behind them anywhere on the page, and the letter in front. The first that matches ends the
 * search.
 */
function scheinnummer(seite: Seite): Kandidat | null {
  const genannte = ersterTreffer(
    seite.zeilen,
    /\bNr\.? ?:? ?((?:[A-Z] )?\d[\d ]{2,8}\d ?- ?[MSA])\b/,
  );
  if (genannte) {
    const [, gedruckt = ''] = genannte.teile;
    // Blanks around the hyphen go, so „12345 - M“ becomes 12345-M.
    return kandidat(gedruckt.replace(/ ?- ?/, '-'), genannte.zeile.konf, 'beschriftung');
  }
  // This runs over the joined text and not over one line, hence the fixed konf of 85.
  const [, ziffern, buchstabe] = /(?<!\d)(\d{4,8}) ?- ?([MSA])\b/.exec(seitenText(seite)) ?? [];
  if (ziffern) return kandidat(`${ziffern}-${buchstabe}`, 85, 'muster');
  // A letter before digits is a loose pattern, so just lines that speak of the certificate or a
  // number are searched, and the result always carries a hint.
  const treffer = ersterTreffer(
    seite.zeilen.filter(({ text: zeile }) => /bootsschein|nr|nummer/i.test(zeile)),
    /\b[MSA] ?-? ?\d{4,8}\b/,
  );
  if (!treffer) return null;
  const nummer = treffer.teile[0].replaceAll(' ', '');
  return kandidat(nummer, treffer.zeile.konf, 'muster', true, 'Bitte prüfen.');
}
