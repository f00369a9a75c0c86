/*
 * Changes where a component sits, whether it shows and whether it counts as a water tank. Each
 * change runs as one nacheinander task under KOMPONENTENSCHLANGE: it loads the current state,
 * decides whether anything differs, and then stores a new entry, together with the component when
 * that changes too. The methods ending in Eigen skip the leihSperre test that their callers here
 * make first. Before a move, plaetzeFesthalten stores the shown places of other components whose
 * parents run in a circle.
 */
import { TEXT_ERST_NUTZUNG, TEXT_VOM_BESITZER } from '../../freigaben/regeln/leihe.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import {
  findeKomponente,
  folgeeintrag,
  KOMPONENTENSCHLANGE,
  type Komponente,
  type Komponenteneintrag,
  neuerKomponenteneintrag,
  type Platz,
} from '../regeln/komponente.ts';
import { istAusgeblendet, istVerbraucher, wege } from '../regeln/komponenten/index.ts';
import { NICHT_GEFUNDEN } from '../regeln/pruefung.ts';
import {
  ALS_TANK,
  gleicherPlatz,
  KEIN_TANK,
  platzAus,
  platzMeldung,
  rollenMeldung,
  verschoben,
  type Ziel,
  zieleFuer,
} from '../regeln/verschieben.ts';
import { istTank, WASSERTANK_STOFFE } from '../regeln/versorgung/index.ts';

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

const VOM_BESITZER = { allgemein: TEXT_VOM_BESITZER };

/** Hides, shows and moves components. References go by identifier, so none of this breaks one. */
const verwaltungDaten = abschnitt({
  async komponenteAusblenden(id: string, ausblenden: boolean): Promise<Geaendert> {
    const gesperrt = await this.leihSperre('komponenten', id);
    if (gesperrt) return absage(gesperrt);
    return this.komponenteAusblendenEigen(id, ausblenden);
  },

  komponenteAusblendenEigen(id: string, ausblenden: boolean): Promise<Geaendert> {
    return nacheinander(KOMPONENTENSCHLANGE, async () => {
      const c = await this.komponenteLaden(id);
      // Not as the list shows it: what is above it may not have come yet.
      const komponente = await this.speicher.holen('komponenten', id);
      // c supplies the current entry, while the stored record is what gets written back, so hiding
      // does not save a place that only the list worked out.
      if (!c || !komponente) return absage(NICHT_GEFUNDEN);
      const geaendert = istAusgeblendet(komponente) !== Boolean(ausblenden);
      if (geaendert) {
        // Showing removes the key instead of storing false: a visible component is written without
        // ausgeblendet.
        const { ausgeblendet: _, ...sichtbar } = komponente;
        await schreiben(this, ausblenden ? { ...sichtbar, ausgeblendet: true } : sichtbar, {
          ...neuerKomponenteneintrag(id, c.aktuell, c.aktuell.werte, this.jetzt()),
          sichtbarkeit: ausblenden ? 'ausgeblendet' : 'eingeblendet',
        });
      }
      return { ok: true, id, geaendert };
    });
  },

  // Reads outside the queue, so the targets may be out of date by the time one is picked;
  // komponenteVerschiebenEigen checks the place again.
  async komponenteZiele(id: string): Promise<Ziel[] | null> {
    const komponente = await this.speicher.holen('komponenten', id);
    return komponente && zieleFuer(id, await this.komponentenListe(komponente.fahrzeugId));
  },

  async komponenteVerschieben(id: string, ziel: Partial<Platz>): Promise<Geaendert> {
    const gesperrt = await this.leihSperre('komponenten', id);
    if (gesperrt) return absage(gesperrt);
    return this.komponenteVerschiebenEigen(id, ziel);
  },

  komponenteVerschiebenEigen(id: string, ziel: Partial<Platz>): Promise<Geaendert> {
    return nacheinander(KOMPONENTENSCHLANGE, async () => {
      const c = await this.komponenteLaden(id);
      if (!c) return absage(NICHT_GEFUNDEN);
      const platz = platzAus(ziel);
      const geaendert = !gleicherPlatz(c.komponente, platz);
      // The place is checked even if it stays the same, the role only for a real change and once
      // the place has passed. With no change and no objection einwand is false, and the call
      // succeeds without writing.
      const einwand =
        platzMeldung(id, platz, c.alle) ??
        (geaendert && rollenMeldung(c, platz, c.alle, this.heute()));
      if (einwand) return absage(einwand);
      if (geaendert) {
        // The moved component is left out because its own write follows. The others come first,
        // since this move alters the chain of parents by which a circle is recognised.
        await plaetzeFesthalten(this, c.komponente.fahrzeugId, id);
        const { komponente, aktuell } = verschoben(c, platz, c.alle, this.jetzt());
        await schreiben(this, komponente, aktuell);
      }
      return { ok: true, id, geaendert };
    });
  },

  /** After moves on several devices. Tells whether any component had lost its place. */
  komponentenPlaetzeFesthalten(fahrzeugId: string): Promise<boolean> {
    return nacheinander(KOMPONENTENSCHLANGE, () => plaetzeFesthalten(this, fahrzeugId));
  },

  /** Makes a component a tank with this content: the move, if it needs one, and the content. */
  async wassertankKennzeichnen(id: string, stoff: string): Promise<Ergebnis<{ id: string }>> {
    if (!WASSERTANK_STOFFE.some((wasser) => wasser.stoff === stoff)) {
      return absage({ allgemein: 'Bitte Frischwasser, Grauwasser oder Schwarzwasser wählen.' });
    }
    // Not leihSperre, as in the moves: a component of the owner may still get a content here, and
    // the task below decides that case.
    const vorbei = await this.nurLesbar('komponenten', id);
    if (vorbei) return absage(vorbei);
    return nacheinander(KOMPONENTENSCHLANGE, async () => {
      const c = await this.komponenteLaden(id);
      if (!c) return absage({ allgemein: 'Diese Komponente gibt es nicht.' });
      if (istVerbraucher(c.aktuell.werte)) return absage({ allgemein: KEIN_TANK });
      const umzug = istTank(c.komponente) ? null : verschoben(c, ALS_TANK, c.alle, this.jetzt());
      // For the owner's component a move is refused, but a content may be entered where it is a
      // tank already and leihSchreibbar allows it.
      if (c.komponente.vomBesitzer) {
        if (umzug) return absage(VOM_BESITZER);
        const erlaubt = await this.leihSchreibbar(c.komponente.fahrzeugId);
        if (!erlaubt) return absage({ allgemein: TEXT_ERST_NUTZUNG });
      }
      const { verbraucher: _, ...werte } = c.aktuell.werte;
      // With a move this entry follows the move's own entry, not the one loaded before, so the two
      // stand in order and are saved in one call.
      const eintrag = folgeeintrag(umzug ?? c, { ...werte, stoff }, this.jetzt());
      if (umzug) await schreiben(this, umzug.komponente, umzug.aktuell, eintrag);
      else await this.speicher.speichern('komponenteneintraege', eintrag);
      return { ok: true, id };
    });
  },
});

