/*
 * Links the stored boxes, posts and histories of one activity with the pure calculation in
 * umtauschfolge. The search only reads; the correction repeats that search itself and stores each
 * new euro amount, so it takes just the activity and the currency from its caller and no list of
 * posts.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { felderAlle } from '../regeln/kosten/felder.ts';
import { KOSTENSCHLANGE, type Posten } from '../regeln/posten.ts';
import { type Umtauschfolge, umtauschfolge } from '../regeln/umtausch.ts';

/** Finds what was reckoned with a mistaken exchange, and puts it right when the user says so. */
const umtauschDaten = abschnitt({
  async umtauschfolgen(aktivitaetId: string): Promise<Umtauschfolge[]> {
    const kassen = await this.kassenListe(aktivitaetId);
    const alle = await this.mitVerlaufListe<Posten>('kosten', 'kosten');
    // Posts without a currency on record drop out here, before their histories are loaded.
    const posten = alle.filter(
      ({ aktuell: { werte } }) => werte['aktivitaetId'] === aktivitaetId && werte['waehrung'],
    );
    const eintraege = await this.verlaeufeVon(
      posten.map(({ objekt }) => objekt),
      'kosten',
    );
    // A box with no affected post yields no entry, so an empty result means there is nothing to
    // put right.
    return kassen
      .map((kasse) => umtauschfolge(kasse, posten, eintraege))
      .filter((folge) => folge.posten.length > 0);
  },

  /** Gives the posts of one box the euros of its present rate, where it has one. */
  umtauschNeuRechnen(
    aktivitaetId: string,
    waehrung: string,
  ): Promise<Ergebnis<{ anzahl: number }>> {
    return nacheinander(KOSTENSCHLANGE, async () => {
      const folgen = await this.umtauschfolgen(aktivitaetId);
      const folge = folgen.find(({ kasse }) => kasse.waehrung === waehrung);
      // A null in neu means no new amount, and such a post stays as it is. An unknown currency
      // gives an empty list and ends with anzahl 0, not with an error.
      const posten = folge?.posten.filter(({ neu }) => neu !== null) ?? [];
      for (const { posten: einer, neu: betrag } of posten) {
        // Only the euro amount is replaced; all other values are carried over.
        const werte = { ...einer.aktuell.werte, betrag };
        await this.mitVerlaufAendern('kosten', einer.objekt.id, einer, werte, felderAlle());
      }
      return { ok: true, anzahl: posten.length };
    });
  },
});

type UmtauschDaten = typeof umtauschDaten;
/**
 * Merges the methods into the type of Daten, which lets other modules call them with these exact
 * signatures.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends UmtauschDaten {}
}
