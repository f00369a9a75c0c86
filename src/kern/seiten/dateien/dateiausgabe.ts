import * as Huelle from '../../daten/huelle/index.ts';
import { gescheitertText, meldungVon } from '../../regeln/ergebnis.ts';
import { h } from '../h.ts';
import { kurzMeldung } from '../kurzMeldung.ts';
import { dateiAdresse } from './dateiadresse.ts';

/** A download that is still starting has this long to read the file. */
const FREIGABE_MS = 60_000;

/** Whether files leave through the Android shell, where a download would do nothing. */
export function inHuelle(): boolean {
  return Huelle.istHuelle() && Huelle.dateienVerfuegbar();
}

/** Saves a file on the device, under its name. */
export function dateiSpeichern(
  inhalt: Huelle.Ausgabeinhalt,
  name: string,
  typ = 'application/octet-stream',
): void {
  if (inHuelle()) huelleAusgeben(inhalt, name, typ, 'teilen');
  else herunterladen(inhalt, name, typ);
}

/** Hands a file to the share sheet or the viewer and tells the user how it went. Never fails. */
export async function huelleAusgeben(
  inhalt: Huelle.Ausgabeinhalt,
  name: string,
  typ: string,
  modus: Huelle.Ausgabemodus,
  meld: (text: string) => void = kurzMeldung,
  fertig?: () => void,
): Promise<void> {
  try {
    await Huelle.dateiAusgeben(inhalt, name, typ, modus);
  } catch (fehler) {
    meld(fehlerText(fehler));
    return;
  }
  meld(
    modus === 'oeffnen'
      ? 'Datei geöffnet.'
      : 'Teilen geöffnet. Wähle dort, wohin die Datei soll (zum Beispiel „In Downloads speichern“).',
  );
  fertig?.();
}

/** Whoever only closed the share sheet or the viewer needs no message. */
function fehlerText(fehler: unknown): string {
  return /cancel|abgebrochen/i.test(meldungVon(fehler)) ? '' : gescheitertText(fehler);
}

function herunterladen(inhalt: Huelle.Ausgabeinhalt, name: string, typ: string): void {
  const adresse = dateiAdresse(inhalt, typ);
  const verweis = h('a', { href: adresse, download: name });
  document.body.append(verweis);
  verweis.click();
  verweis.remove();
  setTimeout(() => URL.revokeObjectURL(adresse), FREIGABE_MS);
}
