/*
 * Enters work that was done before the last completion of a deadline as a finished job in the
 * workshop. The way starts at wegZuFrueherem, which the form of a completion shows and which packs
 * the typed date and note into the address. The form here reads them back from there, creates the
 * job and finishes it in a second step. The deadline's own completions are not touched.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { absage } from '../../../kern/regeln/ergebnis.ts';
import { textfeld } from '../../../kern/regeln/feld.ts';
import { datum as datumText } from '../../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc, hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { FristGeladen } from '../../regeln/frist/status.ts';
import { FELDER_ABSCHLUSS, FELDER_ARBEIT } from '../../regeln/vorgang/felder.ts';
import { adressFeld } from '../adressen/adressFeld.ts';
import { bezugKrumen } from '../bezug.ts';
import { vorgangAdresse } from '../vorgaenge/bereich.ts';
import { fristAdresse } from './bereich.ts';

/**
 * A deadline counts from its last completion, and an earlier one would set it back. So the bill that
 * turns up late becomes a finished job, with what was typed for the deadline.
 */
export async function frueherErledigtFormular(id: string): Promise<void> {
  // The addresses only feed the choice of address in the form, but are fetched alongside so that
  // the form appears after one wait.
  const [geladen, adressen] = await Promise.all([daten().fristLaden(id), daten().adressenListe()]);
  if (!geladen) return nichtGefunden('Frist nicht gefunden');
  const { fahrzeug, komponente } = geladen;
  const name = nameVon(geladen);
  const titel = 'Frühere Arbeit nachtragen';
  einfachFormular({
    titel,
    krumen: bezugKrumen(geladen, [name, fristAdresse(id)], [titel]),
    zurueck: fristAdresse(id),
    werte: { bezeichnung: name, datum: hashParam('datum'), notiz: hashParam('notiz') },
    intro: absatz(
      'Die Arbeit steht danach als erledigt in der Werkstatt. Dort trägst du auch ihre Kosten ein. Die Frist rechnet weiter ab der letzten Erledigung.',
    ),
    gruppen: () => [
      {
        felder: [
          textfeld('bezeichnung', 'Worum geht es?', 'Zum Beispiel „Ölwechsel“'),
          ...FELDER_ABSCHLUSS,
          ...FELDER_ARBEIT.filter(({ key }) => key === 'ausfuehrung'),
          adressFeld(adressen),
        ],
      },
    ],
    speichern: async (werte) => {
      // The form asks for one date only, and it serves as the day of the report as well as the day
      // of completion.
      const arbeit = { ...werte, gemeldetAm: werte['datum'] };
      const neu = await daten().vorgangAnlegen(fahrzeug.id, komponente?.id, 'arbeit', arbeit);
      if (!neu.ok) {
        // No field called gemeldetAm exists in this form, so an error on it would have nowhere to
        // show. It is moved to datum, where its value came from, and replaces an error already
        // standing there.
        const { gemeldetAm, ...fehler } = neu.fehler;
        return absage({ ...fehler, ...(gemeldetAm && { datum: gemeldetAm }) });
      }
      // Finishing needs the id that creation has just returned, so the order is fixed.
      const erledigt = await daten().vorgangErledigen(neu.id, werte);
      // On success the result of the creation is returned, because danach needs its id to open the
      // new job.
      return erledigt.ok ? neu : erledigt;
    },
    meldung: () => 'Die Arbeit steht als erledigt in der Werkstatt.',
    danach: (ergebnis) => vorgangAdresse(ergebnis.id),
  });
}

/** The way there from the form of a completion, once its date lies before the last one. */
export function wegZuFrueherem(
  { frist, letzte, zaehler }: FristGeladen,
  { datum, zaehlerstand, notiz }: Rohwerte,
): Kind {
  // Compared as texts, year first. With a last completion on 2024-05-10, the same day gives no
  // link and 2024-05-09 does. Without any completion there is nothing to set back, so nothing is
  // shown.
  if (!letzte || !datum || alsText(datum) >= letzte.datum) return null;
  const stand = zaehler && alsText(zaehlerstand);
  const dabei = stand && `Zählerstand ${stand} ${zaehler.einheit}`;
  // The job's form has no field for a reading, so it travels inside the note: 'Filter neu' and
  // 120000 become 'Filter neu. Zählerstand 120000 km' for a counter in km. Empty parts are
  // filtered out and leave no stray full stop.
  const notizen = [alsText(notiz), dabei].filter(Boolean).join('. ');
  return [
    `Die Frist rechnet schon ab dem ${datumText(letzte.datum)}. Eine frühere Arbeit, etwa aus einer alten Rechnung, gehört in die Werkstatt. `,
    verweis(
      'Frühere Arbeit nachtragen',
      `${fristAdresse(frist.id)}/frueher?datum=${enc(alsText(datum))}&notiz=${enc(notizen)}`,
      'knopf leise klein',
    ),
  ];
}
