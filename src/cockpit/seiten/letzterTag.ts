/** After the last day the cockpit goes on, and writes once the end has moved to today. */
import { istUeberzogen } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { tagAdresse } from '../../logbuch/seiten/krumen.ts';
import { fragekarte } from './karten/karte.ts';
import type { Cockpitdaten } from './laden.ts';
import { cockpitMelden } from './meldung.ts';

const BIS_HEUTE = 'Ende auf heute verschieben';

/** Before whatever is entered now. Whoever says no is told by the logbook why it takes nothing. */
export async function endeMitnehmen(a: AktivitaetGeladen): Promise<void> {
  // Until the activity is overdue, nothing is asked and nothing is written.
  if (!istUeberzogen(a, daten().heute())) return;
  const frage = `${warBis(a)} Bist du noch unterwegs? Dann endet sie jetzt heute, und der Eintrag wird gespeichert.`;
  // The caller is not told the answer. It has to look again afterwards, as the closing of the day
  // does with its second search.
  if (confirm(frage)) await daten().aktivitaetBisHeute(a.aktivitaet.id);
}

export function endeKarte({ id, a, lb }: Cockpitdaten): HTMLElement | null {
  if (!istUeberzogen(a, daten().heute())) return null;
  // The last section that is not hidden. If all are hidden there is none, and the link for a late
  // arrival stays away even while `a.unterwegs` holds.
  const tag = lb.abschnitte.findLast(({ ausgeblendet }) => !ausgeblendet);
  // The redraw waits for the save, so that the new build can see the moved end and leave this card
  // out. If the save throws, neither the message nor the redraw follows.
  const verschieben = async () => {
    await daten().aktivitaetBisHeute(id);
    cockpitMelden({ text: 'Die Aktivität endet jetzt heute.' });
    await zeige();
  };
  return fragekarte(
    warBis(a),
    'Noch unterwegs?',
    aktionsknopf(BIS_HEUTE, 'taste', verschieben),
    a.unterwegs &&
      tag &&
      verweis('Ankunft nachtragen', tagAdresse(tag.objekt.id, 'nachtragen'), 'taste leise'),
    verweis('Ende ändern', aktivitaetAdresse(id, 'aendern'), 'taste leise'),
  );
}

/**
 * Shared by the question and the card, so that both name the same end.
 */
function warBis({ aktuell }: AktivitaetGeladen): string {
  return `Die Aktivität war bis ${datum(aktuell.werte.bisDatum)}.`;
}
