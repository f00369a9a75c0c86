/*
 * Draws the page that tells what one vehicle needs at its home and how its entries compare with
 * that. The view is read once at the top, and the blocks for starting, for the chosen result and
 * for the list of checks all draw from it without reading anything further. The comparison arrives
 * finished in the view; the code here only sorts its lines by kind and passes each one on to be
 * drawn. New research goes through the shared start area, which is given the address of this page
 * and leads to the new check below it.
 */
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { absatz, block, eintraege, hilfe, leer, zeile } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { istNurLesen } from '../../kern/seiten/nurLesen.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { gespeicherterLink, verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { mitStatus, statusChip } from '../../werkstatt/seiten/bausteine.ts';
import type { Grundansicht } from '../daten/grundcheck.ts';
import * as Grundcheck from '../regeln/grundcheck/index.ts';
import { AUCH_DABEI } from '../regeln/reisecheck/index.ts';
import { achtung } from './ergebnis.ts';
import { gcZeile } from './grundzeile.ts';
import { startbereich } from './lauf.ts';
import { rcZeit } from './rcZeit.ts';
import { fehlendes, voraussetzung, vorschauKlappe } from './start.ts';
import { achtungsliste, punktliste } from './zeichen.ts';

/** What a vehicle must carry at home. Without `checkId` the newest answer. */
export async function seiteGrundcheck(id: string, checkId: string | null = null): Promise<void> {
  // Two things can be missing, with different outcomes: an unknown vehicle gives no view and ends
  // in the page for things not found, while an unknown `checkId` gives a view without `gewaehlt`,
  // so the page stands and says that this check does not exist.
  const ansicht = await daten().grundcheckAnsicht(id, checkId);
  if (!ansicht) return nichtGefunden('Fahrzeug nicht gefunden');
  const { fahrzeug, checks, gewaehlt } = ansicht;
  const zurueck = fahrzeugAdresse(id);
  seite(
    `Grundcheck: ${fahrzeug.name}`,
    [
      krumen([...WEG_FAHRZEUGE, [fahrzeug.name, zurueck], ['Grundcheck']]),
      h('h1', { text: 'Grundcheck' }),
      absatz([fahrzeug.name, fahrzeug.artName].filter(Boolean).join(' · ')),
      hilfe(
        'Der Grundcheck sagt, was dein Fahrzeug an seinem Heimatort an Papieren und Grundausrüstung braucht, und vergleicht es mit dem, was du eingetragen hast. Er braucht keine Aktivität und keine Besatzung. Es wird nichts gesperrt, und es ist keine rechtsgültige Aussage.',
      ),
      (!istNurLesen() || fahrzeug.abgegeben) && startBlock(ansicht),
      gewaehlt && ergebnis(ansicht, gewaehlt),
      !gewaehlt &&
        (checkId
          ? achtung('Diesen Check gibt es nicht.')
          : leer('Für dieses Fahrzeug gibt es noch keinen Grundcheck.')),
      checks.length > 1 && alleChecks(ansicht),
    ],
    leiste(verweis('Zurück', zurueck)),
  );
}

/**
 * Left out when the page is read-only, except for a vehicle that was given away: there the block
 * stays, with its buttons disabled, because it carries the sentence that explains why no new check
 * is possible.
 */
function startBlock({ fahrzeug, heimat, einstellung, anfrage, fehler, checks }: Grundansicht) {
  const { bereit, zugestimmt, ueberKonto } = einstellung;
  // All four conditions must hold before a button can be pressed. `anfrage` is null when no
  // request could be put together; the preview is then missing too, and `fehler` is shown instead
  // once a home country is known. Fetching a stored check needs `ueberKonto` on top of this.
  const moeglich = bereit && zugestimmt && anfrage !== null && !fahrzeug.abgegeben;
  const standort = fahrzeugAdresse(fahrzeug.id, 'heimatstandort');
  return block(
    'Prüfung starten',
    heimat.land
      ? absatz(
          h('strong', { text: `Heimatland: ${heimat.land}` }),
          ` (Heimatstandort: ${heimat.ortName}, ${heimat.standortName}) `,
          verweis('ändern', standort, ''),
        )
      : achtung(`${heimat.grund} `, verweis('Heimatstandort wählen', standort, '')),
    voraussetzung(fahrzeug.abgegeben && 'Dieses Fahrzeug ist abgegeben.', einstellung),
    heimat.land && fehlendes(fehler),
    anfrage &&
      vorschauKlappe(
        'Nur diese Angaben, ohne Namen und ohne Nummern.',
        anfrage.vorschau,
        AUCH_DABEI.fahrzeug,
      ),
    hilfe('Ein gespeicherter Check kann veraltet sein.'),
    startbereich({
      adresse: fahrzeugAdresse(fahrzeug.id, 'grundcheck'),
      text: checks.length > 0 ? 'Grundcheck wiederholen' : 'Grundcheck starten',
      moeglich,
      ueberKonto,
      // `von` is empty for new research and names the source for a stored check, so one call
      // serves both buttons and has to pass it on.
      starten: (von) => daten().grundcheckStarten(fahrzeug.id, von),
    }),
  );
}

