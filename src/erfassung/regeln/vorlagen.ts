import type { Box, EigeneArt } from './erfassung/index.ts';

/** Where the values of one kind stand on one of its pages. Never what stands there. */
export type Vorlage = {
  readonly felder: Readonly<Record<string, Box>>;
  /** How many places were learned under this key in all. */
  readonly gelernt: number;
};

/** By the key that `vorlagenschluessel` gives. */
export type Vorlagen = Readonly<Record<string, Vorlage>>;

export const ERFASSUNG_DOK = 'erfassungsvorlagen';
export const ERFASSUNG_ARTEN_DOK = 'erfassungsarten';

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    erfassungsvorlagen: Dokument & { readonly vorlagen?: Vorlagen };
    erfassungsarten: Dokument & { readonly arten?: Readonly<Record<string, EigeneArt>> };
  }
}

/** Photos read by the service have places of their own: there they lie within the writing. */
export function vorlagenschluessel(artId: string, foto: number, lesedienst: boolean): string {
  if (lesedienst) return `${artId}:g${foto}`;
  return foto === 1 ? artId : `${artId}:s${foto}`;
}

export function mitGelernter(vorlagen: Vorlagen, schluessel: string, rolle: string, box: Box) {
  const bisher = vorlagen[schluessel] ?? { felder: {}, gelernt: 0 };
  const felder = { ...bisher.felder, [rolle]: begrenzt(box) };
  return { ...vorlagen, [schluessel]: { felder, gelernt: bisher.gelernt + 1 } };
}

/** What is stored of an own kind. Key lines beyond the third are not needed to recognise it. */
export function alsEigeneArt({
  id,
  name,
  gehoertZu,
  welt = '',
  angaben,
  schluessel,
}: EigeneArt): EigeneArt {
  return {
    id,
    name: name.trim(),
    gehoertZu: gehoertZu === 'person' ? 'person' : 'fahrzeug',
    welt,
    angaben: angaben.map(({ rolle, label, typ = 'text' }) => ({ rolle, label, typ })),
    schluessel: schluessel.slice(0, 3),
  };
}

export function istEigeneArt(id: string): boolean {
  return id.startsWith('EIGEN_');
}

function begrenzt({ x0, y0, x1, y1 }: Box): Box {
  const anteil = (wert: number) => Math.min(1, Math.max(0, Number(wert) || 0));
  return { x0: anteil(x0), y0: anteil(y0), x1: anteil(x1), y1: anteil(y1) };
}
