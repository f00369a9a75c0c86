import { einsKandidat, type Kandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { schreibweise } from '../namen.ts';
import { type Seite, seitenText } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { meterWert } from '../zahlen.ts';
import { type Art, angabe, type Kontext } from './art.ts';
import { alsDatum, ersterTreffer } from './lesehilfen.ts';

/** The captions by role. What may stand between a caption and its value belongs to the caption. */
const IBS_LABEL = {
  bootsname: /bootsname\s*:?/gi,
  heimathafen: /heimath[aä]fen\s*:?/gi,
  marke: /hersteller\s*:?/gi,
  baujahr: /(?<![a-zäöüß])jahr\s*:/gi,
  durchfahrtshoehe: /h[öo]he\s+[üu]ber\s+wasserlinie\s*:?/gi,
  tiefgang: /tiefgang\s*:?/gi,
  laenge: /l[äa]nge\s+[üu]\s*\.?\s*a\b\s*\.?\s*:?/gi,
  breite: /breite\s*:?/gi,
  typ: /fahrzeugtyp\s*:?/gi,
  verdraengung: /verdr[äa]ngung\s*:?/gi,
  hin: /bau\s*-?\s*nr\s*\.?\s*:?/gi,
  baumaterial: /baumaterial\s*:?/gi,
  motorAnzahlFabrikat: /anzahl\s*\/\s*fabrikat\s*:?/gi,
  motorBaujahr: /bau\s*jahr\s*:/gi,
  motorNummer: /motor\s*-?\s*nr\s*\.?\s*:?/gi,
  leistung: /(?<![a-zäöüß])kw\s*:/gi,
  ausgestelltAm: /ausgestellt\s+am\s*:?/gi,
  gueltigBis: /g[üu]ltig\s+bis\s*:?/gi,
};

type Label = keyof typeof IBS_LABEL;
type Angabe = {
  readonly text: string;
  readonly konf: number;
  /** The text of the row below. */
  readonly naechste: string;
};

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
  ],
  angaben: [
    angabe('bootsname', 'Bootsname'),
    angabe('heimathafen', 'Heimathafen'),
    angabe('marke', 'Hersteller'),
    angabe('baujahr', 'Baujahr des Boots', 'zahl'),
    angabe('typ', 'Fahrzeugtyp'),
    angabe('hin', 'Bau-Nr. (Rumpfnummer)'),
    angabe('baumaterial', 'Baumaterial'),
    angabe('laenge', 'Länge über alles (m)', 'zahl'),
    angabe('breite', 'Breite (m)', 'zahl'),
    angabe('tiefgang', 'Tiefgang (m)', 'zahl'),
    angabe('durchfahrtshoehe', 'Höhe über Wasserlinie (m)', 'zahl'),
    angabe('verdraengung', 'Verdrängung (t)', 'zahl'),
    angabe('motorAnzahl', 'Anzahl der Motoren', 'zahl'),
    angabe('motorFabrikat', 'Motor: Fabrikat'),
    angabe('motorNummer', 'Motor: Nummer(n)'),
    angabe('motorBaujahr', 'Motor: Baujahr', 'zahl'),
    angabe('leistung', 'Leistung laut Schein (kW, alle Motoren)', 'zahl'),
    angabe('einbauart', 'Motor: Einbau'),
    angabe('nummer', 'Bootsscheinnummer (mit Kennbuchstabe M, S oder A)'),
    angabe('aussteller', 'Ausgebende Organisation (DMYV, DSV, ADAC)'),
    angabe('ausgestelltAm', 'Ausgestellt am', 'datum'),
    angabe('gueltigBis', 'Gültig bis', 'datum'),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const angaben = beschriftungen(seite, IBS_LABEL);
  const eintragen = (rolle: string, label: Label, wert: string, hinweis = '') => {
    const { konf } = angaben[label] ?? { konf: 0 };
    if (wert) einsKandidat(felder, rolle, kandidat(wert, konf, 'beschriftung', true, hinweis));
  };
  const text = (label: Label) => saeubern(angaben[label]?.text);
  const mass = (label: Label) => String(meterWert(text(label)) ?? '');
  const jahr = (label: Label) => /\b(?:18|19|20)\d\d\b/.exec(text(label))?.[0] ?? '';

  for (const label of ['bootsname', 'heimathafen', 'marke'] as const) {
    eintragen(label, label, schreibweise(text(label)));
  }
  eintragen('typ', 'typ', text('typ'));
  eintragen('hin', 'hin', text('hin').replaceAll(' ', ''));
  eintragen('baumaterial', 'baumaterial', text('baumaterial'));
  eintragen('baujahr', 'baujahr', jahr('baujahr'));
  for (const label of ['laenge', 'breite', 'tiefgang', 'durchfahrtshoehe'] as const) {
    eintragen(label, label, mass(label), 'Maß in Metern.');
  }
  eintragen('verdraengung', 'verdraengung', mass('verdraengung'), 'Gewicht in Tonnen.');

  const [, anzahl = '', fabrikat = text('motorAnzahlFabrikat')] =
    /^(\d{1,2})\s+(.+)/.exec(text('motorAnzahlFabrikat')) ?? [];
  eintragen('motorAnzahl', 'motorAnzahlFabrikat', anzahl, 'Aus „Anzahl/Fabrikat“.');
  eintragen('motorFabrikat', 'motorAnzahlFabrikat', schreibweise(fabrikat));
  eintragen('motorBaujahr', 'motorBaujahr', jahr('motorBaujahr'));
  const nummern = motornummern(angaben.motorNummer);
  const jeMotor = nummern.length > 1 ? 'Eine Nummer je Motor.' : '';
  eintragen('motorNummer', 'motorNummer', nummern.join(', '), jeMotor);
  if (mass('leistung')) {
    eintragen(
      'leistung',
      'leistung',
      mass('leistung'),
      'Steht auf dem Schein einmal für alle Motoren. Drovalin teilt sie beim Anlegen auf die Motoren auf.',
    );
    eintragen('einbauart', 'leistung', text('leistung').replace(/^[\d., ]+/, ''));
  }

  einsKandidat(felder, 'nummer', scheinnummer(seite));
  const verband = /\b(?:adac|dmyv|dsv)\b/i.exec(seitenText(seite))?.[0].toUpperCase();
  if (verband) einsKandidat(felder, 'aussteller', kandidat(verband, 80, 'muster'));
  const { ausgestelltAm, gueltigBis } = angaben;
  const ausgestellt = alsDatum(ausgestelltAm, 'beschriftung', 'ausgestellt', heute);
  einsKandidat(felder, 'ausgestelltAm', ausgestellt);
  einsKandidat(felder, 'gueltigBis', alsDatum(gueltigBis, 'beschriftung', 'ablauf', heute));
  return felder;
}

