import { MOTOR_ABLAGE } from '../../regeln/motorablage.ts';

export type Fortschritt = (text: string) => void;

/** Loader, worker, the two builds of the core, and what the engine knows about German. */
export const DATEIEN = TEXTERKENNUNG.map(([adresse]) => adresse);

/** The folder of the engine, or a file in it, as the engine wants it: with the whole address. */
export function motorAdresse(datei = ''): string {
  const [erste = ''] = DATEIEN;
  return new URL(erste.replace(/[^/]*$/, datei), document.baseURI).href;
}

/**
 * Stores the engine on the device, so that it reads without a network too. Where that fails, the
 * engine asks the network by itself.
 */
export async function bereitmachen(fortschritt?: Fortschritt): Promise<boolean> {
  try {
    const ablage = await caches.open(MOTOR_ABLAGE);
    for (const [i, [adresse, integrity]] of TEXTERKENNUNG.entries()) {
      const url = new URL(adresse, document.baseURI).href;
      if (await ablage.match(url, { ignoreVary: true })) continue;
      fortschritt?.(
        `Erkennung wird einmalig auf das Gerät geladen (${i + 1} von ${TEXTERKENNUNG.length}) …`,
      );
      const antwort = await fetch(url, { integrity, cache: 'reload' });
      if (!antwort.ok) throw new Error(`Datei fehlt: ${adresse.split('/').at(-1)}`);
      await ablage.put(url, antwort);
    }
    await altesLoeschen(ablage);
    return true;
  } catch {
    return false;
  }
}

/** The files of an earlier engine, now that this one is whole. */
async function altesLoeschen(ablage: Cache): Promise<void> {
  const ordner = motorAdresse();
  const alte = (await ablage.keys()).filter(({ url }) => !url.startsWith(ordner));
  await Promise.all(alte.map((anfrage) => ablage.delete(anfrage, { ignoreVary: true })));
}
