/** Whose document it is. Persons carry no identity of their own: it stands in their proofs. */

import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Nachweisfeld } from '../../../papiere/regeln/nachweise.ts';
import { datenInText, datumLesen, istIsoDatum } from './datum.ts';
import { nurName } from './namen.ts';
import { abstand, normal } from './texte.ts';

export type Identitaet = {
  nachname?: string;
  vorname?: string;
  /** As in 2026-03-09. */
  geburtsdatum?: string;
  geburtsort?: string;
};

export type Personenidentitaet = {
  readonly id: string;
  readonly name: string;
  readonly nachname: string;
  readonly vorname: string;
  readonly geburtsdatum: string;
};

/**
 * `gleich` is the same person without a doubt, `rueckfrage` a case for the user. Where a person was
 * expected, `erwartet` is she, and `andere` says that the document speaks against her.
 */
export type Zuordnung = {
  readonly art: 'gleich' | 'erwartet' | 'andere' | 'rueckfrage' | 'neu';
  readonly person: Personenidentitaet | null;
};

const DATUM_IM_TEXT = /\d{1,2}\s*[.,]\s*\d{1,2}\s*[.,]\s*\d{2,4}/g;
const NACHNAME = ['name', 'nachname', 'familienname'];
const VORNAME = ['vorname', 'vornamen'];
/** What many surnames have in common. */
const ZUSATZ = /^(?:vo[nm]|van|de[rnm]?|zu[rm]?|und|geb|geborene)$/;

/** The holder's identity by the meaning of the fields' labels, so from proofs of any kind. */
export function identitaetAus(felder: readonly Nachweisfeld[], werte: Rohwerte): Identitaet {
  const identitaet: Identitaet = {};
  for (const { key, label } of felder) {
    const wert = alsText(werte[key]);
    if (!wert) continue;
    const angaben = angabenAus(label, wert);
    for (const rolle of Object.keys(angaben) as (keyof Identitaet)[]) {
      identitaet[rolle] ||= angaben[rolle] ?? '';
    }
  }
  return identitaet;
}

export function istGeburtsfeld(label: string): { datum: boolean; ort: boolean } {
  const form = normal(label);
  return { datum: /geburts(datum|tag)/.test(form), ort: form.includes('geburtsort') };
}

export function istNamensfeld(label: string, rolle: string): boolean {
  const namen = { nachname: NACHNAME, vorname: VORNAME }[rolle];
  return namen?.includes(normal(label)) ?? false;
}

/** Whose document it is, among all persons; one of them may be expected, since her page led here. */
export function personZuordnen(
  neue: Identitaet,
  personen: readonly Personenidentitaet[],
  erwartetId?: string,
): Zuordnung {
  const passende = unterAllen(neue, personen);
  const erwartete = personen.find(({ id }) => id === erwartetId);
  if (!erwartete) return passende;
  if (sprichtDagegen(neue, erwartete)) return { art: 'andere', person: erwartete };
  if (passende.art !== 'gleich') return { art: 'erwartet', person: erwartete };
  return passende.person === erwartete ? passende : { ...passende, art: 'rueckfrage' };
}

/** Whether the name or the date of birth on a document is another than this person's. */
export function sprichtDagegen(neue: Identitaet, person: Personenidentitaet): boolean {
  const gesucht = merkmale(neue);
  const bekannt = merkmaleVon(person);
  const beideDaten = gesucht.geboren && bekannt.geboren;
  if (beideDaten && gesucht.geboren !== bekannt.geboren) return true;
  if (!gesucht.nachname && !gesucht.vorname) return false;
  // A paper with the given name alone says nothing about the other one.
  if (!gesucht.nachname && bekannt.vorname) return !vornamenGleich(gesucht, bekannt);
  // She may be called by a part of what her papers say.
  if (traegtNamen(neue, person)) return false;
  if (!person.nachname) return true;
  return !(
    namenGleich(gesucht, bekannt) ||
    namenNah(gesucht, bekannt) ||
    (beideDaten && vornamenGleich(gesucht, bekannt))
  );
}

