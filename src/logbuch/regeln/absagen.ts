/*
 * Decides whether the logbook may be written and turns each reason against it into a refusal with
 * a message for the user. zumSchreiben guards what was loaded and passes it on marked as ok, while
 * cockpitAbsage guards entries from the cockpit by today's date. Both refuse a cancelled activity
 * with the same text.
 */
import { IST_STORNIERT } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { type Absage, absage } from '../../kern/regeln/ergebnis.ts';
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { cockpitMoeglich } from './logbuch/index.ts';

export const TAG_FEHLT = 'Dieser Tag wurde nicht gefunden.';
export const EREIGNIS_FEHLT = 'Dieses Ereignis wurde nicht gefunden.';
export const WECHSEL_FEHLT = 'Dieser Wechsel wurde nicht gefunden.';

export function istStorniert(aktivitaet: AktivitaetGeladen | null): boolean {
  // A missing activity counts as not cancelled, so zumSchreiben lets a record pass whose
  // aktivitaet is null.
  return aktivitaet?.aktuell.werte.status === 'storniert';
}

/** What was loaded, unless it is missing or belongs to a cancelled activity. */
export function zumSchreiben<G extends { readonly aktivitaet: AktivitaetGeladen | null }>(
  geladen: G | null,
  fehlt: string,
): ({ ok: true } & G) | Absage {
  if (!geladen) return absage({ allgemein: fehlt });
  if (istStorniert(geladen.aktivitaet)) return absage({ allgemein: IST_STORNIERT });
  return { ok: true, ...geladen };
}

/** Why the cockpit may not write today, or nothing when it may. */
export function cockpitAbsage(aktivitaet: AktivitaetGeladen, heute: string): Absage | null {
  const { werte } = aktivitaet.aktuell;
  const { grund } = cockpitMoeglich(werte, heute);
  const nurImZeitraum = 'Das Cockpit trägt nur ein, wenn heute im Zeitraum liegt.';
  const texte = {
    storniert: IST_STORNIERT,
    geplant: `Die Aktivität beginnt erst am ${datum(werte.vonDatum)}. ${nurImZeitraum}`,
    vorbei: `Die Aktivität war bis ${datum(werte.bisDatum)}. ${nurImZeitraum} Im Logbuch kannst du Tage ergänzen und nachtragen.`,
  };
  // Without a reason the empty value itself is returned, which callers read as permission.
  return grund && absage({ allgemein: texte[grund] });
}
