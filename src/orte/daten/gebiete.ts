/*
 * Lists, loads, checks and changes areas, which form a tree through `elternId`. The writing
 * methods enter `inOrtsfolge` and read the list inside it, so that the test of a name and the
 * write that follows see the same state. The user's names have to be unique when they are new,
 * whereas an area with the level `ort` takes its name from its place and stands outside that rule.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type { Geladen, Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { verlaufInWorten } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { gleicherName, namenAus } from '../regeln/namen.ts';
import { pruefeGebiet } from '../regeln/pruefung.ts';
import { type Gebietstand, type Regel, standVon } from '../regeln/saetze.ts';
import { GEBIET_FELDER } from '../regeln/verlauf.ts';
import type { Kettenbilanz } from './gebietsbau.ts';
import type { Regeleintrag } from './regeln.ts';
import { inOrtsfolge } from './schreiben.ts';

export interface Gebieteintrag extends Gebietstand {
  readonly anzahlRegeln: number;
}

export interface GebietGeladen extends Geladen<Objekt, VerlaufEintrag> {
  readonly regeln: Regeleintrag[];
  /** The place whose own rules the area carries. */
  readonly ort: { readonly id: string; readonly name: string } | null;
  /**
   * From the top down, with the area itself as the last link.
   */
  readonly pfad: Gebiete.Pfadglied[];
  /**
   * Direct children only, not the levels below them.
   */
  readonly unter: { readonly id: string; readonly name: string }[];
}

const GIBT_ES_SCHON = { bezeichnung: 'Dieses Gebiet gibt es schon.' };

