/** What a map takes from the position watch. */
import type { Weg } from '../../../karte/regeln/weg.ts';
import {
  type FrischePosition,
  frischePosition,
  gpsStatus,
} from '../../../kern/seiten/geraet/position.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { gpsWeg } from './aufzeichnung.ts';

interface Kartenansicht {
  position(position: FrischePosition | null): void;
  wegNeu(weg: Weg): void;
}

const WEG_ZEICHNEN_MS = 15_000;

/** The mark follows every fix; the way is costly to draw and follows only now and then. */
export function kartenHorcher(karte: Kartenansicht, aktivitaetId: string): () => void {
  let punkte = gpsWeg.von(aktivitaetId)?.punkte.length ?? 0;
  let gezeichnetMs = 0;
  return () => {
    karte.position(frischePosition());
    const weg = gpsWeg.von(aktivitaetId);
    if (!weg || weg.punkte.length === punkte || jetztMs() - gezeichnetMs < WEG_ZEICHNEN_MS) return;
    punkte = weg.punkte.length;
    gezeichnetMs = jetztMs();
    karte.wegNeu(weg);
  };
}

/** What a map says while it has no position. */
export function gpsTextKurz(): string {
  const folge = 'Die Karte zeigt Route und Punkte, aber nicht deine Position.';
  if (gpsStatus === 'verweigert') return `GPS nicht erlaubt. ${folge}`;
  return gpsStatus === 'fehlt' ? `Kein GPS auf diesem Gerät. ${folge}` : 'Position wird gesucht …';
}
