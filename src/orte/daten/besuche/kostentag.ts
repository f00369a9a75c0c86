import type { Daten } from '../../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Wert } from '../../../kern/regeln/werte.ts';
import type { Besuchstand } from '../../regeln/saetze.ts';
import { folgesatz } from '../schreiben.ts';

/**
 * What was entered together with a visit has its day from there, and follows when a corrected arrival
 * moves the visit, unless somebody gave it another day since. An amount that was added later has a day
 * of its own. The caller holds `KOSTENSCHLANGE`.
 */
export async function kostenNachBesuchstag(
  tuer: Daten,
  besuche: readonly Besuchstand[],
  datum: Wert,
): Promise<Schreibeintrag[]> {
  const verschobene = besuche.filter(({ aktuell }) => aktuell.werte['datum'] !== datum);
  if (!datum || verschobene.length === 0) return [];
  const jetzt = tuer.jetzt();
  const posten = (await tuer.kostenAlleSammeln()).filter(({ objekt, aktuell: { werte } }) =>
    verschobene.some(
      (besuch) =>
        besuch.objekt.id === werte['besuchId'] &&
        besuch.objekt.erstelltAm === objekt.erstelltAm &&
        besuch.aktuell.werte['datum'] === werte['datum'],
    ),
  );
  return posten.map(({ aktuell }) => folgesatz(aktuell, { ...aktuell.werte, datum }, jetzt));
}
