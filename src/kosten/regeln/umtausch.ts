/** Money that was changed at a wrong rate leaves its mark on every post that was reckoned with it. */
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { betragAus, zaehltMit } from './geld.ts';
import type { Kassenansicht } from './kassen.ts';
import type { Postenstand } from './posten.ts';
import { euroAus } from './reisekasse/waehrungen.ts';

/** The posts of one box whose euros come from an exchange that has been hidden since. */
export interface Umtauschfolge {
  readonly kasse: Kassenansicht;
  readonly posten: readonly {
    readonly posten: Postenstand;
    /** The euros at the present rate; none while the box has no other exchange. */
    readonly neu: number | null;
  }[];
}

/** `eintraege` is the history of the posts. A post whose euros somebody typed is none of them. */
export function umtauschfolge(
  kasse: Kassenansicht,
  posten: readonly Postenstand[],
  eintraege: readonly VerlaufEintrag[],
): Umtauschfolge {
  const verlauf = gruppiere(eintraege, ({ objektId }) => objektId);
  const verworfene = kasse.buchungen.filter(
    ({ aktuell: { werte } }) => !zaehltMit(werte) && betragAus(werte['euro']) > 0,
  );
  const betroffen = ({ objekt, aktuell: { werte } }: Postenstand) => {
    if (!zaehltMit(werte) || werte['grundlage'] !== 'gerechnet') return false;
    if (werte['waehrung'] !== kasse.waehrung) return false;
    const am = gerechnetAm(verlauf.get(objekt.id) ?? []);
    return verworfene.some((b) => b.objekt.erstelltAm <= am && am < b.aktuell.erstelltAm);
  };
  const folgen = posten.filter(betroffen).map((einer) => ({
    posten: einer,
    neu: euroAus(einer.aktuell.werte['betragWaehrung'], kasse.rechnung.kurs),
  }));
  return {
    kasse,
    posten: folgen.filter(({ posten, neu }) => neu !== posten.aktuell.werte['betrag']),
  };
}

/** A later entry of a post may have changed its name alone. */
function gerechnetAm(eintraege: readonly VerlaufEintrag[]): string {
  const folge = eintraege.toSorted((a, b) => a.nr - b.nr);
  const betrag = folge.at(-1)?.werte['betrag'];
  const vorher = folge.findLastIndex(({ werte }) => werte['betrag'] !== betrag);
  return folge[vorher + 1]?.erstelltAm ?? '';
}
