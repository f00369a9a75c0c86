import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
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

  /** Writes the figures of a day once, and closes them. */
  async fahrtTagAbschliessen(
    abschnittId: string,
    { position = null }: MitPosition = {},
  ): Promise<Tagesabschluss> {
    const tag = await this.abschnittLaden(abschnittId);
    if (!tag) return absage({ allgemein: TAG_FEHLT });
    const aktivitaetId = tag.aktivitaet.aktivitaet.id;
    const id = gpsFahrtId(aktivitaetId);
    return nacheinander(id, async () => {
      const offen = await this.gpsFahrtLesen(aktivitaetId);
      if (offen.abgeschlossen || offen.tagDatum !== tag.abschnitt.aktuell.werte.datum) {
        return { ok: true, geschrieben: false };
      }
      const geaendertAm = this.jetzt();
      const fahrt = Fahrt.abschliessen(offen, Date.parse(geaendertAm));
      const eintrag =
        fahrt.tagDatum === this.heute()
          ? await this.fahrtEintragen(aktivitaetId, { fahrt, art: 'tag', position })
          : await nachtragen(this, tag, fahrt);
      if (!eintrag.ok) return eintrag;
      await this.einstellungSchreiben({ id, aktivitaetId, fahrt, geaendertAm });
      return { ok: true, geschrieben: true, text: eintrag.text };
    });
  },
});

type GeschwindigkeitDaten = typeof geschwindigkeitDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeschwindigkeitDaten {}
}

/** A day that is over gets its figures as its last entry. */
async function nachtragen(
  tuer: Daten,
  { abschnitt: tag, aktivitaet }: TagGeladen,
  fahrt: Fahrt.Stand,
): Promise<Ergebnis<{ text: string }>> {
  const werte = Fahrt.werte(fahrt, Date.parse(tuer.jetzt()));
  const text = Fahrt.eintragText(werte, aktivitaet.fahrzeug.welt, 'tag');
  const artId = await tuer.geschwindigkeitsArtSichern();
  const ergebnis = await tuer.ereignisAnlegen(
    tag.objekt.id,
    { artId, datum: tag.aktuell.werte.datum, zeit: '23:59', text },
    { nachtragen: true, erlaubteArt: artId, quelle: 'app', zeitHerkunft: 'app' },
  );
  return ergebnis.ok ? { ok: true, text } : ergebnis;
}
