/** The run of the watch: it judges every fix, raises the alarm and ends, whatever page is open. */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { formularOffen } from '../../../kern/seiten/ablauf/eingabe.ts';
import { fehlerSeite } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { gpsFix, gpsStarten } from '../../../kern/seiten/geraet/position.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { istNotseite } from '../../../kern/seiten/notfunk.ts';
import { teileVon } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { punktDazu } from '../../regeln/wiederfinden/index.ts';
import { wacheAlarmWeg, wacheAlarmZeigen } from './alarm.ts';
import { lebenszeichen, lebenszeichenVergessen } from './lebenszeichen.ts';
import { wacheMeldenStarten, wacheMeldenStoppen } from './melden.ts';
import {
  nativAlarm,
  wacheNativHolen,
  wacheNativQuittieren,
  wacheNativStarten,
  wacheNativStoppen,
} from './nativ.ts';
import {
  alarmUebernehmen,
  anderenFensternSagen,
  beiAnderemFenster,
  gesichertVor,
  wacheSichern,
  wachtAnderswo,
} from './sichern.ts';
import { nochDieselbe, wache, wacheAktId, wacheNutzbar, wacheTextZeigen } from './stand.ts';
import { ANDERSWO_BEENDET, WIRD_GESENDET, wacheSendeErgebnisText } from './texte.ts';
import { wacheTonStopp, wacheTonVorbereiten } from './ton.ts';

const TAKT_MS = 30_000;
const ALARM_SICHERN_MS = 60_000;
const RUHE_SICHERN_MS = 5 * 60_000;

let taktTimer: ReturnType<typeof setInterval> | null = null;
let horcht = false;

const FOLGEN = { beendet: anderswoBeendet, stand: nativerStand };
const TASTEN = { quittieren: wacheQuittieren, beenden: () => wacheBeenden().catch(fehlerSeite) };

/** A watch of this device goes on after a restart, and so does an alarm that nobody has heard. */
export async function wacheBeiStart(): Promise<void> {
  try {
    await laufendeFortsetzen();
    if (!wache.dok) wacheNativStoppen();
    daten().wacheAbNachholen();
    if (!horcht) {
      addEventListener('online', () => daten().wacheAbNachholen());
      beiAnderemFenster(anderesFenster);
      for (const tipp of ['click', 'touchend']) addEventListener(tipp, tonBereithalten, true);
    }
    horcht = true;
  } catch {
    // Without its document there is no watch to go on with.
  }
}

async function laufendeFortsetzen(): Promise<void> {
  const dok = await eigeneLaufende();
  if (dok) fortsetzen(dok);
}

/** The watch that this device keeps, whichever window began it. */
export async function eigeneLaufende(): Promise<Wache.Wachdokument | null> {
  const [dokumente, geraetId] = await Promise.all([
    daten().wachenDokumente(),
    daten().geraetKennung(),
  ]);
  wache.geraetId = geraetId;
  return dokumente.find((w) => w.an && w.waechter === geraetId) ?? null;
}

export function fortsetzen(dok: Wache.Wachdokument): void {
  wache.dok = dok;
  // The page may stand already, and nobody may turn to another one all night.
  wacheNachSeite();
  if (dok.alarm) {
    wacheAlarmZeigen(TASTEN);
    wacheMeldenStarten(anderswoBeendet);
  }
  wacheTaktStarten();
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
  if (wache.nativ) {
    wacheNativHolen(FOLGEN);
    return;
  }
  const fix = gpsFix;
  const { wache: neu, neuerAlarm } = Wache.punkt(dok, fix);
  if (!neu) return;
  const genau = (fix.genauigkeit ?? 0) <= Wache.MAX_UNGENAU_M;
  wache.dok = neu.alarm && genau ? { ...neu, spur: punktDazu(neu.spur ?? [], fix) } : neu;
  wacheTakt();
  if (!neu.alarm) {
    if (neu.ueberwachen && gesichertVor(RUHE_SICHERN_MS)) sichern();
    return;
  }
  if (neuerAlarm) {
    alarmieren(neu.alarm);
    return;
  }
  wacheMeldenStarten(anderswoBeendet);
  wacheAlarmZeigen(TASTEN);
  if (gesichertVor(ALARM_SICHERN_MS)) sichern();
}

