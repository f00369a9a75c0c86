/*
 * Turns one loaded case into the two fixed parts of its page, the head card and the bar of
 * actions. The card joins the facts of `meldung`, `arbeit` and `abschluss` into one list, and what
 * has no text drops out before it is shown. Whether the case is open decides about the hint on the
 * card and about the buttons in the bar. The kind of the case chooses the wording and the further
 * facts.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { hilfe, knopfreihe, kopfkarte } from '../../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../../kern/seiten/fakten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { leiste } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { VorgangGeladen } from '../../daten/vorgaenge.ts';
import { adressArtLabel } from '../../regeln/adresse.ts';
import { istOffen } from '../../regeln/vorgang/einsatz.ts';
import * as Werkstatt from '../../regeln/werkstatt.ts';
import { adresseHash } from '../adressen/wegmarken.ts';
import { mitStatus, statusChip } from '../bausteine.ts';
import { bezugName } from '../bezug.ts';
import { vorgangAdresse, vorgangChip, werkstattAdresse } from './bereich.ts';

/** All that is entered about a case, and while it is open what comes next. */
export function vorgangKarte(geladen: VorgangGeladen): HTMLElement {
  // The lateness is worked out once against today and handed on, so the note behind the deadline
  // and the alert below the facts agree.
  const { werte } = geladen.aktuell;
  const { text, status } = vorgangChip(werte);
  const ueberfaellig = Werkstatt.ueberfaellig(werte, daten().heute());
  // The order here is the order on the card. A builder may leave a text null or empty: a case
  // without a note simply shows no „Notiz“.
  const angaben = [...meldung(geladen, ueberfaellig), ...arbeit(geladen), ...abschluss(geladen)];
  return kopfkarte(
    `${Werkstatt.labelVon(Werkstatt.ARTEN, werte.art) ?? 'Vorgang'} an: ${bezugName(geladen)}`,
    werte.bezeichnung,
    statusChip(text, status),
    fakten(angaben.filter((fakt) => fakt.text)),
    ueberfaellig && fristVorbei(werte.reparierenBis),
    istOffen(werte) && [
      hilfe(
        werte.art === 'arbeit'
          ? 'Ist die Arbeit gemacht, trage sie als erledigt ein.'
          : 'Wenn klar ist, wie es behoben wird, mach daraus eine Arbeit: selbst erledigen oder durch eine Werkstatt.',
      ),
      knopfreihe(verweis('Angaben ändern', `${vorgangAdresse(geladen.vorgang.id)}/aendern`)),
    ],
  );
}

/**
 * A damage report is offered for a fault whether it is open or done, but turning it into work only
 * while it is open. For work, both conditions yield false instead of a link.
 */
export function vorgangLeiste({ vorgang, aktuell: { werte } }: VorgangGeladen): HTMLElement {
  const adresse = vorgangAdresse(vorgang.id);
  const stoerung = werte.art === 'stoerung';
  return leiste(
    verweis('Zurück', werkstattAdresse(vorgang.fahrzeugId)),
    stoerung && verweis('Schadensbericht', `${adresse}/schadensbericht/neu`),
    istOffen(werte)
      ? [
          stoerung && verweis('Arbeit daraus machen', `${adresse}/arbeit`),
          verweis('Erledigt eintragen', `${adresse}/erledigt`, 'knopf'),
        ]
      : meldeknopf('Wieder öffnen', 'knopf', {
          // Reopening asks for no further values, so this button calls the data layer directly
          // where the other actions lead to a form.
          tun: () => daten().vorgangWiederOeffnen(vorgang.id),
          meldung: () => 'Der Vorgang ist wieder offen.',
        }),
  );
}

function meldung({ vorgang, aktuell: { werte } }: VorgangGeladen, ueberfaellig: boolean): Fakt[] {
  const istArbeit = werte.art === 'arbeit';
  // Without an event the text of the logbook fact stays empty, and the filter in `vorgangKarte`
  // removes the fact together with its label.
  const { ereignisId } = vorgang;
  return [
    { label: 'Eingetragen am', text: Hilfen.datum(werte.gemeldetAm) },
    { label: 'Einschränkung', text: Werkstatt.labelVon(Werkstatt.AUSWIRKUNGEN, werte.auswirkung) },
    { label: istArbeit ? 'Beschreibung' : 'Was ist los?', text: werte.beschreibung },
    {
      label: istArbeit ? 'Erledigen bis' : 'Reparieren bis',
      text: Hilfen.datum(werte.reparierenBis) + (ueberfaellig ? ' (überfällig)' : ''),
    },
    {
      label: 'Im Logbuch',
      text: ereignisId && verweis('Zum Ereignis „Störung“', `#/ereignis/${enc(ereignisId)}`, ''),
    },
  ];
}

function arbeit({ aktuell: { werte }, adresse }: VorgangGeladen): Fakt[] {
  // A fault adds no facts here, so the caller can spread the result without asking for the kind.
  if (werte.art !== 'arbeit') return [];
  // The fallback text below keeps this fact on the card while nobody is chosen; a missing address,
  // by contrast, makes its fact disappear.
  const wer = Werkstatt.labelVon(Werkstatt.AUSFUEHRUNGEN, werte.ausfuehrung);
  return [
    { label: 'Wer macht die Arbeit', text: wer ?? 'Noch nicht festgelegt' },
    { label: 'Was soll gemacht werden', text: werte.arbeit },
    {
      label: 'Werkstatt, Lieferant oder Händler',
      text: adresse && [
        h('a', {
          href: adresseHash(adresse.objekt.id),
          text: adresse.aktuell.werte.bezeichnung,
        }),
        ` (${adressArtLabel(adresse.aktuell.werte)})`,
      ],
    },
  ];
}

/**
 * The status is not asked: a stored date or note is enough to be shown.
 */
function abschluss({ aktuell: { werte } }: VorgangGeladen): Fakt[] {
  return [
    { label: 'Erledigt am', text: Hilfen.datum(werte.erledigtAm) },
    { label: 'Notiz', text: werte.erledigtNotiz },
  ];
}

/**
 * Accepts null because the deadline is an optional value, though the card calls it only for an
 * overdue case.
 */
function fristVorbei(datum: string | null): HTMLElement {
  const text = `Die Frist ist vorbei (${Hilfen.datum(datum)}), der Vorgang ist noch offen.`;
  return mitStatus(h('p', { class: 'statuszeile', role: 'alert', text }), 'ueberfaellig');
}
