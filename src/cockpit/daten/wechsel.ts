/*
 * Reads and writes the settings for the change of views, one document per activity. Both ways pass
 * through the rules of `CockpitWechsel`: reading fills gaps with defaults, writing takes only what
 * the form check has accepted.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import * as CockpitWechsel from '../regeln/cockpitWechsel/index.ts';

/** Which views the cockpit of an activity shows in turn. */
const ansichtenwechselDaten = abschnitt({
  async cockpitWechsel(aktivitaetId: string): Promise<CockpitWechsel.Einstellung> {
    return CockpitWechsel.lesen(await this.einstellungLesen(dokumentId(aktivitaetId)));
  },

  async cockpitWechselSetzen(
    aktivitaetId: string,
    werte: Rohwerte,
  ): Promise<Ergebnis<{ einstellung: CockpitWechsel.Einstellung }>> {
    const ergebnis = CockpitWechsel.ausFormular(werte);
    // A refusal goes back with its messages by field, and the stored settings stay as they were.
    if (!ergebnis.ok) return ergebnis;
    await this.einstellungSchreiben({
      id: dokumentId(aktivitaetId),
      aktivitaetId,
      ...ergebnis.einstellung,
      geaendertAm: this.jetzt(),
    });
    // Hands back the checked settings, with duplicate views already dropped, and not the raw form
    // values.
    return ergebnis;
  },
});

type AnsichtenwechselDaten = typeof ansichtenwechselDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnsichtenwechselDaten {}
}

function dokumentId(aktivitaetId: string) {
  return `wechsel-${aktivitaetId}` as const;
}
