/*
 * Draws the page of one workshop case. The case is loaded first, because its vehicle and its
 * current values decide what else is read; the rest then comes in parallel and is set in two
 * columns.
 */
import { hinweis, spalten } from '../../kern/seiten/bloecke.ts';
import { nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { vorgangKostenBlock } from '../../kosten/seiten/bausteine.ts';
import * as Werkstatt from '../../werkstatt/regeln/werkstatt.ts';
import { bezugKrumen } from '../../werkstatt/seiten/bezug.ts';
import { behebungZu } from '../../werkstatt/seiten/vorgaenge/behebung.ts';
import { vorgangAdresse } from '../../werkstatt/seiten/vorgaenge/bereich.ts';
import { vorgangDokumenteBereich } from '../../werkstatt/seiten/vorgaenge/dokumente.ts';
import { vorgangKarte, vorgangLeiste } from '../../werkstatt/seiten/vorgaenge/karte.ts';
import { warnungKarte } from '../../werkstatt/seiten/vorgaenge/warnungKarte.ts';

/** One workshop case: what it is, what it costs, what helps, and its papers. */
export async function seiteVorgang(id: string): Promise<void> {
  const geladen = await daten().vorgangLaden(id);
  if (!geladen) return nichtGefunden('Vorgang nicht gefunden');
  const { fahrzeug, aktuell } = geladen;
  // The warning is looked up by vehicle, not by case, and only where `bremst` holds for the
  // current values; otherwise it is null. The names must keep the order of the promises, and one
  // failing read stops the page.
  const [warnung, kosten, behebung, dokumente, leihe] = await Promise.all([
    Werkstatt.bremst(aktuell.werte) ? daten().vorgangWarnung(fahrzeug.id) : null,
    vorgangKostenBlock(fahrzeug.id, id),
    behebungZu(geladen),
    daten().dokumenteFuerVorgang(id),
    daten().leihHinweis('vorgaenge', id),
  ]);
  // The designation serves both as the title of the page and as the last crumb. Warning and loan
  // hint stand above the columns, and their builders are called even when there is nothing to
  // show.
  seite(
    aktuell.werte.bezeichnung,
    [
      bezugKrumen(geladen, [aktuell.werte.bezeichnung]),
      warnungKarte(warnung, geladen),
      hinweis(leihe),
      spalten(
        [vorgangKarte(geladen), kosten],
        [
          behebung,
          vorgangDokumenteBereich(dokumente, vorgangAdresse(id)),
          verlaufBlock(geladen.verlauf),
        ],
      ),
    ],
    vorgangLeiste(geladen),
  );
}
