import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import { lokaleDatumZeit } from '../../../kern/regeln/zeit.ts';
import type { Dienstantwort } from '../../../konto/daten/senden.ts';
import { weltzeit } from '../../regeln/mob/fallzeit.ts';
import * as Mob from '../../regeln/mob/grundlage.ts';
import {
  type Notrufdaten,
  type Notrufmeldung,
  notrufLesen,
  notrufort,
  zeitpunktLesen,
} from '../../regeln/notruf.ts';
import { erfuellt, mobAngemeldet } from './dienst.ts';

/** An alarm of the account, as the service lists it. */
export interface Notruflage extends Notrufmeldung {
  readonly abgesetztAm: number | null;
  readonly beendet: boolean;
  /** It comes from this device. */
  readonly eigen: boolean;
  /** When a case of this device ended, in the service's time. */
  readonly endeMs?: number;
}

type Fehlschlag = { ok: false; fehler?: string; status?: number | undefined; konto?: false };

const ART_ABGESETZT = 'Notruf abgesetzt';

/**
 * The way of an alarm to the account's other devices and back. It needs no keyword: name, position
 * and time go in clear, so that every device of the account can help.
 */
const signalDaten = abschnitt({
  async mobSignalDaten(ereignisId: string): Promise<Notrufdaten | null> {
    const fall = await this.mobFall(ereignisId);
    if (!fall) return null;
    const fahrzeugId = fall.aktivitaet?.fahrzeug.id;
    const boot = fahrzeugId ? await this.fahrzeugLaden(fahrzeugId) : null;
    const text = (feld: string) => String(boot?.aktuell.werte[feld] ?? '');
    return {
      art: boot?.fahrzeug.art ?? '',
      name: text('bezeichnung'),
      rufzeichen: text('rufzeichen'),
      mmsi: text('mmsi'),
      atis: text('atis'),
      ...notrufort(fall.werte),
      personen: fall.crew.length,
      uebung: fall.werte['uebung'] === 'uebung',
    };
  },

  /** Place or time are known better by now, and whoever has heard of them has to hear again. */
  mobSignalErneuern(): void {
    this.mobSignalFassung = (this.mobSignalFassung ?? 0) + 1;
  },

  /** Tried again every five seconds in the midst of a search, so its data are made once. */
  async mobSignalSenden(
    ereignisId: string,
  ): Promise<{ ok: true; neu: boolean; push: number; mail: boolean } | Fehlschlag> {
    try {
      const geraet = await mobAngemeldet(this);
      if (!geraet) return { ok: false, konto: false, fehler: 'Kein Konto angemeldet.' };
      const { mobSignalFassung: fassung = 0 } = this;
      let signal = this.mobSignal;
      if (signal?.ereignisId !== ereignisId || signal.fassung !== fassung) {
        const daten = await this.mobSignalDaten(ereignisId);
        if (!daten) return { ok: false, fehler: 'Dieses Ereignis wurde nicht gefunden.' };
        signal = { ereignisId, fassung, daten };
        this.mobSignal = signal;
      }
      const body = { geraet, kennung: ereignisId, daten: signal.daten };
      const antwort = erfuellt(await this.kontoSenden('POST', '/mob/melden', body), 'neu');
      if (!antwort.ok) return mobDienstFehler(antwort);
      const { neu, push, mail } = antwort.json;
      return { ok: true, neu: Boolean(neu), push: Number(push) || 0, mail: Boolean(mail) };
    } catch {
      return { ok: false, fehler: 'Der Alarm an die anderen Geräte konnte nicht gesendet werden.' };
    }
  },

  async mobLagen(): Promise<{ ok: true; lagen: Notruflage[] } | (Fehlschlag & { lagen: [] })> {
    try {
      const geraet = await mobAngemeldet(this);
      if (!geraet) return { ok: false, konto: false, lagen: [] };
      const gefragtMs = Date.parse(this.jetzt());
      const antwort = erfuellt(await this.kontoSenden('GET', '/mob/lage'), 'lagen');
      if (!antwort.ok) return { ...mobDienstFehler(antwort), lagen: [] };
      this.dienstzeitMerken(antwort.json['jetzt'], gefragtMs);
      const lagen = alsListe(antwort.json['lagen']).flatMap((roh) => lageLesen(roh, geraet) ?? []);
      return { ok: true, lagen: await Promise.all(lagen.map((lage) => mitEnde(this, lage))) };
    } catch {
      return { ok: false, fehler: 'Die Lage konnte nicht geholt werden.', lagen: [] };
    }
  },

  /** A case of this device, as the service lists it once it has heard of it. */
  async mobEigeneLage(kennung: string): Promise<Notruflage | null> {
    const daten = await this.mobSignalDaten(kennung);
    const offen = { geraet: '', abgesetztAm: null, beendet: false, eigen: true };
    return daten && mitEnde(this, { kennung, daten, ...offen });
  },

  /** Takes over what other devices have noted of this device's alarms, and ends those that are over. */
  async mobSignalPflegen(lagen: readonly Notruflage[]): Promise<void> {
    for (const { eigen, kennung, abgesetztAm, beendet } of lagen) {
      if (!eigen) continue;
      const fall = await this.ereigniskernLaden(kennung);
      if (!fall) continue;
      await this.mobUhrNachtragen(kennung, fall.aktuell.werte);
      const um = abgesetztAm && abgesetztAm - (this.dienstVersatz ?? 0);
      if (um) await this.mobNotrufAbgesetzt(kennung, um);
      if (!Mob.laeuft(fall.aktuell.werte) && !beendet) {
        await this.kontoSenden('POST', '/mob/beenden', { kennung });
      }
    }
  },

  /** Notes on the case, once, that the call for help went out. */
  async mobNotrufAbgesetzt(
    ereignisId: string,
    um?: number,
  ): Promise<{ ok: boolean; schon?: true }> {
    const fall = await this.ereigniskernLaden(ereignisId);
    if (!fall?.aktuell.werte['mob']) return { ok: false };
    if (Mob.angaben(fall.aktuell.werte)['notruf'] === 'ja') return { ok: true, schon: true };
    const ms = um ?? Date.parse(this.jetzt());
    const notrufUm = lokaleDatumZeit(new Date(ms).toISOString()).slice(-5);
    const gespeichert = await this.mobAkteSpeichern(ereignisId, { notruf: 'ja', notrufUm });
    if (!gespeichert.ok) return gespeichert;
    // Another window was quicker.
    if (!gespeichert.geaendert) return { ok: true, schon: true };
    await this.mobZeile(ereignisId, ART_ABGESETZT, `Notruf abgesetzt um ${Mob.uhr(ms)} Uhr`);
    return { ok: true };
  },

  async mobSignalAbgesetzt(
    kennung: string,
  ): Promise<{ ok: true; abgesetztAm: unknown } | Fehlschlag> {
    const antwort = erfuellt(
      await this.kontoSenden('POST', '/mob/abgesetzt', { kennung }),
      'abgesetztAm',
    );
    if (!antwort.ok) return mobDienstFehler(antwort);
    return { ok: true, abgesetztAm: antwort.json['abgesetztAm'] };
  },
});

