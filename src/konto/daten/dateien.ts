/*
 * Gives the data door its file run and the questions around it. A run first claims a flag on the
 * device, then needs a signed-in account, and passes the work to `dateilauf` inside
 * `abgleichsLauf`; what is thrown there comes back as a refusal. The overview counts only what
 * lies on the device, while the question of what exists here alone also needs the service.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { abgleichsLauf } from '../../kern/daten/fenster.ts';
import { GPS_NOTIZ } from '../../kern/daten/speicher/index.ts';
import { type Absage, absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { DATEI_TABELLEN } from '../../kern/regeln/tabellen.ts';
import { bytesHier } from '../../papiere/regeln/datei.ts';
import { schluessel } from '../regeln/abgleich.ts';
import { MIN_LAENGE } from '../regeln/geheim/index.ts';
import { type Dateizahlen, dateilauf, ErstDieDaten } from './dateien/lauf.ts';
import { listeLesen } from './dateien/liste.ts';
import { dienstFehlerAus, LAEUFT_SCHON, NICHT_ANGEMELDET } from './dienstfrage.ts';

export type Dateiergebnis = Ergebnis<
  Dateizahlen,
  { readonly abgelaufen?: boolean; readonly offline?: boolean }
>;

export const dateienDaten = abschnitt({
  /** Sends and fetches files and tracks. Never rejects. */
  async dateienAbgleichen({
    schluesselwort = null as string | null,
    fortschritt = (() => {}) as (text: string) => void,
  } = {}): Promise<Dateiergebnis> {
    // No await lies between this check and setting the flag, so of two calls at once only one gets
    // through.
    if (this.dateienLaeuft || this.abgleichLaeuft) {
      return absage({ allgemein: LAEUFT_SCHON });
    }
    // Null and an empty text both pass and reach the run as null, meaning that this call brings no
    // keyword.
    if (schluesselwort && schluesselwort.length < MIN_LAENGE) {
      return absage({ schluesselwort: 'Das Schlüsselwort braucht mindestens 8 Zeichen.' });
    }
    this.dateienLaeuft = true;
    try {
      const { kontoToken, kontoEmail } = await this.rcGeraet();
      if (!kontoToken || !kontoEmail) return absage({ allgemein: NICHT_ANGEMELDET });
      const zahlen = await abgleichsLauf((halt) =>
        dateilauf(this, halt, fortschritt, schluesselwort || null),
      );
      return { ok: true, ...zahlen };
    } catch (fehler) {
      // Awaited so that the flag falls only after the error has been dealt with.
      return await gescheitert(this, fehler);
    } finally {
      this.dateienLaeuft = false;
    }
  },

  async dateienUebersicht(): Promise<{ hier: number; hierBytes: number; fehlenHier: number }> {
    const { alle, hier } = await this.dateienZaehlen(...DATEI_TABELLEN);
    return { hier: hier.anzahl, hierBytes: hier.bytes, fehlenHier: alle.anzahl - hier.anzahl };
  },

  /** The files whose content the service has not got; nothing while it does not answer. */
  async dateienNurHier(): Promise<number | null> {
    // Null means unknown and must not be shown as 0, which says that nothing is here alone.
    if (!(await this.abgleichNachfragen())) return null;
    const gelesen = DATEI_TABELLEN.map(async (tabelle) =>
      (await this.speicher.alle(tabelle))
        .filter(({ inhalt }) => bytesHier(inhalt) > 0)
        .map(({ id }) => schluessel(tabelle, id)),
    );
    const hier = (await Promise.all(gelesen)).flat();
    // Spares the request for the list when no content is here.
    if (hier.length === 0) return 0;
    const liste = await listeLesen(this, '').catch(() => null);
    // A failed list stays null. With three files here and two of them in the list, the answer is
    // 1.
    return liste && hier.filter((key) => !liste.has(key)).length;
  },

  /** Whether positions have been recorded that the service has not got. */
  async spurenNurHier(): Promise<boolean> {
    return (await this.speicher.anzahl('einstellungen', 'id', GPS_NOTIZ)) > 0;
  },
});

type DateienDaten = typeof dateienDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends DateienDaten {
    dateienLaeuft?: boolean;
    /** When a file that was fetched found no room. */
    ohnePlatzAm?: number;
    /** Files for which the time was not enough, and when. */
    zuLangsame?: Map<string, number>;
  }
}

async function gescheitert(
  tuer: Parameters<typeof dienstFehlerAus>[0],
  fehler: unknown,
): Promise<Absage<{ abgelaufen?: boolean; offline?: boolean }>> {
  // This error already carries the sentence for the user; the others are sorted by
  // `dienstFehlerAus`.
  if (fehler instanceof ErstDieDaten) return absage({ allgemein: fehler.message });
  return dienstFehlerAus(tuer, fehler);
}
