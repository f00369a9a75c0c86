/*
 * Gets a push address from the browser or the shell and enters it at the account service. Both
 * ways ask the service for its key first, so that the user is not asked for a permission that
 * would be of no use. Then come permission, address and eintragen, which stores time and kind once
 * the service has agreed. pushStatus later holds that time against the present sign-in, and
 * pushAuffrischen repeats the shell's way silently.
 */
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import { KEIN_KONTO, wachdienst } from './dienst.ts';

type Ausgang = { ok: true } | { ok: false; fehler: string; erlaubt?: false };

const MISSLUNGEN = 'Das Anmelden für Nachrichten hat nicht geklappt.';

/** Registers this device for the messages that carry alarms to it. */
const pushDaten = abschnitt({
  async pushAnmelden(): Promise<Ausgang> {
    // Inside the shell the browser's way is not tried, even when the shell has no push function.
    if (Huelle.istHuelle()) {
      if (Huelle.pushVerfuegbar()) return this.pushAnmeldenHuelle(true);
      const fehler =
        'Die Nachrichten-Funktion fehlt in dieser App. Bitte die neueste APK installieren.';
      return { ok: false, fehler };
    }
    // All three are used below; without this question a missing one would end in the general text
    // of the catch.
    if (
      !('serviceWorker' in navigator && 'PushManager' in globalThis && 'Notification' in globalThis)
    ) {
      return { ok: false, fehler: 'Dieser Browser kann keine Push-Nachrichten empfangen.' };
    }
    try {
      const schluessel = await schluesselVomDienst(this);
      if (!schluessel.ok) return schluessel;
      const vapid = String(schluessel.json['vapid'] ?? '');
      if (!vapid) {
        const fehler = 'Der Dienst hat noch keinen Push-Schlüssel (server/EINRICHTUNG.md).';
        return { ok: false, fehler };
      }
      // A question that was closed without an answer gives default, which counts as a refusal
      // here.
      if ((await Notification.requestPermission()) !== 'granted') {
        return { ok: false, fehler: 'Benachrichtigungen sind für Drovalin nicht erlaubt.' };
      }
      // ready resolves only once a service worker is active, so one must have been registered
      // before.
      const { pushManager } = await navigator.serviceWorker.ready;
      // Some browsers refuse a subscription without userVisibleOnly. The key may be passed as
      // base64url text.
      const wunsch = { userVisibleOnly: true, applicationServerKey: vapid };
      const { endpoint } = await pushManager.subscribe(wunsch).catch(async () => {
        // One that was made with another key makes every new one fail.
        await (await pushManager.getSubscription())?.unsubscribe();
        // Tried once more only; a second failure goes to the catch below.
        return pushManager.subscribe(wunsch);
      });
      // The await keeps a rejection inside this try; a bare return would pass it to the caller.
      return await eintragen(this, 'web', endpoint);
    } catch {
      return { ok: false, fehler: MISSLUNGEN };
    }
  },

  async pushAnmeldenHuelle(frageNach: boolean): Promise<Ausgang> {
    try {
      const schluessel = await schluesselVomDienst(this);
      if (!schluessel.ok) return schluessel;
      if (!schluessel.json['fcm']) {
        const fehler =
          'Der Dienst hat noch keinen Firebase-Schlüssel (Geheimnis FCM_KONTO, server/EINRICHTUNG.md).';
        return { ok: false, fehler };
      }
      // Only an explicit false suppresses the question.
      const token = await Huelle.pushToken(frageNach !== false);
      // A failure of the shell is passed on unchanged, which is how erlaubt: false can reach the
      // caller.
      return token.ok ? await eintragen(this, 'fcm', token.token) : token;
    } catch {
      return { ok: false, fehler: MISSLUNGEN };
    }
  },

  /** Whether the service can tell anybody who does not look by himself. Unknown counts as yes. */
  async nachrichtenMoeglich(): Promise<boolean> {
    const schluessel = await schluesselVomDienst(this);
    if (!schluessel.ok || schluessel.json['fcm'] || schluessel.json['vapid']) return true;
    // Reached only when the service has answered and has neither key, so mail is the last way
    // left. If this request fails, null leads to yes.
    const { dienstUrl } = await this.kontoEinstellung();
    const dienst = await this.holeJson(`${dienstUrl}/gesundheit`).catch(() => null);
    return !istTafel(dienst) || dienst['mail'] !== false;
  },

  /** The shell's address can change, so it is renewed at every start, without a question. */
  async pushAuffrischen(): Promise<Ausgang | { ok: false; uebersprungen?: true }> {
    try {
      // The permission comes last and is only read: false keeps the shell from asking. Without a
      // sign-in it is not looked up at all.
      const moeglich =
        Huelle.istHuelle() &&
        Huelle.pushVerfuegbar() &&
        (await this.rcGeraet()).kontoToken &&
        (await Huelle.pushErlaubnis(false)) === 'granted';
      // uebersprungen tells a start with nothing to renew from one where renewing failed.
      return moeglich ? await this.pushAnmeldenHuelle(false) : { ok: false, uebersprungen: true };
    } catch {
      return { ok: false };
    }
  },

  /** A registration from before the present sign-in belongs to an account that is no longer here. */
  async pushStatus(): Promise<{ angemeldetAm: number | null; art: string | null; konto: boolean }> {
    const { kontoToken, kontoSeit, pushAngemeldetAm, pushArt } = await this.rcGeraet();
    // Without kontoSeit, Date.parse gives NaN and the comparison is false, so nothing counts. A
    // registration at 11:59 is void after a sign-in at 12:00; one at the same instant counts.
    const gilt = pushAngemeldetAm && pushAngemeldetAm >= Date.parse(kontoSeit ?? '');
    return {
      angemeldetAm: gilt ? pushAngemeldetAm : null,
      art: gilt ? (pushArt ?? null) : null,
      konto: Boolean(kontoToken),
    };
  },

  async testNachricht(): Promise<
    | { ok: true; push: number; mail: false; fehlerAnzahl: number; grund: readonly unknown[] }
    | { ok: false; fehler: string }
  > {
    if (!(await this.rcGeraet()).kontoToken) return KEIN_KONTO;
    // Takes the path of a real alarm, but with test: true and without art or names. A failure is
    // reported and not repeated.
    const body = { geraet: await this.geraetKennung(), test: true };
    const antwort = await wachdienst(this, 'POST', '/alarm/senden', body);
    if (!antwort.ok) return { ok: false, fehler: antwort.fehler };
    const { push, fehler, grund } = antwort.json;
    return {
      ok: true,
      push: Number(push) || 0,
      mail: false,
      fehlerAnzahl: Number(fehler) || 0,
      grund: alsListe(grund),
    };
  },
});

