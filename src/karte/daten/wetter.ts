/*
 * Fetches the current model weather for a position and writes it into the logbook as an event, and
 * looks after the kinds of event and the rhythm this needs. An entry passes through checks of
 * position and activity, then the requests, then the text; each of these can end in a refusal, and
 * only after that is anything written. The rhythm is a setting of the device, checked against the
 * fixed list both when read and when set.
 */
import { IST_STORNIERT, NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { SchnellAngelegt, Schnelleingabe } from '../../logbuch/daten/schnell.ts';
import { zuordnungFuerKnoten } from '../../logbuch/regeln/logbuch/index.ts';
import * as Routen from '../../routen/regeln/routen/index.ts';
import { hatPosition } from '../../routen/regeln/routen/punkt.ts';
import * as Karte from '../regeln/karte/index.ts';

/**
 * Hands the values back beside the saved text, so the caller can show them without taking the text
 * apart.
 */
export interface Wettereintrag extends SchnellAngelegt {
  readonly text: string;
  readonly wetter: Routen.Wetter | null;
  readonly meer: Routen.Meer | null;
  readonly windEinheit: Routen.Tempoeinheit;
}

/**
 * Id of the settings document that remembers that the tool kinds were created.
 */
const WERKZEUGARTEN = 'werkzeugarten';

const KEINE_POSITION =
  'Für das Wetter braucht die App deine Position, und es gibt gerade keine GPS-Position. Warte einen Moment und versuche es noch einmal.';
const KEIN_NETZ =
  'Das Wetter konnte nicht geholt werden. Vermutlich ist gerade kein Netz da. Es wurde nichts gespeichert.';
const KEINE_WERTE =
  'Für diese Stelle und diese Stunde liefert das Wettermodell keine Werte. Es wurde nichts gespeichert.';

const wetterJetztDaten = abschnitt({
  /**
   * Writes the model's weather of this hour at a position into the logbook, or nothing at all. Its time is
   * that of the tap, however long the service takes.
   */
  async wetterJetzt(
    aktivitaetId: string,
    position: Schnelleingabe['position'],
    { automatisch = false } = {},
  ): Promise<Ergebnis<Wettereintrag, { offline?: true }>> {
    if (!hatPosition(position)) return absage({ allgemein: KEINE_POSITION });
    // Taken before the first await. The same instant later picks the hour of the model and dates
    // the entry, so both stay together however slow loading is.
    const getipptAm = this.jetzt();
    const a = await this.aktivitaetLaden(aktivitaetId);
    if (!a) return absage({ allgemein: NICHT_GEFUNDEN });
    if (a.status === 'storniert') return absage({ allgemein: IST_STORNIERT });

    const { breite, laenge } = position;
    const windEinheit = Routen.einheitDerWelt(a.fahrzeug.welt);
    const sek = Math.round(Date.parse(getipptAm) / 1000);
    // A failed request becomes null instead of rejecting, so that Promise.all does not lose the
    // other answer with it.
    const frage = async (url: string) => this.holeJson(url).catch(() => null);
    // Sea state is asked for only in the world of water; elsewhere its place is null from the
    // start.
    const [vorhersage, seegang] = await Promise.all([
      frage(Karte.wetterJetztUrl(breite, laenge, windEinheit)),
      a.fahrzeug.welt === 'wasser' ? frage(Karte.meerJetztUrl(breite, laenge)) : null,
    ]);
    // One answer is enough to go on. On land there is only the forecast, so its failure alone
    // already counts as offline.
    if (!vorhersage && !seegang) return { ...absage({ allgemein: KEIN_NETZ }), offline: true };
    const wetter = Routen.wetterZurZeit(vorhersage, sek);
    const meer = Routen.meerZurZeit(seegang, sek);
    const text = Karte.wetterJetztText(wetter, meer, windEinheit, automatisch);
    // The service has answered here, but without values for this hour. The refusal therefore lacks
    // the offline mark.
    if (!text) return absage({ allgemein: KEINE_WERTE });

    // The kind is secured only now that there is a text, so a failed attempt does not create it.
    const eintrag = await this.ereignisSchnell(aktivitaetId, Karte.WETTER_ART, {
      artId: await this.wetterArtSichern(),
      text,
      position,
      quelle: automatisch ? 'app' : 'nutzer',
      getipptAm,
    });
    return eintrag.ok ? { ...eintrag, text, wetter, meer, windEinheit } : eintrag;
  },

  /** A hidden kind of that name counts too. */
  async wetterArtSichern(): Promise<string> {
    await this.ereignisartenSichern([fuerAlle(Karte.WETTER_ART)]);
    // Read after securing, because a kind just created has to be in the list for its id to be
    // found.
    const arten = await this.ereignisartenListe();
    const art = arten.find(({ aktuell }) => Karte.istWetterArt(aktuell.werte.bezeichnung));
    // The kind was secured two steps before, so its absence is a broken state and not something
    // the user could correct. Hence an exception and no refusal.
    if (!art) throw new Error('Die Art „Wetter“ gibt es nicht.');
    return art.objekt.id;
  },

  /** Only once on a device: a kind that the user renames later does not come back. */
  async werkzeugArtenEinmalSichern(): Promise<{ ok: true; neu: number }> {
    if ((await this.einstellungLesen(WERKZEUGARTEN))?.['angelegt']) return { ok: true, neu: 0 };
    const arten = [Karte.WETTER_ART, Karte.KARTE_ART].map(fuerAlle);
    const { anzahl } = await this.ereignisartenSichern(arten);
    // The mark is set last. If creating the kinds fails, it is missing and the next call tries
    // again.
    await this.einstellungSchreiben({ id: WERKZEUGARTEN, angelegt: true });
    return { ok: true, neu: anzahl };
  },

  async geraetWetterRhythmus(): Promise<{ minuten: number; gesetzt: boolean }> {
    const minuten = Karte.rhythmusGueltig((await this.einstellungLesen('geraet'))?.wetterRhythmus);
    // Zero minutes has two meanings, which the second field separates: switched off by choice
    // gives true, no valid setting gives false.
    return { minuten: minuten ?? 0, gesetzt: minuten !== null };
  },

  async geraetWetterRhythmusSetzen(wert: unknown): Promise<Ergebnis<{ minuten: number }>> {
    const minuten = Karte.rhythmusGueltig(wert);
    // Compared with null on purpose: 0 stands for switched off and is valid, so a test for
    // falsiness would refuse it.
    if (minuten === null) return absage({ rhythmus: 'Bitte einen Rhythmus aus der Liste wählen.' });
    await this.rcSchreiben({ wetterRhythmus: minuten });
    return { ok: true, minuten };
  },
});

type WetterJetztDaten = typeof wetterJetztDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends WetterJetztDaten {}
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /**
     * Unknown, because a stored value is trusted only after the check against the list.
     */
    readonly wetterRhythmus?: unknown;
  }
}

function fuerAlle(bezeichnung: string) {
  return { bezeichnung, zuordnung: zuordnungFuerKnoten(['alle']) };
}
