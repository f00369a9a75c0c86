/*
 * Builds two blocks for the pages of a vehicle or component: one leading to the switches, the
 * other listing counters. Both turn their entries into linked rows, put a help text where there
 * are none, and end with a button. They only read what they are given; switching and adding happen
 * on the linked pages.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, chip, eintraege, hilfe, knopfreihe, zeile } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import type { Verbraucherwahl } from '../daten/schalterlisten.ts';
import type { Zaehlereintrag } from '../regeln/zaehler.ts';
import { motorenAdresse, zaehlerAdresse } from './adressen.ts';

/** The way to the switches of a vehicle, with what runs: also without a trip it must be stopped. */
export function schalterBereich(
  schaltbare: readonly Verbraucherwahl[],
  fahrzeugId: string,
): HTMLElement | null {
  // No switches means no block at all; switches that are all off still give one, with the help
  // text.
  if (schaltbare.length === 0) return null;
  const href = motorenAdresse(fahrzeugId);
  const laufende = schaltbare.filter(({ laeuft }) => laeuft);
  return block(
    'Motoren und Verbraucher',
    eintraege(
      laufende.map(({ name, seit }) =>
        zeile({
          href,
          titel: name,
          angaben: [`seit ${Hilfen.zeitpunkt(seit)} Uhr`],
          rechts: chip('Läuft', 'warnung'),
        }),
      ),
    ) ?? hilfe('Alles ist ausgeschaltet.'),
    knopfreihe(verweis('Ein- und ausschalten', href)),
  );
}

/** The counters on the page of a vehicle or a component, whose address is `neuHash`. */
export function zaehlerBereich(
  liste: readonly Zaehlereintrag[],
  neuHash: string,
  mitBesitzer = false,
): HTMLElement {
  // The owner is named only on request and only for a component's counter, as one of the vehicle
  // itself has no `komponenteId`. A reading of 0 is still shown as a number, because the test is
  // on `stand`, not on its value.
  const zeilen = liste.map(({ zaehler, bezeichnung, komponenteId, besitzer, stand, einheit }) =>
    zeile({
      href: zaehlerAdresse(zaehler.id),
      titel: bezeichnung,
      angaben: [mitBesitzer && komponenteId && `an: ${besitzer}`],
      rechts: stand ? Hilfen.zahlMit(stand.wert, einheit) : 'noch kein Stand',
    }),
  );
  return block(
    'Zähler',
    eintraege(zeilen) ??
      hilfe(
        'Noch kein Zähler. Ein Zähler zählt Strecke (km) oder Betriebsstunden (h), zum Beispiel pro Motor.',
      ),
    knopfreihe(verweis('Zähler hinzufügen', `${neuHash}/zaehler/neu`)),
  );
}
