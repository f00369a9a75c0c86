import { abschnitt } from '../../kern/daten/daten.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import {
  alsListe,
  alsText,
  istTafel,
  type Rohwerte,
  textOderNull,
} from '../../kern/regeln/werte.ts';
import { istZahl, zahlOderNull } from '../../kern/regeln/zahl.ts';
import type { Dienstabsage } from '../../konto/daten/dienstfrage.ts';
import type { Byteantwort } from '../../konto/daten/senden.ts';
import { rechteAus } from '../regeln/dienstliste.ts';
import type { Gasteintrag, Sicht } from '../regeln/freigaben.ts';

/** A borrowed vehicle as the service delivers it, from the owner's own records. */
export interface Geteilt {
  readonly sicht: Sicht;
  readonly bis: string | null;
  readonly rechte: 'mitnutzen' | 'lesen';
  /** What this borrower has entered in the owner's vehicle. */
  readonly eigene: readonly Gasteintrag[];
  readonly phase: 'planung' | 'nutzung';
  readonly nutzungAb: string | null;
  readonly planAb: string | null;
  /** The records as delivered. */
  readonly roh: readonly unknown[];
  /** The version of the content; 0 where the service names none. */
  readonly inhalt: number;
  /** The owner's fixed costs by year, where he passes his share on. */
  readonly fixJahre: Readonly<Record<string, number>> | null;
}

/** The owner's vehicle as its borrower sees it. Nothing of this is kept on the device. */
const geteiltDaten = abschnitt({
  /** `beendet` when the lending is over, and not only out of reach. */
  async geteiltLaden(
    freigabeId: string,
  ): Promise<({ ok: true } & Geteilt) | (Dienstabsage & { beendet?: boolean })> {
    const pfad = `/geteilt/fahrzeug?freigabe=${encodeURIComponent(freigabeId)}`;
    const antwort = await this.dienstRufen('GET', pfad);
    if (!antwort.ok) {
      const beendet = antwort.status === 403 || antwort.status === 404;
      return { ...(await this.freigabeFehler(antwort)), ...(beendet && { beendet }) };
    }
    const { json } = antwort;
    const { sicht } = await import('../regeln/freigaben.ts');
    const roh = alsListe(json['datensaetze']);
    const gesehen = sicht(roh, this.heute());
    if (!gesehen) {
      const allgemein = 'Dieses Fahrzeug wird nicht mehr geteilt.';
      return { ...absage({ allgemein }), beendet: true };
    }
    const nutzungAb = textOderNull(json['nutzungAb']);
    // For the service the first day has begun as soon as it has anywhere.
    const planung = json['phase'] === 'planung' || this.heute() < (nutzungAb ?? '');
    return {
      ok: true,
      sicht: gesehen,
      bis: textOderNull(json['bis']),
      rechte: rechteAus(json['rechte']),
      eigene: alsListe(json['eigene']).filter(istTafel),
      phase: planung ? 'planung' : 'nutzung',
      nutzungAb,
      planAb: textOderNull(json['planAb']),
      roh,
      inhalt: zahlOderNull(json['inhalt']) ?? 0,
      fixJahre: jahressummen(json['fixJahre']),
    };
  },

  /**
   * `mail` tells whether the owner was told of a fault at once. Said again with the same `kennung`, as
   * after a lost answer, an entry stays one.
   */
  async geteiltErfassen(
    freigabeId: string,
    art: string,
    roh: Rohwerte,
    kennung = neueId('gast'),
  ): Promise<{ ok: true; id: string; mail: boolean } | Dienstabsage> {
    const { erfassung } = await import('../regeln/freigaben.ts');
    const { ok, werte, fehler } = erfassung(art, roh, this.heute());
    if (!ok) return absage(fehler);
    const body = { freigabe: freigabeId, kennung, ...werte };
    const antwort = await this.dienstRufen('POST', '/geteilt/erfassen', body);
    if (!antwort.ok) return this.freigabeFehler(antwort);
    return { ok: true, id: alsText(antwort.json['id']), mail: antwort.json['mail'] === true };
  },

  geteiltDatei(freigabeId: string, dateiId: string): Promise<Byteantwort> {
    const [freigabe, id] = [freigabeId, dateiId].map(encodeURIComponent);
    return this.kontoBytes('GET', `/geteilt/datei?freigabe=${freigabe}&id=${id}`);
  },
});

type GeteiltDaten = typeof geteiltDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeteiltDaten {}
}

function jahressummen(roh: unknown): Record<string, number> | null {
  if (!istTafel(roh)) return null;
  return Object.fromEntries(
    Object.entries(roh).filter((eintrag): eintrag is [string, number] => istZahl(eintrag[1])),
  );
}