function ergebnis(ansicht: Grundansicht, check: NonNullable<Grundansicht['gewaehlt']>): Kind {
  const { fahrzeug, heimat, zeilen, zaehl, kandidaten, nichtLesbar } = ansicht;
  // What the lines need beyond their own point. The country is that of the check, not of the home
  // as it is today: with a check for Dänemark and a home since moved to Deutschland, a name
  // confirmed on this page is recorded for Dänemark.
  const ctx = {
    fahrzeugId: fahrzeug.id,
    land: check.land,
    artName: fahrzeug.artName ?? '',
    kandidaten,
  };
  // The parts are listed from the general to the particular: date and doubts, a notice if no line
  // could be read, the lines by kind, and last the points that cannot be compared.
  return [
    block(
      `Ergebnis vom ${rcZeit(check.erstelltAm)} für ${check.land}`,
      absatz(`${zaehl ? Grundcheck.zaehlText(zaehl) : ''}.`),
      veraltetHinweis(check, heimat.land),
      check.recherche !== 'vollständig' &&
        achtung(`Die Recherche war ${check.recherche}. Das Ergebnis kann Lücken haben.`),
      achtungsliste(check.warnungen),
      check.dienst.modell && hilfe(`Recherche durch: ${check.dienst.modell}`),
    ),
    zeilen.length === 0 &&
      achtung(
        'Der Dienst hat keine Punkte im erwarteten Format geliefert. Die App rät nichts. Wiederhole den Grundcheck später noch einmal.',
      ),
    Grundcheck.ARTEN.map((art) => {
      // Blocks follow the fixed order of `ARTEN`, whatever order the service answered in. A kind
      // without lines returns null, so no heading with a zero appears.
      const eigene = zeilen.filter(({ punkt }) => punkt.art === art);
      if (eigene.length === 0) return null;
      return block(
        `${Grundcheck.ARTEN_TEXT[art]} (${eigene.length})`,
        punktliste(eigene, {
          gesamt: zeilen.length,
          // Only "vorhanden" counts as done; "zu_wenig" and "unklar" stay among the open points,
          // as the user still has to act on them. `gesamt` again covers all kinds, not this block
          // alone.
          erledigt: ({ status }) => status === 'vorhanden',
          titel: (anzahl) => `${anzahl} vorhanden`,
          zeichnen: (z) => gcZeile(z, ctx),
        }),
      );
    }),
    nichtLesbar.length > 0 && nichtLesbares(nichtLesbar),
    hilfe(
      'Planungshilfe, keine rechtsgültige Auskunft. Die Recherche kann veraltet oder falsch sein. Die Verantwortung bleibt beim Halter und Fahrer. Prüfe wichtige Punkte bei der zuständigen Stelle.',
    ),
  ];
}

/**
 * At most one of the two notices appears.
 */
function veraltetHinweis(
  { land, landWechsel, veraltet }: NonNullable<Grundansicht['gewaehlt']>,
  heimatland: string | null,
): Kind {
  // Goes first because it weighs more: a check for another country does not apply to the home at
  // all, whereas changed details only make it older. If both hold, the user reads only about the
  // country.
  if (landWechsel) {
    return achtung(
      `Das Heimatland ist inzwischen ${heimatland}. Dieser Check gilt für ${land}. Wiederhole den Grundcheck.`,
    );
  }
  // The comparison below is not out of date along with the check: it uses the present entries, and
  // only the list of requirements is as old as the check. When nothing changed the result is
  // false, and nothing is drawn.
  return (
    veraltet &&
    achtung(
      'Seit diesem Check haben sich Angaben am Fahrzeug geändert, die in die Anfrage eingehen. Der Vergleich unten gilt für den heutigen Stand der Eintragungen. Wiederhole den Grundcheck, wenn sich etwas Grundlegendes geändert hat, zum Beispiel nach einem Umzug.',
    )
  );
}

/**
 * Shows points that arrived without the fixed format. They carry the chip for "unklar" and the
 * class "bald", the same pair that an unclear line of the comparison gets, so they look open and
 * not fulfilled. The date belongs to the point, not to a source, and is therefore repeated behind
 * each of its sources.
 */
function nichtLesbares(hinweise: readonly Grundcheck.Hinweis[]): HTMLElement {
  return block(
    'Weitere Hinweise des Dienstes (nicht auswertbar)',
    hilfe(
      'Diese Punkte kamen nicht im festen Format an. Die App vergleicht sie nicht und rät nichts. Prüfe sie selbst.',
    ),
    h(
      'ul',
      { class: 'checkliste' },
      hinweise.map(({ text, quellen, stand }) =>
        mitStatus(
          h(
            'li',
            { class: 'checkpunkt' },
            absatz(statusChip(Grundcheck.STATUS_TEXT.unklar, 'bald'), ` ${text}`),
            quellen.map(({ url, titel }) =>
              hilfe(gespeicherterLink(url, titel), stand && ` Stand ${stand}`),
            ),
          ),
          'bald',
        ),
      ),
    ),
  );
}

/**
 * Drawn only from two checks on, as a single one is already what the page shows when opened
 * without an id. The addresses have the form that a finished run leads to, so a check is reached
 * the same way from here as after its start.
 */
function alleChecks({ fahrzeug, checks }: Grundansicht): HTMLElement {
  return block(
    'Alle Grundchecks dieses Fahrzeugs',
    eintraege(
      checks.map(({ id, erstelltAm, land, veraltet }) =>
        zeile({
          href: fahrzeugAdresse(fahrzeug.id, `grundcheck/${enc(id)}`),
          titel: rcZeit(erstelltAm),
          angaben: [land + (veraltet ? ' · Daten seitdem geändert' : '')],
        }),
      ),
    ),
  );
}
