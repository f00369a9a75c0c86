/*
 * Keeps the usual site of a vehicle as a numbered chain of entries, each holding the site's
 * identifier or null. Reading resolves the identifiers against today's sites and places, so a
 * renamed site appears under its new name in the history too. Setting adds an entry only when the
 * choice differs from the latest one.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { nachNr, neuerVerlaufEintrag, type VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { namenAus } from '../regeln/namen.ts';
import { standVon, UNBEKANNT } from '../regeln/saetze.ts';

/**
 * `standort` is null in three cases: nothing was ever chosen, the latest choice was none, or the
 * chosen site can no longer be found. The history tells them apart.
 */
export interface Heimatstandort {
  readonly standort: {
    readonly id: string;
    readonly name: string;
    readonly ortId: string;
    readonly ortName: string;
  } | null;
  /** Newest first; the first choice has no former one. */
  readonly verlauf: readonly {
    readonly eintrag: VerlaufEintrag;
    readonly alt: string | null;
    readonly neu: string;
  }[];
}

/** Where a vehicle normally stands: a chain of entries on its identifier, without a record. */
const heimatstandortDaten = abschnitt({
  async fahrzeugStandort(fahrzeugId: string): Promise<Heimatstandort> {
    const eintraege = await wahlen(this, fahrzeugId);
    if (eintraege.length === 0) return { standort: null, verlauf: [] };
    const [standorte, orte] = await Promise.all([this.standorteListe(), this.orteListe()]);
    const ortName = namenAus(orte);
    const gewaehlte = eintraege.map(({ werte }) => {
      const standort = standVon(standorte, werte['standortId']);
      // An entry with an identifier that leads nowhere reads as unknown, one without an identifier
      // as the deliberate choice 'keiner'.
      if (!standort) return { standort, text: werte['standortId'] ? UNBEKANNT : 'keiner' };
      const { id, ortId } = standort.objekt;
      const gezeigt = { id, name: nameVon(standort), ortId, ortName: ortName(ortId) };
      return { standort: gezeigt, text: `${gezeigt.ortName}, ${gezeigt.name}` };
    });
    // Built oldest first, because the former text comes from the entry before. Steg A in Kiel
    // followed by none gives entry 2 the texts 'Kiel, Steg A' and 'keiner', and entry 1 the former
    // text null.
    const verlauf = eintraege.map((eintrag, i) => ({
      eintrag,
      alt: gewaehlte[i - 1]?.text ?? null,
      neu: gewaehlte[i]?.text ?? '',
    }));
    // `gewaehlte` keeps its ascending order, so its last element is the current choice; only
    // `verlauf` is turned round.
    return { standort: gewaehlte.at(-1)?.standort ?? null, verlauf: verlauf.reverse() };
  },

  async fahrzeugStandortSetzen(
    id: string,
    gewaehlt: string | null | undefined,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    // A form sends an empty text for no site; it is stored as null, so that both forms of none
    // compare as equal.
    const standortId = gewaehlt || null;
    const fehler = await this.pruefeObjekt(id);
    if (fehler) return absage(fehler);
    if (standortId && !(await this.speicher.holen('standorte', standortId))) {
      return absage({ standortId: 'Dieser Standort wurde nicht gefunden.' });
    }
    // One queue per vehicle: the latest entry must still be the latest when its successor is
    // written, or two entries could get the same number.
    return nacheinander(`verlauf-${id}`, async () => {
      const bisher = (await wahlen(this, id)).at(-1);
      // A vehicle without entries counts as having none, so choosing none first writes nothing.
      const geaendert = (bisher?.werte['standortId'] ?? null) !== standortId;
      if (geaendert) {
        const nr = (bisher?.nr ?? 0) + 1;
        await this.speicher.speichern(
          'verlaeufe',
          neuerVerlaufEintrag(
            'fahrzeugstandort',
            id,
            nr,
            { standortId },
            bisher?.id ?? null,
            this.jetzt(),
          ),
        );
      }
      return { ok: true, id, geaendert };
    });
  },
});

type HeimatstandortDaten = typeof heimatstandortDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends HeimatstandortDaten {}
}

/**
 * Ascending by number; both methods above take the last element as the current choice.
 */
async function wahlen(tuer: Daten, fahrzeugId: string): Promise<VerlaufEintrag[]> {
  return (await tuer.verlaufVon('fahrzeugstandort', fahrzeugId)).sort(nachNr);
}
