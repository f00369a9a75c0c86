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

/** Before each page: whether it belongs to a borrowed vehicle whose lending is over. */
export async function leihendeLesen(): Promise<void> {
  const [art = '', id = ''] = teileVon(location.hash);
  const tabelle = Object.hasOwn(SEITEN, art) && SEITEN[art];
  // Who is still out when the lending ends needs his engines.
  const unterwegs = art === 'motoren' && hashParam('aktivitaet');
  if (!tabelle || unterwegs) return nurLesenSetzen(false);
  const vorbei = await daten()
    .leihVorbei(tabelle, id)
    .catch(() => null);
  nurLesenSetzen(vorbei !== null);
}
