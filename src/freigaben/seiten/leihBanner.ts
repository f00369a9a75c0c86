/*
 * Builds what a borrower reads about a borrowed vehicle: the entries that did not reach its owner,
 * and a card on the state of the lending. leihBanner takes the lending from the vehicle and lets
 * today's date decide between the card for an ended and the one for a running lending. Both
 * exported functions return null when there is nothing to tell.
 */
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { absatz, hilfe, klappe, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { type LeihInfo, leihInfo } from '../regeln/leihe.ts';
import { leiheVorbei } from '../regeln/leihzeit.ts';

/** Entries that the borrower sees as entered, and that the owner has not got. */
export function leihAbsagen(
  absagen: Awaited<ReturnType<ReturnType<typeof daten>['leihAbsagen']>>,
): HTMLElement | null {
  if (absagen.length === 0) return null;
  const zeilen = absagen.map(({ was, grund }) =>
    h('li', null, h('strong', { text: was }), `: ${grund}`),
  );
  return h(
    'section',
    { class: 'block' },
    klappe(`Beim Besitzer nicht übernommen (${absagen.length})`, h('ul', null, zeilen)),
  );
}

/** Whose vehicle it is, until when, and what of the borrower's entries the owner gets. */
export function leihBanner(fahrzeug: Fahrzeug): HTMLElement | null {
  const leihe = leihInfo(fahrzeug);
  if (!leihe) return null;
  return leiheVorbei(fahrzeug, daten().heute()) ? beendet(leihe) : laufend(leihe);
}

function beendet({ beendetAm, bis }: LeihInfo): HTMLElement {
  // The recorded end goes before the agreed one: with bis on 20 June and beendetAm on 17 June the
  // title names the 17th. With neither, it does without a date.
  const ende = beendetAm ?? bis;
  const am = ende ? ` am ${Hilfen.datum(ende)}` : '';
  return warnkarte(
    'warnung',
    `Geliehen, Leihe beendet${am}`,
    absatz(
      'Dieses Fahrzeug ist inaktiv. Du kannst nichts Neues anlegen und keine Online-Checks mehr machen. Alles, was du eingetragen hast, kannst du weiter lesen.',
    ),
  );
}

function laufend({ freigabeId, von, ab, bis, rechte }: LeihInfo): HTMLElement {
  // Dates are compared as text, which works for the form year-month-day. With ab '2026-06-10' the
  // 9th is still planning and the 10th is not. Without a start the lending counts as running.
  const planung = ab !== null && daten().heute() < ab;
  const mitnutzen = rechte === 'mitnutzen' && !planung;
  const ende = bis ? `bis ${Hilfen.datum(bis)}.` : '';
  // Both variants end with a space because ende is appended directly: 'Verleih seit … bis ….', or
  // 'Verleih bis ….' when no start is known.
  const zeit = planung
    ? `Planung läuft. Der Verleih beginnt am ${Hilfen.datum(ab)}. `
    : `Verleih ${ab ? `seit ${Hilfen.datum(ab)} ` : ''}`;
  // mitnutzen and planung exclude each other, so at most one of the two extra hints appears, and
  // neither for a borrower without the right 'mitnutzen'.
  return warnkarte(
    'neutral',
    von ? `Geliehen von ${von}` : 'Geliehen',
    absatz(zeit + ende),
    hilfe(
      'Logbuch, Reisen und Kosten führst du hier wie bei einem eigenen Fahrzeug. Treibstoff, Reisekosten und Logbuch bleiben bei dir, der Besitzer sieht sie nie. Die Angaben zum Fahrzeug kommen vom Besitzer.',
    ),
    mitnutzen &&
      hilfe(
        'An den Besitzer gehen von allein, mit deinem Namen: Betriebsstunden und Kilometer, Störungen, Reparaturen und Ersatzteilkosten, geänderte Teile, neue Teile mit „Bleibt am Fahrzeug“, erledigte Fristen und neue Nachweise zum Fahrzeug. Die Einträge bleiben in seiner Fahrzeug-Historie. Ohne Netz wird das nachgeholt. Von seinen Angaben kannst du nichts löschen.',
      ),
    planung &&
      rechte === 'mitnutzen' &&
      hilfe('Im Fahrzeug des Besitzers trägst du erst ab dem Verleih etwas ein.'),
    knopfreihe(
      verweis(
        mitnutzen ? 'Beim Besitzer eintragen' : 'Fahrzeug des Besitzers ansehen',
        `#/geteilt/${enc(freigabeId)}`,
        'knopf',
      ),
    ),
  );
}
