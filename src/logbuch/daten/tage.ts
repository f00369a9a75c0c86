/*
 * Gives the data layer its operations on the days of an activity: preparing a period, finding or
 * starting the day something belongs to, changing or closing a day, and keeping a check of it. A
 * day is written as two records, one in `tagesabschnitte` and its first history entry in
 * `verlaeufe`, both built by `tagessaetze`. Creating runs through `tageNacheinander`, a queue per
 * activity, and searches read the list of days inside that queue. Changes take another path: load,
 * refuse if writing is barred, check the input, then pass the check on to `gepruefteAenderung`.
 * Refusals come back as an `Ergebnis`.
 */
import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { neueId, praefixVon } from '../../kern/regeln/kennung.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { neuerVerlaufEintrag, type VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import { cockpitAbsage, TAG_FEHLT, zumSchreiben } from '../regeln/absagen.ts';
import { ABSCHNITT_FELDER } from '../regeln/felder.ts';
import { datenVon } from '../regeln/geladen.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';
import { pruefeAbschluss, pruefeAbschnitt } from '../regeln/pruefung.ts';
import type { Abschnittstand, AbschnittWerte, Tagesabschnitt } from '../regeln/saetze.ts';

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

/**
 * `neu` is true when this very call has created the day, so a caller can tell a found day from a
 * started one.
 */
interface Cockpittag {
  readonly abschnittId: string;
  readonly datum: string;
  readonly neu: boolean;
}

/**
 * Both identifiers are fixed before the records are built, because the day's object and its first
 * history entry are written together.
 */
interface NeuerTag {
  readonly id: string;
  readonly ersterEintrag: string;
  readonly werte: Werte;
}

const NOCH_NICHT =
  'Diese Uhrzeit kommt erst noch. Bitte eintragen, wann es war. Was gestern war, trägst du im Logbuch beim Tag unter „Nachtragen“ ein.';

/**
 * The keys are the names of the fields to look up, so an error lands at the field that caused it.
 */
const ORTE = {
  startOrtId: 'Den Startort gibt es nicht.',
  zielOrtId: 'Den Zielort gibt es nicht.',
};

