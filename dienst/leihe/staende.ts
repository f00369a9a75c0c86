// Readings that a borrower took, set into the owner's counters.

import { kannKennungSein, neueId } from '../../src/kern/regeln/kennung.ts';
import { alsTafel, alsText, istTafel } from '../../src/kern/regeln/werte.ts';
import { runden } from '../../src/kern/regeln/zahl.ts';
import { EIGENER_RAUM } from '../../src/konto/regeln/dienstform/packen.ts';
import {
  type Minuten,
  minuteVon,
  miSumme,
  spurKmAb,
  zuletztGefahrenMs,
} from '../../src/routen/regeln/routen/spur.ts';
import { type Messend, zaehlerInGebrauch } from '../../src/zaehler/regeln/gebrauch.ts';
import { ohneReise } from '../../src/zaehler/regeln/gpsnotiz.ts';
import { nachgezaehlt } from '../../src/zaehler/regeln/nachzaehlen.ts';
import { abgelesenMs, istAbgelesen, letzteAblesung } from '../../src/zaehler/regeln/schaetzung.ts';
import { kurzstand, pruefeAblesung, type Zaehlerstand } from '../../src/zaehler/regeln/staende.ts';
import { artVon, type Zaehler, zaehlerArt } from '../../src/zaehler/regeln/zaehler.ts';
import { Absage, ausMeldungen, fehlt, type Tafel, text } from '../ruf.ts';
import { type Annahme, anlegen, danach, NochNichtDa, vomFahrzeug, zeitpunkt } from './annahme.ts';
import type { Ziel } from './eintraege.ts';

const MAX_NOTIZ = 500;
const QUELLEN = ['hand', 'schalter', 'korrektur', 'gps'];
/** Who drives day and night for a month needs 4,464. Many more would hold everybody up. */
const MAX_GEFAHREN = 5000;

/**
 * What an engine ran is added to the owner's own reading: he may have run it too, on another device.
 * A reading by hand stands as it was read, and never below the newest. The answer tells the counter,
 * the number and the value as the owner has them now.
 */
export function ablesungAnnehmen(a: Annahme, stand: Tafel): { ziel: Ziel; antwort: Tafel } {
  const ziel = { tabelle: 'zaehlerstaende', id: text(stand, 'id') };
  const zaehler = zaehlerFuer(a, stand);
  const letzter = neuesterAm(a, zaehler.id);
  const neuer = angekommen(a, zaehler.id, letzter, stand);
  const { nr } = neuer;
  const bisherige = fruehere(a, neuer);
  const mit = (einer: Zaehlerstand) =>
    nachgezaehlt([...bisherige, einer], nr).filter((s) => s.nr >= nr);
  const gezaehlt = neuer.plus !== undefined;
  const wert = gezaehlt ? Math.max(0, mit(neuer)[0]?.wert ?? 0) : stand['wert'];
  const weniger = gezaehlt ? runden((letzter?.wert ?? 0) - Number(wert), 2) : 0;
  if (weniger > 0) eigeneStunden(a, zaehler.id, weniger);
  const vorher = gezaehlt ? null : abgelesenerAm(a, zaehler.id);
  const angaben = { wert, datum: stand['datum'] };
  const geprueft = pruefeAblesung(angaben, vorher, artVon(zaehler).einheit, a.heute);
  if (!geprueft.ok) throw ausMeldungen(geprueft.fehler);
  const ablesung = { ...neuer, ...geprueft.ablesung, quelle: neuer.quelle ?? 'hand' };
  // A note of the owner's own is sealed with his keyword. This one is the borrower's, for him to read.
  const { notiz } = ohneReise({ ...neuer, notiz: alsText(stand['notiz']) });
  const anmerkung = notiz.slice(0, MAX_NOTIZ);
  anlegen({ ...a, gast: { ...a.gast, ...(anmerkung && { anmerkung }) } }, ziel, ablesung);
  const [, seither] = ablesung.gelesenUm ? mit(ablesung) : [];
  if (seither) anlegen(a, { ...ziel, id: neueId('zs') }, { ...seither, seither: true });
  return { ziel, antwort: { zaehlerId: zaehler.id, nr, wert: ablesung.wert } };
}

