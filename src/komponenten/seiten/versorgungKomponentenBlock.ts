/*
 * Shows on a component's own page where it stands in the supply of its vehicle.
 * versorgungszusatzLesen has to run first: it loads what a tank or a consumer needs beyond the
 * component itself. versorgungKomponentenBlock then draws from that result without loading
 * anything more. Rows of label and text are built for either a tank or a consumer, and buttons for
 * turning the component into a tank may follow.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { nurText, type Werte } from '../../kern/regeln/werte.ts';
import { absatz, warnkarte } from '../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import {
  findeKomponente,
  type KomponenteGeladen,
  type Komponentenstand,
} from '../regeln/komponente.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import * as Tanken from '../regeln/tanken/index.ts';
import * as Versorgung from '../regeln/versorgung/index.ts';
import { fuellstandText, namensfolge } from './namen.ts';
import { tankKnopf, wassertankKnoepfe } from './tankknoepfe.ts';
import { verbrauchEinheitAnzeige } from './verbrauch.ts';

/** What only a tank has to show, or only a consumer. */
export interface Versorgungszusatz {
  /**
   * Set only for a tank. Its presence, not the component, later decides which rows are drawn.
   */
  readonly tank?: Tanken.Tankwerte;
  /**
   * This and the two fields below are filled together, and only for a consumer. A component that
   * is neither gets an empty object.
   */
  readonly laufzeiten?: Versorgung.Laufzeiten | null;
  readonly spannungen?: readonly Versorgung.Spannung[];
  readonly nachtanken?: Readonly<Record<string, Versorgung.Nachtanken>>;
}

/** A row without a text is left out. */
type Zeile = readonly [label: string, text: Kind];

export async function versorgungszusatzLesen(c: KomponenteGeladen): Promise<Versorgungszusatz> {
  if (Versorgung.istTank(c.komponente)) {
    // The measured copy replaces c for the calculation. Should the list come back empty, the
    // default falls back to c as it was loaded.
    const [gemessen = c] = await daten().tanksGemessen([c]);
    return { tank: Tanken.tankwerte(gemessen.aktuell.werte) };
  }
  if (!Komponenten.istVerbraucher(c.aktuell.werte)) return {};
  // None of the three needs the result of another, so they are read side by side.
  const [laufzeiten, spannungen, nachtanken] = await Promise.all([
    daten().verbraucherLaufzeiten(c.komponente.id, c),
    daten().spannungenListe(),
    daten().nachtankenHinweise(c.fahrzeug.id, c.alle),
  ]);
  return { laufzeiten, spannungen, nachtanken };
}

/** The place of one component in the supply of its vehicle. */
export function versorgungKomponentenBlock(
  c: KomponenteGeladen,
  zusatz: Versorgungszusatz,
): HTMLElement {
  const { tank } = zusatz;
  const zeilen = tank ? tankzeilen(c, tank) : verbraucherzeilen(c, zusatz);
  return h(
    'section',
    { class: 'angaben', 'aria-label': 'Verbrauch und Versorgung' },
    h('h2', { text: tank ? 'Tank' : 'Verbrauch und Versorgung' }),
    fakten(zeilen.flatMap(([label, text]): Fakt[] => (text ? [{ label, text, lang: true }] : []))),
    !c.fahrzeug.abgabe && umwandlung(c),
  );
}

function tankzeilen(
  { komponente, aktuell, alle }: KomponenteGeladen,
  tank: Tanken.Tankwerte,
): Zeile[] {
  // Sorting comes first so that the consumers are listed in the order of the sorted components.
  const versorgte = Versorgung.verbraucherVon(Komponenten.sortiert(alle), komponente.id);
  const reichweite = Tanken.reichweiteZeilen(tank.reichweite);
  // The shared texts begin with the word that is already the label of the row, so it is cut off:
  // "Füllstand halb" would become "halb" beside "Füllstand".
  return [
    ['Inhalt', nurText(aktuell.werte['stoff']) || 'noch nicht angegeben'],
    [
      'Versorgt',
      versorgte.length > 0
        ? namensfolge(versorgte.map(Versorgung.glied))
        : 'Noch kein Verbraucher. Wähle diesen Tank bei einem Verbraucher als Quelle.',
    ],
    ['Füllstand', fuellstandText(tank).replace('Füllstand ', '')],
    ['Verbrauch', Tanken.verbrauchZeilen(tank.verbrauch, verbrauchEinheitAnzeige).join(' ')],
    ['Reichweite', reichweite.map((zeile) => zeile.replace('Reichweite ', '')).join(' ')],
  ];
}

