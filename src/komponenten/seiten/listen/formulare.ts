/*
 * Holds the forms that add an entry to one of the open lists, and the one that sets the density of
 * a substance. Each function describes its fields, its save call and its message, and hands them
 * to `listenformular`, which adds the trail and the way back. Forms that need a list for their
 * choices, or the present value of an entry, read it first and draw afterwards.
 */
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { type Feld, textfeld } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Komponenten from '../../regeln/komponenten/index.ts';
import { sichtbareNamen } from '../../regeln/offeneListe.ts';
import * as Versorgung from '../../regeln/versorgung/index.ts';
import { LISTEN_ADRESSE, LISTEN_TITEL } from './bausteine.ts';

/**
 * The form appears only after the units have been read, because they fill a field of it. They come
 * through `sichtbareNamen`, and the empty choice stands for a feature without a unit.
 */
export async function merkmalNeuFormular(): Promise<void> {
  listenformular({
    titel: 'Neues Merkmal',
    felder: [
      textfeld('name', 'Name des Merkmals', 'Zum Beispiel „Leistung“ oder „Verbrauch“'),
      {
        key: 'einheit',
        label: 'Einheit',
        typ: 'auswahl',
        optionen: sichtbareNamen(await daten().einheitenListe()),
        leerText: '– keine Einheit –',
        hilfe:
          'Wird bei der Komponente vorgeschlagen und lässt sich dort ändern. Fehlt sie? Lege sie zuerst unter „Neue Einheit“ an.',
      },
      textfeld(
        'bezug',
        'Bezugsgröße (freiwillig)',
        'Zum Beispiel „100 km“ oder „Betriebsstunde“ beim Verbrauch',
      ),
    ],
    // The three values are passed by position, while the form delivers them by key; the keys in
    // `felder` and the names taken apart here have to stay the same.
    speichern: ({ name, einheit, bezug }) => daten().merkmalAnlegen(name, einheit, bezug),
    meldung: 'Das Merkmal ist angelegt.',
  });
}

export function einheitNeuFormular(): void {
  listenformular({
    titel: 'Neue Einheit',
    felder: [namensfeld('Einheit', '„kn“ oder „m²“', Komponenten.MAX_EINHEIT)],
    speichern: ({ bezeichnung }) => daten().einheitAnlegen(bezeichnung),
    meldung: 'Die Einheit ist angelegt.',
  });
}

export function stoffNeuFormular(): void {
  listenformular({
    titel: 'Neuer Stoff',
    felder: [namensfeld('Stoff', '„Wasserstoff“ oder „Methanol“', Versorgung.MAX_STOFF)],
    speichern: ({ bezeichnung }) => daten().stoffAnlegen(bezeichnung),
    meldung: 'Der Stoff ist angelegt.',
  });
}

/**
 * `wert` is the key of the entry, not its label, and comes from the address. An unknown key ends
 * at the page for things not found, before any form is drawn.
 */
export async function stoffDichteFormular(wert: string): Promise<void> {
  const stoff = (await daten().stoffeListe()).find((eintrag) => eintrag.wert === wert);
  if (!stoff) return nichtGefunden('Stoff nicht gefunden');
  const hilfe =
    'Zum Beispiel 0,51 für Flüssiggas. Mit Dichte kannst du beim Tanken Liter oder kg eingeben. Leer lassen: nur Liter.';
  // The title names the substance, the last step of the trail stays short. The density is turned
  // into text for the field, and an emptied field is passed on as it is, which is how a density is
  // taken away again.
  listenformular({
    titel: `Dichte: ${stoff.label}`,
    krume: 'Dichte',
    felder: [{ key: 'dichte', label: 'Dichte (kg je Liter)', typ: 'zahl', hilfe }],
    werte: { dichte: alsText(stoff.dichte) },
    speichern: ({ dichte }) => daten().stoffDichteSetzen(wert, dichte),
    meldung: 'Die Dichte ist gespeichert.',
  });
}

/**
 * Electricity is filtered out of the substances. The kind starts as „Auffüllen“, so one choice is
 * already set when the form opens.
 */
