import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import { aenderungenUeberlegen } from '../../../kern/regeln/ueberlegen.ts';
import { alsText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { ZUSAMMEN } from '../../../kern/regeln/zusammen.ts';
import { runde } from '../../../kosten/regeln/geld.ts';
import { mengeLesen, mengeneinheit, preisLesen } from './eingabe.ts';
import { tankArtVon } from './tankereignis.ts';

/**
 * What the input does not name, or leaves as `gezeigt` had it, stays. A quantity of 0 makes the event
 * count no more. An amount that was quantity times price remains that; a typed one stays as typed.
 */
export function geaenderterTankvorgang(
  alt: Werte,
  roh: Rohwerte,
  dichte: number | null,
  gezeigt: Werte,
): Ergebnis<{ werte: Werte }> {
  const eingabe = mitEingabe(gezeigt, roh, dichte);
  if (!eingabe.ok) return eingabe;
  const werte = aenderungenUeberlegen(alt, gezeigt, eingabe.werte, ZUSAMMEN.ereignis);
  const betrag = alt['betrag'] === gerechneterBetrag(alt) ? gerechneterBetrag(werte) : null;
  return { ok: true, werte: betrag === null ? werte : { ...werte, betrag } };
}

/** Quantity times price, to the cent; nothing without one of them. */
export function gerechneterBetrag(werte: Rohwerte): number | null {
  const [menge, preis] = [zahlOderNull(werte['menge']), zahlOderNull(werte['literpreis'])];
  return menge === null || preis === null ? null : runde(menge * preis);
}

/** The amount that the cost post follows to; nothing where it stays, as one does that was typed. */
export function neuerKostenbetrag(bisher: unknown, alt: Werte, neu: Werte): number | null {
  const folgt = alt['menge'] === 0 || gerechneterBetrag(alt) === bisher;
  const gerechnet = folgt ? gerechneterBetrag(neu) : null;
  const betrag = neu['menge'] === 0 ? 0 : gerechnet;
  return betrag === bisher ? null : betrag;
}

function mitEingabe(alt: Werte, roh: Rohwerte, dichte: number | null): Ergebnis<{ werte: Werte }> {
  const einheit = mengeneinheit(roh['mengeEinheit']);
  const { voll } = roh;
  const werte: Werte = {
    ...alt,
    voll: voll === 'ja' || voll === 'nein' ? voll : alt['voll'] || 'nein',
  };
  const fehler: Meldungen = {};
  if (alsText(roh['menge']) !== '') {
    const gelesen = mengeLesen(roh['menge'], einheit, dichte);
    if (gelesen.ok)
      Object.assign(werte, { menge: gelesen.menge, mengeEingabe: gelesen.mengeEingabe });
    else Object.assign(fehler, gelesen.fehler);
  } else if (tankArtVon(alt) === 'auf' && zahlOderNull(alt['menge']) === null) {
    fehler['menge'] = 'Bitte die Menge eingeben, bei 0 zählt der Vorgang nicht.';
  }
  if (alsText(roh['literpreis']) !== '') {
    const preis = preisLesen(roh['literpreis'], einheit, dichte);
    if (preis.ok)
      Object.assign(werte, { literpreis: preis.literpreis, preisEingabe: preis.preisEingabe });
    else Object.assign(fehler, preis.fehler);
  } else if (roh['literpreis'] !== undefined) {
    werte['literpreis'] = null;
    delete werte['preisEingabe'];
  }
  return hatMeldung(fehler) ? absage(fehler) : { ok: true, werte };
}
