/*
 * Turns the values of the visit form into the field groups it shows. `besuchGruppen` looks up the
 * chosen place and picks either the groups of a known place or those of a new one, then adds
 * equipment, shore power, costs and time. The functions keep no state and change no values; they
 * are meant to be called again whenever a value that decides about fields has changed. Equipment
 * and site fields are shared with the form that changes a visit.
 */
import { auswahl, type Feld, type Wahl } from '../../../kern/regeln/feld.ts';
import type { Objekt, Stand } from '../../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Feldgruppe, Formularzustand } from '../../../kern/seiten/formular/index.ts';
import { GRUNDLAGEN } from '../../../kosten/regeln/kosten/index.ts';
import { WAEHRUNGEN } from '../../../kosten/regeln/reisekasse/index.ts';
import { entfernungText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Besuchskontext, EreignisKurz } from '../../daten/besuche/ankunft.ts';
import { fremdwaehrung } from '../../regeln/besuch/kostenzeilen.ts';
import { sichtbareOptionen } from '../../regeln/namen.ts';
import * as Orte from '../../regeln/orte/index.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import { type Ortstand, positionVon, standVon } from '../../regeln/saetze.ts';
import { NOTIZ, preisText, WANN, wannText } from './bausteine.ts';
import { wegZumKurs } from './kurs.ts';
import { landstromGruppe } from './landstrom.ts';

/** What the form offers for the costs of a trip. */
export interface Kostenwahl {
  readonly aktivitaetId: string;
  /** The currencies whose rate the kitty of the trip knows. */
  readonly mitKurs: readonly string[];
  /**
   * The kinds a cost line can have; a missing one is typed into the line itself.
   */
  readonly arten: readonly Wahl[];
  /**
   * The means of payment to choose from, next to a text field for a new one.
   */
  readonly mittel: readonly Wahl[];
}

/** The groups of the form that records a visit, for its values as they stand. */
export function besuchGruppen(
  zustand: Formularzustand,
  kontext: Besuchskontext,
  kosten: Kostenwahl,
): Feldgruppe[] {
  // No match, as with the empty value for a new place, leads to the groups of a new place and
  // leaves the costs without a last price.
  const ort = standVon(kontext.orte, zustand.werte['ortId']);
  return [
    ...(ort ? bekannterOrt(ort, kontext) : neuerOrt(kontext)),
    {
      titel: 'Ausstattung',
      hinweis:
        'Die Angaben gelten auch für den Ort selbst, damit du sie beim nächsten Mal schon siehst.',
      felder: ausstattungFelder('Was gibt es dort?'),
    },
    landstromGruppe(zustand, true),
    ...kostenGruppen(zustand.werte, ort && kontext.preise.get(ort.objekt.id), kosten),
    { titel: 'Wann und Notiz', felder: [...WANN, NOTIZ] },
  ];
}

/** For a visit that is entered by hand: the arrival tells where and when it was. */
export function ankunftGruppe(ankuenfte: readonly EreignisKurz[]): Feldgruppe[] {
  // Without arrivals there is nothing to choose, so the whole group is left out rather than shown
  // empty.
  if (ankuenfte.length === 0) return [];
  // What remains after taking out id and names is handed to `wannText`. Empty parts are skipped,
  // so an arrival without a place name ends after its kind, with no stray comma.
  const optionen = ankuenfte.map(({ id, artName, ortName, ...wann }) => ({
    wert: id,
    label: [wannText(wann), artName, ortName].filter(Boolean).join(', '),
  }));
  const hilfe = 'Von ihr kommen Ort, Position, Datum und Uhrzeit.';
  const ankunft = auswahl('ankunftId', 'Zu welcher Ankunft gehört der Besuch?', optionen, hilfe);
  // The empty choice stays possible, because a visit need not belong to an arrival.
  return [{ felder: [{ ...ankunft, leerText: '– zu keiner –' }] }];
}

/**
 * The two keys are the ones the form fills from the chosen place, so they must stay the same in
 * both.
 */
export function ausstattungFelder(label: string): Feld[] {
  return [
    { key: 'ausstattung', label, typ: 'mehrfach', optionen: Orte.AUSSTATTUNG },
    { key: 'ausstattungSonst', label: 'Weitere Ausstattung', typ: 'text' },
  ];
}

/** Nothing for a place without sites. The site that is chosen stays in the list when it is hidden. */
export function standortFeld(
  label: string,
  standorte: readonly Stand<Objekt>[],
  gewaehlt?: unknown,
): Feld[] {
  // The chosen value is passed along so that a hidden site already set on the visit does not
  // vanish from the list.
  const optionen = sichtbareOptionen(standorte, [gewaehlt]);
  return optionen.length > 0
    ? [{ key: 'standortId', label, typ: 'auswahl', leerText: '– keiner –', optionen }]
    : [];
}

function bekannterOrt(ort: Ortstand, kontext: Besuchskontext): Feldgruppe[] {
  const { id } = ort.objekt;
  const { vorschlag, plan } = kontext;
  // Said only while the selected place is the recognised one. After picking another place by hand
  // the sentence disappears, though the suggestion is still in the context.
  const erkannt =
    vorschlag?.ortId === id &&
    `Die App erkennt den Ort an der Position der Ankunft (${entfernungText(vorschlag.abstand)} entfernt).`;
  const hinweis = [erkannt, Reiseorte.planText(Reiseorte.planVergleich(plan, id))]
    .filter(Boolean)
    .join(' ');
  // Needs both: an arrival with a position and a place without one. A place that has its own
  // position gets no such hint.
  const merken =
    hatPosition(kontext) && !positionVon(ort.aktuell.werte)
      ? 'Der Ort hat noch keine Position. Die der Ankunft wird für ihn gemerkt.'
      : null;
  // The context holds sites of several places; only those of the chosen place may be offered.
  const standort = standortFeld(
    'Standort (freiwillig)',
    kontext.standorte.filter(({ objekt }) => objekt.ortId === id),
  );
  // Without sites there is a single group and room for one hint, so the note about the position
  // takes precedence over recognition and plan.
  if (standort.length === 0)
    return [{ hinweis: merken ?? hinweis, felder: [ortFeld(kontext, id)] }];
  return [
    { hinweis, felder: [ortFeld(kontext, id)] },
    { hinweis: merken, felder: standort },
  ];
}

