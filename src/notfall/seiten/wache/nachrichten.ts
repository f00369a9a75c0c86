/*
 * Builds two blocks for a page: the field for this device's name, and the one where push messages
 * are allowed and tested. Both are returned at once, and what the service answers later is written
 * into their status lines. The explanation of the messages is exchanged as soon as it is known
 * that the account service sends none.
 */
import { gescheitertText } from '../../../kern/regeln/ergebnis.ts';
import { zeitpunkt } from '../../../kern/regeln/hilfen/index.ts';
import { eingabeVergessen } from '../../../kern/seiten/ablauf/eingabe.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { wacheSendeErgebnisText } from './texte.ts';

/**
 * Taken from the function that delivers it, so that a change there shows up here when types are
 * checked.
 */
type Pushstatus = Awaited<ReturnType<ReturnType<typeof daten>['pushStatus']>>;

/** Whether the account service reaches nobody who does not look by himself; known when it has said so. */
export type Dienststumm = Promise<boolean> | boolean;

/** What the warnings call this device. `geaendert` tells a running watch of it. */
export function namenBlock(name: string, geaendert: (name: string) => void) {
  const { eingabe, feld } = kontoFeld(
    'geraetename',
    'Name dieses Geräts (steht in Warnungen)',
    'text',
    name,
    { platzhalter: 'z. B. Boots-Handy', maxlaenge: 40 },
  );
  const status = h('p', { class: 'hilfe', role: 'status' });
  const speichern = async () => {
    // From here on the name that was stored counts, not the one typed: an empty result is told as
    // no name, and the caller gets that same value.
    const gespeichert = await daten().geraetNameSetzen(eingabe.value);
    status.textContent = gespeichert ? 'Gespeichert.' : 'Kein Name gespeichert.';
    // It is saved, and must not hold up the synchronisation for as long as this page stays open.
    eingabeVergessen();
    geaendert(gespeichert);
  };
  // The event comes when the field is left or confirmed, not with every letter. A failure in the
  // callback ends up in the same status line as a failed saving.
  eingabe.addEventListener('change', () =>
    speichern().catch((fehler) => {
      status.textContent = gescheitertText(fehler);
    }),
  );
  return { eingabe, element: h('div', null, feld, status) };
}

/** Says what holds where the account service cannot do what the text promises. */
export async function stattdessen(
  element: HTMLElement,
  stumm: Dienststumm,
  text: string,
): Promise<void> {
  // Takes a plain boolean as well as a promise. Until the answer is there, the element keeps the
  // text it was built with.
  if (await stumm) element.textContent = text;
}

export function nachrichtenBlock(push: Pushstatus, stumm: Dienststumm): HTMLElement {
  const status = h('p', { role: 'status', text: pushText(push) });
  const meldung = h('p', { class: 'hinweis', role: 'status', hidden: true });
  const zeigen = (text: string, gut: boolean) => {
    meldung.textContent = text;
    meldung.dataset['zustand'] = gut ? 'gut' : 'warnung';
    meldung.hidden = false;
  };
  const anmelden = async () => {
    const ergebnis = await daten().pushAnmelden();
    if (!ergebnis.ok) return zeigen(ergebnis.fehler, false);
    zeigen('Dieses Gerät bekommt jetzt Alarm-Nachrichten.', true);
    // The status line was filled from the state at the time of building, so it has to be set by
    // hand after a registration.
    status.textContent = 'Dieses Gerät ist für Nachrichten angemeldet (gerade eben).';
  };
  const testen = async () => {
    const ergebnis = await daten().testNachricht();
    // Good means that at least one device was reached and none failed. A request that went through
    // with push 0, or with push 2 and one failure, is shown as a warning.
    const gut = ergebnis.ok && ergebnis.push > 0 && ergebnis.fehlerAnzahl === 0;
    zeigen(wacheSendeErgebnisText(ergebnis.ok ? { ...ergebnis, mail: null } : ergebnis), gut);
  };
  const erklaerung = hilfe(
    'Meldet sich ein anderes Gerät mit deinem Konto an und hat Nachrichten erlaubt, bekommt es bei Alarm eine Nachricht, dazu geht eine E-Mail an dein Konto. Das ist nur eine Zusatzwarnung und braucht Internet.',
  );
  // Not awaited, so that the block stands at once even while the service has not answered.
  stattdessen(
    erklaerung,
    stumm,
    'Dein Konto-Dienst verschickt weder Nachrichten noch E-Mails. Einen Alarm sehen deine anderen Geräte nur, solange dort Drovalin offen ist.',
  );
  return block(
    'Nachrichten auf diesem Gerät',
    erklaerung,
    status,
    knopfreihe(
      aktionsknopf('Nachrichten auf diesem Gerät erlauben', 'knopf leise', anmelden),
      aktionsknopf('Test-Nachricht an meine anderen Geräte', 'knopf leise', testen),
    ),
    meldung,
  );
}

function pushText({ konto, angemeldetAm }: Pushstatus): string {
  // The account is asked for first: without one, a registration date is not mentioned, even if
  // there is one.
  if (!konto) return 'Nachrichten gibt es nur mit angemeldetem Konto.';
  if (!angemeldetAm) return 'Dieses Gerät ist noch nicht für Nachrichten angemeldet.';
  const wann = zeitpunkt(new Date(angemeldetAm).toISOString());
  return `Dieses Gerät ist für Nachrichten angemeldet (zuletzt ${wann}).`;
}
