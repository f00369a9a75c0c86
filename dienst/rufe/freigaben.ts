import { randomUUID } from 'node:crypto';
import { giltNoch } from '../../src/freigaben/regeln/dienstliste.ts';
import { MAX_AUSNAHMEN, ZU_VIELE_AUSNAHMEN } from '../../src/freigaben/regeln/einladung.ts';
import * as Freigaben from '../../src/freigaben/regeln/freigaben.ts';
import { alsListe } from '../../src/kern/regeln/werte.ts';
import { Bestand } from '../bestand.ts';
import { bremsePruefen, Fehlversuch } from '../bremse.ts';
import { leihcode } from '../geheimnisse.ts';
import {
  ausgenommene,
  endeUm,
  type Freigabe,
  gegebene,
  status,
  statusOhneAbgabe,
  unbekannt,
  widerrufen,
} from '../leihe/freigabe.ts';
import { tageUm } from '../leihe/tage.ts';
import {
  Absage,
  ausMeldungen,
  Folge,
  type Ruf,
  type Rufliste,
  type Tafel,
  text,
  zuViel,
} from '../ruf.ts';
import { erledigen, jeweils, schrittweise } from '../runden.ts';
import { kontrollenVon } from './kontrollen.ts';

/** Of one invitation, for they are all read when it is taken. */
const MAX_FAHRZEUGE = 100;

type Angaben = Omit<Freigabe, 'id' | 'fahrzeugId' | 'ausnahmen' | 'widerrufenAm'>;

/** Vehicles that one account lends to another: invited by the owner, taken with a code. */
export const freigaben: Rufliste = {
  'GET /freigabe/liste': (ruf) => ({
    gegeben: alle(ruf, 'besitzer', ({ freigabe: f, papiere, name }) => ({
      ...{ id: f.id, vorgang: f.vorgang, fahrzeugId: f.fahrzeugId, name },
      ...{ email: f.email, gastName: f.gastName, planAb: f.planAb, ab: f.ab, bis: f.bis },
      ...{ status: status(ruf, f), papiere, ausnahmen: ausgenommene(f) },
    })),
    erhalten: alle(ruf, 'gast', ({ freigabe: f, papiere, name, von }) => ({
      ...{ id: f.id, fahrzeugId: f.fahrzeugId, name, von },
      ...{ planAb: f.planAb, ab: f.ab, bis: f.bis },
      ...{ status: status(ruf, f), rechte: f.rechte, papiere },
    })),
    kontrollen: kontrollenVon(ruf),
    verleih: { spalten: true, planung: true, mitnutzung: true },
  }),

  /** Adds a vehicle to an invitation, whether or not that has been taken yet. */
  'POST /freigabe/dazu': (ruf) => {
    const vorhanden = gegebene(ruf, text(ruf.werte, 'freigabe'));
    if (['widerrufen', 'abgelaufen'].includes(status(ruf, vorhanden))) {
      throw new Absage(400, 'Dieser Verleih ist schon zu Ende.');
    }
    const ausnahmen = alsListe(ruf.werte['ausnahmen']).map(String);
    // One that was dropped without a word would be shown.
    if (ausnahmen.length > MAX_AUSNAHMEN) throw new Absage(400, ZU_VIELE_AUSNAHMEN);
    const id = freigeben(ruf, vorhanden, text(ruf.werte, 'fahrzeugId'), ausnahmen);
    return { id, eingeloest: vorhanden.gast !== null };
  },

  'POST /freigabe/widerrufen': (ruf) => {
    const { db, konto, werte } = ruf;
    const freigabe = db.eine<Freigabe>(
      'SELECT * FROM freigaben WHERE id = ? AND ? IN (besitzer, gast)',
      text(werte, 'id'),
      konto.id,
    );
    if (!freigabe) throw unbekannt();
    widerrufen(ruf, freigabe.id);
    return {};
  },
};

