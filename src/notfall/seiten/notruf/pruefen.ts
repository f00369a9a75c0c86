/**
 * Whether somebody of this account is over board elsewhere. Every device asks by itself; the first
 * new alarm opens its page, and from then on a banner leads there.
 */
import { h } from '../../../kern/seiten/h.ts';
import { istSuchseite } from '../../../kern/seiten/notfunk.ts';
import { enc, teileVon } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Notruflage } from '../../daten/notruf/signal.ts';
import type { Notrufmerker } from '../../regeln/notruf.ts';
import { mobLauf } from '../mob/lauf.ts';

const TAKT_MS = 10_000;
const SEITE = '#/notruf/';
/** Whoever presses for the same person does so within minutes. */
const GEMEINSAM_MS = 10 * 60_000;

export const notrufLagen = new Map<string, Notruflage>();
/** These no longer open their page by themselves. */
export const notrufGesehen = new Set<string>();
export let notrufMerker = new Map<string, Notrufmerker>();
export let notrufFehler: string | null = null;

/** The last case that this device has recorded. */
let eigenerFall: string | null = null;
let notrufBanner: HTMLElement | null = null;
let notrufTimer: ReturnType<typeof setInterval> | null = null;
let notrufLauf: Promise<void> | null = null;
/** Redraws what the emergency page says of the call. */
let notrufNeu: (() => void) | null = null;

export function notrufStarten(): void {
  if (notrufTimer) return;
  notrufTimer = setInterval(notrufPruefen, TAKT_MS);
  document.addEventListener('visibilitychange', () => notrufPruefen());
  addEventListener('online', () => notrufPruefen());
  addEventListener('hashchange', () => {
    if (aufNotrufseite()) notrufBannerWeg();
  });
  notrufPruefen();
}

/** One at a time, and whoever asks meanwhile waits for its answer too. Never fails. */
export function notrufPruefen(): Promise<void> {
  daten().uhrPruefen();
  // Also without a network: the other phone's alarm may come only after the search.
  eigenenMerken();
  if (!notrufLauf && (document.hidden || !navigator.onLine)) return Promise.resolve();
  notrufLauf ??= nachfragen().finally(() => {
    notrufLauf = null;
  });
  return notrufLauf;
}

/**
 * A case of this device is over. The others go on calling for help until they hear of it, and this
 * device may be in a pocket before its next question.
 */
export async function notrufEndeMelden(): Promise<void> {
  // A check that is under way has perhaps read the case as it was.
  await notrufLauf;
  await notrufPruefen();
}

async function nachfragen(): Promise<void> {
  try {
    await daten().mobQrNachsenden();
    await notrufMerkerLaden();
    const antwort = await daten().mobLagen();
    notrufFehler = antwort.ok ? null : (antwort.fehler ?? null);
    // Signed out, perhaps in another window.
    if (!antwort.ok && antwort.konto === false) notrufVergessen();
    if (!antwort.ok) return;
    for (const lage of antwort.lagen) {
      notrufLagen.set(lage.kennung, lage);
      notrufMitMerker(lage.kennung);
    }
    await eigenenMitzaehlen(antwort.lagen);
    const offene = antwort.lagen.filter(({ eigen, beendet, daten }) => !eigen && !beendet && daten);
    const uebung = ({ daten }: Notruflage) => Number(daten?.uebung ?? false);
    zeigen(offene.sort((a, b) => uebung(a) - uebung(b)));
    notrufNeu?.();
    await daten().mobSignalPflegen(antwort.lagen);
  } catch {
    // The next check tries again.
  }
}

function eigenenMerken(): void {
  eigenerFall = mobLauf?.id ?? eigenerFall;
}

