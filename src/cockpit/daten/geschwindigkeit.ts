import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { fahrtAusText } from '../../buch/regeln/rizirevov/fahrt.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import type { SchnellAngelegt, Schnelleingabe } from '../../logbuch/daten/schnell.ts';
import { TAG_FEHLT, zumSchreiben } from '../../logbuch/regeln/absagen.ts';
import type { TagGeladen } from '../../logbuch/regeln/geladen.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { gpsFahrtId } from '../regeln/gpsdokumente.ts';

type MitPosition = Pick<Schnelleingabe, 'position'>;

interface Eintragswunsch extends MitPosition {
  readonly fahrt?: Fahrt.Stand | null;
  readonly art?: Fahrt.Eintragsart;
}

/** `schon`: they have been written before. */
type Tagesabschluss = Ergebnis<{ geschrieben: boolean; schon?: true; text?: string }>;

const SCHON_DA = { ok: true, geschrieben: false, schon: true } as const;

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

  /**
   * Writes the figures of a day once, and closes them. A passage over midnight is closed with the day on
   * which it began or with the one on which it ended.
   */
  async fahrtTagAbschliessen(
    abschnittId: string,
    { position = null }: MitPosition = {},
  ): Promise<Tagesabschluss> {
    const tag = await this.abschnittLaden(abschnittId);
    if (!tag) return absage({ allgemein: TAG_FEHLT });
    const aktivitaetId = tag.aktivitaet.aktivitaet.id;
    const { datum } = tag.abschnitt.aktuell.werte;
    return nacheinander(gpsFahrtId(aktivitaetId), async () => {
      const offen = await this.gpsFahrtLesen(aktivitaetId);
      const vorheriger = offen.vorige.find(({ tagDatum }) => tagDatum === datum);
      if (vorheriger) return vorigenSchreiben(this, tag, offen, vorheriger);
      const tage = [offen.tagDatum, offen.bewegtMs === null ? null : lokalesDatum(offen.bewegtMs)];
      if (!tage.includes(datum ?? '')) return { ok: true, geschrieben: false };
      if (offen.abgeschlossen) return SCHON_DA;
      const jetztMs = Date.parse(this.jetzt());
      const nachts = Fahrt.standUeberNacht(offen, jetztMs);
      const fahrt = Fahrt.abschliessen(offen, (nachts && offen.bewegtMs) || jetztMs);
      const eintrag =
        datum === this.heute()
          ? await this.fahrtEintragen(aktivitaetId, { fahrt, art: 'tag', position })
          : await nachtragen(this, tag, fahrt);
      if (!eintrag.ok) return eintrag;
      await merken(this, aktivitaetId, fahrt);
      return eintrag.text ? { ...eintrag, geschrieben: true } : SCHON_DA;
    });
  },

  /** The day that a closing now means: after midnight that of the passage which began before it. */
  async fahrtTagHeute(aktivitaetId: string): Promise<Ergebnis<{ abschnittId: string }>> {
    const { abgeschlossen, tagDatum, ...fahrt } = await this.gpsFahrtLesen(aktivitaetId);
    const nochOffen =
      !abgeschlossen &&
      tagDatum !== this.heute() &&
      !Fahrt.standUeberNacht({ ...fahrt, abgeschlossen, tagDatum }, Date.parse(this.jetzt()));
    const gestern = nochOffen
      ? (await this.abschnittStaende(aktivitaetId)).find(
          (tag) => istSichtbar(tag) && tag.aktuell.werte.datum === tagDatum,
        )
      : null;
    return gestern ? { ok: true, abschnittId: gestern.objekt.id } : this.heutigerTag(aktivitaetId);
  },

  /** The figures of the days that nobody has closed, each into its own day. Tells whether there were any. */
  async fahrtTageNachtragen(aktivitaetId: string): Promise<boolean> {
    const jetztMs = Date.parse(this.jetzt());
    let geschrieben = false;
    if (!Fahrt.hatOffeneTage(await this.gpsFahrtLesen(aktivitaetId), jetztMs)) return geschrieben;
    for (const { objekt } of await this.abschnittStaende(aktivitaetId)) {
      const fahrt = await this.gpsFahrtLesen(aktivitaetId);
      if (!Fahrt.hatOffeneTage(fahrt, jetztMs)) break;
      const tag = await this.abschnittLaden(objekt.id);
      const datum = tag?.abschnitt.aktuell.werte.datum;
      const offene = fahrt.vorige.filter(({ geschrieben }) => !geschrieben);
      const jetzige = Fahrt.standUeberNacht(fahrt, jetztMs) ? [fahrt.tagDatum] : [];
      const gefragt = [...offene.map(({ tagDatum }) => tagDatum), ...jetzige];
      if (!datum || !gefragt.includes(datum)) continue;
      const tagesende = await this.fahrtTagAbschliessen(objekt.id);
      geschrieben ||= tagesende.ok && tagesende.geschrieben;
    }
    return geschrieben;
  },
});

