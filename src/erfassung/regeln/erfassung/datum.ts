import { tageImMonat, zweistellig } from '../../../kern/regeln/zeit.ts';
import { normal } from './texte.ts';

/** What a date is decides the century of a year of two digits: only an expiry lies ahead. */
export type Datumsart = 'geburt' | 'ausgestellt' | 'ablauf';

export type GelesenesDatum = {
  readonly iso: string | null;
  /** One digit was misread and has been put right. */
  readonly korrigiert: boolean;
  /** The date as it stands there, when it is none. */
  readonly roh?: string;
};

export type Datumsstelle = { readonly roh: string; readonly iso: string | null };

const MONATE: readonly (readonly string[])[] = [
  ['januar', 'jaenner', 'jan', 'january'],
  ['februar', 'feb', 'february'],
  ['maerz', 'mar', 'mrz', 'march'],
  ['april', 'apr'],
  ['mai', 'may'],
  ['juni', 'jun', 'june'],
  ['juli', 'jul', 'july'],
  ['august', 'aug'],
  ['september', 'sep', 'sept'],
  ['oktober', 'okt', 'october', 'oct'],
  ['november', 'nov'],
  ['dezember', 'dez', 'december', 'dec'],
];

/** For each digit that was read, those that it often stands for. */
const VERWECHSLUNG = ['86925', '74', '70', '85', '1', '63', '580', '12', '03692', '80'];

const MIT_MONATSNAME = /(\d{1,2})\.?\s*([a-zäöüß]{3,9})\.?\s*(\d{4})/i;
const UHRZEIT = /(?<=\s)\d{1,2}:\d\d(?::\d\d)?/;
/** As in Sweden and in the Netherlands. */
const JAHR_VORN = /(?<![\d-])((?:19|20)\d\d)-(\d\d)-(\d\d)(?![\d-])/;
const MIT_STRICHEN = /(?<![\d/-])(\d\d)([/-])(\d\d)\2((?:19|20)\d\d)(?![\d/-])/;
const IN_ZIFFERN = /(\d{1,2})\.(\d{1,2})\.(\d{4}|\d{2})(?!\d)/;

/** The first date of a text. Where exactly one changed digit makes it valid, that one is changed. */
export function datumLesen(text: unknown, art?: Datumsart, heute?: string): GelesenesDatum | null {
  const glatt = String(text ?? '')
    .replace(UHRZEIT, '')
    .replace(JAHR_VORN, '$3.$2.$1')
    .replace(MIT_STRICHEN, '$1.$3.$4')
    .replaceAll(',', '.')
    .replace(/\s*\.\s*/g, '.')
    .replace(/\.{2,}/g, '.')
    .replace(/(\d)\s+(?=\d)/g, '$1');
  const benannt = mitMonatsname(glatt);
  if (benannt) return { iso: benannt, korrigiert: false };
  const stelle = IN_ZIFFERN.exec(glatt);
  if (!stelle) return null;
  const [roh, ...teile] = stelle;
  const lesen = (versuch: readonly string[]) => {
    const [tag = '', monat = '', jahr = ''] = versuch;
    const ganzes = jahr.length === 2 ? jahrVon2(Number(jahr), art, heute) : Number(jahr);
    return isoDatum(ganzes, Number(monat), Number(tag));
  };
  const iso = lesen(teile);
  if (iso) return { iso, korrigiert: false };
  const [einzige, ...weitere] = new Set(mitEinerAnderenZiffer(teile).map(lesen).filter(Boolean));
  if (einzige && !weitere.length) return { iso: einzige, korrigiert: true };
  return { iso: null, korrigiert: false, roh };
}

/** All dates of a text in their order. A date in digits that can't be read stays, without its day. */
export function datenInText(text: string, art?: Datumsart, heute?: string): Datumsstelle[] {
  const namen =
    'Januar|Februar|März|Maerz|April|Mai|Juni|Juli|August|September|Oktober|November|Dezember';
  const ziffern = text.matchAll(/\d{1,2}\s*[.,]\s*\d{1,2}\s*[.,]\s*(?:\d{4}|\d{2})(?!\d)/g);
  const benannte = text.matchAll(new RegExp(`\\d{1,2}\\.?\\s*(?:${namen})\\s*\\d{4}`, 'gi'));
  const gelesen = (treffer: RegExpExecArray) => {
    const datum = datumLesen(treffer[0], art, heute);
    return { ab: treffer.index, roh: treffer[0], iso: datum?.iso ?? null, datum };
  };
  return [...[...ziffern].map(gelesen), ...[...benannte].map(gelesen).filter(({ datum }) => datum)]
    .sort((a, b) => a.ab - b.ab)
    .map(({ roh, iso }) => ({ roh, iso }));
}

export function datumAnzeige(iso: string | null | undefined): string {
  return (iso ?? '').replace(/^(\d{4})-(\d{2})-(\d{2})$/, '$3.$2.$1');
}

export function gueltigesDatum(jahr: number, monat: number, tag: number): boolean {
  if (jahr < 1000 || jahr > 2999 || monat < 1 || monat > 12) return false;
  return tag >= 1 && tag <= tageImMonat(jahr, monat);
}

export function isoDatum(jahr: number, monat: number, tag: number): string | null {
  if (!gueltigesDatum(jahr, monat, tag)) return null;
  return `${jahr}-${zweistellig(monat)}-${zweistellig(tag)}`;
}

export function jahrVon2(jj: number, art?: Datumsart, heute?: string): number {
  const dieses = heute ? Number(heute.slice(0, 4)) : new Date().getFullYear();
  const spaetestes = art === 'ablauf' ? dieses + 60 : dieses;
  return 2000 + jj > spaetestes ? 1900 + jj : 2000 + jj;
}

export function istIsoDatum(wert: unknown): wert is string {
  return typeof wert === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(wert);
}

function mitMonatsname(text: string): string | null {
  const [, tag, name, jahr] = MIT_MONATSNAME.exec(text) ?? [];
  const monat = MONATE.findIndex((namen) => namen.includes(normal(name))) + 1;
  return isoDatum(Number(jahr), monat, Number(tag));
}

function mitEinerAnderenZiffer(teile: readonly string[]): string[][] {
  return teile.flatMap((teil, t) =>
    [...teil].flatMap((ziffer, i) =>
      [...(VERWECHSLUNG[Number(ziffer)] ?? '')].map((andere) =>
        teile.with(t, teil.slice(0, i) + andere + teil.slice(i + 1)),
      ),
    ),
  );
}
