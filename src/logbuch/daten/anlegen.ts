import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibweise } from '../../kern/daten/platz.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { neuerVorgang, type Vorgangsangaben } from '../../werkstatt/regeln/vorgang/vorgang.ts';
import { TAG_FEHLT, zumSchreiben } from '../regeln/absagen.ts';
import { fotoSatz, fotoWerte, istFoto } from '../regeln/foto.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';
import { type Ereignispruefung, pruefeEreignis } from '../regeln/pruefung.ts';
import type { Ereignisart, EreignisWerte, Tagesabschnitt } from '../regeln/saetze.ts';
import { pruefeStoerung } from '../regeln/stoerung.ts';

export interface Anlegeoptionen extends Schreibweise {
  /** The moment is a real past one, however near. */
  readonly nachtragen?: boolean;
  /** The identifier of what each device would write by itself: so it is one event. */
  readonly kennung?: string | undefined;
  /** Values that no form asks for. */
  readonly dazuWerte?: Werte | undefined;
  /** A kind that is accepted even when it is hidden. */
  readonly erlaubteArt?: string | null;
  /** Propose a known name for a position that has none. */
  readonly ortVorschlag?: boolean;
  readonly quelle?: unknown;
  readonly quelleName?: unknown;
  readonly zeitHerkunft?: unknown;
  /** The instant of date and time, where that is not now but the device's clock gave it. */
  readonly geschehenAm?: string | undefined;
  /** The record of an emergency, written with the event. No status refuses it, and it waits for none. */
  readonly alarm?: Werte | null;
  /** What has to be on the disk with the event, by its identifier. */
  readonly dazu?: ((ereignisId: string) => readonly Schreibeintrag[]) | undefined;
}

export interface Angelegt
  extends Pick<Logbuch.Positionswerte, 'breite' | 'laenge' | 'ortName' | 'ortNameQuelle'> {
  readonly id: string;
  /** The workshop case that a fault has opened. */
  readonly vorgangId: string | null;
}

/** The status of the vehicle does not allow the kind now. */
export interface Gesperrt {
  readonly gesperrt?: true;
  readonly grund?: string;
  readonly status?: string;
}

/** A checked event that is ready to be written. */
interface Entwurf extends Pick<Anlegeoptionen, 'dazu' | 'auchOhnePlatz' | 'kennung'> {
  readonly tag: Tagesabschnitt;
  readonly aktivitaet: AktivitaetGeladen;
  readonly artName: string;
  readonly werte: EreignisWerte;
  readonly stoerung: Vorgangsangaben | null;
  readonly foto: File | null;
}

/** Every new event comes into the logbook through here. */
const anlegenDaten = abschnitt({
  pruefenEreignis(
    roh: Rohwerte,
    arten: readonly Ereignisart[],
    nachtragen = false,
    bisherigeArt: string | null = null,
    marken: readonly Logbuch.Zeitmarke[] = [],
  ): Ereignispruefung {
    return pruefeEreignis(roh, arten, nachtragen ? this.jetzt() : null, bisherigeArt, marken);
  },

  async ereignisAnlegen(
    abschnittId: string,
    roh: Rohwerte,
    optionen: Anlegeoptionen = {},
  ): Promise<Ergebnis<Angelegt, Gesperrt>> {
    const entwurf = await entwerfen(this, abschnittId, roh, optionen);
    if (!entwurf.ok) return entwurf;
    // The second of two taps at once must meet the status that the first has led to.
    const ergebnis = optionen.alarm
      ? await schreiben(this, entwurf)
      : await nacheinander(
          `status-${entwurf.aktivitaet.fahrzeug.id}`,
          async () => (await sperre(this, entwurf)) ?? schreiben(this, entwurf),
        );
    if (ergebnis.ok) await this.ortLernenNachSpeichern(entwurf.werte);
    return ergebnis;
  },
});

type AnlegenDaten = typeof anlegenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnlegenDaten {}
}

async function entwerfen(
  tuer: Daten,
  abschnittId: string,
  roh: Rohwerte,
  optionen: Anlegeoptionen,
): Promise<Ergebnis<Entwurf>> {
  const [gelesen, arten, geraetId] = await Promise.all([
    tagMitAktivitaet(tuer, abschnittId),
    tuer.ereignisartenListe(),
    tuer.geraetKennung(),
  ]);
  const geladen = zumSchreiben(gelesen, TAG_FEHLT);
  if (!geladen.ok) return geladen;
  const { werte, fehler } = tuer.pruefenEreignis(
    roh,
    arten,
    optionen.nachtragen,
    optionen.erlaubteArt,
    optionen.nachtragen ? await tuer.logbuchZeitmarken(geladen.tag.aktivitaetId) : [],
  );
  const art = arten.find(({ objekt }) => !fehler['artId'] && objekt.id === werte.artId);
  const artName = art?.aktuell.werte.bezeichnung ?? '';
  const fall = Logbuch.istStoerungArt(artName)
    ? pruefeStoerung(werte, tuer.heute(), alsText(roh['auswirkung']))
    : null;
  if (fall && !fall.ok) Object.assign(fehler, fall.fehler);
  const foto = istFoto(roh['datei']) ? roh['datei'] : null;
  if (roh['datei'] && !foto) fehler['datei'] = 'Diese Datei ist leer.';
  if (hatMeldung(fehler)) return absage(fehler);

  const ort = optionen.ortVorschlag && !werte.ortName;
  const vorschlag = ort ? await tuer.ortNameVorschlag(werte.breite, werte.laenge) : null;
  const vergangen = Logbuch.zeitpunktArt(werte.datum, werte.zeit, tuer.jetzt()) === 'nachtrag';
  const quelle = Logbuch.quelleNormal(optionen.quelle);
  const zeitHerkunft = Logbuch.zeitHerkunftNormal(optionen.zeitHerkunft) ?? 'hand';
  const vollstaendig: EreignisWerte = {
    ...werte,
    ...(vorschlag && { ortName: vorschlag.name, ortNameQuelle: 'vorschlag' }),
    ...fotoWerte(foto),
    ...(art && (await tuer.segelangaben(geladen.aktivitaet.fahrzeug.id, art, {}))),
    ausgeblendet: 'nein',
    nachgetragen: optionen.nachtragen || vergangen ? 'ja' : 'nein',
    geraetId,
    quelle,
    quelleName: quelle === 'fahrzeug' ? textOderNull(optionen.quelleName) : null,
    zeitHerkunft,
    ...(await zeitzone(tuer, geladen.tag, werte, zeitHerkunft, optionen.geschehenAm)),
    ...optionen.dazuWerte,
    ...optionen.alarm,
  };
  return {
    ...geladen,
    artName,
    werte: vollstaendig,
    stoerung: fall?.ok ? fall.angaben : null,
    foto,
    dazu: optionen.dazu,
    ...(optionen.kennung && { kennung: optionen.kennung }),
    auchOhnePlatz: optionen.auchOhnePlatz,
  };
}

