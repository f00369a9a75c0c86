/** What the papers of a person print beside, below or above the same captions. */

import { type Datumsart, datenInText } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { ersteGrossgeschrieben, nameZeigen, nurName, ohneTitel } from '../namen.ts';
import { type Fund, imFormular, wortlaut } from '../schilder.ts';
import type { Wort } from '../seite.ts';
import { ohneLuecken } from '../texte.ts';
import type { Reihe } from '../zellen.ts';

const SCHILDER = wortlaut({
  nachname: 'Name, Nachname, Familienname, Zuname',
  vorname: 'Vorname, Vornamen, Vorname(n), Rufname',
  ganzerName:
    'Vor- und Zuname, Vor- und Nachname, Herr/Frau, Herr, Frau, Inhaber, Name des Inhabers',
  umgekehrterName: 'Name und Vorname, Name Vorname, Nachname Vorname',
  geburtsdatum: 'Geburtsdatum, Geburtstag, geboren am, geb. am, geboren, geb.',
  geburtsort: 'Geburtsort, geboren in, in',
  landUndOrt: 'Geburtsland und -ort',
  geburt: 'Geburtsdatum und -ort, Geburtsdatum -ort, Geburtsdatum und Geburtsort',
  ausgestelltAm:
    'Ausgestellt am, Ausstellungsdatum, Ausstellungstag, Datum der Ausstellung, Ausfertigung, ' +
    'Datum der Ausfertigung, Ausgefertigt am, Erteilt am, Ort und Datum der Ausstellung, ' +
    'Ort und Datum, Ausgestellt, Ausstellung, Datum',
  gueltigBis: 'Gültig bis, Gültig bis einschließlich, Ablaufdatum',
  aussteller:
    'Behörde, Ausstellungsbehörde, Ausstellende Behörde, Aussteller, Ausgestellt von, ' +
    'Ausgestellt durch, Erteilt durch',
  nummer:
    'Nr, Nummer, Pass-Nr, Ausweis-Nr, Ausweisnummer, Zeugnis-Nr, Zeugnisnummer, Patent Nr, ' +
    'Führerschein Nr, Führerscheinnummer, Listen-Nr, Zertifikatsnummer, Zertifikat Nr, ' +
    'Dokumentnummer, Schein-Nr, Registriernummer',
  klassen: 'der Klasse, Klasse, Klassen, Kategorie, Kategorien',
  '':
    'Geburtsname, Staatsangehörigkeit, Anschrift, Wohnort, Wohnhaft in, Größe, Augenfarbe, ' +
    'Geschlecht, Typ, Kode, Unterschrift, Ordens- oder Künstlername',
});

const DATEN: Readonly<Record<string, Datumsart>> = {
  geburtsdatum: 'geburt',
  geburt: 'geburt',
  gueltigBis: 'ablauf',
  ausgestelltAm: 'ausgestellt',
};

/** The offices that issue papers say themselves what they are. */
const AMT =
  /(?<!\p{L})(?:(?:Hanse|Landeshaupt)?stadt|Landkreis|Kreis|Landratsamt|Prüfungsausschuss|Fachstelle|Wasser\p{L}*amt)(?: (?:für )?\p{Lu}[\p{L}-]+){1,3}$/iu;

/** No value says what paper it stands on, nor in English or French what it is. */
const VORDRUCK =
  /führerschein|ausweis|reisepass|zeugnis|republik|erlaubnis|\b(?:surname|(?:given|other|first) names?|pr[eé]noms?|holder|(?:date|place) of|issued?|authority|autorité|nationality|certificate)\b/i;

/** So little counts what may belong to something else. */
const UNGEWISS = 55;

