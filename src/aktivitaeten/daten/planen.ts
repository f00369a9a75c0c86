import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibweise } from '../../kern/daten/platz.ts';
import { absage, type Ergebnis, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { pruefeUeberlegt } from '../../kern/regeln/ueberlegen.ts';
import { neuerVerlaufEintrag, type VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { hiesigeZone } from '../../logbuch/regeln/logbuch/herkunft.ts';
import {
  AKT_FELDER,
  type AktivitaetWerte,
  aktivitaetWerte,
  IST_STORNIERT,
  NICHT_GEFUNDEN,
} from '../regeln/aktivitaet.ts';
import * as Aktivitaeten from '../regeln/aktivitaeten/index.ts';
import { besatzungWerte } from '../regeln/besatzung.ts';
import { type Aktivitaetskontext, pruefeAktivitaet } from '../regeln/eingabe.ts';
import { sofortstartAus } from '../regeln/sofortstart.ts';

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;
type NeuerStand = { readonly werte: Werte } | { readonly fehler: Meldungen };

/** A lending is held against these. */
const BELEGUNG = ['fahrzeugId', 'vonDatum', 'bisDatum'] as const;
/** Who overrode the lock of a deadline did it for these, and is asked again when they change. */
const PLAN = [...BELEGUNG, 'vonZeit', 'bisZeit', 'geplanteStrecke', 'geplanteStunden'] as const;

const GEPLANT = { status: 'geplant', stornoGrund: null, stornoAm: null } as const;

/** Plans, changes and cancels activities. None is ever deleted. */
const aktivitaetPlanenDaten = abschnitt({
  pruefenAktivitaet(roh: Rohwerte, ctx: Aktivitaetskontext, neu = false): Pruefung {
    return pruefeAktivitaet(roh, ctx, neu, this.jahrVon());
  },

  /** Writes the activity together with the one responsible, as crew and as the first in charge. */
  async aktivitaetAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const pruefung = this.pruefenAktivitaet(roh, await this.aktivitaetKontext(), true);
    if (!pruefung.ok) return absage(pruefung.fehler);
    const werte = aktivitaetWerte(pruefung.werte);
    const verliehen = await this.verleihSperre(werte);
    if (verliehen) return absage({ vonDatum: verliehen });
    const [id, besatzungId, erstelltAm] = [neueId('ak'), neueId('be'), this.jetzt()];
    const bezug = { aktivitaetId: id, personId: alsText(roh['verantwortlichId']), erstelltAm };
    const rolle = besatzungWerte({ rolle: 'verantwortlich' });
    const ab = Aktivitaeten.von(werte);
    await this.speicher.mehrereSpeichern([
      { tabelle: 'aktivitaeten', objekt: { id, datenraumId: this.datenraumId, erstelltAm } },
      {
        tabelle: 'verlaeufe',
        objekt: neuerVerlaufEintrag('aktivitaet', id, 1, werte, null, erstelltAm),
      },
      { tabelle: 'besatzung', objekt: { id: besatzungId, ...bezug } },
      {
        tabelle: 'verlaeufe',
        objekt: neuerVerlaufEintrag('besatzung', besatzungId, 1, rolle, null, erstelltAm),
      },
      {
        tabelle: 'verantwortung',
        objekt: { id: neueId('ve'), ...bezug, ab, ...hiesigeZone(ab, erstelltAm) },
      },
    ]);
    return { ok: true, id };
  },

  /** Sets off without a plan. Somebody who cannot be added to the crew does not undo the start. */
  async logbuchSofortStarten(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    await this.aktivitaetsartenAusVorschlaegen();
    const start = sofortstartAus(roh, await this.aktivitaetKontext(), this.jetztLokal());
    if (!start.ok) return start;
    const angelegt = await this.aktivitaetAnlegen(start.aktivitaet);
    if (!angelegt.ok) return angelegt;
    for (const { personId, rolle } of start.mitglieder) {
      await this.besatzungHinzufuegen(angelegt.id, personId, { rolle });
    }
    return angelegt;
  },

  /** What came in since a form showed `gezeigt` stays, unless the user changed the same field. */
  async aktivitaetAendern(id: string, roh: Rohwerte, gezeigt?: VerlaufEintrag): Promise<Geaendert> {
    const ctx = await this.aktivitaetKontext();
    return this.aktivitaetNeuerStand(id, async (bisher) => {
      if (bisher.status === 'storniert') return { fehler: { allgemein: IST_STORNIERT } };
      const pruefen = (eingabe: Rohwerte) => this.pruefenAktivitaet(eingabe, ctx);
      const pruefung = pruefeUeberlegt(pruefen, roh, bisher, gezeigt?.werte);
      if (!pruefung.ok) return { fehler: pruefung.fehler };
      const werte = aktivitaetWerte({ ...bisher, ...pruefung.werte });
      const anders = (key: keyof AktivitaetWerte) => werte[key] !== bisher[key];
      const verliehen = BELEGUNG.some(anders) && (await this.verleihSperre(werte));
      if (verliehen) return { fehler: { vonDatum: verliehen } };
      return { werte: PLAN.some(anders) ? { ...werte, sperreUebergangenAm: null } : werte };
    });
  },

  /**
   * A trip that is over ends today. Unlike a change of plan this asks for no free vehicle: it is out
   * with the crew already.
   */
  async aktivitaetBisHeute(id: string): Promise<Geaendert> {
    return this.aktivitaetNeuerStand(id, (bisher) => ({
      werte: bisher.status === 'storniert' ? bisher : Aktivitaeten.mitTag(bisher, this.heute()),
    }));
  },

  /** Whoever presses an alarm is out on this trip, even when others have just cancelled it. */
  async aktivitaetFindetStatt(id: string, optionen?: Schreibweise): Promise<Geaendert> {
    const weiter = (bisher: AktivitaetWerte) => ({
      werte: { ...Aktivitaeten.mitTag(bisher, this.heute()), ...GEPLANT },
    });
    return this.aktivitaetNeuerStand(id, weiter, optionen);
  },

  async aktivitaetStornieren(id: string, grund?: unknown): Promise<Geaendert> {
    return this.aktivitaetNeuerStand(id, (bisher) => {
      if (bisher.status === 'storniert') {
        return { fehler: { allgemein: 'Diese Aktivität ist schon storniert.' } };
      }
      const storno = { stornoGrund: textOderNull(grund), stornoAm: this.jetzt() };
      return { werte: { ...bisher, status: 'storniert', ...storno } };
    });
  },

  async aktivitaetWiederherstellen(id: string): Promise<Geaendert> {
    return this.aktivitaetNeuerStand(id, (bisher) =>
      bisher.status === 'storniert'
        ? { werte: { ...bisher, ...GEPLANT } }
        : { fehler: { allgemein: 'Diese Aktivität ist nicht storniert.' } },
    );
  },

  async aktivitaetSperreUebergehen(id: string): Promise<Geaendert> {
    return this.aktivitaetNeuerStand(id, (bisher) => ({
      werte: { ...bisher, sperreUebergangenAm: this.jetzt() },
    }));
  },

  /** Every change of an activity's values: decided on the current ones, one after another. */
  async aktivitaetNeuerStand(
    id: string,
    aenderung: (bisher: AktivitaetWerte) => NeuerStand | Promise<NeuerStand>,
    optionen?: Schreibweise,
  ): Promise<Geaendert> {
    return nacheinander(`aktivitaet-${id}`, async () => {
      const geladen = await this.mitVerlaufLaden('aktivitaeten', id);
      if (!geladen) return absage({ allgemein: NICHT_GEFUNDEN });
      const neu = await aenderung(aktivitaetWerte(geladen.aktuell.werte));
      if ('fehler' in neu) return absage(neu.fehler);
      const { werte } = neu;
      return this.mitVerlaufAendern('aktivitaet', id, geladen, werte, AKT_FELDER, {}, optionen);
    });
  },
});

type AktivitaetPlanenDaten = typeof aktivitaetPlanenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AktivitaetPlanenDaten {}
}
