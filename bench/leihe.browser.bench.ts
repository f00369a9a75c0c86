/*
 * Times the two sending calls that make up a minute, on a store with ten years of data, first
 * without and then with a borrowed vehicle. Between the two measurements the filled records are
 * turned into those of a borrower, directly in the store. Each round expects that nothing was
 * sent, and the account request rejects.
 */
import { expect, test } from 'vitest';
import { offenesFach } from '../src/anwendung/beispiele/tuer.ts';
import { Daten } from '../src/daten.ts';
import { IdbSpeicher, schreibeintrag } from '../src/kern/daten/speicher/index.ts';
import { fuelle } from './fuellung/index.ts';
import { loeschen } from './loeschen.ts';
import { messe } from './messen.ts';

/** What the borrower has of the owner's ten years, and what stays with the owner. */
const VOM_BESITZER = ['komponenten', 'zaehler', 'fristen', 'zaehlerstaende'] as const;
const NICHT_DABEI = ['kosten', 'vorgaenge'] as const;

test('what the lendings ask for each minute with ten years of data', async (kontext) => {
  const speicher = new IdbSpeicher('messung-leihe');
  // Deleted before it is opened, so that leftovers of a run that broke off do not add to the
  // filling.
  await loeschen(speicher);
  const { stamm } = await fuelle(await speicher.oeffnen(), 10);
  const kontoAnfrage = () => Promise.reject(new Error('Nothing is to be sent.'));
  const tuer = new Daten(speicher, { geheimfach: offenesFach(), kontoAnfrage });
  await tuer.starten();
  await tuer.rcSchreiben({ kontoToken: 't', kontoEmail: 'kim@example.org' });
  const minute = async () => {
    expect(await tuer.leihRueckSenden()).toEqual({ ok: true, gesendet: 0, wartet: 0 });
    expect(await tuer.leihStaendeSenden()).toEqual({ ok: true, gesendet: 0 });
  };
  await messe(kontext, 'a minute without a borrowed vehicle', 99, minute, '', { ms: 10 });

  const boot = await speicher.holen('fahrzeuge', stamm.boot.id);
  if (!boot) throw new Error('The filling has no boat.');
  // The same `fg-1` goes into `vomBesitzer` below and ties the records to this lending.
  const geliehen = { freigabeId: 'fg-1', rechte: 'mitnutzen', rueckAb: tuer.jetzt() };
  await speicher.speichern('fahrzeuge', { ...boot, geliehen });
  for (const tabelle of VOM_BESITZER) {
    const saetze = await speicher.alle(tabelle);
    // `tabelle` is a union here, so the compiler cannot match record and table; `as never`
    // switches that check off.
    await speicher.mehrereSpeichern(
      saetze.map((satz) => schreibeintrag(tabelle, { ...satz, vomBesitzer: 'fg-1' } as never)),
    );
  }
  for (const tabelle of NICHT_DABEI) {
    // Goes by the vehicle, so costs and events of other vehicles stay in the store.
    const saetze = await speicher.wo(tabelle, 'fahrzeugId', boot.id);
    await speicher.mehrereLoeschen(saetze.map(({ id }) => ({ tabelle, id })));
  }
  const bemerkung = 'the vehicle has ten years of its owner';
  await messe(kontext, 'a minute with a borrowed vehicle', 99, minute, bemerkung, { ms: 20 });
  await loeschen(speicher);
});
