/*
 * Stores and reads proofs through methods that reach each other, and the shared ones of `Daten`,
 * through `this`. One proof is spread over three tables: a bare record in `nachweise`, its values
 * as entries in `verlaeufe`, and a scan, if it has one, in `nachweisdateien`. Creating checks the
 * input and builds all records before a single save; changing loads the proof first and hands the
 * checked values on with the entry they are based on. Reading joins the current entry with its
 * kind and works out the status from today, and the lists add what the `leihPapiere` calls bring.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { ohneEigene } from '../../freigaben/regeln/papiere.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import type { Mitgift } from '../../kern/daten/verlauf.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import type { Belegung } from '../../kern/regeln/belegung.ts';
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { SatzVon } from '../../kern/regeln/saetze.ts';
import { neuerVerlaufEintrag, type VerlaufEintrag, verlaufAus } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { EINSTELLUNG_PRUEFUNG } from '../../konto/regeln/dienstform/umfang.ts';
import {
  bytesHier,
  dateisatz,
  dateiwerte,
  istGefuellteDatei,
  ohneInhalt,
} from '../regeln/datei.ts';
import {
  type Besitzer,
  dringendsteZuerst,
  mitFrueherenTexten,
  mitStatus,
  type NachweisGeladen,
  type Nachweisstand,
  type Nachweisuebersicht,
  pruefeNachweis,
  tabelleVon,
  uebersichtAus,
} from '../regeln/nachweis.ts';
import { type Besitzertyp, felderFuer, mitEnde, status } from '../regeln/nachweise.ts';

/** The proofs of persons, animals and vehicles. Their status is never stored: it moves with today. */
const nachweiseDaten = abschnitt({
  async besitzerLaden(typ: Besitzertyp, id: string): Promise<Besitzer | null> {
    const tabelle = tabelleVon(typ);
    const geladen = await (tabelle === 'fahrzeuge'
      ? this.fahrzeugLaden(id)
      : this.mitVerlaufLaden(tabelle, id));
    // When nothing was loaded, the empty result goes back as it is, so a caller has to test it
    // before using the name.
    return geladen && { id, name: nameVon(geladen) };
  },

  /** `roh` holds the values by the keys of the kind's fields, and the scan as `datei`. */
  async nachweisAnlegen(
    besitzerTyp: Besitzertyp,
    besitzerId: string,
    artId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string }>> {
    // Preparing writes nothing, so it may run while the owner is still being looked up. The
    // answers are then judged in a fixed order: a missing owner, an owner that can only be read,
    // and last the messages about the input.
    const [nachweis, besitzer] = await Promise.all([
      this.nachweisVorbereiten(besitzerTyp, artId, roh),
      this.besitzerLaden(besitzerTyp, besitzerId),
    ]);
    if (!besitzer) return absage({ allgemein: 'Dazu wurde nichts gefunden.' });
    const vorbei = await this.nurLesbar(tabelleVon(besitzerTyp), besitzerId);
    if (vorbei) return absage(vorbei);
    if (!nachweis.ok) return nachweis;
    const { id, saetze } = nachweis;
    // All records go into one call. A result from it is a refusal and is passed on; without one
    // the new identifier is the answer.
    return (await this.speichernWennPlatz(saetze(besitzerId))) ?? { ok: true, id };
  },

  /** A new proof for a caller who writes it together with its owner. */
  async nachweisVorbereiten(
    besitzerTyp: Besitzertyp,
    artId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string; saetze: Mitgift }>> {
    // An empty identifier never reaches the store, and one without a kind gets the same message.
    const art = artId ? await this.nachweisartLaden(artId) : null;
    if (!art) return absage({ artId: 'Bitte zuerst die Art des Nachweises wählen.' });
    // A kind belongs to one type of owner: one whose `gehoertZu` is `fahrzeug` is refused for any
    // other.
    if (art.werte['gehoertZu'] !== besitzerTyp) {
      return absage({ artId: 'Diese Art gilt nicht hierfür.' });
    }
    // This stands only on the way to a new proof. `nachweisAendern` has no such test, so hiding a
    // kind does not by itself lock the proofs that already use it.
    if (istAusgeblendet(art)) return absage({ artId: 'Diese Art ist ausgeblendet.' });

    const { werte, fehler } = pruefeNachweis(art.werte, roh, this.jahrVon());
    const erstelltAm = this.jetzt();
    // A file of 0 bytes gives no scan but is still a value, so the next line reports it. With no
    // file chosen both stay silent, as a scan is optional.
    const scan = istGefuellteDatei(roh['datei']) ? dateisatz(roh['datei'], erstelltAm) : null;
    if (roh['datei'] && !scan) fehler['datei'] = 'Diese Datei ist leer.';
    // Tested only after the file, so that wrong fields and an empty file are reported together.
    if (hatMeldung(fehler)) return absage(fehler);

    // Drawn before the owner is known, so that the record, its first entry and the scan all refer
    // to the same proof, and the caller learns it at once.
    const id = neueId('nw');
    const { datenraumId } = this;
    // Without a scan the three file values are stored as null, not left out.
    const eintrag = { ...werte, ...dateiwerte(scan) };
    // Only the owner is still open here, since a caller may be creating it in the same save. A
    // second call would build the same proof again, with another identifier for its scan.
    const saetze = (besitzerId: string): Schreibeintrag[] => [
      {
        tabelle: 'nachweise',
        objekt: { id, datenraumId, artId, besitzerTyp, besitzerId, erstelltAm },
      },
      {
        tabelle: 'verlaeufe',
        objekt: neuerVerlaufEintrag('nachweis', id, 1, eintrag, null, erstelltAm),
      },
      ...(scan
        ? [
            {
              tabelle: 'nachweisdateien',
              objekt: { id: neueId('nd'), nachweisId: id, ...scan },
            } as const,
          ]
        : []),
    ];
    return { ok: true, id, saetze };
  },

  // `gezeigt` is the entry that the form was filled from; without it the current one is the base.
  async nachweisAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const geladen = await this.nachweisLaden(id);
    if (!geladen) return absage({ allgemein: 'Dieser Nachweis wurde nicht gefunden.' });
    const vorbei = await this.nurLesbar('nachweise', id);
    if (vorbei) return absage(vorbei);
    const pruefung = pruefeNachweis(geladen.art.werte, roh, this.jahrVon());
    const stand = gezeigt ?? geladen.aktuell;
    // Only the values are replaced: `ok` and `fehler` remain those of the check. The change below
    // gets the same `stand`, so that both steps refer to one entry.
    const werte = mitFrueherenTexten(geladen.felder, stand.werte, pruefung.werte);
    return this.gepruefteAenderung(stand, { ...pruefung, werte }, geladen.felder);
  },

  // Gives null when the record, its kind or its current entry is missing. A missing scan or owner
  // does not stop it; they are null in the result.
  async nachweisLaden(id: string): Promise<NachweisGeladen | null> {
    const nachweis = await this.speicher.holen('nachweise', id);
    if (!nachweis) return null;
    // These four need nothing but the record, so they are read side by side.
    const [art, eintraege, scan, besitzer] = await Promise.all([
      this.nachweisartLaden(nachweis.artId),
      this.verlaeufeVon([nachweis], 'nachweis'),
      this.nachweisDateiHolen(id),
      this.besitzerLaden(nachweis.besitzerTyp, nachweis.besitzerId),
    ]);
    if (!art) return null;
    const felder = felderFuer(art.werte);
    const dateikopf = ohneInhalt(scan);
    const verlauf = verlaufAus(eintraege, felder);
    // Relies on `verlaufAus` putting the newest step first.
    const aktuell = verlauf[0]?.eintrag;
    if (!aktuell) return null;
    return {
      nachweis,
      aktuell,
      verlauf,
      art,
      felder,
      datei: dateikopf && { ...dateikopf, istHier: bytesHier(scan?.inhalt) > 0 },
      besitzer,
      status: status(art.werte, mitEnde(art.werte, aktuell.werte), this.heute()),
    };
  },

  // Looks the scan up by its proof, not by its own identifier; should there be several, the first
  // counts.
  async nachweisDateiHolen(nachweisId: string): Promise<SatzVon<'nachweisdateien'> | null> {
    return (await this.speicher.wo('nachweisdateien', 'nachweisId', nachweisId))[0] ?? null;
  },

  /** The proofs of one owner, the most urgent first. */
  async nachweiseListe(besitzerTyp: Besitzertyp, besitzerId: string): Promise<Nachweisstand[]> {
    const [alle, arten, papiere] = await Promise.all([
      this.staende('nachweise', 'nachweis'),
      this.nachweisartenListe(),
      besitzerTyp === 'fahrzeug' ? this.leihPapiere(besitzerId) : [],
    ]);
    // Identifier and type must both fit, as the list read above holds the proofs of all owners.
    const staende = alle.filter(
      ({ objekt }) => objekt.besitzerId === besitzerId && objekt.besitzerTyp === besitzerTyp,
    );
    // The status comes first, because the sorting and the comparison with the other papers work on
    // the finished list.
    const eigene = mitStatus(staende, arten, this.heute());
    return dringendsteZuerst([...eigene, ...ohneEigene(papiere, eigene)]);
  },

  // The same path as for one owner, but without the filter and with the papers of all vehicles.
  async nachweisUebersicht(): Promise<Nachweisuebersicht> {
    const [staende, arten, papiere] = await Promise.all([
      this.staende('nachweise', 'nachweis'),
      this.nachweisartenListe(),
      this.alleLeihPapiere(),
    ]);
    const eigene = mitStatus(staende, arten, this.heute());
    return uebersichtAus([...eigene, ...ohneEigene(papiere, eigene)]);
  },

  /**
   * Once a keyword is set, the synchronisation takes scans along, locked with it. Where only this device lacks
   * that of the account, those from before have travelled.
   */
  async scansBleibenHier(): Promise<boolean> {
    const { geheimWort } = await this.rcGeraet();
    // With a keyword on this device the answer is already no, and the setting is not read.
    return !geheimWort && !(await this.einstellungLesen(EINSTELLUNG_PRUEFUNG));
  },

  async scansBelegung(): Promise<Belegung> {
    return (await this.dateienZaehlen('nachweisdateien')).hier;
  },
});

/**
 * Derived from the object, so a method added above appears in `Daten` without being declared
 * twice.
 */
type NachweiseDaten = typeof nachweiseDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends NachweiseDaten {}
}
