/*
 * Gives the data door the open lists from which users choose features, units, substances and
 * voltages, and which they can extend. Each list is one settings document, and a constant
 * describes it to the shared helpers of offeneListe.ts, which do the adding and hiding. Features
 * are added by a method of their own, since they refer to the list of units, and densities are
 * kept in the document of the substances. Reads interpret the stored document anew each time, so a
 * change shows at the next read.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { labelVon } from '../../kern/regeln/feld.ts';
import { alsText, nurText } from '../../kern/regeln/werte.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import { type Listeneintrag, nachName } from '../regeln/offeneListe.ts';
import { dichteGueltig } from '../regeln/tanken/index.ts';
import { namensMeldung, zuLang } from '../regeln/texte.ts';
import * as Versorgung from '../regeln/versorgung/index.ts';
import {
  type Angelegt,
  angehaengt,
  eintragAnlegen,
  eintragAusblenden,
  type Liste,
  listeAendern,
  type Namensliste,
} from './offeneListe.ts';

const MERKMAL_FEHLT = 'Bitte einen Namen für das Merkmal eingeben, zum Beispiel „Leistung“.';

/**
 * A plain Liste without the messages about names: merkmalAnlegen checks new features itself and
 * reports under `name`, not `bezeichnung`.
 */
const MERKMALE: Liste<'merkmale'> = {
  id: Komponenten.MERKMALE_DOK,
  eintraege: Komponenten.merkmaleListe,
  unbekannt: 'Dieses Merkmal wurde nicht gefunden.',
};

/**
 * `praefix` goes into the ids of new entries; the texts are what the user reads when an entry is
 * refused.
 */
const EINHEITEN: Namensliste<'einheiten'> = {
  id: Komponenten.EINHEITEN_DOK,
  eintraege: Komponenten.einheitenListe,
  praefix: 'ei',
  max: Komponenten.MAX_EINHEIT,
  leer: 'Bitte eine Einheit eingeben, zum Beispiel „kn“.',
  doppelt: 'Diese Einheit gibt es schon.',
  versteckt: 'Diese Einheit gibt es schon, sie ist ausgeblendet. Blende sie wieder ein.',
  unbekannt: 'Diese Einheit wurde nicht gefunden.',
};

const STOFFE: Namensliste<'stoffe'> = {
  id: Versorgung.STOFFE_DOK,
  eintraege: Versorgung.stoffeListe,
  praefix: 'st',
  max: Versorgung.MAX_STOFF,
  leer: 'Bitte einen Stoff eingeben, zum Beispiel „Wasserstoff“.',
  doppelt: 'Diesen Stoff gibt es schon.',
  versteckt: 'Diesen Stoff gibt es schon, er ist ausgeblendet. Blende ihn wieder ein.',
  unbekannt: 'Diesen Stoff gibt es nicht.',
};

const SPANNUNGEN: Namensliste<'spannungen'> = {
  id: Versorgung.SPANNUNGEN_DOK,
  eintraege: Versorgung.spannungenListe,
  praefix: 'sp',
  max: Versorgung.MAX_SPANNUNG,
  leer: 'Bitte eine Spannung eingeben, zum Beispiel „48 V“.',
  doppelt: 'Diese Spannung gibt es schon.',
  versteckt: 'Diese Spannung gibt es schon, sie ist ausgeblendet. Blende sie wieder ein.',
  unbekannt: 'Diese Spannung gibt es nicht.',
};