export function wacheTaktStarten(): void {
  if (Huelle.istHuelle()) Huelle.wachHalten(true);
  taktTimer ??= setInterval(wacheTakt, TAKT_MS);
  wacheTakt();
}

export function wacheTaktStoppen(): void {
  if (Huelle.istHuelle()) Huelle.wachHalten(false);
  wacheNativStoppen();
  if (taktTimer) clearInterval(taktTimer);
  taktTimer = null;
  lebenszeichenVergessen();
}

export function wacheTakt(): void {
  wacheNativStarten(FOLGEN);
  if (wache.nativ) wacheNativHolen(FOLGEN);
  else lebenszeichen(anderswoBeendet).catch(() => {});
}

/** `vomDienst`: the end came from there and need not be told again. */
export async function wacheBeenden(vomDienst = false): Promise<void> {
  if (await wacheAblegen(vomDienst)) await seiteErneuern();
}

/** The end alone: whoever begins another watch goes on with the page as it is. */
export async function wacheAblegen(vomDienst = false): Promise<boolean> {
  const { dok } = wache;
  if (!dok) return false;
  const alarm = (!vomDienst && (await nativAlarm(dok.seit))) || dok.alarm;
  if (wache.dok !== dok && wache.dok?.seit !== dok.seit) return false;
  if (!vomDienst) wacheEndeMelden({ ...dok, alarm });
  const { spur: _, strom: __, ...rest } = dok;
  wache.dok = Wache.ausschalten(rest);
  aufraeumen();
  await wacheSichern();
  wache.dok = null;
  anderenFensternSagen();
  wacheAbgleichStarten().catch(() => {});
  return true;
}

export async function wacheAbgleichStarten(): Promise<void> {
  wacheTextZeigen('abgleich', 'Wird an deine anderen Geräte übertragen …');
  const [{ grund }, wort] = await Promise.all([
    daten().wacheAbgleichen(),
    daten().geheimWortGesetzt(),
  ]);
  const ohneWort =
    wort || grund === 'konto' ? '' : ' Ohne Schlüsselwort sehen sie den Abstellort nicht.';
  wacheTextZeigen('abgleich', ABGLEICH[grund] + ohneWort);
}

/** What was told without an account, or before the first synchronisation, may be so no longer. */
export function wacheAbgleichNochmal(): void {
  const { abgleich } = wache.texte;
  const ueberholt = [ABGLEICH.konto, ABGLEICH.erster].some((text) => abgleich.startsWith(text));
  if (ueberholt) wacheAbgleichStarten().catch(() => {});
}

const ABGLEICH = {
  ok: 'Deine anderen Geräte sehen die Wache nach ihrem nächsten Abgleich (offene App: etwa 1 Minute).',
  konto: 'Ohne angemeldetes Konto sehen deine anderen Geräte diese Wache nicht.',
  erster:
    'Deine anderen Geräte sehen die Wache erst, wenn du hier im Konto einmal auf „Jetzt abgleichen“ getippt hast.',
  fehler: 'Der Abgleich hat gerade nicht geklappt. Die App versucht es später noch einmal.',
};

