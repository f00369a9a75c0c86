import { kursText, type Suchbereich, suchbereich } from '../../../cockpit/regeln/seemann/index.ts';
import type { Einstellungen } from '../../../cockpit/regeln/segeln/index.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { EreignisWerte } from '../../../logbuch/regeln/saetze.ts';
import * as Mob from '../../regeln/mob/index.ts';

interface Grundlage {
  readonly werte: () => EreignisWerte;
  readonly titel: string;
  readonly hatPos: boolean;
}

interface Lage {
  readonly boot: Mob.Ort | null;
  /** How long ago the boat was there. */
  readonly alterMs: number;
  readonly kurs: number | null;
  readonly regel: Einstellungen;
}

const OFFEN = '–';
/** A receiver that works tells the place every second. */
const ALT_AB_MS = 10_000;

/** The figures of the search. They are built once; with every second only their texts change. */
export function anzeigeBauen({ werte, titel, hatPos }: Grundlage) {
  const laeuft = Mob.laeuft(werte());
  const zahl = (name: string, klasse: string) => {
    const [wort, wert] = [h('span', { text: name }), h('strong', { text: OFFEN })];
    return { wort, wert, element: h('p', { class: klasse }, wort, ' ', wert) };
  };
  const zeit = zahl(laeuft ? 'Seit dem Sturz' : 'Dauer', 'mob-zeit');
  const entfernung = zahl('Entfernung', 'mob-entfernung');
  const kurs = zahl('Kurs zur Person', 'mob-kurs');
  const bereichszeile = h('p', { class: 'mob-bereich' });
  const kurszeile = h('p');
  const { zeit: uhrzeit, breite, laenge } = werte();
  const zusatz = `${Mob.istUebung(werte()) ? ' – Übung' : ''}${laeuft ? '' : ' – beendet'}`;
  const kopf = h(
    'header',
    { class: 'mob-kopf' },
    h('h1', { text: titel + zusatz }),
    zeit.element,
    entfernung.element,
    kurs.element,
  );
  return {
    kopf,
    info: [
      h('p', { text: 'Der Suchbereich ist eine Schätzung. Das ersetzt keinen Notruf.' }),
      hatPos &&
        h('p', { text: `Gemerkt um ${uhrzeit || OFFEN} Uhr: ${positionText(breite, laenge)}` }),
      hatPos && bereichszeile,
      kurszeile,
    ],
    zeichnen,
  };

  /** Gives the search area, where there is one. */
  function zeichnen(lage: Lage): Suchbereich | null {
    const w = werte();
    const anfang = Mob.start(w).ms;
    const ms = Mob.laeuft(w) && anfang !== undefined ? jetztMs() - anfang : Mob.dauerMs(w);
    if (ms !== null) textSetzen(zeit.wert, Mob.dauer(ms));
    const angaben = hatPos ? Mob.suchangaben(w, lage.regel, jetztMs()) : null;
    if (!angaben) {
      zurPersonZeigen('Keine Position', OFFEN);
      return null;
    }
    alterZeigen(lage.boot && lage.alterMs > ALT_AB_MS ? Mob.dauer(lage.alterMs) : null);
    const bereich = suchbereich(angaben);
    textSetzen(bereichszeile, Mob.bereichText(bereich, angaben.windKn));
    if (!lage.boot) {
      zurPersonZeigen('GPS sucht …', OFFEN);
      return bereich;
    }
    const weg = Mob.zurPerson(lage.boot, angaben);
    zurPersonZeigen(weg.entfernung, weg.kurs);
    const eigener = lage.kurs === null ? 'nur bei Fahrt' : kursText(lage.kurs);
    textSetzen(kurszeile, `Eigener Kurs: ${eigener}`);
    return bereich;
  }

  /** The boat moves on while the figures stand: nobody may steer by them unaware. */
  function alterZeigen(alter: string | null): void {
    kopf.toggleAttribute('data-alt', alter !== null);
    textSetzen(entfernung.wort, alter === null ? 'Entfernung' : `Entfernung vor ${alter}`);
  }

  function zurPersonZeigen(entfernungText: string, kurstext: string): void {
    textSetzen(entfernung.wert, entfernungText);
    entfernung.wert.toggleAttribute('data-wort', kurstext === OFFEN);
    textSetzen(kurs.wert, kurstext);
  }
}
