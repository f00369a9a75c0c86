/*
 * Draws the overview of the settings and the pages directly below it, mostly as tiles that lead on
 * by their address. The overview builds its own frame with `seite`, while the others go through
 * `einstellungenSeite` and name `#/einstellungen` as their address to return to. Only the page for
 * the data reads anything first; the rest are drawn at once from fixed texts. A new setting
 * therefore needs a tile here and a page that answers to the tile's address.
 */
import type { SicherungInfo } from '../../../austausch/regeln/erinnerung.ts';
import { UI } from '../../../buch/regeln/handbuch/ui.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { COPYRIGHT } from '../../../kern/regeln/programm/texte.ts';
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite } from '../../../kern/seiten/einstellungenSeite.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kachel, kacheln } from '../../../kern/seiten/kacheln.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';

export function seiteEinstellungen(): void {
  // Sets crumbs, heading and the way back itself, and that way leads to `#/auswahl`, outside the
  // settings.
  seite(
    'Einstellungen',
    [
      krumen([HAUPTMENUE, ['Einstellungen']]),
      h('h1', { text: 'Einstellungen' }),
      kacheln(
        kachel('Deine Daten', 'Konto, Sicherung, Speicher und Löschen', '#/einstellungen/daten'),
        kachel('Anzeige', 'Wetter und Karten, Einheit des Verbrauchs', '#/einstellungen/anzeige'),
        kachel('Segeln', 'Windeinheit und Erkennung der Manöver', '#/einstellungen/segeln'),
        kachel(
          'Notrufe',
          'Knöpfe „Notfunk“ und „Notruf-Code scannen“ zeigen oder ausblenden',
          '#/einstellungen/notrufe',
        ),
        kachel(
          'Über Drovalin',
          'Version, Copyright und Hinweis zur Verantwortung',
          '#/einstellungen/ueber',
        ),
      ),
    ],
    leiste(verweis('Zurück', '#/auswahl')),
  );
}

export async function seiteEinstellungenDaten(): Promise<void> {
  // Awaited before drawing, because the tile for the backup carries its state as text. If the
  // reading fails, the page is not drawn.
  const sicherung = await daten().sicherungInfo();
  // The list is empty because this page lies directly below the settings. Pages one level deeper,
  // such as the one for storage, pass `WEG_DATEN` in its place.
  einstellungenSeite('Deine Daten', [], '#/einstellungen', [
    hilfe(
      'Deine Daten liegen nur auf diesem Gerät, solange du kein Konto nutzt. Eine automatische Sicherung gibt es noch nicht.',
    ),
    kacheln(
      kachel('Konto', 'Anmelden, auf mehreren Geräten arbeiten und teilen', '#/konto'),
      kachel('Sicherung', sicherungText(sicherung), '#/einstellungen/sicherung'),
      kachel(
        'Speicher',
        'Wie viel Platz Dokumente und Scans auf diesem Gerät belegen',
        '#/einstellungen/speicher',
      ),
      kachel(
        'Alle Daten löschen',
        'Löscht alle Fahrzeuge und Dokumente auf diesem Gerät',
        '#/einstellungen/loeschen',
      ),
    ),
  ]);
}

/**
 * A known last backup wins, even when `hatDaten` is false. Without one, `hatDaten` decides: true
 * gives the reminder that nothing was ever backed up, false only describes the tile, since there
 * is nothing to lose yet.
 */
function sicherungText({ letzte, hatDaten }: SicherungInfo): string {
  if (letzte) return `Letzte Sicherung: ${Hilfen.zeitpunkt(letzte)} Uhr`;
  return hatDaten ? 'Noch nie gesichert' : 'Sicherung erstellen und wiederherstellen';
}

/**
 * Holds links alone and reads no setting, so the tiles do not show which unit or rhythm is in
 * force.
 */
export function seiteEinstellungenAnzeige(): void {
  einstellungenSeite(
    'Anzeige',
    [],
    '#/einstellungen',
    kacheln(
      kachel(
        'Wetter und Karten',
        'Wetter im Rhythmus holen, Karten für unterwegs',
        '#/einstellungen/wetter',
      ),
      kachel(
        'Verbrauchseinheit',
        'Welche Einheit des Verbrauchs vorn steht',
        '#/einstellungen/verbrauch',
      ),
    ),
  );
}

export function seiteEinstellungenUeber(): void {
  einstellungenSeite('Über Drovalin', [], '#/einstellungen', [
    h(
      'section',
      { class: 'block' },
      absatz(`Version ${VERSION}`),
      absatz(COPYRIGHT),
      hilfe(
        'Drovalin ist eine Hilfestellung und trifft keine rechtliche Aussage. Die letzte Verantwortung hat der verantwortliche Skipper bzw. Fahrer.',
      ),
    ),
    kacheln(kachel('Handbuch · Manual', `${UI.de.menueText} / ${UI.en.menueText}`, '#/handbuch')),
  ]);
}
