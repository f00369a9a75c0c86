/** The days of a trip and their totals, on the page of its activity. */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { block, hilfe, knopfreihe, leer } from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { runde } from '../../../kosten/regeln/geld.ts';
import { rechenzeilen } from '../../../kosten/seiten/betraege.ts';
import { tagText } from '../../../logbuch/regeln/logbuch/index.ts';
import { tagAdresse } from '../../../logbuch/seiten/krumen.ts';
import { type Herkunft, herkunftText } from '../../regeln/etappen/index.ts';
import type { OrtKurz } from '../../regeln/ort.ts';
import {
  kmText,
  kostenTextEtappe,
  streckeTextEtappe,
  wetterTextEtappe,
} from '../../regeln/texte.ts';
import type { Etappe, Reisezusammenfassung } from '../../regeln/zusammenfassung.ts';
import { type Tageswahl, tagWaehler } from './tagwaehler.ts';

/**
 * Lays out a trip as one card per day with the totals below. When a date is chosen, the calendar
 * is added and the cards shrink to that date, while the totals still cover the whole trip. Each
 * card draws its two ends through startZielNodes, which the page of a single day uses as well, so
 * both show places and their origin alike. The figures arrive ready made in the summary; only the
 * costs of the days are worked out here, by one subtraction.
 */
const TITEL = 'Zusammenfassung der Reise';

/**
 * The cards are filtered by date and not by id, so two entries for the same date appear together.
 * Without a choice every day passes the filter.
 */
export function zusammenfassungBlock(
  zus: Reisezusammenfassung | null,
  a: AktivitaetGeladen,
  wahl: Tageswahl | null,
): Kind {
  if (!zus) return null;
  const { vonDatum, bisDatum } = a.aktuell.werte;
  if (zus.tage.length === 0) {
    const rat =
      'Noch keine Tage. Im Logbuch kannst du die Tage aus dem Zeitraum vorbereiten. Jeder Tag bekommt dann Start- und Zielort, Wetter und Kosten.';
    // Advice on preparing days makes sense only for a period of several days; an activity that
    // starts and ends on one date shows nothing here.
    return vonDatum !== bisDatum && block(TITEL, leer(rat));
  }
  return block(
    TITEL,
    hilfe(
      wahl ? 'Der gewählte Tag der Reise. ' : 'Alle Tage der Reise in einem Blick. ',
      'Jeder Tag ist eine Etappe mit eigenem Start und Ziel, eigenem Wetter und eigenen Kosten. Die Gesamtsumme ist die Summe aller Tage, dazu kommen Posten ohne Tag.',
    ),
    wahl && tagWaehler(a.aktivitaet.id, wahl),
    zus.tage
      .filter(({ datum }) => !wahl || datum === wahl.datum)
      .map((z) => etappeKarte(z, a.status === 'storniert')),
    summen(zus),
  );
}

/**
 * The single phrase replaces the pair only if neither end has a place or an earlier text. As soon
 * as one is known both ends are drawn, so a start "A" with nothing known of the goal reads "A →
 * ?".
 */
export function startZielNodes(z: Etappe): Kind {
  if (!z.start && !z.ziel && !z.vonText && !z.nachText) return 'noch nicht gewählt';
  return [
    ende(z.start, z.startHerkunft, z.vonText),
    ' → ',
    ende(z.ziel, z.zielHerkunft, z.nachText),
  ];
}

/**
 * A day flagged as ausserhalb keeps its card and gets one more class. Cancelling takes away only
 * the link for changing the day, not the one for viewing it.
 */
function etappeKarte(z: Etappe, storniert: boolean): HTMLElement {
  const { anzahl, text } = z.ereignisse;
  return h(
    'article',
    { class: z.ausserhalb ? 'log-tag log-versteckt' : 'log-tag' },
    h('h3', null, h('a', { href: tagAdresse(z.id), text: tagText(z) })),
    fakten([
      { label: 'Start und Ziel', text: startZielNodes(z) },
      { label: 'Strecke', text: streckeTextEtappe(z.strecke) },
      { label: 'Kosten', text: kostenTextEtappe(z.kosten) },
      { label: 'Ereignisse', text: anzahl ? `${anzahl}: ${text}` : 'keine' },
      { label: 'Wetter', text: wetterTextEtappe(z.wetter) },
    ]),
    knopfreihe(
      verweis('Tag ansehen', tagAdresse(z.id), 'knopf leise klein'),
      !storniert && verweis('Tag ändern', tagAdresse(z.id, 'aendern'), 'knopf leise klein'),
    ),
  );
}

/**
 * kostenSumme already contains the costs without a day, so they are subtracted from the row of the
 * days and listed separately. With 250 in all and 40 of it without a day, the rows show 210 and
 * 40. Rounding removes the remainders of binary fractions, such as 0.3 - 0.1 giving
 * 0.19999999999999998.
 */
function summen({
  streckeSumme,
  streckeUnklar,
  kostenSumme,
  ohneTag,
  gesamt,
}: Reisezusammenfassung): HTMLElement {
  // Days of unclear distance are named beside the sum, so that it is not read as complete.
  const unklar = streckeUnklar
    ? ` (bei ${Hilfen.pluralisiert(streckeUnklar, 'Tag', 'Tagen')} unklar)`
    : '';
  // The share of fixed costs gets a row only if it is included and above zero. The grand total is
  // taken from gesamt and not added up from the rows, so a row left out here does not change it.
  const { eingerechnet, summe: fix } = gesamt.fixAnteil;
  return rechenzeilen([
    { label: 'Strecke aller Tage', betrag: kmText(streckeSumme), text: unklar },
    { label: 'Kosten der Tage', betrag: Hilfen.euro(runde(kostenSumme - ohneTag.summe)) },
    ohneTag.anzahl > 0 && {
      label: 'Kosten ohne Tag',
      betrag: Hilfen.euro(ohneTag.summe),
      text: ` (${ohneTag.anzahl} Posten)`,
    },
    eingerechnet &&
      fix > 0 && {
        label: 'Fixkosten-Anteil für die Reisetage',
        betrag: Hilfen.euro(fix),
        text: ' (gerechnet)',
      },
    { label: 'Gesamtsumme der Reise', betrag: Hilfen.euro(gesamt.gesamt), summe: true },
  ]);
}

/**
 * A linked place wins over the earlier text, and the question mark stands only where both are
 * missing. The origin is mentioned for linked places only.
 */
function ende(ort: OrtKurz | null, herkunft: Herkunft | null, frueher: string | null): Kind {
  if (!ort) return frueher ?? '?';
  const woher = herkunftText(herkunft);
  return [ortLink(ort), woher && h('span', { class: 'hilfe route-leise', text: ` (${woher})` })];
}

/**
 * The id is encoded because it becomes a segment of the hash address.
 */
function ortLink({ id, name }: OrtKurz): HTMLElement {
  return h('a', { href: `#/ort/${enc(id)}`, text: name });
}
