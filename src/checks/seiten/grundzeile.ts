/*
 * Draws one line of the comparison between what a vehicle needs and what is entered for it, and
 * lets the user confirm that an entry under another name means the same thing. The line takes its
 * status, text and link ready-made from the comparison and adds a fold with the names that can be
 * confirmed or taken back. Both of these writes run through one helper, which reports success as a
 * message and failure on the error line inside the fold.
 */
import { gescheitertText } from '../../kern/regeln/ergebnis.ts';
import { gleichText } from '../../kern/regeln/sortierung.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, fehlerzeile, hilfe, klappe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { ausfuehren } from '../../routen/seiten/bausteine.ts';
import type { Faelligkeit } from '../../werkstatt/regeln/fristen.ts';
import { mitStatus, statusChip } from '../../werkstatt/seiten/bausteine.ts';
import { type Checkfehler, rcFehler } from '../regeln/checkfehler.ts';
import * as Grundcheck from '../regeln/grundcheck/index.ts';
import { widerspruch } from './ergebnis.ts';
import { quellenliste } from './zeichen.ts';

/**
 * The record type demands a class for each status, so a new status does not compile until it has
 * one here. "zu_wenig" and "unklar" look alike on purpose of the class; only the text of the chip
 * tells them apart.
 */
const GC_KLASSE: Readonly<Record<Grundcheck.Vergleichszeile['status'], Faelligkeit>> = {
  vorhanden: 'ok',
  zu_wenig: 'bald',
  unklar: 'bald',
  fehlt: 'ueberfaellig',
};

/**
 * What the lines of one check have in common, built once by the page and handed to each of them.
 */
interface Kontext {
  readonly fahrzeugId: string;
  /** The country of the check. */
  readonly land: string;
  /**
   * Empty when the vehicle has no kind; the help text then names the country alone.
   */
  readonly artName: string;
  /**
   * Names entered for the vehicle, kept apart by kind, so that a paper can be equated only with a
   * paper and equipment only with equipment.
   */
  readonly kandidaten: Readonly<Record<Grundcheck.Punktart, readonly string[]>>;
}

/** One required item or paper, and how the vehicle stands to it. */
export function gcZeile(z: Grundcheck.Vergleichszeile, ctx: Kontext): HTMLElement {
  // The class of the status is used twice, for the chip and for the whole line, so both show the
  // same urgency. Sources go into a fold only if there are some; otherwise the list is placed in
  // the open.
  const { punkt, status, text, link } = z;
  return mitStatus(
    h(
      'li',
      { class: 'checkpunkt' },
      h(
        'p',
        { class: 'checkpunkt-kopf' },
        statusChip(Grundcheck.STATUS_TEXT[status], GC_KLASSE[status]),
        ' ',
        h('strong', { text: punkt.name }),
      ),
      absatz(text),
      punkt.erklaerung && hilfe(punkt.erklaerung),
      punkt.widerspruch && widerspruch(),
      link && knopfreihe(verweis(link.text, mitRueckweg(link.href))),
      gcZuordnung(z, ctx),
      punkt.quellen.length > 0
        ? klappe('Quellen', quellenliste(punkt.quellen))
        : quellenliste(punkt.quellen),
      punkt.stand && hilfe(`Stand der Angabe: ${punkt.stand}`),
    ),
    GC_KLASSE[status],
  );
}

/** The form of a part takes its values from the address, and there also where it leads. */
function mitRueckweg(href: string): string {
  // Adds the page that is open now, so that the user comes back to this check after saving. The
  // hash has to be encoded, or its own special characters would mix with those of the address. An
  // address without a question mark is returned as it is, since "&" can only continue parameters
  // that have already begun.
  return href.includes('?') ? `${href}&weiter=${enc(location.hash)}` : href;
}

