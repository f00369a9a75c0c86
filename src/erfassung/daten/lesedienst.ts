/*
 * Keeps the consent to the reading service on the device, tells whether the service can be used
 * now, and sends it a photo. Giving and withdrawing consent both go through `lesedienstSchreiben`;
 * status and sending both read it back through `lesedienstZustimmung`, so they judge by the same
 * rule. Sending reports a refusal or a failed request as a value with `ok: false`, in the shape
 * that `lesenLesedienst` expects from its `senden`.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import type { Lesedienststatus, Zustimmung, Zustimmungseintrag } from '../regeln/lesedienst.ts';
import type { Dienstergebnis } from './motor/lesedienst.ts';

const regeln = () => import('../regeln/ablage.ts');

/** The reading service: who has agreed to it, whether it can be had, and sending it a photo. */
const lesedienstDaten = abschnitt({
  async lesedienstZustimmung(): Promise<Zustimmung> {
    const { zustimmungAus } = await regeln();
    return zustimmungAus((await this.rcGeraet()).lesedienstZustimmungen);
  },

  lesedienstZustimmen(): Promise<{ ok: true }> {
    return lesedienstSchreiben(this, 'zugestimmt');
  },

  lesedienstWiderrufen(): Promise<{ ok: true }> {
    return lesedienstSchreiben(this, 'widerrufen');
  },

  /** Never fails. Without a sign-in nobody is asked. */
  async lesedienstStatus(): Promise<Lesedienststatus> {
    try {
      // Token and e-mail must both be there; an empty one counts as missing, and the account is
      // not asked.
      const { kontoToken, kontoEmail } = await this.rcGeraet();
      if (!kontoToken || !kontoEmail) return { modus: 'geraet', grund: 'anmeldung' };
      const stufe = await this.kontoStufe();
      // Only an expired sign-in ends here. Any other failure falls through, so that the consent
      // can still be told along with `offline`.
      if (!stufe.ok && stufe.abgelaufen) {
        const text = 'Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.';
        return { modus: 'geraet', grund: 'anmeldung', text };
      }
      const { gilt: zugestimmt, am: zugestimmtAm } = await this.lesedienstZustimmung();
      const stand = { zugestimmt, zugestimmtAm };
      if (!stufe.ok) {
        const text =
          'Der Lesedienst ist gerade nicht erreichbar. Drovalin liest auf dem Gerät, das ist weniger genau.';
        return { modus: 'geraet', grund: 'offline', text, ...stand };
      }
      if (zugestimmt) return { modus: 'lesedienst', grund: null, ...stand };
      const text =
        'Ohne deine Zustimmung zum Lesedienst liest Drovalin auf dem Gerät. Das ist weniger genau.';
      return { modus: 'geraet', grund: 'zustimmung', text, ...stand };
    } catch {
      return { modus: 'geraet', grund: 'unbekannt' };
    }
  },

  /** Looks the consent up once more: it may have been withdrawn since the status was asked for. */
  async lesedienstSenden(base64: string): Promise<Dienstergebnis> {
    const { gilt } = await this.lesedienstZustimmung();
    if (!gilt) {
      const fehler = 'Ohne deine Zustimmung wird kein Foto gesendet.';
      return { ok: false, art: 'zustimmung', fehler };
    }
    const body = { bild: base64, zustimmung: true };
    const gesendet = await this.kontoSenden('POST', '/lesen/senden', body);
    if (!gesendet.ok) {
      const { fehler, status } = gesendet;
      // A 401 means signing in again helps; any other status, such as 500, counts as `dienst`.
      return { ok: false, art: status === 401 ? 'anmeldung' : 'dienst', fehler, status };
    }
    const { dienstantwortAus } = await regeln();
    const antwort = dienstantwortAus(gesendet.json);
    if (antwort) return { ok: true, antwort };
    const fehler = 'Die Antwort des Lesedienstes war nicht lesbar.';
    return { ok: false, art: 'dienst', fehler };
  },
});

type LesedienstDaten = typeof lesedienstDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LesedienstDaten {}
}

async function lesedienstSchreiben(
  tuer: Daten,
  aktion: Zustimmungseintrag['aktion'],
): Promise<{ ok: true }> {
  const { mitEintrag } = await regeln();
  // The new entry is worked out inside the callback, from the consents handed in there and not
  // from a copy read earlier.
  await tuer.rcSchreiben(({ lesedienstZustimmungen }) => {
    return { lesedienstZustimmungen: mitEintrag(lesedienstZustimmungen, aktion, tuer.jetzt()) };
  });
  return { ok: true };
}
