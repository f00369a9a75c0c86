// The values that a borrower sends, as the owner's own forms would store them.
import { MAX_ORT, ORT_ZU_LANG } from '../../src/freigaben/regeln/erfassung.ts';
import type { Pruefung } from '../../src/kern/regeln/pruefung.ts';
import { aenderungenUeberlegen } from '../../src/kern/regeln/ueberlegen.ts';
import {
  alsListe,
  alsText,
  istTafel,
  nurText,
  type Rohwerte,
  type Werte,
} from '../../src/kern/regeln/werte.ts';
import { istDatum } from '../../src/kern/regeln/zeit.ts';
import { pruefeKomponente } from '../../src/komponenten/regeln/pruefung.ts';
import { nurTexte } from '../../src/komponenten/regeln/texte.ts';
import { MAX_STOFF, MAX_WEITERE } from '../../src/komponenten/regeln/versorgung/index.ts';
import { pruefeVorgang } from '../../src/werkstatt/regeln/vorgang/pruefung.ts';
import { Absage, ausMeldungen, fehlt, type Tafel } from '../ruf.ts';

/** Gives the values of a new state, from the one that the owner has. */
export type Neustand = (bisher: Tafel | null) => Werte;

/**
 * The borrower's device sends all values, and with them those that stood there before. Only what
 * differs comes from him: the owner may have changed the rest since.
 */
export function neuerStand(
  eintrag: Tafel,
  pruefen: (roh: Rohwerte) => Pruefung,
  zusammen: readonly (readonly string[])[] = [],
): Neustand {
  const { werte, davor } = eintrag;
  if (!istTafel(werte)) throw fehlt('werte');
  const { ok, werte: neu, fehler } = pruefen(werte);
  if (!ok) throw ausMeldungen(fehler);
  // An imported state may be one that no form would take.
  const gezeigt = istTafel(davor) ? pruefen(davor).werte : null;
  return (bisher) => {
    const heutige = bisher?.['werte'];
    if (!istTafel(heutige)) return neu;
    // An older version of the application, as on a device that was away, doesn't say it.
    if (!gezeigt) return { ...(heutige as Werte), ...neu };
    return aenderungenUeberlegen(heutige as Werte, gezeigt, neu, zusammen);
  };
}

export function vorgangswerte(roh: Rohwerte, heute: string): Pruefung {
  const art = roh['art'] === 'arbeit' ? 'arbeit' : 'stoerung';
  const geprueft = pruefeVorgang(roh, art, heute);
  const erledigtAm = alsText(roh['erledigtAm']);
  const erledigt = roh['status'] === 'erledigt' && istDatum(erledigtAm);
  const werte = {
    ...geprueft.werte,
    ...{ art, adresseId: null, erledigtNotiz: null },
    ...{ status: erledigt ? 'erledigt' : 'offen', erledigtAm: erledigt ? erledigtAm : null },
  };
  return { ...geprueft, werte };
}

/** With what it runs on. How full a tank is stays on each side: the borrower pays his fuel himself. */
export function teilwerte(
  roh: Rohwerte,
  heute: string,
  istTank: (id: string) => boolean,
): Pruefung {
  const geprueft = pruefeKomponente(roh, Number(heute.slice(0, 4)));
  const versorgung = (zeile: Rohwerte): Werte => ({
    stoff: kurz(zeile['stoff']),
    quellen: nurTexte(zeile['quellen']).filter(istTank),
    ...(nurText(zeile['spannung']) && { spannung: kurz(zeile['spannung']) }),
  });
  const weitere = alsListe(roh['weitere']).filter(istTafel).slice(0, MAX_WEITERE);
  const werte = {
    ...{ ...geprueft.werte, verbraucher: kurz(roh['verbraucher']), ...versorgung(roh) },
    ...(weitere.length > 0 && {
      weitere: weitere.map((zeile) => ({ id: kurz(zeile['id']), ...versorgung(zeile) })),
    }),
    ...(nurText(roh['verbrauchAus']) && { verbrauchAus: kurz(roh['verbrauchAus']) }),
  };
  return { ...geprueft, werte };
}

/** The place of a repair in words, as the borrower's own form takes it. */
export function ortstext(roh: unknown): string | null {
  const ort = alsText(roh);
  if (ort.length > MAX_ORT) throw new Absage(400, ORT_ZU_LANG, 'ortText');
  return ort || null;
}

function kurz(roh: unknown): string | null {
  return nurText(roh).slice(0, MAX_STOFF) || null;
}
