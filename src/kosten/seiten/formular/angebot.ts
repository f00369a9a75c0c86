/*
 * Collects the choices for the lists of the cost form. It starts from the vehicle and the values
 * of the Ausgangslage, loads the lists side by side, and then asks for the kitties of the
 * activities that remain. A value that the post already holds stays on offer even if it would be
 * filtered out otherwise, so that a correction can show and keep it.
 */
import { zeitraumText } from '../../../aktivitaeten/regeln/anzeige.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { vergleicheNamen } from '../../../kern/regeln/sortierung.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { listenname } from '../../../komponenten/regeln/komponente.ts';
import * as Logbuch from '../../../logbuch/regeln/logbuch/index.ts';
import { sichtbareOptionen } from '../../../orte/regeln/namen.ts';
import { waehrungenMitKurs } from '../../regeln/kassen.ts';
import type { Kostenart } from '../../regeln/kosten/tabellen.ts';
import type { Ausgangslage } from './ausgangslage.ts';

/** What the lists of the cost form offer. */
export interface Angebot {
  readonly arten: readonly Kostenart[];
  readonly zahlungsmittel: readonly Wahl[];
  readonly komponenten: readonly Wahl[];
  readonly aktivitaeten: readonly Wahl[];
  readonly orte: readonly Wahl[];
  readonly tage: readonly (Wahl & { readonly datum: string })[];
  /** The currencies whose rate the kitty of an activity knows, by activity. */
  readonly mitKurs: ReadonlyMap<unknown, readonly string[]>;
}

/** What is hidden or cancelled is left out, unless the post has it already. */
export async function angebotLesen({
  fahrzeugId,
  werte,
  tagesaktivitaet,
}: Ausgangslage): Promise<Angebot> {
  // The logbook is loaded only if an activity for the days is given; otherwise null takes its
  // place and tage ends up empty. The order of the names must match the order of the calls.
  const [arten, mittel, komponenten, aktivitaeten, orte, logbuch] = await Promise.all([
    daten().kostenartenListe(),
    daten().zahlungsmittelListe(),
    daten().komponentenListe(fahrzeugId),
    daten().aktivitaetenListe(),
    daten().orteListe(),
    tagesaktivitaet ? daten().logbuchLaden(tagesaktivitaet) : null,
  ]);
  // Offers the activities of this vehicle that are not cancelled, plus the one the post belongs
  // to, whatever its vehicle or status. A post on a cancelled trip thus still finds its trip in
  // the list.
  const reisen = aktivitaeten.filter(
    ({ objekt, aktuell, status }) =>
      (aktuell.werte.fahrzeugId === fahrzeugId && status !== 'storniert') ||
      objekt.id === werte['aktivitaetId'],
  );
  // Has to wait for the first round, because it needs the ids of the activities that passed the
  // filter.
  const kassen = await daten().kassenListen(reisen.map(({ objekt }) => objekt.id));
  // The components are mapped into a new array before sorting, since sort works in place and would
  // otherwise reorder the loaded list. Hidden kinds, means of payment and days are kept where
  // their id equals the value in werte.
  return {
    arten: arten.filter((art) => !art.ausgeblendet || art.wert === werte['kostenart']),
    zahlungsmittel: mittel.filter((zm) => !zm.ausgeblendet || zm.wert === werte['bezahltMit']),
    komponenten: komponenten
      .map((teil) => ({ wert: teil.komponente.id, label: listenname(teil) }))
      .sort((a, b) => vergleicheNamen(a.label, b.label)),
    aktivitaeten: reisen.map((reise) => ({
      wert: reise.objekt.id,
      label: `${nameVon(reise)} (${zeitraumText(reise.aktuell.werte)})`,
    })),
    orte: sichtbareOptionen(orte, [werte['ortId']]),
    tage: (logbuch?.abschnitte ?? [])
      .filter(({ objekt, ausgeblendet }) => !ausgeblendet || objekt.id === werte['abschnittId'])
      .map(({ objekt, aktuell }) => ({
        wert: objekt.id,
        label: Logbuch.tagText(aktuell.werte),
        datum: alsText(aktuell.werte['datum']),
      })),
    mitKurs: new Map([...kassen].map(([id, ihre]) => [id, waehrungenMitKurs(ihre)])),
  };
}
