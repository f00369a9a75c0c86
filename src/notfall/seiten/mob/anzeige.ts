/*
 * Builds the head and the text lines of a search for a person overboard, and hands back `zeichnen`
 * to keep them current. The caller runs that with the boat's present state; it writes the time
 * first, then whatever depends on the two places, and returns the search area for drawing. The
 * record comes through a function, so each run sees its latest values, while the title and the
 * choice of lines stay as they were built.
 */
import { kursText, type Suchbereich } from '../../../cockpit/regeln/seemann/index.ts';
import type { Einstellungen } from '../../../cockpit/regeln/segeln/index.ts';
import {
  type FrischePosition,
  gpsHindernis,
  gpsStatus,
} from '../../../kern/seiten/geraet/position.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { entfernungText, positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { EreignisWerte } from '../../../logbuch/regeln/saetze.ts';
import * as Mob from '../../regeln/mob/index.ts';

interface Grundlage {
  readonly werte: () => EreignisWerte;
  readonly titel: string;
  /**
   * False leaves out the two lines on the place, and `zeichnen` then gives no area.
   */
  readonly hatPos: boolean;
}

interface Lage {
  readonly boot: FrischePosition | null;
  /** How long ago the boat was there. */
  readonly alterMs: number;
  /**
   * Null when the boat has no usable course; the line then says that there is one only under way.
   */
  readonly kurs: number | null;
  readonly regel: Einstellungen;
}

const OFFEN = '–';
const NICHT_GESICHERT =
  'Das Gerät ist voll, die Suche noch nicht gespeichert. Lass Drovalin offen.';
/** A receiver that works tells the place every second. */
const ALT_AB_MS = 10_000;

/** The figures of the search. They are built once; with every second only their texts change. */
export function anzeigeBauen({ werte, titel, hatPos }: Grundlage) {
  const laeuft = Mob.laeuft(werte());
  // Label and value are separate elements, so the caveat can change the label of the distance
  // without touching its figure.
  const zahl = (name: string, klasse: string) => {
    const [wort, wert] = [h('span', { text: name }), h('strong', { text: OFFEN })];
    return { wort, wert, element: h('p', { class: klasse }, wort, ' ', wert) };
  };
  const zeit = zahl(laeuft ? 'Seit dem Sturz' : 'Dauer', 'mob-zeit');
  const entfernung = zahl('Entfernung', 'mob-entfernung');
  const kurs = zahl('Kurs zur Person', 'mob-kurs');
  const gemerkt = h('p');
  const bereichszeile = h('p', { class: 'mob-bereich' });
  const kurszeile = h('p');
  const ungesichert = h('p', { hidden: true, text: NICHT_GESICHERT });
  // A finished exercise gets both additions: ` – Übung – beendet`.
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
      hatPos && gemerkt,
      hatPos && bereichszeile,
      ungesichert,
      kurszeile,
    ],
    zeichnen,
  };

  /** Gives the search area, where there is one. */
  function zeichnen(lage: Lage): Suchbereich | null {
    const w = werte();
    const anfang = Mob.start(w).ms;
    ungesichert.hidden = !daten().geraetVoll();
    // A running search counts on from its start; one that has ended, or has no known start, takes
    // its length from the record.
    const ms = Mob.laeuft(w) && anfang !== undefined ? daten().mobZeit(w) - anfang : Mob.dauerMs(w);
    // Without a length the dash, or the last time shown, stays.
    if (ms !== null) textSetzen(zeit.wert, Mob.dauer(ms));
    const angaben = hatPos ? Mob.suchangaben(w, lage.regel, daten().mobZeit(w)) : null;
    if (!angaben) {
      // No place of the person means neither distance nor course, whatever the boat knows. A
      // refused receiver is named as the obstacle.
      zurPersonZeigen(gpsStatus === 'verweigert' ? gpsHindernis() : 'Keine Position', OFFEN);
      return null;
    }
    textSetzen(gemerkt, gemerktText(w));
    // Also runs without a boat position: the caveat is then empty and clears an older one.
    vorbehaltZeigen(vorbehalt(lage, w));
    const bereich = Mob.suchgebiet(angaben);
    textSetzen(bereichszeile, Mob.bereichText(bereich, angaben.windKn));
    // The area rests on the person's figures alone, so it is returned even while the boat's place
    // is unknown.
    if (!lage.boot) {
      zurPersonZeigen(gpsHindernis(), OFFEN);
      return bereich;
    }
    const weg = Mob.zurPerson(lage.boot, angaben);
    zurPersonZeigen(weg.entfernung, weg.kurs);
    const eigener = lage.kurs === null ? 'nur bei Fahrt' : kursText(lage.kurs);
    textSetzen(kurszeile, `Eigener Kurs: ${eigener}`);
    return bereich;
  }

  /** Nobody may steer unaware by figures that are not to be relied on. */
  function vorbehaltZeigen(text: string): void {
    kopf.toggleAttribute('data-unsicher', text !== '');
    textSetzen(entfernung.wort, `Entfernung ${text}`.trim());
  }

  function zurPersonZeigen(entfernungText: string, kurstext: string): void {
    textSetzen(entfernung.wert, entfernungText);
    // No course means that words stand where the distance would be, and the mark lets them be
    // styled as such.
    entfernung.wert.toggleAttribute('data-wort', kurstext === OFFEN);
    textSetzen(kurs.wert, kurstext);
  }
}

function gemerktText(w: EreignisWerte): string {
  const { ms, breite, laenge, genauigkeit } = Mob.unfallort(w);
  // The first five characters drop the seconds: 14:05:09 reads 14:05.
  const um = ms === undefined ? OFFEN : Mob.ortsuhr(w).uhr(ms).slice(0, 5);
  return `Gemerkt um ${um} Uhr: ${positionText(breite, laenge)} ${ungefaehr(genauigkeit)}`.trim();
}

/** The boat moves on while the figures stand, or one of the two places is only roughly known. */
function vorbehalt({ boot, alterMs }: Lage, w: EreignisWerte): string {
  if (!boot) return '';
  // Age comes before doubt: after 10 s without a new place only the age is told.
  if (alterMs > ALT_AB_MS) return `vor ${Mob.dauer(alterMs)}`;
  // The worse of the two places counts: 8 m for the boat and 40 m for the person give 40.
  const genauigkeit = Math.max(boot.genauigkeit ?? 0, Mob.personStelle(w).genauigkeit ?? 0);
  return ungefaehr(genauigkeit);
}

function ungefaehr(genauigkeit = 0): string {
  return Mob.istUngenau({ genauigkeit }) ? `±${entfernungText(genauigkeit)}` : '';
}
