/*
 * Keeps the address list and joins it with the cases that point to its entries. Reading takes the
 * addresses and the cases grouped by address id, and puts them together in memory; no count is
 * stored with an address. Adding and changing run in the queue `adressen`, so that the search for
 * a duplicate and the write that follows belong together. Expected failures come back as a refusal
 * with messages, not as an exception.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import type { Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import {
  type Adresse,
  type Adressstand,
  type Adresswerte,
  adresseFelder,
  gleicheAdresse,
  pruefeAdresse,
} from '../regeln/adresse.ts';
import type { Vorgangswerte } from '../regeln/vorgang/vorgang.ts';

/**
 * Filed under the name field, although the comparison takes the kind into account as well.
 */
const GIBT_ES_SCHON = { bezeichnung: 'Diese Adresse gibt es schon.' };

export interface AdresseGezaehlt extends Adresse {
  readonly anzahlVorgaenge: number;
}

export interface AdresseGeladen extends Adresse {
  readonly verlauf: readonly Verlaufsschritt[];
  /** The cases that point to the address, open ones first. */
  readonly vorgaenge: readonly Verweisender[];
}

export interface Verweisender extends Pick<Vorgangswerte, 'bezeichnung' | 'art' | 'status'> {
  readonly id: string;
  readonly fahrzeugName: string;
}

/** One list of workshops, suppliers and dealers for all vehicles. */
const adressenDaten = abschnitt({
  // Adding and changing share this check, which is made against today's date.
  pruefenAdresse(roh: Rohwerte | null | undefined) {
    return pruefeAdresse(roh, this.heute());
  },

  /** By name, the hidden ones included. */
  async adressenListe(): Promise<AdresseGezaehlt[]> {
    const adressen = await adressenVon(this);
    // Spares reading the cases of all vehicles when there is nothing to count.
    if (adressen.length === 0) return [];
    const jeAdresse = await vorgaengeNachAdresse(this);
    return adressen.map((adresse) => ({
      ...adresse,
      anzahlVorgaenge: jeAdresse.get(adresse.objekt.id)?.length ?? 0,
    }));
  },

  // The three reads don't depend on each other and run side by side, so the cases and vehicles are
  // read even for an id that turns out to be unknown.
  async adresseLaden(id: string): Promise<AdresseGeladen | null> {
    const [geladen, jeAdresse, fahrzeuge] = await Promise.all([
      this.mitVerlaufLaden('adressen', id, adresseFelder()),
      vorgaengeNachAdresse(this),
      this.fahrzeugListe({ alle: true }),
    ]);
    // An address of another data space is treated like a missing one.
    if (!geladen || geladen.objekt.datenraumId !== this.datenraumId) return null;
    const namen = new Map(fahrzeuge.map((stand) => [stand.fahrzeug.id, nameVon(stand)]));
    // Open cases give 1 and others 0, and b minus a puts the 1 first: an open "Winterlager" comes
    // before a finished "Antrieb". Within the same group the name decides. A vehicle that isn't in
    // the list gets a general word as its name.
    const vorgaenge = (jeAdresse.get(id) ?? [])
      .map(({ vorgang, aktuell }) => {
        const { bezeichnung, art, status } = aktuell.werte;
        const fahrzeugName = namen.get(vorgang.fahrzeugId) ?? 'Fahrzeug';
        return { id: vorgang.id, bezeichnung, art, status, fahrzeugName };
      })
      .sort(
        (a, b) =>
          Number(b.status === 'offen') - Number(a.status === 'offen') ||
          vergleicheNamen(a.bezeichnung, b.bezeichnung),
      );
    return { ...geladen, aktuell: geladen.aktuell as Adressstand, vorgaenge };
  },

  async adresseAnlegen(roh?: Rohwerte | null): Promise<Ergebnis<{ id: string }>> {
    // `ausgeblendet` stands after the spread and so wins over the input: a new address starts
    // visible. A missing `roh` spreads to nothing and is left to the check.
    const { ok, werte, fehler } = this.pruefenAdresse({ ...roh, ausgeblendet: 'nein' });
    if (!ok) return absage(fehler);
    // Outside the queue, two quick saves could both find no duplicate and both write.
    return nacheinander('adressen', async () =>
      gleicheAdresse(await adressenVon(this), werte.bezeichnung, werte.art)
        ? absage(GIBT_ES_SCHON)
        : this.mitVerlaufAnlegen('adressen', 'adresse', 'ad', werte),
    );
  },

  /** With `gezeigt`, the entry that a form started from, only what differs from it is changed. */
  async adresseAendern(
    id: string,
    roh?: Rohwerte | null,
    gezeigt?: Adressstand,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    // The list is read inside the queue too, since both the merge and the search for duplicates
    // rely on it until the write.
    return nacheinander('adressen', async () => {
      const adressen = await adressenVon(this);
      const adresse = adressen.find(({ objekt }) => objekt.id === id);
      if (!adresse) return absage({ allgemein: 'Diese Adresse wurde nicht gefunden.' });
      const { ok, werte: eingabe, fehler } = this.pruefenAdresse(roh);
      if (!ok) return absage(fehler);
      const bisher = adresse.aktuell.werte;
      // Say the form showed `ausgeblendet` as "nein", and it has become "ja" since. If the user
      // changes just the name, `vorher` and `neu` agree on "nein", so the stored "ja" stays.
      // Without `gezeigt`, the stored values are the base.
      const vorher = gezeigt?.werte ?? bisher;
      const neu = { ...vorher, ...eingabe };
      const werte = aenderungenUeberlegen(bisher, vorher, neu) as Adresswerte;
      // Checks the merged values, as these are what gets written. The own id is passed along so
      // that the address doesn't count as its own duplicate.
      if (gleicheAdresse(adressen, werte.bezeichnung, werte.art, id)) return absage(GIBT_ES_SCHON);
      return this.mitVerlaufAendern('adresse', id, adresse, werte, adresseFelder());
    });
  },

  /** Nothing when a case may point to the address; `behalte`, the one it has, may be hidden. */
  async pruefeAdresseDesVorgangs(
    adresseId: string | null,
    behalte?: string | null,
  ): Promise<Meldungen | null> {
    // A case needs no address, so there is nothing to object to.
    if (!adresseId) return null;
    const adresse = (await adressenVon(this)).find(({ objekt }) => objekt.id === adresseId);
    if (!adresse) return { adresseId: 'Diese Adresse gibt es nicht.' };
    // A case may keep a hidden address it already has, but can't newly choose one.
    if (adresse.aktuell.werte.ausgeblendet !== 'ja' || adresseId === behalte) return null;
    return {
      adresseId:
        'Diese Adresse ist ausgeblendet. Blende sie in der Adressliste wieder ein, wenn du sie brauchst.',
    };
  },
});

type AdressenDaten = typeof adressenDaten;
/**
 * Makes the methods above known to the type `Daten`, for `this` here and for callers elsewhere. It
 * has no effect at run time.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AdressenDaten {}
}

async function adressenVon(tuer: Daten): Promise<readonly Adresse[]> {
  return (await tuer.mitVerlaufListe('adressen', 'adresse')) as Adresse[];
}

/**
 * Reads all cases anew on each call. An address without cases has no entry, which is why the
 * callers fall back to 0 or an empty list.
 */
async function vorgaengeNachAdresse(tuer: Daten) {
  return gruppiere(await tuer.vorgaengeAlle(), ({ aktuell }) => aktuell.werte.adresseId);
}
