/** After an alarm the device tells where the vehicle goes, sealed for the account's own devices. */
import { gpsFix } from '../../../kern/seiten/geraet/position.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Wiederfinden from '../../regeln/wiederfinden/index.ts';
import { istHer, wache, wacheAktId, wacheNutzbar, wacheTextZeigen } from './stand.ts';
import { uhrzeit } from './texte.ts';

const ANFANG = 'Fahrzeug wiederfinden: ';
/** A fix that comes a little early counts, so that the messages keep their pace. */
const FRUEHESTENS_MS = Wiederfinden.ABSTAND_MS - 2000;

let gesendetMs = 0;
let timer: ReturnType<typeof setInterval> | null = null;

export function wacheMeldenStarten(beendet: () => void): void {
  if (wache.nativ) return;
  timer ??= setInterval(() => wacheMelden(beendet), Wiederfinden.ABSTAND_MS);
  wacheMelden(beendet);
}

export function wacheMeldenStoppen(): void {
  if (timer) clearInterval(timer);
  timer = null;
  gesendetMs = 0;
  wache.texte.lage = '';
}

async function wacheMelden(beendet: () => void): Promise<void> {
  const { dok } = wache;
  if (!wacheNutzbar() || !dok?.alarm) return wacheMeldenStoppen();
  // The shell's own service has taken over, and sends them by itself.
  if (wache.nativ || !gpsFix || !istHer(gesendetMs, FRUEHESTENS_MS)) return;
  gesendetMs = Date.now();
  const { zeitMs } = dok.alarm;
  const paket = Wiederfinden.paket(dok, wacheAktId() ?? '', dok.spur ?? [], gpsFix);
  const antwort = await daten().wachePositionSenden(paket, zeitMs);
  if (!wacheNutzbar() || wache.dok?.alarm?.zeitMs !== zeitMs) return;
  if (antwort.ok && antwort.beendet) return beendet();
  const text = antwort.ok ? `Position gesendet, ${uhrzeit(Date.now())} Uhr.` : antwort.fehler;
  wacheTextZeigen('lage', ANFANG + text);
}
