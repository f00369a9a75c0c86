/*
 * Supplies the fields of the activity form, and some single fields that the immediate start uses
 * as well. aktivitaetGruppen() puts the groups together from the loaded context, the values now in
 * the form and the stored values of an existing activity. The values in the form steer what
 * depends on the chosen vehicle, while the stored ones keep earlier choices in view and decide
 * which fields appear. Fixed fields are constants at the end, and those with choices from the
 * context are copied and completed on use.
 */
import { auswahl, type Feld } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import { alsWahl, sichtbareOptionen } from '../../../orte/regeln/namen.ts';
import {
  MAX_ZWISCHENZIELE,
  maxZwischenziele,
  zwischenzielGrenzeText,
} from '../../../routen/regeln/routen/zwischenziele.ts';
import type { AktivitaetWerte } from '../../regeln/aktivitaet.ts';
import { verantwortlichenName } from '../../regeln/aktivitaeten/index.ts';
import { aktivitaetsartOptionen, fahrzeugIn } from '../../regeln/arten.ts';
import {
  type Aktivitaetskontext,
  fahrzeugOptionen,
  planOrtOptionen,
  weltVon,
} from '../../regeln/eingabe.ts';

/**
 * Shared with the immediate start, so the wording has to suit both forms.
 */
export const NUR_PASSENDE_ARTEN =
  'Es stehen nur Arten zur Wahl, die zum Fahrzeug passen. Die Zuordnung änderst du unter Arten von Aktivitäten.';

/** The fields of the form for the values as they stand; a new activity has none from `bisher`. */
export function aktivitaetGruppen(
  ctx: Aktivitaetskontext,
  werte: Rohwerte,
  bisher: AktivitaetWerte | null,
): Feldgruppe[] {
  // Taken from the form, not from bisher: after another vehicle is picked, kinds and the word for
  // the responsible person must follow the new choice.
  const { fahrzeugId } = werte;
  const verantwortlich = {
    ...verantwortlichFeld(ctx, fahrzeugId),
    hilfe:
      'Zu jedem Zeitpunkt ist genau eine Person verantwortlich. Stellvertreter fügst du danach hinzu.',
  };
  // The order matters beyond looks: the form for changes inserts its question about the crew at
  // position 2, counting on name and period to come first. The responsible person is asked for
  // just once, when the activity is created.
  return [
    { felder: [NAME, artFeld(ctx, fahrzeugId, bisher), fahrzeugFeld(ctx)] },
    { titel: 'Zeitraum', felder: ZEITRAUM },
    ...(bisher ? [] : [{ titel: 'Verantwortlich', felder: [verantwortlich] }]),
    { titel: 'Reiseplan (freiwillig)', ...reiseplan(ctx, bisher) },
    { titel: 'Weiteres', felder: weiteres(ctx, bisher) },
  ];
}

export function fahrzeugFeld(ctx: Aktivitaetskontext): Feld {
  return auswahl('fahrzeugId', 'Fahrzeug', fahrzeugOptionen(ctx));
}

/** A vehicle that is given away, or not on this device, leaves its field empty. */
export function waehlbaresFahrzeug(ctx: Aktivitaetskontext, fahrzeugId: string): string {
  // The empty string is also what the immediate start relies on: being falsy, it lets the fallback
  // there choose a vehicle.
  return fahrzeugIn(ctx, fahrzeugId) ? fahrzeugId : '';
}

/**
 * The label is not fixed: it is the word for the responsible person in the world of the chosen
 * vehicle. A form using this field must redraw when fahrzeugId changes.
 */
export function verantwortlichFeld(ctx: Aktivitaetskontext, fahrzeugId: unknown): Feld {
  const wort = verantwortlichenName(weltVon(ctx, fahrzeugId));
  return auswahl('verantwortlichId', wort, ctx.personen.map(alsWahl));
}

function artFeld(
  ctx: Aktivitaetskontext,
  fahrzeugId: unknown,
  bisher: AktivitaetWerte | null,
): Feld {
  // Without a known vehicle the choice of kinds is not yet narrowed to it, so the hint asks for
  // the vehicle instead of claiming that the list fits.
  const hilfe = fahrzeugIn(ctx, fahrzeugId)
    ? NUR_PASSENDE_ARTEN
    : 'Wähle auch das Fahrzeug: Dann stehen nur Arten zur Wahl, die zum Fahrzeug passen.';
  return auswahl('artId', 'Art', aktivitaetsartOptionen(ctx, fahrzeugId, bisher?.artId), hilfe);
}

function reiseplan(ctx: Aktivitaetskontext, bisher: AktivitaetWerte | null): Feldgruppe {
  // Places already stored in the plan are handed over along with the context. A plan with start,
  // destination and three stops gives five ids, and a new activity gives none.
  const gewaehlt = bisher ? [bisher.startOrtId, bisher.zielOrtId, ...bisher.zwischenzielIds] : [];
  const optionen = planOrtOptionen(ctx, gewaehlt);
  // Three empty choices would be of no help, so the group then consists of a hint alone that says
  // where to create places.
  if (optionen.length === 0) {
    return {
      hinweis:
        'Es gibt noch keinen Ort. Lege unter Stammdaten › Orte zum Beispiel deinen Heimathafen und dein Ziel an, dann kannst du hier Start, Ziel und Zwischenziele wählen.',
      felder: [],
    };
  }
  // The three fields share one list of choices. Nothing here keeps the same place from being
  // picked twice.
  return {
    hinweis:
      'Start, Ziel und Zwischenziele sind Orte aus deiner Orte-Liste. Bei einer Ankunft zeigt die App, ob es dein geplantes Ziel war. Route, Fahrzeit und Ankunftszeit findest du auf der Seite „Route und Wetter“ der Aktivität.',
    felder: [
      { ...auswahl('startOrtId', 'Start', optionen), leerText: '– keiner –' },
      { ...auswahl('zielOrtId', 'Ziel', optionen), leerText: '– keines –' },
      { ...ZWISCHENZIELE, optionen },
    ],
  };
}

