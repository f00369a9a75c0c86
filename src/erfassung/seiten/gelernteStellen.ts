/*
 * Builds the makers' page that counts the learned places over all templates and offers a reset
 * only while there are some; the reset goes through tuMeldung, which gets the message.
 */
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { entwicklerSeite } from '../../konto/seiten/entwickler/nurEntwickler.ts';

/** For the makers: how many places were learned, and a way to forget them. */
export async function seiteGelernteStellen(): Promise<void> {
  const vorlagen = Object.values(await daten().erfassungVorlagen());
  // Counts places, not templates: two templates with three and one entries in felder give 4, and
  // templates without entries give 0.
  const anzahl = vorlagen.flatMap(({ felder }) => Object.keys(felder)).length;
  entwicklerSeite('Gelernte Stellen', [
    absatz(
      anzahl
        ? `Gemerkt sind ${anzahl} Stellen (nur Lage auf dem Dokument, keine Personendaten).`
        : 'Es ist nichts gemerkt.',
    ),
    anzahl > 0 &&
      knopfreihe(
        aktionsknopf('Gelernte Stellen zurücksetzen', 'knopf', () =>
          tuMeldung(
            daten().erfassungVorlagenZuruecksetzen(),
            () => 'Gelernte Stellen zurückgesetzt.',
          ),
        ),
      ),
  ]);
}
