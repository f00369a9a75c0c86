import { dauertAn, von, zeitpunkt } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { Aktivitaetsstand } from '../../../aktivitaeten/regeln/geladen.ts';
import * as Rudergaenger from '../../../aktivitaeten/regeln/rudergaenger.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import type { Funknotiz } from '../../regeln/notfunk/dokumente.ts';
import { vielleichtNochAus } from '../../regeln/notfunk/verspaetung.ts';
import type { Alarmposition } from '../mob/alarm.ts';
import { verborgeneArt } from '../verborgeneArt.ts';

export interface Funkboot {
  readonly id: string;
  readonly art: string;
  readonly werte: Rohwerte;
  /** The trip that it is on. */
  readonly aktivitaetId: string | null;
  readonly personen: number;
  /** Nobody has noted its arrival, and a later trip of any boat has begun since. */
  readonly ueberholt: boolean;
}

const ART = 'Notfunk';

/** A trip without an hour has not begun in the night: then the crew before it may still be out. */
const MORGENS = '06:00';

const notfunkDaten = abschnitt({
  /** Of two trips of a boat the one that is named counts, while it is on, else the one on which it has departed. */
  async notfunkBoote(gemeinte?: string | null): Promise<Funkboot[]> {
    const boote = await this.notfunkFahrzeuge();
    if (boote.length === 0) return [];
    const ids = new Set(boote.map(({ fahrzeug }) => fahrzeug.id));
    const alle = (await this.aktivitaetenListe()).filter(({ aktuell }) =>
      ids.has(aktuell.werte.fahrzeugId),
    );
    const reisen = alle.filter((reise) => dauertAn(reise, this.heute()));
    const genannte = alle.find(({ objekt }) => objekt.id === gemeinte);
    if (genannte && (await trotzdemAn(this, genannte, reisen))) reisen.push(genannte);
    return Promise.all(
      boote.map(async ({ fahrzeug: { id, art }, aktuell: { werte } }) => {
        const fahrt = await this.offeneFahrt(id);
        const eigene = reisen.filter(({ aktuell }) => aktuell.werte.fahrzeugId === id);
        const offene = eigene.find(({ objekt }) => objekt.id === fahrt);
        const reise =
          eigene.find(({ objekt }) => objekt.id === gemeinte) ??
          (offene && abloesung(offene, eigene, this.jetztLokal())) ??
          offene ??
          eigene[0];
        const geladen = reise && (await this.aktivitaetLaden(reise.objekt.id));
        const crew = geladen?.besatzung ?? [];
        const dabei = crew.filter((m) => Rudergaenger.dabei(m.aktuell.werte, this.jetztLokal()));
        const ueberholt = !!reise && !!abloesung(reise, reisen, this.jetztLokal());
        const aktivitaetId = reise?.objekt.id ?? null;
        return { id, art, werte, aktivitaetId, personen: dabei.length, ueberholt };
      }),
    );
  },

  /** Keeps a call that went out: in the logbook, and where that takes no entry, with the boat. */
  async notfunkMerken(
    fahrzeugId: string,
    text: string,
    position: Alarmposition,
    ms: number,
    aktivitaetId?: string | null,
  ): Promise<{ ok: true; logbuch: true; id: string } | { ok: true; logbuch: false }> {
    const boot = (await this.notfunkBoote(aktivitaetId)).find(({ id }) => id === fahrzeugId);
    const eintrag =
      boot?.aktivitaetId &&
      (await insLogbuch(this, boot.aktivitaetId, text, position).catch(() => null));
    if (eintrag && 'id' in eintrag && eintrag.ok)
      return { ok: true, logbuch: true, id: eintrag.id };
    const id = `notfunk-${fahrzeugId}-${ms}` as const;
    await this.einstellungAendern(id, () => ({ id, fahrzeugId, ms, datum: this.heute(), text }));
    return { ok: true, logbuch: false };
  },

  /** The newest first. */
  async notfunkListe(fahrzeugId: string): Promise<Funknotiz[]> {
    const anfang = `notfunk-${fahrzeugId}-`;
    const notizen = await this.speicher.woBeginnt('einstellungen', 'id', anfang);
    return (notizen as unknown as Funknotiz[]).sort((a, b) => b.ms - a.ms);
  },
});

type NotfunkDaten = typeof notfunkDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends NotfunkDaten {}
}

/**
 * Another device has cancelled it under way: whoever is out on it may know nothing of that. No arrival can be
 * noted any more, so not for ever.
 */
async function trotzdemAn(
  tuer: Daten,
  reise: Aktivitaetsstand,
  reisen: readonly Aktivitaetsstand[],
): Promise<boolean> {
  const { werte } = reise.aktuell;
  const { stornoAm, vonDatum, bisDatum, fahrzeugId } = werte;
  const [heute, am] = [tuer.heute(), stornoAm ? lokalesDatum(stornoAm) : ''];
  if (am < vonDatum || !vielleichtNochAus(bisDatum, heute)) return false;
  const fahrt = await tuer.offeneFahrt(fahrzeugId, { mitStornierten: true });
  const unterwegs = fahrt === reise.objekt.id;
  const aktuell = { ...reise.aktuell, werte: { ...werte, status: 'geplant' as const } };
  const stand = { ...reise, aktuell, unterwegs: unterwegs && heute > bisDatum };
  const eigene = reisen.filter((andere) => andere.aktuell.werte.fahrzeugId === fahrzeugId);
  if (abloesung(stand, eigene, tuer.jetztLokal())) return false;
  return (am <= bisDatum || unterwegs) && dauertAn(stand, heute);
}

/**
 * The next of these trips, once it has begun: then nobody is late on the one before, and only its arrival
 * was forgotten.
 */
function abloesung(
  { unterwegs, aktuell: { werte: alt } }: Aktivitaetsstand,
  reisen: readonly Aktivitaetsstand[],
  jetzt: string,
): Aktivitaetsstand | undefined {
  if (!unterwegs) return undefined;
  return reisen.find(
    ({ aktuell: { werte: neu } }) =>
      von(neu) > von(alt) &&
      neu.vonDatum >= alt.bisDatum &&
      (zeitpunkt(neu.vonDatum, neu.vonZeit || MORGENS) ?? '') <= jetzt,
  );
}

async function insLogbuch(
  tuer: Daten,
  aktivitaetId: string,
  text: string,
  position: Alarmposition,
): Promise<Ergebnis<{ id: string }>> {
  const tag = await tuer.tagAufJedenFall(aktivitaetId);
  if (!tag.ok) return tag;
  const artId = await verborgeneArt(tuer, ART);
  return tuer.ereignisSchnell(aktivitaetId, ART, { artId, text, position });
}
