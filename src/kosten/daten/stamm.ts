/*
 * Keeps one record with a history for each vehicle, holding its value and the figures that go with
 * it. The record's id follows from the vehicle's, so the first setting creates it under that id
 * and later ones find it there and change it. Input is checked before anything is read, and merged
 * values are checked again before they are saved.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import type { Geladen, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import { betragAus } from '../regeln/geld.ts';
import { stammFelder } from '../regeln/kosten/felder.ts';
import { type Kostenstamm, pruefeKostenstamm } from '../regeln/stamm.ts';
import type { Geaendert } from './ausblenden.ts';

/** The value of a vehicle, its depreciation and the price of renting one like it. */
const kostenstammDaten = abschnitt({
  // For a vehicle "fz-1" this gives "ks-fz-1", so no search is needed.
  kostenstammId(fahrzeugId: string): string {
    return `ks-${fahrzeugId}`;
  },

  // Gives null as long as nothing has been set for the vehicle.
  kostenstammLaden(fahrzeugId: string): Promise<Geladen<Kostenstamm, VerlaufEintrag> | null> {
    return this.mitVerlaufLaden('kostenstamm', this.kostenstammId(fahrzeugId), stammFelder());
  },

  pruefenKostenstamm(roh: Rohwerte | null | undefined): Pruefung {
    return pruefeKostenstamm(roh, this.heute());
  },

  /** With `gezeigt`, the values that a form started from, only what differs from them is changed. */
  async kostenstammSetzen(
    fahrzeugId: string,
    roh?: Rohwerte | null,
    gezeigt?: Werte,
  ): Promise<Geaendert> {
    const { ok, werte, fehler } = this.pruefenKostenstamm(roh);
    // The vehicle is looked up only when the input is in order; otherwise the messages of the
    // check are returned.
    const fehlt = ok ? await this.pruefeObjekt(fahrzeugId) : fehler;
    if (fehlt) return absage(fehlt);
    const id = this.kostenstammId(fahrzeugId);
    // Of two first settings at the same time, the second finds the record of the first and changes
    // it instead of creating another.
    return nacheinander(id, async () => {
      const bisher = await this.kostenstammLaden(fahrzeugId);
      if (bisher) {
        const { aktuell } = bisher;
        const neu = aenderungenUeberlegen(
          aktuell.werte,
          gezeigt ?? aktuell.werte,
          werte,
          ZUSAMMEN.kostenstamm,
        );
        // Values that are each valid in the form can clash with what has been stored since, so the
        // merged result is checked as a whole.
        return this.gepruefteAenderung(aktuell, this.pruefenKostenstamm(neu), stammFelder());
      }
      await this.mitVerlaufAnlegen('kostenstamm', 'kostenstamm', 'ks', werte, { id, fahrzeugId });
      return { ok: true, id, geaendert: true };
    });
  },

  /** The value stays; it now holds as of today. */
  async kostenstammWertBestaetigen(fahrzeugId: string): Promise<Geaendert> {
    const stamm = await this.kostenstammLaden(fahrzeugId);
    // A missing record, an empty value and zero are treated alike: there is nothing to confirm.
    if (!stamm || betragAus(stamm.aktuell.werte['fahrzeugwert']) <= 0) {
      return absage({ allgemein: 'Es ist noch kein Wert eingetragen.' });
    }
    // Only the date is replaced, and the amount is carried over as it was read.
    const werte = { ...stamm.aktuell.werte, wertDatum: this.heute() };
    return this.mitVerlaufAendern('kostenstamm', stamm.objekt.id, stamm, werte, stammFelder());
  },
});

type KostenstammDaten = typeof kostenstammDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KostenstammDaten {}
}
