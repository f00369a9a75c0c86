// The borrower's side: the copies that the owners have made for this account, opened and stored.
import type { Fahrzeug } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../../kern/daten/daten.ts';
import { nurText } from '../../../kern/regeln/werte.ts';
import {
  ausBase64,
  entdichten,
  huelleOeffnen,
  type Leihpaar,
} from '../../../konto/regeln/geheim/index.ts';
import { leihInfo } from '../../regeln/leihe.ts';
import { PAPIER_DOK } from '../../regeln/papiere.ts';
import { papiereAus } from '../../regeln/papierkopie.ts';
import { leihpaarVon } from '../leihschluessel/einigung.ts';
import { ablegen, ausBytes, dateiHolen, fandKeinenPlatz, versucht } from '../uebertragung.ts';

/**
 * Without a key pair for this device it ends before a single vehicle is asked for. The vehicles go
 * one after another, and the result counts the copies that eineHolen newly stored, not the
 * vehicles looked at.
 */
export async function kopienHolen(tuer: Daten, halt: AbortSignal): Promise<{ geholt: number }> {
  const paar = leihpaarVon(await tuer.rcGeraet());
  if (!paar) return { geholt: 0 };
  let geholt = 0;
  for (const { fahrzeug } of await tuer.leihFahrzeuge()) {
    halt.throwIfAborted();
    if (await versucht(() => eineHolen(tuer, halt, fahrzeug, paar))) geholt++;
  }
  return { geholt };
}

/**
 * Comes back true only once ablegen has finished; each false before that leaves the stored copy as
 * it was.
 */
async function eineHolen(
  tuer: Daten,
  halt: AbortSignal,
  fahrzeug: Fahrzeug,
  paar: Leihpaar,
): Promise<boolean> {
  const leihe = leihInfo(fahrzeug);
  if (!leihe || leihe.beendet) return false;
  const { freigabeId } = leihe;
  const id = `${PAPIER_DOK}${fahrzeug.id}` as const;
  const frage = `freigabe=${encodeURIComponent(freigabeId)}`;
  const [antwort, hier] = await Promise.all([
    tuer.dienstRufen('GET', `/geteilt/papiere?${frage}`),
    tuer.einstellungLesen(id),
  ]);
  if (!antwort.ok || antwort.json['vorhanden'] !== true) return false;
  const { fingerabdruck, stand, am, vollstaendig, huelle, inhalt } = antwort.json;
  // The envelope is made for one key pair. With the fingerprint of another, paar.privat could not
  // open it.
  if (fingerabdruck !== paar.fp) return false;
  // Both have to match: the same stand under a new freigabeId is fetched again.
  if (hier?.['stand'] === stand && hier?.['freigabeId'] === freigabeId) return false;
  const kopie = `${freigabeId} ${stand}`;
  if (fandKeinenPlatz(tuer, kopie)) return false;

  // The private key opens only the envelope; the key inside it opens the list and then each scan.
  const key = await huelleOeffnen(paar.privat, nurText(huelle));
  const bytes = await entdichten(key, `papiere|${freigabeId}`, ausBase64(nurText(inhalt)));
  const papiere: unknown[] = [];
  for (const { art, werte, datei, nr } of papiereAus(ausBytes(bytes))) {
    const pfad = `/geteilt/papierdatei?${frage}&nr=${nr}`;
    const bindung = `papierdatei|${freigabeId}|${nr}`;
    // A paper without a file or without a number gets no download and is stored with null.
    const scan = datei &&
      nr !== null && {
        ...datei,
        inhalt: await dateiHolen(tuer, pfad, datei.mime, key, bindung),
      };
    papiere.push({ art, werte, datei: scan || null });
  }
  // The scans may have taken long, so an abort meanwhile still stops the run before anything is
  // written.
  halt.throwIfAborted();
  await ablegen(tuer, kopie, () =>
    tuer.einstellungSchreiben({
      id,
      freigabeId,
      stand,
      am,
      vollstaendig: vollstaendig === true,
      papiere,
    }),
  );
  return true;
}
