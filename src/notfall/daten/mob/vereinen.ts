import { abschnitt } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { hatWerte } from '../../../kern/regeln/verlauf.ts';
import { istMob } from '../../regeln/mob/grundlage.ts';
import { vereint } from '../../regeln/mob/vereint.ts';

const mobVereinenDaten = abschnitt({
  /**
   * Lays together what several devices have entered into one case. The synchronisation calls it for
   * events that got entries from elsewhere; tells whether it wrote one.
   */
  async mobVereinen(ereignisId: string): Promise<boolean> {
    return nacheinander(`verlauf-${ereignisId}`, async () => {
      const eintraege = await this.verlaufVon('ereignis', ereignisId);
      const neu = eintraege.some((e) => hatWerte(e) && istMob(e.werte)) && vereint(eintraege);
      if (neu) await this.speicher.speichern('verlaeufe', neu);
      return Boolean(neu);
    });
  },
});

type MobVereinenDaten = typeof mobVereinenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobVereinenDaten {}
}
