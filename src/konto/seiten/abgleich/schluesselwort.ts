/*
 * Shows the part of the synchronisation block that deals with the keyword for private data.
 * Whether a word is stored on this device is asked first, and the answer chooses between the view
 * with check mark and removal and the field for entering a word; the help for a forgotten word
 * follows in both cases. Storing and removing both end with a message and a move to the current
 * address, since the other view is due afterwards.
 */
import { fehlerSeite } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, klappe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { statuszeile } from './bausteine.ts';

/**
 * Says what removal leaves alone as well as what it changes: the word goes from this device only,
 * not from the service or other devices.
 */
const ENTFERNEN =
  'Das Wort wird von diesem Gerät gelöscht. Danach bleiben neue private Angaben hier, bis du es wieder eingibst. Beim Dienst und auf anderen Geräten ändert sich nichts. Entfernen?';

/** The way out, and what it costs. */
function vergessen(): HTMLElement {
  // The order of the steps matters. Every device has to fetch before the service is emptied, or
  // what lies only there is lost, and the first run afterwards should come from a device that can
  // still read the most. The steps quote button labels, which must stay the same as on the
  // buttons.
  return klappe(
    'Schlüsselwort vergessen?',
    absatz('Niemand kann es dir wiedergeben, aber du kannst mit einem neuen anfangen:'),
    h(
      'ol',
      null,
      [
        'Tippe auf jedem deiner Geräte auf „Jetzt abgleichen“, auch auf diesem: Sonst geht verloren, was nur beim Dienst liegt.',
        'Tippe auf dieser Seite auf „Abgeglichene Daten beim Dienst löschen“ und bestätige es.',
        'Entferne auf jedem deiner Geräte das alte Schlüsselwort und gib überall dasselbe neue ein.',
        'Tippe auf jedem Gerät auf „Jetzt abgleichen“, zuerst dort, wo noch alles zu lesen ist.',
      ].map((text) => h('li', { text })),
    ),
    absatz(
      'Das kostet dich die Sicherungen beim Dienst und die privaten Angaben, Scans und Wege, die kein Gerät mehr lesen kann. Alles Übrige bleibt.',
    ),
  );
}

/** The keyword that seals what is private. The page does not wait for it. */
export function schluesselwortTeil(): HTMLElement {
  const platz = h('div', { class: 'nachgereicht' });
  daten()
    .geheimWortGesetzt()
    .then((gesetzt) => {
      // Built in a throwaway div so that the nested lists become nodes; only its children move
      // into the place.
      const teil = h('div', null, gesetzt ? gespeichert() : gefragt(), vergessen());
      platz.replaceChildren(...teil.childNodes);
    })
    .catch(fehlerSeite);
  return platz;
}

function gespeichert(): Kind[] {
  const zeichen = statuszeile();
  // Stays hidden until a check mark has arrived, so no empty line shows while it is read, when
  // there is none or when reading fails.
  zeichen.hidden = true;
  daten()
    .geheimPruefzeichen()
    .then((marke) => {
      // The check mark is an extra for comparing devices. Without one the rest of the view,
      // including removal, works as before.
      if (!marke) return;
      zeichen.textContent = `Prüfzeichen: ${marke} (muss auf allen Geräten gleich sein)`;
      zeichen.hidden = false;
    })
    .catch(() => {});
  const entfernen = async () => {
    await daten().geheimWortEntfernen();
    const text = 'Das Schlüsselwort ist von diesem Gerät entfernt.';
    // The line of the check mark doubles as the element given along with the message, even if it
    // is still hidden.
    await meldenUndGehen(zeichen, text, location.hash);
  };
  return [
    hilfe(
      'Das Schlüsselwort ist auf diesem Gerät gespeichert. Neue Geräte brauchen dasselbe Wort.',
    ),
    zeichen,
    knopfreihe(
      aktionsknopf('Schlüsselwort von diesem Gerät entfernen', 'knopf leise', entfernen, ENTFERNEN),
    ),
    hilfe(
      'Vergisst du das Wort und hast kein Gerät mehr, auf dem es gespeichert ist, sind die verschlüsselten Angaben beim Dienst für immer verloren. Das Wort schützt vor dem Dienst, nicht vor jemandem, der dein entsperrtes Gerät in der Hand hat.',
    ),
  ];
}

/**
 * The field starts empty and keeps the browser from filling in a stored password, as this word is
 * not the one of a sign-in.
 */
function gefragt(): Kind[] {
  const wort = kontoFeld('ko-wort', 'Schlüsselwort', 'password', '', {
    autocomplete: 'off',
    maxlaenge: 200,
    hilfe:
      'Notizen, Telefonnummern, E-Mail- und Postadressen, Nachweis-Nummern, Namen im Reisecheck, Scans und die GPS-Spur gehen nur mit Schlüsselwort zum Dienst, verschlüsselt. Der Dienst kann sie nicht lesen. Gib auf jedem Gerät dasselbe Wort ein, einmal: Es bleibt auf dem Gerät gespeichert. Mindestens 8 Zeichen.',
  });
  const speichern = async () => {
    wort.tel.textContent = '';
    // The word is passed on exactly as typed, without trimming, and its length is not checked
    // here: the answer decides whether it is accepted.
    const antwort = await daten().geheimWortSetzen(wort.eingabe.value);
    if (antwort.ok) {
      const text =
        'Das Schlüsselwort ist gespeichert. Beim nächsten Abgleich gehen die privaten Angaben verschlüsselt mit. Merke dir das Wort gut: Vergisst du es und hast kein Gerät mehr, auf dem es gespeichert ist, sind sie nicht mehr zu öffnen.';
      return meldenUndGehen(wort.feld, text, location.hash);
    }
    wort.tel.textContent = antwort.fehler['schluesselwort'] ?? '';
    // Back into the field, so the user can correct the word straight away.
    wort.eingabe.focus();
  };
  return [wort.feld, knopfreihe(aktionsknopf('Schlüsselwort speichern', 'knopf leise', speichern))];
}
