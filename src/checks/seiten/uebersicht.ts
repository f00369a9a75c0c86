/*
 * Draws the entry page of the travel check: what the check does, by which way it goes online, and
 * the activities to choose from. Activities and settings are loaded first, then the whole page is
 * drawn in one go from both. The settings decide the text and the link of the online block, while
 * each activity carries its last check, from which its row takes date, chip and colour.
 */
import { absatz, block, eintraege, knopfreihe, leer, zeile } from '../../kern/seiten/bloecke.ts';
import { funktionenSeite } from '../../kern/seiten/menueSeite.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { mitStatus } from '../../werkstatt/seiten/bausteine.ts';
import type { Checkuebersicht } from '../daten/reisecheck.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import { zeitraum } from './aktivitaet.ts';
import { rcZeit } from './rcZeit.ts';
import { RC_KLASSE, rcChip } from './zeichen.ts';

export async function seiteReisecheck(): Promise<void> {
  // The two loads do not depend on each other, so they run side by side; if either fails, nothing
  // is drawn.
  const [aktivitaeten, einstellung] = await Promise.all([
    daten().reisecheckUebersicht(),
    daten().reisecheckEinstellung(),
  ]);
  const auswahl = block(
    'Aktivität wählen',
    eintraege(aktivitaeten.map(aktivitaetZeile)) ??
      leer('Es gibt noch keine Aktivität. Plane zuerst eine, dann kannst du sie prüfen.'),
    knopfreihe(verweis('Aktivität planen', '#/aktivitaet/neu')),
  );
  auswahl.ariaLabel = 'Aktivitäten';
  funktionenSeite('Reisecheck', [
    absatz(
      'Der Reisecheck fragt online nach, was für eine Reise nötig ist, zum Beispiel Papiere, Ausrüstung und Einreise, und vergleicht es mit deinen Nachweisen. Er ist eine Planungshilfe und keine rechtsgültige Auskunft. Die Verantwortung bleibt beim Skipper oder Fahrer.',
    ),
    block(
      'Online-Check',
      absatz(wegText(einstellung)),
      knopfreihe(
        einstellung.bereit
          ? verweis('Zustimmung ansehen', '#/reisecheck/dienst')
          : verweis('Zum Konto', '#/konto'),
      ),
    ),
    auswahl,
  ]);
}

/**
 * The order counts: the direct way wins over the account, and its text does not speak of consent.
 * Consent is looked at only once the way through the account is there.
 */
function wegText({ direkt, ueberKonto, zugestimmt }: Checkeinstellung): string {
  if (direkt) {
    return 'Der Entwicklermodus ist an: Der Online-Check geht direkt an den Recherche-Dienst.';
  }
  if (!ueberKonto) return 'Online-Checks brauchen ein Drovalin-Konto.';
  return zugestimmt
    ? 'Der Online-Check läuft über dein Drovalin-Konto, du hast zugestimmt.'
    : 'Der Online-Check läuft über dein Drovalin-Konto. Es fehlt noch deine Zustimmung.';
}

function aktivitaetZeile(a: Checkuebersicht): HTMLElement {
  const { letzter } = a;
  const element = zeile({
    href: `#/reisecheck/${enc(a.id)}`,
    titel: a.name,
    angaben: [
      `${a.fahrzeugName}, ${zeitraum(a)}`,
      letzter ? `Letzter Check: ${rcZeit(letzter.erstelltAm)}` : 'Noch kein Check',
    ],
    rechts: letzter && rcChip(letzter.gesamt),
  });
  // An activity that was never checked stays without a status class, so it does not look like one
  // with a verdict.
  return letzter ? mitStatus(element, RC_KLASSE[letzter.gesamt]) : element;
}
