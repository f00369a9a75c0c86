/** The vehicle that a paper makes, with its engines. */

import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { block, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { type Art, artVon } from '../../regeln/erfassung/index.ts';
import { fahrzeugname } from '../../regeln/fahrzeugwerte.ts';
import { type Sitzung, werteVon } from '../sitzung.ts';
import { auswahl } from './auswahl.ts';

/**
 * Limits both the choice on the page and what motorenLautPapier accepts, so a number from the
 * paper has an entry in the list.
 */
const MAX_MOTOREN = 6;
/**
 * Seven entries with the values 0 to 6. The two fixed labels serve 0 and 1; from 2 on the lookup
 * finds nothing and the plural is built, as in „2 Motoren“.
 */
const MOTOREN: readonly Wahl[] = Array.from({ length: MAX_MOTOREN + 1 }, (_, n) => {
  const label = ['Kein Motor', '1 Motor'][n] ?? `${n} Motoren`;
  return { wert: String(n), label };
});

/** The kinds that a new vehicle can get from its paper, or from the form that led here. */
export function artenFuer({ vorgabe, artId }: Sitzung): Wahl[] {
  const gegebene = Fahrzeugarten.art(vorgabe?.fahrzeugArt ?? '');
  // The world of the given vehicle kind wins over that of the document, and without either it is
  // „land“.
  const welt = gegebene?.welt || artVon(artId)?.welt || 'land';
  const arten = Fahrzeugarten.alle().filter((art) => art.welt === welt);
  // Keeps the list from being empty, so that motorenVorgabe finds a first entry to fall back on.
  if (!arten.length) return [{ wert: 'auto', label: 'Auto' }];
  return arten.map(({ id, name }) => ({ wert: id, label: name }));
}

/** As many engines as the paper states, or as vehicles of the kind have. */
export async function motorenVorgabe(s: Sitzung): Promise<void> {
  const { fahrzeug } = s;
  const arten = artenFuer(s);
  // A kind chosen before stays while the list still has it; after a change of world the first
  // entry takes its place. This runs before the check for a number set by hand, so the kind is put
  // right in that case too.
  if (!arten.some(({ wert }) => wert === fahrzeug.art)) fahrzeug.art = arten[0]?.wert ?? '';
  if (fahrzeug.motorenVonHand) return;
  const genannt = motorenLautPapier(s);
  // Compared with null because 0 is a valid statement of the paper and must not fall through to
  // the default of the kind.
  if (genannt !== null) fahrzeug.motoren = genannt;
  else {
    // When the lookup fails, the vehicle is taken to have an engine. Number turns the answer into
    // 1 or 0.
    const { hat } = await daten()
      .fahrzeugartMotor(fahrzeug.art)
      .catch(() => ({ hat: true }));
    fahrzeug.motoren = Number(hat);
  }
}

export function fahrzeugBereich(s: Sitzung, art: Art): HTMLElement {
  const { fahrzeug } = s;
  // The field with the number of engines may have been corrected since motorenVorgabe ran, so the
  // paper is asked again at each drawing. If it states nothing usable, the present number stays.
  const genannt = fahrzeug.motorenVonHand ? null : motorenLautPapier(s);
  if (genannt !== null) fahrzeug.motoren = genannt;
  const geteilt = art.angaben.some(({ rolle }) => rolle === 'motorNummer');
  return block(
    'Neues Fahrzeug',
    hilfe('Das Fahrzeug wird aus diesem Papier neu angelegt, der Scan hängt als Nachweis daran.'),
    auswahl('fahrzeugart', 'Fahrzeugart', artenFuer(s), fahrzeug.art, async (wert) => {
      // The kind is set first because motorenVorgabe reads it to find the default number of
      // engines; the page is drawn afterwards to show both.
      fahrzeug.art = wert;
      await motorenVorgabe(s);
      await zeigeAnOrt();
    }),
    bezeichnung(s),
    auswahl(
      'motoren',
      'Motoren, die mit angelegt werden',
      MOTOREN,
      String(fahrzeug.motoren),
      (wert) => {
        fahrzeug.motoren = Number(wert);
        // From now on neither motorenVorgabe nor a new drawing overwrites the number with that of
        // the paper.
        fahrzeug.motorenVonHand = true;
      },
    ),
    hilfe(
      'Jeder Motor wird eine Komponente „Motor“ mit Hersteller, Nummer, Baujahr, Leistung, Hubraum und Kraftstoff aus dem Papier.',
      geteilt &&
        ' Steht die Leistung im Papier einmal für alle Motoren (wie im Bootsschein), teilt Drovalin sie gleichmäßig auf. Du korrigierst sie später je Motor.',
    ),
  );
}

function bezeichnung(s: Sitzung): HTMLElement {
  const { fahrzeug } = s;
  return h(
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
        value: fahrzeug.name || fahrzeugname(werteVon(s)),
        // What stands there counts at once, also for whoever saves without leaving the field.
        oninput: (ereignis: Event) => {
          // Until something is typed, the input shows a name made from the values read, which
          // isn't stored here. Emptying the input brings that proposal back at the next drawing.
          fahrzeug.name = (ereignis.currentTarget as HTMLInputElement).value;
        },
      }),
    ),
  );
}

function motorenLautPapier({ felder }: Sitzung): number | null {
  // parseInt takes leading digits, so „2 Motoren“ gives 2. An empty value gives NaN, which fails
  // both comparisons and ends as null, just as 7 does for being above the limit.
  const anzahl = Number.parseInt(felder['motorAnzahl']?.wert ?? '', 10);
  return anzahl >= 0 && anzahl <= MAX_MOTOREN ? anzahl : null;
}
