import { wache } from './stand.ts';

const WIEDERHOLUNG_MS = 2000;
const MUSTER = [400, 200, 400];

let timer: ReturnType<typeof setInterval> | null = null;
let audio: AudioContext | null = null;

/** A browser mutes sound that no tap has asked for, so the tap that starts a watch prepares it. */
export function wacheTonVorbereiten(): void {
  try {
    audio ??= new AudioContext();
    audio.resume().catch(() => {});
  } catch {
    // Without sound the display still shows.
  }
}

export function wacheTonStart(): void {
  if (timer || !wache.dok || wache.dok.ton === false || wache.nativ) return;
  timer = setInterval(piepen, WIEDERHOLUNG_MS);
  piepen();
}

export function wacheTonStopp(): void {
  if (timer) clearInterval(timer);
  timer = null;
}

function piepen(): void {
  try {
    navigator.vibrate?.(MUSTER);
  } catch {
    // Not every device can.
  }
  wacheTonVorbereiten();
  if (!audio) return;
  const [ton, lautstaerke] = [audio.createOscillator(), audio.createGain()];
  ton.type = 'square';
  ton.frequency.value = 880;
  lautstaerke.gain.value = 0.3;
  ton.connect(lautstaerke).connect(audio.destination);
  ton.start();
  ton.stop(audio.currentTime + 0.5);
}
