import { hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { kachel, kacheln } from '../../../kern/seiten/kacheln.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { type Krume, krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Rolle } from '../../daten/rollen.ts';

const BEREICH = 'Nur für Entwickler';

/** Stands before the pages of the makers: without a role the page is not even built. */
export async function nurEntwickler(bauen: (rolle: Rolle) => unknown): Promise<void> {
  const rolle = await daten()
    .rolle()
    .catch(() => null);
  if (rolle) await bauen(rolle);
  else nichtVerfuegbar();
}

/**
 * Whoever has set another service is signed out, and so without a role. He must get back from an
 * address at which he can't sign in.
 */
export async function auchMitEigenerAdresse(bauen: () => unknown): Promise<void> {
  const { eigeneAdresse, angemeldet } = await daten().kontoEinstellung();
  if (eigeneAdresse && !angemeldet) await bauen();
  else await nurEntwickler(bauen);
}

export function seiteNurEntwickler(rolle: Rolle): void {
  const rollen =
    rolle === 'admin'
      ? 'Admins und Entwickler eintragen oder entfernen'
      : 'Wer Admin oder Entwickler ist (ändern nur Admins)';
  seite(
    BEREICH,
    [
      krumen([HAUPTMENUE, [BEREICH]]),
      h('h1', { text: BEREICH }),
      kacheln(
        kachel(
          'Entwickler',
          'Nur für Tests: eigene Dienst-Adressen und Direktverbindung',
          '#/entwickler',
        ),
        kachel('Rollen', rollen, '#/rollen'),
        kachel(
          'Gelernte Stellen',
          'Beim Dokument erfassen gemerkte Stellen zurücksetzen',
          '#/erfassung-lernen',
        ),
      ),
    ],
    leiste(verweis('Zurück', '#/auswahl')),
  );
}

/** The frame of the pages below the tiles. */
export function entwicklerSeite(titel: string, inhalt: Kind): void {
  const weg: readonly Krume[] = [HAUPTMENUE, [BEREICH, '#/nur-entwickler'], [titel]];
  seite(
    titel,
    [krumen(weg), h('h1', { text: titel }), inhalt],
    leiste(verweis('Zurück', '#/nur-entwickler')),
  );
}

function nichtVerfuegbar(): void {
  const titel = 'Nicht verfügbar';
  seite(titel, [
    krumen([HAUPTMENUE, [titel]]),
    h('h1', { text: titel }),
    hilfe('Diese Seite gibt es für dich nicht.'),
    knopfreihe(verweis('Zum Hauptmenü', '#/auswahl', 'knopf')),
  ]);
}
