/*
 * Builds the detail page that places and areas share. `seiteBenannt` picks one of two loaders by
 * type, and each returns the parts in which the pages differ, or null when nothing was found under
 * the id. The shared frame then adds breadcrumbs, header card, history and bottom bar around those
 * parts. A place's visits are the one part that is requested without waiting for the evaluation
 * itself, so the rest of the page does not depend on it.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import {
  ausgeblendetChip,
  block,
  eintraege,
  hilfe,
  knopfreihe,
  kopfkarte,
  leer,
  zeile,
} from '../../kern/seiten/bloecke.ts';
import { type Fakt, fakten, gefuellte } from '../../kern/seiten/fakten.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import type { GebietGeladen } from '../daten/gebiete.ts';
import type { OrtGeladen } from '../daten/orte.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import * as Orte from '../regeln/orte/index.ts';
import { positionVon } from '../regeln/saetze.ts';
import { adresseVon, BENANNT, type Benannt, wegZu } from './benannt.ts';
import { ortBesucheBlock } from './besuche/bloecke.ts';
import { nachreichen } from './nachreichen.ts';
import { gebietRegelnBlock, ortRegelnBlock } from './regeln/bloecke.ts';

/** What the page of a place and that of an area differ in. */
interface Inhalt {
  readonly geladen: OrtGeladen | GebietGeladen;
  readonly angaben: readonly Fakt[];
  readonly knoepfe: Kind;
  readonly bloecke: Kind;
  readonly hauptaktion: Kind;
}

export async function seiteBenannt(typ: Benannt, id: string): Promise<void> {
  const { schale, liste } = BENANNT[typ];
  const inhalt = await (typ === 'ort' ? ortInhalt(id) : gebietInhalt(id));
  // Null from either loader ends here, before any property of the record is read.
  if (!inhalt) return nichtGefunden(`${schale} nicht gefunden`);
  const { geladen, angaben } = inhalt;
  const { erstelltAm, werte } = geladen.aktuell;
  const name = nameVon(geladen);
  // The history block needs at least two states; with a single one the expression is `false` and
  // no block is built. An empty list of facts is replaced by a hint, so the header card has
  // something to say for a bare name too.
  seite(
    name,
    [
      krumen([...wegZu(typ), [name]]),
      kopfkarte(
        schale,
        name,
        ausgeblendetChip(geladen),
        angaben.length > 0 ? fakten(angaben) : hilfe('Noch keine weiteren Angaben.'),
        hilfe(`Stand vom ${Hilfen.zeitpunkt(erstelltAm)}, ${Orte.herkunftText(werte)}`),
        knopfreihe(inhalt.knoepfe),
      ),
      inhalt.bloecke,
      geladen.verlauf.length > 1 && verlaufBlock(geladen.verlauf),
    ],
    leiste(verweis('Zur Liste', liste), inhalt.hauptaktion),
  );
}

async function ortInhalt(id: string): Promise<Inhalt | null> {
  const ort = await daten().ortLaden(id);
  if (!ort) return null;
  const hier = adresseVon('ort', id);
  // Any value other than 'ja', a missing one included, counts as not yet checked and offers the
  // first check.
  const pruefen = ort.aktuell.werte['ortGeprueft'] === 'ja' ? 'Ort erneut prüfen' : 'Ort prüfen';
  // Used twice with one target: without a class inside the block of sites, and with 'knopf' as the
  // main action in the bottom bar.
  const hinzu = (klasse?: string) => verweis('Standort hinzufügen', `${hier}/standort/neu`, klasse);
  return {
    geladen: ort,
    angaben: ortAngaben(ort),
    knoepfe: [verweis('Angaben ändern', `${hier}/aendern`), verweis(pruefen, `${hier}/pruefen`)],
    bloecke: [
      block('Standorte', standortliste(ort), knopfreihe(hinzu())),
      ortRegelnBlock(id, ort),
      await besuche(id),
    ],
    hauptaktion: hinzu('knopf'),
  };
}

