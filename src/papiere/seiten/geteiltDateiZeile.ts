/*
 * Draws one row for a shared file, with buttons to open and to save it. Both buttons run the same
 * steps: fetch through `holen`, wrap the bytes in a blob, hand it to `dateiOeffnen`. Progress and
 * failures go to one status line below the buttons.
 */
import { gescheitertText } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText, istTafel } from '../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { dateiOeffnen } from '../../kern/seiten/dateien/dateiOeffnen.ts';
import { h } from '../../kern/seiten/h.ts';

/** A file of another person's vehicle. It lies at the account service alone. */
export interface GeteilteDatei {
  readonly id: string;
  readonly name: string;
  readonly mime: string;
  /**
   * Null means the size is unknown and the row leaves it out; 0 is still shown as a size.
   */
  readonly groesse: number | null;
}

/** A refusal is one text, or messages by field. */
type Geholt =
  | { readonly ok: true; readonly bytes?: Uint8Array }
  | { readonly ok: false; readonly fehler: unknown };

/** One such file, which `holen` fetches anew each time that it is opened. */
export function geteiltDateiZeile(
  datei: GeteilteDatei,
  holen: (datei: GeteilteDatei) => Promise<Geholt>,
): HTMLElement {
  const status = h('p', { class: 'datei-meldung', role: 'status' });
  // The outer call fixes whether to save or to open; the inner function is the click handler.
  const ausgeben = (speichern: boolean) => async () => {
    status.textContent = 'Wird geladen …';
    try {
      const antwort = await holen(datei);
      // A success without bytes counts as a failure too. `grund` gives an empty text for it, so
      // the general message is shown.
      if (!antwort.ok || !antwort.bytes) {
        status.textContent = grund(antwort) || 'Die Datei konnte nicht geladen werden.';
        return;
      }
      const inhalt = new Blob([antwort.bytes as BlobPart]);
      // `dateiOeffnen` expects a loader, so the content already fetched is wrapped in one. The
      // await keeps its failures inside this `try`.
      await dateiOeffnen(async () => ({ ...datei, inhalt }), speichern, status);
    } catch (fehler) {
      status.textContent = gescheitertText(fehler);
    }
  };
  return h(
    'li',
    { class: 'geteilte-datei' },
    absatz(
      h('strong', { text: datei.name }),
      datei.groesse !== null && ` (${Hilfen.groesse(datei.groesse)})`,
    ),
    knopfreihe(
      aktionsknopf('Öffnen', 'knopf leise', ausgeben(false)),
      aktionsknopf('Speichern', 'knopf leise', ausgeben(true)),
    ),
    status,
  );
}

function grund(antwort: Geholt): string {
  if (antwort.ok) return '';
  // Of messages by field, the one under `allgemein` is used, since this row has no fields to
  // attach others to.
  return alsText(istTafel(antwort.fehler) ? antwort.fehler['allgemein'] : antwort.fehler);
}
