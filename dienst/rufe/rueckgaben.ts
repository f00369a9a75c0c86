import * as Freigaben from '../../src/freigaben/regeln/freigaben.ts';
import { neueId } from '../../src/kern/regeln/kennung.ts';
import { kanonisch } from '../../src/konto/regeln/abgleich.ts';
import { Bestand } from '../bestand.ts';
import { type Annahme, NochNichtDa, vomFahrzeug } from '../leihe/annahme.ts';
import { annehmen } from '../leihe/arten.ts';
import { type Erledigt, einmal, kamDurch, kamVomGast, type Ziel } from '../leihe/eintraege.ts';
import {
  ausDerLeiheSein,
  type Freigabe,
  istAusDerLeihe,
  nachzureichende,
  nutzbare,
} from '../leihe/freigabe.ts';
import { ablesungAnnehmen } from '../leihe/staende.ts';
import { tageUm } from '../leihe/tage.ts';
import {
  Absage,
  type Antwort,
  ausMeldungen,
  fehlt,
  liste,
  type Ruf,
  type Rufliste,
  type Tafel,
  text,
} from '../ruf.ts';
import { anDerReihe } from '../runden.ts';

/** Typed again within this time, it was the answer that got lost. */
const WIEDERHOLUNG = 600_000;
/** Texts of the owner that one entry may have read: several times what a vehicle has after ten years. */
const HOECHSTENS = 50_000_000;
const JE_PAKET = 20;
const JE_PAKET_STAENDE = 100;

/** What a borrower enters in the owner's vehicle, at once or when he is back in the network. */
export const rueckgaben: Rufliste<Ruf, Promise<Antwort>> = {
  'POST /geteilt/erfassen': async (ruf) =>
    ruf.db.inEinem(() => {
      const { werte } = ruf;
      const freigabe = nutzbare(ruf, text(werte, 'freigabe'));
      const a = annahme(ruf, freigabe);
      const geprueft = Freigaben.erfassung(String(werte['art']), werte, a.jetzt.slice(0, 10));
      if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
      return einmal(ruf, freigabe, schluesselFuer(ruf, freigabe, geprueft.werte), () => {
        const ziel = erfassen(a, geprueft.werte);
        return { ziel, antwort: { id: ziel.id, mail: false } };
      });
    }),

  'POST /geteilt/zurueck': async (ruf) => {
    const eintraege = liste(ruf.werte, 'eintraege', JE_PAKET);
    const ergebnisse = await jeden(ruf, eintraege, 'schluessel', '', (a, freigabe, eintrag) => {
      // A deletion has no time, for its record is gone: after the end nobody takes anything back.
      const um = eintrag['typ'] === 'loeschen' ? a.jetzt : gemachtAm(eintrag);
      ausDerLeiheSein(ruf, freigabe, um);
      return { ziel: annehmen(a, eintrag) };
    });
    return { ergebnisse };
  },

  'POST /geteilt/staende': async (ruf) => {
    const ablesungen = liste(ruf.werte, 'staende', JE_PAKET_STAENDE);
    const staende = await jeden(ruf, ablesungen, 'id', 'stand ', (a, freigabe, stand) => {
      // Who comes home late stops the engine after the end, and the owner's next service depends on
      // its hours.
      const { start, startTag } = stand;
      if (!start || !istAusDerLeihe(ruf, freigabe, start, startTag)) {
        // Older versions of the application send only the day.
        const um = stand['erstelltAm'] ?? `${stand['datum']}T12:00Z`;
        ausDerLeiheSein(ruf, freigabe, um, stand['tag']);
      }
      return ablesungAnnehmen(a, stand);
    });
    return { staende };
  },
};