/**
 * A new place cannot be part of the plan, so if the trip has a plan, the text for an unplanned
 * place is shown at once.
 */
function neuerOrt(kontext: Besuchskontext): Feldgruppe[] {
  return [
    {
      hinweis: Reiseorte.planVorhanden(kontext.plan) ? Reiseorte.planText('nein') : null,
      felder: [ortFeld(kontext)],
    },
    {
      titel: 'Neuer Ort',
      hinweis: hatPosition(kontext)
        ? 'Die Position der Ankunft ist eingetragen und wird für den Ort gemerkt.'
        : 'Ohne Position erkennt die App den Ort später nicht an der Ankunft. Du kannst sie am Ort nachtragen.',
      felder: [
        {
          key: 'neuerOrtName',
          label: 'Name des Ortes',
          typ: 'text',
          hilfe: 'Zum Beispiel „Stellplatz Bad Mergentheim“ oder „Hafen Rovinj“',
        },
        {
          key: 'neuerOrtArt',
          label: 'Art des Ortes',
          typ: 'auswahl',
          optionen: Orte.ORTARTEN,
          leerText: '– keine Angabe –',
        },
        { key: 'positionBreite', label: 'Breite (Dezimalgrad)', typ: 'text' },
        { key: 'positionLaenge', label: 'Länge (Dezimalgrad)', typ: 'text' },
      ],
    },
  ];
}

/**
 * Called without `gewaehlt` for a new place. For a known one its id keeps the place in the list
 * even if it is hidden.
 */
function ortFeld({ orte }: Besuchskontext, gewaehlt?: string): Feld {
  return {
    key: 'ortId',
    label: 'Ort',
    typ: 'auswahl',
    leerText: '– neuer Ort –',
    optionen: sichtbareOptionen(orte, [gewaehlt]),
  };
}

/**
 * Gives one group or two, depending on whether the amounts can be converted. The fields are the
 * same in both cases; only the hint about the missing rate comes between them.
 */
function kostenGruppen(
  werte: Rohwerte,
  preis: Reiseorte.Preis | null | undefined,
  { aktivitaetId, mitKurs, arten, mittel }: Kostenwahl,
): Feldgruppe[] {
  const fremd = fremdwaehrung(werte);
  // Ends with a space because the fixed sentence of the hint follows directly. A place without a
  // price, or no place, adds nothing.
  const zuletzt = preis ? `Zuletzt bezahlt: ${preisText(preis)}. ` : '';
  const betraege: Feld[] = [
    {
      key: 'zeilen',
      label: 'Was hat es gekostet?',
      typ: 'kostenzeilen',
      optionen: arten,
      einheit: fremd ?? '€',
      hilfe:
        'Zum Beispiel Liegegebühr, Stromzuschlag, Wasserzuschlag, Müllentsorgung, Kurtaxe. Eine Art, die es nicht gibt, legst du in der Zeile neu an.',
    },
    {
      key: 'waehrung',
      label: 'Währung',
      typ: 'auswahl',
      optionen: WAEHRUNGEN,
      leerText: '– Euro –',
      ...(fremd && {
        hilfe: `Die Beträge oben sind in ${fremd}. Die App rechnet sie mit dem Kurs deiner Kasse in Euro um.`,
      }),
    },
  ];
  const bezahlung: Feld[] = [
    {
      key: 'bezahltMit',
      label: 'Bezahlt mit (freiwillig)',
      typ: 'auswahl',
      optionen: mittel,
      leerText: '– keine Angabe –',
      hilfe: 'Bei „Bar“ wird der Betrag von der Kasse der Aktivität abgezogen.',
    },
    { key: 'neuesZahlungsmittel', label: 'Oder neues Zahlungsmittel anlegen', typ: 'text' },
    {
      key: 'grundlage',
      label: 'Woher stammen die Beträge?',
      typ: 'auswahl',
      darstellung: 'wahl',
      optionen: GRUNDLAGEN,
    },
  ];
  const gruppe = {
    titel: 'Kosten (freiwillig)',
    hinweis: `${zuletzt}Jede Zeile wird ein eigener Posten in der Kosten-Liste, als variable Kosten dieser Aktivität.`,
  };
  // Euro, where `fremd` is empty, needs no rate. With `CHF` chosen and `mitKurs` holding `CHF`,
  // one group is enough; with `mitKurs` empty, the way to the kitty appears right after the
  // currency field.
  if (!fremd || mitKurs.includes(fremd))
    return [{ ...gruppe, felder: [...betraege, ...bezahlung] }];
  const ohneKasse =
    'Hast du mit Karte bezahlt, wähle bei „Währung“ Euro und trage ein, was auf der Abrechnung steht.';
  return [
    { ...gruppe, felder: betraege },
    { hinweis: wegZumKurs(aktivitaetId, fremd, ohneKasse), felder: bezahlung },
  ];
}

/**
 * Compares with `null` rather than testing for truth, because a latitude or longitude of 0 is a
 * valid position.
 */
function hatPosition({ ereignis }: Besuchskontext): boolean {
  return ereignis !== null && ereignis.breite !== null && ereignis.laenge !== null;
}
