// An owner and a borrower with two devices use one boat for days, over a network that loses calls and
// answers. In the end all have the same boat, and nothing of it is missing or there twice.
import { expect, onTestFinished, test } from 'vitest';
import { gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import { nameVon } from '../../src/fahrzeuge/regeln/fahrzeug.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../../src/freigaben/beispiele/leihe.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { saaten } from './eingaben.ts';

const SCHRITTE = 50;
const RUHIGE_RUNDEN = 4;
const BORDBUCH = { bezeichnung: 'Bordbuch', gehoertZu: 'fahrzeug', hatAblauf: 'nein' };

interface Soll {
  readonly teile: Set<string>;
  readonly kosten: Set<string>;
  readonly nachweise: Set<string>;
  stunden: number;
}

test.each(saaten())(
  'owner and borrower come to rest with the same boat (seed %i)',
  async (saat) => {
    const w = wuerfel(saat);
    const netz = await Leihnetz.knuepfen();
    onTestFinished(() => netz.beenden());
    const anna = await netz.geraet(ANNA, 'Sturmvogel 7');
    const kims = [await netz.geraet(KIM, 'Albatros 12'), await netz.geraet(KIM, 'Albatros 12')];
    const alle = [anna, ...kims];
    const { boot, leihboot } = await verleihen(anna, kims[0] as Daten);
    const motor = await idVon(
      anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }),
    );
    const { id: zaehler } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(zaehler, { wert: 100 }));
    await idVon(anna.nachweisartAnlegen(BORDBUCH));
    await runde(netz, alle);
    await runde(netz, alle);

    const soll: Soll = { teile: new Set(), kosten: new Set(), nachweise: new Set(), stunden: 100 };
    netz.stoerung = async (_, tun) => {
      const was = w.zahl(20);
      if (was === 0) throw new TypeError('Failed to fetch');
      const antwort = await tun();
      if (was === 1) throw new TypeError('Failed to fetch');
      return was === 2 ? {} : antwort;
    };
    for (let i = 0; i < SCHRITTE; i++) {
      netz.uhr.weiter(w.zahl(5) ? { minuten: 1 } : { stunden: 3 });
      for (const tuer of alle) if (w.zahl(3)) await minute(tuer);
      const tuer = w.eines(kims);
      const bord = { netz, leihboot, motor, name: `Nr. ${i}` };
      if (w.zahl(4)) await benutzen(tuer, w.zahl(5), bord, soll);
      else await tuer.leihSynchronisieren({ erzwingen: true });
    }

    netz.stoerung = (_, tun) => tun();
    for (let i = 0; i < RUHIGE_RUNDEN; i++) await runde(netz, alle);
    netz.anfragen.length = 0;
    await runde(netz, alle);
    expect(netz.anfragen.filter(({ ruf }) => !ruf.startsWith('GET'))).toEqual([]);
    const erwartet = {
      teile: ['Motor', ...soll.teile].sort(),
      kosten: [...soll.kosten].sort(),
      nachweise: [...soll.nachweise].sort(),
      stunden: [soll.stunden],
    };
    for (const tuer of alle)
      expect(await bild(tuer, tuer === anna ? boot : leihboot)).toEqual(erwartet);
  },
);

interface Bord {
  readonly netz: Leihnetz;
  readonly leihboot: string;
  readonly motor: string;
  readonly name: string;
}

/** What a borrower does on board. */
async function benutzen(tuer: Daten, was: number, bord: Bord, soll: Soll): Promise<void> {
  const { netz, leihboot, motor, name } = bord;
  if (was === 0) {
    const teil = { bezeichnung: name, bleibt: 'ja', notiz: 'meins' };
    await idVon(tuer.komponenteAnlegen(leihboot, motor, null, teil));
    soll.teile.add(name);
  } else if (was === 1) {
    const teil = await angekommenes(tuer, leihboot);
    if (teil && (await tuer.komponenteLoeschen(teil.id)).ok) soll.teile.delete(teil.name);
  } else if (was === 2) {
    if (!(await tuer.motorStart(motor)).ok) return;
    netz.uhr.weiter({ stunden: 1 });
    soll.stunden += gelungen(await tuer.motorStopp(motor)).stunden;
  } else if (was === 3) {
    const posten = { gruppe: 'instandhaltung', betrag: '5', datum: tuer.heute() };
    await idVon(tuer.kostenAnlegen(leihboot, { ...posten, bezeichnung: name }));
    soll.kosten.add(name);
  } else {
    const [art] = await tuer.nachweisartenListe('fahrzeug');
    const artId = art?.objekt.id ?? (await idVon(tuer.nachweisartAnlegen(BORDBUCH)));
    const roh = { nummer: name, datei: new Blob([name]) };
    await idVon(tuer.nachweisAnlegen('fahrzeug', leihboot, artId, roh));
    soll.nachweise.add(name);
  }
}

/** A part of the borrower that this device knows to be with the owner. */
async function angekommenes(tuer: Daten, leihboot: string) {
  const buch = JSON.stringify(await tuer.einstellungLesen(`leihrueck-${leihboot}`));
  const teil = (await tuer.komponentenListe(leihboot)).find(
    ({ komponente }) => komponente.bleibt && buch.includes(komponente.id),
  );
  return teil && { id: teil.komponente.id, name: nameVon(teil) };
}

/** What the timers of a device do. */
async function minute(tuer: Daten): Promise<void> {
  await tuer.leihRueckSenden();
  await tuer.leihStaendeSenden();
  await tuer.abgleichAusfuehren();
}

async function runde(netz: Leihnetz, alle: readonly Daten[]): Promise<void> {
  netz.uhr.weiter({ stunden: 25 });
  for (const tuer of alle) {
    await tuer.leihSynchronisieren({ erzwingen: true });
    await tuer.leihPapiereAbgleichen({ erzwingen: true });
    gelungen(await tuer.abgleichAusfuehren());
  }
}

async function bild(tuer: Daten, boot: string) {
  const nachweise = await tuer.nachweiseListe('fahrzeug', boot);
  return {
    teile: (await tuer.komponentenListe(boot)).map(nameVon).sort(),
    kosten: (await tuer.kostenListe(boot)).map(nameVon).sort(),
    nachweise: nachweise.map(({ aktuell }) => aktuell.werte['nummer']).sort(),
    stunden: (await tuer.zaehlerListe(boot)).map(({ stand }) => stand?.wert),
  };
}
