// Three devices of one account, one of them without keyword and one with a clock that runs ahead for a
// while, correct the same few objects while they seldom meet. Each value is typed only once, so it shows
// whose counts in the end: no value that its user saw and replaced, and none but those typed last.
import { expect, test } from 'vitest';
import { laufendeReise } from '../../src/anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neuePerson } from '../../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Daten } from '../../src/daten.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import type { Ergebnis } from '../../src/kern/regeln/ergebnis.ts';
import type { Werte } from '../../src/kern/regeln/werte.ts';
import { Testnetz } from '../../src/konto/daten/beispiele/dienst.ts';
import { saaten } from './eingaben.ts';

const WORT = 'Sturmvogel 7';
/**
 * Has to stay even: the clock that runs ahead is put right at the step that equals exactly half,
 * and 31 / 2 = 15.5 would never come up.
 */
const SCHRITTE = 30;
/**
 * More than the whole walk lasts, as 30 steps of about half an hour at most come to some 15 hours.
 * What is typed while the clock is ahead thus stays dated in the future of the other devices until
 * the end.
 */
const VORAUS = { stunden: 30 };

interface Geraet {
  readonly tuer: Daten;
  readonly uhr: Uhr;
}

interface Ding {
  readonly felder: readonly string[];
  laden(tuer: Daten): Promise<{ readonly aktuell: { readonly werte: Werte } } | null>;
  aendern(tuer: Daten, werte: Werte): Promise<Ergebnis<unknown>>;
}

test.each(saaten())(
  'of each value the last change counts on all devices (seed %i)',
  async (saat) => {
    const { zahl, eines } = wuerfel(saat);
    const dienst = await Testnetz.knuepfen();
    const geraete: Geraet[] = [];
    // With every second seed it has seen everything, and then lost its keyword.
    for (const wort of [WORT, WORT, saat % 2 ? null : WORT]) {
      const uhr = new Uhr();
      geraete.push({ uhr, tuer: await dienst.geraet({ uhr, wort }) });
    }
    // One device after the other, so what the last one sends reaches the first only in the next
    // round.
    const alle = async () => {
      for (const { tuer } of geraete) gelungen(await tuer.abgleichAusfuehren());
    };
    const [erstes, vorgehendes, ohneWort] = geraete as [Geraet, Geraet, Geraet];
    // A third of them, so that the devices meet at each more often.
    const dinge = (await dingeVon(erstes.tuer)).filter((_, i) => (saat + i) % 3 === 0);
    await alle();
    await ohneWort.tuer.geheimWortEntfernen();

    /** By field: the typed values that nobody has replaced. */
    const letzte = new Map<string, Set<string>>();
    const werteVon = async (ding: Ding, tuer: Daten) =>
      (await ding.laden(tuer))?.aktuell.werte ?? {};
    // The place in the list belongs to the key, as several objects have a field of the same name.
    // With seed 0, „0 notiz“ is that of the trip and „1 notiz“ that of the costs.
    const name = (ding: Ding, feld: string) => `${dinge.indexOf(ding)} ${feld}`;
    // Types one new value over whatever the device shows at the moment, and then books it in the
    // map. A device that does not find the object skips the step.
    const tippen = async (tuer: Daten, nr: number) => {
      const ding = eines(dinge);
      const feld = eines(ding.felder);
      const werte = (await ding.laden(tuer))?.aktuell.werte;
      if (!werte) return;
      const neu = feld === 'telefon' ? `0431 ${nr}` : `Wert ${nr}`;
      gelungen(await ding.aendern(tuer, { ...werte, [feld]: neu }));
      const offene = letzte.get(name(ding, feld)) ?? new Set();
      // Strikes out only the value that this device had before its eyes; one typed elsewhere and
      // not yet fetched stays. If two devices type „Wert 4“ and „Wert 7“ over the same old value,
      // both remain. If a device that has fetched „Wert 4“ then types „Wert 9“, „Wert 7“ and „Wert
      // 9“ are left, and either may win.
      offene.delete(String(werte[feld]));
      letzte.set(name(ding, feld), offene.add(neu));
    };

    vorgehendes.uhr.weiter(VORAUS);
    for (let i = 0; i < SCHRITTE; i++) {
      const minuten = 1 + zahl(30);
      for (const { uhr } of geraete) uhr.weiter({ minuten });
      if (i === SCHRITTE / 2) vorgehendes.uhr.weiter({ stunden: -VORAUS.stunden });
      const { tuer } = eines(geraete);
      if (zahl(3) > 0) {
        await tippen(tuer, i);
        continue;
      }
      // Drawn once for the run, while each request of a bad run draws again whether it fails. So a
      // run can break off after some requests have got through. The error comes before the call of
      // tun, so a failed request is not passed on.
      const schlecht = zahl(4) === 0;
      dienst.stoerung = (_, tun) => {
        if (schlecht && zahl(3) === 0) throw new TypeError('Failed to fetch');
        return tun();
      };
      await tuer.abgleichAusfuehren();
    }

    // The last disturbance would otherwise stay in place and could make the closing rounds fail.
    dienst.stoerung = (_, tun) => tun();
    await ohneWort.tuer.geheimWortSetzen(WORT);
    for (let runde = 0; runde < 5; runde++) await alle();
    // Emptied only after the five rounds: the run that follows must find nothing left to send,
    // which shows that the devices have settled and do not keep answering each other.
    dienst.anfragen.length = 0;
    await alle();
    expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
    await dienst.beenden();
    for (const ding of dinge) {
      const staende = await Promise.all(geraete.map(({ tuer }) => werteVon(ding, tuer)));
      for (const feld of ding.felder) {
        // A missing field counts as empty text, so a device that has no value and one that has an
        // empty text agree.
        const [wert, ...andere] = staende.map((werte) => String(werte[feld] ?? ''));
        expect(andere).toEqual([wert, wert]);
        const offene = letzte.get(name(ding, feld));
        // Fields that nobody typed into have no entry and are only compared between the devices.
        if (offene) expect([...offene], name(ding, feld)).toContain(wert);
      }
    }
  },
);

