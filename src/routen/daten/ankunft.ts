/*
 * Answers when a day's goal is reached and which goal to propose at casting off. Each method first
 * gets the stage base, which a caller may hand in ready-made, and then leaves the calculation to
 * the rules. The arrival adds the recorded track and the time to the context that the rules derive
 * from the base.
 */
import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { type Ankunft, type Etaoptionen, etaKontextAus } from '../regeln/ankunft.ts';
import type { EtaKontext, KeinEtaKontext } from '../regeln/etappen/index.ts';
import { tagIn, tagOrte } from '../regeln/etappenbasis.ts';
import { etaUnterwegs } from '../regeln/unterwegs/ankunft.ts';
import type { Etappenquelle } from './etappen.ts';

/** When the goal of a day is reached. */
const ankunftDaten = abschnitt({
  async etaKontext(
    reise: Etappenquelle,
    abschnittId: string | null,
    opt: Etaoptionen = {},
  ): Promise<EtaKontext | KeinEtaKontext> {
    const basis = await this.etappenBasis(reise);
    return basis ? etaKontextAus(basis, abschnittId, opt) : { ok: false, grund: NICHT_GEFUNDEN };
  },

  async etaZumZiel(
    reise: Etappenquelle,
    abschnittId: string | null,
    opt: Etaoptionen = {},
  ): Promise<Ankunft> {
    const basis = await this.etappenBasis(reise);
    if (!basis) return { ok: false, grund: NICHT_GEFUNDEN };
    const kontext = etaKontextAus(basis, abschnittId, opt);
    // A refusal goes back as it is, before the track is read for nothing.
    if (!kontext.ok) return kontext;
    const { welt, verantwortlich, zielName } = kontext;
    const { punkte } = await this.gpsWegLesen(basis.lb.aktivitaet.aktivitaet.id);
    // A time that is handed in wins, even 0, because only null and undefined fall back to the
    // clock.
    const jetztMs = opt.jetztMs ?? Date.parse(this.jetzt());
    const { eta } = etaUnterwegs(kontext, punkte, opt.live, jetztMs);
    return { ok: true, welt, verantwortlich, zielName, eta };
  },

  /** The goal that the question at casting off begins with. */
  async ablegenVorbelegung(
    reise: Etappenquelle,
    abschnittId: string,
  ): Promise<{ zielOrtId: string | null }> {
    const basis = await this.etappenBasis(reise);
    // A missing base gives null and a day without a goal gives undefined; both end as null.
    return { zielOrtId: (basis && tagOrte(basis, tagIn(basis, abschnittId)).ziel?.id) ?? null };
  },
});

type AnkunftDaten = typeof ankunftDaten;
/**
 * Merging the methods into Daten lets other sections call them through this with their types.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnkunftDaten {}
}
