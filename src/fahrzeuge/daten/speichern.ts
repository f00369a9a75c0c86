import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Mitgift } from '../../kern/daten/verlauf.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import {
  ANDERE_ART,
  artSeitherGeaendert,
  betrifftAndere,
  type Einwand,
  einwandAnderer,
  geaenderteWerte,
  gewuenschteZuordnung,
  mitNeuerArt,
  type Vorhaben,
} from '../regeln/aenderung.ts';
import { neuerEintrag } from '../regeln/eintrag.ts';
import type { Fahrzeugstand } from '../regeln/fahrzeug.ts';
import { listenauswahl, zusaetzlicheGlieder } from '../regeln/fahrzeuglisten.ts';
import type { Kennungstreffer } from '../regeln/kennungen.ts';
import { aenderungshindernis, artMeldung } from '../regeln/pruefung.ts';
import { mitUngezeigtem } from '../regeln/ungezeigtes.ts';

export interface Speicheroptionen {
  /** Save although another vehicle has the same identifier. */
  readonly trotzdem?: boolean;
}

export interface Anlageoptionen extends Speicheroptionen {
  /** Records that stand or fall with the new vehicle. */
  readonly dazu?: Mitgift;
}

export interface Aenderungsoptionen extends Speicheroptionen {
  /** The entry that the form was filled from; without it, the current one. */
  readonly stand?: string;
}

/** With `doppelt` nothing was written: the caller asks, and repeats the call with `trotzdem`. */
export type Speicherergebnis<Erfolg> = Ergebnis<
  Erfolg,
  { readonly doppelt?: readonly Kennungstreffer[] }
>;

/**
 * Creates and changes vehicles. Whoever writes vehicles or their entries does it inside the queue
 * `fahrzeuge`, or two changes at once would get the same number.
 */
const speicherDaten = abschnitt({
  async fahrzeugAnlegen(
    artId: string,
    roh: Rohwerte,
    { trotzdem = false, dazu }: Anlageoptionen = {},
  ): Promise<Speicherergebnis<{ id: string }>> {
    const artFehler = artMeldung(artId, 'Bitte zuerst die Fahrzeugart wählen.');
    if (artFehler) return absage({ art: artFehler });
    const geprueft = this.pruefen(artId, roh);
    if (!geprueft.ok) return absage(geprueft.fehler);
    const werte = { ...geprueft.werte, ...gewuenschteZuordnung(roh, {}) };
    return nacheinander('fahrzeuge', async () => {
      const vorhaben = { eigeneId: null, artId, werte, vorher: {}, trotzdem };
      const einwand = await einwandGegen(this, vorhaben);
      if (einwand) return einwand;
      const jetzt = this.jetzt();
      const { datenraumId } = this;
      const fahrzeug = { id: neueId('fz'), datenraumId, art: artId, erstelltAm: jetzt };
      await this.speicher.mehrereSpeichern([
        { tabelle: 'fahrzeuge', objekt: fahrzeug },
        { tabelle: 'eintraege', objekt: neuerEintrag(fahrzeug, null, werte, jetzt) },
        ...(dazu?.(fahrzeug.id) ?? []),
      ]);
      return { ok: true, id: fahrzeug.id };
    });
  },

  /** `neueArt` is given only for a change of kind. */
  async fahrzeugAendern(
    id: string,
    roh: Rohwerte,
    neueArt?: string | null,
    { trotzdem = false, stand }: Aenderungsoptionen = {},
  ): Promise<Speicherergebnis<{ id: string; geaendert: boolean; artGeaendert: boolean }>> {
    return nacheinander('fahrzeuge', async () => {
      const [fahrzeug, eintraege] = await Promise.all([
        this.speicher.holen('fahrzeuge', id),
        this.fahrzeugEintraege(id),
      ]);
      const aktuell = neuester(eintraege);
      if (!fahrzeug || !aktuell) {
        return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
      }
      const artId = neueArt || fahrzeug.art;
      const hindernis = aenderungshindernis(fahrzeug, artId);
      if (hindernis) return absage(hindernis);
      const gezeigt = eintraege.find((eintrag) => eintrag.id === stand) ?? aktuell;
      if (artSeitherGeaendert(gezeigt, eintraege, fahrzeug.art))
        return absage({ allgemein: ANDERE_ART });
      const geprueft = this.pruefen(artId, roh);
      if (!geprueft.ok) return absage(geprueft.fehler);

      const werte = geaenderteWerte(aktuell, gezeigt, {
        ...(await mitUngezeigten(this, id, artId, geprueft.werte, gezeigt.werte)),
        ...gewuenschteZuordnung(roh, gezeigt.werte),
      });
      // Two changes that are each sound need not be so together.
      const vereint = gezeigt === aktuell ? geprueft : this.pruefen(artId, werte);
      if (!vereint.ok) return absage(vereint.fehler);
      const vorher = aktuell.werte;
      const einwand = await einwandGegen(this, { eigeneId: id, artId, werte, vorher, trotzdem });
      if (einwand) return einwand;
      const artGeaendert = artId !== fahrzeug.art;
      const geaendert = artGeaendert || this.unterschiede(artId, vorher, werte).length > 0;
      if (geaendert) await anhaengen(this, { fahrzeug, aktuell }, werte, artId);
      return { ok: true, id, geaendert, artGeaendert };
    });
  },
});

type SpeicherDaten = typeof speicherDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SpeicherDaten {}
}

/** The other vehicles are read only when the change has to do with them. */
async function einwandGegen(tuer: Daten, vorhaben: Vorhaben): Promise<Einwand | null> {
  if (!betrifftAndere(vorhaben)) return null;
  return einwandAnderer(vorhaben, await tuer.fahrzeugListe({ alle: true }));
}

/** The input with the list members for which the form had no box. */
async function mitUngezeigten(
  tuer: Daten,
  id: string,
  artId: string,
  eingabe: Werte,
  gezeigt: Werte,
): Promise<Werte> {
  const fehlenFahrzeuge = zusaetzlicheGlieder(artId, gezeigt, eingabe).size > 0;
  const staende = fehlenFahrzeuge ? await tuer.fahrzeugListe() : [];
  return mitUngezeigtem(artId, eingabe, gezeigt, listenauswahl(staende, id));
}

async function anhaengen(
  tuer: Daten,
  { fahrzeug, aktuell }: Fahrzeugstand,
  werte: Werte,
  artId: string,
): Promise<void> {
  const eintrag = neuerEintrag(fahrzeug, aktuell, werte, tuer.jetzt());
  if (artId === fahrzeug.art) return tuer.speicher.speichern('eintraege', eintrag);
  const gewechselt = mitNeuerArt(fahrzeug, eintrag, artId);
  await tuer.speicher.mehrereSpeichern([
    { tabelle: 'fahrzeuge', objekt: gewechselt.fahrzeug },
    { tabelle: 'eintraege', objekt: gewechselt.eintrag },
  ]);
}
