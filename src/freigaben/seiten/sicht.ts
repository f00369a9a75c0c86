/*
 * Turns the data of somebody else's vehicle into blocks that can only be read. The borrower's page
 * and the control page both call sichtAnzeigen: art decides whether deadlines and counters are
 * added, and holen passes down to each file row, so that a file is fetched in the way of the page
 * that shows it. Each block is made by a function of its own from one part of the Sicht.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../kern/regeln/werte.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import { absatz, block, eintraege, hilfe, knopfreihe, zeile } from '../../kern/seiten/bloecke.ts';
import { fakten } from '../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { gespeicherterLink } from '../../kern/seiten/verweis.ts';
import { artLabel } from '../../papiere/regeln/dokumente.ts';
import { geteiltDateiZeile } from '../../papiere/seiten/geteiltDateiZeile.ts';
import { STATUS_TEXT } from '../../werkstatt/regeln/frist/rechnen.ts';
import { statusChip } from '../../werkstatt/seiten/bausteine.ts';
import type { Sicht } from '../regeln/freigaben.ts';

/**
 * Taken from the parameter of geteiltDateiZeile, so the callers here are checked against whatever
 * that function needs.
 */
type Holen = Parameters<typeof geteiltDateiZeile>[1];

/** Somebody else's vehicle below its name. Who only controls it sees no deadlines and counters. */
export function sichtAnzeigen(s: Sicht, art: 'gast' | 'kontrolle', holen: Holen): Kind[] {
  // The blocks for guests are false in a control. An empty list of deadlines still gets its block
  // with a sentence, whereas without counters that whole block is left out.
  return [
    hilfe(aufgezaehlt([s.fahrzeug.art, s.fahrzeug.kennung], ' · ')),
    block('Letztes Prüfergebnis', pruefergebnis(s)),
    block('Dokumente', dokumente(s, holen)),
    art === 'gast' && block('Fristen', fristen(s)),
    art === 'gast' && s.zaehler.length > 0 && block('Zähler', zaehler(s)),
  ];
}

function pruefergebnis({ pruefung }: Sicht): Kind {
  if (!pruefung) return hilfe('Es ist noch kein Prüfergebnis festgehalten.');
  // Here fristen holds the counts of the check and hides the function of the same name.
  const { ergebnisText, tagesbeginn, geprueftAm, fristen } = pruefung;
  const { betroffen, sperre, eingeschraenkt } = fristen;
  // geprueftAm is a point in time and has to become a local date first; tagesbeginn goes to datum
  // directly. Counts of 3, 1 and 2 read '3 betroffen, davon 1 mit Sperre und 2 eingeschränkt'.
  return fakten([
    { label: 'Ergebnis', text: ergebnisText },
    { label: 'Tag', text: Hilfen.datum(tagesbeginn) || '–' },
    { label: 'Geprüft am', text: (geprueftAm && Hilfen.datum(lokalesDatum(geprueftAm))) || '–' },
    {
      label: 'Fristen',
      text:
        betroffen + sperre + eingeschraenkt > 0
          ? `${betroffen} betroffen, davon ${sperre} mit Sperre und ${eingeschraenkt} eingeschränkt`
          : 'keine betroffen',
    },
  ]);
}

function dokumente({ dokumente: liste }: Sicht, holen: Holen): Kind {
  // Link and files are independent, and a document can show both. Only one with neither gets the
  // sentence that the service has no file.
  const zeilen = liste.map(({ bezeichnung, art, link, dateien }) =>
    h(
      'div',
      { class: 'eintrag geteiltes-dokument' },
      absatz(h('strong', { text: bezeichnung }), artLabel(art) && ` (${artLabel(art)})`),
      link && knopfreihe(gespeicherterLink(link, 'Link öffnen', 'knopf leise')),
      dateien.length > 0 &&
        h(
          'ul',
          null,
          dateien.map((datei) => geteiltDateiZeile(datei, holen)),
        ),
      !link && dateien.length === 0 && hilfe('Keine Datei beim Dienst.'),
    ),
  );
  return eintraege(zeilen) ?? hilfe('Es sind keine Dokumente freigegeben.');
}

function fristen({ fristen: liste }: Sicht): Kind {
  // status serves twice: as the key to its wording and as the chip's own state.
  const zeilen = liste.map(({ name, status, text }) =>
    zeile({ titel: name, angaben: [text], rechts: statusChip(STATUS_TEXT[status], status) }),
  );
  return eintraege(zeilen) ?? hilfe('Es sind keine Fristen eingetragen.');
}

function zaehler({ zaehler: liste }: Sicht): Kind {
  // Compared with null and not by truth, because 0 is a proper reading and is shown with its unit.
  // The date follows in brackets only if there is one.
  return fakten(
    liste.map(({ name, stand, einheit, datum }) => ({
      label: name,
      text:
        stand === null
          ? 'noch kein Stand'
          : Hilfen.zahlMit(stand, einheit) + (datum ? ` (${Hilfen.datum(datum)})` : ''),
    })),
  );
}
