/*
 * Answers the addresses below `#/schnellstart`. Some segments store a decision and redirect, the
 * names of steps open a form, and anything else shows the opening question, whose tiles lead back
 * to the first sort. `schrittSeite` compares the stored choices with the current persons and
 * vehicles before it opens a form from `schritte.ts`. A step opened too early is redirected to the
 * one that is due.
 */
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kachel } from '../../../kern/seiten/kacheln.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { fuehrtHin, weiterleiten } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { standVon } from '../../../orte/regeln/saetze.ts';
import { fahrzeugIn } from '../../regeln/arten.ts';
import * as Schnellstart from '../../regeln/schnellstart.ts';
import {
  schnellstartAktivitaetSeite,
  schnellstartFahrzeugSeite,
  schnellstartPersonSeite,
} from './schritte.ts';

const { TEXTE } = Schnellstart;

/** An address that changes the state is replaced at once, so that the back button passes it. */
export async function seiteSchnellstart(segment?: string): Promise<void> {
  switch (segment) {
    case 'ohnekonto':
    case 'konto':
      // The choice is stored before the redirect, so the next page already finds it.
      await daten().schnellstartWeg(segment);
      return weiterleiten(segment === 'konto' ? '#/konto' : '#/schnellstart/person');
    case 'beenden':
      await daten().schnellstartUeberspringen();
      melden(TEXTE.frage.hinweis);
      return weiterleiten('#/auswahl');
    case 'person':
    case 'fahrzeug':
    case 'aktivitaet':
      return schrittSeite(segment);
    // A missing segment and an unknown one both end here, so a mistyped address still shows a
    // usable page.
    default:
      return schnellstartFrage();
  }
}

/**
 * The tiles and the link to skip are plain addresses that `seiteSchnellstart` handles, so nothing
 * is stored by drawing this page. The tile for an account appears only if its target can be
 * reached.
 */
function schnellstartFrage(): void {
  const { titel, intro, frage, ohnekonto, konto, ueberspringen, hinweis } = TEXTE.frage;
  seite(
    TEXTE.menue.titel,
    [
      h('div', { class: 'willkommen' }, h('h1', { text: titel }), absatz(intro)),
      h('h2', { text: frage }),
      h(
        'div',
        { class: 'startwege' },
        kachel(ohnekonto.titel, ohnekonto.text, '#/schnellstart/ohnekonto'),
        fuehrtHin('#/konto') && kachel(konto.titel, konto.text, '#/schnellstart/konto'),
      ),
      h(
        'div',
        { class: 'nebenweg' },
        verweis(ueberspringen, '#/schnellstart/beenden', ''),
        hilfe(hinweis),
      ),
    ],
    leiste(verweis('Zur Startseite', '#/')),
  );
}

/** What an earlier step chose counts only while it can still be chosen. */
async function schrittSeite(schritt: Schnellstart.Schritt): Promise<void> {
  // Neither call needs the result of the other, so they run side by side.
  const [stand, ctx] = await Promise.all([
    daten().schnellstartLesen(),
    daten().aktivitaetKontext(),
  ]);
  const person = standVon(ctx.personen, stand.personId);
  const fahrzeug = fahrzeugIn(ctx, stand.fahrzeugId);
  // The order is person, then vehicle. Both are booleans, so the compiler would not notice a swap;
  // `as const` keeps the pair a tuple that can be spread into two parameters.
  const erreicht = [Boolean(person), Boolean(fahrzeug)] as const;
  if (!Schnellstart.schrittErlaubt(schritt, ...erreicht)) {
    return weiterleiten(`#/schnellstart/${Schnellstart.naechsterSchritt(...erreicht)}`);
  }
  // The second half of the condition also proves to the compiler that `person` exists further
  // down; the check for the vehicle does the same for the last call.
  if (schritt === 'person' || !person) return schnellstartPersonSeite(ctx, person?.objekt.id);
  if (schritt === 'fahrzeug' || !fahrzeug) {
    return schnellstartFahrzeugSeite(ctx, fahrzeug?.fahrzeug.id);
  }
  return schnellstartAktivitaetSeite(person, fahrzeug);
}
