/*
 * Draws the tiles of the master data from one table. Rows whose address leads to no page are
 * dropped first, so their lists are not even read. The descriptions of the rest are then worked
 * out in parallel: a fixed text, a text made on demand, or the number of records.
 */
import { pluralisiert } from '../../kern/regeln/hilfen/zahlen.ts';
import { h } from '../../kern/seiten/h.ts';
import { kachel, kacheln } from '../../kern/seiten/kacheln.ts';
import { HAUPTMENUE } from '../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { fuehrtHin } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { kostenListenText } from '../../kosten/seiten/listen.ts';

/**
 * One tile. `text` and `zaehlung` belong together: with a count, a fixed text shows only while the
 * list is empty. Where `text` is a function, it alone decides and a count would be ignored.
 */
interface Stammdatum {
  readonly titel: string;
  readonly href: string;
  /** The fixed description, or the one for an empty list, or what makes it. */
  readonly text: string | (() => Promise<string>);
  readonly zaehlung?: {
    readonly einzahl: string;
    readonly mehrzahl: string;
    /**
     * Only the length of the result is used, so the records may be of any type.
     */
    readonly liste: () => Promise<readonly unknown[]>;
  };
}

/**
 * The order here is the order on the page. A row with a misspelt address vanishes from the page
 * without an error.
 */
const STAMMDATEN: readonly Stammdatum[] = [
  {
    titel: 'Fahrzeuge',
    href: '#/fahrzeuge',
    text: 'Noch kein Fahrzeug angelegt',
    zaehlung: {
      einzahl: 'Fahrzeug',
      mehrzahl: 'Fahrzeuge',
      // Wrapped in a function so that `daten()` is asked when the page is drawn and not while the
      // module loads.
      liste: () => daten().fahrzeugListe(),
    },
  },
  {
    titel: 'Fahrzeugarten',
    href: '#/fahrzeugarten',
    text: 'Arten und Untergruppen selbst anlegen, ausblenden, bereinigen',
  },
  {
    titel: 'Personen',
    href: '#/personen',
    text: 'Besatzung und Gäste',
    zaehlung: { einzahl: 'Person', mehrzahl: 'Personen', liste: () => daten().personenListe() },
  },
  {
    titel: 'Tiere',
    href: '#/tiere',
    text: 'Tiere an Bord',
    zaehlung: { einzahl: 'Tier', mehrzahl: 'Tiere', liste: () => daten().tiereListe() },
  },
  {
    titel: 'Nachweisarten',
    href: '#/nachweisarten',
    text: 'Führerschein, Ausweis, Heimtierausweis und mehr',
    zaehlung: { einzahl: 'Art', mehrzahl: 'Arten', liste: () => daten().nachweisartenListe() },
  },
  {
    titel: 'Orte',
    href: '#/orte',
    text: 'Heimat- und Reiseorte, Standorte und Besuche',
    zaehlung: { einzahl: 'Ort', mehrzahl: 'Orte', liste: () => daten().orteListe() },
  },
  {
    titel: 'Gebiete',
    href: '#/gebiete',
    text: 'Länder und Reviere mit ihren Regeln',
    zaehlung: { einzahl: 'Gebiet', mehrzahl: 'Gebiete', liste: () => daten().gebieteListe() },
  },
  {
    titel: 'Adressen',
    href: '#/adressen',
    text: 'Werkstätten, Lieferanten und Händler',
    zaehlung: { einzahl: 'Adresse', mehrzahl: 'Adressen', liste: () => daten().adressenListe() },
  },
  {
    titel: 'Arten von Aktivitäten',
    href: '#/aktivitaetsarten',
    text: 'Urlaub, Törn, Ausfahrt und mehr',
    zaehlung: { einzahl: 'Art', mehrzahl: 'Arten', liste: () => daten().aktivitaetsartenListe() },
  },
  {
    titel: 'Arten von Ereignissen',
    href: '#/ereignisarten',
    text: 'Für Logbuch und Cockpit, zum Beispiel Abfahrt und Ankunft',
    zaehlung: { einzahl: 'Art', mehrzahl: 'Arten', liste: () => daten().ereignisartenListe() },
  },
  {
    titel: 'Merkmale und Einheiten',
    href: '#/merkmale',
    text: 'Listen für Merkmale und Einheiten der Komponenten, dazu die Stoffe (Treibstoff, Gas, Strom)',
  },
  { titel: 'Kostenarten und Zahlungsmittel', href: '#/kosten/listen', text: kostenListenText },
];

export async function seiteStammdaten(): Promise<void> {
  const sichtbare = STAMMDATEN.filter(({ href }) => fuehrtHin(href));
  // `Promise.all` keeps the order of its input, so `texte[i]` belongs to `sichtbare[i]` whichever
  // list answers first. One list that fails keeps the whole page from being drawn.
  const texte = await Promise.all(sichtbare.map(beschreibung));
  seite(
    'Stammdaten',
    [
      krumen([HAUPTMENUE, ['Stammdaten']]),
      h('h1', { text: 'Stammdaten' }),
      kacheln(...sichtbare.map(({ titel, href }, i) => kachel(titel, texte[i] ?? '', href))),
    ],
    leiste(verweis('Zurück', '#/auswahl')),
  );
}

/**
 * Without persons the tile reads "Besatzung und Gäste"; with three it gets the result of
 * `pluralisiert(3, 'Person', 'Personen')`.
 */
async function beschreibung({ text, zaehlung }: Stammdatum): Promise<string> {
  if (typeof text === 'function') return text();
  // Without `zaehlung` the optional call yields undefined, which ends up as 0.
  const anzahl = (await zaehlung?.liste())?.length ?? 0;
  // A missing `zaehlung` already gives 0; testing for it as well lets the type checker accept its
  // use in the next line.
  if (!zaehlung || anzahl === 0) return text;
  return pluralisiert(anzahl, zaehlung.einzahl, zaehlung.mehrzahl);
}
