/*
 * Builds the two forms for the cash of a trip: one books money into a box, the other compares a
 * count with the reckoned balance. Both load the activity together with its boxes, stop if the
 * activity is missing, and take their preset currency from the address. They share a frame that
 * leads back to the kitty page after saving or cancelling. The count needs an existing box;
 * without one a short page points to the booking form instead.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetAdresse, aktivitaetFehlt } from '../../../aktivitaeten/seiten/krumen.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { type Kassenansicht, standAm } from '../../regeln/kassen.ts';
import { auswahl } from '../../regeln/kosten/felder.ts';
import { BUCHUNGSARTEN, buchungsFelder, kassensturzFelder } from '../../regeln/reisekasse/kasse.ts';
import { waehrungenMit, waehrungNormal } from '../../regeln/reisekasse/waehrungen.ts';
import { reisekasseAdresse } from '../adressen.ts';
import { datumText, differenzText, kassenBetragText } from '../betraege.ts';
import { kassenkrumen } from './krumen.ts';

/** A difference comes only from a count. */
const ARTEN = BUCHUNGSARTEN.filter(({ wert }) => wert !== 'differenz');

/**
 * The address may preset kind and currency, but both are checked first. An unknown currency
 * becomes EUR, and `art=differenz` is not found in `ARTEN`, so it falls through to the default.
 */
export async function kasseBuchenFormular(id: string): Promise<void> {
  const [reise, kassen] = await laden(id);
  if (!reise) return aktivitaetFehlt();
  const codes = kassen.map((kasse) => kasse.waehrung);
  const waehrung = waehrungNormal(hashParam('waehrung')) ?? 'EUR';
  const gewuenscht = ARTEN.find(({ wert }) => wert === hashParam('art'))?.wert;
  // The first booking in a currency is taken to be the opening balance. With only a EUR box,
  // `waehrung=NOK` presets `anfang`; with a NOK box already there it presets `einzahlung`.
  const art = gewuenscht ?? (codes.includes(waehrung) ? 'einzahlung' : 'anfang');
  einfachFormular({
    ...rahmen(reise, 'Geld in die Kasse'),
    werte: { art, waehrung, datum: daten().heute() },
    intro: absatz(
      'Der Anfangsbestand ist das Bargeld, das du zu Reisebeginn hast. Geld, das du später holst oder tauschst, trägst du als Einzahlung ein. Eine Einzahlung ist keine Ausgabe: Das Geld wandert nur von der Karte oder dem Konto in die Kasse und zählt nicht doppelt in den Reisekosten. Eine Gebühr am Automaten ist dagegen eine eigene Ausgabe.',
    ),
    // The preset currency is added to those of the boxes, so it can be selected even before a box
    // in it exists. The remaining fields depend on kind and currency, which is why both trigger a
    // redraw.
    gruppen: ({ werte }) => [
      {
        felder: [
          { ...auswahl('art', 'Was trägst du ein?', ARTEN), darstellung: 'wahl' },
          auswahl('waehrung', 'Währung', waehrungenMit([...codes, waehrung])),
          ...buchungsFelder(alsText(werte['art']), waehrungNormal(werte['waehrung']) ?? 'EUR'),
        ],
      },
    ],
    neuzeichnenBei: ['art', 'waehrung'],
    speichern: (werte) => daten().kasseBuchen(id, werte),
    meldung: () => 'Eingetragen.',
  });
}

