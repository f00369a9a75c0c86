/*
 * Offers the tanks of a vehicle and the actions that make sense for them, such as those for which
 * a fitting tank exists. The selection joins the open list of actions with the usable tanks, both
 * read afresh on each call. New actions and hiding go through the shared helpers for open lists,
 * which work on the same settings document. A separate method supplies the distance in kilometres.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { gleichText, vergleichsform } from '../../kern/regeln/sortierung.ts';
import { nurText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import { pruefeVorgang } from '../regeln/eingabe/vorgang.ts';
import { istAusgebaut } from '../regeln/komponente.ts';
import { type Listeneintrag, mitEigenem } from '../regeln/offeneListe.ts';
import * as Tanken from '../regeln/tanken/index.ts';
import * as Versorgung from '../regeln/versorgung/index.ts';
import { eintragAusblenden, type Liste, listeAendern } from './offeneListe.ts';

/**
 * An action as the form offers it: instead of the substances it is meant for, it carries the
 * concrete tanks that fit.
 */
export interface Vorgangswahl extends Omit<Tanken.Versorgungsvorgang, 'stoffe'> {
  readonly tanks: readonly Tanken.Tankwahl[];
}

const VORGAENGE: Liste<'vorgaenge'> = {
  id: Tanken.VORGAENGE_DOK,
  // Tells the shared hiding code which entries exist. They are identified by id, so a name plays
  // no part there.
  eintraege: (dok) => Tanken.vorgangListeBauen(dok).map(({ id }) => ({ wert: id })),
  unbekannt: 'Diesen Vorgang gibt es nicht.',
};

/** The tanks of a vehicle, and the open list of what can be done with them. */
const tankDaten = abschnitt({
  async tankAuswahl(fahrzeugId: string): Promise<Tanken.Tankwahl[]> {
    const [liste, stoffe] = await Promise.all([
      this.komponentenListe(fahrzeugId),
      this.einstellungLesen(Versorgung.STOFFE_DOK),
    ]);
    // Hidden tanks and removed ones drop out, which means that an action may disappear from the
    // selection with its last fitting tank.
    return liste
      .filter(({ komponente }) => Versorgung.istTank(komponente) && !komponente.ausgeblendet)
      .filter((tank) => !istAusgebaut(tank))
      .map((tank) => {
        const stoff = nurText(tank.aktuell.werte['stoff']);
        const dichte = Versorgung.stoffDichte(stoffe, stoff);
        return { id: tank.komponente.id, name: nameVon(tank), stoff, dichte };
      });
  },

  /** The actions for which the vehicle has a tank, each with the tanks that fit. */
  async vorgangAuswahl(fahrzeugId: string): Promise<Vorgangswahl[]> {
    const [alle, tanks] = await Promise.all([this.vorgangListe(), this.tankAuswahl(fahrzeugId)]);
    // Hidden actions are removed here and not in vorgangListe, which keeps returning them with
    // their mark.
    const sichtbare = alle.filter(({ ausgeblendet }) => !ausgeblendet);
    return Tanken.vorgangAngebot(sichtbare, tanks).map((vorgang) => {
      const { id, name, art, kostenart } = vorgang;
      return { id, name, art, kostenart, tanks: Tanken.tanksFuerVorgang(vorgang, tanks) };
    });
  },

  async vorgangListe(): Promise<Listeneintrag<Tanken.Versorgungsvorgang>[]> {
    return Tanken.vorgangListeBauen(await this.einstellungLesen(Tanken.VORGAENGE_DOK));
  },

  async versorgungsvorgangAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string; name: string }>> {
    const geprueft = pruefeVorgang(roh);
    if (!geprueft.ok) return geprueft;
    const neu = { id: neueId('vo'), ...geprueft.vorgang, erstelltAm: this.jetzt() };
    // The name is compared inside the callback, with the very document that is about to change.
    // Hidden actions count as well, so a name stays taken after its action was hidden.
    return listeAendern(this, Tanken.VORGAENGE_DOK, (dok) => {
      if (Tanken.vorgangListeBauen(dok).some(({ name }) => gleichText(name, neu.name))) {
        return absage({ name: 'Diesen Vorgang gibt es schon.' });
      }
      return { ok: true, dok: mitEigenem(dok, neu), antwort: { id: neu.id, name: neu.name } };
    });
  },

  vorgangAusblenden(id: string, ausblenden: boolean): Promise<Ergebnis> {
    return eintragAusblenden(this, VORGAENGE, id, ausblenden);
  },

  /** The reading of the vehicle's distance counter, if that counts kilometres. */
  async streckenStandKm(fahrzeugId: string): Promise<number | null> {
    // Nothing is converted: a counter in another unit gives null, just like a missing counter or
    // one without a reading.
    const zaehler = await this.streckenZaehler(fahrzeugId);
    const inKm = vergleichsform(zaehler?.einheit) === 'km';
    return inKm ? zahlOderNull(zaehler?.stand?.wert) : null;
  },
});

type TankDaten = typeof tankDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends TankDaten {}
}
