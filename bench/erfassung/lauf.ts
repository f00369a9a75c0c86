// Captures drawn papers on the road that the pages take, and prints how well they were read.
import { afterAll, describe, expect, test } from 'vitest';
import { neueTuer } from '../../src/anwendung/beispiele/tuer.ts';
import { beenden, lesen } from '../../src/erfassung/daten/motor/index.ts';
import { artName, artVon } from '../../src/erfassung/regeln/erfassung/index.ts';
import { aufnehmen } from '../../src/erfassung/seiten/aufnahme/lesen.ts';
import { ergebnisAufbauen } from '../../src/erfassung/seiten/ergebnis/aufbau.ts';
import {
  type Sitzung,
  vorgabeAnwenden,
  vorgabeSetzen,
} from '../../src/erfassung/seiten/sitzung.ts';
import { datenSetzen } from '../../src/kern/seiten/zustand.ts';
import { median } from '../messen.ts';
import { fotografiert, type Wegname, wegeFuer } from './foto.ts';
import type { Papier } from './papier.ts';
import { type Befund, URTEILE, urteilen } from './urteil.ts';

type Erfassung = {
  readonly papier: Papier;
  readonly weg: Wegname;
  readonly artId: string | null;
  readonly befunde: readonly Befund[];
  readonly sekunden: number;
  readonly pause: number;
};

/** Two sides are read up to fourteen times each, perhaps on a busy machine. */
const LANG = { timeout: 900_000 };

/** The papers take turns in the ways of being photographed, each in `jePapier` of them. */
export function papiereErfassen(titel: string, papiere: readonly Papier[], jePapier = 1): void {
  const faelle = papiere.flatMap((papier, saat) => {
    const wege = papier.seiten[0] ? wegeFuer(papier.seiten[0]) : [];
    return Array.from({ length: jePapier }, (_, n) => {
      // With five ways and `jePapier` 2, paper 0 takes ways 0 and 2, paper 4 takes ways 4 and 1. A
      // paper without sides has no ways: the index becomes NaN, the lookup finds nothing and
      // 'straight' steps in.
      const weg = wege[(saat + n * 2) % wege.length] ?? 'straight';
      return { papier, name: papier.name, weg, saat };
    });
  });
  // Shared by the cases below and read once in `afterAll`. A case that throws before its push is
  // missing from the report.
  const erfassungen: Erfassung[] = [];

  describe(titel, () => {
    test.each(faelle)('$name, $weg', LANG, async ({ papier, weg, saat }) => {
      datenSetzen(neueTuer());
      const fotos = await Promise.all(
        papier.seiten.map((seite) => fotografiert(seite, papier.schrift, weg, saat)),
      );
      // The photos are drawn before both measurements start, so the figures cover reading and
      // building the result, not the drawing.
      const pausen = pausenMessen();
      const beginn = performance.now();
      const s = await erfasst(fotos);
      // Per photo, so that papers of one and of two sides compare: 9000 ms for two photos count as
      // 4.5 s.
      const sekunden = (performance.now() - beginn) / 1000 / fotos.length;
      // The roles come from the kind the paper should have, not from the one recognised. Where no
      // such kind is found, none are asked for.
      const gefragt = artVon(papier.artId)?.angaben.map(({ rolle }) => rolle) ?? [];
      const befunde = urteilen(papier, s, gefragt);
      erfassungen.push({ papier, weg, artId: s.artId, befunde, sekunden, pause: await pausen() });
      // Only the number of photos is expected here. Misread values show in the report and fail no
      // case.
      expect(s.fotos).toHaveLength(fotos.length);
    });

    afterAll(async () => {
      console.log(bericht(titel, erfassungen));
      await beenden();
    });
  });
}

async function erfasst(fotos: readonly Blob[]): Promise<Sitzung> {
  vorgabeSetzen(null);
  const s = vorgabeAnwenden();
  // One after the other, because each photo goes into the same session; this also keeps the sides
  // in their order.
  for (const foto of fotos) await aufnehmen(s, await lesen(foto));
  await ergebnisAufbauen(s);
  return s;
}

/** For how long at most the page could not answer a finger. */
function pausenMessen(): () => Promise<number> {
  // The zero stands for no long task at all; `Math.max` of an empty list would be -Infinity.
  const dauern = [0];
  const beobachter = new PerformanceObserver((liste) => {
    dauern.push(...liste.getEntries().map(({ duration }) => duration));
  });
  // Long tasks are reported from 50 ms up, so the result is either 0 or about 50 and more.
  beobachter.observe({ type: 'longtask' });
  return async () => {
    // Entries arrive asynchronously. The wait lets the last ones come in before the observer is
    // cut off; `sekunden` is already fixed by then.
    await new Promise((weiter) => setTimeout(weiter, 50));
    beobachter.disconnect();
    return Math.round(Math.max(...dauern));
  };
}

function bericht(titel: string, erfassungen: readonly Erfassung[]): string {
  // Grouped by the kind a paper should have, so a capture taken for another kind lowers the row of
  // the right one.
  const arten = new Set(erfassungen.map(({ papier }) => papier.artId));
  const zeilen = Array.from(arten, (artId) =>
    zeile(
      artId ?? 'no kind',
      erfassungen.filter(({ papier }) => papier.artId === artId),
    ),
  );
  const kopf = [titel, 'captures', 'kind known', ...URTEILE, 's a photo', 'longest pause, ms'];
  const tabelle = [kopf, kopf.map(() => '---'), ...zeilen, zeile('all', erfassungen)];
  return [
    tabelle.map((zellen) => `| ${zellen.join(' | ')} |`).join('\n'),
    liste('Wrong and sure', erfassungen, ({ befunde }) =>
      befunde
        .filter(({ urteil }) => urteil === 'WRONG AND SURE')
        .map(({ rolle, wert }) => `${rolle} „${wert}“`),
    ),
    liste('Taken for another kind', erfassungen, ({ papier, artId }) =>
      artId === papier.artId ? [] : [artId ? artName(artId) : 'none'],
    ),
  ].join('\n\n');
}

function zeile(name: string, erfassungen: readonly Erfassung[]): string[] {
  const urteile = erfassungen.flatMap(({ befunde }) => befunde.map(({ urteil }) => urteil));
  // The order must match `kopf` in `bericht`. A paper that no kind is made for counts as known
  // when the session has no kind either, as null equals null.
  const zahlen = [
    erfassungen.length,
    erfassungen.filter(({ papier, artId }) => papier.artId === artId).length,
    ...URTEILE.map((gesucht) => urteile.filter((urteil) => urteil === gesucht).length),
    median(erfassungen.map(({ sekunden }) => sekunden)).toFixed(1),
    Math.max(...erfassungen.map(({ pause }) => pause)),
  ];
  return [name, ...zahlen.map(String)];
}

function liste(
  titel: string,
  erfassungen: readonly Erfassung[],
  worte: (erfassung: Erfassung) => readonly string[],
): string {
  const zeilen = erfassungen.flatMap((erfassung) => {
    const gefunden = worte(erfassung).join(', ');
    return gefunden ? [`- ${erfassung.papier.name}, ${erfassung.weg}: ${gefunden}`] : [];
  });
  return [`${titel}:`, ...(zeilen.length ? zeilen : ['nothing'])].join('\n');
}
