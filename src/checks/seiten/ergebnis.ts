/** The answer of a research about a trip, with the names that only this device knows. */
import { gruppiere } from '../../kern/regeln/listen.ts';
import { alsListe, alsText, aufgezaehlt } from '../../kern/regeln/werte.ts';
import { absatz, block, hilfe, klappe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { mitStatus, statusChip } from '../../werkstatt/seiten/bausteine.ts';
import type { CheckGeladen } from '../daten/reisecheck.ts';
import type { Checkzeile } from '../regeln/checkzeile.ts';
import * as Reisecheck from '../regeln/reisecheck/index.ts';
import type { Reisecheck as Checksatz } from '../regeln/saetze.ts';
import { rcNamenEinsetzen, rcZaehlText } from '../regeln/texte.ts';
import { rcZeit } from './rcZeit.ts';
import {
  achtungsliste,
  LANGE_ANTWORT,
  punktliste,
  quellenliste,
  RC_KATEGORIE_TITEL,
  RC_STATUS_KLASSE,
  rcChip,
} from './zeichen.ts';

/** `zeile` is the check in the list of its trip; it has none on the page of another one. */
export function rcErgebnis(geladen: CheckGeladen, zeile: Checkzeile | undefined): Kind {
  // The points come from the loaded data beside the check, not from `check.ergebnis`, and are
  // split into one block for each category that occurs. A category without a title of its own
  // appears under its raw name.
  const { check, anforderungen } = geladen;
  const jeKategorie = gruppiere(anforderungen, ({ kategorie }) => kategorie);
  return [
    kopf(geladen, zeile),
    route(check),
    [...jeKategorie].map(([kategorie, punkte]) =>
      block(
        `${RC_KATEGORIE_TITEL[kategorie] ?? kategorie} (${punkte.length})`,
        punktliste(punkte, {
          gesamt: anforderungen.length,
          // Two statuses count as done, and the title of the list says so. `gesamt` is the number
          // over all categories, not that of this block: with 12 points, 5 of them in this
          // category, the heading says 5 while the list is told 12. The same total decides whether
          // the reasons start open.
          erledigt: ({ status }) => status === 'Erfüllt' || status === 'Nicht relevant',
          titel: (anzahl) => `${anzahl} erfüllt oder nicht relevant`,
          zeichnen: (punkt) =>
            rcAnforderung(punkt, check.namen ?? {}, anforderungen.length <= LANGE_ANTWORT),
        }),
      ),
    ),
    hilfe(
      'Planungshilfe, keine rechtsgültige Auskunft. Die Recherche kann veraltet oder falsch sein. Die Verantwortung bleibt beim Skipper oder Fahrer. Prüfe wichtige Punkte bei der zuständigen Stelle.',
    ),
  ];
}

/**
 * Puts the verdict first, then the reasons to doubt it: changed data, an answer taken from
 * storage, an incomplete research, and the warnings of the service.
 */
function kopf({ check, auswertung }: CheckGeladen, zeile: Checkzeile | undefined): HTMLElement {
  const { namen = {}, dienst } = check;
  const ergebnis: Partial<Reisecheck.Ergebnis> = check.ergebnis ?? {};
  const { recherche } = ergebnis;
  // The names are put into the text only here, while drawing; the stored text stays without them.
  const zusammenfassung = rcNamenEinsetzen(ergebnis.zusammenfassung, namen);
  return block(
    `Ergebnis vom ${rcZeit(check.erstelltAm)}`,
    rcChip(auswertung.gesamt),
    absatz(`${rcZaehlText(auswertung)}.`),
    zeile?.veraltet &&
      achtung(
        'Seit diesem Check haben sich Daten geändert, die in die Anfrage eingehen (zum Beispiel Besatzung, Nachweise, Fahrzeug oder Zeitraum). Prüfe noch einmal.',
      ),
    check.gespeichert && achtung(gespeichertText(check)),
    recherche !== 'vollständig' &&
      achtung(`Die Recherche war ${recherche}. Das Ergebnis kann Lücken haben.`),
    zusammenfassung && absatz(zusammenfassung),
    achtungsliste(alsListe(ergebnis.warnungen).map((text) => rcNamenEinsetzen(text, namen))),
    dienst?.modell && hilfe(`Recherche durch: ${dienst.modell}`),
  );
}

/**
 * Without a known date only the insertion is dropped, and the sentence still reads whole: "Das ist
 * ein gespeicherter Check."
 */
function gespeichertText({ gespeichertStand }: Checksatz): string {
  const vom = gespeichertStand ? ` vom ${rcZeit(gespeichertStand)}` : '';
  return `Das ist ein gespeicherter Check${vom}. Er kann veraltet sein. Eine Aktualisierung ist nicht garantiert.`;
}

/**
 * Gives null when summary, hints and assumptions are all missing, since the block would otherwise
 * be a bare heading. Names are put into the summary alone; hints and assumptions are shown as they
 * came.
 */
function route({ ergebnis, namen = {} }: Checksatz): HTMLElement | null {
  const zusammenfassung = rcNamenEinsetzen(ergebnis?.route?.zusammenfassung, namen);
  const hinweise = alsListe(ergebnis?.route?.hinweise).map(alsText);
  const annahmen = alsListe(ergebnis?.route?.annahmen).map(alsText);
  if (!zusammenfassung && hinweise.length + annahmen.length === 0) return null;
  return block(
    'Route',
    zusammenfassung && absatz(zusammenfassung),
    achtungsliste(hinweise),
    annahmen.length > 0 && absatz(`Annahmen: ${annahmen.join(' ')}`),
  );
}

/** With `offen` its reasons are in sight at once. */
export function rcAnforderung(
  punkt: Reisecheck.Anforderung,
  namen: Readonly<Record<string, string>>,
  offen = true,
): HTMLElement {
  // Undefined for a status that the table does not know. The chip then takes the class "unbekannt"
  // but still shows the status as it was delivered.
  const status = RC_STATUS_KLASSE[punkt.status];
  const erklaerung = rcNamenEinsetzen(punkt.erklaerung, namen);
  const gruende = klappe(
    'Begründung und Quellen',
    punkt.beleg && hilfe(`Verglichen mit: ${rcNamenEinsetzen(punkt.beleg, namen)}`),
    erklaerung && absatz(erklaerung),
    quellenliste(punkt.quellen),
  );
  // Set after building, because the fold gets only its title and content when it is made.
  // `rcErgebnis` passes false for answers with more points than `LANGE_ANTWORT`, which keeps a
  // long list short to read; callers that pass nothing get it open.
  gruende.open = offen;
  const element = h(
    'li',
    { class: 'checkpunkt' },
    h(
      'p',
      { class: 'checkpunkt-kopf' },
      statusChip(punkt.status, status ?? 'unbekannt'),
      ' ',
      h('strong', { text: punkt.bereich || punkt.subjektArt }),
    ),
    absatz(rcNamenEinsetzen(punkt.anforderung, namen)),
    hilfe(
      aufgezaehlt(
        [
          `Betrifft: ${Reisecheck.subjektName(namen, punkt.subjekt)}`,
          punkt.verkehr,
          `Sicherheit der Angabe: ${punkt.vertrauen}`,
        ],
        ' · ',
      ),
    ),
    punkt.widerspruch && widerspruch(),
    gruende,
  );
  // Only a known status marks the whole line; an unknown one leaves the element plain rather than
  // giving it a meaning that nobody assigned.
  return status ? mitStatus(element, status) : element;
}

/**
 * Shared with the lines of the Grundcheck, so that both kinds of check warn of contradicting
 * sources in the same words.
 */
export function widerspruch(): HTMLElement {
  return achtung('Die Quellen widersprechen sich. Bitte selbst nachprüfen.');
}

/**
 * Takes several children, not just a text, because callers also put a link behind the sentence, as
 * the start block of the Grundcheck does when no home country is known.
 */
export function achtung(...inhalt: Kind[]): HTMLElement {
  return warnkarte('warnung', null, absatz(...inhalt));
}
