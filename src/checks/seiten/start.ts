/** Why a check cannot start yet, and what it would send. */
import { mitLesbarenTagen } from '../../aktivitaeten/seiten/pruefung/befunde.ts';
import { absatz, hilfe, klappe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import { achtung } from './ergebnis.ts';
import { achtungsliste } from './zeichen.ts';

/** The first thing that is in the way; `hindernis` is what the check's own subject says. */
export function voraussetzung(
  hindernis: string | false,
  { bereit, zugestimmt }: Checkeinstellung,
): Kind {
  if (hindernis) return achtung(hindernis);
  if (!bereit) {
    return achtung(
      'Online-Checks brauchen ein Konto beim Konto-Dienst. ',
      verweis('Zum Konto', '#/konto', ''),
    );
  }
  if (zugestimmt) return null;
  return achtung(
    'Es fehlt deine Zustimmung. ',
    verweis('Zustimmung ansehen', '#/reisecheck/dienst', ''),
  );
}

export function fehlendes(fehler: readonly string[]): Kind {
  return fehler.length > 0 && [absatz('Für den Check fehlt noch etwas:'), achtungsliste(fehler)];
}

export function vorschauKlappe(satz: string, vorschau: readonly string[], dazu: string): Kind {
  return klappe(
    'Was geht an den Dienst?',
    hilfe(satz),
    h(
      'ul',
      null,
      vorschau.map((text) => h('li', { text: mitLesbarenTagen(text) })),
    ),
    hilfe(dazu),
  );
}
