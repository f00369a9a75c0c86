import { istTabelle } from '../../kern/regeln/tabellen.ts';
import { type Ausgepackt, Dateifehler } from '../regeln/sicherung/index.ts';
import type { GeleseneSicherung } from '../regeln/sicherungskopf.ts';
import { saetzePruefen, tabellenVon, versionPruefen } from './dateiPruefen.ts';

/** Returns only when the file is a backup that this version can take over as a whole. */
export function sicherungPruefen(gelesen: Ausgepackt): asserts gelesen is GeleseneSicherung {
  const tabellen = tabellenVon(gelesen);
  if (gelesen.kopf['uebergabe'] === true) {
    throw new Dateifehler(
      'uebergabe',
      'Das ist keine Sicherung, sondern eine Übergabedatei für ein einzelnes Fahrzeug. Sie ersetzt nichts. Lies sie unter „Fahrzeug übernehmen“ ein.',
    );
  }
  versionPruefen(gelesen.kopf, 'Sicherung');
  saetzePruefen(gelesen, tabellen, 'Sicherung', istTabelle);
}
