import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { alsText, gekuerzt, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { MAX_KURSNOTIZ } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Kursgewechselt, Kurslage } from '../../regeln/kurswechsel.ts';
import * as Seemann from '../../regeln/seemann/index.ts';

type Stand = Seemann.Kreuzstand | null;

/** Tacking of one activity: nothing, a plan for later, or a running count. */
const kreuzenDaten = abschnitt({
  async kreuzenLesen(aktivitaetId: string): Promise<Stand> {
    return Seemann.kreuzstandAus((await this.einstellungLesen(dokumentId(aktivitaetId)))?.stand);
  },

  async kreuzenSchreiben(aktivitaetId: string, stand: Stand): Promise<{ ok: true; stand: Stand }> {
    await aendern(this, aktivitaetId, () => stand);
    return { ok: true, stand };
  },

  /**
   * Stores what the cockpit has counted, unless tacking was ended or has begun a later leg in
   * another window or on another device meanwhile.
   */
  async kreuzenFortschreiben(
    aktivitaetId: string,
    lauf: Seemann.Kreuzlauf,
  ): Promise<{ ok: boolean }> {
    return aendern(this, aktivitaetId, (bisher) =>
      bisher?.aktiv && bisher.seitMs <= lauf.seitMs ? lauf : undefined,
    );
  },

  async kreuzenPlanen(aktivitaetId: string, roh: Rohwerte): Promise<Ergebnis> {
    const geprueft = Seemann.kreuzPlan(roh);
    if (!geprueft.ok) return geprueft;
    return this.kreuzenSchreiben(aktivitaetId, { ...geprueft.plan, aktiv: false });
  },

  /** Writes a course change onto the first leg, and counts from now. */
  async kreuzenStarten(
    aktivitaetId: string,
    roh: Rohwerte,
    lage: Kurslage = {},
  ): Promise<Ergebnis<Kursgewechselt>> {
    const geprueft = Seemann.kreuzPlan(roh);
    if (!geprueft.ok) return geprueft;
    const { plan } = geprueft;
    const notiz = [Seemann.kreuzPlanText(plan), alsText(lage.notiz)].filter(Boolean).join('. ');
    const gewechselt = await this.kurswechsel(aktivitaetId, {
      ...lage,
      grund: Seemann.KREUZ_GRUND,
      notiz: gekuerzt(notiz, MAX_KURSNOTIZ),
      steuerkurs: plan.kurs1,
    });
    if (!gewechselt.ok) return gewechselt;
    await this.kreuzenSchreiben(aktivitaetId, Seemann.kreuzStart(plan, Date.parse(this.jetzt())));
    return gewechselt;
  },

  /** A turn counted by hand. It leaves the steering course as it is. */
  async kreuzenGedreht(aktivitaetId: string): Promise<{ ok: boolean }> {
    return aendern(this, aktivitaetId, (bisher) => {
      if (!bisher?.aktiv) return undefined;
      if (!bisher.wiederholt) return null;
      return { ...Seemann.kreuzStart(bisher, Date.parse(this.jetzt())), schlag: bisher.schlag + 1 };
    });
  },

  async kreuzenBeenden(aktivitaetId: string): Promise<{ ok: true }> {
    return this.kreuzenSchreiben(aktivitaetId, null);
  },
});

type KreuzenDaten = typeof kreuzenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends KreuzenDaten {}
}

/** `naechster` gives no state at all where there is nothing to write. */
async function aendern(
  tuer: Daten,
  aktivitaetId: string,
  naechster: (bisher: Stand) => Stand | undefined,
): Promise<{ ok: boolean }> {
  const id = dokumentId(aktivitaetId);
  let ok = false;
  await tuer.einstellungAendern(id, (bisher) => {
    const stand = naechster(Seemann.kreuzstandAus(bisher?.stand));
    if (stand === undefined) return null;
    ok = true;
    return { ...bisher, id, aktivitaetId, stand, geaendertAm: tuer.jetzt() };
  });
  return { ok };
}

function dokumentId(aktivitaetId: string) {
  return `kreuzen-${aktivitaetId}` as const;
}
