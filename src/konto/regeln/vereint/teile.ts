import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsTafel, alsText, istTafel } from '../../../kern/regeln/werte.ts';
import { geltenderLauf } from '../../../zaehler/regeln/laeufeVereinen.ts';
import type { Lauf } from '../../../zaehler/regeln/lauf.ts';
import { inhaltVon, type Teil } from '../dokumentteile.ts';
import { type Angabe, angabenVon, folgt, gleichen, notizAus, zusammengesetzt } from './angaben.ts';

/** An entry of a settings document that two devices have changed. */
export interface Vereintes<T> {
  readonly gilt: T;
  /**
   * The same with the values of this device, where those of the other one count in their place. Of a form
   * its note names these fields alone.
   */
  readonly eigenes: T | null;
}

/** Whether it is filled in like a form, field by field; any other entry is one statement. */
function istFormular({ dokument }: Partial<Teil>): boolean {
  return dokument === 'schadensberichte';
}

function istLauf({ dokument, feld }: Partial<Teil>): boolean {
  return dokument === 'motorlaeufe' && feld === 'laeufe';
}

/** An entry that takes the place of another one knows all that has been in it. */
export function inFolgeVon<T extends Partial<Teil>>(neuer: T, bisheriger: Partial<Teil>): T {
  if (!istFormular(neuer)) return neuer;
  const davor = notizAus(angabenVon(bisheriger));
  return { ...neuer, ...notizAus(angabenVon({ ...neuer, ...davor })) };
}

/**
 * Lays the version of this device and that of the service together. Of a value that both have changed
 * apart from each other that of the service counts.
 */
export function beideVersionen<T extends Partial<Teil>>(hier: T, dort: T): Vereintes<T> {
  if (istLauf(hier)) return { gilt: geltender(hier, dort), eigenes: null };
  if (!istFormular(hier)) return { gilt: dort, eigenes: hier };
  const [eigene, dortige] = [angabenVon(hier), angabenVon(dort)];
  const felder = Object.keys({ ...eigene, ...dortige }).map(
    (feld) => [feld, vereint(eigene[feld] ?? LEER, dortige[feld] ?? LEER)] as const,
  );
  const strittige = felder.flatMap(([feld, { eigenes }]) => (eigenes ? [[feld, eigenes]] : []));
  const geaendertAm = [hier, dort].map(zuletztAm).sort(vergleicheTexte).at(-1);
  const gilt = Object.fromEntries(felder.map(([feld, { gilt }]) => [feld, gilt]));
  const eigenes = Object.fromEntries(strittige);
  return {
    gilt: { ...mitAngaben(dort, gilt, geaendertAm), ...notizAus(gilt) },
    eigenes:
      strittige.length > 0
        ? { ...mitAngaben(dort, { ...gilt, ...eigenes }, geaendertAm), ...notizAus(eigenes) }
        : null,
  };
}

/** What a device writes down of an engine, nobody has to decide. */
function geltender<T extends Partial<Teil>>(hier: T, dort: T): T {
  const [eigener, dortiger] = [hier.wert, dort.wert];
  if (!istTafel(eigener) || !istTafel(dortiger)) return dort;
  return { ...dort, wert: geltenderLauf(eigener as unknown as Lauf, dortiger as unknown as Lauf) };
}

/** An own version as it is put back: all but what had given way has gone on since. */
export function wiederEingesetzt<T extends Partial<Teil>>(eigenes: T, jetziger: Partial<Teil>): T {
  if (!istFormular(eigenes) || !eigenes.notiz || !inhaltVon(jetziger)) return eigenes;
  const strittige = Object.keys(alsTafel(eigenes.notiz));
  const angaben = Object.entries(angabenVon(eigenes)).filter(([feld]) => strittige.includes(feld));
  const alle = { ...angabenVon(jetziger), ...Object.fromEntries(angaben) };
  return mitAngaben(eigenes, alle, zuletztAm(jetziger));
}

function mitAngaben<T extends Partial<Teil>>(
  teil: T,
  angaben: Readonly<Record<string, Angabe>>,
  geaendertAm: string | undefined,
): T {
  const inhalt = zusammengesetzt(Object.values(angaben).map(({ stueck }) => stueck));
  return { ...teil, verdeckt: { ...inhalt, ...(geaendertAm && { geaendertAm }) } };
}

const LEER: Angabe = { stueck: {}, wortlaute: [] };

function vereint(eigene: Angabe, dortige: Angabe): Vereintes<Angabe> {
  const [hier, dort] = [folgt(eigene, dortige), folgt(dortige, eigene)];
  const [gilt, andere] = hier && !dort ? [eigene, dortige] : [dortige, eigene];
  const letzter = gilt.wortlaute.slice(-1);
  const strittig = hier === dort && !gleichen(eigene, dortige);
  const fruehere = new Set([...andere.wortlaute, ...gilt.wortlaute]);
  for (const wortlaut of letzter) fruehere.delete(wortlaut);
  return {
    gilt: { ...gilt, wortlaute: [...fruehere, ...letzter] },
    eigenes: strittig ? eigene : null,
  };
}

function zuletztAm(teil: Partial<Teil>): string {
  return alsText(alsTafel(inhaltVon(teil)?.wert)['geaendertAm']);
}
