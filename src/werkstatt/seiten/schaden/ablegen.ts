import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';

export interface Ablage {
  abgelegt: number;
  /** Why the others were not, in their order. */
  readonly fehler: string[];
  stoerungNeu: boolean;
}

/** Files photos and receipts one after another. One that fails stops neither report nor the rest. */
export async function ablegen(berichtId: string, dateien: readonly unknown[]): Promise<Ablage> {
  const ablage: Ablage = { abgelegt: 0, fehler: [], stoerungNeu: false };
  for (const datei of dateien) {
    const ergebnis = await daten()
      .schadensberichtFotoAnlegen(berichtId, datei)
      .catch(() => null);
    if (ergebnis?.ok) {
      ablage.abgelegt++;
      ablage.stoerungNeu ||= ergebnis.stoerungNeu;
    } else {
      ablage.fehler.push(
        ergebnis?.fehler['datei'] ?? ergebnis?.fehler['allgemein'] ?? NICHT_GEKLAPPT,
      );
    }
  }
  return ablage;
}

export function abgelegtText({ abgelegt }: Ablage): string | false {
  return abgelegt > 0 && (abgelegt === 1 ? '1 Foto abgelegt.' : `${abgelegt} Dateien abgelegt.`);
}
