/*
 * Builds the account page's section on synchronising between devices and carries out the run
 * started by hand. The block is put together at once, while the counts and file totals are read in
 * the background and filled in later. A press on the button hands the block's own status and error
 * lines to the run, which takes the data first and the files second and ends in a single message
 * made of both results. The block for foreign data starts the same run, with an account named.
 */
import { rcZeit } from '../../../checks/seiten/rcZeit.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { autoSeiteErneuern } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Konto from '../../regeln/konto.ts';
import { aufKontoseite, kontoNeu } from '../bausteine.ts';
import { absageZeigen, grund, statuszeile } from './bausteine.ts';
import { dateisaetze, laufsaetze } from './saetze.ts';
import { schluesselwortTeil } from './schluesselwort.ts';

/**
 * Derived from the store method itself, so a change to what it returns shows up here as a type
 * error.
 */
type Uebersicht = Awaited<ReturnType<ReturnType<typeof daten>['abgleichUebersicht']>>;

/**
 * Both lines are created before the block because the button's handler and the layout must hold
 * the same elements: the run writes into what is on the page.
 */
export function abgleichBlock(): HTMLElement {
  const status = statuszeile();
  const fehler = fehlerzeile();
  return block(
    'Abgleich zwischen Geräten',
    hilfe(Konto.TEXT_ABGLEICH),
    uebersicht(),
    hilfe(Konto.TEXT_DATEIEN),
    schluesselwortTeil(),
    knopfreihe(aktionsknopf('Jetzt abgleichen', 'knopf leise', () => abgleichen(status, fehler))),
    status,
    fehler,
    hilfe(Konto.TEXT_ABGLEICH_REGELN),
  );
}

/** The run by hand. What belongs to another account goes only into the one that `zusammenlegen` names. */
export async function abgleichen(
  status: HTMLElement,
  fehler: HTMLElement,
  zusammenlegen: string | null = null,
): Promise<void> {
  // Handed to both stages, so one line shows the progress of the data and then of the files.
  const fortschritt = (text: string) => {
    status.textContent = text;
  };
  fehler.textContent = '';
  fortschritt('Der Abgleich läuft. Bitte die App offen lassen …');
  const lauf = await daten().abgleichAusfuehren(fortschritt, { zusammenlegen });
  // A refusal here ends the run before any file is touched. The progress text is emptied first, or
  // it would go on claiming a running synchronisation beside the error.
  if (!lauf.ok) {
    fortschritt('');
    return absageZeigen(fehler, lauf);
  }
  const dateien = await daten().dateienAbgleichen({ fortschritt });
  if (!dateien.ok && dateien.abgelaufen) return absageZeigen(fehler, dateien);
  // By now the data has gone through, so a failure of the files other than an expired sign-in
  // becomes a sentence in the final message and does not turn the whole run into an error.
  const zweiter = dateien.ok
    ? dateisaetze(dateien)
    : ` Die Dateien konnten nicht abgeglichen werden: ${grund(dateien)}`;
  // The second part brings its own leading blank, so plain joining gives "Abgleich fertig: 3
  // gesendet, 0 geholt. Dateien: 1 hochgeladen, 0 geholt."
  await kontoNeu(laufsaetze(lauf) + zweiter);
  // Whoever went on meanwhile sees there what has come.
  if (!aufKontoseite()) await autoSeiteErneuern();
}

/** Comes after the page. What can't be read leaves its place empty. */
function uebersicht(): HTMLElement {
  const platz = h('div', { class: 'nachgereicht' }, hilfe('Wird gelesen …'));
  // Both reads run side by side and are shown together; if either one fails, neither is shown. The
  // inner div only serves to turn nested children into nodes, which then move into the place
  // without it.
  Promise.all([daten().abgleichUebersicht(), daten().dateienUebersicht()]).then(
    ([stand, dateien]) =>
      platz.replaceChildren(...h('div', null, zahlen(stand), umfang(dateien)).childNodes),
    () => platz.replaceChildren(),
  );
  return platz;
}

/**
 * With 3 open and 2 deleted the line reads "3 neu oder geändert, 2 gelöscht". Deletions alone
 * count as outstanding too: 0 and 2 give "0 neu oder geändert, 2 gelöscht", and only a sum of 0
 * gives "nichts".
 */
function zahlen({ letzter, offen, geloescht, arten }: Uebersicht): Kind[] {
  const neues = `${offen} neu oder geändert${geloescht ? `, ${geloescht} gelöscht` : ''}`;
  return [
    fakten([
      { label: 'Letzter Abgleich', text: rcZeit(letzter) || 'noch nie' },
      { label: 'Noch nicht abgeglichen', text: offen + geloescht > 0 ? neues : 'nichts' },
    ]),
    arten.length > 0
      ? [
          absatz('Diese Datenarten gehen zum Dienst:'),
          h(
            'ul',
            null,
            arten.map(({ name, anzahl }) => h('li', { text: `${name}: ${anzahl}` })),
          ),
        ]
      : absatz('Es gibt noch nichts abzugleichen.'),
  ];
}

/**
 * The clause on missing files appears only for a count above zero; with 0 the sentence ends after
 * the size.
 */
function umfang({
  hier,
  hierBytes,
  fehlenHier,
}: Awaited<ReturnType<ReturnType<typeof daten>['dateienUebersicht']>>): HTMLElement {
  const fehlen = fehlenHier
    ? `, ${fehlenHier} noch nicht auf diesem Gerät (kommen beim Abgleich)`
    : '';
  return absatz(`Dateien auf diesem Gerät: ${hier} (${Hilfen.groesse(hierBytes)})${fehlen}.`);
}
