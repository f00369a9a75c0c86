/*
 * Builds the block for a case's documents: one row for each document handed in, or a hint,
 * followed by the link that adds another.
 */
import { block, eintraege, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { Dokumentstand } from '../../../papiere/regeln/dokument.ts';
import { dokZeile } from '../../../papiere/seiten/dokumente/bereich.ts';

export function vorgangDokumenteBereich(
  liste: readonly Dokumentstand[],
  vorgangHash: string,
): HTMLElement {
  // The hint stands in only when `eintraege` gives back null or undefined, so an empty element
  // there would hide it.
  return block(
    'Dokumente und Bilder',
    eintraege(liste.map((dokument) => dokZeile(dokument))) ??
      hilfe(
        'Noch nichts abgelegt. Lege zum Beispiel ein Foto vom Schaden, die Rechnung der Werkstatt oder eine Seite aus dem Reparaturbuch ab.',
      ),
    knopfreihe(verweis('Bild oder Dokument hinzufügen', `${vorgangHash}/dokument/neu`)),
  );
}