type PushDaten = typeof pushDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends PushDaten {}
}

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly pushAngemeldetAm?: number;
    readonly pushArt?: string;
  }
}

async function schluesselVomDienst(tuer: Daten) {
  const antwort = await wachdienst(tuer, 'GET', '/push/schluessel');
  if (antwort.ok) return antwort;
  // A 404 means that the service does not have this path, which deserves a clearer text than the
  // general one.
  const text = 'Der Dienst kennt Push-Nachrichten noch nicht (Stand 13h nötig).';
  return { ok: false as const, fehler: antwort.status === 404 ? text : antwort.fehler };
}

/** Only what the service has taken is remembered, and that only for the status line. */
async function eintragen(tuer: Daten, art: 'fcm' | 'web', ziel: string): Promise<Ausgang> {
  const body = { geraet: await tuer.geraetKennung(), art, ziel };
  const antwort = await wachdienst(tuer, 'POST', '/push/anmelden', body);
  if (!antwort.ok) return { ok: false, fehler: antwort.fehler };
  const pushAngemeldetAm = Date.parse(tuer.jetzt());
  // The service already has the address, so a failed save still ends in ok; only the status does
  // not learn of it.
  await tuer.rcSchreiben({ pushAngemeldetAm, pushArt: art }).catch(() => {});
  return { ok: true };
}