/** Writes the days of an activity. */
const tageDaten = abschnitt({
  pruefenAbschnitt(roh: Rohwerte): Pruefung {
    return pruefeAbschnitt(roh);
  },

  // Looks up the places that are filled in and skips empty ones. A place from another
  // `datenraumId` counts as not existing, just like an unknown identifier. Gives null, not an
  // empty object, when nothing is wrong, since the callers test the result for truth.
  async etappeOrteFehler(werte: Rohwerte): Promise<Meldungen | null> {
    const fehler: Meldungen = {};
    for (const [key, meldung] of Object.entries(ORTE)) {
      if (!werte[key]) continue;
      const ort = await this.speicher.holen('orte', String(werte[key]));
      if (ort?.['datenraumId'] !== this.datenraumId) fehler[key] = meldung;
    }
    return hatMeldung(fehler) ? fehler : null;
  },

  /** Creates each day of the period that has no section yet, not even a hidden one. */
  async tagesabschnitteVorbereiten(aktivitaetId: string): Promise<Ergebnis<{ anzahl: number }>> {
    return tageNacheinander(aktivitaetId, async () => {
      const geladen = await this.logbuchAktivitaet(aktivitaetId, true);
      if (geladen.fehler) return absage(geladen.fehler);
      // Read inside the queue: a list from before it could miss a day that an earlier task has
      // just created, and that day would be prepared twice.
      const tage = await this.abschnittStaende(aktivitaetId);
      const { neu, zuLang } = Logbuch.fehlendeTage(geladen.a.aktuell.werte, datenVon(tage));
      // Refused before anything is written, so a period that is too long does not leave some of
      // its days behind.
      if (zuLang) {
        const allgemein = `Der Zeitraum ist länger als ${Logbuch.MAX_TAGE} Tage. Lege die Tage von Hand an.`;
        return absage({ allgemein });
      }
      // With nothing missing there is no write, and the call still succeeds with a count of 0.
      // Running it again is therefore harmless.
      if (neu.length > 0) {
        const vorbereitete = neu.map((werte) => vorbereiteterTag(aktivitaetId, werte, tage));
        await this.speicher.mehrereSpeichern(
          tagessaetze(this, aktivitaetId, 'vorbereitet', vorbereitete),
        );
      }
      return { ok: true, anzahl: neu.length };
    });
  },

  async heutigerTag(aktivitaetId: string): Promise<Ergebnis<Cockpittag>> {
    return this.cockpitTag(aktivitaetId);
  },

  /**
   * Today's visible day, or that of a time of day typed after midnight. It is created on the spot:
   * nobody has to prepare days before setting off.
   */
  async cockpitTag(
    aktivitaetId: string,
    zeit?: string | null,
    jetzt?: string,
  ): Promise<Ergebnis<Cockpittag>> {
    return tageNacheinander(aktivitaetId, async () => {
      const [aktivitaet, tage] = await Promise.all([
        this.aktivitaetLaden(aktivitaetId),
        this.abschnittStaende(aktivitaetId),
      ]);
      if (!aktivitaet) return absage({ allgemein: NICHT_GEFUNDEN });
      const zeitraum = aktivitaet.aktuell.werte;
      // A given `jetzt` takes precedence over the clock of the data layer. Without a date the time
      // typed lies ahead, and the refusal is attached to the field `zeit`.
      const datum = Logbuch.tagDerUhrzeit(zeit, jetzt ?? this.jetzt(), zeitraum);
      if (!datum) return absage({ zeit: NOCH_NICHT });
      const gesperrt = cockpitAbsage(aktivitaet, datum);
      if (gesperrt) return gesperrt;
      // Hidden days are passed over here, so a date whose day is hidden gets a new one. Days by
      // hand may repeat a date; then the first visible one in the list is taken.
      const tag = tage.filter(istSichtbar).find(({ aktuell }) => aktuell.werte.datum === datum);
      if (tag) return { ok: true, abschnittId: tag.objekt.id, datum, neu: false };
      // The whole list goes along, hidden days included, because the new identifier must not
      // collide with theirs.
      const abschnittId = await tagBeginnen(this, aktivitaet, tage, datum);
      return { ok: true, abschnittId, datum, neu: true };
    });
  },

  /**
   * The day of a date, for what has happened on it: nobody has to have opened the logbook then. A hidden
   * day has only what had begun before it was hidden.
   */
  async tagVom(
    aktivitaetId: string,
    datum: string,
    beginnMs: number | null,
  ): Promise<Ergebnis<{ abschnittId: string }>> {
    return tageNacheinander(aktivitaetId, async () => {
      const aktivitaet = await this.aktivitaetLaden(aktivitaetId);
      // A missing activity stays falsy instead of being wrapped, so that `zumSchreiben` can answer
      // with the message given.
      const geladen = zumSchreiben(aktivitaet && { aktivitaet }, NICHT_GEFUNDEN);
      if (!geladen.ok) return geladen;
      const tage = await this.abschnittStaende(aktivitaetId);
      const gleiche = tage.filter(({ aktuell }) => aktuell.werte.datum === datum);
      // A visible day wins. Otherwise a hidden one serves if its newest entry was written after
      // the beginning: for a beginning at 10:00, a day last written at 11:00 is taken and one last
      // written at 09:00 is not. Without a beginning the limit is Infinity, which no moment
      // exceeds, so hidden days drop out and a new day is started.
      const tag =
        gleiche.find(istSichtbar) ??
        gleiche.find(({ aktuell }) => Date.parse(aktuell.erstelltAm) > (beginnMs ?? Infinity));
      const abschnittId =
        tag?.objekt.id ?? (await tagBeginnen(this, geladen.aktivitaet, tage, datum));
      return { ok: true, abschnittId };
    });
  },

  /** A day by hand may lie outside the period and may repeat a date. */
  async abschnittAnlegen(aktivitaetId: string, roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const gesperrt = (await this.logbuchAktivitaet(aktivitaetId, true)).fehler;
    if (gesperrt) return absage(gesperrt);
    // `ausgeblendet` stands after the spread and so overrides whatever came in: a day by hand
    // starts out visible.
    const { ok, werte, fehler } = pruefeAbschnitt({ ...roh, ausgeblendet: 'nein' });
    // The places are looked up only once the values have passed their own check; otherwise the
    // errors of that check are reported.
    const meldungen = ok ? await this.etappeOrteFehler(werte) : fehler;
    if (meldungen) return absage(meldungen);
    const neuer = { id: neueId('tg'), ersterEintrag: neueId('vl'), werte };
    // Only the write waits in the queue. No search for an existing day is needed here, as a
    // repeated date is allowed and the identifier comes from `neueId`.
    await tageNacheinander(aktivitaetId, () =>
      this.speicher.mehrereSpeichern(tagessaetze(this, aktivitaetId, 'hand', [neuer])),
    );
    return { ok: true, id: neuer.id };
  },

  /** With `gezeigt`, the entry that a form started from, only what differs from it is changed. */
  async abschnittAendern(id: string, roh: Rohwerte, gezeigt?: VerlaufEintrag): Promise<Geaendert> {
    const geladen = zumSchreiben(await this.abschnittLaden(id), TAG_FEHLT);
    if (!geladen.ok) return geladen;
    const { aktuell } = geladen.abschnitt;
    const pruefung = pruefeAbschnitt(roh);
    // The places are checked on the current values with the input laid over them, so a place that
    // the input leaves out is looked up as well. If the check itself has failed, `orte` is false
    // and the failed check goes on to `gepruefteAenderung`.
    const orte =
      pruefung.ok && (await this.etappeOrteFehler({ ...aktuell.werte, ...pruefung.werte }));
    return orte
      ? absage(orte)
      : this.gepruefteAenderung(gezeigt ?? aktuell, pruefung, ABSCHNITT_FELDER);
  },

  // Takes the same way as `abschnittAendern`, with the check for closing a day and without looking
  // up places. `gezeigt` again replaces the current entry as the basis of the comparison.
  async tagesabschlussSpeichern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Geaendert> {
    const geladen = zumSchreiben(await this.abschnittLaden(id), TAG_FEHLT);
    if (!geladen.ok) return geladen;
    const aktuell = gezeigt ?? geladen.abschnitt.aktuell;
    return this.gepruefteAenderung(aktuell, pruefeAbschluss(roh), ABSCHNITT_FELDER);
  },

  /** Keeps the check of the activity as it is now. Earlier ones of the day stay. */
  async tagesPruefungFesthalten(abschnittId: string): Promise<Ergebnis<{ id: string }>> {
    const geladen = zumSchreiben(await this.abschnittLaden(abschnittId), TAG_FEHLT);
    if (!geladen.ok) return geladen;
    const { objekt, verantwortlicher, tagesbeginn } = geladen.abschnitt;
    const pruefung = await this.aktivitaetPruefung(geladen.aktivitaet);
    if (!pruefung) return absage({ allgemein: NICHT_GEFUNDEN });
    // A fresh identifier per call makes this an additional record beside the earlier ones of the
    // same day.
    const id = neueId('tp');
    await this.speicher.speichern('tagespruefungen', {
      id,
      datenraumId: this.datenraumId,
      aktivitaetId: objekt.aktivitaetId,
      abschnittId,
      stand: Logbuch.pruefungFestgehalten(pruefung, verantwortlicher, tagesbeginn),
      erstelltAm: this.jetzt(),
    });
    return { ok: true, id };
  },
});

