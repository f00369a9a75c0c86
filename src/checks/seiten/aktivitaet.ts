/*
 * Builds the page on which a trip, or one of its days, is checked online and the results are read.
 * One view supplies the activity, its checks, the known rules and the prepared request; the check
 * to show is then loaded separately. The start block, the result and the list of checks are put
 * together from these, with a common base address for the list and the start area. Starting a
 * check hands its outcome to the start area, together with a message on the rules that were
 * stored.
 */
import { aktivitaetAdresse, KR_AKTIVITAETEN } from '../../aktivitaeten/seiten/krumen.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, eintraege, hilfe, knopfreihe, leer, zeile } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../kern/seiten/krumen.ts';
import { type Krume, krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { tagAdresse } from '../../logbuch/seiten/krumen.ts';
import { herkunftText } from '../../routen/regeln/etappen/index.ts';
import { mitStatus } from '../../werkstatt/seiten/bausteine.ts';
import type { Checkansicht } from '../daten/reisecheck.ts';
import type { Checkzeile } from '../regeln/checkzeile.ts';
import type { Checkaktivitaet } from '../regeln/eingabe.ts';
import { AUCH_DABEI } from '../regeln/reisecheck/index.ts';
import { rcZaehlText, regelnGespeichertText } from '../regeln/texte.ts';
import { achtung, rcErgebnis } from './ergebnis.ts';
import { startbereich } from './lauf.ts';
import { rcZeit } from './rcZeit.ts';
import { fehlendes, voraussetzung, vorschauKlappe } from './start.ts';
import { regelnUeberblickBlock } from './ueberblick.ts';
import { RC_KLASSE, rcChip } from './zeichen.ts';

/** The check of a trip, or with `tagId` that of one of its days. Without `checkId` the newest. */
export async function seiteReisecheckAktivitaet(
  aktivitaetId: string,
  checkId: string | null = null,
  tagId: string | null = null,
): Promise<void> {
  const ansicht = await daten().reisecheckAnsicht(aktivitaetId, tagId);
  if (!ansicht) return nichtGefunden(`${tagId ? 'Tag' : 'Aktivität'} nicht gefunden`);
  const { aktivitaet, checks, regeln } = ansicht;
  // Without an id the first entry counts as the newest, so this relies on the order in which the
  // checks arrive. With no checks nothing is loaded and the page says that there is none yet.
  const gezeigt = checkId ?? checks[0]?.id;
  const check = gezeigt ? await daten().reisecheckLaden(gezeigt) : null;
  // Stays undefined when no check was loaded or when the loaded one is not in this list. The list
  // further down is then shown even for a single check, since that one is not the check on
  // display.
  const zeile = checks.find(({ id }) => id === check?.check.id);
  // A day gets its own segment, so a link made of this base and a check id leads back to the same
  // day and not to the whole trip.
  const basis = `#/reisecheck/${enc(aktivitaetId)}${tagId ? `/tag/${enc(tagId)}` : ''}`;
  const tag = Hilfen.datum(aktivitaet.tagDatum);
  seite(
    `Reisecheck: ${aktivitaet.name}`,
    [
      krumen(weg(aktivitaet, tag)),
      h('h1', { text: tagId ? `Reisecheck für den ${tag}` : 'Reisecheck' }),
      h(
        'p',
        { class: 'checkreise' },
        h('a', { href: aktivitaetAdresse(aktivitaetId), text: aktivitaet.name }),
        ` · ${aktivitaet.fahrzeugName} · `,
        tagId ? `Tag ${tag}` : zeitraum(aktivitaet),
      ),
      aktivitaet.tagHerkunft && [
        hilfe(
          'Dieser Check gilt nur für diesen Tag und nimmt nur Start- und Zielort des Tages. Er ersetzt den Gesamtcheck der Reise nicht, sondern kommt dazu.',
        ),
        hilfe(
          `Herkunft der Orte: Start ${herkunft(aktivitaet.tagHerkunft.start)}, Ziel ${herkunft(aktivitaet.tagHerkunft.ziel)}.`,
        ),
      ],
      regelnUeberblickBlock(regeln, checks.length > 0),
      startBlock(ansicht, basis),
      check && rcErgebnis(check, zeile),
      !check && (checkId ? achtung('Diesen Check gibt es nicht.') : nochKeiner(tagId)),
      (checks.length > 1 || (checks.length === 1 && !zeile)) && checkliste(checks, basis, tagId),
    ],
    leiste(verweis('Zurück', tagId ? tagAdresse(tagId) : '#/reisecheck')),
  );
}

/**
 * A day is reached through its activity, a whole trip through the functions, so the two paths
 * begin differently. The last crumb has no address because it stands for the current page.
 */
function weg({ id, name, abschnittId }: Checkaktivitaet, tag: string): readonly Krume[] {
  if (!abschnittId) return [...KR_FUNKTIONEN, ['Reisecheck', '#/reisecheck'], [name]];
  return [
    ...KR_AKTIVITAETEN,
    [name, aktivitaetAdresse(id)],
    [tag, tagAdresse(abschnittId)],
    ['Reisecheck'],
  ];
}

export function zeitraum(a: { readonly vonDatum: string; readonly bisDatum: string }): string {
  return `${Hilfen.datum(a.vonDatum)} bis ${Hilfen.datum(a.bisDatum)}`;
}

/**
 * Tells two cases apart: without an origin the place is still missing, while an origin that yields
 * no text means it was entered on the day itself.
 */
function herkunft(ort: Parameters<typeof herkunftText>[0]): string {
  return ort ? herkunftText(ort) || 'am Tag eingetragen' : 'fehlt noch';
}

/**
 * Shows either what is missing, with a link to the form that completes it, or a preview of the
 * request. The start area is there in both cases and learns from `moeglich` whether a check can
 * begin.
 */
function startBlock(
  { aktivitaet, einstellung, anfrage, fehler, checks }: Checkansicht,
  basis: string,
) {
  const { id, abschnittId, storniert } = aktivitaet;
  const { bereit, zugestimmt, ueberKonto } = einstellung;
  // All four must hold: the service is ready, the user has agreed, a request could be built and
  // the activity is not cancelled.
  const moeglich = bereit && zugestimmt && anfrage !== null && !storniert;
  return block(
    'Prüfung starten',
    voraussetzung(storniert && 'Diese Aktivität ist storniert.', einstellung),
    !anfrage && [
      fehlendes(fehler),
      knopfreihe(
        abschnittId
          ? verweis('Tag ergänzen', tagAdresse(abschnittId, 'aendern'))
          : verweis('Aktivität ergänzen', aktivitaetAdresse(id, 'aendern')),
      ),
    ],
    anfrage &&
      vorschauKlappe(
        'Nur diese Angaben, ohne Namen und ohne Nummern. Die Besatzung heißt dort „P1“, „P2“ und Tiere „A1“.',
        anfrage.vorschau,
        AUCH_DABEI.reise,
      ),
    startbereich({
      adresse: basis,
      text: checks.length > 0 ? 'Noch einmal online prüfen' : 'Jetzt online prüfen',
      moeglich,
      ueberKonto,
      // A failed start is passed on unchanged. On success the message depends on `von.quelle`:
      // with it a stored check was fetched, without it a new one was saved.
      starten: async (von) => {
        const ergebnis = await daten().reisecheckStarten(id, abschnittId, von);
        if (!ergebnis.ok) return ergebnis;
        const satz = von.quelle
          ? 'Der gespeicherte Check ist geholt.'
          : 'Der Check ist gespeichert.';
        // No separator is needed, because the sentence on the rules brings its own leading blank
        // or is empty. Three new rules for one area give „Der Check ist gespeichert. 3 Regeln in
        // Dänemark gespeichert (3 neu, 0 aktualisiert).“
        return { ...ergebnis, meldung: satz + regelnGespeichertText(ergebnis.regeln) };
      },
    }),
  );
}

function nochKeiner(tagId: string | null): HTMLElement {
  return leer(`Für ${tagId ? 'diesen Tag' : 'diese Aktivität'} gibt es noch keinen Check.`);
}

/**
 * The chip and the status class of a row both come from `gesamt`, so they agree. An outdated check
 * stays in the list and is only marked as such.
 */
function checkliste(checks: readonly Checkzeile[], basis: string, tagId: string | null): Kind {
  return block(
    tagId ? 'Alle Checks dieses Tages' : 'Alle Checks dieser Aktivität',
    eintraege(
      checks.map((check) =>
        mitStatus(
          zeile({
            href: `${basis}/${enc(check.id)}`,
            titel: rcZeit(check.erstelltAm),
            angaben: [rcZaehlText(check) + (check.veraltet ? ' · Daten seitdem geändert' : '')],
            rechts: rcChip(check.gesamt),
          }),
          RC_KLASSE[check.gesamt],
        ),
      ),
    ),
  );
}
