// What the user does in the same way in both seasons.
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { type Anwendung, mitZweitemGeraet, type Umstaende } from '../bordmittel.ts';
import { type Datei, type Eingaben, Nutzer, oeffnen } from './nutzer.ts';
import { PIXEL, weltEinrichten } from './welt.ts';

export const FOTO = { name: 'foto.png', mimeType: 'image/png', buffer: PIXEL };

/** A further device, which lives in the same season. */
export function mitGeraet(
  anwendung: Anwendung,
  zeit: string,
  tun: (n: Nutzer) => Promise<void>,
  umstaende?: Umstaende,
): Promise<void> {
  const einrichten = async (seite: Page) => {
    await weltEinrichten({ ...anwendung, seite, kontext: seite.context() }, zeit);
    return tun(new Nutzer(seite));
  };
  return mitZweitemGeraet(anwendung, einrichten, umstaende);
}

export async function ortAnlegen(n: Nutzer, name: string): Promise<void> {
  await n.gehtZu('Stammdaten', 'Orte', 'Ort suchen');
  await n.fuellt({ Ort: name });
  await n.drueckt('Ort suchen');
  await n.tippt(name);
}

export function zumFahrzeug(n: Nutzer, name: string): Promise<void> {
  return n.gehtZu('Stammdaten', 'Fahrzeuge', name);
}

/** Only then has the cockpit a button for refuelling, gas and water. */
export function ereignisartenUebernehmen(n: Nutzer): Promise<void> {
  return n.gehtZu('Stammdaten', 'Arten von Ereignissen', 'Vorschläge für Fahrzeugarten');
}

/** On the open form of a tank. */
export async function tankSpeichern(n: Nutzer, liter: string, eingaben: Eingaben): Promise<void> {
  await n.fuellt(eingaben);
  await n.drueckt('Merkmal hinzufügen');
  await n.fuellt({ 'Merkmal 1': 'Tankinhalt', 'Wert 1': liter });
  await n.tippt('Speichern');
}

/** Gives the file, as it lies among the downloads. */
export async function sichern(n: Nutzer): Promise<Datei> {
  await n.gehtZu('Einstellungen', 'Deine Daten', 'Sicherung', 'Sicherung erstellen');
  await n.siehtGleich('Sicherung erstellen');
  n.seite.once('dialog', (ohneSchluesselwort) => ohneSchluesselwort.accept());
  await n.drueckt('Sicherung erstellen');
  return heruntergeladen(n, 'Auf dem Gerät speichern');
}

/** The file that a button saves. */
export async function heruntergeladen(n: Nutzer, knopf: string): Promise<Datei> {
  const [datei] = await Promise.all([n.seite.waitForEvent('download'), n.drueckt(knopf)]);
  const buffer = await readFile(await datei.path());
  return { name: datei.suggestedFilename(), mimeType: 'application/octet-stream', buffer };
}

export async function wiederherstellen(n: Nutzer, datei: Datei): Promise<void> {
  await oeffnen(n.seite, '#/einstellungen/wiederherstellen');
  await n.fuellt({ Sicherungsdatei: datei, 'Ich weiß es': true });
  await n.drueckt('Jetzt wiederherstellen');
  await n.liest('Wiederhergestellt: Die Sicherung');
}
