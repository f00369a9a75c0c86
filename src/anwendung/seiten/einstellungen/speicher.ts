/*
 * Shows how much space the data takes on this device. `schaetzung` asks the browser and turns gaps
 * into null, and `platzZeilen` puts the result into words.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, block, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite, WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import { belegungZeilen } from '../../../papiere/seiten/belegung.ts';

export interface Schaetzung {
  /**
   * In bytes, as is `quota`; the browser may leave out either.
   */
  readonly usage?: number | undefined;
  readonly quota?: number | undefined;
  /** Whether the browser keeps the data even when space runs short; null when it does not tell. */
  readonly dauerhaft: boolean | null;
}

export async function seiteEinstellungenSpeicher(): Promise<void> {
  const [belegung, platz] = await Promise.all([belegungZeilen(), schaetzung()]);
  einstellungenSeite(
    'Speicher',
    WEG_DATEN,
    '#/einstellungen/daten',
    block('Speicher auf diesem Gerät', belegung, platzZeilen(platz)),
  );
}

/** How much space the browser gives and takes; nothing when it does not tell. Never fails. */
export async function schaetzung(): Promise<Schaetzung | null> {
  // The storage interface is missing in some surroundings, such as pages without a secure
  // connection.
  const speicher = globalThis.navigator?.storage;
  if (!speicher?.estimate) return null;
  // Each question fails on its own. If `persisted` is missing or fails, `dauerhaft` is null and
  // the numbers still count; without numbers the whole result is null.
  const [platz, dauerhaft] = await Promise.all([
    speicher.estimate().catch(() => null),
    speicher.persisted?.().catch(() => null) ?? null,
  ]);
  return platz && { usage: platz.usage, quota: platz.quota, dauerhaft };
}

function platzZeilen(platz: Schaetzung | null): HTMLElement[] {
  // A `quota` of 0 is treated like a missing one. A missing `usage`, by contrast, is shown as 0.
  if (!platz?.quota) {
    return [hilfe('Dieser Browser nennt keine Angabe zum freien Platz.')];
  }
  const erlaubt = Hilfen.groesse(platz.quota);
  const belegt = Hilfen.groesse(platz.usage ?? 0);
  const zeile = absatz(
    `Der Browser erlaubt Drovalin auf diesem Gerät insgesamt etwa ${erlaubt}. Davon sind etwa ${belegt} belegt.`,
  );
  // Null means unknown, so neither promise nor warning follows; false does bring the warning.
  if (platz.dauerhaft === null) return [zeile];
  return [
    zeile,
    hilfe(
      platz.dauerhaft
        ? 'Der Browser löscht diese Daten nicht von selbst.'
        : 'Der Browser darf diese Daten bei Platzmangel löschen. Mit „Zum Startbildschirm hinzufügen“ ist das unwahrscheinlicher.',
    ),
  ];
}
