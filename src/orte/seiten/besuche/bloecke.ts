/*
 * Lays out visits and costs as two page blocks, one for a place and one for a trip. Both take a
 * finished evaluation, so sums, counts and plan comparison are read from it and nothing is loaded
 * or saved here. Lists go through `eintraege`, whose missing result is replaced by a hint, and
 * parts that do not apply are passed on as `false` instead of an element.
 */
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import {
  absatz,
  block,
  chip,
  eintraege,
  hilfe,
  klappe,
  knopfreihe,
  leer,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { grundText } from '../../../kosten/regeln/kosten/tabellen.ts';
import type { Ortauswertung, Reiseauswertung } from '../../daten/besuche/auswertung.ts';
import type * as Reiseorte from '../../regeln/reiseorte/index.ts';
import { adresseVon } from '../benannt.ts';
import { besuchZeile, preisText, reiseAdresse } from './bausteine.ts';

/**
 * Keyed by the whole `Planrolle` type, so a new role does not compile until it has a text here.
 */
export const PLAN_ART_TEXT: Readonly<Record<Reiseorte.Planrolle, string>> = {
  start: 'Start',
  zwischenziel: 'Zwischenziel',
  ziel: 'Ziel',
};

export function ortBesucheBlock(ort: Ortauswertung): HTMLElement {
  // One test splits the visits, so a visit lands in exactly one of the two lists, and both keep
  // the order of `ort.besuche`.
  const liste = (ausgeblendete: boolean) =>
    ort.besuche
      .filter((besuch) => istAusgeblendet(besuch) === ausgeblendete)
      .map((besuch) => besuchZeile(besuch, true));
  const ausgeblendete = liste(true);
  return block(
    'Besuche und Kosten',
    fakten(ortsbilanz(ort)),
    eintraege(liste(false)) ??
      leer(
        'Hier wird jeder Besuch festgehalten, wenn du bei einer Ankunft die Frage zum Ort beantwortest. So entsteht mit der Zeit deine Historie.',
      ),
    ausgeblendete.length > 0 &&
      klappe(`Ausgeblendet (${ausgeblendete.length})`, eintraege(ausgeblendete)),
    hilfe(
      'Später teilbar wären nur Name, Art, Position und Ausstattung des Ortes. Deine Notizen, Kosten und Besuche bleiben nur bei dir. Veröffentlicht wird nichts.',
    ),
  );
}

/**
 * `storniert` takes away only the button for a new visit; visits and costs that exist stay on the
 * page.
 */
export function reiseBlock(
  reise: Reiseauswertung,
  aktivitaetId: string,
  storniert: boolean,
): HTMLElement {
  return block(
    'Orte und Kosten der Reise',
    reise.planVorhanden && planGegenIst(reise),
    h('h3', { text: `Besuche (${reise.anzahlBesuche})` }),
    eintraege(reise.besuche.map((besuch) => besuchZeile(besuch, false))) ??
      hilfe(
        'Noch kein Ort festgehalten. Bei einer Ankunft fragt das Cockpit freiwillig nach dem Ort. Du kannst einen Besuch auch von Hand eintragen.',
      ),
    reise.anzahlPosten > 0
      ? reisekosten(reise)
      : hilfe(
          'Hier erscheint, was die Reise gekostet hat und wie sich die Kosten aufgliedern, sobald Beträge zur Aktivität eingetragen sind.',
        ),
    !storniert &&
      knopfreihe(verweis('Besuch eintragen', `${reiseAdresse(aktivitaetId)}/besuch/neu`)),
  );
}

/**
 * Facts without a text are filtered out at the end. With `anzahlPosten` 0 the total becomes
 * `false` and its line goes, while the number of visits has a text even for 0.
 */
function ortsbilanz({
  anzahl,
  letzter,
  summe,
  grundlage,
  anzahlPosten,
  letzterPreis,
  nachArt,
}: Ortauswertung): Fakt[] {
  // The count is added from two items on: 3 items put `, 3 Posten` behind the sum, a single one
  // adds nothing.
  const posten = anzahlPosten > 1 ? `, ${anzahlPosten} Posten` : '';
  return [
    {
      label: 'Besuche',
      text:
        anzahl > 0 ? Hilfen.pluralisiert(anzahl, 'Besuch', 'Besuche') : 'Noch keiner festgehalten',
    },
    { label: 'Zuletzt dort', text: Hilfen.datum(letzter) },
    {
      label: 'Insgesamt bezahlt',
      text: anzahlPosten > 0 && Hilfen.euro(summe) + grundText(grundlage) + posten,
    },
    { label: 'Zuletzt bezahlt', text: letzterPreis && preisText(letzterPreis) },
    ...nachArt.map((art) => ({ label: art.label, text: Hilfen.euro(art.summe) })),
  ].filter(({ text }) => text);
}

/**
 * The comparison runs both ways: planned places get a chip for visited or not yet, and places
 * visited without a plan follow in one sentence.
 */
function planGegenIst({ plan, ungeplant }: Reiseauswertung): Kind {
  const zeilen = plan.map(({ art, ortId, name, besucht }) =>
    zeile({
      href: adresseVon('ort', ortId),
      titel: `${PLAN_ART_TEXT[art]}: ${name}`,
      rechts: besucht ? chip('besucht', 'gut') : chip('noch nicht besucht', 'warnung'),
    }),
  );
  return [
    h('h3', { text: 'Plan gegen Ist' }),
    eintraege(zeilen),
    ungeplant.length > 0 &&
      absatz(`Nicht geplant, aber besucht: ${ungeplant.map(({ name }) => name).join(', ')}.`),
  ];
}

function reisekosten({ summe, grundlage, nachArt, orte, ohneOrt }: Reiseauswertung): Kind {
  // Places without costs drop out, and `rest` hangs on the same sentence. With 40 and 0 for two
  // places and 15 in `ohneOrt`, it names the first place and the 15. If no place has costs, the
  // sentence goes, the rest included.
  const jeOrt = orte
    .filter((ort) => ort.summe > 0)
    .map((ort) => `${ort.name} ${Hilfen.euro(ort.summe)}`);
  const rest = ohneOrt > 0 ? `, ohne Ort ${Hilfen.euro(ohneOrt)}` : '';
  return [
    h('h3', { text: `Was die Reise gekostet hat: ${Hilfen.euro(summe)}${grundText(grundlage)}` }),
    fakten(
      nachArt.map((art) => ({
        label: art.label,
        text: Hilfen.euro(art.summe) + (art.anzahl > 1 ? ` (${art.anzahl} Posten)` : ''),
      })),
    ),
    jeOrt.length > 0 && absatz(`Nach Ort: ${jeOrt.join(', ')}${rest}.`),
  ];
}
