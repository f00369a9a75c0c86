import type { Pluginsuche } from './plugins.ts';

export type Ausgabeinhalt = string | Blob | ArrayBuffer | ArrayBufferView;
export type Ausgabemodus = 'teilen' | 'oeffnen';

const ORDNER = 'ausgabe';
const SCHEIBE = 32_768;
/** A file goes to the shell in slices. Their size divides by 3, so each is base64 of its own. */
const DATEISCHEIBE = 3 * 2 ** 20;

/** Gives files and texts out of the application: to the share sheet or to the device's viewer. */
export function dateien(plugin: Pluginsuche) {
  function dateienVerfuegbar(): boolean {
    return Boolean(plugin('Dateisystem')?.schreiben && plugin('Teilen')?.teilen);
  }

  /** Fails with a message for the user; also when the user closes the share sheet. */
  async function dateiAusgeben(
    inhalt: Ausgabeinhalt,
    name: string,
    typ = '',
    modus: Ausgabemodus = 'teilen',
  ): Promise<{ ok: true; modus: Ausgabemodus }> {
    if (!dateienVerfuegbar()) throw new Error('Die Datei-Funktionen der App sind nicht da.');
    const sichererName = dateiname(name);
    const adresse = await schreiben(sichererName, blobVon(inhalt));
    if (modus === 'oeffnen') {
      await oeffnen(adresse, typ);
      return { ok: true, modus };
    }
    const titel = { titel: sichererName, fenstertitel: sichererName };
    await plugin('Teilen')?.teilen?.({ ...titel, dateien: [adresse] });
    return { ok: true, modus: 'teilen' };
  }

  async function textTeilen(titel: string, text: string): Promise<void> {
    const blatt = plugin('Teilen');
    if (!blatt?.teilen) throw new Error('kein Teilen');
    await blatt.teilen({ titel, fenstertitel: titel, text });
  }

  /** The folder holds one file at most; the one before it goes first. */
  async function schreiben(name: string, inhalt: Blob): Promise<string> {
    const ablage = plugin('Dateisystem');
    try {
      await ablage?.ordnerLoeschen?.({ pfad: ORDNER, samtInhalt: true });
    } catch {
      // Nothing was there to remove.
    }
    const pfad = `${ORDNER}/${name}`;
    const scheibe = (ab: number) => base64Von(inhalt.slice(ab, ab + DATEISCHEIBE));
    const antwort = await ablage?.schreiben?.({
      pfad,
      base64: await scheibe(0),
      ordnerAnlegen: true,
    });
    if (!antwort?.adresse) throw nichtGeschrieben();
    for (let ab = DATEISCHEIBE; ab < inhalt.size; ab += DATEISCHEIBE) {
      if (!ablage?.anhaengen) throw nichtGeschrieben();
      await ablage.anhaengen({ pfad, base64: await scheibe(ab) });
    }
    return antwort.adresse;
  }

  async function oeffnen(adresse: string, typ: string): Promise<void> {
    const oeffner = plugin('Oeffnen');
    if (!oeffner?.oeffnen) {
      throw new Error('Zum Öffnen fehlt die Funktion in der App. Nutze „Auf dem Gerät speichern“.');
    }
    const pfad = decodeURIComponent(adresse.replace(/^file:\/\//, ''));
    await oeffner.oeffnen(typ ? { pfad, typ } : { pfad });
  }

  return { dateienVerfuegbar, dateiAusgeben, textTeilen };
}

/** A name that every file system takes and that leads into no other folder. */
export function dateiname(name: string | null | undefined): string {
  const sicher = Array.from(name ?? '', (zeichen) =>
    zeichen < ' ' || '\\/:*?"<>|'.includes(zeichen) ? '_' : zeichen,
  );
  return (
    sicher
      .join('')
      .replace(/^[.\s]+/, '')
      .trimEnd() || 'datei'
  );
}

export async function base64Von(inhalt: Ausgabeinhalt): Promise<string> {
  const bytes = new Uint8Array(await blobVon(inhalt).arrayBuffer());
  let binaer = '';
  // A call takes only so many arguments; a whole file would be too many.
  for (let von = 0; von < bytes.length; von += SCHEIBE) {
    binaer += Reflect.apply(String.fromCharCode, null, bytes.subarray(von, von + SCHEIBE));
  }
  const base64 = btoa(binaer);
  // What is too much for it, `btoa` answers with an empty text and no error.
  if (base64.length !== Math.ceil(bytes.length / 3) * 4) throw nichtGeschrieben();
  return base64;
}

function blobVon(inhalt: unknown): Blob {
  if (inhalt instanceof Blob) return inhalt;
  if (typeof inhalt === 'string' || inhalt instanceof ArrayBuffer || ArrayBuffer.isView(inhalt)) {
    return new Blob([inhalt as BlobPart]);
  }
  throw new Error('Unbekannte Datei');
}

function nichtGeschrieben(): Error {
  return new Error('Die Datei konnte nicht geschrieben werden.');
}
