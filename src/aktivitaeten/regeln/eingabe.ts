/*
 * Checks the form of an activity against the vehicles, places and persons that can be chosen, and
 * provides the options and messages for it. The raw input first passes the general field check;
 * required fields, the period and the responsible person are then tested on top, all adding to one
 * set of messages. The input is accepted only if that set ends up without a message.
 */
import { artSicher, type Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { fahrzeugwahl } from '../../fahrzeuge/regeln/fahrzeugwahl.ts';
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld, Wahl } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { alsListe, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { alsWahl, sichtbareOptionen } from '../../orte/regeln/namen.ts';
import { zwischenzielGrenzeText } from '../../routen/regeln/routen/zwischenziele.ts';
import { aktivitaetWerte, ENDE_VOR_BEGINN } from './aktivitaet.ts';
import { type Artenkontext, fahrzeugIn } from './arten.ts';

/** What the forms of an activity choose from, each list by name. */
export interface Aktivitaetskontext extends Artenkontext {
  readonly tiere: readonly Stand<Objekt>[];
  readonly personen: readonly Stand<Objekt>[];
  readonly gebiete: readonly Stand<Objekt>[];
  readonly orte: readonly Stand<Objekt>[];
}

/** Only a new activity names who is responsible; afterwards that changes by a change of its own. */
export function pruefeAktivitaet(
  roh: Rohwerte,
  ctx: Aktivitaetskontext,
  neu: boolean,
  jahr: number,
): Pruefung {
  const { werte, fehler } = pruefeWerte(felder(roh, ctx), roh, jahr, {
    bezeichnungFehler:
      'Bitte einen Namen für die Aktivität eingeben, zum Beispiel „Sommertörn Kroatien“.',
  });
  for (const [key, meldung] of Object.entries(pflichtangaben(ctx))) {
    // `??=` keeps a message from the field check: a refused date is empty too, and its own message
    // says more than that it is missing.
    if (!werte[key]) fehler[key] ??= meldung;
  }
  // Runs after the required fields and overwrites a message under the same key. A missing end date
  // keeps its message, since the period check skips an empty end.
  Object.assign(fehler, zeitraumMeldungen(werte));
  // `verantwortlichId` is not among the fields, so it is read from the raw input. An unknown id is
  // refused just like a missing one.
  if (neu && !kenntPerson(ctx, roh['verantwortlichId'])) {
    fehler['verantwortlichId'] = personFehlt(ctx);
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

export function planOrtOptionen(ctx: Aktivitaetskontext, gewaehlt: readonly unknown[]): Wahl[] {
  return sichtbareOptionen(ctx.orte, gewaehlt);
}

export function fahrzeugOptionen({ fahrzeuge }: Pick<Artenkontext, 'fahrzeuge'>): Wahl[] {
  return fahrzeugwahl(fahrzeuge);
}

/**
 * Null when the vehicle is not in the context, be it unchosen or unknown; wording that depends on
 * the world then falls back to the neutral form.
 */
export function weltVon(ctx: Artenkontext, fahrzeugId: unknown): Welt | null {
  const stand = fahrzeugIn(ctx, fahrzeugId);
  return stand ? artSicher(stand.fahrzeug.art).welt : null;
}

export function kenntPerson({ personen }: Aktivitaetskontext, personId: unknown): boolean {
  return personen.some(({ objekt }) => objekt.id === personId);
}

export function fahrzeugFehlt({ fahrzeuge }: Aktivitaetskontext): string {
  return fahrzeuge.length > 0
    ? 'Bitte das Fahrzeug wählen.'
    : 'Es gibt noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.';
}

/**
 * `wort` fits the sentence to another role; without any person the advice is to create one, since
 * there is nothing to choose.
 */
export function personFehlt({ personen }: Aktivitaetskontext, wort = 'verantwortlich'): string {
  return personen.length > 0
    ? `Bitte wählen, wer ${wort} ist.`
    : 'Es gibt noch keine Person. Lege zuerst die Besatzung an.';
}

function felder(roh: Rohwerte, ctx: Aktivitaetskontext): Feld[] {
  // The places already entered are handed along from the raw input, before any check. Start,
  // destination and stops share this one list, so each place is judged against the same options.
  const orte = planOrtOptionen(ctx, [
    roh['startOrtId'],
    roh['zielOrtId'],
    ...alsListe(roh['zwischenzielIds']),
  ]);
  const angaben: Omit<Feld, 'label'>[] = [
    { key: 'artId', typ: 'auswahl', optionen: ctx.arten.map(alsWahl) },
    { key: 'fahrzeugId', typ: 'auswahl', optionen: fahrzeugOptionen(ctx) },
    { key: 'vonDatum', typ: 'datum' },
    { key: 'vonZeit', typ: 'zeit' },
    { key: 'bisDatum', typ: 'datum' },
    { key: 'bisZeit', typ: 'zeit' },
    { key: 'gebiet', typ: 'text' },
    { key: 'gebietId', typ: 'auswahl', optionen: ctx.gebiete.map(alsWahl) },
    { key: 'geplanteStrecke', typ: 'zahl', tausender: true },
    { key: 'geplanteStunden', typ: 'zahl', tausender: true },
    { key: 'startOrtId', typ: 'auswahl', optionen: orte },
    { key: 'zielOrtId', typ: 'auswahl', optionen: orte },
    { key: 'zwischenzielIds', typ: 'reihenfolge', optionen: orte },
    { key: 'tierIds', typ: 'mehrfach', optionen: ctx.tiere.map(alsWahl) },
    { key: 'notiz', typ: 'text' },
  ];
  // Completes the type `Feld`, which asks for a label; the key fills it.
  return angaben.map((feld) => ({ ...feld, label: feld.key }));
}

/**
 * The keys double as the list of required fields: adding one here makes that field mandatory.
 */
function pflichtangaben(ctx: Aktivitaetskontext): Meldungen {
  return {
    artId:
      ctx.arten.length > 0
        ? 'Bitte die Art der Aktivität wählen.'
        : 'Es gibt noch keine Art. Übernimm zuerst die Vorschläge oder lege eine Art an.',
    fahrzeugId: fahrzeugFehlt(ctx),
    vonDatum: 'Bitte das Datum angeben, an dem es losgeht.',
    bisDatum: 'Bitte das Datum angeben, an dem es endet.',
  };
}

/** A date or time that was refused is empty by now, and is compared with nothing. */
function zeitraumMeldungen(werte: Werte): Meldungen {
  const { vonDatum, vonZeit, bisDatum, bisZeit, zwischenzielIds } = aktivitaetWerte(werte);
  const fehler: Meldungen = {};
  if (bisDatum && bisDatum < vonDatum) fehler['bisDatum'] = ENDE_VOR_BEGINN;
  // Times matter only within one day and only if both are given. On the same date, 14:00 to 09:00
  // is refused and 14:00 to 14:00 passes; across midnight the dates alone decide.
  if (bisDatum && bisDatum === vonDatum && vonZeit && bisZeit && bisZeit < vonZeit) {
    fehler['bisZeit'] = 'Die Uhrzeit des Endes liegt vor der des Beginns.';
  }
  // The limit depends on the period as well as on the number of stops, so moving a date can make
  // an unchanged list too long.
  const zuViele = zwischenzielGrenzeText(zwischenzielIds.length, vonDatum, bisDatum);
  if (zuViele) fehler['zwischenzielIds'] = zuViele;
  return fehler;
}
