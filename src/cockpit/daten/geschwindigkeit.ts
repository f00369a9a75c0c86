import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { fahrtAusText } from '../../buch/regeln/rizirevov/fahrt.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { addTage } from '../../kern/regeln/zeit.ts';
import type { SchnellAngelegt, Schnelleingabe } from '../../logbuch/daten/schnell.ts';
import { TAG_FEHLT, zumSchreiben } from '../../logbuch/regeln/absagen.ts';
import type { TagGeladen } from '../../logbuch/regeln/geladen.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import { fahrtenAus, zeitmarkeVon } from '../../logbuch/regeln/reisezeit.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { gpsFahrtId } from '../regeln/gpsdokumente.ts';

type MitPosition = Pick<Schnelleingabe, 'position'>;

interface Eintragswunsch extends MitPosition {
  readonly fahrt?: Fahrt.Stand | null;
  readonly art?: Fahrt.Eintragsart;
}

type Tagesabschluss = Ergebnis<{ geschrieben: boolean; text?: string }>;

/** The speed figures in the logbook. */
const geschwindigkeitDaten = abschnitt({
  async geschwindigkeitsArtSichern(): Promise<string> {
    const zuordnung = Logbuch.zuordnungFuerKnoten(['alle']);
    await this.ereignisartenSichern([{ bezeichnung: Logbuch.GESCHWINDIGKEIT_ART, zuordnung }]);
    const art = (await this.ereignisartenListe()).find(({ aktuell }) =>
      Logbuch.istGeschwindigkeitsArt(aktuell.werte.bezeichnung),
    );
    return art?.objekt.id ?? '';
  },

  async fahrtEintragen(
    aktivitaetId: string,
    { fahrt, art = 'rhythmus', position = null }: Eintragswunsch = {},
  ): Promise<Ergebnis<SchnellAngelegt & { text: string }>> {
    const werte = Fahrt.werte(fahrt, Date.parse(this.jetzt()));
    if (!werte.gestartet) {
      return absage({
        allgemein: 'Es gibt noch keine Bewegung, also noch keine Geschwindigkeit zu speichern.',
      });
    }
    const aktivitaet = await this.aktivitaetLaden(aktivitaetId);
    const geladen = zumSchreiben(aktivitaet && { aktivitaet }, NICHT_GEFUNDEN);
    if (!geladen.ok) return geladen;
    const text = Fahrt.eintragText(werte, geladen.aktivitaet.fahrzeug.welt, art);
    const ergebnis = await this.ereignisSchnell(aktivitaetId, Logbuch.GESCHWINDIGKEIT_ART, {
      artId: await this.geschwindigkeitsArtSichern(),
      text,
      position,
      quelle: 'app',
    });
    return ergebnis.ok ? { ...ergebnis, text } : ergebnis;
  },

  /** Writes each drive of a day that does not stand in the logbook yet, and closes the one that goes on. */
  async fahrtTagAbschliessen(
    abschnittId: string,
    { position = null }: MitPosition = {},
  ): Promise<Tagesabschluss> {
    const tag = await this.abschnittLaden(abschnittId);
    if (!tag) return absage({ allgemein: TAG_FEHLT });
    const aktivitaetId = tag.aktivitaet.aktivitaet.id;
    const { datum } = tag.abschnitt.aktuell.werte;
    const offene = (stand: Fahrt.Stand) =>
      Fahrt.fahrtenVon(stand).filter(
        (eine) => !eine.geschrieben && Fahrt.tagDerFahrt(stand, eine) === datum,
      );
    return fahrtenSchreiben(this, aktivitaetId, offene, async () => tag, position);
  },

  /** The day that a closing now means: that of the drive which goes on, or of the evening before. */
  async fahrtTagHeute(aktivitaetId: string): Promise<Ergebnis<{ abschnittId: string }>> {
    const stand = await this.gpsFahrtLesen(aktivitaetId);
    const { abgeschlossen, tagDatum } = stand;
    const vorbei = abgeschlossen || Fahrt.standUeberNacht(stand, Date.parse(this.jetzt()));
    const laufende =
      !vorbei && Fahrt.fahrtenVon(stand).find(({ startMs }) => startMs === stand.startMs);
    const tag = laufende
      ? Fahrt.tagDerFahrt(stand, laufende)
      : await wartenderVortag(this, aktivitaetId, stand);
    return tag && tag !== this.heute()
      ? this.tagVom(aktivitaetId, tag, tag === tagDatum ? stand.startMs : null)
      : this.heutigerTag(aktivitaetId);
  },

  /** The drives of days that nobody has closed, each into its own day. Tells whether there were any. */
  async fahrtTageNachtragen(aktivitaetId: string): Promise<boolean> {
    const jetztMs = Date.parse(this.jetzt());
    const offene = (stand: Fahrt.Stand) => Fahrt.offeneFahrten(stand, jetztMs);
    if (offene(await this.gpsFahrtLesen(aktivitaetId)).length === 0) return false;
    const ergebnis = await fahrtenSchreiben(this, aktivitaetId, offene, async (fahrt, stand) => {
      const datum = Fahrt.tagDerFahrt(stand, fahrt) ?? this.heute();
      const tag = await this.tagVom(aktivitaetId, datum, fahrt.startMs);
      return tag.ok ? this.abschnittLaden(tag.abschnittId) : null;
    });
    return ergebnis.ok && ergebnis.geschrieben;
  },
});

type GeschwindigkeitDaten = typeof geschwindigkeitDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeschwindigkeitDaten {}
}

/**
 * The logbook tells which drives have ended, whoever closed them and however late this device hears of
 * it. `tagVon` gives the day of a drive; without one the drive waits.
 */
