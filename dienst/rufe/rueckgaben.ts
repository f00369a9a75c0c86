import * as Freigaben from '../../src/freigaben/regeln/freigaben.ts';
import { neueId } from '../../src/kern/regeln/kennung.ts';
import { kanonisch } from '../../src/konto/regeln/abgleich.ts';
import { Bestand } from '../bestand.ts';
import { type Annahme, annehmen, NochNichtDa, vomFahrzeug } from '../leihe/annahme.ts';
import { einmal, kamDurch, kamVomGast, type Ziel } from '../leihe/eintraege.ts';
import { type Freigabe, nachzureichende, nutzbare } from '../leihe/freigabe.ts';
import { ablesungAnnehmen } from '../leihe/staende.ts';
import { tagVon } from '../leihe/tage.ts';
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

const TAG = 86_400_000;
/** Typed again within this time, it was the answer that got lost. */
const WIEDERHOLUNG = 600_000;
const JE_PAKET = 20;
const JE_PAKET_STAENDE = 100;

/** What a borrower enters in the owner's vehicle, at once or when he is back in the network. */
export const rueckgaben: Rufliste = {
  'POST /geteilt/erfassen': (ruf) => {
    const { werte, jetzt } = ruf;
    const freigabe = nutzbare(ruf, text(werte, 'freigabe'));
    const heute = tagVon(jetzt());
    const geprueft = Freigaben.erfassung(String(werte['art']), werte, heute);
    if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
    return einmal(ruf, freigabe, schluesselFuer(ruf, freigabe, geprueft.werte), () => {
      const ziel = erfassen(annahme(ruf, freigabe), geprueft.werte, heute);
      return { ziel, antwort: { id: ziel.id, mail: false } };
    });
  },

  'POST /geteilt/zurueck': (ruf) => {
    const freigabe = nachzureichende(ruf, text(ruf.werte, 'freigabe'));
    const a = annahme(ruf, freigabe);
    const ergebnisse = liste(ruf.werte, 'eintraege', JE_PAKET).flatMap((eintrag) => {
      const schluessel = text(eintrag, 'schluessel');
      const antwort = angenommen(() =>
        einmal(ruf, freigabe, schluessel, () => ({ ziel: annehmen(a, eintrag) })),
      );
      return antwort ? { schluessel, ok: antwort.ok } : [];
    });
    return { ergebnisse };
  },

  'POST /geteilt/staende': (ruf) => {
    const freigabe = nachzureichende(ruf, text(ruf.werte, 'freigabe'));
    const a = annahme(ruf, freigabe);
    const staende = liste(ruf.werte, 'staende', JE_PAKET_STAENDE).flatMap((stand) => {
      const id = text(stand, 'id');
      const antwort = angenommen(() =>
        einmal(ruf, freigabe, `stand ${id}`, () => ablesungAnnehmen(a, stand)),
      );
      return antwort ? { id, ...antwort } : [];
    });
    return { staende };
  },
};

/** What is refused among others is said for itself. What gets no answer is sent again. */
function angenommen(arbeit: () => Tafel): (Tafel & { readonly ok: boolean }) | null {
  try {
    return { ...arbeit(), ok: true };
  } catch (fehler) {
    if (fehler instanceof NochNichtDa) return null;
    if (fehler instanceof Absage) return { ok: false };
    throw fehler;
  }
}

/** Typed entries have no name of their own: the same one within minutes is the one whose answer was lost. */
function schluesselFuer({ db, jetzt }: Ruf, { id }: Freigabe, werte: Tafel): string {
  const inhalt = `erfasst ${kanonisch(werte)} `;
  const eben = db.eine<{ schluessel: string }>(
    `SELECT schluessel FROM leiheintraege
     WHERE freigabe = ? AND substr(schluessel, 1, ?) = ? AND um > ?`,
    ...[id, inhalt.length, inhalt, jetzt() - WIEDERHOLUNG],
  );
  return eben?.schluessel ?? inhalt + jetzt();
}

function erfassen(a: Annahme, { art, ...werte }: Tafel, heute: string): Ziel {
  if (art === 'kilometer') {
    const zaehler = vomFahrzeug(a, 'zaehler', text(werte, 'zaehlerId'));
    if (zaehler['art'] !== 'strecke') throw fehlt('zaehlerId');
    return ablesungAnnehmen(a, { ...werte, id: neueId('zs') }).ziel;
  }
  const neu = { versionId: neueId('vl'), erstelltAm: a.jetzt };
  if (art === 'kosten') {
    return annehmen(a, { typ: 'kosten', id: neueId('ko'), ...neu, werte });
  }
  const stoerung = { ...werte, art, status: 'offen', gemeldetAm: heute };
  return annehmen(a, { typ: 'vorgang', id: neueId('vg'), ...neu, werte: stoerung });
}

function annahme({ db, jetzt }: Ruf, freigabe: Freigabe): Annahme {
  const { fahrzeugId } = freigabe;
  const bestand = new Bestand(db, freigabe.besitzer);
  // An older backup of the owner may lack it for a while: till then the borrower's entries wait.
  if (!bestand.holen('fahrzeuge', fahrzeugId)) {
    throw new Absage(403, 'Dieses Fahrzeug wird nicht mehr geteilt.');
  }
  return {
    bestand,
    fahrzeugId,
    gast: { name: freigabe.gastName ?? freigabe.email },
    jetzt: new Date(jetzt()).toISOString(),
    heute: tagVon(jetzt() + TAG),
    kamDurch: (ziel) => kamDurch(db, freigabe, ziel),
    kamVomGast: (ziel) => kamVomGast(db, freigabe, ziel),
  };
}
