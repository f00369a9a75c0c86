/*
 * Marks vehicles as given away, makes them active again and finds them by that mark. Both changes
 * read the vehicle, check it and write it inside one `nacheinander` call under the key
 * `fahrzeuge`, so the checks and the write belong together. Refusals come back as results with
 * messages, while a failing store throws. The methods join the shared `Daten` door through
 * `abschnitt`, which is how they reach the vehicle list of the neighbouring section.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { ABGABE_GRUENDE, pruefeAbgabe, wiederAktiv } from '../regeln/abgabe.ts';
import { abgegebene } from '../regeln/bestand.ts';
import type { Fahrzeug, Fahrzeugstand } from '../regeln/fahrzeug.ts';
import { geloesteZuordnungen } from '../regeln/zuordnung.ts';

const NICHT_GEFUNDEN = { allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' };

/** A vehicle that is sold or scrapped is never deleted: it leaves the lists and stays readable. */
const abgabeDaten = abschnitt({
  // Hands out copies of the entries, so a caller that alters one does not change the shared list
  // of reasons.
  abgabeGruende(): Wahl[] {
    return ABGABE_GRUENDE.map((grund) => ({ ...grund }));
  },

  /** Writes the mark and releases the vehicles that belonged to this one, both or neither. */
  async fahrzeugAbgeben(
    id: string,
    roh?: Rohwerte | null,
  ): Promise<Ergebnis<{ id: string; zuordnungGeloest: string[] }>> {
    return nacheinander('fahrzeuge', async () => {
      const fahrzeug = await this.speicher.holen('fahrzeuge', id);
      // A vehicle of another data space is answered exactly like one that does not exist.
      if (!fahrzeug || fahrzeug.datenraumId !== this.datenraumId) return absage(NICHT_GEFUNDEN);
      if (fahrzeug.geliehen) {
        return absage({
          allgemein:
            'Dieses Fahrzeug ist geliehen. Es gehört dir nicht und lässt sich nicht abgeben. Mit dem Ende der Freigabe wird es von selbst inaktiv.',
        });
      }
      if (fahrzeug.abgabe) return absage({ allgemein: 'Dieses Fahrzeug ist schon abgegeben.' });
      const geprueft = pruefeAbgabe(roh, this.heute());
      if (!geprueft.ok) return geprueft;
      const jetzt = this.jetzt();
      // The list holds active vehicles only, so links of vehicles already given away stay as they
      // were. One timestamp serves both the released entries and the mark.
      const geloeste = geloesteZuordnungen(id, await this.fahrzeugListe(), jetzt);
      const abgabe = { ...geprueft.werte, erfasstAm: jetzt };
      // Everything goes into a single call, because separate writes could leave the mark set while
      // other vehicles still point here. Spreading `fahrzeug` keeps its remaining fields,
      // including the record of earlier give-aways.
      await this.speicher.mehrereSpeichern([
        { tabelle: 'fahrzeuge', objekt: { ...fahrzeug, abgabe } },
        ...geloeste.map(({ eintrag }) => ({ tabelle: 'eintraege', objekt: eintrag }) as const),
      ]);
      return { ok: true, id, zuordnungGeloest: geloeste.map(({ name }) => name) };
    });
  },

  // Writes the vehicle alone: links released when it was given away are not restored and have to
  // be set again.
  async fahrzeugWiederAktiv(id: string): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    return nacheinander('fahrzeuge', async () => {
      const fahrzeug = await this.speicher.holen('fahrzeuge', id);
      if (!fahrzeug || fahrzeug.datenraumId !== this.datenraumId) return absage(NICHT_GEFUNDEN);
      // Comes before the check for a loan, so an active borrowed vehicle gets a plain "nothing
      // changed" instead of a refusal.
      if (!fahrzeug.abgabe) return { ok: true, id, geaendert: false };
      if (fahrzeug.geliehen) {
        return absage({
          allgemein:
            'Ein geliehenes Fahrzeug wird mit einer neuen Freigabe wieder aktiv, nicht von Hand.',
        });
      }
      await this.speicher.speichern('fahrzeuge', wiederAktiv(fahrzeug, this.jetzt()));
      return { ok: true, id, geaendert: true };
    });
  },

  /** The vehicle that a record belongs to, or is. */
  async fahrzeugZu(tabelle: Tabelle, id: string): Promise<Fahrzeug | null> {
    if (tabelle === 'fahrzeuge') return this.speicher.holen('fahrzeuge', id);
    const satz = await this.speicher.holen(tabelle, id);
    // `fahrzeugId` goes first and `besitzerId` steps in when it is `null` or missing. A record
    // with `besitzerId: 'f-1'` alone leads to vehicle `f-1`; a missing record, or one with neither
    // field, gives `null`.
    const fahrzeugId = satz && (Reflect.get(satz, 'fahrzeugId') ?? Reflect.get(satz, 'besitzerId'));
    return fahrzeugId ? this.speicher.holen('fahrzeuge', alsText(fahrzeugId)) : null;
  },

  /** Who needs the other vehicles too reads the list once and splits it with `abgegebene`. */
  async fahrzeugeAbgegeben(): Promise<Fahrzeugstand[]> {
    // Without `alle` the list would already have dropped the very vehicles wanted here.
    return abgegebene(await this.fahrzeugListe({ alle: true }));
  },
});

type AbgabeDaten = typeof abgabeDaten;
/**
 * Merges the methods into the type `Daten`, so other sections can call them through `this`.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AbgabeDaten {}
}
