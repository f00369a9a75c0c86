import { abschnitt } from '../../../kern/daten/daten.ts';
import { merkerLesen, type Notrufmeldung, type Notrufmerker } from '../../regeln/notruf.ts';
import { erfuellt, mobAngemeldet } from './dienst.ts';

/** A remembered alarm goes after two days. */
const MOBQR_MS = 2 * 24 * 3600 * 1000;
const ANFANG = 'mobqr-';
/** A code that has been scanned must lead to the radio script, and to nothing else. */
const AUCH_OHNE_PLATZ = { auchOhnePlatz: true };

/** Alarms of other devices, learned from the service or from a code, and what was done here. */
const merkerDaten = abschnitt({
  async mobQrText(ereignisId: string): Promise<string | null> {
    const [geraet, daten, QrNotruf] = await Promise.all([
      this.geraetKennung(),
      this.mobSignalDaten(ereignisId),
      import('../../regeln/qrNotruf/index.ts'),
    ]);
    return daten && QrNotruf.packen({ kennung: ereignisId, geraet, daten });
  },

  async mobQrListe(): Promise<Notrufmerker[]> {
    const alle = await this.speicher.woBeginnt('einstellungen', 'id', ANFANG);
    const grenze = Date.parse(this.jetzt()) - MOBQR_MS;
    const merker = alle.flatMap((roh) => {
      const einer = merkerLesen(roh);
      return einer && einer.gemerktMs >= grenze ? [einer] : [];
    });
    const alte = alle.filter(({ id }) => !merker.some((einer) => einer.id === id));
    if (alte.length > 0) {
      await this.speicher.mehrereLoeschen(
        alte.map(({ id }) => ({ tabelle: 'einstellungen' as const, id })),
      );
    }
    return merker;
  },

  /** Noted once more, the first instants stay. */
  async mobQrMerken({ kennung, geraet, daten }: Notrufmeldung): Promise<Notrufmerker> {
    const id = `mobqr-${kennung}` as const;
    const neu = { abgesetztAm: null, gesendet: false, gemerktMs: Date.parse(this.jetzt()) };
    const dazu = (bisher: Partial<Notrufmerker> | null) => ({
      ...neu,
      ...bisher,
      id,
      kennung,
      geraet,
      daten: daten ?? bisher?.daten ?? null,
    });
    return (await this.einstellungAendern(id, dazu, AUCH_OHNE_PLATZ)) as Notrufmerker;
  },

  async mobQrUebernehmen(inhalt: unknown): Promise<Notrufmerker | null> {
    const QrNotruf = await import('../../regeln/qrNotruf/index.ts');
    const notruf = QrNotruf.lesen(inhalt);
    return notruf && this.mobQrMerken(notruf);
  },

  /**
   * The instant of the first tap counts, whatever is tapped, scanned or sent afterwards. It is meant for
   * another device, whose clock may differ.
   */
  async mobQrAbgesetzt(
    notruf: Notrufmeldung,
  ): Promise<{ ok: true; abgesetztAm: number | null; gesendet: boolean }> {
    const { id } = await this.mobQrMerken(notruf);
    const dokument = id as `mobqr-${string}`;
    const abgesetztAm = Date.parse(this.jetzt()) + (this.dienstVersatz ?? 0);
    await this.einstellungAendern(
      dokument,
      (bisher) => (bisher && !bisher.abgesetztAm ? { ...bisher, abgesetztAm } : null),
      AUCH_OHNE_PLATZ,
    );
    await this.mobQrNachsenden();
    const merker = await this.einstellungLesen(dokument);
    return {
      ok: true,
      abgesetztAm: merker?.abgesetztAm ?? null,
      gesendet: merker?.gesendet ?? false,
    };
  },

  /** What could not be sent waits for the next time. Never fails. */
  async mobQrNachsenden(): Promise<void> {
    try {
      const offene = (await this.mobQrListe()).filter((m) => m.abgesetztAm && !m.gesendet);
      if (offene.length === 0 || !(await mobAngemeldet(this))) return;
      for (const { id, kennung, geraet, abgesetztAm } of offene) {
        const body = { kennung, geraet, um: abgesetztAm };
        const antwort = await this.kontoSenden('POST', '/mob/abgesetzt', body);
        if (!erfuellt(antwort, 'abgesetztAm').ok) continue;
        await this.einstellungAendern(
          id as `mobqr-${string}`,
          (bisher) => (bisher ? { ...bisher, gesendet: true } : null),
          AUCH_OHNE_PLATZ,
        );
      }
    } catch {
      // The next check tries again.
    }
  },
});

type MerkerDaten = typeof merkerDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MerkerDaten {}
}
