/*
 * Makes, lists, restores and deletes encrypted backups kept at the service. The form checks the
 * keyword here before anything is sent, while the list is fetched on its own so the page need not
 * wait for it. Restoring is split over two pages: an entry downloads the bytes, puts them into a
 * variable of this module and changes the address, and the page for restoring then collects them.
 * That variable is the only state shared between the two.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  eintraege,
  fehlerzeile,
  hilfe,
  knopfreihe,
} from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Dienstsicherung } from '../../daten/sicherungsdienst.ts';
import { MAX_SICHERUNG_BYTES } from '../../regeln/abgleich.ts';
import { MIN_LAENGE } from '../../regeln/geheim/index.ts';
import * as Konto from '../../regeln/konto.ts';

import { absageZeigen, grund, statuszeile } from './bausteine.ts';

/**
 * Lives in memory only, so it survives a change of the hash but not a reload of the application.
 */
let vorgeladeneSicherung: Blob | null = null;

/** A backup that was fetched from the service waits for the page that restores it, once. */
export function vorgeladeneAbholen(): Blob | null {
  // Emptied on reading: a second call gets null, so an old download can't be offered again on a
  // later visit.
  const bytes = vorgeladeneSicherung;
  vorgeladeneSicherung = null;
  return bytes;
}

export function sicherungBlock(): HTMLElement {
  return block(
    'Sicherung beim Dienst',
    hilfe(Konto.TEXT_SICHERUNG),
    hilfe(
      `Der Dienst nimmt höchstens ${Hilfen.groesse(MAX_SICHERUNG_BYTES)}. Mit den aufgezeichneten Wegen eines Sommers kann die Sicherung größer sein: Dann sichere in eine Datei.`,
    ),
    knopfreihe(verweis('Sicherung als Datei', '#/einstellungen/sicherung', 'knopf leise klein')),
    formular(),
    dienstsicherungen(),
  );
}

/** The list comes after the page, which must not wait for the service. */
export function dienstsicherungen(): HTMLElement {
  const platz = h('div', { class: 'nachgereicht' });
  daten()
    .sicherungListeVomDienst()
    .then((antwort) => {
      // A refusal is told in place of the list, with its reason. A call that throws instead leaves
      // the place empty.
      const inhalt = antwort.ok
        ? liste(antwort.sicherungen)
        : absatz(
            `Die Liste der Sicherungen beim Dienst ist gerade nicht zu lesen: ${grund(antwort)}`,
          );
      platz.replaceChildren(...h('div', null, inhalt).childNodes);
    })
    .catch(() => {});
  return platz;
}

/** The keyword of a backup is typed each time and kept nowhere. */
function formular(): HTMLElement {
  // Keeps a password manager from filling in a stored password in either field.
  const neu = { autocomplete: 'new-password' } as const;
  const wort = kontoFeld('ko-si-wort', 'Schlüsselwort', 'password', '', neu);
  const noch = kontoFeld('ko-si-noch', 'Schlüsselwort wiederholen', 'password', '', neu);
  const status = statuszeile();
  const fehler = fehlerzeile();
  const sichern = async () => {
    fehler.textContent = '';
    const { value } = wort.eingabe;
    // The length is checked before the repetition, and only the first objection is reported. Three
    // characters typed twice alike fail at the first field; ten characters repeated differently
    // fail at the second, which then gets the focus.
    const einwand =
      value.length < MIN_LAENGE
        ? ([wort, 'Das Schlüsselwort braucht mindestens 8 Zeichen.'] as const)
        : value !== noch.eingabe.value
          ? ([noch, 'Die beiden Schlüsselwörter sind nicht gleich.'] as const)
          : null;
    if (einwand) {
      fehler.textContent = einwand[1];
      einwand[0].eingabe.focus();
      return;
    }
    status.textContent = 'Wird gesichert …';
    // The callback replaces the status text while the backup is being made and sent, so a long
    // upload does not look stuck.
    const antwort = await daten().sicherungZumDienst(value, (text) => {
      status.textContent = text;
    });
    if (!antwort.ok) {
      // The last progress text has to go, or it would stand beside the refusal.
      status.textContent = '';
      return absageZeigen(fehler, antwort);
    }
    const meldung = `Die Sicherung liegt verschlüsselt beim Dienst (${Hilfen.groesse(antwort.groesse)}). Merke dir das Schlüsselwort gut.`;
    await meldenUndGehen(status, meldung, location.hash);
  };
  return h(
    'div',
    { class: 'formular' },
    wort.feld,
    noch.feld,
    fehler,
    status,
    knopfreihe(aktionsknopf('Jetzt beim Dienst sichern', 'knopf leise', sichern)),
  );
}

/**
 * An empty list is a normal answer and gets its own sentence, unlike a list that could not be
 * read.
 */
function liste(sicherungen: readonly Dienstsicherung[]): Kind {
  if (sicherungen.length === 0) return absatz('Beim Dienst liegt noch keine Sicherung.');
  return [
    absatz('Beim Dienst liegen die letzten zwei Sicherungen:'),
    eintraege(sicherungen.map(eintrag)),
  ];
}

/**
 * Every entry has its own status and error line, so messages about one backup never appear beside
 * another.
 */
function eintrag({ id, erstelltAm, groesse, app }: Dienstsicherung): HTMLElement {
  const status = statuszeile();
  const fehler = fehlerzeile();
  const laden = async () => {
    fehler.textContent = '';
    status.textContent = 'Wird heruntergeladen …';
    const antwort = await daten().sicherungVomDienstLaden(id, (text) => {
      status.textContent = text;
    });
    status.textContent = '';
    if (!antwort.ok) return absageZeigen(fehler, antwort);
    // Whoever left the page during the download is not pulled over to restoring, and the bytes are
    // dropped.
    if (!status.isConnected) return;
    // Must be stored before the address changes, because the page opened by that change asks for
    // it.
    vorgeladeneSicherung = new Blob([antwort.bytes]);
    location.hash = '#/einstellungen/wiederherstellen';
  };
  const loeschen = async () => {
    fehler.textContent = '';
    const antwort = await daten().sicherungVomDienstLoeschen(id);
    if (!antwort.ok) return absageZeigen(fehler, antwort);
    // Moving to the current address is meant to bring the list up to date; the entry is not taken
    // out by hand.
    await meldenUndGehen(status, 'Die Sicherung ist beim Dienst gelöscht.', location.hash);
  };
  return h(
    'div',
    null,
    absatz(
      h('strong', { text: `${Hilfen.zeitpunkt(erstelltAm)} Uhr` }),
      `, ${Hilfen.groesse(groesse)}${app ? `, ${app}` : ''}`,
    ),
    status,
    fehler,
    knopfreihe(
      aktionsknopf('Wiederherstellen …', 'knopf leise', laden),
      aktionsknopf(
        'Beim Dienst löschen',
        'knopf leise',
        loeschen,
        'Diese Sicherung beim Dienst löschen?',
      ),
    ),
  );
}
