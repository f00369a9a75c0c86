/*
 * Creates, changes and lists kinds of proof and counts the proofs of each. Taking over a
 * suggestion and changing a kind run one after another in the same queue, because both read what
 * exists before they decide what to write. Creating an own kind needs no such turn, as it depends
 * on its own input alone. Kinds keep their history, and the keys of new rows are given out with a
 * view to all of it.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type { Stand, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import type { Nachweis } from '../regeln/nachweis.ts';
import {
  ART_FELDER,
  EIGENE_ART,
  type Nachweisart,
  type NachweisartGeladen,
  pruefeNachweisart,
  werteAusVorschlag,
} from '../regeln/nachweisart.ts';
import { BESITZER, type Besitzertyp, zeilenAus } from '../regeln/nachweise.ts';
import { finde } from '../regeln/nachweisVorschlaege/index.ts';

/** Held while a suggestion is taken over or the keys of new rows are given out. */
const SCHLANGE = 'nachweisarten';

/** The open list of proof kinds: the user's own and the suggestions that he took over. */
const nachweisartenDaten = abschnitt({
  pruefenNachweisart(roh: Rohwerte, neu: boolean): Pruefung {
    return pruefeNachweisart(roh, neu);
  },

  async nachweisartAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler } = this.pruefenNachweisart(roh, true);
    if (!ok) return absage(fehler);
    // `EIGENE_ART` is spread last, so the input cannot pass an own kind off as a suggestion that
    // was taken over.
    return this.mitVerlaufAnlegen('nachweisarten', 'nachweisart', 'na', {
      ...werte,
      ...EIGENE_ART,
    });
  },

  /** A second attempt is refused with `vorhanden` and the `id` of the kind that the first made. */
  async nachweisartAusVorschlag(
    vorschlagId: string,
  ): Promise<Ergebnis<{ id: string }, { vorhanden?: true; id?: string }>> {
    const vorschlag = finde(vorschlagId);
    if (!vorschlag) return absage({ allgemein: 'Diesen Vorschlag gibt es nicht.' });
    return nacheinander(SCHLANGE, async () => {
      // Read inside the queue. Two attempts at the same moment would otherwise both find nothing
      // and make the kind twice.
      const arten = await this.mitVerlaufListe('nachweisarten', 'nachweisart');
      const gleiche = arten.filter(({ aktuell }) => aktuell.werte['vorschlagId'] === vorschlagId);
      // A visible kind is preferred if several come from this suggestion. A hidden one still
      // counts as taken over.
      const schon = gleiche.find(istSichtbar) ?? gleiche[0];
      if (schon) {
        const fehler = { allgemein: 'Diese Art ist schon übernommen.' };
        // `vorhanden` and `id` let the caller go on with the existing kind instead of just showing
        // the refusal.
        return { ...absage(fehler), vorhanden: true, id: schon.objekt.id };
      }
      const werte = werteAusVorschlag(vorschlag);
      return this.mitVerlaufAnlegen('nachweisarten', 'nachweisart', 'na', werte);
    });
  },

  nachweisartAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    // The turn covers reading the history and writing the change, so two windows cannot give the
    // same key to different rows.
    return nacheinander(SCHLANGE, async () => {
      const geladen = await this.mitVerlaufLaden('nachweisarten', id);
      if (!geladen) return absage({ allgemein: 'Diese Art wurde nicht gefunden.' });
      // Rows of all entries, not just the newest. If `z2` was removed two changes ago, it is still
      // found here, and the next new row becomes `z3`. Proofs may still hold values under `z2`.
      const fruehere = geladen.verlauf.flatMap(({ eintrag }) => zeilenAus(eintrag.werte['felder']));
      const pruefung = pruefeNachweisart(roh, false, fruehere);
      // The base is what the form showed, if given, while the used keys above come from the stored
      // history in either case.
      return this.gepruefteAenderung(gezeigt ?? geladen.aktuell, pruefung, ART_FELDER);
    });
  },

  async nachweisartLaden(id: string): Promise<NachweisartGeladen | null> {
    // `ART_FELDER` describes the history for display. `nachweisartAendern` loads without it, as it
    // needs just the raw entries.
    const [geladen, nachweise] = await Promise.all([
      this.mitVerlaufLaden('nachweisarten', id, ART_FELDER),
      this.staende('nachweise', 'nachweis'),
    ]);
    if (!geladen) return null;
    const { objekt, aktuell } = geladen;
    return {
      ...geladen,
      anzahlNachweise: anzahlVon(id, nachweise),
      art: objekt,
      werte: aktuell.werte,
    };
  },

  /** Those for persons, for animals, for vehicles, each by name; hidden kinds are among them. */
  async nachweisartenListe(gehoertZu?: Besitzertyp | null): Promise<Nachweisart[]> {
    // The proofs are read once and counted for every kind, instead of one read per kind.
    const [arten, nachweise] = await Promise.all([
      this.mitVerlaufListe('nachweisarten', 'nachweisart'),
      this.staende('nachweise', 'nachweis'),
    ]);
    return arten
      .filter(({ aktuell }) => !gehoertZu || aktuell.werte['gehoertZu'] === gehoertZu)
      .map((art) => ({ ...art, anzahlNachweise: anzahlVon(art.objekt.id, nachweise) }))
      .sort((a, b) => gruppeVon(a) - gruppeVon(b));
  },

  async personenArtIds(): Promise<string[]> {
    // Hidden kinds are included, as the list does not filter them out.
    return (await this.nachweisartenListe('person')).map(({ objekt }) => objekt.id);
  },
});

type NachweisartenDaten = typeof nachweisartenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends NachweisartenDaten {}
}

/**
 * The position in `BESITZER` is the sort key, so reordering that table reorders the list. A value
 * that is not in it gives -1 and goes to the front.
 */
function gruppeVon({ aktuell }: Nachweisart): number {
  return BESITZER.findIndex(({ wert }) => wert === aktuell.werte['gehoertZu']);
}

function anzahlVon(artId: string, nachweise: readonly Stand<Nachweis>[]): number {
  return nachweise.filter(({ objekt }) => objekt.artId === artId).length;
}
