/*
 * Reads a code from the live camera or from a photo and, if it holds an alarm, moves on to the
 * page of that alarm. Both ways end in gefunden. They share the flag `vorbei`, set on leaving and
 * on success, which ends the search loop and keeps a late answer from acting. The camera goes
 * round in a circle: kameraStarten hands its stream to suchen, and suchen calls kameraStarten
 * again when that stream has become inactive.
 */
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { notrufAdresse, notrufGesehen, notrufLagen } from '../notruf/pruefen.ts';
import { codeSuchen } from './leser.ts';

const TITEL = 'Notruf-Code scannen';
const PAUSE_MS = 250;
const KANTE_BILD = 900;
const KANTEN_FOTO = [1200, 600];

/** Takes an alarm over from the screen of another device, without any network. */
export function seiteScan(): void {
  const video = h('video', { class: 'scan-bild', playsinline: true, muted: true });
  const status = h('p', { class: 'meldung', role: 'status', text: 'Kamera wird gestartet …' });
  const foto = h('input', {
    type: 'file',
    id: 'scan-foto',
    accept: 'image/*',
    capture: 'environment',
    onchange: () => fotoLesen(),
  });
  seite(
    TITEL,
    [
      h('h1', { text: TITEL }),
      absatz('Halte die Kamera auf den QR-Code des ersten Geräts. Internet ist nicht nötig.'),
      video,
      status,
      h(
        'div',
        { class: 'feld' },
        h('label', { for: foto.id, text: 'Oder Foto vom Code aufnehmen' }),
        foto,
      ),
    ],
    leiste(verweis('Zurück', '#/')),
  );

  const sagen = (text: string, ton = '') => {
    status.textContent = text;
    status.dataset['zustand'] = ton;
  };
  const warnen = (text: string) => sagen(text, 'warnung');

  let vorbei = false;
  let strom: MediaStream | null = null;
  beimVerlassen(() => {
    vorbei = true;
    strom?.getTracks().forEach((spur) => {
      spur.stop();
    });
  });
  kameraStarten();

  async function kameraStarten(): Promise<void> {
    try {
      const bewilligt = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: 'environment' },
      });
      strom = bewilligt;
      // The permission may come when nobody looks any more.
      if (vorbei) {
        // If the page has been left, the handler above has already run and did not know this
        // stream, so the camera would stay on.
        for (const spur of bewilligt.getTracks()) spur.stop();
        return;
      }
      video.srcObject = bewilligt;
      sagen('Code wird gesucht …');
      await suchen(bewilligt);
    } catch {
      // A browser that offers no mediaDevices ends here too, as reading from it throws. The photo
      // field below remains as the other way.
      video.hidden = true;
      warnen(
        'Die Kamera lässt sich hier nicht öffnen. Erlaube die Kamera oder nimm unten ein Foto vom Code auf.',
      );
    }
  }

  /**
   * One picture after the other, so that a slow phone is not flooded. A phone that was locked meanwhile
   * may have taken the camera away, and its last picture would be searched for ever.
   */
  async function suchen(kamera: MediaStream): Promise<void> {
    while (!vorbei) {
      if (!kamera.active) return kameraStarten();
      // A browser may refuse to play. The refusal is dropped, and the next round tries again while
      // the video is still paused.
      if (video.paused) video.play().catch(() => {});
      // Both are 0 until the video knows its size, and the search is skipped for that round.
      const { videoWidth: breite, videoHeight: hoehe } = video;
      const text =
        breite && (await codeSuchen(video, [breite, hoehe], KANTE_BILD).catch(() => null));
      // A code that is no alarm leaves its warning standing and the search goes on. After a
      // success the loop ends at its next test of `vorbei`.
      if (text) await gefunden(text);
      await new Promise((weiter) => setTimeout(weiter, PAUSE_MS));
    }
  }

  async function fotoLesen(): Promise<void> {
    const [datei] = foto.files ?? [];
    if (!datei) return;
    sagen('Foto wird gelesen …');
    try {
      const bild = await createImageBitmap(datei);
      let text: string | null = null;
      // The second size is tried only if the first found nothing, because `??=` skips its right
      // side once there is a text. A photo of 4000 by 3000 is searched at 1200 by 900, then at 600
      // by 450.
      for (const kante of KANTEN_FOTO) {
        text ??= await codeSuchen(bild, [bild.width, bild.height], kante);
      }
      bild.close();
      if (text) await gefunden(text);
      else {
        warnen('Auf dem Foto ist kein Code zu erkennen. Bitte noch einmal aufnehmen.');
      }
    } catch {
      warnen('Das Foto konnte nicht gelesen werden.');
    }
    // Without this, choosing the same file again would raise no change event.
    foto.value = '';
  }

  async function gefunden(inhalt: string): Promise<void> {
    try {
      const alarm = await daten().mobQrUebernehmen(inhalt);
      // The page may have been left, or the other way may have found its code, while this one was
      // being stored.
      if (vorbei) return;
      if (!alarm) {
        warnen('Das ist kein Notruf-Code von Drovalin.');
        return;
      }
      vorbei = true;
      notrufGesehen.add(alarm.kennung);
      // What has just been read counts, not what the service said before.
      notrufLagen.delete(alarm.kennung);
      location.hash = notrufAdresse(alarm.kennung);
    } catch {
      warnen('Der Code konnte nicht gespeichert werden.');
    }
  }
}