/** What concerns many vehicles at once is read bit by bit, and then written at one go. */
export const einladungen: Rufliste<Ruf, Promise<Tafel>> = {
  /** One share for each vehicle, and one code for all of them. */
  'POST /freigabe/einladen': async (ruf) => {
    const { db, konto, geheim, jetzt, werte } = ruf;
    const [heute] = tageUm(jetzt());
    const geprueft = Freigaben.einladung(werte, heute);
    if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
    const { fahrzeugId, fahrzeugIds, ausnahmen, planAb, gastName, ...w } = geprueft.werte;
    if (w['email'] === konto.email) {
      throw new Absage(400, 'Das ist deine eigene E-Mail-Adresse.', 'email');
    }
    const code = leihcode(Freigaben.EINLADUNG_CODE);
    const angaben: Angaben = {
      vorgang: randomUUID(),
      code: geheim.kurzAbdruck(`einladung ${code}`),
      besitzer: konto.id,
      email: String(w['email']),
      gast: null,
      gastName: gastName ? String(gastName) : null,
      planAb: planAb ? String(planAb) : null,
      ab: String(w['ab']),
      bis: String(w['bis']),
      rechte: w['rechte'] === 'mitnutzen' ? 'mitnutzen' : 'lesen',
      fixAnteil: w['fixAnteil'] ? 1 : 0,
    };
    const alleIds = (fahrzeugIds ?? [fahrzeugId]) as string[];
    const verleihbare = new Map<string, number>();
    const pruefen = jeweils(alleIds, (id) => verleihbare.set(id, verleihbar(ruf, id)));
    await erledigen(ruf.wer, pruefen);
    const ids = db.inEinem(() =>
      alleIds.map((id) =>
        freigeben(ruf, angaben, id, (ausnahmen ?? []) as string[], verleihbare.get(id)),
      ),
    );
    const { ab, bis } = angaben;
    return { id: ids[0], ab, bis, codeGesendet: false, entwicklungsCode: code };
  },

  /** A second time, from another device or after a lost answer, it says the same again. */
  'POST /freigabe/annehmen': async (ruf) => {
    const { db, konto, geheim, werte } = ruf;
    const bremse = `einladung ${konto.id}`;
    bremsePruefen(ruf, bremse);
    const geprueft = Freigaben.codeEinladung(werte['code']);
    if (!geprueft.ok) throw new Absage(400, geprueft.fehler, 'code');
    const code = geheim.kurzAbdruck(`einladung ${geprueft.code}`);
    const offen = 'code = ? AND email = ? AND (gast IS NULL OR gast = ?) AND widerrufenAm IS NULL';
    const wo = [code, konto.email, konto.id] as const;
    const gefunden = db.alle<Freigabe>(`SELECT * FROM freigaben WHERE ${offen}`, ...wo);
    const falsch = new Fehlversuch(bremse, 400, 'Dieser Code gilt nicht für dein Konto.', 'code');
    // At once, or many could be tried before the first one counts.
    if (gefunden.length === 0) throw falsch;
    const geltende: string[] = [];
    const pruefen = jeweils(gefunden, (f) => {
      if (status(ruf, f) !== 'abgelaufen') geltende.push(f.id);
    });
    await erledigen(ruf.wer, pruefen);
    const sql = `UPDATE freigaben SET gast = ? WHERE id = ? AND ${offen}`;
    const [id] = db.inEinem(() => geltende.filter((eine) => db.tun(sql, konto.id, eine, ...wo)));
    if (!id) throw falsch;
    return { id };
  },
};

/**
 * Takes the place of earlier shares of the vehicle to the same address in these days. Who had taken one
 * needs no new code, and what has begun goes on under its name: a longer trip must interrupt neither
 * the one that runs nor what the borrower still sends of it.
 */
