// Signing in: with a code by e-mail, which this test service shows, or with a password.
import { randomUUID } from 'node:crypto';
import { alsText } from '../../src/kern/regeln/werte.ts';
import { EINSTELLUNG_PRUEFUNG } from '../../src/konto/regeln/abgleich.ts';
import * as Konto from '../../src/konto/regeln/konto.ts';
import { bremsePruefen, versuchMerken } from '../bremse.ts';
import { gleich, neuerCode, neuesZeichen, zeichenAbdruck } from '../geheimnisse.ts';
import {
  Absage,
  type Antwort,
  type FreierRuf,
  type Konto as Kontozeile,
  type Rufliste,
  text,
  type Umgebung,
} from '../ruf.ts';

const MINUTE = 60_000;
const CODE_MINUTEN = 10;
const CODE_VERSUCHE = 5;
/**
 * So many times an hour all together may ask for a code of one address, or try it or its password. Each
 * by himself may less often, so a stranger leaves the owner his turn.
 */
const VON_ALLEN = 30;
/** Beyond these the one that has been away the longest is signed out. */
const MAX_GERAETE = 100;
const ANMELDUNG_MS = 180 * 24 * 60 * MINUTE;
/** Noting every use would make each reading call a writing one. */
const VERLAENGERN_NACH_MS = 24 * 60 * MINUTE;
/** What is counted. All other calls ask for a code. */
const VERSUCHT = { '/konto/anmelden': 'passwort', '/konto/code-pruefen': 'pruefung' } as const;

interface Anmeldecode {
  readonly fingerabdruck: string;
  readonly passwort: string | null;
  readonly geraet: string | null;
  readonly laeuftAb: number;
}

export const anmeldung: Rufliste<FreierRuf, Promise<Antwort>> = {
  'POST /konto/registrieren': async (ruf) => {
    const { passwort } = geprueft(Konto.passwort(ruf.werte['passwort']), 'passwort');
    const abdruck = await ruf.geheim.passwortAbdruck(passwort);
    return ruf.db.inEinem(() => codeSchicken(ruf, abdruck));
  },

  'POST /konto/code-anfordern': async (ruf) => ruf.db.inEinem(() => codeSchicken(ruf, null)),

  'POST /konto/code-pruefen': async (ruf) => ruf.db.inEinem(() => codeEinloesen(ruf)),

  'POST /konto/anmelden': async (ruf) => {
    const { db, geheim, werte } = ruf;
    const email = emailAus(ruf);
    const abdruck = () =>
      db.eine<{ passwort: string }>('SELECT passwort FROM konten WHERE email = ?', email)?.passwort;
    const geltender = abdruck();
    const stimmt = await geheim.passwortStimmt(text(werte, 'passwort'), geltender);
    return db.inEinem(() => {
      // Another device may have taken it away meanwhile.
      if (!stimmt || abdruck() !== geltender) {
        throw new Absage(400, 'E-Mail-Adresse oder Passwort stimmen nicht.');
      }
      versucheVergessen(ruf, 'passwort', email);
      return anmelden(ruf, email, 'passwort');
    });
  },
};

function codeEinloesen(ruf: FreierRuf): Antwort {
  const { db, geheim, jetzt, werte } = ruf;
  const email = emailAus(ruf);
  const { code } = geprueft(Konto.code(werte['code']), 'code');
  const gesendet = db.eine<Anmeldecode>(
    'SELECT * FROM anmeldecodes WHERE email = ? AND laeuftAb > ?',
    email,
    jetzt(),
  );
  const abdruck = geheim.kurzAbdruck(`${email} ${code}`);
  if (
    !gesendet ||
    zuOftVersucht(ruf, email, gesendet) ||
    !gleich(gesendet.fingerabdruck, abdruck)
  ) {
    throw new Absage(400, 'Der Code stimmt nicht oder ist abgelaufen.', 'code');
  }
  db.tun('DELETE FROM anmeldecodes WHERE email = ?', email);
  versucheVergessen(ruf, 'pruefung', email);
  // Only a new account takes the password, which anybody may have typed, and only from this device.
  db.tun(
    `INSERT INTO konten (id, email, passwort, datenraum, epoche) VALUES (?, ?, ?, ?, ?)
       ON CONFLICT DO NOTHING`,
    randomUUID(),
    email,
    gesendet.geraet === werte['geraet'] ? gesendet.passwort : null,
    randomUUID(),
    randomUUID(),
  );
  return anmelden(ruf, email, 'code');
}

/**
 * Counts a try before it is judged, in a transaction of its own: a refusal undoes what its call has
 * written, and the count must outlast it.
 */
export function versuchZaehlen(
  ruf: Pick<FreierRuf, 'db' | 'jetzt' | 'werte' | 'woher'>,
  pfad: string,
): void {
  const { ok, ...rest } = Konto.email(ruf.werte['email']);
  const email = ok && 'email' in rest ? rest.email : '';
  const art = Object.hasOwn(VERSUCHT, pfad) ? VERSUCHT[pfad as keyof typeof VERSUCHT] : 'code';
  const { vonHier, vonAllen } = bremsen(ruf, art, email);
  bremsePruefen(ruf, vonHier);
  bremsePruefen(ruf, vonAllen, VON_ALLEN);
  for (const gezaehlt of [vonHier, vonAllen]) versuchMerken(ruf, gezaehlt);
}

function bremsen({ woher }: Pick<FreierRuf, 'woher'>, art: string, email: string) {
  const vonAllen = `${art} ${email}`;
  return { vonAllen, vonHier: `${vonAllen} ${woher}` };
}

