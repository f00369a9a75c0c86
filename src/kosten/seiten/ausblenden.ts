/*
 * Builds the controls for hiding things: a button that switches one thing between hidden and
 * shown, and a question that offers to hide the costs still counting for something already hidden.
 * Both hand their work to a message button as an action that returns a result.
 */
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { nachfrage } from '../../kern/seiten/nachfrage.ts';
import { ausblendText } from '../../kern/seiten/schaltliste.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { zaehltMit } from '../regeln/geld.ts';
import type { Postenstand } from '../regeln/posten.ts';
import { kostenPostenText, mitBetraegen } from './betraege.ts';

type Setzen = (ausblenden: boolean) => Promise<Ergebnis>;

/** Hides or shows again; the page says on top what that means. */
export function ausblendknopf(
  ausgeblendet: boolean,
  klasse: string,
  setzen: Setzen,
  meldungen: { readonly aus: string; readonly ein: string },
): HTMLElement {
  // The state is the one from when the button was built: action and message both derive from it,
  // so they agree with the label.
  return meldeknopf(ausblendText(ausgeblendet), klasse, {
    tun: () => setzen(!ausgeblendet),
    meldung: () => meldungen[ausgeblendet ? 'ein' : 'aus'],
  });
}

/** For the page of something hidden whose costs still count, since the money may have been paid. */
export function kostenfrage(was: string, posten: readonly Postenstand[]): HTMLElement | false {
  // Posts that are already hidden are neither listed nor hidden again.
  const gezaehlte = posten.filter(({ aktuell }) => zaehltMit(aktuell.werte));
  return nachfrage(
    `${was} ist ausgeblendet, aber die Kosten zählen noch mit. Waren auch sie ein Irrtum, blende sie aus. Ist das Geld wirklich ausgegeben, lass sie stehen.`,
    gezaehlte.map(({ aktuell: { werte } }) =>
      mitBetraegen(`${alsText(werte['bezeichnung'])}: ${kostenPostenText(werte)}`),
    ),
    meldeknopf('Kosten auch ausblenden', 'knopf leise', {
      tun: () => alleAusblenden(gezaehlte),
      meldung: () => 'Die Kosten sind ausgeblendet und rechnen nicht mehr mit.',
    }),
  );
}

/**
 * Works through the posts one after the other and stops at the first failure, whose result is
 * returned. Posts hidden before that stay hidden. An empty list succeeds.
 */
async function alleAusblenden(posten: readonly Postenstand[]): Promise<Ergebnis> {
  for (const { objekt } of posten) {
    const ergebnis = await daten().kostenAusblenden(objekt.id, true);
    if (!ergebnis.ok) return ergebnis;
  }
  return { ok: true };
}
