/*
 * Answers which role the asking account has, and lets admins keep the table of roles. Roles hang
 * on the e-mail address and not on the account's id, so one can be entered for an address by
 * itself. Each call reads the caller's role from the table afresh, so a change counts from the
 * next call on.
 */
import * as Konto from '../../src/konto/regeln/konto.ts';
import { Absage, type Ruf, type Rufliste } from '../ruf.ts';

const MAX_NAME = 80;

/** Who may see the developer area. Only admins change it. */
export const rollen: Rufliste = {
  'GET /konto/stufe': (ruf) => ({ rolle: rolleVon(ruf) }),

  'GET /rolle/liste': (ruf) => {
    // Either role will do here; setting and removing ask for admin.
    if (!rolleVon(ruf)) throw new Absage(403, 'Diese Liste sehen nur Admins und Entwickler.');
    return { rollen: ruf.db.alle('SELECT email, name, funktion FROM rollen ORDER BY name') };
  },

  'POST /rolle/setzen': (ruf) => {
    nurAdmin(ruf);
    const { db, werte } = ruf;
    const email = Konto.email(werte['email']);
    if (!email.ok) throw new Absage(400, email.fehler, 'email');
    const name = String(werte['name'] ?? '').trim();
    // Measured after trimming, so a name of blanks counts as empty.
    if (!name || name.length > MAX_NAME) {
      throw new Absage(400, 'Bitte einen Namen eintragen (höchstens 80 Zeichen).', 'name');
    }
    const funktion = werte['funktion'];
    if (funktion !== 'admin' && funktion !== 'entwickler') {
      throw new Absage(400, 'Bitte eine Funktion wählen.', 'funktion');
    }
    // The row is replaced as a whole, so this could take the role from the only admin. Entering
    // him as admin again, say with another name, passes.
    if (funktion !== 'admin') nichtDerLetzteAdmin(ruf, email.email, 'funktion');
    db.tun('INSERT OR REPLACE INTO rollen VALUES (?, ?, ?)', email.email, name, funktion);
    return {};
  },

  'POST /rolle/entfernen': (ruf) => {
    nurAdmin(ruf);
    const email = Konto.email(ruf.werte['email']);
    if (!email.ok) throw new Absage(400, email.fehler, 'email');
    nichtDerLetzteAdmin(ruf, email.email, 'email');
    // Nothing deleted means that the address had no row.
    if (!ruf.db.tun('DELETE FROM rollen WHERE email = ?', email.email)) {
      throw new Absage(400, 'Diese E-Mail-Adresse steht nicht in der Tabelle.', 'email');
    }
    return {};
  },
};

function nurAdmin(ruf: Ruf): void {
  if (rolleVon(ruf) !== 'admin') throw new Absage(403, 'Das dürfen nur Admins.');
}

/** Nobody could make another one. */
function nichtDerLetzteAdmin({ db }: Ruf, email: string, feld: string): void {
  const admins = db.alle<{ email: string }>("SELECT email FROM rollen WHERE funktion = 'admin'");
  // Refuses only if exactly one admin is left and it is this address. With two, either may go; a
  // developer may go at any time.
  if (admins.length !== 1 || admins[0]?.email !== email) return;
  throw new Absage(400, 'Das ist der einzige Admin. Trage zuerst einen weiteren ein.', feld);
}

function rolleVon({ db, konto }: Ruf): string | null {
  const zeile = db.eine<{ funktion: string }>(
    'SELECT funktion FROM rollen WHERE email = ?',
    konto.email,
  );
  // Null stands for an account without a role.
  return zeile?.funktion ?? null;
}
