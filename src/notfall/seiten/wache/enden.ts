/** The one way in which a watch ends on its device. */
import { beschaeftigt } from '../../../kern/seiten/ablauf/beschaeftigt.ts';
import { formularOffen } from '../../../kern/seiten/ablauf/eingabe.ts';
import { spaeterMelden } from '../../../kern/seiten/ablauf/spaeterMelden.ts';
import { tippAbwarten } from '../../../kern/seiten/ablauf/tippziel.ts';
import { zeige, zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { teileVon } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wacheAlarmWeg } from './alarm.ts';
import { wacheMeldenStoppen } from './melden.ts';
import { nativAlarm } from './nativ.ts';
import { anderenFensternSagen, wacheSichern } from './sichern.ts';
import { wache } from './stand.ts';
import { wacheTaktStoppen } from './takt.ts';
import { ANDERSWO_BEENDET } from './texte.ts';
import { wacheTonStopp } from './ton.ts';
import { wacheUebertragen } from './uebertragung.ts';

interface Ende {
  /** The service learns of it, so that no other device goes on showing an alarm. */
  readonly sagen?: true;
  /** Its record is switched off; otherwise that has been done already. */
  readonly ausschalten?: true;
  readonly text?: string;
  /** The page in sight is built anew. */
  readonly seite?: true;
}

const GRUENDE = {
  /** Somebody has tapped „Wache beenden“ on this device. */
  hier: { sagen: true, ausschalten: true, seite: true },
  /** The next watch of this device begins, and brings its own page. */
  abgeloest: { sagen: true, ausschalten: true },
  /** Another device has ended it, as the service says. */
  fern: { ausschalten: true, text: ANDERSWO_BEENDET, seite: true },
  /** The same, but the ended record has come with the synchronisation. */
  abgeglichen: { text: ANDERSWO_BEENDET, seite: true },
  /** Another window of this device has ended or replaced it. */
  fenster: { seite: true },
  /** All data are deleted, and nobody may be followed on a device that was given away. */
  geloescht: {},
} satisfies Record<string, Ende>;

export type Endgrund = keyof typeof GRUENDE;

export async function wacheBeenden(grund: Endgrund): Promise<void> {
  const { sagen, ausschalten, text, seite }: Ende = GRUENDE[grund];
  const { dok } = wache;
  if (!dok) return;
  const alarm = (sagen && (await nativAlarm(dok.seit))) || dok.alarm;
  // Ended meanwhile, such as by a second tap.
  if (!wache.dok?.an || wache.dok.seit !== dok.seit) return;
  if (sagen) wacheEndeSagen({ ...dok, alarm });
  const aus = ausschalten ? ausgeschaltet(dok) : null;
  wache.dok = aus;
  allesStoppen();
  if (aus) await sichern(aus);
  // The page of the watch becomes another one, which begins at its top.
  if (seite) await seiteErneuern(text, aufWachseite());
}

function ausgeschaltet({ spur: _, strom: __, ...dok }: Wache.Bewacht): Wache.Bewacht {
  return { ...Wache.ausschalten(dok), wachepos: dok.wachepos };
}

async function sichern(aus: Wache.Bewacht): Promise<void> {
  await wacheSichern();
  if (wache.dok === aus) wache.dok = null;
  anderenFensternSagen();
  wacheUebertragen();
}

/** So that no other device waits for it, or goes on showing its alarm. */
export function wacheEndeSagen({ ueberwachen, waechter, seit, alarm }: Wache.Wachdokument): void {
  if (ueberwachen) daten().wacheLebenEnde(waechter, seit);
  if (alarm) {
    daten()
      .wacheFernBeenden(waechter, alarm.zeitMs)
      .catch(() => {});
  }
}

function allesStoppen(): void {
  Object.assign(wache.texte, { senden: '', schlaf: '' });
  wacheMeldenStoppen();
  wacheTaktStoppen();
  wacheTonStopp();
  wacheAlarmWeg();
}

/** Nobody loses a form, or what he reads into the radio, because a watch has ended. */
export async function seiteErneuern(text = '', andereSeite = false): Promise<void> {
  if (!zeigtWache() && beschaeftigt()) {
    if (text) spaeterMelden(text);
    return;
  }
  if (text) melden(text);
  await tippAbwarten();
  // Only news is at the top of the page.
  await (text || andereSeite ? zeige() : zeigeAnOrt());
}

/** The cockpit does too, in its link to the watch. */
function zeigtWache(): boolean {
  const [art, , bereich] = teileVon(location.hash);
  return aufWachseite() || (art === 'aktivitaet' && !bereich && !formularOffen());
}

function aufWachseite(): boolean {
  const teile = teileVon(location.hash);
  return teile[0] === 'aktivitaet' && teile[2] === 'wache';
}
