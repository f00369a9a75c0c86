/** What wakes somebody up. No browser lets a page sound before somebody has tapped on it. */
import { h } from '../../../kern/seiten/h.ts';
import { istStill } from '../../regeln/wache/index.ts';
import { wache, wacheTextZeigen } from './stand.ts';

const WIEDERHOLUNG_MS = 2000;
const MUSTER = [400, 200, 400];
/** Where sound is allowed, it is there by then. */
const GEDULD_MS = 1000;

let timer: ReturnType<typeof setInterval> | null = null;
let audio: AudioContext | null = null;
let bitte: HTMLElement | null = null;

/** Called within a tap, this gives every later beep its sound. */
export function wacheTonVorbereiten(): void {
  try {
    audio ??= neuerTon();
    audio.resume().catch(() => {});
  } catch {
    // Without sound the display still shows.
  }
}

/** After a restart nobody has tapped yet, and he must not learn of that from a silent alarm. */
export function tonErbitten(): void {
  if (!wache.dok?.an || !wache.dok.ton || wache.nativ) return;
  wacheTonVorbereiten();
  setTimeout(bitteZeigen, GEDULD_MS);
}

export function wacheTonStart(): void {
  if (timer || !wache.dok || wache.dok.ton === false || wache.nativ) return;
  timer = setInterval(piepen, WIEDERHOLUNG_MS);
  piepen();
}

export function wacheTonStopp(): void {
  if (timer) clearInterval(timer);
  timer = null;
  bitteZeigen();
}

function neuerTon(): AudioContext {
  const neuer = new AudioContext();
  neuer.addEventListener('statechange', bitteZeigen);
  return neuer;
}

function bitteZeigen(): void {
  // A browser that has never been tapped suspends it, and a telephone call interrupts it.
  const { dok, nativ } = wache;
  const ohneTon = audio !== null && audio.state !== 'running';
  const stumm = ohneTon && dok?.an && dok.ton && !istStill(dok) && !nativ;
  // The alarm covers the request below it.
  wacheTextZeigen('ton', stumm ? 'Noch ohne Ton: Tippe einmal auf den Bildschirm.' : '');
  if (!stumm) {
    bitte?.remove();
    bitte = null;
    return;
  }
  bitte ??= h('button', {
    type: 'button',
    class: 'notruf-banner wache-banner',
    text: 'Die Wache läuft ohne Ton. Tippe hier, damit du den Alarm hörst.',
    onclick: wacheTonVorbereiten,
  });
  if (!bitte.isConnected) document.body.append(bitte);
}

function piepen(): void {
  try {
    navigator.vibrate?.(MUSTER);
  } catch {
    // Not every device can.
  }
  wacheTonVorbereiten();
  // Beeps that nobody could hear would all sound together with the first tap.
  if (audio?.state !== 'running') return;
  const [ton, lautstaerke] = [audio.createOscillator(), audio.createGain()];
  ton.type = 'square';
  ton.frequency.value = 880;
  lautstaerke.gain.value = 0.3;
  ton.connect(lautstaerke).connect(audio.destination);
  ton.start();
  ton.stop(audio.currentTime + 0.5);
}
