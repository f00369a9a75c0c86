/*
 * Sends the requests to the account service and turns what comes of them into a value: an answer
 * with `ok: true`, or a Fehlschlag with text, status and field. A method picks its sender, where
 * one set on `this` comes before the standard one, and hands the call to `versucht`, which catches
 * what it throws. The two methods for the own account read the device document once per call, so
 * address, token and the sign-in named in a failure belong together. The two for a foreign service
 * take the address from the caller and send an empty token.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Umgebung } from '../../kern/daten/huelle/index.ts';
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { alsTafel } from '../../kern/regeln/werte.ts';
import { kontoUrlVon } from '../regeln/dienstadresse.ts';
import {
  alsDienstfehler,
  type Dienstfehler,
  fehlerText,
  istZuLangsam,
} from '../regeln/dienstfehler.ts';
import { kontoAnfrageStandard, kontoBytesStandard, nativeAnfrage } from './anfrage.ts';

export type Fehlschlag = {
  readonly ok: false;
  readonly fehler: string;
  /** The sign-in that the call was made with, by its instant. */
  readonly anmeldung: string | null;
  /**
   * Present only when true: a failure that was not too slow lacks the key altogether.
   */
  readonly zuLangsam?: true;
} & Pick<Dienstfehler, 'status' | 'feld'>;

export type Dienstantwort =
  { readonly ok: true; readonly json: Readonly<Record<string, unknown>> } | Fehlschlag;

/**
 * Because a Dienstantwort belongs to it, `ok: true` alone does not tell the type that `bytes` is
 * there. A caller has to look for the key as well.
 */
export type Byteantwort =
  | { readonly ok: true; readonly bytes: Uint8Array; readonly verschluesselt: boolean }
  | Dienstantwort;

const KONTO_OHNE_TOKEN = [
  '/konto/registrieren',
  '/konto/code-anfordern',
  '/konto/code-pruefen',
  '/konto/anmelden',
];

/** What must get out while the application is in the background. */
const NATIVE_WEGE = [
  '/alarm/senden',
  '/wache/position',
  '/wache/lebt',
  '/wache/ab',
  '/wache/meldung',
  '/wache/fernende',
];

/** All traffic with the account service. Nothing that the network or the service does rejects. */
const sendenDaten = abschnitt({
  async kontoSenden(
    methode: 'GET' | 'POST' | 'PUT',
    pfad: string,
    body?: unknown,
  ): Promise<Dienstantwort> {
    const geraet = await this.rcGeraet();
    // The query is cut off before the comparison, so `/konto/anmelden?x=1` counts as
    // `/konto/anmelden` and goes out with an empty token.
    const token = KONTO_OHNE_TOKEN.includes(pfad.replace(/\?.*/, ''))
      ? ''
      : (geraet.kontoToken ?? '');
    return versucht(async () => {
      // An injected sender wins even for the native paths. Otherwise the native one is taken if
      // the path, query included, is listed and the platform offers one.
      const sender =
        this.kontoAnfrageFn ??
        ((NATIVE_WEGE.includes(pfad) && nativeAnfrage(globalThis as Umgebung)) ||
          kontoAnfrageStandard);
      return alsJson(await sender(kontoUrlVon(geraet) + pfad, methode, token, body));
    }, geraet);
  },

  async kontoBytes(
    methode: 'GET' | 'PUT',
    pfad: string,
    bytes?: Uint8Array | Blob | null,
  ): Promise<Byteantwort> {
    const geraet = await this.rcGeraet();
    const sender = this.kontoBytesFn ?? kontoBytesStandard;
    const url = kontoUrlVon(geraet) + pfad;
    return versucht(
      async () => alsBytes(await sender(url, methode, geraet.kontoToken ?? '', bytes ?? null)),
      geraet,
    );
  },

  /** Reads at the service that a link names, without an account: nothing of this device goes along. */
  fremdSenden(dienstUrl: string, pfad: string): Promise<Dienstantwort> {
    const sender = this.kontoAnfrageFn ?? kontoAnfrageStandard;
    return versucht(async () => alsJson(await sender(dienstUrl + pfad, 'GET', '', null)));
  },

  fremdBytes(dienstUrl: string, pfad: string): Promise<Byteantwort> {
    const sender = this.kontoBytesFn ?? kontoBytesStandard;
    return versucht(async () => alsBytes(await sender(dienstUrl + pfad, 'GET', '', null)));
  },
});

type SendenDaten = typeof sendenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SendenDaten {}
}

async function versucht<A>(
  senden: () => Promise<A>,
  { kontoSeit = null }: Partial<GeraetDokument> = {},
): Promise<A | Fehlschlag> {
  try {
    // The `await` keeps the rejection inside the `try`; a bare `return senden()` would pass it on
    // to the caller.
    return await senden();
  } catch (fehler) {
    const { status, feld } = alsDienstfehler(fehler);
    const absage = { fehler: fehlerText(fehler), status, feld, anmeldung: kontoSeit };
    return { ok: false, ...absage, ...(istZuLangsam(fehler) && { zuLangsam: true }) };
  }
}

function alsJson(json: unknown): Dienstantwort {
  return { ok: true, json: alsTafel(json) };
}

function alsBytes(antwort: unknown): Byteantwort {
  return { ok: true, ...(antwort as Awaited<ReturnType<typeof kontoBytesStandard>>) };
}
