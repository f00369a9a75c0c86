/*
 * Reads and extends the record of a case: its values, the crew aboard, the boat's way and the
 * photos. mobFall is the light read, and mobLaden builds on it and adds way and photos. Notes are
 * merged into the case's own entry, while each photo becomes a separate line that points back to
 * the case through mobZu. The methods reach each other through this, as parts of the one Daten
 * object that the declaration at the end extends.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { dabei } from '../../../aktivitaeten/regeln/rudergaenger.ts';
import { meter } from '../../../cockpit/regeln/seemann/index.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { SatzVon } from '../../../kern/regeln/saetze.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Mobmarke } from '../../../logbuch/regeln/auszug.ts';
import { istFoto } from '../../../logbuch/regeln/foto.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import { ereignisZeit } from '../../../logbuch/regeln/logbuch/index.ts';
import type { EreignisWerte } from '../../../logbuch/regeln/saetze.ts';
import * as Mob from '../../regeln/mob/grundlage.ts';

/**
 * werte and aktivitaet repeat what x already holds, so callers need not reach through it.
 */
export interface MobFall {
  readonly x: Ereigniskern;
  readonly werte: EreignisWerte;
  readonly aktivitaet: AktivitaetGeladen | null;
  readonly start: Mob.Stelle;
  /** The names of those who were aboard at the fall. */
  readonly crew: readonly string[];
}

export type Ereignisfoto = SatzVon<'ereignisdateien'>;

export interface MobGeladen extends MobFall {
  readonly weg: readonly Mob.MobPunkt[];
  readonly strecke: Mob.Strecke;
  readonly fotos: readonly Ereignisfoto[];
}

/** The file of a case: what the crew notes of it, its photos, and all cases of a boat. */
const mobAkteDaten = abschnitt({
  /** What panels and alarm need of a case, without its way and its photos. */
  async mobFall(ereignisId: string): Promise<MobFall | null> {
    const x = await this.ereigniskernLaden(ereignisId);
    if (!x) return null;
    const { werte } = x.aktuell;
    // A case lacking its date or time is judged by the present moment, so the crew can still be
    // worked out.
    const zeitpunkt = werte.datum && werte.zeit ? ereignisZeit(werte) : this.jetztLokal();
    // Without an activity the crew is empty rather than an error.
    const crew = (x.aktivitaet?.besatzung ?? [])
      .filter((mitglied) => dabei(mitglied.aktuell.werte, zeitpunkt))
      .map(({ person }) => person.name);
    return { x, werte, aktivitaet: x.aktivitaet, start: Mob.start(werte), crew };
  },

  async mobLaden(ereignisId: string): Promise<MobGeladen | null> {
    // The three reads do not depend on each other and run side by side. For an unknown id fall is
    // null and so is the result, whatever the other two bring.
    const [fall, weg, fotos] = await Promise.all([
      this.mobFall(ereignisId),
      this.mobWegLesen(ereignisId),
      this.mobFotos(ereignisId),
    ]);
    return fall && { ...fall, weg, strecke: Mob.strecke(weg, meter), fotos };
  },

  async mobAkteSpeichern(
    ereignisId: string,
    neu: Rohwerte,
  ): Promise<Ergebnis<{ geaendert: boolean }>> {
    // The merge happens inside the callback, on the values handed to it there, and not on a copy
    // read beforehand that might be out of date.
    const ergebnis = await this.ereignisFortschreiben(
      ereignisId,
      async ({ aktuell: { werte: bisher } }) => {
        const jetztMs = this.mobZeit(bisher);
        // The third argument is true once the case has ended; what is corrected from then on can
        // be told apart as a later addition.
        const { werte } = Mob.einarbeiten(bisher, neu, !Mob.laeuft(bisher), jetztMs);
        // When the merge yields no values the old ones are returned unchanged. Otherwise the new
        // ones lie over them, and fields not touched survive.
        const zusammen = werte ? { ...bisher, ...werte, manoever: true } : bisher;
        return { ok: true, werte: zusammen, quelle: 'aktion' as const };
      },
      { auchStorniert: true },
    );
    return ergebnis.ok ? { ok: true, geaendert: ergebnis.geaendert } : ergebnis;
  },

  /** Each photo is a line of its own, since an event holds one file. */
  async mobFotoDazu(
    ereignisId: string,
    datei: unknown,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    // Refused before anything is written, so an unusable file leaves no line behind.
    if (!istFoto(datei)) return absage({ allgemein: 'Diese Datei ist leer.' });
    // The line comes first because the file is stored under its id. A file without a name gets the
    // text 'Foto'.
    const zeile = await this.mobZeile(ereignisId, Mob.ART_FOTO, datei.name || 'Foto');
    if (!zeile) return absage({ allgemein: 'Das Foto konnte nicht gespeichert werden.' });
    return zeile.ok ? this.ereignisAktionSpeichern(zeile.id, { datei }) : zeile;
  },

  async mobFotos(ereignisId: string): Promise<Ereignisfoto[]> {
    const aktivitaetId = await this.mobAktivitaet(ereignisId);
    if (!aktivitaetId) return [];
    // A photo is known by two marks: mobZu names this case and dateiName is set. Sightings carry
    // the first as well, but no file.
    const zeilen = (await this.ereignisStaende(aktivitaetId)).filter(
      ({ aktuell: { werte } }) => werte['mobZu'] === ereignisId && werte.dateiName,
    );
    const fotos = await Promise.all(zeilen.map(({ objekt }) => this.ereignisDateiHolen(objekt.id)));
    // A line may name a file that is not to be had here; it is left out and the others keep their
    // order.
    return fotos.filter((foto) => foto !== null);
  },

  /** All cases and exercises of a vehicle, newest first. */
  async mobVergleich(fahrzeugId: string): Promise<Mobmarke[]> {
    // Cases on cancelled trips count too.
    const auszuege = await this.logbuchAuszuege(fahrzeugId, { mitStornierten: true });
    return auszuege.flatMap(({ mob }) => mob).sort((a, b) => b.ms - a.ms);
  },
});

type MobAkteDaten = typeof mobAkteDaten;
/**
 * Adds the methods to the type Daten, which is what lets this.mobFall and its neighbours be called
 * with types.
 */
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobAkteDaten {}
}
