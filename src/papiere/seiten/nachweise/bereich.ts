/*
 * Builds the block of proofs that stands on the page of a person, an animal or a vehicle. The list
 * may mix the user's own proofs, which become links to their page, with papers a vehicle's owner
 * has passed on, which unfold in place; vomBesitzer decides between the two. For a borrowed
 * vehicle a card above the list tells how far the transfer has come. Both kinds of row share
 * gueltigBis and the status chip, so they speak of the end in the same words.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import {
  type Besitzerpapier,
  type Papierstand,
  papierHinweise,
} from '../../../freigaben/regeln/papiere.ts';
import { absage } from '../../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  eintraege,
  hilfe,
  knopfreihe,
  warnkarte,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { fakten, gefuellte } from '../../../kern/seiten/fakten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { tuMeldung } from '../../../kern/seiten/tuMeldung.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { EigenerNachweis, Nachweisstand } from '../../regeln/nachweis.ts';
import { felderFuer } from '../../regeln/nachweise.ts';
import { dateiKnoepfe } from '../datei.ts';
import { statusChip } from './status.ts';

/** The proofs on the page of their owner at `neuHash`; a borrowed vehicle also passes `papier`. */
export function nachweiseBereich(
  liste: readonly Nachweisstand[],
  neuHash: string,
  papier?: Papierstand | null,
): HTMLElement {
  return block(
    'Nachweise',
    papier && papierkarte(papier),
    eintraege(liste.map((x) => (x.vomBesitzer ? besitzerPapierZeile(x) : nachweisZeile(x)))) ??
      hilfe(
        'Noch kein Nachweis. Zum Beispiel Führerschein, Ausweis, Heimtierausweis oder Zulassungsbescheinigung.',
      ),
    knopfreihe(verweis('Nachweis hinzufügen', `${neuHash}/nachweis/neu`)),
  );
}

/** How far the owner's papers have come. Without the keyword a key of this device's own opens them. */
function papierkarte(papier: Papierstand): HTMLElement {
  // Turns a failed answer into a refusal that carries its text, so that tuMeldung can show it, for
  // example „Kein Netz.“. Success passes through with an empty message.
  const ohneWort = () =>
    tuMeldung(
      daten()
        .leihSchluesselSichern({ neu: true })
        .then((antwort) => (antwort.ok ? antwort : absage({ allgemein: antwort.fehler ?? '' }))),
      () => '',
    );
  return warnkarte(
    'neutral',
    null,
    papierHinweise(papier, Hilfen.datum).map((text) => absatz(text)),
    papier.status === 'wortFehlt' &&
      knopfreihe(aktionsknopf('Ohne Schlüsselwort weiter', 'knopf leise', ohneWort)),
  );
}

export function nachweisZeile(x: EigenerNachweis): HTMLElement {
  const { nummer, klassen } = x.aktuell.werte;
  // Empty parts are dropped before joining, so no stray commas appear: number L1 and an end but no
  // classes give „Nr. L1, gültig bis 01.01.2030“.
  return zeile({
    href: `#/nachweis/${enc(x.nachweis.id)}`,
    titel: nameVon(x.art),
    angaben: [[nummer && `Nr. ${nummer}`, gueltigBis(x), klassen].filter(Boolean).join(', ')],
    rechts: statusChip(x.status),
  });
}

/** The owner's paper has no page and cannot be changed: it unfolds where it stands. */
export function besitzerPapierZeile(x: Besitzerpapier): HTMLElement {
  // The owner's note is private and is left out here, even if the transferred values contain one.
  const felder = felderFuer(x.art.aktuell.werte).filter(({ key }) => key !== 'notiz');
  const kopf = zeile({
    titel: nameVon(x.art),
    angaben: [['vom Besitzer', gueltigBis(x)].filter(Boolean).join(', ')],
    rechts: statusChip(x.status),
  });
  // The paper is addressed by its owner's id and its place in the transfer. Wrapped in a function,
  // the file is not requested by this row itself.
  const scan = () => daten().leihPapierDatei(x.nachweis.besitzerId, x.platz);
  // Only the children of the row move into the summary; its outer element is discarded. The spread
  // copies the live childNodes first, so moving them skips none.
  return h(
    'details',
    { class: 'klappe besitzerpapier' },
    h('summary', null, ...kopf.childNodes),
    h(
      'div',
      null,
      fakten(gefuellte(felder, x.aktuell.werte)),
      x.datei && dateiKnoepfe(scan, 'Scan öffnen'),
    ),
  );
}

function gueltigBis({ aktuell, status }: Nachweisstand): string | null {
  const tag = Hilfen.datum(alsText(aktuell.werte['gueltigBis']));
  // Where the kind does not expire, a stored date is withheld from the row, since nobody is warned
  // about it.
  return tag && status.status !== 'unbefristet' ? `gültig bis ${tag}` : null;
}
