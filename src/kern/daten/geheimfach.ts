import { type IDBPDatabase, openDB } from 'idb';

/** The protected storage of this device, apart from the records: secrets by name. */
export interface Geheimfach {
  alles(): Promise<Record<string, string>>;
  /** Stores the given secrets and drops every other. */
  ersetzen(geheimnisse: Record<string, string>): Promise<void>;
}

const ABLAGE = 'geheimnisse';
const SCHLUESSEL = 'schluessel';

type Verschlossen = { readonly iv: Uint8Array<ArrayBuffer>; readonly inhalt: ArrayBuffer };

/**
 * Keeps secrets in a small database of their own, sealed by a key that the browser never hands out:
 * a copy of the database is worthless elsewhere. Without it (an address that is not secure) there
 * is nothing to read, and storing a secret fails; it never falls back to clear text.
 */
export class BrowserGeheimfach implements Geheimfach {
  private readonly name: string;
  private oeffnung: Promise<IDBPDatabase> | null = null;

  constructor(name = 'drovalin-geheim') {
    this.name = name;
  }

  async alles(): Promise<Record<string, string>> {
    if (!verfuegbar()) return {};
    const db = await this.datenbank();
    const schluessel: CryptoKey | undefined = await db.get(ABLAGE, SCHLUESSEL);
    if (!schluessel) return {};
    const namen = (await db.getAllKeys(ABLAGE)).filter((name) => name !== SCHLUESSEL);
    const paare = namen.map(async (name) => {
      const verschlossen: Verschlossen = await db.get(ABLAGE, name);
      return [String(name), await oeffnen(schluessel, verschlossen)] as const;
    });
    return Object.fromEntries(await Promise.all(paare));
  }

  async ersetzen(geheimnisse: Record<string, string>): Promise<void> {
    const eintraege = Object.entries(geheimnisse);
    if (!verfuegbar()) {
      if (eintraege.length === 0) return;
      throw new Error(
        'Hier lässt sich nichts geschützt speichern. Bitte Drovalin über eine sichere Adresse öffnen (https).',
      );
    }
    const db = await this.datenbank();
    // A new key each time: what was sealed with the old one is gone for good.
    const schluessel = await neuerSchluessel();
    const verschlossen = await Promise.all(
      eintraege.map(async ([name, text]) => [name, await verschliessen(schluessel, text)] as const),
    );
    const vorgang = db.transaction(ABLAGE, 'readwrite');
    vorgang.store.clear();
    if (verschlossen.length > 0) vorgang.store.put(schluessel, SCHLUESSEL);
    for (const [name, inhalt] of verschlossen) vorgang.store.put(inhalt, name);
    await vorgang.done;
  }

  private datenbank(): Promise<IDBPDatabase> {
    this.oeffnung ??= openDB(this.name, 1, { upgrade: (db) => void db.createObjectStore(ABLAGE) });
    return this.oeffnung;
  }
}

function verfuegbar(): boolean {
  return Boolean(globalThis.indexedDB && globalThis.crypto?.subtle);
}

function neuerSchluessel(): Promise<CryptoKey> {
  return crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
}

async function verschliessen(schluessel: CryptoKey, text: string): Promise<Verschlossen> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const klartext = new TextEncoder().encode(text);
  return { iv, inhalt: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, schluessel, klartext) };
}

async function oeffnen(schluessel: CryptoKey, { iv, inhalt }: Verschlossen): Promise<string> {
  const klartext = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, schluessel, inhalt);
  return new TextDecoder().decode(klartext);
}
