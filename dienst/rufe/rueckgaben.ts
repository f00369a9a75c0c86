import * as Freigaben from '../../src/freigaben/regeln/freigaben.ts';
import { neueId } from '../../src/kern/regeln/kennung.ts';
import { kanonisch } from '../../src/konto/regeln/abgleich.ts';
import { Bestand } from '../bestand.ts';
import { type Annahme, NochNichtDa, vomFahrzeug } from '../leihe/annahme.ts';
import { annehmen } from '../leihe/arten.ts';
import { einmal, kamDurch, kamVomGast, type Ziel } from '../leihe/eintraege.ts';
import { ausDerLeiheSein, type Freigabe, nachzureichende, nutzbare } from '../leihe/freigabe.ts';
import { ablesungAnnehmen } from '../leihe/staende.ts';
import { tageUm } from '../leihe/tage.ts';
import {
  Absage,
  ausMeldungen,
  fehlt,
  liste,
  type Ruf,
  type Rufliste,
  type Tafel,
  text,
} from '../ruf.ts';

/** Typed again within this time, it was the answer that got lost. */
const WIEDERHOLUNG = 600_000;
const JE_PAKET = 20;
const JE_PAKET_STAENDE = 100;

/** What a borrower enters in the owner's vehicle, at once or when he is back in the network. */
export const rueckgaben: Rufliste = {
  'POST /geteilt/erfassen': (ruf) => {
    const { werte } = ruf;
    const freigabe = nutzbare(ruf, text(werte, 'freigabe'));
    const a = annahme(ruf, freigabe);
    const geprueft = Freigaben.erfassung(String(werte['art']), werte, a.jetzt.slice(0, 10));
    if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
    return einmal(ruf, freigabe, schluesselFuer(ruf, freigabe, geprueft.werte), () => {
      const ziel = erfassen(a, geprueft.werte);
      return { ziel, antwort: { id: ziel.id, mail: false } };
    });
  },

  'POST /geteilt/zurueck': (ruf) => {
    const freigabe = nachzureichende(ruf, text(ruf.werte, 'freigabe'));
    const a = annahme(ruf, freigabe);
    const ergebnisse = liste(ruf.werte, 'eintraege', JE_PAKET).flatMap((eintrag) => {
      const schluessel = text(eintrag, 'schluessel');
      const antwort = angenommen(() =>
        einmal(ruf, freigabe, schluessel, () => {
          // A deletion has no time, for its record is gone: after the end nobody takes anything back.
          const um = eintrag['typ'] === 'loeschen' ? a.jetzt : gemachtAm(eintrag);
          ausDerLeiheSein(ruf, freigabe, um);
          return { ziel: annehmen(a, eintrag) };
        }),
      );
      return antwort ? { schluessel, ...antwort } : [];
    });
    return { ergebnisse };
  },

  'POST /geteilt/staende': (ruf) => {
    const freigabe = nachzureichende(ruf, text(ruf.werte, 'freigabe'));
    const a = annahme(ruf, freigabe);
    const staende = liste(ruf.werte, 'staende', JE_PAKET_STAENDE).flatMap((stand) => {
      const id = text(stand, 'id');
      const antwort = angenommen(() =>
        einmal(ruf, freigabe, `stand ${id}`, () => {
          // Older versions of the application send only the day.
          ausDerLeiheSein(ruf, freigabe, stand['erstelltAm'] ?? `${stand['datum']}T12:00Z`);
          return ablesungAnnehmen(a, stand);
        }),
      );
      return antwort ? { id, ...antwort } : [];
    });
    return { staende };
  },
};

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
  const bestand = new Bestand(db, freigabe.besitzer);
  // An older backup of the owner may lack it for a while: till then the borrower's entries wait.
  if (!bestand.holen('fahrzeuge', fahrzeugId)) {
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
