import {
  datumKandidat,
  einsKandidat,
  type Kandidat,
  type Kandidaten,
  kandidat,
} from '../kandidat.ts';
import { schreibweise } from '../namen.ts';
import { imFormular, wortlaut } from '../schilder.ts';
import { type Seite, seitenText } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { meterWert } from '../zahlen.ts';
import { reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext } from './art.ts';
import { type Form, name, tag, wie, zwischen } from './formen.ts';
import { ersterTreffer } from './lesehilfen.ts';

const SCHILDER = wortlaut({
  bootsname: 'Bootsname, Name des Bootes, Name des Fahrzeugs, Schiffsname',
  heimathafen: 'Heimathafen, Liegeplatz',
  marke: 'Hersteller, Bauwerft, Werft',
  baujahr: 'Jahr',
  // Of the boat, or of the engine where the boat's is called another thing.
  irgendeinBaujahr: 'Baujahr',
  typ: 'Fahrzeugtyp, Typ, Bootstyp, Bootsart, Modell',
  hin: 'Bau-Nr, Baunummer, Rumpfnummer, HIN, CIN',
  baumaterial: 'Baumaterial, Material, Rumpfmaterial, Werkstoff',
  laenge: 'Länge ü. a., Länge über alles, Länge',
  breite: 'Breite, Breite über alles',
  tiefgang: 'Tiefgang',
  durchfahrtshoehe: 'Höhe über Wasserlinie, Höhe über Wasser, Durchfahrtshöhe',
  verdraengung: 'Verdrängung, Gewicht',
  motorAnzahl: 'Motor: Anzahl, Anzahl der Motoren, Anzahl Motoren',
  anzahlFabrikat: 'Anzahl/Fabrikat',
  motorFabrikat: 'Motor: Fabrikat, Fabrikat, Motorhersteller',
  motorNummer: 'Motor-Nr, Motor: Nummer, Motornummer',
  motorBaujahr: 'Motor: Baujahr, Baujahr Motor',
  leistung: 'kW, Leistung, Motorleistung, Leistung in kW',
  einbauart: 'Einbau, Einbauart',
  ausgestelltAm: 'Ausgestellt am, Ausstellungsdatum',
  gueltigBis: 'Gültig bis',
  '':
    'Eigner, Eigentümer, Anschrift, Flagge, Segelfläche, Rufzeichen, Kennzeichen, ' +
    'Werft und Typ, Hersteller und Typ',
});

const METER = ['laenge', 'breite', 'tiefgang', 'durchfahrtshoehe'];
const TONNEN = 'verdraengung';
const JAHRE = ['baujahr', 'motorBaujahr', 'irgendeinBaujahr'];
const NAMEN = ['bootsname', 'heimathafen', 'marke', 'motorFabrikat'];
const JAHR = /(?<!\d)(?:18|19|20)\d\d(?!\d)/;

