import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { kreuzLaden } from './kreuzen/lauf.ts';

/** What only the cockpit of a boat shows. A part that fails is left out: the buttons must work. */
export async function seemannschaftLaden(a: AktivitaetGeladen) {
  if (a.fahrzeug.welt !== 'wasser') return null;
  const { id } = a.aktivitaet;
  const nichts = () => null;
  const [segel, fahrt, steuerkurs, kreuzen] = await Promise.all([
    segelLaden(a.fahrzeug.id).catch(nichts),
    daten().fahrtarten(a).catch(nichts),
    daten().steuerkursJetzt(id).catch(nichts),
    kreuzLaden(id).catch(nichts),
  ]);
  return { segel, fahrt, steuerkurs, kreuzen };
}

async function segelLaden(fahrzeugId: string) {
  const liste = await daten().segelListe(fahrzeugId);
  const ids = liste.map(({ id }) => id);
  return liste.length > 0 ? { liste, stand: await daten().segelLage(fahrzeugId, ids) } : null;
}
