// What a drawn paper is. Nothing on one may become friendlier to raise a figure: what capture can't
// read, it can't read.

export type Papier = {
  readonly name: string;
  /** The kind as whom the result must be stored; null for a paper that no kind is made for. */
  readonly artId: string | null;
  readonly schrift: string;
  readonly seiten: readonly Blatt[];
  readonly werte: Werte;
  /** Roles whose printed value is no answer by itself, such as an amount in another currency. */
  readonly nieSicher?: readonly string[];
};

/** One side, as HTML in the measures of the real paper. */
export type Blatt = {
  /** In millimetres. */
  readonly breite: number;
  readonly hoehe: number;
  readonly inhalt: string;
};

/**
 * What the paper says, by role, as the application stores it. Of several forms each is right: a firm
 * with and without its legal form, for example.
 */
export type Werte = Readonly<Record<string, string | readonly string[]>>;

/** A text at its place in millimetres, its upper left corner, with a size in points. */
export function an(x: number, y: number, punkt: number, text: string, stil = ''): string {
  return `<p style="position:absolute;left:${x}mm;top:${y}mm;font-size:${punkt}pt;${stil}">${text}</p>`;
}

export function tabelle(zeilen: readonly (readonly string[])[], klasse = ''): string {
  const reihen = zeilen.map((zeile) => `<tr>${zeile.map((z) => `<td>${z}</td>`).join('')}</tr>`);
  return `<table class="${klasse}">${reihen.join('')}</table>`;
}

/** 2026-06-05 as 05.06.2026. */
export function deutsch(iso: string): string {
  return iso.split('-').reverse().join('.');
}
