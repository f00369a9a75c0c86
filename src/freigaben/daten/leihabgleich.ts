import { wiederAktiv } from '../../fahrzeuge/regeln/abgabe.ts';
import { neuerEintrag } from '../../fahrzeuge/regeln/eintrag.ts';
import type { Fahrzeug, Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { abgleichsLauf } from '../../kern/daten/fenster.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { type ErhalteneFreigabe, giltNoch } from '../regeln/dienstliste.ts';
import { ersteLeihe, laufendeLeihen } from '../regeln/laufende.ts';
import type { Geliehen } from '../regeln/leihe.ts';
import { letzterTag } from '../regeln/leihzeit.ts';
import { stabilJson } from '../regeln/stabilJson.ts';

export interface Leihabgleich {
  readonly ok: boolean;
  readonly neu: number;
  readonly beendet: number;
  readonly aktualisiert: number;
  /** The last run has just ended. */
  readonly uebersprungen?: true;
  readonly keinKonto?: true;
  readonly offline?: boolean;
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** When the content of each running lending was last fetched, by the lending. */
    readonly leihGeholt?: Readonly<Record<string, string>> | null;
  }
}

export const LEIH_SYNC_MS = 5 * 60_000;
export const LEIH_DATEN_MS = 24 * 60 * 60_000;
/** The version of the content that this device can take over. */
export const LEIH_INHALT = 2;

const NICHTS = { neu: 0, beendet: 0, aktualisiert: 0 };

/** Keeps the borrowed vehicles in the list of the borrower as the lendings are. */
const leihabgleichDaten = abschnitt({
  /** Never rejects. A second caller gets the run that is under way. */
  async leihSynchronisieren(opt: { readonly erzwingen?: boolean } = {}): Promise<Leihabgleich> {
    const vergangen = Date.now() - (this.leihSyncAm ?? Number.NEGATIVE_INFINITY);
    const eben = !opt.erzwingen && vergangen >= 0 && vergangen < LEIH_SYNC_MS;
    if (!this.leihLaeuft && eben && (await wieZuletzt(this).catch(() => true))) {
      return { ok: true, ...NICHTS, uebersprungen: true };
    }
    this.leihLaeuft ??= synchronisieren(this)
      .catch(() => ({ ok: false, ...NICHTS }))
      .finally(() => {
        this.leihLaeuft = null;
      });
    return this.leihLaeuft;
  },
});

type LeihabgleichDaten = typeof leihabgleichDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LeihabgleichDaten {
    leihLaeuft?: Promise<Leihabgleich> | null;
    /** When the last run ended; without it the next one does not wait. */
    leihSyncAm?: number | null;
  }
}

/**
 * Whether each lending that ran then still has its vehicle. Another device of the borrower may have known
 * the boat as given back, and brought that here.
 */
async function wieZuletzt(tuer: Daten): Promise<boolean> {
  const { leihGeholt } = await tuer.rcGeraet();
  const laufende = Object.entries(leihGeholt ?? {}).flatMap(([id, am]) => (am ? [id] : []));
  if (laufende.length === 0) return true;
  const aktive = (await tuer.leihFahrzeuge()).filter(({ fahrzeug }) => !fahrzeug.abgabe);
  return laufende.every((id) =>
    aktive.some(({ fahrzeug }) => fahrzeug.geliehen?.freigabeId === id),
  );
}

/** What waits for the owners goes first: a lending that ends here takes no more of it. */
async function synchronisieren(tuer: Daten): Promise<Leihabgleich> {
  await tuer.leihRueckSenden();
  await tuer.leihStaendeSenden();
  const { angemeldet, fremdeDaten } = await tuer.kontoEinstellung();
  // What somebody else has borrowed does not belong among the data of another account.
  if (!angemeldet || fremdeDaten) return { ok: false, ...NICHTS, keinKonto: true };
  return abgleichsLauf(async (halt) => {
    const liste = await tuer.freigabeListe();
    // Without the list of the service nobody knows that a lending is over.
    if (!liste.ok) return { ok: false, ...NICHTS, offline: liste.offline ?? false };
    if (!liste.erhaltenDa) return { ok: false, ...NICHTS, offline: true };
    const lauf = { tuer, halt, erhalten: liste.erhalten };
    const beendet = await beenden(lauf);
    const getan = await fortfuehren(lauf);
    tuer.leihSyncAm = Date.now();
    return { ok: true, beendet, ...getan };
  });
}

interface Lauf {
  readonly tuer: Daten;
  readonly halt: AbortSignal;
  readonly erhalten: readonly ErhalteneFreigabe[];
}

