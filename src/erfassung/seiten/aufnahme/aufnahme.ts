import { knopfreihe, vorweg } from '../../../kern/seiten/bloecke.ts';
import { dateiknopf } from '../../../kern/seiten/felder/bausteine.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import type { Sitzung } from '../sitzung.ts';
import { kameraOeffnen } from './kamera.ts';
import { lesenUndZeigen } from './lesen.ts';
import { lesezeile, sagen } from './lesezeile.ts';

/** Camera, file chooser, and the line that tells how far the reading is. */
export function aufnahmeBereich(s: Sitzung): Kind {
  const live = h('div', { class: 'kamera' });
  const stand = lesezeile(s, ({ foto, nurGeraet }) => {
    lesenUndZeigen(s, foto, nurGeraet ? 'geraet' : undefined);
  });
  const gewaehlt = (ereignis: Event) => {
    const eingabe = ereignis.currentTarget as HTMLInputElement;
    const [bild] = eingabe.files ?? [];
    // Emptied, so that the same file can be chosen once more.
    eingabe.value = '';
    if (bild) lesenUndZeigen(s, bild);
  };
  const ausweich = h('input', {
    type: 'file',
    accept: 'image/*',
    capture: 'environment',
    hidden: true,
    'aria-label': 'Foto aufnehmen',
    onchange: gewaehlt,
  });
  const kamera = {
    live,
    ausweich,
    sagen: (text: string) => sagen(s, text),
    aufgenommen: (foto: Blob) => lesenUndZeigen(s, foto),
  };
  return [
    live,
    stand,
    ausweich,
    // The words of a consent fill more than a phone.
    vorweg(
      knopfreihe(
        h('button', {
          type: 'button',
          class: 'knopf',
          text: 'Mit der Kamera aufnehmen',
          onclick: () => kameraOeffnen(kamera),
        }),
        dateiknopf('Aus Datei', { accept: 'image/*', onchange: gewaehlt }),
      ),
    ),
  ];
}
