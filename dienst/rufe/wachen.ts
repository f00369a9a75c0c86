import { fehlt, type Ruf, type Rufliste, type Tafel, text, zahl } from '../ruf.ts';

/** A sealed position with the track of twelve hours. */
const MAX_BLOCK = 200_000;
/** More vehicles than anybody has under watch. */
const GELISTETE = 20;
/** This service notifies nobody: the other devices ask by themselves. */
const NIEMAND = { push: 0, mail: false };

/** Watches at anchor and at the site: their alarms, where the vehicle is, and their ends from afar. */
export const wachen: Rufliste = {
  'POST /alarm/senden': ({ werte }) => {
    text(werte, 'geraet');
    if (werte['test'] !== true) text(werte, 'art');
    return { ...NIEMAND, fehler: 0, grund: [] };
  },

  'POST /wache/lebt': (ruf) => ({
    beendet: ausDerFerneBeendet(ruf, text(ruf.werte, 'geraet'), zahl(ruf.werte, 'seit')),
  }),

  'POST /wache/meldung': ({ werte }) => {
    text(werte, 'geraet');
    text(werte, 'art');
    return NIEMAND;
  },

  /**
   * Nobody waits for life signs here. But a device that has signed out can't end its alarm any more:
   * from before this moment only one that still sends positions is listed.
   */
  'POST /wache/ab': ({ db, konto, werte }) => {
    db.tun(
      'UPDATE wachalarme SET daten = NULL WHERE konto = ? AND geraet = ? AND alarmAm <= ?',
      konto.id,
      text(werte, 'geraet'),
      zahl(werte, 'seit'),
    );
    return {};
  },

  'POST /wache/position': (ruf) => {
    const { db, konto, werte, jetzt } = ruf;
    const [geraet, alarmAm] = alarm(werte);
    db.tun(
      `INSERT INTO wachalarme (konto, geraet, alarmAm, am, daten) VALUES (?, ?, ?, ?, ?)
       ON CONFLICT DO UPDATE SET am = excluded.am, daten = excluded.daten`,
      konto.id,
      geraet,
      alarmAm,
      jetzt(),
      text(werte, 'daten', MAX_BLOCK),
    );
    const stand = db.eine<{ beendet: number }>(
      'SELECT beendet FROM wachalarme WHERE konto = ? AND geraet = ? AND alarmAm = ?',
      konto.id,
      geraet,
      alarmAm,
    );
    return { beendet: stand?.beendet === 1 };
  },

  'GET /wache/lage': ({ db, konto, jetzt }) => ({
    lagen: db.alle(
      `SELECT geraet, alarmAm, am, daten FROM wachalarme
       WHERE konto = ? AND beendet = 0 AND daten IS NOT NULL ORDER BY am DESC LIMIT ?`,
      konto.id,
      GELISTETE,
    ),
    jetzt: jetzt(),
  }),

  'POST /wache/fernende': (ruf) => {
    const { db, konto, werte } = ruf;
    const geraet = text(werte, 'geraet');
    if (werte['seit'] !== undefined) {
      db.tun(
        'INSERT OR IGNORE INTO fernenden VALUES (?, ?, ?)',
        konto.id,
        geraet,
        zahl(werte, 'seit'),
      );
    }
    if (werte['alarmAm'] !== undefined) alarmBeenden(ruf);
    return NIEMAND;
  },

  'POST /wache/beenden': (ruf) => {
    alarmBeenden(ruf);
    return {};
  },

  'GET /push/schluessel': () => ({ fcm: false, vapid: '' }),

  'POST /push/anmelden': ({ db, konto, werte }) => {
    const art = text(werte, 'art');
    if (art !== 'fcm' && art !== 'web') throw fehlt('art');
    db.tun(
      'INSERT OR REPLACE INTO nachrichtenziele VALUES (?, ?, ?, ?)',
      text(werte, 'ziel', 2000),
      konto.id,
      text(werte, 'geraet'),
      art,
    );
    return {};
  },
};

/** Kept even before its first position: the alarm's own device learns of it with that one. */
function alarmBeenden({ db, konto, werte, jetzt }: Ruf): void {
  db.tun(
    `INSERT INTO wachalarme (konto, geraet, alarmAm, am, beendet) VALUES (?, ?, ?, ?, 1)
     ON CONFLICT DO UPDATE SET beendet = 1`,
    konto.id,
    ...alarm(werte),
    jetzt(),
  );
}

function alarm(werte: Tafel): [geraet: string, alarmAm: number] {
  return [text(werte, 'geraet'), zahl(werte, 'alarmAm')];
}

function ausDerFerneBeendet({ db, konto }: Ruf, geraet: string, seit: number): boolean {
  return !!db.eine(
    'SELECT 1 FROM fernenden WHERE konto = ? AND geraet = ? AND seit = ?',
    konto.id,
    geraet,
    seit,
  );
}
