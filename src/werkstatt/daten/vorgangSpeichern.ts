/*
 * Writes cases: creates them, changes them, and moves them between fault and work, open and done.
 * Changes to an existing case go through `vorgangNeuerStand`, which reloads the case, refuses a
 * missing or read-only one and hands the current values to a step function. The step answers with
 * a refusal or with the fields to change, and these are laid over the current values and saved
 * with the history. Creating a case has no earlier state to ask about and uses the shared queue
 * `VERWEISSCHLANGE` instead.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { pruefeAbschluss, pruefeArbeit, pruefeVorgang } from '../regeln/vorgang/pruefung.ts';
import {
  neuerVorgang,
  OFFEN,
  VORGANG_NICHT_GEFUNDEN,
  type Vorgangsstand,
  type Vorgangswerte,
} from '../regeln/vorgang/vorgang.ts';
import * as Werkstatt from '../regeln/werkstatt.ts';

type Eingabe = Rohwerte | null | undefined;
type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

/** The road of a case: reported or planned, changed, turned into work, done, opened again. */
const vorgangSpeichernDaten = abschnitt({
  pruefenVorgang(roh: Eingabe, art: string) {
    return pruefeVorgang(roh, art, this.heute());
  },

  async vorgangAnlegen(
    fahrzeugId: string,
    komponenteId: string | null | undefined,
    art: string,
    roh: Eingabe,
  ): Promise<Ergebnis<{ id: string }>> {
    // The kind arrives as a plain string, so it is checked at run time before it selects the rules
    // for the input.
    if (art !== 'stoerung' && art !== 'arbeit')
      return verweigert('Diese Art von Vorgang gibt es nicht.');
    const { ok, werte, fehler } = this.pruefenVorgang(roh, art);
    if (!ok) return absage(fehler);
    // Checking the references and saving happen in one turn of the queue, so no other job of this
    // queue can come between the two.
    return nacheinander(VERWEISSCHLANGE, async () => {
      const fehlt =
        (await this.pruefeObjekt(fahrzeugId, komponenteId)) ??
        (await this.pruefeAdresseDesVorgangs(werte.adresseId));
      if (fehlt) return absage(fehlt);
      // `||` rather than `??`, so that an empty string from a form also becomes null.
      const bezug = { fahrzeugId, komponenteId: komponenteId || null };
      const { vorgang, eintrag } = neuerVorgang(bezug, art, werte, this.jetzt());
      // Case and first entry are saved in one call because they belong together: `vorgangLaden`
      // returns null for a case without an entry.
      await this.speicher.mehrereSpeichern([
        { tabelle: 'vorgaenge', objekt: vorgang },
        { tabelle: 'verlaeufe', objekt: eintrag },
      ]);
      return { ok: true, id: vorgang.id };
    });
  },

  /** With `gezeigt`, the entry that a form started from, only what differs from it is changed. */
  async vorgangAendern(id: string, roh: Eingabe, gezeigt?: Vorgangsstand): Promise<Geaendert> {
    return vorgangNeuerStand(this, id, async (bisher) => {
      // The form of a fault that has become work meanwhile has no fields for the work.
      const vorher = gezeigt?.werte ?? bisher;
      const { ok, werte: eingabe, fehler } = this.pruefenVorgang(roh, vorher.art);
      // Three states meet here: what is stored now, what the form started from and what was sent.
      // Laying the input over `vorher` leaves fields the form does not have equal to the start, so
      // they count as unchanged. If a form opened on a fault is sent after the case became work,
      // `art` is 'stoerung' in both `vorher` and the new values, and the stored 'arbeit' stays.
      const werte = aenderungenUeberlegen(bisher, vorher, {
        ...vorher,
        ...eingabe,
      }) as Vorgangswerte;
      const zurAdresse = await this.pruefeAdresseDesVorgangs(werte.adresseId, bisher.adresseId);
      if (zurAdresse) return absage(zurAdresse);
      // Comes before the field errors: whoever sends faulty input for a done case learns that it
      // must be opened first, not which field to correct.
      if (bisher.status === 'erledigt') {
        return verweigert(
          'Dieser Vorgang ist erledigt. Öffne ihn zuerst wieder, wenn du etwas ändern willst.',
        );
      }
      return ok ? { ok, werte } : absage(fehler);
    });
  },

  /** The restriction of the vehicle goes on until the work is done. */
  async vorgangZuArbeit(id: string, roh: Eingabe): Promise<Geaendert> {
    const { ok, werte, fehler } = pruefeArbeit(roh, this.heute());
    if (!ok) return absage(fehler);
    const zurAdresse = await this.pruefeAdresseDesVorgangs(werte.adresseId);
    if (zurAdresse) return absage(zurAdresse);
    return vorgangNeuerStand(this, id, ({ status, art }) => {
      if (status === 'erledigt') return verweigert('Dieser Vorgang ist erledigt.');
      if (art !== 'stoerung') return verweigert('Das ist schon eine Arbeit.');
      // `art` stands after the spread so that nothing in the input can override it. Fields not
      // named here keep their values when the step is merged.
      return { ok, werte: { ...werte, art: 'arbeit' } };
    });
  },

  async vorgangErledigen(id: string, roh?: Eingabe): Promise<Geaendert> {
    const { ok, werte, fehler } = pruefeAbschluss(roh, this.heute());
    if (!ok) return absage(fehler);
    return vorgangNeuerStand(this, id, ({ status, gemeldetAm }) => {
      if (status === 'erledigt') return verweigert('Dieser Vorgang ist schon erledigt.');
      // The same day is allowed, since only a smaller date is refused: a case entered on 5 March
      // can be done on 5 March, but not on 4 March.
      if (werte.datum < gemeldetAm) {
        return absage({
          datum: `Das Datum liegt vor dem Tag, an dem der Vorgang eingetragen wurde (${Hilfen.datum(gemeldetAm)}).`,
        });
      }
      return {
        ok,
        werte: { status: 'erledigt', erledigtAm: werte.datum, erledigtNotiz: werte.notiz },
      };
    });
  },

  async vorgangWiederOeffnen(id: string): Promise<Geaendert> {
    return vorgangNeuerStand(this, id, ({ status }) =>
      status === 'erledigt'
        ? { ok: true, werte: OFFEN }
        : verweigert('Dieser Vorgang ist nicht erledigt.'),
    );
  },
});

