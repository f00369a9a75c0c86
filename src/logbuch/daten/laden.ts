import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import type { SatzVon } from '../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { neuesteStaende, type Stand, verlaufAus } from '../../kern/regeln/verlauf.ts';
import { UNBEKANNT } from '../../orte/regeln/saetze.ts';
import { ohneInhalt } from '../../papiere/regeln/datei.ts';
import { zumSchreiben } from '../regeln/absagen.ts';
import { EREIGNIS_FELDER } from '../regeln/felder.ts';
import {
  type EreignisGeladen,
  type Ereigniskern,
  type LogbuchGeladen,
  logbuchAus,
  type TagGeladen,
} from '../regeln/geladen.ts';
import { ereignisVerlaufLesbar } from '../regeln/lesbar.ts';
import { abschnitteSortieren, type Zeitmarke } from '../regeln/logbuch/index.ts';
import { zeitmarkeVon } from '../regeln/reisezeit.ts';
import type { Abschnittstand, Ereignis, EreignisEintrag, Ereignisstand } from '../regeln/saetze.ts';

/** Reads logbooks, always one activity at a time and through its index. */
const logbuchLesen = abschnitt({
  /** The activity, or why its logbook cannot be read or written. */
  async logbuchAktivitaet(
    aktivitaetId: string,
    schreibend: boolean,
  ): Promise<{ a: AktivitaetGeladen; fehler?: undefined } | { fehler: Meldungen }> {
    const a = await this.aktivitaetLaden(aktivitaetId);
    if (!a) return { fehler: { allgemein: NICHT_GEFUNDEN } };
    const offen = zumSchreiben({ aktivitaet: a }, NICHT_GEFUNDEN);
    return schreibend && !offen.ok ? { fehler: offen.fehler } : { a };
  },

  /** A page that needs the events elsewhere too hands in its reading of them. */
  async logbuchLaden(
    aktivitaetId: string,
    ereignisse?: Promise<Ereignisstand[]>,
  ): Promise<LogbuchGeladen | null> {
    return logbuchMit(this, aktivitaetId, ereignisse ?? this.ereignisStaende(aktivitaetId));
  },

  /**
   * One day as the whole logbook has it, without the history of the other days' events. So the figures of
   * a drive still stand here when another day tells of more of it.
   */
  async abschnittLaden(id: string): Promise<TagGeladen | null> {
    const satz = await this.speicher.holen('tagesabschnitte', id);
    if (!satz) return null;
    const { aktivitaetId } = satz;
    const logbuch = await logbuchMit(this, aktivitaetId, this.ereignisStaende(aktivitaetId, id));
    const tag = logbuch?.abschnitte.find(({ objekt }) => objekt.id === id);
    return logbuch && tag ? { abschnitt: tag, aktivitaet: logbuch.aktivitaet } : null;
  },

  async ereignisLaden(id: string): Promise<EreignisGeladen | null> {
    const ereignis = await this.speicher.holen('ereignisse', id);
    if (!ereignis) return null;
    const [kern, orte, tag] = await Promise.all([
      ereignisMitArt(this, ereignis),
      this.mitVerlaufListe('orte', 'ort').then(namenVon),
      this.abschnittLaden(ereignis.abschnittId),
    ]);
    if (!kern) return null;
    const { eintraege, ...geladen } = kern;
    const verlauf = verlaufAus(eintraege, EREIGNIS_FELDER);
    return {
      ...geladen,
      verlauf: ereignisVerlaufLesbar(verlauf, namenVon(kern.arten), orte),
      abschnitt: tag?.abschnitt ?? null,
      aktivitaet: tag?.aktivitaet ?? null,
    };
  },

  /** Without the event's day and its history in words: a tap must not wait for them. */
  async ereigniskernLaden(id: string): Promise<Ereigniskern | null> {
    const ereignis = await this.speicher.holen('ereignisse', id);
    if (!ereignis) return null;
    const [kern, aktivitaet] = await Promise.all([
      ereignisMitArt(this, ereignis),
      this.aktivitaetLaden(ereignis.aktivitaetId),
    ]);
    return kern && { ...kern, aktivitaet };
  },

  async ereignisDateiHolen(ereignisId: string): Promise<SatzVon<'ereignisdateien'> | null> {
    return (await this.speicher.wo('ereignisdateien', 'ereignisId', ereignisId))[0] ?? null;
  },

  /** The days of one activity or of several by date and start time, without their lines. */
  async abschnittStaende(aktivitaet: string | readonly string[]): Promise<Abschnittstand[]> {
    const tage = await this.speicher.gehalten('tagesabschnitte', [aktivitaet].flat());
    const eintraege = await this.verlaeufeVon(tage, 'tagesabschnitt');
    const staende: Stand<unknown>[] = neuesteStaende(tage, eintraege, 'tagesabschnitt');
    return abschnitteSortieren(staende as Abschnittstand[]);
  },

  /** The events of one activity, of several or of one day, with all their values; hidden ones too. */
  async ereignisStaende(
    aktivitaet: string | readonly string[],
    abschnittId?: string,
  ): Promise<Ereignisstand[]> {
    const alle = await this.speicher.gehalten('ereignisse', [aktivitaet].flat());
    const gesuchte = abschnittId ? alle.filter((satz) => satz.abschnittId === abschnittId) : alle;
    // In the order of entry, which decides among the events of one minute.
    return this.ereignisseMitEintraegen(
      gesuchte.sort((a, b) => vergleicheTexte(a.erstelltAm, b.erstelltAm)),
    );
  },

  /** By what clock the entries of an activity were made. */
  async logbuchZeitmarken(aktivitaetId: string): Promise<Zeitmarke[]> {
    return (await this.ereignisStaende(aktivitaetId)).filter(istSichtbar).map(zeitmarkeVon);
  },

  async ereignisseMitEintraegen(saetze: readonly Ereignis[]): Promise<Ereignisstand[]> {
    const eintraege = await this.verlaeufeVon(saetze, 'ereignis');
    const staende: Stand<unknown>[] = neuesteStaende(saetze, eintraege, 'ereignis');
    return staende as Ereignisstand[];
  },
});

