/** A kind of document that Drovalin learns from the user. */

import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Feldtyp } from '../../../kern/regeln/feld.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import {
  type Angabentyp,
  angabe,
  artVon,
  type EigeneAngabe,
  type EigeneArt,
  eigeneArtRegistrieren,
  schluesselAus,
} from '../../regeln/erfassung/index.ts';
import type { Sitzung } from '../sitzung.ts';
import { ergebnisAufbauen } from './aufbau.ts';

/**
 * Together with MOTOR and DOKUMENT this feeds zielFelder, which picks the lists by what the
 * document belongs to. A role from here ends up as the key in s.felder, so it has to stay unique
 * within what zielFelder returns.
 */
const PERSON = [angabe('nachname', 'Name'), angabe('vorname', 'Vorname')];
const MOTOR = [
  angabe('motorAnzahl', 'Anzahl der Motoren', 'zahl'),
  angabe('motorFabrikat', 'Motor: Fabrikat'),
  angabe('motorNummer', 'Motor: Nummer(n)'),
  angabe('leistung', 'Motor: Leistung (kW)', 'zahl'),
  angabe('hubraum', 'Motor: Hubraum (cm³)', 'zahl'),
];
const DOKUMENT = [
  angabe('nummer', 'Nummer des Dokuments'),
  angabe('aussteller', 'Ausgebende Stelle'),
  angabe('ausgestelltAm', 'Ausgestellt am', 'datum'),
  angabe('gueltigBis', 'Gültig bis', 'datum'),
];

/**
 * Offers to turn the capture into a kind of its own. The name is checked at the click, and anlegen
 * does the rest: it registers the kind, rebuilds the result and draws the page again.
 */
export function neuesDokumentPanel(s: Sitzung): HTMLElement {
  const fehler = fehlerzeile();
  const name = h('input', {
    type: 'text',
    autocomplete: 'off',
    'aria-label': 'Name des Dokuments',
    placeholder: 'Name des Dokuments, zum Beispiel „Segelschein Bodensee“',
  });
  return block(
    'Ist das ein neues Dokument?',
    hilfe(
      'Dann gib ihm einen Namen. Danach sagst du Drovalin einmal, welche Angabe wo steht. Drovalin merkt sich das und erkennt und liest das Dokument beim nächsten Mal selbst.',
    ),
    h('div', { class: 'feld' }, h('div', { class: 'eingabe' }, name)),
    fehler,
    knopfreihe(
      aktionsknopf('Als neues Dokument anlegen', 'knopf leise', async () => {
        // A name of mere blanks counts as empty: the message appears and nothing is created. A
        // usable name clears the message of an earlier try.
        fehler.textContent = name.value.trim() ? '' : 'Bitte gib dem Dokument einen Namen.';
        if (name.value.trim()) await anlegen(s, name.value.trim());
      }),
    ),
  );
}

/**
 * Lets the user add one field at a time to the own kind. The kind is taken when the panel is
 * drawn, so the page has to be drawn again after an addition for the next one to build on it.
 */
export function felderHinzufuegenPanel(s: Sitzung): HTMLElement {
  const def = eigeneDef(s);
  // A role that the kind has already isn't offered again, since two fields of one role would share
  // a single entry in s.felder.
  const optionen = zielFelder(s)
    .filter(({ rolle }) => def.angaben.every((schon) => schon.rolle !== rolle))
    .map(({ rolle, label }) => ({ wert: rolle, label }));
  const feld = {
    key: 'neues-feld',
    label: 'Feld hinzufügen',
    typ: 'auswahl',
    optionen,
    leerText: '– Feld wählen –',
  } as const;
  const wahl = feldElement(feld, '');
  return block(
    'Welche Angaben stehen auf diesem Dokument?',
    hilfe(
      def.angaben.length
        ? 'Füge weitere Angaben hinzu. Bei jeder Angabe tippst du auf „Stelle auf dem Bild markieren“ und ziehst ein Rechteck um den Wert. Drovalin merkt sich die Stelle.'
        : 'Wähle eine Angabe, die auf dem Dokument steht, zum Beispiel „Nummer des Dokuments“. Danach markierst du auf dem Bild, wo sie steht.',
    ),
    wahl,
    knopfreihe(
      aktionsknopf('Angabe hinzufügen', 'knopf leise', async () => {
        const rolle = wahl.querySelector('select')?.value;
        // The choice comes back as a role and is looked up again to get label and type with it.
        // While nothing is chosen no role matches, and the click does nothing.
        const neue = zielFelder(s).find((ziel) => ziel.rolle === rolle);
        if (!neue) return;
        // A new object takes the place of the old one, and it is registered before the page is
        // drawn, so that what looks the kind up by its id meets the added field.
        s.eigen = { ...def, angaben: [...def.angaben, neue] };
        eigeneArtRegistrieren(s.eigen);
        await zeigeAnOrt();
      }),
    ),
  );
}