function versucheVergessen(ruf: FreierRuf, art: string, email: string): void {
  const { vonHier, vonAllen } = bremsen(ruf, art, email);
  ruf.db.tun('DELETE FROM bremsen WHERE was IN (?, ?)', vonHier, vonAllen);
}

/** Since the code was sent, by who tries it: nobody uses up another's tries. */
function zuOftVersucht(ruf: FreierRuf, email: string, { laeuftAb }: Anmeldecode): boolean {
  const versuche = ruf.db.eine<{ n: number }>(
    'SELECT count(*) AS n FROM bremsen WHERE was = ? AND um >= ?',
    bremsen(ruf, 'pruefung', email).vonHier,
    laeuftAb - CODE_MINUTEN * MINUTE,
  );
  return (versuche?.n ?? 0) > CODE_VERSUCHE;
}

/** The account that a token belongs to. Each use keeps the sign-in alive for another half year. */
export function kontoZu({ db, jetzt }: Umgebung, zeichen: string) {
  const abdruck = zeichenAbdruck(zeichen);
  const gefunden = db.eine<{ laeuftAb: number }>(
    'SELECT laeuftAb FROM anmeldungen WHERE fingerabdruck = ? AND laeuftAb > ?',
    abdruck,
    jetzt(),
  );
  if (!gefunden) throw new Absage(401, 'Deine Anmeldung gilt nicht mehr. Bitte melde dich neu an.');
  const neuesEnde = jetzt() + ANMELDUNG_MS;
  if (neuesEnde - gefunden.laeuftAb > VERLAENGERN_NACH_MS) {
    db.tun('UPDATE anmeldungen SET laeuftAb = ? WHERE fingerabdruck = ?', neuesEnde, abdruck);
  }
  return db.eine<Kontozeile>(
    `SELECT konten.*, anmeldungen.kennung FROM anmeldungen JOIN konten ON konten.id = konto
     WHERE fingerabdruck = ?`,
    abdruck,
  ) as Kontozeile;
}

/** Answers alike whether or not the account exists. */
function codeSchicken(ruf: FreierRuf, passwort: string | null) {
  const { db, geheim, jetzt, werte } = ruf;
  const email = emailAus(ruf);
  const code = neuerCode();
  db.tun('DELETE FROM anmeldecodes WHERE laeuftAb <= ?', jetzt());
  db.tun(
    `INSERT OR REPLACE INTO anmeldecodes (email, fingerabdruck, passwort, geraet, laeuftAb)
     VALUES (?, ?, ?, ?, ?)`,
    email,
    geheim.kurzAbdruck(`${email} ${code}`),
    passwort,
    alsText(werte['geraet']) || null,
    jetzt() + CODE_MINUTEN * MINUTE,
  );
  return { gueltigMinuten: CODE_MINUTEN, entwicklungsCode: code };
}

function anmelden({ db, jetzt, werte }: FreierRuf, email: string, womit: 'code' | 'passwort') {
  const konto = db.eine<{ id: string; datenraum: string; passwort: string | null }>(
    'SELECT * FROM konten WHERE email = ?',
    email,
  );
  if (!konto) throw new Absage(400, 'Dieses Konto gibt es nicht.');
  const name = text(werte, 'geraet', Konto.GERAET_NAME_MAX);
  const [geraet] = /#[0-9a-f]{8}$/.exec(name) ?? [];
  // A device that signs in again is still one device.
  if (geraet) {
    db.tun('DELETE FROM anmeldungen WHERE konto = ? AND name LIKE ?', konto.id, `%${geraet}`);
  }
  db.tun('DELETE FROM anmeldungen WHERE laeuftAb <= ?', jetzt());
  const [token, kennung] = [neuesZeichen(), randomUUID()];
  db.tun(
    'INSERT INTO anmeldungen VALUES (?, ?, ?, ?, ?, ?)',
    zeichenAbdruck(token),
    konto.id,
    kennung,
    name,
    jetzt(),
    jetzt() + ANMELDUNG_MS,
  );
  if (womit === 'passwort') db.tun('INSERT INTO passwortanmeldungen VALUES (?)', kennung);
  const passwortGesetzt = konto.passwort !== null;
  db.tun(
    `DELETE FROM anmeldungen WHERE konto = ? AND fingerabdruck NOT IN
     (SELECT fingerabdruck FROM anmeldungen WHERE konto = ?
      ORDER BY laeuftAb DESC, rowid DESC LIMIT ?)`,
    ...[konto.id, konto.id, MAX_GERAETE],
  );
  const datenraum = { id: konto.datenraum, wort: hatSchluesselwort(db, konto.id) };
  return { token, email, datenraum, passwortGesetzt };
}

/** Whether another device seals what is private: the new one then asks for its keyword. */
function hatSchluesselwort(db: FreierRuf['db'], konto: string): boolean {
  const pruefung = db.eine(
    "SELECT 1 FROM saetze WHERE konto = ? AND tabelle = 'einstellungen' AND id = ? AND nutzlast IS NOT NULL",
    konto,
    EINSTELLUNG_PRUEFUNG,
  );
  return Boolean(pruefung);
}

function emailAus({ werte }: FreierRuf): string {
  return geprueft(Konto.email(werte['email']), 'email').email;
}

function geprueft<P extends { ok: boolean }>(pruefung: P, feld: string): Extract<P, { ok: true }> {
  if (pruefung.ok) return pruefung as Extract<P, { ok: true }>;
  throw new Absage(400, String(Reflect.get(pruefung, 'fehler')), feld);
}