async function beenden({ tuer, halt, erhalten }: Lauf): Promise<number> {
  const heute = tuer.heute();
  let anzahl = 0;
  for (const { fahrzeug } of await tuer.leihFahrzeuge()) {
    const leihe = erhalten.find(({ id }) => id === fahrzeug.geliehen?.freigabeId);
    if (fahrzeug.abgabe || (leihe && giltNoch(leihe))) continue;
    const ende = leihe?.bis || fahrzeug.geliehen?.bis || heute;
    const datum = [ende, heute].sort()[0] ?? heute;
    await fahrzeugSchreiben(tuer, halt, fahrzeug.id, (stand) => ({
      ...stand,
      geliehen: { ...stand.geliehen, beendetAm: datum },
      abgabe: { datum, grund: 'leihende', notiz: null, erfasstAm: tuer.jetzt() },
    }));
    anzahl++;
  }
  return anzahl;
}

async function fortfuehren(lauf: Lauf): Promise<{ neu: number; aktualisiert: number }> {
  const { tuer, halt, erhalten } = lauf;
  const zahlen = { neu: 0, aktualisiert: 0 };
  const zuletzt = (await tuer.rcGeraet()).leihGeholt ?? {};
  const geholt: Record<string, string> = {};
  for (const leihe of laufendeLeihen(erhalten, tuer.heute())) {
    // Read anew each time: one that has just ended is taken up again by the next lending of it.
    const da = vorhandener(await tuer.leihFahrzeuge(), leihe);
    const amStand = da && hatInhalt(da.fahrzeug, leihe, zuletzt[leihe.id], tuer.jetzt());
    const schritt = amStand ? nachfuehren(lauf, leihe, da) : holen(lauf, leihe, da);
    // One that fails here, as on a full device, is left for the next run and holds up no other.
    const getan = await schritt.catch(() => null);
    halt.throwIfAborted();
    if (getan) zahlen[da ? 'aktualisiert' : 'neu']++;
    if (getan && da) await anbieten(tuer, da.fahrzeug.id);
    geholt[leihe.id] = amStand || getan === null ? (zuletzt[leihe.id] ?? '') : tuer.jetzt();
  }
  if (stabilJson(geholt) !== stabilJson(zuletzt)) await tuer.rcSchreiben({ leihGeholt: geholt });
  return zahlen;
}

async function anbieten(tuer: Daten, fahrzeugId: string): Promise<void> {
  const { wiederAnbieten } = await import('./rueckgabe/staende.ts');
  await wiederAnbieten(tuer, fahrzeugId);
}

function vorhandener(
  fahrzeuge: readonly Fahrzeugstand[],
  { id, fahrzeugId, von }: ErhalteneFreigabe,
): Fahrzeugstand | null {
  const schonGeliehen = ({ fahrzeug: { geliehen } }: Fahrzeugstand) =>
    geliehen?.quelleFahrzeugId === fahrzeugId && (geliehen.von ?? '') === von;
  return (
    fahrzeuge.find(({ fahrzeug }) => fahrzeug.geliehen?.freigabeId === id) ??
    fahrzeuge.find(schonGeliehen) ??
    null
  );
}

/** Another device of the borrower may have fetched it too: the later time counts. */
function hatInhalt(
  { geliehen, abgabe }: Fahrzeug,
  { id }: ErhalteneFreigabe,
  zuletzt: string | undefined,
  jetzt: string,
): boolean {
  if (abgabe || geliehen?.freigabeId !== id || geliehen.inhalt !== LEIH_INHALT) return false;
  const am = Math.max(
    Date.parse(geliehen.aktualisiertAm ?? '') || 0,
    Date.parse(zuletzt ?? '') || 0,
  );
  return Date.parse(jetzt) - am <= LEIH_DATEN_MS;
}

/** Whether the list of lendings told something new. */
async function nachfuehren(
  { tuer, halt }: Lauf,
  leihe: ErhalteneFreigabe,
  { fahrzeug }: Fahrzeugstand,
): Promise<boolean> {
  const neu = { ...fahrzeug.geliehen, ...angaben(tuer, leihe, fahrzeug) };
  if (stabilJson(neu) === stabilJson(fahrzeug.geliehen)) return false;
  await fahrzeugSchreiben(tuer, halt, fahrzeug.id, (stand) => ({ ...stand, geliehen: neu }));
  return true;
}