/** Takes each entry in a round and a transaction of its own; `name` is the field by which it is known. */
async function jeden(
  ruf: Ruf,
  eintraege: readonly Tafel[],
  name: string,
  vorsatz: string,
  arbeit: (a: Annahme, freigabe: Freigabe, eintrag: Tafel) => Erledigt,
): Promise<Tafel[]> {
  const freigabe = nachzureichende(ruf, text(ruf.werte, 'freigabe'));
  annahme(ruf, freigabe);
  const benannte = eintraege.map((eintrag) => [text(eintrag, name), eintrag] as const);
  const antworten: Tafel[] = [];
  for (const [schluessel, eintrag] of benannte) {
    await anDerReihe(ruf.wer);
    const antwort = ruf.db.inEinem(() => {
      const a = annahme(ruf, freigabe);
      return angenommen(() =>
        einmal(ruf, freigabe, vorsatz + schluessel, () => arbeit(a, freigabe, eintrag)),
      );
    });
    if (antwort) antworten.push({ [name]: schluessel, ...antwort });
  }
  return antworten;
}

/** A case or a cost says when it began; when it was changed stands beside it. */
function gemachtAm({ geaendertAm, erstelltAm }: Tafel): unknown {
  return geaendertAm ?? erstelltAm;
}

/** What is refused among others is said for itself. What gets no answer is sent again. */
function angenommen(arbeit: () => Tafel): (Tafel & { readonly ok: boolean }) | null {
  try {
    return { ...arbeit(), ok: true };
  } catch (fehler) {
    if (fehler instanceof NochNichtDa) return null;
    if (fehler instanceof Absage) return { ok: false, grund: fehler.message };
    throw fehler;
  }
}

/**
 * The page names each entry that it sends. Older versions don't: then the same one within minutes is the
 * one whose answer was lost.
 */
function schluesselFuer({ db, jetzt, werte: { kennung } }: Ruf, { id }: Freigabe, werte: Tafel) {
  if (typeof kennung === 'string' && kennung) return `erfasst ${kennung.slice(0, 100)}`;
  const inhalt = `erfasst ${kanonisch(werte)} `;
  const eben = db.eine<{ schluessel: string }>(
    `SELECT schluessel FROM leiheintraege
     WHERE freigabe = ? AND substr(schluessel, 1, ?) = ? AND um > ?`,
    ...[id, inhalt.length, inhalt, jetzt() - WIEDERHOLUNG],
  );
  return eben?.schluessel ?? inhalt + jetzt();
}

function erfassen(a: Annahme, { art, ...werte }: Tafel): Ziel {
  if (art === 'kilometer') {
    const zaehler = vomFahrzeug(a, 'zaehler', text(werte, 'zaehlerId'));
    if (zaehler['art'] !== 'strecke') throw fehlt('zaehlerId');
    return ablesungAnnehmen(a, { ...werte, id: neueId('zs') }).ziel;
  }
  const neu = { versionId: neueId('vl'), erstelltAm: a.jetzt };
  if (art === 'kosten') {
    return annehmen(a, { typ: 'kosten', id: neueId('ko'), ...neu, werte });
  }
  const stoerung = { ...werte, art, status: 'offen', gemeldetAm: a.jetzt.slice(0, 10) };
  return annehmen(a, { typ: 'vorgang', id: neueId('vg'), ...neu, werte: stoerung });
}

function annahme({ db, jetzt }: Ruf, freigabe: Freigabe): Annahme {
  const { fahrzeugId } = freigabe;
  const bestand = new Bestand(db, freigabe.besitzer, HOECHSTENS);
  // An older backup of the owner may lack it for a while: till then the borrower's entries wait.
  if (!bestand.fassung('fahrzeuge', fahrzeugId)) {
    throw new Absage(403, 'Dieses Fahrzeug wird nicht mehr geteilt.');
  }
  const [, heute] = tageUm(jetzt());
  return {
    bestand,
    fahrzeugId,
    gast: { name: freigabe.gastName ?? freigabe.email },
    jetzt: new Date(jetzt()).toISOString(),
    heute,
    kamDurch: (ziel) => kamDurch(db, freigabe, ziel),
    kamVomGast: (ziel) => kamVomGast(db, freigabe, ziel),
  };
}
