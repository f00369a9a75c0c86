/*
 * Looks up a place by name and turns the chosen hit into a stored place. The page has two modes,
 * which differ in their texts, the way back and the function that takes over a hit: one creates a
 * place, the other completes an existing one. That function is passed down from the page through
 * the search form to the list of hits, so neither of them has to know the mode. One result element
 * is refilled at each step, with the progress text, an error or the hits.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { absatz, eintraege, hilfe, knopfreihe, warnzeile } from '../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../kern/seiten/felder/index.ts';
import { feldgruppe, meldenUndGehen, nurEinmal } from '../../kern/seiten/formular/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Kettenbilanz } from '../daten/gebietsbau.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import * as Ortssuche from '../regeln/ortssuche.ts';
import { adresseVon, wegZu } from './benannt.ts';

/** What becomes of the chosen hit. */
type Uebernahme = (
  treffer: Ortssuche.Treffer,
) => Promise<Ergebnis<{ id: string; meldung: string }>>;

/**
 * The keys are also the modes that seiteOrtSuche accepts. A further entry widens that type at
 * once, but its behaviour has to be added there, where everything except 'pruefen' is treated as
 * creating.
 */
const TEXTE = {
  neu: {
    titel: 'Ort suchen und anlegen',
    intro:
      'Gib den Namen des Ortes ein. Die App sucht ihn und zeigt die Treffer. Gibt es den Namen mehrfach, wählst du den richtigen aus. Aus dem Treffer entstehen Ort und Gebiet.',
    ausweg: 'Ohne Netz oder ohne Treffer: Ort ohne Prüfung anlegen',
  },
  pruefen: {
    titel: 'Ort prüfen',
    intro:
      'Gib den Ort ein, so wie er im Atlas steht. Wähle den richtigen Treffer. Name, Notizen und Kosten bleiben, nur das Gebiet kommt dazu.',
    ausweg: 'Zurück, ohne zu prüfen',
  },
};

/** Creates a place from a hit of the search, or gives an existing one its area. */
export async function seiteOrtSuche(modus: keyof typeof TEXTE, id = ''): Promise<void> {
  const geladen = modus === 'pruefen' ? await daten().ortLaden(id) : null;
  if (modus === 'pruefen' && !geladen) return nichtGefunden('Ort nicht gefunden');
  // From here on `ort` alone tells the modes apart. It is set only when an existing place is
  // checked, and it decides on the way back, the prefilled name, the function for the hit and the
  // side link.
  const ort = geladen && { id, name: nameVon(geladen) };
  const { titel, intro, ausweg } = TEXTE[modus];
  const zurueck = ort ? adresseVon('ort', id) : '#/orte';
  seite(
    titel,
    [
      krumen([...wegZu('ort', ort), [titel]]),
      h('h1', { text: titel }),
      absatz(intro),
      suche(ort?.name ?? '', ort ? (treffer) => pruefen(id, treffer) : anlegen),
      h('p', { class: 'nebenweg' }, verweis(ausweg, ort ? zurueck : '#/orte/neu', '')),
    ],
    leiste(verweis('Abbrechen', zurueck)),
  );
}

/** Nothing is asked while the user types: only the button sends the name. */
function suche(name: string, uebernehmen: Uebernahme): HTMLElement[] {
  const { eingabe, feld } = kontoFeld('ortssuche', 'Ort', 'text', name, {
    hilfe:
      'Es geht nur dieser Ortsname an die Suche (OpenStreetMap), keine weiteren Angaben. Du brauchst dafür Netz.',
  });
  // Both settings only guide on-screen keyboards: a capital for each word and a search label on
  // the enter key.
  eingabe.autocapitalize = 'words';
  eingabe.enterKeyHint = 'search';
  const knopf = h('button', { type: 'submit', class: 'knopf', text: 'Ort suchen' });
  // Stays in the page while only its content changes. Screen readers announce changes in a live
  // region that already exists, so replacing the element itself could lose the announcement.
  const ergebnis = h('div', { class: 'suchergebnis', 'aria-live': 'polite' });
  const suchen = async () => {
    ergebnis.replaceChildren(hilfe('Suche läuft …'));
    // Reads the field at the moment of the search, so a prefilled name that was edited goes out as
    // edited.
    const antwort = await daten().ortSuchen(eingabe.value);
    // A failed network shows as a warning, every other reason for failure as a danger.
    if (antwort.ok) zeigeTreffer(ergebnis, antwort.kandidaten, uebernehmen);
    else
      ergebnis.replaceChildren(
        alarm(antwort.text, antwort.grund === 'netz' ? 'warnung' : 'gefahr'),
      );
    // The user may have left the page while the search ran. The element is then out of the
    // document and there is nothing to scroll to.
    if (ergebnis.isConnected) ergebnis.firstElementChild?.scrollIntoView({ block: 'center' });
  };
  const onsubmit = (ereignis: Event) => {
    // Without this the browser would send the form itself and load the page anew. Listening to
    // submit covers the button and the enter key alike.
    ereignis.preventDefault();
    nurEinmal(knopf, suchen);
  };
  return [
    h(
      'form',
      { class: 'formular', novalidate: true, onsubmit },
      feldgruppe({}, feld, knopfreihe(knopf)),
    ),
    ergebnis,
  ];
}

