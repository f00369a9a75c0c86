import { abschnitt } from '../../kern/daten/daten.ts';
import { type Ortoptionen, ortoptionenAus } from '../regeln/ortoptionen.ts';

const ortoptionenDaten = abschnitt({
  async etappeOrtOptionen(
    aktivitaetId: string,
    gewaehlt: readonly unknown[],
    _abschnittId: string | null = null,
  ): Promise<Ortoptionen> {
    const [a, orte] = await Promise.all([
      this.aktivitaetLaden(aktivitaetId),
      this.mitVerlaufListe('orte', 'ort'),
    ]);
    // TODO(routen): abgeleitet, the start and the goal that the named day takes from the plan
    return a ? ortoptionenAus(a.aktuell.werte, orte, gewaehlt) : { optionen: [], nurPlan: false };
  },
});

type OrtoptionenDaten = typeof ortoptionenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends OrtoptionenDaten {}
}
