/*
 * Changes a tank event that has already been booked, through a form whose fields follow the chosen
 * tank and unit. Saving hands the typed values to the booking, which reports back the new level
 * and perhaps a cost amount for the message. Bottles take a path of their own: they have no
 * quantity field, so buttons above the form take the exchange back or count it again, and after a
 * successful booking their cost post is brought into line with the price in a second step. That
 * step compares old and new price, so it must run after the booking.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { cockpitKrumen } from '../../../aktivitaeten/seiten/krumen.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import type { Rohwerte, Werte } from '../../../kern/regeln/werte.ts';
import { zahlAlsEingabe } from '../../../kern/regeln/zahl.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import type { TankvorgangGeaendert } from '../../daten/tanken/aendern.ts';
import type { EreignisGeladen } from '../../regeln/geladen.ts';
import { alsGetippt, mengeneinheit } from '../../regeln/tanken/eingabe.ts';
import { tankArtVon } from '../../regeln/tanken/tankereignis.ts';
import { ereignisAdresse } from '../krumen.ts';
import { MENGE_IN, tankOption, vollFeld } from './felder.ts';

export async function tankvorgangFormular(id: string): Promise<void> {
  const geladen = await daten().ereignisLaden(id);
  if (!geladen?.aktivitaet) return nichtGefunden('Ereignis nicht gefunden');
  const { werte: gebucht } = geladen.aktuell;
  // An event without a booking has nothing to change, so the form stops before it asks for vehicle
  // and tanks.
  if (!gebucht['tankGebucht']) {
    return nichtGefunden('Zu diesem Ereignis gibt es keinen verbuchten Tankvorgang');
  }
  const fahrzeugId = await daten().tankfahrzeug(gebucht, geladen.aktivitaet);
  const tanks = await waehlbareTanks(fahrzeugId, geladen.aktivitaet.fahrzeug);
  const art = tankArtVon(gebucht);
  const titel = 'Tankvorgang ändern';
  const zurueck = ereignisAdresse(id);
  einfachFormular({
    titel,
    krumen: cockpitKrumen(geladen.aktivitaet, titel),
    zurueck,
    intro: [
      art === 'flasche' &&
        knopfreihe(
          gebucht['menge'] === 0
            ? tauschZaehlenLassen(geladen, zurueck)
            : tauschZuruecknehmen(id, zurueck),
        ),
      absatz(
        'Der Vorgang bleibt mit seinem Verlauf erhalten, er wird nicht gelöscht. Trage bei „Menge“ 0 ein, wenn der Vorgang nicht stimmt (zum Beispiel falscher Tank): Der Tank geht dann auf den Stand davor zurück, alles danach wird neu gerechnet. Den richtigen Vorgang erfasst du danach neu, mit gleichem Datum und gleicher Uhrzeit über „Nachtragen“.',
      ),
      !!gebucht['kostenId'] &&
        hilfe(
          'Der Kostenposten zu diesem Vorgang geht bei 0 Litern auf 0. Bei anderen Änderungen rechnet die App ihn nur neu, wenn er vorher Menge mal Preis war. Gib die Änderung des Betrags sonst bei den Kosten ein.',
        ),
    ],
    werte: startwerte(gebucht),
    // The fields are built anew from the current values. They depend on the tank and the unit,
    // which is why exactly these two keys trigger a redraw.
    gruppen: ({ werte }) => [{ felder: felder(art, tanks, werte) }],
    neuzeichnenBei: ['tankId', 'mengeEinheit'],
    // Switching to a tank without density sets the unit back to litres. Otherwise a leftover `kg`
    // would keep the choice of unit and the price per kg in `felder`, although this tank has no
    // density to convert with.
    nachAenderung: (_, { werte }) => {
      if (!hatDichte(tanks, werte)) werte['mengeEinheit'] = 'l';
    },
    // `gebucht` still holds the values from before the change and serves as the old price for
    // `flascheBezahlen`. A failed booking is returned as it is, and the cost post is not touched.
    speichern: async (werte) => {
      const ergebnis = await daten().tankvorgangAendern(id, werte, geladen.aktuell);
      return ergebnis.ok && art === 'flasche'
        ? { ...ergebnis, ...(await flascheBezahlen(id, gebucht)) }
        : ergebnis;
    },
    meldung,
    danach: () => zurueck,
  });
}

/** The tanks of the vehicle that was filled up, and of the one that the trip has got since. */
async function waehlbareTanks(
  getankt: string,
  { id, name }: AktivitaetGeladen['fahrzeug'],
): Promise<Tanken.Tankwahl[]> {
  const bisherige = await daten().tankAuswahl(getankt);
  // The same vehicle needs just one list. Otherwise the tanks of the present vehicle come first
  // and carry its name, as in `Bus: Haupttank`, so that equal tank names can be told apart.
  if (id === getankt) return bisherige;
  const neue = await daten().tankAuswahl(id);
  return [...neue.map((tank) => ({ ...tank, name: `${name}: ${tank.name}` })), ...bisherige];
}

/** A bottle is paid as a whole: a cost post that was its price goes along with that. */
async function flascheBezahlen(id: string, alt: Werte): Promise<{ kostenBetrag?: number }> {
  const posten = alt['kostenId'] ? await daten().kostenLaden(String(alt['kostenId'])) : null;
  // The event is loaded again because the new price is known only after the booking has been
  // stored.
  const preis = (await daten().ereignisLaden(id))?.aktuell.werte['literpreis'];
  const bisher = posten?.aktuell.werte['betrag'];
  // The cost follows the price only if it was equal to the old one. Old price 20, cost 20 and new
  // price 22 move the cost to 22; a cost of 25 was set independently and stays. A missing post, a
  // missing price or an unchanged amount ends here too, and the empty object leaves the result of
  // the booking as it was.
  if (!posten || typeof preis !== 'number' || bisher !== alt['literpreis'] || bisher === preis) {
    return {};
  }
  const { objekt, aktuell } = posten;
  await daten().kostenAendern(objekt.id, { ...aktuell.werte, betrag: preis }, aktuell);
  return { kostenBetrag: preis };
}

