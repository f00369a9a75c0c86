import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import { type Gestartet, type Gestoppt, startzeileVon, stoppzeileVon } from '../regeln/lauf.ts';
import { ZAEHLERSCHLANGE } from '../regeln/staende.ts';
import type { Laufwunsch, Vorbereitet } from './laufVorbereiten.ts';

export interface Schaltoptionen extends Laufwunsch {
  /** The activity whose logbook gets a line for the switch. */
  readonly aktivitaetId?: string | null;
  readonly position?: {
    readonly breite: number;
    readonly laenge: number;
    readonly genauigkeit?: number | null;
  } | null;
}

/** Hears of a run as soon as it is on the disk, before its line in the logbook is written. */
type Gesichert<E> = (lauf: E) => void;

/** `ereignisId` names the line in the logbook. */
export type Geschaltet<E> = Ergebnis<E & { ereignisId?: string }>;

/** Switching engines and other consumers on and off. */
const schaltenDaten = abschnitt({
  async verbraucherStart(
    id: string,
    optionen: Schaltoptionen = {},
    gesichert?: Gesichert<Gestartet>,
  ): Promise<Geschaltet<Gestartet>> {
    const vorbei = await nichtMehr(this, id, optionen);
    if (vorbei) return absage(vorbei);
    const vorbereiten = () => this.laufStartVorbereiten(id, optionen);
    return schalten(this, vorbereiten, optionen, 'eingeschaltet', gesichert);
  },

  async verbraucherStopp(
    id: string,
    optionen: Schaltoptionen = {},
    gesichert?: Gesichert<Gestoppt>,
  ): Promise<Geschaltet<Gestoppt>> {
    const vorbereiten = () => this.laufStoppVorbereiten(id, optionen);
    return schalten(this, vorbereiten, optionen, 'ausgeschaltet', gesichert);
  },

  /** An engine starts now and on nothing in particular: the options only concern the logbook. */
  async motorStart(
    id: string,
    optionen: Schaltoptionen = {},
    gesichert?: Gesichert<Gestartet>,
  ): Promise<Geschaltet<Gestartet>> {
    const vorbei = await nichtMehr(this, id, optionen);
    if (vorbei) return absage(vorbei);
    const vorbereiten = () => this.laufStartVorbereiten(id, {}, true);
    return schalten(this, vorbereiten, optionen, 'gestartet', gesichert);
  },

  async motorStopp(
    id: string,
    optionen: Schaltoptionen = {},
    gesichert?: Gesichert<Gestoppt>,
  ): Promise<Geschaltet<Gestoppt>> {
    const vorbereiten = () => this.laufStoppVorbereiten(id, optionen, true);
    return schalten(this, vorbereiten, optionen, 'gestoppt', gesichert);
  },

  /** The kind of the lines that switches write, hidden or not. */
  async schalterArtSichern(): Promise<string | null> {
    const zuordnung = Logbuch.zuordnungFuerKnoten(['alle']);
    await this.ereignisartenSichern([{ bezeichnung: Logbuch.SCHALTER_ART, zuordnung }]);
    const arten = await this.ereignisartenListe();
    return (
      arten.find(({ aktuell }) => Logbuch.istSchalterArt(aktuell.werte.bezeichnung))?.objekt.id ??
      null
    );
  },
});

type SchaltenDaten = typeof schaltenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchaltenDaten {}
}

/** Who is still out with a borrowed boat when its lending ends needs the engine to come home. */
async function nichtMehr(tuer: Daten, id: string, { aktivitaetId }: Schaltoptionen) {
  return aktivitaetId ? null : tuer.nurLesbar('komponenten', id);
}

async function schalten<E extends { readonly id: string; readonly name: string }>(
  tuer: Daten,
  vorbereiten: () => Promise<Vorbereitet<E>>,
  optionen: Schaltoptionen,
  wort: string,
  gesichert?: Gesichert<E>,
): Promise<Geschaltet<E>> {
  const lauf = await laufSpeichern(tuer, vorbereiten);
  if (lauf.ok) gesichert?.(lauf);
  return laufEintrag(tuer, lauf, optionen, wort);
}

async function laufSpeichern<E>(
  tuer: Daten,
  vorbereiten: () => Promise<Vorbereitet<E>>,
): Promise<Ergebnis<E>> {
  return nacheinander(ZAEHLERSCHLANGE, async () => {
    const vorbereitet = await vorbereiten();
    if (!vorbereitet.ok) return vorbereitet;
    await tuer.speicher.mehrereSpeichern(vorbereitet.schreiben);
    return vorbereitet.ergebnis;
  });
}

/** A switch that an event has caused needs no line of its own. A failing line never undoes a run. */
async function laufEintrag<E extends { readonly id: string; readonly name: string }>(
  tuer: Daten,
  ergebnis: Ergebnis<E>,
  { aktivitaetId, ereignisId, position = null }: Schaltoptionen,
  wort: string,
): Promise<Geschaltet<E>> {
  if (!ergebnis.ok || !aktivitaetId || ereignisId) return ergebnis;
  try {
    const zeile = await tuer.ereignisSchnell(aktivitaetId, Logbuch.SCHALTER_ART, {
      artId: await tuer.schalterArtSichern(),
      text: `${ergebnis.name} ${wort}`,
      position,
      quelle: 'nutzer',
      // It is found again when its time is corrected, and tells whose trip the run is.
      kennung: 'stunden' in ergebnis ? stoppzeileVon(ergebnis.id) : startzeileVon(ergebnis.id),
    });
    return zeile.ok ? { ...ergebnis, ereignisId: zeile.id } : ergebnis;
  } catch {
    return ergebnis;
  }
}
