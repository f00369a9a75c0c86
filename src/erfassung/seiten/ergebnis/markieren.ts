/*
 * Opens a dialog in which the user draws a rectangle on a photo, and reads the value of one field
 * from it. The pointer events become a box in fractions of the image, from 0 to 1, so it doesn't
 * depend on the size on the screen. On confirmation the text inside the box is interpreted for the
 * field, stored in s.felder and, if it is valid, its place is remembered for the kind of document.
 * The photo and the box are shared by the inner functions and belong together: changing the photo
 * discards the box.
 */
import { beimVerlassen, zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { rechteckLesen } from '../../daten/motor/index.ts';
import {
  type Angabe,
  type Box,
  boxRelativ,
  normal,
  rechteckText,
  textRahmen,
} from '../../regeln/erfassung/index.ts';
import { vorlagenschluessel } from '../../regeln/vorlagen.ts';
import { type Feldwert, type Foto, fotoAdresse, type Sitzung } from '../sitzung.ts';
import { feldAusText } from './nachlesen.ts';
import { neuZuordnen } from './person.ts';

/** Lets the user draw a rectangle around a value; it is read there, and the place is learned. */
export function markieren(s: Sitzung, angabe: Angabe): void {
  // Starts with the photo taken last; without a photo no dialog opens.
  let foto = s.fotos.at(-1);
  if (!foto) return;
  let box: Box | null = null;
  const kopf = h(
    'p',
    { role: 'status' },
    `Ziehe mit dem Finger ein Rechteck um „${angabe.label}“ auf dem Bild.`,
  );
  const bild = h('img', { draggable: 'false' });
  const rechteck = h('div', { class: 'markierung', hidden: true });
  const flaeche = h('div', { class: 'markierflaeche' }, bild, rechteck);
  const dialog: HTMLDialogElement = h(
    'dialog',
    { class: 'markieren', 'aria-label': 'Stelle markieren', onclose: () => dialog.remove() },
    kopf,
    s.fotos.length > 1 && fotowahl(s, (gewaehltes) => zeigen(gewaehltes)),
    flaeche,
    knopfreihe(
      h('button', { type: 'button', class: 'knopf', text: 'Diese Stelle lesen', onclick: lesen }),
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: 'Abbrechen',
        onclick: () => dialog.close(),
      }),
    ),
  );
  zeigen(foto);
  ziehen(flaeche, bild, (gezogen) => {
    box = gezogen;
    rechteck.hidden = false;
    // The box is in fractions, the style in percent: x from 0.2 to 0.5 gives left 20% and width
    // 30%. This fits as long as the area is exactly as large as the image.
    Object.assign(rechteck.style, {
      left: prozent(gezogen.x0),
      top: prozent(gezogen.y0),
      width: prozent(gezogen.x1 - gezogen.x0),
      height: prozent(gezogen.y1 - gezogen.y0),
    });
  });
  // showModal throws for a dialog that isn't in the document, so it is appended first.
  document.body.append(dialog);
  dialog.showModal();
  // Closing also removes the element through onclose, so no dialog is left over the next page.
  beimVerlassen(() => dialog.close());

  function zeigen(neues: Foto): void {
    foto = neues;
    // The fractions were drawn on the former photo and would point to some other place on this
    // one.
    box = null;
    rechteck.hidden = true;
    bild.src = fotoAdresse(neues);
    bild.alt = `Dein Scan, Seite ${neues.nr}`;
  }

  async function lesen(): Promise<void> {
    // Held before the waiting starts: the dialog stays usable while reading, and a new rectangle
    // or photo must not mix with the text of this one.
    const [gezogen, auf, { artId }] = [box, foto, s];
    if (!gezogen || !auf || !artId || zuKlein(gezogen)) {
      kopf.textContent = 'Bitte zuerst ein Rechteck ziehen.';
      return;
    }
    kopf.textContent = 'Wird gelesen …';
    try {
      const text = await textAn(auf, gezogen);
      // Closed meanwhile, by another tap or with the page.
      if (!dialog.open) return;
      const gelesen = feldAusText(angabe, text);
      const sicher = gelesen?.ok && istBezeugt(angabe, gelesen.wert, auf, gezogen);
      // A value marked „hand“ is kept by ergebnisAufbauen. NICHTS_GELESEN lacks the mark, so a
      // later rebuild may fill the field from the pages again.
      s.felder[angabe.rolle] = gelesen
        ? { ...gelesen, status: sicher ? 'sicher' : 'unsicher', hand: true }
        : NICHTS_GELESEN;
      // An uncertain value is enough to learn the place, provided it is valid for the field.
      if (gelesen?.ok) merken(artId, angabe.rolle, auf, gezogen);
      await neuZuordnen(s, angabe.rolle);
    } catch {
      // The dialog stays open with its rectangle, so the same place can be tried again.
      kopf.textContent = 'Das Lesen hat nicht geklappt.';
      return;
    }
    dialog.close();
    await zeigeAnOrt();
  }
}

