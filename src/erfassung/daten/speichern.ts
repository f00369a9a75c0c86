/*
 * Turns a confirmed capture into stored records. erfassungSpeichern first gets the proof kind with
 * the mapped values, then either adds the proof to an owner that is named, or prepares the proof's
 * records and hands them to the making of a new owner. Engines come last and one by one, since
 * they need the id of the vehicle. The proof kind is not part of the joint write: it stays even if
 * the owner is refused afterwards.
 */
import type { Speicherergebnis } from '../../fahrzeuge/daten/speichern.ts';
import type { Kennungstreffer } from '../../fahrzeuge/regeln/kennungen.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Mitgift } from '../../kern/daten/verlauf.ts';
import {
  type Absage,
  absage,
  type Ergebnis,
  type Meldungen,
  meldungVon,
} from '../../kern/regeln/ergebnis.ts';
import { aufgezaehlt } from '../../kern/regeln/werte.ts';
import type { Angabenwerte } from '../regeln/erfassung/index.ts';

const regeln = () => import('../regeln/ablage.ts');

/** What the user has confirmed. Without a person or a vehicle a new one is made. */
export type Erfasst = {
  readonly vorschlagId: string;
  readonly werte: Angabenwerte;
  readonly datei?: File | null;
  readonly personId?: string;
  readonly fahrzeugId?: string;
  readonly fahrzeugArt?: string;
  readonly bezeichnung?: string;
  /** How many engines a new vehicle gets. */
  readonly motoren?: number;
  /**
   * Counts only where a new vehicle is made; it goes on to fahrzeugAnlegen.
   */
  readonly trotzdem?: boolean;
};

export type Gespeichert = Ergebnis<
  {
    readonly besitzerId: string;
    readonly besitzerTyp: 'person' | 'fahrzeug';
    readonly nachweisId: string;
    readonly neu: boolean;
    /**
     * The three engine entries can appear only for a new vehicle for which engines were asked.
     */
    readonly motoren?: number;
    readonly motorenGeteilt?: true;
    readonly motorenFehler?: string;
  },
  { readonly besitzerId?: string; readonly doppelt?: readonly Kennungstreffer[] }
>;

/**
 * fehler is the first reason, even if several engines failed; angelegt tells how many stand.
 */
export type Motorenergebnis = {
  readonly angelegt: number;
  readonly geteilt?: true;
  readonly fehler?: string;
};

const speichernDaten = abschnitt({
  /**
   * Stores a document as a proof. A new owner and the proof are written together or not at all, so
   * that a try that fails leaves nobody behind.
   */
  async erfassungSpeichern(erfasst: Erfasst): Promise<Gespeichert> {
    const { vorschlagId, werte, datei, motoren = 0 } = erfasst;
    const { artVon, meldungenJeAngabe } = await regeln();
    const art = artVon(vorschlagId);
    if (!art) return absage({ allgemein: 'Diese Art wird nicht unterstützt.' });
    const besitzerTyp = art.gehoertZu === 'person' ? 'person' : 'fahrzeug';
    const bereit = await this.erfassungArtBereit(vorschlagId, art.angaben, werte);
    if (!bereit.ok) return bereit;
    const roh = { ...bereit.abbild.werte, ...(datei && { datei }) };
    // Refusals of a proof go by its fields; this leads them back to the captured values.
    const abgelehnt = ({ fehler }: Absage) =>
      absage(meldungenJeAngabe(vorschlagId, bereit.felder, fehler));

    // Only the id that fits the kind is read: a personId given with a vehicle's paper does not
    // count.
    const vorhandener = besitzerTyp === 'person' ? erfasst.personId : erfasst.fahrzeugId;
    if (vorhandener) {
      const nachweis = await this.nachweisAnlegen(besitzerTyp, vorhandener, bereit.artId, roh);
      if (!nachweis.ok) return { ...abgelehnt(nachweis), besitzerId: vorhandener };
      const { id: nachweisId } = nachweis;
      return { ok: true, besitzerId: vorhandener, besitzerTyp, nachweisId, neu: false };
    }

    // Prepared before the owner exists, so a refusal here has written no owner. The saetze go
    // along into the call that makes the owner.
    const nachweis = await this.nachweisVorbereiten(besitzerTyp, bereit.artId, roh);
    if (!nachweis.ok) return abgelehnt(nachweis);
    const { id: nachweisId, saetze } = nachweis;
    const besitzer =
      besitzerTyp === 'person'
        ? await this.personAnlegen({ bezeichnung: personenname(werte) }, saetze)
        : await this.erfassungFahrzeugAnlegen(erfasst, saetze);
    if (!besitzer.ok) return besitzer;
    const { id: besitzerId } = besitzer;
    const gespeichert = { ok: true, besitzerId, besitzerTyp, nachweisId, neu: true } as const;
    if (besitzerTyp === 'person' || motoren <= 0) return gespeichert;
    // This kind states one power for all engines: 220 with two engines becomes 110 each. For other
    // kinds the value is not divided.
    const teilen = vorschlagId === 'DE_IBS';
    const { angelegt, geteilt, fehler } = await this.erfassungMotorenAnlegen(
      besitzerId,
      werte,
      motoren,
      { teilen },
    );
    return {
      ...gespeichert,
      motoren: angelegt,
      ...(geteilt && { motorenGeteilt: geteilt }),
      ...(fehler && { motorenFehler: fehler }),
    };
  },

  async erfassungFahrzeugAnlegen(
    { vorschlagId, werte, fahrzeugArt = 'auto', bezeichnung, trotzdem }: Erfasst,
    dazu?: Mitgift,
  ): Promise<Speicherergebnis<{ id: string }>> {
    const { fahrzeugwerte } = await regeln();
    const roh = fahrzeugwerte(vorschlagId, fahrzeugArt, werte, bezeichnung);
    return this.fahrzeugAnlegen(fahrzeugArt, roh, { trotzdem, dazu });
  },

  /** The vehicle stands already, so nothing that goes wrong with an engine may reject. */
  async erfassungMotorenAnlegen(
    fahrzeugId: string,
    werte: Angabenwerte,
    anzahl: number,
    { teilen = false } = {},
  ): Promise<Motorenergebnis> {
    const { motorwerte } = await regeln();
    const { motoren, geteilt } = motorwerte(werte, anzahl, teilen);
    const absagen: string[] = [];
    // A refusal or a rejection does not stop the next engine: with the first of two failing,
    // angelegt is 1.
    for (const motor of motoren) {
      const ergebnis = await this.komponenteAnlegen(fahrzeugId, null, 'motor', motor).catch(
        (grund) => absage({ allgemein: meldungVon(grund) }),
      );
      if (!ergebnis.ok) absagen.push(grundVon(ergebnis.fehler));
    }
    const [fehler] = absagen;
    return {
      angelegt: motoren.length - absagen.length,
      ...(geteilt && { geteilt }),
      ...(fehler && { fehler }),
    };
  },
});

type SpeichernDaten = typeof speichernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SpeichernDaten {}
}

/**
 * With both names missing the person is still made, as Neue Person.
 */
function personenname({ vorname, nachname }: Angabenwerte): string {
  return aufgezaehlt([vorname, nachname], ' ').trim() || 'Neue Person';
}

/**
 * The general message wins; without one the messages of the fields are joined. The fixed sentence
 * stands in when both are empty, since an empty fehler would drop out of the Motorenergebnis.
 */
function grundVon(fehler: Meldungen): string {
  const grund = fehler['allgemein'] || Object.values(fehler).join(' ');
  return grund || 'Ein Motor konnte nicht angelegt werden.';
}