/** A bottle has no quantity that could be set to 0. */
function tauschZuruecknehmen(id: string, danach: string): HTMLElement {
  return meldeknopf('Der Tausch stimmt nicht: zurücknehmen', 'knopf leise', {
    // Sends the quantity alone, as text like a typed value, and without the loaded entry that the
    // form passes along.
    tun: () => daten().tankvorgangAendern(id, { menge: '0' }),
    meldung: ({ kostenBetrag }) => {
      const satz = 'Der Tausch zählt nicht mehr, und der Tank hat wieder den Stand davor.';
      return satz + kostenSatz(kostenBetrag);
    },
    danach,
  });
}

/** The cost comes back as it was paid; the price may have been put right since. */
function tauschZaehlenLassen(
  { ereignis: { id }, verlauf }: EreignisGeladen,
  danach: string,
): HTMLElement {
  // Takes the first entry of the history whose quantity is not 0. Its price is the one to compare
  // the returned cost with, because the present entry may already hold a corrected price.
  const gezaehlt = verlauf.find(({ eintrag }) => eintrag.werte['menge'] !== 0)?.eintrag.werte;
  return meldeknopf('Der Tausch stimmt doch: wieder zählen', 'knopf leise', {
    tun: async () => {
      const ergebnis = await daten().tankvorgangAendern(id, { tauschZaehlt: 'ja' });
      // If the exchange was paid at 20 and the price now reads 22, a cost that is back at 20 is
      // raised to 22. Without such an earlier entry the cost is left alone.
      return ergebnis.ok && gezaehlt
        ? { ...ergebnis, ...(await flascheBezahlen(id, gezaehlt)) }
        : ergebnis;
    },
    meldung: ({ kostenBetrag }) => `Der Tausch zählt wieder.${kostenSatz(kostenBetrag)}`,
    danach,
  });
}

function kostenSatz(betrag: number | undefined): string {
  // Tests for undefined and not for a falsy value, since a cost of 0 is a result that has to be
  // reported.
  return betrag === undefined ? '' : ` Der Kostenposten steht jetzt bei ${Hilfen.euro(betrag)}.`;
}

/** Quantity and price as they were typed, in the unit in which they were. */
function startwerte(gebucht: Werte): Rohwerte {
  // The typed unit of the quantity decides, then that of the price, then litres. An entry typed as
  // 10 kg therefore opens with 10 and `kg`, not with the stored litres; the stored numbers are
  // used only where no typed value is found.
  const [menge, preis] = [alsGetippt(gebucht['mengeEingabe']), alsGetippt(gebucht['preisEingabe'])];
  return {
    tankId: gebucht['tankId'],
    mengeEinheit: (menge ?? preis)?.einheit ?? 'l',
    menge: zahlAlsEingabe(menge?.wert ?? gebucht['menge']),
    literpreis: zahlAlsEingabe(preis?.wert ?? gebucht['literpreis']),
    voll: gebucht['voll'] || 'nein',
  };
}

function felder(
  art: Tanken.Vorgangsart,
  tanks: readonly Tanken.Tankwahl[],
  werte: Rohwerte,
): Feld[] {
  const einheit = mengeneinheit(werte['mengeEinheit']);
  const menge: Feld = {
    key: 'menge',
    label: 'Menge',
    typ: 'zahl',
    einheit,
    hilfe: 'Die Menge. 0 heißt: der Vorgang zählt nicht.',
  };
  // The unit can be chosen if the tank has a density. An event already in kg keeps the choice even
  // without one, so its unit stays visible when the form opens.
  const mengen = einheit === 'kg' || hatDichte(tanks, werte) ? [MENGE_IN, menge] : [menge];
  return [
    { key: 'tankId', label: 'Tank', typ: 'auswahl', optionen: tanks.map(tankOption) },
    ...(art === 'flasche'
      ? [preis('Preis der Flasche', '€')]
      : [...mengen, preis(einheit === 'kg' ? 'Preis je kg' : 'Preis je Liter', `€/${einheit}`)]),
    ...vollFeld(art),
  ];
}

/**
 * The key is `literpreis` for each label. Whether the number means a litre, a kilogram or a whole
 * bottle follows from the unit and the kind of event.
 */
function preis(label: string, einheit: string): Feld {
  return { key: 'literpreis', label, typ: 'zahl', einheit, hilfe: 'Freiwillig.' };
}

function hatDichte(tanks: readonly Tanken.Tankwahl[], werte: Rohwerte): boolean {
  // A density of null or 0 counts as none, and so does a tank id that is not in the list.
  return tanks.some(({ id, dichte }) => id === werte['tankId'] && dichte);
}

function meldung({ nullLiter, fuellstandNach, kostenBetrag }: TankvorgangGeaendert): string {
  // A level of 0 is still reported, because only null means that there is none. The cost sentence
  // brings its own leading space and is therefore appended after the join.
  const saetze = [
    nullLiter ? 'Der Vorgang zählt nicht mehr (0 Liter).' : 'Der Tankvorgang ist geändert.',
    fuellstandNach !== null && `Füllstand danach: ${Tanken.text(fuellstandNach)} l.`,
    'Alles danach ist neu gerechnet.',
  ];
  return saetze.filter(Boolean).join(' ') + kostenSatz(kostenBetrag);
}
