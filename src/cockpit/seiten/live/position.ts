/*
 * Shows the current position with its accuracy, a place name and the GPS distance, beside the
 * buttons for speed and unit. The elements are built once, and a registered drawing function then
 * replaces only their texts. Each drawing may also start a lookup of the place name, whose answer
 * triggers another drawing. The last place asked about and the name found are kept in the module,
 * so they outlast a single build of the page.
 */
import { zahlMit } from '../../../kern/regeln/hilfen/index.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import {
  type FrischePosition,
  frischePosition,
  gpsStatus,
} from '../../../kern/seiten/geraet/position.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { entfernungMeter, positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import { gpsSpur } from '../gps/aufzeichnung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { einheitKnopfBauen, tempoKnopfBauen } from './kennzahlen.ts';
import { gpsZeichnen, liveZeichnen } from './zeichnen.ts';

const NEU_FRAGEN_AB_M = 25;

/**
 * Any other GPS state falls back to "wird gesucht …".
 */
const OHNE_POSITION: Readonly<Record<string, string>> = {
  verweigert: 'GPS nicht erlaubt, Einträge ohne Position',
  fehlt: 'Kein GPS auf diesem Gerät, Einträge ohne Position',
};

/**
 * Doubles as the mark of the newest question: an answer is compared with this very object.
 */
let gefragtBei: FrischePosition | null = null;
let ortsname: string | null = null;

/** The buttons stand above the text, so that no length of it ever moves them. */
export function positionZeile(c: Cockpitdaten): HTMLElement {
  const [wo, genau, ort, km] = [h('strong'), amStueck(), h('strong'), h('strong')];
  const strecke = amStueck();
  const text = h(
    'p',
    // A status that is read on request: it changes every second.
    { role: 'status', 'aria-live': 'off' },
    ['Position ', wo, ' ', genau, ort, ' ', strecke],
  );
  liveZeichnen(() => {
    const position = frischePosition();
    if (position) ortsnameSuchen(position);
    wo.classList.toggle('ohne-position', !position);
    textSetzen(wo, position ? positionText(position.breite, position.laenge) : ohnePosition());
    textSetzen(genau, position ? genauigkeitText(position) : '');
    textSetzen(ort, position && ortsname ? ` · ${ortsname}` : '');
    textSetzen(km, streckenText(c));
    // Once there is a distance to tell, it stays until the next build.
    if (km.textContent && !km.parentNode) strecke.append('· GPS-Strecke ', km);
  });
  return h('div', { class: 'positionszeile' }, tempoKnopfBauen(c), einheitKnopfBauen(), text);
}

/** So far apart that the place may have another name. */
export function andererOrt(a: FrischePosition, b: FrischePosition): boolean {
  // Exactly 25 m already counts as another place.
  return entfernungMeter(a.breite, a.laenge, b.breite, b.laenge) >= NEU_FRAGEN_AB_M;
}

function amStueck(): HTMLElement {
  return h('span', { class: 'am-stueck' });
}

function genauigkeitText({ genauigkeit }: FrischePosition): string {
  return genauigkeit === null ? '(GPS)' : `(GPS, ±${Math.round(genauigkeit)} m)`;
}

function ohnePosition(): string {
  return OHNE_POSITION[gpsStatus] ?? 'wird gesucht …';
}

/**
 * Under way the distance is shown even at zero; otherwise only once something has been counted,
 * with the note that it grows only under way.
 */
function streckenText({ id, gpsInFahrt }: Cockpitdaten): string {
  const km = gpsSpur.von(id)?.km ?? 0;
  const text = zahlMit(runden(km, 1), 'km');
  if (gpsInFahrt) return text;
  return km > 0 ? `${text} (zählt nur in Fahrt)` : '';
}

/** A lookup that fails leaves the old name. */
function ortsnameSuchen(hier: FrischePosition): void {
  // Measured from the last question, not the last fix: with fixes at 0, 10 and 30 m along a line,
  // the first and third ask.
  if (gefragtBei && !andererOrt(gefragtBei, hier)) return;
  // Set before the answer is there, so that drawings in between do not ask again. After a failure,
  // too, the next question waits for another 25 m.
  gefragtBei = hier;
  const beiAntwort = (vorschlag: { name: string } | null) => {
    const name = vorschlag?.name ?? null;
    // An answer that a newer question has overtaken is dropped, and an unchanged name needs no
    // drawing.
    if (gefragtBei !== hier || name === ortsname) return;
    ortsname = name;
    gpsZeichnen();
  };
  daten()
    .ortNameVorschlag(hier.breite, hier.laenge)
    .then(beiAntwort, () => {});
}