/**
 * Starts the evaluation and passes on the pending promise with its title, so that `nachreichen`
 * can supply the block later. A null evaluation passes through the `&&` and builds no block.
 */
function besuche(ortId: string): Promise<HTMLElement | null> {
  const auswertung = daten().ortAuswertung(ortId);
  return nachreichen(
    'Besuche und Kosten',
    auswertung.then((ort) => ort && ortBesucheBlock(ort)),
  );
}

/**
 * Order matters here: area, `revier`, the first two filled fields, position, then the remaining
 * fields. The final filter drops rows without text; the area row survives it because of its
 * fallback sentence.
 */
function ortAngaben({ aktuell: { werte }, gebietPfad, revier }: OrtGeladen): Fakt[] {
  // Coordinate fields are taken out because the position row shows them as one value. The cut
  // after two counts what `gefuellte` returned, not the field definitions: with only one such
  // field the position follows it directly and the second slice is empty.
  const felder = gefuellte(
    Orte.ortFelder().filter(({ koordinate }) => !koordinate),
    werte,
  );
  const position = positionVon(werte);
  return [
    {
      label: 'Gebiet',
      text: Gebiete.pfadText(gebietPfad) || 'unklar, der Ort ist noch nicht geprüft',
    },
    { label: 'Revier', text: revier?.name },
    ...felder.slice(0, 2),
    { label: 'Position', text: position && Logbuch.positionText(position.breite, position.laenge) },
    ...felder.slice(2),
  ].filter(({ text }) => text);
}

/**
 * The hint for an empty list appears when `eintraege` returns null or undefined, which is why `??`
 * is used on its result.
 */
function standortliste({ standorte }: OrtGeladen): HTMLElement {
  const zeilen = standorte.map((standort) =>
    zeile({
      href: `#/standort/${enc(standort.objekt.id)}/aendern`,
      titel: nameVon(standort),
      angaben: [alsText(standort.aktuell.werte['standortart'])],
      rechts: ausgeblendetChip(standort),
    }),
  );
  return (
    eintraege(zeilen) ??
    leer('Noch kein Standort.', 'Lege zum Beispiel einen Liegeplatz oder Stellplatz an.')
  );
}

/**
 * Where the area belongs to a place, the button leads to that place instead of to a form for the
 * area.
 */
async function gebietInhalt(id: string): Promise<Inhalt | null> {
  const gebiet = await daten().gebietLaden(id);
  if (!gebiet) return null;
  const hier = adresseVon('gebiet', id);
  return {
    geladen: gebiet,
    angaben: gebietAngaben(gebiet),
    // The area of a place always bears the place's name.
    knoepfe: gebiet.ort
      ? verweis('Zum Ort', adresseVon('ort', gebiet.ort.id))
      : verweis('Angaben ändern', `${hier}/aendern`),
    bloecke: gebietRegelnBlock(id, gebiet.regeln),
    hauptaktion: verweis('Regel hinzufügen', `${hier}/regel/neu`, 'knopf'),
  };
}

/**
 * The last step of the path is cut off for 'Gehört zu': a path of Deutschland, Bayern, Landkreis A
 * leaves the first two. Rows whose text is empty are dropped at the end, as for a place.
 */
function gebietAngaben({ aktuell: { werte }, ort, pfad, unter }: GebietGeladen): Fakt[] {
  return [
    { label: 'Ort', text: ort && verweis(ort.name, adresseVon('ort', ort.id), '') },
    { label: 'Ebene', text: Gebiete.ebeneLabel(werte['ebene']) },
    { label: 'Gehört zu', text: Gebiete.pfadText(pfad.slice(0, -1)) },
    ...gefuellte(Orte.gebietFelder(), werte),
    { label: 'Darunter', text: Gebiete.pfadText(unter, ', ') },
  ].filter(({ text }) => text);
}