type TageDaten = typeof tageDaten;
/**
 * Declaration merging makes these methods known on `Daten`, which is why the helpers below can
 * take the whole data layer as `tuer`.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends TageDaten {}
}

/** Looking for a day and creating it is one step, or two calls at once would create it twice. */
function tageNacheinander<T>(aktivitaetId: string, aufgabe: () => Promise<T>): Promise<T> {
  // The activity is part of the key, so days of different activities do not wait for one another.
  return nacheinander(`tage-${aktivitaetId}`, aufgabe);
}

/**
 * Must run inside the queue of the activity, with the list that was read there. Creates the day
 * without looking for an existing one; that is up to the caller.
 */
async function tagBeginnen(
  tuer: Daten,
  { aktivitaet, aktuell }: AktivitaetGeladen,
  tage: readonly Abschnittstand[],
  datum: string,
): Promise<string> {
  // The empty list stands for no existing days, so a date whose day is hidden can still get its
  // values from the period. A date that is not among them starts as an empty day.
  const { neu } = Logbuch.fehlendeTage(aktuell.werte, []);
  const werte = neu.find((einer) => einer.datum === datum) ?? Logbuch.leererTag(datum);
  const neuer = vorbereiteterTag(aktivitaet.id, werte, tage);
  await tuer.speichernSobaldPlatz(tagessaetze(tuer, aktivitaet.id, 'vorbereitet', [neuer]));
  return neuer.id;
}

/**
 * Its identifiers follow from the trip and the date, so that a day that two devices begin before they
 * meet is one day. Beside a hidden day, or one that has been given another date, there is a next one.
 */
function vorbereiteterTag(
  aktivitaetId: string,
  werte: AbschnittWerte,
  vorhandene: readonly Abschnittstand[],
): NeuerTag {
  const vergebene = new Set(vorhandene.map(({ objekt }) => objekt.id));
  const stamm = `${aktivitaetId.slice(praefixVon(aktivitaetId)?.length)}-${werte.datum}`;
  let name = stamm;
  // Counts up until the identifier is free. With `tg-S` and `tg-S-2` taken, `name` goes from `S`
  // to `S-2` to `S-3` and stays there. The number is also part of the first entry's identifier, so
  // the two keep matching.
  for (let n = 2; vergebene.has(`tg-${name}`); n++) name = `${stamm}-${n}`;
  return { id: `tg-${name}`, ersterEintrag: `vl-tg-${name}`, werte };
}

function tagessaetze(
  tuer: Daten,
  aktivitaetId: string,
  herkunft: Tagesabschnitt['herkunft'],
  tage: readonly NeuerTag[],
): Schreibeintrag[] {
  // Read once, so the objects and entries of one call carry the same moment.
  const erstelltAm = tuer.jetzt();
  const basis = { datenraumId: tuer.datenraumId, aktivitaetId, herkunft, erstelltAm };
  // Two records per day, flattened into one list: three days give six records. The entry's own
  // `id` is replaced after the spread, so the prepared identifier is the one that is stored.
  return tage.flatMap(({ id, ersterEintrag, werte }): Schreibeintrag[] => {
    const eintrag = neuerVerlaufEintrag('tagesabschnitt', id, 1, werte, null, erstelltAm);
    return [
      { tabelle: 'tagesabschnitte', objekt: { id, ...basis } },
      { tabelle: 'verlaeufe', objekt: { ...eintrag, id: ersterEintrag } },
    ];
  });
}