function fahrtenSchreiben(
  tuer: Daten,
  aktivitaetId: string,
  offene: (stand: Fahrt.Stand) => readonly Fahrt.Einzelfahrt[],
  tagVon: (fahrt: Fahrt.Einzelfahrt, stand: Fahrt.Stand) => Promise<TagGeladen | null>,
  position: MitPosition['position'] = null,
): Promise<Tagesabschluss> {
  const id = gpsFahrtId(aktivitaetId);
  const merken = (fahrt: Fahrt.Stand) =>
    tuer.einstellungSchreiben({ id, aktivitaetId, fahrt, geaendertAm: tuer.jetzt() });
  return nacheinander(id, async () => {
    const gelesen = await tuer.gpsFahrtLesen(aktivitaetId);
    let stand = Fahrt.mitEintraegen(gelesen, await eingetragene(tuer, aktivitaetId));
    if (stand !== gelesen) await merken(stand);
    const texte: string[] = [];
    for (const fahrt of offene(stand)) {
      const tag = await tagVon(fahrt, stand);
      if (!tag) continue;
      const geradeBeendet =
        stand.startMs === fahrt.startMs && tag.abschnitt.aktuell.werte.datum >= tuer.heute();
      const endeMs = geradeBeendet ? Date.parse(tuer.jetzt()) : fahrt.schlussMs;
      const eintrag = await eintragen(tuer, tag, fahrt, endeMs, position);
      if (!eintrag.ok) return eintrag;
      texte.push(eintrag.text);
      stand = Fahrt.eingetragen(stand, fahrt, endeMs);
      await merken(stand);
    }
    const text = texte.join(' ');
    return { ok: true, geschrieben: texte.length > 0, ...(text && { text }) };
  });
}

/** On a day that is over it is the last entry. */
async function eintragen(
  tuer: Daten,
  { abschnitt: tag, aktivitaet }: TagGeladen,
  fahrt: Fahrt.Einzelfahrt,
  endeMs: number,
  position: MitPosition['position'],
): Promise<Ergebnis<{ text: string }>> {
  const aktivitaetId = aktivitaet.aktivitaet.id;
  const { datum } = tag.aktuell.werte;
  const werte = Fahrt.werte({ ...fahrt, abgeschlossen: true, schlussMs: endeMs }, endeMs);
  const text = Fahrt.eintragText(werte, aktivitaet.fahrzeug.welt, 'tag');
  const artId = await tuer.geschwindigkeitsArtSichern();
  const gemeinsam = {
    // Two devices that have met write one and the same entry.
    kennung: `ev-${aktivitaetId}-fahrt-${fahrt.startMs}-${fahrt.schlussMs}`,
    dazuWerte: Fahrt.spanneWerte(fahrt),
    quelle: 'app',
  };
  const ergebnis =
    // Where the clock was set back on the way, the day of the drive may still be to come.
    datum >= tuer.heute()
      ? await tuer.ereignisSchnell(aktivitaetId, Logbuch.GESCHWINDIGKEIT_ART, {
          ...gemeinsam,
          abschnittId: tag.objekt.id,
          artId,
          text,
          position,
        })
      : await tuer.ereignisAnlegen(
          tag.objekt.id,
          { artId, datum, zeit: '23:59', text },
          { ...gemeinsam, nachtragen: true, erlaubteArt: artId, zeitHerkunft: 'app' },
        );
  return ergebnis.ok ? { ok: true, text } : ergebnis;
}

/** An older entry doesn't tell which drive it was: it has what its day had seen until then. */
async function eingetragene(tuer: Daten, aktivitaetId: string): Promise<Fahrt.Zeitspanne[]> {
  return (await tuer.ereignisStaende(aktivitaetId)).flatMap((stand) => {
    const { werte } = stand.aktuell;
    const spanne = Fahrt.spanneAus(werte);
    if (spanne) return [spanne];
    if (!fahrtAusText(werte.text ?? '')) return [];
    const schlussMs = Date.parse(zeitmarkeVon(stand).geschehen);
    return [{ startMs: Date.parse(`${werte.datum}T00:00`), schlussMs }];
  });
}

/**
 * Until noon, and until somebody sets off, a closing means the evening before, if that has none yet. After
 * the last day there is no other to close.
 */
async function wartenderVortag(
  tuer: Daten,
  aktivitaetId: string,
  stand: Fahrt.Stand,
): Promise<string | null> {
  const heute = tuer.heute();
  const gestern = addTage(heute, -1);
  const a = await tuer.aktivitaetLaden(aktivitaetId);
  if (!a || stand.tagDatum === heute) return null;
  const ausserhalb = (tag: string) => Logbuch.ausserhalbVon(a.aktuell.werte, tag);
  const nachmittags = tuer.jetztLokal() >= `${heute}T12:00`;
  if (ausserhalb(gestern) || (nachmittags && !ausserhalb(heute))) return null;
  const [tage, ereignisse, arten] = await Promise.all([
    tuer.abschnittStaende(aktivitaetId),
    tuer.ereignisStaende(aktivitaetId),
    tuer.ereignisartenListe(),
  ]);
  const aufgebrochen = fahrtenAus(ereignisse, arten, a.fahrzeug.welt).some(
    ({ beginnt, zeitpunkt }) => beginnt && zeitpunkt.startsWith(heute),
  );
  const bewegtMs = Fahrt.fahrtenVon(stand).at(-1)?.schlussMs ?? 0;
  const geschlossen = tage.some(
    ({ aktuell: { werte, erstelltAm } }) =>
      werte.datum === gestern && Logbuch.hatAbschluss(werte) && Date.parse(erstelltAm) > bewegtMs,
  );
  return aufgebrochen || geschlossen ? null : gestern;
}