type LogbuchLesen = typeof logbuchLesen;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LogbuchLesen {}
}

async function logbuchMit(
  tuer: Daten,
  aktivitaetId: string,
  gelesen: Promise<Ereignisstand[]>,
): Promise<LogbuchGeladen | null> {
  const [aktivitaet, tage, ereignisse, pruefungen, arten, orte] = await Promise.all([
    tuer.aktivitaetLaden(aktivitaetId),
    tuer.abschnittStaende(aktivitaetId),
    gelesen,
    tuer.speicher.wo('tagespruefungen', 'aktivitaetId', aktivitaetId),
    tuer.ereignisartenListe(),
    tuer.mitVerlaufListe('orte', 'ort').then(namenVon),
  ]);
  const teile = { tage, ereignisse, pruefungen, arten, ortsnamen: orte };
  return aktivitaet && logbuchAus(aktivitaet, teile);
}

async function ereignisMitArt(tuer: Daten, ereignis: Ereignis) {
  const [[stand], arten, datei] = await Promise.all([
    tuer.ereignisseMitEintraegen([ereignis]),
    tuer.ereignisartenListe(),
    tuer.ereignisDateiHolen(ereignis.id),
  ]);
  if (!stand) return null;
  const { eintraege } = stand;
  const aktuell = await ohneGeloeschtenPosten(tuer, stand.aktuell);
  const { artId } = aktuell.werte;
  const art = artId ? { id: artId, name: namenVon(arten).get(artId) ?? UNBEKANNT } : null;
  return { ereignis, aktuell, eintraege, art, arten, datei: ohneInhalt(datei) };
}

/** A cost post can be deleted for good. For its event it is then as if there had been none. */
async function ohneGeloeschtenPosten(
  tuer: Daten,
  aktuell: EreignisEintrag,
): Promise<EreignisEintrag> {
  const { kostenId, ...werte } = aktuell.werte;
  if (!kostenId || (await tuer.speicher.holen('kosten', String(kostenId)))) return aktuell;
  return { ...aktuell, werte };
}
