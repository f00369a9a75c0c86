import { onTestFinished } from 'vitest';
import { Daten } from '../../../daten.ts';
import { BrowserGeheimfach } from '../geheimfach.ts';
import { IdbSpeicher } from '../speicher/index.ts';

/** A name for a database that is gone again after the test. */
export function datenbankName(): string {
  const name = `test-${crypto.randomUUID()}`;
  onTestFinished(() => {
    indexedDB.deleteDatabase(name);
  });
  return name;
}

/** An open store; several over one name are as several windows have them. */
export async function geoeffnet(name = datenbankName()): Promise<IdbSpeicher> {
  const speicher = await new IdbSpeicher(name).oeffnen();
  onTestFinished(() => speicher.db?.close());
  return speicher;
}

/**
 * Another window of the application: modules of its own over the same storage and locks. With `anders` it
 * is one of another version, which has other text in these modules.
 */
export function anderesFenster(anders: Readonly<Record<string, string>> = {}): {
  laden: (modul: string) => Promise<unknown>;
  schliessen: () => void;
} {
  const rahmen = document.createElement('iframe');
  document.body.append(rahmen);
  const module = Object.entries(anders).map(([modul, text]) => [
    `/src/${modul}`,
    `data:text/javascript,${encodeURIComponent(text)}`,
  ]);
  const karte = document.createElement('script');
  karte.type = 'importmap';
  karte.textContent = JSON.stringify({ imports: Object.fromEntries(module) });
  rahmen.contentDocument?.head.append(karte);
  onTestFinished(() => rahmen.remove());
  const fenster = rahmen.contentWindow as (Window & typeof globalThis) | null;
  return {
    laden: (modul) => fenster?.eval(`import('/src/${modul}')`),
    schliessen: () => rahmen.remove(),
  };
}

/** A data door with a store and protected storage of its own, or over those of another door. */
export async function tuerUeber({
  name = datenbankName(),
  geheimfach = new BrowserGeheimfach(datenbankName()),
} = {}): Promise<{ tuer: Daten; name: string; geheimfach: BrowserGeheimfach }> {
  const tuer = new Daten(await geoeffnet(name), { geheimfach });
  return { tuer, name, geheimfach };
}

/** A data door in a real second window, over the same store and secrets: it shares no module. */
export async function tuerImAnderenFenster(
  hier: { name: string; geheimfach: BrowserGeheimfach },
  anders: Readonly<Record<string, string>> = {},
): Promise<Daten> {
  const { laden } = anderesFenster(anders);
  const tuer = (await laden('daten.ts')) as typeof import('../../../daten.ts');
  const idb = (await laden('kern/daten/speicher/idb.ts')) as typeof import('../speicher/idb.ts');
  const speicher = await new idb.IdbSpeicher(hier.name).oeffnen();
  onTestFinished(() => speicher.db?.close());
  return new tuer.Daten(speicher, { geheimfach: hier.geheimfach });
}
