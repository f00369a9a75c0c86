import { abschnitt } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { hatWerte, type VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { istMob } from '../../regeln/mob/grundlage.ts';
import { vereint } from '../../regeln/mob/vereint/index.ts';

const mobVereinenDaten = abschnitt({
  /**
   * Lays together what several devices have entered into one case. The synchronisation calls it for
   * events that got entries from elsewhere; tells whether it wrote one, and nothing where one of them is
   * no entry that this application could have made.
   */
  async mobVereinen(ereignisId: string): Promise<boolean | null> {
    return nacheinander(`verlauf-${ereignisId}`, async () => {
      const eintraege = await this.verlaufVon('ereignis', ereignisId);
      if (!eintraege.some((e) => hatWerte(e) && istMob(e.werte))) return false;
      let neu: VerlaufEintrag | null;
      try {
        neu = vereint(eintraege);
      } catch {
        return null;
      }
      if (neu) await this.speicher.speichern('verlaeufe', neu);
      return Boolean(neu);
    });
  },
});

type MobVereinenDaten = typeof mobVereinenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobVereinenDaten {}
}
