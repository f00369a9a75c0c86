import { BrowserGeheimfach, type Geheimfach } from './geheimfach.ts';
import { standardHoleJson } from './netz.ts';
import type { Speicher } from './speicher/index.ts';

export interface DatenOptionen {
  /** The current instant as an ISO text; every date and time of the records comes from it. */
  readonly jetzt?: () => string;
  readonly holeJson?: (url: string) => Promise<unknown>;
  /** Sends to the research service. */
  readonly sendeJson?: (url: string, token: string, inhalt: unknown) => Promise<unknown>;
  /** Sends JSON, or bytes, to the account service. */
  readonly kontoAnfrage?: Kontoanfrage<unknown>;
  readonly kontoBytes?: Kontoanfrage<Uint8Array | Blob | null>;
  readonly geheimfach?: Geheimfach;
}

type Kontoanfrage<Inhalt> = (
  url: string,
  methode: string,
  token: string,
  inhalt: Inhalt,
) => Promise<unknown>;

/**
 * The data door: the only way from the pages to the store and to the services. Its operations come
 * from the sections in the `daten/` folders; each adds itself through `abschnitt` and declares its
 * types on the interface below. Make one through `src/daten.ts`, which knows all sections.
 */
export class Daten {
  readonly speicher: Speicher;
  readonly jetzt: () => string;
  readonly holeJson: (url: string) => Promise<unknown>;
  readonly sendeJsonFn: DatenOptionen['sendeJson'];
  readonly kontoAnfrageFn: DatenOptionen['kontoAnfrage'];
  readonly kontoBytesFn: DatenOptionen['kontoBytes'];
  readonly geheimfach: Geheimfach;

  /** The data room that owns every record; none until `starten` has completed. */
  datenraumId: string | null = null;

  constructor(speicher: Speicher, optionen: DatenOptionen = {}) {
    this.speicher = speicher;
    this.jetzt = optionen.jetzt ?? (() => new Date().toISOString());
    this.holeJson = optionen.holeJson ?? standardHoleJson;
    this.sendeJsonFn = optionen.sendeJson;
    this.kontoAnfrageFn = optionen.kontoAnfrage;
    this.kontoBytesFn = optionen.kontoBytes;
    this.geheimfach = optionen.geheimfach ?? new BrowserGeheimfach();
  }

  /** A page or a tap tells the store that its reads belong together. */
  inEinemZug<E>(arbeit: () => Promise<E>): Promise<E> {
    return this.speicher.inEinemZug(arbeit);
  }
}

/**
 * Adds a section's operations to the data door. Inside them `this` is the door with the operations
 * of all sections, so they call each other freely without importing each other.
 */
export function abschnitt<T extends object>(operationen: T & ThisType<Daten>): T {
  for (const [name, operation] of Object.entries(operationen)) {
    if (Object.hasOwn(alleOperationen, name) && !angekuendigt.delete(name)) {
      throw new Error(`The data door already has „${name}“.`);
    }
    alleOperationen[name] = operation;
  }
  return operationen;
}

/**
 * Announces a section that the start does without. Its operations are there at once, and the first
 * call of one brings them all.
 */
export function spaeterAbschnitt<Modul extends object>(
  laden: () => Promise<Modul>,
  ...namen: readonly (keyof Modul[keyof Modul] & keyof Daten)[]
): void {
  for (const name of namen) {
    angekuendigt.add(name);
    const value = async function (this: Daten, ...werte: unknown[]) {
      await laden();
      return Reflect.apply(Daten.prototype[name] as () => unknown, this, werte);
    };
    alleOperationen[name] = value;
  }
}

/**
 * Not on the door's own prototype: browsers prepare that one anew for each operation that is added,
 * which would take a tenth of every start.
 */
const alleOperationen: Record<string, unknown> = {};
Object.setPrototypeOf(Daten.prototype, alleOperationen);

const angekuendigt = new Set<string>();
