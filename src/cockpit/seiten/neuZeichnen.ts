import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { enc, teileVon } from '../../kern/seiten/wegweiser.ts';
import { zeige } from '../../kern/seiten/zyklus.ts';

/** Builds the cockpit again, unless the user has gone elsewhere. A failure ends on the error page. */
export async function cockpitNeuZeichnen(aktivitaetId: string): Promise<void> {
  if (!aufAktivitaetsseite(aktivitaetId)) return;
  reiterWahl.set(aktivitaetId, 'cockpit');
  await zeige().catch(() => {});
}

export function aufAktivitaetsseite(aktivitaetId: string): boolean {
  return teileVon(location.hash).join('/') === `aktivitaet/${enc(aktivitaetId)}`;
}
