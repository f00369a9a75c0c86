/*
 * Builds two blocks from a finished evaluation: the total costs of a year and their comparison
 * with renting. It calculates no costs itself, but chooses which rows make sense and which
 * sentence replaces a figure that could not be worked out. Small helpers return a row's amount and
 * text without its label, or whole rows, which the two blocks spread into their lists.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { Fahrzeugkosten } from '../../regeln/fahrzeugkosten.ts';
import type { Vergleich } from '../../regeln/kosten/auswertung.ts';
import { stammAdresse } from '../adressen.ts';
import { euro, grundText, type Rechenzeile, rechenzeilen } from '../betraege.ts';

const VERGLEICH = 'Vergleich mit Mieten oder Chartern';

export function kostenGesamtBereich(kosten: Fahrzeugkosten): HTMLElement {
  const { jahr, gesamt } = kosten;
  // With no costs, rows of zeros would say nothing, so a hint on what to enter takes the place of
  // the table.
  if (gesamt.summe <= 0) {
    return block(
      'Gesamtkosten',
      hilfe(
        `Für ${jahr} sind noch keine Kosten eingetragen. Trage unten Fixkosten, variable Kosten und Instandhaltung ein, dann rechnet die App aus, was das Fahrzeug im Jahr, pro Monat, pro Nutzungstag und pro Kilometer kostet.`,
      ),
    );
  }
  // The split into costs so far and costs still expected appears only while something is expected.
  // Otherwise the part up to today would merely repeat the total.
  return block(
    'Gesamtkosten',
    rechenzeilen([
      {
        label: `Im Jahr ${jahr}`,
        betrag: euro(gesamt.summe),
        text: grundText(kosten.gesamtGrundlage),
        summe: true,
      },
      gesamt.noch > 0 && { label: 'Davon bis heute', betrag: euro(gesamt.bisher) },
      gesamt.noch > 0 && {
        label: 'Davon noch zu erwarten',
        betrag: euro(gesamt.noch),
        text: ' (Vorschau: geplante und wiederkehrende Beträge)',
      },
      {
        label: 'Pro Monat',
        betrag: euro(kosten.proMonat),
        text: ' (Jahressumme geteilt durch 12, gerechnet)',
      },
      { label: 'Pro Nutzungstag', ...proNutzungstag(kosten) },
      { label: 'Pro Kilometer', ...proKilometer(kosten) },
    ]),
    hilfe(
      'Pro Tag und pro Kilometer rechnen mit den Kosten bis heute, damit sie zur genutzten Zeit passen. Bei jedem Wert steht, ob er eingegeben, geschätzt oder gerechnet ist.',
    ),
  );
}

/**
 * Without a comparison the block invites the user to enter a rental price and links to the form
 * for it.
 */
export function kostenVergleichBereich({ vergleich, jahr, fahrzeug }: Fahrzeugkosten): HTMLElement {
  if (!vergleich) {
    return block(
      VERGLEICH,
      hilfe(
        'Trage in den Kostenstammdaten ein, was ein gemietetes oder gechartertes Fahrzeug der gleichen Klasse pro Tag kostet. Dann zeigt die App, wie deine Kosten dazu stehen.',
      ),
      knopfreihe(verweis('Vergleichspreis eintragen', stammAdresse(fahrzeug.id))),
    );
  }
  const { preisTag, grundlage, bezeichnung, guenstigerAbTage } = vergleich;
  // The row on the number of days is dropped when that number is 0, since "from 0 days" would be
  // no useful statement.
  return block(
    VERGLEICH,
    rechenzeilen([
      {
        label: 'Preis zum Mieten',
        betrag: euro(preisTag),
        text: ` pro Tag${grundText(grundlage)}${bezeichnung ? `, ${bezeichnung}` : ''}`,
      },
      ...bisHeute(vergleich, jahr),
      guenstigerAbTage > 0 && {
        label: 'Ab wie vielen Tagen',
        text: `Ab etwa ${guenstigerAbTage} Nutzungstagen im Jahr ist das eigene Fahrzeug günstiger als Mieten (Jahressumme geteilt durch den Tagespreis).`,
      },
    ]),
    hilfe(
      'Das ist nur eine Rechnung mit deinen Angaben. Sie berücksichtigt nicht, was Mieten sonst kostet oder was dir das eigene Fahrzeug sonst bringt.',
    ),
  );
}

/**
 * Null means that there is no average, which is different from an average of 0 euros; the row then
 * gives the reason instead of an amount.
 */
function proNutzungstag({ proTag, nutzung, jahr }: Fahrzeugkosten): Omit<Rechenzeile, 'label'> {
  if (proTag === null) {
    return {
      text: `Noch nicht gerechnet: Für ${jahr} gibt es keinen genutzten Tag in einer Aktivität.`,
    };
  }
  // The forms follow "bei" and are therefore dative, unlike those in `bisHeute`.
  const tage = Hilfen.pluralisiert(nutzung.genutzt, 'genutztem Tag', 'genutzten Tagen');
  return { betrag: euro(proTag), text: ` bei ${tage} (gerechnet)` };
}

function proKilometer({ km, proKm, kmZaehler, jahr }: Fahrzeugkosten): Omit<Rechenzeile, 'label'> {
  // Without a distance the row says that readings are missing, and adds the reason when the
  // vehicle has no counter for distance.
  if (!km) {
    const grund = kmZaehler === null ? ' (es gibt keinen Zähler für Strecke am Fahrzeug)' : '';
    return { text: `Noch nicht gerechnet: Für ${jahr} fehlen Kilometerstände${grund}.` };
  }
  // When the start of the period has no reading, the text names the date from which the kilometres
  // are counted.
  const ab = km.ohneAnfang ? `, ab dem ersten Stand ${Hilfen.datum(km.ab)}` : '';
  return { betrag: euro(proKm), text: ` bei ${Hilfen.zahl(km.km)} km (gerechnet${ab})` };
}

/**
 * With no day used there is nothing to set against a rental price, so a single row explains this
 * instead of three rows of amounts.
 */
function bisHeute({ tage, eigen, miete, differenz }: Vergleich, jahr: number): Rechenzeile[] {
  if (tage === 0) {
    const text = `Noch keiner in ${jahr}. Ein Vergleich ist erst mit genutzten Tagen sinnvoll.`;
    return [{ label: 'Genutzte Tage', text }];
  }
  const dauer = Hilfen.pluralisiert(tage, 'genutzten Tag', 'genutzte Tage');
  return [
    { label: 'Deine Kosten bis heute', betrag: euro(eigen), text: ' (gerechnet)' },
    { label: `Mieten für ${dauer}`, betrag: euro(miete), text: ' (gerechnet)' },
    { label: 'Unterschied', text: unterschied(differenz), summe: true },
  ];
}

/**
 * A positive difference means that the own vehicle cost more. The sign goes into the word and the
 * amount is written without it: -120 becomes 120 with "günstiger".
 */
function unterschied(differenz: number): string {
  if (differenz === 0) return 'Beides kostet bis heute gleich viel.';
  const richtung = differenz > 0 ? 'teurer' : 'günstiger';
  return `Das eigene Fahrzeug war bis heute um ${euro(Math.abs(differenz))} ${richtung}.`;
}
