/*
 * Turns the typed answers about a tank into checked values and collects messages for what is
 * missing or unreadable. Amount and price are read first, then the rules for booking run on the
 * result, and the rule tying price to amount comes last. Messages go into the shared `fehler`
 * object, so a caller has to look there even when the result is null.
 */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import type * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import { type Getippt, mengeLesen, mengeneinheit, preisLesen } from '../tanken/eingabe.ts';
import { type Ablauf, antwort, bewirktTank, fragt, schonGebucht } from './ablauf.ts';

/**
 * The limit itself still passes: 1000 is accepted, anything above it is refused.
 */
const MAX_LITERPREIS = 1000;

export interface Tankantworten {
  readonly tankId: string;
  /** The kind books the tank; else the answers are only noted on the event. */
  readonly buchen: boolean;
  readonly art: Tanken.Vorgangsart;
  readonly werte: Mengen & { readonly voll: string | null };
}

type Mengen = {
  menge?: number;
  mengeEingabe?: Getippt;
  literpreis?: number;
  preisEingabe?: Getippt;
};

/** Nothing when none is given, or the event's tank is booked already. Adds to `fehler`. */
export function tankantworten(ablauf: Ablauf, fehler: Meldungen): Tankantworten | null {
  if (schonGebucht(ablauf).tank) return null;
  // Without a choice the code below carries on with 'auf', so this message is what tells the user
  // that the choice is missing.
  if (fragt(ablauf, 'vorgang') && !ablauf.vorgang) fehler['vorgang'] = 'Bitte wählen, was es ist.';
  const voll = antwort(ablauf, 'voll') || null;
  // An unknown answer stays in the values, so the message in `fehler` is the sign not to use them.
  if (voll && voll !== 'ja' && voll !== 'nein') fehler['voll'] = 'Bitte Ja oder Nein wählen.';
  const tank: Tankantworten = {
    tankId: antwort(ablauf, 'tank', 'tankId'),
    buchen: bewirktTank(ablauf),
    art: ablauf.vorgang?.art ?? 'auf',
    werte: { ...menge(ablauf, fehler), ...preis(ablauf, fehler), voll },
  };
  if (tank.buchen) buchungPruefen(tank, fehler);
  const istFlasche = tank.art === 'flasche';
  // A price alone gives no sum. It is accepted without an amount for a bottle or when the total is
  // typed in as well.
  if (tank.werte.literpreis && !tank.werte.menge && !istFlasche && !antwort(ablauf, 'betrag')) {
    fehler['menge'] ??= 'Für den Literpreis braucht die App die Menge.';
  }
  // Tests the raw answers, so an unreadable amount still counts as given and the result is not
  // null.
  return tank.tankId || voll || antwort(ablauf, 'menge') || antwort(ablauf, 'literpreis')
    ? tank
    : null;
}

function menge(ablauf: Ablauf, fehler: Meldungen): Mengen {
  const roh = antwort(ablauf, 'menge');
  if (roh === '') return {};
  const gelesen = mengeLesen(roh, mengeneinheit(ablauf.antworten['mengeEinheit']), ablauf.dichte);
  // An amount that reads as 0 is no reading error, yet it is refused here with a text of its own.
  if (gelesen.ok && gelesen.menge > 0)
    return { menge: gelesen.menge, mengeEingabe: gelesen.mengeEingabe };
  const nullLiter =
    'Bitte die Menge eingeben, zum Beispiel 45,5. Beim Erfassen muss sie über 0 sein (0 gibt es nur beim Ändern).';
  Object.assign(fehler, gelesen.ok ? { menge: nullLiter } : gelesen.fehler);
  return {};
}

function preis(ablauf: Ablauf, fehler: Meldungen): Mengen {
  const roh = antwort(ablauf, 'literpreis');
  if (roh === '') return {};
  const gelesen = preisLesen(roh, mengeneinheit(ablauf.antworten['mengeEinheit']), ablauf.dichte);
  if (gelesen.ok && gelesen.literpreis <= MAX_LITERPREIS) {
    return { literpreis: gelesen.literpreis, preisEingabe: gelesen.preisEingabe };
  }
  Object.assign(fehler, gelesen.ok ? { literpreis: 'Der Preis ist zu groß.' } : gelesen.fehler);
  return {};
}

/** A new bottle needs nothing but its tank. */
function buchungPruefen({ tankId, art, werte }: Tankantworten, fehler: Meldungen): void {
  if (!tankId) fehler['tank'] = 'Bitte den Tank wählen.';
  // `??=` keeps the more exact message from reading: after an amount of 0 the user sees the hint
  // about 0, not the plain request for an amount.
  if (art === 'auf' && !werte.menge) fehler['menge'] ??= 'Bitte die Menge eingeben.';
  if (art === 'auf' && !werte.voll) fehler['voll'] ??= 'Bitte wählen: Ja oder Nein.';
  // Emptying needs no amount when the answer is 'ja'; with 'nein' or no answer it does.
  if (art === 'leer' && !werte.menge && werte.voll !== 'ja') {
    fehler['menge'] ??= 'Bitte die entleerte Menge eingeben oder „ganz leer“ wählen.';
  }
}
