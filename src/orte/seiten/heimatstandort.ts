/*
 * Shows a vehicle's home site and lets the user choose another. The block draws what its caller
 * has already loaded: the present site with a link to its place, the way to the form, and the
 * earlier choices. The form loads the vehicle and its present site, builds the options from the
 * lists of sites and places, and saves the id of the chosen site. It then returns to the vehicle's
 * page.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import type { Feld, Wahl } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { absatz, block, hilfe, klappe, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../kern/seiten/formular/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Heimatstandort } from '../daten/heimatstandort.ts';
import { namenAus } from '../regeln/namen.ts';
import { adresseVon } from './benannt.ts';

export function heimatstandortBereich(
  { standort, verlauf }: Heimatstandort,
  fahrzeugId: string,
): HTMLElement {
  const wahl = standort ? 'Heimatstandort ändern' : 'Heimatstandort wählen';
  // The history appears from two entries on, since a single one would only repeat the site shown
  // above it.
  return block(
    'Heimatstandort',
    standort
      ? absatz(
          verweis(standort.ortName, adresseVon('ort', standort.ortId), ''),
          `, ${standort.name}`,
        )
      : hilfe('Noch kein Heimatstandort gewählt.'),
    knopfreihe(verweis(wahl, fahrzeugAdresse(fahrzeugId, 'heimatstandort'))),
    verlauf.length > 1 && bisherigeWahlen(verlauf),
  );
}

export async function heimatstandortFormular(id: string): Promise<void> {
  // Neither load needs the other, so they run side by side. The second result is taken apart
  // before the vehicle is checked, so it must be an object even for an unknown id; only `standort`
  // in it may be empty.
  const [fahrzeug, { standort }] = await Promise.all([
    daten().fahrzeugLaden(id),
    daten().fahrzeugStandort(id),
  ]);
  if (!fahrzeug) return nichtGefunden('Fahrzeug nicht gefunden');
  // Waits for the loads above because it needs the id of the present site. An unknown vehicle has
  // already left by then, without the lists being read.
  const optionen = await waehlbare(standort?.id);
  const feld: Feld = {
    key: 'standortId',
    label: 'Heimatstandort',
    typ: 'auswahl',
    leerText: '– keiner –',
    optionen,
  };
  const zurueck = fahrzeugAdresse(id);
  einfachFormular({
    titel: 'Heimatstandort wählen',
    krumen: krumen([...WEG_FAHRZEUGE, [nameVon(fahrzeug), zurueck], ['Heimatstandort']]),
    zurueck,
    intro:
      optionen.length > 0
        ? absatz(
            'Wo steht das Fahrzeug normalerweise, zum Beispiel am Liegeplatz oder in der Garage? Die Wahl lässt sich jederzeit ändern, der frühere Stand bleibt im Verlauf.',
          )
        : warnkarte(
            'warnung',
            null,
            absatz('Es gibt noch keinen Standort. Lege zuerst einen Ort mit einem Standort an.'),
            knopfreihe(verweis('Zu den Orten', '#/orte')),
          ),
    werte: { standortId: standort?.id ?? '' },
    // Without a site to choose from the form has no fields at all, and the intro shows the warning
    // with the way to the places instead.
    gruppen: () => (optionen.length > 0 ? [{ felder: [feld] }] : []),
    speichern: (werte) => daten().fahrzeugStandortSetzen(id, String(werte['standortId'])),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}

/** The present home site stays in the list even when it is hidden. */
async function waehlbare(bisher: string | undefined): Promise<Wahl[]> {
  // A site holds only the id of its place, so the places are read too, to put their names into the
  // labels.
  const [standorte, orte] = await Promise.all([daten().standorteListe(), daten().orteListe()]);
  const ortName = namenAus(orte, 'Ort');
  // Without the exception for `bisher` the form could open with a value that is missing from its
  // own options. Place „Kappeln“ and site „Liegeplatz 12“ give the label „Kappeln, Liegeplatz 12“,
  // so sorting by label keeps the sites of a place together. The sort works in place, but on the
  // new array from map, not on the loaded list.
  return standorte
    .filter((standort) => !istAusgeblendet(standort) || standort.objekt.id === bisher)
    .map((standort) => ({
      wert: standort.objekt.id,
      label: `${ortName(standort.objekt.ortId)}, ${nameVon(standort)}`,
    }))
    .sort((a, b) => vergleicheNamen(a.label, b.label));
}

function bisherigeWahlen(verlauf: Heimatstandort['verlauf']): HTMLElement {
  // Entry 0 is marked as the present choice, so the history must arrive with the newest entry
  // first. An `alt` of null means that there was no site before: the line reads „Gewählt: B“.
  // Otherwise the old name is struck through, as in „A → B“.
  const schritte = verlauf.map(({ eintrag, alt, neu }, i) =>
    h(
      'li',
      { class: i === 0 && 'aktuell' },
      h(
        'p',
        { class: 'wann' },
        Hilfen.zeitpunkt(eintrag.erstelltAm),
        i === 0 && [' ', h('span', { text: 'aktuell' })],
      ),
      absatz(alt === null ? 'Gewählt: ' : [h('del', { text: alt }), ' → '], neu),
    ),
  );
  // The count includes the present choice: three entries give „(3)“, the first of them marked as
  // current.
  const liste = klappe(`Verlauf des Heimatstandorts (${verlauf.length})`, h('ol', null, schritte));
  liste.classList.add('verlauf');
  return liste;
}
