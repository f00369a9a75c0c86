import type { Daten } from '../../kern/daten/daten.ts';
import {
  type Absage,
  absage,
  istQuotaFehler,
  KEIN_PLATZ,
  meldungVon,
} from '../../kern/regeln/ergebnis.ts';
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { alsDienstfehler } from '../regeln/dienstfehler.ts';
import { getipptesZuordnen } from './abgleich/zustand.ts';
import type { Dienstantwort } from './senden.ts';

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** The service has ended the sign-in, and the user has not been back in the account since. */
    readonly anmeldungVerloren?: boolean;
    /** Whether the account had a keyword when this device signed in. */
    readonly kontoWort?: boolean;
  }
}

type Antwort = Readonly<Record<string, unknown>>;
export type Dienstabsage = Absage<{ abgelaufen?: true; offline?: boolean; voll?: true }>;

const TEXT_ABGELAUFEN = 'Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.';
export const NICHT_ANGEMELDET = 'Bitte zuerst anmelden (Einstellungen › Deine Daten › Konto).';
export const LAEUFT_SCHON = 'Ein Abgleich läuft schon.';
export const KEINE_ANTWORT = 'Der Dienst hat nicht geantwortet.';

/** What a device loses with its sign-in. Keyword, device id and state of the synchronisation stay. */
export const OHNE_ANMELDUNG = {
  kontoToken: null,
  kontoEmail: null,
  kontoDatenraumId: null,
  kontoSeit: null,
} satisfies Partial<GeraetDokument>;

/**
 * What can't be undone is done only for the account that the page names: another window may have signed
 * in somebody else since.
 */
export async function andererGemeint(tuer: Daten, email: unknown): Promise<Absage | null> {
  const { kontoEmail } = await tuer.rcGeraet();
  if (!email || !kontoEmail || email === kontoEmail) return null;
  return absage({
    allgemein: `Inzwischen ist auf diesem Gerät ${kontoEmail} angemeldet. Es ist nichts geschehen.`,
  });
}

/** A call inside a chain of calls: it gives the answer, or rejects with the text for the user. */
export async function dienstFrage(
  tuer: Daten,
  methode: 'GET' | 'POST',
  pfad: string,
  body?: unknown,
): Promise<Antwort> {
  const antwort = await tuer.kontoSenden(methode, pfad, body);
  if (antwort.ok) return antwort.json;
  const { status, feld, anmeldung } = antwort;
  throw Object.assign(new Error(antwort.fehler), { status, feld, anmeldung });
}

/** The refusal that a failed chain ends with. */
export async function dienstFehlerAus(tuer: Daten, fehler: unknown): Promise<Dienstabsage> {
  const { status } = alsDienstfehler(fehler);
  if (status === 401) {
    await anmeldungAbgelaufen(tuer, Reflect.get(Object(fehler), 'anmeldung') ?? null);
    return { ...absage({ allgemein: TEXT_ABGELAUFEN }), abgelaufen: true };
  }
  if (istQuotaFehler(fehler)) return { ...absage({ allgemein: KEIN_PLATZ }), voll: true };
  return {
    ...absage({ allgemein: meldungVon(fehler) || KEINE_ANTWORT }),
    offline: status === undefined,
  };
}

/**
 * Ends the sign-in that the service has refused, not one that the user has made since. Tells whether
 * it still stood.
 */
export async function anmeldungAbgelaufen(tuer: Daten, abgelehnte: unknown): Promise<boolean> {
  let stand = false;
  await getipptesZuordnen(tuer);
  await tuer.rcSchreiben(({ kontoSeit = null }) => {
    stand = kontoSeit === abgelehnte;
    return stand ? { ...OHNE_ANMELDUNG, anmeldungVerloren: true } : null;
  });
  return stand;
}

/**
 * The same for a single call whose answer holds nothing to check: a network that answers everything
 * with a page of its own has done nothing for us, and our service says `ok` each time.
 */
export async function dienstRuf(
  tuer: Daten,
  methode: 'GET' | 'POST',
  pfad: string,
  body?: unknown,
): Promise<Dienstantwort> {
  const antwort = await tuer.kontoSenden(methode, pfad, body);
  if (!antwort.ok || antwort.json['ok'] === true) return antwort;
  return { ok: false, fehler: KEINE_ANTWORT, status: undefined, feld: undefined, anmeldung: null };
}
