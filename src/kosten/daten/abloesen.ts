import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { addTage, istDatum } from '../../kern/regeln/zeit.ts';
import { KOSTENSCHLANGE, type Posten } from '../regeln/posten.ts';

const abloesenDaten = abschnitt({
  /**
   * For a recurring post that costs something else from a day on: it ends, and a new one begins with
   * the given values. Each month that a post touches counts, so the old one ends with the month before.
   */
  async kostenAbloesen(
    id: string,
    roh: Rohwerte,
    ab: string,
  ): Promise<Ergebnis<{ id: string; bis: string }>> {
    const vorbei = await this.nurLesbar('kosten', id);
    if (vorbei) return absage(vorbei);
    return nacheinander(KOSTENSCHLANGE, () =>
      nacheinander(`verlauf-${id}`, async () => {
        const geladen = await this.mitVerlaufLaden<Posten>('kosten', id);
        if (!geladen) return absage({ allgemein: 'Dieser Posten wurde nicht gefunden.' });
        const { objekt, aktuell } = geladen;
        const { nr, werte } = aktuell;
        const { gruppe } = werte;
        const davor = istDatum(ab) ? addTage(`${ab.slice(0, 7)}-01`, -1) : '';
        // One that has ended long ago is taken up again: nothing was paid between.
        const [bis = ''] = [davor, alsText(werte['bis']) || davor].sort();
        if (bis < alsText(werte['datum'])) {
          return absage({
            neuAb: 'Bitte einen Tag angeben, der nach dem ersten Monat dieses Postens liegt.',
          });
        }
        const neu = await this.kostenVorbereiten(objekt.fahrzeugId, { ...roh, gruppe, datum: ab });
        if (!neu.ok) return neu;
        const ende = { ...werte, bis };
        const eintrag = neuerVerlaufEintrag('kosten', id, nr + 1, ende, aktuell.id, this.jetzt());
        await this.speicher.mehrereSpeichern([
          ...neu.schreiben,
          { tabelle: 'verlaeufe', objekt: eintrag },
        ]);
        return { ok: true, id: neu.id, bis };
      }),
    );
  },
});

type AbloesenDaten = typeof abloesenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AbloesenDaten {}
}
