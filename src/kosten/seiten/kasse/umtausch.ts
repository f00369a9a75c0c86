/*
 * Asks what to do with expenses whose euro amounts rest on an exchange that has since been hidden.
 * Each is listed with its present amount and, where known, the new one. If the box still has a
 * rate, a button takes over the new amounts; if not, the user is sent to enter the exchange again.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { h } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { nachfrage } from '../../../kern/seiten/nachfrage.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Umtauschfolge } from '../../regeln/umtausch.ts';
import { postenAdresse } from '../adressen.ts';
import { euro, mitBetraegen } from '../betraege.ts';

/** Lists what was reckoned with a hidden exchange, and offers the new amounts. */
export function umtauschfrage(
  aktivitaetId: string,
  { kasse: { waehrung, rechnung }, posten }: Umtauschfolge,
): HTMLElement | false {
  const anfang = `Diese Ausgaben in ${waehrung} sind mit einem Umtausch gerechnet, der jetzt ausgeblendet ist.`;
  // `neu` is null when no new amount can be given; the line then shows only the present one.
  const zeilen = posten.map(({ posten: { objekt, aktuell }, neu }) => [
    h('a', { href: postenAdresse(objekt.id), text: alsText(aktuell.werte['bezeichnung']) }),
    mitBetraegen(`: ${euro(aktuell.werte['betrag'])}${neu === null ? '' : `, neu ${euro(neu)}`}`),
  ]);
  // Without a rate there is nothing to reckon with, so the button is offered only if one exists.
  if (rechnung.kurs) {
    return nachfrage(
      `${anfang} Sollen sie mit dem Kurs rechnen, der jetzt gilt?`,
      zeilen,
      meldeknopf('Neue Beträge übernehmen', 'knopf leise', {
        tun: () => daten().umtauschNeuRechnen(aktivitaetId, waehrung),
        meldung: ({ anzahl }) => `${pluralisiert(anzahl, 'Ausgabe', 'Ausgaben')} neu gerechnet.`,
      }),
    );
  }
  // Kind and currency go along in the address, and the booking form presets both from there.
  const neu = aktivitaetAdresse(aktivitaetId, `kasse/neu?art=anfang&waehrung=${enc(waehrung)}`);
  return nachfrage(
    `${anfang} Trage ihn richtig ein: Danach stehen hier die neuen Beträge.`,
    zeilen,
    verweis('Geld in die Kasse', neu),
  );
}
