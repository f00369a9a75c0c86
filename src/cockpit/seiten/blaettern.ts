/** Three pages side by side, of which a swipe or a dot chooses one. The device remembers which. */

import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { anzeige, anzeigeSpeichern } from '../../kern/seiten/anzeige.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { COCKPIT_SEITEN, cockpitSeiteGueltig } from '../../logbuch/regeln/logbuch/index.ts';

export type Blaetterer = ReturnType<typeof blaetterer>;

const SEITEN = [
  { kurz: 'Info', name: 'Seite 1 von 3, Info' },
  { kurz: 'Knöpfe', name: 'Seite 2 von 3, Knöpfe' },
  { kurz: 'Mehr', name: 'Seite 3 von 3, Hafen oder Stellplatz, Motoren und Tagesabschluss' },
];

const BERUHIGT_MS = 80;
const MERKEN_MS = 300;

let merken: ReturnType<typeof setTimeout> | undefined;

export function cockpitSeiteNr(): number {
  return cockpitSeiteGueltig(anzeige.cockpitSeite) ?? 0;
}

/** `beiWahl` hears of every choice but a swipe. */
export function blaetterer(inhalte: readonly Kind[], beiWahl: () => void) {
  const seiten = SEITEN.map(({ name }, nr) =>
    h('section', { class: 'cockpit-seite', 'aria-label': name }, inhalte[nr]),
  );
  const punkte = SEITEN.map(({ kurz, name }, nr) =>
    h('button', {
      type: 'button',
      title: kurz,
      'aria-label': name,
      onclick: () => seiteWaehlen(nr, true),
    }),
  );
  const seitenEl = h('div', { class: 'cockpit-seiten', onscroll: gewischt }, seiten);
  let beruhigen: ReturnType<typeof setTimeout> | undefined;
  /** On its way to the page chosen, which no hand has stopped. */
  let unterwegs = false;
  // A finger that only taps moves no page: it is a swipe once the browser takes it over.
  for (const art of ['pointercancel', 'wheel']) {
    seitenEl.addEventListener(art, angefasst, { passive: true });
  }
  markieren();
  return {
    seitenEl,
    punkteEl: h('div', { class: 'punkte', role: 'group', 'aria-label': 'Seite wählen' }, punkte),
    seiteWaehlen,
    starten,
  };

  /** Only on the screen do the pages have a width, and a turned device gives them another. */
  function starten(): void {
    let breite = seitenEl.clientWidth;
    rollen(false);
    const beobachter = new ResizeObserver(() => {
      if (seitenEl.clientWidth !== breite) rollen(false);
      breite = seitenEl.clientWidth;
    });
    beobachter.observe(seitenEl);
    beimVerlassen(() => {
      beobachter.disconnect();
      clearTimeout(beruhigen);
    });
  }

  function seiteWaehlen(nr: number, weich: boolean): void {
    beiWahl();
    aufschlagen(nr);
    // A way without a step would never end, and take back what a screen reader turns to next.
    unterwegs = seitenEl.clientWidth > 0 && sichtbare() !== nr;
    rollen(weich && !matchMedia('(prefers-reduced-motion: reduce)').matches);
  }

  function angefasst(): void {
    unterwegs = false;
  }

  /** The page under the finger takes taps at once, also before it has come to rest. */
  function gewischt(): void {
    if (!unterwegs && seitenEl.clientWidth > 0) freigeben(sichtbare());
    clearTimeout(beruhigen);
    beruhigen = setTimeout(beruhigt, BERUHIGT_MS);
  }

  function beruhigt(): void {
    if (!seitenEl.isConnected || seitenEl.clientWidth === 0) return;
    // A busy device lets the pages stand still on their way: then they arrive without it.
    if (unterwegs && sichtbare() !== cockpitSeiteNr()) rollen(false);
    else {
      unterwegs = false;
      aufschlagen(sichtbare());
    }
  }

  function sichtbare(): number {
    const nr = Math.round(seitenEl.scrollLeft / seitenEl.clientWidth);
    return Math.min(COCKPIT_SEITEN - 1, Math.max(0, nr));
  }

  function aufschlagen(nr: number): void {
    if (nr === anzeige.cockpitSeite) return;
    anzeige.cockpitSeite = nr;
    markieren();
    clearTimeout(merken);
    merken = setTimeout(
      () => anzeigeSpeichern(() => daten().geraetCockpitSeiteSetzen(nr)),
      MERKEN_MS,
    );
  }

  function markieren(): void {
    const offen = cockpitSeiteNr();
    freigeben(offen);
    for (const [nr, punkt] of punkte.entries()) punkt.ariaCurrent = nr === offen ? 'true' : null;
  }

  function freigeben(offen: number): void {
    for (const [nr, seite] of seiten.entries()) seite.inert = nr !== offen;
  }

  function rollen(weich: boolean): void {
    const left = cockpitSeiteNr() * seitenEl.clientWidth;
    seitenEl.scrollTo({ left, behavior: weich ? 'smooth' : 'instant' });
  }
}
