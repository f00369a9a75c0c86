/*
 * Returns an empty section at once and fills it when the service has answered. `laden` serves the
 * first load and later ones alike: it puts up the heading and a waiting line, then swaps that line
 * for the list or the refusal. Signing out a device starts in its row and ends in `laden` again,
 * with a text on what happened, so the list that follows is freshly fetched.
 */
import { rcZeit } from '../../checks/seiten/rcZeit.ts';
import { NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { fehlerzeile, hilfe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Kontogeraet } from '../daten/geraete.ts';

const TITEL = 'Deine angemeldeten Geräte';
const ABGELAUFEN = 'Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.';

const WEITERE = 'Abgemeldet sind auch alle anderen Geräte, die mit dem Passwort angemeldet waren.';
const OHNE_PASSWORT =
  'Auch das Passwort deines Kontos gilt nicht mehr. Zum Anmelden bekommst du einen Code per E-Mail.';

/** The devices of the account. The list comes after the page, which must not wait for it. */
export function geraeteKasten(): HTMLElement {
  const kasten = h('section', { class: 'block', 'aria-label': TITEL });
  // Not awaited, so the section can be placed while the request runs. The catch keeps a failure
  // from surfacing as an unhandled rejection.
  laden('').catch(() => {});
  return kasten;

  async function laden(hinweis: string): Promise<void> {
    // The same elements go into both fillings, which is how the message on a sign-out survives the
    // change from the waiting line to the list.
    const kopf = [
      h('h2', { text: TITEL }),
      hinweis && h('p', { class: 'meldung', role: 'status', text: hinweis }),
    ];
    fuellen(kopf, hilfe('Wird geladen …'));
    const antwort = await daten().kontoGeraete();
    fuellen(kopf, antwort.ok ? liste(antwort.geraete) : absage(antwort));
  }

  // The div lets `h` turn nested content into nodes, but only its children reach the section. They
  // are spread into arguments before the move, because `childNodes` is live and shrinks as nodes
  // leave it.
  function fuellen(...inhalt: Kind[]): void {
    kasten.replaceChildren(...h('div', null, inhalt).childNodes);
  }

  function liste(geraete: readonly Kontogeraet[]): Kind {
    return [
      hilfe(
        'Hier siehst du alle Geräte, auf denen du mit diesem Konto angemeldet bist. Nach dem Leeren von Cache und Cookies zählt ein Gerät neu, das alte bleibt hier stehen. Melde es einfach ab.',
      ),
      h(
        'ul',
        { class: 'eintraege' },
        geraete.map((geraet) => h('li', null, eintrag(geraet))),
      ),
    ];
  }

  // The device in use gets neither a button nor an error line here; the account page has its own
  // button for signing out.
  function eintrag({ kennung, name, erstelltAm, laeuftAb, eigenes }: Kontogeraet): HTMLElement {
    const fehler = fehlerzeile();
    const abmelden = async () => {
      fehler.textContent = '';
      const antwort = await daten().kontoGeraetAbmelden(kennung);
      if (!antwort.ok) {
        fehler.textContent = antwort.fehler || NICHT_GEKLAPPT;
        return;
      }
      // Each flag adds its sentence or false, and the false ones are dropped. For 'Handy' with
      // just `passwortEntfernt` set, the text on the password follows directly after 'Das Gerät
      // Handy ist abgemeldet.'
      const folgen = [
        antwort.weitereAbgemeldet && WEITERE,
        antwort.passwortEntfernt && OHNE_PASSWORT,
      ];
      await laden([`Das Gerät ${name} ist abgemeldet.`, ...folgen].filter(Boolean).join(' '));
    };
    const zeiten = `Angemeldet seit ${rcZeit(erstelltAm)}, gilt bis ${Hilfen.datum(laeuftAb)}`;
    return h(
      'div',
      { class: 'eintrag' },
      h(
        'span',
        { class: 'eintrag-text' },
        h('strong', { text: name }),
        eigenes && ' (dieses Gerät)',
        h('span', { text: zeiten }),
        !eigenes && fehler,
      ),
      !eigenes && aktionsknopf('Abmelden', 'knopf leise klein', abmelden),
    );
  }
}

function absage({ abgelaufen, fehler }: { abgelaufen: boolean; fehler: string }): HTMLElement {
  return h('p', {
    text: abgelaufen ? ABGELAUFEN : `Die Geräte konnten gerade nicht geladen werden. ${fehler}`,
  });
}
