/*
 * Keeps what is known about a manoeuvre on its one logbook event: the measured start, the ending,
 * and the weather around it. Each write goes through `ereignisFortschreiben`, which hands over the
 * event's current values, and the new ones are merged over them, so writes that overlap do not
 * wipe out each other's fields. `manoeverStarten` marks the event as a manoeuvre,
 * `manoeverBeenden` closes it while it is still running, and `manoeverBedingungen` adds weather
 * fetched beforehand. `windZuletzt` reads the other way, from recent events back to the wind.
 */
import { meerJetztUrl, wetterJetztUrl } from '../../../karte/regeln/karte/index.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { zeitmarkeVon } from '../../../logbuch/regeln/reisezeit.ts';
import * as Routen from '../../../routen/regeln/routen/index.ts';
import { zurStunde } from '../../../routen/regeln/routen/wetter/stunden.ts';
import type { Ort } from '../../regeln/seemann/geometrie.ts';
import * as Segeln from '../../regeln/segeln/index.ts';
import {
  type Manoeverstart,
  type Messung,
  manoeverStartAus,
  zahlen,
} from '../../regeln/segeln/start.ts';

type Geschrieben = Ergebnis<{ id: string; werte: Werte }>;

/**
 * The length of a watch, and so the age up to which an entry still tells the wind: at 14:00 one
 * from 10:00 counts, one from 09:59 does not.
 */
const WACHE_MS = 4 * STUNDE_MS;
const LUFTDRUCK = 'pressure_msl';

/** Start, conditions, end and answers of a manoeuvre come in any order, all onto its one event. */
const manoeverDaten = abschnitt({
  // No condition is set, so this also completes a manoeuvre that has already ended, as late
  // weather needs it.
  async manoeverSchreiben(id: string, werte: Werte): Promise<Geschrieben> {
    return ergaenzen(this, id, werte, () => true);
  },

  /** Follows every entry from the cockpit; onto one that is no manoeuvre it writes nothing. */
  async manoeverStarten(id: string, messung: Messung = {}): Promise<Ergebnis<Manoeverstart>> {
    // The start is worked out inside the callback, from the event as it is at that moment. It
    // travels out beside the values as `start`, for the caller gets it back from
    // `ergebnis.schritt`.
    const ergebnis = await this.ereignisFortschreiben(id, async (geladen) => {
      const { start, werte: neue } = manoeverStartAus(geladen, messung, Date.parse(this.jetzt()));
      const bisher = geladen.aktuell.werte;
      const werte = start.manoever ? { ...bisher, ...neue, manoever: true } : bisher;
      return { ok: true, start, werte, quelle: 'aktion' as const };
    });
    return ergebnis.ok ? { ok: true, ...ergebnis.schritt.start } : ergebnis;
  },

  /** The first ending holds. */
  async manoeverBeenden(id: string, ende: Segeln.Messergebnis): Promise<Geschrieben> {
    // `status` is stored under `endeStatus`, the field that the condition below tests for
    // 'laeuft'. The first ending overwrites that value, so a second one is refused, as is one for
    // a manoeuvre that never started running.
    const { status, ...gemessen } = ende;
    const werte = { endeStatus: status, ...zahlen(gemessen) };
    return ergaenzen(this, id, werte, (bisher) => bisher['endeStatus'] === 'laeuft');
  },

  /** Where the wind comes from, as the latest entry of this watch tells that knows it. */
  async windZuletzt(aktivitaetId: string): Promise<number | null> {
    const seit = Date.parse(this.jetzt()) - WACHE_MS;
    const juengste = (await this.ereignisStaende(aktivitaetId)).filter(
      (stand) => istSichtbar(stand) && Date.parse(zeitmarkeVon(stand).geschehen) >= seit,
    );
    const winde = juengste.map(({ aktuell }) => Segeln.windAus(aktuell.werte));
    // Searches from the end, which gives the latest wind as long as `ereignisStaende` lists the
    // events in order of time. The comparison with null keeps a wind from 0°, due north.
    return winde.findLast((aus) => aus !== null) ?? null;
  },

  /** Waits for the services outside the event's queue, so that no other write waits for them. */
  async manoeverBedingungen(
    id: string,
    position?: Ort | null,
  ): Promise<{ ok: true; text: string } | { ok: false; offline?: true }> {
    if (!position || !istZahl(position.breite) || !istZahl(position.laenge)) return { ok: false };
    const { breite, laenge } = position;
    const sekunde = Math.round(Date.parse(this.jetzt()) / 1000);
    // The pressure is put in front of the hourly values that the address already asks for.
    // `LUFTDRUCK` is also the key by which it is read from the answer below, so both uses must
    // stay the same.
    const adressen = [
      wetterJetztUrl(breite, laenge, 'kn').replace('&hourly=', `&hourly=${LUFTDRUCK},`),
      meerJetztUrl(breite, laenge),
    ];
    // A failed request becomes null by itself, so weather without sea state, or the reverse, is
    // still used. Only when both fail is the answer `offline`.
    const [luft, see] = await Promise.all(
      adressen.map((url) => this.holeJson(url).catch(() => null)),
    );
    if (!luft && !see) return { ok: false, offline: true };
    const wetter = Routen.wetterZurZeit(luft, sekunde);
    const druck = zurStunde(luft, sekunde)?.(LUFTDRUCK, 0);
    const text = Segeln.bedingungenText(wetter, Routen.meerZurZeit(see, sekunde), druck);
    if (!text) return { ok: false };
    // The wind is stored as numbers beside the text, so that it can be used again without reading
    // the text.
    const wind = zahlen({ wetterWindKn: wetter?.wind, wetterWindAus: wetter?.windRichtung });
    const { ok } = await this.manoeverSchreiben(id, { wetterText: text, ...wind });
    return ok ? { ok, text } : { ok };
  },
});

type ManoeverDaten = typeof manoeverDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends ManoeverDaten {}
}

async function ergaenzen(
  tuer: Daten,
  id: string,
  neue: Werte,
  offen: (bisher: Werte) => boolean,
): Promise<Geschrieben> {
  // `offen` is asked inside the step, on the values about to be replaced. Asked before it, two
  // endings at once could both find the manoeuvre running.
  const ergebnis = await tuer.ereignisFortschreiben(id, async ({ aktuell: { werte } }) =>
    offen(werte)
      ? { ok: true, werte: { ...werte, ...neue, manoever: true }, quelle: 'aktion' as const }
      : absage({ allgemein: 'Dieses Manöver läuft nicht mehr.' }),
  );
  return ergebnis.ok ? { ok: true, id, werte: ergebnis.schritt.werte } : ergebnis;
}
