import { gruppiere } from '../regeln/listen.ts';
import { fehltBeimLesen } from './nurLesen.ts';
import { spaeter } from './teile.ts';

/**
 * Addresses and the pages they lead to. A pattern names segments: a fixed word, then more of them
 * and placeholders that begin with a colon. Each subsystem lists its own routes in its `wege.ts`
 * and the pages that they name in its `seiten.ts`.
 */
export interface Weg {
  readonly muster: string;
  readonly segmente: readonly string[];
  readonly baue: (werte: Readonly<Record<string, string>>, teile: readonly string[]) => unknown;
  /** Brings the part of the program that the page is in. */
  readonly teil?: () => Promise<void>;
  /** The page takes every address below its own and reads the segments itself. */
  readonly alles?: boolean;
  /** The page only leads on: it exists as soon as one of these addresses does. */
  readonly fuehrtZu?: readonly string[];
}

type Platzhalter<Muster extends string> = Muster extends `${infer Teil}/${infer Rest}`
  ? Platzhalter<Teil> | Platzhalter<Rest>
  : Muster extends `:${infer Name}`
    ? Name
    : never;

type Werte<Muster extends string> = Readonly<Record<Platzhalter<Muster>, string>>;
type Mehr = Pick<Weg, 'alles' | 'fuehrtZu'>;

/** A route; its builder gets the decoded placeholders by name and the segments as they stand. */
export function weg<Muster extends string>(
  muster: Muster,
  baue: (werte: Werte<Muster>, teile: readonly string[]) => unknown,
  mehr: Mehr = {},
): Weg {
  return { muster, segmente: teileVon(muster), baue: baue as Weg['baue'], ...mehr };
}

/**
 * Makes the routes whose pages are a part of the program of their own: the start does without it,
 * and it comes when the first of its pages is asked for, or by itself soon after the start.
 */
export function teil<Seiten>(laden: () => Promise<Seiten>) {
  const bringen = spaeter(laden);
  let seiten: Seiten;
  return <Muster extends string>(
    muster: Muster,
    baue: (seiten: Seiten, werte: Werte<Muster>, teile: readonly string[]) => unknown,
    mehr: Mehr = {},
  ): Weg => ({
    ...weg<Muster>(muster, (werte, teile) => baue(seiten, werte, teile), mehr),
    teil: async () => {
      seiten ??= await bringen();
    },
  });
}

/** The routes by their first segment: a page asks for every link that it draws. */
let wege = new Map<string | undefined, readonly Weg[]>();

export function wegeSetzen(liste: readonly Weg[]): void {
  wege = gruppiere(liste, ({ segmente }) => segmente[0]);
}

export function alleMuster(): string[] {
  return [...wege.values()].flat().map(({ muster }) => muster);
}

/** The pattern of the route that an address leads to. */
export function musterVon(adresse: string): string | undefined {
  return wegFinden(teileVon(adresse))?.muster;
}

