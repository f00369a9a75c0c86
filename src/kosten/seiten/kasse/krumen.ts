import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetAdresse, KR_AKTIVITAETEN } from '../../../aktivitaeten/seiten/krumen.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { krumen } from '../../../kern/seiten/rahmen.ts';
import { reisekasseAdresse } from '../adressen.ts';

/** The trail to the kitty of an activity, or to a form below it. */
export function kassenkrumen(reise: AktivitaetGeladen, formular?: string): HTMLElement {
  const { id } = reise.aktivitaet;
  const weg = [...KR_AKTIVITAETEN, [nameVon(reise), aktivitaetAdresse(id)] as const];
  return krumen(
    formular
      ? [...weg, ['Reisekasse', reisekasseAdresse(id)], [formular]]
      : [...weg, ['Reisekasse']],
  );
}
