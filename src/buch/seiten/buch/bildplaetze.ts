import { jpegInfo } from '../../../austausch/regeln/pdf/jpeg.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { dateiAdresse } from '../../../kern/seiten/dateien/dateiadresse.ts';
import { h } from '../../../kern/seiten/h.ts';

interface Bild {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly beschriftung?: string;
}

interface Bildart {
  readonly klasse: string;
  /** Stands in a place until its picture comes. */
  readonly warten?: string;
  /** Stands there for good where there is none; a picture that could not be read leaves no trace. */
  readonly fehlt: string;
  readonly holen: (id: string) => Promise<Bild | null>;
}

/**
 * The places of pictures, filled one after another. A place lives as long as the page and moves
 * into each new drawing with its picture, so nothing is fetched or decoded twice and nothing jumps.
 */
export function bildplaetze({ klasse, warten, fehlt, holen }: Bildart) {
  const plaetze = new Map<string, HTMLElement>();
  const geholte = new Set<string>();
  let gesuchte: ReadonlyMap<string, string> = new Map();
  let lauf: Promise<void> | null = null;
  let verlassen = false;
  beimVerlassen(() => {
    verlassen = true;
  });

  const platz = (id: string): HTMLElement => {
    const element = plaetze.get(id) ?? h('div', { class: klasse }, warten && hilfe(warten));
    plaetze.set(id, element);
    return element;
  };
  const naechstes = () => (verlassen ? undefined : [...gesuchte].find(([id]) => !geholte.has(id)));
  const arbeiten = async () => {
    // Nothing may end before `lauf` holds it.
    await undefined;
    for (let bild = naechstes(); bild; bild = naechstes()) {
      const [id, name] = bild;
      geholte.add(id);
      const ziel = platz(id);
      const geholt = await holen(id).catch(() => undefined);
      if (verlassen) break;
      ziel.replaceChildren(...(geholt ? gezeigt(geholt, name) : [hilfe(fehlt)]));
      ziel.hidden = geholt === undefined;
    }
    lauf = null;
  };

  return {
    platz,
    /**
     * Fetches the pictures of the latest drawing, by identifier with their names. What only an
     * earlier one wanted is fetched no more. Ends when nothing is lacking.
     */
    fuellen(namen: ReadonlyMap<string, string>): Promise<void> {
      gesuchte = namen;
      lauf ??= arbeiten();
      return lauf;
    },
    /** The next drawing gets new places, to be filled anew. */
    leeren(): void {
      plaetze.clear();
      geholte.clear();
    },
  };
}

/** With its size, so that what stands below stays there while it is decoded. */
function gezeigt({ bytes, beschriftung }: Bild, alt: string): Node[] {
  const { breite, hoehe } = jpegInfo(bytes) ?? {};
  const src = dateiAdresse(bytes, 'image/jpeg');
  beimVerlassen(() => URL.revokeObjectURL(src));
  return [
    h('img', { alt, width: breite, height: hoehe, loading: 'lazy', src }),
    ...(beschriftung ? [hilfe(beschriftung)] : []),
  ];
}
