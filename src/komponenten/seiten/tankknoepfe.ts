// One tap makes a component a tank; nothing is ever converted without it.
import { knopfreihe } from '../../kern/seiten/bloecke.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { ALS_TANK } from '../regeln/verschieben.ts';
import { type Glied, type Umwandelbar, WASSERTANK_STOFFE } from '../regeln/versorgung/index.ts';

/**
 * The question depends on where the component sits. A part is told that it leaves its parent and
 * takes its own parts with it; without a name for the parent the text says „Komponente“. Nothing
 * is moved until the question is answered with yes.
 */
export function tankKnopf({ id, name, istTeil, ueber }: Umwandelbar): HTMLElement | null {
  const folge = istTeil
    ? `gehört zu „${ueber ?? 'Komponente'}“. Als Tank wird es eine eigene Hauptkomponente direkt am Fahrzeug, die Teile darunter gehen mit.`
    : 'bekommt die Art „Tank“.';
  return knopfreihe(
    meldeknopf('Als Tank kennzeichnen', 'knopf leise klein', {
      frage: `„${name}“ ${folge} Der Verlauf hält es fest. Fortfahren?`,
      tun: () => daten().komponenteVerschieben(id, ALS_TANK),
      meldung: () => `„${name}“ ist jetzt ein Tank.`,
    }),
  );
}

/**
 * One button for each substance in `WASSERTANK_STOFFE`. The button and the message show `kurz`,
 * but what is stored is `stoff`. Unlike `tankKnopf` there is no question first, so a single tap
 * takes effect.
 */
export function wassertankKnoepfe({ id, name }: Glied): HTMLElement | null {
  return knopfreihe(
    WASSERTANK_STOFFE.map(({ stoff, kurz }) =>
      meldeknopf(kurz, 'knopf leise klein', {
        tun: () => daten().wassertankKennzeichnen(id, stoff),
        meldung: () => `„${name}“ ist jetzt ein Tank für ${kurz}.`,
      }),
    ),
  );
}
