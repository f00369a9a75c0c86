/*
 * Provides a box that switches between two views: a form that makes a file, and the finished file
 * with buttons to save, share or start again. Both views replace the whole content of the same
 * element, so the caller places it once. The caller supplies the texts, the controls and the
 * making of the file; the box handles progress, errors and focus.
 */
import { type Ergebnis, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { fehlerzeile, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { dateiSpeichern } from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { arbeitszeile, nichtGeklappt } from '../bausteine.ts';
import { teilenKnopf } from '../teilenKnopf.ts';

interface Datei {
  /**
   * Either form can be passed as a BlobPart to teilenKnopf.
   */
  readonly bytes: Blob | Uint8Array<ArrayBuffer>;
  readonly name: string;
}

export interface Dateikasten<D extends Datei> {
  readonly knopf: string;
  readonly klasse?: string;
  readonly status: string;
  readonly mime: string;
  /** The choices before the file is made, and how it is made from them. */
  readonly anfang: () => {
    /**
     * anfang is called for every new start, so controls created inside it begin with their
     * presets, and erzeugen can read exactly those controls.
     */
    readonly felder?: Kind;
    readonly erzeugen: () => Promise<Ergebnis<D>>;
  };
  readonly fertig: (datei: D) => Kind;
}

/** Makes a file when it is asked for and then hands it out, as often as the user likes. */
export function dateikasten<D extends Datei>(angaben: Dateikasten<D>): HTMLElement {
  const kasten = h('div', { class: 'dateikasten' });
  anfangen();
  return kasten;

  function anfangen(): void {
    const { felder, erzeugen } = angaben.anfang();
    const fehler = fehlerzeile();
    const status = arbeitszeile();
    const knopf = h('button', {
      type: 'submit',
      class: angaben.klasse ?? 'knopf',
      text: angaben.knopf,
    });
    const onsubmit = (ereignis: Event) => {
      // Without this the browser would submit the form itself and reload the page.
      ereignis.preventDefault();
      nurEinmal(knopf, async () => {
        fehler.textContent = '';
        status.textContent = angaben.status;
        try {
          const datei = await erzeugen();
          // A refusal without a general message, or with an empty one, still gets a text.
          if (datei.ok) ausgeben(datei);
          else fehler.textContent = datei.fehler['allgemein'] || NICHT_GEKLAPPT;
        } catch (ursache) {
          fehler.textContent = nichtGeklappt(ursache, '');
        }
        // Reached after success, refusal and exception alike, so the progress text can't remain
        // beside an error.
        status.textContent = '';
      });
    };
    kasten.replaceChildren(
      h(
        'form',
        { class: 'formular', novalidate: true, onsubmit },
        felder,
        h('div', { class: 'ausloeser' }, fehler, status, knopfreihe(knopf)),
      ),
    );
  }

  function ausgeben(datei: D): void {
    const { bytes, name } = datei;
    // A tabindex of -1 makes the div focusable from code without adding it to the tab order.
    const inhalt = h('div', { tabindex: -1 }, angaben.fertig(datei));
    kasten.replaceChildren(
      inhalt,
      ...[
        knopfreihe(
          aktionsknopf('Auf dem Gerät speichern', 'knopf', async () =>
            dateiSpeichern(bytes, name, angaben.mime),
          ),
          teilenKnopf(bytes, name, angaben.mime),
          h('button', {
            type: 'button',
            class: 'knopf leise',
            text: 'Neu erstellen',
            onclick: anfangen,
          }),
        ),
      ].filter((teil) => teil !== null),
    );
    // The button that was pressed is gone with the form. Moving the focus to the result keeps
    // keyboard users in place and lets a screen reader read it. It has to follow replaceChildren,
    // as a detached element can't take the focus.
    inhalt.focus();
  }
}
