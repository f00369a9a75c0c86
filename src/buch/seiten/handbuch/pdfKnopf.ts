/*
 * Puts a button with a help text and a status area on the page and, on a press, makes the PDF and
 * hands it over as a download. The pictures are fetched first, because the PDF is built in one go
 * from their bytes. A picture that cannot be fetched is left out of that set, so the work goes on
 * without it.
 */
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { dateiSpeichern } from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { h } from '../../../kern/seiten/h.ts';
import { rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { BILDER } from '../../regeln/handbuch/bloecke.ts';
import { pdf } from '../../regeln/handbuch/pdf.ts';
import { ui } from '../../regeln/handbuch/ui.ts';
import { bildadresse } from './bloecke.ts';

/** Saves the whole manual, or the one chapter that is named. */
export function handbuchPdfKnopf(sp?: string, nur?: string | null): HTMLElement {
  const u = ui(sp);
  const titel = nur ? u.pdfKapitel : u.pdfKnopf;
  const antwort = rueckmeldung();
  const speichern = async () => {
    antwort.status(u.pdfLaeuft);
    try {
      const datei = pdf(sp, await bilderHolen(), { version: VERSION, datum: daten().jetzt(), nur });
      dateiSpeichern(datei.bytes, datei.name, 'application/pdf');
      antwort.status(`${u.pdfFertig}${datei.name}`);
    } catch {
      // Reached when building or saving throws. A failed picture does not lead here, since
      // bildHolen has already turned it into null.
      antwort.fehler(u.pdfFehler);
    }
  };
  return h(
    'section',
    { class: 'steuerung', 'aria-label': titel },
    aktionsknopf(titel, 'knopf leise', speichern),
    hilfe(u.pdfHilfe),
    antwort.zeilen,
  );
}

/** All that can be had, from the server or from what the offline worker has stored. */
async function bilderHolen(): Promise<Record<string, Uint8Array>> {
  // The requests run side by side. Promise.all would reject as a whole if one of them threw.
  const geholt = await Promise.all(BILDER.map(async (id) => [id, await bildHolen(id)] as const));
  return Object.fromEntries(geholt.flatMap(([id, bytes]) => (bytes ? [[id, bytes]] : [])));
}

async function bildHolen(id: string): Promise<Uint8Array | null> {
  try {
    const antwort = await fetch(bildadresse(id));
    // fetch also resolves for a 404, so without this test the bytes of an error page would pass as
    // a picture.
    return antwort.ok ? new Uint8Array(await antwort.arrayBuffer()) : null;
  } catch {
    return null;
  }
}
