/*
 * Decides whether correcting a post would alter what past years cost, and asks the user what is
 * meant if so. The years are worked out afresh from the current input, both when the fields are
 * drawn and when saving. Depending on the answer, saving either corrects the post in place through
 * the callback or replaces it with a successor from a given date.
 */
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { auswahl } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { aenderungsmeldung, type Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { geaenderteJahre } from '../../regeln/kosten/anteil.ts';
import type { Kostenart } from '../../regeln/kosten/tabellen.ts';
import { postenAdresse } from '../adressen.ts';
import { datumText } from '../betraege.ts';

type Gespeichert = Ergebnis<{ readonly text: string; readonly ziel: string }>;

/** The fields that say what a post counts in a year, and the question about it. */
export const ZAEHLT_JE_JAHR = ['betrag', 'rhythmus', 'datum', 'bis', 'auchFrueher'];

/** A fee that has risen is no mistake: corrected, it would rise in all the years since it began. */
export function jahresfrage(alt: Werte, arten: readonly Kostenart[]) {
  // Input that fails the check yields no years. No question appears then, and saving takes the
  // ordinary route, whose own refusal reaches the form.
  const jahre = (werte: Rohwerte) => {
    const geprueft = daten().pruefenKosten(werte, alt['gruppe'], arten);
    return geprueft.ok ? geaenderteJahre(alt, geprueft.werte, daten().heute()) : [];
  };
  return { felder, speichern };

  function felder(werte: Rohwerte): Feldgruppe[] {
    const [erstes, ...weitere] = jahre(werte);
    if (!erstes) return [];
    // Only the first and last entry are named, so the text relies on the order of the list: 2021,
    // 2022, 2023 reads „2021 bis 2023“, a single 2021 just „2021“.
    const zeitraum = weitere.length > 0 ? `${erstes} bis ${weitere.at(-1)}` : String(erstes);
    const frage = auswahl(
      'auchFrueher',
      `Soll sich auch ${zeitraum} ändern?`,
      [
        { wert: 'ja', label: 'Ja, es war falsch eingetragen' },
        { wert: 'nein', label: 'Nein, es gilt erst seit Neuem' },
      ],
      'Gilt es erst seit Neuem, endet dieser Posten, und ein neuer beginnt. Die Jahre davor bleiben, wie sie waren.',
    );
    // This date is asked for only after „nein“. `auchFrueher` is in the redraw list above, so the
    // field appears as soon as that answer is picked.
    const ab = { key: 'neuAb', label: 'Ab wann gilt das Neue?', typ: 'datum' } as const;
    return [
      {
        felder: [
          { ...frage, darstellung: 'wahl' },
          ...(werte['auchFrueher'] === 'nein' ? [ab] : []),
        ],
      },
    ];
  }

  async function speichern(
    id: string,
    werte: Rohwerte,
    aendern: () => Promise<Ergebnis<{ geaendert: boolean }>>,
  ): Promise<Gespeichert> {
    // Without affected years an earlier answer still held in the form is ignored and the change
    // counts as a plain correction. With affected years an answer is required.
    const antwort = jahre(werte).length > 0 ? werte['auchFrueher'] : 'ja';
    if (!antwort) return absage({ auchFrueher: 'Bitte wählen: auch früher oder erst seit Neuem.' });
    if (antwort === 'nein') {
      // The successor has an id of its own, so the target is the new post and not the one that was
      // edited.
      const neu = await daten().kostenAbloesen(id, werte, alsText(werte['neuAb']));
      if (!neu.ok) return neu;
      const text = `Gespeichert. Der bisherige Posten endet am ${datumText(neu.bis)}, dieser gilt ab ${datumText(werte['neuAb'])}.`;
      return { ok: true, text, ziel: postenAdresse(neu.id) };
    }
    const ergebnis = await aendern();
    if (!ergebnis.ok) return ergebnis;
    return { ok: true, text: aenderungsmeldung(ergebnis), ziel: postenAdresse(id) };
  }
}
