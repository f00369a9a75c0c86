/** Where the trip stands: the goal that it heads for, and how far it has come along its route. */

import { type Weg, wegLuecken, wegSeit } from '../../karte/regeln/weg.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import type { Fahrzeugstatus } from '../../logbuch/regeln/fahrzeugstatus.ts';
import type { EreignisGeladen, LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import { beginntOderEndetFahrt } from '../../logbuch/regeln/logbuch/ankunft.ts';
import type * as Etappen from '../../routen/regeln/etappen/index.ts';
import { luftlinieKm, NAHE_KM } from '../../routen/regeln/etappen/strecke.ts';
import type { Etappenbasis } from '../../routen/regeln/etappenbasis.ts';
import * as Routen from '../../routen/regeln/routen/index.ts';
import { etaUnterwegs, tagesstueck } from '../../routen/regeln/unterwegs/ankunft.ts';
import { type Fahrtlage, stelleUnterwegs } from '../../routen/regeln/unterwegs/stelle.ts';
import { zieltag } from '../../routen/regeln/unterwegs/zieltag.ts';
import { etaBlock } from '../../routen/seiten/etappen/ankunft.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { fahrzeugAnderswo } from './gps/anBord.ts';
import { gpsFahrt, gpsWeg } from './gps/aufzeichnung.ts';
import { gpsZeichnen } from './live/zeichnen.ts';

/** Read once for the cockpit or the map of an activity, so that no fix waits for the store. */
let ziel: {
  readonly aktivitaetId: string;
  readonly status: Fahrzeugstatus | null;
  readonly basis: Etappenbasis | null;
  /** For which days, stops and departure it was read, and for which the goal was chosen. */
  readonly gelesenFuer: string;
  readonly fuer?: string;
  readonly tagId?: string | null;
  readonly kontext?: Etappen.EtaKontext | null;
} | null = null;

export async function zielVorbereiten(
  lb: LogbuchGeladen,
  status: Fahrzeugstatus | null,
): Promise<void> {
  const aktivitaetId = lb.aktivitaet.aktivitaet.id;
  const halte = lb.abschnitte
    .flatMap(({ ereignisse }) => ereignisse)
    .filter(({ artName }) => beginntOderEndetFahrt(artName));
  const wann = [lb.abschnitte.length, daten().heute(), seitWann(aktivitaetId, status)];
  const gelesenFuer = [aktivitaetId, halte.length, ...wann].join(' ');
  if (ziel?.gelesenFuer === gelesenFuer) {
    ziel = { ...ziel, status };
    return;
  }
  const basis = await daten()
    .etappenBasis(lb)
    .catch(() => null);
  ziel = { aktivitaetId, status, basis, gelesenFuer };
  await zielWaehlen();
}

/** Any page but that of the activity itself may change the goal, the route or the vehicle. */
export function zielVorSeite([art, , unterseite]: readonly string[]): void {
  if (art !== 'aktivitaet' || unterseite) ziel = null;
}

/** So may other windows and devices. Until it is read again, the old one stays in sight. */
export function zielVeraltet(): void {
  if (ziel) ziel = { ...ziel, gelesenFuer: '' };
}

/** The arrival estimate of the open cockpit, or none. */
export function cockpitEta(): Fahrt.Ankunft | null {
  zielWaehlen();
  if (!ziel?.kontext) return null;
  const { aktivitaetId, kontext } = ziel;
  const weg = gpsWeg.von(aktivitaetId)?.punkte ?? [];
  // Whoever has let the planned hour pass sets off at one that nobody knows.
  const abfahrtMs = (kontext.abfahrtMs ?? 0) < jetztMs() ? null : kontext.abfahrtMs;
  return etaUnterwegs({ ...kontext, abfahrtMs }, weg, etaLive(aktivitaetId), jetztMs());
}

/** Where a position lies on the route of a trip, by the way that was driven so far. */
export function stelleAufRoute(
  { id, punkte }: { readonly id: string; readonly punkte: readonly Routen.Routenpunkt[] },
  weg: Weg | null | undefined,
  position: Routen.Position,
): Fahrtlage | null {
  if (anderswo()) return null;
  const heute = ziel?.kontext?.routeId === id ? tagesstueck(ziel.kontext) : undefined;
  return stelleUnterwegs(punkte, weg?.punkte ?? [], position, jetztMs(), heute);
}

export function etaLive(aktivitaetId: string): Etappen.Livewerte {
  const stand = gpsFahrt.von(aktivitaetId);
  const nichtHier = stand && anderswo();
  const dort = nichtHier?.zuletzt;
  const position = nichtHier ? null : frischePosition();
  if (!stand || stand.abgeschlossen) return { unterwegs: !!dort, position, zuletzt: dort ?? null };
  const { gestartet, aktuellKmh } = Fahrt.werte(stand, jetztMs());
  const zuletzt = dort ?? stand.bezug ?? stand.letzter;
  // While nothing is measured the day grows longer, but not its distance.
  const bisMs = position ? jetztMs() : (zuletzt?.zeitMs ?? 0);
  const { km, liegtMs } = wegLuecken(gpsWeg.von(aktivitaetId), stand.startMs ?? 0);
  const gefahren = {
    ...stand,
    km: stand.km + km,
    startMs: stand.startMs && stand.startMs + liegtMs,
  };
  // The speed of yesterday's drive says nothing of one that begins now.
  const vorbei = Fahrt.standUeberNacht(stand, jetztMs());
  const tagKmh = vorbei ? null : Fahrt.werte(gefahren, bisMs).tagKmh;
  const { fahrendKmh } = Fahrt.werte(stand, bisMs);
  return { unterwegs: gestartet || !!dort, tagKmh, fahrendKmh, aktuellKmh, position, zuletzt };
}

/**
 * Where the vehicle was seen last, for whoever is elsewhere: under way, and for the rest of the day on which
 * it has arrived. Who has only gone ashore there is near it.
 */
function anderswo(): ReturnType<typeof fahrzeugAnderswo> {
  const unterwegs = fahrzeugAnderswo();
  if (unterwegs || !ziel || ziel.status?.stand.wirksam === 'in-fahrt') return unterwegs;
  const { aktivitaetId } = ziel;
  // Whoever sets out again may forget to say so.
  const { aktuellKmh } = Fahrt.werte(gpsFahrt.von(aktivitaetId), jetztMs());
  if ((aktuellKmh ?? 0) >= Fahrt.MIN_FAHR_KMH) return null;
  const heuteMs = Date.parse(`${daten().heute()}T00:00`);
  const zuletzt = wegSeit(gpsWeg.von(aktivitaetId), heuteMs).at(-1);
  return (luftlinieKm(frischePosition(), zuletzt) ?? 0) > NAHE_KM ? { zuletzt } : null;
}

/** The speed that is proposed for a route follows what is measured. */
export function unterwegsHaken(): void {
  ziel = null;
  daten().tempoLive = etaLive;
}

/** For the goal that was chosen when casting off. A failure only leaves the block out. */
export async function ankunftNachAblegen(
  { ereignis, aktuell: { werte } }: EreignisGeladen,
  zielOrtId: string,
): Promise<Kind> {
  const { aktivitaetId, abschnittId } = ereignis;
  const optionen = {
    zielOrtId,
    vonPosition: Routen.nurPosition(werte),
    abfahrtMs: Routen.zeitMs(`${werte.datum}T${werte.zeit}`),
    live: etaLive(aktivitaetId),
  };
  return daten()
    .etaZumZiel(aktivitaetId, abschnittId, optionen)
    .then(etaBlock, () => null);
}

/** The goal of the day on which one cast off, or else of today: a fix may tell that a night has passed. */
async function zielWaehlen(): Promise<void> {
  if (!ziel?.basis) return;
  const { aktivitaetId, status, basis } = ziel;
  const [heute, seit] = [daten().heute(), seitWann(aktivitaetId, status)];
  const fuer = [heute, seit].join(' ');
  if (ziel.fuer === fuer) return;
  const tagId = zieltag(basis, heute, seit)?.objekt.id ?? null;
  const derselbe = ziel.tagId === tagId;
  ziel = { ...ziel, fuer, tagId, kontext: derselbe ? ziel.kontext : null };
  if (derselbe) return;
  const kontext = await daten()
    .etaKontext(basis, tagId)
    .catch(() => null);
  if (ziel?.basis === basis && ziel.tagId === tagId) {
    ziel = { ...ziel, kontext: kontext?.ok ? kontext : null };
    gpsZeichnen();
  }
}

function seitWann(aktivitaetId: string, status: Fahrzeugstatus | null): string | null {
  const abfahrt = status?.stand.wirksam === 'in-fahrt' ? status.stand.seit : null;
  if (status && !abfahrt) return null;
  const [fahrt, weg] = [gpsFahrt.von(aktivitaetId), gpsWeg.von(aktivitaetId)];
  const hier = fahrzeugAnderswo() ? null : frischePosition();
  return Fahrt.unterwegsSeit(abfahrt, fahrt, weg, hier, jetztMs());
}
