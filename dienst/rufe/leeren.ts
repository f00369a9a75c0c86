// Ten years of an account are much to delete: it goes bit by bit, while all others go on.
import { randomUUID } from 'node:crypto';
import { LOESCH_WORT } from '../../src/konto/regeln/konto.ts';
import { widerrufen } from '../leihe/freigabe.ts';
import { Absage, type Antwort, type Ruf, type Rufliste, type Tafel } from '../ruf.ts';
import { anDerReihe, RUNDE_MS } from '../runden.ts';

/** Of each table the rows that go. */
type Weg = readonly (readonly [tabelle: string, wo: string])[];

const ABGEGLICHENES: Weg = [
  ['saetze', 'konto = ?'],
  ['dateien', 'konto = ?'],
  ['sicherungen', 'konto = ?'],
];
const VERLIEHEN = 'freigabe IN (SELECT id FROM freigaben WHERE besitzer = ?)';
/** All else that can be much. The rest goes with the account itself. */
const UEBRIGES: Weg = [
  ['leihdateien', VERLIEHEN],
  ['leihpapiere', VERLIEHEN],
  ['leihnachweise', VERLIEHEN],
  ['wachalarme', 'konto = ?'],
];

export const leeren: Rufliste<Ruf, Promise<Antwort>> = {
  'POST /abgleich/leeren': async (ruf) => {
    bestaetigt(ruf.werte);
    await ausraeumen(ruf, ABGEGLICHENES);
    return {};
  },

  'POST /konto/loeschen': async (ruf) => {
    const { db, konto } = ruf;
    bestaetigt(ruf.werte);
    await ausraeumen(ruf, [...ABGEGLICHENES, ...UEBRIGES]);
    db.inEinem(() => {
      db.tun('DELETE FROM rollen WHERE email = ?', konto.email);
      const geliehene = db.alle<{ id: string }>(
        'SELECT id FROM freigaben WHERE gast = ?',
        konto.id,
      );
      for (const { id } of geliehene) widerrufen(ruf, id);
      db.tun('DELETE FROM konten WHERE id = ?', konto.id);
    });
    return {};
  },
};

/**
 * The epoch ends at once, so that no device goes on as if nothing had happened, and again with the last
 * row: who began anew in between may have seen a part of the old records.
 */
async function ausraeumen({ db, konto, wer }: Ruf, weg: Weg): Promise<void> {
  const neueEpoche = (dazu = '') =>
    db.tun(`UPDATE konten SET epoche = ?${dazu} WHERE id = ?`, randomUUID(), konto.id);
  const loeschen = ([tabelle, wo]: Weg[number]) =>
    db.tun(
      `DELETE FROM ${tabelle} WHERE rowid = (SELECT rowid FROM ${tabelle} WHERE ${wo} LIMIT 1)`,
      konto.id,
    ) > 0;
  neueEpoche();
  for (let fertig = false; !fertig; ) {
    await anDerReihe(wer);
    fertig = db.inEinem(() => {
      const ende = performance.now() + RUNDE_MS;
      while (weg.some(loeschen)) if (performance.now() > ende) return false;
      neueEpoche(', seq = 0');
      return true;
    });
  }
}

/** What can't be undone wants the word in the request too. */
function bestaetigt(werte: Tafel): void {
  if (werte['bestaetigung'] !== LOESCH_WORT) {
    throw new Absage(400, `Zum Löschen fehlt das Wort ${LOESCH_WORT}.`, 'bestaetigung');
  }
}
