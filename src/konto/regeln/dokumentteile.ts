/**
 * A settings document that its user fills on several devices travels entry by entry: each entry of its
 * lists and maps is a small document of its own, a part. So two devices that each add something lose
 * neither, and a list of ten years need not be sent whole for its newest entry.
 */
import { alsText, istTafel } from '../../kern/regeln/werte.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { abdruck, kanonisch } from './dienstform/kanonisch.ts';

type Tafel = Readonly<Record<string, unknown>>;
export type Ganzes = Tafel & { readonly id: string };

export interface Teil {
  readonly id: string;
  readonly dokument: string;
  /** The field of the document, and how the part stands in it. */
  readonly feld: string;
  readonly art: 'glied' | 'eintrag' | 'ganz';
  readonly schluessel: string;
  /** The order of a list. It is no index: another entry may come between two. */
  readonly stelle?: number;
  readonly wert?: unknown;
  /** The same of documents about people: it travels sealed. */
  readonly verdeckt?: unknown;
  /** Of an entry that is filled in like a form: which wordings each of its fields has had. Sealed as well. */
  readonly notiz?: unknown;
}

/** By part its fingerprint, and its place in a list, as the devices had them in common last. */
export type Gemeinsam = Readonly<Record<string, readonly [abdruck: string, stelle?: number]>>;

/** How the identifiers of all parts begin. */
export const TEIL = 'teil-';
/** Their like (persons, their addresses, what happened to them) is sealed everywhere. */
const VERDECKTE = /^(?:schadensberichte$|notfunk-)/;
/** What a device writes down under way, or learns: of two such versions any will do. */
const MITSCHRIFT = /^(?:motorlaeufe$|erfassungsvorlagen$|ruder-|steuerkurs-)/;
/** What an entry is called where not just "Einstellung". */
const NAMEN: Readonly<Record<string, string>> = {
  fahrzeugarten: 'Fahrzeugart',
  schadensberichte: 'Schadensbericht',
  schnellknoepfe: 'Schnellknöpfe',
};
/** By what an entry of a list is known again. */
const KENNUNGEN = ['id', 'wert', 'key'];
const MAX_SCHLUESSEL = 80;

export function istTeil(id: string): boolean {
  return id.startsWith(TEIL);
}

/** How the identifiers of all parts of a document begin. */
export function teilanfang(dokument: string): string {
  return `${TEIL}${dokument}:`;
}

export function dokumentVon(teilId: string): string {
  return teilId.slice(TEIL.length).split(':')[0] ?? '';
}

export function istMitschrift(id: string): boolean {
  return istTeil(id) && MITSCHRIFT.test(dokumentVon(id));
}

export function teilname(id: string): string | null {
  return istTeil(id) ? (NAMEN[dokumentVon(id)] ?? null) : null;
}

/** Whether a part is what its identifier says, and could have been made here. */
export function istStimmig({ id, dokument, feld, schluessel }: Partial<Teil>): boolean {
  const texte = [id, dokument, feld, schluessel].every((wert) => typeof wert === 'string');
  return texte && feld !== 'id' && `${id}`.startsWith(`${teilanfang(`${dokument}`)}${feld}:`);
}

export function teileVon(dokument: Ganzes, gemeinsam: Gemeinsam): Teil[] {
  const { id: name, ...felder } = dokument;
  return Object.entries(felder).flatMap(([feld, inhalt]) => {
    const teil = (art: Teil['art'], schluessel: string, wert: unknown): Teil => {
      const kurz = schluessel.length > MAX_SCHLUESSEL ? abdruck(schluessel) : schluessel;
      const id = `${teilanfang(name)}${feld}:${kurz}`;
      const inhalt = VERDECKTE.test(name) ? { verdeckt: wert } : { wert };
      return { id, dokument: name, feld, art, schluessel, ...inhalt };
    };
    if (istTafel(inhalt) && !istPosition(inhalt)) {
      return Object.entries(inhalt).map(([key, wert]) => teil('eintrag', key, wert));
    }
    const schluessel = Array.isArray(inhalt) ? inhalt.map(schluesselVon) : [];
    const istListe = Array.isArray(inhalt) && new Set(schluessel).size === inhalt.length;
    if (!istListe) return inhalt === undefined ? [] : [teil('ganz', '', inhalt)];
    return eingereiht(
      inhalt.map((wert, i) => teil('glied', schluessel[i] ?? '', wert)),
      gemeinsam,
    );
  });
}