/** Fetches vehicle and content. Null when the service doesn't give them now, or no kind fits. */
async function holen(
  lauf: Lauf,
  leihe: ErhalteneFreigabe,
  da: Fahrzeugstand | null,
): Promise<boolean | null> {
  const { tuer, halt, erhalten } = lauf;
  const [geteilt, { leihArt, leihWerteAusSicht }] = await Promise.all([
    tuer.geteiltLaden(leihe.id),
    import('../regeln/leihfahrzeug.ts'),
  ]);
  if (!geteilt.ok) return null;
  const { artId, check } = geteilt.sicht.fahrzeug;
  if (artId) await tuer.fahrzeugartenZurueckholen([artId]);
  const art = leihArt(artId, check.welt);
  if (!art) return null;
  const werte = leihWerteAusSicht(geteilt.sicht);
  const { inhalt, fixJahre } = geteilt;
  const geliehen: Geliehen = {
    ...angaben(tuer, leihe, da?.fahrzeug),
    ...{ fixJahre, ...(inhalt > 0 && { inhalt }) },
  };
  halt.throwIfAborted();
  // Another device of the borrower has named it at the first lending of this vehicle.
  const id = da?.fahrzeug.id ?? `fz-${ersteLeihe(leihe, erhalten).id}`;
  const davor = tuer.speicher.aenderungen;
  // The vehicle says that its content is here, so it comes last.
  if (inhalt > 0) await tuer.leihInhaltUebernehmen(id, leihe.id, geteilt.roh);
  halt.throwIfAborted();
  const geaendert = await nacheinander('fahrzeuge', () =>
    standSchreiben(tuer, { id, art, geliehen, werte, freigabeId: leihe.id }),
  );
  return geaendert || tuer.speicher.aenderungen !== davor;
}

/**
 * What the list says. Entries go back from the start of a lending on, however late this device hears of
 * it. What was made before that day belongs to the one before, which may still run.
 */
function angaben(
  tuer: Daten,
  { id, fahrzeugId, von, ab, planAb, bis, rechte }: ErhalteneFreigabe,
  fahrzeug?: Fahrzeug,
): Geliehen {
  const bisher = fahrzeug?.geliehen;
  const dieselbe = bisher?.freigabeId === id;
  const frueher = dieselbe
    ? bisher.frueher
    : bisher && { rueckAb: bisher.rueckAb, ab: bisher.ab, bis: letzterTag(bisher) };
  const jetzt = Date.parse(tuer.jetzt());
  const neuAb = Math.min(Date.parse(`${ab}T00:00`) || jetzt, jetzt);
  return {
    ...{ freigabeId: id, quelleFahrzeugId: fahrzeugId || null, von },
    ...{ ab: ab || null, planAb, bis: bis || null, rechte, beendetAm: null },
    rueckAb: (dieselbe && bisher.rueckAb) || new Date(neuAb).toISOString(),
    ...(frueher && { frueher }),
  };
}

interface Neustand {
  readonly id: string;
  readonly art: string;
  readonly geliehen: Geliehen;
  readonly werte: Werte;
  readonly freigabeId: string;
}

/**
 * Writes the vehicle and its values, as far as they have changed: a fetch that brought nothing new must
 * not set off a synchronisation. Two devices of a borrower that are both the first give the new vehicle
 * the same identifiers.
 */
async function standSchreiben(tuer: Daten, neu: Neustand): Promise<boolean> {
  const { id, art, werte, freigabeId } = neu;
  const jetzt = tuer.jetzt();
  const [fahrzeug, aktuell] = await Promise.all([
    tuer.speicher.holen('fahrzeuge', id),
    tuer.fahrzeugEintraege(id).then(neuester),
  ]);
  const grund = { id, datenraumId: tuer.datenraumId, art, erstelltAm: jetzt };
  const bisher = fahrzeug?.geliehen?.aktualisiertAm;
  const bisherig = fahrzeug && { ...fahrzeug, art };
  const aktiv = bisherig?.abgabe ? wiederAktiv(bisherig, jetzt) : (bisherig ?? grund);
  const gleich = { ...aktiv, geliehen: { ...neu.geliehen, aktualisiertAm: bisher } };
  const auftraege: Schreibeintrag[] = [];
  if (!fahrzeug || stabilJson(gleich) !== stabilJson(fahrzeug)) {
    const objekt = { ...aktiv, geliehen: { ...neu.geliehen, aktualisiertAm: jetzt } };
    auftraege.push({ tabelle: 'fahrzeuge', objekt });
  }
  if (!aktuell || stabilJson(aktuell.werte) !== stabilJson(werte)) {
    const eintrag = neuerEintrag(fahrzeug ?? grund, aktuell, werte, jetzt);
    const objekt = aktuell ? eintrag : { ...eintrag, id: `en-${freigabeId}` };
    auftraege.push({ tabelle: 'eintraege', objekt });
  }
  if (auftraege.length > 0) await tuer.speicher.mehrereSpeichern(auftraege);
  return auftraege.length > 0;
}

function fahrzeugSchreiben(
  tuer: Daten,
  halt: AbortSignal,
  id: string,
  aendern: (fahrzeug: Fahrzeug & { geliehen: Geliehen }) => Fahrzeug,
): Promise<void> {
  return nacheinander('fahrzeuge', async () => {
    const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
    halt.throwIfAborted();
    if (!fahrzeug?.geliehen) return;
    await tuer.speicher.speichern(
      'fahrzeuge',
      aendern({ ...fahrzeug, geliehen: fahrzeug.geliehen }),
    );
  });
}
