import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import type { Krume } from '../../kern/seiten/rahmen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import type { Bezug } from '../../werkstatt/regeln/bezug.ts';
import type { KomponenteGeladen, Komponentenstand } from '../regeln/komponente.ts';

/** The trail down to a component's parent; with `selbst` it ends with the component as the page. */
export function komponentenKrumen(c: KomponenteGeladen, selbst = false): Krume[] {
  const oben: Krume[] = [
    ...WEG_FAHRZEUGE,
    [nameVon({ aktuell: c.fahrzeugAktuell }), fahrzeugAdresse(c.fahrzeug.id)],
    ...c.weg.map(krume),
  ];
  return selbst ? [...oben, [nameVon(c)]] : oben;
}

/** The trail of a page that lies below a component. */
export function krumenUnter(c: KomponenteGeladen, titel: string): Krume[] {
  return [...komponentenKrumen(c), krume(c), [titel]];
}

/** The page of the parent, or of the vehicle for a main component. */
export function adresseUeber({ weg, fahrzeug }: KomponenteGeladen): string {
  const oben = weg.at(-1);
  return oben ? komponentenAdresse(oben.komponente.id) : fahrzeugAdresse(fahrzeug.id);
}

export function komponentenAdresse(id: string): string {
  return `#/komponente/${enc(id)}`;
}

/** The form of a new main component. */
export function neuAdresse(fahrzeugId: string): string {
  return fahrzeugAdresse(fahrzeugId, 'komponente/neu');
}

function krume(stand: Komponentenstand): Krume {
  return [nameVon(stand), komponentenAdresse(stand.komponente.id)];
}

/** The trail to what something hangs on: the vehicle, then the component where there is one. */
export function wegZu({
  fahrzeug,
  fahrzeugAktuell,
  komponente,
  komponenteAktuell,
}: Bezug): Krume[] {
  const weg: Krume[] = [
    ...WEG_FAHRZEUGE,
    [nameVon({ aktuell: fahrzeugAktuell }), fahrzeugAdresse(fahrzeug.id)],
  ];
  if (!komponente || !komponenteAktuell) return weg;
  return [...weg, [nameVon({ aktuell: komponenteAktuell }), komponentenAdresse(komponente.id)]];
}
