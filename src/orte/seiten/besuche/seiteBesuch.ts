/*
 * Shows the page of a single visit with its facts, actions, costs and history. `seiteBesuch` loads
 * the visit once and hands the same object to the helpers, which turn it into parts of the page.
 * Costs are drawn by functions the caller passes in, so the page needs only the type of a cost
 * item from that area. Two states shape the page: a hidden visit is marked and can be shown again,
 * and one where nothing was recorded gets a hint in place of facts, actions and costs.
 */
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  block,
  chip,
  eintraege,
  hilfe,
  klappe,
  knopfreihe,
  kopfkarte,
} from '../../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { tuMeldung } from '../../../kern/seiten/tuMeldung.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Kostenposten } from '../../../kosten/regeln/posten.ts';
import type { BesuchGeladen } from '../../daten/besuche/lesen.ts';
import { istBesucht } from '../../regeln/besuch/werte.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import { adresseVon } from '../benannt.ts';
import { besuchAdresse, reiseAdresse, wannText, wegZurReise } from './bausteine.ts';

/** What the pages of the costs build for this one. */
interface Kostenteile {
  /**
   * Draws one cost item; used for visible and hidden items alike.
   */
  readonly zeile: (posten: Kostenposten) => HTMLElement;
  /**
   * Builds the part shown at the top of a hidden visit; it receives all its costs, hidden ones
   * included.
   */
  readonly frage: (was: string, posten: readonly Kostenposten[]) => Kind;
}

/**
 * The place may be missing, so title and heading have their own fallbacks. Parts that do not apply
 * are passed as `false`, and the history appears only from the second entry on, as a single one
 * tells of no change.
 */
