/*
 * Asks for the components of a new vehicle and, once it is saved, turns the ticked rows into a
 * series of component forms. Choosing a kind loads its offer and fills one lasting element with
 * rows; `danach` later reads the ticks and counts straight from those rows' controls. The closure
 * holds what both share: the rows by `wert`, the rows now on offer and the kind asked for last.
 */
import type { Anlageschritt } from '../../fahrzeuge/seiten/formular/zustand.ts';
import { fehlerSeite } from '../../kern/seiten/ablauf/fehlerseite.ts';
import { absatz, hilfe } from '../../kern/seiten/bloecke.ts';
import { feldgruppe } from '../../kern/seiten/formular/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import { serieBeginnen } from './formular/serie.ts';

const GRUPPE = {
  titel: 'Welche Komponenten hat das Fahrzeug? (freiwillig)',
  hinweis:
    'Hake an, was dein Fahrzeug hat. Bei „Anzahl“ trägst du ein, wie oft es das gibt (leer = 1): Aus 2 Motoren werden zwei Zeilen mit eigenen Betriebsstunden. Rettungswesten zählst du als Sätze: Jeder Satz ist eine Zeile mit eigener Stückzahl und eigenem Prüfdatum. Nach dem Speichern fragt die App alle Zeilen nacheinander ab, und du gibst die Angaben ein. Die Liste ist nur ein Vorschlag, damit nichts vergessen wird. Du kannst alles abwählen und später jederzeit Komponenten hinzufügen oder stilllegen.',
};

type Zeile = ReturnType<typeof checkzeile>;

/** The part of a new vehicle's form that asks which components it has. */
export function checkliste(): Anlageschritt {
  const element = h('div');
  // The rows outlast a change of kind, with what was ticked and typed in them.
  const zeilen = new Map<string, Zeile>();
  // The rows of the last load that was taken over, in the order of the offer. Only these count in
  // `danach`; before the first load there are none.
  let angeboten: Zeile[] = [];
  let gewaehlteArt = '';
  return { element, artGewaehlt: (art) => angebotLaden(art).catch(fehlerSeite), danach };

  async function angebotLaden(art: string): Promise<void> {
    gewaehlteArt = art;
    element.replaceChildren(hilfe('Die Liste der Komponenten wird geladen …'));
    const angebot = await daten().komponentenAngebot(art);
    // Answers can overtake each other. If the user picks one kind and then another, the late
    // answer for the first is dropped here, and the hint stays until the second arrives.
    if (gewaehlteArt !== art) return;
    angeboten = angebot.map((eintrag) => zeilen.get(eintrag.wert) ?? checkzeile(eintrag));
    for (const zeile of angeboten) zeilen.set(zeile.eintrag.wert, zeile);
    // A row that the new kind does not offer loses its tick, or it would return unnoticed with a
    // later kind. Its typed count stays.
    for (const zeile of zeilen.values()) zeile.haken.checked &&= angeboten.includes(zeile);
    element.replaceChildren(liste(angeboten));
  }

  function danach(fahrzeugId: string) {
    // The count goes on as typed text. A ticked engine with "2" becomes two entries, so the series
    // asks for it twice.
    const eintraege = Komponenten.anlageZeilen(
      angeboten
        .filter(({ haken }) => haken.checked)
        .map(({ eintrag, anzahl }) => ({ eintrag, anzahl: anzahl.value })),
    );
    // With nothing ticked no series is begun.
    if (eintraege.length === 0) return null;
    return {
      adresse: serieBeginnen(fahrzeugId, eintraege),
      meldung: 'Fahrzeug angelegt. Jetzt kommen die Komponenten, die du angehakt hast.',
    };
  }
}

function liste(zeilen: readonly Zeile[]): HTMLElement {
  return feldgruppe(
    GRUPPE,
    zeilen.length > 0
      ? h(
          'div',
          { class: 'feld checkliste' },
          zeilen.map(({ element }) => element),
        )
      : absatz('Für diese Fahrzeugart bietet die Liste nichts an.'),
    h(
      'p',
      { class: 'nebenweg' },
      'Es fehlt etwas? ',
      h('a', { href: '#/merkmale', text: 'Komponentenliste verwalten' }),
    ),
  );
}

/** Its controls have no names, so that they never mix with the values of the vehicle. */
function checkzeile(eintrag: Komponenten.Checkeintrag) {
  const haken = h('input', { type: 'checkbox', value: eintrag.wert });
  // A number input gives '' for text that is no number, just as for an untouched field. `min` and
  // `max` do not alter what `value` returns.
  const anzahl = h('input', {
    type: 'number',
    inputmode: 'numeric',
    min: 1,
    max: Komponenten.MAX_ANZAHL_ANLAGE,
    placeholder: '1',
    'aria-label': `Anzahl ${eintrag.label}`,
  });
  const text = `${eintrag.label}${eintrag.verbraucher === 'ja' ? ' (Verbraucher)' : ''}`;
  const element = h(
    'div',
    { class: 'checkzeile' },
    h('label', { class: 'wahl-zeile' }, haken, h('span', { text })),
    h('label', { class: 'anzahl' }, 'Anzahl', anzahl),
  );
  return { eintrag, haken, anzahl, element };
}
