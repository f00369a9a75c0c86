/*
 * Carries a check to the research service and turns the answer or the failure into a result with
 * ok. The settings choose the road: straight to the address stored on the device, or through the
 * account service, which is also the road for stored answers. A separate question to the health
 * address tells whether a research service is there at all. The methods become part of Daten, and
 * from there they take the device record and the calls to the network.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { meldungVon } from '../../kern/regeln/ergebnis.ts';
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { fremdesJson } from '../../kern/regeln/json.ts';
import { alsText, istTafel, textOderNull } from '../../kern/regeln/werte.ts';
import { alsDienstfehler } from '../../konto/regeln/dienstfehler.ts';
import type { Fehlerart } from '../regeln/checkfehler.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import type { Anfrage } from '../regeln/reisecheck/index.ts';

export type Sendeergebnis =
  | {
      readonly ok: true;
      readonly antwort: unknown;
      /** The service had the answer already, from the time of `stand` where it knows. */
      readonly gespeichert: boolean;
      /**
       * Passed on as the service sent it, or null where it named none, so a reader has to check
       * the type.
       */
      readonly stand: unknown;
    }
  | { readonly ok: false; readonly fehler: string; readonly art: Fehlerart };

export type Verbindungstest =
  | { readonly ok: true; readonly modell: string }
  | { readonly ok: false; readonly fehler: string; readonly abgelehnt?: true };

/** The research searches the web for minutes. */
const ZEITGRENZE_MS = 240_000;

/** Brings a request to the research service: through the account service, or straight there. */
const checkdienstDaten = abschnitt({
  // A sendeJsonFn set on Daten takes the place of the real call.
  sendeJson(url: string, token: string, inhalt: unknown): Promise<unknown> {
    return (this.sendeJsonFn ?? standardSendeJson)(url, token, inhalt);
  },

  // Only the exact word "gespeichert" asks for a stored answer, any other source means a fresh
  // one. The direct road sends the bare request and makes no use of art or freigabeId.
  async checkSenden(
    art: 'reise' | 'tag' | 'grund',
    anfrage: Anfrage,
    { direkt }: Pick<Checkeinstellung, 'direkt'>,
    geraet: GeraetDokument,
    quelle?: string,
    freigabeId?: string | null,
  ): Promise<Sendeergebnis> {
    const gespeichert = quelle === 'gespeichert';
    // Refused before anything is sent. Otherwise a new research would run where a stored answer
    // was wanted.
    if (direkt && gespeichert) {
      const fehler = 'Gespeicherte Checks gibt es nur über das Konto.';
      return { ok: false, fehler, art: 'allgemein' };
    }
    if (direkt) {
      try {
        const url = `${geraet.reisecheckDienstUrl}/research`;
        const antwort = await this.sendeJson(url, geraet.reisecheckToken ?? '', anfrage);
        return { ok: true, antwort, gespeichert: false, stand: null };
      } catch (fehler) {
        // On this road a wrong password is "netz" too. The kind "anmeldung" is given for the
        // account road alone, and here the text makes the difference.
        return { ok: false, fehler: rcFehlerText(fehler), art: 'netz' };
      }
    }
    // Without an id the field freigabe is left out, not sent as null.
    const gesendet = await this.kontoSenden('POST', '/check/senden', {
      art,
      anfrage,
      quelle: gespeichert ? 'gespeichert' : 'frisch',
      ...(freigabeId && { freigabe: freigabeId }),
    });
    if (!gesendet.ok) {
      return { ok: false, fehler: gesendet.fehler, art: fehlerart(gesendet.status) };
    }
    const { json } = gesendet;
    // Only a true marks the answer as stored. If the field is missing, the answer counts as fresh.
    return {
      ok: true,
      antwort: json['antwort'],
      gespeichert: json['gespeichert'] === true,
      stand: json['stand'] ?? null,
    };
  },

  /** Asks the service behind the stored address whether it is there. The password is not tested. */
  async reisecheckVerbindung(): Promise<Verbindungstest> {
    const { reisecheckDienstUrl: url } = await this.rcGeraet();
    if (!url) return { ok: false, fehler: 'Bitte zuerst die Adresse des Dienstes speichern.' };
    try {
      return verbindungAus(await this.holeJson(`${url}/health`));
    } catch (fehler) {
      // A 403 shows that something did answer but turned this app away, which needs another remedy
      // than silence. Other failures, a 500 among them, get the general text.
      if (alsDienstfehler(fehler).status !== 403) return { ok: false, fehler: STUMM };
      return {
        ok: false,
        abgelehnt: true,
        fehler:
          'Der Dienst lehnt diese App-Adresse ab. Im Dienst muss sie bei ERLAUBTE_URSPRUENGE stehen.',
      };
    }
  },
});

