/*
 * Reads stored cases at three depths: as a flat list with current entries, as sorted entries or
 * counts per vehicle, and as one case with its full history. The entries for a vehicle and the
 * counts both start from the flat list and narrow it in memory. Loading a single case goes to the
 * tables directly and joins history, address, decisions and subject. The module declaration at the
 * end adds the methods to `Daten`, so other sections reach them through `this`.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { type Verlaufsschritt, verlaufAus } from '../../kern/regeln/verlauf.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import type { Adresse } from '../regeln/adresse.ts';
import type { Bezug } from '../regeln/bezug.ts';
import {
  type Entscheidungen,
  neuesteEntscheidungen,
  type VorgangEintrag,
  type Vorgangszahlen,
  vorgaengeZaehlen,
  vorgangEintrag,
  vorgangSortieren,
} from '../regeln/vorgang/liste.ts';
import type { Vorgang, Vorgangsstand } from '../regeln/vorgang/vorgang.ts';
import * as Werkstatt from '../regeln/werkstatt.ts';

export interface VorgangGeladen extends Bezug {
  readonly vorgang: Vorgang;
  readonly aktuell: Vorgangsstand;
  readonly verlauf: readonly Verlaufsschritt[];
  readonly adresse: Adresse | null;
  readonly entscheidungen: Entscheidungen;
}

/** Reads workshop cases. */
const vorgaengeDaten = abschnitt({
  /** The cases of all vehicles with their current entries, in no order. */
  async vorgaengeAlle(): Promise<readonly { vorgang: Vorgang; aktuell: Vorgangsstand }[]> {
    const staende = await this.staende('vorgaenge', 'vorgang');
    return staende.map(({ objekt, aktuell }) => ({
      vorgang: objekt,
      aktuell: aktuell as Vorgangsstand,
    }));
  },

  /**
   * The cases of a vehicle and of its components; what restricts it most comes first. Whoever has
   * read the components already hands them in.
   */
  async vorgaengeListe(
    fahrzeugId: string,
    komponenten?: readonly Komponentenstand[],
  ): Promise<VorgangEintrag[]> {
    const eigene = (await this.vorgaengeAlle()).filter(
      ({ vorgang }) => vorgang.fahrzeugId === fahrzeugId,
    );
    // Components are read only if a case names one and the caller handed none in. An empty list
    // counts as handed in, because `??` passes over null and undefined only.
    const anTeilen = eigene.some(({ vorgang }) => vorgang.komponenteId);
    const teile = komponenten ?? (anTeilen ? await this.komponentenListe(fahrzeugId) : []);
    return vorgangSortieren(
      eigene.map(({ vorgang, aktuell }) => vorgangEintrag(vorgang, aktuell, teile)),
    );
  },

  /** The open cases of each vehicle that is not given away. */
  async vorgaengeUebersicht(): Promise<Record<string, Vorgangszahlen>> {
    const [fahrzeuge, alle] = await Promise.all([this.fahrzeugListe(), this.vorgaengeAlle()]);
    const jeFahrzeug = gruppiere(alle, ({ vorgang }) => vorgang.fahrzeugId);
    // The vehicles lead, not the cases: a vehicle without cases is still counted, over an empty
    // list, and cases of a vehicle that is not in the list drop out.
    return Object.fromEntries(
      fahrzeuge.map(({ fahrzeug: { id } }) => [
        id,
        vorgaengeZaehlen((jeFahrzeug.get(id) ?? []).map(({ aktuell }) => aktuell.werte)),
      ]),
    );
  },

  async vorgangLaden(id: string): Promise<VorgangGeladen | null> {
    const [vorgang, eintraege, entscheidungen, adressen] = await Promise.all([
      this.speicher.holen('vorgaenge', id),
      this.verlaufVon('vorgang', id),
      this.speicher.wo('vorgangsentscheidungen', 'vorgangId', id),
      this.adressenListe(),
    ]);
    const namen = adressen.map((adresse) => ({ wert: adresse.objekt.id, label: nameVon(adresse) }));
    const verlauf = verlaufAus(eintraege as Vorgangsstand[], Werkstatt.felderAlle(namen));
    // The first step of the history is taken as the current state, so the order that `verlaufAus`
    // returns matters here. Without entries this is undefined and the case counts as not found.
    const aktuell = verlauf[0]?.eintrag;
    // Waits for the case itself, because the subject is looked up from it; a missing case skips
    // the lookup.
    const bezug = vorgang && (await this.bezugLaden(vorgang));
    if (!vorgang || !aktuell || !bezug) return null;
    return {
      vorgang,
      aktuell,
      verlauf,
      adresse: adressen.find(({ objekt }) => objekt.id === aktuell.werte.adresseId) ?? null,
      ...bezug,
      entscheidungen: neuesteEntscheidungen(entscheidungen).get(id) ?? {},
    };
  },
});

type VorgaengeDaten = typeof vorgaengeDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VorgaengeDaten {}
}