/** The segments of an address fragment, without its query part. */
export function teileVon(adresse: string): string[] {
  return (adresse.replace(/^#/, '').split('?')[0] ?? '').split('/').filter(Boolean);
}

/** The route that names an address best: a fixed word beats a placeholder, a longer one a shorter. */
function wegFinden(teile: readonly string[]): Weg | null {
  const treffer = (wege.get(teile[0]) ?? []).filter((w) => passt(w, teile) && gibtEs(w));
  return treffer.reduce<Weg | null>((b, w) => (b && rangfolge(b, w) >= 0 ? b : w), null);
}

/**
 * Gets the page of the segments ready and gives what builds it; an address that no route names
 * leads to the start page.
 */
export async function wegBereiten(teile: readonly string[]): Promise<() => unknown> {
  const ziel = wegFinden(teile) ?? wegFinden([]);
  if (!ziel) throw new Error('Diese Seite gibt es nicht.');
  await ziel.teil?.();
  const werte = ziel.segmente.flatMap((segment, i) =>
    segment.startsWith(':') ? [[segment.slice(1), dekodiert(teile[i] ?? '')]] : [],
  );
  return () => ziel.baue(Object.fromEntries(werte), teile);
}

/**
 * Whether an address leads to a page of its own. Tiles, links and buttons ask it, so those whose
 * page does not exist yet are not shown and nobody meets a dead end. Where all can only be read, none
 * leads to a form.
 */
export function fuehrtHin(adresse: string): boolean {
  const teile = teileVon(adresse);
  const ziel = wegFinden(teile);
  if (!ziel || fehltBeimLesen(teile)) return false;
  return Boolean(ziel.alles) || ziel.segmente.length === teile.length;
}

/** A query value of the current address, or the empty text. */
export function hashParam(name: string): string {
  const paar = new RegExp(`[?&]${name}=([^&]*)`).exec(location.hash);
  return dekodiert(paar?.[1] ?? '');
}

/** A text as one segment or value of an address. */
export function enc(text: string): string {
  return encodeURIComponent(text);
}

/** The page of a record, or one below it. */
export function satzAdresse(art: string, id: string, unterseite?: string): string {
  return `#/${art}/${enc(id)}${unterseite ? `/${unterseite}` : ''}`;
}

/** Leads on to another address in place of the current one, so that the back button passes it. */
export function weiterleiten(adresse: string): void {
  weitergeleitet = true;
  location.replace(adresse);
}

let weitergeleitet = false;
let wartet = false;

/** Notes in the browser's history from which page a new one was opened. */
export function herkunftMerken(bisher: string): void {
  if (!history.state && !weitergeleitet) {
    history.replaceState({ von: new URL(bisher).hash, ...(wartet && { wartet }) }, '');
  }
  weitergeleitet = false;
  wartet = false;
}

/** The page that opens next adds what this one lacks: once that is done, it leads back here. */
export function hierWarten(): void {
  wartet = true;
}

/** Whether a page waits for what is added on this one. */
export function wirdErwartet(): boolean {
  return Boolean(history.state?.wartet);
}

/**
 * Leads on from a page that is done with, so that the back button doesn't come to it again: back to
 * where it was opened from, or to another address in its place. False where that is the same page.
 */
export async function abschliessen(adresse: string): Promise<boolean> {
  const hash = wirdErwartet() ? history.state.von : new URL(adresse, location.href).hash;
  if (hash === location.hash) return false;
  if (history.state?.von === hash) await zurueckgehen(1);
  else weiterleiten(adresse);
  return true;
}

/** Ends when the browser has gone back: until then the button that leads there must stay busy. */
export async function zurueckgehen(schritte: number): Promise<void> {
  const angekommen = new Promise((weiter) => {
    addEventListener('hashchange', weiter, { once: true });
  });
  history.go(-schritte);
  await angekommen;
}

/**
 * Leads on from one step of what is added to the next, in its place: the page that waits for it waits
 * for the last one.
 */
export function weiterZumNaechsten(adresse: string): void {
  const { von, wartet } = history.state ?? {};
  weiterleiten(adresse);
  if (wartet) history.replaceState({ von, wartet }, '');
}

/** The address to return to that the current one carries, if it lies inside the application. */
export function weiterAdresse(): string {
  const ziel = hashParam('weiter');
  return /^#\/(fahrzeug|komponente)\//.test(ziel) ? ziel : '';
}

function passt(w: Weg, teile: readonly string[]): boolean {
  const namen = w.segmente;
  if (namen.length === 0) return teile.length === 0;
  return namen.every((name, i) => (name.startsWith(':') ? i < teile.length : name === teile[i]));
}

function gibtEs(w: Weg): boolean {
  return !w.fuehrtZu || w.fuehrtZu.some(fuehrtHin);
}

/** Positive when `a` names the address more closely than `b`, decided at their first difference. */
function rangfolge(a: Weg, b: Weg): number {
  const [namenA, namenB] = [a.segmente, b.segmente];
  for (let i = 0; i < Math.max(namenA.length, namenB.length); i++) {
    const unterschied = genauigkeit(namenA[i]) - genauigkeit(namenB[i]);
    if (unterschied !== 0) return unterschied;
  }
  return 0;
}

function genauigkeit(segment: string | undefined): number {
  if (segment === undefined) return 0;
  return segment.startsWith(':') ? 1 : 2;
}

function dekodiert(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    throw new Error('Diese Adresse ist beschädigt.');
  }
}