/** The open lists of features, units, substances and voltages. */
const listenDaten = abschnitt({
  async merkmaleListe(): Promise<Listeneintrag<Komponenten.Merkmal>[]> {
    return Komponenten.merkmaleListe(await this.einstellungLesen(Komponenten.MERKMALE_DOK));
  },

  async einheitenListe(): Promise<Listeneintrag[]> {
    return Komponenten.einheitenListe(await this.einstellungLesen(Komponenten.EINHEITEN_DOK));
  },

  async stoffeListe(): Promise<Versorgung.Stoff[]> {
    return Versorgung.stoffeListe(await this.einstellungLesen(Versorgung.STOFFE_DOK));
  },

  async spannungenListe(): Promise<Versorgung.Spannung[]> {
    return Versorgung.spannungenListe(await this.einstellungLesen(Versorgung.SPANNUNGEN_DOK));
  },

  async stoffDichte(label: unknown): Promise<number | null> {
    return Versorgung.stoffDichte(await this.einstellungLesen(Versorgung.STOFFE_DOK), label);
  },

  // Refuses in two stages: first the form of name and `bezug`, reported together, then what
  // depends on stored lists, where a feature that already exists is reported before an unknown
  // unit.
  async merkmalAnlegen(name: unknown, einheit?: unknown, bezug?: unknown): Promise<Angelegt> {
    const neu = { label: nurText(name), bezug: nurText(bezug) };
    const fehler = {
      ...namensMeldung('name', neu.label, Komponenten.MAX_MERKMAL, MERKMAL_FEHLT),
      ...(neu.bezug.length > Komponenten.MAX_BEZUG && { bezug: zuLang(Komponenten.MAX_BEZUG) }),
    };
    if (hatMeldung(fehler)) return absage(fehler);
    // Read before the change is queued, because the units are in another document than the one
    // being changed.
    const bekannt = nachName(await this.einheitenListe(), nurText(einheit));
    return listeAendern(this, Komponenten.MERKMALE_DOK, (dok) => {
      if (nachName(Komponenten.merkmaleListe(dok), neu.label)) {
        return absage({ name: 'Dieses Merkmal gibt es schon.' });
      }
      // A feature may do without a unit, so only a unit that was given and not found is refused.
      if (nurText(einheit) && !bekannt) {
        return absage({ einheit: 'Diese Einheit gibt es nicht in der Liste. Lege sie zuerst an.' });
      }
      // Stores the label from the list of units, not what was typed: 'kw' becomes 'kW'. Without a
      // unit an empty text is stored.
      return angehaengt(this, dok, 'me', { ...neu, einheit: bekannt?.label ?? '' });
    });
  },

  einheitAnlegen(bezeichnung: unknown): Promise<Angelegt> {
    return eintragAnlegen(this, EINHEITEN, { label: nurText(bezeichnung) });
  },

  stoffAnlegen(bezeichnung: unknown): Promise<Angelegt> {
    return eintragAnlegen(this, STOFFE, { label: nurText(bezeichnung) });
  },

  spannungAnlegen(bezeichnung: unknown, art: unknown): Promise<Angelegt> {
    // Handed on instead of returned at once, so that a missing name and a wrong kind are reported
    // in one answer.
    const fehler: Meldungen = labelVon(Versorgung.SPANNUNG_ARTEN, art)
      ? {}
      : { art: 'Bitte Gleichstrom oder Wechselstrom wählen.' };
    return eintragAnlegen(this, SPANNUNGEN, { label: nurText(bezeichnung), art }, fehler);
  },

  merkmalAusblenden(wert: string, ausblenden: boolean): Promise<Ergebnis> {
    return eintragAusblenden(this, MERKMALE, wert, ausblenden);
  },

  einheitAusblenden(wert: string, ausblenden: boolean): Promise<Ergebnis> {
    return eintragAusblenden(this, EINHEITEN, wert, ausblenden);
  },

  stoffAusblenden(wert: string, ausblenden: boolean): Promise<Ergebnis> {
    return eintragAusblenden(this, STOFFE, wert, ausblenden);
  },

  spannungAusblenden(wert: string, ausblenden: boolean): Promise<Ergebnis> {
    return eintragAusblenden(this, SPANNUNGEN, wert, ausblenden);
  },

  /** An empty value clears the density, also that of the template. */
  stoffDichteSetzen(wert: string, roh: unknown): Promise<Ergebnis<{ dichte: number | null }>> {
    return listeAendern(this, Versorgung.STOFFE_DOK, (dok) => {
      const stoff = Versorgung.stoffeListe(dok).find((eintrag) => eintrag.wert === wert);
      if (!stoff) return absage({ allgemein: STOFFE.unbekannt });
      const dichte = dichteGueltig(roh);
      // dichteGueltig gives null both for an invalid value and for an empty one. Only the text
      // tells them apart: '5,01' is refused here, while a blank goes on and clears the density.
      if (dichte === null && alsText(roh) !== '') {
        return absage({ dichte: 'Bitte die Dichte in kg je Liter eingeben, zum Beispiel 0,51.' });
      }
      // Entries are found by `wert`, but densities are stored by label, which is also how
      // stoffDichte looks them up. A cleared density is kept as null and not removed, so that the
      // template's value does not take effect again.
      const dichten = { ...dok.dichten, [stoff.label]: dichte };
      return { ok: true, dok: { ...dok, dichten }, antwort: { dichte } };
    });
  },
});

type ListenDaten = typeof listenDaten;
/**
 * Makes the methods above part of the type Daten, on which `this` and the pages rely; it adds
 * nothing at run time.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ListenDaten {}
}