export async function kassensturzFormular(id: string): Promise<void> {
  const [reise, kassen] = await laden(id);
  if (!reise) return aktivitaetFehlt();
  // A currency in the address without a matching box falls back to the first box. Only an empty
  // list leaves `erste` undefined.
  const erste = kassen.find(({ waehrung }) => waehrung === hashParam('waehrung')) ?? kassen[0];
  if (!erste) return ohneKasse(reise);
  // Looks the box up again from the form's values each time, since the user may switch boxes while
  // the form is open.
  const gewaehlte = (werte: Rohwerte) =>
    kassen.find((k) => k.waehrung === werte['waehrung']) ?? erste;
  einfachFormular({
    ...rahmen(reise, 'Kassensturz'),
    werte: { waehrung: erste.waehrung, datum: daten().heute() },
    intro: absatz(
      'Zähle das Bargeld und trage ein, wie viel wirklich da ist. Stimmt es nicht mit dem Stand der App überein, speichert die App die Differenz als eigenen Eintrag, damit die Rechnung wieder stimmt.',
    ),
    // The expected amount is part of these fields, so a new box or a new date must redraw them;
    // otherwise the count would be compared with an outdated figure on screen.
    gruppen: ({ werte }) => [{ felder: zaehlfelder(kassen, gewaehlte(werte), werte['datum']) }],
    neuzeichnenBei: ['waehrung', 'datum'],
    speichern: async (werte) => {
      // The box whose unit the form shows, also when the choice was emptied.
      const { waehrung } = gewaehlte(werte);
      const gezaehlt = { ...werte, waehrung };
      // The currency is added to the result because `meldung` gets only that result and needs the
      // unit to word the difference.
      return { ...(await daten().kassensturz(id, gezaehlt, { amTag: true })), waehrung };
    },
    meldung: ({ geaendert, differenz, waehrung }) =>
      geaendert
        ? `Gespeichert. Die Differenz von ${differenzText(differenz, waehrung)} steht als eigener Eintrag in der Kasse.`
        : 'Der Stand stimmt.',
  });
}

/**
 * Shows the expected balance for the chosen box at the chosen day, followed by the fields for the
 * count.
 */
function zaehlfelder(
  kassen: readonly Kassenansicht[],
  gewaehlte: Kassenansicht,
  datum: unknown,
): Feld[] {
  const { waehrung } = gewaehlte;
  const heute = daten().heute();
  // An empty date counts as today. For today the sentence names no day; for another one it says
  // „am Ende des …“, as the balance is the one reckoned for that day.
  const tag = alsText(datum) || heute;
  const optionen = kassen.map((kasse) => kasse.waehrung);
  const wahl: Feld = { key: 'waehrung', label: 'Welche Kasse?', typ: 'auswahl', optionen };
  const wann = tag === heute ? '' : `am Ende des ${datumText(tag)} `;
  const soll = `Nach der App sollten es ${wann}${kassenBetragText(standAm(gewaehlte, tag), waehrung)} sein.`;
  // With a single box there is nothing to choose, so the select is left out and the currency comes
  // from `gewaehlte`.
  return [...(kassen.length > 1 ? [wahl] : []), ...kassensturzFelder(waehrung, soll)];
}

function ohneKasse(reise: AktivitaetGeladen): void {
  const anlegen = aktivitaetAdresse(reise.aktivitaet.id, 'kasse/neu?art=anfang');
  seite('Kassensturz', [
    kassenkrumen(reise, 'Kassensturz'),
    h('h1', { text: 'Kassensturz' }),
    absatz('Es gibt noch keine Kasse. Lege sie zuerst mit dem Anfangsbestand an.'),
    knopfreihe(verweis('Kasse anlegen', anlegen, 'knopf')),
  ]);
}

/**
 * Cancelling and saving lead to the same address, so both forms end on the kitty page of the trip.
 */
function rahmen(reise: AktivitaetGeladen, titel: string) {
  const zurueck = reisekasseAdresse(reise.aktivitaet.id);
  return { titel, krumen: kassenkrumen(reise, titel), zurueck, danach: () => zurueck };
}

/**
 * Both requests run side by side, so the boxes are asked for even if the activity turns out to be
 * missing. Callers therefore check `reise` before using the list.
 */
function laden(id: string) {
  return Promise.all([daten().aktivitaetLaden(id), daten().kassenListe(id)]);
}
