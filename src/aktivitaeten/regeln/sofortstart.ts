/*
 * Checks the answers of a quick start against the known vehicles, persons and kinds, and builds
 * from them the input of an activity together with its crew. `sofortstartAus` gathers the messages
 * for all fields before it refuses, so that they can be shown together. It stores nothing: the
 * caller gets either the refusal or the finished values.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsListe, alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { verantwortlichenName } from './aktivitaeten/vokabular.ts';
import { fahrzeugIn, giltFuer, heisst, VORGABE_ART } from './arten.ts';
import {
  type Aktivitaetskontext,
  fahrzeugFehlt,
  kenntPerson,
  personFehlt,
  weltVon,
} from './eingabe.ts';

export interface Sofortstart {
  /** The input of an ordinary activity that begins now. */
  readonly aktivitaet: Rohwerte;
  readonly mitglieder: readonly { readonly personId: string; readonly rolle: string }[];
}

/** Turns the few answers of somebody who just sets off into an activity and its crew. */
export function sofortstartAus(
  roh: Rohwerte,
  ctx: Aktivitaetskontext,
  jetzt: string,
): Ergebnis<Sofortstart> {
  const { fahrzeugId, verantwortlichId } = roh;
  const fahrzeug = fahrzeugIn(ctx, fahrzeugId);
  const mitglieder = mitgliederAus(roh);
  // A kind chosen by its identifier is found even when hidden, so that the message below can name
  // it. Without a choice only a visible default kind will do.
  const art = ctx.arten.find((eine) =>
    roh['artId']
      ? eine.objekt.id === roh['artId']
      : heisst(eine, VORGABE_ART) && !istAusgeblendet(eine),
  );
  const fehler: Meldungen = {};
  if (!fahrzeug) fehler['fahrzeugId'] = fahrzeugFehlt(ctx);
  if (!kenntPerson(ctx, verantwortlichId)) {
    const wort = fahrzeug && verantwortlichenName(weltVon(ctx, fahrzeugId));
    fehler['verantwortlichId'] = personFehlt(ctx, wort);
  }
  if (!mitglieder.every(({ personId }) => kenntPerson(ctx, personId))) {
    fehler['crewIds'] = 'Eine gewählte Person gibt es nicht (mehr).';
  }
  // A missing default kind belongs to no field the user filled in, so it is reported further down,
  // once the fields are in order.
  if (!art) {
    if (roh['artId']) fehler['artId'] = 'Bitte eine Art wählen.';
  } else if (istAusgeblendet(art)) {
    fehler['artId'] = `Die Art „${nameVon(art)}“ ist ausgeblendet. Wähle eine andere Art.`;
  } else if (fahrzeug && !giltFuer(art, fahrzeug.fahrzeug.art)) {
    fehler['artId'] =
      `Die Art „${nameVon(art)}“ gilt nicht für dieses Fahrzeug. Wähle eine passende Art.`;
  }
  if (!fahrzeug || hatMeldung(fehler)) return absage(fehler);
  if (!art) return absage({ allgemein: OHNE_VORGABE });
  // `jetzt` must have the form of '2026-07-01T09:30': the part before the T becomes the day, the
  // rest the time. Without an end date the activity ends on the same day.
  const [heute, zeit] = jetzt.split('T');
  const aktivitaet = {
    bezeichnung: `${nameVon(art)} ${nameVon(fahrzeug)} ${Hilfen.datum(heute)}`,
    artId: art.objekt.id,
    fahrzeugId,
    vonDatum: heute,
    vonZeit: zeit,
    bisDatum: alsText(roh['bisDatum']) || heute,
    verantwortlichId,
    notiz: 'Ohne Planung gestartet',
  };
  return { ok: true, aktivitaet, mitglieder };
}

const OHNE_VORGABE =
  'Die Art „Ausfahrt“ ist ausgeblendet oder fehlt. Blende sie unter „Arten von Aktivitäten“ wieder ein oder wähle eine andere Art.';

/** Who is named twice comes along once, in the higher role. */
function mitgliederAus(roh: Rohwerte): Sofortstart['mitglieder'] {
  // With A as deputy, A and B as crew and B responsible, only A remains, as 'stellvertreter': the
  // set drops the second A, and the filter drops B, who is already named in the activity.
  const stellvertreter = alsListe(roh['stellvertreterIds']).map(alsText);
  return [...new Set([...stellvertreter, ...alsListe(roh['crewIds']).map(alsText)])]
    .filter((personId) => personId !== '' && personId !== roh['verantwortlichId'])
    .map((personId) => ({
      personId,
      rolle: stellvertreter.includes(personId) ? 'stellvertreter' : 'crew',
    }));
}
