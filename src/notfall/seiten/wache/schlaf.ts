/**
 * In a browser a watch sees the vehicle only while its page is to be seen. Nobody may take a night for
 * guarded in which the screen was dark.
 */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import * as Bildschirm from '../../../kern/seiten/geraet/bildschirm.ts';
import { type Textzeile, wache, wacheNutzbar, wacheTextZeigen } from './stand.ts';
import { uhrzeit } from './texte.ts';

/** Whoever looks something up elsewhere for a moment misses nothing: no vehicle is gone by then. */
const KURZ_MS = 60_000;
const OHNE_SPERRE =
  'Achtung: Dieses Gerät kann den Bildschirm nicht selbst anlassen. Stelle die Bildschirmsperre aus, sonst schläft die Wache mit ein.';

let verborgen: { readonly seit: number; readonly ms: number } | null = null;

export function schlafBeobachten(): void {
  if (!Huelle.istHuelle()) document.addEventListener('visibilitychange', sichtbarkeitAnders);
}

/** While the device has not answered yet, what was told before goes on standing. */
export function bildschirmPruefen(): void {
  if (Huelle.istHuelle()) return;
  const status = Bildschirm.status();
  if (status === 'wach') zeigen('waechter', '');
  if (status === 'abgelehnt' || status === 'nicht-moeglich') zeigen('waechter', OHNE_SPERRE);
}

function sichtbarkeitAnders(): void {
  const jetzt = Date.now();
  const vorher = verborgen;
  const { dok } = wache;
  verborgen = document.hidden && dok && wacheNutzbar() ? { seit: dok.seit, ms: jetzt } : null;
  if (document.hidden || !vorher || vorher.seit !== dok?.seit || jetzt - vorher.ms < KURZ_MS)
    return;
  zeigen(
    'schlaf',
    `Achtung: Von ${uhrzeit(vorher.ms)} bis ${uhrzeit(jetzt)} Uhr hat die Wache geschlafen, weil der Bildschirm aus oder Drovalin nicht zu sehen war.`,
  );
}

/** Read out once, and not again with every fix. */
function zeigen(zeile: Textzeile, text: string): void {
  if (wache.texte[zeile] !== text) wacheTextZeigen(zeile, text);
}
