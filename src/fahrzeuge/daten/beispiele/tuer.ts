import { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';
import { Daten } from '../../../daten.ts';
import * as Fahrzeugarten from '../../regeln/fahrzeugarten/index.ts';

/** A data door over an empty store in memory, on a summer's day at noon, with the built-in kinds. */
export function neueTuer(speicher = new MemorySpeicher()): Daten {
  Fahrzeugarten.konfigurieren();
  const tuer = new Daten(speicher, { jetzt: () => '2026-06-15T10:00:00.000Z' });
  tuer.datenraumId = 'dr-1';
  return tuer;
}

/** Creates a vehicle and gives its identifier. */
export async function angelegt(
  tuer: Daten,
  artId: string,
  bezeichnung: string,
  werte: Record<string, unknown> = {},
): Promise<string> {
  const ergebnis = await tuer.fahrzeugAnlegen(artId, { bezeichnung, ...werte });
  if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis.fehler));
  return ergebnis.id;
}

/** A store that takes nothing more once `voll` is set. */
export class VollerSpeicher extends MemorySpeicher {
  voll = false;

  override async mehrereSpeichern(
    ...eintraege: Parameters<MemorySpeicher['mehrereSpeichern']>
  ): Promise<void> {
    if (this.voll) throw new Error('Der Speicher ist voll.');
    await super.mehrereSpeichern(...eintraege);
  }
}