/**
 * Gives ten objects, created in an order that has the identifiers ready when they are needed, such
 * as boat and person before the trip. The test takes about a third of them: seed 0 the places 0,
 * 3, 6 and 9, seed 1 the places 2, 5 and 8.
 */
async function dingeVon(tuer: Daten): Promise<readonly Ding[]> {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const motor = await idVon(tuer.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  const schaden = { schadenart: 'glas', datum: '2026-06-14', hergang: 'Steinschlag' };
  const bericht = await idVon(tuer.schadensberichtAnlegen(boot, null, schaden));
  const anna = await neuePerson(tuer, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  const { id: reise } = await laufendeReise(tuer, { fahrzeugId: boot, verantwortlichId: anna });
  await tuer.ereignisartenAusVorschlaegen();
  const ereignis = await idVon(tuer.ereignisSchnell(reise, 'Notiz', { text: 'Delfine' }));
  const oel = {
    bezeichnung: 'Öl',
    kategorie: 'wartung',
    kalenderWert: 1,
    kalenderEinheit: 'jahre',
  };
  const frist = await idVon(tuer.fristAnlegen(boot, null, oel));
  const liegeplatz = { gruppe: 'variabel', bezeichnung: 'Liegeplatz', betrag: '20' };
  const posten = await idVon(tuer.kostenAnlegen(boot, liegeplatz));
  const kiel = await idVon(tuer.ortAnlegen({ bezeichnung: 'Kiel' }));
  const pumpe = { bezeichnung: 'Pumpe', gemeldetAm: tuer.heute(), auswirkung: 'keine' };
  const vorgang = await idVon(tuer.vorgangAnlegen(boot, null, 'stoerung', pumpe));
  return [
    {
      felder: ['bezeichnung', 'notiz'],
      laden: (t) => t.aktivitaetLaden(reise),
      aendern: (t, werte) => t.aktivitaetAendern(reise, werte),
    },
    {
      felder: ['text', 'ortName'],
      laden: (t) => t.ereignisLaden(ereignis),
      aendern: (t, werte) => t.ereignisAendern(ereignis, werte),
    },
    {
      felder: ['bezeichnung'],
      laden: (t) => t.fristLaden(frist),
      aendern: (t, werte) => t.fristAendern(frist, werte),
    },
    {
      felder: ['bezeichnung', 'notiz'],
      laden: (t) => t.kostenLaden(posten),
      aendern: (t, werte) => t.kostenAendern(posten, werte),
    },
    {
      felder: ['bezeichnung', 'notiz'],
      laden: (t) => t.ortLaden(kiel),
      aendern: (t, werte) => t.ortAendern(kiel, werte),
    },
    {
      felder: ['bezeichnung', 'beschreibung'],
      laden: (t) => t.vorgangLaden(vorgang),
      aendern: (t, werte) => t.vorgangAendern(vorgang, werte),
    },
    {
      felder: ['bezeichnung', 'marke', 'modell'],
      laden: (t) => t.fahrzeugLaden(boot),
      aendern: (t, werte) => t.fahrzeugAendern(boot, werte),
    },
    {
      felder: ['bezeichnung', 'hersteller', 'modell'],
      laden: (t) => t.komponenteLaden(motor),
      aendern: (t, werte) => t.komponenteAendern(motor, werte),
    },
    {
      felder: ['bezeichnung', 'telefon', 'notiz'],
      laden: (t) => t.personLaden(anna),
      aendern: (t, werte) => t.personAendern(anna, werte),
    },
    {
      felder: ['hergang', 'ort', 'zeugen'],
      // A damage report is loaded without the shell that the other objects have, so it is wrapped
      // here; null stays null.
      laden: async (t) => {
        const geladen = await t.schadensberichtLaden(bericht);
        return geladen && { aktuell: geladen };
      },
      aendern: (t, werte) => t.schadensberichtAendern(bericht, null, werte),
    },
  ];
}
