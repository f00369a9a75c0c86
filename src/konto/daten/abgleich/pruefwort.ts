import type { Satz } from '../../../kern/regeln/saetze.ts';
import { EINSTELLUNG_PRUEFUNG, PRUEFTEXT } from '../../regeln/abgleich.ts';
import { type Geheimschluessel, oeffnen, verschluesseln } from '../../regeln/geheim/index.ts';

/** The sealed text is the same on every device with this keyword. */
export function wortAbdruck(key: Geheimschluessel): Promise<string> {
  return verschluesseln(key, EINSTELLUNG_PRUEFUNG, PRUEFTEXT);
}

/** Whether a keyword opens the check document. */
export async function passt(key: Geheimschluessel, dokument: Satz | null): Promise<boolean> {
  const block: unknown = dokument && Reflect.get(dokument, 'pruefung');
  const text = await oeffnen(key, EINSTELLUNG_PRUEFUNG, block).catch(() => null);
  return text === PRUEFTEXT;
}