/** Two names can stand below the caption: the present one first, after an „[a]“. */
const GEBURTSNAME = /^(?:[[({]\s*[^a\s]\s*[\])}]|GEB(?:\.|\s))/i;
const MARKE = /^(?:[[({]?\s*[a1]\s*[\])}]\s*|[[({]?a (?=\p{Lu}{2}))/iu;

export function personenfelder(reihen: readonly Reihe[], heute: string): Kandidaten {
  const felder: Kandidaten = {};
  const funde = imFormular(reihen, SCHILDER, passt, { aufLinien: true });
  const hatVornamen = funde.some(({ rolle }) => rolle === 'vorname');
  for (const fund of funde) {
    const { rolle, text, konf } = zweizeilig(fund);
    const eintragen = (feld: string, wert: string, warum = '') => {
      if (wert) einsKandidat(felder, feld, kandidat(wert, konf, 'beschriftung', !warum, warum));
    };
    const art = DATEN[rolle];
    if (art) {
      const feld = rolle === 'geburt' ? 'geburtsdatum' : rolle;
      einsKandidat(felder, feld, datumKandidat(text, konf, 'beschriftung', art, heute));
      if (art === 'geburt') eintragen('geburtsort', ortBeimDatum(text));
    } else if (/name$/i.test(rolle)) {
      const { vorname, nachname, gewiss } = namenAus(rolle, text.replace(MARKE, ''), hatVornamen);
      const warum = gewiss ? '' : 'Vor- und Nachname stehen zusammen. Bitte prüfen.';
      eintragen('vorname', nameZeigen(vorname), warum);
      eintragen('nachname', nameZeigen(nachname), warum);
    } else if (rolle === 'nummer' || rolle === 'klassen') eintragen(rolle, ohneLuecken(text));
    else if (rolle === 'geburtsort' || rolle === 'aussteller') eintragen(rolle, ortZeigen(text));
    else if (rolle === 'landUndOrt')
      eintragen('geburtsort', ortZeigen(text.split('/').at(-1) ?? ''));
    else eintragen(rolle, nameZeigen(text));
  }
  for (const { text, konf } of reihen.flat()) {
    const [amt] = AMT.exec(text) ?? [];
    if (amt) einsKandidat(felder, 'aussteller', kandidat(nameZeigen(amt), konf, 'beschriftung'));
    const gelesen = datumKandidat(ortUndDatum(text), konf, 'beschriftung', 'ausgestellt', heute);
    einsKandidat(felder, 'ausgestelltAm', gelesen);
  }
  return felder;
}

/** A name, a place or an office that may go on in the next line, with that line and a doubt. */
export function zweizeilig(fund: Fund): Fund {
  const { rolle, text, konf, weiter } = fund;
  const kannWeitergehen =
    /^(?:nachname|vorname|geburtsort|aussteller)$/.test(rolle) &&
    /^[\p{L}\p{M}.()/ -]{2,}$/u.test(weiter) &&
    !GEBURTSNAME.test(weiter);
  return kannWeitergehen
    ? { ...fund, text: `${text} ${weiter}`, konf: Math.min(UNGEWISS, konf) }
    : fund;
}

type Namen = {
  readonly vorname?: string;
  readonly nachname?: string;
  /** Something says where the one ends and the other begins. */
  readonly gewiss: boolean;
};

const VON = /^(?:von|vom|van|de|der|zu|zur)$/i;

/** Names that stand in one run are only told apart by what their caption says, or a „von“. */
function namenAus(rolle: string, text: string, hatVornamen: boolean): Namen {
  if (rolle === 'vorname') return { vorname: text, gewiss: true };
  // „Frau Leonie Achterberg, geb. Stadler“
  const heutiger = text.replace(/[\s,]+(?:geb\.?|geborene[nr]?)(?:\s.*)?$/i, '');
  const [erster = '', zweiter = ''] = ohneTitel(heutiger).split(',');
  const woerter = nurName(erster).split(' ');
  const einNachname = woerter.length < 2 || VON.test(woerter[0] ?? '');
  // Behind the name of „Herr Jens Rohloff, Krakow am See“ something else begins.
  if (nurName(zweiter) && (einNachname || rolle !== 'ganzerName')) {
    const gewiss = rolle === 'umgekehrterName' || (rolle === 'nachname' && einNachname);
    return { nachname: erster, vorname: zweiter, gewiss };
  }
  if (rolle === 'umgekehrterName' && !einNachname) {
    return { nachname: woerter[0], vorname: woerter.slice(1).join(' '), gewiss: false };
  }
  // Where a paper has no caption for the given names, its „Name“ can hold them too.
  const beide = rolle === 'nachname' && !hatVornamen && woerter.length > 1;
  if (rolle !== 'ganzerName' && !beide) return { nachname: erster, gewiss: true };
  const von = woerter.findIndex((wort) => VON.test(wort));
  const ab = von < 0 ? woerter.length - 1 : von;
  return {
    vorname: woerter.slice(0, ab).join(' '),
    nachname: woerter.slice(ab).join(' '),
    gewiss: !beide && (von > 0 || woerter.length === 2),
  };
}

export function istPersonenschild(woerter: readonly Wort[], ab: number): boolean {
  return SCHILDER(woerter, ab) !== null;
}

function passt(rolle: string, text: string): boolean {
  if (DATEN[rolle]) {
    return datenInText(text).length === 1 && /^\d/.test(ortUndDatum(text) || text);
  }
  if (rolle === 'nummer')
    return /\d{2}/.test(text) && text.length <= 25 && !datenInText(text).length;
  if (rolle === 'klassen') return /^[A-Z\d][A-Z\d, /]{0,30}$/.test(text);
  return istWort(text) && !GEBURTSNAME.test(text);
}

export function istWort(text: string): boolean {
  return /\p{L}{2}/u.test(text) && !/\d/.test(text) && !VORDRUCK.test(text);
}

/** The date of „Northeim, den 30.05.1967“: on that day the paper was written. */
export function ortUndDatum(text: string): string {
  return /^\p{Lu}[\p{L} ()-]+, ?(?:den )?(\d.*)$/u.exec(text)?.[1] ?? '';
}

/** „12.08.1974 Göttingen“, „11.02.1949 in Einbeck“ */
export function ortBeimDatum(text: string): string {
  const [datum] = datenInText(text);
  const [, ort = ''] = text.split(datum?.roh ?? text);
  return ortZeigen(ort.replace(/^[\s,.]*(?:(?:in|zu) )?/, ''));
}

/** As `nameZeigen`, with the point of „Hann. Münden“. */
function ortZeigen(text: string): string {
  // „WOLFENBÜTTEL, D“
  const [vorKomma = ''] = text.split(',');
  const ort = vorKomma
    // Where it is no abbreviation, a point belongs to the printed ground.
    .replace(/(?<=\p{L}{5})\.(?= )|(?<= )\./gu, '')
    .replace(/^((?:Landeshaupt|Hanse)?stadt|(?:Land)?kreis|Gemeinde)-/i, '$1 ')
    .replace(/[^\p{L}\p{M}.()/ -]+/gu, ' ')
    .trim();
  if (ort.length < 3) return '';
  return /\p{Ll}/u.test(ort) ? ort : ersteGrossgeschrieben(ort);
}
