/*
 * Shows the documents of a vehicle and its components, grouped by owner, with a search over them.
 * `seiteDokumente` loads the list once; searching then filters that list in memory and swaps the
 * groups inside one container. The way is filter, then `nachBesitzer` to cut into groups, then
 * `gruppe` to draw them.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { absatz, eintraege, leer } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { komponentenAdresse } from '../../../komponenten/seiten/krumen.ts';
import { type Dokumentstand, passtZurSuche } from '../../regeln/dokument.ts';
import { besitzerAdresse, besitzerKrumen } from '../besitzer/tabelle.ts';
import { dokZeile } from './bereich.ts';

/** Up to so many documents are seen at a glance. */
const OHNE_SUCHE = 3;

export async function seiteDokumente(fahrzeugId: string): Promise<void> {
  const [fahrzeug, liste] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().dokumenteListe(fahrzeugId),
  ]);
  if (!fahrzeug) return nichtGefunden('Fahrzeug nicht gefunden');
  const name = nameVon(fahrzeug);
  const adresse = besitzerAdresse('fahrzeug', fahrzeugId);
  // This container stays in place while its children are swapped. The search field lies outside
  // it, so typing does not replace the field being typed in.
  const treffer = h('div', { class: 'dokumentgruppen' });
  const suchen = (text: string) => {
    const gruppen = nachBesitzer(liste.filter((x) => passtZurSuche(x, name, text)));
    const bloecke = gruppen.map((dokumente) => gruppe(dokumente, name, adresse));
    // `nichts` gets the unfiltered list, so it can tell a search without hits from a vehicle
    // without documents.
    treffer.replaceChildren(...(bloecke.length > 0 ? bloecke : [nichts(liste)]));
  };
  // Fills the container for the first time; without this call it would stay empty until something
  // is typed.
  suchen('');
  // The search field needs more than `OHNE_SUCHE` documents: 3 show none, 4 show it.
  seite(
    'Dokumente',
    [
      krumen([...besitzerKrumen('fahrzeug', fahrzeugId, name), ['Dokumente']]),
      h('h1', { text: 'Dokumente' }),
      absatz(`Alle Dokumente von ${name} und seinen Komponenten (${liste.length})`),
      liste.length > OHNE_SUCHE && suchfeld(suchen),
      treffer,
    ],
    leiste(
      verweis('Zurück', adresse),
      verweis('Dokument hinzufügen', `${adresse}/dokument/neu`, 'knopf'),
    ),
  );
}

function suchfeld(suchen: (text: string) => void): HTMLElement {
  // The handler reads `feld` when the event fires, by which time the constant has been assigned.
  const feld: HTMLInputElement = h('input', {
    type: 'search',
    placeholder: 'Suchen, zum Beispiel „Heizung“ oder „Ersatzteil“',
    'aria-label': 'Dokumente suchen',
    oninput: () => suchen(feld.value),
  });
  return h('div', { class: 'feld' }, feld);
}

/** Cuts the list wherever the component changes. */
function nachBesitzer(liste: readonly Dokumentstand[]): Dokumentstand[][] {
  const gruppen: Dokumentstand[][] = [];
  for (const x of liste) {
    const letzte = gruppen.at(-1);
    // Just the last group is compared, so the list must arrive sorted by component: A, A, B, A
    // gives three groups, not two. For the first document the left side is undefined, which
    // matches neither an id nor null, and a group is opened.
    if (letzte?.[0]?.komponenteId === x.komponenteId) letzte.push(x);
    else gruppen.push([x]);
  }
  return gruppen;
}

function gruppe(
  dokumente: readonly Dokumentstand[],
  fahrzeugName: string,
  adresse: string,
): HTMLElement {
  // The first document can speak for the group because all in it share `komponenteId`. Without a
  // component, the heading links to the vehicle.
  const { komponenteId, besitzer } = dokumente[0] ?? {};
  const href = komponenteId ? komponentenAdresse(komponenteId) : adresse;
  return h(
    'section',
    { class: 'block' },
    h('h2', null, h('a', { class: 'im-text', href, text: besitzer ?? fahrzeugName })),
    eintraege(dokumente.map(dokZeile)),
  );
}

function nichts(liste: readonly Dokumentstand[]): HTMLElement {
  return leer(
    liste.length > 0
      ? 'Nichts gefunden.'
      : 'Noch kein Dokument. Du kannst es am Fahrzeug, an jeder Komponente oder an einem Vorgang in der Werkstatt ablegen.',
  );
}
