/*
 * Shows what a trip has cost: vehicle, kitty and share of fixed costs up to the total, then the
 * kitty by kind and the expenses by means of payment. The amounts arrive already reckoned; the
 * code picks the rows and words them. A link switches the share of fixed costs on or off by
 * changing the address, whereupon the page reckons anew.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { Reiseauswertung } from '../../../orte/daten/besuche/auswertung.ts';
import type { Reisegesamt, Teilsumme } from '../../regeln/reisekasse/reiseGesamt.ts';
import { reisekasseAdresse } from '../adressen.ts';
import { euro, grundText, type Rechenzeile, rechenzeilen } from '../betraege.ts';

const TITEL = 'Was hat die Reise gekostet?';

export function reisekostenBlock(auswertung: Reiseauswertung, aktivitaetId: string): HTMLElement {
  const { gesamt, artNamen } = auswertung;
  // Both sums are tested because the share may be switched off. With a total of 0 and a share of
  // 80 not included, the block still appears; otherwise the link for switching it on would be
  // gone.
  if (gesamt.gesamt <= 0 && gesamt.fixAnteil.summe <= 0) {
    return block(
      TITEL,
      hilfe(
        'Sobald Beträge eingetragen sind, siehst du hier Fahrzeug und Reisekasse getrennt und die Gesamtsumme.',
      ),
    );
  }
  // A part without a kind is told apart from one whose kind has no known name: null reads „ohne
  // Art“, an unknown id just „Art“.
  const nachArt = gesamt.reisekasse.nachArt.map((teil) =>
    teilzeile(teil.art === null ? 'ohne Art' : (artNamen.get(teil.art) ?? 'Art'), teil),
  );
  const nachZahlung = gesamt.nachZahlungsmittel.map((teil) => teilzeile(teil.label, teil));
  return block(
    TITEL,
    summen(gesamt, auswertung.geliehen),
    gesamt.fixAnteil.summe > 0 && fixSchalter(gesamt.fixAnteil.eingerechnet, aktivitaetId),
    nachArt.length > 0 && [h('h3', { text: 'Reisekasse nach Art' }), rechenzeilen(nachArt)],
    nachZahlung.length > 0 && [
      h('h3', { text: 'Nach Zahlungsmittel' }),
      rechenzeilen(nachZahlung),
      hilfe(
        'Einzahlungen in die Kasse sind keine Ausgaben und zählen nicht mit. Differenzen aus dem Kassensturz stehen nur in der Kasse.',
      ),
    ],
  );
}

/**
 * A share that is switched off keeps its row, marked „nicht eingerechnet“, so that the rows above
 * the total are not taken to add up with it. With a borrowed vehicle the first two rows are
 * labelled differently, but show the same sums.
 */
function summen(reise: Reisegesamt, geliehen: boolean): HTMLElement {
  const { fahrzeug, reisekasse, fixAnteil } = reise;
  const tage = pluralisiert(reise.tage ?? 0, 'Tag', 'Tage');
  // null means that the value could not be reckoned, and the row is dropped. An amount of 0 is a
  // result and stays.
  const anteilig = (label: string, betrag: number | null) =>
    betrag !== null && { label, betrag: euro(betrag) };
  return rechenzeilen([
    {
      label: geliehen
        ? 'Fahrzeug (Reparatur, Ersatzteile)'
        : 'Fahrzeug (Treibstoff, Plätze, Maut …)',
      betrag: euro(fahrzeug.summe),
      text: grundText(fahrzeug.grundlage),
    },
    {
      label: geliehen ? 'Deine Reisekosten' : 'Reisekasse',
      betrag: euro(reisekasse.summe),
      text: grundText(reisekasse.grundlage),
    },
    fixAnteil.summe > 0 && {
      label: `Fixkosten-Anteil (${tage})`,
      betrag: euro(fixAnteil.summe),
      text: ` (gerechnet)${fixAnteil.eingerechnet ? '' : ', nicht eingerechnet'}`,
    },
    { label: 'Gesamt', betrag: euro(reise.gesamt), text: ' (gerechnet)', summe: true },
    anteilig(`Pro Tag (${tage})`, reise.proTag),
    anteilig(`Pro Person (${reise.personen})`, reise.proPerson),
    anteilig('Pro Tag und Person', reise.proTagPerson),
  ]);
}

/** The choice lives in the address alone. */
function fixSchalter(eingerechnet: boolean, aktivitaetId: string): Kind {
  // The plain address stands for „on“, matching `hashParam('fix') !== 'aus'` on the kitty page.
  // Since nothing is stored, opening the page without the parameter includes the share again.
  const adresse = reisekasseAdresse(aktivitaetId);
  return [
    hilfe(
      'Der Fixkosten-Anteil rechnet die Fixkosten des Fahrzeugs (zum Beispiel Liegeplatz, Versicherung) anteilig auf die Reisetage. So stimmt „Was hat der Urlaub wirklich gekostet?“, und die reinen Reisekosten stehen trotzdem extra da.',
    ),
    knopfreihe(
      eingerechnet
        ? verweis('Fixkosten-Anteil ausschalten', `${adresse}?fix=aus`)
        : verweis('Fixkosten-Anteil einschalten', adresse),
    ),
  ];
}

/**
 * The count is named only from two posts on: 3 gives „ (3 Posten)“, 1 gives no addition. That also
 * spares a singular form.
 */
function teilzeile(label: string, { summe, anzahl }: Teilsumme): Rechenzeile {
  return { label, betrag: euro(summe), text: anzahl > 1 ? ` (${anzahl} Posten)` : '' };
}
