import { istVerkauft } from '../../fahrzeuge/regeln/abgabe.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import { nurLesenSetzen } from '../../kern/seiten/nurLesen.ts';
import { hashParam, teileVon } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';

/** The stores of the records that a vehicle has, by the first word of their pages. */
const SEITEN: Readonly<Record<string, Tabelle>> = {
  ...{ fahrzeug: 'fahrzeuge', motoren: 'fahrzeuge', komponente: 'komponenten' },
  ...{ zaehler: 'zaehler', frist: 'fristen', vorgang: 'vorgaenge', kosten: 'kosten' },
  ...{ dokument: 'dokumente', nachweis: 'nachweise', anforderung: 'anforderungen' },
};

/** Of a vehicle that is sold these go on: an invoice comes late, and the new owner wants his file. */
const NACH_ABGABE = ['kosten', 'uebergabe'];

/** Before each page: whether it belongs to a vehicle that is sold, or whose lending is over. */
export async function schreibschutzLesen(): Promise<void> {
  const teile = teileVon(location.hash);
  const [art = '', id = ''] = teile;
  const tabelle = Object.hasOwn(SEITEN, art) && SEITEN[art];
  // Who is still out when the lending ends needs his engines.
  const unterwegs = art === 'motoren' && hashParam('aktivitaet');
  if (!tabelle || unterwegs) return nurLesenSetzen(false);
  const fahrzeug = await daten()
    .fahrzeugZu(tabelle, id)
    .catch(() => null);
  if (istVerkauft(fahrzeug)) {
    return nurLesenSetzen(!teile.some((teil) => NACH_ABGABE.includes(teil)), NACH_ABGABE);
  }
  const gesperrt = await daten()
    .nurLesbar(tabelle, id)
    .catch(() => null);
  nurLesenSetzen(gesperrt !== null);
}
