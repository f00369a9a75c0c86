/*
 * Walks through the data door while mehrereSpeichern is replaced, to see whether operations
 * preserve a field they do not know. Each travelling record is first compared with its stored
 * predecessor and noted as lost if the mark is gone, and then marked and written. The comparison
 * has to come first, since the marking would hide the loss.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { Schreibeintrag } from '../../src/kern/daten/speicher/index.ts';
import { verbleibVon } from '../../src/kern/regeln/dokumente.ts';
import { istTafel } from '../../src/kern/regeln/werte.ts';
import { dazu } from '../../src/konto/regeln/abgleich.ts';
import { saaten } from './eingaben.ts';
import { LaunischerSpeicher } from './speicher.ts';
import { tuergang } from './tuergang.ts';

/** Stands in everything that a walk finds, as if another device had a later version. */
const FELD = 'zukunft';

test.each(saaten())('nobody takes away what a later version has added (seed %i)', async (saat) => {
  const verloren = new Set<string>();
  // Fetched before the spy is set, or the call at the end would land in the replacement again.
  const schreiben = LaunischerSpeicher.prototype.mehrereSpeichern;
  const attrappe = vi.spyOn(LaunischerSpeicher.prototype, 'mehrereSpeichern');
  onTestFinished(() => attrappe.mockRestore());
  attrappe.mockImplementation(async function (this: LaunischerSpeicher, eintraege) {
    const ergaenzte = eintraege.map(async (eintrag) => {
      const { tabelle, objekt } = eintrag;
      if (!reist(eintrag)) return eintrag;
      const { korrekturZu, werte } = objekt as { korrekturZu?: string; werte?: unknown };
      const bisher = await this.holen(tabelle, objekt.id);
      // A correction is a record with an identifier of its own, so its values are compared with
      // those of the record it corrects. Without one, the comparison meets undefined and finds
      // nothing missing.
      const voriger = korrekturZu ? await this.holen(tabelle, korrekturZu) : null;
      if (fehltIn(objekt, bisher) || fehltIn(werte, Reflect.get({ ...voriger }, 'werte'))) {
        verloren.add(`${tabelle}: ${JSON.stringify(objekt).slice(0, 200)}`);
      }
      return { tabelle, objekt: ergaenzt(objekt) } as Schreibeintrag;
    });
    await schreiben.call(this, await Promise.all(ergaenzte));
  });
  await tuergang(saat, 1500);
  expect([...verloren]).toEqual([]);
});

/** A watch is written as a whole, by the device that keeps it. */
function reist({ tabelle, objekt }: Schreibeintrag): boolean {
  if (tabelle !== 'einstellungen') return dazu(tabelle, objekt);
  return (
    ['teile', 'geraete'].includes(String(verbleibVon(objekt.id))) &&
    !/^(wache|teil)-/.test(objekt.id)
  );
}

function ergaenzt(wert: unknown): unknown {
  // Entries without an identifier stay unmarked, since fehltIn could not match them with their
  // former selves.
  if (Array.isArray(wert))
    return wert.map((glied) => (hatKennung(glied) ? ergaenzt(glied) : glied));
  if (!istTafel(wert)) return wert;
  const felder = Object.entries(wert).map(([name, inhalt]) => {
    // Goes down into lists and into werte. Other inner objects are kept as they are and get no
    // mark.
    const hinein = name === 'werte' || Array.isArray(inhalt);
    return [name, hinein ? ergaenzt(inhalt) : inhalt];
  });
  return { ...Object.fromEntries(felder), [FELD]: true };
}

function fehltIn(neu: unknown, bisher: unknown): boolean {
  if (Array.isArray(neu) && Array.isArray(bisher)) {
    // Matched by identifier, so a new order, a removed entry or an added one is no loss. Just an
    // entry that lives on without its mark is.
    const jeId = new Map(bisher.filter(hatKennung).map((glied) => [glied.id, glied]));
    return neu.some((glied) => hatKennung(glied) && fehltIn(glied, jeId.get(glied.id)));
  }
  if (!istTafel(neu) || !istTafel(bisher)) return false;
  if (FELD in bisher && !(FELD in neu)) return true;
  return Object.entries(neu).some(([name, inhalt]) => fehltIn(inhalt, bisher[name]));
}

function hatKennung(glied: unknown): glied is { readonly id: unknown } {
  return istTafel(glied) && 'id' in glied;
}
