/*
 * Leads a new user from choosing a way through a person and a vehicle to a first running trip, and
 * remembers the progress in a single settings document. The steps check their input, create or
 * look up the record, and only then move the state on through one shared method. Starting the trip
 * is left to the immediate start of the logbook, and its success marks the guide as finished. Each
 * step returns a refusal to the form as it is, before anything is written to the state.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import type { Startstand } from '../regeln/schnellstart.ts';
import * as Schnellstart from '../regeln/schnellstart.ts';

type Aenderung = Partial<Startstand>;

/** The steps of the guided first start. A step that is refused leaves the state as it was. */
const schnellstartDaten = abschnitt({
  async schnellstartLesen(): Promise<Startstand> {
    // What is stored passes through `stand` before use, also when there is no document yet, so
    // callers get a complete state.
    return Schnellstart.stand(await this.einstellungLesen(Schnellstart.DOK_ID));
  },

  /** A change that depends on the state is given as a function of it, and may be none. */
  async schnellstartSetzen(
    aenderung: Aenderung | ((bisher: Startstand) => Aenderung | null),
  ): Promise<Startstand> {
    // Runs on the document that is current at the time of the change, which is why the function
    // form of `aenderung` is not evaluated earlier. Otherwise a step in a second window could be
    // overwritten with an older state.
    const weiter = (dokument: Rohwerte | null) => {
      const bisher = Schnellstart.stand(dokument);
      const felder = typeof aenderung === 'function' ? aenderung(bisher) : aenderung;
      // Null is passed on as it is, so a change that turns out to be none gets no new `geaendert`
      // either.
      return felder && Schnellstart.stand({ ...bisher, ...felder, geaendert: this.jetzt() });
    };
    // Who has just taken a full device into his hands gets in all the same.
    await this.einstellungAendern(Schnellstart.DOK_ID, weiter, { auchOhnePlatz: true });
    return this.schnellstartLesen();
  },

  // Counts the records besides reading the state: a device that already has a person or a vehicle
  // is not asked, even if the guide was never opened.
  async schnellstartNoetig(): Promise<boolean> {
    const [stand, personen, fahrzeuge] = await Promise.all([
      this.schnellstartLesen(),
      this.speicher.anzahl('personen'),
      this.speicher.anzahl('fahrzeuge'),
    ]);
    return Schnellstart.noetig(stand, personen, fahrzeuge);
  },

  // A finished start is left alone, so a late tap on skip does not take the finished state away.
  async schnellstartUeberspringen(): Promise<Startstand> {
    return this.schnellstartSetzen(({ stand }) =>
      stand === 'fertig' ? null : { stand: 'uebersprungen' },
    );
  },

  async schnellstartWeg(gewaehlt: string): Promise<Ergebnis<{ stand: Startstand }>> {
    // Finding the value in the list also narrows a free text to one of the known ways for the type
    // checker.
    const weg = Schnellstart.WEGE.find((wert) => wert === gewaehlt);
    if (!weg) return absage({ allgemein: 'Bitte einen Weg wählen.' });
    return { ok: true, stand: await this.schnellstartSetzen({ stand: 'unterwegs', weg }) };
  },

  async schnellstartPerson(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const { ok, fehler } = Schnellstart.pruefePerson(roh);
    if (!ok) return absage(fehler);
    // An identifier wins over a name: with one, the person has to exist and nothing is created; an
    // empty one leads to a new person.
    const id = alsText(roh['personId']);
    if (id && !(await this.personLaden(id))) {
      return absage({ personId: 'Diese Person gibt es nicht (mehr).' });
    }
    const person = id ? { ok, id } : await this.personAnlegen({ bezeichnung: roh['bezeichnung'] });
    if (!person.ok) return person;
    // Given as a function because it depends on the state: a way chosen earlier is kept, and
    // `ohnekonto` is filled in only where there is none.
    await this.schnellstartSetzen(({ weg }) => ({
      stand: 'unterwegs',
      weg: weg ?? 'ohnekonto',
      personId: person.id,
    }));
    return person;
  },

  async schnellstartFahrzeug(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const { ok, fehler } = Schnellstart.pruefeFahrzeug(roh);
    if (!ok) return absage(fehler);
    const id = alsText(roh['fahrzeugId']);
    // Checked before the state is touched, since the form may name a vehicle that was deleted in
    // the meantime.
    if (id && !(await this.fahrzeugLaden(id))) {
      return absage({ fahrzeugId: 'Dieses Fahrzeug gibt es nicht (mehr).' });
    }
    const artId = alsText(roh['artId']);
    // The presets of the kind come first, so the name from the form replaces one they may contain.
    const werte = { ...Fahrzeugarten.vorgabe(artId), bezeichnung: roh['bezeichnung'] };
    const fahrzeug = id ? { ok, id } : await this.fahrzeugAnlegen(artId, werte);
    // Unlike the step for the person this one leaves `weg` alone. A refusal from creating the
    // vehicle skips the change and reaches the form through the return below.
    if (fahrzeug.ok) await this.schnellstartSetzen({ stand: 'unterwegs', fahrzeugId: fahrzeug.id });
    return fahrzeug;
  },

  /** Person and vehicle are those that the form names: a second window may have chosen others since. */
  async schnellstartStarten({
    artId,
    bisDatum,
    ...gezeigt
  }: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const stand = await this.schnellstartLesen();
    // An empty text falls back to the remembered person as well, which `??` would not do.
    const verantwortlichId = alsText(gezeigt['personId']) || stand.personId;
    const fahrzeugId = alsText(gezeigt['fahrzeugId']) || stand.fahrzeugId;
    if (!verantwortlichId || !fahrzeugId) {
      return absage({ allgemein: 'Bitte lege zuerst eine Person und ein Fahrzeug an.' });
    }
    const start = await this.logbuchSofortStarten({
      fahrzeugId,
      verantwortlichId,
      artId,
      bisDatum,
    });
    // Only a trip that was really created ends the guide. After a refusal, for example because of
    // an end before today, the state stays where it was and the user can try again.
    if (start.ok) await this.schnellstartSetzen({ stand: 'fertig', aktivitaetId: start.id });
    return start;
  },
});

type SchnellstartDaten = typeof schnellstartDaten;
/**
 * The steps call each other and the methods of other sections through `this`, which this merge
 * makes known to the type checker.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchnellstartDaten {}
}
