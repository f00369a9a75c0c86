/** What wakes whoever sleeps beside the device. It lies above every page and outlives them. */
import { gpsFrisch } from '../../../kern/regeln/ortung/position.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { gpsFix } from '../../../kern/seiten/geraet/position.ts';
import { h } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wacheBild } from './bild.ts';
import { wache, wacheAktId } from './stand.ts';
import { wacheTonStart } from './ton.ts';

/**
 * Null while no alarm is on show. Beside the element it keeps the two parts that are refreshed;
 * title, radius and the other texts stay as they were when it was built.
 */
let anzeige: { element: HTMLElement; abstand: HTMLElement; bild: HTMLElement } | null = null;

/**
 * May be called again and again: the first call builds the display, later ones renew distance and
 * picture. An acknowledged alarm is not shown, but one already on show is taken away only by
 * wacheAlarmWeg.
 */
export function wacheAlarmZeigen(tun: { quittieren: () => void; beenden: () => void }): void {
  const { dok } = wache;
  if (!dok?.alarm || dok.alarm.quittiert) return;
  const fix = gpsFrisch(gpsFix, jetztMs());
  // The buttons stay as they are, or a tap in progress would be lost.
  anzeige ??= neueAnzeige(dok, tun);
  anzeige.abstand.textContent = abstandZeile(dok, fix);
  // Without a fresh fix the picture falls back on the place stored with the alarm, just as the
  // line above falls back on its stored distance.
  anzeige.bild.replaceChildren(wacheBild(dok, fix ?? ortVon(dok.alarm)));
  obenauf();
  wacheTonStart();
}

export function wacheAlarmWeg(): void {
  anzeige?.element.remove();
  anzeige = null;
}

/** A modal dialog covers all that lies outside it, and makes it deaf to taps. */
function obenauf(): void {
  const platz = document.querySelector('dialog:modal') ?? document.body;
  // Appending moves the element with its listeners. It is left alone where it already stands
  // right, since moving it could take the focus from a button.
  if (anzeige && anzeige.element.parentElement !== platz) platz.append(anzeige.element);
}

// Whoever closes that dialog still has the alarm before him.
document.addEventListener('close', obenauf, true);

/**
 * The functions in `tun` are bound here once; those given to a later call have no effect while
 * this display stands. The link to the map acknowledges the alarm as well, or the display would
 * still lie above the map.
 */
function neueAnzeige(dok: Wache.Bewacht, tun: { quittieren: () => void; beenden: () => void }) {
  const titel = dok.art === 'anker' ? 'ANKERALARM' : 'STANDORT-ALARM';
  const abstand = h('p', { class: 'wache-abstand' });
  const bild = h('div', { class: 'wache-alarm-bild' });
  const element = h(
    'section',
    { class: 'wache-alarm', role: 'alertdialog', 'aria-label': titel },
    h('h2', { text: titel }),
    abstand,
    h('p', { class: 'wache-erlaubt', text: `Erlaubt sind ${dok.radius} m.` }),
    bild,
    h('p', { class: 'wache-ton', text: wache.texte.ton }),
    h('p', { class: 'wache-senden', text: wache.texte.senden }),
    h('p', { class: 'wache-lage', text: wache.texte.lage }),
    hilfe(
      'Nach „Ton aus“ bleibt diese Wache still, bis das Fahrzeug wieder einige Minuten in seinem Kreis liegt.',
    ),
    h('button', { type: 'button', class: 'knopf', text: 'Ton aus', onclick: tun.quittieren }),
    h('a', {
      class: 'knopf leise',
      href: `#/aktivitaet/${encodeURIComponent(wacheAktId() ?? '')}/karte`,
      text: 'Karte öffnen',
      onclick: tun.quittieren,
    }),
    h('button', {
      type: 'button',
      class: 'knopf gefahr',
      text: 'Wache beenden',
      onclick: tun.beenden,
    }),
  );
  return { element, abstand, bild };
}

function abstandZeile(dok: Wache.Bewacht, fix: Wache.Ort | null): string {
  const { wachepos: m, alarm } = dok;
  if (!fix) return `${Wache.abstandText(alarm?.abstand)} entfernt`;
  // The guarded point comes first and the vehicle second. Swapped, the distance would be the same
  // but the direction would be the opposite one.
  const strecke = [m.breite, m.laenge, fix.breite, fix.laenge] as const;
  const wovon = dok.art === 'anker' ? 'Anker' : 'Standort';
  const richtung = Wache.himmelsrichtung(Wache.richtungGrad(...strecke));
  return `${Wache.abstandText(Wache.meter(...strecke))} vom ${wovon} (Richtung ${richtung})`;
}

/**
 * Compared with undefined because 0 is a valid coordinate: a plain truth test would lose a place
 * on the equator.
 */
function ortVon({ breite, laenge }: Wache.Wachalarm): Wache.Ort | null {
  return breite === undefined || laenge === undefined ? null : { breite, laenge };
}
