/*
 * Stores encrypted backups at the account service, fetches and deletes them, and empties what the
 * service holds. The steps inside throw when an answer is missing or refused, and `versucht` turns
 * that into a refusal the caller can show. An upload announces size and checksum, sends the
 * numbered parts and then closes; a download takes the same two figures from the list and checks
 * the joined bytes against them. Where both sides are cleared, the service comes first and the
 * device follows only after its confirmation.
 */
import { sha256 } from '../../austausch/regeln/sicherung/index.ts';
import type { Zahlen } from '../../austausch/regeln/zaehltabellen.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { datenbestandErsetzen } from '../../kern/daten/fenster.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import { istTafel, nurText } from '../../kern/regeln/werte.ts';
import { ausBase64, MAX_SICHERUNG_BYTES, zuBase64 } from '../regeln/abgleich.ts';
import { MIN_LAENGE } from '../regeln/geheim/index.ts';
import { LOESCH_WORT, loeschWort } from '../regeln/konto.ts';
import { konflikteVergessen } from './abgleich/konflikte.ts';
import { vergessen } from './abgleich/luecken.ts';
import {
  andererGemeint,
  type Dienstabsage,
  dienstFehlerAus,
  dienstFrage,
  dienstRuf,
  KEINE_ANTWORT,
  NICHT_ANGEMELDET,
} from './dienstfrage.ts';

/** A backup that is kept at the service. */
export interface Dienstsicherung {
  readonly id: string;
  readonly erstelltAm: string;
  /**
   * In bytes, for all parts together. If the service sends no number this is NaN, which equals no
   * length, so the download is refused as incomplete.
   */
  readonly groesse: number;
  readonly app: string;
  readonly teile: number;
  readonly summe: string;
}

interface Loeschauftrag {
  readonly bestaetigung?: unknown;
  /** Whose data at the service is meant. */
  readonly email?: string;
}

type Melden = (text: string) => void;
type Antwort<E = unknown> = Promise<({ ok: true } & E) | Dienstabsage>;

const UNVOLLSTAENDIG =
  'Die Sicherung ist nicht vollständig angekommen. Bitte noch einmal versuchen.';
const BESCHAEDIGT =
  'Die Sicherung ist beim Übertragen beschädigt worden. Bitte noch einmal versuchen.';

/**
 * The longest that a deletion waits for the service to answer the sign-out, in milliseconds.
 */
const ABMELDEN_MS = 8000;

