/*
 * Builds the section that explains how a vehicle loses worth. The heading shows the calculated
 * sum, the paragraph below says in words which of the stored values led to it, and a warning card
 * may ask whether the worth still holds. Everything is read from one Fahrzeugkosten object; only
 * the confirm button writes.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Fahrzeugkosten } from '../../regeln/fahrzeugkosten.ts';
import { betragAus } from '../../regeln/geld.ts';
import { stammAdresse } from '../adressen.ts';
import { datumText, euro, grundText, mitBetraegen, summenblock } from '../betraege.ts';

/**
 * The question about the worth is left out for a vehicle that was handed over, even if wertFrage
 * is set.
 */
export function kostenWertverlustBereich(kosten: Fahrzeugkosten): HTMLElement {
  const { summe, grundlage } = kosten.wertverlust;
  return summenblock(
    `Wertverlust: ${euro(summe)}${grundText(grundlage)}`,
    absatz(mitBetraegen(erklaerung(kosten))),
    kosten.wertFrage && !kosten.fahrzeug.abgabe && wertfrage(kosten),
    knopfreihe(verweis('Kostenstammdaten ändern', stammAdresse(kosten.fahrzeug.id))),
  );
}

/**
 * The cases are tried in order: a loss that was calculated, no worth at all, then a worth without
 * a loss. Without master data werte is an empty object, so the lookups yield undefined instead of
 * failing.
 */
function erklaerung({ stamm, wertverlust, jahr }: Fahrzeugkosten): string {
  const werte = stamm?.aktuell.werte ?? {};
  const wert = betragAus(werte['fahrzeugwert']);
  const prozent = betragAus(werte['wertverlustProzent']);
  const stand = datumText(werte['wertDatum']);
  if (wertverlust.angegeben) {
    return `Gerechnet: ${euro(wert)} Wert (Stand ${stand}) mal ${Hilfen.zahl(prozent)} % pro Jahr.`;
  }
  if (wert <= 0) {
    return 'Es ist kein Wert eingetragen. Ohne Angabe rechnet die App ohne Wertveränderung. Bei Wohnmobilen, Booten und Oldtimern ist der Wertverlust ab einem gewissen Alter oft sehr klein.';
  }
  // Here a worth exists but no loss was calculated. A percentage above 0 leaves the date of the
  // worth as the explanation; otherwise the percentage itself is what was not entered.
  return prozent > 0
    ? `Der Wert ist erst ab ${stand} eingetragen. Für ${jahr} rechnet die App keinen Wertverlust.`
    : `Wert ${euro(wert)} (Stand ${stand}). Es ist kein Wertverlust eingetragen: Ohne Angabe rechnet die App ohne Wertveränderung.`;
}

function wertfrage({ stamm, fahrzeug }: Fahrzeugkosten): HTMLElement {
  const stand = datumText(stamm?.aktuell.werte['wertDatum']);
  return warnkarte(
    'warnung',
    null,
    absatz(`Stimmt der Wert des Fahrzeugs noch? Er wurde zuletzt am ${stand} eingetragen.`),
    knopfreihe(
      meldeknopf('Ja, er stimmt noch', 'knopf leise', {
        tun: () => daten().kostenstammWertBestaetigen(fahrzeug.id),
        meldung: () => 'Der Wert gilt mit dem heutigen Stand.',
      }),
      verweis('Nein, Wert ändern', stammAdresse(fahrzeug.id)),
    ),
  );
}
