// One boat is lent to two friends in turn: for longer, for less, taken back, given back and lent anew, while
// most devices are out of the network. The walk knows who had the boat when. In the end its owner has each
// hour and each cost from those days and none from another, and nobody who had it found it locked.
import { expect, test } from 'vitest';
import { angelegt, gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import { ANNA, KIM, Leihnetz } from '../../src/freigaben/beispiele/leihe.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { vergleicheTexte } from '../../src/kern/regeln/sortierung.ts';
import { addTage, lokalesDatum, STUNDE_MS } from '../../src/kern/regeln/zeit.ts';
import { saaten } from './eingaben.ts';

const BEN = 'ben@example.org';
const SCHRITTE = 70;
const ERZWUNGEN = { erzwingen: true };
const UNTERWEGS = { aktivitaetId: 'ak-1' };

interface Geraet {
  readonly email: string;
  readonly tuer: Daten;
}

/**
 * What the walk knows of a lending, taken from the owner's list. `ab` and `bis` are days and both
 * belong to it, while `ende` is a point in time.
 */
interface Leihe {
  readonly email: string;
  readonly ab: string;
  readonly bis: string;
  readonly angenommen: boolean;
  /** When one of them ended it before its time. */
  readonly ende: string | null;
}

interface Eintrag {
  readonly id: string;
  /**
   * A function and not a value, since a lending can still be shortened or ended after the entry
   * was made. It gives null where the walk cannot tell.
   */
  readonly von: Geraet;
  /** Whether it belongs to a lending by now. */
  readonly dabei: () => boolean | null;
  /** The same each time that its device was in the network. */
  readonly bisher: (boolean | null)[];
}

test.each(saaten())(
  'a lending that changes brings home what belongs to it (seed %i)',
  async (saat) => {
    const { zahl, eines } = wuerfel(saat);
    const netz = await Leihnetz.knuepfen();
    const { uhr } = netz;
    uhr.stellen('2026-07-01T08:00');
    const [anna, annas] = [await netz.geraet(ANNA), await netz.geraet(ANNA)];
    const leiher: Geraet[] = [];
    for (const email of [KIM, KIM, BEN]) leiher.push({ email, tuer: await netz.geraet(email) });
    const boot = await angelegt(anna, 'motorboot', 'Möwe');
    const motor = await idVon(
      anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }),
    );
    const { id: zaehler } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(zaehler, { wert: 100 }));
    // The first device has to sync before the second, which can only fetch what has already been
    // sent.
    for (const tuer of [anna, annas]) gelungen(await tuer.abgleichAusfuehren());

    const leihen = new Map<string, Leihe>();
    const codes: { readonly email: string; readonly code: string | null }[] = [];
    const eintraege: Eintrag[] = [];
    const gesperrt: string[] = [];
    let annasStunden = 0;

    // The end of a lending is the time of the first look that finds it withdrawn, and later looks
    // keep it. So this has to run after each step before the clock moves on. `angenommen` also
    // stays true once it was, because a later status no longer tells it.
    const nachsehen = async () => {
      for (const { id, email, ab, bis, status } of gelungen(await anna.freigabeListe()).gegeben) {
        const bisher = leihen.get(id);
        const ende = status === 'widerrufen' ? (bisher?.ende ?? uhr.jetzt()) : null;
        const gilt = ['wartet', 'planung', 'aktiv'].includes(status);
        leihen.set(id, { email, ab, bis, ende, angenommen: gilt || !!bisher?.angenommen });
      }
    };
    // The day must lie within the lending and the time not after its early end. With a lending
    // from the 3rd to the 5th that was ended on the 4th at 10:00, an entry of the 4th at 09:00
    // belongs to it and one at 12:00 does not. Without an end the text '9' stands in, which sorts
    // after any time that begins with 2.
    const hat = (email: string, um: string, tag = lokalesDatum(um)) =>
      [...leihen.values()].some(
        ({ angenommen, ab, bis, ende, ...leihe }) =>
          leihe.email === email && angenommen && ab <= tag && tag <= bis && um <= (ende ?? '9'),
      );
    // Neither ended nor past, accepted or not. The last one in this order reaches furthest into
    // the future.
    const offene = () =>
      [...leihen].filter(([, { ende, bis }]) => !ende && bis >= anna.heute()).sort(nachEnde);

    const einladen = async () => {
      const letzte = offene().at(-1)?.[1];
      // Either it follows the furthest open lending, so that after the 5th it starts on the 6th or
      // 7th, or it starts today and may overlap with one that is still open.
      const ab = letzte && zahl(2) ? addTage(letzte.bis, 1 + zahl(2)) : anna.heute();
      const email = letzte && zahl(4) ? letzte.email : eines([KIM, BEN]);
      const einladung = await anna.freigabeEinladen({
        ...{ fahrzeugId: boot, email, ab, bis: addTage(ab, zahl(6)), nachweisArt: 'SBF See' },
        ...{ rechte: 'mitnutzen', gastName: email, bestaetigt: true },
      });
      // Somebody else may have it then.
      if (einladung.ok) codes.push({ email, code: einladung.entwicklungsCode });
      // On a 0 the code stays on the stack, and a later step may accept it when its days have
      // begun or even passed.
      if (zahl(4)) await annehmen();
    };
    const annehmen = async () => {
      // The newest code goes first. With none left, `email` is undefined, no device matches it,
      // and the step does nothing.
      const { email, code } = codes.pop() ?? {};
      const wer = leiher.filter((geraet) => geraet.email === email);
      if (wer.length === 0) return;
      const { tuer } = eines(wer);
      // Another invitation may have taken its place.
      await tuer.freigabeAnnehmen({ code });
      await nachsehen();
      await tuer.leihSynchronisieren(ERZWUNGEN);
    };
    const beenden = async () => {
      const angenommene = offene().filter(([, { angenommen }]) => angenommen);
      if (angenommene.length === 0) return;
      const [id, { email }] = eines(angenommene);
      // Either side may end a lending: the owner, or the borrower from any of his devices.
      const wer = [anna, ...leiher.filter((geraet) => geraet.email === email).map((g) => g.tuer)];
      gelungen(await eines(wer).freigabeWiderrufen(id));
    };
    const imNetz = async (geraet: Geraet) => {
      await geraet.tuer.leihSynchronisieren(ERZWUNGEN);
      // Noted after the device has learned how its lendings stand and before its account is
      // synced, for all its entries so far. An entry thus collects one answer for each visit to
      // the network.
      for (const { von, dabei, bisher } of eintraege) if (von === geraet) bisher.push(dabei());
      gelungen(await geraet.tuer.abgleichAusfuehren());
      await geraet.tuer.leihSynchronisieren(ERZWUNGEN);
    };
    const eintragen = async (von: Geraet) => {
      const { email, tuer } = von;
      // Only a device that has just been in the network can be blamed for a locked boat. Any other
      // may still go by an older state of the lending.
      const geradeGehoert = zahl(3) === 0;
      if (geradeGehoert) await imNetz(von);
      // Taken before the engine starts, and nothing up to then may move the clock: the run is
      // found again below by this very start.
      const um = uhr.jetzt();
      const [leihboot] = await tuer.leihFahrzeuge();
      const kosten = { gruppe: 'instandhaltung', bezeichnung: 'Impeller', betrag: '1' };
      const posten = leihboot && (await tuer.kostenAnlegen(leihboot.fahrzeug.id, kosten));
      if (posten?.ok) {
        // The service doesn't know where the boat is, and takes a cost for one of any day that it may be.
        const dabei = () => {
          // For an entry at 20:00 UTC on the 3rd this gives the 3rd twice and the 4th. If the
          // lending ends with the 3rd, one day says yes and the other no, and the answer is null.
          const tage = [-12, 0, 14].map((h) =>
            new Date(Date.parse(um) + h * STUNDE_MS).toISOString().slice(0, 10),
          );
          const moegliche = new Set(tage.map((tag) => hat(email, um, tag)));
          return moegliche.size === 1 ? moegliche.has(true) : null;
        };
        eintraege.push({ id: posten.id, von, dabei, bisher: [] });
      } else if (geradeGehoert && hat(email, um)) gesperrt.push(`${email} ${um}`);
      if (!leihboot || !(await tuer.motorStart(motor, UNTERWEGS)).ok) return;
      uhr.weiter({ stunden: 1 });
      gelungen(await tuer.motorStopp(motor, UNTERWEGS));
      const { standId } =
        (await tuer.laufDokument()).laeufe.find(({ start }) => start === um) ?? {};
      // One end of the hour within the lending is enough. A run from 09:00 to 10:00 belongs to a
      // lending ended at 09:30 by its start, and one past midnight into the first day by its end.
      const dabei = () =>
        hat(email, um) || hat(email, new Date(Date.parse(um) + STUNDE_MS).toISOString());
      eintraege.push({ id: standId ?? '', von, dabei, bisher: [] });
    };
    /** The owner's tablet on the pier seldom finds the network. */
    const probelauf = async () => {
      // Runs only while no lending is open. These hours carry no guest, so they are counted apart
      // for the sum at the end.
      gelungen(await annas.motorStart(motor));
      uhr.weiter({ stunden: 1 });
      gelungen(await annas.motorStopp(motor));
      annasStunden++;
    };

    for (let i = 0; i < SCHRITTE && uhr.jetzt() < '2026-07-29'; i++) {
      // The first step has to invite, or there would be nothing to walk with. A 6 falls through to
      // an entry by a borrower while a lending is open, as do all numbers from 7 up.
      const was = zahl(14);
      if (i === 0 || was < 2) await einladen();
      else if (was < 3) await beenden();
      else if (was < 4) await annehmen();
      else if (was < 6) await imNetz(eines(leiher));
      else if (was < 7 && offene().length === 0) await probelauf();
      else await eintragen(eines(leiher));
      await nachsehen();
      uhr.weiter({ stunden: 1 + zahl(12), minuten: zahl(60) });
    }
    await nachsehen();
    for (let i = 0; i < 3; i++) {
      // The borrowers go first, so that what they still hold back is there for the owner's devices
      // to fetch in the same round.
      for (const geraet of leiher) await imNetz(geraet);
      for (const tuer of [anna, annas]) gelungen(await tuer.abgleichAusfuehren());
    }

    for (const tuer of [anna, annas]) {
      const [kosten, staende] = await Promise.all([
        tuer.speicher.wo('kosten', 'fahrzeugId', boot),
        tuer.speicher.wo('zaehlerstaende', 'zaehlerId', zaehler),
      ]);
      const da = new Set([...kosten, ...staende].map(({ id }) => id));
      // What was sent while it belonged to none, or to one that was shortened since, may be either.
      const klare = eintraege.filter(
        ({ bisher }) => new Set(bisher).size === 1 && bisher[0] !== null,
      );
      // Wrong in both directions: an entry with only yes must be there, and one with only no must
      // be missing. One with a no and then a yes is not judged.
      const falsche = klare.filter(({ id, bisher }) => da.has(id) !== bisher[0]);
      expect(falsche.map(({ id, von, bisher }) => [id, von.email, bisher[0]])).toEqual([]);
      const gefahren = staende.filter(({ gast }) => gast).length;
      // Each run is one hour, so 12 guest runs and 3 of the owner make 115. This also holds for
      // the entries left out above, because it counts the guest states that did arrive.
      expect((await tuer.neuesterStand(zaehler))?.wert).toBe(100 + gefahren + annasStunden);
    }
    expect(gesperrt).toEqual([]);
    await netz.beenden();
  },
);

/**
 * Days written as year, month and day sort as texts in the order of time.
 */
function nachEnde([, a]: [string, Leihe], [, b]: [string, Leihe]): number {
  return vergleicheTexte(a.bis, b.bis);
}
