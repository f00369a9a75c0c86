/*
 * Reads and writes how this device shows the cockpit: number of buttons, unit and page. Readers
 * and writers use the same checks, so a stored value that is missing or no longer valid becomes a
 * default or null on reading. A writer refuses bad input with a message under a field name,
 * otherwise it stores its one field and returns the checked value.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { type Anzeigeeinheit, EINHEIT_STANDARD } from '../../kern/regeln/geraet.ts';
import {
  cockpitSeiteGueltig,
  geraetKnoepfeGueltig,
  KEINE_KNOPFZAHL,
  SCHNELL_GERAET_STANDARD,
} from '../../logbuch/regeln/logbuch/index.ts';
import { einheitGueltig } from '../regeln/fahrt/index.ts';

/** How this device shows the cockpit. */
const geraetDaten = abschnitt({
  async geraetEinstellungen(): Promise<{ knoepfe: number; knoepfeGesetzt: boolean }> {
    const gesetzt = geraetKnoepfeGueltig((await this.einstellungLesen('geraet'))?.knoepfe);
    // `knoepfeGesetzt` tells a chosen number from the default, even where both are equal.
    return { knoepfe: gesetzt ?? SCHNELL_GERAET_STANDARD, knoepfeGesetzt: gesetzt !== null };
  },

  async geraetKnoepfeSetzen(wert: unknown): Promise<Ergebnis<{ knoepfe: number }>> {
    const knoepfe = geraetKnoepfeGueltig(wert);
    if (knoepfe === null) return absage({ geraet: KEINE_KNOPFZAHL });
    await this.rcSchreiben({ knoepfe });
    return { ok: true, knoepfe };
  },

  async geraetAnzeige(): Promise<{ einheit: Anzeigeeinheit; seite: number | null }> {
    const geraet = await this.einstellungLesen('geraet');
    // The unit has a default, but the page stays null, so the caller has to decide which one to
    // open.
    return {
      einheit: einheitGueltig(geraet?.anzeigeEinheit) ?? EINHEIT_STANDARD,
      seite: cockpitSeiteGueltig(geraet?.cockpitSeite),
    };
  },

  async geraetEinheitSetzen(wert: unknown): Promise<Ergebnis<{ einheit: Anzeigeeinheit }>> {
    const einheit = einheitGueltig(wert);
    if (!einheit) return absage({ einheit: 'Bitte km oder sm wählen.' });
    await this.rcSchreiben({ anzeigeEinheit: einheit });
    return { ok: true, einheit };
  },

  async geraetCockpitSeiteSetzen(wert: unknown): Promise<Ergebnis<{ seite: number }>> {
    const seite = cockpitSeiteGueltig(wert);
    if (seite === null) return absage({ seite: 'Diese Seite gibt es nicht.' });
    await this.rcSchreiben({ cockpitSeite: seite });
    return { ok: true, seite };
  },
});

type GeraetDaten = typeof geraetDaten;
/**
 * Adds the methods to the shared interface, so that they are typed wherever `Daten` is used.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeraetDaten {}
}
