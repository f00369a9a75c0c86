/** Whether a watch of another device has raised an alarm. Every device asks now and then. */
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { stilleAlarme, wachenListe } from '../wache/bausteine.ts';

const TAKT_MS = 15_000;
const ABSTAND_MS = 55_000;
const SEITE = '#/wiederfinden';

let banner: HTMLElement | null = null;
let timer: ReturnType<typeof setInterval> | null = null;
let zuletztMs = Number.NEGATIVE_INFINITY;

export function wiederfindenStarten(): void {
  if (timer) return;
  timer = setInterval(wiederfindenPruefen, TAKT_MS);
  document.addEventListener('visibilitychange', () => wiederfindenPruefen(true));
  addEventListener('hashchange', () => wiederfindenPruefen());
  wiederfindenPruefen(true);
}

/** A failing answer changes nothing: an alarm that was there may still run. */
export async function wiederfindenPruefen(sofort = false): Promise<void> {
  if (aufSeite()) return wiederfindenBannerWeg();
  if (document.hidden) return;
  const jetzt = performance.now();
  if (!sofort && jetzt - zuletztMs < ABSTAND_MS) return;
  zuletztMs = jetzt;
  // An end that a weak network swallowed: no browser tells when such a network is good again.
  daten().wacheAbNachholen();
  const antwort = await daten()
    .wacheLagen()
    .catch(() => null);
  const stille = antwort?.ok && antwort.lagen.length === 0 ? stilleAlarme(await wachenListe()) : [];
  const abgemeldet = antwort?.ok === false && antwort.konto === false;
  if (aufSeite() || abgemeldet) return wiederfindenBannerWeg();
  if (!antwort?.ok) return;
  if (antwort.lagen.length + stille.length === 0) return wiederfindenBannerWeg();
  if (banner) return;
  banner = h('a', {
    class: 'notruf-banner wache-banner',
    role: 'alert',
    href: SEITE,
    text: 'WACHE-ALARM · Fahrzeug auf der Karte zeigen',
  });
  document.body.append(banner);
}

export function wiederfindenBannerWeg(): void {
  banner?.remove();
  banner = null;
}

function aufSeite(): boolean {
  return location.hash.startsWith(SEITE);
}
