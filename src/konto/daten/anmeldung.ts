import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { datenbestandErsetzen } from '../../kern/daten/fenster.ts';
import { type Absage, absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import { alsTafel, textOderNull } from '../../kern/regeln/werte.ts';
import * as Geheim from '../regeln/geheim/index.ts';
import * as Konto from '../regeln/konto.ts';
import { abgleichstandAus, anzahlEintraege, getipptesZuordnen } from './abgleich/zustand.ts';
import {
  andererGemeint,
  anmeldungAbgelaufen,
  dienstRuf,
  KEINE_ANTWORT,
  OHNE_ANMELDUNG,
} from './dienstfrage.ts';
import type { Dienstantwort } from './senden.ts';

type Roh = Readonly<Record<string, unknown>>;
type Codeantwort = Ergebnis<
  { gueltigMinuten: number; entwicklungsCode: string | null },
  { feld?: string | null }
>;
type Angemeldet = Ergebnis<{ email: string; passwortGesetzt: boolean }>;

/** Signing in and out, and the end of the account. */
const anmeldungDaten = abschnitt({
  /** Only while it is not can a page promise that something stays on the device. */
  async istAngemeldet(): Promise<boolean> {
    return !!(await this.rcGeraet()).kontoToken;
  },

  async kontoRegistrieren(roh: Roh): Promise<Codeantwort> {
    const email = Konto.email(roh['email']);
    const passwort = Konto.passwort(roh['passwort']);
    const fehler = meldungen({ email, passwort });
    if (!email.ok || !passwort.ok) return absage(fehler);
    const geraet = await this.kontoGeraetName();
    const body = { email: email.email, passwort: passwort.passwort, geraet };
    return codeAus(await this.kontoSenden('POST', '/konto/registrieren', body));
  },

  async kontoCodeAnfordern(roh: Roh): Promise<Codeantwort> {
    const email = Konto.email(roh['email']);
    if (!email.ok) return absage({ email: email.fehler });
    return codeAus(await this.kontoSenden('POST', '/konto/code-anfordern', { email: email.email }));
  },

  /** By its number the service knows a device that signs in again. */
  async kontoGeraetName(): Promise<string> {
    let nummer = '';
    await this.rcSchreiben(({ kontoGeraetId }) => {
      if (/^[0-9a-f]{8}$/.test(kontoGeraetId ?? '')) {
        nummer = kontoGeraetId ?? '';
        return null;
      }
      nummer = Array.from(crypto.getRandomValues(new Uint8Array(4)), (byte) =>
        byte.toString(16).padStart(2, '0'),
      ).join('');
      return { kontoGeraetId: nummer };
    });
    return `Drovalin ${VERSION} #${nummer}`;
  },

  async kontoCodePruefen(roh: Roh): Promise<Angemeldet> {
    const email = Konto.email(roh['email']);
    const code = Konto.code(roh['code']);
    const fehler = meldungen({ email, code });
    if (!email.ok || !code.ok) return absage(fehler);
    const geraet = await this.kontoGeraetName();
    const antwort = await this.kontoSenden('POST', '/konto/code-pruefen', {
      email: email.email,
      code: code.code,
      geraet,
    });
    if (antwort.ok) return this.kontoAnmeldungMerken(antwort.json);
    return absage({ [antwort.feld === 'code' ? 'code' : 'allgemein']: antwort.fehler });
  },

  async kontoAnmelden(roh: Roh): Promise<Angemeldet> {
    const email = Konto.email(roh['email']);
    const passwort = String(roh['passwort'] ?? '');
    const fehler = {
      ...meldungen({ email }),
      ...(!passwort && { passwort: 'Bitte das Passwort eintragen.' }),
    };
    if (!email.ok || hatMeldung(fehler)) return absage(fehler);
    const geraet = await this.kontoGeraetName();
    const body = { email: email.email, passwort, geraet };
    const antwort = await this.kontoSenden('POST', '/konto/anmelden', body);
    return antwort.ok
      ? this.kontoAnmeldungMerken(antwort.json)
      : absage({ allgemein: antwort.fehler });
  },

  /** The role of whoever was signed in before goes with him. */
  async kontoAnmeldungMerken(antwort: Roh): Promise<Angemeldet> {
    const [token, email] = [textOderNull(antwort['token']), textOderNull(antwort['email'])];
    if (!token || !email) return absage({ allgemein: KEINE_ANTWORT });
    const datenraum = alsTafel(antwort['datenraum']);
    await getipptesZuordnen(this);
    // Nobody's data lies on a device without people and vehicles. Else only the first run makes it his.
    const leer =
      !(await this.speicher.anzahl('personen')) && !(await this.speicher.anzahl('fahrzeuge'));
    const vorher = await anzahlEintraege(this);
    // A run under way would send the rest into this account.
    await datenbestandErsetzen(() =>
      this.rcSchreiben((geraet) => ({
        ...(leer ? { datenVon: email, gaeste: null } : nurAngemeldet(geraet, email)),
        eintraegeVorher: vorher,
        kontoToken: token,
        kontoEmail: email,
        kontoDatenraumId: textOderNull(datenraum['id']),
        kontoSeit: this.jetzt(),
        kontoWort: datenraum['wort'] === true,
        rolle: null,
        rolleAm: null,
        anmeldungVerloren: false,
      })),
    );
    // What the service has said was about the account before.
    if (this.auto) this.auto.epocheDort = null;
    return { ok: true, email, passwortGesetzt: Boolean(antwort['passwortGesetzt']) };
  },

  /** Without an answer the sign-in stays; only the service itself can end it. */
  async kontoSitzungPruefen(): Promise<Sitzung> {
    if (!(await this.kontoEinstellung()).angemeldet) return { ok: true, angemeldet: false };
    const antwort = await dienstRuf(this, 'GET', '/konto/ich');
    if (antwort.ok) {
      const { email, passwortGesetzt } = antwort.json;
      return {
        ok: true,
        angemeldet: true,
        email: textOderNull(email) ?? '',
        passwortGesetzt: Boolean(passwortGesetzt),
      };
    }
    const { fehler, status, anmeldung } = antwort;
    if (status !== 401) {
      return { ok: false, angemeldet: true, offline: status === undefined, fehler };
    }
    // Refused was an older sign-in: what holds now is another question.
    if (!(await anmeldungAbgelaufen(this, anmeldung))) return this.kontoSitzungPruefen();
    return { ok: true, angemeldet: false, abgelaufen: true, fehler };
  },

  async kontoPasswortSetzen(roh: Roh): Promise<Ergebnis> {
    const passwort = Konto.passwort(roh['passwort']);
    if (!passwort.ok) return absage({ passwort: passwort.fehler });
    return ausgang(
      await dienstRuf(this, 'POST', '/konto/passwort-setzen', { passwort: passwort.passwort }),
    );
  },

  /** The device is signed out whatever the service says. */
  async kontoAbmelden(): Promise<{ ok: true; serverAbgemeldet: boolean }> {
    if (!(await this.kontoEinstellung()).angemeldet) return { ok: true, serverAbgemeldet: false };
    await letzteMeldungen(this);
    await getipptesZuordnen(this);
    return datenbestandErsetzen(async () => {
      const { ok } = await dienstRuf(this, 'POST', '/konto/abmelden');
      Geheim.vergessen();
      await this.rcSchreiben({
        ...OHNE_ANMELDUNG,
        geheimWort: null,
        wacheAbOffen: null,
        wacheAlarmendeOffen: null,
        leihSchluessel: null,
        leihPapierStatus: null,
      });
      return { ok: true, serverAbgemeldet: ok };
    });
  },

  /** Whose sign-in has ended may go on without one, and hears no more of it. */
  async kontoVerzichten(): Promise<void> {
    await this.rcSchreiben({ anmeldungVerloren: false });
  },

  /** Deletes at the service. What is on the device stays. */
  async kontoLoeschen(roh: Roh): Promise<Ergebnis> {
    const wort = Konto.loeschWort(roh['bestaetigung']);
    if (!wort.ok) return absage({ bestaetigung: wort.fehler });
    const anderer = await andererGemeint(this, roh['email']);
    if (anderer) return anderer;
    const body = { bestaetigung: Konto.LOESCH_WORT };
    const antwort = ausgang(await dienstRuf(this, 'POST', '/konto/loeschen', body));
    if (antwort.ok) {
      Geheim.vergessen();
      await getipptesZuordnen(this);
      // The lendings went with the account, and nobody could end them here any more.
      const abgemeldet = { ...OHNE_ANMELDUNG, geheimWort: null, verleihBelegung: null };
      await datenbestandErsetzen(() => this.rcSchreiben(abgemeldet));
    }
    return antwort;
  },
});

type AnmeldungDaten = typeof anmeldungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnmeldungDaten {}
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** Ends of watches that the service has not heard of yet. */
    readonly wacheAbOffen?: readonly { readonly geraet: string; readonly seit: number }[] | null;
  }
}