export async function seiteBesuch(id: string, kostenteile: Kostenteile): Promise<void> {
  const besuch = await daten().besuchLaden(id);
  if (!besuch) return nichtGefunden('Besuch nicht gefunden');
  const { ort, aktivitaet, verlauf } = besuch;
  const titel = ort?.name ?? 'Besuch';
  seite(
    titel,
    [
      krumen([...wegZurReise(aktivitaet), [titel]]),
      istAusgeblendet(besuch) && kostenteile.frage('Der Besuch', besuch.kosten),
      kopfkarte(
        'Besuch',
        ort?.name ?? 'Nicht festgehalten',
        istAusgeblendet(besuch) && chip('ausgeblendet, zählt nicht mit'),
        istBesucht(besuch)
          ? [fakten(angaben(besuch)), aktionen(besuch)]
          : hilfe('Zu dieser Ankunft wurde nichts festgehalten.'),
      ),
      istBesucht(besuch) && kostenBlock(besuch, kostenteile.zeile),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(verweis('Zur Aktivität', reiseAdresse(aktivitaet.id))),
  );
}

/**
 * Lists the facts in the order they are shown and drops those without a text, so a helper can
 * return `null` or an empty value to leave out its line.
 */
function angaben(besuch: BesuchGeladen): Fakt[] {
  const { ort, aktivitaet, fahrzeug } = besuch;
  const { werte } = besuch.aktuell;
  return [
    { label: 'Ort', text: ort && verweis(ort.name, adresseVon('ort', ort.id), '') },
    { label: 'Standort', text: besuch.standort?.name },
    { label: 'Wann', text: wannText(werte) },
    { label: 'Aktivität', text: verweis(aktivitaet.name, reiseAdresse(aktivitaet.id), '') },
    { label: 'Fahrzeug', text: verweis(fahrzeug.name, fahrzeugAdresse(fahrzeug.id), '') },
    { label: 'Im Plan', text: besuch.geplantText },
    { label: 'Aufenthalt', text: aufenthaltText(besuch) },
    {
      label: 'Landstrom',
      text: besuch.landstrom && landstromText(besuch.landstrom, werte['datum']),
    },
    {
      label: 'Ausstattung beim Besuch',
      text: Reiseorte.ausstattungText(werte['ausstattung'], werte['ausstattungSonst']),
    },
    { label: 'Notiz', text: alsText(werte['notiz']) },
  ].filter(({ text }) => text);
}

function aufenthaltText({ aufenthalt, objekt }: BesuchGeladen): string | null {
  // Without a stay, the note about the missing departure makes sense only if the visit hangs on an
  // arrival. For one entered without an arrival the result is empty and the line is dropped.
  if (!aufenthalt) return objekt.ereignisId && 'Noch keine Abfahrt festgehalten';
  const { artName, datum, zeit } = aufenthalt.bis;
  return `${aufenthalt.text} (bis ${artName} am ${wannText({ datum, zeit })})`;
}

/**
 * `tag` is the date of the visit. The day is added to the switch-off time only if it differs: on
 * the same day it reads `Strom aus um 18:00 Uhr`, past midnight the date follows.
 */
function landstromText(
  { zeit, mengeText, aus, restText, abgelaufen }: Reiseorte.Landstrom,
  tag: unknown,
): Kind {
  const saetze = [
    zeit ? `Landstrom-Zeit ${zeit}` : 'Landstrom angeschlossen, noch keine Abfahrt festgehalten',
    mengeText,
    aus &&
      `Strom aus um ${aus.zeit} Uhr${aus.datum === tag ? '' : ` am ${Hilfen.datum(aus.datum)}`}`,
    restText,
  ];
  // Empty parts are removed before joining, so there are no double full stops; the last one is
  // added below, where the text is not marked as run out.
  const text = saetze.filter(Boolean).join('. ');
  return abgelaufen ? h('span', { class: 'strom-aus', text }) : `${text}.`;
}

/**
 * The button does the opposite of the current state. `ausblenden` is fixed when the page is built
 * and decides label, action and message together, so the three cannot disagree.
 */
function aktionen(besuch: BesuchGeladen): Kind {
  const { id } = besuch.objekt;
  const ausblenden = !istAusgeblendet(besuch);
  // Showing a visit again does not bring back costs that are hidden themselves. The message says
  // so, and it uses this sentence only in that direction.
  const ohneKosten = besuch.kosten.some(istAusgeblendet)
    ? ' Seine ausgeblendeten Kosten noch nicht: Sie stehen unten.'
    : '';
  const erfolg = ausblenden
    ? 'Der Besuch ist ausgeblendet. Er wird nicht gelöscht.'
    : `Der Besuch zählt wieder mit.${ohneKosten}`;
  const umschalten = () => tuMeldung(daten().besuchAusblenden(id, ausblenden), () => erfolg);
  return knopfreihe(
    verweis('Angaben ändern', `${besuchAdresse(id)}/aendern`),
    aktionsknopf(ausblenden ? 'Ausblenden' : 'Wieder einblenden', 'knopf leise', umschalten),
  );
}

function kostenBlock(
  { objekt, fahrzeug, kosten }: BesuchGeladen,
  postenzeile: Kostenteile['zeile'],
): HTMLElement {
  // Hidden costs go into a fold with their number, apart from the others. If all are hidden, the
  // list above it shows the hint for no amount.
  const ausgeblendete = kosten.filter(istAusgeblendet).map(postenzeile);
  return block(
    'Kosten dieses Besuchs',
    eintraege(kosten.filter((posten) => !istAusgeblendet(posten)).map(postenzeile)) ??
      hilfe('Noch kein Betrag. Du kannst ihn jederzeit nachtragen.'),
    ausgeblendete.length > 0 &&
      klappe(`Ausgeblendet (${ausgeblendete.length})`, eintraege(ausgeblendete)),
    knopfreihe(
      verweis(
        'Betrag eintragen',
        `#/fahrzeug/${enc(fahrzeug.id)}/kosten/neu?besuch=${enc(objekt.id)}`,
      ),
    ),
  );
}
