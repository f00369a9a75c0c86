/** The run of the watch: it judges every fix and raises the alarm, whatever page is open. */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { formularOffen } from '../../../kern/seiten/ablauf/eingabe.ts';
import { fehlerSeite } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { gpsFix, gpsStarten } from '../../../kern/seiten/geraet/position.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { punktDazu } from '../../regeln/wiederfinden/index.ts';
import { wacheAlarmWeg, wacheAlarmZeigen } from './alarm.ts';
import { type Endgrund, seiteErneuern, wacheBeenden } from './enden.ts';
import { istZurueck, wacheErneuern } from './erneut.ts';
import { lebenszeichen } from './lebenszeichen.ts';
import { wacheMeldenStarten } from './melden.ts';
import {
  wacheNativHolen,
  wacheNativQuittieren,
  wacheNativStarten,
  wacheNativStoppen,
} from './nativ.ts';
import { bildschirmPruefen, schlafBeobachten } from './schlaf.ts';
import {
  alarmUebernehmen,
  anderenFensternSagen,
  beiAnderemFenster,
  gesichertVor,
  wacheSichern,
  wachtAnderswo,
} from './sichern.ts';
import { nochDieselbe, wache, wacheAktId, wacheNutzbar, wacheTextZeigen } from './stand.ts';
import { wacheTaktStarten } from './takt.ts';
import { WIRD_GESENDET, wacheSendeErgebnisText } from './texte.ts';
import { tonErbitten, wacheTonStopp, wacheTonVorbereiten } from './ton.ts';
import { wacheUebertragen } from './uebertragung.ts';

const ALARM_SICHERN_MS = 60_000;
const RUHE_SICHERN_MS = 5 * 60_000;

let horcht = false;

const fernBeendet = () => enden('fern');
const FOLGEN = { beendet: fernBeendet, stand: nativerStand };
const TASTEN = { quittieren: wacheQuittieren, beenden: () => enden('hier') };

/** A watch of this device goes on after a restart, and so does an alarm that nobody has heard. */
export async function wacheBeiStart(): Promise<void> {
  try {
    await laufendeFortsetzen();
    if (!wache.dok) wacheNativStoppen();
    daten().wacheAbNachholen();
    if (!horcht) {
      addEventListener('online', () => daten().wacheAbNachholen());
      beiAnderemFenster(anderesFenster);
      schlafBeobachten();
      for (const tipp of ['click', 'touchend']) addEventListener(tipp, tonBereithalten, true);
    }
    horcht = true;
  } catch {
    // Without its document there is no watch to go on with.
  }
}

async function laufendeFortsetzen(): Promise<void> {
  const [dok] = await eigeneLaufende();
  if (!dok) return;
  fortsetzen(dok);
  tonErbitten();
}

/** What this device guards, whichever window began it. It is one watch, unless a write has failed. */
async function eigeneLaufende(): Promise<Wache.Bewacht[]> {
  const [laufende, geraetId] = await Promise.all([
    daten().laufendeWachen(),
    daten().geraetKennung(),
  ]);
  wache.geraetId = geraetId;
  const eigene = laufende.filter(({ waechter }) => waechter === geraetId);
  // Where the vehicle should lie has been lost: nobody guards it, and no page may say so.
  for (const { id } of eigene.filter((w) => !Wache.hatMitte(w))) {
    await daten().wacheAendern(Wache.aktIdVon(id), (w) => w && Wache.ausschalten(w));
  }
  return eigene.filter(Wache.hatMitte);
}

/**
 * A device keeps one watch: the next one ends it as its button would. Gives the activities whose
 * vehicles are guarded no longer.
 */
export async function wacheAbloesen(): Promise<string[]> {
  const offene = new Map((await eigeneLaufende()).map((dok) => [dok.id, dok]));
  if (wache.dok?.an) offene.set(wache.dok.id, wache.dok);
  for (const dok of offene.values()) {
    wache.dok = dok;
    await wacheBeenden('abgeloest');
  }
  return [...offene.keys()].map(Wache.aktIdVon);
}

export function fortsetzen(dok: Wache.Bewacht): void {
  wache.dok = dok;
  // The page may stand already, and nobody may turn to another one all night.
  wacheNachSeite();
  if (dok.alarm) {
    wacheAlarmZeigen(TASTEN);
    wacheMeldenStarten(fernBeendet);
  }
  wacheTaktStarten(() => {
    wacheTakt();
    // The position may have been allowed again, and a screen lock that was refused may be granted now.
    wacheNachSeite();
  });
}

/** In a browser the page must stay in sight, so the screen stays on. */
export function wacheNachSeite(): void {
  if (!wacheNutzbar()) return;
  gpsStarten();
  if (!Huelle.istHuelle()) bildschirmHalten();
}

