import { alsText, istTafel } from '../../src/kern/regeln/werte.ts';
import * as Abgleich from '../../src/konto/regeln/abgleich.ts';
import { satzSchreiben } from '../bestand.ts';
import {
  Absage,
  fehlt,
  liste,
  type Ruf,
  type Rufliste,
  type Tafel,
  text,
  zahl,
  zuViel,
} from '../ruf.ts';

/** One page holds about as much as one packet. */
const SEITE = 400;

interface Satz {
  readonly tabelle: string;
  readonly id: string;
  readonly seq: number;
  readonly nutzlast: string | null;
}

/** The records that the devices of an account exchange, each with the number of its latest change. */
export const saetze: Rufliste = {
  'GET /abgleich/stand': ({ konto: { epoche, seq } }) => ({ epoche, seq }),

  'POST /abgleich/senden': (ruf) => {
    epochePruefen(ruf, ruf.werte['epoche']);
    const gesendet = liste(ruf.werte, 'eintraege', Abgleich.SENDE_PAKET);
    const laenge = gesendet.reduce((summe, { nutzlast }) => summe + alsText(nutzlast).length, 0);
    if (laenge > Abgleich.MAX_PAKET_BYTES) throw zuViel();
    const eintraege = gesendet.map(geprueft);
    const angenommen: Tafel[] = [];
    const konflikte: Tafel[] = [];
    for (const { tabelle, id, basis, nutzlast } of eintraege) {
      const vorhanden = satz(ruf, tabelle, id);
      if (vorhanden && vorhanden.seq !== basis) {
        konflikte.push(gezeigt(vorhanden));
        continue;
      }
      const seq = satzSchreiben(ruf.db, ruf.konto.id, tabelle, id, nutzlast);
      angenommen.push({ tabelle, id, seq });
    }
    return { angenommen, konflikte };
  },

  'GET /abgleich/aenderungen': (ruf) => {
    const { konto, suche } = ruf;
    epochePruefen(ruf, suche.get('epoche'));
    const seit = Number(suche.get('seit') ?? 0);
    if (!Number.isSafeInteger(seit)) throw fehlt('seit');
    const seite = seiteNach(ruf, seit);
    // The latest change of an account always has its highest number.
    const bis = seite.at(-1)?.seq ?? Math.max(seit, konto.seq);
    return { eintraege: seite.map(gezeigt), weiter: bis < konto.seq, bis, seq: konto.seq };
  },
};

/**
 * Ends a run that began before another device cleared the records: it would fill them up again, and take
 * them for complete. Older versions of the application don't say when they began.
 */
export function epochePruefen({ konto }: Ruf, gemeinte: unknown): void {
  if (!gemeinte || gemeinte === konto.epoche) return;
  throw new Absage(
    400,
    'Die Daten beim Dienst wurden inzwischen gelöscht. Bitte im Konto noch einmal auf „Jetzt abgleichen“ tippen.',
    'epoche',
  );
}

/** Refuses what no device of ours sends: it would reach all the others. */
function geprueft(eintrag: Tafel) {
  const [tabelle, id] = [text(eintrag, 'tabelle'), text(eintrag, 'id')];
  const basis = zahl({ basis: eintrag['basis'] ?? 0 }, 'basis');
  if (!Abgleich.istAbgleichstabelle(tabelle)) throw fehlt('tabelle');
  if (eintrag['geloescht'] === true) return { tabelle, id, basis, nutzlast: null };
  const nutzlast = text(eintrag, 'nutzlast', Abgleich.MAX_NUTZLAST);
  const inhalt = gelesen(nutzlast);
  if (!istTafel(inhalt) || inhalt['id'] !== id) throw fehlt('nutzlast');
  if (zeigtPrivates(inhalt)) {
    throw new Absage(
      400,
      'Ein Satz enthält private Angaben im Klartext. Er wurde nicht angenommen.',
    );
  }
  return { tabelle, id, basis, nutzlast };
}

function zeigtPrivates(wert: unknown): boolean {
  if (typeof wert !== 'object' || wert === null) return false;
  return Object.entries(wert).some(
    ([name, inhalt]) =>
      (!Array.isArray(wert) && Abgleich.LOKALE_SCHLUESSEL.includes(name)) || zeigtPrivates(inhalt),
  );
}

function satz({ db, konto }: Ruf, tabelle: string, id: string): Satz | undefined {
  return db.eine<Satz>(
    'SELECT * FROM saetze WHERE konto = ? AND tabelle = ? AND id = ?',
    konto.id,
    tabelle,
    id,
  );
}

function gezeigt({ tabelle, id, seq, nutzlast }: Satz): Tafel {
  return { tabelle, id, seq, ...(nutzlast === null ? { geloescht: true } : { nutzlast }) };
}

/** About as much text as one packet may have, and no record is read for nothing. */
function seiteNach({ db, konto }: Ruf, seit: number): readonly Satz[] {
  const sql = 'SELECT * FROM saetze WHERE konto = ? AND seq > ? ORDER BY seq LIMIT 1';
  const seite: Satz[] = [];
  let laenge = 0;
  while (seite.length < SEITE && laenge < Abgleich.MAX_PAKET_BYTES) {
    const naechster = db.eine<Satz>(sql, konto.id, seite.at(-1)?.seq ?? seit);
    if (!naechster) break;
    seite.push(naechster);
    laenge += naechster.nutzlast?.length ?? 0;
  }
  return seite;
}

function gelesen(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}
