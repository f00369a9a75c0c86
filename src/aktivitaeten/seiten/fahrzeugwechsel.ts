/*
 * Builds the page reached once an activity's vehicle has changed: it sets out costs, Vorgänge and
 * refuelling entries that still stand with the former vehicle. One call to daten() supplies the
 * activity together with these leftovers. Costs and Vorgänge share one prompt whose button moves
 * them in a single step, while refuelling entries get links to their own forms, because a tank of
 * the new vehicle has to be picked for each.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { absatz } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { nachfrage } from '../../kern/seiten/nachfrage.ts';
import { leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis, wegZumFehlenden } from '../../kern/seiten/verweis.ts';
import { satzAdresse } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { neuAdresse } from '../../komponenten/seiten/krumen.ts';
import { zeitText } from '../regeln/anzeige.ts';
import { aktivitaetAdresse, aktivitaetFehlt, cockpitKrumen } from './krumen.ts';

/** After a trip has got another vehicle: what it has entered for the former one, and whether it comes along. */
export async function seiteFahrzeugwechsel(id: string): Promise<void> {
  const rest = await daten().aktivitaetZurueckgelassen(id);
  // No result means there is nothing to build from, so the not-found page takes over before
  // anything is destructured.
  if (!rest) return aktivitaetFehlt();
  const { a, posten, vorgaenge, getankt } = rest;
  const titel = 'Einträge beim früheren Fahrzeug';
  const { name } = a.fahrzeug;
  // Tanks of the present vehicle, not the former one. The list just decides whether the link for
  // adding a tank appears.
  const tanks = await daten().tankAuswahl(a.fahrzeug.id);
  // Costs pass istSichtbar, Vorgänge do not. liessEtwasZurueck() in the activity form counts by
  // the same rule, so keep both in step, or that form will link to a page with nothing on it.
  const zeilen = [
    ...vorgaenge.map((vorgang) => link('vorgang', vorgang.vorgang.id, nameVon(vorgang))),
    ...posten
      .filter(istSichtbar)
      .map(({ objekt, aktuell: { werte } }) => [
        link('kosten', objekt.id, alsText(werte['bezeichnung'])),
        `: ${Hilfen.euro(Number(werte['betrag']))}`,
      ]),
  ];
  seite(
    titel,
    [
      cockpitKrumen(a, titel),
      h('h1', { text: titel }),
      zeilen.length + getankt.length === 0 && absatz(`Alles ist bei „${name}“ eingetragen.`),
      nachfrage(
        `Diese Einträge der Aktivität stehen noch beim früheren Fahrzeug. War es das falsche, gehören sie zu „${name}“. War es wirklich dabei, lass sie dort.`,
        zeilen,
        meldeknopf(`Zu „${name}“ umbuchen`, 'knopf leise', {
          // Passes the activity's id, not the rows on display, so what gets moved is settled
          // behind daten().
          tun: () => daten().aktivitaetMitnehmen(id),
          meldung: () => `Umgebucht zu „${name}“.`,
        }),
      ),
      nachfrage(
        `Getankt ist noch in einen Tank des früheren Fahrzeugs. Wähle dort den Tank von „${name}“.`,
        getankt.map(({ objekt, aktuell: { werte } }) => {
          const text = `${alsText(werte['tankName'])}, ${zeitText(werte.datum, werte.zeit)}`;
          return wegZumFehlenden(text, satzAdresse('ereignis', objekt.id, 'tanken'));
        }),
        tanks.length === 0 &&
          wegZumFehlenden(`Tank bei „${name}“ hinzufügen`, `${neuAdresse(a.fahrzeug.id)}?art=tank`),
      ),
    ],
    leiste(verweis('Zur Aktivität', aktivitaetAdresse(id))),
  );
}

function link(art: string, id: string, text: string): HTMLElement {
  return h('a', { href: satzAdresse(art, id), text });
}
