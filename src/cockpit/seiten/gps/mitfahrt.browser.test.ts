/*
 * Plays whole trips minute by minute against a store and a clock of its own, and checks how many
 * kilometres this device ends up with and whether it holds itself to be aboard. Two devices take
 * part: the phone that tapped the departure reaches this one only through the store, while this
 * one gets its fixes through gpsPunktAnnehmen. Places come from functions of the minute, so the
 * expected distance follows from speed and time alone. The tables describe lives, and leben plays
 * each in one loop whose order within a minute matters: departure, opening, report, tap, fixes.
 */
import { beforeEach, expect, test } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { wegLaengeKm, wegNeu, wegPunkt } from '../../../karte/regeln/weg.ts';
import type { Ortung } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { hakenSetzen } from '../../../kern/seiten/ablauf/haken.ts';
import { gpsPunktAnnehmen } from '../../../kern/seiten/geraet/position.ts';
import { datenSetzen } from '../../../kern/seiten/zustand.ts';
import * as Routen from '../../../routen/regeln/routen/index.ts';
import * as Fahrt from '../../regeln/fahrt/index.ts';
import { anBordPruefen, anBordUmschalten, istAnBord, nurAnBord } from './anBord.ts';
import {
  aufzeichnungVorbereiten,
  gpsAbgleichHaken,
  gpsFahrt,
  gpsFahrtPunkt,
  gpsSpur,
  gpsSpurPunkt,
  gpsWeg,
  gpsWegPunkt,
} from './aufzeichnung.ts';

/** Kilometres to the north and to the east of the quay, so many minutes after the departure. */
type Bewegung = (minute: number) => readonly [nord: number, ost: number];

/**
 * Only art, offenAb, meldetBis and bis are required. A missing movement falls back to that of the
 * vehicle, and a missing vehicle drives straight north at the speed of its kind.
 */
interface Leben {
  readonly art: Art;
  readonly fahrzeug?: Bewegung;
  /** Of the device that is looked at. It is aboard unless this says otherwise. */
  readonly geraet?: Bewegung;
  /** In minutes after the departure, as all that follows. */
  readonly offenAb: number;
  /** When it learns that the vehicle has set off. */
  readonly hoertUm?: number;
  /**
   * In this minute the user switches the answer by hand, before the fixes of that minute arrive.
   */
  readonly tipptUm?: number;
  /** Until then the phone on which the departure was tapped tells where it is. */
  readonly meldetBis: number;
  /** That phone goes along, too, unless this says otherwise. */
  readonly telefon?: Bewegung;
  /**
   * The end is exclusive: with 60 the last minute played is 59, and its last fix lies at 59 5/6.
   */
  readonly bis: number;
}

const WELTEN = {
  auto: { welt: 'land', los: 'Abfahrt', kmh: 80 },
  motorboot: { welt: 'wasser', los: 'Ablegen', kmh: 12 },
  flugzeug: { welt: 'luft', los: 'Abfahrt', kmh: 200 },
};
type Art = keyof typeof WELTEN;
const ARTEN = Object.keys(WELTEN) as Art[];

/**
 * Larger than any minute, so a phone that reports until then never falls silent.
 */
const IMMER = Number.POSITIVE_INFINITY;
/**
 * Coordinates that are not numbers stand for a phone that has no place at that moment.
 */
const NIRGENDS = [Number.NaN, Number.NaN] as const;
/** Of each minute. */
const SCHRITTE = 6;
/** Both devices ask the account once a minute. */
const ABGLEICH_MIN = 2;
/**
 * Degrees of latitude for one kilometre: 80 km to the north are about 0.72 degrees.
 */
const KM_GRAD = 1 / 111.195;
const BOGEN = Math.PI / 180;

beforeEach(() =>
  hakenSetzen({
    beiPosition: [anBordPruefen, ...[gpsSpurPunkt, gpsFahrtPunkt, gpsWegPunkt].map(nurAnBord)],
  }),
);

// In minuten stands how much of the trip must be counted. Opened after 5 minutes, all 45 count, as
// the gap is short; opened after 15 with a silent phone, only the 40 from then on. If that phone
// reported until minute 35, its share fills the gap and all 55 count. The tap in minute 63 also
// brings back the three minutes since the opening, which makes 4.
test.each(
  ARTEN.flatMap((art) =>
    [
      // That phone went into a pocket. A gap of up to ten minutes counts.
      { offenAb: 1, meldetBis: 0, minuten: 41 },
      { offenAb: 5, meldetBis: 0, minuten: 45 },
      { offenAb: 15, meldetBis: 0, minuten: 40 },
      { offenAb: 60, meldetBis: 0, minuten: 40 },
      { offenAb: 240, meldetBis: 0, minuten: 40 },
      { offenAb: -30, hoertUm: 12, bis: 40, meldetBis: 0, minuten: 40 },
      // Its battery was empty after a while.
      { offenAb: 1, meldetBis: 20, minuten: 41 },
      { offenAb: 15, meldetBis: 35, minuten: 55 },
      { offenAb: 240, meldetBis: 260, minuten: 280 },
      // A tap says at once what isn't clear yet.
      { offenAb: 60, tipptUm: 63, bis: 64, meldetBis: 0, minuten: 4 },
    ].map((leben) => ({ art, bis: leben.offenAb + 40, ...leben })),
  ),
)('aboard: $art, opened after $offenAb minutes, seen for $meldetBis', async ({ minuten, ...l }) => {
  // The last fix comes a step before the end.
  const km = (WELTEN[l.art].kmh * (minuten - 1 / SCHRITTE)) / 60;
  const { fahrtKm, wegKm, spurKm } = await leben(l);
  // The track of an aircraft isn't compared; the other phone's track, too, is fed with a different
  // last argument for it.
  const alle = l.art === 'flugzeug' ? [fahrtKm, wegKm] : [fahrtKm, wegKm, spurKm];
  // Two digits allow a deviation of less than half a percent, about 270 metres on 54 km.
  for (const gezaehlt of alle) expect(gezaehlt / km).toBeCloseTo(1, 2);
});

