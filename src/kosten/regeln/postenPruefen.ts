/*
 * Checks the input for a post and turns it into values to store, with messages keyed by field. The
 * group comes first, since it decides which fields exist; the general field check then yields one
 * result object that the helpers for currency, amounts, term and references change in place. Their
 * order matters, because the currency decides which amounts are required, and the end is compared
 * with a start that may just have been filled in. Two further functions work on raw input: one
 * compares the group with the visit or case of a post, the other carries stored values into a
 * change.
 */
import { ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { nurText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { betragPruefen, mitGeld } from './betragPruefen.ts';
import { jahrAus } from './kalender.ts';
import { felder } from './kosten/felder.ts';
import { istGruppe, istUnterwegs, type Kostenart } from './kosten/tabellen.ts';
import { KEINE_WAEHRUNG, waehrungNormal } from './reisekasse/waehrungen.ts';

const MAX_EURO = 10_000_000;
const MAX_FREMD = 1_000_000_000;
const ZU_GROSS = 'Der Betrag ist zu groß.';

/**
 * This field and the next are read for every group. Where they do not apply, the later steps empty
 * them.
 */
const FREMDBETRAG: Feld = { key: 'betragWaehrung', label: 'Betrag in der Währung', typ: 'zahl' };
const ORT_TEXT: Feld = { key: 'ortText', label: 'Ort als Text', typ: 'text', maxLaenge: 120 };

/**
 * The day of an activity has no entry here: it falls away by itself once the activity is emptied.
 */
const NUR_UNTERWEGS = {
  aktivitaetId:
    'Eine Aktivität kann nur bei variablen Kosten und in der Reisekasse gewählt werden.',
  ortId: 'Ein Ort kann nur bei variablen Kosten und in der Reisekasse gewählt werden.',
  ortText: 'Ein Ort als Text kann nur bei variablen Kosten und in der Reisekasse stehen.',
};

/** Cleans the values of one post as far as that needs no stored record. */
export function pruefePosten(
  eingabe: Rohwerte | null | undefined,
  gruppe: unknown,
  arten: readonly Kostenart[] | null | undefined,
  heute: string,
): Pruefung {
  // Without a valid group there is no field list to check against, so this is the only message the
  // user gets.
  if (!istGruppe(gruppe)) {
    const meldung = 'Bitte wählen: Fixkosten, variable Kosten, Instandhaltung oder Reisekasse.';
    return { ok: false, werte: {}, fehler: { gruppe: meldung } };
  }
  const roh = mitGeld(eingabe, 'betrag', 'betragWaehrung');
  const pruefung = pruefeWerte(
    [...felder(gruppe, arten), FREMDBETRAG, ORT_TEXT],
    roh,
    jahrAus(heute),
    {
      bezeichnungFehler:
        'Bitte kurz sagen, wofür der Betrag ist, zum Beispiel „Liegeplatz Heimathafen“ oder „Zündkerzen“.',
    },
  );
  // Both are the objects inside `pruefung`, so what the helpers write there shows up here. That is
  // why `ok` is worked out anew at the end.
  const { werte, fehler } = pruefung;
  werte['gruppe'] = gruppe;
  // Fills in only what is null or undefined, and has to come before the term check, which compares
  // the end with this date.
  werte['datum'] ??= heute;
  werte['grundlage'] ??= 'eingegeben';
  werte['ausgeblendet'] = ausblendwert(roh);
  // The inner call runs first: it stores the currency and hands it to the check of the amounts.
  pruefeBetraege(pruefung, pruefeWaehrung(pruefung, roh));
  pruefeLaufzeit(pruefung);
  pruefeVerweise(pruefung, roh);
  return { ok: !hatMeldung(fehler), werte, fehler };
}

/** An amount on a workshop case or on a visit has its group by that. */
export function falscheGruppe(roh: Rohwerte): Meldungen | null {
  const gruppe = roh['gruppe'];
  // An unknown group is left to `pruefePosten`, which has its own message for it.
  if (!istGruppe(gruppe)) return null;
  if (nurText(roh['besuchId']) && gruppe !== 'variabel') {
    return { gruppe: 'Ein Betrag an einem Besuch gehört zu den variablen Kosten.' };
  }
  if (nurText(roh['vorgangId']) && gruppe !== 'instandhaltung') {
    return { gruppe: 'Ein Betrag an einem Vorgang gehört zur Instandhaltung.' };
  }
  return null;
}

/** The input of a change with the stored values that it cannot alter or does not mention. */
export function mitBleibendem(roh: Rohwerte, alt: Werte): Rohwerte {
  // A travel expense keeps its stored activity whatever the input says; other posts take the
  // activity from the input.
  const aktivitaetId = nurText((alt['gruppe'] === 'reisekasse' ? alt : roh)['aktivitaetId']);
  // Later spreads win. The stored visibility and day give way to the input, while the activity,
  // and the place of a post on a visit, override it. The stored day is offered only while the
  // activity is the same.
  return {
    ausgeblendet: alt['ausgeblendet'],
    ...(aktivitaetId === alt['aktivitaetId'] && { abschnittId: alt['abschnittId'] }),
    ...roh,
    aktivitaetId,
    ...(alt['besuchId'] ? { ortId: alt['ortId'] } : {}),
  };
}

/** Gives the code of a foreign currency; a post in euro stores none. */
function pruefeWaehrung({ werte, fehler }: Pruefung, roh: Rohwerte): string | null {
  // A missing currency means euro. An unknown code gets a message and then counts as euro, so the
  // user is not asked for a foreign amount as well.
  const code = waehrungNormal(nurText(roh['waehrung']) || 'EUR');
  const fremd = code === 'EUR' ? null : code;
  if (!code) fehler['waehrung'] = KEINE_WAEHRUNG;
  if (fremd && !istUnterwegs(werte['gruppe'])) {
    fehler['waehrung'] =
      'Eine andere Währung gibt es nur bei variablen Kosten und in der Reisekasse.';
  }
  werte['waehrung'] = fremd;
  return fremd;
}

/** Beside a foreign amount the euros may stay open: the rate of the cash box gives them. */
function pruefeBetraege(pruefung: Pruefung, waehrung: string | null): void {
  if (waehrung) {
    const fehlt = `Bitte den Betrag in ${waehrung} eingeben.`;
    betragPruefen(pruefung, 'betragWaehrung', {
      fehlt,
      zuKlein: fehlt,
      max: MAX_FREMD,
      zuGross: ZU_GROSS,
    });
  } else {
    // For a euro post the foreign amount is dropped together with its message, so leftover text in
    // that field cannot block saving.
    pruefung.werte['betragWaehrung'] = null;
    delete pruefung.fehler['betragWaehrung'];
  }
  // With a foreign currency no text for a missing amount is passed, so empty euros stay null. The
  // limits apply either way.
  betragPruefen(pruefung, 'betrag', {
    ...(!waehrung && { fehlt: 'Bitte einen Betrag eingeben.' }),
    zuKlein: 'Der Betrag muss größer als 0 sein.',
    max: MAX_EURO,
    zuGross: ZU_GROSS,
  });
}

function pruefeLaufzeit({ werte, fehler }: Pruefung): void {
  // Must precede the next check: only fixed costs can lack a rhythm, as other groups become
  // one-off here.
  if (werte['gruppe'] !== 'fix') werte['rhythmus'] = 'einmalig';
  if (!werte['rhythmus']) fehler['rhythmus'] = 'Bitte wählen, wie oft der Betrag fällig wird.';
  if (werte['rhythmus'] === 'einmalig') werte['bis'] = null;
  // ISO dates sort as text, so comparing strings is enough. An end on the day of the start is
  // allowed, and an invalid start is not reported a second time.
  if (werte['bis'] && !fehler['datum'] && String(werte['bis']) < String(werte['datum'])) {
    fehler['bis'] = 'Das Ende kann nicht vor dem Beginn liegen.';
  }
}

/** Only whether the group allows a reference; whether its target exists, the store knows. */
function pruefeVerweise({ werte, fehler }: Pruefung, roh: Rohwerte): void {
  // The value is emptied in any case, but a message appears only if something had been given.
  const ablehnen = (key: string, meldung: string) => {
    if (werte[key]) fehler[key] = meldung;
    werte[key] = null;
  };
  for (const key of ['komponenteId', 'aktivitaetId', 'ortId', 'abschnittId']) {
    werte[key] = nurText(roh[key]) || null;
  }
  // Input cannot set these two through this check; the result always holds null for both.
  werte['besuchId'] = null;
  werte['vorgangId'] = null;
  if (!istUnterwegs(werte['gruppe'])) {
    for (const [key, meldung] of Object.entries(NUR_UNTERWEGS)) ablehnen(key, meldung);
  }
  // Runs after the group rule, which may just have emptied the activity. A day given with it is
  // then refused too.
  if (werte['aktivitaetId']) return;
  ablehnen('abschnittId', 'Ein Tag kann nur bei Kosten einer Aktivität gewählt werden.');
  if (werte['gruppe'] === 'reisekasse') {
    fehler['aktivitaetId'] = 'Eine Ausgabe der Reisekasse gehört zu einer Aktivität. Bitte wählen.';
  }
}
