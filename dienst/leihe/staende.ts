// Readings that a borrower took, set into the owner's counters.

import { alsText } from '../../src/kern/regeln/werte.ts';
import { runden } from '../../src/kern/regeln/zahl.ts';
import { EIGENER_RAUM } from '../../src/konto/regeln/dienstform/packen.ts';
import { type Messend, zaehlerInGebrauch } from '../../src/zaehler/regeln/gebrauch.ts';
import { istAbgelesen, letzteAblesung } from '../../src/zaehler/regeln/schaetzung.ts';
import { kurzstand, pruefeAblesung, type Zaehlerstand } from '../../src/zaehler/regeln/staende.ts';
import { artVon, type Zaehler, zaehlerArt } from '../../src/zaehler/regeln/zaehler.ts';
import { Absage, ausMeldungen, fehlt, type Tafel, text } from '../ruf.ts';
import { type Annahme, anlegen, danach, NochNichtDa, vomFahrzeug } from './annahme.ts';
import type { Ziel } from './eintraege.ts';

const MAX_NOTIZ = 500;
const QUELLEN = ['hand', 'schalter', 'korrektur', 'gps'];

/**
 * What an engine ran is added to the owner's own reading: he may have run it too, on another device.
 * A reading by hand stands as it was read, and never below the newest. The answer tells the counter,
 * the number and the value as the owner has them now.
 */
export function ablesungAnnehmen(a: Annahme, stand: Tafel): { ziel: Ziel; antwort: Tafel } {
  const ziel = { tabelle: 'zaehlerstaende', id: text(stand, 'id') };
  const zaehler = zaehlerFuer(a, stand);
  const letzter = neuesterAm(a, zaehler.id);
  const { plus, datum } = stand;
  if (typeof plus === 'number' && plus < 0) eigeneStunden(a, zaehler.id, -plus);
  const wert =
    typeof plus === 'number' ? Math.max(0, runden((letzter?.wert ?? 0) + plus, 2)) : stand['wert'];
  const vorher = typeof plus === 'number' ? null : abgelesenerAm(a, zaehler.id);
  const geprueft = pruefeAblesung({ wert, datum }, vorher, artVon(zaehler).einheit, a.heute);
  if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
  const quelle = QUELLEN.find((eine) => eine === stand['quelle']) ?? 'hand';
  const nr = (letzter?.nr ?? 0) + 1;
  const gezaehlt = typeof plus === 'number' && { plus };
  const ablesung = { ...geprueft.ablesung, quelle, zaehlerId: zaehler.id, nr, ...gezaehlt };
  // A note of the owner's own is sealed with his keyword. This one is the borrower's, for him to read.
  const notiz = alsText(stand['notiz']).slice(0, MAX_NOTIZ);
  anlegen({ ...a, gast: { ...a.gast, ...(notiz && { anmerkung: notiz }) } }, ziel, {
    ...ablesung,
    erstelltAm: danach({ ...letzter }, a.jetzt),
  });
  return { ziel, antwort: { zaehlerId: zaehler.id, nr, wert: ablesung.wert } };
}

/** Who corrects a run takes back hours, but never more than he has added himself. */
function eigeneStunden(a: Annahme, zaehlerId: string, weniger: number): void {
  let gelaufen = 0;
  let seineDanach = false;
  for (const stand of staendeAm(a, zaehlerId)) {
    if (seineDanach) gelaufen -= stand.wert;
    seineDanach = !istAbgelesen(stand) && a.kamVomGast({ tabelle: 'zaehlerstaende', id: stand.id });
    if (seineDanach) gelaufen += stand.wert;
  }
  if (weniger > runden(gelaufen, 2)) {
    throw new Absage(400, 'Der Stand ist niedriger als der des Besitzers.');
  }
}

/** The named counter, else the owner's own of the same kind at the same place, else a new one. */
function zaehlerFuer(a: Annahme, stand: Tafel): Zaehler {
  const id = text(stand, 'zaehlerId');
  if (a.bestand.kennt('zaehler', id)) return vomFahrzeug(a, 'zaehler', id) as unknown as Zaehler;
  if (stand['vomBesitzer'] === true) throw new NochNichtDa('zaehler');
  const komponenteId = alsText(stand['komponenteId']) || null;
  const art = zaehlerArt(stand['art']);
  if (!art || (!komponenteId && art.wert !== 'strecke')) throw fehlt('art');
  if (komponenteId) vomFahrzeug(a, 'komponenten', komponenteId);
  const vorhandener = zaehlerInGebrauch(zaehlerAm(a), { art: art.wert, komponenteId });
  if (vorhandener) return vorhandener.zaehler;
  const { fahrzeugId, jetzt: erstelltAm } = a;
  const zaehler = { fahrzeugId, komponenteId, art: art.wert, erstelltAm };
  anlegen(a, { tabelle: 'zaehler', id }, { datenraumId: EIGENER_RAUM, ...zaehler });
  anlegen(
    a,
    { tabelle: 'verlaeufe', id: `vl-${id}` },
    {
      ...{ objektTyp: 'zaehler', objektId: id, nr: 1, werte: { bezeichnung: art.standard } },
      ...{ quelle: 'hand', korrekturZu: null, erstelltAm },
    },
  );
  return { id, ...zaehler };
}

/** The counters of the lent vehicle, without their names: no reading of its own hours is taken. */
function zaehlerAm(a: Annahme): Messend[] {
  const alle = [...a.bestand.an('zaehler', a.fahrzeugId)] as unknown as Zaehler[];
  return alle.map((zaehler) => ({
    zaehler,
    art: zaehler.art,
    komponenteId: zaehler.komponenteId || null,
    bezeichnung: '',
    stand: kurzstand(neuesterAm(a, zaehler.id)),
  }));
}

function neuesterAm(a: Annahme, zaehlerId: string): Zaehlerstand | null {
  return staendeAm(a, zaehlerId).next().value ?? null;
}

function abgelesenerAm(a: Annahme, zaehlerId: string): Zaehlerstand | null {
  for (const stand of staendeAm(a, zaehlerId)) {
    if (letzteAblesung([stand])) return stand;
  }
  return null;
}

/** The latest first. */
function staendeAm({ bestand }: Annahme, zaehlerId: string): Generator<Zaehlerstand, void> {
  return bestand.an('zaehlerstaende', zaehlerId) as Generator<unknown> as Generator<
    Zaehlerstand,
    void
  >;
}