/** Areas carry rules. Most arise from places; the user may add own ones. */
const gebieteDaten = abschnitt({
  async gebieteListe(): Promise<Gebieteintrag[]> {
    const [gebiete, regeln] = await Promise.all([
      this.mitVerlaufListe('gebiete', 'gebiet'),
      this.mitVerlaufListe<Regel>('regeln', 'regel'),
    ]);
    // Grouping once spares a search through the rules for each area; an area without rules is not
    // in the map and counts 0.
    const jeGebiet = gruppiere(regeln, ({ objekt }) => objekt.gebietId);
    return gebiete.map((g) => ({ ...g, anzahlRegeln: jeGebiet.get(g.objekt.id)?.length ?? 0 }));
  },

  async gebietLaden(id: string): Promise<GebietGeladen | null> {
    // The whole list is needed besides the one area: names of parents, path and children all come
    // from it.
    const [geladen, gebiete, orte, regeln] = await Promise.all([
      this.mitVerlaufLaden('gebiete', id, GEBIET_FELDER),
      this.gebieteListe(),
      this.orteListe(),
      this.regelnListe(id),
    ]);
    if (!geladen) return null;
    const gebietName = namenAus(gebiete);
    const ort = istOrtGebiet(geladen) ? standVon(orte, geladen.aktuell.werte['ortId']) : null;
    return {
      ...geladen,
      verlauf: verlaufInWorten(geladen.verlauf, {
        ebene: Gebiete.ebeneLabel,
        // The history stores parents as ids. An empty one means no parent and is kept from the
        // name lookup.
        elternId: (elternId) => (elternId ? gebietName(elternId) : null),
      }),
      regeln,
      ort: ort && { id: ort.objekt.id, name: nameVon(ort) },
      pfad: Gebiete.pfad(gebiete, id),
      unter: gebiete
        .filter(({ aktuell }) => aktuell.werte['elternId'] === id)
        .map((gebiet) => ({ id: gebiet.objekt.id, name: nameVon(gebiet) })),
    };
  },

  pruefenGebiet(roh: Rohwerte | null | undefined): Pruefung {
    // A missing form is checked like an empty one, so the caller gets messages instead of an
    // exception.
    return pruefeGebiet(roh ?? {}, this.jahrVon());
  },

  // The form is checked before the queue, as that needs no stored data. The name is tested inside
  // it: two calls with the same name at once would otherwise both find it free.
  async gebietAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler } = this.pruefenGebiet(roh);
    if (!ok) return absage(fehler);
    return inOrtsfolge(async () =>
      nameVergeben(await this.gebieteListe(), werte['bezeichnung'])
        ? absage(GIBT_ES_SCHON)
        : this.mitVerlaufAnlegen('gebiete', 'gebiet', 'ge', werte),
    );
  },

  /** Areas may rightly share a name, as one river under two countries: only a new one is tested. */
  async gebietAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    return inOrtsfolge(async () => {
      const gebiete = await this.gebieteListe();
      const gebiet = standVon(gebiete, id);
      if (!gebiet) return absage({ allgemein: 'Dieses Gebiet wurde nicht gefunden.' });
      const { ok, werte, fehler } = this.pruefenGebiet(roh);
      if (!ok) return absage(fehler);
      const aktuell = gezeigt ?? gebiet.aktuell;
      // The name typed for a place's own area is ignored; it changes with the place, in
      // `ortGebietAbgleichen`.
      const bezeichnung = istOrtGebiet(gebiet) ? nameVon(gebiet) : String(werte['bezeichnung']);
      // An unchanged name passes without a look at the others. So one of two rivers called 'Rhein'
      // can be hidden, but renaming it to a taken 'Bayern' is refused.
      if (!gleicherName([gebiet], bezeichnung) && nameVergeben(gebiete, bezeichnung)) {
        return absage(GIBT_ES_SCHON);
      }
      // The old values lie underneath, so what the form does not return, such as the key that
      // finds the area again, survives. `herkunft` is filled only where it was missing.
      const neu = {
        ...aktuell.werte,
        ...werte,
        bezeichnung,
        herkunft: aktuell.werte['herkunft'] ?? 'eigen',
      };
      return this.mitVerlaufAendern('gebiet', id, { aktuell }, neu, GEBIET_FELDER);
    });
  },

  // Stores what `gebietKetteBauen` only builds. An empty chain writes nothing and gives `blatt`
  // null.
  async gebietKetteSichern(
    kette: readonly Gebiete.Kettenglied[],
  ): Promise<{ ok: true; blatt: string | null } & Kettenbilanz> {
    return inOrtsfolge(async () => {
      const { speichern, ...bilanz } = this.gebietKetteBauen(
        await this.gebieteListe(),
        kette,
        this.jetzt(),
      );
      if (speichern.length > 0) await this.speicher.mehrereSpeichern(speichern);
      return { ok: true, ...bilanz };
    });
  },

  // Hidden river areas are left out, so the form no longer offers them.
  async reviereZuLand(landId: string): Promise<string[]> {
    const reviere = Gebiete.reviere(await this.gebieteListe(), landId);
    return reviere.filter((revier) => !istAusgeblendet(revier)).map(nameVon);
  },

  /** The worlds of the user's vehicles, which decide the levels of areas that are shown. */
  async kontoWelten(): Promise<Fahrzeugarten.Welt[]> {
    const fahrzeuge = await this.fahrzeugListe();
    // The set keeps each world once: three vehicles from two worlds give two entries.
    return [
      ...new Set(fahrzeuge.map(({ fahrzeug }) => Fahrzeugarten.artSicher(fahrzeug.art).welt)),
    ];
  },
});

type GebieteDaten = typeof gebieteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GebieteDaten {}
}

/** The area of a place bears the place's name and takes it from nobody. */
function nameVergeben(gebiete: readonly Gebietstand[], name: unknown): boolean {
  // A place's own area 'Kehl' thus does not stop the user from adding an area 'Kehl'.
  return gleicherName(
    gebiete.filter((gebiet) => !istOrtGebiet(gebiet)),
    name,
  );
}

/**
 * `ortGebietAbgleichen` sets this level when it makes such an area, and both the name rules and
 * the link to the place depend on it.
 */
function istOrtGebiet({ aktuell }: Gebietstand): boolean {
  return aktuell.werte['ebene'] === 'ort';
}