/** Backups at the account service, and what empties it. Nothing here rejects for the service. */
export const sicherungsdienstDaten = abschnitt({
  async sicherungListeVomDienst(): Antwort<{ sicherungen: Dienstsicherung[] }> {
    return versucht(this, async () => {
      const { sicherungen } = await dienstFrage(this, 'GET', '/sicherung/liste');
      if (!Array.isArray(sicherungen)) throw new Error(KEINE_ANTWORT);
      // Entries that are no objects are dropped, so one bad entry does not cost the whole list.
      return { ok: true, sicherungen: sicherungen.filter(istTafel).map(gelesen) };
    });
  },

  /** Only sealed bytes leave the device. */
  async sicherungZumDienst(
    wort: unknown,
    melden: Melden = () => {},
  ): Antwort<{ groesse: number; zahlen: Zahlen }> {
    if (typeof wort !== 'string' || wort.length < MIN_LAENGE) {
      return absage({ schluessel: 'Das Schlüsselwort braucht mindestens 8 Zeichen.' });
    }
    // Asked before the backup is made, so that nobody waits for the encryption only to learn that
    // there is no sign-in.
    if (!(await this.kontoEinstellung()).angemeldet) return absage({ allgemein: NICHT_ANGEMELDET });
    return versucht(this, async () => {
      melden('Die Sicherung wird erstellt und verschlüsselt …');
      const { bytes, groesse, zahlen } = await this.sicherungErzeugen({ schluessel: wort });
      // A backup of exactly the permitted size still goes through. The check stands before the
      // first request, so the service hears nothing of one that is too large.
      if (groesse > MAX_SICHERUNG_BYTES) {
        const [hier, erlaubt] = [groesse, MAX_SICHERUNG_BYTES].map(Hilfen.groesse);
        const allgemein = `Die Sicherung ist zu groß für den Dienst (${hier}, erlaubt sind ${erlaubt}).`;
        return absage({ allgemein });
      }
      await hochladen(this, bytes, melden);
      // Reached only once the service has confirmed the end of the upload. An upload that breaks
      // off leaves the instant of the last backup as it was.
      await this.sicherungEinstellen({ letzteSicherung: this.jetzt() });
      return { ok: true, groesse, zahlen };
    });
  },

  async sicherungVomDienstLaden(
    id: string,
    melden: Melden = () => {},
  ): Antwort<{ bytes: Uint8Array<ArrayBuffer>; erstelltAm: string }> {
    const liste = await this.sicherungListeVomDienst();
    if (!liste.ok) return liste;
    const gewaehlte = liste.sicherungen.find((sicherung) => sicherung.id === id);
    if (!gewaehlte) return absage({ allgemein: 'Diese Sicherung gibt es beim Dienst nicht mehr.' });
    return versucht(this, async () => {
      const bytes = await herunterladen(this, gewaehlte, melden);
      // The length is compared first, so that missing bytes are reported as incomplete and only a
      // full-length difference as damage.
      if (bytes.length !== gewaehlte.groesse) return absage({ allgemein: UNVOLLSTAENDIG });
      if ((await sha256(bytes)) !== gewaehlte.summe) return absage({ allgemein: BESCHAEDIGT });
      return { ok: true, bytes, erstelltAm: gewaehlte.erstelltAm };
    });
  },

  async sicherungVomDienstLoeschen(id: string): Antwort {
    return versucht(this, () => bestaetigt(this, '/sicherung/loeschen', { id }));
  },

  /** Empties the service. The records on this device stay, and count as never synchronised. */
  async abgleichLeeren(roh: Loeschauftrag): Antwort {
    const wort = loeschWort(roh.bestaetigung);
    if (!wort.ok) return absage({ bestaetigung: wort.fehler });
    return datenbestandErsetzen(() => dienstLeeren(this, roh));
  },

  /** What the service has stays there. */
  async allesHierLoeschen(): Promise<void> {
    await this.allesLoeschen(() => abgemeldet(this));
  },

  /** Without the service nothing on the device is deleted either. */
  async allesLoeschenMitDienst(roh: Loeschauftrag): Antwort {
    const wort = loeschWort(roh.bestaetigung);
    if (!wort.ok) return absage({ bestaetigung: wort.fehler });
    // Carries the service's answer out of the callback, which itself can only return true or
    // false. The caller thus learns why nothing was deleted.
    let geleert: Awaited<Antwort> = { ok: true };
    await this.allesLoeschen(async () => {
      geleert = await dienstLeeren(this, roh);
      // The sign-out has to come second, because the emptying is done for the account that is
      // signed in. After a refusal the device stays signed in.
      return geleert.ok && abgemeldet(this);
    });
    return geleert;
  },
});

type SicherungsdienstDaten = typeof sicherungsdienstDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SicherungsdienstDaten {}
}

/** The service would keep this device signed in for half a year. Without an answer it goes on all the same. */
function abgemeldet(tuer: Daten): Promise<true> {
  const fertig = () => true as const;
  // Success, failure and the timer all lead to `true`, so whoever waits for this is held up for 8
  // seconds at most and never refused.
  return Promise.race([
    dienstFrage(tuer, 'POST', '/konto/abmelden').then(fertig, fertig),
    new Promise<true>((weiter) => setTimeout(weiter, ABMELDEN_MS, true)),
  ]);
}

async function versucht<E>(
  tuer: Daten,
  aufgabe: () => Promise<E | Dienstabsage>,
): Promise<E | Dienstabsage> {
  try {
    return await aufgabe();
  } catch (fehler) {
    return dienstFehlerAus(tuer, fehler);
  }
}

