// Photos, scans and tracks of three devices, over a network that does its worst.
import { expect, onTestFinished, test } from 'vitest';
import { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Daten } from '../../src/daten.ts';
import { schreibeintrag } from '../../src/kern/daten/speicher/index.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { DATEI_TABELLEN } from '../../src/kern/regeln/tabellen.ts';
import { Testnetz } from '../../src/konto/daten/beispiele/dienst.ts';
import { saaten } from './eingaben.ts';

const REISE = 'ak-1';
/**
 * A file request can be answered by the login page of a network: plausible bytes, but unencrypted,
 * and the device must not keep them as the file.
 */
const LOGINSEITE = { bytes: new TextEncoder().encode('<h1>WLAN</h1>'), verschluesselt: false };
/**
 * A run that moves nothing and fails at nothing; `toMatchObject` ignores further members of the
 * result.
 */
const IN_RUHE = { ok: true, hochgeladen: 0, geholt: 0, spurHoch: 0, spurRunter: 0, fehler: 0 };

test.each(saaten())('files and tracks come to rest on all devices (seed %i)', async (saat) => {
  const w = wuerfel(saat);
  const uhr = new Uhr();
  const dienst = await Testnetz.knuepfen();
  onTestFinished(() => dienst.beenden());
  const geraete = [];
  for (let nr = 0; nr < 3; nr++) geraete.push(await dienst.geraet({ uhr }));
  const [erstes] = geraete as [Daten];
  // Only the first device creates the trip. The exchange below runs before the disturbance is set,
  // so that the others can learn of it.
  await erstes.speicher.speichern('aktivitaeten', { id: REISE, erstelltAm: '' } as never);
  for (const tuer of geraete) await tuer.abgleichAusfuehren();

  dienst.stoerung = async (pfad, tun) => {
    const was = w.zahl(25);
    if (was === 0) throw new TypeError('Failed to fetch');
    if (was === 1) return pfad.startsWith('/datei?') ? LOGINSEITE : {};
    if (was === 2) throw Object.assign(new Error('Nein.'), { status: 500 });
    // With 0, 1 or 2 the request goes wrong before the service sees it. With 3 the service has
    // done its work and only the answer is lost, so a repeated request meets something that has
    // already happened.
    const antwort = await tun();
    if (was === 3) throw new DOMException('', 'TimeoutError');
    return antwort;
  };
  const inhalte: Record<string, string> = {};
  const sekunden: number[] = [];
  for (let nr = 1; nr <= 150; nr++) {
    uhr.weiter({ sekunden: 20 });
    const tuer = w.eines(geraete);
    const was = w.zahl(20);
    if (was < 5) await tuer.abgleichAusfuehren();
    else if (was < 11) await tuer.dateienAbgleichen();
    else if (was < 14) {
      const tabelle = w.eines(DATEI_TABELLEN);
      const inhalt = new Blob([`Inhalt ${nr}`]);
      const satz = { id: `x-${nr}`, name: 'x', mime: '', groesse: inhalt.size, inhalt };
      await tuer.speicher.mehrereSpeichern([schreibeintrag(tabelle, satz as never)]);
      inhalte[`${tabelle}/x-${nr}`] = `Inhalt ${nr}`;
    } else if (was < 18) {
      const weg = await tuer.gpsWegLesen(REISE);
      // Step 40 appends [54.4, 10, 40, 0]. The writing device may lack points that another has
      // added, so tracks must be merged; the step in third place reveals loss, doubles and wrong
      // order at the end.
      const punkte = [...weg.punkte, [54 + nr / 100, 10, nr, 0] as const];
      await tuer.gpsWegSpeichern(REISE, { ...weg, punkte });
      sekunden.push(nr);
    } else await tuer.geheimWortSetzen(w.eines(['Sturmvogel 7', 'Sturmvogel 8']));
  }

  dienst.stoerung = (_, tun) => tun();
  // The walk may have left the devices with different words.
  for (const tuer of geraete) await tuer.geheimWortSetzen('Sturmvogel 7');
  // Several rounds, because the first device has its turn before the others have sent what they
  // hold.
  for (const tuer of [...geraete, ...geraete, ...geraete]) {
    await tuer.abgleichAusfuehren();
    await tuer.dateienAbgleichen();
  }
  for (const tuer of geraete) {
    expect(await tuer.dateienAbgleichen()).toMatchObject(IN_RUHE);
    expect(await inhalteVon(tuer)).toEqual(inhalte);
    expect((await tuer.gpsWegLesen(REISE)).punkte.map((punkt) => punkt[2])).toEqual(sekunden);
  }
});

/**
 * Missing content reads as empty text, which no expected entry has, so a record without its file
 * fails the comparison.
 */
async function inhalteVon({ speicher }: Daten): Promise<Record<string, string>> {
  const inhalte: Record<string, string> = {};
  for (const tabelle of DATEI_TABELLEN) {
    for (const { id, inhalt } of await speicher.alle(tabelle)) {
      inhalte[`${tabelle}/${id}`] = await new Blob([inhalt ?? '']).text();
    }
  }
  return inhalte;
}
