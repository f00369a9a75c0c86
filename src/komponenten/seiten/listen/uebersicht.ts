/*
 * Draws the page with the lists that components draw on. The lists are read side by side, each
 * result goes straight into the function that turns it into a block, and the page is drawn once
 * all blocks are there. The block functions share one pattern: a text per entry, a call that hides
 * or shows it, and the link to the form for a new one.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { stammdatenSeite } from '../../../kern/seiten/menueSeite.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Merkmal } from '../../regeln/komponenten/index.ts';
import type { Listeneintrag } from '../../regeln/offeneListe.ts';
import type { Versorgungsvorgang } from '../../regeln/tanken/index.ts';
import * as Versorgung from '../../regeln/versorgung/index.ts';
import { LISTEN_ADRESSE, LISTEN_TITEL, listenblock, listenzeile } from './bausteine.ts';
import { checklistenblock } from './checkliste.ts';

/** All open lists that components draw on. */
export async function seiteMerkmaleListen(): Promise<void> {
  // `Promise.all` keeps the order of this array, so it is also the order of the blocks, whichever
  // read finishes first. If one read fails, the whole call rejects and nothing is drawn.
  const bloecke = await Promise.all([
    daten().merkmaleListe().then(merkmale),
    daten().einheitenListe().then(einheiten),
    daten().stoffeListe().then(stoffe),
    daten().vorgangListe().then(vorgaenge),
    daten().spannungenListe().then(spannungen),
    daten().komponentenListeVorlage().then(checklistenblock),
  ]);
  stammdatenSeite(LISTEN_TITEL, [
    absatz(
      'Die Listen sind offen: Du kannst eigene Einträge anlegen, auch mitten im Formular einer Komponente. Ausgeblendet erscheint ein Eintrag nicht mehr zur Auswahl, bleibt aber an den Komponenten, an denen er steht. Die Einheiten kommen immer aus der Liste, damit „kn“ und „Knoten“ nicht durcheinandergehen. Unten stehen die Stoffe (Treibstoff, Gas, Strom …), die bei Verbrauchern und Tanks gewählt werden.',
    ),
    bloecke,
  ]);
}

function merkmale(liste: readonly Listeneintrag<Merkmal>[]): HTMLElement {
  // Empty parts drop out before joining, so no stray commas appear: a label „Leistung“ with the
  // unit „kW“ and no reference gives „Leistung, kW“.
  const text = ({ label, einheit, bezug }: Merkmal) =>
    [label, einheit, bezug && `bezogen auf ${bezug}`].filter(Boolean).join(', ');
  return listenblock({
    titel: 'Merkmale',
    zeilen: liste.map((e) =>
      listenzeile(e, text(e), (ja) => daten().merkmalAusblenden(e.wert, ja)),
    ),
    neu: ['Neues Merkmal', 'neu'],
  });
}

function einheiten(liste: readonly Listeneintrag[]): HTMLElement {
  return listenblock({
    titel: 'Einheiten',
    zeilen: liste.map((e) =>
      listenzeile(e, e.label, (ja) => daten().einheitAusblenden(e.wert, ja)),
    ),
    neu: ['Neue Einheit', 'einheit/neu'],
  });
}

/**
 * A missing density, or one of 0, leaves just the label. The density link is left out for
 * electricity, which is recognised by the label and not by the key. The key is encoded for the
 * address because it may hold spaces and brackets, as in „Gas (Flüssiggas)“.
 */
function stoffe(liste: readonly Versorgung.Stoff[]): HTMLElement {
  return listenblock({
    titel: 'Stoffe (Treibstoff, Gas, Strom …)',
    hinweis:
      'Was ein Verbraucher verbraucht und was in einem Tank ist. Auch diese Liste ist offen. Die Vorlage ist nur der Anfang.',
    zeilen: liste.map((e) =>
      listenzeile(
        e,
        e.dichte ? `${e.label}, Dichte ${Hilfen.zahl(e.dichte)} kg je Liter` : e.label,
        (ja) => daten().stoffAusblenden(e.wert, ja),
        !Versorgung.istStrom(e.label) &&
          verweis('Dichte', `${LISTEN_ADRESSE}/stoff/${enc(e.wert)}/dichte`, 'knopf leise klein'),
      ),
    ),
    neu: ['Neuer Stoff', 'stoff/neu'],
  });
}

/**
 * Words for the kinds of a procedure. The keys have to match the values that the form for a new
 * procedure offers.
 */
const WIRKUNG = { auf: 'auffüllen', leer: 'entleeren', flasche: 'neue Flasche' };

/**
 * A stored kind that is not in `WIRKUNG` is shown as „auffüllen“, so the row never reads
 * „undefined“. These entries are hidden by `id`, unlike those of the other lists, which go by
 * `wert`.
 */
function vorgaenge(liste: readonly Listeneintrag<Versorgungsvorgang>[]): HTMLElement {
  return listenblock({
    titel: 'Ver- und Entsorgung: Was?',
    hinweis:
      'Die Liste der ersten Frage beim Ereignis „Ver- und Entsorgung“. Angeboten wird nur, was das Fahrzeug als Tank hat. Die Vorlage ist nur der Anfang: Eigene Vorgänge anlegen, jeden ausblenden.',
    zeilen: liste.map((e) =>
      listenzeile(e, `${e.name}, ${WIRKUNG[e.art] ?? WIRKUNG.auf}`, (ja) =>
        daten().vorgangAusblenden(e.id, ja),
      ),
    ),
    neu: ['Neuer Vorgang', 'vorgang/neu'],
  });
}

/**
 * The label of the kind of current follows each voltage, so two entries with the same number can
 * be told apart.
 */
function spannungen(liste: readonly Versorgung.Spannung[]): HTMLElement {
  return listenblock({
    titel: 'Spannungen (Strom)',
    hinweis:
      'Welche Spannungen ein Verbraucher haben kann. Die Netze eines Fahrzeugs ergeben sich aus den Verbrauchern, es gibt keine eigene Netz-Liste. Auch diese Liste ist offen: Eigene Spannungen anlegen, jede ausblenden. Höhere Spannungen sind Antrieb und kein Verbraucher.',
    zeilen: liste.map((e) =>
      listenzeile(e, `${e.label}, ${Versorgung.stromartLabel(e.art)}`, (ja) =>
        daten().spannungAusblenden(e.wert, ja),
      ),
    ),
    neu: ['Neue Spannung', 'spannung/neu'],
  });
}
