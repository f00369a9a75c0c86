import { abschnitt } from '../../kern/daten/daten.ts';
import { istTafel } from '../../kern/regeln/werte.ts';
import { kontoUrlVon } from '../regeln/dienstadresse.ts';
import { alsDienstfehler, type Dienstfehler, fehlerText } from '../regeln/dienstfehler.ts';
import { kontoAnfrageStandard } from './anfrage.ts';

export type Dienstantwort =
  | { readonly ok: true; readonly json: Readonly<Record<string, unknown>> }
  | ({ readonly ok: false; readonly fehler: string } & Pick<Dienstfehler, 'status' | 'feld'>);

const KONTO_OHNE_TOKEN = [
  '/konto/registrieren',
  '/konto/code-anfordern',
  '/konto/code-pruefen',
  '/konto/anmelden',
];

/** All traffic with the account service. Nothing that the network or the service does rejects. */
const sendenDaten = abschnitt({
  async kontoSenden(
    methode: 'GET' | 'POST' | 'PUT',
    pfad: string,
    body?: unknown,
  ): Promise<Dienstantwort> {
    const geraet = await this.rcGeraet();
    const token = KONTO_OHNE_TOKEN.includes(pfad.replace(/\?.*/, ''))
      ? ''
      : (geraet.kontoToken ?? '');
    // TODO(konto): inside the Android shell the paths of NATIVE_WEGE go through nativeAnfrage
    const sender = this.kontoAnfrageFn ?? kontoAnfrageStandard;
    try {
      const json = await sender(kontoUrlVon(geraet) + pfad, methode, token, body);
      return { ok: true, json: istTafel(json) ? json : {} };
    } catch (fehler) {
      const { status, feld } = alsDienstfehler(fehler);
      return { ok: false, fehler: fehlerText(fehler), status, feld };
    }
  },
});

type SendenDaten = typeof sendenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SendenDaten {}
}