/** Also before the service has heard of it, for others may be quicker. */
async function eigenenMitzaehlen(gemeldete: readonly Notruflage[]): Promise<void> {
  // Somebody may have pressed while the service was asked.
  eigenenMerken();
  if (!eigenerFall || gemeldete.some(({ kennung }) => kennung === eigenerFall)) return;
  const lage = await daten()
    .mobEigeneLage(eigenerFall)
    .catch(() => null);
  if (lage) notrufLagen.set(lage.kennung, lage);
}

export async function notrufMerkerLaden(): Promise<void> {
  const liste = await daten()
    .mobQrListe()
    .catch(() => null);
  if (!liste) return;
  notrufMerker = new Map(liste.map((merker) => [merker.kennung, merker]));
  for (const { kennung } of liste) notrufGesehen.add(kennung);
}

/** What this device remembers fills what the service doesn't know. */
export function notrufMitMerker(kennung: string): void {
  const merker = notrufMerker.get(kennung);
  if (!merker) return;
  const { geraet, daten: gemerkt, abgesetztAm } = merker;
  const leer = { kennung, geraet, daten: null, abgesetztAm: null, beendet: false, eigen: false };
  const lage = notrufLagen.get(kennung) ?? leer;
  notrufLagen.set(kennung, {
    ...lage,
    daten: lage.daten ?? gemerkt,
    abgesetztAm: lage.abgesetztAm ?? abgesetztAm,
  });
}

export function notrufNeuSetzen(neu: (() => void) | null): void {
  notrufNeu = neu;
}

/** What a code has brought stays remembered, and is read again. */
export function notrufVergessen(): void {
  notrufLagen.clear();
  notrufGesehen.clear();
  notrufBannerWeg();
}

export function notrufBannerWeg(): void {
  notrufBanner?.remove();
  notrufBanner = null;
}

/**
 * This device has pressed for the same person, and whoever searches needs no order. Another emergency is
 * none the less one while an exercise runs, or a search that nobody has ended, and after one that is over.
 */
export function notrufSchonGesucht({ daten }: Notruflage): boolean {
  const ms = daten?.ms ?? 0;
  return [...notrufLagen.values()].some(({ eigen, daten: hier, endeMs = ms }) => {
    const zugleich = Math.abs((hier?.ms ?? 0) - ms) < GEMEINSAM_MS && ms <= endeMs;
    return eigen && zugleich && (daten?.uebung || !hier?.uebung);
  });
}

/** Somebody steers by the search in sight, which the page of an alarm must not take away. */
function steuertZurueck(): boolean {
  const uebung = mobLauf && notrufLagen.get(mobLauf.id)?.daten?.uebung;
  return mobLauf !== null && !uebung && istSuchseite(teileVon(location.hash));
}

function zeigen(offene: readonly Notruflage[]): void {
  const [offen] = offene;
  const neu = offene.find((lage) => !notrufGesehen.has(lage.kennung) && !notrufSchonGesucht(lage));
  if (neu && !steuertZurueck()) {
    // The others must not follow one by one, and take from the screen what is being read out.
    for (const { kennung } of offene) notrufGesehen.add(kennung);
    location.hash = notrufAdresse(neu.kennung);
  }
  if (!offen || aufNotrufseite()) {
    notrufBannerWeg();
    return;
  }
  // It must not lead to a search that is over while somebody else is still in the water.
  const ziel = notrufBanner?.getAttribute('href');
  if (!offene.some(({ kennung }) => notrufAdresse(kennung) === ziel)) notrufBannerWeg();
  notrufBanner ??= banner(offen.kennung);
  if (!notrufBanner.isConnected) document.body.append(notrufBanner);
}

function banner(kennung: string): HTMLElement {
  return h('a', {
    class: 'notruf-banner',
    role: 'alert',
    href: notrufAdresse(kennung),
    text: 'PERSON ÜBER BORD · Notruf öffnen',
  });
}

export function notrufAdresse(kennung: string): string {
  return SEITE + enc(kennung);
}

function aufNotrufseite(): boolean {
  return location.hash.startsWith(SEITE);
}