type CheckdienstDaten = typeof checkdienstDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends CheckdienstDaten {}
}

/**
 * A browser does not tell a page whether the network failed or the service does not admit its
 * origin, so the text has to name both.
 */
const STUMM =
  'Der Dienst antwortet nicht. Prüfe die Adresse und das Netz. Stimmt beides, lehnt der Dienst vielleicht diese App-Adresse ab: Sie muss im Dienst bei ERLAUBTE_URSPRUENGE stehen, ohne Punkt und ohne Schrägstrich am Ende.';

/** Sends straight to a research service. An answer without JSON is none. */
export async function standardSendeJson(
  url: string,
  token: string,
  inhalt: unknown,
): Promise<unknown> {
  const antwort = await fetch(url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'X-Drovalin-Token': token },
    body: JSON.stringify(inhalt),
    signal: AbortSignal.timeout(ZEITGRENZE_MS),
  });
  // Read as text and parsed afterwards, so that an HTML error page does not hide the status: a 502
  // with the body "x" ends as "Antwort 502".
  const json = gelesen(await antwort.text());
  if (antwort.ok) return json;
  const grund = istTafel(json) ? textOderNull(json['error']) : null;
  // The status travels on the error, where rcFehlerText looks for it.
  throw Object.assign(new Error(grund ?? `Antwort ${antwort.status}`), { status: antwort.status });
}

/**
 * The status is judged before the name of the error: with a status the service has answered,
 * without one the call broke off. The message is appended where there is one, so a 503 with "kein
 * Schlüssel" ends in ": kein Schlüssel", and otherwise in a full stop.
 */
export function rcFehlerText(fehler: unknown): string {
  const { status, name } = alsDienstfehler(fehler);
  const meldung = meldungVon(fehler);
  const grund = meldung ? `: ${meldung}` : '.';
  if (status === 401) {
    return 'Das Passwort passt nicht zum Dienst. Prüfe es unter Nur für Entwickler › Entwickler.';
  }
  if (status === 403) {
    return 'Der Dienst lehnt diese App-Adresse ab. Im Dienst muss die Adresse dieser App als erlaubt eingetragen sein.';
  }
  if (status === 503) return `Der Dienst ist noch nicht fertig eingerichtet${grund}`;
  if (status) return `Der Dienst konnte die Recherche nicht abschließen${grund}`;
  return name === 'TimeoutError' || name === 'AbortError'
    ? 'Der Dienst hat zu lange gebraucht. Versuche es später noch einmal.'
    : 'Keine Verbindung zum Dienst. Prüfe das Netz und die Adresse. Ohne Netz geht der Reisecheck nicht.';
}

/**
 * A call that failed without any status falls to "netz" as well.
 */
function fehlerart(status: number | undefined): Fehlerart {
  if (status === 401) return 'anmeldung';
  return status === 404 ? 'nichtgespeichert' : 'netz';
}

/**
 * Any web server may answer at this address, so ok has to be the boolean true. The text "true" is
 * turned down.
 */
function verbindungAus(antwort: unknown): Verbindungstest {
  if (!istTafel(antwort) || antwort['ok'] !== true) {
    return {
      ok: false,
      fehler: 'Unter dieser Adresse läuft kein Recherche-Dienst von Drovalin.',
    };
  }
  // Only a plain false counts. A service that does not mention the field passes.
  if (antwort['configured'] === false) {
    return {
      ok: false,
      fehler: 'Der Dienst läuft, hat aber noch keinen KI-Schlüssel eingetragen.',
    };
  }
  return { ok: true, modell: alsText(antwort['model']) };
}

function gelesen(text: string): unknown {
  try {
    return fremdesJson(text);
  } catch {
    return null;
  }
}
