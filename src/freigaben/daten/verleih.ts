/*
 * Gathers what an owner needs to decide on a lending: hints against the chosen days, the kinds of
 * proof to ask for, and the papers that can be left out. The methods only read, and are merged
 * into the `Daten` type at the end so that they can call its other sections through `this`. The
 * check loads plans, lendings and deadlines together and then judges vehicle by vehicle.
 */
import { fristangaben, fristenImZeitraum } from '../../aktivitaeten/regeln/aktivitaeten/fristen.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { alsListe, alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { bekommt } from '../../papiere/regeln/weitergabe.ts';
import type { Verleihhinweis } from '../regeln/freigaben.ts';
import type { EigenesFahrzeug } from './eigeneFahrzeuge.ts';

/** What speaks against a lending. With `gesperrt` it cannot be, otherwise the owner decides. */
export interface Verleihpruefung {
  readonly liste: readonly Verleihhinweis[];
  readonly ok: boolean;
  readonly gesperrt: boolean;
}

const UEBLICHE_NACHWEISE = ['Führerschein', 'Bootsführerschein'];

/** What an owner looks at before he lends a vehicle. */
const verleihDaten = abschnitt({
  /** Without a network it still knows own plans and deadlines. */
  async verleihPruefen(roh: Rohwerte): Promise<Verleihpruefung> {
    const mehrere = alsListe(roh['fahrzeugIds']).map(alsText);
    // Several vehicles win over the single field; otherwise that field counts, then the only list
    // entry. ['a', 'b'] gives both, ['a'] with an empty field gives ['a'], and nothing at all
    // gives [''], so there is one round at least.
    const ids = mehrere.length > 1 ? mehrere : [alsText(roh['fahrzeugId']) || (mehrere[0] ?? '')];
    // `fristen` comes back in the order of `ids`, which is why the index `i` finds a vehicle's
    // deadlines below.
    const [{ verleihHinweise }, eigene, aktivitaeten, liste, fristen] = await Promise.all([
      import('../regeln/freigaben.ts'),
      this.freigabeFahrzeuge(),
      this.aktivitaetenListe(),
      this.freigabeListe(),
      Promise.all(ids.map((id) => this.fristenListe(id))),
    ]);
    const [ab, bis, heute] = [
      alsText(roh['ab']) || this.heute(),
      alsText(roh['bis']),
      this.heute(),
    ];
    const hinweise = ids.flatMap((id, i) => {
      // If the lendings can't be listed, an empty list stands in for them, so a missing hint about
      // another lending doesn't prove that there is none.
      const gefunden = verleihHinweise({
        ab,
        bis,
        email: alsText(roh['email']),
        aktivitaeten: aktivitaeten
          .filter(({ aktuell }) => aktuell.werte.fahrzeugId === id)
          .map(({ aktuell: { werte }, status }) => ({ ...werte, name: werte.bezeichnung, status })),
        freigaben: liste.ok ? liste.gegeben.filter(({ fahrzeugId }) => fahrzeugId === id) : [],
        fristen: fristenImZeitraum({
          heute,
          endDatum: bis,
          fristen: fristangaben(fristen[i] ?? []),
        }),
      }).liste;
      const name = eigene.find((fahrzeug) => fahrzeug.id === id)?.name ?? 'Fahrzeug';
      // Only with several vehicles does a hint need the name in front to tell which one it
      // concerns.
      return ids.length > 1
        ? gefunden.map((hinweis) => ({ ...hinweis, text: `${name}: ${hinweis.text}` }))
        : gefunden;
    });
    // One blocking hint for one vehicle blocks the whole lending, also for the others.
    const gesperrt = hinweise.some(({ sperre }) => sperre);
    return { liste: hinweise, ok: hinweise.length === 0, gesperrt };
  },

  /** The kinds of proof that an owner may have looked at: those that the vehicle asks for. */
  async verleihNachweisarten(fahrzeugId: string): Promise<string[]> {
    const verlangte = (await this.anforderungenListe(fahrzeugId, true)).flatMap((a) => a.artNamen);
    // The usual kinds stand in only when the vehicle asks for none; they aren't added to those it
    // asks for.
    const arten = verlangte.length > 0 ? verlangte : UEBLICHE_NACHWEISE;
    // The set drops kinds that several requirements name, and keeps the order in which they first
    // appear.
    return [...new Set([...arten, 'Anderer Nachweis'])];
  },

  /** The documents and papers that can be left out of a lending. */
  async verleihDokumente(fahrzeugId: string): Promise<EigenesFahrzeug[]> {
    const [alle, nachweise] = await Promise.all([
      this.dokumenteListe(fahrzeugId),
      this.nachweiseListe('fahrzeug', fahrzeugId),
    ]);
    const dokumente = alle.filter(({ dokument }) => bekommt('leihender', dokument));
    // Splits the list without losing any: papers of the vehicle itself come first, those of a
    // component or a `vorgangId` after them, each group in its former order.
    const amFahrzeug = (d: (typeof dokumente)[number]) => !d.komponenteId && !d.vorgangId;
    return [
      ...dokumente.filter(amFahrzeug),
      ...dokumente.filter((dokument) => !amFahrzeug(dokument)),
    ]
      .map((stand) => ({ id: stand.dokument.id, name: nameVon(stand) || 'Dokument' }))
      .concat(
        nachweise
          .filter(({ vomBesitzer }) => !vomBesitzer)
          .map(({ nachweis, art }) => ({ id: nachweis.id, name: `Nachweis: ${nameVon(art)}` })),
      );
  },
});

type VerleihDaten = typeof verleihDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VerleihDaten {}
}
