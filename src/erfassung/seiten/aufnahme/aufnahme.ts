import { knopfreihe, vorweg } from '../../../kern/seiten/bloecke.ts';
import { dateiknopf } from '../../../kern/seiten/felder/bausteine.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { kameraOeffnen } from './kamera.ts';
import { lesenUndZeigen } from './lesen.ts';

/** Camera, file chooser, and the line that tells how far the reading is. */
export function aufnahmeBereich(): Kind {
  const live = h('div', { class: 'kamera' });
  const status = h('p', { class: 'lesestand', role: 'status' });
  const gewaehlt = (ereignis: Event) => {
    const eingabe = ereignis.currentTarget as HTMLInputElement;
    const [bild] = eingabe.files ?? [];
    // Emptied, so that the same file can be chosen once more.
    eingabe.value = '';
    if (bild) lesenUndZeigen(bild, status);
  };
  const ausweich = h('input', {
    type: 'file',
    accept: 'image/*',
    capture: 'environment',
    hidden: true,
    'aria-label': 'Foto aufnehmen',
    onchange: gewaehlt,
  });
  const aufgenommen = (foto: Blob) => lesenUndZeigen(foto, status);
  return [
    live,
    status,
    ausweich,
    // The words of a consent fill more than a phone.
    vorweg(
      knopfreihe(
        h('button', {
          type: 'button',
          class: 'knopf',
          text: 'Mit der Kamera aufnehmen',
          onclick: () => kameraOeffnen({ live, status, ausweich, aufgenommen }),
        }),
        dateiknopf('Aus Datei', { accept: 'image/*', onchange: gewaehlt }),
      ),
    ),
  ];
}
