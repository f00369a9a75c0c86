import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import { aenderungenUeberlegen } from '../../../kern/regeln/ueberlegen.ts';
import type { Geladen } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { ZUSAMMEN } from '../../../kern/regeln/zusammen.ts';
import { runde } from '../../../kosten/regeln/geld.ts';
import { mengeLesen, mengeneinheit, preisLesen } from './eingabe.ts';
import { tankArtVon } from './tankereignis.ts';

/**
 * What the input does not name, or leaves as `gezeigt` had it, stays. A quantity of 0 makes the event
 * count no more; a swapped bottle has none of its own, and counts again with `tauschZaehlt`. An amount
 * that was quantity times price remains that; a typed one stays as typed.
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

/**
 * What the cost post follows to; nothing where it stays, as one does that was typed. Voided, it costs
 * nothing, and what was paid counts again when the event does.
 */
export function neueKosten({ aktuell, verlauf }: Geladen, alt: Werte, neu: Werte): Werte | null {
  const { betrag: bisher, waehrung } = aktuell.werte;
  if (neu['menge'] === 0) {
    return bisher === 0 ? null : { betrag: 0, ...(waehrung && { betragWaehrung: 0 }) };
  }
  const folgt = alt['menge'] === 0 || gerechneterBetrag(alt) === bisher;
  // The price is in euros, and tells nothing of what was paid in other money.
  const betrag = folgt && !waehrung ? gerechneterBetrag(neu) : null;
  if (betrag !== null) return betrag === bisher ? null : { betrag };
  const bezahlt = verlauf.find(({ eintrag }) => eintrag.werte['betrag'] !== 0);
  if (alt['menge'] !== 0 || bisher !== 0 || !bezahlt) return null;
  const { betrag: damals = null, betragWaehrung = null } = bezahlt.eintrag.werte;
  return { betrag: damals, betragWaehrung };
}

function mitEingabe(alt: Werte, roh: Rohwerte, dichte: number | null): Ergebnis<{ werte: Werte }> {
  const einheit = mengeneinheit(roh['mengeEinheit']);
  const { voll } = roh;
  const werte: Werte = {
    ...alt,
    voll: voll === 'ja' || voll === 'nein' ? voll : alt['voll'] || 'nein',
  };
  const fehler: Meldungen = {};
  if (roh['tauschZaehlt'] === 'ja' && tankArtVon(alt) === 'flasche') {
    delete werte['menge'];
    delete werte['mengeEingabe'];
  } else if (alsText(roh['menge']) !== '') {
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
