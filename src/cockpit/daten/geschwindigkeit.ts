import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { fahrtAusText } from '../../buch/regeln/rizirevov/fahrt.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { SchnellAngelegt, Schnelleingabe } from '../../logbuch/daten/schnell.ts';
import { TAG_FEHLT, zumSchreiben } from '../../logbuch/regeln/absagen.ts';
import type { TagGeladen } from '../../logbuch/regeln/geladen.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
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
    return nacheinander(gpsFahrtId(aktivitaetId), async () => {
      const stand = await this.gpsFahrtLesen(aktivitaetId);
      const fahrten = [...stand.vorige, ...Fahrt.alsEinzelfahrt(stand)];
      const offene = fahrten.filter((eine) => eine.tagDatum === datum && !eine.geschrieben);
      return fahrtenSchreiben(this, aktivitaetId, offene, async () => tag, position);
    });
  },

  /** The day that a closing now means: after midnight that of the drive which began before it. */
  async fahrtTagHeute(aktivitaetId: string): Promise<Ergebnis<{ abschnittId: string }>> {
    const stand = await this.gpsFahrtLesen(aktivitaetId);
    const { abgeschlossen, tagDatum } = stand;
    const vorbei = abgeschlossen || Fahrt.standUeberNacht(stand, Date.parse(this.jetzt()));
    return vorbei || !tagDatum || tagDatum === this.heute()
      ? this.heutigerTag(aktivitaetId)
      : this.tagVom(aktivitaetId, tagDatum);
  },

  /** The drives of days that nobody has closed, each into its own day. Tells whether there were any. */
  async fahrtTageNachtragen(aktivitaetId: string): Promise<boolean> {
    const jetztMs = Date.parse(this.jetzt());
    const offene = async () => Fahrt.offeneFahrten(await this.gpsFahrtLesen(aktivitaetId), jetztMs);
    if ((await offene()).length === 0) return false;
    return nacheinander(gpsFahrtId(aktivitaetId), async () => {
      const tagVon = async ({ tagDatum }: Fahrt.Einzelfahrt) => {
        const tag = await this.tagVom(aktivitaetId, tagDatum ?? this.heute());
        return tag.ok ? this.abschnittLaden(tag.abschnittId) : null;
      };
      const ergebnis = await fahrtenSchreiben(this, aktivitaetId, await offene(), tagVon);
      return ergebnis.ok && ergebnis.geschrieben;
    });
  },
});

type GeschwindigkeitDaten = typeof geschwindigkeitDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeschwindigkeitDaten {}
}

/** Within the queue of their document. `tagVon` gives the day of a drive; without one the drive waits. */
async function fahrtenSchreiben(
  tuer: Daten,
  aktivitaetId: string,
  fahrten: readonly Fahrt.Einzelfahrt[],
  tagVon: (fahrt: Fahrt.Einzelfahrt) => Promise<TagGeladen | null>,
  position: MitPosition['position'] = null,
): Promise<Tagesabschluss> {
  const texte: string[] = [];
  for (const fahrt of fahrten) {
    const tag = await tagVon(fahrt);
    if (!tag) continue;
    const stand = await tuer.gpsFahrtLesen(aktivitaetId);
    const geradeBeendet =
      stand.startMs === fahrt.startMs && tag.abschnitt.aktuell.werte.datum === tuer.heute();
    const endeMs = geradeBeendet ? Date.parse(tuer.jetzt()) : fahrt.schlussMs;
    const eintrag = await eintragen(tuer, tag, fahrt, endeMs, position);
    if (!eintrag.ok) return eintrag;
    if (eintrag.text) texte.push(eintrag.text);
    await tuer.einstellungSchreiben({
      id: gpsFahrtId(aktivitaetId),
      aktivitaetId,
      fahrt: Fahrt.eingetragen(stand, fahrt, endeMs),
      geaendertAm: tuer.jetzt(),
    });
  }
  const text = texte.join(' ');
  return { ok: true, geschrieben: texte.length > 0, ...(text && { text }) };
}

/** On a day that is over it is the last entry. Without a text it stood there already. */
async function eintragen(
  tuer: Daten,
  { abschnitt: tag, aktivitaet }: TagGeladen,
  fahrt: Fahrt.Einzelfahrt,
  endeMs: number,
  position: MitPosition['position'],
): Promise<Ergebnis<{ text?: string }>> {
  const aktivitaetId = aktivitaet.aktivitaet.id;
  const { datum } = tag.aktuell.werte;
  const ereignisse = await tuer.ereignisStaende(aktivitaetId);
  if (ereignisse.some((ereignis) => istEintragVon(fahrt, ereignis, tag.objekt.id))) {
    return { ok: true };
  }
  const werte = Fahrt.werte({ ...fahrt, abgeschlossen: true, schlussMs: endeMs }, endeMs);
  const text = Fahrt.eintragText(werte, aktivitaet.fahrzeug.welt, 'tag');
  const artId = await tuer.geschwindigkeitsArtSichern();
  const gemeinsam = {
    // Two devices that have met write one and the same entry.
    kennung: `ev-${aktivitaetId}-fahrt-${fahrt.startMs}`,
    dazuWerte: Fahrt.spanneWerte(fahrt),
    quelle: 'app',
  };
  const ergebnis =
    datum === tuer.heute()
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

/** An older entry does not tell when its drive began: it counts for that of its day. */
function istEintragVon(
  fahrt: Fahrt.Einzelfahrt,
  { objekt, aktuell: { werte } }: Ereignisstand,
  tagId: string,
): boolean {
  const spanne = Fahrt.spanneAus(werte);
  if (spanne) return Fahrt.ueberlappen(spanne, fahrt);
  return objekt.abschnittId === tagId && fahrtAusText(werte.text ?? '') !== null;
}
