import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { umMitternacht } from '../../kern/seiten/ablauf/zeitgeber.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { cockpitAbsage } from '../../logbuch/regeln/absagen.ts';
import { abgesagt } from './bedienung.ts';
import type { Cockpitdaten } from './laden.ts';
import { meldungBauen } from './meldung.ts';
import { cockpitNeuZeichnen } from './neuZeichnen.ts';

/**
 * At midnight the cockpit turns to the new day. Once that lies more than a day beyond the activity it
 * only says so: a new build would be the logbook, and would end the recording of whoever is still out.
 */
export function tageswechselPlanen({ id, a }: Cockpitdaten, meldungen: HTMLElement): void {
  umMitternacht(() => {
    const heute = daten().heute();
    const absage = cockpitAbsage(a, heute);
    if (dauertAn(a, heute)) cockpitNeuZeichnen(id);
    else if (absage) meldungen.replaceChildren(meldungBauen(abgesagt(absage)));
  });
}
