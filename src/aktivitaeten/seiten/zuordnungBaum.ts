import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { alsListe } from '../../kern/regeln/werte.ts';
import type { Feldangaben } from '../../kern/seiten/formular/index.ts';
import { auswahlAusZuordnung, auswahlUmschalten } from '../../logbuch/regeln/logbuch/index.ts';

/**
 * The tree of vehicle kinds as the field `gilt` of a form, whose start values get the ticks of
 * their `zuordnung`. A changed tick takes along what lies below it.
 */
export function zuordnungBaumTeile(start: Record<string, unknown>): {
  optionen: Wahl[];
  nachAenderung: NonNullable<Feldangaben['nachAenderung']>;
} {
  start['gilt'] = auswahlAusZuordnung(start['zuordnung']);
  return {
    optionen: Fahrzeugarten.baum().map(({ id, name, tiefe }) => ({ wert: id, label: name, tiefe })),
    nachAenderung(key, zustand, knoten) {
      if (key !== 'gilt') return;
      const jetzt = alsListe(zustand.werte['gilt']).map(String);
      const an = jetzt.includes(knoten);
      const bisher = an ? jetzt.filter((id) => id !== knoten) : [...jetzt, knoten];
      zustand.werte['gilt'] = auswahlUmschalten(bisher, knoten, an);
      zustand.fokusWert = knoten;
    },
  };
}