export type Sitzung =
  | { ok: true; angemeldet: true; email: string; passwortGesetzt: boolean }
  | { ok: true; angemeldet: false; abgelaufen?: true; fehler?: string }
  | { ok: false; angemeldet: true; offline: boolean; fehler: string };

/** Earlier versions took for the owner whoever signed in first, whatever lay on the device before. */
function nurAngemeldet(geraet: GeraetDokument, email: string): Partial<GeraetDokument> | null {
  const { datenVon, eintraegeVorher } = geraet;
  const unklar = eintraegeVorher === undefined && !abgleichstandAus(geraet).raum;
  return unklar && datenVon && datenVon !== email ? { datenVon: null, gaeste: [datenVon] } : null;
}

/**
 * From now on no signs of life and no ends of alarms follow, and nobody should be warned of that. Who
 * is still over board stays so: an end would call off the helpers.
 */
async function letzteMeldungen(tuer: Daten): Promise<void> {
  const notrufe = async () => tuer.mobSignalPflegen((await tuer.mobLagen()).lagen);
  const wache = async () =>
    tuer.wacheLebenEnde(await tuer.geraetKennung(), Date.parse(tuer.jetzt()));
  await Promise.allSettled([notrufe(), wache()]);
}

/** The field that the service names stands beside the messages: a page shows each of those. */
function codeAus(antwort: Dienstantwort): Codeantwort {
  if (!antwort.ok) return { ...absage({ allgemein: antwort.fehler }), feld: antwort.feld ?? null };
  const { ok, gueltigMinuten, entwicklungsCode } = antwort.json;
  if (ok !== true) return absage({ allgemein: KEINE_ANTWORT });
  return {
    ok: true,
    gueltigMinuten: typeof gueltigMinuten === 'number' ? gueltigMinuten : 10,
    entwicklungsCode: textOderNull(entwicklungsCode),
  };
}

function ausgang(antwort: Dienstantwort): { ok: true } | Absage {
  return antwort.ok ? { ok: true } : absage({ allgemein: antwort.fehler });
}

function meldungen(pruefungen: Record<string, { ok: boolean; fehler?: string }>) {
  return Object.fromEntries(
    Object.entries(pruefungen).flatMap(([feld, { fehler }]) => (fehler ? [[feld, fehler]] : [])),
  );
}
