// How well capture reads, and how long it takes. The figure that counts most is „wrong but sure“.
import { afterAll, describe, expect, test } from 'vitest';
import { neueTuer } from '../src/anwendung/beispiele/tuer.ts';
import { beenden, lesen } from '../src/erfassung/daten/motor/index.ts';
import { aufnehmen } from '../src/erfassung/seiten/aufnahme/lesen.ts';
import { ergebnisAufbauen } from '../src/erfassung/seiten/ergebnis/aufbau.ts';
import { type Sitzung, vorgabeAnwenden, vorgabeSetzen } from '../src/erfassung/seiten/sitzung.ts';
import { datenSetzen } from '../src/kern/seiten/zustand.ts';
import { fotografiert, PAPIERE, type Papier, SCHRIFTEN, STOERUNGEN } from './erfassung/papiere.ts';

const URTEILE = ['right', 'WRONG BUT SURE', 'wrong, marked', 'not read'] as const;
type Urteil = (typeof URTEILE)[number];
type Zahlen = Record<Urteil, number>;

/** Every disturbance, and the undisturbed papers in each typeface. */
const FAELLE = [
  ...STOERUNGEN.map((stoerung, i) => {
    return { stoerung, schrift: SCHRIFTEN[i % SCHRIFTEN.length] ?? '' };
  }),
  ...SCHRIFTEN.slice(1).map((schrift) => ({ schrift, stoerung: { name: 'undisturbed' } })),
].map((fall, saat) => ({ ...fall, saat }));

/** A photo is read up to fourteen times, perhaps on a busy machine. */
const LANG = { timeout: 900_000 };

afterAll(beenden);

describe.each(PAPIERE)('a drawn $name', (papier) => {
  const jeFeld = Object.fromEntries(Object.keys(papier.werte).map((rolle) => [rolle, leer()]));
  const jeFoto: string[][] = [];
  const falsche: string[] = [];

  test.each(FAELLE)('in $schrift, $stoerung.name', LANG, async ({ saat, schrift, stoerung }) => {
    datenSetzen(neueTuer());
    const fotos = await Promise.all(
      papier.seiten.map((seite) => fotografiert(papier, seite, schrift, stoerung, saat)),
    );
    const pausen = pausenMessen();
    const beginn = performance.now();
    const s = await erfasst(fotos);
    const sekunden = (performance.now() - beginn) / 1000 / fotos.length;
    const imFoto = leer();
    for (const [rolle, zahlen] of Object.entries(jeFeld)) {
      const urteil = urteilen(papier, s, rolle);
      imFoto[urteil]++;
      zahlen[urteil]++;
      if (urteil === 'WRONG BUT SURE') falsche.push(`${rolle} „${s.felder[rolle]?.wert}“`);
    }
    const laengste = Math.round(await pausen());
    jeFoto.push([
      `${schrift}, ${stoerung.name}`,
      ...zellen(imFoto),
      sekunden.toFixed(1),
      String(laengste),
    ]);
    expect(s.fotos).toHaveLength(fotos.length);
  });

  afterAll(() => {
    const felder = Object.entries(jeFeld).map(([rolle, zahlen]) => [rolle, ...zellen(zahlen)]);
    const tabellen = [
      tabelle([`${papier.name}: field`, ...URTEILE], felder),
      tabelle([`${papier.name}: photo`, ...URTEILE, 's a photo', 'longest pause, ms'], jeFoto),
      `Wrong but sure: ${falsche.join(', ') || 'nothing'}`,
    ];
    console.log(tabellen.join('\n\n'));
  });
});

/** For how long at most the page could not answer a finger. */
function pausenMessen(): () => Promise<number> {
  const dauern = [0];
  const beobachter = new PerformanceObserver((liste) => {
    dauern.push(...liste.getEntries().map(({ duration }) => duration));
  });
  beobachter.observe({ type: 'longtask' });
  return async () => {
    await new Promise((weiter) => setTimeout(weiter, 50));
    beobachter.disconnect();
    return Math.max(...dauern);
  };
}

/** The same road that the pages take. */
async function erfasst(fotos: readonly Blob[]): Promise<Sitzung> {
  vorgabeSetzen(null);
  const s = vorgabeAnwenden();
  for (const foto of fotos) await aufnehmen(s, await lesen(foto));
  await ergebnisAufbauen(s);
  return s;
}

function urteilen({ artId, werte }: Papier, s: Sitzung, rolle: string): Urteil {
  const feld = s.artId === artId ? s.felder[rolle] : undefined;
  if (!feld?.wert) return 'not read';
  if (feld.wert === werte[rolle]) return 'right';
  return feld.status === 'sicher' ? 'WRONG BUT SURE' : 'wrong, marked';
}

function leer(): Zahlen {
  return { right: 0, 'WRONG BUT SURE': 0, 'wrong, marked': 0, 'not read': 0 };
}

function zellen(zahlen: Zahlen): string[] {
  return URTEILE.map((urteil) => String(zahlen[urteil]));
}

function tabelle(kopf: readonly string[], zeilen: readonly (readonly string[])[]): string {
  return [kopf, kopf.map(() => '---'), ...zeilen].map((z) => `| ${z.join(' | ')} |`).join('\n');
}
