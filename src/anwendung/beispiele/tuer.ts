import { Daten } from '../../daten.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { DatenOptionen } from '../../kern/daten/daten.ts';
import type { Geheimfach } from '../../kern/daten/geheimfach.ts';
import { MemorySpeicher } from '../../kern/daten/speicher/index.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { Uhr } from './uhr.ts';

/**
 * A data door over an empty store in memory, with the built-in kinds. Its clock stands on a summer's
 * day at noon; `neueTuer(undefined, { jetzt: uhr.jetzt })` gives it one that the test moves.
 */
export function neueTuer(speicher = new MemorySpeicher(), optionen: DatenOptionen = {}): Daten {
  Fahrzeugarten.konfigurieren();
  const tuer = new Daten(speicher, { jetzt: new Uhr().jetzt, ...optionen });
  tuer.datenraumId = 'dr-1';
  return tuer;
}

/** Keeps the secrets of a door in memory, for a test that signs in. */
export function offenesFach(): Geheimfach {
  let inhalt: Record<string, string> = {};
  return {
    alles: async () => inhalt,
    async ersetzen(geheimnisse) {
      inhalt = geheimnisse;
    },
  };
}

/** Creates a vehicle and gives its identifier. */
export async function angelegt(
  tuer: Daten,
  artId: string,
  bezeichnung: string,
  werte: Record<string, unknown> = {},
): Promise<string> {
  return gelungen(await tuer.fahrzeugAnlegen(artId, { bezeichnung, ...werte })).id;
}

/** The answer of an operation that must not be refused. */
export function gelungen<E extends Ergebnis>(ergebnis: E): Extract<E, { ok: true }> {
  if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis.fehler));
  return ergebnis as Extract<E, { ok: true }>;
}

/**
 * A store that takes nothing more once `voll` is set. With `platzFuer` it takes so many records
 * first, which tells one transaction from two writes.
 */
export class VollerSpeicher extends MemorySpeicher {
  override voll = false;
  platzFuer = 0;

  override async mehrereSpeichern(
    ...eintraege: Parameters<MemorySpeicher['mehrereSpeichern']>
  ): Promise<void> {
    if (this.voll) {
      if (eintraege[0].length > this.platzFuer) throw new Error('Der Speicher ist voll.');
      this.platzFuer -= eintraege[0].length;
    }
    await super.mehrereSpeichern(...eintraege);
  }
}

/** The identifier of what an operation creates. */
export async function idVon(anlegen: Promise<Ergebnis<{ id: string }>>): Promise<string> {
  return gelungen(await anlegen).id;
}

/** Creates a person and gives its identifier. */
export function neuePerson(
  tuer: Daten,
  bezeichnung: string,
  werte: Record<string, unknown> = {},
): Promise<string> {
  return idVon(tuer.personAnlegen({ bezeichnung, ...werte }));
}