const text: Form = wie(/^[\p{Lu}\d].{1,40}$/u);
const jahr: Form = (wert, heute) => JAHR.test(wert) && wert <= heute.slice(0, 4);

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

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const funde = imFormular(reihenVon(seite), SCHILDER, passt, { aufLinien: true });
  const bootHatJahr = funde.some(({ rolle }) => rolle === 'baujahr');
  for (const { rolle, text: gelesen, konf } of funde) {
    const eintragen = (feld: string, wert: string, hinweis = '') => {
      if (wert) einsKandidat(felder, feld, kandidat(wert, konf, 'beschriftung', true, hinweis));
    };
    const wert = saeubern(gelesen);
    const zahl = String(meterWert(wert) ?? '');
    if (METER.includes(rolle)) eintragen(rolle, zahl, 'Maß in Metern.');
    else if (rolle === TONNEN) eintragen(rolle, zahl, 'Gewicht in Tonnen.');
    else if (rolle === 'irgendeinBaujahr') {
      eintragen(bootHatJahr ? 'motorBaujahr' : 'baujahr', JAHR.exec(wert)?.[0] ?? '');
    } else if (JAHRE.includes(rolle)) eintragen(rolle, JAHR.exec(wert)?.[0] ?? '');
    else if (rolle === 'anzahlFabrikat') {
      const [, anzahl = '', fabrikat = wert] = /^(\d{1,2})\s+(.+)/.exec(wert) ?? [];
      eintragen('motorAnzahl', anzahl, 'Aus „Anzahl/Fabrikat“.');
      eintragen('motorFabrikat', schreibweise(fabrikat));
    } else if (rolle === 'motorNummer') {
      const nummern = motornummern(wert, seite);
      eintragen(rolle, nummern.join(', '), nummern.length > 1 ? 'Eine Nummer je Motor.' : '');
    } else if (rolle === 'leistung') {
      eintragen(rolle, zahl, JE_SCHEIN);
      eintragen('einbauart', wert.replace(/^[\d., ]+(?:kW)?\s*/, ''));
    } else if (rolle === 'ausgestelltAm' || rolle === 'gueltigBis') {
      const art = rolle === 'gueltigBis' ? 'ablauf' : 'ausgestellt';
      einsKandidat(felder, rolle, datumKandidat(wert, konf, 'beschriftung', art, heute));
    } else if (rolle === 'hin') eintragen(rolle, wert.replaceAll(' ', ''));
    else eintragen(rolle, NAMEN.includes(rolle) ? schreibweise(wert) : wert);
  }
  einsKandidat(felder, 'nummer', scheinnummer(seite));
  const verband = /\b(?:adac|dmyv|dsv)\b/i.exec(seitenText(seite))?.[0].toUpperCase();
  const herausgeber = seite.zeilen.find(({ text: zeile }) => VEREIN.test(zeile));
  if (verband) einsKandidat(felder, 'aussteller', kandidat(verband, 80, 'muster'));
  else if (herausgeber) {
    const { text: zeile, konf } = herausgeber;
    einsKandidat(felder, 'aussteller', kandidat(saeubern(zeile), konf, 'muster'));
  }
  return felder;
}

/** It says so itself, in a line of its own. */
const VEREIN = /^\p{Lu}[^\d:]*(?:verband|bund|club)[^\d:]*$/iu;
const JE_SCHEIN =
  'Steht auf dem Schein einmal für alle Motoren. Drovalin teilt sie beim Anlegen auf die Motoren auf.';

function passt(rolle: string, text: string): boolean {
  if ([...METER, TONNEN, 'leistung', 'motorAnzahl'].includes(rolle)) return /^\d/.test(text);
  if (JAHRE.includes(rolle)) return JAHR.test(text);
  return text.length > 1 || /\d/.test(text);
}

/** They can go on in the row below. */
function motornummern(wert: string, { zeilen }: Seite): string[] {
  const i = zeilen.findIndex(({ text: zeile }) => zeile.includes(wert));
  const nummern = `${wert} ${zeilen[i + 1]?.text ?? ''}`.match(/(?<![\w-])\d{5,9}(?![\w-])/g);
  return nummern ? [...new Set(nummern)].slice(0, 6) : [wert];
}

function scheinnummer(seite: Seite): Kandidat | null {
  const genannte = ersterTreffer(
    seite.zeilen,
    /\bNr\.? ?:? ?((?:[A-Z] )?\d[\d ]{2,8}\d ?- ?[MSA])\b/,
  );
  if (genannte) {
    const [, gedruckt = ''] = genannte.teile;
    return kandidat(gedruckt.replace(/ ?- ?/, '-'), genannte.zeile.konf, 'beschriftung');
  }
  const [, ziffern, buchstabe] = /(?<!\d)(\d{4,8}) ?- ?([MSA])\b/.exec(seitenText(seite)) ?? [];
  if (ziffern) return kandidat(`${ziffern}-${buchstabe}`, 85, 'muster');
  const treffer = ersterTreffer(
    seite.zeilen.filter(({ text: zeile }) => /bootsschein|nr|nummer/i.test(zeile)),
    /\b[MSA] ?-? ?\d{4,8}\b/,
  );
  if (!treffer) return null;
  const nummer = treffer.teile[0].replaceAll(' ', '');
  return kandidat(nummer, treffer.zeile.konf, 'muster', true, 'Bitte prüfen.');
}
