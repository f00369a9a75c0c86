/** Brings what the position watch measures into the arrival estimate. */

import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import type { EreignisGeladen, LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import * as Etappen from '../../routen/regeln/etappen/index.ts';
import { nurPosition, zeitMs } from '../../routen/regeln/routen/index.ts';
import { etaBlock } from '../../routen/seiten/etappen/ankunft.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { gpsFahrt } from './gps/aufzeichnung.ts';

/** Read once for the cockpit of an activity and a day, so that no fix waits for the store. */
let etaKtx: {
  readonly aktivitaetId: string;
  readonly tagId: string | null;
  readonly kontext: Etappen.EtaKontext | Etappen.KeinEtaKontext | null;
} | null = null;

export async function etaVorbereiten(lb: LogbuchGeladen, tagId: string | null): Promise<void> {
  const aktivitaetId = lb.aktivitaet.aktivitaet.id;
  if (etaKtx?.aktivitaetId === aktivitaetId && etaKtx.tagId === tagId) return;
  const kontext = await daten()
    .etaKontext(lb, tagId)
    .catch(() => null);
  etaKtx = { aktivitaetId, tagId, kontext };
}

/** Any page but that of the activity itself may change the goal, the route or the vehicle. */
export function etaVorSeite([art, , unterseite]: readonly string[]): void {
  if (art !== 'aktivitaet' || unterseite) etaKtx = null;
}

/** The arrival estimate of the open cockpit, or none. */
export function cockpitEta(): Fahrt.Ankunft | null {
  if (!etaKtx?.kontext?.ok) return null;
  return Etappen.etaAusKontext(etaKtx.kontext, etaLive(etaKtx.aktivitaetId), jetztMs());
}

export function etaLive(aktivitaetId: string): Etappen.Livewerte {
  const position = frischePosition();
  const stand = gpsFahrt.von(aktivitaetId);
  if (!stand || stand.abgeschlossen) return { unterwegs: false, position };
  const { gestartet, tagKmh, fahrendKmh, aktuellKmh } = Fahrt.werte(stand, jetztMs());
  return { unterwegs: gestartet, tagKmh, fahrendKmh, aktuellKmh, position };
}

/** The speed that is proposed for a route follows what is measured. */
export function tempoLiveHaken(): void {
  daten().tempoLive = etaLive;
}

/** For the goal that was chosen when casting off. A failure only leaves the block out. */
export async function ankunftNachAblegen(
  { ereignis, aktuell: { werte } }: EreignisGeladen,
  zielOrtId: string,
): Promise<Kind> {
  const { aktivitaetId, abschnittId } = ereignis;
  const optionen = {
    zielOrtId,
    vonPosition: nurPosition(werte),
    abfahrtMs: zeitMs(`${werte.datum}T${werte.zeit}`),
    live: etaLive(aktivitaetId),
  };
  return daten()
    .etaZumZiel(aktivitaetId, abschnittId, optionen)
    .then(etaBlock, () => null);
}
