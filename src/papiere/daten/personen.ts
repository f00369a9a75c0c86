/*
 * Creates, changes, loads and lists persons and animals in two parallel sets of methods, which
 * differ in table, kind, prefix of the identifier and fields. Raw input passes through a check
 * that stores nothing, and the shared methods with history do the writing. A change loads the
 * record first, to refuse an unknown one and to have a current entry to fall back on.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Mitgift } from '../../kern/daten/verlauf.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type { Geladen, Objekt, Stand, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { personFelder, pruefePerson, pruefeTier, tierFelder } from '../regeln/personen.ts';

/**
 * The persons and animals that travel along; neither is ever deleted or hidden. A form that changes
 * one passes the entry it showed as `gezeigt`, so that it undoes nothing that changed since.
 */
const personenDaten = abschnitt({
  // Creating and changing both use this check, so a new rule holds for both.
  pruefenPerson(roh: Rohwerte): Pruefung {
    return pruefePerson(roh, this.jahrVon());
  },

  // `dazu` takes records to be written along with the person, such as the `saetze` from
  // `nachweisVorbereiten`.
  async personAnlegen(roh: Rohwerte, dazu?: Mitgift): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler } = this.pruefenPerson(roh);
    if (!ok) return absage(fehler);
    return this.mitVerlaufAnlegen('personen', 'person', 'pe', werte, {}, dazu);
  },

  async personAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const geladen = await this.personLaden(id);
    if (!geladen) return absage({ allgemein: 'Diese Person wurde nicht gefunden.' });
    const stand = gezeigt ?? geladen.aktuell;
    // The check is handed over whole, with `ok` and `fehler`: wrong input is not refused here but
    // left to `gepruefteAenderung`.
    return this.gepruefteAenderung(stand, this.pruefenPerson(roh), personFelder());
  },

  personLaden(id: string): Promise<Geladen<Objekt, VerlaufEintrag> | null> {
    return this.mitVerlaufLaden('personen', id, personFelder());
  },

  personenListe(): Promise<readonly Stand<Objekt>[]> {
    return this.mitVerlaufListe('personen', 'person');
  },

  pruefenTier(roh: Rohwerte): Pruefung {
    return pruefeTier(roh, this.jahrVon());
  },

  async tierAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler } = this.pruefenTier(roh);
    // Unlike a person, an animal is created without accompanying records.
    return ok ? this.mitVerlaufAnlegen('tiere', 'tier', 'ti', werte) : absage(fehler);
  },

  async tierAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const geladen = await this.tierLaden(id);
    if (!geladen) return absage({ allgemein: 'Dieses Tier wurde nicht gefunden.' });
    const stand = gezeigt ?? geladen.aktuell;
    // As with persons, the base is the entry shown, if there is one, and the check goes along
    // unjudged.
    return this.gepruefteAenderung(stand, this.pruefenTier(roh), tierFelder());
  },

  tierLaden(id: string): Promise<Geladen<Objekt, VerlaufEintrag> | null> {
    return this.mitVerlaufLaden('tiere', id, tierFelder());
  },

  tiereListe(): Promise<readonly Stand<Objekt>[]> {
    return this.mitVerlaufListe('tiere', 'tier');
  },
});

type PersonenDaten = typeof personenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PersonenDaten {}
}
