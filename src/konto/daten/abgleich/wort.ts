import { EINSTELLUNG_PRUEFUNG } from '../../regeln/abgleich.ts';
import type { Lauf } from './lauf.ts';
import { passt, wortAbdruck } from './pruefwort.ts';
import { sofortSenden } from './senden.ts';
import { staendeLesen } from './stand.ts';

const DOKUMENT = { tabelle: 'einstellungen', id: EINSTELLUNG_PRUEFUNG } as const;

/**
 * Law 10. The first device with a keyword seals a known text; who can't open it has another keyword,
 * and goes on like a device without one. A text that the service does not have is a leftover of
 * another account or of an old backup, and is written anew when it does not open.
 */
export async function wortPruefen(lauf: Lauf): Promise<void> {
  const { tuer, key } = lauf;
  if (!key) return;
  if (!(await beimDienst(lauf))) {
    if (!(await passt(key, await tuer.einstellungLesen(EINSTELLUNG_PRUEFUNG)))) {
      const pruefung = await wortAbdruck(key);
      const neu = { id: EINSTELLUNG_PRUEFUNG, pruefung, erstelltAm: tuer.jetzt() };
      await tuer.einstellungAendern(EINSTELLUNG_PRUEFUNG, () => neu);
    }
    // Before anything is sealed for the service: another device may be the first at this moment.
    await sofortSenden(lauf, [DOKUMENT]);
  }
  if (await passt(key, await tuer.einstellungLesen(EINSTELLUNG_PRUEFUNG))) return;
  lauf.zahlen.falschesWort = true;
  lauf.key = null;
}

async function beimDienst(lauf: Lauf): Promise<boolean> {
  const [stand] = await staendeLesen(lauf, [DOKUMENT]);
  return Boolean(stand?.h);
}
