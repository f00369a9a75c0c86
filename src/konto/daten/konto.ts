/*
 * Gives the pages the state of the account, changes the address of the service and tests whether a
 * usable one runs there. The state is read from the device document through rcGeraet and changed
 * through rcSchreiben; the connection test takes its address from kontoEinstellung and writes
 * nothing itself. What the service reports about itself is turned into sentences by the helpers at
 * the end.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { datenbestandErsetzen } from '../../kern/daten/fenster.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { istTafel, textOderNull } from '../../kern/regeln/werte.ts';
import { kontoUrlVon } from '../regeln/dienstadresse.ts';
import * as Konto from '../regeln/konto.ts';
import { fremdeDaten, getipptesZuordnen } from './abgleich/zustand.ts';
import { OHNE_ANMELDUNG } from './dienstfrage.ts';

const DIENST = 'drovalin-konto';

/** The account as the pages see it, and the service behind it. */
const kontoDaten = abschnitt({
  /** Never the token. */
  async kontoEinstellung() {
    // Read a second time below, because getipptesZuordnen may change the document and the page
    // should see the result. This happens only when gemischt is exactly false, not when there is
    // no foreign data or it is mixed.
    let geraet = await this.rcGeraet();
    if (fremdeDaten(geraet)?.gemischt === false) {
      // A full device notes nothing, and its pages are there all the same.
      await getipptesZuordnen(this).catch(() => {});
      geraet = await this.rcGeraet();
    }
    return {
      dienstUrl: kontoUrlVon(geraet),
      eingerichtet: true,
      eigeneAdresse: Boolean(geraet.kontoDienstUrl),
      angemeldet: Boolean(geraet.kontoToken && geraet.kontoEmail),
      email: geraet.kontoEmail ?? '',
      datenraumId: geraet.kontoDatenraumId ?? '',
      seit: geraet.kontoSeit ?? null,
      fremdeDaten: fremdeDaten(geraet),
    };
  },

  /**
   * A sign-in holds only at the service that gave it. Nothing in place of an address brings the
   * built-in one back.
   */
  async kontoDienstSpeichern(roh: unknown): Promise<Ergebnis<{ abgemeldet: boolean }>> {
    const adresse = roh === null ? { ok: true as const, url: null } : Konto.dienstAdresse(roh);
    if (!adresse.ok) return absage({ dienstUrl: adresse.fehler });
    // Set inside the write below, so it holds its real value only once that has been awaited.
    let abgemeldet = false;
    await getipptesZuordnen(this);
    // A run under way would ask the other service for the rest.
    await datenbestandErsetzen(() =>
      this.rcSchreiben((geraet) => {
        const neue = { ...geraet, kontoDienstUrl: adresse.url };
        // Compares the addresses in effect, not the stored fields. Typing in the address that is
        // already used by default therefore keeps the sign-in.
        const andere = kontoUrlVon(geraet) !== kontoUrlVon(neue);
        abgemeldet = andere && Boolean(geraet.kontoToken || geraet.kontoEmail);
        // The sign-in fields are cleared in the same write that sets the address, so no state is
        // stored in which the old token goes with the new service.
        return { ...(abgemeldet && OHNE_ANMELDUNG), kontoDienstUrl: adresse.url };
      }),
    );
    return { ok: true, abgemeldet };
  },

  async kontoVerbindung(): Promise<Verbindung> {
    const { dienstUrl } = await this.kontoEinstellung();
    const antwort = await this.holeJson(`${dienstUrl}/gesundheit`).catch(() => STUMM);
    if (antwort === STUMM) {
      return keineVerbindung('Der Dienst antwortet nicht. Prüfe die Adresse und das Netz.');
    }
    if (!istTafel(antwort) || antwort['ok'] !== true || antwort['dienst'] !== DIENST) {
      return keineVerbindung('Unter dieser Adresse läuft kein Konto-Dienst von Drovalin.');
    }
    // A missing abgleich is not counted here: it fills only the hint, and ok stays true.
    const fehlt = fehlendes(antwort);
    const abgleich = antwort['abgleich'] === true;
    return {
      ok: fehlt.length === 0,
      laeuft: true,
      version: textOderNull(antwort['version']) ?? '',
      entwicklung: Boolean(antwort['entwicklung']),
      fehlt,
      abgleich,
      abgleichHinweis: abgleich ? '' : abgleichHinweis(antwort),
      fehler: fehlt.length > 0 ? `Der Dienst läuft, aber ${fehlt.join(' und ')}.` : '',
    };
  },
});

type KontoDaten = typeof kontoDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KontoDaten {}
}

/**
 * When laeuft is false, fehlt is empty and fehler says why. When it is true, ok holds exactly when
 * fehlt is empty.
 */
export interface Verbindung {
  readonly ok: boolean;
  readonly laeuft: boolean;
  readonly version: string;
  readonly entwicklung: boolean;
  readonly fehlt: readonly string[];
  readonly abgleich: boolean;
  readonly abgleichHinweis: string;
  readonly fehler: string;
}

/**
 * A symbol can't come out of JSON, so no answer, not even null, is mistaken for silence.
 */
const STUMM = Symbol('no answer');

function keineVerbindung(fehler: string): Verbindung {
  const leer = { version: '', entwicklung: false, fehlt: [], abgleich: false, abgleichHinweis: '' };
  return { ok: false, laeuft: false, ...leer, fehler };
}

/**
 * Only an explicit false counts, so a field the service doesn't send is not reported. With
 * datenbank, tabellen and pepper all false, two points come back: the database and the secret.
 * Missing mail matters only when entwicklung is false as well.
 */
function fehlendes(antwort: Readonly<Record<string, unknown>>): string[] {
  const { datenbank, tabellen, pepper, mail, entwicklung } = antwort;
  const punkte = [
    datenbank === false && 'die Datenbank ist nicht verbunden',
    datenbank !== false && tabellen === false && 'die Tabellen in der Datenbank fehlen noch',
    pepper === false && 'das Geheimnis PASSWORT_PEPPER fehlt oder ist zu kurz',
    mail === false && entwicklung === false && 'der E-Mail-Versand ist nicht eingerichtet',
  ];
  return punkte.filter((punkt) => punkt !== false);
}

/** Signing in works without what the synchronisation needs. */
function abgleichHinweis(antwort: Readonly<Record<string, unknown>>): string {
  // If the field is there but not true, the service knows the synchronisation and lacks its
  // tables. If it is absent, the service doesn't know it at all.
  return 'abgleich' in antwort
    ? 'Für den Abgleich und die Sicherung fehlen im Dienst noch Tabellen in der Datenbank.'
    : 'Für den Abgleich und die Sicherung muss der neue Programmtext eingefügt werden und es müssen neue Tabellen angelegt werden.';
}
