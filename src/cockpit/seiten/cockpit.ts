/** The full-screen page from which the logbook of a running activity is written. */

import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { beiNeuem } from '../../kern/seiten/ablauf/zyklus.ts';
import { gpsStarten } from '../../kern/seiten/geraet/position.ts';
import { bildschirmAn } from '../../kern/seiten/geraet/wachhalten.ts';
import { h } from '../../kern/seiten/h.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { vollbildSeite } from '../../kern/seiten/vollbildSeite.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { fahrtenAus } from '../../logbuch/regeln/reisezeit.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import { frageOffen } from '../regeln/cockpitWechsel/index.ts';
import { fahrtAutoPlanen, fahrtTagePlanen, wetterAutoPlanen } from './automatik.ts';
import { bedienung, cockpitTaten } from './bedienung.ts';
import { blaetterer } from './blaettern.ts';
import { infoSeite } from './info.ts';
import { kartenBauen } from './karten/index.ts';
import { mitLuecken } from './karten/luecken.ts';
import { knoepfeSeite, tastenzahl } from './knoepfe.ts';
import { fussleisteBauen, kopfBauen, titelBauen } from './kopf.ts';
import type { Cockpitdaten } from './laden.ts';
import { mehrSeite } from './mehr/index.ts';
import { cockpitMelden, meldungenBauen } from './meldung.ts';
import { cockpitNeuZeichnen, fingerBeachten, tippAbwarten } from './neuZeichnen.ts';
import { stelleMerken } from './stelle.ts';
import { tageswechselPlanen } from './tageswechsel.ts';
import { zielVeraltet } from './unterwegs.ts';
import { cockpitWechselAufbauen } from './wechsel/index.ts';
import { wetterMeldung } from './wetter.ts';

/** Whether the cockpit takes the place of the activity's page. It has no address of its own. */
export function cockpitGewaehlt(a: AktivitaetGeladen): boolean {
  const reiter = reiterWahl.get(a.aktivitaet.id);
  const gewollt = reiter ? reiter === 'cockpit' : a.status === 'laeuft';
  return gewollt && dauertAn(a, daten().heute());
}

/**
 * In the night after the last day whoever has noted neither a departure nor an arrival may still be out:
 * the cockpit asks him, and has the alarm.
 */
export async function vielleichtUnterwegs(
  a: AktivitaetGeladen,
  ereignisse: Promise<readonly Ereignisstand[]>,
): Promise<boolean> {
  const ungewiss = a.status === 'vorbei' && !reiterWahl.has(a.aktivitaet.id);
  if (!ungewiss || !dauertAn(a, daten().heute())) return false;
  const arten = await daten().ereignisartenListe();
  return fahrtenAus(await ereignisse, arten, a.fahrzeug.welt).length === 0;
}

export async function cockpitVollbild(c: Cockpitdaten): Promise<void> {
  gpsStarten();
  bildschirmAn();
  const taten = cockpitTaten();
  await tippAbwarten();
  // What the tap has begun ends with a build of its own, which knows more than this one.
  if (cockpitTaten() !== taten) return;
  const b = bedienung(c.a);
  const meldungen = meldungenBauen();
  const karten = kartenBauen(c, b);
  const inhalte = [infoSeite(c), knoepfeSeite(c, b), mehrSeite(c, b)];
  const seiten = blaetterer(inhalte, () => wechsel.verbergen());
  const wechsel = cockpitWechselAufbauen(c, seiten, () => b.arbeitet() || frageOffen(karten));
  const cockpit = h(
    'main',
    { class: 'cockpit' },
    stumm(kopfBauen(c)),
    h('div', { class: 'cockpit-band' }, stumm(titelBauen(c)), meldungen),
    stumm(h('div', { class: 'cockpit-karten' }, mitLuecken(karten))),
    stumm(h('div', { class: 'cockpit-mitte' }, seiten.seitenEl, wechsel.flaeche)),
    stumm(fussleisteBauen(c, seiten.punkteEl)),
  );
  cockpit.style.setProperty('--tasten', String(tastenzahl(cockpit)));

  const anDieStelle = stelleMerken();
  vollbildSeite(c.a.aktuell.werte.bezeichnung, cockpit);
  seiten.starten();
  wechsel.starten(cockpit);
  anDieStelle();
  fingerBeachten(cockpit);
  tageswechselPlanen(c, meldungen);
  fahrtAutoPlanen(c, cockpit);
  fahrtTagePlanen(c.id, cockpit);
  wetterAutoPlanen(c, cockpit, (eintrag) => {
    // A new build would free the buttons in the midst of an action, which ends with one anyway.
    if (b.arbeitet()) return;
    cockpitMelden(wetterMeldung(eintrag, true));
    cockpitNeuZeichnen(c.id);
  });
  // Nor while an action is at work.
  beiNeuem(() => {
    zielVeraltet();
    return b.arbeitet() || cockpitNeuZeichnen(c.id);
  });
  b.nachholen(meldungen.querySelector('[data-art=absage]') !== null);
}

/** The host page is a live region. Of a new cockpit only the message is to be read out. */
function stumm(element: HTMLElement): HTMLElement {
  element.setAttribute('aria-live', 'off');
  return element;
}
