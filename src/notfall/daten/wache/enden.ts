import { abschnitt } from '../../../kern/daten/daten.ts';
import { wachdienst } from './dienst.ts';

/** The service knows nothing of it, so it has nothing to end. */
const ERLEDIGT = [400, 404];

interface Alarmende {
  readonly geraet: string;
  readonly alarmAm: number;
}

/** Ends that the account service must hear of, kept on the device until it has. */
const endenDaten = abschnitt({
  /** Never fails. */
  async wacheLebenEnde(geraet: string, seit: number): Promise<null> {
    try {
      if (!(await this.rcGeraet()).kontoToken) return null;
      const gemerkt = this.rcSchreiben(({ wacheAbOffen }) => ({
        wacheAbOffen: [
          ...(wacheAbOffen ?? []).filter((offen) => offen.geraet !== geraet),
          { geraet, seit },
        ],
      }));
      // A full device keeps no queue, and the other devices would soon miss its signs of life.
      await gemerkt.catch(() => wachdienst(this, 'POST', '/wache/ab', { geraet, seit }));
      await this.wacheAbNachholen();
    } catch {
      // The queue is tried again.
    }
    return null;
  },

  /** Without its end, an alarm would go on showing on all other devices. */
  async wacheFernBeenden(
    geraet: string,
    alarmAm: number,
  ): Promise<{ ok: true } | { ok: false; fehler: string }> {
    const antwort = await wachdienst(this, 'POST', '/wache/beenden', { geraet, alarmAm });
    if (antwort.ok) return { ok: true };
    if (!ERLEDIGT.includes(antwort.status ?? 0)) {
      await this.rcSchreiben(({ wacheAlarmendeOffen }) => ({
        wacheAlarmendeOffen: [
          ...(wacheAlarmendeOffen ?? []).filter((offen) => offen.alarmAm !== alarmAm),
          { geraet, alarmAm },
        ],
      }));
    }
    return { ok: false, fehler: antwort.fehler };
  },

  /** One after the other, in their order. What is queued meanwhile stays. */
  async wacheAbNachholen(): Promise<void> {
    try {
      const { kontoToken, wacheAbOffen, wacheAlarmendeOffen } = await this.rcGeraet();
      if (!kontoToken) return;
      for (const { geraet, seit } of wacheAbOffen ?? []) {
        const antwort = await wachdienst(this, 'POST', '/wache/ab', { geraet, seit });
        if (!antwort.ok && !ERLEDIGT.includes(antwort.status ?? 0)) continue;
        await this.rcSchreiben(({ wacheAbOffen: jetzt }) => ({
          wacheAbOffen: (jetzt ?? []).filter((o) => o.geraet !== geraet || o.seit !== seit),
        }));
      }
      for (const { geraet, alarmAm } of wacheAlarmendeOffen ?? []) {
        const antwort = await wachdienst(this, 'POST', '/wache/beenden', { geraet, alarmAm });
        if (!antwort.ok && !ERLEDIGT.includes(antwort.status ?? 0)) continue;
        await this.rcSchreiben(({ wacheAlarmendeOffen: jetzt }) => ({
          wacheAlarmendeOffen: (jetzt ?? []).filter((o) => o.alarmAm !== alarmAm),
        }));
      }
    } catch {
      // The next start, sign of life or network tries again.
    }
  },
});

type EndenDaten = typeof endenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends EndenDaten {}
}

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly wacheAlarmendeOffen?: readonly Alarmende[] | null;
  }
}