/** With what the borrower's device knows of the run, or of the moment in which he read the counter. */
function angekommen(
  a: Annahme,
  zaehlerId: string,
  letzter: Zaehlerstand | null,
  stand: Tafel,
): Zaehlerstand {
  const { plus, start, stopp, gelesenUm, gefahren } = stand;
  const gezaehlt = typeof plus === 'number';
  const quelle = QUELLEN.find((eine) => eine === stand['quelle']);
  const laufId = alsText(stand['laufId']);
  const um = (name: string) => ({ [name]: zeitpunkt(a, stand, name) });
  const wieder = alsTafel(stand['wieder']);
  const wiederId = alsText(wieder['id']);
  return {
    ...{ id: text(stand, 'id'), zaehlerId, nr: (letzter?.nr ?? 0) + 1, wert: 0, notiz: null },
    ...{ datum: alsText(stand['datum']), quelle: quelle ?? (gezaehlt ? 'schalter' : 'hand') },
    ...{ erstelltAm: danach({ ...letzter }, a.jetzt), gast: a.gast },
    ...(gezaehlt && { plus }),
    ...(kannKennungSein(laufId) && { laufId }),
    ...(start && stopp ? { ...um('start'), ...um('stopp') } : {}),
    ...(kannKennungSein(wiederId) && {
      wieder: { id: wiederId, start: zeitpunkt(a, wieder, 'start') },
    }),
    ...(gelesenUm ? um('gelesenUm') : {}),
    ...(gezaehlt && istTafel(gefahren) ? seitherGefahren(a, zaehlerId, plus, gefahren) : {}),
    ...(stand['seither'] === true && { seither: true }),
  };
}

/** Without what the owner's last reading held already. When he drove how far, the borrower keeps to himself. */
function seitherGefahren(
  a: Annahme,
  zaehlerId: string,
  plus: number,
  gefahren: Tafel,
): Pick<Zaehlerstand, 'plus' | 'zuletztGefahren'> {
  if (Object.keys(gefahren).length > MAX_GEFAHREN) return { plus };
  const bisJetzt = ([minute, km]: [string, unknown]) =>
    typeof km === 'number' &&
    Number(minute) > 0 &&
    Number(minute) <= minuteVon(Date.parse(a.jetzt));
  const mi = Object.fromEntries(Object.entries(gefahren).filter(bisJetzt)) as Minuten;
  const zuletztMs = zuletztGefahrenMs(mi);
  if (zuletztMs === null) return { plus };
  const gelesen = abgelesenerAm(a, zaehlerId);
  const seither = gelesen ? spurKmAb({ km: miSumme(mi), mi }, abgelesenMs(gelesen)) : plus;
  return {
    plus: runden(Math.min(plus, seither), 1),
    zuletztGefahren: new Date(zuletztMs).toISOString(),
  };
}

/** All readings that may tell of the same time, and the last one before it. */
function fruehere(a: Annahme, neuer: Zaehlerstand): Zaehlerstand[] {
  const staende: Zaehlerstand[] = [];
  let ab = beginn(neuer);
  for (const stand of staendeAm(a, neuer.zaehlerId)) {
    staende.push(stand);
    ab = Math.min(ab, beginn(stand));
    if (Date.parse(stand.erstelltAm) < ab) break;
  }
  return staende;
}

function beginn(stand: Zaehlerstand): number {
  if (istAbgelesen(stand)) return abgelesenMs(stand);
  const um = stand.start ?? stand.zuletztGefahren;
  return um ? Date.parse(um) : Number.POSITIVE_INFINITY;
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