const NICHTS_GELESEN: Feldwert = {
  wert: '',
  status: 'fehlt',
  hinweis: 'An dieser Stelle wurde nichts gelesen.',
  quelle: '',
};

function fotowahl({ fotos }: Sitzung, gewaehlt: (foto: Foto) => void): HTMLElement {
  const optionen = fotos.map(({ nr }) => ({ wert: String(nr), label: `Seite ${nr}` }));
  const feld = { key: 'seite', label: 'Seite wählen', typ: 'auswahl', optionen } as const;
  return feldElement(feld, String(fotos.length), null, (ereignis) => {
    const { value } = ereignis.currentTarget as HTMLSelectElement;
    const foto = fotos.find(({ nr }) => String(nr) === value);
    if (foto) gewaehlt(foto);
  });
}

/** No wrong digit makes another valid date of most dates. Anything else needs a second reading that agrees. */
function istBezeugt(angabe: Angabe, wert: string, { lesedienst, seite }: Foto, box: Box): boolean {
  if (angabe.typ === 'datum') return true;
  // A photo from the reading service has no second reading, as textAn took its text from the same
  // page data; its values other than dates therefore stay uncertain. For other photos the text of
  // the whole page is compared with the fresh reading of the rectangle.
  const vorher = lesedienst ? null : feldAusText(angabe, rechteckText(seite, box));
  return vorher !== null && normal(vorher.wert) === normal(wert);
}

function textAn({ lesedienst, seite, bild }: Foto, box: Box): Promise<string> | string {
  return lesedienst ? rechteckText(seite, box) : rechteckLesen(bild, box);
}

/** Only where the value stands, never the value. Nobody waits for it. */
function merken(artId: string, rolle: string, { nr, lesedienst, seite }: Foto, box: Box): void {
  // For the reading service the box is stored relative to the frame of the text, otherwise
  // relative to the image. Without a frame there is nothing to relate it to, and the place isn't
  // learned.
  const rahmen = lesedienst && textRahmen(seite);
  if (lesedienst && !rahmen) return;
  daten()
    .erfassungVorlageMerken(
      vorlagenschluessel(artId, nr, lesedienst),
      rolle,
      rahmen ? boxRelativ(box, rahmen) : box,
    )
    .catch(() => {});
}

/** Tells the rectangle between where the finger came down and where it is, in fractions. */
function ziehen(flaeche: HTMLElement, bild: HTMLElement, gezogen: (box: Box) => void): void {
  let von: readonly [number, number] | null = null;
  const ort = ({ clientX, clientY }: PointerEvent) => {
    // Measured at each event, since the image may have moved or changed its size. With the left
    // edge at 100 and a width of 400, a pointer at 200 gives 0.25.
    const { left, top, width, height } = bild.getBoundingClientRect();
    return [anteil((clientX - left) / width), anteil((clientY - top) / height)] as const;
  };
  flaeche.addEventListener('pointerdown', (ereignis) => {
    ereignis.preventDefault();
    // Moves keep arriving when the finger leaves the area, and anteil then holds the box at the
    // edge of the image.
    flaeche.setPointerCapture(ereignis.pointerId);
    von = ort(ereignis);
  });
  flaeche.addEventListener('pointermove', (ereignis) => {
    if (!von) return;
    // Sorting the corners allows dragging in any direction: from 0.6 back to 0.2 gives x0 = 0.2
    // and x1 = 0.6.
    const [[x0, y0], [x1, y1]] = [von, ort(ereignis)];
    gezogen({
      x0: Math.min(x0, x1),
      y0: Math.min(y0, y1),
      x1: Math.max(x0, x1),
      y1: Math.max(y0, y1),
    });
  });
  // Without this a mouse would go on drawing after its button is released. The last box stays for
  // reading.
  for (const ende of ['pointerup', 'pointercancel']) {
    flaeche.addEventListener(ende, () => {
      von = null;
    });
  }
}

function zuKlein({ x0, y0, x1, y1 }: Box): boolean {
  // Falling short in one direction is enough: 2% of the width or 1% of the height is the least.
  return x1 - x0 < 0.02 || y1 - y0 < 0.01;
}

function anteil(wert: number): number {
  return Math.min(1, Math.max(0, wert));
}

function prozent(wert: number): string {
  return `${wert * 100}%`;
}
