/** Where a document goes: a vehicle's costs, a person, or a vehicle that its paper makes. */

import type { Wahl } from '../../../kern/regeln/feld.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, block, hilfe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { GRUPPEN } from '../../../kosten/regeln/kosten/tabellen.ts';
import type { Art } from '../../regeln/erfassung/index.ts';
import { fahrzeugname } from '../../regeln/fahrzeugwerte.ts';
import { type Sitzung, werteVon } from '../sitzung.ts';
import { artenFuer, MAX_MOTOREN, motorenLautPapier, motorenVorgabe } from './aufbau.ts';

/**
 * The index is the number of engines, hence one entry more than `MAX_MOTOREN` to have room for 0.
 * The first two labels come from the list; from 2 on it has none, so 2 becomes „2 Motoren“.
 */
const MOTOREN: readonly Wahl[] = Array.from({ length: MAX_MOTOREN + 1 }, (_, n) => {
  const label = ['Kein Motor', '1 Motor'][n] ?? `${n} Motoren`;
  return { wert: String(n), label };
});

/**
 * Once `kostenId` is set, the entry already belongs to a vehicle, so a sentence takes the place of
 * that select. Without any vehicle there is nothing to choose, and only the warning is shown.
 */
export function kostenBereich(s: Sitzung): HTMLElement {
  const { fahrzeuge, kostenFahrzeug, kostenGruppe, kostenId } = s;
  const fahrzeug = fahrzeuge.find(({ wert }) => wert === kostenFahrzeug)?.label;
  return block(
    'Als Kosten eintragen',
    hilfe('Aus der Rechnung wird ein Kostenposten. Die Rechnung (das Foto) hängt als Beleg daran.'),
    ...(fahrzeuge.length
      ? [
          kostenId
            ? absatz(`Der Kostenposten steht schon bei „${fahrzeug}“. Es fehlt nur der Beleg.`)
            : auswahl('fahrzeug', 'Für welches Fahrzeug?', fahrzeuge, kostenFahrzeug, (wert) => {
                // Storing the choice is enough: nothing else in this section depends on it, so
                // nothing is drawn again.
                s.kostenFahrzeug = wert;
              }),
          auswahl('gruppe', 'Welche Kosten sind das?', GRUPPEN, kostenGruppe, (wert) => {
            s.kostenGruppe = wert;
          }),
        ]
      : [warnzeile('warnung', 'Es gibt noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.')]),
  );
}

export function personBereich(s: Sitzung): HTMLElement {
  const { vorname, nachname } = werteVon(s);
  const gelesen = aufgezaehlt([vorname, nachname], ' ');
  // `s.person` holds an id, '?' for undecided or 'neu'. The entry for '?' is offered only while
  // that is the state, so nobody who is already assigned can be set back to it.
  const optionen = [
    ...(s.person === '?' ? [{ wert: '?', label: 'Bitte wählen …' }] : []),
    ...s.personen.map(({ id, name }) => ({ wert: id, label: name })),
    { wert: 'neu', label: gelesen ? `Neue Person: ${gelesen}` : 'Neue Person' },
  ];
  return block(
    'Zu welcher Person gehört das?',
    absatz(zuordnungssatz(s)),
    auswahl('person', 'Person', optionen, s.person, (wert) => {
      s.person = wert;
      // Marks the choice as the user's own, as opposed to one that the matching made.
      s.personWahlHand = true;
    }),
  );
}

/**
 * Building this section also writes to the session: the number of engines named by the paper goes
 * into `s.motoren` before the select is made from it.
 */
