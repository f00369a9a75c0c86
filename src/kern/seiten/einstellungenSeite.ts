/*
 * Draws a settings page whose breadcrumbs lead from the main menu through the settings and the
 * given trail to the title, which has no address of its own, and whose bar holds the way back.
 */
import { h, type Kind } from './h.ts';
import { HAUPTMENUE } from './krumen.ts';
import { type Krume, krumen, leiste, seite } from './rahmen.ts';
import { verweis } from './verweis.ts';

export const WEG_DATEN: readonly Krume[] = [['Deine Daten', '#/einstellungen/daten']];
export const WEG_ANZEIGE: readonly Krume[] = [['Anzeige', '#/einstellungen/anzeige']];

/** The frame of every page below the settings. */
export function einstellungenSeite(
  titel: string,
  weg: readonly Krume[],
  zurueck: string,
  inhalt: Kind,
): void {
  seite(
    titel,
    [
      krumen([HAUPTMENUE, ['Einstellungen', '#/einstellungen'], ...weg, [titel]]),
      h('h1', { text: titel }),
      inhalt,
    ],
    leiste(verweis('Zurück', zurueck)),
  );
}
