/*
 * Gives browser tests a motor boat with a watch: they can start it, let the boat drift off and
 * read the watch document. A drift means something only after starten, which sets the guarded
 * place and waits until the watch is reported as running.
 */
import { expect, onTestFinished } from 'vitest';
import { knopf, oeffnen, texte } from '../../../../anwendung/beispiele/seiten.ts';
import { bis, imCockpit, warten } from '../../../../cockpit/seiten/beispiele/cockpit.ts';
import { wacheBeenden } from '../enden.ts';

export const MITTE = { breite: 54.5, laenge: 10, genauigkeit: 5 };
/**
 * A hundredth of a degree further west, at this latitude roughly 650 m.
 */
const FORT = { ...MITTE, laenge: 9.99 };

/** A motor boat that lies still, with a trip of today. */
export async function liegend() {
  const cockpit = await imCockpit('motorboot');
  // Runs after a failed test too, so no watch is left over for the next one.
  onTestFinished(() => wacheBeenden('hier'));
  const { tuer, gps } = cockpit;
  return {
    ...cockpit,
    async starten(aktId = cockpit.id): Promise<void> {
      await oeffnen(`#/aktivitaet/${aktId}/wache`);
      gps.fix(MITTE);
      knopf('Wache starten').click();
      await bis(() => texte('.meldung').some((text) => text.startsWith('Die Wache läuft.')));
      expect(knopf('Wache beenden')).toBeTruthy();
    },
    async abtreiben(): Promise<void> {
      for (let i = 0; i < 3; i++) {
        await warten(1);
        gps.fix(FORT);
      }
    },
    dokument: (aktId = cockpit.id) => tuer.wacheDokument(aktId),
  };
}

/** It lies outside the pages. */
export function alarmanzeige(): HTMLElement | null {
  return document.querySelector<HTMLElement>('.wache-alarm');
}