/** A page in place of the service has deleted nothing. */
async function bestaetigt(tuer: Daten, pfad: string, body: unknown): Promise<{ ok: true }> {
  const antwort = await dienstRuf(tuer, 'POST', pfad, body);
  if (antwort.ok) return { ok: true };
  // The fields of the refusal are copied onto the error, so that `versucht` still finds them
  // there. For this reason it has to be called inside `versucht`.
  throw Object.assign(new Error(antwort.fehler), antwort);
}

async function dienstLeeren(tuer: Daten, { email }: Loeschauftrag): Antwort {
  const anderer = await andererGemeint(tuer, email);
  if (anderer) return anderer;
  return versucht(tuer, async () => {
    const antwort = await bestaetigt(tuer, '/abgleich/leeren', { bestaetigung: LOESCH_WORT });
    // From here on the local state is forgotten, and only after the confirmation. Done earlier, a
    // failed request would leave the device without its state while the service still had the
    // data.
    await tuer.rcSchreiben({ abgleich: null });
    await vergessen({ tuer, key: null, halt: new AbortController().signal });
    await konflikteVergessen(tuer);
    return antwort;
  });
}

async function hochladen(tuer: Daten, inhalt: Blob, melden: Melden): Promise<void> {
  const { id, teile, teilBytes } = await dienstFrage(tuer, 'POST', '/sicherung/anfangen', {
    groesse: inhalt.size,
    summe: await sha256(inhalt),
    app: `Drovalin ${VERSION}`,
  });
  const [anzahl, laenge] = [Number(teile), Number(teilBytes)];
  // Written with a negation because NaN fails every comparison: a missing number of parts or part
  // length ends here too, where a plain `<` would let it pass.
  if (typeof id !== 'string' || !(anzahl * laenge >= inhalt.size)) throw new Error(KEINE_ANTWORT);
  for (let nr = 0; nr < anzahl; nr++) {
    melden(`Hochladen: Teil ${nr + 1} von ${anzahl} …`);
    // With 2,500,000 bytes in 3 parts of 1,000,000, the last slice asks for 2,000,000 to 3,000,000
    // and gets the 500,000 that are left, since `slice` stops at the end.
    const teil = await inhalt.slice(nr * laenge, (nr + 1) * laenge).arrayBuffer();
    await bestaetigt(tuer, '/sicherung/teil', { id, nr, daten: zuBase64(new Uint8Array(teil)) });
  }
  await bestaetigt(tuer, '/sicherung/fertig', { id });
}

async function herunterladen(
  tuer: Daten,
  { id, teile }: Dienstsicherung,
  melden: Melden,
): Promise<Uint8Array<ArrayBuffer>> {
  const geholt: Uint8Array<ArrayBuffer>[] = [];
  // One part after the other, so that `geholt` has them in their order and the Blob joins them as
  // they were cut.
  for (let nr = 0; nr < teile; nr++) {
    melden(`Herunterladen: Teil ${nr + 1} von ${teile} …`);
    const pfad = `/sicherung/teil?id=${encodeURIComponent(id)}&nr=${nr}`;
    const { daten } = await dienstFrage(tuer, 'GET', pfad);
    if (typeof daten !== 'string') throw new Error(KEINE_ANTWORT);
    geholt.push(ausBase64(daten));
  }
  return new Uint8Array(await new Blob(geholt).arrayBuffer());
}

function gelesen(roh: Record<string, unknown>): Dienstsicherung {
  const { id, erstelltAm, groesse, app, teile, summe } = roh;
  const zeit = new Date(erstelltAm as string | number);
  return {
    id: nurText(id),
    erstelltAm: Number.isNaN(zeit.getTime()) ? '' : zeit.toISOString(),
    groesse: Number(groesse),
    app: nurText(app),
    teile: Number(teile),
    summe: nurText(summe),
  };
}
