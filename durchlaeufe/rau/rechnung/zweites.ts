// The other phone of the household, which has the same account.
import { onTestFinished } from 'vitest';
import { gelungen } from '../../../src/anwendung/beispiele/tuer.ts';
import { Testnetz } from '../../../src/konto/daten/beispiele/dienst.ts';
import type { Telefon } from './telefon.ts';

const WORT = 'Sturmvogel 7';

/** Signs both in, and gives what lays one aside and takes up the other. */
export async function zweitesTelefon(telefon: Telefon): Promise<() => Promise<void>> {
  let anderes = await telefon.imNetz(async () => {
    const netz = await Testnetz.knuepfen();
    onTestFinished(() => telefon.imNetz(() => netz.beenden()));
    await netz.verbinden(telefon.tuer);
    await telefon.tuer.geheimWortSetzen(WORT);
    return netz.geraet({ wort: WORT, uhr: telefon.uhr });
  });
  return async () => {
    const dieses = telefon.tuer;
    await telefon.imNetz(async () => {
      for (const tuer of [dieses, anderes]) {
        gelungen(await tuer.abgleichAusfuehren());
        // The recorded ways travel with the files.
        gelungen(await tuer.dateienAbgleichen());
      }
    });
    telefon.zurHandNehmen(anderes);
    anderes = dieses;
  };
}