export function wachePunkt(): void {
  const { dok } = wache;
  if (!dok?.an || !gpsFix) return;
  if (istZurueck(dok, gpsFix)) {
    vonVorn(dok).catch(() => {});
    return;
  }
  if (wache.nativ) {
    wacheNativHolen(FOLGEN);
    return;
  }
  const fix = gpsFix;
  const { wache: neu, neuerAlarm, richtung = 0 } = Wache.punkt(dok, fix);
  if (!neu) return;
  const genau = (fix.genauigkeit ?? 0) <= Wache.MAX_UNGENAU_M;
  wache.dok = neu.alarm && genau ? { ...neu, spur: punktDazu(neu.spur ?? [], fix) } : neu;
  wacheTakt();
  if (!neu.alarm) {
    if (neu.ueberwachen && gesichertVor(RUHE_SICHERN_MS)) sichern();
    return;
  }
  if (neuerAlarm) {
    alarmieren(neu.alarm, richtung);
    return;
  }
  wacheMeldenStarten(fernBeendet);
  wacheAlarmZeigen(TASTEN);
  if (gesichertVor(ALARM_SICHERN_MS)) sichern();
}

/** What it has come to in another window counts here too. */
async function vonVorn(dok: Wache.Bewacht): Promise<void> {
  if (!(await wacheErneuern(dok))) return anderesFenster();
  anderenFensternSagen();
  wacheTakt();
  wacheUebertragen();
  await seiteErneuern();
}

export function wacheTakt(): void {
  bildschirmPruefen();
  wacheNativStarten(FOLGEN);
  if (wache.nativ) wacheNativHolen(FOLGEN);
  else lebenszeichen(fernBeendet).catch(() => {});
}

async function alarmieren(alarm: Wache.Wachalarm, richtungGrad: number): Promise<void> {
  const { dok } = wache;
  if (!dok) return;
  wacheTextZeigen('senden', WIRD_GESENDET);
  wacheAlarmZeigen(TASTEN);
  const { beendet, alarmWarDa } = await wacheSichern();
  if (beendet) return enden('abgeglichen');
  anderenFensternSagen();
  // Not before: only now is it known under which name the alarm runs.
  wacheMeldenStarten(fernBeendet);
  // Another window of this device has sent it.
  if (alarmWarDa) {
    wacheTextZeigen('senden', '');
    alarmNachfuehren();
    return;
  }
  const antwort = await daten()
    .alarmSenden({
      aktId: wacheAktId() ?? '',
      art: dok.art,
      richtung: Wache.himmelsrichtung(richtungGrad),
      abstand: alarm.abstand,
    })
    .catch(() => null);
  if (antwort && nochDieselbe(dok.seit)) {
    wacheTextZeigen('senden', wacheSendeErgebnisText(antwort));
  }
  // Without a keyword the other devices learn of it from this record alone.
  daten().wacheAbgleichen();
}

/** Some browsers give sound only within a tap, and a restart has lost that of the start. */
function tonBereithalten(): void {
  if (wacheNutzbar() && wache.dok?.ton) wacheTonVorbereiten();
}

function alarmNachfuehren(): void {
  if (wache.dok?.alarm?.quittiert) {
    wacheAlarmWeg();
    wacheTonStopp();
  } else wacheAlarmZeigen(TASTEN);
}

function nativerStand(alarmAnders: boolean): void {
  const { dok } = wache;
  if (dok?.alarm) alarmNachfuehren();
  const folgt = dok?.alarm || dok?.ueberwachen;
  if (alarmAnders) sichern().then(() => daten().wacheAbgleichen());
  else if (folgt && gesichertVor(ALARM_SICHERN_MS)) sichern();
}

function wacheQuittieren(): void {
  if (wache.dok) wache.dok = Wache.quittieren(wache.dok);
  wacheTonStopp();
  wacheNativQuittieren();
  wacheAlarmWeg();
  sichern().then(() => {
    anderenFensternSagen();
    // The page below may still say that the vehicle is guarded, and where it lay.
    if (!formularOffen()) seiteErneuern().catch(() => {});
  });
}

async function sichern(): Promise<void> {
  const { beendet } = await wacheSichern();
  if (beendet) enden('abgeglichen');
}

/**
 * An alarm there is one here, „Ton aus“ there is quiet here, and an end there ends this watch. One that
 * begins there is kept here too: that window may be the first to be closed.
 */
async function anderesFenster(): Promise<void> {
  const { dok } = wache;
  if (!dok) return laufendeFortsetzen();
  const dort = await daten().wacheDokument(wacheAktId() ?? '');
  if (!dort || !nochDieselbe(dok.seit) || wachtAnderswo(dort, dok)) return;
  if (!dort.an || dort.seit !== dok.seit) {
    enden('fenster');
    return laufendeFortsetzen();
  }
  alarmUebernehmen(dok.seit, dort.alarm);
  if (dort.alarm) alarmNachfuehren();
}

/** A failing page becomes the error page; the watch itself has ended. */
function enden(grund: Endgrund): void {
  wacheBeenden(grund).catch(fehlerSeite);
}
