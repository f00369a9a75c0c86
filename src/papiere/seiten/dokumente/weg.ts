import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';

/** Something that was loaded with its vehicle, and with its component where it has one. */
export interface AmFahrzeug {
  readonly fahrzeug: Satz;
  readonly fahrzeugAktuell: Eintrag;
  readonly komponente?: Satz | null;
  readonly komponenteAktuell?: Eintrag | null;
}

export function wegZu({
  fahrzeug,
  fahrzeugAktuell,
  komponente,
  komponenteAktuell,
}: AmFahrzeug): Krume[] {
  const weg = [...WEG_FAHRZEUGE, krume('fahrzeug', fahrzeug, fahrzeugAktuell)];
  return komponente && komponenteAktuell
    ? [...weg, krume('komponente', komponente, komponenteAktuell)]
    : weg;
}

/** A record's name and the address of its page. */
export function krume(seite: string, { id }: Satz, aktuell: Eintrag): readonly [string, string] {
  return [nameVon({ aktuell }), `#/${seite}/${enc(id)}`];
}
