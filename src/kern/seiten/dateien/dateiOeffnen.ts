import {
  type Dateiangaben,
  genannterTyp,
  NUR_SPEICHERN,
  sichererTyp,
} from '../../regeln/dateityp.ts';
import { gescheitertText } from '../../regeln/ergebnis.ts';
import { beimVerlassen } from '../ablauf/zyklus.ts';
import { h } from '../h.ts';
import { dateiAdresse } from './dateiadresse.ts';
import { dateiSpeichern, huelleAusgeben, inHuelle } from './dateiausgabe.ts';

export const DATEI_NOCH_NICHT_DA =
  'Diese Datei ist noch nicht auf diesem Gerät. Tippe unter Einstellungen › Deine Daten › Konto auf „Jetzt abgleichen“, dann wird sie geholt.';

const FREIGABE_MS = 600_000;

/** Opens or saves a stored file and tells in `statusEl` what keeps it from that. Never fails. */
export async function dateiOeffnen(
  lade: () => Promise<Dateiangaben | null | undefined>,
  speichern: boolean,
  statusEl: Element,
): Promise<void> {
  const sagen = (text: string) => statusEl.replaceChildren(text);
  try {
    const datei = await lade();
    if (!datei) return sagen('Die Datei wurde nicht gefunden.');
    if (!datei.inhalt) return sagen(DATEI_NOCH_NICHT_DA);
    const name = datei.name || 'Datei';
    const typ = genannterTyp(datei);
    sagen('');
    if (inHuelle()) {
      await huelleAusgeben(datei.inhalt, name, typ, speichern ? 'teilen' : 'oeffnen', sagen);
    } else if (speichern || sichererTyp(datei) === NUR_SPEICHERN) {
      dateiSpeichern(datei.inhalt, name, typ);
    } else {
      imFenster(dateiAdresse(datei.inhalt, typ), statusEl);
    }
  } catch (fehler) {
    sagen(gescheitertText(fehler));
  }
}

/** The picture in a stored file for as long as the page stands; nothing for any other file. */
export function dateiVorschau(
  datei: Dateiangaben | null | undefined,
  alt: string,
  klasse = 'vorschau',
): HTMLElement | null {
  if (!datei || !sichererTyp(datei).startsWith('image/')) return null;
  if (!datei.inhalt) return h('p', { class: 'hilfe', text: DATEI_NOCH_NICHT_DA });
  const src = dateiAdresse(datei.inhalt, datei.mime);
  beimVerlassen(() => URL.revokeObjectURL(src));
  return h('img', { class: klasse, src, alt });
}

function imFenster(href: string, statusEl: Element): void {
  setTimeout(() => URL.revokeObjectURL(href), FREIGABE_MS);
  // With „noopener“ the answer would always be nothing, and a blocked window could not be told.
  const fenster = open(href, '_blank');
  if (fenster) {
    fenster.opener = null;
    return;
  }
  const text = 'Tippe hier, um die Datei zu öffnen';
  statusEl.append(h('a', { class: 'knopf leise', href, target: '_blank', rel: 'noopener', text }));
}
