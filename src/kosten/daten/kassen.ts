/*
 * Keeps the cash boxes of a trip. No balance is stored: boxes, bookings and posts are read
 * together, and the rules work out from them what should be in each box. Bookings and counts go
 * through one queue, in which the activity is checked and the box read afresh before anything is
 * written. A box is stored only along with its first booking, and a count writes a booking only if
 * it finds a difference.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { alsText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { pruefeBuchung, pruefeKassensturz } from '../regeln/buchungPruefen.ts';
import { betragAus, runde, zaehltMit } from '../regeln/geld.ts';
import {
  buchungssaetze,
  type Kasse,
  type Kassenansicht,
  type Kassenbuchung,
  type Kassendaten,
  type Kassenrechnung,
  kassenansichten,
  kasseRechnung,
  standAm,
} from '../regeln/kassen.ts';
import { KOSTENSCHLANGE, type Posten } from '../regeln/posten.ts';
import { kasseId, kassensturzDifferenz } from '../regeln/reisekasse/kasse.ts';
import { type Geaendert, sichtbarkeitSetzen } from './ausblenden.ts';

const KEINE_AKTIVITAET = { allgemein: 'Diese Aktivität wurde nicht gefunden.' };

const BUCHUNG = {
  tabelle: 'kassenbuchungen',
  typ: 'kassenbuchung',
  nichtGefunden: 'Diese Buchung wurde nicht gefunden.',
} as const;

/**
 * A box that is not stored yet has null and `vorhanden` false, but its calculation is there all
 * the same, so callers need no case of their own for it.
 */
export interface Kasseninfo extends Kassenrechnung {
  readonly kasse: Kasse | null;
  readonly vorhanden: boolean;
}

/**
 * The id is there only if a difference was booked. The balance is always the present one after the
 * count, even when an earlier day was counted.
 */
type Gezaehlt = Ergebnis<{ id?: string; differenz: number; geaendert: boolean; stand: number }>;

