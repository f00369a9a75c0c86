import * as Sicherung from '../../../austausch/regeln/sicherung/index.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { MAX_DATEI_BYTES, schluessel } from '../../regeln/abgleich.ts';
import { KEINE_ANTWORT, LAEUFT_SCHON } from '../dienstfrage.ts';
import type { Fehlschlag } from '../senden.ts';
import type { Dateilauf } from './lauf.ts';

/** Nothing when only this transfer failed; what concerns all of them ends the run. */
export async function hinauf(
  lauf: Dateilauf,
  tabelle: string,
  id: string,
  inhalt: Blob,
  verschluesselt: boolean,
): Promise<Readonly<Record<string, unknown>> | null> {
  weiterOderWeichen(lauf);
  const epoche = `&epoche=${encodeURIComponent(lauf.epoche)}`;
  const pfad = `${pfadZu(tabelle, id)}${epoche}${verschluesselt ? '&verschluesselt=1' : ''}`;
  const antwort = await lauf.tuer.kontoBytes('PUT', pfad, inhalt);
  if (!antwort.ok) return gescheitert(lauf, schluessel(tabelle, id), antwort);
  if ('json' in antwort && antwort.json['ok'] === true) return antwort.json;
  throw new Error(KEINE_ANTWORT);
}

export async function herunter(
  lauf: Dateilauf,
  tabelle: string,
  id: string,
): Promise<{ readonly bytes: Blob; readonly verschluesselt: boolean } | null> {
  weiterOderWeichen(lauf);
  const antwort = await lauf.tuer.kontoBytes('GET', pfadZu(tabelle, id));
  if (!antwort.ok) return gescheitert(lauf, schluessel(tabelle, id), antwort);
  if ('bytes' in antwort && antwort.bytes.length > 0) {
    const bytes = new Blob([antwort.bytes as Uint8Array<ArrayBuffer>]);
    return { bytes, verschluesselt: antwort.verschluesselt };
  }
  lauf.zahlen.fehler++;
  return null;
}

/** Puts a content into a locked container, unless it is too large before or after. */
export async function verpackt(
  { wort, zahlen }: Dateilauf,
  kopf: object,
  inhalt: Blob,
): Promise<Blob | null> {
  const gepackt =
    wort && inhalt.size <= MAX_DATEI_BYTES ? await Sicherung.bauen(kopf, [inhalt], wort) : null;
  if (gepackt && gepackt.size <= MAX_DATEI_BYTES) return gepackt;
  zahlen.zuGross++;
  return null;
}

/** The keyword is known to be right, so a content that it does not open concerns no other one. */
export async function ausgepackt(
  { wort, zahlen }: Dateilauf,
  bytes: Blob,
  mime = '',
): Promise<Blob | null> {
  try {
    const { dateien } = await Sicherung.auspacken(bytes, wort ?? '');
    return dateien.datei(0, mime) ?? null;
  } catch (fehler) {
    if (!(fehler instanceof Sicherung.Dateifehler)) throw fehler;
    zahlen.falschesWort = true;
    return null;
  }
}

/**
 * A hundred photos take an hour in a harbour's network. A data run that waits for them may carry the
 * alarm of a watch, so it goes first, and the next file run brings the rest.
 */
function weiterOderWeichen({ tuer, halt }: Dateilauf): void {
  halt.throwIfAborted();
  if (tuer.abgleichLaeuft) throw new Error(LAEUFT_SCHON);
}

function pfadZu(tabelle: string, id: string): string {
  return `/datei?tabelle=${encodeURIComponent(tabelle)}&id=${encodeURIComponent(id)}`;
}

/**
 * A large file that is too much for the network would hold up all behind it and begin anew every minute.
 * By itself the device tries it again after an hour.
 */
export function ruht({ tuer }: Dateilauf, key: string): boolean {
  const am = tuer.zuLangsame?.get(key);
  return Boolean(tuer.autoLaeuft && am && Math.abs(Date.now() - am) < STUNDE_MS);
}

function gescheitert({ tuer, zahlen }: Dateilauf, key: string, antwort: Fehlschlag): null {
  const { fehler, status, feld, zuLangsam } = antwort;
  if (zuLangsam) {
    tuer.zuLangsame ??= new Map();
    tuer.zuLangsame.set(key, Date.now());
  }
  if (status === undefined || status === 401 || feld === 'epoche')
    throw Object.assign(new Error(fehler), { status });
  zahlen.fehler++;
  return null;
}
