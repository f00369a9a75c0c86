/*
 * Builds the descriptors of the fields for cost posts and for a vehicle's cost master data: key,
 * label, type, options and help text. One list serves the entry of a post and depends on its
 * group; the full list covers what is stored and also goes along when umtauschNeuRechnen changes a
 * post. The small builders below keep choices and amounts alike in all lists. The keys are the
 * names under which the calculations read the values, so renaming one here cuts it off from them.
 */
import { type Feld, JA_NEIN, type Wahl } from '../../../kern/regeln/feld.ts';
import { alleGruppen, GRUNDLAGEN, KOSTENARTEN, type Kostenart, RHYTHMEN } from './tabellen.ts';

/** What a user types for a post of a group, besides its name and its references. */
export function felder(gruppe: string, arten?: readonly Kostenart[] | null): Feld[] {
  // Only a missing list falls back to the built-in kinds; an empty one stays empty and leaves
  // nothing to choose.
  const eigeneArten = (arten ?? KOSTENARTEN).filter((art) => art.gruppe === gruppe);
  // The fields differ by group in one place: fix asks for rhythm, start and end, any other group
  // just for the day of payment.
  return [
    { ...auswahl('kostenart', 'Art der Kosten', eigeneArten), leerText: '– keine Angabe –' },
    {
      ...betrag('betrag', 'Betrag'),
      hilfe: 'Der Betrag in Euro. Bei wiederkehrenden Kosten der Betrag je Zahlung.',
    },
    ...(gruppe === 'fix' ? laufzeitFelder() : [zahlungstagFeld()]),
    grundlageFeld('grundlage', 'Woher stammt der Betrag?'),
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

/** Everything that a post stores besides its name, in the order in which its history tells it. */
export function felderAlle(): Feld[] {
  // Wider than the entry form: it also holds references, the foreign amount and the hidden mark.
  // The value 'gerechnet' is added only here, so a history can name it while the form does not
  // offer it. Choices without options, such as the references, carry no labels of their own.
  return [
    auswahl('gruppe', 'Gruppe', alleGruppen()),
    auswahl('kostenart', 'Art der Kosten', KOSTENARTEN),
    betrag('betrag', 'Betrag'),
    auswahl('rhythmus', 'Wie oft', RHYTHMEN),
    { key: 'datum', label: 'Datum', typ: 'datum' },
    { key: 'bis', label: 'Bis', typ: 'datum' },
    auswahl('grundlage', 'Grundlage', [...GRUNDLAGEN, { wert: 'gerechnet', label: 'Gerechnet' }]),
    auswahl('bezahltMit', 'Bezahlt mit'),
    { key: 'waehrung', label: 'Währung', typ: 'text' },
    { key: 'betragWaehrung', label: 'Betrag in der Währung', typ: 'zahl' },
    { key: 'ortText', label: 'Ort (Text)', typ: 'text' },
    auswahl('komponenteId', 'Komponente'),
    auswahl('aktivitaetId', 'Aktivität'),
    auswahl('vorgangId', 'Vorgang in der Werkstatt'),
    auswahl('ortId', 'Ort'),
    auswahl('besuchId', 'Besuch'),
    auswahl('abschnittId', 'Tag der Reise'),
    { key: 'notiz', label: 'Notiz', typ: 'text' },
    ausgeblendetFeld(),
  ];
}

/** The cost master data of a vehicle; all are optional. */
export function stammFelder(): Feld[] {
  // The three comparison fields feed vergleich in the evaluation. If the daily price is left
  // empty, that comparison is dropped and the other figures remain.
  return [
    {
      ...betrag('fahrzeugwert', 'Wert des Fahrzeugs'),
      hilfe: 'Was das Fahrzeug heute wert ist, ungefähr genügt.',
    },
    {
      key: 'wertDatum',
      label: 'Stand des Werts',
      typ: 'datum',
      hilfe: 'Ohne Angabe gilt heute. Einmal im Jahr fragt die App, ob der Wert noch stimmt.',
    },
    {
      key: 'wertverlustProzent',
      label: 'Wertverlust pro Jahr',
      typ: 'zahl',
      einheit: '%',
      min: 0,
      max: 100,
      hilfe:
        'Prozent vom Wert pro Jahr. Bei Wohnmobilen, Booten und Oldtimern ist er oft sehr klein oder null. Ohne Angabe rechnet die App ohne Wertveränderung.',
    },
    {
      key: 'vergleichBezeichnung',
      label: 'Womit wird verglichen?',
      typ: 'text',
      hilfe:
        'Zum Beispiel „Wohnmobil für 4 Personen bei einer Mietstation“ oder „Motoryacht im Charter“',
    },
    {
      key: 'vergleichPreisTag',
      label: 'Was kostet es pro Tag, es zu mieten oder zu chartern?',
      typ: 'zahl',
      einheit: '€ pro Tag',
      hilfe: 'Ein Fahrzeug der gleichen Klasse. Damit vergleicht die App deine Kosten.',
    },
    grundlageFeld('vergleichGrundlage', 'Woher stammt der Preis?'),
  ];
}

export function ausgeblendetFeld(): Feld {
  // zaehltMit tests this key for exactly 'ja'; with any other value, or none, the post counts.
  return auswahl('ausgeblendet', 'Ausgeblendet', JA_NEIN);
}

/** The options are copies: no caller can change the tables through a descriptor. */
export function auswahl(key: string, label: string, optionen: readonly Wahl[] = []): Feld {
  // Copies wert and label only, so further properties of a table row, such as the group of a cost
  // kind, do not reach the field.
  return {
    key,
    label,
    typ: 'auswahl',
    optionen: optionen.map((option) => ({ wert: option.wert, label: option.label })),
  };
}

/**
 * For a recurring post imJahr counts whole months, so an end on the first of March still includes
 * March. Without an end the post runs through December of every year from its start on. A one-off
 * post ignores the end.
 */
function laufzeitFelder(): Feld[] {
  return [
    auswahl('rhythmus', 'Wie oft wird er fällig?', RHYTHMEN),
    {
      key: 'datum',
      label: 'Datum',
      typ: 'datum',
      hilfe: 'Bei einer Einmalzahlung der Tag der Zahlung, bei wiederkehrenden Kosten der Beginn.',
    },
    {
      key: 'bis',
      label: 'Bis (freiwillig)',
      typ: 'datum',
      hilfe: 'Nur bei wiederkehrenden Kosten. Ohne Angabe läuft der Betrag weiter.',
    },
  ];
}

/**
 * No rhythm is asked here, and istEinmalig takes a post without one as a single payment.
 */
function zahlungstagFeld(): Feld {
  return {
    key: 'datum',
    label: 'Datum der Zahlung',
    typ: 'datum',
    hilfe: 'Auch ein Datum in der Zukunft ist möglich, zum Beispiel für geplante Kosten.',
  };
}

function grundlageFeld(key: string, label: string): Feld {
  // Offers the plain GRUNDLAGEN, without the computed one. The spread comes first, then
  // darstellung is set on the new object.
  return { ...auswahl(key, label, GRUNDLAGEN), darstellung: 'wahl' };
}

/**
 * Sets no lower or upper limit. An amount of 0 or less gets no share from imJahr, and
 * keinAnteilGrund supplies the reason.
 */
function betrag(key: string, label: string): Feld {
  return { key, label, typ: 'zahl', einheit: '€' };
}
