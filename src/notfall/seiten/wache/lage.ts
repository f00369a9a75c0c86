/** How far the vehicle lies from its centre, true all night and not only when the page was opened. */
import { zeitpunkt } from '../../../kern/regeln/hilfen/index.ts';
import { gpsFrisch } from '../../../kern/regeln/ortung/position.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { gpsFix, gpsHorchen, gpsStatus } from '../../../kern/seiten/geraet/position.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wacheBild } from './bild.ts';
import { GPS_VERWEIGERT, uhrzeit } from './texte.ts';

/** Where no fix comes any more, somebody must still say so. */
const TAKT_MS = 30_000;

export function wacheLage(dok: Wache.Bewacht) {
  // It changes with every fix, and nobody wants to have that read out.
  const abstand = h('p', { class: 'wache-abstand', 'aria-live': 'off' });
  const bild = h('div', { 'aria-live': 'off' });
  zeichnen();
  gpsHorchen(zeichnen);
  const takt = setInterval(zeichnen, TAKT_MS);
  beimVerlassen(() => clearInterval(takt));
  return { abstand, bild };

  function zeichnen(): void {
    const fix = gpsFrisch(gpsFix, jetztMs());
    textSetzen(abstand, lagetext(dok));
    bild.replaceChildren(...(fix ? [wacheBild(dok, fix)] : []));
  }
}

/**
 * What another device can tell of the one that watches. A monitored watch is stored every five
 * minutes: when nothing of it comes any more, whoever relies on it must know.
 */
export function fernlage(neuestes: () => Wache.Wachdokument): HTMLElement[] {
  const warnung = warnzeile('warnung', '');
  zeichnen();
  const takt = setInterval(zeichnen, TAKT_MS);
  beimVerlassen(() => clearInterval(takt));
  return [absatz('Eine Wache läuft auf einem anderen Gerät.'), warnung];

  function zeichnen(): void {
    const dok = neuestes();
    warnung.hidden = !Wache.wachterAusgefallen(dok, jetztMs());
    const zuletzt = zeitpunkt(new Date(dok.letzterPunktMs).toISOString());
    const text = `Seit dem ${zuletzt} Uhr ist hier nichts mehr vom Wachgerät angekommen. Sieh nach, ob es noch wacht.`;
    textSetzen(warnung, warnung.hidden ? '' : text);
  }
}

function lagetext({ wachepos: m, radius }: Wache.Bewacht): string {
  if (gpsStatus === 'verweigert') return GPS_VERWEIGERT;
  if (!gpsFix) return 'Warte auf GPS …';
  const { breite, laenge, genauigkeit, zeitMs } = gpsFix;
  const meter = Wache.meter(m.breite, m.laenge, breite, laenge);
  const abstand = `Abstand: ${Wache.abstandText(meter)} von ${radius} m erlaubt`;
  if (!gpsFrisch(gpsFix, jetztMs())) {
    return `Seit ${uhrzeit(zeitMs)} Uhr kommt keine GPS-Position. Letzter ${abstand}`;
  }
  const ungenau = (genauigkeit ?? 0) > Wache.MAX_UNGENAU_M;
  return ungenau ? `${abstand} (GPS ungenau: ±${Wache.abstandText(genauigkeit)})` : abstand;
}