/** Nothing where the content is closed to this device. */
export function inhaltVon(teil: Partial<Teil>): { readonly wert: unknown } | null {
  if ('verdeckt' in teil) return { wert: teil.verdeckt };
  return 'wert' in teil ? { wert: teil.wert } : null;
}

/** All that it holds stands in its document too. */
export function istOffenerTeil(dokument: { readonly id: string }): boolean {
  return istTeil(dokument.id) && inhaltVon(dokument) !== null && !('geheim' in dokument);
}

export function teilabdruck(teil: Teil): string {
  return abdruck(kanonisch([inhaltVon(teil)?.wert ?? null, teil.stelle ?? 0]));
}

/** The document with parts that are different elsewhere; one without content is gone there. */
export function mitTeilen(
  dokument: Ganzes,
  andere: ReadonlyMap<string, Teil | null>,
  gemeinsam: Gemeinsam,
): Ganzes {
  const teile = new Map(teileVon(dokument, gemeinsam).map((teil) => [teil.id, teil]));
  const felder = new Set<string>();
  for (const [id, teil] of andere) {
    const feld = teil?.feld ?? teile.get(id)?.feld;
    if (feld) felder.add(feld);
    if (teil) teile.set(id, teil);
    else teile.delete(id);
  }
  const neue = [...felder].map((feld): [string, unknown] => [
    feld,
    zusammengesetzt(
      [...teile.values()].filter((teil) => teil.feld === feld),
      dokument[feld],
    ),
  ]);
  return { ...dokument, ...Object.fromEntries(neue) };
}

function zusammengesetzt(alle: readonly Teil[], bisher: unknown): unknown {
  // A field can have been nothing on one device while another one filled it.
  const einzelne = alle.filter(({ art }) => art !== 'ganz');
  const teile = einzelne.length > 0 ? einzelne : alle;
  const [erster] = teile;
  if (!erster) return Array.isArray(bisher) ? [] : istTafel(bisher) ? {} : undefined;
  const wertVon = (teil: Teil) => inhaltVon(teil)?.wert;
  if (erster.art === 'ganz') return wertVon(erster);
  if (erster.art === 'eintrag') {
    return Object.fromEntries(teile.map((teil) => [teil.schluessel, wertVon(teil)]));
  }
  return teile
    .toSorted((a, b) => (a.stelle ?? 0) - (b.stelle ?? 0) || (a.id < b.id ? -1 : 1))
    .map(wertVon);
}

/** Each keeps its place as long as the order allows it. */
function eingereiht(glieder: readonly Teil[], gemeinsam: Gemeinsam): Teil[] {
  const bisherige = glieder.map(({ id }) => gemeinsam[id]?.[1]);
  // For each the place of the next one that has any.
  const folgende: (number | undefined)[] = [];
  bisherige.reduceRight<number | undefined>((danach, eigene, i) => {
    folgende[i] = danach;
    return eigene ?? danach;
  }, undefined);
  let zuletzt = Number.NEGATIVE_INFINITY;
  return glieder.map((glied, i) => {
    const [eigene, danach] = [bisherige[i], folgende[i]];
    if (istZahl(eigene) && eigene > zuletzt) zuletzt = eigene;
    else zuletzt = zwischen(zuletzt, istZahl(danach) && danach > zuletzt ? danach : undefined);
    return { ...glied, stelle: zuletzt };
  });
}

function zwischen(davor: number, danach: number | undefined): number {
  if (danach === undefined) return Number.isFinite(davor) ? davor + 1 : 0;
  return Number.isFinite(davor) ? (davor + danach) / 2 : danach - 1;
}

/** Half of one position and half of another would be a third. */
function istPosition(inhalt: Tafel): boolean {
  return 'breite' in inhalt;
}

function schluesselVon(glied: unknown): string {
  const name = istTafel(glied) && KENNUNGEN.find((eine) => alsText(glied[eine]));
  return name ? alsText(glied[name]) : abdruck(kanonisch(glied));
}
