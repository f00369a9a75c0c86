/*
 * Asks the service for the role of the signed-in account, remembers it on the device, and lets
 * roles be listed, set and removed. kontoStufe fetches and stores the role with its time;
 * rolleAktualisieren decides from that time whether to call it, and rolle reads what is stored.
 * The list and its changes go straight to the service and leave the stored role alone.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { alsListe, alsText, istTafel } from '../../kern/regeln/werte.ts';
import { type Dienstabsage, dienstRuf, KEINE_ANTWORT } from './dienstfrage.ts';

export type Rolle = 'admin' | 'entwickler';

export interface Rolleneintrag {
  readonly email: string;
  readonly name: string;
  readonly funktion: string;
}

/**
 * Twelve hours in milliseconds, 43,200,000.
 */
const GILT_MS = 12 * 60 * 60_000;

/** Who belongs to the makers. The service decides it; the device only remembers the answer. */
const rollenDaten = abschnitt({
  async kontoStufe(): Promise<
    { ok: true; rolle: Rolle | null } | { ok: false; fehler: string; abgelaufen: boolean }
  > {
    // Kept from before the request, to be compared with the document when the answer is written.
    const { kontoSeit } = await this.rcGeraet();
    const antwort = await this.kontoSenden('GET', '/konto/stufe');
    if (!antwort.ok) {
      return { ok: false, fehler: antwort.fehler, abgelaufen: antwort.status === 401 };
    }
    // A role of null is a valid answer and means none. Without the field the service hasn't
    // answered the question, and storing null would wipe a role that still holds.
    if (!('rolle' in antwort.json)) return { ok: false, fehler: KEINE_ANTWORT, abgelaufen: false };
    const rolle = alsRolle(antwort.json['rolle']);
    // A late answer is about whoever was signed in before.
    await this.rcSchreiben((geraet) =>
      geraet.kontoSeit === kontoSeit ? { rolle, rolleAm: this.jetzt() } : null,
    ).catch(() => {});
    // Returned even if it was not stored, because the write was skipped or failed.
    return { ok: true, rolle };
  },

  async rolle(): Promise<Rolle | null> {
    return rolleIn(await this.rcGeraet());
  },

  /** Asks the service at most twice a day, unless forced. Never fails. */
  async rolleAktualisieren(
    erzwingen = false,
  ): Promise<{ rolle: Rolle | null; geaendert: boolean }> {
    // Declared outside the try so that the last return can still give the known role after an
    // error.
    let vorher: Rolle | null = null;
    try {
      const geraet = await this.rcGeraet();
      vorher = rolleIn(geraet);
      if (!geraet.kontoToken) return { rolle: null, geaendert: false };
      // Without a stored time the age is NaN, both comparisons below are false, and the service is
      // asked. The same happens with a negative age, when the clock was set back.
      const alter = Date.parse(this.jetzt()) - Date.parse(geraet.rolleAm ?? '');
      if (!erzwingen && alter >= 0 && alter < GILT_MS) return { rolle: vorher, geaendert: false };
      const antwort = await this.kontoStufe();
      if (antwort.ok) return { rolle: antwort.rolle, geaendert: antwort.rolle !== vorher };
    } catch {
      // The role stays what it was.
    }
    return { rolle: vorher, geaendert: false };
  },

  async rollenListe(): Promise<{ ok: true; rollen: Rolleneintrag[] } | Dienstabsage> {
    const antwort = await dienstRuf(this, 'GET', '/rolle/liste');
    if (!antwort.ok) return this.freigabeFehler(antwort);
    const rollen = alsListe(antwort.json['rollen'])
      .filter(istTafel)
      .map((r) => ({
        email: alsText(r['email']),
        name: alsText(r['name']),
        funktion: alsText(r['funktion']),
      }));
    return { ok: true, rollen };
  },

  async rolleSetzen({ email, name, funktion }: Readonly<Record<string, unknown>>) {
    const antwort = await dienstRuf(this, 'POST', '/rolle/setzen', { email, name, funktion });
    return antwort.ok ? { ok: true as const } : this.freigabeFehler(antwort);
  },

  async rolleEntfernen(email: string) {
    const antwort = await dienstRuf(this, 'POST', '/rolle/entfernen', { email });
    return antwort.ok ? { ok: true as const } : this.freigabeFehler(antwort);
  },
});

type RollenDaten = typeof rollenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RollenDaten {}
}

/**
 * A role left in the document counts for nothing without a token.
 */
function rolleIn({ kontoToken, rolle }: GeraetDokument): Rolle | null {
  return kontoToken ? alsRolle(rolle) : null;
}

/**
 * Any other value, from the service or from storage, becomes no role, so an unknown name grants
 * nothing.
 */
function alsRolle(wert: unknown): Rolle | null {
  return wert === 'admin' || wert === 'entwickler' ? wert : null;
}
