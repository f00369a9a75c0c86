/*
 * Draws the section for moving, hiding and deleting a component. How the component is used decides
 * both the hint and the buttons: a used one gets no delete button, while recorded tank fillings
 * only bring a warning. The buttons go through daten(), and the counts passed in serve the wording
 * alone.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { KomponenteGeladen } from '../regeln/komponente.ts';
import { benutztText, type Verwendung } from '../regeln/verwendung.ts';
import { adresseUeber, komponentenAdresse } from './krumen.ts';

/** Moving and hiding a component, and deleting it while nothing uses it. */
export function komponentenVerwalten(
  c: KomponenteGeladen,
  verwendung: Verwendung | null,
  tankvorgaenge: number,
): HTMLElement {
  const { id, ausgeblendet } = c.komponente;
  // A null verwendung is treated like an unused component. Use is checked before the fillings, so
  // a used tank gets the text about its use.
  return block(
    'Verwalten',
    hilfe(
      verwendung?.benutzt
        ? `${benutztText(verwendung)} Benutzte Komponenten werden nicht gelöscht. Du kannst sie ausblenden oder an die richtige Stelle verschieben.`
        : tankvorgaenge > 0
          ? `${imLogbuch(tankvorgaenge)} Damit das Logbuch verständlich bleibt, blende ihn besser aus.`
          : 'Diese Komponente wird nirgends benutzt. Du kannst sie löschen, ausblenden oder verschieben.',
    ),
    knopfreihe(
      verweis('Verschieben', `${komponentenAdresse(id)}/verschieben`),
      meldeknopf(ausgeblendet ? 'Wieder einblenden' : 'Ausblenden', 'knopf leise', {
        // ausgeblendet is the state at drawing time. The call sends its opposite, and the message
        // below reads the old value to name what has just happened.
        tun: () => daten().komponenteAusblenden(id, !ausgeblendet),
        meldung: () =>
          ausgeblendet ? 'Wieder eingeblendet.' : 'Ausgeblendet. Der Verlauf hält es fest.',
      }),
      !verwendung?.benutzt && loeschknopf(c, verwendung?.anzahlUnter ?? 0, tankvorgaenge),
    ),
  );
}

/**
 * Verb and noun must agree with the count: 1 gives "steht", 2 gives "stehen".
 */
function imLogbuch(tankvorgaenge: number): string {
  const viele = Hilfen.pluralisiert(tankvorgaenge, 'Tankvorgang', 'Tankvorgänge');
  return `Zu diesem Tank ${tankvorgaenge === 1 ? 'steht' : 'stehen'} ${viele} im Logbuch.`;
}

/**
 * The question grows with what would be lost: the parts below and the fillings are mentioned only
 * if their count is above zero. The message afterwards uses the count that the deletion itself
 * returns.
 */
function loeschknopf(c: KomponenteGeladen, darunter: number, tankvorgaenge: number): HTMLElement {
  const vorgaenge = ` ${imLogbuch(tankvorgaenge)} Füllstand und Verbrauch lassen sich danach nicht mehr nachrechnen. Mit „Ausblenden“ bleibt alles erhalten.`;
  const teile = ` Dabei verschwinden auch ${Hilfen.pluralisiert(darunter, 'Teil', 'Teile')} darunter.`;
  return meldeknopf('Löschen', 'knopf gefahr', {
    frage: `Diese Komponente wirklich löschen?${darunter > 0 ? teile : ''} Das lässt sich nicht rückgängig machen.${tankvorgaenge > 0 ? vorgaenge : ''}`,
    tun: () => daten().komponenteLoeschen(c.komponente.id),
    meldung: ({ anzahlUnter }) =>
      anzahlUnter > 0
        ? `Gelöscht. (mit ${Hilfen.pluralisiert(anzahlUnter, 'Teil', 'Teilen')} darunter)`
        : 'Gelöscht.',
    danach: adresseUeber(c),
  });
}
