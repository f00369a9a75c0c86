import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';

/** A record's name and the address of its page. */
export function krume(seite: string, { id }: Satz, aktuell: Eintrag): readonly [string, string] {
  return [nameVon({ aktuell }), `#/${seite}/${enc(id)}`];
}