type GeschwindigkeitDaten = typeof geschwindigkeitDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeschwindigkeitDaten {}
}

async function vorigenSchreiben(
  tuer: Daten,
  tag: TagGeladen,
  offen: Fahrt.Stand,
  vorheriger: Fahrt.Fahrttag,
): Promise<Tagesabschluss> {
  if (vorheriger.geschrieben) return SCHON_DA;
  const eintrag = await nachtragen(tuer, tag, {
    ...Fahrt.neu(),
    ...vorheriger,
    abgeschlossen: true,
  });
  if (!eintrag.ok) return eintrag;
  const vorige = offen.vorige.map((einer) =>
    einer === vorheriger ? { ...einer, geschrieben: true } : einer,
  );
  await merken(tuer, tag.aktivitaet.aktivitaet.id, { ...offen, vorige });
  return eintrag.text ? { ...eintrag, geschrieben: true } : SCHON_DA;
}

function stehtImLogbuch({ abschnitt }: TagGeladen, km: number): boolean {
  return abschnitt.ereignisse.some(({ text }) => {
    const fahrt = fahrtAusText(text ?? '');
    const dort = fahrt && fahrt.wert * (fahrt.einheit === 'sm' ? Fahrt.KN_IN_KMH : 1);
    return dort !== null && Math.abs(dort - km) <= km / 10 + 0.2;
  });
}

async function merken(tuer: Daten, aktivitaetId: string, fahrt: Fahrt.Stand): Promise<void> {
  const id = gpsFahrtId(aktivitaetId);
  await tuer.einstellungSchreiben({ id, aktivitaetId, fahrt, geaendertAm: tuer.jetzt() });
}

/**
 * A day that is over gets its figures as its last entry, and has them only once: another device that
 * came along may have written them, or does so before the two meet. Without a text it had them.
 */
async function nachtragen(
  tuer: Daten,
  geladen: TagGeladen,
  fahrt: Fahrt.Stand,
): Promise<Ergebnis<{ text: string }>> {
  const { abschnitt: tag, aktivitaet } = geladen;
  const kennung = `ev-${tag.objekt.id}-fahrt`;
  if (stehtImLogbuch(geladen, fahrt.km) || (await tuer.speicher.holen('ereignisse', kennung))) {
    return { ok: true, text: '' };
  }
  const werte = Fahrt.werte(fahrt, Date.parse(tuer.jetzt()));
  const text = Fahrt.eintragText(werte, aktivitaet.fahrzeug.welt, 'tag');
  const artId = await tuer.geschwindigkeitsArtSichern();
  const ergebnis = await tuer.ereignisAnlegen(
    tag.objekt.id,
    { artId, datum: tag.aktuell.werte.datum, zeit: '23:59', text },
    { kennung, nachtragen: true, erlaubteArt: artId, quelle: 'app', zeitHerkunft: 'app' },
  );
  return ergebnis.ok ? { ok: true, text } : ergebnis;
}
