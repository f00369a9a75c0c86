/*
 * Creates, changes, loads and lists the proofs that a vehicle asks of its skipper or driver. Input
 * passes through one check that knows the permitted kinds for persons, and only then reaches the
 * methods that keep the history. Requirements store ids of kinds; reading replaces them with names
 * through a table built from the current kinds.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type { VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import {
  ANF_FELDER,
  type Anforderung,
  type AnforderungGeladen,
  type Anforderungsstand,
  type Artnamen,
  artNamenVon,
  gilt,
  mitArtnamen,
  pruefeAnforderung,
} from '../regeln/anforderung.ts';
import type { Nachweisart } from '../regeln/nachweisart.ts';

/** Which proofs a vehicle asks of its skipper or driver. */
const anforderungenDaten = abschnitt({
  pruefenAnforderung(roh: Rohwerte, personenArten: readonly string[]): Pruefung {
    return pruefeAnforderung(roh, personenArten);
  },

  // Vehicle and permitted kinds are looked up together, but a missing vehicle is reported first
  // and alone, before any field errors.
  async anforderungAnlegen(fahrzeugId: string, roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const [fehlt, arten] = await Promise.all([
      this.pruefeObjekt(fahrzeugId),
      this.personenArtIds(),
    ]);
    if (fehlt) return absage(fehlt);
    const { ok, werte, fehler } = this.pruefenAnforderung(roh, arten);
    if (!ok) return absage(fehler);
    return this.mitVerlaufAnlegen('anforderungen', 'anforderung', 'an', werte, { fahrzeugId });
  },

  // `gezeigt` is the state on which the caller's form was based. The change is compared with it,
  // or with the current state if none is given. Existence and write protection are settled before
  // the input is checked.
  async anforderungAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const [geladen, arten] = await Promise.all([
      this.mitVerlaufLaden('anforderungen', id),
      this.personenArtIds(),
    ]);
    if (!geladen) return absage({ allgemein: 'Diese Anforderung wurde nicht gefunden.' });
    const vorbei = await this.nurLesbar('anforderungen', id);
    if (vorbei) return absage(vorbei);
    const pruefung = this.pruefenAnforderung(roh, arten);
    return this.gepruefteAenderung(gezeigt ?? geladen.aktuell, pruefung, ANF_FELDER);
  },

  async anforderungLaden(id: string): Promise<AnforderungGeladen | null> {
    const [geladen, arten] = await Promise.all([
      this.mitVerlaufLaden<Anforderung>('anforderungen', id, ANF_FELDER),
      this.nachweisartenListe('person'),
    ]);
    if (!geladen) return null;
    const namen = artnamen(arten);
    // Translates the ids in past changes into names, so a history step reads 'LRC, SRC' to 'SRC'
    // instead of listing ids. The stored steps are copied, not altered.
    const verlauf = geladen.verlauf.map((schritt) => ({
      ...schritt,
      aenderungen: schritt.aenderungen.map((aenderung) => mitArtnamen(aenderung, namen)),
    }));
    return { ...geladen, verlauf, arten, namen };
  },

  // Loads the requirements of all vehicles and filters them here. With `nurGueltige` those
  // switched off are left out too; an id without a matching kind is shown as 'unbekannte Art'.
  async anforderungenListe(fahrzeugId: string, nurGueltige = false): Promise<Anforderungsstand[]> {
    const [alle, arten] = await Promise.all([
      this.mitVerlaufListe<Anforderung>('anforderungen', 'anforderung'),
      this.nachweisartenListe('person'),
    ]);
    const namen = artnamen(arten);
    return alle
      .filter((stand) => stand.objekt.fahrzeugId === fahrzeugId && (!nurGueltige || gilt(stand)))
      .map((stand) => ({
        ...stand,
        artNamen: artNamenVon(stand.aktuell.werte['artIds'], namen, 'unbekannte Art'),
      }));
  },
});

type AnforderungenDaten = typeof anforderungenDaten;
/**
 * Merges these methods into the type of the data door, so other sections and callers can use them
 * on it.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnforderungenDaten {}
}

/**
 * Lookup table from the id of a kind to its name.
 */
function artnamen(arten: readonly Nachweisart[]): Artnamen {
  return Object.fromEntries(arten.map((art) => [art.objekt.id, nameVon(art)]));
}
