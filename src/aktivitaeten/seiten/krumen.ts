import { KR_FUNKTIONEN } from '../../kern/seiten/krumen.ts';
import { type Krume, krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { satzAdresse } from '../../kern/seiten/wegweiser.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';

export const KR_AKTIVITAETEN: readonly Krume[] = [
  ...KR_FUNKTIONEN,
  ['Aktivitäten', '#/aktivitaeten'],
];

/** The page of an activity, or one below it. */
export function aktivitaetAdresse(id: string, unterseite?: string): string {
  return satzAdresse('aktivitaet', id, unterseite);
}

/** The trail of every page below an activity. */
export function cockpitKrumen(a: AktivitaetGeladen, titel: string): HTMLElement {
  return krumen([...KR_AKTIVITAETEN, aktivitaetKrume(a), [titel]]);
}

export function aktivitaetFehlt(): void {
  nichtGefunden('Aktivität nicht gefunden');
}

/** The frame of a form below an activity: saved or not, it leads back there. */
export function unterAktivitaet(a: AktivitaetGeladen, titel: string) {
  const zurueck = aktivitaetAdresse(a.aktivitaet.id);
  return { titel, krumen: cockpitKrumen(a, titel), zurueck, danach: () => zurueck };
}

export function aktivitaetKrume(a: AktivitaetGeladen): readonly [string, string] {
  return [a.aktuell.werte.bezeichnung, aktivitaetAdresse(a.aktivitaet.id)];
}
