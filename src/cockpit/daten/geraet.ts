import { abschnitt } from '../../kern/daten/daten.ts';
import { type Anzeigeeinheit, EINHEIT_STANDARD } from '../../kern/regeln/geraet.ts';
import {
  cockpitSeiteGueltig,
  geraetKnoepfeGueltig,
  SCHNELL_GERAET_STANDARD,
} from '../../logbuch/regeln/logbuch/index.ts';
import { einheitGueltig } from '../regeln/fahrt.ts';

/** How this device shows the cockpit. */
const geraetDaten = abschnitt({
  async geraetEinstellungen(): Promise<{ knoepfe: number; knoepfeGesetzt: boolean }> {
    const gesetzt = geraetKnoepfeGueltig((await this.einstellungLesen('geraet'))?.knoepfe);
    return { knoepfe: gesetzt ?? SCHNELL_GERAET_STANDARD, knoepfeGesetzt: gesetzt !== null };
  },

  async geraetAnzeige(): Promise<{ einheit: Anzeigeeinheit; seite: number | null }> {
    const geraet = await this.einstellungLesen('geraet');
    return {
      einheit: einheitGueltig(geraet?.anzeigeEinheit) ?? EINHEIT_STANDARD,
      seite: cockpitSeiteGueltig(geraet?.cockpitSeite),
    };
  },
});

type GeraetDaten = typeof geraetDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeraetDaten {}
}