/**
 * The area stored so far goes into sichtbareOptionen() with the list, and the hint depends on
 * whether any choice results.
 */
function weiteres(ctx: Aktivitaetskontext, bisher: AktivitaetWerte | null): Feld[] {
  const gebiete = sichtbareOptionen(ctx.gebiete, [bisher?.gebietId]);
  const hilfe =
    gebiete.length > 0
      ? 'Freiwillig. Die Regeln des Gebiets gelten bei der Prüfung. Gebiete und Regeln legst du unter Stammdaten › Gebiete an.'
      : 'Freiwillig. Es gibt noch kein Gebiet. Lege unter Stammdaten › Gebiete eines an, damit die App seine Regeln prüfen kann.';
  // The free text for the area shows when the stored value has one. As it looks at bisher and not
  // at the form, the field does not vanish while the user is emptying it. Animals are offered once
  // there is at least one in the context.
  return [
    { ...auswahl('gebietId', 'Gebiet', gebiete, hilfe), leerText: '– keines –' },
    ...(bisher?.gebiet ? [GEBIET_ALS_TEXT] : []),
    ...GEPLANT,
    ...(ctx.tiere.length > 0 ? [{ ...TIERE, optionen: ctx.tiere.map(alsWahl) }] : []),
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

const NAME: Feld = {
  key: 'bezeichnung',
  label: 'Name',
  typ: 'text',
  hilfe: 'Zum Beispiel „Sommertörn Kroatien“',
};

/**
 * The keys vonDatum and bisDatum are read elsewhere too: the limit for intermediate stops depends
 * on both, and the shift of the crew on vonDatum. Renaming one means changing those places as
 * well.
 */
const ZEITRAUM: readonly Feld[] = [
  { key: 'vonDatum', label: 'Von (Datum)', typ: 'datum' },
  {
    key: 'vonZeit',
    label: 'Von (Uhrzeit)',
    typ: 'zeit',
    hilfe: 'Freiwillig. Ohne Uhrzeit gilt der Tagesbeginn.',
  },
  { key: 'bisDatum', label: 'Bis (Datum)', typ: 'datum' },
  {
    key: 'bisZeit',
    label: 'Bis (Uhrzeit)',
    typ: 'zeit',
    hilfe: 'Freiwillig. Ohne Uhrzeit gilt das Tagesende.',
  },
];

const ZWISCHENZIELE: Feld = {
  key: 'zwischenzielIds',
  label: 'Zwischenziele (in der Reihenfolge der Fahrt)',
  typ: 'reihenfolge',
  hilfe: `Die Reihenfolge hier ist die Reihenfolge der Planung: Zwischenziel 1 wird zuerst angefahren. Mit „Hoch“ und „Runter“ änderst du sie. Erlaubt sind so viele Zwischenziele, wie die Aktivität Tage hat (von Datum bis Datum), höchstens ${MAX_ZWISCHENZIELE}. Die Zwischenziele brauchen eine Position (zum Beispiel Bozen statt „Südtirol“).`,
  // The limit is a function because it follows the dates in the form: a longer period can allow
  // more stops without the field being built anew.
  maxFn: ({ vonDatum, bisDatum }) => maxZwischenziele(vonDatum, bisDatum),
  // The text may be absent for a combination of number and dates, and an empty string then takes
  // its place.
  maxText: (anzahl, { vonDatum, bisDatum }) =>
    zwischenzielGrenzeText(anzahl, vonDatum, bisDatum) ?? '',
};

const GEBIET_ALS_TEXT: Feld = {
  key: 'gebiet',
  label: 'Gebiet als Text (aus einer früheren Version)',
  typ: 'text',
  hilfe: 'Der Text wird nicht geprüft. Wähle oben ein Gebiet aus der Liste und leere dieses Feld.',
};

/**
 * The units are those the head of the activity puts behind the stored numbers, so a change here
 * has to be made there too.
 */
const GEPLANT: readonly Feld[] = [
  {
    key: 'geplanteStrecke',
    label: 'Geplante Strecke',
    typ: 'zahl',
    einheit: 'km',
    hilfe: 'Freiwillig. Damit rechnet die App Zähler-Fristen bis zum Ende.',
  },
  {
    key: 'geplanteStunden',
    label: 'Geplante Betriebsstunden',
    typ: 'zahl',
    einheit: 'h',
    hilfe: 'Freiwillig, für Fristen nach Betriebsstunden.',
  },
];

/**
 * Has no choices of its own. weiteres() adds them to a copy, so this constant stays the same
 * between forms.
 */
const TIERE: Feld = { key: 'tierIds', label: 'Mitreisende Tiere', typ: 'mehrfach' };
