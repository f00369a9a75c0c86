import { abgeschlossen, ergebnisVon } from './speicher/anfrage.ts';

/** The protected storage of this device, apart from the records: secrets by name. */
export interface Geheimfach {
  alles(): Promise<Record<string, string>>;
  /** Stores the given secrets and drops every other. */
  ersetzen(geheimnisse: Record<string, string>): Promise<void>;
}

/**
 * Keeps the secrets in a small database of its own, sealed with a key that the browser never hands
 * out. Where there is no such key (an address that is not secure) there is nothing to read, and
 * storing a secret fails; it never falls back to clear text.
 */
export class BrowserGeheimfach implements Geheimfach {
  private readonly name: string;

  constructor(name = 'drovalin-geheim') {
    this.name = name;
  }

  async alles(): Promise<Record<string, string>> {
    if (!verfuegbar()) return {};
    const umschlag: Umschlag | undefined = await this.mitAblage('readonly', (ablage) =>
      ablage.get(UMSCHLAG),
    );
    return umschlag ? entsiegelt(umschlag) : {};
  }

  async ersetzen(geheimnisse: Record<string, string>): Promise<void> {
    const leer = Object.keys(geheimnisse).length === 0;
    if (!verfuegbar()) {
      if (leer) return;
      throw new Error(
        'Hier lässt sich nichts geschützt speichern. Bitte Drovalin über eine sichere Adresse öffnen (https).',
      );
    }
    const umschlag = leer ? null : await versiegelt(geheimnisse);
    await this.mitAblage('readwrite', (ablage) =>
      umschlag ? ablage.put(umschlag, UMSCHLAG) : ablage.delete(UMSCHLAG),
    );
  }

  private async mitAblage(
    art: IDBTransactionMode,
    auftrag: (ablage: IDBObjectStore) => IDBRequest,
  ) {
    const oeffnung = indexedDB.open(this.name, 1);
    oeffnung.onupgradeneeded = () => void oeffnung.result.createObjectStore(ABLAGE);
    const db = await ergebnisVon(oeffnung);
    try {
      const vorgang = db.transaction(ABLAGE, art, { durability: 'strict' });
      const anfrage = auftrag(vorgang.objectStore(ABLAGE));
      await abgeschlossen(vorgang, 'Das geschützte Speichern wurde abgebrochen.');
      return anfrage.result;
    } finally {
      db.close();
    }
  }
}

const ABLAGE = 'geheimnisse';
const UMSCHLAG = 'umschlag';

/** All secrets with the key that seals them, in one record, so that they always fit together. */
interface Umschlag {
  readonly schluessel: CryptoKey;
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly inhalt: ArrayBuffer;
}

function verfuegbar(): boolean {
  return Boolean(globalThis.indexedDB && globalThis.crypto?.subtle);
}

async function versiegelt(geheimnisse: Record<string, string>): Promise<Umschlag> {
  const verfahren = { name: 'AES-GCM', length: 256 };
  const schluessel = await crypto.subtle.generateKey(verfahren, false, ['encrypt', 'decrypt']);
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const klartext = new TextEncoder().encode(JSON.stringify(geheimnisse));
  const inhalt = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, schluessel, klartext);
  return { schluessel, iv, inhalt };
}

async function entsiegelt(umschlag: Umschlag): Promise<Record<string, string>> {
  const { schluessel, iv, inhalt } = umschlag;
  const klartext = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, schluessel, inhalt);
  return JSON.parse(new TextDecoder().decode(klartext));
}
