/*
 * Shows the costs of one vehicle: a full page for a chosen year and a short block for the
 * vehicle's own page. The page takes the year from the year selection, loads the evaluation for it
 * and passes that one object to every section, so all figures belong to the same year. Each cost
 * group gets a section that separates posts with a share in the year from those without.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { type Fahrzeugkosten, gruppeVon } from '../../regeln/fahrzeugkosten.ts';
import {
  type Fahrzeuggruppe,
  GRUPPEN,
  istFahrzeuggruppe,
  type Kostengruppe,
} from '../../regeln/kosten/tabellen.ts';
import { kostenAdresse, neuerPostenAdresse, stammAdresse } from '../adressen.ts';
import { postenklappe, postenliste } from '../bausteine.ts';
import { euro, grundText, rechenzeilen, summenblock } from '../betraege.ts';
import { kostenGesamtBereich, kostenVergleichBereich } from './gesamt.ts';
import { kostenJahrLeiste, kostenJahrWahl } from './jahr.ts';
import { kostenWertverlustBereich } from './wertverlust.ts';

/** So many posts of other years stand open in a group; the rest would bury the year's own. */
const OFFEN_OHNE_ANTEIL = 10;

export async function seiteKostenFahrzeug(fahrzeugId: string): Promise<void> {
  const jahr = kostenJahrWahl();
  const kosten = await daten().kostenAuswertung(fahrzeugId, jahr);
  // An unknown vehicle ends here, before anything reads the evaluation.
  if (!kosten) return nichtGefunden('Fahrzeug nicht gefunden');
  const name = nameVon({ aktuell: kosten.fahrzeugAktuell });
  // Carries the year along, so the trail and the back link return to the overview of the same
  // year.
  const uebersicht = `#/kosten?jahr=${jahr}`;
  // The fold of further posts leaves out those of the vehicle groups, because each group's section
  // shows its own posts without a share. Without that filter they could appear twice.
  seite(
    `Kosten: ${name}`,
    [
      krumen([...KR_FUNKTIONEN, ['Kosten', uebersicht], [name]]),
      h('h1', { text: `Kosten: ${name}` }),
      kostenJahrLeiste(kostenAdresse(fahrzeugId), jahr),
      kostenGesamtBereich(kosten),
      kostenVergleichBereich(kosten),
      GRUPPEN.map((gruppe) => kostenGruppeBereich(kosten, gruppe)),
      kostenWertverlustBereich(kosten),
      postenklappe(
        `Weitere Posten ohne Anteil in ${jahr}`,
        kosten.andere.filter((posten) => !istFahrzeuggruppe(gruppeVon(posten))),
      ),
      postenklappe('Ausgeblendet', kosten.ausgeblendet),
    ],
    leiste(
      verweis('Zurück', uebersicht),
      verweis('Kostenstammdaten', stammAdresse(fahrzeugId)),
      verweis('Kosten eintragen', neuerPostenAdresse(fahrzeugId), 'knopf'),
    ),
  );
}

/** The current year in short, on the page of the vehicle. */
export function kostenFahrzeugBlock(kosten: Fahrzeugkosten | null): HTMLElement | null {
  // Without an evaluation there is no block at all; with one whose yearly sum is 0, the block
  // stays and explains what to enter.
  if (!kosten) return null;
  const { jahr, fahrzeug, gruppen, wertverlust } = kosten;
  // The depreciation row appears only when it was stated, so a missing figure is not shown as 0
  // euros.
  return block(
    `Kosten ${jahr}`,
    kosten.proJahr > 0
      ? rechenzeilen([
          { label: 'Im Jahr', betrag: euro(kosten.proJahr), summe: true },
          { label: 'Pro Monat', betrag: euro(kosten.proMonat) },
          ...GRUPPEN.map(({ wert, label }) => ({ label, betrag: euro(gruppen[wert].summe) })),
          wertverlust.angegeben && {
            label: 'Wertverlust',
            betrag: euro(wertverlust.summe),
            text: grundText(wertverlust.grundlage),
          },
        ])
      : hilfe(
          `Für ${jahr} sind noch keine Kosten eingetragen. Trage Fixkosten, variable Kosten und Instandhaltung ein, dann rechnet die App aus, was das Fahrzeug kostet.`,
        ),
    knopfreihe(
      verweis('Kosten ansehen', kostenAdresse(fahrzeug.id)),
      verweis('Kosten eintragen', neuerPostenAdresse(fahrzeug.id)),
    ),
  );
}

/**
 * One group's section: its sum in the heading, then the posts with a share in the year, then those
 * without. The button below opens a new post with this group already chosen.
 */
function kostenGruppeBereich(
  kosten: Fahrzeugkosten,
  gruppe: Kostengruppe<Fahrzeuggruppe>,
): HTMLElement {
  const { jahr, fahrzeug } = kosten;
  const { summe, grundlage } = kosten.gruppen[gruppe.wert];
  const posten = kosten.posten[gruppe.wert];
  // Posts of this group that add nothing to the year shown. They also decide the hint for an empty
  // list: whether nothing counts yet or nothing was entered.
  const ohneAnteil = kosten.ohneAnteil[gruppe.wert];
  // Both slices cut at the same constant, so no post is lost or shown twice: of 13 posts without a
  // share, 10 stand open and 3 go into the fold.
  return summenblock(
    `${gruppe.label}: ${euro(summe)}${grundText(grundlage)}`,
    hilfe(gruppe.hilfe),
    postenliste(posten) ??
      hilfe(
        ohneAnteil.length > 0
          ? `Für ${jahr} zählt hier noch nichts. Die angelegten Posten stehen unten.`
          : `Für ${jahr} ist nichts eingetragen.`,
      ),
    postenliste(ohneAnteil.slice(0, OFFEN_OHNE_ANTEIL)),
    postenklappe(`Weitere Posten ohne Anteil in ${jahr}`, ohneAnteil.slice(OFFEN_OHNE_ANTEIL)),
    posten.length > 0 &&
      hilfe(
        `Rechts steht der Anteil am Jahr ${jahr}. Wiederkehrende Beträge sind nach Monaten gerechnet. Falsch eingetragen? Tippe den Posten an, dort kannst du ihn korrigieren oder löschen.`,
      ),
    knopfreihe(
      verweis(
        `${gruppe.label} eintragen`,
        neuerPostenAdresse(fahrzeug.id, { gruppe: gruppe.wert }),
      ),
    ),
  );
}
