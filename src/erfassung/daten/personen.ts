/*
 * Gathers for each person the parts of a name and the date of birth out of the stored proofs. The
 * kinds give the fields, identitaetAus reads the parts from a proof's values, and nothing is
 * written.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { felderFuer } from '../../papiere/regeln/nachweise.ts';
import type { Personenidentitaet } from '../regeln/erfassung/index.ts';

const personenDaten = abschnitt({
  /** The persons with the identity that their proofs give them; the first that names a part counts. */
  async erfassungPersonen(): Promise<Personenidentitaet[]> {
    const [{ identitaetAus }, personen, nachweise, arten] = await Promise.all([
      import('../regeln/ablage.ts'),
      this.personenListe(),
      this.staende('nachweise', 'nachweis'),
      this.nachweisartenListe('person'),
    ]);
    const felderVon = new Map(
      arten.map(({ objekt, aktuell }) => [objekt.id, felderFuer(aktuell.werte)]),
    );
    // Owners that are no persons may have groups here too; they are never looked up.
    const jePerson = gruppiere(nachweise, ({ objekt }) => objekt.besitzerId);
    return personen.map((person) => {
      const { id } = person.objekt;
      const identitaeten = (jePerson.get(id) ?? []).map(({ objekt, aktuell }) =>
        identitaetAus(felderVon.get(objekt.artId) ?? [], aktuell.werte),
      );
      // Each part is sought by itself: if the first proof has only a nachname and the second a
      // geburtsdatum, both appear. Without proofs '' remains.
      const erste = (teil: 'nachname' | 'vorname' | 'geburtsdatum') =>
        identitaeten.map((eine) => eine[teil]).find(Boolean) ?? '';
      return {
        id,
        name: nameVon(person),
        nachname: erste('nachname'),
        vorname: erste('vorname'),
        geburtsdatum: erste('geburtsdatum'),
      };
    });
  },
});

type PersonenDaten = typeof personenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PersonenDaten {}
}
