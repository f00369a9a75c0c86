/*
 * Renders a finished check of a trip as one block; the code here judges nothing and saves nothing.
 * `pruefungBlock` hands the parts of `Planpruefung` to one group function per subject, and these
 * put the findings into sentences with the builders of `befunde.ts`. Two groups come from
 * `fristen.ts`. The groups for equipment and for related vehicles can be null, and then no heading
 * appears for them. The vehicle's address is built once and passed down to the groups that link to
 * it.
 */
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { block, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { verantwortlichenNameNach } from '../../regeln/aktivitaeten/index.ts';
import { ERG_KLASSE, jetztText } from '../../regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import type {
  Ausruestung,
  GebietInfo,
  Konflikt,
  Personenbefund,
  Planpruefung,
} from '../../regeln/planpruefung.ts';
import { fett, link } from '../bausteine.ts';
import { aktivitaetAdresse } from '../krumen.ts';
import { befund, ergebnisChip, mitLesbarenTagen, pruefgruppe, pruefkasten } from './befunde.ts';
import { fristenGruppe, gespannGruppe } from './fristen.ts';

/** What the system knows for and against a trip. Nothing here blocks anything. */
export function pruefungBlock(a: AktivitaetGeladen, pruefung: Planpruefung): HTMLElement {
  // `welt` picks the word for the person responsible, for example Fahrer for a car, so both texts
  // below must take it from the same vehicle.
  const { welt } = a.fahrzeug;
  const fahrzeug = fahrzeugAdresse(a.fahrzeug.id);
  return block(
    'Prüfung',
    hilfe(
      `Geprüft am ${jetztText(pruefung.geprueftAm)}, nur mit den Daten, die die App kennt. Das ist eine Hilfestellung und keine rechtliche Aussage. Die letzte Verantwortung hat ${verantwortlichenNameNach('der', welt)}.`,
    ),
    pruefgruppe(
      `Befähigung ${verantwortlichenNameNach('von', welt)} und Stellvertretern`,
      befaehigung(pruefung, a.aktuell.werte.bisDatum, fahrzeug),
    ),
    ausruestungGruppe(pruefung.ausruestung, fahrzeug),
    fristenGruppe(a, pruefung.fristen),
    gespannGruppe(pruefung.fristen.gespann),
    belegungGruppe(pruefung.belegung.konflikte),
  );
}

/**
 * Conditions stand directly in the returned list, so an unmet one leaves `false` or null in the
 * place of a node. The verdict comes first because it sums up the boxes for the persons below it.
 * With zero requirements the verdict rests on nothing the user has set up, so a link to create one
 * is added. The area hint does not depend on `gebietInfo`: without it the sentence remains and
 * just loses its link.
 */
function befaehigung(pruefung: Planpruefung, bisDatum: string, fahrzeug: string): Kind {
  const { ergebnis, personen, gebietInfo, gebietHinweis } = pruefung.befaehigung;
  return [
    h(
      'p',
      { class: 'urteil' },
      ergebnisChip(ergebnis),
      ` gilt bis zum Ende des Zeitraums (${Hilfen.datum(bisDatum)})`,
    ),
    personen.map(personKasten),
    pruefung.anforderungen === 0 &&
      hilfe(
        'Lege am Fahrzeug fest, welche Nachweise nötig sind. ',
        link('Anforderung anlegen', `${fahrzeug}/anforderung/neu`),
      ),
    gebietInfo && regelKasten(gebietInfo),
    gebietHinweis &&
      befund(
        'warnung',
        gebietHinweis,
        gebietInfo && [' ', link('Regeln ansehen', `#/gebiet/${enc(gebietInfo.id)}`)],
      ),
  ];
}

/**
 * The chip in the title shows the person's overall result, while a reason below takes its sign
 * from its own result. One box can therefore mix good and bad signs. A stored day such as
 * 2026-07-10 in a reason is turned into 10.07.2026.
 */
function personKasten({ person, rolleText, ergebnis, gruende }: Personenbefund): HTMLElement {
  return pruefkasten(
    [fett(person.name), ` (${rolleText}): `, ergebnisChip(ergebnis)],
    gruende.map((grund) => befund(ERG_KLASSE[grund.ergebnis], mitLesbarenTagen(grund.text))),
  );
}

/**
 * Rules that apply and rules that do not are both shown as neutral, because neither is a verdict;
 * a rule that does not apply also carries its reason.
 */
function regelKasten({ name, greifen, nichtGreifen }: GebietInfo): HTMLElement {
  return pruefkasten(
    fett(`Regeln des Gebiets ${name}`),
    greifen.map((regel) => befund('neutral', `Gilt: ${regel}`)),
    nichtGreifen.map(({ bezeichnung, grund }) =>
      befund('neutral', `Gilt nicht: ${bezeichnung} (${grund})`),
    ),
  );
}

/**
 * A missing object and a missing result both end in null, so no heading stands without a verdict
 * below it. A status other than `eingetragen` is shown as a warning, so a status added later would
 * also warn until it is handled here.
 */
function ausruestungGruppe(ausruestung: Ausruestung | null, fahrzeug: string): HTMLElement | null {
  if (!ausruestung?.ergebnis) return null;
  return pruefgruppe(
    'Pflichtausrüstung im Gebiet',
    h('p', { class: 'urteil' }, ergebnisChip(ausruestung.ergebnis)),
    ausruestung.liste.map(({ bezeichnung, status, text }) =>
      befund(status === 'eingetragen' ? 'gut' : 'warnung', fett(bezeichnung), ` – ${text}`),
    ),
    hilfe(
      'Die App zählt nur die eingetragenen Komponenten (Anzahl) und zeigt die Eignung nur an. Sie weiß nicht, was wirklich an Bord liegt. ',
      link('Zum Fahrzeug', fahrzeug),
    ),
  );
}

/**
 * This group is drawn even when there is nothing to report. An empty list yields no warnings and
 * exactly one good sentence, which tells the reader that the overlap was looked at; with one
 * conflict or more that sentence is left out.
 */
function belegungGruppe(konflikte: readonly Konflikt[]): HTMLElement {
  return pruefgruppe(
    'Belegung des Fahrzeugs',
    konflikte.map(({ id, name, vonDatum, bisDatum }) =>
      befund(
        'warnung',
        'Überschneidet sich mit ',
        link(name, aktivitaetAdresse(id)),
        ` (${Hilfen.datum(vonDatum)} bis ${Hilfen.datum(bisDatum)}). Das ist nur eine Warnung.`,
      ),
    ),
    konflikte.length === 0 &&
      befund('gut', 'Keine Überschneidung mit anderen Aktivitäten dieses Fahrzeugs.'),
  );
}
