/*
 * Keeps the kinds of activity and offers those that suit a vehicle. The list that the methods read
 * includes hidden kinds; sorting out what to offer is left to passendeArten. Taking over
 * suggestions and default assignments goes through the same create and change methods as a form,
 * so their checks apply there too.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Geladen, Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { zuordnungFuerKnoten, zuordnungNormal } from '../../logbuch/regeln/logbuch/index.ts';
import { zuordnungVorschlag } from '../regeln/aktivitaeten/index.ts';
import {
  AKTIVITAETSART_FELDER,
  type Aktivitaetsart,
  fehlendeVorschlaege,
  heisst,
  ohneZuordnung,
  passendeArten,
} from '../regeln/arten.ts';

/** The open list of the kinds of activity. A kind is hidden, never deleted. */
const aktivitaetsartenDaten = abschnitt({
  async aktivitaetsartenListe(): Promise<readonly Aktivitaetsart[]> {
    return this.mitVerlaufListe('aktivitaetsarten', 'aktivitaetsart');
  },

  async aktivitaetsartenFuerFahrzeugart(
    fahrzeugartId: string | null,
    behalten: readonly string[] = [],
  ): Promise<Aktivitaetsart[]> {
    // Ids in `behalten` come back even when hidden or unsuited, so that an activity can still show
    // the kind it has.
    return passendeArten(await this.aktivitaetsartenListe(), fahrzeugartId, behalten);
  },

  async aktivitaetsartLaden(id: string): Promise<Geladen<Objekt, VerlaufEintrag> | null> {
    return this.mitVerlaufLaden('aktivitaetsarten', id, AKTIVITAETSART_FELDER);
  },

  async aktivitaetsartAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const bezeichnung = alsText(roh['bezeichnung']);
    if (!bezeichnung) {
      return absage({
        bezeichnung: 'Bitte einen Namen für die Art eingeben, zum Beispiel „Segeln“.',
      });
    }
    // The check and the write share one turn in the queue. The list is read inside it: read
    // before, it could lack a kind that the turn ahead has just created.
    return nacheinander('aktivitaetsarten', async () => {
      if ((await this.aktivitaetsartenListe()).some((art) => heisst(art, bezeichnung))) {
        return absage({ bezeichnung: 'Diese Art gibt es schon.' });
      }
      return this.mitVerlaufAnlegen('aktivitaetsarten', 'aktivitaetsart', 'ar', {
        bezeichnung,
        ausgeblendet: 'nein',
        zuordnung: zuordnungNormal(roh['zuordnung']),
      });
    });
  },

  async aktivitaetsartAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const geladen = await this.aktivitaetsartLaden(id);
    if (!geladen) return absage({ allgemein: 'Diese Art wurde nicht gefunden.' });
    const bezeichnung = alsText(roh['bezeichnung']);
    if (!bezeichnung) return absage({ bezeichnung: 'Bitte einen Namen für die Art eingeben.' });
    const aktuell = gezeigt ?? geladen.aktuell;
    // Values that the input does not name are carried over from the version the change is based
    // on. Without `zuordnung` the former one stays, so hiding a kind does not alter which vehicles
    // it fits.
    const werte = {
      ...aktuell.werte,
      bezeichnung,
      ausgeblendet: ausblendwert(roh),
      ...(roh['zuordnung'] ? { zuordnung: zuordnungNormal(roh['zuordnung']) } : {}),
    };
    return this.mitVerlaufAendern('aktivitaetsart', id, { aktuell }, werte, AKTIVITAETSART_FELDER);
  },

  /** A suggestion that another window creates meanwhile is refused here, and not counted. */
  async aktivitaetsartenAusVorschlaegen(): Promise<{ ok: true; anzahl: number }> {
    let anzahl = 0;
    for (const bezeichnung of fehlendeVorschlaege(await this.aktivitaetsartenListe())) {
      const zuordnung = zuordnungFuerKnoten(zuordnungVorschlag(bezeichnung) ?? []);
      if ((await this.aktivitaetsartAnlegen({ bezeichnung, zuordnung })).ok) anzahl++;
    }
    return { ok: true, anzahl };
  },

  async aktivitaetsartenVorauswahlUebernehmen(): Promise<{
    ok: true;
    anzahl: number;
    namen: string[];
  }> {
    const offene = ohneZuordnung(await this.aktivitaetsartenListe());
    for (const { art, knoten } of offene) {
      const zuordnung = zuordnungFuerKnoten(knoten);
      // The present values go in whole, since the change takes the name and the hidden mark from
      // its input; with `zuordnung` alone it would be refused for want of a name.
      await this.aktivitaetsartAendern(
        art.objekt.id,
        { ...art.aktuell.werte, zuordnung },
        art.aktuell,
      );
    }
    return { ok: true, anzahl: offene.length, namen: offene.map(({ art }) => nameVon(art)) };
  },
});

type AktivitaetsartenDaten = typeof aktivitaetsartenDaten;
/**
 * Merges the methods into the type of Daten, so that other sections can call them on `this`. It
 * has no effect at run time.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AktivitaetsartenDaten {}
}
