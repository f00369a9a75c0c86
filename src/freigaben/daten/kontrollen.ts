/*
 * Makes, revokes and opens control codes. Owner and borrower make them while signed in, and both
 * ways end in erstellen. The reader has only the service's address and the code from a link, so
 * his calls go through fremdSenden and fremdBytes to that address and not through dienstRufen.
 * Hours, address and code are checked before a call is sent, with rules that are imported only
 * when a method needs them.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { absage, type Textantwort } from '../../kern/regeln/ergebnis.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import type { Dienstabsage } from '../../konto/daten/dienstfrage.ts';
import type { Byteantwort } from '../../konto/daten/senden.ts';
import { dienstAdresse } from '../../konto/regeln/dienstadresse.ts';
import type { Sicht } from '../regeln/freigaben.ts';

export interface NeuerKontrollcode {
  readonly id: string;
  /** Told here and never again: the service keeps only its fingerprint. */
  readonly code: string;
  readonly laeuftAb: string;
  /** Stands in the link, for readers without an account. */
  readonly dienstUrl: string;
}

/** What a control code opens, and the checked parts of its link. */
export interface Kontrollsicht {
  readonly sicht: Sicht;
  readonly laeuftAb: string;
  readonly code: string;
  readonly dienstUrl: string;
}

type Erstellt = Promise<({ ok: true } & NeuerKontrollcode) | Dienstabsage>;

/** Codes with which somebody without an account reads a vehicle's papers for a short time. */
const kontrollenDaten = abschnitt({
  // Only the hours are checked here. The vehicle's id goes out as text, and a refusal by the
  // service comes back through freigabeFehler.
  kontrolleErstellen(roh: Rohwerte): Erstellt {
    const fahrzeugId = alsText(roh['fahrzeugId']);
    return erstellen(this, '/kontrolle/erstellen', { fahrzeugId }, roh['stunden']);
  },

  /** The borrower's code ends with the lending at the latest. */
  geteiltKontrolle(freigabeId: string, stunden: unknown = 24): Erstellt {
    return erstellen(this, '/geteilt/kontrolle', { freigabe: freigabeId }, stunden);
  },

  async kontrolleWiderrufen(id: string): Promise<{ ok: true } | Dienstabsage> {
    const antwort = await this.dienstRufen('POST', '/kontrolle/widerrufen', { id });
    return antwort.ok ? { ok: true } : this.freigabeFehler(antwort);
  },

  /** Leaves no trace on the device that reads. */
  async kontrolleLesen(dienst: unknown, code: unknown): Promise<Textantwort<Kontrollsicht>> {
    const { codeKontrolle, sicht } = await import('../regeln/freigaben.ts');
    const adresse = dienstAdresse(dienst);
    if (!adresse.ok) {
      return nein('Im Link fehlt die Adresse des Dienstes oder sie ist ungültig.');
    }
    const geprueft = codeKontrolle(code);
    if (!geprueft.ok) return geprueft;
    // Sends the code in the form that codeKontrolle returns, "abcd-efgh" as ABCDEFGH, and not as
    // it stood in the link.
    const antwort = await this.fremdSenden(adresse.url, `/kontrolle/lesen?code=${geprueft.code}`);
    if (!antwort.ok) {
      // A 404 gets words about the code; other failures keep their own message.
      return nein(antwort.status === 404 ? 'Dieser Code gilt nicht (mehr).' : antwort.fehler);
    }
    const { datensaetze, laeuftAb } = antwort.json;
    // Keeps two cases apart: no list at all is no answer from the service, while a list in which
    // sicht finds no vehicle means that the sharing has ended.
    if (!Array.isArray(datensaetze)) return nein('Der Dienst hat nicht geantwortet.');
    const gesehen = sicht(datensaetze, this.heute());
    if (!gesehen) return nein('Dieses Fahrzeug wird nicht mehr geteilt.');
    return {
      ok: true,
      sicht: gesehen,
      laeuftAb: alsText(laeuftAb),
      code: geprueft.code,
      dienstUrl: adresse.url,
    };
  },

  async kontrolleDatei(dienst: unknown, code: unknown, dateiId: string): Promise<Dateiantwort> {
    const { codeKontrolle } = await import('../regeln/freigaben.ts');
    const [adresse, geprueft] = [dienstAdresse(dienst), codeKontrolle(code)];
    // One message serves for both parts, whereas kontrolleLesen tells which of them is wrong.
    if (!adresse.ok || !geprueft.ok) return nein('Der Link ist ungültig.');
    const pfad = `/kontrolle/datei?code=${geprueft.code}&id=${encodeURIComponent(dateiId)}`;
    return this.fremdBytes(adresse.url, pfad);
  },
});

type KontrollenDaten = typeof kontrollenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KontrollenDaten {}
}

/**
 * The second form is for a link that fails the check before any bytes are asked for.
 */
type Dateiantwort = Byteantwort | { readonly ok: false; readonly fehler: string };

/**
 * `worauf` names what the code opens and is sent along with the hours, as in { freigabe: 'fg-1',
 * stunden: 24 }. `tuer` stands in for the `this` of the calling method.
 */
async function erstellen(
  tuer: Daten,
  pfad: string,
  worauf: Readonly<Record<string, string>>,
  dauer: unknown,
): Erstellt {
  const { stunden } = await import('../regeln/freigaben.ts');
  const gueltig = stunden(dauer);
  // The message is filed under `stunden`, so that a form can show it beside that field.
  if (!gueltig.ok) return absage({ stunden: gueltig.fehler });
  const antwort = await tuer.dienstRufen('POST', pfad, { ...worauf, stunden: gueltig.stunden });
  if (!antwort.ok) return tuer.freigabeFehler(antwort);
  const { id, code, laeuftAb } = antwort.json;
  // The address for the link is this device's own setting, as the answer is not asked for one.
  const { dienstUrl } = await tuer.kontoEinstellung();
  return {
    ok: true,
    id: alsText(id),
    code: alsText(code),
    laeuftAb: alsText(laeuftAb),
    dienstUrl,
  };
}

/**
 * Here `fehler` is one text, where absage has messages by field.
 */
function nein(fehler: string): { ok: false; fehler: string } {
  return { ok: false, fehler };
}
