// Between the form and the flow: what the form starts with, what it sends, where refusals stand.
import { absage } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { zahlAlsEingabe } from '../../../kern/regeln/zahl.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Versorgung from '../../../komponenten/regeln/versorgung/index.ts';
import type { Ausgefuehrt } from '../../daten/baukasten/ablauf.ts';
import { vorbelegt } from '../../regeln/baukasten/aktion.ts';
import { type Angebot, einzigeId } from './angebot.ts';
import { einschaltkontext, fragengruppen, NEUER_ORT } from './fragen.ts';
import { tankwahl, tankwahlAngleichen } from './tankfragen.ts';

/** The answers that other fields depend on. */
export const BESTIMMENDE = [
  'zielOrtId',
  'verbraucher',
  'versorgungId',
  'stromQuelle',
  'vorgangId',
  'tankId',
  'mengeEinheit',
  'stoff',
];

/** A second visit shows what was answered before. */
export function startwerte({
  tagesziel,
  geladen,
  vorgaenge,
  kette,
  verbraucher,
  segelfragen,
}: Angebot): Rohwerte {
  const { werte } = geladen.aktuell;
  // A stored answer wins, then a sensible default: the only tank or operation, the day's goal.
  // Because of `||`, an empty string counts as unanswered too. Numbers become text as it would be
  // typed, and the sail answers are spread last and win.
  return {
    ...vorbelegt(werte),
    vorgangId: werte['entsorgungArt'] || einzigeId(vorgaenge),
    tankId: werte['tankId'] || einzigeId(kette.tanks),
    stoff: werte['kraftstoff'],
    mengeEinheit: 'l',
    menge: zahlAlsEingabe(werte['menge']),
    literpreis: zahlAlsEingabe(werte['literpreis']),
    voll: werte['voll'],
    ziel: werte['ziel'] || geladen.abschnitt?.aktuell.werte.nach,
    zielOrtId: werte.zielOrtId || tagesziel,
    einschraenkung: werte['einschraenkung'],
    frist: werte['frist'],
    verbraucher: werte['verbraucherId'] || einzigeId(verbraucher),
    ...segelfragen?.werte,
  };
}

export function nachAenderung(angebot: Angebot, key: string, werte: Record<string, unknown>): void {
  if (key === 'vorgangId' || key === 'tankId') tankwahlAngleichen(angebot, werte);
  // Supply and source belong to the consumer chosen before, so they are emptied and cannot be sent
  // for another one.
  if (key === 'verbraucher')
    Object.assign(werte, { versorgungId: '', stromQuelle: '', erzeugerId: '' });
  Versorgung.einschaltenNachAenderung(key, werte);
}

/** Only what the form shows: a quantity typed before a bottle was chosen must not be booked unseen. */
export function antwortenAus(angebot: Angebot, werte: Rohwerte): Rohwerte {
  // The fields are worked out anew from the values. If 0 was typed as quantity and a bottle swap
  // chosen afterwards, there is no field `menge` any more, and the 0 is left out.
  const gezeigt = Object.fromEntries(felder(angebot, werte).map(({ key }) => [key, werte[key]]));
  const kontext = einschaltkontext(angebot, werte);
  // Later entries win. The mark for a new place is no identifier and is emptied, the consumer is
  // passed on under the name the flow uses, and the units are added even where no field shows
  // them.
  return {
    ...gezeigt,
    ...(kontext && Versorgung.einschaltenAntwort(kontext, werte)),
    ...(gezeigt['zielOrtId'] === NEUER_ORT && { zielOrtId: '' }),
    verbraucherId: gezeigt['verbraucher'],
    mengeEinheit: tankwahl(angebot, werte).einheit,
    windEinheit: angebot.segelfragen?.werte['windEinheit'],
  };
}

export async function absenden(angebot: Angebot, werte: Rohwerte): Promise<Ausgefuehrt> {
  const { ereignis, aktuell } = angebot.geladen;
  const antworten = antwortenAus(angebot, werte);
  // Sends along the state of the event that was loaded with the page.
  const ergebnis = await daten().ereignisAblaufAusfuehren(ereignis.id, antworten, aktuell);
  if (ergebnis.ok) return ergebnis;
  // The flow names refusals by subject, the form by field. For a new place the name field is on
  // screen, so the refusal goes there; keys not listed here are kept as they are.
  const feldZu: Record<string, string> = {
    vorgang: 'vorgangId',
    tank: 'tankId',
    zielOrt: werte['zielOrtId'] === NEUER_ORT ? 'neuerOrtName' : 'zielOrtId',
  };
  const fehler = Object.entries(ergebnis.fehler).map(([key, text]) => [feldZu[key] ?? key, text]);
  return absage(Object.fromEntries(fehler));
}

function felder(angebot: Angebot, werte: Rohwerte) {
  return fragengruppen(angebot, werte).flatMap((gruppe) => gruppe.felder);
}
