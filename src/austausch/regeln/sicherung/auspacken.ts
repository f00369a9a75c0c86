/*
 * Recognises a container by its first bytes and passes the payload to `zerlegen`, decrypted first
 * if necessary. Refusals made here are `Dateifehler` with a code of their own, so a page can tell
 * a missing keyword from a foreign file.
 */
import { entschluesseln, KLEINSTES_CHIFFRAT } from './chiffre.ts';
import { beschaedigt, Dateifehler } from './fehler.ts';
import { type Ausgepackt, zerlegen } from './nutzlast.ts';
import { abschrift } from './stuecke.ts';
import {
  beginntMitKennung,
  istVerschluesselt,
  KENNUNG,
  OFFEN,
  VORSPANN_BYTES,
} from './vorspann.ts';

/** Opens a container and checks it, or fails with a `Dateifehler`. */
export async function auspacken(datei: Blob | BufferSource, schluessel = ''): Promise<Ausgepackt> {
  const blob = datei instanceof Blob ? datei : new Blob([datei]);
  const vorspann = new Uint8Array(await blob.slice(0, VORSPANN_BYTES).arrayBuffer());
  // Slicing reads nothing yet; the content is fetched only once the kind of file is known.
  const rest = blob.slice(VORSPANN_BYTES);
  if (istVerschluesselt(vorspann)) return zerlegen(await aufschliessen(rest, schluessel));
  if (beginntMitKennung(vorspann) && vorspann[KENNUNG.length] === OFFEN) {
    return zerlegen(await abschrift(rest));
  }
  throw new Dateifehler('format', 'Das ist keine Drovalin-Sicherung.');
}

async function aufschliessen(chiffrat: Blob, schluessel: string): Promise<Blob> {
  if (!schluessel) {
    throw new Dateifehler(
      'schluessel_noetig',
      'Diese Sicherung ist verschlüsselt. Bitte das Schlüsselwort eingeben.',
    );
  }
  // Anything below 16 + 12 + 16 = 44 bytes cannot hold salt, initialisation vector and tag.
  if (chiffrat.size < KLEINSTES_CHIFFRAT) throw beschaedigt();
  const nutzlast = await entschluesseln(chiffrat, schluessel);
  // A failed tag looks the same for a wrong keyword and for changed bytes, so the message names
  // both.
  if (!nutzlast) {
    throw new Dateifehler(
      'schluessel',
      'Das Schlüsselwort stimmt nicht, oder die Datei ist beschädigt.',
    );
  }
  return nutzlast;
}