async function zeitzone(
  tuer: Daten,
  { aktivitaetId }: Tagesabschnitt,
  werte: EreignisWerte,
  zeitHerkunft: Logbuch.ZeitHerkunft,
  geschehenAm: string | undefined,
): Promise<{ zeitzone?: string | null }> {
  if (geschehenAm) return Logbuch.hiesigeZone(geschehenAm, tuer.jetzt());
  const zeit = Logbuch.ereignisZeit(werte);
  if (zeitHerkunft === 'geraet') return Logbuch.geraetezone(zeit, tuer.jetzt());
  return Logbuch.getippteZone(zeit, tuer.jetzt(), await tuer.logbuchZeitmarken(aktivitaetId));
}

async function tagMitAktivitaet(tuer: Daten, abschnittId: string) {
  const tag = await tuer.speicher.holen('tagesabschnitte', abschnittId);
  const aktivitaet = tag && (await tuer.aktivitaetLaden(tag.aktivitaetId));
  return aktivitaet && { tag, aktivitaet };
}

/** A back-entry is never refused, so that whatever was forgotten can still be entered. */
async function sperre(tuer: Daten, { aktivitaet, artName, werte }: Entwurf) {
  if (werte.nachgetragen === 'ja') return null;
  const fahrzeug = await tuer.fahrzeugStatus(aktivitaet.fahrzeug.id);
  const pruefung = fahrzeug.ok ? fahrzeug.pruefe(artName) : null;
  if (!pruefung || pruefung.erlaubt) return null;
  const { grund, statusName: status } = pruefung;
  const allgemein = `„${artName}“ geht jetzt nicht, das Fahrzeug hat den Status „${status}“ (${grund}). Hast du etwas vergessen? Dann trage es mit der echten Uhrzeit nach.`;
  return { ...absage({ allgemein }), gesperrt: true as const, grund, status };
}

/** The event, its case and its photo are stored together or not at all. */
async function schreiben(tuer: Daten, entwurf: Entwurf): Promise<Ergebnis<Angelegt>> {
  const { tag, aktivitaet, stoerung, foto, kennung } = entwurf;
  const [id, jetzt] = [kennung ?? neueId('ev'), tuer.jetzt()];
  const nachgetragenAm = entwurf.werte.nachgetragen === 'ja' ? jetzt : null;
  const werte = { ...entwurf.werte, nachgetragenAm };
  const bezug = { fahrzeugId: aktivitaet.fahrzeug.id, komponenteId: null, ereignisId: id };
  const fall = stoerung && neuerVorgang(bezug, 'stoerung', stoerung, jetzt);
  const ereignis = {
    id,
    datenraumId: tuer.datenraumId,
    aktivitaetId: tag.aktivitaetId,
    abschnittId: tag.id,
    erstelltAm: jetzt,
    ...(fall && { vorgangId: fall.vorgang.id }),
  };
  const eintrag = neuerVerlaufEintrag('ereignis', id, 1, werte, null, jetzt);
  const saetze: Schreibeintrag[] = [
    { tabelle: 'ereignisse', objekt: ereignis },
    { tabelle: 'verlaeufe', objekt: kennung ? { ...eintrag, id: `vl-${kennung}` } : eintrag },
    ...(entwurf.dazu?.(id) ?? []),
  ];
  if (fall) {
    saetze.push({ tabelle: 'vorgaenge', objekt: fall.vorgang });
    saetze.push({ tabelle: 'verlaeufe', objekt: fall.eintrag });
  }
  if (foto) saetze.push({ tabelle: 'ereignisdateien', objekt: fotoSatz(id, foto, jetzt) });
  const { breite = null, laenge = null, ortName = null, ortNameQuelle = null } = werte;
  const vorgangId = fall?.vorgang.id ?? null;
  const angelegt = { ok: true as const, id, vorgangId, breite, laenge, ortName, ortNameQuelle };
  if (entwurf.auchOhnePlatz) await tuer.speichernSobaldPlatz(saetze);
  else return (await tuer.speichernWennPlatz(saetze)) ?? angelegt;
  return angelegt;
}