function freigeben(
  ruf: Ruf,
  angaben: Angaben,
  fahrzeugId: string,
  ausnahmen: readonly string[],
  geprueft?: number,
): string {
  const { db, konto } = ruf;
  for (const id of ausnahmen) text({ ausnahmen: id }, 'ausnahmen');
  const schon = db.eine<{ n: number }>(
    'SELECT count(*) AS n FROM freigaben WHERE code = ?',
    angaben.code,
  );
  if ((schon?.n ?? 0) >= MAX_FAHRZEUGE) throw zuViel();
  const fassung = new Bestand(db, konto.id).fassung('fahrzeuge', fahrzeugId);
  if (!fassung || fassung !== geprueft) verleihbar(ruf, fahrzeugId);
  const { ab, bis, email, rechte } = angaben;
  const fruehere = db
    .alle<Freigabe>(
      `SELECT * FROM freigaben WHERE besitzer = ? AND fahrzeugId = ? AND ab <= ? AND bis >= ?
       AND widerrufenAm IS NULL`,
      ...[konto.id, fahrzeugId, bis, ab],
    )
    .map((freigabe) => ({ ...freigabe, status: statusOhneAbgabe(ruf, freigabe) }));
  const lage = { ab, bis, email, aktivitaeten: [], fristen: [], freigaben: fruehere };
  const [belegt] = Freigaben.verleihHinweise(lage).liste;
  if (belegt) throw new Absage(400, belegt.text, 'ab');
  const ersetzte = fruehere.filter((f) => f.email === email && giltNoch(f));
  const begonnen = ersetzte.find((f) => ['planung', 'aktiv'].includes(f.status));
  // With other rights it is another one: what he entered as a mere reader stays his own.
  const id = begonnen?.rechte === rechte ? begonnen.id : randomUUID();
  for (const ersetzt of ersetzte) if (ersetzt.id !== id) widerrufen(ruf, ersetzt.id);
  const gast = angaben.gast ?? ersetzte.find((f) => f.gast)?.gast ?? null;
  db.tun(
    `INSERT INTO freigaben (id, vorgang, code, besitzer, fahrzeugId, email, gast, gastName, planAb,
     ab, bis, rechte, ausnahmen, fixAnteil) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
     ON CONFLICT (id) DO UPDATE SET vorgang = excluded.vorgang, code = excluded.code,
     gastName = excluded.gastName, planAb = excluded.planAb, ab = excluded.ab, bis = excluded.bis,
     ausnahmen = excluded.ausnahmen, fixAnteil = excluded.fixAnteil`,
    ...[id, angaben.vorgang, angaben.code, konto.id, fahrzeugId, email, gast, angaben.gastName],
    begonnen ? begonnen.planAb : angaben.planAb,
    begonnen?.status === 'aktiv' ? begonnen.ab : ab,
    ...[bis, rechte, JSON.stringify(ausnahmen), angaben.fixAnteil],
  );
  return id;
}

/** Gives the number of the change with which it may be lent. */
function verleihbar({ db, konto }: Ruf, fahrzeugId: string): number {
  const bestand = new Bestand(db, konto.id);
  const fassung = bestand.fassung('fahrzeuge', fahrzeugId);
  const vergeben = ['geliehen', 'abgabe'].some((feld) =>
    bestand.sagt('fahrzeuge', fahrzeugId, feld),
  );
  if (fassung !== undefined && !vergeben) return fassung;
  throw new Absage(
    400,
    'Dieses Fahrzeug liegt noch nicht beim Dienst. Bitte zuerst abgleichen.',
    'fahrzeugId',
  );
}

interface Eintrag {
  readonly freigabe: Freigabe;
  readonly von: string;
  /** Of the vehicle. */
  readonly name: string;
  readonly papiere: Tafel | null;
}

/** The shares in which the caller has this part, the latest first. */
function alle(ruf: Ruf, als: 'besitzer' | 'gast', gezeigt: (eintrag: Eintrag) => Tafel): Folge {
  const sql = `SELECT id FROM freigaben WHERE ${als} = ? ORDER BY rowid DESC`;
  return new Folge(
    schrittweise(ruf.db.alle<{ id: string }>(sql, ruf.konto.id), function* ({ id }) {
      const eintrag = yield* eintragZu(ruf, id, als);
      return eintrag && gezeigt(eintrag);
    }),
  );
}

function* eintragZu(
  { db }: Ruf,
  id: string,
  als: 'besitzer' | 'gast',
): Generator<null, Eintrag | null> {
  const zeile = db.eine<
    Freigabe & { von: string; anzahl: number | null; vollstaendig: number; am: number }
  >(
    `SELECT freigaben.*, konten.email AS von, anzahl, vollstaendig, am
     FROM freigaben JOIN konten ON konten.id = besitzer
     LEFT JOIN leihpapiere ON leihpapiere.freigabe = freigaben.id WHERE freigaben.id = ?`,
    id,
  );
  if (!zeile) return null;
  const { anzahl, vollstaendig, am, von, ...freigabe } = zeile;
  const bis = als === 'gast' ? endeUm(freigabe) : undefined;
  const name = yield* new Bestand(db, freigabe.besitzer).fahrzeugname(freigabe.fahrzeugId, bis);
  return { freigabe, von, name, papiere: papierstand(anzahl, vollstaendig, am) };
}

function papierstand(anzahl: number | null, vollstaendig: number, am: number): Tafel | null {
  if (anzahl === null) return null;
  return { anzahl, vollstaendig: vollstaendig === 1, am: new Date(am).toISOString() };
}
