/*
 * Shows the form that records a deadline as done and stores the completion. The counter loaded
 * with the deadline decides whether a reading is asked for, in which unit, and under which counter
 * it is saved. While the user types, the form also offers the way to an earlier job when the date
 * lies too far back.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { zahlMit } from '../../../kern/regeln/hilfen/index.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import { FELDER_ERLEDIGT } from '../../regeln/frist/felder.ts';
import { bezugKrumen } from '../bezug.ts';
import { fristAdresse } from './bereich.ts';
import { wegZuFrueherem } from './frueherFormular.ts';

export async function erledigtFormular(id: string): Promise<void> {
  const geladen = await daten().fristLaden(id);
  if (!geladen) return nichtGefunden('Frist nicht gefunden');
  const { frist, zaehler } = geladen;
  const name = nameVon(geladen);
  const titel = 'Erledigt eintragen';
  einfachFormular({
    titel,
    krumen: bezugKrumen(geladen, [name, fristAdresse(id)], [titel]),
    zurueck: fristAdresse(id),
    werte: { datum: daten().heute(), zaehlerstand: zaehler?.stand?.wert },
    intro: absatz(
      `${name}: Danach beginnt die Rechnung der Frist von vorn. Die frühere Erledigung bleibt sichtbar.`,
      frist.vomBesitzer &&
        ' Die Erledigung geht an den Besitzer, mit deinem Namen (ohne die Notiz).',
    ),
    // Built anew from what is typed at the moment. The link of wegZuFrueherem carries date,
    // reading and note along, so all three must stand in neuzeichnenBei, or it would hand on old
    // values.
    gruppen: ({ werte }) => [{ hinweis: wegZuFrueherem(geladen, werte), felder: felder(zaehler) }],
    neuzeichnenBei: ['datum', 'zaehlerstand', 'notiz'],
    // The counter's id is set after the typed values and so takes precedence over them; without a
    // counter it is undefined.
    speichern: (werte) =>
      daten().durchfuehrungAnlegen(id, { ...werte, zaehlerId: zaehler?.zaehler.id }),
    meldung: () => 'Erledigt eingetragen.',
    danach: () => fristAdresse(id),
  });
}

function felder(zaehler: Zaehlereintrag | null): Feld[] {
  // flatMap lets a field disappear: an empty array adds nothing to the result. Without a counter
  // the reading is dropped this way, while the other fields pass through as they are.
  return FELDER_ERLEDIGT.flatMap((feld) => {
    if (feld.key !== 'zaehlerstand') return feld;
    return zaehler ? { ...feld, einheit: zaehler.einheit, hilfe: standHilfe(zaehler) } : [];
  });
}

function standHilfe({ stand, einheit }: Zaehlereintrag): string {
  return stand
    ? `Aktueller Stand: ${zahlMit(stand.wert, einheit)}. Ein höherer Stand wird auch im Zähler eingetragen.`
    : 'Der Stand, als die Frist erledigt wurde.';
}
