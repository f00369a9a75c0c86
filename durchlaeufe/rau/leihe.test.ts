// Two devices of an owner and two of a borrower work on one boat, over a network that loses requests
// and answers, and both lie. In the end all of them know the same, each entry once, and what neither has
// lent stands as it stood. Then the owner takes the boat back: what was entered before still comes home,
// and nothing that comes later.
import { expect, test } from 'vitest';
import { gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../../src/freigaben/beispiele/leihe.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { saaten } from './eingaben.ts';
import { abdruck, besitzerLuegt, eigenesAnlegen, leiherLuegt } from './luegner.ts';

const SCHRITTE = 60;
/**
 * Once the network is quiet again, none of these rounds may meet a conflict, and the last of them
 * may no longer send anything.
 */
const RUHIGE_RUNDEN = 6;
const ERZWUNGEN = { erzwingen: true };
const FRIST = {
  ...{ bezeichnung: 'Ölwechsel', kategorie: 'wartung', wirkung: 'sperre' },
  ...{ kalenderWert: 1, kalenderEinheit: 'jahre' },
};

interface Geraet {
  readonly tuer: Daten;
  /** The boat as this account has it. */
  readonly boot: string;
}

test.each(saaten())(
  'owner and borrower come to rest with the same boat (seed %i)',
  async (saat) => {
    const { zahl, eines } = wuerfel(saat);
    const netz = await Leihnetz.knuepfen();
    const [anna, annas, kim, kims] = [
      ...[await netz.geraet(ANNA), await netz.geraet(ANNA)],
      ...[await netz.geraet(KIM), await netz.geraet(KIM)],
    ] as [Daten, Daten, Daten, Daten];
    const { boot, freigabeId, leihboot } = await verleihen(anna, kim);
    const motor = await idVon(
      anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }),
    );
    const frist = await idVon(anna.fristAnlegen(boot, motor, FRIST));
    const besitzer: Geraet[] = [anna, annas].map((tuer) => ({ tuer, boot }));
    const leiher: Geraet[] = [kim, kims].map((tuer) => ({ tuer, boot: leihboot }));
    const alle = [...leiher, ...besitzer];
    // Lets each device sync the lending first and then its own account, the borrower's devices
    // before the owner's. The list of requests is emptied at the start, so `geschrieben` holds
    // just what this round sent other than by GET.
    const runde = async () => {
      netz.anfragen.length = 0;
      let konflikte = 0;
      for (const { tuer } of alle) {
        await tuer.leihSynchronisieren(ERZWUNGEN);
        konflikte += gelungen(await tuer.abgleichAusfuehren()).konflikte;
      }
      // The owner's content is fetched once a day.
      netz.uhr.weiter({ stunden: 25 });
      return { konflikte, geschrieben: netz.anfragen.filter(({ ruf }) => !ruf.startsWith('GET')) };
    };
    const [annasEigenes, kimsEigenes] = [await eigenesAnlegen(anna), await eigenesAnlegen(kim)];
    // Both devices of a person must hold that person's own things before the fingerprint is taken.
    // Something that arrived later would look like a change made by the other side.
    for (let i = 0; i < 2; i++) await runde();
    const unberuehrt = () =>
      Promise.all([
        ...[anna, annas].map((tuer) => abdruck(tuer, annasEigenes)),
        ...[kim, kims].map((tuer) => abdruck(tuer, kimsEigenes)),
      ]);
    const vorher = await unberuehrt();

    // What every device must show in the end. A move writes here only after its operation has
    // succeeded on the device, whether or not the network has heard of it yet.
    const soll = { teile: [] as string[], motor: 'Motor', stunden: 0, faelle: 0, posten: 0 };
    // Counted from the store and not from 0, so that whatever the setup has already left there is
    // part of the sum.
    let erledigt = (await anna.speicher.alle('durchfuehrungen')).length;
    const beide = [
      async ({ tuer, boot }: Geraet, name: string) => {
        const teil = { bezeichnung: name, bleibt: 'ja' };
        await idVon(tuer.komponenteAnlegen(boot, motor, null, teil));
        soll.teile.push(name);
      },
      async ({ tuer }: Geraet, name: string) => {
        // Each rename overwrites the one before, on whichever device it was made. So the latest by
        // the clock has to win everywhere, and the clock moves on after each step to keep two
        // renames from bearing the same time.
        gelungen(await tuer.komponenteAendern(motor, { bezeichnung: name }));
        soll.motor = name;
      },
      ({ tuer }: Geraet) => tuer.abgleichAusfuehren(),
      ({ tuer }: Geraet) => tuer.leihSynchronisieren(ERZWUNGEN),
    ];
    const nurLeiher = [
      async ({ tuer }: Geraet) => {
        gelungen(await tuer.motorStart(motor));
        // The clock is shared and stands still unless it is moved, so a run lasts exactly one hour
        // and adds exactly 1 to the expected hours.
        netz.uhr.weiter({ stunden: 1 });
        gelungen(await tuer.motorStopp(motor));
        soll.stunden++;
      },
      async ({ tuer, boot }: Geraet, bezeichnung: string) => {
        await idVon(
          tuer.vorgangAnlegen(boot, motor, 'stoerung', { bezeichnung, auswirkung: 'keine' }),
        );
        soll.faelle++;
      },
      async ({ tuer, boot }: Geraet, bezeichnung: string) => {
        const posten = { gruppe: 'instandhaltung', bezeichnung, betrag: '1', datum: tuer.heute() };
        await idVon(tuer.kostenAnlegen(boot, posten));
        soll.posten++;
      },
      async ({ tuer }: Geraet) => {
        await idVon(tuer.durchfuehrungAnlegen(frist, { datum: tuer.heute() }));
        erledigt++;
      },
    ];
    // A 0 loses the request before it is carried out. A 1 carries it out and loses only the
    // answer, so the service has acted although the device sees a failure and will try again. From
    // 2 on the answer gets through. The second case is the one that would double entries.
    netz.stoerung = async (_, tun) => {
      const verloren = zahl(5);
      const antwort = verloren === 0 ? null : await tun();
      if (verloren < 2) throw new TypeError('Failed to fetch');
      return antwort;
    };
    for (let i = 0; i < SCHRITTE; i++) {
      // The lies are spread among the honest steps, at 0, 5, 10 and at 2, 7, 12 and so on. The
      // owner's lie about a thing is taken back only if the same thing is drawn again, so some may
      // still stand when the network becomes quiet.
      if (i % 5 === 0) await leiherLuegt(kim, freigabeId, eines(annasEigenes));
      if (i % 5 === 2) await besitzerLuegt(anna, boot, eines(kimsEigenes));
      const geraet = eines(alle);
      // `alle` holds the same objects as `leiher`, which is why `includes` can tell the two sides
      // apart. The number of the step makes each name unique, so a part that is lost or doubled
      // shows in the list of names.
      await eines(leiher.includes(geraet) ? [...beide, ...nurLeiher] : beide)(
        geraet,
        `Eintrag ${i}`,
      );
      netz.uhr.weiter({ minuten: 5 });
    }
    netz.stoerung = (_, tun) => tun();

    const runden = [];
    for (let i = 0; i < RUHIGE_RUNDEN; i++) runden.push(await runde());
    expect(runden.map(({ konflikte }) => konflikte)).toEqual(runden.map(() => 0));
    // Being at rest means that a whole round only reads. A device that kept sending the same entry
    // again would pass the check for conflicts and fail here.
    expect(runden.at(-1)?.geschrieben).toEqual([]);
    expect(await unberuehrt()).toEqual(vorher);
    for (const { tuer, boot } of alle) {
      const teile = await tuer.komponentenListe(boot);
      const name = ({ aktuell }: (typeof teile)[number]) => String(aktuell.werte.bezeichnung);
      const [stand] = await tuer.zaehlerListe(boot);
      // The engine is picked by its identifier and its names are joined, so a second one would
      // show as two names and a missing one as none. The other parts are sorted on both sides,
      // because their order may differ between devices.
      expect({
        teile: teile
          .filter(({ komponente }) => komponente.id !== motor)
          .map(name)
          .sort(),
        motor: teile
          .filter(({ komponente }) => komponente.id === motor)
          .map(name)
          .join(),
        stunden: stand?.stand?.wert ?? 0,
        faelle: (await tuer.vorgaengeListe(boot)).length,
        posten: (await tuer.kostenListe(boot)).length,
        erledigt: (await tuer.speicher.alle('durchfuehrungen')).length,
      }).toEqual({ ...soll, teile: soll.teile.toSorted(), erledigt });
    }

    const eintragen = async ({ tuer, boot: fahrzeug }: Geraet, bezeichnung: string) => {
      await idVon(tuer.komponenteAnlegen(fahrzeug, motor, null, { bezeichnung, bleibt: 'ja' }));
      gelungen(await tuer.motorStart(motor));
      netz.uhr.weiter({ stunden: 1 });
      gelungen(await tuer.motorStopp(motor));
    };
    // No round runs between this entry and the withdrawal, so the device may still be holding it
    // back when the lending ends. The minutes on both sides of the withdrawal keep the order of
    // the three events clear.
    await eintragen(eines(leiher), 'Zuletzt');
    netz.uhr.weiter({ minuten: 5 });
    gelungen(await anna.freigabeWiderrufen(freigabeId));
    netz.uhr.weiter({ minuten: 5 });
    // Out of the network nobody on board knows it.
    await eintragen(eines(leiher), 'Zu spät');
    await leiherLuegt(kim, freigabeId, eines(annasEigenes));
    for (let i = 0; i < 3; i++) await runde();
    expect(await unberuehrt()).toEqual(vorher);
    for (const { tuer } of besitzer) {
      const namen = (await tuer.komponentenListe(boot)).map(({ aktuell }) => aktuell.werte);
      expect(namen).toContainEqual(expect.objectContaining({ bezeichnung: 'Zuletzt' }));
      expect(namen).not.toContainEqual(expect.objectContaining({ bezeichnung: 'Zu spät' }));
      // Two more hours were run, but only the one before the withdrawal counts: with 7 expected
      // hours the meter shows 8 and not 9.
      expect((await tuer.zaehlerListe(boot))[0]?.stand?.wert).toBe(soll.stunden + 1);
    }
    // The borrower keeps the boat as it was at the end of the lending: the late hour is gone here
    // too, and a change is refused.
    for (const { tuer } of leiher) {
      expect((await tuer.zaehlerListe(leihboot))[0]?.stand?.wert).toBe(soll.stunden + 1);
      expect((await tuer.komponenteAendern(motor, { bezeichnung: 'Meiner' })).ok).toBe(false);
    }
    await netz.beenden();
  },
);