/** The own kind of the capture as it will be stored. */
export function eigeneDef(s: Sitzung): EigeneArt {
  const art = artVon(s.artId);
  // A kind that was learned earlier and recognised now has no s.eigen yet, or one with another id.
  // It is then copied from the registered kind, and whatever doesn't belong to a person goes in as
  // a vehicle document. With a matching id the existing object stays, including fields added
  // during this capture.
  if (s.eigen?.id !== s.artId && s.artId && art) {
    s.eigen = {
      id: s.artId,
      name: art.name,
      gehoertZu: art.gehoertZu === 'person' ? 'person' : 'fahrzeug',
      welt: art.welt ?? '',
      angaben: art.angaben.map(({ rolle, label, typ }) => ({ rolle, label, typ })),
      schluessel: [...(art.schluessel ?? [])],
    };
  }
  // Reached when no kind was created, recognised or chosen, so callers need a capture that has
  // one.
  if (!s.eigen) throw new Error('The capture has no kind.');
  return s.eigen;
}

/** What can stand on an own document: the fields of what it belongs to, and those of any paper. */
export function zielFelder(s: Sitzung): EigeneAngabe[] {
  // A person's document gets six fields: two of the name and four of any paper. Nothing about
  // vehicles is offered there.
  if (eigeneDef(s).gehoertZu === 'person') return [...PERSON, ...DOKUMENT];
  // The kind set in the capture goes first, then the one it was started with. An empty text counts
  // as not set, therefore || and not ??.
  const fahrzeugArt = s.fahrzeug.art || s.vorgabe?.fahrzeugArt || 'auto';
  // The unit moves into the label, as an own field keeps just role, label and type: „Länge“ with
  // the unit „m“ becomes „Länge (m)“.
  const felder = Fahrzeugarten.gruppen(fahrzeugArt)
    .flatMap((gruppe) => gruppe.felder)
    .map(({ key, label, einheit, typ }) =>
      angabe(key, einheit ? `${label} (${einheit})` : label, typVon(typ)),
    );
  const name = angabe('bootsname', 'Bezeichnung (Name des Fahrzeugs)');
  return [name, ...felder, ...MOTOR, ...DOKUMENT];
}

/**
 * Expects a name that is trimmed and not empty, as neuesDokumentPanel passes it.
 */
async function anlegen(s: Sitzung, name: string): Promise<void> {
  const gehoertZu = s.vorgabe?.gehoertZu === 'person' ? 'person' : 'fahrzeug';
  const [erste] = s.seiten;
  // The id is the current time in base 36 behind a fixed prefix; 1000 ms would give EIGEN_rs. The
  // key words come from the first page alone, and without a page the list stays empty. The fields
  // start empty and are added through felderHinzufuegenPanel.
  const def: EigeneArt = {
    id: `EIGEN_${jetztMs().toString(36)}`,
    name,
    gehoertZu,
    welt: Fahrzeugarten.art(s.vorgabe?.fahrzeugArt ?? '')?.welt ?? '',
    angaben: [],
    schluessel: erste ? schluesselAus(erste.seite) : [],
  };
  // Has to come before ergebnisAufbauen, which looks the kind up with artVon and would otherwise
  // find no fields to fill.
  eigeneArtRegistrieren(def);
  // artGewaehlt keeps ergebnisAufbauen from replacing the new kind with a recognised one. The
  // fields are emptied because values marked as entered by hand survive a rebuild and would be
  // carried over from the former kind.
  Object.assign(s, { eigen: def, artId: def.id, artGewaehlt: true, felder: {} });
  await ergebnisAufbauen(s);
  await zeigeAnOrt();
}

/**
 * Whole numbers and decimals become one type here, and whatever is neither date nor number is
 * treated as text.
 */
function typVon(typ: Feldtyp): Angabentyp {
  if (typ === 'datum') return 'datum';
  return typ === 'zahl' || typ === 'ganzzahl' ? 'zahl' : 'text';
}
