/*
 * Decides whether an unpacked file can be taken over as a hand-over, and narrows its type for the
 * callers once none of the checks has thrown. The marker in the header is asked for before the
 * version, so that a backup chosen by mistake gets a hint where it belongs.
 */
import { alsTafel } from '../../kern/regeln/werte.ts';
import { type Ausgepackt, beschaedigt, Dateifehler } from '../regeln/sicherung/index.ts';
import type { GeleseneUebergabe } from '../regeln/uebergabe/kopf.ts';
import { UEBERGABE_TABELLEN } from '../regeln/uebergabe/tabellen.ts';
import { saetzePruefen, tabellenVon, versionPruefen } from './dateiPruefen.ts';

/** Returns only when the file holds one vehicle that this version can take over. */
export function uebergabePruefen(gelesen: Ausgepackt): asserts gelesen is GeleseneUebergabe {
  const tabellen = tabellenVon(gelesen);
  const { kopf } = gelesen;
  if (!kopf['uebergabe']) {
    throw new Dateifehler(
      'keine-uebergabe',
      'Das ist keine Übergabedatei. Eine Sicherung gehört unter Einstellungen zu „Wiederherstellen“.',
    );
  }
  versionPruefen(kopf, 'Übergabedatei');
  const fahrzeug = alsTafel(kopf['fahrzeug']);
  // Later steps look up the kind and compare the id of the give-away, so neither may be absent.
  if (typeof fahrzeug['art'] !== 'string' || typeof fahrzeug['uebergabeId'] !== 'string') {
    throw beschaedigt();
  }
  saetzePruefen(gelesen, tabellen, 'Übergabedatei', (tabelle) =>
    (UEBERGABE_TABELLEN as readonly string[]).includes(tabelle),
  );
  // A missing table, an empty one and two vehicles all end here.
  if (!Array.isArray(tabellen['fahrzeuge']) || tabellen['fahrzeuge'].length !== 1) {
    throw beschaedigt('Die Datei ist beschädigt: Es muss genau ein Fahrzeug enthalten sein.');
  }
}
