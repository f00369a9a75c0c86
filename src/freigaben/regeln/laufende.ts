/** Which of the lendings that the service lists the borrower's own record of a vehicle stands for. */
import { addTage } from '../../kern/regeln/zeit.ts';
import { type ErhalteneFreigabe, giltNoch } from './dienstliste.ts';
import { statusHier } from './leihzeit.ts';

/** By the days of the place where the boat is; the service takes one for begun while another runs there. */
const RANGFOLGE = ['aktiv', 'planung', 'abgelaufen'];

/** Each vehicle once: a trip that runs goes before the planning of the next. */
export function laufendeLeihen(
  erhalten: readonly ErhalteneFreigabe[],
  heute: string,
): ErhalteneFreigabe[] {
  const offene = erhalten.filter(({ status }) => status === 'aktiv' || status === 'planung');
  const geordnete = RANGFOLGE.flatMap((rang) =>
    offene.filter((leihe) => statusHier(leihe, heute) === rang),
  );
  return geordnete
    .filter((leihe) => geordnete.find((eine) => gleichesFahrzeug(eine, leihe)) === leihe)
    .map((leihe) => ({ ...leihe, bis: endeMitFolgenden(leihe, erhalten) }));
}

/** With which the vehicle came to the borrower, though a later one may have been agreed before. */
export function ersteLeihe(
  leihe: ErhalteneFreigabe,
  erhalten: readonly ErhalteneFreigabe[],
): ErhalteneFreigabe {
  const beginn = ({ planAb, ab }: ErhalteneFreigabe) => planAb || ab;
  return erhalten
    .filter((eine) => gleichesFahrzeug(eine, leihe))
    .reduce((erste, eine) => (beginn(eine) <= beginn(erste) ? eine : erste), leihe);
}

function gleichesFahrzeug(a: ErhalteneFreigabe, b: ErhalteneFreigabe): boolean {
  return a.fahrzeugId === b.fahrzeugId && a.von === b.von;
}

/**
 * Who keeps the vehicle without a day between may be out of the network when the next lending begins, and
 * must not find it locked.
 */
function endeMitFolgenden(
  leihe: ErhalteneFreigabe,
  erhalten: readonly ErhalteneFreigabe[],
): string {
  const naechste = erhalten.find(
    (eine) =>
      giltNoch(eine) &&
      gleichesFahrzeug(eine, leihe) &&
      eine.rechte === leihe.rechte &&
      eine.ab <= addTage(leihe.bis, 1) &&
      eine.bis > leihe.bis,
  );
  return naechste ? endeMitFolgenden({ ...leihe, bis: naechste.bis }, erhalten) : leihe.bis;
}
