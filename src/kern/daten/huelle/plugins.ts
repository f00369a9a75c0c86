/**
 * What the Android shell hangs on the page's global object. The shell shows the same pages as a
 * browser and answers the calls below; this file is the whole agreement with it.
 */
export interface Umgebung {
  readonly DrovalinHuelle?: {
    istNativ(): boolean;
    /** The plugin registered under this name; throws or gives nothing when there is none. */
    plugin(name: string): unknown;
  };
}

/** The plugins by their registered names. */
export interface Plugins {
  Hintergrundposition: Positionsdienst;
  Dateisystem: Dateisystem;
  Teilen: Teilen;
  Oeffnen: Oeffnen;
  Nachrichten: Nachrichten;
  Abruf: Abruf;
  Systemleisten: Systemleisten;
  Strom: EigenesPlugin;
  Waechter: EigenesPlugin;
}

export interface Positionsdienst {
  /** Answers with the identifier by which `beenden` ends this watcher. */
  beobachten(
    wunsch: {
      titel: string;
      meldung: string;
      erlaubnisErfragen: boolean;
      veraltete: boolean;
      mindestabstand: number;
    },
    empfaenger: (position: Dienstposition | null, fehler?: Dienstfehler | null) => void,
  ): Promise<string>;
  beenden(auftrag: { kennung: string }): Promise<unknown>;
  einstellungenOeffnen(): Promise<unknown>;
}

export interface Dienstposition {
  readonly latitude: number;
  readonly longitude: number;
  readonly accuracy?: number | null;
  readonly speed?: number | null;
  readonly bearing?: number | null;
  readonly time?: number | null;
}

export interface Dienstfehler {
  readonly code?: string;
}

/** The `code` of a `Dienstfehler` when the user has not granted the location permission. */
export const STANDORT_VERWEIGERT = 'standort-verweigert';

/** Paths are relative to the app's cache directory. */
export interface Dateisystem {
  schreiben(datei: {
    pfad: string;
    base64: string;
    ordnerAnlegen: boolean;
  }): Promise<{ adresse?: string } | undefined>;
  anhaengen(datei: { pfad: string; base64: string }): Promise<unknown>;
  ordnerLoeschen(ordner: { pfad: string; samtInhalt: boolean }): Promise<unknown>;
}

export interface Teilen {
  teilen(was: {
    titel: string;
    fenstertitel: string;
    text?: string;
    dateien?: readonly string[];
  }): Promise<unknown>;
}

export interface Oeffnen {
  oeffnen(datei: { pfad: string; typ?: string }): Promise<unknown>;
}

export interface Nachrichten {
  erlaubnis(): Promise<{ zustand?: Pusherlaubnis } | undefined>;
  erlaubnisErfragen(): Promise<{ zustand?: Pusherlaubnis } | undefined>;
  kanalAnlegen(kanal: {
    id: string;
    name: string;
    beschreibung: string;
    wichtigkeit: number;
    sichtbarkeit: number;
    vibration: boolean;
  }): Promise<unknown>;
  /** Asks for an address; the answer comes as one of the two events. */
  anmelden(): Promise<unknown>;
  horchen(
    ereignis: 'anmeldung' | 'anmeldefehler',
    melder: (nachricht: { token?: string }) => void,
  ): Promise<{ entfernen(): unknown }>;
}

export type Pusherlaubnis = 'granted' | 'denied' | 'prompt';

/** Requests that no rule of the web view about other sites holds back. */
export interface Abruf {
  holen(anfrage: {
    url: string;
    parameter: Record<string, string>;
    kopfzeilen: Record<string, string>;
    verbindenMs: number;
    lesenMs: number;
  }): Promise<{ status?: number; daten?: unknown }>;
  /** The same with any method, and with a record as its body. */
  anfragen(anfrage: {
    url: string;
    methode: string;
    kopfzeilen: Record<string, string>;
    daten?: unknown;
    verbindenMs: number;
    lesenMs: number;
  }): Promise<{ status?: number; daten?: unknown }>;
}

/** The status bar and the navigation bar of the system. */
export interface Systemleisten {
  verbergen(): Promise<unknown>;
  zeigen(): Promise<unknown>;
}

/** The application's own plugins: each method takes one record and answers with one or nothing. */
export type EigenesPlugin = Record<string, (angaben: object) => Promise<object | null | undefined>>;

export type Pluginsuche = <N extends keyof Plugins>(name: N) => Partial<Plugins[N]> | null;

export function istHuelle(umgebung: Umgebung): boolean {
  try {
    return umgebung.DrovalinHuelle?.istNativ() === true;
  } catch {
    return false;
  }
}

/** Looks a plugin up; outside the shell there is none. */
export function pluginsuche(umgebung: Umgebung): Pluginsuche {
  return <N extends keyof Plugins>(name: N) => {
    if (!istHuelle(umgebung)) return null;
    try {
      return (umgebung.DrovalinHuelle?.plugin(name) ?? null) as Partial<Plugins[N]> | null;
    } catch {
      return null;
    }
  };
}

/** Asks for each plugin once and remembers the answer, also that there is none. */
export function gemerkt(suche: Pluginsuche): Pluginsuche {
  const gefunden = new Map<keyof Plugins, object | null>();
  return <N extends keyof Plugins>(name: N) => {
    if (!gefunden.has(name)) gefunden.set(name, suche(name));
    return gefunden.get(name) as Partial<Plugins[N]> | null;
  };
}
