/*
 * Adds, changes and moves the members of an activity's crew. Adding and changing wait their turn
 * in a queue of that activity, then load it afresh, check the input against it and store the
 * result. Leaving is a change of the value `entfernt`, not a deletion, so the record is there for
 * a return. The responsible role cannot be gained on these paths, and the last person who holds it
 * can neither leave nor become crew.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { pruefeUeberlegt } from '../../kern/regeln/ueberlegen.ts';
import type { VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { addTage } from '../../kern/regeln/zeit.ts';
import { NICHT_GEFUNDEN } from '../regeln/aktivitaet.ts';
import {
  BES_FELDER,
  type BesatzungPruefung,
  besatzungsSchlange,
  hatZeiten,
  type Mitglied,
  pruefeBesatzung,
} from '../regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';
import { geplanteWechsel, letzteVerantwortung } from '../regeln/uebergabe.ts';

const NUR_PER_WECHSEL = 'Die verantwortliche Person wird über „Verantwortlicher Wechsel“ bestimmt.';
const NOCH_VERANTWORTLICH =
  'Diese Person ist zuletzt als verantwortlich eingetragen. Wechsle zuerst die Verantwortung auf eine andere Person.';

/** Who comes along on an activity, each person at most once. */
const besatzungDaten = abschnitt({
  pruefenBesatzung(roh: Rohwerte): BesatzungPruefung {
    return pruefeBesatzung(roh, this.jahrVon());
  },

  /** One member of a crew, present or not, with the activity. */
  async besatzungLaden(id: string): Promise<{ a: AktivitaetGeladen; mitglied: Mitglied } | null> {
    // The record serves to find the activity; the member is then taken from the loaded activity,
    // so that both come from the same read.
    const satz = await this.speicher.holen('besatzung', id);
    const a = satz && (await this.aktivitaetLaden(satz.aktivitaetId));
    const mitglied = a && [...a.besatzung, ...a.entfernte].find((m) => m.besatzung.id === id);
    return mitglied ? { a, mitglied } : null;
  },

  /** Who had left comes back on the same record. */
  async besatzungHinzufuegen(
    aktivitaetId: string,
    personId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string }>> {
    // Two additions of one person could otherwise both find the person absent. The queue is per
    // activity, so other crews need not wait.
    return nacheinander(besatzungsSchlange(aktivitaetId), async () => {
      const [a, person] = await Promise.all([
        this.aktivitaetLaden(aktivitaetId),
        this.personLaden(personId),
      ]);
      if (!a) return absage({ allgemein: NICHT_GEFUNDEN });
      if (!person) return absage({ personId: 'Bitte eine Person wählen.' });
      // A returning person has 'ja' stored here, so the mark is set back whatever the form sends.
      const { werte, fehler } = this.pruefenBesatzung({ ...roh, entfernt: 'nein' });
      if (werte.rolle === 'verantwortlich') fehler['rolle'] = NUR_PER_WECHSEL;
      if (hatMeldung(fehler)) return absage(fehler);
      const istPerson = (m: Mitglied) => m.person.id === personId;
      if (a.besatzung.some(istPerson)) return absage({ personId: 'Diese Person ist schon dabei.' });
      const frueher = a.entfernte.find(istPerson);
      return frueher
        ? this.mitVerlaufAendern('besatzung', frueher.besatzung.id, frueher, werte, BES_FELDER)
        : this.mitVerlaufAnlegen('besatzung', 'besatzung', 'be', werte, {
            // Whom two devices take on board before they meet is one person.
            id: `be-${aktivitaetId}-${personId}`,
            aktivitaetId,
            personId,
          });
    });
  },

  /** Moves all that is planned for the crew with the trip: who comes and goes when, and who takes over. */
  async besatzungVerschieben(aktivitaetId: string, tage: number): Promise<void> {
    const a = await this.aktivitaetLaden(aktivitaetId);
    // An open date stays open: null and '' come back as they are.
    const um = (datum: string | null) => datum && addTage(datum, tage);
    for (const { besatzung, aktuell } of a?.besatzung.filter(hatZeiten) ?? []) {
      const { werte } = aktuell;
      const dabeiVonDatum = um(werte.dabeiVonDatum);
      const dabeiBisDatum = um(werte.dabeiBisDatum);
      await this.besatzungAendern(besatzung.id, { ...werte, dabeiVonDatum, dabeiBisDatum });
    }
    // Each may only move where its neighbour has made room.
    const wechsel = a ? geplanteWechsel(a) : [];
    // With changes on 2 and 3 July and `tage` 1, the later one goes to the 4th first, and the
    // other then finds the 3rd free; with `tage` -1 the earlier one leads. This needs
    // geplanteWechsel to give them in ascending order.
    for (const { id, ab, notiz, ausgeblendet } of tage > 0 ? wechsel.toReversed() : wechsel) {
      // '2026-07-02T09:00' gives '2026-07-02' and '09:00'; only the day moves, the time stays.
      const [abDatum = '', abZeit] = ab.split('T');
      await this.wechselAendern(id, { abDatum: um(abDatum), abZeit, notiz, ausgeblendet });
    }
  },

  /** What came in since a form showed `gezeigt` stays, unless the user changed the same field. */
  async besatzungAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const satz = await this.speicher.holen('besatzung', id);
    // The first read only tells which queue to join. For an unknown record the id takes that
    // place, and the load inside then refuses it.
    return nacheinander(besatzungsSchlange(satz?.aktivitaetId ?? id), async () => {
      const geladen = await this.besatzungLaden(id);
      if (!geladen) return absage({ allgemein: 'Dieser Eintrag wurde nicht gefunden.' });
      const { a, mitglied } = geladen;
      const { werte, fehler } = pruefeUeberlegt(
        (eingabe) => this.pruefenBesatzung(eingabe),
        roh,
        mitglied.aktuell.werte,
        gezeigt?.werte,
      );
      // Who already has the role may be saved with it; only gaining it here is refused.
      if (werte.rolle === 'verantwortlich' && mitglied.aktuell.werte.rolle !== 'verantwortlich') {
        fehler['rolle'] = NUR_PER_WECHSEL;
      }
      if (hatMeldung(fehler)) return absage(fehler);
      const verantwortlich = letzteVerantwortung(a.verantwortung)?.personId === mitglied.person.id;
      if (verantwortlich && (werte.entfernt === 'ja' || werte.rolle === 'crew')) {
        return absage({ allgemein: NOCH_VERANTWORTLICH });
      }
      // Stored values that the check does not return are kept.
      const neu = { ...mitglied.aktuell.werte, ...werte };
      return this.mitVerlaufAendern('besatzung', id, mitglied, neu, BES_FELDER);
    });
  },
});

type BesatzungDaten = typeof besatzungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends BesatzungDaten {}
}
