/*
 * Shows the table of roles and, to admins, the controls that change it. The table and the viewer's
 * own address are read together, and a refused table ends in a page with just the message and a
 * next step. Removing and entering each call the service; on success they hand a message and the
 * present hash to `meldenUndGehen`, on a refusal the text appears beside the control. The role
 * passed in decides what is drawn, not what the service accepts.
 */
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { auswahlFeld, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Rolle, Rolleneintrag } from '../../daten/rollen.ts';
import { abgelaufenMelden, kontoFehlerZeigen } from '../bausteine.ts';
import { entwicklerSeite } from './nurEntwickler.ts';

/**
 * Feeds both the select field and `funktionText`, so an entry added here gets its choice and its
 * label at once.
 */
const FUNKTIONEN = [
  { wert: 'entwickler', label: 'Entwickler' },
  { wert: 'admin', label: 'Admin' },
] as const;

export async function seiteRollen(rolle: Rolle): Promise<void> {
  const [antwort, { email }] = await Promise.all([
    daten().rollenListe(),
    daten().kontoEinstellung(),
  ]);
  // An expired sign-in gets the link to the account page, any other refusal the question about the
  // service. The early return keeps `antwort.rollen` from being read on a refusal.
  if (!antwort.ok) {
    return entwicklerSeite('Rollen', [
      h('p', {
        class: 'fehler',
        role: 'alert',
        text: antwort.fehler['allgemein'] ?? 'Die Rollen konnten nicht geladen werden.',
      }),
      antwort.abgelaufen
        ? knopfreihe(verweis('Zum Konto', '#/konto', 'knopf'))
        : hilfe('Ist der Dienst schon auf dem Stand, der Rollen kennt?'),
    ]);
  }
  // For anyone else null goes to `liste` in place of the address, and that is what leaves out the
  // remove buttons.
  const admin = rolle === 'admin';
  entwicklerSeite('Rollen', [
    absatz(
      'Wer hier steht, sieht den Bereich „Nur für Entwickler“. ',
      admin
        ? 'Du bist Admin und darfst die Tabelle ändern.'
        : 'Ändern dürfen die Tabelle nur Admins.',
    ),
    block('Admins und Entwickler', liste(antwort.rollen, admin ? email : null)),
    admin && eintragen(),
  ]);
}

/**
 * A value without an entry is shown as it stands: 'admin' becomes 'Admin', but 'gast' stays
 * 'gast'.
 */
export function funktionText(funktion: string): string {
  return FUNKTIONEN.find(({ wert }) => wert === funktion)?.label ?? funktion;
}

/** With the address of the admin who looks at it, all rows but his own can be removed. */
function liste(rollen: readonly Rolleneintrag[], admin: string | null): Kind {
  if (rollen.length === 0) return absatz('Es ist noch niemand eingetragen.');
  const zeile = (eintrag: Rolleneintrag) => {
    const { email, name, funktion } = eintrag;
    const aenderbar = admin !== null && email.toLowerCase() !== admin.toLowerCase();
    return h(
      'li',
      null,
      h(
        'div',
        { class: 'eintrag' },
        h(
          'span',
          { class: 'eintrag-text' },
          h('strong', { text: name }),
          ` (${funktionText(funktion)})`,
          h('span', { text: email }),
        ),
        aenderbar && entfernen(eintrag),
      ),
    );
  };
  return h('ul', { class: 'eintraege' }, rollen.map(zeile));
}

function entfernen({ email, name }: Rolleneintrag): HTMLElement {
  const fehler = fehlerzeile();
  const ausfuehren = async () => {
    fehler.textContent = '';
    const antwort = await daten().rolleEntfernen(email);
    if (antwort.ok) return meldenUndGehen(fehler, `${name} ist entfernt.`, location.hash);
    // There are no fields here to sort messages to, so the first one is shown whatever its key, or
    // a fixed text if there is none.
    fehler.textContent = Object.values(antwort.fehler)[0] ?? 'Das ging nicht.';
  };
  // The address stands beside the name because it is the address that is sent to the service and
  // picks the row.
  const frage = `${name} (${email}) aus der Tabelle entfernen?`;
  return h('span', null, aktionsknopf('Entfernen', 'knopf leise klein', ausfuehren, frage), fehler);
}

function eintragen(): HTMLElement {
  const felder = {
    email: kontoFeld('rolle-email', 'E-Mail-Adresse', 'email', '', {
      inputmode: 'email',
      maxlaenge: 254,
    }),
    name: kontoFeld('rolle-name', 'Name', 'text', '', { maxlaenge: 80 }),
    funktion: auswahlFeld('rolle-funktion', 'Funktion', FUNKTIONEN, 'entwickler'),
  };
  const tel = fehlerzeile();
  const senden = async () => {
    // Messages that belong to no field land in `tel`. The entry is kept out of `felder` itself,
    // whose values are drawn through `feld`, which this one lacks.
    const alle = { ...felder, allgemein: { tel } };
    // A refusal without messages has nothing to place, so this call just wipes what the last try
    // left behind.
    kontoFehlerZeigen(alle, { ok: false, fehler: {} });
    const antwort = await daten().rolleSetzen({
      email: felder.email.eingabe.value,
      name: felder.name.eingabe.value,
      funktion: felder.funktion.eingabe.value,
    });
    if (antwort.ok) {
      const text =
        'Eingetragen. Die Person sieht den Bereich beim nächsten Öffnen des Hauptmenüs, spätestens nach 12 Stunden.';
      return meldenUndGehen(tel, text, location.hash);
    }
    // This is no mistake in the input, so the way leads to the account page. `tel` tells
    // `abgelaufenMelden` whether the form is still in the document; if not, nothing happens.
    if (antwort.abgelaufen) {
      return abgelaufenMelden(tel, antwort.fehler['allgemein'] ?? NICHT_GEKLAPPT);
    }
    kontoFehlerZeigen(alle, antwort);
  };
  return block(
    'Eintragen oder ändern',
    hilfe('Steht die E-Mail-Adresse schon in der Tabelle, werden Name und Funktion geändert.'),
    Object.values(felder).map(({ feld }) => feld),
    tel,
    knopfreihe(aktionsknopf('Eintragen', 'knopf', senden)),
  );
}
