import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { bildUrteil } from './bildurteil.ts';

export type Kameraplatz = {
  /** The area of the page that shows the picture. */
  readonly live: HTMLElement;
  /** Tells how it goes, in the line of the page. */
  readonly sagen: (text: string) => void;
  /** Asks the device for its own camera, where the page can't have it. */
  readonly ausweich: HTMLInputElement;
  readonly aufgenommen: (foto: Blob) => void;
};

const URTEIL_MS = 600;
const UNTERBROCHEN =
  'Die Kamera ist unterbrochen. Es geht weiter, sobald sie wieder ein Bild zeigt.';

let strom: MediaStream | null = null;
/** Where its picture and its buttons stand. */
let bereich: HTMLElement | null = null;
let uhr: ReturnType<typeof setInterval> | undefined;
/** Counts up with every opening and closing, so that a camera granted too late goes off at once. */
let stand = 0;

export async function kameraOeffnen(platz: Kameraplatz): Promise<void> {
  const { sagen, ausweich } = platz;
  if (!navigator.mediaDevices?.getUserMedia) return ausweich.click();
  kameraStoppen();
  const meiner = stand;
  sagen('Kamera wird gestartet …');
  beimVerlassen(kameraStoppen);
  try {
    const bewilligt = await navigator.mediaDevices.getUserMedia({
      audio: false,
      video: { facingMode: 'environment', width: { ideal: 2560 }, height: { ideal: 1920 } },
    });
    if (meiner !== stand) return ausschalten(bewilligt);
    strom = bewilligt;
  } catch {
    if (meiner !== stand) return;
    sagen(
      'Die Kamera ist nicht freigegeben. Du kannst stattdessen ein Foto aufnehmen oder eine Datei wählen.',
    );
    return ausweich.click();
  }
  sagen('');
  zeigen(platz, strom);
}

export function kameraStoppen(): void {
  stand++;
  clearInterval(uhr);
  if (strom) ausschalten(strom);
  strom = null;
  bereich?.replaceChildren();
  bereich = null;
}

function zeigen({ live, sagen, aufgenommen }: Kameraplatz, bild: MediaStream): void {
  const video = h('video', {
    playsinline: true,
    autoplay: true,
    muted: true,
    // Only now the picture has its height, and the buttons below it have their place.
    onloadedmetadata: () => live.scrollIntoView({ block: 'nearest' }),
  });
  video.muted = true;
  video.srcObject = bild;
  const rat = h('p', { class: 'kamera-rat', role: 'status' }, 'Dokument in den Rahmen legen.');
  // A call can also take it for a while: then it sends nothing but black.
  const unterbrochen = () => bild.getVideoTracks().some(({ muted }) => muted);
  const aufnehmen = async (ereignis: Event) => {
    if (!video.videoWidth || unterbrochen()) return;
    // A second tap would take a second photo.
    (ereignis.currentTarget as HTMLButtonElement).disabled = true;
    const foto = await einzelbild(video);
    if (strom !== bild) return;
    kameraStoppen();
    aufgenommen(foto);
  };
  for (const spur of bild.getTracks()) {
    // A call, or another application, has taken the camera: its picture would be black.
    spur.onended = () => {
      if (strom !== bild) return;
      kameraStoppen();
      sagen('Die Kamera wurde beendet. Öffne sie noch einmal.');
    };
  }
  bereich = live;
  live.replaceChildren(
    h('div', { class: 'kamera-bild' }, video, h('div', { class: 'kamera-rahmen' })),
    rat,
    knopfreihe(
      h('button', { type: 'button', class: 'knopf', text: 'Aufnehmen', onclick: aufnehmen }),
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: 'Kamera schließen',
        onclick: () => {
          kameraStoppen();
          sagen('');
        },
      }),
    ) ?? '',
  );
  uhr = setInterval(() => {
    if (!video.videoWidth) return;
    const [mangel] = unterbrochen() ? [UNTERBROCHEN] : bildUrteil(video);
    rat.dataset['zustand'] = mangel ? 'warnung' : 'gut';
    const satz = mangel ?? 'Passt. Jetzt aufnehmen.';
    // Said again, the same words would be read out again.
    if (rat.textContent !== satz) rat.textContent = satz;
  }, URTEIL_MS);
}

async function einzelbild(video: HTMLVideoElement): Promise<Blob> {
  const flaeche = new OffscreenCanvas(video.videoWidth, video.videoHeight);
  flaeche.getContext('2d')?.drawImage(video, 0, 0);
  return flaeche.convertToBlob({ type: 'image/jpeg', quality: 0.92 });
}

function ausschalten(bild: MediaStream): void {
  for (const spur of bild.getTracks()) spur.stop();
}
