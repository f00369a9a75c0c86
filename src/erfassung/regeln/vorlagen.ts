import {
  type Box,
  datumAnzeige,
  type EigeneArt,
  normal,
  type Seite,
  schluesselAus,
} from './erfassung/index.ts';

/** Where the values of one kind stand on one of its pages. Never what stands there. */
export type Vorlage = {
  readonly felder: Readonly<Record<string, Box>>;
  /** How many places were learned under this key in all. */
  readonly gelernt: number;
};

/** By the key that `vorlagenschluessel` gives. */
export type Vorlagen = Readonly<Record<string, Vorlage>>;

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

/** The key lines that hold none of these values; where none remains, others of the page. */
export function schluesselOhne(
  schluessel: readonly string[],
  werte: readonly (string | undefined)[],
  seite?: Seite,
): string[] {
  const inhalte = werte.flatMap((wert) => [normal(wert), normal(datumAnzeige(wert))]);
  const frei = (zeile: string) =>
    !inhalte.some((inhalt) => inhalt.length >= 3 && normal(zeile).includes(inhalt));
  const bleiben = schluessel.filter(frei);
  if (bleiben.length || !seite) return bleiben;
  return schluesselAus({ ...seite, zeilen: seite.zeilen.filter(({ text }) => frei(text)) });
}