/** The cash boxes of an activity, one for each currency, computed anew on every read. */
const kassenDaten = abschnitt({
  /** One box, also one that does not exist yet. */
  async kasseInfo(aktivitaetId: string, code?: string | null): Promise<Kasseninfo> {
    // An empty code counts as euros too, not just a missing one.
    const waehrung = code || 'EUR';
    const daten = (await kassenLesen(this, [aktivitaetId]))(aktivitaetId);
    const kasse = daten.kassen.find(({ id }) => id === kasseId(aktivitaetId, waehrung)) ?? null;
    return { kasse, vorhanden: kasse !== null, ...kasseRechnung(daten, waehrung) };
  },

  async kassenListe(aktivitaetId: string): Promise<Kassenansicht[]> {
    return kassenansichten((await kassenLesen(this, [aktivitaetId]))(aktivitaetId));
  },

  /** The boxes of many activities from one read. */
  async kassenListen(ids: readonly string[]): Promise<Map<string, Kassenansicht[]>> {
    const datenVon = await kassenLesen(this, ids);
    return new Map(ids.map((id) => [id, kassenansichten(datenVon(id))]));
  },

  /** An opening balance or a deposit; the first of them in a currency opens its box. */
  async kasseBuchen(
    aktivitaetId: string,
    roh?: Rohwerte | null,
  ): Promise<Ergebnis<{ id: string; kasseId: string }>> {
    const geprueft = pruefeBuchung(roh, this.heute());
    if (!geprueft.ok) return geprueft;
    const { waehrung, werte } = geprueft;
    return anDerKasse(this, aktivitaetId, waehrung, async (info, kasse) => {
      // This has to be asked inside the queue. Asked before it, two openings sent together would
      // both find none and both be booked.
      if (werte['art'] === 'anfang' && hatAnfangsbestand(info)) {
        return absage({
          art: 'Der Anfangsbestand ist schon eingetragen. Geld, das du dazu holst, trägst du als Einzahlung ein.',
        });
      }
      return { ok: true, id: await buchen(this, info, kasse, werte), kasseId: kasse.id };
    });
  },

  /**
   * Books the difference between the counted cash and the balance, if there is one: the present
   * balance, or with `amTag` that of the day on which it was counted.
   */
  async kassensturz(
    aktivitaetId: string,
    roh?: Rohwerte | null,
    { amTag = false } = {},
  ): Promise<Gezaehlt> {
    const geprueft = pruefeKassensturz(roh, this.heute());
    if (!geprueft.ok) return geprueft;
    const { waehrung } = geprueft;
    // The counted amount is split off because the booking holds the difference in its place; the
    // other details go into the booking as they are.
    const { ist, ...angaben } = geprueft.werte;
    return anDerKasse(this, aktivitaetId, waehrung, async (info, kasse): Promise<Gezaehlt> => {
      if (!info.vorhanden) {
        return absage({
          waehrung: `Für ${waehrung} gibt es noch keine Kasse. Lege sie zuerst mit dem Anfangsbestand an.`,
        });
      }
      const tag = alsText(angaben['datum']);
      // Only a count for a certain day can come too late. Without `amTag` the comparison is with
      // the present balance, which has all later corrections in it.
      const spaeter = amTag && spaetereZaehlung(info, tag);
      if (spaeter) return absage({ datum: spaeter });
      const vergleich = amTag ? { stand: standAm(info, tag) } : info.rechnung;
      const differenz = kassensturzDifferenz(vergleich, betragAus(ist));
      // The difference of that day is carried over to today. If 790 were counted where 800 should
      // have been, and the box has 600 today, −10 is booked and the answer is 590.
      const stand = runde(info.rechnung.stand + differenz);
      // Nothing is written when the count agrees, so sending the same count twice leaves one
      // booking.
      if (differenz === 0) return { ok: true, differenz, geaendert: false, stand };
      const id = await buchen(this, info, kasse, {
        art: 'differenz',
        betrag: differenz,
        ...angaben,
      });
      return { ok: true, id, differenz, geaendert: true, stand };
    });
  },

  kasseBuchungAusblenden(buchungId: string, ausblenden: boolean): Promise<Geaendert> {
    // Hiding shares the queue with booking, so that an opening cannot vanish or return between the
    // check for it and the writing.
    return nacheinander(KOSTENSCHLANGE, () =>
      sichtbarkeitSetzen(this, BUCHUNG, buchungId, ausblenden),
    );
  },

  async reiseAusgabeAnlegen(
    aktivitaetId: string,
    roh?: Rohwerte | null,
  ): Promise<Ergebnis<{ id: string }>> {
    const aktivitaet = await this.mitVerlaufLaden('aktivitaeten', aktivitaetId);
    if (!aktivitaet) return absage(KEINE_AKTIVITAET);
    const fahrzeugId = alsText(aktivitaet.aktuell.werte['fahrzeugId']);
    // The vehicle comes from the activity. Group and activity stand after the spread values and so
    // win over anything the input says about them.
    return this.kostenAnlegen(fahrzeugId, { ...roh, gruppe: 'reisekasse', aktivitaetId });
  },
});

type KassenDaten = typeof kassenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KassenDaten {}
}

/** Reads the boxes, bookings and posts of some activities once and hands them out by activity. */
async function kassenLesen(
  daten: Daten,
  ids: readonly string[],
): Promise<(aktivitaetId: string) => Kassendaten> {
  const [alleKassen, alleBuchungen, allePosten] = await Promise.all([
    daten.speicher.gehalten('kassen', [...new Set(ids)]),
    daten.mitVerlaufListe<Kassenbuchung>('kassenbuchungen', 'kassenbuchung'),
    daten.mitVerlaufListe<Posten>('kosten', 'kosten'),
  ]);
  // The boxes were fetched by activity alone, so those of other data rooms are sorted out here.
  const eigene = alleKassen.filter(({ datenraumId }) => datenraumId === daten.datenraumId);
  const kassen = gruppiere(eigene, (kasse) => kasse.aktivitaetId);
  const buchungen = gruppiere(alleBuchungen, ({ objekt }) => objekt.aktivitaetId);
  const gefragte = new Set<unknown>(ids);
  // Posts are picked by their activity and not by their group, since a post outside the kitty can
  // be paid from the box too.
  const ihre = allePosten.filter(({ aktuell }) => gefragte.has(aktuell.werte['aktivitaetId']));
  const posten = gruppiere(ihre, ({ aktuell }) => aktuell.werte['aktivitaetId']);
  // An activity without boxes, bookings or posts gets empty lists, so the rules never meet a
  // missing one.
  return (aktivitaetId) => ({
    aktivitaetId,
    kassen: kassen.get(aktivitaetId) ?? [],
    buchungen: buchungen.get(aktivitaetId) ?? [],
    posten: posten.get(aktivitaetId) ?? [],
  });
}