test.each(
  ARTEN.flatMap((art) =>
    [
      { wer: 'a house by the quay', geraet: haus(0.1), meldetBis: 0 },
      { wer: 'a house by the quay', geraet: haus(0.1), meldetBis: IMMER },
      { wer: 'a house in the town', geraet: haus(3), meldetBis: 0 },
      { wer: 'a house far away', geraet: haus(100), meldetBis: IMMER },
      { wer: 'who walks home', geraet: geradeaus(-5), meldetBis: IMMER },
      { wer: 'the bus home along the shore', geraet: geradeaus(40), meldetBis: IMMER },
      { wer: 'a bus that passes by', geraet: (m: number) => [m - 6, 0] as const, meldetBis: IMMER },
      { wer: 'the bus home', geraet: geradeaus(-40), meldetBis: 10 },
      { wer: 'a train far away', geraet: geradeaus(70, 300), meldetBis: 0 },
    ].map((leben) => ({ art, ...leben })),
  ),
)('ashore: $art, $wer, seen for $meldetBis', async ({ art, geraet, meldetBis }) => {
  // Whoever stays ashore knows only what the other phone has reported. Reports arrive two minutes
  // late, so at most 58 of the 60 minutes come through: 77 km by car.
  const km = (WELTEN[art].kmh * Math.min(meldetBis, 60 - ABGLEICH_MIN)) / 60;
  const { fahrtKm, anBord } = await leben({ art, geraet, meldetBis, offenAb: 1, bis: 60 });
  // Undecided and not aboard both pass here, since null and false turn into the same value.
  expect([fahrtKm.toFixed(), !!anBord]).toEqual([km.toFixed(), false]);
});

// The number at the end is the expected distance in whole kilometres. The jam ends in minute 26
// after one kilometre, and the remaining drive brings it to 35.
test.each<[string, Partial<Leben>, number]>([
  ['a jam behind the first corner', { fahrzeug: (m) => [m < 26 ? Math.min(m, 1) : m - 25, 0] }, 35],
  ['a boat that tacks before its harbour', { art: 'motorboot', fahrzeug: kreuzend }, 12],
  [
    'a phone that was left at home',
    { telefon: (m) => [Math.sin(m / 2) / 20, 0], meldetBis: IMMER, offenAb: 20 },
    53,
  ],
  ['a departure tapped with a place that is a kilometre off', { telefon: () => [0, 1] }, 80],
  [
    'a phone that is looked at now and then, and begins with a rough place',
    {
      // Places exist for the first nine fixes of each half hour. The one at exactly minute 30 lies
      // two kilometres too far east.
      telefon: (m) => (m % 30 < 1.5 ? [(80 * m) / 60, m === 30 ? 2 : 0] : NIRGENDS),
      meldetBis: IMMER,
      offenAb: 28,
    },
    44,
  ],
  [
    'a phone whose clock is 20 seconds ahead',
    { telefon: (m) => geradeaus(80)(m - 1 / 3), meldetBis: IMMER },
    80,
  ],
])('aboard: %s', async (_, l, km) => {
  // The row comes last in the spread, so it replaces the defaults. Here the answer must be exactly
  // true.
  const { fahrtKm, anBord } = await leben({ art: 'auto', offenAb: 0, bis: 60, meldetBis: 0, ...l });
  expect([fahrtKm.toFixed(), anBord]).toEqual([km.toFixed(), true]);
});