function zeigeTreffer(
  ergebnis: HTMLElement,
  liste: readonly Ortssuche.Treffer[],
  uebernehmen: Uebernahme,
): void {
  const waehlen = async (treffer: Ortssuche.Treffer) => {
    const antwort = await uebernehmen(treffer);
    // There are no form fields here to hang an error on, so only the general one is shown, or the
    // fixed sentence if there is none. The message replaces the hits, so another try starts with a
    // new search.
    if (!antwort.ok) {
      const text = antwort.fehler['allgemein'] ?? 'Der Ort konnte nicht gespeichert werden.';
      return ergebnis.replaceChildren(alarm(text, 'gefahr'));
    }
    await meldenUndGehen(ergebnis, antwort.meldung, adresseVon('ort', antwort.id));
  };
  // The hits are one choice: while one is being saved, the others wait too.
  const auswahl: HTMLElement = h(
    'div',
    null,
    eintraege(
      liste.map((treffer) =>
        trefferKnopf(treffer, () => nurEinmal(auswahl, () => waehlen(treffer))),
      ),
    ),
  );
  const anzahl =
    liste.length === 1
      ? 'Ein Treffer. Wähle ihn, wenn er stimmt.'
      : `${liste.length} Treffer. Wähle den, den du meinst.`;
  ergebnis.replaceChildren(absatz(anzahl), auswahl);
}

function trefferKnopf(treffer: Ortssuche.Treffer, onclick: () => unknown): HTMLElement {
  const gemeinde = treffer.gemeinde ? ` (Gemeinde ${treffer.gemeinde})` : '';
  // The path is built from the hit itself, not from stored areas, which may not exist yet. A
  // `gemeinde` of „Kappeln“ adds „ (Gemeinde Kappeln)“ at the end.
  const lage = Gebiete.pfadText(Ortssuche.kette(treffer), ', ') + gemeinde;
  return h(
    'button',
    { type: 'button', class: 'eintrag treffer', onclick },
    h(
      'span',
      { class: 'eintrag-text' },
      h('strong', { text: treffer.name }),
      ' ',
      h('span', { text: lage }),
    ),
  );
}

/**
 * A place that exists already is a success, not an error: the user is led to it by its id, and
 * only the message differs.
 */
async function anlegen(treffer: Ortssuche.Treffer): ReturnType<Uebernahme> {
  const ort = await daten().ortAusTreffer(treffer);
  if (!ort.ok) return ort;
  const meldung = ort.vorhanden
    ? 'Diesen Ort gibt es schon.'
    : `Ort „${ort.name}“ angelegt. ${bilanzText(ort.gebiete)}.`;
  // The spread carries `ok` and `id` along, which waehlen needs to tell success and to find the
  // page.
  return { ...ort, meldung };
}

/**
 * Takes the id first, so seiteOrtSuche binds it in an arrow function to match the type of a
 * take-over. A failure passes through unchanged and is shown by waehlen.
 */
async function pruefen(id: string, treffer: Ortssuche.Treffer): ReturnType<Uebernahme> {
  const ort = await daten().ortPruefungUebernehmen(id, treffer);
  return ort.ok ? { ...ort, meldung: `Ort geprüft. ${bilanzText(ort.gebiete)}.` } : ort;
}

/**
 * Counts only new areas: 2 gives „2 neue Gebiete gespeichert“, 0 says that existing ones were
 * reused. Both callers add the full stop.
 */
function bilanzText({ neu }: Kettenbilanz): string {
  if (neu === 0) return 'Gebiete schon vorhanden und wiederverwendet';
  return `${pluralisiert(neu, 'neues Gebiet', 'neue Gebiete')} gespeichert`;
}

function alarm(text: string, zustand: 'warnung' | 'gefahr'): HTMLElement {
  return warnzeile(zustand, text);
}
