/** Fewer waypoints by a rule, and more of them by hand. */

import { mitKomma } from '../../../kern/regeln/zahl.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { hilfe, klappe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kleinerKnopf } from '../../../kern/seiten/felder/bausteine.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { frischePosition, gpsStarten, gpsStatus } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { kleinformular } from '../bausteine.ts';

/**
 * Pressing the button reads the position at once and then up to 20 more times, a second apart, so
 * the search gives up after about 20 seconds.
 */
const VERSUCHE = 20;

/**
 * Both fields start from the rule in force, so a form saved untouched sends the same values again.
 * `ausgeduennt` is used for the wording alone.
 */
export function regelKlappe(
  aktivitaetId: string,
  { regel, ausgeduennt }: Routen.Wechselpunkte,
): HTMLElement {
  // Both an absent count and 0 lead to the second sentence. Either one is shown only while a rule
  // is in force, since the text without a rule leaves it out.
  const entfallen = ausgeduennt
    ? `${ausgeduennt} Punkte sind dadurch entfallen. `
    : 'Bei dieser Route entfällt dadurch kein Punkt. ';
  const felder = {
    abstandSm: kontoFeld('wp-abstand', 'Mindestabstand in sm', 'text', mitKomma(regel?.abstandSm), {
      inputmode: 'decimal',
      platzhalter: 'z. B. 0,5',
      hilfe: 'Leer lassen schaltet die Regel aus.',
    }),
    knickGrad: kontoFeld(
      'wp-knick',
      'Kursänderung in Grad, ab der ein Punkt immer bleibt',
      'text',
      mitKomma(regel?.knickGrad),
      {
        inputmode: 'decimal',
        platzhalter: `z. B. ${Routen.WP_KNICK_STANDARD}`,
        hilfe: `Leer = ${Routen.WP_KNICK_STANDARD} Grad (gilt nur mit Mindestabstand).`,
      },
    ),
  };
  const element = klappe(
    'Weniger Wechselpunkte (Mindestabstand)',
    hilfe(
      regel
        ? `Gilt jetzt: Punkte näher als ${Routen.smText(regel.abstandSm)} sm werden zusammengefasst, außer bei einer Kursänderung ab ${Math.round(regel.knickGrad)}°. ${entfallen}`
        : 'Ohne eigene Wahl werden nur Punkte an derselben Stelle (30 m) zusammengefasst. ',
      'Die Datei bleibt unverändert. Ein Punkt mit eigenem Namen, der erste, der letzte und jeder Punkt mit deutlicher Kursänderung bleiben immer. Der Kurs zwischen den übrigen Punkten ist geradliniger als der echte Bogen.',
    ),
    kleinformular({
      felder,
      knopf: ['Speichern', 'knopf leise'],
      // With a rule of 0,5 sm and 30°, clearing just the distance leaves the bend equal to its
      // prefilled text, so the rule goes off. The two bends are compared as text: typing 30,0
      // instead of 30 counts as a change.
      speichern: (roh) => {
        // Emptying the distance switches the rule off, though the bend that the form filled in stands.
        const aus = !roh.abstandSm.trim() && roh.knickGrad === mitKomma(regel?.knickGrad);
        // The empty object carries neither field. In every other case both raw texts go on, even
        // an empty distance beside a changed bend, and the data layer answers for them.
        return daten().wechselpunktRegelSetzen(aktivitaetId, aus ? {} : roh);
      },
    }),
  );
  element.open = !!regel;
  return element;
}

/**
 * The two coordinate inputs are shared: the user types into them, `positionNehmen` fills them, and
 * saving reads whatever they hold then. The caller decides whether the fold starts open.
 */
export function handpunktKlappe(aktivitaetId: string, offen: boolean): HTMLElement {
  const felder = {
    name: kontoFeld('wp-hand-name', 'Name (freiwillig)', 'text', '', {
      maxlaenge: Routen.WP_NAME_MAX,
      platzhalter: 'Punkt <Nummer>',
    }),
    breite: kontoFeld('wp-hand-breite', 'Breite', 'text', '', {
      hilfe: 'Dezimalgrad, zum Beispiel 48,8566. Süd mit Minuszeichen oder S.',
    }),
    laenge: kontoFeld('wp-hand-laenge', 'Länge', 'text', '', {
      hilfe: 'Dezimalgrad, zum Beispiel 2,3522. West mit Minuszeichen oder W.',
    }),
  };
  const element = klappe(
    'Wechselpunkt von Hand hinzufügen',
    hilfe(
      'Der Punkt steht in der Reihenfolge dort, wo er der Route am nächsten liegt. Er wird nicht mit anderen zusammengelegt. Du kannst ihn danach umbenennen oder löschen.',
    ),
    kleinformular({
      felder,
      darunter: positionNehmen(felder.breite.eingabe, felder.laenge.eingabe),
      knopf: ['Wechselpunkt hinzufügen', 'knopf leise'],
      // Nothing is checked here; the raw texts go to the data layer, whose result the small form
      // receives.
      speichern: (roh) => daten().wechselpunktHandNeu(aktivitaetId, roh),
    }),
  );
  element.open = offen;
  return element;
}

/**
 * Only fills in the two inputs, replacing what was typed there; the point is stored when the user
 * submits the form. The status line tells how the search goes.
 */
function positionNehmen(breite: HTMLInputElement, laenge: HTMLInputElement): Kind {
  const status = h('p', { class: 'hilfe route-zeile', role: 'status' });
  // Holds the one pending attempt. While it is still undefined, clearing it does nothing.
  let uhr: number | undefined;
  // Without this, a search still running when the user leaves would go on writing into fields of a
  // page that is gone.
  beimVerlassen(() => clearTimeout(uhr));
  // Each call reads once and plans the next one itself, with one attempt fewer. At 0 it still
  // reads, and only then gives up.
  const versuchen = (uebrig: number): void => {
    const position = frischePosition();
    if (position) {
      // Written with a decimal comma, as the hints ask of typed values.
      breite.value = mitKomma(position.breite);
      laenge.value = mitKomma(position.laenge);
      const { genauigkeit } = position;
      // Tested against null, so that an accuracy of 0 would still be shown.
      const wieGenau =
        genauigkeit === null ? '' : ` (Genauigkeit etwa ${Math.round(genauigkeit)} m)`;
      status.textContent = `Position übernommen${wieGenau}.`;
    } else if (uebrig > 0) {
      status.textContent = 'Die App sucht die Position …';
      uhr = window.setTimeout(() => versuchen(uebrig - 1), 1000);
    } else {
      // `gpsStatus` is a live binding of its module, so this sees its value at the end of the
      // search, not the one at the press of the button.
      status.textContent =
        gpsStatus === 'verweigert'
          ? 'Der Standort ist für diese App nicht erlaubt. Tippe Breite und Länge ein.'
          : 'Keine GPS-Position gefunden. Versuche es später noch einmal oder tippe Breite und Länge ein.';
    }
  };
  // A second press first drops the pending attempt, or two chains would run side by side and
  // overwrite each other's status. Positioning is started before the first read, which may still
  // find nothing.
  const nehmen = () => {
    clearTimeout(uhr);
    gpsStarten();
    versuchen(VERSUCHE);
  };
  return [knopfreihe(kleinerKnopf('Aktuelle Position nehmen', nehmen)), status];
}
