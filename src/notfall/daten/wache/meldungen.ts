/*
 * Sends the alarms, signs of life and power messages of a watch to the account service. Each first
 * gets its sender from absenderVon, which yields null without a sign-in, so that KEIN_KONTO is
 * returned before the message is sent. The names in it come from wacheNamen, which makes do with
 * less when trip or vehicle cannot be loaded, because a message without names is better than none.
 * Only alarmSenden repeats itself after a failure.
 */
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { alsListe, alsText, einzeilig } from '../../../kern/regeln/werte.ts';
import type { Himmelsrichtung, Wachart } from '../../regeln/wache/index.ts';
import { dienstText, KEIN_KONTO, wachdienst } from './dienst.ts';

const MAX_NAME = 40;
/**
 * Counts the repeats after the first attempt: versuch runs from 0 to 3, so one alarm goes out at
 * most four times.
 */
const WIEDERHOLUNGEN = 3;
const NOCHMAL_MS = 30_000;
/** Trying again would change nothing. */
const ENDGUELTIG = [401, 404, 429];

/** What a warning calls vehicle and device. */
export interface Wachnamen {
  readonly fahrzeug?: string;
  readonly kennung?: string;
  readonly boot?: boolean;
  readonly geraet?: string;
}

export interface Wachmeldung {
  readonly aktId: string;
  readonly art: Wachart;
  readonly richtung?: Himmelsrichtung;
  readonly abstand?: number;
}

type Fehlschlag = { ok: false; fehler: string };
type Gesendet = { ok: true; push: number; mail: boolean };

/** Warns the account's other devices. No message says where the vehicle is. */
const meldungenDaten = abschnitt({
  async alarmSenden(
    info: Wachmeldung,
    versuch = 0,
  ): Promise<(Gesendet & { fehlerAnzahl: number; grund: readonly unknown[] }) | Fehlschlag> {
    const absender = await absenderVon(this, info.aktId);
    if (!absender) return KEIN_KONTO;
    const { art, richtung, abstand = 0 } = info;
    // A distance counts only together with a direction; without one, both are left out. 79.6 is
    // sent as 80.
    const wohin = richtung && { richtung, abstand: Math.round(abstand) };
    const body = { ...absender, art, ...wohin };
    const antwort = await wachdienst(this, 'POST', '/alarm/senden', body);
    if (!antwort.ok) {
      // A failure without a status counts as 0, which is not in the list, so a broken connection
      // leads to a repeat.
      if (versuch < WIEDERHOLUNGEN && !ENDGUELTIG.includes(antwort.status ?? 0)) {
        // The caller gets the failure at once and does not wait for the repeats. Each repeat reads
        // sign-in and names anew, so after a sign-out it ends with KEIN_KONTO and sets no further
        // timer. The catch is needed because nobody awaits this promise.
        setTimeout(() => this.alarmSenden(info, versuch + 1).catch(() => {}), NOCHMAL_MS);
      }
      return { ok: false, fehler: antwort.fehler };
    }
    // In this answer fehler is a number of failed deliveries, not a text as in the results of this
    // section.
    const { push, mail, fehler, grund } = antwort.json;
    return {
      ok: true,
      push: Number(push) || 0,
      mail: Boolean(mail),
      fehlerAnzahl: Number(fehler) || 0,
      grund: alsListe(grund),
    };
  },

  /** Says that the watch is still there, and hears whether another device has ended it. */
  async wacheLebenSenden(
    seit: number,
    aktId: string,
  ): Promise<{ ok: true; beendet: boolean } | Fehlschlag> {
    try {
      // An end must not arrive after a later sign of life.
      await this.wacheAbNachholen();
      // wacheAbNachholen swallows its own failures, so an end that still cannot be told does not
      // hold up the sign of life.
      const absender = await absenderVon(this, aktId);
      if (!absender) return KEIN_KONTO;
      const antwort = await wachdienst(this, 'POST', '/wache/lebt', { ...absender, seit });
      if (!antwort.ok) return { ok: false, fehler: dienstText(antwort, '13t') };
      // Only a real true ends the watch; a missing or odd value lets it go on.
      return { ok: true, beendet: antwort.json['beendet'] === true };
    } catch {
      return { ok: false, fehler: 'Das Lebenszeichen konnte nicht gesendet werden.' };
    }
  },

  async wacheMeldungSenden(
    art: 'strom_weg' | 'akku_niedrig',
    aktId: string,
  ): Promise<Gesendet | Fehlschlag> {
    try {
      const absender = await absenderVon(this, aktId);
      if (!absender) return KEIN_KONTO;
      const antwort = await wachdienst(this, 'POST', '/wache/meldung', { ...absender, art });
      if (!antwort.ok) return { ok: false, fehler: dienstText(antwort, '13t') };
      return {
        ok: true,
        push: Number(antwort.json['push']) || 0,
        mail: Boolean(antwort.json['mail']),
      };
    } catch {
      return { ok: false, fehler: 'Die Meldung konnte nicht gesendet werden.' };
    }
  },

  // Falls back in steps: full names, then the device's name alone, then null. It does not reject,
  // so a message is not lost over its names.
  async wacheNamen(aktId?: string | null): Promise<Wachnamen | null> {
    try {
      const geraet = await this.geraetNameLesen();
      const nurGeraet = geraet ? { geraet } : null;
      try {
        const reise = aktId ? await this.aktivitaetLaden(aktId) : null;
        if (!reise) return nurGeraet;
        const boot = await this.fahrzeugLaden(reise.fahrzeug.id);
        // The trip exists but its vehicle does not, so the names are empty texts instead of
        // missing.
        if (!boot) return { fahrzeug: '', kennung: '', boot: false, geraet };
        const { werte } = boot.aktuell;
        const art = Fahrzeugarten.artSicher(boot.fahrzeug.art);
        const aufWasser = art.welt === 'wasser';
        const bootsname = aufWasser ? alsText(werte['bootsname']) : '';
        const kennung = art.kennung ? alsText(werte[art.kennung]) : '';
        // The first text that is not empty wins. A land vehicle has an empty bootsname here and so
        // goes by its bezeichnung.
        return {
          fahrzeug: bootsname || alsText(werte['bezeichnung']),
          kennung: kennung || alsText(werte['kennzeichen']) || alsText(werte['registriernummer']),
          boot: aufWasser,
          geraet,
        };
      } catch {
        return nurGeraet;
      }
    } catch {
      return null;
    }
  },

  async geraetNameLesen(): Promise<string> {
    return (await this.einstellungLesen('geraet'))?.geraetName ?? '';
  },

  async geraetNameSetzen(name: unknown): Promise<string> {
    // The cut after 40 characters can leave a space at the end, hence the trim after it.
    const text = einzeilig(name).slice(0, MAX_NAME).trim();
    // An empty name is stored as null, which geraetNameLesen gives back as an empty text.
    await this.rcSchreiben({ geraetName: text || null });
    return text;
  },
});

type MeldungenDaten = typeof meldungenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MeldungenDaten {}
}

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** What the user calls this device; warnings name it. */
    readonly geraetName?: string | null;
  }
}

/** Who sends, and what a warning calls vehicle and device; nothing without an account. */
async function absenderVon(tuer: Daten, aktId: string) {
  const [{ kontoToken }, geraet, namen] = await Promise.all([
    tuer.rcGeraet(),
    tuer.geraetKennung(),
    tuer.wacheNamen(aktId),
  ]);
  return kontoToken ? { geraet, ...(namen && { namen }) } : null;
}