type SignalDaten = typeof signalDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends SignalDaten {
    mobSignal?: {
      readonly ereignisId: string;
      readonly fassung: number;
      readonly daten: Notrufdaten;
    };
    mobSignalFassung?: number;
  }
}

function lageLesen(roh: unknown, hier: string): Notruflage | null {
  const notruf = istTafel(roh) && notrufLesen(roh);
  if (!notruf) return null;
  return {
    ...notruf,
    abgesetztAm: zeitpunktLesen(roh['abgesetztAm']),
    beendet: roh['beendet'] === true,
    eigen: notruf.geraet === hier,
  };
}

/** Whatever the device's own store says, the alarms of others are told. */
async function mitEnde(tuer: Daten, lage: Notruflage): Promise<Notruflage> {
  if (!lage.eigen) return lage;
  const fall = await tuer.ereigniskernLaden(lage.kennung).catch(() => null);
  const ms = fall && Mob.bergungMs(fall.aktuell.werte);
  return fall && ms !== null ? { ...lage, endeMs: weltzeit(fall.aktuell.werte, ms) } : lage;
}

function mobDienstFehler({
  status,
  fehler,
}: Extract<Dienstantwort, { ok: false }>): Fehlschlag & { fehler: string } {
  const text = status === 404 ? 'Der Dienst ist noch nicht auf Stand 13j.' : fehler;
  return { ok: false, status, fehler: text || NICHT_GEKLAPPT };
}
