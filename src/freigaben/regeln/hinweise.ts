/*
 * Collects what speaks against a lending from three sources: the owner's own plans, lendings to
 * other people and deadlines of the vehicle. Each source has a function that turns its matching
 * rows into notices, and verleihHinweise joins them in this order and sums them up. Plans and
 * lendings block when they share a day with the wanted period; deadlines are judged by their
 * status alone and merely warn.
 */
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { tageUeberschneiden } from './tage.ts';

export interface Verleihhinweis {
  readonly art: 'planung' | 'verliehen' | 'frist';
  readonly text: string;
  /** Stops the lending; any other only warns the owner. */
  readonly sperre?: true;
}

/** What may speak against a lending, as the owner's own device knows it. */
export interface Verleihlage {
  readonly ab: string;
  readonly bis: string;
  readonly email: string;
  readonly aktivitaeten: readonly {
    readonly name: string;
    readonly vonDatum: string | null;
    readonly bisDatum: string | null;
    readonly status: string;
  }[];
  readonly freigaben: readonly {
    readonly email: string;
    readonly ab: string;
    readonly bis: string;
    readonly status: string;
  }[];
  readonly fristen: readonly {
    readonly bezeichnung: string;
    readonly status: string;
    readonly text?: string | null;
    readonly wirkung?: string | null;
  }[];
}

/**
 * A lending with a status outside this list doesn't occupy the vehicle, so a new status must be
 * added here before it can block.
 */
const LAUFENDE = ['eingeladen', 'aktiv', 'wartet', 'planung'];
const FRISTWORTE: Readonly<Record<string, string>> = {
  ueberfaellig: 'Frist überfällig: ',
  faellig: 'Frist wird fällig: ',
};
/**
 * Each text begins with a blank because it is appended straight after the full stop of the notice.
 */
const WIRKUNGEN: Readonly<Record<string, string>> = {
  sperre: ' Diese Frist sperrt das Fahrzeug.',
  eingeschraenkt: ' Diese Frist schränkt das Fahrzeug ein.',
};

export function verleihHinweise(lage: Verleihlage): {
  liste: Verleihhinweis[];
  ok: boolean;
  gesperrt: boolean;
} {
  const liste = [...eigenePlanung(lage), ...andereVerleihe(lage), ...faellige(lage)];
  // One overdue deadline alone gives ok false and gesperrt false: there is something to tell, but
  // the lending may go on.
  return { liste, ok: liste.length === 0, gesperrt: liste.some(({ sperre }) => sperre) };
}

function eigenePlanung({ aktivitaeten, ab, bis }: Verleihlage): Verleihhinweis[] {
  return aktivitaeten.flatMap(({ name, vonDatum: von, bisDatum, status }) => {
    // An activity without a first day can't be placed in time and is passed over, like a cancelled
    // or past one.
    if (['storniert', 'vorbei'].includes(status) || !von) return [];
    // Without a last day the activity lasts one day, and the text then names the date just once.
    const ende = bisDatum || von;
    // Both edges count: a trip until 2027-06-12 collides with a lending from 2027-06-12.
    if (!tageUeberschneiden(von, ende, ab, bis)) return [];
    const zeit = datum(von) + (ende === von ? '' : ` bis ${datum(ende)}`);
    const text = `Eigene Planung: „${name || 'Aktivität'}“ vom ${zeit} liegt in diesem Zeitraum. Ändere deine Planung oder den Zeitraum des Verleihs.`;
    return [{ art: 'planung', text, sperre: true }];
  });
}

/** An invitation to the same person replaces the earlier one. */
function andereVerleihe({ freigaben, email, ab, bis }: Verleihlage): Verleihhinweis[] {
  const gleich = (andere: string) => alsText(andere).toLowerCase() === alsText(email).toLowerCase();
  return freigaben
    .filter(({ status }) => LAUFENDE.includes(status))
    .filter((f) => !gleich(f.email) && tageUeberschneiden(f.ab, f.bis, ab, bis))
    .map((f) => ({
      art: 'verliehen',
      text: `Das Fahrzeug ist vom ${datum(f.ab)} bis ${datum(f.bis)} schon an ${f.email} verliehen.`,
      sperre: true,
    }));
}

function faellige({ fristen }: Verleihlage): Verleihhinweis[] {
  return fristen.flatMap(({ bezeichnung, status, text, wirkung }) => {
    // A status without words here, such as one that is not yet due, gives no notice.
    const worte = FRISTWORTE[status];
    if (!worte) return [];
    const zusatz = text ? ` (${text})` : '';
    return [
      { art: 'frist', text: `${worte}${bezeichnung}${zusatz}.${WIRKUNGEN[wirkung ?? ''] ?? ''}` },
    ];
  });
}