function verbraucherzeilen(c: KomponenteGeladen, zusatz: Versorgungszusatz): Zeile[] {
  const { werte } = c.aktuell;
  const rolle: Zeile = [
    Komponenten.STROM_ROLLE.label,
    Hilfen.wert(Komponenten.STROM_ROLLE, werte['stromRolle']),
  ];
  if (!Komponenten.istVerbraucher(werte)) {
    // Only an explicit 'nein' reads as No. A missing answer must stay visible as an open question.
    const antwort = werte['verbraucher'] === 'nein' ? 'Nein' : 'Noch nicht beantwortet';
    return [['Verbraucher', antwort], rolle];
  }
  const versorgungen = Versorgung.versorgungenListe(werte);
  // Without loaded voltages the list is empty, and spannungArt has nothing to look the voltage up
  // in.
  const namen = versorgungen.map((versorgung) => mitStromart(versorgung, zusatz.spannungen ?? []));
  // every is true for an empty list, so the length has to be checked too; otherwise a consumer
  // with nothing entered would be shown as running on electricity. One supply that is not electric
  // is enough to show the tank rows.
  const nurStrom = versorgungen.length > 0 && versorgungen.every(({ strom }) => strom);
  // Supplies that have not run are left out. If none is left, the row gets false as its text and
  // disappears.
  const gelaufen = zusatz.laufzeiten?.liste.filter(({ stunden }) => stunden > 0) ?? [];
  const hinweis = zusatz.nachtanken?.[c.komponente.id];
  return [
    ['Verbraucher', 'Ja'],
    [namen.length > 1 ? 'Versorgungen' : 'Verbraucht', namen.join(', ') || 'noch nicht angegeben'],
    ...(nurStrom ? [stromquelle()] : tankquellen(werte, c.alle)),
    ['Laufzeit', gelaufen.length > 0 && gelaufen.map(laufzeit)],
    ['Nachtanken', hinweis?.warnung ? warnkarte('warnung', null, hinweis.text) : hinweis?.text],
    rolle,
  ];
}

/**
 * The kind of current goes in brackets after the name, and the brackets are dropped when no kind
 * is found.
 */
function mitStromart(v: Versorgung.Versorgung, spannungen: readonly Versorgung.Spannung[]): string {
  const art = Versorgung.spannungArt(spannungen, v.spannung);
  return `${Versorgung.versorgungName(v)}${art ? ` (${Versorgung.stromartLabel(art)})` : ''}`;
}

function stromquelle(): Zeile {
  const quellen = Versorgung.STROM_QUELLEN.map(({ label }) => label).join(', ');
  return ['Quelle', `Beim Einschalten: ${quellen}. Die App hält fest, was gewählt wurde.`];
}

function tankquellen(werte: Werte, alle: readonly Komponentenstand[]): Zeile[] {
  // An id whose component is not in the list yields an empty array and vanishes, so a source that
  // no longer exists is not named.
  const tanks = Versorgung.quellenIds(werte).flatMap((id) => findeKomponente(alle, id) ?? []);
  const eingebaute = Komponenten.eingebaute(alle);
  // Gives false for an installed tank and a note for the others. A chosen tank that is hidden or
  // removed thus stays in the row, with the reason why it supplies nothing.
  const inaktiv = ({ id }: Versorgung.Glied) =>
    !findeKomponente(eingebaute, id) && 'ausgeblendet oder ausgebaut';
  return [
    [
      'Quelle',
      tanks.length > 0
        ? namensfolge(tanks.map(Versorgung.glied), inaktiv)
        : 'Noch kein Tank gewählt',
    ],
    [
      'Verbrauch rechnen aus',
      Versorgung.verbrauchAus(werte) === 'stunden'
        ? 'Betriebsstunden (Liter je Betriebsstunde)'
        : 'Füllstand (Liter je Tag)',
    ],
  ];
}

/**
 * The total comes first, then the share of each source, as in 3 h in all with 2 h from one source
 * and 1 h from another. A source without a label is shown by its key.
 */
function laufzeit({ name, stunden, jeQuelle }: Versorgung.Laufzeit): HTMLElement {
  const quellen = Object.entries(jeQuelle)
    .map(
      ([quelle, h]) => `${Versorgung.stromQuelleLabel(quelle) ?? quelle} ${Hilfen.zahlMit(h, 'h')}`,
    )
    .join(', ');
  return absatz(`${name}: ${Hilfen.zahlMit(stunden, 'h')}`, quellen && ` (${quellen})`);
}

/**
 * The chain is worked out over all components, and this one is looked up in its two lists of
 * suggestions. If it is in neither, both entries are undefined and nothing is drawn.
 */
function umwandlung({ komponente, alle }: KomponenteGeladen): Kind {
  const { wasserOffen, umwandelbar } = Versorgung.kette(alle);
  const wasser = wasserOffen.find(({ id }) => id === komponente.id);
  const aehnlich = umwandelbar.find(({ id }) => id === komponente.id);
  return [
    wasser && [
      absatz(
        'Soll dieser Wassertank bei „Ver- und Entsorgung“ erscheinen? Tippe an, was hineinkommt.',
      ),
      wassertankKnoepfe(wasser),
    ],
    aehnlich && [
      absatz('Diese Komponente hat das Merkmal „Tankinhalt“. Ist sie ein Tank? '),
      tankKnopf(aehnlich),
    ],
  ];
}