export async function vorgangNeuFormular(): Promise<void> {
  const stoffe = sichtbareNamen(await daten().stoffeListe());
  listenformular({
    titel: 'Neuer Vorgang',
    felder: [
      textfeld('name', 'Name', 'Zum Beispiel „Trinkwasser nachfüllen“'),
      artfeld('Was passiert mit dem Tank?', [
        { wert: 'auf', label: 'Auffüllen (Füllstand steigt)' },
        { wert: 'leer', label: 'Entleeren (Füllstand sinkt)' },
        { wert: 'flasche', label: 'Neue Flasche (voll)' },
      ]),
      {
        key: 'stoffe',
        label: 'Für welche Stoffe?',
        typ: 'mehrfach',
        optionen: stoffe.filter((stoff) => !Versorgung.istStrom(stoff)),
        hilfe: 'Angeboten werden nur Tanks mit einem dieser Stoffe.',
      },
    ],
    werte: { art: 'auf' },
    speichern: (werte) => {
      // The form does not ask for the cost type; it follows from the kind. 'auf' gives 'varsonst',
      // while 'leer' and 'flasche' both give 'gebuehren'. It is spread in last, so it would win
      // over a value of the same name from the form.
      const kostenart = werte['art'] === 'auf' ? 'varsonst' : 'gebuehren';
      return daten().versorgungsvorgangAnlegen({ ...werte, kostenart });
    },
    meldung: 'Der Vorgang ist angelegt.',
  });
}

export function spannungNeuFormular(): void {
  listenformular({
    titel: 'Neue Spannung',
    felder: [
      namensfeld('Spannung', '„48 V“', Versorgung.MAX_SPANNUNG),
      artfeld('Welcher Strom?', Versorgung.SPANNUNG_ARTEN),
    ],
    speichern: ({ bezeichnung, art }) => daten().spannungAnlegen(bezeichnung, art),
    meldung: 'Die Spannung ist angelegt.',
  });
}

export function listeKomponenteNeuFormular(): void {
  // The kinds come from the same field definition that components use, so both offer the same
  // choice.
  const { optionen } = Komponenten.ART_FELD;
  listenformular({
    titel: 'Neue Komponente für die Liste',
    krume: 'Neue Komponente',
    felder: [
      namensfeld('Name', '„Kühlschrank“ oder „Bugstrahlruder“', Komponenten.MAX_LISTE_NAME),
      { key: 'art', label: 'Art der Komponente', typ: 'auswahl', optionen },
      {
        key: 'verbraucher',
        label: 'Ist es ein Verbraucher?',
        typ: 'auswahl',
        optionen: [
          { wert: 'ja', label: 'Ja, es verbraucht etwas (bekommt einen Schalter)' },
          { wert: 'nein', label: 'Nein' },
        ],
      },
    ],
    speichern: (werte) => daten().komponentenListeAnlegen(werte),
    meldung: 'Der Eintrag ist angelegt.',
  });
}

interface Listenformular {
  readonly titel: string;
  readonly krume?: string;
  readonly felder: readonly Feld[];
  readonly werte?: Rohwerte;
  readonly speichern: (werte: Rohwerte) => Promise<Ergebnis>;
  readonly meldung: string;
}

/**
 * Shared frame of all forms here. The back link and the page after saving are both the lists page,
 * and without a `krume` of its own the form uses its title as the last step of the trail.
 */
function listenformular(f: Listenformular): void {
  einfachFormular({
    titel: f.titel,
    krumen: krumen([...KR_STAMM, [LISTEN_TITEL, LISTEN_ADRESSE], [f.krume ?? f.titel]]),
    zurueck: LISTEN_ADRESSE,
    werte: f.werte ?? {},
    // The fields form one single group without a heading.
    gruppen: () => [{ felder: f.felder }],
    speichern: f.speichern,
    meldung: () => f.meldung,
    danach: () => LISTEN_ADRESSE,
  });
}

/**
 * The key is fixed as 'bezeichnung', which is why the save calls read that name whatever the label
 * says. `max` is only told in the hint here; no limit is set on the field itself.
 */
function namensfeld(label: string, beispiele: string, max: number): Feld {
  return textfeld('bezeichnung', label, `Zum Beispiel ${beispiele}. Höchstens ${max} Zeichen.`);
}

/**
 * The key is 'art' in each form that uses this, and start values and save calls rely on it.
 */
function artfeld(label: string, optionen: Feld['optionen']): Feld {
  return { key: 'art', label, typ: 'auswahl', darstellung: 'wahl', optionen };
}