export function fahrzeugBereich(s: Sitzung, art: Art): HTMLElement {
  const arten = artenFuer(s);
  const werte = werteVon(s);
  const genannt = s.motorenHand ? null : motorenLautPapier(s);
  // Compared with null and not just tested for truth, so that a 0 counts as a number of engines
  // too.
  if (genannt !== null) s.motoren = genannt;
  // Only kinds with a field for the engine number get the extra sentence about divided power.
  const geteilt = art.angaben.some(({ rolle }) => rolle === 'motorNummer');
  return block(
    'Neues Fahrzeug',
    hilfe('Das Fahrzeug wird aus diesem Papier neu angelegt, der Scan hängt als Nachweis daran.'),
    auswahl('fahrzeugart', 'Fahrzeugart', arten, s.fahrzeugArt, async (wert) => {
      s.fahrzeugArt = wert;
      // The new kind has to be in `s` before this call, and the drawing has to wait for it, or the
      // select could still show the earlier number. While the page is built again, a number from
      // the paper takes precedence over the one set here, unless the user chose one.
      await motorenVorgabe(s);
      await zeigeAnOrt();
    }),
    h(
      'div',
      { class: 'feld' },
      h('label', { for: 'f-bezeichnung', text: 'Bezeichnung des Fahrzeugs' }),
      h(
        'div',
        { class: 'eingabe' },
        h('input', {
          id: 'f-bezeichnung',
          type: 'text',
          autocomplete: 'off',
          placeholder: 'Bezeichnung des Fahrzeugs',
          value: s.fahrzeugName || fahrzeugname(werte),
          // What stands there counts at once, also for whoever saves without leaving the field.
          oninput: (ereignis: Event) => {
            // The name proposed from the paper is only displayed; the session gets a name here
            // once somebody types. An emptied field stores '', so the proposal is back the next
            // time the section is built.
            s.fahrzeugName = (ereignis.currentTarget as HTMLInputElement).value;
          },
        }),
      ),
    ),
    auswahl('motoren', 'Motoren, die mit angelegt werden', MOTOREN, String(s.motoren), (wert) => {
      s.motoren = Number(wert);
      // Keeps the paper from overruling the user. If it names 2 engines and 1 is chosen, the next
      // build skips the paper and `s.motoren` stays 1.
      s.motorenHand = true;
    }),
    hilfe(
      'Jeder Motor wird eine Komponente „Motor“ mit Hersteller, Nummer, Baujahr, Leistung, Hubraum und Kraftstoff aus dem Papier.',
      geteilt &&
        ' Steht die Leistung im Papier einmal für alle Motoren (wie im Bootsschein), teilt Drovalin sie gleichmäßig auf. Du korrigierst sie später je Motor.',
    ),
  );
}

/**
 * Goes by the result of the matching, not by what is chosen in the select. Without a result yet,
 * the last case applies as well.
 */
function zuordnungssatz({ zuordnung }: Sitzung): string {
  const name = zuordnung?.person?.name;
  switch (zuordnung?.art) {
    case 'gleich':
      return `Name und Geburtsdatum passen zu „${name}“. Das Dokument wird dort abgelegt.`;
    case 'rueckfrage':
      return `Das könnte „${name}“ sein, aber nicht alles passt genau. Bitte wähle.`;
    default:
      return 'Es gibt noch keine passende Person. Mit „Neue Person“ wird sie aus diesem Dokument angelegt.';
  }
}

function auswahl(
  key: string,
  label: string,
  optionen: readonly Wahl[],
  wert: string,
  gewaehlt: (wert: string) => unknown,
): HTMLElement {
  // Where something stands chosen, an empty entry would only be a way to choose nothing.
  const feld = { key, label, typ: 'auswahl', optionen } as const;
  // The value is taken from the event right away and passed on as a string, so a callback that
  // awaits something, like the one for the kind of vehicle, can still use it afterwards.
  const element = feldElement(feld, wert, null, (ereignis) =>
    gewaehlt((ereignis.currentTarget as HTMLSelectElement).value),
  );
  // With '' nothing is chosen yet and the empty entry has to stay. The number of engines comes in
  // as a string for this reason too: '0' counts as chosen, while the number 0 would not.
  if (wert) element.querySelector('option[value=""]')?.remove();
  return element;
}
