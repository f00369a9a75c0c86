/** The route itself: what is known of it, and the form of its speed, departure and weather points. */

import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { mitKomma, runden } from '../../../kern/regeln/zahl.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { bekannte, fakten } from '../../../kern/seiten/fakten.ts';
import { auswahlFeld, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { tuMeldung } from '../../../kern/seiten/tuMeldung.ts';
import { daten, wurzel } from '../../../kern/seiten/zustand.ts';
import type { GueltigeRoute, Routenansicht } from '../../regeln/ansicht.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { ankunftNach, kmText, streckeText } from '../../regeln/texte.ts';
import { getipptesSichern, gpxKnopf, kleinformular } from '../bausteine.ts';

/**
 * Presents a route with its facts and the form for name, speed, departure, weather rule and note.
 * This class name ties the form to routeAngabenSichern, which looks the form up on the page by it
 * and stores what was typed before another step relies on it. Saving first tidies the raw input,
 * so that a suggested speed or a leftover distance is not stored as the user's own, and then goes
 * through routeAendern. The three fields of the weather rule depend on each other and are kept in
 * step by regelfelder.
 */
const ANGABEN = 'route-angaben';

/** The weather goes by speed and departure, also by those that were only typed. */
export function routeAngabenSichern(): Promise<Ergebnis> {
  // The lookup gives null when the form is not on the page, and that null is handed on to
  // getipptesSichern.
  return getipptesSichern(wurzel().querySelector(`.${ANGABEN}`));
}

export function routeBereich({ aktivitaet }: Routenansicht, route: GueltigeRoute): HTMLElement {
  const { id, welt, geplanteStrecke, storniert } = aktivitaet;
  const { punkte, anzahlGelesen, fahrplan } = route;
  // The note appears only if points were left out on reading: 2000 kept out of 12000 gives "(aus
  // 12000 gelesenen …)", equal numbers give false.
  const gekuerzt =
    anzahlGelesen > punkte.length && ` (aus ${anzahlGelesen} gelesenen, die Länge ist unverändert)`;
  // The button for this is offered only while the activity is not cancelled and its planned
  // distance differs from the length rounded to one decimal. A route of 42.37 is compared as 42.4,
  // so a planned distance of 42.4 makes the button go away.
  const uebernehmen = () =>
    tuMeldung(
      daten().routeAlsGeplanteStrecke(id, route.id),
      ({ km }) => `Die geplante Strecke ist jetzt ${kmText(km)}.`,
    );
  const bereich = block(
    route.werte.bezeichnung,
    fakten(
      bekannte(
        ['Länge', streckeText(route.laengeKm, welt)],
        ['Punkte', [punkte.length, gekuerzt]],
        ['Datei', `${route.dateiName ?? 'unbekannt'} (${route.format.toUpperCase()})`],
        [
          'Fahrzeit',
          fahrplan.ok &&
            Routen.dauerText(fahrplan.dauerMin) + ankunftNach(fahrplan.dauerMin, fahrplan.abfahrt),
        ],
        ['Geplante Strecke der Aktivität', geplanteStrecke !== null && kmText(geplanteStrecke)],
      ),
    ),
    formular(route, welt),
    knopfreihe(
      gpxKnopf(() => daten().routeGpx(route.id)),
      !storniert &&
        geplanteStrecke !== runden(route.laengeKm, 1) &&
        aktionsknopf('Länge als geplante Strecke übernehmen', 'knopf leise', uebernehmen),
    ),
  );
  bereich.ariaLabel = 'Route';
  return bereich;
}

function formular(route: GueltigeRoute, welt: string): HTMLElement {
  const { werte, tempo } = route;
  // The keys are the names under which speichern finds the raw values, so renaming one means
  // changing the checks there as well.
  const felder = {
    bezeichnung: kontoFeld('route-name', 'Name der Route', 'text', werte.bezeichnung),
    geschwindigkeit: kontoFeld(
      'route-tempo',
      'Reisegeschwindigkeit',
      'text',
      mitKomma(werte.geschwindigkeit),
      {
        inputmode: 'decimal',
        hilfe: `${tempo.text} Gleichbleibend gerechnet. Strömung, Wind, Schleusen und Pausen kennt die App nicht.`,
      },
    ),
    einheit: auswahlFeld('route-einheit', 'Einheit', Routen.EINHEITEN, tempo.einheit),
    abfahrtDatum: kontoFeld('route-datum', 'Abfahrt (Datum)', 'date', werte.abfahrtDatum),
    abfahrtZeit: kontoFeld('route-zeit', 'Abfahrt (Uhrzeit)', 'time', werte.abfahrtZeit, {
      hilfe: 'Ortszeit. Ohne Datum und Uhrzeit gibt es keine Ankunftszeiten und kein Wetter.',
    }),
    ...regelfelder(route, welt),
    notiz: kontoFeld('route-notiz', 'Notiz', 'text', werte.notiz),
  };
  return kleinformular({
    schluessel: route.id,
    klasse: `route-formular ${ANGABEN}`,
    felder,
    knopf: ['Angaben speichern', 'knopf'],
    speichern: (roh) => {
      // A speed equal to the suggestion, in the same unit, is not taken for an entry of the user
      // and is stored blank. With a suggestion of 6, an untouched 6 becomes blank while 7 is kept.
      // Once the speed is the user's own, or there is no suggestion, the input stays as typed.
      const nurVorschlag =
        !tempo.eigen &&
        tempo.wert &&
        roh.einheit === tempo.einheit &&
        Routen.zahl(roh.geschwindigkeit) === tempo.wert;
      // The corrections come after the raw values so that they win; a condition that fails spreads
      // nothing. Without a kind of rule the distance and its unit are blanked, because the locked
      // fields may still hold their former content.
      const eigene = {
        ...roh,
        ...(nurVorschlag && { geschwindigkeit: '' }),
        ...(!roh.wetterArt && { wetterAbstand: '', wetterEinheit: '' }),
      };
      // The state the form was built from goes along with the changed values.
      return daten().routeAendern(route.id, eigene, route.aktuell);
    },
    meldung: ({ geaendert }) => (geaendert ? 'Gespeichert.' : 'Nichts geändert.'),
  });
}

function regelfelder({ werte, wetterRegel, regelEigene }: GueltigeRoute, welt: string) {
  // The blank value stands for the preset of this welt, which is why the code below treats a blank
  // kind as "no rule of its own".
  const standard = {
    wert: '',
    label: `Voreinstellung (${Routen.regelText(Routen.wetterRegelStandard(welt))})`,
  };
  const felder = {
    wetterArt: auswahlFeld(
      'route-regel',
      'Abstand der Wetterpunkte',
      [standard, ...Routen.WETTER_ARTEN],
      werte.wetterArt,
    ),
    wetterAbstand: kontoFeld('route-abstand', 'Abstand', 'text', mitKomma(werte.wetterAbstand), {
      inputmode: 'decimal',
    }),
    wetterEinheit: auswahlFeld('route-abstand-einheit', 'Einheit des Abstands', []),
  };
  const art = felder.wetterArt.eingabe;
  const einheit = felder.wetterEinheit.eingabe;
  // Offers the units that fit the chosen kind: hours for 'zeit', otherwise km and sm. A former km
  // or sm is kept. Switching from hours brings "h", which fits neither, so water routes get sm and
  // others fall to the first option, km.
  const einheitenFuellen = (bisher: string | null) => {
    const strecken = [new Option('km'), new Option('sm')];
    einheit.replaceChildren(...(art.value === 'zeit' ? [new Option('Stunden', 'h')] : strecken));
    const gewaehlt = bisher === 'km' || bisher === 'sm' ? bisher : welt === 'wasser' && 'sm';
    if (gewaehlt && art.value !== 'zeit') einheit.value = gewaehlt;
    // With the preset there is nothing to enter, so unit and distance are locked together.
    einheit.disabled = !art.value;
    felder.wetterAbstand.eingabe.disabled = !art.value;
  };
  // The unit field was created without options, so this first call both fills it and selects the
  // stored unit.
  einheitenFuellen(werte.wetterEinheit);
  // The present unit is read as the argument, before the options are replaced and the selection is
  // lost.
  art.addEventListener('change', () => einheitenFuellen(einheit.value));
  felder.wetterArt.tel.before(
    hilfe(
      `Gilt jetzt: ${Routen.regelText(wetterRegel)}${regelEigene ? '' : ' (Voreinstellung)'}. Start, Ziel und benannte Wegpunkte bekommen immer Wetter. Die Route selbst ändert sich dadurch nicht.`,
    ),
  );
  return felder;
}
