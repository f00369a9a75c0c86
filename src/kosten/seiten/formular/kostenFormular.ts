/*
 * Opens the form for one expense, either blank for a vehicle or filled for correcting an existing
 * post. Both modes first load a starting position and then the choices that go with it; a shared
 * frame supplies title, trail, field groups and redraw triggers. The modes differ in saving: a new
 * post is stored directly, while a correction may first ask whether past years should change too.
 * Before saving, values of fields that are no longer shown are blanked.
 */
import type { Scanbereich } from '../../../erfassung/regeln/scanbereich.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { einfachFormular, type Formularzustand } from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { jahrAus } from '../../regeln/kalender.ts';
import { istUnterwegs } from '../../regeln/kosten/tabellen.ts';
import { waehrungNormal } from '../../regeln/reisekasse/waehrungen.ts';
import { KR_KOSTEN, kostenAdresse } from '../adressen.ts';
import { type Angebot, angebotLesen } from './angebot.ts';
import { type Ausgangslage, korrektur, neuerPosten } from './ausgangslage.ts';
import { feldgruppen } from './feldgruppen.ts';
import { jahresfrage, ZAEHLT_JE_JAHR } from './vergangenes.ts';

const NUR_UNTERWEGS = [
  'waehrung',
  'aktivitaetId',
  'abschnittId',
  'ortId',
  'ortText',
  'neuesZahlungsmittel',
];

/** A new post for the vehicle `id`, or the correction of the post `id`. */
export async function kostenFormular(
  modus: 'neu' | 'aendern',
  id: string,
  scanBereich?: Scanbereich,
): Promise<void> {
  // Either loader may answer with a string instead of a starting position. That string ends the
  // call in the not-found page, so the code after the check can rely on a full `lage`.
  const lage = await (modus === 'neu' ? neuerPosten(id, scanBereich) : korrektur(id));
  if (typeof lage === 'string') return nichtGefunden(lage);
  (modus === 'neu' ? eintragen : aendern)(id, lage, await angebotLesen(lage));
}

function eintragen(fahrzeugId: string, lage: Ausgangslage, angebot: Angebot): void {
  // A preset day counts only if it is among the days on offer. Then its date fills `datum`;
  // otherwise `abschnittId` is emptied, so the form doesn't start with a choice it cannot show.
  const tag = angebot.tage.find(({ wert }) => wert === lage.werte['abschnittId']);
  einfachFormular({
    ...rahmen(lage, angebot, 'Kosten eintragen', 'Ausgabe der Reisekasse eintragen'),
    werte: { ...lage.werte, ...(tag ? { datum: tag.datum } : { abschnittId: '' }) },
    // The year is taken from the entered date, or from today when the date is empty, and travels
    // with the result so that `danach` can open the cost page on that year.
    speichern: async (werte) => ({
      ...(await daten().kostenAnlegen(fahrzeugId, ohneVerschwundenes(werte, lage, ['bezahltMit']))),
      jahr: jahrAus(werte['datum'] || daten().heute()),
    }),
    meldung: () => 'Eingetragen.',
    danach: ({ jahr }) => lage.heimat ?? `${kostenAdresse(fahrzeugId)}?jahr=${jahr}`,
  });
}

function aendern(id: string, lage: Ausgangslage, angebot: Angebot): void {
  const angaben = rahmen(lage, angebot, 'Posten ändern', 'Ausgabe ändern');
  // The question compares against the values as they were shown, not against the form's current
  // input. The same `lage.gezeigt` goes to `kostenAendern`.
  const frage = jahresfrage(lage.gezeigt?.werte ?? {}, angebot.arten);
  einfachFormular({
    ...angaben,
    werte: lage.werte,
    gruppen: (zustand) => [...angaben.gruppen(zustand), ...frage.felder(zustand.werte)],
    neuzeichnenBei: [...angaben.neuzeichnenBei, ...ZAEHLT_JE_JAHR],
    // The cleaned values go both to the question and to the ordinary change, so the two judge the
    // same input.
    speichern: (roh) => {
      const werte = ohneVerschwundenes(roh, lage);
      return frage.speichern(id, werte, () => daten().kostenAendern(id, werte, lage.gezeigt));
    },
    meldung: ({ text }) => text,
    danach: ({ ziel }) => ziel,
  });
}

function rahmen(lage: Ausgangslage, angebot: Angebot, fahrzeugtitel: string, kassentitel: string) {
  const titel = lage.werte['gruppe'] === 'reisekasse' ? kassentitel : fahrzeugtitel;
  return {
    titel,
    krumen: krumen([...KR_KOSTEN, ...lage.weg, [titel]]),
    zurueck: lage.heimat ?? kostenAdresse(lage.fahrzeugId),
    intro: lage.intro,
    gruppen: ({ werte }: Formularzustand) => feldgruppen(werte, lage, angebot),
    neuzeichnenBei: ['gruppe', 'waehrung', 'aktivitaetId', 'bezahltMit'],
    nachAenderung: bezahltesBehalten(lage.werte['waehrung']),
  };
}

/**
 * The amount that was paid stays that amount, in whatever currency it turns out to be. Where both are
 * known, the euros stay.
 */
function bezahltesBehalten(anfangs: unknown) {
  const feld = (waehrung: unknown) =>
    (waehrungNormal(waehrung) ?? 'EUR') === 'EUR' ? 'betrag' : 'betragWaehrung';
  // Remembers which amount field is in use between calls, so each form needs its own closure.
  // Example: 50 stands in `betrag` and the currency goes from EUR to NOK; `betragWaehrung` is
  // empty, takes the 50, and `betrag` is cleared. From NOK to SEK the field stays the same and
  // nothing moves.
  let bisher = feld(anfangs);
  return (key: string, { werte }: Formularzustand) => {
    const jetzt = feld(werte['waehrung']);
    if (key !== 'waehrung' || jetzt === bisher) return;
    if (!alsText(werte[jetzt])) werte[jetzt] = werte[bisher];
    werte[bisher] = '';
    bisher = jetzt;
  };
}

/**
 * A field that disappears keeps its value for when it comes back. Saved, that value would be refused
 * at a field that is not there.
 */
function ohneVerschwundenes(werte: Rohwerte, lage: Ausgangslage, auch: string[] = []): Rohwerte {
  const leer = istUnterwegs(werte['gruppe']) ? [] : [...NUR_UNTERWEGS, ...auch];
  // A day belongs to one activity, so it is dropped as soon as the chosen activity is no longer
  // the one in `lage.tagesaktivitaet`.
  if (alsText(werte['aktivitaetId']) !== lage.tagesaktivitaet) leer.push('abschnittId');
  return { ...werte, ...Object.fromEntries(leer.map((key) => [key, ''])) };
}
