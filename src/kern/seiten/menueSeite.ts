// The frame of the pages that a tile of the master data or of the functions leads to.
import { h, type Kind } from './h.ts';
import { KR_FUNKTIONEN, KR_STAMM } from './krumen.ts';
import { type Krume, krumen, leiste, seite } from './rahmen.ts';
import { verweis } from './verweis.ts';

export const stammdatenSeite = unter(KR_STAMM, '#/stammdaten');
export const funktionenSeite = unter(KR_FUNKTIONEN, '#/funktionen');

function unter(weg: readonly Krume[], menue: string) {
  return (titel: string, inhalt: Kind, ...aktionen: Kind[]): void =>
    seite(
      titel,
      [krumen([...weg, [titel]]), h('h1', { text: titel }), inhalt],
      leiste(verweis('Zurück', menue), aktionen),
    );
}
