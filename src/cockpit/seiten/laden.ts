import { bausteinLaden } from '../../karte/seiten/kartenansicht/index.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Fahrzeugstatus } from '../../logbuch/regeln/fahrzeugstatus.ts';
import type { LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import { heutigerAbschnitt, ortszeit } from '../../logbuch/regeln/logbuch/index.ts';
import type { Ereigniszeile } from '../../logbuch/regeln/zeilen.ts';
import { aufzeichnungVorbereiten } from './gps/aufzeichnung.ts';
import { seemannschaftLaden } from './seemannschaft/laden.ts';
import { zielVorbereiten } from './unterwegs.ts';

/** All that one build of the cockpit shows. Nothing is fetched later, so nothing shifts later. */
export type Cockpitdaten = Awaited<ReturnType<typeof cockpitLaden>>;

/** What the emergencies, which stand above the cockpit, lend it. */
export interface Mobteile {
  readonly knopf: (aktivitaetId: string, klasse?: string) => HTMLElement;
  /** Takes up the recording of an open case on the device that raised it, unless one is recorded. */
  readonly fortsetzen: (aktivitaetId: string, ereignisId: string) => Promise<void>;
}

export async function cockpitLaden(lb: LogbuchGeladen, mob: Mobteile) {
  const a = lb.aktivitaet;
  const { id } = a.aktivitaet;
  const { fahrzeug } = a;
  const artId = fahrzeug.artId ?? '';
  const ereignisse = sichtbareEreignisse(lb);
  const route = fahrzeug.welt === 'wasser' ? routeLaden(lb) : null;
  const bedienbar = knoepfeLaden(lb);
  const [
    knoepfe,
    see,
    schalter,
    motor,
    strecke,
    { wartezeit },
    besuchFrage,
    rhythmus,
    wechsel,
    wache,
    geraetId,
  ] = await Promise.all([
    bedienbar,
    seemannschaftLaden(a),
    daten().schalterListen(fahrzeug.id),
    daten().fahrzeugartMotor(artId),
    daten().streckenZaehler(fahrzeug.id),
    daten().geraetWartezeit(),
    daten().reiseortFrage(id, ereignisse),
    daten().geraetWetterRhythmus(),
    daten().cockpitWechsel(id),
    daten().wacheDokument(id),
    daten().geraetKennung(),
    bedienbar.then(({ status }) => zielVorbereiten(lb, status)),
  ]);
  const mitKarte = wechsel.an && wechsel.ansichten.includes('karte');
  return {
    id,
    a,
    lb,
    ereignisse,
    ortsuhr: ortsuhrAus(lb),
    heute: heutigerAbschnitt(lb.abschnitte, daten().heute()),
    wasser: fahrzeug.welt === 'wasser',
    mob,
    see,
    ...knoepfe,
    ...schalter,
    hatMotor: motor.hat,
    strecke,
    wartezeit,
    besuchFrage,
    wetterRhythmus: rhythmus.minuten,
    wechsel,
    wache: wache?.an ? wache : null,
    wachtHier: wache?.waechter === geraetId,
    route: await route,
    wechselKd: mitKarte ? await karteLaden(lb) : null,
  };
}

/** What the clock of the place showed at an instant: a border must not part what began together. */
function ortsuhrAus({ abschnitte }: LogbuchGeladen): (instant: string) => string {
  const marken = abschnitte.flatMap(({ ereignisse }) => ereignisse);
  return (instant) => ortszeit(Date.parse(instant), marken);
}

/** For the line on the next waypoint, without which the cockpit works too. */
async function routeLaden({ aktivitaet }: LogbuchGeladen) {
  const ansicht = await daten()
    .routeAnsicht(aktivitaet)
    .catch(() => null);
  return ansicht?.ok ? ansicht.route : null;
}

/** The cockpit opens even when its map cannot. */
async function karteLaden(lb: LogbuchGeladen) {
  await bausteinLaden();
  return daten()
    .kartenDaten(lb)
    .catch(() => null);
}

/** The first two create the kinds that are missing, and the status speaks of those kinds. */
async function knoepfeLaden({ aktivitaet: a }: LogbuchGeladen) {
  const { id, artId, welt } = a.fahrzeug;
  const sk = await daten().schnellknoepfeFuerFahrzeugart(artId ?? '');
  const ablaufArten = await daten().ablaufArten(artId ?? '', welt);
  const fzStatus = await daten().fahrzeugStatus(id);
  const bewegung = await aufzeichnungVorbereiten(a, fzStatus);
  return { sk, ablaufArten, status: mitStatus(fzStatus), ...bewegung };
}

/** Nothing for a vehicle whose world keeps no status. */
export function mitStatus(fzStatus: Ergebnis<Fahrzeugstatus>): Fahrzeugstatus | null {
  return fzStatus.ok && fzStatus.hatStatus ? fzStatus : null;
}

export function sichtbareEreignisse({ abschnitte }: LogbuchGeladen): Ereigniszeile[] {
  return abschnitte
    .filter((tag) => !tag.ausgeblendet)
    .flatMap((tag) => tag.ereignisse)
    .filter((zeile): zeile is Ereigniszeile => zeile.art === 'ereignis' && !zeile.ausgeblendet);
}
