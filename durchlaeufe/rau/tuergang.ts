// A seeded walk through the data door, from two windows at once.

import { isDeepStrictEqual } from 'node:util';
import { onTestFinished, vi } from 'vitest';
import { anBord, laufendeReise } from '../../src/anwendung/beispiele/reise.ts';
import { angelegt, neueTuer, offenesFach } from '../../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Daten } from '../../src/daten.ts';
import { type Wuerfel, wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { verbleibVon } from '../../src/kern/regeln/dokumente.ts';
import { TABELLEN } from '../../src/kern/regeln/tabellen.ts';
import { istTafel } from '../../src/kern/regeln/werte.ts';
import { addMonate } from '../../src/kern/regeln/zeit.ts';
import * as Baukasten from '../../src/logbuch/regeln/baukasten/index.ts';
import { eingebaut, tankMit } from '../../src/zaehler/daten/beispiele/boot.ts';
import { bestandsmaengel } from './bestand.ts';
import { dienstantwort, kontoantwort, VORTAGE } from './eingaben.ts';
import { ausgefuellt, type Hand, wertFuer } from './formulare.ts';
import { type Argument, HANDGRIFFE, type Handgriff } from './handgriffe.ts';
import { Schlangen } from './schlangen.ts';
import { LaunischerSpeicher, SCHREIBFEHLER } from './speicher.ts';

/**
 * The most times that one operation is sent, the first time included.
 */
const VERSUCHE = 6;

export interface Tuergang {
  readonly maengel: string[];
  /** The operations that were not refused at least once. */
  readonly gelungen: Set<string>;
  readonly tuer: Daten;
  readonly uhr: Uhr;
  /** The two trips that were under way from the start. */
  readonly reisen: readonly string[];
}

/**
 * Sets two doors on one store, equips two vehicles, lets both doors work for the given number of
 * steps and then gathers the faults. Chance comes from the single w, so one more draw anywhere
 * shifts what follows it, and a known seed then leads to another walk. It has to be called inside
 * a running test, because the platform is put back by onTestFinished.
 */
export async function tuergang(saat: number, schritte: number): Promise<Tuergang> {
  const w = wuerfel(saat);
  const schlangen = new Schlangen();
  // Must precede the doors, so that identifiers and locks come from here from the first record on.
  plattformErsetzen(w, schlangen);
  // The seed also chooses the starting day, and seeds beyond the end of the list begin again at
  // its front.
  const uhr = new Uhr(VORTAGE[saat % VORTAGE.length]);
  const speicher = new LaunischerSpeicher(w);
  const holeJson = async (url: string) => dienstantwort(url, uhr);
  const kontoAnfrage = async (url: string) => kontoantwort(url, uhr);
  const geheimfach = offenesFach();
  // Both doors share store, clock and geheimfach, as two windows of one device would.
  const fenster = () =>
    neueTuer(speicher, { jetzt: uhr.jetzt, holeJson, kontoAnfrage, geheimfach });
  const [tuer, zweite] = [fenster(), fenster()];
  await Promise.all([tuer.starten(), zweite.starten()]);
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  await tuer.reisecheckZustimmen();
  const reisen = [
    await ausruesten(tuer, 'wohnmobil'),
    await ausruesten(tuer, 'segelboot-monohull'),
  ];

  const gang: Tuergang = { maengel: [], gelungen: new Set(), tuer, uhr, reisen };
  const hand: Hand = {
    ...w,
    uhr,
    id: (t) => speicher.eineId(t),
    lauf: () => speicher.eineId('laeufe'),
    bericht: () => speicher.eineId('berichte'),
  };
  // Failures are switched on for the walk alone. Neither the equipping before it nor the backup
  // check after it could cope with one.
  speicher.streikt = true;
  for (let schritt = 0; schritt < schritte; schritt++) {
    // Zero is among the choices, so that successive steps can fall on the same moment.
    uhr.weiter({ sekunden: w.eines([0, 1, 20, 60, 240]) });
    if (w.zahl(10) === 0) speicher.fahrzeugWechseln();
    const griff = w.eines(HANDGRIFFE);
    const argumente = vorbereitet(hand, speicher, griff);
    // The other window does the same, something else to the same record, or nothing.
    const verwandt = w.eines(HANDGRIFFE.filter(([, [erstes]]) => erstes === griff[1][0]));
    // Of the six places one repeats the operation, two take a related one, one takes whatever
    // comes and two leave the other window idle.
    const zugleich = w.eines([griff, verwandt, verwandt, w.eines(HANDGRIFFE), null, null]);
    // The same operation gets a deep copy, since versuchen corrects its form in place and the
    // windows would otherwise change each other's. A related one gets the first argument handed
    // over, so that both work on the same record.
    const andere =
      zugleich && zugleich !== griff
        ? vorbereitet(hand, speicher, zugleich, zugleich === verwandt ? argumente[0] : undefined)
        : structuredClone(argumente);
    await Promise.all([
      versuchen(gang, hand, tuer, griff, argumente),
      zugleich && versuchen(gang, hand, zweite, zugleich, andere),
    ]);
  }
  speicher.streikt = false;
  // Read after the last step, when the queues are at rest. The four sources are the order of the
  // queues, rejected operations, contradictions in the stock, and differences after a restoring.
  const maengel = [
    ...schlangen.maengel,
    ...gang.maengel,
    ...bestandsmaengel(await speicher.alleTabellen()),
    ...(await sicherungsmaengel(tuer)),
  ];
  return { ...gang, maengel: [...new Set(maengel)] };
}

/** A vehicle under way, so that the first steps have something to work on. Gives its trip. */
export async function ausruesten(tuer: Daten, art: string): Promise<string> {
  // The kinds of events come first, then the vehicle, its tank and its motor, and the trip last,
  // as each of the later calls needs the identifier of the vehicle.
  await tuer.ereignisartAnlegen({ ...Baukasten.vorlage('tanken'), bezeichnung: 'Tanken' });
  await tuer.ereignisartAnlegen({ ...Baukasten.vorlage('stoerung'), bezeichnung: 'Störung' });
  await tuer.ereignisartenAusVorschlaegen();
  const fahrzeugId = await angelegt(tuer, art, art);
  await eingebaut(tuer, fahrzeugId, 'tank', { bezeichnung: 'Tank', ...tankMit('Diesel', 200, 30) });
  await eingebaut(tuer, fahrzeugId, 'motor', { bezeichnung: 'Motor' });
  const { id } = await laufendeReise(tuer, { fahrzeugId, bisDatum: addMonate(tuer.heute(), 1) });
  await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
  return id;
}

export function vorbereitet(
  hand: Hand,
  speicher: LaunischerSpeicher,
  [, argumente]: Handgriff,
  erstes?: unknown,
): unknown[] {
  // Filled from front to back, because gezeigt looks up the values of the record named by the
  // first argument.
  const werte: unknown[] = [];
  const wert = (argument: Argument) => {
    if (typeof argument === 'function') return argument(hand);
    if (argument === 'neu') return ausgefuellt(hand, hand.eines([2, 4, 10]));
    if (argument !== 'gezeigt') return hand.id(argument);
    // The values last written, overlaid with a few new ones, like a form that opens filled in. For
    // an unknown identifier the spread adds nothing, and the new ones stand alone.
    return { ...speicher.werte.get(werte[0]), ...ausgefuellt(hand, 8) };
  };
  for (const argument of argumente) werte.push(wert(argument));
  // Replaces the first argument just when a string was handed over, and in a copy.
  return typeof erstes === 'string' ? werte.with(0, erstes) : werte;
}

/** As a user would, corrects the fields that were refused and tries again. */
export async function versuchen(
  gang: Pick<Tuergang, 'maengel' | 'gelungen'>,
  hand: Hand,
  tuer: Daten,
  [name]: Handgriff,
  argumente: unknown[],
): Promise<void> {
  // The first plain object among the arguments is taken for the form. It is changed in place, so
  // the next attempt sends the corrected version through the same argumente.
  const formular = argumente.find(istTafel);
  for (let versuch = 0; versuch < VERSUCHE; versuch++) {
    try {
      const antwort: unknown = await Reflect.apply(Reflect.get(tuer, name), tuer, argumente);
      // Whatever is not an explicit ok of false counts as success, an answer of undefined too.
      if (!istTafel(antwort) || antwort['ok'] !== false) return void gang.gelungen.add(name);
      // A refusal without a form or without named fields leaves nothing to correct.
      if (!istTafel(formular) || !istTafel(antwort['fehler'])) return;
      for (const key of Object.keys(antwort['fehler'])) {
        // A field that was filled is emptied half of the time, an empty one gets a value.
        const leeren = formular[key] && hand.zahl(2);
        Object.assign(formular, { [key]: leeren ? '' : wertFuer(hand, key) });
      }
    } catch (fehler) {
      // Operations are expected to refuse by their answer, so a rejection is a fault, except for
      // the failure that the store threw on purpose.
      if (fehler !== SCHREIBFEHLER) gang.maengel.push(`${name} rejects: ${woher(fehler)}`);
      return;
    }
  }
}

/**
 * Backs up, restores behind a fresh door and compares table by table. Records that verbleibVon
 * assigns to hier are left out, as is the one named sicherung. File contents are compared by size,
 * because a Blob shows nothing of its bytes to a deep comparison.
 */
async function sicherungsmaengel(tuer: Daten): Promise<string[]> {
  const { bytes } = await tuer.sicherungErzeugen({ mitDateien: true });
  const neu = neueTuer();
  await neu.sicherungEinspielen(await neu.sicherungLesen(bytes));
  const saetze = async ({ speicher }: Daten, tabelle: (typeof TABELLEN)[number]) =>
    (await speicher.alle(tabelle))
      .filter(({ id }) => verbleibVon(id) !== 'hier' && id !== 'sicherung')
      .map((satz) => ({
        ...satz,
        // A watch of back then would raise its alarm elsewhere.
        ...(satz.id.startsWith('wache-') && { an: false, alarm: null }),
        inhalt: 'inhalt' in satz && Reflect.get(Object(satz.inhalt), 'size'),
      }));
  const maengel = [];
  for (const tabelle of TABELLEN) {
    const [vorher, nachher] = [await saetze(tuer, tabelle), await saetze(neu, tabelle)];
    if (!isDeepStrictEqual(vorher, nachher)) maengel.push(`restored differently: ${tabelle}`);
  }
  return maengel;
}

/** Records are read in the order of their identifiers, so these too come from the seed. */
export function plattformErsetzen({ zahl }: Wuerfel, locks: Pick<Schlangen, 'request'>): void {
  // Replaces each zero by a hexadecimal digit and leaves the hyphens, so the length of 36 that
  // other patterns here look for is kept.
  const uuid = () =>
    '00000000-0000-0000-0000-000000000000'.replace(/0/g, () => zahl(16).toString(16));
  const attrappe = vi
    .spyOn(crypto, 'randomUUID')
    .mockImplementation(uuid as typeof crypto.randomUUID);
  // Replaces the whole navigator for the test, so that requests for locks reach the given object.
  vi.stubGlobal('navigator', { locks });
  onTestFinished(() => {
    attrappe.mockRestore();
    vi.unstubAllGlobals();
  });
}

/**
 * The message and the nearest places of the stack, shortened so that one fault fits on a line.
 * Something thrown that is no Error is given as text.
 */
function woher(fehler: unknown): string {
  const zeilen = fehler instanceof Error ? (fehler.stack ?? '').split('\n') : [String(fehler)];
  return zeilen
    .slice(0, 3)
    .map((zeile) => zeile.trim().slice(0, 200))
    .join(' ');
}
