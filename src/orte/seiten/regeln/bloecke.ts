/*
 * Draws the block of rules for an area and for a place, and the line for a single rule. Both
 * blocks send their rules through the same line builder and show a text when there are none. That
 * builder splits the rules in two: those from a travel check get a switch, the others a link to
 * their form and a sentence saying what they demand. Everything is drawn from data handed in; only
 * the switch writes.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  chip,
  eintraege,
  hilfe,
  knopfreihe,
  leer,
  warnkarte,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { OrtGeladen } from '../../daten/orte.ts';
import type { Regeleintrag } from '../../daten/regeln.ts';
import * as Orte from '../../regeln/orte/index.ts';
import { ORT_REGEL_OHNE_LAND } from '../../regeln/pruefung.ts';
import { adresseVon } from '../benannt.ts';

export function gebietRegelnBlock(id: string, regeln: readonly Regeleintrag[]): HTMLElement {
  return block(
    'Regeln dieses Gebiets',
    hilfe(
      'Es gibt zwei Arten von Regeln. Befähigung: welcher Nachweis einer Person genügt. Pflichtausrüstung: was am Fahrzeug sein muss. Alle Regeln, die zum Fahrzeug passen, müssen erfüllt sein.',
    ),
    eintraege(regeln.map(regelZeile)) ??
      leer(
        'Noch keine Regel.',
        'Ohne Regel kann die App für dieses Gebiet nichts prüfen und sagt höchstens „unklar“.',
      ),
    knopfreihe(verweis('Regel hinzufügen', `${adresseVon('gebiet', id)}/regel/neu`)),
  );
}

/**
 * A place can get a rule of its own only when it has a path of areas above it. With an empty
 * `gebietPfad` the link gives way to a card with the reason, while rules that exist are still
 * listed.
 */
export function ortRegelnBlock(id: string, ort: OrtGeladen): HTMLElement {
  return block(
    'Eigene Regeln dieses Ortes',
    hilfe(
      `Ein Ort bekommt nur dann eigene Regeln, wenn du ihm welche anlegst. Sonst gelten die Regeln der Ebenen darüber: Land, Region und Kreis, bei Wasserfahrzeugen Land und Revier. Mit eigenen Regeln steht der Ort als unterste Ebene hinten an der Kette, zum Beispiel Deutschland › Rhein › ${nameVon(ort)}.`,
    ),
    eintraege(ort.eigeneRegeln.map(regelZeile)) ??
      leer('Noch keine eigene Regel.', 'Hier gelten die Regeln der Ebenen darüber.'),
    ort.gebietPfad.length > 0
      ? knopfreihe(verweis('Eigene Regel für diesen Ort', `${adresseVon('ort', id)}/regel/neu`))
      : warnkarte('neutral', null, absatz(ORT_REGEL_OHNE_LAND)),
  );
}

export function regelZeile(regel: Regeleintrag): HTMLElement {
  const { werte } = regel.aktuell;
  // Has to come before the line with the link is built, since a rule from a travel check has no
  // form to lead to.
  if (Orte.istReisecheckRegel(werte)) return reisecheckZeile(regel);
  // Only the exact text 'nein' marks a rule as switched off. A rule without a value for `gilt`
  // shows no chip.
  return zeile({
    href: `#/regel/${enc(regel.objekt.id)}/aendern`,
    titel: nameVon(regel),
    angaben: [regelText(regel)],
    rechts: werte['gilt'] === 'nein' && chip('abgeschaltet'),
  });
}

function regelText({ aktuell: { werte }, artNamen, fahrzeugArtNamen }: Regeleintrag): string {
  // Joining an empty list gives an empty text, which `||` turns into „jede Fahrzeugart“. That
  // matches the form, where nothing ticked means every kind of vehicle.
  const fahrzeuge = fahrzeugArtNamen.join(', ') || 'jede Fahrzeugart';
  if (Orte.regelArt(werte) === 'ausruestung') {
    const eignung = werte['eignung'] ? `, Eignung: ${werte['eignung']}` : '';
    // A quantity of 2, the equipment „Feuerlöscher“ and no vehicle kinds read „Pflichtausrüstung:
    // 2 × Feuerlöscher“, then the reference text, then „Gilt für: jede Fahrzeugart.“ The
    // suitability is added only when it is filled in.
    return `Pflichtausrüstung: ${Orte.menge(werte)} × ${alsText(werte['pflichtAusruestung'])} ${Orte.bezugText(werte)}${eignung}. Gilt für: ${fahrzeuge}.`;
  }
  const mit = werte['ausruestung'] ? `, mit „${werte['ausruestung']}“` : '';
  // The names are joined with „oder“ because one proof of the list is enough: A and B give „Dann
  // genügt: A oder B.“
  return `Wenn: ${fahrzeuge}${mit}. Dann genügt: ${artNamen.join(' oder ')}.`;
}

/** What a travel check found cannot be changed, only switched off and on. */
function reisecheckZeile(regel: Regeleintrag): HTMLElement {
  const { anforderung, bereich, pruefDatum, kategorie, gilt } = regel.aktuell.werte;
  const aus = gilt === 'nein';
  // Uses `||` and not `??`, so that an empty text for the date also becomes „unbekannt“.
  const stand = Hilfen.datum(alsText(pruefDatum)) || 'unbekannt';
  // Sends the opposite of the state that was drawn. `aus` is fixed when the line is built, so a
  // second press on the same line would send the same value again. That is why zeigeAnOrt follows,
  // and only after the write is done.
  const schalten = async () => {
    await daten().reisecheckRegelSchalten(regel.objekt.id, aus ? 'ja' : 'nein');
    await zeigeAnOrt();
  };
  return zeile({
    titel: alsText(anforderung) || nameVon(regel),
    angaben: [
      `Aus einem Reisecheck, Stand: ${stand}, die Daten können veraltet sein.${kategorie ? ` ${kategorie}.` : ''}${bereich ? ` Bereich: ${bereich}.` : ''}`,
    ],
    rechts: [
      aus && chip('abgeschaltet'),
      aktionsknopf(aus ? 'Wieder einschalten' : 'Abschalten', 'knopf leise klein', schalten),
    ],
  });
}