/** The user says himself that a point is entered under another name; nothing is ever guessed. */
export function gcZuordnung(z: Grundcheck.Vergleichszeile, ctx: Kontext): Kind {
  const { punkt, zugeordnet, status } = z;
  // A point found under its own name needs no help. One that is present thanks to a confirmed name
  // keeps the fold, because the button that takes the confirmation back is in there.
  if (status === 'vorhanden' && zugeordnet.length === 0) return null;
  const gesucht = Grundcheck.suchbegriff(punkt.name);
  // Leaves out names already confirmed and those that equal the point's own term, which need no
  // confirmation. For "Schwimmhilfe" an entry "Rettungsring" is offered; an entry "Schwimmhilfe"
  // would not be.
  const freie = ctx.kandidaten[punkt.art].filter(
    (name) => !zugeordnet.includes(name) && !gleichText(name, gesucht),
  );
  const fehler = fehlerzeile();
  // Together with `ziel` this identifies a confirmation. Confirming and taking back share it, so
  // that the second refers to exactly what the first recorded.
  const p = { art: punkt.art, punkt: punkt.name, land: ctx.land };
  // The write is already running when it is handed in. A rejection is turned into an ordinary
  // failed result, so `ausfuehren` receives one shape for both kinds of failure.
  const schreiben = (vorgang: Promise<{ ok: true } | Checkfehler>, meldung: string) =>
    ausfuehren(
      fehler,
      vorgang.catch((grund) => rcFehler(gescheitertText(grund))),
      () => meldung,
      true,
    );
  // Returns a function so that each confirmed name gets a button bound to its own `ziel`.
  const aufheben = (ziel: string) => () =>
    schreiben(
      daten().grundcheckZuordnungAufheben(ctx.fahrzeugId, { ...p, ziel }),
      `Die Zuordnung zu „${ziel}“ ist aufgehoben.`,
    );
  // The first option of the list has an empty value, so an untouched list arrives here as an empty
  // string and is stopped before anything is written.
  const gleichsetzen = async (ziel: string) => {
    if (!ziel) {
      fehler.textContent = 'Bitte zuerst deine Bezeichnung aus der Liste wählen.';
      return;
    }
    await schreiben(
      daten().grundcheckZuordnen(ctx.fahrzeugId, { ...p, ziel }),
      `„${punkt.name}“ ist jetzt mit „${ziel}“ gleichgesetzt.`,
    );
  };
  return klappe(
    'Habe ich unter anderem Namen',
    hilfe(
      `Heißt dieser Punkt bei dir anders? Wähle deine Bezeichnung aus der Liste. Damit bestätigst du selbst, dass beides dasselbe ist. Die App merkt sich das für ${ctx.land}${ctx.artName && ` und ${ctx.artName}`} und nutzt es im Grundcheck und im Reisecheck. Sie setzt nie von selbst etwas gleich.`,
    ),
    zugeordnet.map((name) =>
      absatz(
        `Gleichgesetzt mit „${name}“ `,
        aktionsknopf('Aufheben', 'knopf leise klein', aufheben(name)),
      ),
    ),
    freie.length > 0 && auswahl(punkt.name, freie, gleichsetzen),
    freie.length + zugeordnet.length === 0 && hilfe(NICHTS_DA[punkt.art]),
    fehler,
  );
}

/**
 * Shown when there is neither a free nor a confirmed name, where the list to choose from would be
 * missing without a reason.
 */
const NICHTS_DA: Readonly<Record<Grundcheck.Punktart, string>> = {
  papier: 'Am Fahrzeug ist noch kein Nachweis eingetragen, den du gleichsetzen könntest.',
  ausruestung:
    'Am Fahrzeug ist noch keine Komponente eingetragen, die du gleichsetzen könntest. Trage sie zuerst ein, dann kannst du sie hier auswählen.',
};

/**
 * The value is read at the moment of the click, not when the button is built, so the last choice
 * counts. The label is given as an attribute because no visible one belongs to the list.
 */
function auswahl(
  punkt: string,
  namen: readonly string[],
  gleichsetzen: (ziel: string) => Promise<void>,
): HTMLElement {
  const liste = h(
    'select',
    { 'aria-label': `Wie heißt „${punkt}“ bei dir?` },
    h('option', { value: '', text: '– meine Bezeichnung wählen –' }),
    namen.map((name) => h('option', { value: name, text: name })),
  );
  return h(
    'div',
    { class: 'feld gleichsetzen' },
    h('div', { class: 'eingabe' }, liste),
    aktionsknopf('Gleichsetzen', 'knopf leise', () => gleichsetzen(liste.value)),
  );
}
