/*
 * Builds two blocks around the direct connection to the research service: a form that stores its
 * address and password and can test the connection, and a short statement of whether the
 * connection is on, with a link to the form and a button that turns it off. Both draw from the
 * settings handed to them and reach storage and network only through `daten()`. Within the form,
 * saving and testing report through the same function, which rewrites the messages as a whole, so
 * an older message goes as soon as a new one comes.
 */
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../kern/seiten/felder/index.ts';
import { meldenUndGehen, nurEinmal } from '../../kern/seiten/formular/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';

import type { Checkeinstellung } from '../regeln/einstellung.ts';

/** Address and password of a research service that is asked without the account service. */
export function direktBlock({ dienstUrl, hatPasswort }: Checkeinstellung): HTMLElement {
  // The keys double as the names under which a failed save reports its errors: `melden` looks up
  // `meldungen[key]` for each field, so a key renamed here alone would lose its message. The
  // password starts out empty even when one is stored; the help text then tells that empty means
  // unchanged.
  const felder = {
    dienstUrl: kontoFeld('rc-adresse', 'Adresse des Dienstes', 'text', dienstUrl, {
      inputmode: 'url',
      platzhalter: 'https://…',
    }),
    passwort: kontoFeld('rc-passwort', 'Passwort für den Dienst', 'password', '', {
      autocomplete: 'new-password',
      hilfe: hatPasswort
        ? 'Ein Passwort ist gespeichert. Lass das Feld leer, wenn es so bleiben soll.'
        : 'Das Passwort hast du beim Einrichten des Dienstes festgelegt.',
    }),
  };
  const fehler = fehlerzeile();
  const status = h('p', { class: 'hilfe route-zeile', role: 'status' });
  // Sets all the places for messages on each call, and whatever is not handed over becomes empty.
  // `melden({ allgemein: 'x' })` thus shows x on the common error line and clears both fields and
  // the status; `melden({})` clears everything.
  const melden = (meldungen: Readonly<Record<string, string>>, stand = '') => {
    for (const [key, { tel }] of Object.entries(felder)) tel.textContent = meldungen[key] ?? '';
    fehler.textContent = meldungen['allgemein'] ?? '';
    status.textContent = stand;
  };
  const speichern = async () => {
    melden({});
    const ergebnis = await daten().reisecheckEinrichten({
      dienstUrl: felder.dienstUrl.eingabe.value,
      passwort: felder.passwort.eingabe.value,
    });
    // On failure the page is not drawn anew, so what the user typed stays in the fields beside the
    // messages.
    if (!ergebnis.ok) return melden(ergebnis.fehler);
    const satz = ergebnis.zustimmungZurueck
      ? 'Gespeichert. Weil die Adresse eine andere ist, ist deine Zustimmung zurückgesetzt. Bitte stimme neu zu.'
      : 'Gespeichert.';
    // The target is the address already open, so the user stays on this page and sees the settings
    // as they were stored.
    await meldenUndGehen(knopf, satz, location.hash);
  };
  // Hands over no values, so an address or password typed but not yet saved takes no part in the
  // test.
  const testen = async () => {
    melden({}, 'Die Verbindung wird geprüft …');
    // A rejected promise is turned into the shape of a failed answer, so one branch below serves
    // both. The error is a single text here, not a record by field as in `speichern`, and is
    // therefore wrapped as `allgemein`.
    const ergebnis = await daten()
      .reisecheckVerbindung()
      .catch(() => ({ ok: false, fehler: 'Der Dienst antwortet nicht.' }) as const);
    if (!ergebnis.ok) return melden({ allgemein: ergebnis.fehler });
    // With the model m1 the sentence begins "Der Dienst antwortet (Modell: m1)."; an empty name
    // leaves the parentheses out as well.
    const modell = ergebnis.modell && ` (Modell: ${ergebnis.modell})`;
    melden({}, `Der Dienst antwortet${modell}. Das Passwort wird erst beim ersten Check geprüft.`);
  };
  const knopf = h('button', { type: 'submit', class: 'knopf', text: 'Speichern' });
  // The Enter key in a field ends up here too. Without `preventDefault` the browser would submit
  // the form itself and load the page anew, and the save would be lost.
  const onsubmit = (ereignis: Event) => {
    ereignis.preventDefault();
    nurEinmal(knopf, speichern);
  };
  return block(
    'Direktverbindung (Entwickler)',
    hilfe(
      'Das ist nur für Tests: Mit Adresse und Passwort des Recherche-Dienstes gehen Online-Checks direkt dorthin, ohne Konto. Beides bleibt nur auf diesem Gerät und kommt nicht in die Sicherung. Das Speichern schaltet die Direktverbindung ein, ausschalten kannst du sie unter Nur für Entwickler › Entwickler.',
    ),
    h(
      'form',
      { class: 'formular', novalidate: true, onsubmit },
      felder.dienstUrl.feld,
      felder.passwort.feld,
      fehler,
      status,
      knopfreihe(knopf, aktionsknopf('Verbindung testen', 'knopf leise', testen)),
    ),
  );
}

/** Whether checks go that road now, on the page of the developers. */
export function rechercheBlock({ direkt }: Checkeinstellung): HTMLElement {
  // The link stands in both states, since the address has to be entered before there is anything
  // to turn off; the button appears only while the connection is on.
  return block(
    'Recherche-Dienst direkt',
    absatz(
      direkt
        ? 'Die Direktverbindung ist an: Online-Checks gehen ohne Konto direkt an den Recherche-Dienst.'
        : 'Aus. Online-Checks laufen über das Konto.',
    ),
    knopfreihe(
      verweis('Adresse und Passwort einstellen', '#/reisecheck/dienst/direkt'),
      direkt &&
        meldeknopf('Direktverbindung ausschalten', 'knopf leise', {
          tun: () => daten().reisecheckDirektAus(),
          meldung: () =>
            'Die Direktverbindung ist aus. Online-Checks laufen wieder über das Konto.',
        }),
    ),
  );
}
