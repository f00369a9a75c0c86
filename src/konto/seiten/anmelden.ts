// Signing in with a code: first the address, then the code that went there.

import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Konto from '../regeln/konto.ts';
import { aufKontoseite, kontoFehlerZeigen, kontoNeu } from './bausteine.ts';

/**
 * Carries what the second step needs from the first. The address doubles as the marker of the
 * step: empty means that no code has been requested yet.
 */
interface Schritt {
  /** Where the code went; empty before one did. */
  readonly email: string;
  /** A test service sends no e-mail and gives the code itself. */
  readonly entwicklungsCode: string | null;
}

/**
 * Shared by every reset. It is never modified, since a step is changed by assigning a new object.
 */
const ANFANG: Schritt = { email: '', entwicklungsCode: null };

/** Outlives the page: who looks for the e-mail in between finds the field for its code again. */
let kontoSchritt = ANFANG;

/**
 * Lets other modules drop a half-finished sign-in, because the variable itself is not exported.
 */
export function kontoSchrittZuruecksetzen(): void {
  kontoSchritt = ANFANG;
}

/**
 * The only place where the step is chosen. The handlers below just set the step and have the page
 * drawn again, which leads back here.
 */
export function anmeldeTeile(): Kind[] {
  return kontoSchritt.email ? codeTeile(kontoSchritt) : startTeile();
}

function startTeile(): Kind[] {
  const mail = kontoFeld('ko-mail-c', 'E-Mail-Adresse', 'email', '', {
    autocomplete: 'username',
    inputmode: 'email',
  });
  const schicken = async () => {
    const email = mail.eingabe.value.trim().toLowerCase();
    const antwort = await daten().kontoCodeAnfordern({ email });
    // General errors have no place of their own and are shown at the address field too.
    if (!antwort.ok) return kontoFehlerZeigen({ email: mail, allgemein: mail }, antwort);
    // Stored even if the user has left the page meanwhile, so the field for the code is there on
    // return. Only the drawing depends on still being on the account page.
    kontoSchritt = { email, entwicklungsCode: antwort.entwicklungsCode };
    if (aufKontoseite()) await zeige();
  };
  return [
    block(
      'Anmelden',
      hilfe(
        'Du bekommst einen Code per E-Mail, der zehn Minuten gilt. Ein Passwort brauchst du nicht. Gibt es noch kein Konto, entsteht beim ersten Mal eines.',
      ),
      mitEingabetaste(mail.feld, aktionsknopf('Code schicken', 'knopf', schicken)),
    ),
    hilfe(Konto.TEXT_DATEN),
  ];
}

/**
 * Gets the step as a parameter, so the handlers keep using the address this view was drawn for.
 */
function codeTeile({ email, entwicklungsCode }: Schritt): Kind[] {
  const feld = kontoFeld('ko-code', 'Code aus der E-Mail', 'text', '', {
    autocomplete: 'one-time-code',
    inputmode: 'numeric',
    maxlaenge: 8,
    platzhalter: '123456',
  });
  const bestaetigen = async () => {
    feld.tel.textContent = '';
    const antwort = await daten().kontoCodePruefen({ email, code: feld.eingabe.value });
    if (!antwort.ok) return kontoFehlerZeigen({ code: feld, allgemein: feld }, antwort);
    // Reset only after the code was accepted; a wrong code leaves the step as it is, and the user
    // can try again. Without the reset, a later sign-in would open with the field for a used code.
    kontoSchritt = ANFANG;
    await kontoNeu('Du bist angemeldet.');
  };
  const neuer = async () => {
    feld.tel.textContent = '';
    const antwort = await daten().kontoCodeAnfordern({ email });
    if (!antwort.ok) return kontoFehlerZeigen({ allgemein: feld }, antwort);
    // The address stays, but the code of a test service is a new one and has to replace the one on
    // display.
    kontoSchritt = { email, entwicklungsCode: antwort.entwicklungsCode };
    await kontoNeu('Ein neuer Code ist unterwegs. Der alte gilt nicht mehr.');
  };
  // Only forgets the step on this device and draws the form for the address again; nothing is
  // sent.
  const zurueck = async () => {
    kontoSchritt = ANFANG;
    await zeige();
  };
  // A node can stand in only one place. That is enough here, as just one of the two branches below
  // uses it.
  const adresse = h('strong', { text: email });
  return [
    block(
      'Code eingeben',
      entwicklungsCode
        ? [
            absatz(
              'Das ist ein Test-Dienst: Es geht keine E-Mail an ',
              adresse,
              ' raus. Der Code steht im Kasten unten und gilt 10 Minuten.',
            ),
            h('p', {
              class: 'meldung',
              text: `Test-Dienst: Der Code ist ${entwicklungsCode}. Ein echter Dienst zeigt ihn nicht an.`,
            }),
          ]
        : absatz(
            'Wir haben einen Code an ',
            adresse,
            ' geschickt. Er gilt 10 Minuten. Schau auch im Spam-Ordner nach.',
          ),
      mitEingabetaste(
        feld.feld,
        aktionsknopf('Bestätigen', 'knopf', bestaetigen),
        aktionsknopf('Neuen Code anfordern', 'knopf leise', neuer),
        aktionsknopf('Zurück', 'knopf leise', zurueck),
      ),
    ),
  ];
}

/** The first button is also what the enter key does. */
function mitEingabetaste(feld: HTMLElement, ...knoepfe: HTMLButtonElement[]): HTMLElement {
  const onsubmit = (ereignis: Event) => {
    // Without this the browser would submit the form itself and load the page anew, losing the
    // state kept in memory.
    ereignis.preventDefault();
    // Goes through the button's own click instead of calling the action directly, so enter and tap
    // take the same path.
    knoepfe[0]?.click();
  };
  // With `novalidate` the browser does not hold back the submit with its own messages; errors come
  // from the answer and appear at the field.
  return h('form', { class: 'formular', novalidate: true, onsubmit }, feld, knopfreihe(...knoepfe));
}