/** One life until its last minute, and what this device then knows of the trip. */
async function leben({ art, offenAb, hoertUm = offenAb, tipptUm, meldetBis, bis, ...wege }: Leben) {
  const { welt, los, kmh } = WELTEN[art];
  // Each default reads the one before it, so the vehicle has to be settled first.
  const { fahrzeug = geradeaus(kmh), geraet = fahrzeug, telefon = fahrzeug } = wege;
  const uhr = new Uhr();
  const beginnMs = Date.parse(uhr.jetzt());
  // Turns kilometres from the quay at 50° north, 8° east into degrees. A degree of longitude is
  // shorter there, hence the cosine: one kilometre east is about 0.014 degrees.
  const fix = (bewegung: Bewegung, minute: number): Ortung => {
    const [nord, ost] = bewegung(minute);
    const ort = { breite: 50 + nord * KM_GRAD, laenge: 8 + (ost * KM_GRAD) / Math.cos(50 * BOGEN) };
    return { ...ort, genauigkeit: 10, zeitMs: beginnMs + minute * 60_000 };
  };
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  datenSetzen(tuer);
  gpsAbgleichHaken();
  await tuer.ereignisartenSichern([{ bezeichnung: los }]);
  const { id, fahrzeugId } = await laufendeReise(tuer, { fahrzeugArt: art });
  // Loads trip and status afresh each time, so a second opening sees a departure that was tapped
  // since the first.
  const oeffnen = async () => {
    const reise = await tuer.aktivitaetLaden(id);
    if (reise) await aufzeichnungVorbereiten(reise, await tuer.fahrzeugStatus(fahrzeugId));
  };
  // The other phone's records are kept apart from those of this device; they meet only in the
  // store.
  const dort = { spur: Routen.spurNeu(), fahrt: Fahrt.neu(), weg: wegNeu() };
  // Measures the six fixes of the minute first, then writes all three records between the two
  // hooks, so that this device is told only when everything is stored.
  const melden = async (minute: number) => {
    for (let i = 0; i < SCHRITTE; i++) {
      const ort = fix(telefon, minute + i / SCHRITTE);
      dort.spur = Routen.spurPunkt(dort.spur, ort, welt, art !== 'flugzeug');
      dort.fahrt = Fahrt.punkt(dort.fahrt, ort, welt);
      dort.weg = wegPunkt(dort.weg, ort, welt);
    }
    await tuer.gpsVorAbgleich?.();
    await tuer.gpsSpurSpeichern(id, dort.spur);
    await tuer.gpsFahrtSpeichern(id, dort.fahrt);
    await tuer.gpsWegSpeichern(id, dort.weg);
    await tuer.gpsNeuHorcher?.(id);
  };
  // Starts before the departure if the device was opened by then, otherwise at minute 0, so that
  // the departure is never skipped.
  for (let minute = Math.min(offenAb, 0); minute < bis; minute++) {
    uhr.stellen(new Date(beginnMs + minute * 60_000).toISOString());
    if (minute === 0) {
      const wo = { position: fix(telefon, 0), dazuWerte: { geraetId: 'ge-anderes' } };
      gelungen(await tuer.ereignisSchnell(id, los, wo));
    }
    if (minute === offenAb || minute === hoertUm) await oeffnen();
    // In minute 40 arrives what the phone measured in minute 38.
    const gemeldet = minute - ABGLEICH_MIN;
    if (gemeldet >= 0 && gemeldet < meldetBis) await melden(gemeldet);
    if (minute === tipptUm) anBordUmschalten();
    for (let i = 0; i < SCHRITTE && minute >= offenAb; i++) {
      const { breite, laenge, zeitMs } = fix(geraet, minute + i / SCHRITTE);
      // The fix is handed over without a time, so the clock has to stand at its moment beforehand.
      uhr.stellen(new Date(zeitMs).toISOString());
      gpsPunktAnnehmen(breite, laenge, 10);
    }
  }
  const fahrten = Fahrt.fahrtenVon(gpsFahrt.von(id) ?? Fahrt.neu());
  return {
    fahrtKm: fahrten.reduce((summe, { km }) => summe + km, 0),
    wegKm: wegLaengeKm(gpsWeg.von(id)),
    spurKm: gpsSpur.von(id)?.km ?? 0,
    anBord: istAnBord(),
  };
}

/**
 * Before the departure it stands at the quay. A negative speed leads south, and ost shifts the
 * whole line sideways.
 */
function geradeaus(kmh: number, ost = 0): Bewegung {
  return (minute) => [(kmh * Math.max(0, minute)) / 60, ost];
}

/** Legs of a kilometre at 12 km/h. */
function kreuzend(minute: number): [nord: number, ost: number] {
  const km = minute / 5;
  const schlag = km % 2;
  // Zigzags between 0 and 1 km east: in minute 7.5 the boat has sailed 1.5 km and is back at 0.5.
  // After an hour 12 km are sailed, but only 120 metres gained to the north.
  return [km / 100, schlag < 1 ? schlag : 2 - schlag];
}

/** A receiver that scatters by a hundred metres, and now and then by a kilometre: also at first. */
function haus(km: number): Bewegung {
  return (minute) => {
    const fix = Math.round(minute * SCHRITTE);
    // Scatters by sine and cosine of the fix number instead of by chance, so every run is the
    // same. The outlier of a kilometre comes with fix 6, a minute after the departure, and then
    // every 97 fixes.
    return [Math.sin(fix * 7) / 10 + Number(fix % 97 === SCHRITTE), km + Math.cos(fix * 5) / 10];
  };
}