async function alarmieren(alarm: Wache.Wachalarm): Promise<void> {
  const { dok } = wache;
  if (!dok) return;
  wacheTextZeigen('senden', WIRD_GESENDET);
  wacheAlarmZeigen(TASTEN);
  const { beendet, alarmWarDa } = await wacheSichern();
  if (beendet) return anderswoGespeichert();
  anderenFensternSagen();
  // Not before: only now is it known under which name the alarm runs.
  wacheMeldenStarten(anderswoBeendet);
  // Another window of this device has sent it.
  if (alarmWarDa) {
    wacheTextZeigen('senden', '');
    alarmNachfuehren();
    return;
  }
  const { breite, laenge } = dok.wachepos;
  const grad = Wache.richtungGrad(breite, laenge, alarm.breite, alarm.laenge);
  const antwort = await daten()
    .alarmSenden({
      aktId: wacheAktId() ?? '',
      art: dok.art,
      richtung: Wache.himmelsrichtung(grad),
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

function nativerStand(neuerAlarm: boolean): void {
  const { dok } = wache;
  if (dok?.alarm) alarmNachfuehren();
  const folgt = dok?.alarm || dok?.ueberwachen;
  if (neuerAlarm) sichern().then(() => daten().wacheAbgleichen());
  else if (folgt && gesichertVor(ALARM_SICHERN_MS)) sichern();
}

function wacheQuittieren(): void {
  if (wache.dok) wache.dok = Wache.quittieren(wache.dok);
  wacheTonStopp();
  wacheNativQuittieren();
  wacheAlarmWeg();
  sichern().then(() => {
    anderenFensternSagen();
    // The page below may still show the boat where it lay when the watch began.
    if (aufWachseite() && !formularOffen()) zeige();
  });
}

async function sichern(): Promise<void> {
  const { beendet } = await wacheSichern();
  if (beendet) anderswoGespeichert();
}

/** The end has come with the synchronisation; another window would have said it before. */
function anderswoGespeichert(): void {
  melden(ANDERSWO_BEENDET);
  andersGespeichert();
}

/** It was ended elsewhere, or another one has begun. Its end is told already. */
function andersGespeichert(): void {
  aufraeumen();
  wache.dok = null;
  seiteErneuern().catch(() => {});
}

/**
 * An alarm there is one here, „Ton aus“ there is quiet here, and an end there ends this watch. One that
 * begins there is kept here too: that window may be the first to be closed.
 */
async function anderesFenster(): Promise<void> {
  const { dok } = wache;
  if (!dok) return laufendeFortsetzen();
  const dort = await daten().einstellungLesen(Wache.id(wacheAktId() ?? ''));
  if (!dort || !nochDieselbe(dok.seit) || wachtAnderswo(dort, dok)) return;
  if (!dort.an || dort.seit !== dok.seit) {
    andersGespeichert();
    return laufendeFortsetzen();
  }
  alarmUebernehmen(dok.seit, dort.alarm);
  if (dort.alarm) alarmNachfuehren();
}

function anderswoBeendet(): void {
  melden(ANDERSWO_BEENDET);
  wacheBeenden(true).catch(fehlerSeite);
}

function wacheEndeMelden({ ueberwachen, waechter, seit, alarm }: Wache.Wachdokument): void {
  if (ueberwachen) daten().wacheLebenEnde(waechter, seit);
  if (alarm) {
    daten()
      .wacheFernBeenden(waechter, alarm.zeitMs)
      .catch(() => {});
  }
}

/** With all data the vehicle is gone too, and nobody may be followed on a device that was given away. */
export function wacheVergessen(): void {
  aufraeumen();
  wache.dok = null;
}

function aufraeumen(): void {
  wache.texte.senden = '';
  wacheMeldenStoppen();
  wacheTaktStoppen();
  wacheTonStopp();
  wacheAlarmWeg();
}

/** Nobody loses a form, or what he reads into the radio, because a watch has ended. */
async function seiteErneuern(): Promise<void> {
  if (aufWachseite() || !(formularOffen() || istNotseite(teileVon(location.hash)))) await zeige();
}

function aufWachseite(): boolean {
  const teile = teileVon(location.hash);
  return teile[0] === 'aktivitaet' && teile[2] === 'wache';
}