/**
 * The values behind captions, each up to the next caption: two pairs can stand side by side in one
 * row. The first value of a role stays.
 */
function beschriftungen<L extends string>(
  { zeilen }: Seite,
  labels: Readonly<Record<L, RegExp>>,
): Partial<Record<L, Angabe>> {
  const werte: Partial<Record<L, Angabe>> = {};
  for (const [i, { text, konf }] of zeilen.entries()) {
    const treffer = (Object.keys(labels) as L[])
      .flatMap((rolle) =>
        [...text.matchAll(labels[rolle])].map((fund) => {
          return { rolle, ab: fund.index, ende: fund.index + fund[0].length };
        }),
      )
      .sort((a, b) => a.ab - b.ab);
    for (const [t, { rolle, ende }] of treffer.entries()) {
      const wert = text.slice(ende, treffer[t + 1]?.ab).replace(/^[\s:.,;\-–]+|[\s:.,;\-–]+$/g, '');
      if (wert) werte[rolle] ??= { text: wert, konf, naechste: zeilen[i + 1]?.text ?? '' };
    }
  }
  return werte;
}

/** They can go on in the row below. */
function motornummern(angabe: Angabe | undefined): string[] {
  if (!angabe) return [];
  const nummern = `${angabe.text} ${angabe.naechste}`.match(/\b\d{5,9}\b/g);
  return nummern ? [...new Set(nummern)].slice(0, 6) : [saeubern(angabe.text)];
}

function scheinnummer(seite: Seite): Kandidat | null {
  const [, ziffern, buchstabe] = /(?<!\d)(\d{4,8}) ?- ?([MSA])\b/.exec(seitenText(seite)) ?? [];
  if (ziffern) return kandidat(`${ziffern}-${buchstabe}`, 85, 'muster');
  const treffer = ersterTreffer(
    seite.zeilen.filter(({ text }) => /bootsschein|nr|nummer/i.test(text)),
    /\b[MSA] ?-? ?\d{4,8}\b/,
  );
  if (!treffer) return null;
  const nummer = treffer.teile[0].replaceAll(' ', '');
  return kandidat(nummer, treffer.zeile.konf, 'muster', true, 'Bitte prüfen.');
}
