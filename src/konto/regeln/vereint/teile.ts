import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsTafel, alsText } from '../../../kern/regeln/werte.ts';
import { inhaltVon, type Teil } from '../dokumentteile.ts';
import { type Angabe, angabenVon, folgt, wortlauteAus, zusammengesetzt } from './angaben.ts';

/** An entry of a settings document that two devices have changed. */
export interface Vereintes<T> {
  readonly gilt: T;
  /** The same with the values of this device, where those of the other one count in their place. */
  readonly eigenes: T | null;
}

/** Whether it is filled in like a form, field by field; any other entry is one statement. */
export function istFormular({ dokument }: Partial<Teil>): boolean {
  return dokument === 'schadensberichte';
}

/** An entry that takes the place of another one knows all that has been in it. */
export function inFolgeVon<T extends Partial<Teil>>(neuer: T, bisheriger: Partial<Teil>): T {
  if (!istFormular(neuer)) return neuer;
  const davor = wortlauteAus(angabenVon(bisheriger));
  return { ...neuer, ...wortlauteAus(angabenVon({ ...neuer, ...davor })) };
}

/**
 * Lays the version of this device and that of the service together. Of a value that both have changed
 * apart from each other that of the service counts.
 */
export function beideVersionen<T extends Partial<Teil>>(hier: T, dort: T): Vereintes<T> {
  if (!istFormular(hier)) return { gilt: dort, eigenes: hier };
  const [eigene, dortige] = [angabenVon(hier), angabenVon(dort)];
  const felder = Object.keys({ ...eigene, ...dortige }).map(
    (feld) => [feld, vereint(eigene[feld] ?? LEER, dortige[feld] ?? LEER)] as const,
  );
  const mit = (stuecke: readonly Angabe['stueck'][]): T => {
    const geaendertAm = [hier, dort].map(zuletztAm).sort(vergleicheTexte).at(-1);
    return {
      ...dort,
      verdeckt: { ...zusammengesetzt(stuecke), ...(geaendertAm && { geaendertAm }) },
    };
  };
  const strittig = felder.some(([, { eigenes }]) => eigenes);
  return {
    gilt: {
      ...mit(felder.map(([, { gilt }]) => gilt.stueck)),
      ...wortlauteAus(Object.fromEntries(felder.map(([feld, { gilt }]) => [feld, gilt]))),
    },
    eigenes: strittig ? mit(felder.map(([, { gilt, eigenes }]) => (eigenes ?? gilt).stueck)) : null,
  };
}

const LEER: Angabe = { stueck: {}, wortlaute: [] };

function vereint(eigene: Angabe, dortige: Angabe): Vereintes<Angabe> {
  const [hier, dort] = [folgt(eigene, dortige), folgt(dortige, eigene)];
  const [gilt, andere] = hier && !dort ? [eigene, dortige] : [dortige, eigene];
  const letzter = gilt.wortlaute.slice(-1);
  const strittig = hier === dort && eigene.wortlaute.at(-1) !== letzter[0];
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