type VorgangSpeichernDaten = typeof vorgangSpeichernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VorgangSpeichernDaten {}
}

/**
 * A step names only the fields it changes; `vorgangNeuerStand` fills in the others from the
 * current entry.
 */
type Schritt = Ergebnis<{ werte: Partial<Vorgangswerte> }>;

/** Each step asks what state the case is in, so the steps of one case wait for each other. */
function vorgangNeuerStand(
  tuer: Daten,
  id: string,
  schritt: (bisher: Vorgangswerte) => Schritt | Promise<Schritt>,
): Promise<Geaendert> {
  // The queue carries the id, so steps of different cases do not wait for each other. Loading must
  // stay inside it: read outside, two quick calls to finish a case could both see it open.
  return nacheinander(`vorgang-${id}`, async () => {
    const geladen = await tuer.vorgangLaden(id);
    if (!geladen) return absage(VORGANG_NICHT_GEFUNDEN);
    const vorbei = await tuer.nurLesbar('vorgaenge', id);
    if (vorbei) return absage(vorbei);
    const ergebnis = await schritt(geladen.aktuell.werte);
    if (!ergebnis.ok) return ergebnis;
    const neu = { ...geladen.aktuell.werte, ...ergebnis.werte };
    return tuer.mitVerlaufAendern('vorgang', id, geladen, neu, Werkstatt.felderAlle());
  });
}

/**
 * Puts the message under `allgemein`, for refusals that concern the whole case and not one field
 * such as `datum`.
 */
function verweigert(allgemein: string) {
  return absage({ allgemein });
}