type KomponentenVerwaltungDaten = typeof verwaltungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KomponentenVerwaltungDaten {}
}

/**
 * The list shows each component in a place. Where moves have closed a circle, it is moved there. Anything
 * else without a place waits for what is above it, which may not have come yet.
 */
async function plaetzeFesthalten(
  tuer: Daten,
  fahrzeugId: string,
  ausser?: string,
): Promise<boolean> {
  const liste = await tuer.komponentenListe(fahrzeugId);
  const eigene = await tuer.speicher.gehalten('komponenten', [fahrzeugId]);
  // Pairs the stored record with the place the list shows: the komponente from the spread is
  // replaced by the stored one, and platz comes from the list. Records that the list lacks drop
  // out.
  const hiesige = eigene.flatMap((komponente) => {
    const stand = findeKomponente(liste, komponente.id);
    return stand ? [{ ...stand, komponente, platz: platzAus(stand.komponente) }] : [];
  });
  const wegZu = wege(hiesige);
  const verrueckte = hiesige.filter(({ komponente, platz }) => {
    const { id, vomBesitzer } = komponente;
    if (id === ausser || vomBesitzer || gleicherPlatz(komponente, platz)) return false;
    // A path to a component that starts with its own child runs in a circle, as when A is stored
    // under B and B under A. Just being shown elsewhere is not enough, as a parent may still
    // arrive.
    return wegZu(id)[0]?.komponente.parentId === id;
  });
  for (const { platz, ...stand } of verrueckte) {
    const { komponente, aktuell } = verschoben(stand, platz, liste, tuer.jetzt());
    // Every device comes to the same, and one entry tells of it.
    await schreiben(tuer, komponente, { ...aktuell, id: `${stand.aktuell.id}-platz` });
  }
  return verrueckte.length > 0;
}

function schreiben(tuer: Daten, komponente: Komponente, ...eintraege: Komponenteneintrag[]) {
  return tuer.speicher.mehrereSpeichern([
    schreibeintrag('komponenten', komponente),
    ...eintraege.map((eintrag) => schreibeintrag('komponenteneintraege', eintrag)),
  ]);
}
