/** The figures of the cockpit: three that stand, and a speed that a tap changes. */
import { anzeige, anzeigeSpeichern } from '../../../kern/seiten/anzeige.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Fahrt from '../../regeln/fahrt/index.ts';
import { tempoVorher } from '../gps/anBord.ts';
import { gpsFahrt } from '../gps/aufzeichnung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { cockpitEta } from '../unterwegs.ts';
import { gpsZeichnen, liveZeichnen } from './zeichnen.ts';

/** A figure of more characters, such as a date with a time, takes two smaller lines. */
const KURZ = 7;
/** Up to so many characters all figures have one size, so that it does not jump with the speed. */
const STELLEN = 5;

let tempoModus: Fahrt.Modus = 'aktuell';

export function kennzahlenBauen(c: Cockpitdaten): HTMLElement {
  const kacheln = ['eta', 'rest', 'gefahren'].map((modus) => {
    const element = h('div', { class: 'kennzahl', role: 'group' });
    return { modus, element, zeigen: zifferblatt(element) };
  });
  liveZeichnen(function kennzahlenAktualisieren() {
    const eta = cockpitEta();
    for (const { modus, zeigen } of kacheln) zeigen(kennzahl(c, modus, eta));
  });
  return h(
    'div',
    { class: 'kennzahlen', role: 'group', 'aria-label': 'ETA, Rest und Gefahren' },
    kacheln.map(({ element }) => element),
  );
}

export function tempoKnopfBauen(c: Cockpitdaten): HTMLElement {
  const knopf = h('button', { type: 'button', class: 'kennzahl tempo', onclick: tempoWechseln });
  const zeigen = zifferblatt(knopf, ', tippen zum Wechseln');
  liveZeichnen(function tempoAktualisieren() {
    zeigen(kennzahl(c, tempoModus));
  });
  return knopf;
}

export function einheitKnopfBauen(): HTMLElement {
  const knopf = h('button', { type: 'button', class: 'einheitwahl' });
  knopf.addEventListener('click', () => {
    einheitWechseln();
    einheitBeschriften(knopf);
  });
  einheitBeschriften(knopf);
  return knopf;
}

function tempoWechseln(): void {
  tempoModus = Fahrt.naechsterModus(tempoModus);
  gpsZeichnen();
}

function einheitWechseln(): void {
  const einheit = Fahrt.naechsteEinheit(anzeige.einheit);
  anzeige.einheit = einheit;
  gpsZeichnen();
  anzeigeSpeichern(() => daten().geraetEinheitSetzen(einheit));
}

function einheitBeschriften(knopf: HTMLElement): void {
  const { einheit } = anzeige;
  const mitTempo = (sys: string) => `${sys} (${Fahrt.geschwEinheit(sys)})`;
  knopf.textContent = einheit;
  knopf.ariaLabel = `Einheit ${mitTempo(einheit)}, tippen für ${mitTempo(Fahrt.naechsteEinheit(einheit))}`;
}

function kennzahl({ id, a }: Cockpitdaten, modus: string, eta: Fahrt.Ankunft | null = null) {
  const jetzt = jetztMs();
  const werte = { ...Fahrt.werte(gpsFahrt.von(id), jetzt), ...tempoVorher(jetzt) };
  const optionen = { einheit: anzeige.einheit, eta, jetztMs: jetzt };
  return Fahrt.anzeige(werte, a.fahrzeug.welt, modus, optionen);
}

/** Fills an element with a name, a large figure and its small unit, and gives the way to set them. */
function zifferblatt(element: HTMLElement, ansage = ''): (kennzahl: Fahrt.Kennzahl) => void {
  const [titel, zahl, einheit] = [h('span'), h('strong'), h('small')];
  element.append(titel, ' ', zahl, ' ', einheit);
  return ({ name, wert }) => {
    const gesprochen = `${name} ${wert}${ansage}`;
    if (element.ariaLabel === gesprochen) return;
    const [, vorn = wert, hinten = ''] = /^(.+) (\S+)$/.exec(wert) ?? [];
    element.ariaLabel = gesprochen;
    element.toggleAttribute('data-lang', vorn.length > KURZ);
    element.style.setProperty('--zeichen', String(Math.max(STELLEN, vorn.length)));
    textSetzen(titel, name);
    textSetzen(zahl, vorn);
    textSetzen(einheit, hinten);
  };
}