/** Runs a booking alone, with the box as it stands; a cancelled activity takes none. */
function anDerKasse<Erfolg>(
  daten: Daten,
  aktivitaetId: string,
  waehrung: string,
  aufgabe: (info: Kasseninfo, kasse: Kasse) => Promise<Ergebnis<Erfolg>>,
): Promise<Ergebnis<Erfolg>> {
  return nacheinander(KOSTENSCHLANGE, async () => {
    const werte = (await daten.mitVerlaufLaden('aktivitaeten', aktivitaetId))?.aktuell.werte;
    if (!werte) return absage(KEINE_AKTIVITAET);
    if (werte['status'] === 'storniert') {
      return absage({ allgemein: 'Diese Aktivität ist storniert. Stelle sie zuerst wieder her.' });
    }
    // Read only when it is this booking's turn, so the task sees what the bookings before it have
    // written.
    const info = await daten.kasseInfo(aktivitaetId, waehrung);
    // Merely prepared here. If the task refuses, no empty box is left behind.
    const neu: Kasse = {
      id: kasseId(aktivitaetId, waehrung),
      datenraumId: daten.datenraumId,
      aktivitaetId,
      fahrzeugId: alsText(werte['fahrzeugId']),
      waehrung,
      erstelltAm: daten.jetzt(),
    };
    return aufgabe(info, info.kasse ?? neu);
  });
}

async function buchen(daten: Daten, info: Kasseninfo, kasse: Kasse, werte: Werte): Promise<string> {
  const saetze = buchungssaetze(kasse, werte, info.buchungen, daten.jetzt());
  // The box and its first booking go out in one write, so that neither is handed over without the
  // other. The first of the records is the booking itself, whose id is returned.
  const eroeffnung = info.vorhanden ? [] : [{ tabelle: 'kassen', objekt: kasse } as const];
  await daten.speicher.mehrereSpeichern([...eroeffnung, ...saetze]);
  return saetze[0].objekt.id;
}

/** A later count has put the box right already. An earlier one would put it wrong again. */
function spaetereZaehlung({ buchungen }: Kassenrechnung, tag: string): string | null {
  // Days are compared as text, which for ISO dates is their order in time. Only a strictly later
  // day blocks: a difference of 8 July stops a count for 7 July, but not another one for the 8th.
  // Hidden differences do not block, which is the way out that the message offers.
  const spaetere = buchungen.findLast(
    ({ aktuell: { werte } }) =>
      werte['art'] === 'differenz' && zaehltMit(werte) && alsText(werte['datum']) > tag,
  );
  if (!spaetere) return null;
  const datum = Hilfen.datum(alsText(spaetere.aktuell.werte['datum']));
  return `Am ${datum} hat ein Kassensturz den Stand schon berichtigt. Soll ein früherer zählen, blende zuerst die Differenz vom ${datum} in der Kasse aus.`;
}

function hatAnfangsbestand({ buchungen }: Kassenrechnung): boolean {
  // A hidden opening balance does not count, so a wrong one can be hidden and entered anew.
  return buchungen.some(({ aktuell: { werte } }) => werte['art'] === 'anfang' && zaehltMit(werte));
}
