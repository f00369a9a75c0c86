// Readings that a borrower took, set into the owner's counters.

import { nachNr, neuester } from '../../src/kern/regeln/verlauf.ts';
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
  const staende = staendeVon(a, zaehler.id);
  const letzter = neuester(staende);
  const { plus, datum } = stand;
  if (typeof plus === 'number' && plus < 0) eigeneStunden(a, staende, -plus);
  const wert =
    typeof plus === 'number' ? Math.max(0, runden((letzter?.wert ?? 0) + plus, 2)) : stand['wert'];
  const vorher = typeof plus === 'number' ? null : letzteAblesung(staende);
  const geprueft = pruefeAblesung({ wert, datum }, vorher, artVon(zaehler).einheit, a.heute);
  if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
  const quelle = QUELLEN.find((eine) => eine === stand['quelle']) ?? 'hand';
  const nr = (letzter?.nr ?? 0) + 1;
  const ablesung = { ...geprueft.ablesung, quelle, zaehlerId: zaehler.id, nr };
  // A note of the owner's own is sealed with his keyword. This one is the borrower's, for him to read.
  const notiz = alsText(stand['notiz']).slice(0, MAX_NOTIZ);
  anlegen({ ...a, gast: { ...a.gast, ...(notiz && { anmerkung: notiz }) } }, ziel, {
    ...ablesung,
    erstelltAm: danach({ ...letzter }, a.jetzt),
  });
  return { ziel, antwort: { zaehlerId: zaehler.id, nr, wert: ablesung.wert } };
}

/** Who corrects a run takes back hours, but never more than he has added himself. */
function eigeneStunden(a: Annahme, staende: readonly Zaehlerstand[], weniger: number): void {
  const gelaufen = staende.reduce((summe, stand, i) => {
    const seine = !istAbgelesen(stand) && a.kamVomGast({ tabelle: 'zaehlerstaende', id: stand.id });
    return seine ? summe + stand.wert - (staende[i - 1]?.wert ?? 0) : summe;
  }, 0);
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
function zaehlerAm({ bestand, fahrzeugId }: Annahme): Messend[] {
  return (bestand.an('zaehler', fahrzeugId) as unknown as Zaehler[]).map((zaehler) => ({
    zaehler,
    art: zaehler.art,
    komponenteId: zaehler.komponenteId || null,
    bezeichnung: '',
    stand: kurzstand(bestand.neuester('zaehlerstaende', zaehler.id) as Zaehlerstand | null),
  }));
}

/** In their order. */
function staendeVon({ bestand }: Annahme, zaehlerId: string): Zaehlerstand[] {
  return (bestand.an('zaehlerstaende', zaehlerId) as unknown as Zaehlerstand[]).sort(nachNr);
}
