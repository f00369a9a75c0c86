/*
 * Checks the form input for a document and turns it into values plus messages for each field.
 * pruefeNeuesDokument settles source, name and file first, passes the input through
 * pruefeDokument, then adds its own messages to the same fehler object. That is why both work out
 * ok at the very end.
 */
import { hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { normalisiereLink } from '../../kern/regeln/link.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { istGefuellteDatei } from './datei.ts';
import { felder, QUELLEN } from './dokumente.ts';

export function pruefeDokument(roh: Rohwerte, quelle: unknown, jahr: number): Pruefung {
  const { werte, fehler } = pruefeWerte(felder(quelle), roh, jahr);
  // A message that pruefeWerte already gave for this field stays.
  if (!werte['art']) fehler['art'] ??= 'Bitte die Art des Dokuments wählen.';
  const link = normalisiereLink(werte['link']);
  if (quelle === 'link' && !link) {
    fehler['link'] = werte['link']
      ? 'Das ist kein gültiger Link. Er soll mit http oder https beginnen, zum Beispiel https://hersteller.example/anleitung.pdf'
      : 'Bitte den Link eingeben.';
  }
  return { ok: !hatMeldung(fehler), werte: { ...werte, link }, fehler };
}

/** A new document also needs its source, and a file names it where the user did not. */
export function pruefeNeuesDokument(
  roh: Rohwerte,
  jahr: number,
): Pruefung & { readonly datei: Blob | null } {
  const quelle = alsText(roh['quelle']);
  // With another source a file left in the form is ignored, so it neither names the document nor
  // gets returned.
  const gewaehlt = quelle === 'datei' ? roh['datei'] : null;
  const bezeichnung = alsText(roh['bezeichnung']) || nameAusDatei(gewaehlt);
  const { werte, fehler } = pruefeDokument({ ...roh, bezeichnung }, quelle, jahr);
  const datei = istGefuellteDatei(gewaehlt) ? gewaehlt : null;
  if (!QUELLEN.some(({ wert }) => wert === quelle)) {
    fehler['quelle'] = 'Bitte wählen, ob du eine Datei oder einen Link ablegen möchtest.';
  }
  if (quelle === 'datei' && !datei) fehler['datei'] = 'Bitte eine Datei auswählen.';
  return { ok: !hatMeldung(fehler), werte: { ...werte, quelle }, fehler, datei };
}

/** The name of a chosen file without its last extension. */
export function nameAusDatei(datei: unknown): string {
  // Cuts from the last dot: "scan.2024.pdf" gives "scan.2024", a name without a dot stays whole.
  return datei instanceof File ? datei.name.replace(/\.[^.]+$/, '') : '';
}
