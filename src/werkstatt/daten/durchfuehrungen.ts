import { TEXT_ERST_NUTZUNG } from '../../freigaben/regeln/leihe.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import { standAm, verschiebung } from '../../zaehler/regeln/schaetzung.ts';
import { neuerStand, ZAEHLERSCHLANGE, type Zaehlerstand } from '../../zaehler/regeln/staende.ts';
import type { Zaehler } from '../../zaehler/regeln/zaehler.ts';
import { type Durchfuehrung, FRIST_NICHT_GEFUNDEN, istErledigung } from '../regeln/frist/frist.ts';
import { pruefeErledigung } from '../regeln/frist/pruefung.ts';
import { abgelesenAn } from '../regeln/frist/zaehlerwechsel.ts';

/** For a form that names the counter it showed: its reading must not go into another one. */
const ANDERER_ZAEHLER =
  'Der Zähler dieser Frist wurde inzwischen geändert. Bitte öffne „Erledigt eintragen“ noch einmal.';

/** Completions: each one lets its deadline count anew. */
const durchfuehrungenDaten = abschnitt({
  /** A borrower may complete a deadline of the owner, but only while the vehicle is his to use. */
  async durchfuehrungAnlegen(
    fristId: string,
    roh?: Rohwerte | null,
  ): Promise<Ergebnis<{ id: string }>> {
    const vorbei = await this.nurLesbar('fristen', fristId);
    if (vorbei) return absage(vorbei);
    const frist = await this.speicher.holen('fristen', fristId);
    if (!frist?.vomBesitzer) return this.durchfuehrungAnlegenEigen(fristId, roh);
    if (!(await this.leihSchreibbar(frist.fahrzeugId)))
      return absage({ allgemein: TEXT_ERST_NUTZUNG });
    return this.durchfuehrungAnlegenEigen(fristId, roh, true);
  },

  async durchfuehrungAnlegenEigen(
    fristId: string,
    roh?: Rohwerte | null,
    beimBesitzer = false,
  ): Promise<Ergebnis<{ id: string }>> {
    return nacheinander(ZAEHLERSCHLANGE, async () => {
      const geladen = await this.fristLaden(fristId);
      if (!geladen) return absage(FRIST_NICHT_GEFUNDEN);
      if (roh?.['zaehlerId'] && roh['zaehlerId'] !== geladen.zaehler?.zaehler.id) {
        return absage({ allgemein: ANDERER_ZAEHLER });
      }
      const { ok, werte, fehler } = pruefeErledigung(roh, geladen, this.heute());
      if (!ok) return absage(fehler);
      const durchfuehrung: Durchfuehrung = {
        id: neueId('du'),
        fristId,
        ...werte,
        art: 'erledigt',
        quelle: 'hand',
        erstelltAm: this.jetzt(),
        ...(geladen.zaehler && { zaehlerId: geladen.zaehler.zaehler.id }),
        ...(beimBesitzer && { leihEigen: true }),
      };
      const { zaehler, aktuell, folge } = geladen;
      const staende =
        zaehler && abgelesenAn(durchfuehrung, folge, zaehler.art) >= folge.length - 1
          ? await hoehererStand(this, zaehler.zaehler.id, durchfuehrung, aktuell.werte.bezeichnung)
          : [];
      const neuester = staende.at(-1);
      await this.speicher.mehrereSpeichern([
        ...(zaehler && neuester
          ? await this.durchfuehrungenNachziehen(zaehler.zaehler, neuester)
          : []),
        { tabelle: 'durchfuehrungen', objekt: durchfuehrung },
        ...staende.map((objekt) => ({ tabelle: 'zaehlerstaende', objekt }) as const),
      ]);
      return { ok: true, id: durchfuehrung.id };
    });
  },

  /**
   * With the first reading that somebody takes of a counter, the deadlines that count by it move
   * along, or all would be overdue. So do those that were done at a reading which the counter has not
   * reached yet. For a caller who writes the reading, holding `ZAEHLERSCHLANGE`.
   */
  async durchfuehrungenNachziehen(
    { id, art, fahrzeugId }: Zaehler,
    ablesung: Zaehlerstand,
  ): Promise<Schreibeintrag[]> {
    const sprung = verschiebung(await this.zaehlerstaende(id), ablesung, art);
    if (sprung === 0) return [];
    // A completion that is entered with the reading, for the same day, comes after.
    const erstelltAm = new Date(Date.parse(ablesung.erstelltAm) - 1).toISOString();
    const fristen = await this.fristenListe(fahrzeugId);
    return fristen.flatMap(({ frist, zaehler, status: { letzte } }): Schreibeintrag[] => {
      if (zaehler?.zaehler.id !== id || frist.vomBesitzer || !letzte) return [];
      if (typeof letzte.zaehlerstand !== 'number') return [];
      if (sprung < 0 && letzte.zaehlerstand <= ablesung.wert) return [];
      const { gast: _, ...eigene } = letzte;
      const objekt: Durchfuehrung = {
        ...eigene,
        id: neueId('du'),
        zaehlerstand: runden(letzte.zaehlerstand + sprung, 2),
        // Older starting values tell it only by the day of their entry.
        ...(letzte.art === 'ausgangswert' && { datumAngegeben: istErledigung(letzte) }),
        notiz: 'Mit dem abgelesenen Zählerstand umgerechnet',
        erstelltAm,
      };
      return [{ tabelle: 'durchfuehrungen', objekt }];
    });
  },
});

type DurchfuehrungenDaten = typeof durchfuehrungenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends DurchfuehrungenDaten {}
}

/** A reading above the counter's of that day goes into the counter too, so that readings have one source. */
async function hoehererStand(
  tuer: Daten,
  zaehlerId: string,
  { zaehlerstand: wert, datum, erstelltAm }: Durchfuehrung,
  fristname: string,
): Promise<Zaehlerstand[]> {
  const [letzter, staende] = await Promise.all([
    tuer.neuesterStand(zaehlerId),
    tuer.zaehlerstaende(zaehlerId),
  ]);
  const damals = standAm(staende, datum);
  if (wert === null || (damals && damals.wert >= wert)) return [];
  const ablesung = { wert, datum, notiz: `Bei Erledigung: ${fristname}`, quelle: 'hand' } as const;
  const stand = neuerStand(zaehlerId, letzter, ablesung, erstelltAm);
  return [stand, ...(await tuer.seitherGezaehlt(stand))];
}
