import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { alsListe } from '../../kern/regeln/werte.ts';
import type { Formularzustand } from '../../kern/seiten/formular/index.ts';
import { auswahlAusZuordnung, auswahlUmschalten } from '../../logbuch/regeln/logbuch/index.ts';

/**
 * The tree of vehicle kinds as the field `gilt` of a form, whose start values get the ticks of
 * their `zuordnung`. A changed tick takes along what lies below it.
 */
export function zuordnungBaumTeile(start: Record<string, unknown>): {
  optionen: Wahl[];
  nachAenderung: (key: string, zustand: Formularzustand) => void;
} {
  let bisher = auswahlAusZuordnung(start['zuordnung']);
  start['gilt'] = bisher;
  return {
    optionen: Fahrzeugarten.baum().map(({ id, name, tiefe }) => ({ wert: id, label: name, tiefe })),
    nachAenderung(key, zustand) {
      if (key !== 'gilt') return;
      const jetzt = alsListe(zustand.werte['gilt']).map(String);
      const knoten =
        jetzt.find((id) => !bisher.includes(id)) ?? bisher.find((id) => !jetzt.includes(id));
      if (!knoten) return;
      bisher = auswahlUmschalten(bisher, knoten, jetzt.includes(knoten));
      zustand.werte['gilt'] = bisher;
      zustand.fokusWert = knoten;
    },
  };
}