function unterAllen(neue: Identitaet, personen: readonly Personenidentitaet[]): Zuordnung {
  const gesucht = merkmale(neue);
  const gleiche: Personenidentitaet[] = [];
  const aehnliche: Personenidentitaet[] = [];
  const gerufene: Personenidentitaet[] = [];
  for (const person of personen) {
    const bekannt = merkmaleVon(person);
    const beideDaten = gesucht.geboren && bekannt.geboren;
    if (beideDaten && gesucht.geboren !== bekannt.geboren) continue;
    if (namenGleich(gesucht, bekannt)) (beideDaten ? gleiche : aehnliche).push(person);
    // A misread surname, or that of a time before a wedding.
    else if (beideDaten && (namenNah(gesucht, bekannt) || vornamenGleich(gesucht, bekannt)))
      aehnliche.push(person);
    else if (traegtNamen(neue, person)) gerufene.push(person);
  }
  // Who is called by a part of the name raises no doubt about somebody whom all of it fits.
  const person = gleiche[0] ?? aehnliche[0] ?? gerufene[0] ?? null;
  if (!person) return { art: 'neu', person };
  const eindeutig = gleiche.length === 1 && !aehnliche.length;
  return { art: eindeutig ? 'gleich' : 'rueckfrage', person };
}

function angabenAus(label: string, wert: string): Identitaet {
  const { datum, ort } = istGeburtsfeld(label);
  if (datum) {
    const gelesen = istIsoDatum(wert) ? wert : datumLesen(wert, 'geburt')?.iso;
    if (!ort) return { geburtsdatum: gelesen ?? '' };
    return {
      geburtsdatum: gelesen ?? datenInText(wert, 'geburt')[0]?.iso ?? '',
      geburtsort: nurName(wert.replace(DATUM_IM_TEXT, ' ')),
    };
  }
  if (ort) return { geburtsort: wert };
  if (istNamensfeld(label, 'nachname')) return { nachname: wert };
  return istNamensfeld(label, 'vorname') ? { vorname: wert } : {};
}

type Merkmale = { readonly nachname: string; readonly vorname: string; readonly geboren: string };

/** Of several given names only the first counts. */
function merkmale({ nachname, vorname, geburtsdatum }: Identitaet): Merkmale {
  const [erster] = (vorname ?? '').trim().split(/\s+/);
  return { nachname: normal(nachname), vorname: normal(erster), geboren: geburtsdatum ?? '' };
}

function merkmaleVon(person: Personenidentitaet): Merkmale {
  return merkmale(person.nachname ? person : ausAnzeigename(person));
}

function ausAnzeigename({ name, geburtsdatum }: Personenidentitaet): Identitaet {
  const [erster = '', ...weitere] = name.trim().split(/\s+/);
  const namen = weitere.length
    ? { vorname: erster, nachname: weitere.join('') }
    : { nachname: erster };
  return { ...namen, geburtsdatum };
}

function namenGleich(a: Merkmale, b: Merkmale): boolean {
  if (!a.nachname || a.nachname !== b.nachname) return false;
  return !a.vorname || !b.vorname || a.vorname === b.vorname;
}

function vornamenGleich(a: Merkmale, b: Merkmale): boolean {
  return a.vorname !== '' && a.vorname === b.vorname;
}

/** A licence adds a second given name, a „von“ or half a surname to the name that everybody knows. */
function traegtNamen({ vorname = '', nachname = '' }: Identitaet, person: Personenidentitaet) {
  const genannt = namensteile(`${vorname} ${nachname}`);
  const gerufen = worte(person.name);
  if (!gerufen.length || !gerufen.every((wort) => genannt.includes(wort))) return false;
  // Others have her given name, too, or as a surname, but not the surname that her own papers say.
  const vornamen = namensteile(`${vorname} ${person.vorname}`);
  const nurVorname = gerufen.every((wort) => vornamen.includes(wort));
  const eigene = namensteile(person.nachname).filter(
    (teil) => !gerufen.includes(teil) && !ZUSATZ.test(teil),
  );
  if (!nurVorname || !nachname || !eigene.length) return true;
  return eigene.some((teil) => genannt.includes(teil));
}

/** With the halves of a double name. */
function namensteile(name: string): string[] {
  return [...worte(name), ...worte(name.replaceAll('-', ' '))];
}

function worte(text: string): string[] {
  return text.split(/\s+/).map(normal).filter(Boolean);
}

/** One or two letters misread. */
function namenNah(gesucht: Merkmale, bekannt: Merkmale): boolean {
  if (!gesucht.nachname || bekannt.nachname.length < 5) return false;
  if (abstand(gesucht.nachname, bekannt.nachname) > 2) return false;
  return !gesucht.vorname || !bekannt.vorname || abstand(gesucht.vorname, bekannt.vorname) <= 1;
}
